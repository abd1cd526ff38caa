#pragma once

#include <functional>
#include <vector>

#include "match/sim/log/MatchLog_Summery.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MatchLog;
class MatchLog_Player;
class UIBattleStatistics_LineGraph;
class UIBattleStatistics_MembersInfo;
class UIBattleStatistics_TierUp;
class UIBattleStatistics_Unit;
class UIBattleStatistics_Unit_3v3;
class UIBattleStatistics_UsingMana;
struct UserMatchLog4;

// The course of a recorded match, for the owner of its row and for the other side. Teams are added up.
class UIBattleStatistics : public UIWindow<UIBattleStatistics> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_MyName, txt_OpponentName, txt_battleTime;
    Ref<Node> contents_root, tr_name_root, tr_name_root_3v3, rt_viewport;
    Ref<UIBattleStatistics_Unit> source_Unit;
    Ref<UIBattleStatistics_LineGraph> source_LineBraph;
    Ref<UIBattleStatistics_UsingMana> usingManaStatistics, usingManaStatistics_3v3;
    Ref<UIBattleStatistics_TierUp> tierUpStatistics;
    Ref<UIBattleStatistics_Unit_3v3> source_unit_3v3;
    Ref<UIBattleStatistics_MembersInfo> members_info;

    static void open(const Shared<UserMatchLog4>& log);
    void Show() override;
    // A row without a recording, or without its owner in it, closes the screen.
    void BuildMatchedStatistics(const Shared<UserMatchLog4>& matchedLog);
    void OnBtnBackButton() { OnClose(); }
    void OnClose();

    // For the sections.
    const Shared<UserMatchLog4>& match_log() const { return _match_log; }
    int player_team_type() const { return _player_team_type; }
    int set_match_type() const;
    void showPopup(int page) const;

    FIELDS(UIBattleStatistics, background, txt_MyName, txt_OpponentName, txt_battleTime, contents_root, tr_name_root,
           tr_name_root_3v3, rt_viewport, source_Unit, source_LineBraph, usingManaStatistics, usingManaStatistics_3v3,
           tierUpStatistics, source_unit_3v3, members_info)
    BUTTONS(UIBattleStatistics, OnBtnBackButton)

private:
    using Side = std::vector<Shared<MatchLog_Player>>;

    void BuildMatchedStatics(const Shared<MatchLog_Player>& myPlayer, const Shared<MatchLog_Player>& opponentPlayer);
    void BuildMatchedStatics_3v3(const MatchLog& record);
    // The minutes are the keys from the first one on; the total is a figure of each member.
    void addGraph(std::string_view title_key, SummeryMap MatchLog_Summery::* counts, int first_key, int popup_page,
                  const std::function<int(const MatchLog_Summery&)>& total);
    // On units, towers, spells and built-in buildings, as far as asked.
    static std::vector<int> spendingOf(const Side& side, int kinds);
    // Those that have begun.
    int minutes() const;
    void RemoveAllSlots();

    Shared<UserMatchLog4> _match_log;
    int _player_team_type = -1;
    Side _mine, _theirs;
    PooledRows<UIBattleStatistics_Unit> unit_items;
    PooledRows<UIBattleStatistics_LineGraph> line_items;
};

}  // namespace tarnhold
