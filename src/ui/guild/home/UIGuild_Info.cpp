/*
 * Shows one guild, either to a player who may join it or, in modify mode, as the editor of the
 * player's own guild. Show starts a load, its answer reaches Setup, and showGuild fills the
 * widgets from _view_guild_data. While editing, the widgets themselves hold the unsaved values,
 * and CheckChage compares them with the loaded data to light or grey the button. That button leads
 * to Call_JoinReq or CallChangeSetting, whose answers update the client's guild state and move the
 * player on to the next screen.
 */
#include "ui/guild/home/UIGuild_Info.h"

#include "core/constants/NetConst.h"
#include "refdata/text/RefBlackListManager.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/home/UIGuild_Members.h"
#include "ui/guild/joining/GuildPage_SelectEmblem.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/shared/UISelectPopup.h"
#include "userdata/mail/UserNotifyManager.h"

namespace tarnhold {

namespace {

// The refusal of a country that was changed too lately holds the milliseconds to wait.
void tellWhyNotSaved(const MsgPackMessage& answer) {
    // A message that is no number counts as 0 and so takes the ordinary failure path, as does any
    // other error code. A wait of 90000 milliseconds is told as 90 seconds.
    const std::int64_t wait = parseLong(answer.error_message()).value_or(0);
    if (answer.error_code() != NetConst::ErrorCode::INVALID_CONDITION || wait < 1) return tellFailure(answer);
    warn("GUILD_ALARM_TIME_COUNTRY", StringManager::MakeTimeSpanString(TimeSpan::fromSeconds(toInt32(wait / 1000.0))));
}

}  // namespace

void UIGuild_Info::InitSingleton() {
    GuildSheet::InitSingleton();
    if_introduce->changed.add<UIGuild_Info>(this, 0, [this](const std::string& text) { OnIntroduceChange(text); });
}

void UIGuild_Info::InitUserData() {
    // Call_JoinReq turns the button off and leaves it to a timer to turn it on again, so new user
    // data starts with it enabled.
    btn_joined->setEnabled(true);
}

void UIGuild_Info::Show(int guild_id, std::function<void()> complete_action, bool bModify) {
    if (UIRanking2::isShown()) UIRanking2::instance()->PushTurnOn();
    background->SnapScreen();
    // Set before the load, because showGuild reads the mode once the answer is in.
    _modify_mode = bModify;
    load(guild_id, std::move(complete_action),
         [this](const Shared<GuildDataManager>& guild_data) { Setup(guild_data); });
}

// ---- what it shows

void UIGuild_Info::Setup(const Shared<GuildDataManager>& guild_data) {
    if (open(guild_data)) showGuild();
}

// What is being edited stays as it is.
void UIGuild_Info::onNews() {
    if (!_modify_mode) showGuild();
}

void UIGuild_Info::showGuild() {
    const Guild& guild = *_view_guild_data->guild;
    showFacts();
    // These two copy other fields of the sheet, so they follow showFacts. txt_btn_cc must start
    // equal to txt_cc, since CheckChage takes equal texts for an unchanged country.
    txt_guild_name_2->text = txt_guild_name->text;
    txt_btn_cc->text = txt_cc->text;
    _refCountryName = guilds::countryOrAny(RefCountryName::FindRefCC(_view_guild_data->guild_desc->cc));
    showIntroduction();
    setShown(tr_join_reward_desc, false);
    setShown(ui_select_emblem, false);
    RefreshDetailRoot();
    RefreshBtn();
    // Drawing the loaded emblem drops any unsaved choice and gives CheckChage its starting point.
    for (const Ref<UIGuild_Emblem>& emblem : ui_emblems) emblem->Setup(guild.background, guild.icon);
    setShown(tr_modify_info, _modify_mode);
    setShown(tr_join_info, !_modify_mode);
}

void UIGuild_Info::showIntroduction() {
    txt_guild_introduce_count_max = guilds::config(Const::GuildConfig_Max_Explanation_String);
    if_introduce->interactable = _modify_mode;
    if_introduce->limit = txt_guild_introduce_count_max;
    if_introduce->read_only = false;
    txt_introduce->text = engine::literal(_str_introduce);
    // The input field and the plain text take turns: _active_guild_setting decides which of the
    // two is seen.
    setShown(if_introduce, _active_guild_setting);
    setShown(txt_introduce, !_active_guild_setting);
    showIntroductionLength();
}

void UIGuild_Info::showIntroductionLength() {
    if (txt_guild_introduce_count)
        txt_guild_introduce_count->text =
            guilds::outOf(static_cast<int>(utf16Length(if_introduce->get())), txt_guild_introduce_count_max);
}

void UIGuild_Info::RefreshDetailRoot() {
    showAll(tr_info_root, true);
    showConditions();
}

void UIGuild_Info::RefreshBtn() {
    setShown(btn_joined, !_my_guild || _modify_mode);  // a member who only reads has nothing to save
    // Nothing has been edited yet, so a member gets the save button greyed.
    if (_my_guild) return RefreshSettingBtn(false);

    // A closed guild cannot be joined, and a member of any guild must leave it first, so both
    // cases hide the button.
    const bool can_join = _guild_type_index != guilds::Recruitment::Closed && !guilds::isMember();
    setShown(btn_joined, can_join);
    txt_btn_title->text = uiText("GUILD_INFO_JOIN");
    // The reward is announced only while join_count is 0, and only together with the join button.
    setShown(tr_join_reward_desc, can_join && guilds::own().user_guild->join_count < 1);
    txt_first_join_reward->text =
        uiText("GUILD_PAGE_INFO_JOIN_REWARD_DESC", guilds::config(Const::GuildConfig_Initial_Join_Reward_Amount));
    RefreshBtnGrayScale(false);
}

void UIGuild_Info::RefreshSettingBtn(bool change) {
    _change_state = change;
    txt_btn_title->text = uiText("GUILD_SAVE_BTN");
    RefreshBtnGrayScale(!change);
}

void UIGuild_Info::RefreshBtnGrayScale(bool grayscale) {
    // Only interactable changes here. The enabled flag belongs to the pause after a join request,
    // which a redraw must not cut short.
    btn_joined->interactable = !grayscale;
    setGray(btn_joined->node(), grayscale);
}

void UIGuild_Info::OnBtnMembers() {
    UIGuild_Members::instance()->Show(_view_guild_data);
}

void UIGuild_Info::OnBtnJoined() {
    if (!_view_guild_data) return;
    // Membership is read at the press and not taken from the last drawing, as it may have changed
    // while the window stood open.
    const bool own = guilds::own().user_guild->guild_id == _view_guild_data->guild->guild_id;
    if (!guilds::isMember()) {
        if (CheckJoined()) Call_JoinReq();
    } else if (own && _modify_mode) {
        CallChangeSetting();
    } else {  // they have been let in meanwhile
        OnBtnClose();
        UIMenu::instance()->OnBtnMenu(LobbyTab::social);
        UIMenu_Button_Social::instance()->onJoined();
    }
}

// ---- joining

void UIGuild_Info::Call_JoinReq() {
    // The answer starts the two seconds, not the press, and it does so for a refusal as well as
    // for a success.
    const auto enableSoon = [this] { guilds::after(2, this, [this] { btn_joined->setEnabled(true); }); };
    btn_joined->setEnabled(false);
    HttpClient::Guild_Join_Req(_view_guild_data->guild->guild_id,
                               underLock(this, {.always = enableSoon,
                                                .refused = tellFailureAnd([this] { reloadAfterRefusal(); }),
                                                .then = [this] { onJoinAnswered(); }}));
}

void UIGuild_Info::reloadAfterRefusal() {
    const auto show = [this](const Shared<GuildDataManager>& guild_data) {
        // The loading sign and the lock are lifted before the data is tested. Otherwise an empty
        // answer would leave the screen locked.
        UINetworkLoading::instance()->Hide();
        UIScreenLock::Hide();
        if (!guild_data) return;
        // The refusal may mean that the guild has closed since it was loaded. Then the window
        // goes; otherwise it is redrawn with the conditions as they are now.
        guild_data->guild_setting->recruitment_type == guilds::Recruitment::Closed ? OnBtnClose() : Setup(guild_data);
    };
    UINetworkLoading::instance()->Show();
    UIScreenLock::Show();
    guilds::client().RefreshGuildInfo(_view_guild_data->guild->guild_id, whileAlive(this, show));
}

void UIGuild_Info::onJoinAnswered() {
    OnBtnClose();
    const Guild& guild = *_view_guild_data->guild;
    const int type = _view_guild_data->guild_setting->recruitment_type;
    const bool is_open = type == guilds::Recruitment::Free_Opened,
               examines = type == guilds::Recruitment::After_Examination;

    // The player's own guild_id decides. If it already names this guild they are in, even where
    // requests are examined; a member also counts as in when the guild is freely open. Everyone
    // else is told that a request was made.
    if (guilds::own().user_guild->guild_id == guild.guild_id || (guilds::isMember() && is_open)) {
        if (examines) guilds::congratulate("GUILD_ALARM_JOIN", engine::literal(guild.name));
        enterGuild();
    } else if (is_open || examines) {
        warn("GUILD_ALARM_REQUEST_2", engine::literal(guild.name));
        userData().user_notify_manager_client()->RefreshUpdateTime(engine::now());
        if (is_open) guilds::client().RemoveGuildData(guild.guild_id);
    }
}

// The account and guild updates are called before the social tab and the guild window open, and
// the join window is hidden once UIGuild has been shown over it.
void UIGuild_Info::enterGuild() {
    UIAccount::instance()->UpdateGameInfo();
    guilds::client().UpdateMyGuildInfo();
    UIMenu::instance()->OnBtnMenu(LobbyTab::social);
    UIGuild::instance()->Show();
    UIGuildJoin::instance()->Hide();
    UIMenu_Button_Social::instance()->RefreshChatUpdateTime(1);
}

// ---- the settings of the player's own guild

void UIGuild_Info::SetCC(const Row<RefCountryName>& refCountryName) {
    // The code is read on the next line and again when saving, so the row goes through
    // countryOrAny first, as in showGuild.
    _refCountryName = guilds::countryOrAny(refCountryName);
    txt_btn_cc->text = RefCountryName::GetName(_refCountryName->code);
    CheckChage();
}

void UIGuild_Info::OnBtnChangeArea() {
    UISelectPopup::instance()->Show(UISelectPopup::Select_CC_Guild_Modify, _view_guild_data->guild_desc->cc);
}

void UIGuild_Info::OnBtnChangeEmblem() {
    // The choice starts from the saved emblem, not from one confirmed earlier but not yet saved.
    ui_select_emblem->Init(_view_guild_data->guild->background, _view_guild_data->guild->icon);
    ui_select_emblem->Show();
}

void UIGuild_Info::OnBtnConfirmGuildEmblem() {
    const UIGuild_Emblem& chosen = *ui_select_emblem->selected_emblem;
    // Nothing is sent yet. The choice lives in the emblems on screen, and CheckChage and
    // CallChangeSetting read it back from the first.
    for (const Ref<UIGuild_Emblem>& emblem : ui_emblems) emblem->Setup(chosen.index_bg(), chosen.index_symbol());
    ui_select_emblem->Hide();
    CheckChage();
}

void UIGuild_Info::OnBtnBack() {
    if (UIGuild_Members::isShown()) return UIGuild_Members::instance()->OnBtnClose();  // a profile has left it on top
    ui_select_emblem->node()->active() ? ui_select_emblem->Hide() : OnBtnClose();
}

void UIGuild_Info::onEdited() {
    showIntroductionLength();
    CheckChage();
}

void UIGuild_Info::CheckChage() {
    const GuildDataManager& data = *_view_guild_data;
    const UIGuild_Emblem& emblem = *ui_emblems.at(0);
    // Values are compared, not edits counted, so undoing a change greys the button again: with a
    // saved minimum of 500, choosing 800 lights it and going back to 500 greys it.
    const bool is_same = data.guild_setting->join_min_cp == _join_league_point &&
                         data.guild_setting->recruitment_type == _guild_type_index &&
                         data.guild_desc->description == if_introduce->get() &&
                         data.guild->background == emblem.index_bg() && data.guild->icon == emblem.index_symbol() &&
                         txt_cc->text == txt_btn_cc->text;
    RefreshSettingBtn(!is_same);
}

void UIGuild_Info::CallChangeSetting() {
    // A banned word stops the save before any request, and the window stays open with the edits in
    // it.
    if (RefBlackListManager::containsBlacklist(if_introduce->get())) return warn("GUILD_ALARM_NAME_BAN");
    const auto showSaved = [this] {
        _change_state = false;
        guilds::client().UpdateMyGuildInfo();
        OnBtnClose();
        UIGuild::instance()->RefreshGuildInfo();
        // RefreshInfom reads the guild data of the management window, so it is called only if that
        // window has loaded a guild.
        if (const auto management = UIGuild_Management::instance(); management->view_guild_data())
            management->RefreshInfom();
    };
    const UIGuild_Emblem& emblem = *ui_emblems.at(0);
    // The symbol goes before the ground here, the reverse of UIGuild_Emblem::Setup. The slogan
    // cannot be edited in this window and is sent back as loaded, since the request carries all
    // settings together.
    HttpClient::Guild_Set_Desc_N_Setting(emblem.index_symbol(), emblem.index_bg(), _view_guild_data->guild_desc->slogan,
                                         if_introduce->get(), _guild_type_index, _join_league_point,
                                         _refCountryName->code,
                                         underLock(this, {.refused = tellWhyNotSaved, .then = showSaved}));
}

}  // namespace tarnhold
