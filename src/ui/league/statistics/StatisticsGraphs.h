/*
 * Declares the parts of a battle statistics display: line and bar graphs over time, gauges of
 * shares, tier times and the members of a team match. Each part is a component that brings small
 * structs for its repeated pieces, bound to nodes through FIELDS. A part's Setup takes the data of
 * both sides and passes it down to the structs. Their own Setup methods are const, since they
 * change the nodes they refer to and not themselves.
 */
#pragma once

#include <array>
#include <span>
#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/statistics/StatisticsSection.h"
#include "ui/modes/rooms/MemberInfo.h"

namespace tarnhold {

struct UserMatchLog4;

class UIBattleStatistics_LineGraph : public StatisticsSection {
public:
    // The column of one minute. Its origin is the graph's 0.
    struct DuelPoiint {
        // Both points are placed relative to root; a ratio of 1 reaches the top of its rect.
        Ref<Node> txt_barTime, root, myPoint, opponentPoint;

        // None is passed when the match was shorter.
        void Setup(Ptr<const GraphValues> value, float maxValue) const;

        FIELDS(DuelPoiint, txt_barTime, root, myPoint, opponentPoint)
    };

    // One straight piece between two points, made of a single node that is stretched and turned.
    struct LineInfo {
        Ref<Node> lineImage;
        float lineWidth = 3;

        void Setup(Ref<Node> start, Ref<Node> end) const;
        void Hide() const { lineImage->setActive(false); }

        FIELDS(LineInfo, lineImage, lineWidth)
    };

    struct LineGroup {
        // At least one fewer than the points to connect; Setup hides those it does not need.
        std::vector<Ref<Node>> lineImages;
        // Handed on to each LineInfo, in place of that struct's own default.
        float lineWidth = 3;

        void Setup(std::span<const Ref<Node>> positionTrs) const;

        FIELDS(LineGroup, lineImages, lineWidth)
    };

    // Must not be empty, since Setup takes the left edge of the graph from the first.
    std::vector<DuelPoiint> linePoints;
    LineGroup myLineGroup, opponentLineGroup;
    Ref<Node> tr_tooltip_3v3;

    void Setup(const std::string& title, int myTotalValue, int opponentTotalValue, std::span<const GraphValues> values,
               bool teamMatch_3v3, int tootip_index);
    void OnBtnShowPopup();

    FIELDS(UIBattleStatistics_LineGraph, linePoints, myLineGroup, opponentLineGroup, tr_tooltip_3v3)
    BUTTONS(UIBattleStatistics_LineGraph, OnBtnShowPopup)

private:
    // What showPopup gets when the button is pressed, so Setup has to come first.
    int _tooltip_index = -1;
};

class UIBattleStatistics_BarGraph : public StatisticsSection {
public:
    struct TimeLineBar {
        Ref<Text> txt_barTime, myValue, opponentValue;
        Ref<Image> myBar, opponentBar;

        // Passing none hides it: all its parts lie below its label.
        void Setup(Ptr<const GraphValues> value, float maxVal) const;

        FIELDS(TimeLineBar, txt_barTime, myValue, opponentValue, myBar, opponentBar)
    };

    // Filled in the order of the values; spare ones are hidden.
    std::vector<TimeLineBar> bars;

    void Setup(const std::string& title, int myTotalValue, int opponentTotalValue, std::span<const GraphValues> values);

    FIELDS(UIBattleStatistics_BarGraph, bars)
};

// Where each side's mana went.
class UIBattleStatistics_UsingMana : public Component {
public:
    // One side's amounts; the index of a value also picks the area and the label that show it.
    struct DivData {
        std::string name;
        std::vector<int> values;

        int Total() const;
        // Equal shares of nothing.
        float GetIndexedRatio(std::size_t index) const;
    };

    // Title and value texts may be left out.
    struct DivGauge {
        Ref<Text> txt_title;
        // Areas without a label of the same index just get their width.
        std::vector<Ref<Node>> trArea;
        std::vector<Ref<Text>> lenValue;

        void Setup(const DivData& data, float fullLength) const;

        FIELDS(DivGauge, txt_title, trArea, lenValue)
    };

    Ref<Text> txt_statisticTitle;
    // The width that the areas of one gauge add up to, the same for both sides.
    int gaugeFullLength = 0;
    DivGauge divgauge_my, divgauge_opponent;
    Ref<Node> tr_btn_tooltip;

    void Setup(const std::string& title, const DivData& myData, const DivData& opponentData, bool team_match,
               int tooltip_index);
    void OnBtnShowPopup();

    FIELDS(UIBattleStatistics_UsingMana, txt_statisticTitle, gaugeFullLength, divgauge_my, divgauge_opponent,
           tr_btn_tooltip)
    BUTTONS(UIBattleStatistics_UsingMana, OnBtnShowPopup)

private:
    int _tooltip_index = -1;
};

class UIBattleStatistics_TierUp : public Component {
public:
    struct TierTime {
        Ref<Text> txt_tier, txt_myTime, txt_opponentTime;

        FIELDS(TierTime, txt_tier, txt_myTime, txt_opponentTime)
    };

    Ref<Text> txt_statisticTitle;
    std::array<TierTime, 2> tiers;  // from the second

    // In frames; converts them and passes them on to the overload below.
    void Setup(const std::string& title, std::span<const int> myTierUpFrames,
               std::span<const int> opponentTierUpFrames);
    // In seconds.
    void Setup(const std::string& title, std::span<const float> myTierUpTimes,
               std::span<const float> opponentTierUpTimes);
    static std::string TimeToString(float timeSeconds);
    static std::string FrameToString(int frame);

    FIELDS(UIBattleStatistics_TierUp, txt_statisticTitle, tiers)
};

// The head of a team match.
class UIBattleStatistics_MembersInfo : public Component {
public:
    // Places for up to three members a side, filled from the log by UpdateMembers.
    std::array<MemberInfo, 3> player_team, opponent_team;
    Ref<Text> txt_battle_time;

    void UpdateMembers(const UserMatchLog4& match_log, int player_team_type);

    FIELDS(UIBattleStatistics_MembersInfo, player_team, opponent_team, txt_battle_time)
};

}  // namespace tarnhold
