/*
 * Runs the window of gifts for the total spent during an event. Setup turns the reward table into
 * one row for each sum, then sets the gauge and places a milestone for each row. The rows keep no
 * claim state of their own: they work it out from the user's event data when they are reset and
 * again after a claim. Closing empties the lists and refreshes the notices on the event panel and
 * the menu.
 */
#include "ui/events/panel/UIAccPaymentReward.h"

#include "ui/events/Countdown.h"
#include "ui/events/EventKit.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/panel/UIEventPanel_Item.h"
#include "ui/events/panel/UIEventTooltipTouch.h"
#include "ui/shared/UIItem.h"
#include "userdata/events/EventManager.h"

namespace tarnhold {

namespace {

// No record for the event counts as nothing spent.
float spentDuring(int event_id) {
    const auto own = findRow(userData().event_manager()->event_iap_acc, events::ofEvent(event_id));
    return own ? own->acc_price : 0;
}

// A gift is known by its event and its sum, and the sums are compared exactly. All gifts of one
// sum therefore count as taken together.
bool isTaken(int event_id, float step) {
    return findRow(userData().event_manager()->event_iap_acc_reward, [&](const UserEventIAPACCReward& taken) {
               return taken.event_id == event_id && taken.acc_price == step;
           }) != nullptr;
}

// Does nothing for a picture that has no tooltip component.
void explainOnTouch(Ref<Component> picture, int reward_type, int ref_id = -1) {
    if (const auto tooltip = picture->node()->get<UIEventTooltipTouch>()) tooltip->SetText(reward_type, ref_id);
}

}  // namespace

// Looks only at the event that is running now. With 50 spent and sums of 10, 30 and 80, the answer
// is true until both 10 and 30 are taken.
bool UIAccPaymentReward::hasGift() {
    const auto schedule = events::runningSchedule<RefEventIAPACCSchedule>();
    return schedule && firstRow<RefEventIAPACCReward>([&](const auto& reward) {
               return reward.event_id == schedule->event_id && reward.acc_price <= spentDuring(reward.event_id) &&
                      !isTaken(reward.event_id, reward.acc_price);
           });
}

void UIAccPaymentReward::InitUserData() {
    node()->setActive(false);
    setShown(item_source, false);
    setShown(milestoneItem_source, false);
}

void UIAccPaymentReward::Show(int event_id) {
    background->SnapScreen();
    Setup(event_id);
    UIWindow::Show();
    events::letTouchesClosePackContents(true);
}

void UIAccPaymentReward::Setup(int event_id) {
    RemoveItemList();
    explainOnTouch(img_point, UIEventTooltipTouch::purchase_points);
    auto rewards = rowsWhere<RefEventIAPACCReward>(events::ofEvent(event_id));
    // The loop below needs rising sums to group them. A stable sort also keeps gifts of the same
    // sum in the order of the table.
    std::ranges::stable_sort(rewards, {}, [](const auto& reward) { return reward->acc_price; });

    float highest = 0;
    Ref<UIAccPaymentReward_Item> row;
    for (const auto& reward : rewards) {
        // A higher sum opens a new row, and an equal one joins the current row: 10, 10, 30 give
        // two rows, the first with two gifts. Sums of zero or less at the start have no row and
        // are passed over.
        if (reward->acc_price > highest) {
            highest = reward->acc_price;
            row = _list_item.add(item_source, contents_root);
            row->Reset(event_id, toInt32(highest), img_point->sprite);
        }
        if (row) row->AddReward(*reward);
    }

    txt_acc_count->text = formatText("({0:R}/{1:R})", spentDuring(event_id), highest);
    gauge_acc_count->setRange(0, highest);
    gauge_acc_count->set(spentDuring(event_id));
    // Comes after the loop, since each milestone needs the final highest sum as its scale.
    for (int index = 0; index < _list_item.size(); ++index)
        _list_milestoneItem.add(milestoneItem_source, milestone_root)
            ->Setup(index + 1, toInt32(highest), _list_item.at(index)->reward_point());
    SetRemainTime();
}

void UIAccPaymentReward::RemoveItemList() {
    _list_item.clear();
    _list_milestoneItem.clear();
}

void UIAccPaymentReward::SetRemainTime() {
    // With no running schedule the end time from before is kept.
    if (const auto schedule = events::runningSchedule<RefEventIAPACCSchedule>()) _event_end_time = schedule->event_end;
    RefreshRemainTime();
}

void UIAccPaymentReward::RefreshRemainTime() {
    _next_update_time.setIn(1);
    setShown(txt_refresh_remain_time, !events::isOpenEnded(timeUntil(_event_end_time)));
    // Held at zero, so an event that ends while the window is open never shows a negative time.
    const std::string left = StringManager::MakeTimeSpanString(std::max(timeUntil(_event_end_time), TimeSpan()));
    setText(txt_refresh_remain_time, uiText("EVENT_TIME_LIMIT") + " " + uiText("TIME_STRING_REMAIN", left));
}

void UIAccPaymentReward::onFrame() {
    if (_next_update_time.isDue()) RefreshRemainTime();
}

void UIAccPaymentReward::OnBtnClose() {
    RemoveItemList();
    events::letTouchesClosePackContents(false);
    Hide();
    events::refreshMenuNotice();
}

// The entry on the event panel is refreshed here because claims made in this window may have
// changed its notice.
void UIAccPaymentReward::Hide() {
    UIWindow::Hide();
    UIEventPanel::instance()->item_acc_payment_reward->RefreshNoti();
    events::hidePackContents();
}

// Closes the event panel too, as it would otherwise stay open behind the profile.
void UIAccPaymentReward::OnOpenProfile() {
    OnBtnClose();
    UIEventPanel::instance()->Hide();
}

// ---- its rows

void UIAccPaymentReward_Item::Reset(int event_id, int reward_point, const Shared<engine::Sprite>& sprite_box) {
    RemoveAllItems();
    _event_id = event_id;
    _reward_point = reward_point;
    img_point->sprite = sprite_box;
    explainOnTouch(img_point, UIEventTooltipTouch::purchase_points);
    text_reward_index->text = grouped(reward_point);
    // Must follow the two assignments above, since it reads both the event and the sum.
    UpdateRewardItemState();
    setShown(item_source, false);
}

void UIAccPaymentReward_Item::RemoveAllItems() {
    _list_items.clear();
}

void UIAccPaymentReward_Item::AddReward(const RefEventIAPACCReward& row) {
    if (row.event_id != _event_id) return;
    const Ref<UIItem> tile = _list_items.add(item_source, items_root);
    tile->Setup(row.reward_type, row.reward_ref_id, row.reward_amount);
    explainOnTouch(tile, row.reward_type, row.reward_ref_id);
}

void UIAccPaymentReward_Item::UpdateRewardItemState() {
    const float step = static_cast<float>(_reward_point);
    // For a sum of 30, the button is disabled at 20 spent, enabled at 30, and disabled again with
    // the other label once the gift is taken.
    const bool is_reached = spentDuring(_event_id) >= step, is_taken = is_reached && isTaken(_event_id, step);
    const bool waits = is_reached && !is_taken;

    setSprite(btn_get->node()->get<Image>(), "Btn_Green");
    txt_button->text = uiText(is_taken ? "VIP_REWARD_GET" : "BATTLEPASS_REWARD_GET_BTN");
    setInteractable(btn_get, waits);
}

void UIAccPaymentReward_Item::OnBtnGet() {
    // The button changes only through the callback, which checks the user data again rather than
    // assuming success.
    HttpClient::Event_IAP_ACC_Receive(_event_id, static_cast<float>(_reward_point),
                                      events::claiming(this, _list_items, [this] { UpdateRewardItemState(); }));
}

void UIAccPaymentReward_MilestoneItem::Setup(int currentIndex, int totalCount, int currentPoint) {
    // currentIndex counts from 1, and totalCount is the highest sum, not a number of milestones.
    // The check also keeps the division below from meeting zero.
    node()->setActive(currentIndex >= 1 && totalCount >= 1 && currentPoint >= 1);
    if (!node()->active()) return;
    // On a parent 600 wide, a sum of 30 out of 120 lands at x = 150, and the highest sum at the
    // full width.
    node()->setAnchoredPosition({node()->parent()->size().x * currentPoint / totalCount, node()->anchoredPosition().y});
    uiCountText->text = grouped(currentPoint);
}

}  // namespace tarnhold
