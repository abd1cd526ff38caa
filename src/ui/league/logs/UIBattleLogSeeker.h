/*
 * Declares a window that searches match histories and the row it repeats for each match found. The
 * window keeps the full filtered list and builds rows for the current page alone. The row keeps
 * its log and the ids of its players, so that its buttons act on what is displayed.
 */
#pragma once

#include <array>
#include <vector>

#include "engine/widgets/InputField.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class BattleLogMember;
struct UserMatchLog4;

class UIBattleLogSeeker_Item : public Component {
public:
    // Filled by Setup from the log's type, length, time and id.
    Ref<Text> txt_mode, txt_time, txt_match_id;
    std::array<Ref<Text>, 6> players;  // each with its buttons below it
    Shared<UserMatchLog4> user_match_log;

    void Setup(const Shared<UserMatchLog4>& log4);
    // The index is the place in players and in userids alike, and must be below 6.
    void UpdateMemeber(const BattleLogMember& member, int index);

    void OnBtnPlay();
    void OnBtnCopyMatchId();
    void OnBtnCopyUserId(int index);
    void OnBtnSearchTarget(int index);

    FIELDS(UIBattleLogSeeker_Item, txt_mode, txt_time, txt_match_id, players)
    BUTTONS(UIBattleLogSeeker_Item, OnBtnPlay, OnBtnCopyMatchId, OnBtnCopyUserId, OnBtnSearchTarget)

private:
    // Runs parallel to players, so a button's index finds its id here. 0 stands for an AI.
    std::array<int, 6> userids{};
};

// For developers: anybody's match history, raw.
class UIBattleLogSeeker : public UIWindow<UIBattleLogSeeker> {
public:
    // None lasts until the first search is accepted.
    enum class SearchMode { None, UserID, MatchID };
    static constexpr int page_item_count = 10;

    Ref<InputField> input_search_userid, input_search_matchid;
    Ref<Button> btn_search_by_uid, btn_search_by_mid, btn_page_left, btn_page_right;
    Ref<Node> loading_indicator;
    Ref<Text> txt_result_view, txt_page;
    Ref<ScrollView> result_scroll;
    // The pattern from which the rows of a page are made.
    Ref<UIBattleLogSeeker_Item> source;

    void InitSingleton() override;
    // Unlocks the fields and hides the indicator; with false, the lists are left alone.
    void InitUserData() override { set_is_seraching(false); }

    void OnBtnSearchByUserId() { search(SearchMode::UserID); }
    void OnBtnSearchByMatchId() { search(SearchMode::MatchID); }
    void SearchDirect(int user_id, std::int64_t match_id);
    // Has no bounds check of its own: OnChangePage turns the buttons off at either end.
    void OnBtnPageLeft() { OnChangePage(_current_page_index - 1); }
    void OnBtnPageRight() { OnChangePage(_current_page_index + 1); }
    void OnBtnClose() { Hide(); }

    void StartReplay(const Shared<UserMatchLog4>& log);
    std::string saerch_target_user_id() const { return input_search_userid->get(); }
    std::string saerch_target_match_id() const { return input_search_matchid->get(); }
    // Read from the indicator, which StartReplay shows as well, so this is also true while a
    // replay loads.
    bool is_seraching() const { return loading_indicator->active(); }
    int total_log_count() const { return static_cast<int>(_list_logs.size()); }
    // Rounds up: 20 logs make 2 pages, 21 make 3, and none make 0.
    int total_page_count() const { return (total_log_count() + page_item_count - 1) / page_item_count; }

    FIELDS(UIBattleLogSeeker, input_search_userid, input_search_matchid, btn_search_by_uid, btn_search_by_mid,
           btn_page_left, btn_page_right, loading_indicator, txt_result_view, txt_page, result_scroll, source)
    BUTTONS(UIBattleLogSeeker, OnBtnSearchByUserId, OnBtnSearchByMatchId, OnBtnPageLeft, OnBtnPageRight, OnBtnClose)

private:
    void search(SearchMode by);
    void LoadMatchLog(int user_id, std::int64_t match_id);
    // With true, it also empties the logs and the rows.
    void set_is_seraching(bool searching);
    void UpdateLogInfos();
    void OnChangePage(int page_index);

    SearchMode mode = SearchMode::None;
    // Every page of the last answer, after filtering.
    std::vector<Shared<UserMatchLog4>> _list_logs;
    PooledRows<UIBattleLogSeeker_Item> _list_uiitems;
    // Counts from 0; the label shows one more.
    int _current_page_index = 0;
};

}  // namespace tarnhold
