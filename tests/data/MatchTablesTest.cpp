/*
 * Runs the shipped battle tables through the match code, so that a row which is absent or has no
 * effect fails a test. Some tests look up rows for each tier and level; others start the room of a
 * HeadlessMatch and advance it with doStep until a camp is hurt or the match is over. Attack sets
 * the scene for the tests of damage: one actor near an enemy camp, whose hit points tell whether
 * it was struck. Ten frames make a second.
 */
#include <gtest/gtest.h>

#include "balance/HeadlessMatch.h"
#include "balance/ScriptedPlayer.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/actors/core/LogicActor.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/sim/log/MatchLog_MissionInfo.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/battle/RefRangeHit.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/store/RefDataManager.h"
#include "support/ShippedTables.h"

namespace tarnhold {
namespace {

using balance::HeadlessMatch;

const std::vector<int> deck_a{1000, 100, 102, 206, 400, 303, 10}, deck_b{1003, 101, 104, 205, 201, 304, 406};

class MatchTablesTest : public support::ShippedTablesTest {};

TEST_F(MatchTablesTest, EveryActorCanBeMadeAndHasItsNumbers) {
    HeadlessMatch match(1, 10, deck_a, deck_b, 1);
    LogicMatchBrain& brain = match.room->getBrain(0);
    for (const auto& [id, row] : allRows<RefActor>()) {
        SCOPED_TRACE(std::to_string(id) + " " + row->name);
        if (row->type == Const::ActorType_Random) continue;
        const auto card = makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, id);
        const LogicActor& actor = match.room->getActorFactory().createActor(card, brain.getTeamType(), 1000 + id);
        EXPECT_GT(actor.getHpMax(), IntFloat::zero);
        // All tiers and levels are asked for at hero rarity, whatever rarity the row itself has.
        for (int tier = 1; tier <= 3; ++tier)
            for (int level = 1; level <= RefActorLevelConfig::Card_Max_Level; ++level)
                EXPECT_TRUE(RefActorBasePower::GetCustom(*row, tier, GameConst::RefActor::Rarity::hero, level, false));
        EXPECT_FALSE(RefRangeHit::GetRangeHit(row->range_hit_type, false)->empty());
    }
}

TEST_F(MatchTablesTest, EveryLevelThatIsBoughtBringsSomething) {
    for (const auto& [id, row] : allRows<RefActor>()) {
        // Limits the check to cards with a tier and an unlocking league from 1 to 98.
        const bool collected = row->tier > 0 && row->unlock_league_ref_id > 0 && row->unlock_league_ref_id < 99;
        if (!collected || row->logic_actor == "LogicSpell_Summon") continue;  // what it summons grows
        const auto strengthAt = [&](int level) {
            const auto power = RefActorBasePower::Get(*row, 1, level, false);
            // One changed number is enough for two levels to differ. param3 isn't among them, so a
            // level that raises nothing else fails.
            return std::tuple(power->attack_power, power->param1, power->param2, power->param4);
        };
        // Starts at 2 because each level is compared with the one below; the last level depends on
        // the card's rarity.
        for (int level = 2; level <= RefActorLevelConfig::getCardMaxLevel(row->rarity); ++level)
            EXPECT_NE(strengthAt(level), strengthAt(level - 1)) << row->name << " " << level;
    }
}

TEST_F(MatchTablesTest, EveryHeroHasLivesAndSkills) {
    for (const auto& [id, row] : allRows<RefActor>()) {
        if (row->type != Const::ActorType_Hero) continue;
        SCOPED_TRACE(row->name);
        for (int tier = 1; tier <= 3; ++tier) EXPECT_GT(RefHero::GetData(id, tier, false)->revive_time, 0);
        EXPECT_TRUE(RefHeroSkill::GetData(id, Const::HeroSkillType_Active, 0, false));
    }
    for (const int common :
         {Const::HeroSkillType_Return, Const::HeroSkillType_Gather, Const::HeroSkillType_CancelReturn,
          Const::HeroSkillType_FocusMap, Const::HeroSkillType_Unlock_Card})
        EXPECT_TRUE(RefHeroSkill::GetData(0, common, 0, false)) << common;
}

// Somebody of the first side before a camp of the second one, which doesn't strike back.
struct Attack {
    Attack(int ref_id, int cells_away) : match(1, 10, {ref_id}, deck_b, 1) {
        match.room->startGame();
        // Both stand in the same column: 7 cells away means row 17 against the camp's row 24.
        const IntVector2 camp_cell(12, 24), cell(12, 24 - cells_away);
        camp = spawn(1, Const::ActorID_Camp, camp_cell);
        // Heroes need their own way of spawning, and just here is hero set. Tests that use it must
        // pass the id of a hero.
        if (RefActor::IsHero(ref_id))
            hero = match.room->getBrain(0).SpawnHero(fieldPos(cell), IntFloat::fromInt(1000));
        else
            spawn(0, ref_id, cell);
    }
    // Steps the match until the camp's hit points change or the frames run out, so an early hit
    // ends it at once. Without a hit exactly that many frames pass, which callers can use to wait.
    // A rise in hit points also ends the loop but counts as no harm.
    bool hurtsWithin(int frames) {
        const IntFloat hp = camp->getHp();
        while (frames-- > 0 && camp->getHp() == hp) match.room->doStep();
        return camp->getHp() < hp;
    }

    // Declared before the pointers into it, so that it is destroyed after them.
    HeadlessMatch match;
    Ptr<LogicActor> camp;
    Ptr<LogicHero> hero;

private:
    Vector2 fieldPos(IntVector2 cell) const { return match.room->getDominationData().MakeCellPos(cell); }
    Ptr<LogicActor> spawn(int member, int ref_id, IntVector2 cell) {
        LogicMatchBrain& brain = match.room->getBrain(member);
        const auto card = makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, ref_id);
        // Buildings are placed by cell numbers, everything else by a position on the field.
        const Vector2 place = card->isBuilding() ? Vector2::fromInts(cell.x, cell.y) : fieldPos(cell);
        const Ptr<LogicActor> actor = brain.SpawnCard(card, place);
        // Finished at once, so that the frames given to hurtsWithin aren't spent on construction.
        if (auto* building = dynamic_cast<LogicBuilding*>(actor.get())) building->completeBuild();
        return actor;
    }
};

TEST_F(MatchTablesTest, WhoHasAttackPowerHurts) {
    for (const auto& [id, row] : allRows<RefActor>()) {
        const auto power = RefActorBasePower::Get(*row, 1, 1, false);
        if (!power || power->attack_power == IntFloat::zero) continue;
        // Spells are cast right on the camp, buildings stand 6 cells away, and others start at 4.
        // Each then has 40 frames, four seconds, to do harm.
        const int away = row->type == Const::ActorType_Spell ? 0 : row->type == Const::ActorType_Building ? 6 : 4;
        EXPECT_TRUE(Attack(id, away).hurtsWithin(40)) << id << " " << row->name;
    }
}

// A beam looks one way as it begins and after its first and second step; the third one has to be the last.
TEST_F(MatchTablesTest, BeamsGrowInThreeSteps) {
    for (const int id : {30, 203})
        for (int level = 1; level <= RefActorLevelConfig::Card_Max_Level; ++level) {
            const auto power = RefActorBasePower::GetBasicLevel(*RefActor::GetActor(id), 1, level, false);
            // Growing three times by param2 has to exceed param3: a factor of 2 reaches 8, which
            // is enough for a limit of 7 but not for 8.
            EXPECT_GT(power->param2 * power->param2 * power->param2, power->param3) << id;
        }
}

TEST_F(MatchTablesTest, SkillsThatStrikeHurt) {
    for (const int id : {1001, 1004, 1008}) {
        Attack attack(id, 7);
        // The camp must still be unhurt here, or the harm seen below couldn't be credited to the
        // skill.
        EXPECT_FALSE(attack.hurtsWithin(13));  // deploys
        attack.hero->getSkillActive()->SetUse();
        attack.hero->UseActiveSkill(attack.camp->getCurrentPos());
        EXPECT_TRUE(attack.hurtsWithin(20)) << id;  // before the next shot
    }
}

TEST_F(MatchTablesTest, AbilitiesOfCoopAreNotUnlocked) {
    HeadlessMatch match(1, 10, deck_a, deck_b, 1);
    const MatchLog_MissionInfo played(*match.room);
    for (const int spell : {400, 808})
        match.room->GetMatchLog_Summery(played.getMemberID())
            ->Record_UnitUnlock(1, spell, 0, 0, makeShared<BattleCardItem>(spell, 1, 0));
    // Both spells were recorded after played was made, yet one is counted: played reads the room's
    // current log, and leaves one of the two out.
    EXPECT_EQ(played.getUnlockCount_Type(Const::ActorType_Spell), 1);
}

TEST_F(MatchTablesTest, WhoBreaksAKeepOfCoopMeetsTheNextOne) {
    // Checks the waves strictly between a wave and its skip target: going from 3 to 6, neither 4
    // nor 5 may be an upgrade, as it would be passed over. A target of the very next wave leaves
    // nothing to check.
    for (int wave = 1; wave <= 30; ++wave)
        for (int skipped = wave + 1; skipped < RefCoopPvEWaveAICastle::getSkipTargetWave(wave); ++skipped)
            EXPECT_FALSE(RefCoopPvEWaveAICastle::checkCoopUpgrade(skipped)) << wave;
}

TEST_F(MatchTablesTest, MinesCanStandWhereMapsHaveThem) {
    for (const auto& [id, map] : allRows<RefMatchMap>()) {
        HeadlessMatch match(1, id, deck_a, deck_b, 1);
        const LogicDominationData& grid = match.room->getDominationData();
        for (const auto& mine : map->mines)
            EXPECT_TRUE(grid.CanDominateBuilding(Const::TeamType{0}, {mine->x, mine->y}, Const::DominationType_Mine))
                << "map " << id << ", " << mine->x << " " << mine->y;
    }
}

TEST_F(MatchTablesTest, MatchesAreFoughtAndWon) {
    // Gathered over all four maps, because a single match may end without a winner or below the
    // highest tier.
    int won = 0, highest_tier = 0;
    for (const int map : {10, 11, 500, 1000}) {
        SCOPED_TRACE(map);
        Random::seed(map);
        HeadlessMatch match(map, map, deck_a, deck_b, 5);
        // Different seeds keep the two players from drawing the same choices.
        balance::ScriptedPlayer players[] = {{*match.room, 0, 1}, {*match.room, 1, 2}};
        match.room->startGame();
        while (match.room->getMatchStatus() == LogicMatchConst::RoomStatus::start) {
            // Both sides act before the frame advances, so neither sees the result of the other's
            // frame first.
            for (auto& player : players) player.act();
            match.room->doStep();
        }
        EXPECT_GT(match.room->getFrame(), 600);  // a minute
        // A negative team means that nobody won.
        won += match.room->getWinnerTeamType() >= 0;
        for (int i = 0; i < 2; ++i) {
            const auto summary = match.room->GetMatchLog_Summery(i);
            EXPECT_GT(summary->building_construct_count.get(Const::ActorID_Mine), 0);
            EXPECT_GT(summary->mana_spent, 300);
            highest_tier = std::max(highest_tier, match.room->getBrain(i).getTier());
        }
    }
    EXPECT_GE(won, 2);
    EXPECT_EQ(highest_tier, 3);
}

}  // namespace
}  // namespace tarnhold
