/*
 * Runs the token board, from the choice of a prize over the turning of tiles to the next board.
 * Show builds the prize lists and calls Setup, which redraws everything from the user's token
 * data; after a pick, a turned tile or a new board the same Setup runs again, so no step patches
 * the screen by itself. The status of the token decides what is allowed: while it is Pick, tiles,
 * reward list and reset answer with a toast. Tiles and board work on each other: a tile reads its
 * prize from the main slot here and reports back when it holds that prize.
 */
#include "ui/events/tokens/UIEventPlate.h"

#include "engine/animation/Timeline.h"
#include "ui/events/Countdown.h"
#include "ui/events/EventKit.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/tokens/UIEventPlate_Item.h"
#include "ui/events/tokens/UIEventPlate_Reward_Item.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "userdata/events/EventManager.h"

namespace tarnhold {

void UIEventPlate::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(root_popups, true);
    setShown(item_source_reward_row, false);
    setShown(item_source_reward_info_row, false);
    OnBtnToolTip(false);
}

void UIEventPlate::InitUserData() {
    _user_event_token = userData().event_manager()->GetValidUserEventToken();
    // A delay of 0 makes the timer due in the next frame, so the remaining time is written without
    // waiting a second.
    _user_event_token ? next_update_time.setIn(0) : next_update_time.stop();
    OnChangedTokenPickData();
}

// Emptying the map is what makes BuildTokenDatas read the picks again at the next Show. The -1
// matches no list, so the next RefreshTopRewardList can't take its shortcut.
void UIEventPlate::OnChangedTokenPickData() {
    dic_sequence_reward_map.clear();
    user_matched_view_sequence = selected_view_sequence = -1;
}

void UIEventPlate::Show() {
    if (!_user_event_token) return;
    setShown(tr_select_glow, false);
    UIMenu_Button_Shop::instance()->ConfirmEventShop();
    // Has to come before Setup, which looks up the list of this board in the map that is filled
    // here.
    BuildTokenDatas();
    UIWindow::Show();
    SoundControl::PlayGroupSound("snd_ui_outgame.ui_event_stone_open", node());
    Setup();
}

void UIEventPlate::Hide() {
    UIWindow::Hide();
    if (_user_event_token) UIEventPanel::instance()->RefreshEventNotice(_user_event_token->event_id);
    events::hidePackContents();
}

void UIEventPlate::OnBtnClose() {
    OnBtnToolTip(false);
    Hide();
}

// Closes one layer per press, from the top down: the tooltip, the window of the found prize, an
// open popup, and at last the board.
void UIEventPlate::OnBtnBack() {
    if (tr_tooltip_root->active()) return OnBtnToolTip(false);
    if (pivot_complete->active()) return OnBtnShowCompleteFind(false);
    pivot_popup_close_bg->active() ? OnBtnPivotPopupsClose() : OnBtnClose();
}

void UIEventPlate::OnOpenProfile() {
    OnBtnClose();
    UIEventPanel::instance()->Hide();
}

void UIEventPlate::onFrame() {
    if (!next_update_time.isDue() || !_user_event_token) return;
    // The texts change by the second, so the work is done once a second rather than in each frame.
    next_update_time.setIn(1);
    const TimeSpan left = _user_event_token->remain_end_time();
    if (left.totalSeconds() < 1) {
        // The question about the pick is a popup of its own and would outlive the board, so it is
        // closed first.
        if (_question) _question->Hide();
        return node()->setActive(false);
    }
    setShown(txt_remain_time, !events::isOpenEnded(left));
    txt_remain_time->text = uiText("MAIL_REMAIN_TIME", StringManager::MakeTimeSpanString(left));
}

// ---- what it shows

void UIEventPlate::Setup() {
    using Slot = UIEventPlate_Reward_Item;
    const UserEventToken& token = *_user_event_token;
    setShown(pivot_complete, false);
    OnBtnToolTip(false);
    OnBtnPivotPopupsClose();

    item_selected_reward->Clear();
    // The main slot must be filled before refreshTiles. A tile that holds the prize takes its
    // content from this slot, and then sets it to found through CompleteFindReward; setting the
    // slot state after the tiles would undo that.
    item_selected_reward_main->Setup(firstRow<RefEventTokenPick>(
        [&](const auto& pick) { return pick.pick_reward_ref_id == token.pick_reward_ref_id; }));
    item_selected_reward_main->SetMainSlotState(
        token.status == GameConst::EventToken::Status::Open ? Slot::hidden_on_board : Slot::unchosen);
    txt_cur_token_count->text = times(token.count);
    user_matched_view_sequence = FindMatchedSequence(token.pick_sequence);
    RefreshPlateRewardableList();
    refreshTiles();

    setShown(btn_choose, token.status == GameConst::EventToken::Status::Pick);
    if (token.status == GameConst::EventToken::Status::Pick) {
        timeline_start->play();
        SoundControl::PlayGroupSound("snd_ui_outgame.button_stone_reset", node());
    }
    // The cost and the sign for a free change exclude each other. With a cost of 3 the cost is
    // shown.
    setShown(tr_next_cost, reset_coin_value >= 1);
    setShown(tr_free_change_effect, reset_coin_value < 1);
    txt_step_title->text = txt_step_title_2->text = uiText("EVENT_TOKEN_PLATE_REWARD_TITLE", token.pick_sequence);
}

void UIEventPlate::refreshTiles() {
    const auto cells = userData().event_manager()->GetMatrix(_user_event_token->event_id);
    for (int index = 0; index < std::ssize(arr_item); ++index) {
        // Tiles lie row by row, so with five columns index 7 is column 2 in row 1. A place without
        // a cell has not been turned yet, and the null passed on leaves that tile face down.
        const int column = index % columns, row = index / columns;
        const auto cell =
            std::ranges::find_if(cells, [&](const auto& one) { return one->pos_x == column && one->pos_y == row; });
        arr_item[index]->Setup(cell != cells.end() ? *cell : nullptr, column, row, _user_event_token->event_id);
    }
}

void UIEventPlate::RefreshPlateRewardableList() {
    clearRows(list_reward_info_rows);
    auto rewards =
        findRows(userData().event_manager()->event_token_reward_map, events::ofEvent(_user_event_token->event_id));
    // Rewards with the smallest total come first, and those with equal totals keep their order.
    std::ranges::stable_sort(rewards, {}, [](const auto& reward) { return reward->reward_count_max; });
    for (const auto& reward : rewards)
        rowWithRoom(list_reward_info_rows, item_source_reward_info_row, tr_content_reward_info_root)->AddItem(*reward);
}

Ref<UIEventPlate_Reward_Row> UIEventPlate::rowWithRoom(RewardRows& rows, Ref<UIEventPlate_Reward_Row> source,
                                                       Ref<Node> parent) {
    // Items fill the last row until it takes no more, and then a new row is made from the source.
    // Since only the last row is tried, items keep the order in which they are added.
    return !rows.empty() && rows.at(rows.size() - 1)->is_addable() ? rows.at(rows.size() - 1)
                                                                   : rows.add(source, parent);
}

void UIEventPlate::clearRows(RewardRows& rows) {
    // Items are taken out while the rows are still in the list; after clear() there would be no
    // way to reach them from here.
    for (const auto& row : rows) row->RemoveAllItems();
    rows.clear();
}

// The popups share one background, and OnBtnBack takes its active state as the sign that a popup
// is open. Both must therefore change together, and one popup at a time is assumed.
void UIEventPlate::showPopup(Ref<Node> popup, bool shown) {
    setShown(popup, shown);
    setShown(pivot_popup_close_bg, shown);
}

void UIEventPlate::OnBtnPivotPopupsClose() {
    for (const Ref<Node>& popup : {pivot_select_reward, pivot_reward_list, pivot_popup_next, pivot_popup_introduce})
        showPopup(popup, false);
}

void UIEventPlate::OnBtnRewardList() {
    if (_user_event_token->status == GameConst::EventToken::Status::Pick) return warn("EVENT_TOKEN_PLATE_TOAST_01");
    showPopup(pivot_reward_list, true);
}

void UIEventPlate::OnBtnToolTip(bool active) {
    setShown(tr_tooltip_root, active);
    if (active) RefreshAquirableCount();
}

void UIEventPlate::RefreshAquirableCount() {
    // The board stays open for some days after the last tokens.
    if (_user_event_token->remain_end_time_drop() <= TimeSpan()) {
        txt_get_able_token_info->text = uiText("EVENT_TOKEN_PLATE_DROP_OVER");
        return;
    }
    const auto rules = RefDataManager::GetRefData<RefEventToken>(_user_event_token->event_id);
    txt_get_able_token_info->text =
        rules ? uiText("EVENT_TOKEN_PLATE_DAILY_LIMIT", _user_event_token->count_today, rules->daily_gain_limit)
              : uiText("EVENT_TOKEN_PLATE_DAILY_LIMIT", "#", "#");
}

// ---- choosing the prize

void UIEventPlate::BuildTokenDatas() {
    // Filled once and kept until OnChangedTokenPickData empties it, so opening the board again
    // costs nothing.
    if (!dic_sequence_reward_map.empty()) return;
    for (const auto& pick : rowsWhere<RefEventTokenPick>(events::ofEvent(_user_event_token->event_id)))
        dic_sequence_reward_map[pick->pick_sequence].push_back(pick);
}

// The list of a board: the last that begins at its place in the round, or before. The tenth has the very last.
int UIEventPlate::FindMatchedSequence(int sequence) const {
    // With lists that begin at 1, 4 and 10, board 13 has place 3 and gets list 1, board 15 has
    // place 5 and gets list 4, and board 20 has place 0 and gets list 10. The loop relies on the
    // ascending keys of the map, since the last match wins. With no match the result is 0.
    const int place = sequence % pick_sequence_max_in_rotation;
    int matched = 0;
    for (const auto& [first_board, picks] : dic_sequence_reward_map)
        if (place == 0 || first_board <= place) matched = first_board;
    return matched;
}

void UIEventPlate::OnBtnPickReward() {
    RefreshTopRewardList(user_matched_view_sequence);
    showPopup(pivot_select_reward, true);
}

// Lets the player look at the list of another board. The rows may have been rebuilt, so the mark
// of the chosen item is set again afterwards.
void UIEventPlate::OnBtnRewardableListStepSelect(int sequence) {
    RefreshTopRewardList(FindMatchedSequence(sequence));
    RefreshSelectPickListItemState();
}

void UIEventPlate::RefreshTopRewardList(int sequence) {
    // The rows stay as they are while both the list and the revision of the user data are
    // unchanged; a new revision forces a rebuild even for the same list.
    if (sequence == selected_view_sequence && apply_revision == userData().event_manager()->revision()) return;
    clearRows(list_pick_rows);
    selected_view_sequence = sequence;
    apply_revision = userData().event_manager()->revision();

    const bool is_tenth = sequence % pick_sequence_max_in_rotation == 0;
    setShown(reward_level_selecteds[0], !is_tenth);
    setShown(reward_level_selecteds[1], is_tenth);
    // The keys 1 to 10 pass through the modulo of 11 unchanged, so the tenth list is found under
    // 10 and not under 0.
    const auto picks = dic_sequence_reward_map.find(sequence % (pick_sequence_max_in_rotation + 1));
    if (picks == dic_sequence_reward_map.end()) return;
    for (const auto& pick : picks->second)
        rowWithRoom(list_pick_rows, item_source_reward_row, tr_content_pick_root)
            ->AddItem(pick, sequence == user_matched_view_sequence);
}

void UIEventPlate::RefreshSelectPickListItemState() {
    for (const auto& row : list_pick_rows) row->SetSelectSTate(item_selected_reward->ref_pick());
}

void UIEventPlate::OnBtnClosePickReward() {
    showPopup(pivot_select_reward, false);
    // Forgetting the shown list makes the next opening rebuild the rows, without marks of a choice
    // that was dropped.
    selected_view_sequence = -1;
    item_selected_reward->Clear();
}

void UIEventPlate::OnBtnSendPick() {
    const auto pick = item_selected_reward->ref_pick();
    if (!pick) return;
    // The pick is captured by value, so the request names the prize that was chosen when the
    // question was asked. The popup is kept so that onFrame can close it when the time runs out.
    _question = UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("EVENT_TOKEN_PLATE_OK_POPUP_TITLE"),
                                        uiText("EVENT_TOKEN_PLATE_OK_POPUP_DESC"),
                                        [this, pick] { sendPick(pick->pick_reward_ref_id); });
}

void UIEventPlate::sendPick(int pick_reward_ref_id) {
    const auto refused = [](const MsgPackMessage& answer) {
        // A refusal with a text of its own shows that text; without one the general failure
        // message is used.
        answer.error_message().empty() ? tellFailure(answer) : void(UIPopupRoot::SpawnOk(answer.error_message()));
    };
    const auto picked = [this] {
        inform("COMMON_TOAST_SAVE");
        timeline_pick->play();
        start(this, changeBoard());
    };
    HttpClient::EventToken_PickReward(_user_event_token->event_id, pick_reward_ref_id,
                                      underLock(this, {.refused = refused, .then = picked}));
}

// The lock is taken down before the answer is looked at, so a failed one doesn't leave the screen
// blocked. The coroutine then holds its own.
void UIEventPlate::CompleteBoardChange(const MsgPackMessage& ack) {
    UIScreenLock::Hide();
    if (userData().PostProcess(ack)) start(this, changeBoard());
}

Routine UIEventPlate::changeBoard() {
    // Lives in the coroutine, so input stays blocked through the wait and the redraw. The second
    // gives the pick timeline time to be seen before Setup replaces the board.
    const UIScreenLock::Hold lock;
    co_await Seconds{1};
    Setup();
}

// ---- finding it, and going on

void UIEventPlate::CompleteFindReward() {
    item_selected_reward_main->SetMainSlotState(UIEventPlate_Reward_Item::found);
}

void UIEventPlate::OnBtnShowCompleteFind(bool b) {
    // A tile that turned up the prize keeps its screen lock until this node is active, so it has
    // to be shown here.
    setShown(pivot_complete, b);
    if (!b) return;
    animator_complete->rebind();
    SoundControl::PlayGroupSound("snd_ui_outgame.button_stone_complete", node());
    item_selected_reward_complete->Setup(item_selected_reward_main->ref_pick());
    // Blocks input for one second, so that a tap meant for the board doesn't close the window at
    // once. HideScreenLock is called by name and is the counterpart of this Show.
    UIScreenLock::Show();
    engine::after(this, 1, "HideScreenLock");
}

void UIEventPlate::HideScreenLock() {
    UIScreenLock::Hide();
}

// The checks run in order: a prize must be chosen, it must have been found, and the tokens must
// cover the cost. The first that fails gives its toast and ends the call.
void UIEventPlate::OnBtnReset() {
    if (_user_event_token->status == GameConst::EventToken::Status::Pick) return warn("EVENT_TOKEN_PLATE_TOAST_01");
    if (std::ranges::none_of(arr_item, &UIEventPlate_Item::is_top_reward)) return warn("EVENT_TOKEN_PLATE_TOAST_03");
    if (_user_event_token->count < reset_coin_value) return warn("EVENT_TOKEN_PLATE_TOAST_02");
    // The matrix has a cell for each turned tile, so with 15 tiles and 12 cells three are still
    // closed, and the player is asked before leaving them. With all turned the request goes out
    // directly.
    const bool is_all_open =
        userData().event_manager()->GetMatrix(_user_event_token->event_id).size() >= arr_item.size();
    is_all_open ? SendResetMessage_() : showPopup(pivot_popup_next, true);
}

void UIEventPlate::SendResetMessage_() {
    HttpClient::EventToken_GoToNext(_user_event_token->event_id, underLock(this, {.then = [this] { Setup(); }}));
}

}  // namespace tarnhold
