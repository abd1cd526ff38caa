/*
 * Looks up a user's matches by user id, with or without a match id, and shows them in pages whose
 * rows can copy ids, search onward or start a replay. A search parses the input fields, locks them
 * and empties the list; the answer is then filtered, shown from the first page, and the fields are
 * unlocked. Rows reach the window through its singleton, and the window's own callbacks are
 * wrapped in whileAlive because they use this.
 */
#include "ui/league/logs/UIBattleLogSeeker.h"

#include <ranges>

#include "core/text/Text.h"
#include "core/text/WhiteSpace.h"
#include "engine/device/Device.h"
#include "match/client/MatchClientFactory.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/history/UserMatchLogManager.h"

namespace tarnhold {

void UIBattleLogSeeker_Item::Setup(const Shared<UserMatchLog4>& log4) {
    using namespace GameConst::MatchType;
    user_match_log = log4;
    const int type = log4->match_type;
    // Types without a text of their own appear as their number.
    const std::string type_text = type == ranked           ? uiText("EXPEDITION_GAME_START_1V1")
                                  : type == private_normal ? uiText("FRIENDSHIP_MATCH_REQUEST_TITLE")
                                  : type == co_op_pve      ? uiText("EXPEDITION_GAME_START_COOP")
                                                           : numberText(type);
    // Splits the seconds into minutes and seconds: 125 gives 02:05.
    txt_mode->text =
        formatText("매치 타입 : {0} (({1:D2}:{2:D2}))", type_text, log4->elapsed_sec / 60, log4->elapsed_sec % 60);
    txt_match_id->text = formatText("M매치 ID : {0}", log4->match_id);
    // Counts from the end of the match, taken as event_time plus its length. A match of 120
    // seconds that began 300 seconds ago is shown as 180 seconds old.
    txt_time->text = uiText("TIME_STRING_AGO",
                            StringManager::MakeTimeSpanString(
                                DateTime::utcNow() - (log4->event_time + TimeSpan::fromSeconds(log4->elapsed_sec))));
    // Hides all the places first, because a reused row may have shown more members before.
    showAll(players, false);
    for (int at = 0; const BattleLogMember member : log4->getMembers()) UpdateMemeber(member, at++);
}

void UIBattleLogSeeker_Item::UpdateMemeber(const BattleLogMember& member, int index) {
    // The id is kept for the copy and search buttons of this place. at() throws on an index past
    // the sixth place, before players is touched.
    const int id = userids.at(index) = member.user_id();
    players[index]->text = formatText("T:{0}/{1}/CP:{2}/Lv:{3}/Name:{4}", member.number("team_type"),
                                      id == 0 ? "UID:A.I." : formatText("UID:{0}", id), member.number("point"),
                                      member.number("castle_level"), member.name());
    setShown(players[index], true);
    // Inactive buttons are included, so that one shown later has the right state too. An AI has no
    // id to copy or search for.
    for (const auto& button : players[index]->node()->below<Button>(Inactive::count)) button->interactable = id != 0;
}

void UIBattleLogSeeker_Item::OnBtnPlay() {
    UIBattleLogSeeker::instance()->StartReplay(user_match_log);
}

void UIBattleLogSeeker_Item::OnBtnCopyMatchId() {
    engine::writeClipboard(numberText(user_match_log->match_id));
    UIInform::Single(UIInform::Type_Info, "매치 ID가 복사되었습니다.");
}

void UIBattleLogSeeker_Item::OnBtnCopyUserId(int index) {
    engine::writeClipboard(numberText(userids.at(index)));
    UIInform::Single(UIInform::Type_Info, "유저 ID가 복사되었습니다.");
}

void UIBattleLogSeeker_Item::OnBtnSearchTarget(int index) {
    if (userids.at(index) == 0) return UIInform::Single(UIInform::Type_Info, "A.I. 로그입니다.");
    // Keeps this match's id and changes only the user, so the same match is looked up from another
    // player's side.
    UIBattleLogSeeker::instance()->SearchDirect(userids[index], user_match_log->match_id);
}

void UIBattleLogSeeker::InitSingleton() {
    UIWindow::InitSingleton();
    txt_result_view->text = "----";
    txt_page->text = "- / -";
    btn_page_left->interactable = btn_page_right->interactable = false;
}

void UIBattleLogSeeker::SearchDirect(int user_id, std::int64_t match_id) {
    if (!isOpen()) Show();
    // search() reads the ids back from the fields, so they must be filled before it is called.
    input_search_userid->set(numberText(user_id));
    input_search_matchid->set(numberText(match_id));
    search(SearchMode::MatchID);
}

void UIBattleLogSeeker::StartReplay(const Shared<UserMatchLog4>& log) {
    UIScreenLock::Show();
    setShown(loading_indicator, true);
    fetchReplay(log, whileAlive(this, [this, log](bool readable) {
                    // Indicator and lock are released on either outcome, before the replay is
                    // created. If the recording cannot be read, fetchReplay has already told the
                    // player.
                    setShown(loading_indicator, false);
                    UIScreenLock::Hide();
                    if (readable) MatchClientFactory::getSingleton()->createReplay(log, log->user_id);
                }));
}

void UIBattleLogSeeker::search(SearchMode by) {
    const auto user_id = parseLong(trimmed(saerch_target_user_id()));
    // A search by user passes 0 as the match id. That is a present value, so the test below fails
    // only on text that did not parse.
    const auto match_id = by == SearchMode::MatchID ? parseLong(trimmed(saerch_target_match_id())) : 0;
    // User ids are int, so 3000000000 parses but is still refused.
    if (!user_id || !std::in_range<int>(*user_id)) {
        txt_result_view->text = "Invalid User Id! - Need NumberedId";
    } else if (!match_id) {
        txt_result_view->text = "Invalid Match Id! - Need NumberedId";
    } else {
        // Set only once the input is accepted, so a refused search leaves the earlier mode in
        // place.
        mode = by;
        LoadMatchLog(static_cast<int>(*user_id), *match_id);
    }
}

void UIBattleLogSeeker::LoadMatchLog(int user_id, std::int64_t match_id) {
    // Locks the input and empties the old results before the query goes out.
    set_is_seraching(true);
    UserMatchLogManager::instance()->queryMatchLog(
        user_id, match_id, whileAlive(this, [this, user_id](const UserMatchLogs& logs) {
            _list_logs = logs;
            // Tutorials are dropped for everybody, and training matches unless the searched user
            // is the player.
            std::erase_if(_list_logs, [&](const auto& log) {
                return log->match_type == GameConst::MatchType::tutorial ||
                       (log->match_type == GameConst::MatchType::training && user_id != league::ownId());
            });
            UpdateLogInfos();
            set_is_seraching(false);
        }));
}

void UIBattleLogSeeker::set_is_seraching(bool searching) {
    setShown(loading_indicator, searching);
    input_search_userid->interactable = input_search_matchid->interactable = !searching;
    btn_search_by_uid->interactable = btn_search_by_mid->interactable = !searching;
    // Only the start of a search empties the lists. The end must not, as the new results are
    // already in them.
    if (!searching) return;
    _list_logs.clear();
    _list_uiitems.clear();
}

void UIBattleLogSeeker::UpdateLogInfos() {
    txt_result_view->text =
        mode == SearchMode::MatchID ? "Match Id : " + saerch_target_match_id() : "User Id : " + saerch_target_user_id();
    OnChangePage(0);
}

void UIBattleLogSeeker::OnChangePage(int page_index) {
    _current_page_index = page_index;
    // Keeps the left button from asking for a negative page, which drop() below does not accept.
    btn_page_left->interactable = page_index > 0;
    btn_page_right->interactable = page_index + 1 < total_page_count();
    txt_page->text = formatText("{0} / {1}", page_index + 1, total_page_count());
    _list_uiitems.clear();
    // With 23 logs, page index 2 skips 20 and shows the last 3, and the right button is off
    // because 3 pages exist.
    for (const auto& log :
         _list_logs | std::views::drop(page_index * page_item_count) | std::views::take(page_item_count))
        _list_uiitems.add(source, result_scroll->content)->Setup(log);
}

}  // namespace tarnhold
