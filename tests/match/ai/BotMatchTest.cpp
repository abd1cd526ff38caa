/*
 * Plays whole matches with computer players and judges them by their results: who wins, what gets
 * played, where defenders appear, and how many waves a pair survives. The fixture builds on
 * BotGame, whose start() sets up a match and whose step() moves it on, while room() and brain()
 * give access to the running state. In the matches made by start() the bot is member 1, and the
 * tests provoke it by spawning units for member 0. Replays are compared by hashes of the room's
 * state, and comparisons between bots fix their seeds.
 */
#include <gtest/gtest.h>

#include <set>

#include "balance/BotTrial.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Battle.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"
#include "support/BotGame.h"

namespace tarnhold {
namespace {

using balance::Bot;

// Whole matches with the authored bots.
struct BotMatchTest : testing::Test, support::BotGame {
    // Errors gathered during the matches fail a test even if its own checks have passed.
    void TearDown() override { EXPECT_EQ(errors, std::vector<std::string>()); }

    std::uint64_t stateNow() {
        StateHash hash;
        room().hashState(hash);
        return hash.value();
    }
};

TEST_F(BotMatchTest, EveryBotBeatsAnIdlePlayerOnEveryLeagueMap) {
    for (const Bot& who : {Bot{"novice"}, Bot{"veteran"}, Bot{"training", 0}, Bot{Bot::built_in, 0}, Bot{}}) {
        for (const int map : {10, 11, 500}) {
            start(who, map);
            // Member 0 gets no orders, so 4000 frames have to be enough for the bot to win on its
            // own.
            step(4000);
            EXPECT_EQ(room().getWinnerTeamType(), 1) << who.profile << " " << who.difficulty << " on " << map;
        }
    }
}

TEST_F(BotMatchTest, ABotUsesAllThatAPlayerHas) {
    for (const Bot& who : {Bot{"veteran"}, Bot{}}) {
        for (const int map : {10, 11, 500}) {
            SCOPED_TRACE(who.profile + " on " + std::to_string(map));
            start(who, map);
            for (const int card : {swarm, tank}) unlock(0, card);
            std::set<int> played;
            bool used_skill = false, attacked = false;
            while (room().getFrame() < 2600) {
                // Both town halls are healed in every frame. Otherwise the match could end before
                // the bot has had the time to show everything.
                for (const int member : {0, 1})
                    brain(member).getTownHallActor()->setHP(brain(member).getTownHallActor()->getHpMax());
                // Without graphs it saves for its castle only in peace.
                if (room().getFrame() % 300 == 0 && (who.profile != Bot::built_in || brain(1).getTier() > 1))
                    for (int i = 0; i < 10; ++i) spawn(0, i < 3 ? tank : swarm, {8 + i, 36});
                // Four units right on top of the hero every 50 frames give the bot a reason to use
                // the skill, until it has done so.
                if (const auto hero = brain(1).getHeroActor();
                    hero && !used_skill && room().getFrame() > 1500 && room().getFrame() % 50 == 0)
                    for (int i = 0; i < 4; ++i) spawn(0, swarm, ai::cellOf(*hero));
                step();
                ASSERT_TRUE(isRunning());
                for (const LogicActor* actor : room().getField().getActorList(1)) {
                    // Buildings are noted by their id and everything else by its negative type, so
                    // that both fit into one set without being confused.
                    played.insert(actor->getActorType() == Const::ActorType_Building ? actor->getRefId()
                                                                                     : -actor->getActorType());
                    attacked |= actor->isCharacter() && ai::cellOf(*actor).y < 12;
                }
                if (const auto frame = brain(1).getPlayEventContainer().getFrame(room().getFrame()))
                    for (const auto& event : frame->event_list)
                        used_skill |= event->type == SyncConst::Event_ControlHero;
            }
            for (const int kind :
                 {int{Const::ActorID_Mine}, int{Const::ActorID_Camp}, -Const::ActorType_Hero, -Const::ActorType_Spell})
                EXPECT_TRUE(played.contains(kind)) << kind;
            EXPECT_TRUE(attacked);
            EXPECT_TRUE(used_skill);
            EXPECT_GE(brain(1).getTier(), 2);
            EXPECT_GE(brain(1).getCardDeck().getUnlockedCount(), 2);
        }
    }
}

TEST_F(BotMatchTest, AnAttackOnEitherFlankDrawsDefendersThatCanHitIt) {
    for (const Bot& who : {Bot{"veteran"}, Bot{}}) {
        // Ground units and flyers come on either side, in column 5 or 19.
        for (const auto& [attacker, column] : {std::pair(tank, 5), {tank, 19}, {flyer, 5}, {flyer, 19}}) {
            SCOPED_TRACE(who.profile + " against " + std::to_string(attacker) + " in " + std::to_string(column));
            start(who, 11);
            // The bot gets an answer to both kinds of attackers. The mine gives it something to
            // defend on that flank.
            for (const int card : {tank, archer}) unlock(1, card);
            spawn(1, Const::ActorID_Mine, {column, 39});
            // Nine attackers in a block of three by three around the column, in rows 35 to 37.
            for (int i = 0; i < 9; ++i) spawn(0, attacker, {column - 1 + i % 3, 35 + i / 3});
            // Mana is topped up in every frame, so a late defence can't be excused by a lack of
            // it.
            for (int frame = 0; frame < 80 && botsUnits().size() < 2; ++frame, step()) setMana(75);

            const LogicActorList defenders = botsUnits();
            ASSERT_GE(defenders.size(), 2u);
            // The flanks are 14 columns apart, so a defender sent to the wrong one would be
            // farther off than 9.
            EXPECT_LE(std::abs(ai::cellOf(*defenders[0]).x - column), 9);
            EXPECT_GE(ai::cellOf(*defenders[0]).y, 32);
            if (attacker == flyer) EXPECT_TRUE(defenders[0]->canAttackAirUnit());
        }
    }
}

TEST_F(BotMatchTest, AMatchAgainstABotReplaysToTheSameState) {
    for (const Bot& who : {Bot{"veteran"}, Bot{}}) {
        start(who);
        balance::ScriptedPlayer player(room(), 0, 1);
        std::vector<std::uint64_t> states;
        for (; isRunning(); step(), player.act())
            if (room().getFrame() % 100 == 0) states.push_back(stateNow());
        // The result has to be handed to the sync worker before the log is taken from it below.
        const auto result = TcpMapPacket::create(TcpMessageID::MatchEndFirstAck);
        room().buildMatchEndReq(*result, 0);
        room().getSyncWorker().setMatchEndFirstAck(result);

        // The shared pointer is made before emplace destroys the old match, and keeps the log
        // alive beyond it.
        match.emplace(Shared<MatchLog>(room().getSyncWorker().getMatchLog()));
        // No bot thinks during the replay, so its moves have to come from the log.
        ASSERT_FALSE(brain(1).getAIModule());
        std::vector<std::uint64_t> again;
        for (room().startGame(); isRunning(); step())
            if (room().getFrame() % 100 == 0) again.push_back(stateNow());
        EXPECT_GT(states.size(), 5u);
        EXPECT_EQ(again, states) << who.profile;
    }
}

TEST_F(BotMatchTest, AComputerPartnerReachesLaterWavesThanAnIdleOne) {
    PrivateRandom random(1);
    battle::Options options;
    options.match_type = GameConst::MatchType::co_op_pve;
    options.decks[0] = {1000};
    const battle::Battle coop = battle::battleOf(options, random);  // the hero, and the abilities
    balance::MatchMode mode{options.match_type,
                            [](LogicMatchRoomCreateInfo& info) { info.getMatchStartMember(2)->client_id = 0; },
                            {{coop.decks[0]}, {}}};
    std::vector<int>& partner_deck = mode.partners[0].front();
    // The cards go in behind the first entry, which keeps its place at the head of the deck.
    partner_deck.insert(partner_deck.begin() + 1, {swarm, tank, archer, flyer, 204, 206, 303, 304});
    const auto wavesWith = [&](const Bot& partner) {
        // The same seed before each match leaves the partner as the difference between the two
        // runs.
        Random::seed(1);
        match.emplace(1, coop.map, coop.decks[0], coop.decks[1], 9, balance::withBot(mode, files, partner));
        room().startGame();
        step(4000);
        return room().getCoopWave();
    };
    const int idle = wavesWith({});
    EXPECT_GE(wavesWith({"partner"}), idle + 3) << idle;
}

TEST_F(BotMatchTest, TheLadderGrowsHarderAndNoGraphStalls) {
    const auto winsOf = [&](const balance::Rival& who) {
        int wins = 0;
        for (int seed = 2; seed < 14; ++seed) {
            const balance::BotResult result = balance::playAgainstBot(files, who, nullptr, seed);
            // Checked for every single match, whoever wins it.
            EXPECT_LE(result.longest_stall, 30);
            wins += result.winner == 1;
        }
        return wins;
    };
    const int novice = winsOf({{files->profileOfLeague(1).name}, 1});
    // Fewer than half of the twelve matches, so the lowest league leaves room for the highest to
    // win more.
    EXPECT_LT(novice, 6);
    EXPECT_GT(winsOf({{files->profileOfLeague(10).name}, 10, 40}), novice);
}

}  // namespace
}  // namespace tarnhold
