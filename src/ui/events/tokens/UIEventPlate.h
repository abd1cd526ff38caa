/*
 * Declares the token board as a window with one instance that its tiles call back into. It owns
 * the tiles, three reward slots and a set of popups, and keeps the user's token record from
 * InitUserData until the next one. Setup is the single redraw and may be called again at any time
 * while a record is present. The prize lists are built when the board is shown and live until
 * OnChangedTokenPickData drops them. Each button method is named in BUTTONS, and methods called by
 * name must be in CALLS.
 */
#pragma once

#include <array>
#include <map>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
class UIEventPlate_Item;
class UIEventPlate_Reward_Item;
class UIEventPlate_Reward_Row;
struct RefEventTokenPick;
struct RewardDataSetForClient;
struct UserEventToken;

// The token board: the player chooses a prize, turns tiles for tokens until it is found, and goes on to the next board.
// The lists of prizes come round every ten boards.
class UIEventPlate : public UIWindow<UIEventPlate> {
public:
    static constexpr int picked_top_reward_type = 22;  // of the cell that holds the prize
    // The rotation is the number of boards after which the prize lists repeat. The two coin values
    // are the tokens needed to turn one tile and to go on to the next board.
    static constexpr int pick_sequence_max_in_rotation = 10, open_coin_value = 1, reset_coin_value = 3, columns = 5;

    // The order matters: the index is row times columns plus column, so the tile at column 2 in
    // row 1 has to be the entry 7.
    std::vector<Ref<UIEventPlate_Item>> arr_item;
    Ref<UIEventPlate_Reward_Row> item_source_reward_row, item_source_reward_info_row;
    std::array<Ref<Node>, 2> reward_level_selecteds;  // for the first nine boards, and for the tenth
    // In this order: the candidate in the choosing popup, empty until the player taps one; the
    // prize of this board, which the tiles read; and its copy in the window that announces the
    // find.
    Ref<UIEventPlate_Reward_Item> item_selected_reward, item_selected_reward_main, item_selected_reward_complete;
    // The active state of several of these is read as well as set: OnBtnBack decides by it what to
    // close, and a tile waits for pivot_complete before it gives back the screen lock.
    Ref<Node> root_popups, pivot_popup_close_bg, pivot_reward_list, pivot_select_reward, pivot_popup_next,
        pivot_popup_introduce, pivot_complete, tr_tooltip_root;
    std::vector<Ref<Node>> introduce_info_pages;
    Ref<Node> tr_select_glow, tr_next_cost, tr_free_change_effect, tr_content_pick_root, tr_content_reward_info_root;
    Ref<Text> txt_step_title, txt_step_title_2, txt_remain_time, txt_cur_token_count, txt_get_able_token_info;
    Ref<Timeline> timeline_start, timeline_pick;
    Ref<Animator> animator_complete;
    Ref<Button> btn_choose;

    void InitSingleton() override;
    void InitUserData() override;
    // Returns none while no event runs; then the board doesn't open.
    const Shared<UserEventToken>& user_event_token() const { return _user_event_token; }
    void Show() override;
    void Setup();
    void Hide() override;
    void OnBtnClose();
    void OnOpenProfile();
    // To be called when the picks have changed. It only drops what was built; the lists come back
    // with the next Show.
    void OnChangedTokenPickData();

    // ---- choosing the prize
    void OnBtnPickReward();
    void OnBtnRewardableListStepSelect(int sequence);
    void RefreshSelectPickListItemState();
    void OnBtnSendPick();
    void OnBtnClosePickReward();
    // Expects a screen lock to be up and takes it down, whether the answer succeeds or not.
    void CompleteBoardChange(const MsgPackMessage& ack);

    // ---- finding it, and going on
    void CompleteFindReward();
    // With true it opens the window and locks the screen for a second; with false it only closes
    // it.
    void OnBtnShowCompleteFind(bool b);
    void OnBtnCloseComplete() { OnBtnShowCompleteFind(false); }
    // Reached by its name through a delayed call, so a rename must also change that string and
    // CALLS.
    void HideScreenLock();
    void MoveEndEvent() {}
    void OnBtnReset();
    void OnBtnPopupReset() { SendResetMessage_(); }
    void OnBtnPopupClose() { showPopup(pivot_popup_next, false); }

    // ---- what explains it
    void OnBtnToolTip(bool active);
    void OnBtnTokens() { OnBtnToolTip(!tr_tooltip_root->active()); }
    void OnBtnRewardList();
    void OnBtnCloseRewardList() { showPopup(pivot_reward_list, false); }
    void OnBtnOpenInfomation() { showPopup(pivot_popup_introduce, true); }
    // Brings a page to the front by making it the last sibling; the others stay active beneath it.
    // An index outside the list throws.
    void OnIntroducePageSelect(int index) { introduce_info_pages.at(index)->moveLast(); }
    void OnBtnCloseInfomation() { showPopup(pivot_popup_introduce, false); }
    void OnBtnPivotPopupsClose();
    void OnBtnBack();

    void onFrame() override;

    FIELDS(UIEventPlate, arr_item, item_source_reward_row, item_source_reward_info_row, reward_level_selecteds,
           item_selected_reward, item_selected_reward_main, item_selected_reward_complete, root_popups,
           pivot_popup_close_bg, pivot_reward_list, pivot_select_reward, pivot_popup_next, pivot_popup_introduce,
           pivot_complete, tr_tooltip_root, introduce_info_pages, tr_select_glow, tr_next_cost, tr_free_change_effect,
           tr_content_pick_root, tr_content_reward_info_root, txt_step_title, txt_step_title_2, txt_remain_time,
           txt_cur_token_count, txt_get_able_token_info, timeline_start, timeline_pick, animator_complete, btn_choose)
    BUTTONS(UIEventPlate, OnBtnBack, OnBtnClose, OnBtnPickReward, OnBtnRewardableListStepSelect, OnBtnSendPick,
            OnBtnClosePickReward, OnBtnCloseComplete, OnBtnReset, OnBtnPopupReset, OnBtnPopupClose, OnBtnTokens,
            OnBtnRewardList, OnBtnCloseRewardList, OnBtnOpenInfomation, OnIntroducePageSelect, OnBtnCloseInfomation,
            OnBtnPivotPopupsClose)
    CALLS(UIEventPlate, OnOpenProfile, HideScreenLock)

private:
    using RewardRows = PooledRows<UIEventPlate_Reward_Row>;

    void BuildTokenDatas();
    int FindMatchedSequence(int sequence) const;
    void refreshTiles();
    void RefreshTopRewardList(int sequence);
    void RefreshPlateRewardableList();
    void RefreshAquirableCount();
    static Ref<UIEventPlate_Reward_Row> rowWithRoom(RewardRows& rows, Ref<UIEventPlate_Reward_Row> source,
                                                    Ref<Node> parent);
    static void clearRows(RewardRows& rows);
    void showPopup(Ref<Node> popup, bool shown);
    void sendPick(int pick_reward_ref_id);
    void SendResetMessage_();
    Routine changeBoard();

    // Null while no event runs. Show and onFrame check for that, while Setup and the button
    // methods take it as present.
    Shared<UserEventToken> _user_event_token;
    std::map<int, Rows<RefEventTokenPick>> dic_sequence_reward_map;  // by the first board that offers them
    // The list that fits the present board, the list now in the choosing popup, and the data
    // revision it was built from; -1 stands for none.
    int user_matched_view_sequence = -1, selected_view_sequence = -1, apply_revision = -1;
    // The rows of the choosing popup and of the reward overview. They are kept apart because they
    // are rebuilt at different times: the second with each Setup, the first on demand.
    RewardRows list_pick_rows, list_reward_info_rows;
    // The question before a pick, kept so that it can be closed when the event ends.
    Ref<UIPopup> _question;
    ScreenTimer next_update_time;
};

}  // namespace tarnhold
