/*
 * Runs the guild screen: it fetches the guild's data, fills the header and support box from them,
 * and switches between the pages. Show and SetupByMakeGuild both pass through openReservedPage to
 * Setup, which reuses the data at hand or fetches them, and then refreshes the current page. From
 * then on onFrame compares revisions and redraws when the data have changed. The notice popup
 * below works on the same data and sends its edits to the server.
 */
#include "ui/guild/home/UIGuild.h"

#include "engine/picture/Canvas.h"
#include "refdata/text/RefBlackListManager.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/framework/widgets/FlowText.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/chat/UIGuild_Gift.h"
#include "ui/guild/home/UIGuildPage_Member.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"

namespace tarnhold {

namespace {

// A box that the server hasn't told of yet has no goal.
bool isSupportBoxFull() {
    // With a goal of 10 the box is full from the tenth match on; with a goal of 0 it never is,
    // though 0 matches would reach it.
    const auto& pack = guilds::own().guild_support_pack;
    return pack && pack->match_count_goal > 0 && pack->match_count >= pack->match_count_goal;
}

}  // namespace

void UIGuild::InitSingleton() {
    UIWindow::InitSingleton();
    for (const Ref<UIPageBase>& page : pageBases) page->InitSingleton();
    hideEach(trGuildLevelRoot, trGuildExpRoot, tr_source_root, btn_attendance, btn_notice_modify);

    const auto presses = img_support_box->node()->getOrAdd<engine::PointerEvents>();
    presses->down.add<UIGuild>(this, 0, [this](const engine::Pointer&) { OnPointDownSupportRewardInfo(); });
    presses->up.add<UIGuild>(this, 0, [this](const engine::Pointer&) { OnPointUpSupportRewardInfo(); });
}

void UIGuild::InitUserData() {
    for (const Ref<UIPageBase>& page : pageBases) page->InitUserData();
    // Setup returns at once while is_loading holds, so a fetch still open at this point would
    // otherwise keep the next user's guild from loading. The two buttons are freed for the same
    // reason: they are locked while their request runs.
    is_loading = false;
    _guild_data = nullptr;
    btn_get_support_box->interactable = popup_notice->btn_save->interactable = true;
}

void UIGuild::Show() {
    if (!guilds::isMember()) return;
    UIWindow::Show();
    openReservedPage();
}

void UIGuild::ComeBackTurnOn() {
    UIWindow::ComeBackTurnOn();
    UIMenu::instance()->Show();
    UIAccount::instance()->Show();
}

void UIGuild::ReserveOpenPageBattle(int reserve_type) {
    reserveOpenPageIndex = reserve_type == 0 ? tab_index_match : tab_index_chat;
}

void UIGuild::PresetForMake(int symbole, int bg, const std::string& guild_name) {
    showName(guild_name);
    // The emblem takes the background first, the reverse of this method's own order.
    ui_guild_emblem->Setup(bg, symbole);
    txt_guild_point->text = "-";
}

void UIGuild::SetupByMakeGuild(const Shared<GuildDataManager>& guild_data) {
    // Stored first, so that Setup finds data for the guild and can show them without a fetch. That
    // needs the player's own guild_id to be the new one already.
    _guild_data = guild_data;
    openReservedPage();
}

// ---- pages

void UIGuild::openReservedPage() {
    // Images that are inactive now are included, so they are gray too if they appear later.
    for (const Ref<Image>& image : btn_gift->node()->below<Image>(Inactive::count))
        image->material = Const::Material_Grayscale_Bright;
    // A reservation serves one opening: the exchange puts _startPgae back for the next.
    curPageIndex = std::exchange(reserveOpenPageIndex, _startPgae);
    RefreshTabSelectState();
    Setup();
}

void UIGuild::RefreshTabSelectState() {
    showTabs(btn_tabs, curPageIndex);
    // A null material takes the gray off the selected tab's text.
    for (int index = 0; const Ref<Text>& text : txt_tabs)
        text->material = index++ == curPageIndex ? nullptr : Const::Material_GrayscaleText;
    setShown(support_ranked_match, curPageIndex == tab_index_chat);
}

void UIGuild::RefreshPage() {
    // All pages are hidden first, so the current page's RefreshPage has to show itself again, as
    // the member page does. Without guild data they stay hidden.
    showAll(pageBases, false);
    if (_guild_data) pageBases.at(curPageIndex)->RefreshPage();
}

void UIGuild::OnBtnTab(int index) {
    // Stores the new index and compares the old one in a single step; a tap on the open tab does
    // nothing, so its scroll position stays.
    if (std::exchange(curPageIndex, index) == index) return;
    RefreshTabSelectState();
    for (int page = 0; page < std::ssize(pageBases); ++page)
        page == index ? pageBases[page]->Show() : pageBases[page]->Hide();
}

Ref<UIGuildPage_Member> UIGuild::guild_page_member() const {
    return pageBases.at(tab_index_member)->node()->get<UIGuildPage_Member>();
}

bool UIGuild::CheckMessage(std::string& check_message, int min_count) const {
    return UIGuildPage_Chat::CheckMessage(check_message, min_count);
}

// ---- the header

void UIGuild::Setup() {
    // One fetch at a time: the one under way will fill the header and refresh whichever page is
    // current when it answers.
    if (is_loading) return;
    const int guild_id = guilds::own().user_guild->guild_id;
    const auto show = [this](const Shared<GuildDataManager>& guild_data) {
        is_loading = false;
        SetupGuildInfo(guild_data);
        RefreshPage();
    };
    setShown(popup_notice, false);
    // Data are reused only if they belong to the player's present guild and aren't too old; after
    // a change of guild the ids differ and a fetch follows.
    if (_guild_data && _guild_data->guild && _guild_data->guild->guild_id == guild_id && !_guild_data->is_too_old())
        return show(_guild_data);

    // Set before the request, since show clears it: the other way round, an answer given at once
    // would leave the flag set and block each later Setup.
    is_loading = true;
    guilds::client().GetGuildData(guild_id, whileAlive(this, show));
}

void UIGuild::SetupGuildInfo(const Shared<GuildDataManager>& guild_data) {
    _guild_data = guild_data;
    // Without data the whole screen is hidden. _guild_data is null by then, so the RefreshPage
    // that follows in Setup shows no page.
    if (!guild_data) return node()->setActive(false);
    RefreshGuildInfo();
    RefreshBattleSupportBox();
}

void UIGuild::RefreshGuildInfo() {
    if (!_guild_data || !_guild_data->guild) return;
    const Guild& guild = *_guild_data->guild;
    // Remembered here so that onFrame redraws once for each change and not on every frame.
    _guild_data_revision = _guild_data->revision();
    showName(guild.name);
    ui_guild_emblem->Setup(guild.background, guild.icon);
    txt_guild_point->text = grouped(guild.point);
    txt_notice->text = engine::literal(_guild_data->guild_desc->slogan);
    txt_connect_count->text = uiText("GUILD_MEMBER_ONLINE", "-", guild.member_cur_count);
}

void UIGuild::RefreshGuildInfo(int setPageIndex) {
    if (setPageIndex != -1) curPageIndex = setPageIndex;
    // Dropping the data makes the reuse test in Setup fail, which forces the fetch.
    _guild_data = nullptr;
    RefreshTabSelectState();
    Setup();
}

void UIGuild::showName(const std::string& name) {
    // The exchange sets the new text and gives back the old; an unchanged name skips the layout
    // work below, which would otherwise be repeated on each refresh.
    if (std::exchange(txt_guild_name->text, engine::literal(name)) == engine::literal(name)) return;
    const Ref<FlowText> marquee = txt_guild_name->node()->get<FlowText>();
    if (!marquee) return;
    txt_guild_name->node()->setWidth(txt_guild_name->preferredWidth());
    // The parent is the mask: with a flowTextSize of 200, a name 150 wide gets a mask of 154, and
    // one 260 wide a mask of 200, less than the text needs. The name's text has to be set before
    // its preferred width is read.
    txt_guild_name->node()->parent()->setWidth(std::min(flowTextSize, txt_guild_name->preferredWidth() + 4));
    marquee->CheckText();
    engine::rebuild(rt_name_layout);
}

void UIGuild::onFrame() {
    // The back key is claimed only while the notice is open, as closing the notice is all that
    // OnBtnBack does.
    use_back_key = popup_notice->node()->active();
    if (_guild_data && _guild_data->guild && _guild_data->revision() != _guild_data_revision) {
        RefreshGuildInfo();
        RefreshBattleSupportBox();
        pageBases.at(curPageIndex)->RefreshPage();
    }
    if (_next_refresh_time.isDue()) RefreshResetTime();
    if (card_pack_info_to_open_time.isDue()) showSupportPackInfo();
}

void UIGuild::OnBtnNotice() {
    if (_guild_data) popup_notice->ShowNoticePopup(_guild_data);
}

void UIGuild::OnBtnGuildInfo() {
    if (_guild_data) UIGuild_Info::instance()->Show(_guild_data->guild->guild_id, {}, false);
}

void UIGuild::OnBtnManagerment() {
    if (_guild_data && _guild_data->guild) UIGuild_Management::instance()->Show_Info(_guild_data->guild->guild_id, {});
}

void UIGuild::OnBtnGift() {
    inform("GUILD_CONTENTS_READY_DESC");
}

void UIGuild::OnBtnGiftList() {
    UIGuild_Gift::instance()->Show();
}

// ---- the support box

void UIGuild::RefreshBattleSupportBox() {
    const auto& known = guilds::own().guild_support_pack;
    // An unknown pack is replaced by a default one, so the code below needs no null checks.
    const GuildSupportPack pack = known ? *known : GuildSupportPack();
    const bool is_told = pack.match_count_goal > 0;
    if (is_told) Icons::GetPaymentIcon(pack.reward_type, pack.reward_ref_id, into(img_support_box));
    setShown(img_support_box, is_told && img_support_box->sprite);
    // The count is capped for display: 12 matches for a goal of 10 are shown as 10 of 10.
    txt_support_box_count->text =
        is_told ? guilds::outOf(std::min(pack.match_count, pack.match_count_goal), pack.match_count_goal) : "-";
    // The divisor is at least 1, so a goal of 0 can't cause a division by zero.
    slider_support_box->set(static_cast<float>(pack.match_count) /
                            static_cast<float>(std::max(pack.match_count_goal, 1)));

    // A full box isn't enough: it belongs to the whole guild, while the status that has to be none
    // is the player's own.
    const bool is_ready = isSupportBoxFull() && guilds::own().user_guild_support_pack->status ==
                                                    GameConst::Guild::SupportPackMemberStatus::none;
    setUsable(btn_get_support_box, is_ready);
    setShown(eff_support_box, is_ready);
    img_support_box->material = is_ready ? nullptr : Const::Material_Grayscale;
    if (const auto animator = btn_get_support_box->node()->get<Animator>())
        is_ready ? animator->setTrigger("enable") : animator->rebind();
    RefreshResetTime();
}

void UIGuild::RefreshResetTime() {
    txt_support_box_time->text =
        StringManager::MakeTimeSpanString(guilds::own().user_guild_support_pack->daily_reset_remain_time());
    // Sets its own timer again, and onFrame calls it when that is due, so the remaining time keeps
    // counting down.
    _next_refresh_time.setIn(1);
}

void UIGuild::OnBtnGetSupportBox() {
    if (!isSupportBoxFull()) return;
    const auto showReward = [this](const MsgPackMessage& answer) {
        const GuildSupportPack& pack = *guilds::own().guild_support_pack;
        guilds::flyReward(answer, pack.reward_type, pack.reward_ref_id, pack.reward_amount, img_support_box->node());
        RefreshBattleSupportBox();
    };
    // Locked until the answer is in, so a second tap can't ask for the same box again. A refusal
    // frees the button too, for another try.
    btn_get_support_box->interactable = false;
    HttpClient::Guild_Get_Support_Pack(inBackground(
        this,
        {.always = [this] { btn_get_support_box->interactable = true; }, .refused = tellFailure, .then = showReward}));
}

void UIGuild::OnPointDownSupportRewardInfo() {
    // Only starts the wait; onFrame opens the info once it is over. A release within 0.3 stops the
    // timer, so a short tap shows nothing.
    card_pack_info_to_open_time.setIn(cardpack_info_open_delay);
}

void UIGuild::OnPointUpSupportRewardInfo() {
    card_pack_info_to_open_time.stop();
    UINewCardPackInfo::instance()->Hide();
}

// A small guild's box holds gold, of which there is nothing to tell.
void UIGuild::showSupportPackInfo() {
    // Stopped first, so that one press opens the info once and not on each later frame.
    card_pack_info_to_open_time.stop();
    const auto& pack = guilds::own().guild_support_pack;
    if (pack && pack->reward_type == GameConst::RewardType::unpack_card_pack)
        UINewCardPackInfo::instance()->Show(pack->reward_ref_id, userData().league()->cur_league_ref_id,
                                            img_support_box->node());
}

// ---- the notice

void UIGuild_NoticePopup::ShowNoticePopup(const Shared<GuildDataManager>& guild_data) {
    _guild_data = guild_data;
    node()->setActive(true);
    Setup();
}

void UIGuild_NoticePopup::Setup() {
    // Both fields are filled from the guild's data, which throws away what was typed but not
    // saved; OnBtnCancelEdit relies on that.
    if_title->set(_guild_data->guild_desc->slogan);
    if_desc->set(_guild_data->guild_desc->description);
    SetEditMode(guilds::may(guilds::Authority::auth_guild_config));
}

void UIGuild_NoticePopup::SetEditMode(bool editable) {
    // Who may configure the guild gets the modify, cancel and save buttons; everyone else gets
    // locked fields and the confirm button.
    canvas_group_editable->interactable = editable;
    setShown(tr_in_base, editable);
    for (const Ref<Button>& button : {btn_modify_title, btn_modify_desc, btn_cancel, btn_save})
        setShown(button, editable);
    for (const Ref<InputField>& field : {if_title, if_desc}) {
        field->setEnabled(editable);
        field->interactable = editable;
    }
    setShown(btn_confirm, !editable);
}

void UIGuild_NoticePopup::OnBtnModifyTitle() {
    guilds::edit(if_title, title_limit, {}, whileAlive(this, [this](const std::string& text) { OnTitleChange(text); }));
}

void UIGuild_NoticePopup::OnBtnModifyDesc() {
    guilds::edit(if_desc, guilds::config(Const::GuildConfig_Max_Explanation_String), {},
                 whileAlive(this, [this](const std::string& text) { OnDescChange(text); }));
}

void UIGuild_NoticePopup::OnTitleChange(const std::string& text) {
    if_title->set(text);
}

void UIGuild_NoticePopup::OnDescChange(const std::string& text) {
    if_desc->set(text);
}

void UIGuild_NoticePopup::OnBtnSave() {
    for (const Ref<InputField>& field : {if_title, if_desc}) {
        // The title is checked first, and the first field with a banned word is emptied and
        // nothing is sent. If both have one, the description is caught at the next save.
        if (!RefBlackListManager::containsBlacklist(field->get())) continue;
        field->set({});
        return warn("GUILD_ALARM_NAME_BAN");
    }
    const auto showSaved = [this] {
        guilds::client().UpdateMyGuildInfo();
        OnBtnClose();
        UIGuild::instance()->RefreshGuildInfo();
    };
    const GuildDataManager& data = *_guild_data;
    btn_save->interactable = false;
    // The request carries the guild's settings along with the texts, so those the popup doesn't
    // edit are sent as they stand in the data it was opened with.
    HttpClient::Guild_Set_Desc_N_Setting(
        data.guild->icon, data.guild->background, if_title->get(), if_desc->get(), data.guild_setting->recruitment_type,
        data.guild_setting->join_min_cp, data.guild_desc->cc,
        underLock(this, {.always = [this] { btn_save->interactable = true; }, .then = showSaved}));
}

void UIGuild_NoticePopup::OnBtnCancelEdit() {
    // The fields are reset before closing, so no abandoned text is left in them.
    Setup();
    OnBtnClose();
}

}  // namespace tarnhold
