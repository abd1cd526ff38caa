/*
 * Lets scripted players fight matches with random decks and checks that each match ends by itself.
 * Every match adds the logic classes of its actors to one set, which finally has to contain the
 * class of each card that can be unlocked. Everything random in a match is derived from its seed,
 * so a failing number can be played again alone.
 */
#include <gtest/gtest.h>

#include <set>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "support/ShippedTables.h"

namespace tarnhold {
namespace {

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define TARNHOLD_SLOW_BUILD
#endif
#endif
#ifdef TARNHOLD_SLOW_BUILD
// Too few matches to meet every card, so the check of the classes is skipped with this number.
constexpr int matches = 5;
#else
constexpr int matches = 200;
#endif

// The match clock and sudden death end every match long before.
constexpr int longest_match = 10 * 60 * 10;

// Plays to the end; adds the classes of all actors that took part.
void play(int seed, std::set<std::string>& classes) {
    // The decks and players draw from the local generator, other code from the global one; both
    // need the seed for a match to repeat.
    PrivateRandom random(seed);
    Random::seed(seed);
    const balance::Deck blue = balance::randomDeck(random), red = balance::randomDeck(random);
    balance::HeadlessMatch match(seed, 10 + seed % 2, {blue.begin(), blue.end()}, {red.begin(), red.end()}, 9);
    LogicMatchRoom& room = *match.room;
    balance::ScriptedPlayer players[] = {{room, 0, random.Next()}, {room, 1, random.Next()}};
    std::set<int> seen;
    room.startGame();
    while (room.getMatchStatus() == LogicMatchConst::RoomStatus::start && room.getFrame() < longest_match) {
        for (auto& player : players) player.act();
        room.doStep();
        // Looked at after every step, because an actor may be gone by the end. Each ref id is
        // looked up once a match.
        for (const auto& actor : room.getField().getActors())
            if (seen.insert(actor->getRefId()).second) classes.insert(actor->getRefData().logic_actor);
    }
    EXPECT_EQ(room.getMatchStatus(), LogicMatchConst::RoomStatus::end) << "match " << seed << " has no end";
}

TEST(Tournament, RandomDecksFightWithoutAnError) {
    const support::ShippedTables tables;
    std::set<std::string> classes;
    for (int seed = 1; seed <= matches; ++seed) play(seed, classes);

    for (const auto& [id, card] : allRows<RefActor>())
        if (matches >= 200 && card->unlock_league_ref_id >= 1 && card->unlock_league_ref_id <= 98)
            EXPECT_TRUE(classes.contains(card->logic_actor)) << card->name << " was never played";
}

}  // namespace
}  // namespace tarnhold
