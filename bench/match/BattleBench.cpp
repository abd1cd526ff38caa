/*
 * Measures how much faster than real time the battle logic runs. battleFrame steps an endless
 * fight of a fixed size, while wholeMatch lets two scripted players fight a match that fillUp()
 * keeps crowded. Both silence the log first, so that writing it is not timed, and both turn their
 * frames into a speed with timesRealTime().
 */
#include <benchmark/benchmark.h>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "core/base/Log.h"
#include "core/math/Random.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "support/EndlessBattle.h"
#include "support/SourceFolder.h"

namespace tarnhold {
namespace {

// A frame stands for 0.1 seconds of play, and kIsRate divides by the measured time: 600 frames are
// 60 seconds, and done in 2 they show as 30.
benchmark::Counter timesRealTime(double frames) {
    return benchmark::Counter(0.1 * frames, benchmark::Counter::kIsRate);
}

// One logic frame (0.1 seconds) of a fight with so many units a side.
void battleFrame(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    support::EndlessBattle battle(static_cast<int>(state.range(0)));
    // A minute of battle passes untimed, so the fight is under way when measuring begins.
    for (int i = 0; i < 600; ++i) battle.frame();
    for (auto _ : state) battle.frame();
    state.counters["times real time"] = timesRealTime(static_cast<double>(state.iterations()));
}
BENCHMARK(battleFrame)->Arg(25)->Arg(40)->Arg(50)->Arg(100)->Arg(200)->Unit(benchmark::kMicrosecond);

// 3,600 frames of 0.1 seconds are the six minutes of wholeMatch.
constexpr int match_frames = 3600, units_a_side = 40;

// Adds units of the member's deck, in its half of the field, until there are enough.
void fillUp(LogicMatchRoom& room, int member, PrivateRandom& random) {
    LogicMatchBrain& brain = room.getBrain(member);
    std::vector<Shared<BattleCardItem>> units;
    for (const auto& item : brain.getDeckList())
        if (item->ref_data()->type == Const::ActorType_Character) units.push_back(item);
    int alive = 0;
    for (const LogicActor* actor : room.getField().getActorList(member)) alive += actor->isCharacter();
    // The limit on tries ends the loop when cells are missing or taken, so a side may stay below
    // 40 until the next call.
    for (int tries = 0; alive < units_a_side && tries < units_a_side && !units.empty(); ++tries) {
        const auto& item = units[random.Next(0, static_cast<int>(units.size()))];
        // The second range starts at 12 for member 0 and at 27 for member 1, which keeps the sides
        // apart.
        const auto cell = room.getDominationData().GetCell(random.Next(3, 22), random.Next(12, 18) + 15 * member);
        if (!cell || !cell->CanSpawnCharacter(false)) continue;
        brain.SpawnCard(makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, item), cell->field_pos);
        // One card can bring several units, so the target may be passed: 39 and a card of 3 make
        // 42.
        alive += item->ref_data()->training_count;
    }
}

// Six minutes on the game's own tables: scripted players build, cast and fight, with many more units than they
// could pay for.
void wholeMatch(benchmark::State& state) {
    setLogSink([](LogLevel, std::string_view) {});
    balance::loadTables(support::sourceFile("data"));
    double frames = 0, units = 0;
    int seed = 0;
    for (auto _ : state) {
        // Each iteration plays another match, with seeds 1, 2, 3 and so on. The shared Random is
        // seeded as well, so a run can be repeated.
        PrivateRandom random(++seed);
        Random::seed(seed);
        const balance::Deck decks[] = {balance::randomDeck(random), balance::randomDeck(random)};
        balance::HeadlessMatch match(seed, 10, {decks[0].begin(), decks[0].end()}, {decks[1].begin(), decks[1].end()},
                                     9);
        LogicMatchRoom& room = *match.room;
        balance::ScriptedPlayer players[] = {{room, 0, random.Next()}, {room, 1, random.Next()}};
        room.startGame();
        for (int frame = 0; frame < match_frames; ++frame, ++frames) {
            for (const int member : {0, 1}) {
                LogicTownHall& castle = *room.getBrain(member).getTownHallActor();
                // Restored before each step, so damage to the castles doesn't add up and cut the
                // match short.
                castle.setHP(castle.getHpMax());
                players[member].act();
                // Every tenth frame, which is once a second of play.
                if (frame % 10 == 0) fillUp(room, member, random);
                for (const LogicActor* actor : room.getField().getActorList(member)) units += actor->isCharacter();
            }
            room.doStep();
        }
    }
    state.counters["times real time"] = timesRealTime(frames);
    // The sum covers both sides in each frame: 288,000 units in 3,600 frames are 80 a frame, so 40
    // a side.
    state.counters["units a side"] = units / frames / 2;
}
BENCHMARK(wholeMatch)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tarnhold
