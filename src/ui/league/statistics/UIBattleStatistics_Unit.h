#pragma once

#include <array>
#include <functional>
#include <vector>

#include "match/sim/log/MatchLog_Summery.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/statistics/StatisticsSection.h"
#include "ui/league/statistics/UIUserSlots.h"

namespace tarnhold {

class BattleLogMember;
class MatchLog_Player;
class MatchLog_Summery;
struct BattleCardItem;
struct RefActor;
struct UserMatchLog4;

// The cards of both sides, with how often each was built.
class UIBattleStatistics_Unit : public StatisticsSection {
public:
    using FilterFunction = std::function<bool(const RefActor&)>;
    using Unlocks = std::vector<MatchLog_UnlockCard>;

    // Each has the texts "level" and "Text" below it.
    std::vector<Ref<Image>> myUnits, opponentUnits;

    // The unlocked cards, in their order.
    void SetupDeck(const std::string& title, const SummeryMap& myUnitsInfo, const SummeryMap& myBuildingsInfo,
                   const Unlocks& myCard, const SummeryMap& opponentUnitsInfo, const SummeryMap& opponentBuildingsInfo,
                   const Unlocks& opponentCard);
    // All that was built and passes the filter, up to the first unknown id.
    void Setup(const std::string& title, const SummeryMap& myUnitsInfo, const SummeryMap& opponentUnitsInfo,
               const FilterFunction& filter);
    // The same, of unlocked cards only.
    void Setup(const std::string& title, const SummeryMap& myUnitsInfo, const Unlocks& myCard,
               const SummeryMap& opponentUnitsInfo, const Unlocks& opponentCard, const FilterFunction& filter);
    static Shared<BattleCardItem> FindTargetCard(const Unlocks& cardDic, int refID);
    int MyUseMana() const { return myManaUse; }
    int OpponentUseMana() const { return opponentManaUse; }

    FIELDS(UIBattleStatistics_Unit, myUnits, opponentUnits)

private:
    struct Built {
        Shared<BattleCardItem> card;
        std::string level, count_text;
        int count = 0, mana = 0;
    };

    void show(const std::string& title, const std::vector<Built>& mine, const std::vector<Built>& theirs);
    // Answers the count of all that has found a slot.
    static int showSide(const std::vector<Ref<Image>>& slots, const std::vector<Built>& side, int& mana);

    int myManaUse = 0, opponentManaUse = 0;
};

class UIBattleStatistics_Unit_UserItem3v3 : public UIUserSlotBase {
public:
    static constexpr int max_unlock_count = 4;

    std::array<Ref<Image>, max_unlock_count> img_units;
    std::array<Ref<Text>, max_unlock_count> txt_counts;

    using UIUserSlotBase::Setup;
    void Setup(const BattleLogMember& member, const Shared<MatchLog_Player>& match_log) override;
    void SetupDeck(const MatchLog_Summery& summery);

    FIELDS(UIBattleStatistics_Unit_UserItem3v3, img_units, txt_counts)
};

class UIBattleStatistics_Unit_3v3 : public Component {
public:
    std::array<Ref<UIBattleStatistics_Unit_UserItem3v3>, 3> player_team, opponent_team;
    Ref<Text> txt_title;

    void UpdateConstructUnit(const UserMatchLog4& match_log, int player_team_type);

    FIELDS(UIBattleStatistics_Unit_3v3, player_team, opponent_team, txt_title)
};

}  // namespace tarnhold
