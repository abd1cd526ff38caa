/*
 * Opens the profile window, loads a player's profile and shows it on one of its pages, with extra
 * buttons for guild matters. Show resets the frame; load then drops the old profile, locks the
 * screen and asks ProfileManager. The answer reaches SetProfileInfo, and UpdateTabs hides the
 * pages before it shows the chosen one. The guild openers store the member or the join request
 * after Show, and the button handlers read it from there. Role changes and bans pass through a
 * yes/no popup and a request before the guild data is refreshed.
 */
#include "ui/league/profile/UIProfile.h"

#include "app/bridges/InAppManager.h"
#include "net/wire/ApiRecords.h"
#include "refdata/shop/RefShop.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/UIBattleLogSeeker.h"
#include "ui/league/profile/UIHonorShop.h"
#include "ui/league/profile/UIProfileBase.h"
#include "ui/league/profile/UIProfileEdit.h"
#include "ui/league/profile/UIProfilePage_Basic.h"
#include "ui/league/profile/UIProfilePage_SeasonRecord.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/shared/UISelectPopup.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/GuildRows.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/social/Profile.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {

void UIProfile::open(int user_id) {
    instance()->Show();
    instance()->load(user_id, user_id == league::ownId(), 0);
}

void UIProfile::openMember(int user_id) {
    // A user id of 0 has no profile to load, so a warning takes the place of the window.
    user_id == 0 ? warn("PROFILE_BLOCKED_INFO") : open(user_id);
}

void UIProfile::InitSingleton() {
    UIWindow::InitSingleton();
    hidePages();
    showAll(std::array{objForceConsume, btn_battle_log_seecker}, false);
}

void UIProfile::InitUserData() {
    // Releases the guard and the buttons, so a request that was never answered cannot keep them
    // blocked.
    _cc_change_check_call = false;
    EnableExtraBtn(true);
}

void UIProfile::Show() {
    coverIfShown<UIRanking2, UIOption2, UINewMail, UIGuild_Info>();
    background->SnapScreen();
    setShown(background, true);
    // Clears the request of an earlier opening, which is why Show_from_GuildJoinReq stores its own
    // only after this call.
    _message = nullptr;
    showExtraButtons(nullptr);
    UIWindow::Show();
    // Goes back to the first page, so a caller that wants another must call SetMyInfo or
    // SetOtherInfo after Show, not before.
    show_index = 0;
}

void UIProfile::Show_from_GuildInfo(const Shared<GuildMember>& member_data) {
    Show();
    _member_data = member_data;
    // refreshBtnState_ reads _member_data, so the member is stored first. The group stays hidden
    // if the player may do nothing to the member.
    showExtraButtons(refreshBtnState_() ? tr_guild_job : nullptr);
}

void UIProfile::Show_from_GuildJoinReq(const Shared<GuildMessageJoinRequest>& guild_msg) {
    Show();
    _message = guild_msg;
    showExtraButtons(tr_guild_join_req);
}

void UIProfile::SetMyInfo(int show_index) {
    load(league::ownId(), true, show_index);
}

void UIProfile::SetOtherInfo(const std::string& user_name, int score, int user_id, int show_index,
                             std::int64_t match_id) {
    load(user_id, false, show_index);
}

void UIProfile::SetProfileInfo(const Shared<Profile>& loaded) {
    profile = loaded;
    UpdateTabs();
}

void UIProfile::RefreshUserData() {
    // There is no profile before the first load or during one, yet UIHonorShop may call this after
    // an icon change.
    if (!profile) return;
    profilePageBasic->SetupUserData();
    profilePageBasic->SetupLocalData();
}

Ref<UIProfilePage_SeasonRecord> UIProfile::profilePageSeasonRecord() const {
    // Relies on the season page lying at index 2 of profileBases, so the order of that array
    // matters.
    return profileBases[2]->node()->get<UIProfilePage_SeasonRecord>();
}

void UIProfile::OnBtnClose() {
    TurnOnManager::Show_UI();
    hidePages();
    Hide();
}

void UIProfile::OnBtnTab(int index) {
    // The profile is tested first, so a click during loading leaves show_index alone. With page 1
    // on show, a click on 2 stores 2, gets 1 back and redraws; another click on 2 does nothing.
    if (profile && index != std::exchange(show_index, index)) UpdateTabs();
}

void UIProfile::OnBtnPreviousSeasonInfo(int index) {
    if (!profile) return;
    if (profile->is_update_prevseason) return OnBtnTab(index);
    // The answer is stored in the profile it was asked for, even if another has been loaded since.
    // The tab changes only if that profile is still on show.
    const auto showSeasons = [this, index, asked = profile](const MsgPackMessage& answer) {
        asked->UpdatePrevSeasonData(answer.get("profile_prevSeason").record<Profile_PrevSeason>());
        if (profile == asked) OnBtnTab(index);
    };
    HttpClient::Profile_inner_PrevSeasonRecord(profile->user_game_data->user_id,
                                               underLockAndIndicator(this, {.then = showSeasons}));
}

void UIProfile::OnBtnShowEdit() {
    UIProfileEdit::instance()->Show();
}

void UIProfile::OnBtnShowIcons() {
    PushTurnOn();
    UIHonorShop::instance()->Show();
}

void UIProfile::OnBtnChangeCC() {
    // The first click sets the flag and goes on; further ones stop here until the request has
    // ended.
    if (std::exchange(_cc_change_check_call, true)) return;
    SoundControl::PlayUISound(Const::UISound_Deck);
    const auto offer = [](const MsgPackMessage& answer) {
        // The window may have been closed before the answer came.
        if (!isShown()) return;
        // The wait is in milliseconds: 0 opens the country selection at once, while 7200000 gives
        // a warning that names two hours.
        const std::int64_t wait = answer.getLong("remain_tick");
        if (wait < 1)
            return UISelectPopup::instance()->Show(UISelectPopup::Select_CC_Change, userData().game_data()->user_cc);
        warn("GUILD_ALARM_TIME_COUNTRY", StringManager::MakeTimeSpanString(TimeSpan::fromMilliseconds(wait)));
    };
    HttpClient::CountryCodeChangeCheck(
        inBackground(this, {.always = [this] { _cc_change_check_call = false; }, .then = offer}));
}

void UIProfile::OnBtnGuild_Promote() {
    // A smaller grade number ranks higher, so promoting a member of grade 3 asks about grade 2.
    // Demotion adds one instead.
    confirmRole(uiText("GUILD_ROLE_PROMOTE", memberName(), StringManager::GetGuildUserGrade(_member_data->grade - 1)),
                true);
}

void UIProfile::OnBtnGuild_Mandate() {
    if (_member_data->grade == GameConst::Guild::UserGrade::vice_representation)
        confirmRole(uiText("GUILD_ROLE_DELEGATE", memberName()), true);
}

void UIProfile::OnBtnGuild_Demote() {
    if (showsAnotherMember())
        confirmRole(
            uiText("GUILD_ROLE_DEMOTE", memberName(), StringManager::GetGuildUserGrade(_member_data->grade + 1)),
            false);
}

void UIProfile::OnBtnGuild_Ban() {
    if (!showsAnotherMember()) return;
    const auto banned = [this] {
        UpdatGuildData();
        OnBtnClose();
    };
    // The user id is copied when the popup opens, so the ban hits the member named in the question
    // even if _member_data changes meanwhile.
    const auto ban = [this, banned, user_id = _member_data->user_id] {
        HttpClient::Guild_Leave_Ban(user_id, underLock(this, {.then = banned}));
    };
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("GUILD_PROMOTE_TITLE"),
                            uiText("GUILD_ROLE_BANISH", memberName()), ban);
}

void UIProfile::OnBtnGuildJoinConfirmAck(int accept) {
    // Blocks a second answer to the same request until the first has ended; the always handler
    // enables the buttons again.
    EnableExtraBtn(false);
    const auto answered = [this](const MsgPackMessage& answer) {
        // This only adds a warning: the chat is still refreshed and the window still closes.
        if (answer.get("is_not_match").get(false)) warn("GUILD_MESSAGE_ALREADY");
        UIMenu_Button_Social::instance()->RefreshChatUpdateTime(1);
        if (const auto chat = UIGuild::instance()->pageChat) chat->update_chat_state = 2;
        OnBtnClose();
        if (UIGuild_JoinRequest::isShown()) UIGuild_JoinRequest::instance()->RefreshList();
    };
    HttpClient::Guild_Join_Ack(_message->ack_user.user_id, _message->slot_id, accept != 0,
                               underLock(this, {.always = [this] { EnableExtraBtn(true); }, .then = answered}));
}

void UIProfile::OnBtnOpenLogSeacker() {
    OnBtnClose();
    UIBattleLogSeeker::instance()->Show();
}

void UIProfile::OnBtnForceConsume() {
    for (const std::string& product : RefPurchaseInfo::GetProductIDList("google"))
        InAppManager::Instance()->ConsumeItem(product);
}

void UIProfile::load(int user_id, bool own, int page) {
    // Without a profile, tab clicks, season requests and RefreshUserData do nothing until the new
    // one arrives.
    profile = nullptr;
    is_myProfile = own;
    show_index = page;
    UINetworkLoading::instance()->Show();
    UIScreenLock::Show();
    ProfileManager::instance()->getProfile(
        user_id, whileAlive(this, [this, user_id](const Shared<Profile>& loaded) {
            // The loading sign and the lock go before the result is looked at, so a failed load
            // does not leave the screen locked.
            UINetworkLoading::instance()->Hide();
            UIScreenLock::Hide();
            if (loaded) return SetProfileInfo(loaded);
            ProfileManager::instance()->DeleteProfile(user_id);  // the next try asks again
            warn("PROFILE_LOAD_FAIL");
            UIMenu::instance()->OnBtnMenu(UIMenu::instance()->CurrentSelectedMenu());
            Hide();
        }));
}

void UIProfile::UpdateTabs() {
    showTabs(tab_btns, show_index);
    hidePages();
    try {
        // at() throws for an index outside the array, such as 4 with four pages. That, like a
        // standard exception from the page itself, is logged and closes the window.
        profileBases.at(show_index)->ShowPage(profile);
    } catch (const std::exception& error) {
        logWarning(error.what());
        OnBtnClose();
    }
}

void UIProfile::hidePages() {
    for (const auto& page : profileBases) page->HidePage();
}

void UIProfile::showExtraButtons(Ref<Node> group) {
    setShown(tr_extra_btns, static_cast<bool>(group));
    // At most one group ends up active; with no group both are hidden and the board takes its
    // lower height.
    for (const Ref<Node>& one : {tr_guild_job, tr_guild_join_req}) one->setActive(one == group);
    tr_back_board->setHeight(group ? 660 : 572.5f);
}

void UIProfile::EnableExtraBtn(bool enabled) {
    enableButtons(tr_extra_btns, enabled);
}

bool UIProfile::refreshBtnState_() {
    using namespace GameConst::Guild;
    const auto rights = userData().guild_data_manager_client();
    // Without a record of their own membership, the player counts as a normal member. As smaller
    // numbers rank higher, theirs > own means that the member ranks below the player.
    const int own = rights->my_info() ? rights->my_info()->grade : UserGrade::normal, theirs = _member_data->grade;
    const bool may_degrade = rights->GetAuthority(MemberAuthority::auth_degrade);
    // Only the representation facing a vice representation can hand over the post; the mandate
    // button then takes the place of the promote button.
    const bool hands_over = own == UserGrade::representation && theirs == UserGrade::vice_representation;
    setInteractable(btn_guild_promote, rights->GetAuthority(MemberAuthority::auth_upgrade) && theirs > own);
    // A normal member can't go lower, so demotion needs a higher grade. Banning is the reverse: it
    // needs a normal member, so others must be demoted first.
    setInteractable(btn_guild_demote, may_degrade && theirs != UserGrade::normal && theirs > own);
    setInteractable(btn_guild_ban, may_degrade && theirs == UserGrade::normal);
    setShown(btn_guild_mandate, hands_over);
    setShown(btn_guild_promote, !hands_over);
    return hands_over || btn_guild_promote->interactable || btn_guild_demote->interactable ||
           btn_guild_ban->interactable;
}

void UIProfile::confirmRole(const std::string& question, bool up) {
    const auto changed = [this, up] {
        UpdatGuildData();
        // Updates the single buttons only; its result is ignored, so the group stays visible even
        // if nothing more can be done.
        refreshBtnState_();
        inform(up ? "GUILD_INFO_MEMBER_PROMOTE_ALARM" : "GUILD_INFO_MEMBER_DEMOTE_ALARM", memberName());
    };
    const auto change = [this, up, changed, user_id = _member_data->user_id] {
        HttpClient::Guild_Member_UpdateRole(user_id, up, underLock(this, {.then = changed}));
    };
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("GUILD_PROMOTE_TITLE"), question, change);
}

void UIProfile::UpdatGuildData() {
    UIMenu_Button_Social::instance()->RefreshChatUpdateTime(0);
    userData().guild_data_manager_client()->UpdateMyGuildInfo();
}

bool UIProfile::showsAnotherMember() const {
    // False without a member and for the player's own entry, which keeps the demote and ban
    // handlers from acting on either.
    return _member_data && _member_data->user_id != league::ownId();
}

std::string UIProfile::memberName() const {
    return league::literal(_member_data->name);
}

}  // namespace tarnhold
