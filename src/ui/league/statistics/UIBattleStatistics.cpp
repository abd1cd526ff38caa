/*
 * Builds the statistics screen of one recorded match. The window is shown, then the build finds
 * the owner in the recording, stores the match and the owner's team, and lays out the two-player
 * or the team sections, with the tier section last. Both layouts put their members into _mine and
 * _theirs, from which the graphs and the spending figures are added up. The sections share one
 * contents node: its children are hidden first, and those needed are shown again.
 */
#include "ui/league/statistics/UIBattleStatistics.h"

#include "engine/animation/Timeline.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/BattleRecords.h"
#include "refdata/text/LocalText.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/statistics/StatisticsGraphs.h"
#include "ui/league/statistics/StatisticsSection.h"
#include "ui/league/statistics/UIBattleStatisticsPopup.h"
#include "ui/league/statistics/UIBattleStatistics_Unit.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {
namespace {

using Summary = MatchLog_Summery;

// Of all members of a side.
int sumOver(const std::vector<Shared<MatchLog_Player>>& side, const auto& figure) {
    int sum = 0;
    for (const auto& member : side) sum += figure(*member->summery);
    return sum;
}

// The member pointer picks which map of the summary is added up, so one function serves kills,
// mana over time and mana by kind.
int countOver(const std::vector<Shared<MatchLog_Player>>& side, SummeryMap Summary::* counts, int key) {
    return sumOver(side, [&](const Summary& summary) { return (summary.*counts).get(key); });
}

std::vector<int> tierFramesOf(const MatchLog_Player& member) {
    std::vector<int> frames{member.summery->tier2_upgrade_frame, member.summery->tier3_upgrade_frame};
    // A frame of 0 is dropped: 900 and 0 leave one entry, 900.
    std::erase(frames, 0);
    return frames;
}

// RemoveAllSlots has hidden the section. Moving it last makes the order of calls the order of the
// sections.
void appendSection(Ref<Component> section) {
    section->node()->setActive(true);
    section->node()->moveLast();
}

}  // namespace

void UIBattleStatistics::open(const Shared<UserMatchLog4>& log) {
    // The window is shown first, since the build may close it again.
    instance()->Show();
    instance()->BuildMatchedStatistics(log);
}

void UIBattleStatistics::Show() {
    // Taken before the window shows, so that the window itself is not in the picture.
    background->SnapScreen();
    UIWindow::Show();
}

void UIBattleStatistics::BuildMatchedStatistics(const Shared<UserMatchLog4>& matchedLog) {
    const auto record = matchedLog->getMatchLog();
    const auto own = record ? record->GetTeamMemberByUserID(matchedLog->user_id) : nullptr;
    // Leaves before anything is stored; OnClose clears what an earlier match may have left.
    if (!own) return OnClose();
    // set_match_type and minutes read this, so it is stored before they are called.
    _match_log = matchedLog;
    _player_team_type = own->user_data->team_type;
    const auto other = record->getOpponentTeamMainMember(_player_team_type);
    txt_battleTime->text = StringManager::MakeTimeString_MinuteSecond(matchedLog->elapsed_sec);

    const bool in_teams = set_match_type() == GameConst::MatchType::team_3v3;
    setShown(tr_name_root, !in_teams);
    setShown(tr_name_root_3v3, in_teams);
    rt_viewport->setSize({430, in_teams ? 467.3f : 483.3f});
    rt_viewport->setPosition({0, in_teams ? -41.4f : -33.4f, 0});
    RemoveAllSlots();
    in_teams ? BuildMatchedStatics_3v3(*record) : BuildMatchedStatics(own, other);
    appendSection(tierUpStatistics);
    tierUpStatistics->Setup(uiText("STATISTICS_TIERUP"), tierFramesOf(*own), tierFramesOf(*other));
    // Undoes any scrolling left from the match shown before.
    contents_root->setAnchoredPosition({});
}

void UIBattleStatistics::OnClose() {
    TurnOnManager::Show_UI();
    _match_log = nullptr;
    _player_team_type = -1;
    Hide();
}

int UIBattleStatistics::set_match_type() const {
    return _match_log ? _match_log->match_type : 0;
}

void UIBattleStatistics::showPopup(int page) const {
    if (_match_log) UIBattleStatisticsPopup::instance()->ShowPage(*_match_log, _player_team_type, page);
}

void UIBattleStatistics::BuildMatchedStatics(const Shared<MatchLog_Player>& myPlayer,
                                             const Shared<MatchLog_Player>& opponentPlayer) {
    // Pages start at 0, so a negative number has to mean none; addGraph tests for >= 0.
    constexpr int no_popup = -1;
    _mine = {myPlayer};
    _theirs = {opponentPlayer};
    const bool is_training = set_match_type() == GameConst::MatchType::training;
    const auto head = [&](const BattleUserData& user, const std::string& name) {
        // Only ranked and training matches put the castle level before the name.
        if (!is_training && set_match_type() != GameConst::MatchType::ranked) return name;
        return formatText("<I><size=12><color=#fbcb7f>{0}</color></size></I> {1}", levelText(user.castle_level), name);
    };
    const std::string my_name = league::literal(myPlayer->user_data->name), their_own = opponentPlayer->user_data->name,
                      their_name = their_own.empty() ? uiText("PRACTICE_FOE") : league::literal(their_own);
    txt_MyName->text = head(*myPlayer->user_data, my_name);
    txt_OpponentName->text =
        head(*opponentPlayer->user_data, is_training ? StringManager::GetName(Const::ActorID_Soldier) : their_name);

    const Summary &mine = *myPlayer->summery, &theirs = *opponentPlayer->summery;
    unit_items.add(source_Unit, contents_root)
        ->SetupDeck(uiText("STATISTICS_CARDS"), mine.unit_build_count, mine.building_construct_count, mine.unit_unlock,
                    theirs.unit_build_count, theirs.building_construct_count, theirs.unit_unlock);
    unit_items.add(source_Unit, contents_root)
        ->Setup(
            uiText("STATISTICS_CONSTRUCT_STRUCTURE"), mine.building_construct_count, theirs.building_construct_count,
            [](const RefActor& actor) { return actor.id == Const::ActorID_Mine || actor.id == Const::ActorID_Camp; });
    // The total subtracts mana_gain_unit_return, while the minutes come from the timeline as
    // recorded.
    addGraph("STATISTICS_OBTAIN_MANA", &Summary::mana_gain_timeline, 0, no_popup,
             [](const Summary& one) { return toInt32(one.mana_gain) - one.mana_gain_unit_return(); });
    addGraph("STATISTICS_USE_MANA", &Summary::mana_spent_timeline, 0, no_popup,
             [](const Summary& one) { return toInt32(one.mana_spent); });
    appendSection(usingManaStatistics);
    usingManaStatistics->Setup(uiText("STATISTICS_WHERE_USE_MANA"), {my_name, spendingOf(_mine, 4)},
                               {their_name, spendingOf(_theirs, 4)}, false, no_popup);
}

void UIBattleStatistics::BuildMatchedStatics_3v3(const MatchLog& record) {
    // Kills per minute lie in unit_build_count, from the key after hero_kill_count_minites on:
    // minute 0 at first_minute, minute 1 at first_minute + 1.
    static constexpr int spent_on_escape = 6, first_minute = Summary::hero_kill_count_minites + 1;
    _mine = _theirs = {};
    // Whoever is not on the owner's team counts as the other side. The graphs below add up these
    // two lists.
    for (const auto& member : record.members)
        (member->user_data->team_type == _player_team_type ? _mine : _theirs).push_back(member);
    members_info->UpdateMembers(*_match_log, _player_team_type);

    addGraph("STATISTICS_HERO_KILL_DEATH", &Summary::unit_build_count, first_minute,
             UIBattleStatisticsPopup::kill_count, [this](const Summary& one) {
                 // Added from the same keys as the graph, so the head equals the sum of its
                 // minutes.
                 int kills = 0;
                 for (int minute = 0; minute < minutes(); ++minute)
                     kills += one.unit_build_count.get(first_minute + minute);
                 return kills;
             });
    appendSection(source_unit_3v3);
    source_unit_3v3->UpdateConstructUnit(*_match_log, _player_team_type);
    addGraph("STATISTICS_USE_MANA", &Summary::mana_spent_timeline, 0, UIBattleStatisticsPopup::using_mana,
             [](const Summary& one) { return toInt32(one.mana_spent) - one.mana_spent_type.get(spent_on_escape); });
    appendSection(usingManaStatistics_3v3);
    usingManaStatistics_3v3->Setup(uiText("STATISTICS_WHERE_USE_MANA"), {"", spendingOf(_mine, 3)},
                                   {"", spendingOf(_theirs, 3)}, true, UIBattleStatisticsPopup::place_of_using_mana);
}

void UIBattleStatistics::addGraph(std::string_view title_key, SummeryMap MatchLog_Summery::* counts, int first_key,
                                  int popup_page, const std::function<int(const MatchLog_Summery&)>& total) {
    std::vector<GraphValues> series;
    // Keys count from 0 and the shown minute from 1: with first_key 0, the entry for minute 3
    // reads key 2.
    for (int minute = 0; minute < minutes(); ++minute)
        series.push_back(
            {minute + 1, countOver(_mine, counts, first_key + minute), countOver(_theirs, counts, first_key + minute)});
    line_items.add(source_LineBraph, contents_root)
        ->Setup(uiText(title_key), sumOver(_mine, total), sumOver(_theirs, total), series, popup_page >= 0, popup_page);
}

// Kinds are keyed from 1: asking for 3 answers the counts of keys 1, 2 and 3 at places 0 to 2.
std::vector<int> UIBattleStatistics::spendingOf(const Side& side, int kinds) {
    std::vector<int> spent;
    for (int kind = 1; kind <= kinds; ++kind) spent.push_back(countOver(side, &Summary::mana_spent_type, kind));
    return spent;
}

int UIBattleStatistics::minutes() const {
    // A begun minute counts whole: 59 seconds give 1, 60 give 2 and 125 give 3. The bounds keep at
    // least one minute and stop the loops at 600.
    return std::clamp(_match_log->elapsed_sec / 60 + 1, 1, 600);
}

void UIBattleStatistics::RemoveAllSlots() {
    unit_items.clear();
    line_items.clear();
    // Also hides the sections that are not pooled, so that those of the other layout do not stay
    // from an earlier match.
    showAll(contents_root->children(), false);
}

}  // namespace tarnhold
