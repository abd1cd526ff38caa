/*
 * Runs the guild chat page: it lists the messages, sends text and emoticons, fetches older
 * messages and opens the battle and card windows. The list works on a sorted copy of the message
 * keys, and CheckItemIndex turns each index into a row template. After messages change, the keys
 * must be taken again before the list is refilled. update_chat_state and _prev_update_offset tell
 * the refill whether it is due and how far from the foot to start. Once a second onFrame renews
 * the countdown, the request badge and the ages shown in the rows.
 */
#include "ui/guild/chat/UIGuildPage_Chat.h"

#include "core/services/LocalPref.h"
#include "core/text/WhiteSpace.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "refdata/text/RefBlackListManager.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/guild/chat/ChatTools.h"
#include "ui/guild/chat/UIGuildChatEmoticon.h"
#include "ui/guild/chat/UIGuildSupportResult.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UISocial_ChatItem_Base.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"

namespace tarnhold {

bool UIGuildPage_Chat::CheckMessage(std::string& check_message, int min_count) {
    check_message = std::string(trimmed(check_message));
    // Length is counted after trimming: with a minimum of 1, a text of three blanks has length 0
    // and is refused.
    if (std::cmp_less(utf16Length(check_message), min_count)) {
        warn("MAIL_HELP_INPUT_ERROR_EMPTY_MESSAGE");
        return false;
    }
    // Masking comes last and rewrites the caller's string, so the caller must go on with that same
    // string.
    check_message = RefBlackListManager::containsBlacklist_change(check_message);
    return true;
}

void UIGuildPage_Chat::InitUserData() {
    // Must be in place before the first refill, as the list asks it for the template of each row.
    scrollRect->m_check_function = [this](int index) { return CheckItemIndex(index); };
    scrollRect->moved.add<UIGuildPage_Chat>(this, 0, [this] { OnChangeScroll(); });
    chat_max_count = guilds::config(Const::GuildConfig_Common_Max_Chat_String);
}

void UIGuildPage_Chat::Show() {
    UIPageBase::Show();
    Setup();
}

void UIGuildPage_Chat::RefreshPage() {
    // An open page is left alone, which keeps the player's place in the list.
    if (!node()->active()) Show();
}

void UIGuildPage_Chat::Setup() {
    UpdateRequestState();
    // The keys come before the refill, because CheckItemIndex looks up rows in them.
    UpdateMessageIndex();
    refill();
    SetLastChatLocalTime();
    guilds::poller().RefreshChatUpdateTime(2);
    update_chat_state = update_basic;
    _shown_to = guilds::myGrade();
    hideEach(tr_popup_menu->node(), tr_battle_menu, uiScrollButton);
}

void UIGuildPage_Chat::onFrame() {
    if (_next_update_time.isDue()) {
        UpdateRequestState();
        UISocial_ChatItem_Base::refreshAges(scrollRect->node());
        const int grade = guilds::myGrade();
        // The exchange stores the new grade and compares the old one, so a change causes exactly
        // one refill.
        if (std::exchange(_shown_to, grade) != grade) refill();  // only some are asked to let players in
    }
    if (tr_battle_menu->active() && guilds::touchBeganOutside(rt_battle_menu_touch_target))
        setShown(tr_battle_menu, false);
}

void UIGuildPage_Chat::UpdateRequestState() {
    // Rearmed here rather than in onFrame, so a call from Setup also puts the next tick a full
    // second off.
    _next_update_time.setIn(1);
    const TimeSpan wait = guilds::own().user_guild_cardsupport->request_remain_time();
    // A wait of one second or less counts as over and hides the countdown.
    setShown(uiRemainTimeRoot, wait.totalSeconds() > 1);
    if (uiRemainTimeRoot->active()) uiRequestRemainTime->text = timeLeft(wait);

    // Counts only requests the player could give to now, not all that are open; at 0 the whole
    // badge is hidden, not just its number.
    int count = 0;
    for (const auto& [key, message] : userData().getGuildMessageDicSupport())
        if (const auto request = guilds::messageAs<GuildMessageSupprot>(message);
            request && guilds::canDonateTo(*request))
            ++count;
    uiRequestNotiCount->text = std::to_string(count);
    setShown(uiRequestNotiCount->node()->parent(), count >= 1);
}

// ---- the list

void UIGuildPage_Chat::UpdateMessageIndex() {
    _list_message_key = userData().getGuildMessageKeys();
    // Sorted because the list is filled from its end and older messages must stand above newer
    // ones.
    std::ranges::sort(_list_message_key);
    scrollRect->totalCount = static_cast<int>(_list_message_key.size());
}

// Many messages have no row that is seen.
void UIGuildPage_Chat::refill(int rows_below) {
    scrollRect->RefillCellsFromEnd(rows_below);
    setShown(txt_empty, std::ranges::none_of(scrollRect->rows(), [](const Ref<Node>& row) { return row->active(); }));
}

void UIGuildPage_Chat::SetLastChatLocalTime() {
    // The time is stored first, so the refresh and the check that follow already work with this
    // visit's.
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime, DateTime::utcNow());
    userData().refreshGuildMessageShowChat();
    guilds::poller().CheckChatNoti();
}

Ref<Node> UIGuildPage_Chat::CheckItemIndex(int index) {
    if (index >= std::ssize(_list_message_key)) return {};
    // Noted for each valid index asked for, even if no row comes of it; OnChangeScroll uses it to
    // judge how far up the player has gone.
    _register_chat_index = index;
    const auto message = userData().getGuildMessage(_list_message_key.at(index));
    // The keys are a copy, so a message may be gone by the time its row is wanted; it then gets no
    // template.
    return message ? templateOf(message) : nullptr;
}

Ref<Node> UIGuildPage_Chat::templateOf(const Shared<GuildMessage>& message) const {
    using namespace guilds::ChatType;
    const bool is_mine = guilds::isMe(message->ack_user.user_id);
    switch (message->chat_type) {
        case Message:
            return is_mine ? item_conversation_me : item_conversation_other;
        case Emoticon:
            return is_mine ? item_emoticon_me : item_emoticon_other;
        case Support:
            // Support requests that the user data excepts by their event time keep their place but
            // are not seen.
            return userData().isExceptTickMessage(message->event_time.ticks) ? hide_chat_item : item_support;
        case JoinRequest:
            return guilds::may(guilds::Authority::auth_accept_join) ? item_join_request : hide_chat_item;
        case GuildShipMatch: {
            namespace Status = GameConst::Guild::GuildshipStatus;
            const int status = guilds::messageAs<GuildMessageGuildshipMatch>(message)->status;
            if (status == Status::create || status == Status::start) return item_guildship_match;
            // Cancelled and closed calls are hidden; a status other than these four gives no
            // template at all.
            return status == Status::cancel || status == Status::close ? hide_chat_item : nullptr;
        }
        case Replay:
        case Waiting_room:
            return hide_chat_item;
        case GuildGift:
            return item_purchase_gift;
        case Quit:
            return item_user_out;
        case Join:
        case Promote:
        case Demote:
        case JoinRequest_Refuse:
        case Leave_Guild:
            return item_notice;
    }
    return {};
}

void UIGuildPage_Chat::SetSrollToCell(int index) {
    if (index >= 0) return scrollRect->SrollToCell(index, 1000);
    // Until Setup has run once there is no list to renew, so the request is dropped.
    if (update_chat_state == update_not_required) return;
    // The offset serves one refill and is zeroed in the same step, so the following one starts at
    // the foot again.
    refill(std::exchange(_prev_update_offset, 0));
    update_chat_state = update_basic;
    setShown(uiScrollButton, false);
}

void UIGuildPage_Chat::SetSrollToRecent() {
    SetSrollToCell(scrollRect->totalCount - 1);
}

void UIGuildPage_Chat::OnChangeScroll() {
    setShown(tr_popup_menu, false);
    // Offers the way back down only in a list of at least 7 rows when the last row made is well
    // above the end: with 20 messages, index 14 gives 6 and passes, index 15 gives 5 and does not.
    setShown(uiScrollButton, scrollRect->verticalPosition() < 1 && scrollRect->totalCount >= 7 &&
                                 scrollRect->content->anchoredPosition().y < 0 &&
                                 scrollRect->totalCount - _register_chat_index > 5);
}

// The answer's rows are not merged: they belong before those that the player holds.
void UIGuildPage_Chat::PrevChatRecv() {
    UINetworkLoading::instance()->Show();
    // Chat lines and banners are paged separately, each from the earliest time the player holds.
    HttpClient::Guild_Chat_PrevRecv(guilds::own().GetMinChatTime(), guilds::own().GetMinBannerTime(),
                                    whileAlive(this, [this](const MsgPackMessage& answer) {
                                        UINetworkLoading::instance()->Hide();
                                        answer.succeeded() ? addOlderMessages(answer) : tellFailure(answer);
                                    }));
}

void UIGuildPage_Chat::addOlderMessages(const MsgPackMessage& answer) {
    const auto tree = MsgPackMessageExtention::getSyncData(answer);
    const SyncData* branch = tree ? tree->child("/guild") : nullptr;
    // The answer is read into a separate manager, so the player's own data stays as it is until
    // something older is known to have come.
    GuildDataManager older;
    if (branch) older.Update("/guild", *branch);
    // Also covers an answer without a guild branch, since both lists then stay empty.
    if (older.list_chat.empty() && older.list_banner.empty()) return inform("GUILD_UI_NOTHING_OLDER");

    GuildDataManager& held = guilds::own();
    // Put in front, in the order they came, so the lists keep older entries before newer ones.
    held.list_chat.insert(held.list_chat.begin(), older.list_chat.begin(), older.list_chat.end());
    held.list_banner.insert(held.list_banner.begin(), older.list_banner.begin(), older.list_banner.end());
    // Set before UpdateChatSucceeded, so that a refill it brings about leaves this many rows below
    // the view and the player does not jump to the foot.
    _prev_update_offset = userData().getGuildMessageCount();
    update_chat_state = update_prev_call;
    userData().guild_message_manager()->set_login(true);  // what is old is no news
    guilds::poller().UpdateChatSucceeded();
    // Cleared in case no refill used it; otherwise a later, unrelated one would start too far up.
    _prev_update_offset = 0;
}

// ---- sending

void UIGuildPage_Chat::OnBtnWriting() {
    SoundControl::PlayUISound(Const::UISound_CardOpen);
    if (!guilds::may(guilds::Authority::auth_chat)) return warn("GUILD_ALARM_PERMISSION");
    engine::KeyboardRequest request;
    request.limit = chat_max_count;
    // The keyboard answers later, perhaps after the page has gone; whileAlive guards the call.
    ScreenKeyboardManager::Show(whileAlive(this, [this](const std::string& text) { CallbackUserScreenKeyboard(text); }),
                                request, UIGuild::instance()->node());
}

void UIGuildPage_Chat::CallbackUserScreenKeyboard(std::string message) {
    // The parameter is a copy that CheckMessage trims and masks in place, so what is sent is the
    // cleaned text.
    if (CheckMessage(message, 1)) SendChat(message);
}

void UIGuildPage_Chat::SendChat(const std::string& message) {
    HttpClient::Guild_Chat_Send(guilds::poller().last_chat_slot_id, guilds::poller().last_event_time, message,
                                inBackground(this, {.refused = tellFailure, .then = [this] { showOwnMessage(); }}));
}

void UIGuildPage_Chat::OnBtnSelectEmoticon() {
    UIGuildChatEmoticon::instance()->ShowChatEmoticon(whileAlive(
        this, [this](int emoticon_id, std::function<void()> sent) { SendEmoticon(emoticon_id, std::move(sent)); }));
}

void UIGuildPage_Chat::SendEmoticon(int emoticon_id, std::function<void()> call_back) {
    const auto show = [this, call_back] {
        showOwnMessage();
        call_back();
    };
    // Unlike text, which goes out in the background, this runs under a lock and an indicator.
    // call_back closes the emoticon window, and only after the message is shown.
    HttpClient::Guild_Chat_Send_Emoticon(guilds::poller().last_chat_slot_id, guilds::poller().last_event_time,
                                         emoticon_id, underLockAndIndicator(this, {.then = show}));
}

void UIGuildPage_Chat::showOwnMessage() {
    guilds::poller().UpdateLastChatValue();
    // The messages are refreshed before their keys are taken; the other way round, the new line
    // would be missing from the list.
    userData().refreshGuildMessage();
    update_chat_state = update_send_chat;
    UpdateMessageIndex();
    SetSrollToCell(-1);
}

// ---- battles and cards

void UIGuildPage_Chat::OnBtnBattleMenu() {
    setShown(tr_battle_menu, !tr_battle_menu->active());
}

void UIGuildPage_Chat::OnBtnFindGuildship() {
    UIPrivateMatch::instance()->ShowForGuildMatch();
    setShown(tr_battle_menu, false);
}

void UIGuildPage_Chat::OnBtnFindGuildCoop() {
    setShown(tr_battle_menu, false);
    guilds::openCoop();
}

void UIGuildPage_Chat::OnBtnCardRequest() {
    // Gifts waiting to be shown come first; the request window opens on a tap when there are none.
    if (UIGuildSupportResult::instance()->isNeedShow())
        UIGuildSupportResult::instance()->ShowGuildSupportResult();
    else
        UIGuild_CardView::instance()->Show();
}

// ---- the writer's menu

void UIGuild_SubPopup::Setup(const Shared<GuildMessage>& m) {
    node()->setActive(true);
    _message = m;
    txt_name->text = engine::literal(m->ack_user.user_name);
}

void UIGuild_SubPopup::OnBtnProfile() {
    // The button may be pressed before Setup has given a message.
    if (!_message) return;
    node()->setActive(false);
    guilds::openProfile(_message->ack_user.user_name, 0, _message->ack_user.user_id);
}

void UIGuild_SubPopup::onFrame() {
    if (guilds::touchBeganOutside(touch_target)) node()->setActive(false);
}

}  // namespace tarnhold
