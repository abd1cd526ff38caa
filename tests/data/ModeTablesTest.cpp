/*
 * Plays the game's modes with their shipped tables, a scripted player on the first side against an
 * AI client on the second. A test names the match type and gives a callback that completes the
 * create info; HeadlessMatch makes the room, and play advances it until its status is no longer
 * start. Winner, length or damage then show whether the tables give the mode its intended
 * difficulty. Other tests compare tables with one another, or look at decks and fields without
 * playing to the end.
 */
#include <gtest/gtest.h>

#include "balance/HeadlessMatch.h"
#include "balance/ScriptedPlayer.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/MatchServices.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefDataManager.h"
#include "support/ShippedTables.h"

namespace tarnhold {
namespace {

using balance::HeadlessMatch;

// Serves as the callback of modes that need no more setup than an AI on the second side.
void againstScript(LogicMatchRoomCreateInfo& info) {
    info.getMatchStartMember(1)->client_id = Const::AI_Client_ID;
}

class ModeTablesTest : public support::ShippedTablesTest {
protected:
    // A scripted player on the first side, until the match is over.
    static void play(LogicMatchRoom& room, int seed) {
        // Seeds the shared generator before the player is made, so that the same room and seed
        // give the same match.
        Random::seed(seed);
        balance::ScriptedPlayer player(room, 0, seed);
        room.startGame();
        // There is no limit on frames here; the match has to end by its own rules.
        while (room.getMatchStatus() == LogicMatchConst::RoomStatus::start) {
            player.act();
            room.doStep();
        }
    }

    static std::vector<int> deckOf(const Rows<RefSingleModeDeck>& rows, int hero) {
        // The hero comes first, followed by the cards in the order of their rows.
        std::vector<int> cards{hero};
        for (const auto& row : rows) cards.push_back(row->card_id);
        return cards;
    }
};

TEST_F(ModeTablesTest, PracticeStagesCanBeWon) {
    for (const auto& [key, stage] : allRows<RefSingleMode>()) {
        const Rows<RefSingleModeDeck>*own = nullptr, *other = nullptr;
        // Fills both pointers. It has to be an ASSERT, since they are dereferenced below.
        ASSERT_TRUE(RefSingleModeDeck::GetSingleStageDeck(stage->chapter_id, stage->stage_id, own, other)) << key;
        const balance::MatchMode mode{GameConst::MatchType::single_mode, [&](LogicMatchRoomCreateInfo& info) {
                                          info.getMatchStartMember(1)->client_id = Const::AI_Client_ID;
                                          // A cast to a reference throws if the match type brought
                                          // another kind of create info, so a mismatch can't go
                                          // unnoticed.
                                          auto& single = dynamic_cast<LogicMatchRoomCreateInfo_SingleMode&>(info);
                                          single.setSingleModeChapterID(stage->chapter_id);
                                          single.setSingleModeStageID(stage->stage_id);
                                      }};
        int tries = 0;
        bool won = false;
        // Allows seven tries, numbered 1 to 7, and stops at the first win. The number seeds both
        // match and player, so each try goes differently but can be repeated.
        while (!won && ++tries < 8) {
            HeadlessMatch match(tries, stage->map_id, deckOf(*own, stage->user_hero_ref_id),
                                deckOf(*other, Const::ActorID_Hero_Jaenne), 5, mode);
            play(*match.room, tries);
            won = match.room->getWinnerTeamType() == 0;
        }
        EXPECT_TRUE(won) << "chapter " << stage->chapter_id << ", stage " << stage->stage_id;
    }
}

// A guild's raid for a player who is logged in as client 1.
struct RaidServices : MatchServices {
    // The sequence sets how hard the raid is; boss and deck stay the same, so two raids can be
    // compared by it.
    explicit RaidServices(int sequence) {
        raid.boss_id = Const::ActorID_Challenge_Boss;
        raid.CurrentSequence = RefDataManager::GetRefData<RefGuildMatchRaidSequence>(sequence);
        for (const int id : {102, 101, 104, 205, 304, 303}) raid.deck.push_back(makeShared<BattleCardItem>(id, 9, 0));
    }
    int client_id() const override { return 1; }
    Shared<BattleCardItem> selectedHeroCard() const override { return makeShared<BattleCardItem>(1002, 9, 0); }
    // Returns a copy of the same setup for whatever is asked; the slot reaches the match through
    // the create info instead.
    std::optional<GuildRaidSetup> guildRaid(int) const override { return raid; }

    GuildRaidSetup raid;
};

TEST_F(ModeTablesTest, ChaptersRewardWhoWinsAllTheirStages) {
    std::map<int, int> points;
    // Adds up what all stages of a chapter give. Three stages of 10 points need a reward at
    // exactly 30: at 40 it would be out of reach, at 20 it would come before the last stage.
    for (const auto& [key, stage] : allRows<RefSingleMode>()) points[stage->chapter_id] += stage->clear_point;
    for (const auto& [key, reward] : allRows<RefSingleModeRewardAccPoint>())
        EXPECT_EQ(points[reward->chapter_id], reward->acc_point) << reward->chapter_id;
}

TEST_F(ModeTablesTest, PlayersReadWhatTheirLeagueBrings) {
    using namespace GameConst::LeagueGrowhViewType;
    for (const auto& [id, league] : allRows<RefLeague>()) {
        // Rows are found by a key made from the kind of view and the league.
        const auto read = [id](int view) {
            return RefDataManager::GetRefData<RefLeagueGrowthView>(RefLeagueGrowthView::makeKey(view, id));
        };
        const int gold = toInt32(RefMatchRewardByDaily::getRewardAmount(GameConst::MatchType::ranked, id));
        EXPECT_EQ(read(match_reward_gold)->param2, gold) << id;
        EXPECT_EQ(league->victory_reward_value, gold) << id;  // research adds a share of it
        const auto growth = RefDataManager::GetRefData<RefLeagueGrowth>(
            RefLeagueGrowth::makeKey(GameConst::RewardType::gold_by_league, id));
        // The view holds the gain, the growth table the whole factor: a ratio of 1.25 has to be
        // shown as 0.25.
        for (const int view : {match_reward_cardpack, quest_complete_reward})
            EXPECT_NEAR(read(view)->param1, growth->growh_ratio - 1, 0.001) << id;
    }
}

TEST_F(ModeTablesTest, RaidsGrowHarder) {
    for (int slot = 1; slot <= 3; ++slot) {
        SCOPED_TRACE(slot);
        // Lets the first sequence pass; its length then becomes the bound that the sixth has to
        // stay below.
        int frames = INT32_MAX;
        for (const int sequence : {1, 6}) {
            // The decks given here hold just 1002, while the raid's other cards come from
            // RaidServices.
            HeadlessMatch match(1, RefDataManager::GetRefData<RefGuildMatchRaidMap>(slot)->map_id, {1002}, {1002}, 9,
                                {GameConst::MatchType::guild_raid, [&](LogicMatchRoomCreateInfo& info) {
                                     info.getMatchStartMember(1)->client_id = Const::AI_Client_ID;
                                     info.setServices(makeShared<RaidServices>(sequence));
                                     dynamic_cast<LogicMatchRoomCreateInfo_GuildHunting&>(info).setRaidSlotId(slot);
                                 }});
            play(*match.room, 1);
            EXPECT_GT(match.room->GetMatchLog_Summery(0)->total_damage, 10000);
            // Harder means that the raid is over sooner, though after the loop even the sixth
            // sequence must have lasted more than a minute.
            EXPECT_LT(match.room->getFrame(), frames);
            frames = match.room->getFrame();
        }
        EXPECT_GT(frames, 600);
    }
}

// Nobody wins those; the question is when they are lost.
TEST_F(ModeTablesTest, ChallengesAndCoopWavesAreSurvivedForMinutes) {
    // Both lists are used twice: the challenge is played with them as they are, then they grow by
    // the cards of coop. Moving the additions up would change the challenge's decks.
    std::vector<int> own{1002, 102, 101, 104, 205, 304, 303, 201, 401}, orcs{Const::ActorID_Hero_Jaenne};
    const int challenge_map = RefChallengeModeConfig::GetIntValue(GameConst::ChallengeMode::Config::map_ref_id);
    HeadlessMatch challenge(1, challenge_map, own, orcs, 9, {GameConst::MatchType::challenge, againstScript});
    play(*challenge.room, 1);

    for (const auto& [id, ability] : allRows<RefCoopPvEAbility>())
        if (ability->actor_id != 0) own.push_back(ability->actor_id);
    for (const auto& actor : RefCoopPvECard::getAIUsePossibleActorList()) orcs.push_back(actor->id);
    const int coop_map = RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::ingame_map_id);
    HeadlessMatch coop(1, coop_map, own, orcs, 9, {GameConst::MatchType::co_op_pve, againstScript});
    play(*coop.room, 1);

    for (const LogicMatchRoom* room : {challenge.room.get(), coop.room.get()}) {
        EXPECT_EQ(room->getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);
        // At 600 frames a minute, the match has to last between two and twenty minutes.
        EXPECT_GT(room->getFrame(), 1200);
        EXPECT_LT(room->getFrame(), 12000);
    }
}

// A pick is spent whether or not its spell can be cast.
TEST_F(ModeTablesTest, AnAbilitysSpellMayBeTakenTwiceInARow) {
    std::vector<int> own{1002, 102, 101, 104, 205, 304, 303, 201, 401}, orcs{Const::ActorID_Hero_Jaenne};
    for (const auto& [id, ability] : allRows<RefCoopPvEAbility>())
        if (ability->actor_id != 0) own.push_back(ability->actor_id);
    const int map = RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::ingame_map_id);
    const HeadlessMatch match(1, map, own, orcs, 9, {GameConst::MatchType::co_op_pve, againstScript});
    match.room->startGame();
    // Round 0 merely lets the match run for its first frames. Rounds 1 and 2 each take every
    // ability of tier 1, so the second of them repeats all picks of the first.
    for (const int round : {0, 1, 2}) {
        for (const auto& [id, ability] : allRows<RefCoopPvEAbility>())
            if (ability->tier == 1 && round > 0)
                EXPECT_EQ(match.room->getBrains().front()->addAbility(id), 0) << id << " " << round;
        for (int frame = 0; frame < 5; ++frame) match.room->doStep();
    }
}

// A challenge has no row to fall back on without a complaint.
TEST_F(ModeTablesTest, EveryCardOfAChallengeHasItsPowerAtEveryTier) {
    std::vector<int> own{1002};
    // Puts every released unit into one deck, far more than a player would bring, so that a single
    // match covers them all.
    for (const auto& [id, row] : allRows<RefActor>())
        if (row->isReleasedUnit()) own.push_back(id);
    const int map = RefChallengeModeConfig::GetIntValue(GameConst::ChallengeMode::Config::map_ref_id);
    const HeadlessMatch match(1, map, own, {Const::ActorID_Hero_Jaenne}, 9,
                              {GameConst::MatchType::challenge, againstScript});
    for (const auto& brain : match.room->getBrains())
        for (const auto& item : brain->getDeckList())
            for (const int tier : {1, 2, 3})
                EXPECT_TRUE(RefActorBasePower::Get(*RefActor::GetActor(item->ref_id), tier, item->level, true));
}

// The first lessons rely on where things stand.
TEST_F(ModeTablesTest, TheTutorialsFieldIsSetUp) {
    std::vector<int> cards{1003, 100, 101, 102, 303};
    HeadlessMatch match(1, static_cast<int>(RefMatchConfig::GetValue(Const::MatchConfig_TutorialBattle1_Map)), cards,
                        cards, 1, {GameConst::MatchType::tutorial, againstScript});
    match.room->startGame();
    // Ten seconds, time for the field's opening setup to take place before it is counted.
    for (int frame = 0; frame < 100; ++frame) match.room->doStep();
    const LogicField& field = match.room->getField();
    // The second side needs two mines and three camps, the first side one camp; a change to the
    // map or its opening that alters these counts would upset the lessons.
    EXPECT_EQ(field.getActorCountByRefID(Const::TeamType{1}, Const::ActorID_Mine), 2);
    EXPECT_EQ(field.getActorCountByRefID(Const::TeamType{1}, Const::ActorID_Camp), 3);
    EXPECT_EQ(field.getActorCountByRefID(Const::TeamType{0}, Const::ActorID_Camp), 1);
}

}  // namespace
}  // namespace tarnhold
