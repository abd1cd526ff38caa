/*
 * Draws the match statistics of two sides as line graphs, bars, share gauges and tier times. The
 * Setup methods take finished numbers and place or fill nodes that already exist, so the nodes
 * bound to a graph limit how much it can show. Columns and bars beyond the data are hidden. In the
 * line graph the points must be placed before the lines, which read their world positions. The
 * line graph and the mana gauge also remember which popup their button opens.
 */
#include "ui/league/statistics/StatisticsGraphs.h"

#include <cmath>
#include <numbers>
#include <numeric>

#include "core/time/FrameTime.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void UIBattleStatistics_LineGraph::DuelPoiint::Setup(Ptr<const GraphValues> value, float maxValue) const {
    showAll(std::array{txt_barTime, myPoint, opponentPoint}, static_cast<bool>(value));
    if (!value) return;
    // The ratio scales the top of the column: a top of 200 and a ratio of 0.25 put the point at
    // 50.
    myPoint->setPosition({0, root->rect().high.y * value->GetMyRatio(maxValue), 0});
    opponentPoint->setPosition({0, root->rect().high.y * value->GetOpponentRatio(maxValue), 0});
}

void UIBattleStatistics_LineGraph::LineInfo::Setup(Ref<Node> start, Ref<Node> end) const {
    lineImage->setActive(true);
    // With the pivot at the middle of its left edge the line grows and turns from its start. The
    // old rotation is cleared and the line moved before toLocal, which measures in the line's own
    // frame; a leftover turn would falsify the new angle.
    lineImage->setPivot({0, 0.5f});
    lineImage->setRotation({});
    lineImage->setWorldPosition(start->worldPosition());
    const Float3 way = lineImage->toLocal(end->worldPosition());
    // A way of (30, 40) gives a length of 50 and a turn of about 53 degrees.
    lineImage->setSize({std::hypot(way.x, way.y), lineWidth});
    lineImage->setRotation(Quaternion::Euler(0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>));
}

void UIBattleStatistics_LineGraph::LineGroup::Setup(std::span<const Ref<Node>> positionTrs) const {
    showAll(lineImages, false);
    // n points take n - 1 lines, and lineImages must hold that many. Adding 1 on the left, rather
    // than subtracting on the right, keeps an empty list from wrapping around.
    for (std::size_t at = 0; at + 1 < positionTrs.size(); ++at)
        LineInfo{lineImages.at(at), lineWidth}.Setup(positionTrs[at], positionTrs[at + 1]);
}

void UIBattleStatistics_LineGraph::Setup(const std::string& title, int myTotalValue, int opponentTotalValue,
                                         std::span<const GraphValues> values, bool teamMatch_3v3, int tootip_index) {
    showTotals(title, myTotalValue, opponentTotalValue, " - ");
    // A short match takes the whole width, too.
    const float left = linePoints.front().root->anchoredPosition().x;
    const float step = -2 * left / static_cast<float>(std::max<std::size_t>(values.size(), 2) - 1);
    std::vector<Ref<Node>> mine, theirs;
    for (std::size_t at = 0; at < linePoints.size(); ++at) {
        const Ref<Node> root = linePoints[at].root;
        root->setAnchoredPosition({left + step * static_cast<float>(at), root->anchoredPosition().y});
        // Both sides go by the same highest value, so their heights can be compared.
        linePoints[at].Setup(at < values.size() ? &values[at] : nullptr, highestOf(values));
        if (at >= values.size()) continue;
        mine.push_back(linePoints[at].myPoint);
        theirs.push_back(linePoints[at].opponentPoint);
    }
    // Only now do the points stand where the lines have to meet them.
    myLineGroup.Setup(mine);
    opponentLineGroup.Setup(theirs);
    setShown(tr_tooltip_3v3, teamMatch_3v3);
    _tooltip_index = tootip_index;
}

void UIBattleStatistics_LineGraph::OnBtnShowPopup() {
    UIBattleStatistics::instance()->showPopup(_tooltip_index);
}

void UIBattleStatistics_BarGraph::TimeLineBar::Setup(Ptr<const GraphValues> value, float maxVal) const {
    setShown(txt_barTime, static_cast<bool>(value));
    if (!value) return;
    txt_barTime->text = formatText("{0}m", value->minites);
    myBar->fill_amount = value->GetMyRatio(maxVal);
    opponentBar->fill_amount = value->GetOpponentRatio(maxVal);
    myValue->text = grouped(value->myValue);
    opponentValue->text = grouped(value->opponentValue);
}

void UIBattleStatistics_BarGraph::Setup(const std::string& title, int myTotalValue, int opponentTotalValue,
                                        std::span<const GraphValues> values) {
    showTotals(title, myTotalValue, opponentTotalValue, " - ");
    // Values beyond the last bar are not drawn.
    for (std::size_t at = 0; at < bars.size(); ++at)
        bars[at].Setup(at < values.size() ? &values[at] : nullptr, highestOf(values));
}

int UIBattleStatistics_UsingMana::DivData::Total() const {
    return std::accumulate(values.begin(), values.end(), 0);
}

// A total of 0 cannot be divided by, so 4 values of 0 get 0.25 each. Otherwise 30 out of 120 gives
// 0.25.
float UIBattleStatistics_UsingMana::DivData::GetIndexedRatio(std::size_t index) const {
    return Total() == 0 ? 1 / static_cast<float>(values.size())
                        : static_cast<float>(values.at(index)) / static_cast<float>(Total());
}

void UIBattleStatistics_UsingMana::DivGauge::Setup(const DivData& data, float fullLength) const {
    if (txt_title) txt_title->text = data.name;
    for (std::size_t at = 0; at < std::min(data.values.size(), trArea.size()); ++at) {
        // Values of 30 and 90 over a full length of 400 give widths of 100 and 300.
        const float width = data.GetIndexedRatio(at) * fullLength;
        trArea[at]->setWidth(width);
        if (at >= lenValue.size()) continue;
        lenValue[at]->text = grouped(data.values[at]);
        // Measured after the text is set, as the width depends on it. In an area 40 wide, a text
        // that needs more than 36 is cleared.
        if (lenValue[at]->preferredWidth() > width - 4) lenValue[at]->text.clear();  // no room for it
    }
}

void UIBattleStatistics_UsingMana::Setup(const std::string& title, const DivData& myData, const DivData& opponentData,
                                         bool team_match, int tooltip_index) {
    txt_statisticTitle->text = title;
    // Both gauges get the same full length, so they compare shares, not amounts.
    divgauge_my.Setup(myData, static_cast<float>(gaugeFullLength));
    divgauge_opponent.Setup(opponentData, static_cast<float>(gaugeFullLength));
    setShown(tr_btn_tooltip, team_match);
    _tooltip_index = tooltip_index;
}

void UIBattleStatistics_UsingMana::OnBtnShowPopup() {
    UIBattleStatistics::instance()->showPopup(_tooltip_index);
}

void UIBattleStatistics_TierUp::Setup(const std::string& title, std::span<const int> myTierUpFrames,
                                      std::span<const int> opponentTierUpFrames) {
    const auto secondsOf = [](std::span<const int> frames) {
        std::vector<float> seconds;
        for (const int frame : frames) seconds.push_back(FrameTime::FrameToTime(frame));
        return seconds;
    };
    // The float vectors select the overload that takes seconds, so this does not call itself.
    Setup(title, secondsOf(myTierUpFrames), secondsOf(opponentTierUpFrames));
}

void UIBattleStatistics_TierUp::Setup(const std::string& title, std::span<const float> myTierUpTimes,
                                      std::span<const float> opponentTierUpTimes) {
    txt_statisticTitle->text = title;
    for (std::size_t at = 0; at < tiers.size(); ++at) {
        // A side with fewer times than there are tiers gets a dash for the rest.
        const auto timeOf = [at](std::span<const float> times) {
            return at < times.size() ? TimeToString(times[at]) : " - ";
        };
        // The numeral is a run of I, II for index 0 and III for index 1. This way of writing it
        // ends at three, so a further tier would need another.
        tiers[at].txt_tier->text = uiText("STATISTICS_TIERUP_NTIER", std::string(at + 2, 'I'));
        tiers[at].txt_myTime->text = timeOf(myTierUpTimes);
        tiers[at].txt_opponentTime->text = timeOf(opponentTierUpTimes);
    }
}

std::string UIBattleStatistics_TierUp::TimeToString(float timeSeconds) {
    return StringManager::MakeTimeString_MinuteSecond(toInt32(timeSeconds));
}

std::string UIBattleStatistics_TierUp::FrameToString(int frame) {
    return TimeToString(FrameTime::FrameToTime(frame));
}

void UIBattleStatistics_MembersInfo::UpdateMembers(const UserMatchLog4& match_log, int player_team_type) {
    txt_battle_time->text = StringManager::MakeTimeString_MinuteSecond(match_log.elapsed_sec);
    dealMembers(match_log, player_team_type, player_team, opponent_team,
                [](const MemberInfo& place, const BattleLogMember& member) { place.UpdateMember(member.json()); });
}

}  // namespace tarnhold
