/*
 * Keeps the social tab up to date: friendly matches, guild chat and guild notifications. Chat runs
 * in a loop: onFrame sends a request when the timer is due, the answer updates the screens and the
 * unread badge, and UpdateLastChatValue sets the timer again. Notifications are queued and told
 * one by one by a single routine, which waits while a greeting screen is open. Joining or losing a
 * guild is handled from that queue, and it changes pages and the chat timer too. The flags for
 * requests on their way must fall after each answer, or polling stops.
 */
#include "ui/lobby/menu/UIMenu_Button_Social.h"

#include "core/constants/NetConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/Kit.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/shared/Answers.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"
#include "userdata/mail/UserNotifyManager.h"

namespace tarnhold {
namespace {

// Used without a test, so the row must exist even for a player without a guild; IsGuildMember
// tells the two apart.
const UserGuild& ownGuildRow() {
    return *userData().guild_data_manager()->user_guild;
}

// Picks the pause before the next request, shorter by default while guild screens are open. The
// received intervals win if they aren't negative: a watched chat without intervals goes from -1 to
// 10 seconds, an unwatched one with 45 keeps 45.
int chatPollSeconds() {
    const bool is_watched =
        UIGuild::instance()->node()->activeInScene() || UIGuild_Support::isShown() || UIGuild_CardView::isShown();
    const auto& intervals = userData().refresh_interval();
    const int seconds = !intervals ? -1 : is_watched ? intervals->GuildChatActive() : intervals->GuildChatDeactive();
    return seconds >= 0 ? seconds : is_watched ? 10 : 30;
}

bool isPlayerBeingGreeted() {
    // is_product counts by itself, even while the season's screen isn't shown.
    return UISeasonEnd::isShown() || UISeasonEnd::instance()->is_product || UIRankUp::isShown() ||
           UILoginNotice::isShown() || UIEventReward2::isShown() || UIEventAttendanceReward::isShown();
}

// It hides the menu, and waits for members whom somebody without a guild doesn't have.
void endCallToGuild() {
    const auto room = UIPrivateMatch_Waiting::instance();
    // Only a room that was opened as a call to the guild is cancelled; other private rooms go on,
    // as does a quick coop search.
    if (UIPrivateMatch_Waiting::isShown() && room->root_guild_call->active()) room->OnBtnCancel();
    if (UICoopInfo::isShown() && UICoopInfo::instance()->open_type() != UICoopInfo::open_type_quick)
        UICoopInfo::instance()->OnBtnClose();
}

void tellOfDonation(const UserNotifyMessageResponse& gift) {
    // A card that the reference data doesn't hold gets an empty name, and the donation is still
    // told.
    const bool is_known = RefDataManager::ContainsRefData<RefActor>(gift.card_ref_id);
    guilds::congratulate("GUILD_ALARM_DONATED", is_known ? StringManager::GetName(gift.card_ref_id) : std::string(),
                         gift.response_count, engine::literal(gift.response_user_name));
}

}  // namespace

void UIMenu_Button_Social::InitUserData() {
    userData().addUserNotifyCallback({this, 0, whileAlive(this, [this] { Check_N_Show_User_Notify(); })});
    // call_receive_chat has to be down before RefreshChatUpdateTime below, which does nothing
    // while a request is out.
    update_friendship_match = updating_friendship_match = call_receive_chat = product_support_noti = false;
    // Zero and an empty time mean that no row is known yet, the same values that
    // UpdateLastChatValue gives for an empty chat.
    last_chat_slot_id = 0;
    last_event_time = {};
    RefreshChatUpdateTime(1);
    login = true;
    _waiting_messages.clear();
    dic_support_noti.clear();
    UpdateState();
    InActiveNoti();
}

void UIMenu_Button_Social::onFrame() {
    // The flag gathers wishes: however often it was set since the last frame, one query goes out.
    if (std::exchange(update_friendship_match, false)) queryFriendshipMatch();
    if (!call_receive_chat && next_update_time_chat.isDue()) ReceiveChat();
}

// ---- a friendly match

void UIMenu_Button_Social::queryFriendshipMatch() {
    if (updating_friendship_match || !HttpClient::instance()->is_online()) return;
    updating_friendship_match = true;
    // The flag falls in always, so a failed query doesn't block the ones after it.
    HttpClient::Friend_QueryFriendshipMatch(inBackground(
        this, {.always = [this] { updating_friendship_match = false; }, .then = [this] { UpdateState(); }}));
}

void UIMenu_Button_Social::UpdateState() {
    constexpr int waits_for_confirmation = 2;
    const auto& match = userData().friendship_match();
    setShown(tr_friendship_match, match && match->status == waits_for_confirmation);
}

// ---- the chat

void UIMenu_Button_Social::RefreshChatUpdateTime(float delay) {
    // While a request is out, its answer plans the next round, and a time set now would be
    // overwritten.
    if (call_receive_chat) return;
    // Somebody without a guild has nothing to poll, so the timer stops and the badge goes.
    if (ownGuildRow().IsGuildMember()) return next_update_time_chat.setIn(delay);
    next_update_time_chat.stop();
    InActiveNoti();
}

void UIMenu_Button_Social::ReceiveChat() {
    // Who has been banished meanwhile is told at once, and not only by the next round of news.
    const auto askWhy = [] { userData().user_notify_manager_client()->RefreshUpdateTime(engine::now()); };
    if (!ownGuildRow().IsGuildMember()) {
        next_update_time_chat.stop();
        return askWhy();
    }
    const auto planNext = [this] {
        // Must fall first: UpdateLastChatValue ends in RefreshChatUpdateTime, which returns while
        // it is set, and the chat would never be asked for again.
        call_receive_chat = false;
        UpdateLastChatValue();
    };
    const auto show = [this] {
        UpdateChatSucceeded();
        userData().guild_data_manager_client()->RefreshGuildExtra();
    };
    const auto hearRefusal = [askWhy](const MsgPackMessage& answer) {
        if (answer.error_code() == NetConst::ErrorCode::INVALID_CONDITION) askWhy();
    };
    call_receive_chat = true;
    // The newest known row tells how far the chat has been read. planNext runs after failures as
    // well, which keeps the polling alive.
    HttpClient::Guild_Chat_Recv(last_chat_slot_id, last_event_time,
                                inBackground(this, {.always = planNext, .refused = hearRefusal, .then = show}));
}

void UIMenu_Button_Social::UpdateLastChatValue() {
    auto& chat = userData().guild_data_manager()->list_chat;
    // Time decides, and the slot only breaks ties: slot 7 at 10:00, 9 at 9:59 and 5 at 10:00
    // become 9, 5, 7. The last one is slot 7, though 9 is the higher number.
    std::ranges::stable_sort(chat, {}, [](const auto& row) { return std::pair(row->event_time, row->slot_id); });
    last_chat_slot_id = chat.empty() ? 0 : chat.back()->slot_id;
    last_event_time = chat.empty() ? DateTime() : chat.back()->event_time;
    RefreshChatUpdateTime(chatPollSeconds());
}

void UIMenu_Button_Social::UpdateChatSucceeded() {
    UserDataManager& user = userData();
    user.refreshGuildMessage();
    if (user.getGuildMessageUpdateState()) refreshGuildScreens();
    CheckChatNoti();
    // Cleared last, since refreshGuildScreens depends on it, and the next answer without news then
    // redraws nothing.
    user.setGuildMessageUpdateState(false);
}

void UIMenu_Button_Social::refreshGuildScreens() {
    const auto cards = UIGuild_CardView::instance();
    const bool shows_cards = cards->node()->active();
    if (shows_cards || UIGuild_Support::isShown()) {
        // Has to be set before RefreshLoop below. It is set even when only the support screen is
        // open, so the card view keeps the wish for later.
        if (userData().guild_message_manager()->new_support_count() >= 1) cards->refill_loop = true;
        if (shows_cards) {
            cards->RefreshMessage();
            cards->RefreshLoop();
            cards->SetLastSupportChatTime();
        }
        userData().refreshGuildMessageShowSupport();
    }
    if (UIGuild_JoinRequest::isShown()) UIGuild_JoinRequest::instance()->RefreshList();
    // The page may not exist, and a hidden one is left alone.
    if (const auto chat = UIGuild::instance()->pageChat; chat && chat->node()->activeInScene()) {
        chat->UpdateMessageIndex();
        chat->SetSrollToCell(-1);
        chat->SetLastChatLocalTime();
    }
}

void UIMenu_Button_Social::CheckChatNoti() {
    const int unread = userData().getGuildMessageNewChatCount();
    setShown(tr_chat_noti, unread >= 1);
    // 99 is written out, and 100 becomes "99+".
    txt_chat_count->text = unread > 99 ? "99+" : std::to_string(unread);
}

// ---- notifications

void UIMenu_Button_Social::Check_N_Show_User_Notify() {
    ShowUserNotify(userData().getUserNotifyMessage());
    // Lowered after the first batch. The routine took the value as its argument, so its longer
    // wait isn't affected.
    login = false;
}

void UIMenu_Button_Social::ShowUserNotify(const std::vector<Shared<UserNotifyMessage>>& messages) {
    _waiting_messages.insert(_waiting_messages.end(), messages.begin(), messages.end());
    // The whole queue is searched at once, so a call to the guild ends now and not when the
    // message gets its turn.
    if (std::ranges::count(_waiting_messages, GameConst::UserNotifyType::guild_leave, &UserNotifyMessage::type))
        endCallToGuild();
    // One routine at a time empties the queue, and it also picks up what arrives while it runs. If
    // the button is inactive, the messages stay queued until a later call.
    if (active() && !_waiting_messages.empty() && !_showing_messages.running())
        _showing_messages = start(this, showWaitingMessages(login));
}

Routine UIMenu_Button_Social::showWaitingMessages(bool is_first) {
    co_await Seconds{is_first ? 1.0 : 0.0};
    while (isPlayerBeingGreeted()) co_await Seconds{0.1};

    bool got_cards = false;
    while (!_waiting_messages.empty()) {
        // An own reference: the message leaves the queue before it is shown, and has to outlive
        // that.
        const Shared<UserNotifyMessage> message = _waiting_messages.front();
        // Waits until showDonations is through, so that the two don't tell of gifts at the same
        // time.
        if (message->type == GameConst::UserNotifyType::guild_cardsupport_response) {
            got_cards = true;
            while (product_support_noti) co_await Seconds{0.1};
        }
        // Removed by value and not from the front, because InitUserData may have emptied the queue
        // during the wait; then nothing is found and nothing breaks.
        std::erase(_waiting_messages, message);
        ShowMessage(*message);
        co_await Seconds{1};
    }
    // Asked once after the whole batch, however many gifts were in it.
    if (got_cards) UIMain::instance()->next_update_private_support.setIn(0);
}

void UIMenu_Button_Social::ShowMessage(const UserNotifyMessage& message) {
    using namespace GameConst::UserNotifyType;
    // The cast runs only when called, within the cases that carry a guild's name. On another class
    // of message it would throw std::bad_cast, so a new case must match its type.
    const auto guildName = [&] {
        return engine::literal(dynamic_cast<const UserNotifyMessageJoin&>(message).guild_name);
    };
    switch (message.type) {
        case guild_join_ack_accept:
            guilds::congratulate("GUILD_ALARM_JOIN", guildName());
            return onJoined();
        case guild_join_ack_deny:
            return warn("GUILD_ALARM_REFUSE", guildName());
        case guild_cardsupport_response:
            return tellOfDonation(dynamic_cast<const UserNotifyMessageResponse&>(message));
        case guild_leave:
            warn("GUILD_ALARM_BANISH", guildName());
            return onRemoved();
    }
}

void UIMenu_Button_Social::onJoined() {
    UIAccount::instance()->UpdateGameInfo();
    const auto guild = userData().guild_data_manager_client();
    // Marks the guild's data as outdated before it is asked for below; the loading screen stays up
    // until that answer comes.
    guild->SetNeedUpdateGuildInfo(std::nullopt, true);
    UINetworkLoading::instance()->Show();
    guild->RefreshMyGuildData(true, whileAlive(this, [this] {
                                  UINetworkLoading::instance()->Hide();
                                  start(engine::root(), enterGuild());
                              }));
}

// Waits for the guild's own request to finish before the social page is set up from its data. The
// page is always prepared, but the guild screen opens only if the player is on that tab.
Routine UIMenu_Button_Social::enterGuild() {
    co_await Seconds{1};
    while (userData().guild_data_manager_client()->call_my_guild_info()) co_await NextFrame{};
    const Ref<UIMenuPage> pages = UIMenuPage::instance();
    pages->social_page->InitUserData();
    UIAccount::instance()->OnChangeLanguage();  // the guild's name
    if (pages->GetCurPage() == LobbyTab::social) {
        pages->social_page->HideChildPages();
        UIGuild::instance()->Show();
    }
    // Membership is known by now, so the chat can be due at once.
    RefreshChatUpdateTime(0);
}

void UIMenu_Button_Social::onRemoved() {
    // Both managers drop the guild first. UpdateLastChatValue then finds no membership, which
    // stops the chat timer and clears the badge, and the social page is set up for a player
    // without a guild.
    userData().guild_data_manager_client()->Quit_Guild();
    userData().guild_data_manager()->LeaveGuild();
    UpdateLastChatValue();
    UIMenuPage::instance()->social_page->InitUserData();
    UIMenu::instance()->OnBtnMenu(LobbyTab::social);
    // The change of tab may not have happened; then the guild screens are left alone.
    if (UIMenuPage::instance()->GetCurPage() != LobbyTab::social) return;
    hideIfShown<UIGuild>();
    if (!UIGuildJoin::isShown()) UIGuildJoin::instance()->Show();
}

void UIMenu_Button_Social::ShowSupportNoti() {
    if (!dic_support_noti.empty()) start(UIMain::instance(), showDonations());
}

Routine UIMenu_Button_Social::showDonations() {
    // Holds back the gifts in the message queue until all of these are told. With three gifts that
    // takes about a second and a half.
    product_support_noti = true;
    for (const auto& gift : rowsIn(dic_support_noti)) {
        tellOfDonation(*gift);
        co_await Seconds{0.5};
    }
    dic_support_noti.clear();
    product_support_noti = false;
}

}  // namespace tarnhold
