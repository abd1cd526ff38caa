#include <chrono>
#include <cstdio>
#include <memory>
#include <thread>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Narrator.h"
#include "battle/Options.h"
#include "battle/Recording.h"
#include "core/Const.h"
#include "core/Log.h"
#include "core/Random.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "refdata/RefActor.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefMatchMap.h"

namespace tarnhold::battle {
namespace {

constexpr int card_level = 9;
constexpr auto frame_time = std::chrono::milliseconds(100);

using Players = std::vector<balance::ScriptedPlayer>;

void checkDeck(const std::vector<int>& deck) {
    for (std::size_t i = 0; i < deck.size(); ++i) {
        const auto card = RefActor::GetActor(deck[i], false);
        const bool released = card && card->unlock_league_ref_id > 0 && card->unlock_league_ref_id < 99;
        if (!released) throw UsageError("There is no card " + std::to_string(deck[i]) + ".");
        if ((card->type == Const::ActorType_Hero) != (i == 0))
            throw UsageError("A deck is one hero and then cards; " + std::to_string(deck[i]) + " is out of place.");
    }
    if (deck.size() > 7) throw UsageError("A deck has a hero and at most six cards.");
}

int chooseMap(const Options& options) {
    std::vector<int> maps;
    for (const auto& [id, map] : allRows<RefMatchMap>()) {
        if (id == options.map) return id;
        if (!map->isLargeMap() && map->castle_pos_3v3.empty()) maps.push_back(id);
    }
    if (options.map != 0) throw UsageError("There is no battlefield " + std::to_string(options.map) + ".");
    return maps.at(options.seed % maps.size());
}

std::uint64_t stateOf(const LogicMatchRoom& room) {
    StateHash hash;
    room.hashState(hash);
    return hash.value();
}

// Steps the match to its end; answers the state to which it came.
std::uint64_t play(LogicMatchRoom& room, Players players, const Options& options) {
    Narrator narrator(room);
    room.startGame();
    if (!options.quiet) narrator.tellStart();
    for (auto next = std::chrono::steady_clock::now(); room.getMatchStatus() == LogicMatchConst::RoomStatus::start;) {
        for (auto& player : players) player.act();
        room.doStep();
        if (!options.quiet) narrator.follow();
        if (options.live) std::this_thread::sleep_until(next += frame_time);
    }
    narrator.tellEnd();
    const std::uint64_t state = stateOf(room);
    std::printf("state %016llx\n", static_cast<unsigned long long>(state));
    return state;
}

void playNew(const Options& options) {
    PrivateRandom random(options.seed);
    Random::seed(options.seed);  // where units land exactly
    std::vector<int> decks[2];
    for (int side = 0; side < 2; ++side) {
        const balance::Deck drawn = balance::randomDeck(random);
        decks[side] = options.decks[side].empty() ? std::vector(drawn.begin(), drawn.end()) : options.decks[side];
        checkDeck(decks[side]);
    }
    balance::HeadlessMatch match(options.seed, chooseMap(options), decks[0], decks[1], card_level);
    Players players;
    for (int side = 0; side < 2; ++side) players.emplace_back(*match.room, side, random.Next());
    const std::uint64_t state = play(*match.room, std::move(players), options);
    if (!options.save.empty()) save({match.room->getSyncWorker().getMatchLog(), state}, options.save);
}

void playAgain(const Options& options) {
    const Recording recording = load(options.replay);
    const balance::HeadlessMatch match(recording.log);
    if (play(*match.room, {}, options) != recording.state_hash)
        throw RecordingError("The battle went another way than when it was recorded.");
}

}  // namespace
}  // namespace tarnhold::battle

int main(int count, char** arguments) {
    using namespace tarnhold;
    setLogSink([](LogLevel level, std::string_view text) {
        if (level == LogLevel::error) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
    try {
        const battle::Options options = battle::parseOptions({arguments + 1, arguments + count});
        if (options.help) {
            std::printf("%s", battle::help_text);
            return 0;
        }
        balance::loadTables("data");
        options.replay.empty() ? battle::playNew(options) : battle::playAgain(options);
    } catch (const battle::UsageError& error) {
        std::fprintf(stderr, "%s ./run --help lists what there is.\n", error.what());
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
