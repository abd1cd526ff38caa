/*
 * Declares the query object against which mission conditions are checked. It is built from a room
 * and keeps a reference to it, so the room must outlive it. The count queries come in variants by
 * ref id, type and tier, which don't always measure the same thing: for buildings the type variant
 * counts different kinds, the other two count pieces.
 */
#pragma once

#include <vector>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "match/Forward.h"
#include "match/sim/log/MatchLog_Summery.h"

namespace tarnhold {

// Answers what quests and missions ask about a finished match, as the local player sees it. Kinds are
// GameConst::RefActor::Type; tier 0 stands for any tier.
class MatchLog_MissionInfo {
public:
    static Shared<MatchLog_MissionInfo> createInfo(LogicMatchRoom& room);
    explicit MatchLog_MissionInfo(LogicMatchRoom& room);

    // The match and its members.
    int getPlayerClientID() const;
    Const::TeamType getPlayerTeamType() const;
    Const::TeamType getOpponentTeamType() const;
    int getMemberID() const;
    int getOpponentMemberID() const;
    Ptr<LogicMatchBrain> getMyBrain() const;
    Shared<LogicMatchCard_Hero> getMyHero() const;
    int getHeroRefID() const;
    bool CheckUseHero(int check_id) const;  // -1 asks for a random hero
    Const::MatchType getMatchType() const;
    int getMatchFrame() const;
    int getMatchEndReason() const;
    bool getWinResult() const;
    int getBurningTime() const;
    bool checkBattleWatch() const;
    int getCoopWave() const;

    // Totals.
    int getCastleTier() const;
    int getPopulationCount() const;
    int getPopulationCountAccumlate() const { return getPopulationCount(); }
    float getUseMana() const;
    float getGainMana_Total() const;
    int getGainMana_Return() const;
    int getEnchancedMineCount() const;
    int getReviveHeroCount() const;
    int getEmotionUseCount(int emotion_id) const;  // 0: any
    // Takes a Const::HeroSkillType_* value or the ref id of the player's own hero.
    int getUseSkillCount(int type) const;

    // Unlocked cards.
    const std::vector<MatchLog_UnlockCard>& getUnlockList() const;
    bool checkUnlockActor(int ref_id) const;
    bool checkUnlockRandom(int ref_id) const;
    int getUnlockCount(int tier) const;
    int getUnlockCount_Random(int tier) const;
    int getUnlockCount_Type(int type) const;

    // What the player built and destroyed, and what the opponent destroyed.
    int getBuildCount_RefId(int ref_id) const;
    int getBuildCount_Type(int type) const;
    int getBuildCount_Tier(int tier) const;
    int getKillCount_Refid(int ref_id) const;
    int getKillCount_Type(int type) const;
    int getKillCount_Tier(int tier) const;
    // Counts what the opposing team's main member destroyed, not the whole team.
    int getDestroyCount_Refid(int ref_id) const;
    int getDestroyCount_Type(int type) const;
    // Tier 0 is no wildcard here; it matches only actors whose tier is 0.
    int getDestroyCount_Tier(int tier) const;

    int getAccumlateDamage_Refid(int ref_id) const;
    int getAccumlateDamage_Tier(int tier) const;
    int getAccumlateDamage_Type(int type) const;

private:
    bool randomHero() const;
    // Defined in the .cpp file, so it can only be used there.
    template <class F>
    int countUnlocks(F&& counts) const;

    // Must stay declared before the summaries, as their initialisers call methods that read it.
    LogicMatchRoom& _room;
    // Both lists are filled once, in the constructor; brains added to the room later don't appear.
    std::vector<Ptr<LogicMatchBrain>> _list_player_team_brains;
    std::vector<Ptr<LogicMatchBrain>> _list_opponent_team_brains;
    Shared<MatchLog_Summery> _player_summery;
    Shared<MatchLog_Summery> _opponent_summery;
};

}  // namespace tarnhold
