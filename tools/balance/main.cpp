#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>

#include "balance/HeadlessMatch.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/store/RefDataManager.h"

// balance DATA [MATCHES [FIRST_SEED]]: scripted players with random decks play matches on the tables of DATA. Shows
// how long they last, and how often each hero and card wins; a single match is told as it goes.

namespace tarnhold::balance {
namespace {

constexpr int card_level = 9;
constexpr int maps[] = {10, 11};
constexpr int processes = 4;

// Plain bytes: it comes through a pipe.
struct Result {
    struct Side {
        Deck deck{};
        Deck played{};  // how often
        float keep = 0;
        float mana = 0;
        int tier = 0;
    };
    int winner = -1;
    int seconds = 0;
    std::array<Side, 2> sides;
};

// What a person would see of both sides at this moment.
void tell(const LogicMatchRoom& room) {
    std::printf("%4d s", room.getFrame() / 10);
    for (int i = 0; i < 2; ++i) {
        const LogicMatchBrain& brain = room.getBrain(i);
        const auto& deck = brain.getCardDeck();
        std::printf("  | tier %d  cards %d  mines %d  population %2d of %2d  mana %3d  keep %3.0f%%", brain.getTier(),
                    deck.getUnlockedCount(), brain.getMineCount() + brain.getEnchancedMineCount(),
                    deck.getPopulation().toInt(), deck.getPopulationMax().toInt(), brain.getMana().toInt(),
                    100 * brain.getTownHallActor()->getHpRatio().toFloat());
    }
    std::printf("\n");
}

Result play(int seed, bool aloud) {
    PrivateRandom random(seed);
    Random::seed(seed);  // where units land exactly
    Result result;
    for (auto& side : result.sides) side.deck = randomDeck(random);
    HeadlessMatch match(seed, maps[seed % std::size(maps)], {result.sides[0].deck.begin(), result.sides[0].deck.end()},
                        {result.sides[1].deck.begin(), result.sides[1].deck.end()}, card_level);
    LogicMatchRoom& room = *match.room;
    ScriptedPlayer players[] = {{room, 0, random.Next()}, {room, 1, random.Next()}};
    room.startGame();
    while (room.getMatchStatus() == LogicMatchConst::RoomStatus::start) {
        for (ScriptedPlayer& player : players) player.act();
        room.doStep();
        if (aloud && room.getFrame() % 150 == 0) tell(room);
    }
    result.winner = room.getWinnerTeamType();
    result.seconds = room.getFrame() / 10;
    for (int i = 0; i < 2; ++i) {
        Result::Side& side = result.sides[i];
        const auto summary = room.GetMatchLog_Summery(i);
        side.keep = room.getBrain(i).getTownHallActor()->getHpRatio().toFloat();
        side.mana = summary->mana_spent;
        side.tier = room.getBrain(i).getTier();
        for (std::size_t card = 0; card < side.deck.size(); ++card)
            side.played[card] =
                summary->unit_build_count.get(side.deck[card]) + summary->building_construct_count.get(side.deck[card]);
    }
    return result;
}

// A match room belongs to the thread that set the geometry up, so the matches are shared out to processes.
std::vector<Result> playAll(int matches, int first_seed) {
    int pipe_ends[2];
    if (pipe(pipe_ends) != 0) throw Error("no pipe");
    std::fflush(stdout);
    for (int process = 0; process < processes; ++process) {
        if (fork() != 0) continue;
        for (int i = process; i < matches; i += processes) {
            const Result result = play(first_seed + i, false);
            if (write(pipe_ends[1], &result, sizeof result) != sizeof result) _exit(1);
        }
        _exit(0);
    }
    close(pipe_ends[1]);
    std::vector<Result> results;
    for (Result result; read(pipe_ends[0], &result, sizeof result) == sizeof result;) results.push_back(result);
    close(pipe_ends[0]);
    while (wait(nullptr) > 0) {
    }
    return results;
}

void show(std::vector<Result> results) {
    struct Share {
        int matches = 0;
        double wins = 0;
        int played = 0;
    };
    std::map<int, Share> shares;
    int draws = 0, sudden = 0, first = 0, tiers[4] = {};
    double mana = 0;
    for (const Result& result : results) {
        draws += result.winner < 0;
        first += result.winner == 0;
        sudden += result.seconds > RefMatchConfig::GetValue("match_time");
        for (int i = 0; i < 2; ++i) {
            const Result::Side& side = result.sides[i];
            mana += side.mana / 2;
            ++tiers[side.tier];
            for (std::size_t card = 0; card < side.deck.size(); ++card) {
                Share& share = shares[side.deck[card]];
                ++share.matches;
                share.wins += result.winner < 0 ? 0.5 : result.winner == i;
                share.played += side.played[card];
            }
        }
    }
    std::sort(results.begin(), results.end(), [](const Result& a, const Result& b) { return a.seconds < b.seconds; });
    const double count = static_cast<double>(results.size());
    const auto length = [&](double share) { return results[static_cast<std::size_t>(share * (count - 1))].seconds; };
    std::printf("%zu matches of %d to %d seconds, half of them %d to %d, the middle one %d\n", results.size(),
                length(0), length(1), length(0.25), length(0.75), length(0.5));
    std::printf("%.0f%% in sudden death, %.0f%% draws, %.0f%% won by the first side; mana %.0f; last tiers %d %d %d\n",
                100 * sudden / count, 100 * draws / count, 100 * first / count, mana / count, tiers[1], tiers[2],
                tiers[3]);

    std::vector<std::pair<double, int>> order;
    for (const auto& [id, share] : shares) order.push_back({share.wins / share.matches, id});
    std::sort(order.rbegin(), order.rend());
    std::printf("\n wins  matches  plays  card\n");
    for (const auto& [wins, id] : order) {
        const auto row = RefActor::GetActor(id);
        std::printf("%4.0f%%  %7d  %5.1f  %s%d %s\n", 100 * wins, shares[id].matches,
                    1.0 * shares[id].played / shares[id].matches, row->tier == 0 ? "hero " : "", id, row->name.c_str());
    }
}

}  // namespace
}  // namespace tarnhold::balance

int main(int count, char** arguments) {
    using namespace tarnhold;
    if (count < 2) {
        std::fprintf(stderr, "usage: balance DATA_FOLDER [MATCHES [FIRST_SEED]]\n");
        return 2;
    }
    setLogSink([](LogLevel level, std::string_view text) {
        if (level == LogLevel::error) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
    try {
        balance::loadTables(arguments[1]);
        const int matches = count > 2 ? std::atoi(arguments[2]) : 200, seed = count > 3 ? std::atoi(arguments[3]) : 1;
        balance::show(matches == 1 ? std::vector{balance::play(seed, true)} : balance::playAll(matches, seed));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
