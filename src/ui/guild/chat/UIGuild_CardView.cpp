/*
 * Runs the board of open card requests and the rows that show and answer one request. The board
 * filters and sorts the requests from user data into _list_message, builds a row for each, and
 * redraws its countdowns from two timers that are checked every frame. A row tests the local
 * conditions before it sends a donation, then shows the reward and has the chat poller update. A
 * request that is full plays a closing animation; hiding its row then takes it out of the board's
 * list and out of user data.
 */
#include "ui/guild/chat/UIGuild_CardView.h"

#include <cmath>

#include "core/constants/NetConst.h"
#include "core/services/LocalPref.h"
#include "refdata/battle/RefActor.h"
#include "ui/guild/chat/ChatTools.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

namespace {

// A countdown shows seconds only in its last hour.
double redrawInterval(TimeSpan left) {
    // With 59 minutes left this gives 1, with 2 hours left 30.
    return left.hours() == 0 ? 1 : 30;
}

void tellFailedDonation(const MsgPackMessage& answer) {
    // For this code the function ends here, so neither the general warning nor the timer below
    // applies.
    if (answer.error_code() == NetConst::ErrorCode::OUTPUT_UI_STRING) return;
    warn("GUILD_ALARM_DONATE_FAIL");
    // A timer set to 0 is due at once, so the update does not wait out its usual interval once a
    // condition has proved invalid.
    if (answer.error_code() == NetConst::ErrorCode::INVALID_CONDITION)
        UIMain::instance()->next_update_private_support.setIn(0);
}

}  // namespace

// ---- the board

void UIGuild_CardView::Show() {
    UIWindow::Show();
    Setup();
    // Setup has drawn what user data held at this moment; the refresh and the chat poll are asked
    // for only afterwards.
    userData().refreshGuildMessageShowSupport();
    guilds::poller().CheckChatNoti();
}

// RefreshMessage has to come before RefreshLoop, which builds its rows from _list_message.
void UIGuild_CardView::Setup() {
    RefreshRequest();
    RefreshMessage();
    RefreshLoop();
}

void UIGuild_CardView::onEnabled() {
    // The window can be enabled while the singletons are still being set up. Stamping the time
    // then would move it forward with nobody looking at the board.
    if (!UISingletonFactory::isSettingUp() && singletons_initialized) SetLastSupportChatTime();
}

void UIGuild_CardView::onFrame() {
    if (_next_update_time.isDue()) RefreshRequest();
    // This early return belongs to the daily timer, so anything else that must run each frame goes
    // above it.
    if (!_next_update_time_daily_refresh.isDue()) return;
    RefreshDesc();
    // The ages have no timer of their own and are redrawn at the pace of the daily countdown.
    UISocial_ChatItem_Base::refreshAges(uiItemRoot);
}

// Runs when the board is enabled and again when it is closed, so requests that arrive while it is
// open also fall before the stored time.
void UIGuild_CardView::SetLastSupportChatTime() {
    LocalPref::setDateTimePrivate(Const::PrefID_GuildLastChatTime_Support, DateTime::utcNow());
}

void UIGuild_CardView::RefreshRequest() {
    const TimeSpan wait = guilds::own().user_guild_cardsupport->request_remain_time();
    const bool must_wait = wait.ticks > 0;
    setUsable(uiRequestButton, !must_wait);
    setShown(uiButtonTextRoot, must_wait);
    // Once stopped, the timer stays off until RefreshRequest is called from elsewhere and finds a
    // wait again, as Setup does after a request is sent.
    if (!must_wait) return _next_update_time.stop();
    uiRequestRemainTime->text = timeLeft(wait);
    _next_update_time.setIn(redrawInterval(wait));
}

void UIGuild_CardView::RefreshMessage() {
    _list_message.clear();
    // Messages of another kind and those with an unreadable author are passed over, so the list
    // holds no null pointer.
    for (const auto& [key, message] : userData().getGuildMessageDicSupport())
        if (const auto request = guilds::messageAs<GuildMessageSupprot>(message);
            request && request->ack_user.user_id != GuildMessage::unreadable)
            _list_message.push_back(request);
    // Oldest first; requests with equal times keep the order in which user data gave them.
    std::ranges::stable_sort(_list_message, {}, [](const auto& request) { return request->event_time; });
    setShown(txt_empty, _list_message.empty());
    RefreshDesc();
}

void UIGuild_CardView::RefreshLoop() {
    // The old rows go first: if clearing hides a row that is complete, onHidden takes its request
    // out of _list_message before the copy below is made.
    RemoveItemList();
    // The loop runs over a copy because RemoveMessage erases from _list_message, which would
    // invalidate the iterators if it happened during the loop.
    for (const auto& request : std::vector(_list_message)) _list_items.add(item_source, uiItemRoot)->Setup(request);
    refill_loop = false;
}

void UIGuild_CardView::RefreshDesc() {
    // Sets its own timer again on each run, which keeps the countdown going without further calls.
    _next_update_time_daily_refresh.setIn(
        redrawInterval(guilds::own().user_guild_cardsupport->daily_reset_remain_time()));
    _cur_remain_response_count = guilds::remainingAllowance();
    // With 4 left of an allowance of 20 the text reads 4/20.
    uiResponseRemainCount->text = formatText("{0}/{1}", _cur_remain_response_count, guilds::dailyAllowance());
}

void UIGuild_CardView::OnBtnRequest() {
    // Only Hide runs here, not OnBtnClose, so the rows stay until the next Setup replaces them.
    Hide();
    UIGuild_Support::instance()->Show();
}

void UIGuild_CardView::OnBtnShowHelpPopup() {
    UIGuildResponseHelpPopup::instance()->ShowResponseHelpPopup();
}

void UIGuild_CardView::OnBtnClose() {
    SetLastSupportChatTime();
    RemoveItemList();
    Hide();
}

// ---- a request

void UISocial_ChatItem_Supprot::Setup(const Shared<GuildMessage>& message) {
    // Rows are reused. With the old flag still set, hiding the row would remove the new request,
    // and a tween left running would go on moving the gauge over the new count.
    _disable = false;
    _gauge_tween.cancel();
    _request = guilds::messageAs<GuildMessageSupprot>(message);
    // Everything below dereferences _request, so it has to stay behind this check.
    if (!take(_request)) return;
    GuildMessageSupprot& request = *_request;
    _my_request = guilds::isMe(request.ack_user.user_id);
    // A request for 10 is complete at 10 and also at 11.
    _disable = request.response_card_amount >= request.request_card_amount;
    txt_title->text = _my_request ? uiText("GUILD_REQUEST_FROM_MY")
                                  : uiText("GUILD_REQUEST_FROM", engine::literal(request.ack_user.user_name));
    showCard();

    // It can be pressed all the same: a toast then says what is in the way.
    const bool can_give = guilds::canDonateTo(request);
    btn_support->setEnabled(true);
    setShown(btn_effect, can_give);
    setGray(btn_support->node(), !can_give);
    UpdateCreationTime();
    greet("new");

    // The gauge moves on the player's own request, and right after they have given.
    const int given = guilds::donationsTo(request), received = request.response_card_amount;
    // The counts last drawn are kept in the message and not in the row, so they outlive the reuse
    // of rows. The exchange returns the old count and stores the new one, so a change is noticed
    // once.
    const bool has_given = std::exchange(request.prev_my_response_card_amount, given) != given;
    const int received_before = std::exchange(request.prev_response_card_amount, received);
    // If 4 was drawn last and 6 have come, the player's own request gets (4, 6) and moves. Another
    // member's request to which the player has given nothing new gets (6, 6) and stands still.
    SetupCount(_my_request || has_given ? received_before : received, received);
}

void UISocial_ChatItem_Supprot::showCard() {
    const auto card = userData().FindCard(_request->request_card_ref_id);
    // Owning 3 copies with an upgrade cost of 20 reads 3/20. Without the card it reads 0/1, and at
    // the highest level the need is shown as endless.
    const std::string needed = !card ? "1" : card->is_max_level() ? "∞" : std::to_string(card->upgrade_card_cost());
    txt_possesion_count->text = formatText("{0}/<size=18>{1}</size>", card ? card->count : 0, needed);

    const auto actor = RefDataManager::GetRefData<RefActor>(_request->request_card_ref_id);
    _actor_rarity = actor ? actor->rarity : 1;
    // Null brings back the normal look, which a reused row needs if its last card was grey.
    icon_card->material = card ? nullptr : Const::Material_Grayscale;
    setShown(icon_card, actor != nullptr);
    if (actor) setSprite(icon_card, actor->icon);
}

void UISocial_ChatItem_Supprot::SetupCount(int prev_count, int cur_count) {
    // The lower bound of 1 keeps the slider's range from being empty when the requested amount is
    // 0.
    slider_gauge->setRange(0, static_cast<float>(std::max(_request->request_card_amount, 1)));
    showCount(prev_count);
    if (prev_count == cur_count) return completeSoon();

    if (_my_request) userData().refreshUserNotifyCallTime(engine::now() - 1);
    fire(new_chat_ani, "gauge");
    // Only the slider moves during the tween; the text keeps the old count until the end. The end
    // reads the count from the request again instead of using cur_count.
    _gauge_tween = engine::tween<float>(
        node(), prev_count, cur_count, 0.1, engine::Ease::linear, [this](float value) { slider_gauge->set(value); },
        [this] {
            showCount(_request->response_card_amount);
            completeSoon();
        });
}

void UISocial_ChatItem_Supprot::showCount(int count) {
    slider_gauge->set(static_cast<float>(count));
    txt_gauge_count->text = guilds::outOf(count, _request->request_card_amount);
}

void UISocial_ChatItem_Supprot::completeSoon() {
    if (!_disable) return;
    // The row may be given another request during the delay. The captured pointer is compared with
    // the current one so that the new request does not play the old one's ending.
    guilds::after(0.3, this, [this, request = _request] {
        if (request == _request) fire(new_chat_ani, "complete");
    });
}

void UISocial_ChatItem_Supprot::OnAnimationProcess(int index) {
    constexpr int completed = 5;
    if (index != completed) return UISocial_ChatItem_Base::OnAnimationProcess(index);
    // Looked up while the row is still active; it is null where the row does not sit in a
    // LoopScrollRect, and then nothing is refilled.
    const auto list = node()->above<LoopScrollRect>();
    // Hiding comes before RefreshMessage because onHidden removes the request from user data. The
    // other way round, the refresh would read it back into the board's list.
    node()->setActive(false);
    UIGuild_CardView::instance()->RefreshMessage();
    // Put off with a delay of 0, so the list does not rebuild its cells, this row among them, from
    // within the row's own callback.
    if (list) guilds::after(0, list, [list] { list->RefillCellsFromEnd(); });  // closes the gap
}

void UISocial_ChatItem_Supprot::onHidden() {
    // Clearing the flag as it is read makes the removal happen once. A row hidden with its request
    // still open, as in scrolling, removes nothing.
    if (std::exchange(_disable, false) && UIGuild_CardView::instance()) RemoveMessage();
}

void UISocial_ChatItem_Supprot::RemoveMessage() {
    // The board's list finds the request by pointer, user data by the ticks of its event_time.
    UIGuild_CardView::instance()->RemoveMessage(_request);
    userData().setSupportExceptTick(_request->event_time.ticks);
    userData().removeSupportMessage(_request->event_time.ticks);
}

// ---- giving

// Empty when nothing is in the way.
std::string UISocial_ChatItem_Supprot::refusal() const {
    const auto card = userData().FindCard(_request->request_card_ref_id);
    const int level = UIGuild_Support::card_support_response_castle_level(), remaining = guilds::remainingAllowance(),
              limit = guilds::client().GetRarityResponseCount(_actor_rarity);
    if (_my_request) return uiText("GUILD_ALARM_DONATE_SELF");
    if (!guilds::may(guilds::Authority::auth_card_support_response)) return uiText("GUILD_ALARM_PERMISSION");
    if (userData().castle_level() < level) return uiText("ERROR_LEVEL_LIMIT_2", level);
    if (!card || card->count < 1) return uiText("GUILD_ALARM_DONATE_LACK");
    if (guilds::donationsTo(*_request) >= limit) return uiText("GUILD_ALARM_DONATE_LIMIT_ONE", limit);
    if (remaining <= 0)
        return uiText("GUILD_ALARM_TIME_DONATE", StringManager::MakeTimeSpanString(
                                                     guilds::own().user_guild_cardsupport->daily_reset_remain_time()));
    // With 3 points left and a card that takes 5, the check for 0 above passes and this one
    // refuses.
    if (remaining < RefGuildCardSupportRarity::GetStaticPoint(_actor_rarity))
        return uiText("GUILD_ALARM_DONATE_LIMIT_ALL");
    return {};
}

void UISocial_ChatItem_Supprot::OnBtnSupprot() {
    if (!_request) return;
    if (const std::string reason = refusal(); !reason.empty()) return UIInform::Single(UIInform::Type_Warn, reason);
    const int card_id = _request->request_card_ref_id;
    // Stays off until the answer, so a second press cannot send the same donation again.
    btn_support->setEnabled(false);
    // card_id is captured by value because the row may show another request by the time the answer
    // comes.
    HttpClient::Guild_CardSupport_Response(
        guilds::poller().last_chat_slot_id, guilds::poller().last_event_time, card_id, _request->ack_user.user_id,
        _request->request_sequence,
        underIndicator(this,
                       {.always = [this] { btn_support->setEnabled(true); },
                        .refused = tellFailedDonation,
                        .then = [this, card_id](const MsgPackMessage& answer) { showDonation(answer, card_id); }}));
}

void UISocial_ChatItem_Supprot::showDonation(const MsgPackMessage& answer, int card_id) {
    SoundControl::PlayUISound(Const::UISound_UI_Card_Nodate);
    const auto actor = RefDataManager::GetRefData<RefActor>(card_id);
    const auto terms = actor ? RefDataManager::GetRefData<RefGuildCardSupportRarity>(actor->rarity) : nullptr;
    // Without terms there is no reward to show, but the chat still has to be updated.
    if (!terms) return EndEvent();

    const float multiplier =
        userData().getUserSkillCurrentLevel_ValueRate(GameConst::Skill::ID::skill_id_card_support_reward, true);
    // Rounded up: a multiplier of 1.25 on an amount of 10 gives 12.5 and shows 13.
    UIRewardRoot::MoveInfo reward(terms->reward_type, terms->reward_ref_id,
                                  toInt32(std::ceil(multiplier * static_cast<float>(terms->reward_amount))),
                                  icon_card->node());
    reward.sizedelta = {40, 40};
    // EndEvent is static, so it can run after the row is gone; StartEvent uses the row's animator
    // and is therefore bound to its life.
    UIRewardRoot::Show(
        reward, 1.5f, true,
        {.rewards = rewardsOf(answer), .end = EndEvent, .start = whileAlive(this, [this] { StartEvent(); })});
    for (const auto& sparks : eff_supportApply) {
        setShown(sparks, true);
        sparks->play();
    }
}

void UISocial_ChatItem_Supprot::StartEvent() {
    fire(new_chat_ani, "card");
}

void UISocial_ChatItem_Supprot::EndEvent() {
    guilds::poller().UpdateLastChatValue();
    guilds::poller().UpdateChatSucceeded();
}

}  // namespace tarnhold
