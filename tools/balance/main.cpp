/*
 * Plays headless matches and prints how they came out, with an exit code for the caller. main
 * loads the tables, takes the second argument as the kind of run and hands the arguments to one of
 * four functions, which read their numbers by place. In the matches set up here, the seed settles
 * the decks or the hero, the battlefield, the global random source and both players, who act
 * before each step of the room until its status is no longer start. Where playInProcesses runs the
 * matches, their results come back as plain values and are summed up by the function that asked
 * for them.
 */
#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <numeric>

#include "balance/BotTrial.h"
#include "balance/Names.h"
#include "balance/Plans.h"
#include "balance/Processes.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "battle/Trial.h"
#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "core/time/FrameTime.h"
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
//
// balance DATA rules [BATTLES [FIRST_NUMBER]]: battles of every mode, in which nothing may go wrong.
//
// balance DATA bots [MATCHES [FIRST_SEED [NAME...]]]: bots play against the scripted player and each plan, or only
// those of these names.
//
// balance DATA plans [MATCHES [FIRST_SEED [NAME...]]]: plans that grow, and other soldiers, play against the plan that
// stays at the first tier.

namespace tarnhold::balance {
namespace {

constexpr int card_level = 9;
constexpr int maps[] = {10, 11};

// Plain bytes: it comes through a pipe.
struct Result {
    // Both arrays go by the same place: played[i] belongs to deck[i]. A string, vector or pointer
    // added here would not survive the pipe.
    struct Side {
        Deck deck{};
        Deck played{};  // how often
        float keep = 0;
        float mana = 0;
        int tier = 0;
    };
    // A value below 0 is a draw, which show counts as half a win for each side.
    int winner = -1;
    int seconds = 0;
    std::array<Side, 2> sides;
};

// What a person would see of both sides at this moment.
void tell(const LogicMatchRoom& room) {
    std::printf("%4d s", room.getFrame() / FrameTime::per_second);
    for (int i = 0; i < 2; ++i) {
        const LogicMatchBrain& brain = room.getBrain(i);
        const auto& deck = brain.getCardDeck();
        std::printf("  | tier %d  cards %d  mines %d  population %2d of %2d  mana %3d  keep %3.0f%%", brain.getTier(),
                    deck.getUnlockedCount(), brain.getMineCount() + brain.getEnchancedMineCount(),
                    deck.getPopulation().toInt(), deck.getPopulationMax().toInt(), brain.getMana().toInt(),
                    100 * brain.getTownHallActor()->getHpRatio().toFloat());
    }
    std::printf("\n");
    std::fflush(stdout);  // it may be a process that ends without
}

Result play(int seed, bool aloud) {
    // The order of the draws belongs to the meaning of a seed: the deck of side 0, that of side 1,
    // then the seeds of both players. Another draw in between changes what each seed replays. The
    // global source is seeded anew as well, so earlier matches in the same process have no
    // influence on it.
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
    result.seconds = room.getFrame() / FrameTime::per_second;
    for (int i = 0; i < 2; ++i) {
        Result::Side& side = result.sides[i];
        const auto summary = room.GetMatchLog_Summery(i);
        side.keep = room.getBrain(i).getTownHallActor()->getHpRatio().toFloat();
        side.mana = summary->mana_spent;
        side.tier = room.getBrain(i).getTier();
        // The log counts units and buildings apart; the sum of both gives one figure for a card of
        // either kind.
        for (std::size_t card = 0; card < side.deck.size(); ++card)
            side.played[card] =
                summary->unit_build_count.get(side.deck[card]) + summary->building_construct_count.get(side.deck[card]);
    }
    return result;
}

// Needs at least one result, since the averages and the places in the sorted list depend on the
// count. The list is taken by value because it is sorted here.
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
            // Halving makes this a mean per side: sides that spent 300 and 500 add 400 for their
            // match.
            mana += side.mana / 2;
            ++tiers[side.tier];
            for (std::size_t card = 0; card < side.deck.size(); ++card) {
                // This counts sides rather than matches: a card in both decks of a decided match
                // gets 2 matches and 1 win, which pulls it toward 50%.
                Share& share = shares[side.deck[card]];
                ++share.matches;
                share.wins += result.winner < 0 ? 0.5 : result.winner == i;
                share.played += side.played[card];
            }
        }
    }
    std::sort(results.begin(), results.end(), [](const Result& a, const Result& b) { return a.seconds < b.seconds; });
    const double count = static_cast<double>(results.size());
    // Works only on the sorted list. The place is rounded down: with 200 matches, 0.25 * 199 =
    // 49.75 reads place 49, and a share of 1 reads the last, 199.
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

// Its argument at that place.
int numberAt(const std::vector<std::string>& arguments, std::size_t place, int otherwise) {
    return place < arguments.size() ? std::atoi(arguments[place].c_str()) : otherwise;
}

// Names begin at place 4, after the data folder, the kind of run, the number of matches and the
// first seed, so they can be given only along with both numbers. With fewer arguments the minimum
// stops at the end and the list is empty.
std::vector<std::string> namesFrom(const std::vector<std::string>& arguments) {
    return {arguments.begin() + std::min<std::ptrdiff_t>(4, std::ssize(arguments)), arguments.end()};
}

int weighCards(const std::vector<std::string>& arguments) {
    // The numbers stand one place earlier than in the other runs, as no word for the kind comes
    // before them. Seeds count up from the first: 200 matches from seed 1 use 1 to 200.
    const int matches = numberAt(arguments, 1, 200), seed = numberAt(arguments, 2, 1);
    show(matches == 1 ? std::vector{play(seed, true)}
                      : playInProcesses(matches, [&](int i) { return play(seed + i, false); }));
    return 0;
}

int weighBots(const std::vector<std::string>& arguments) {
    const auto files = makeShared<bots::BotFiles>(arguments[0]);
    const int matches = numberAt(arguments, 2, 50), seed = numberAt(arguments, 3, 1);
    const auto tellSometimes = [](const LogicMatchRoom& room) {
        if (room.getFrame() % 150 == 0) tell(room);
    };
    return tryBots(files, matches, seed, namesFrom(arguments), matches == 1 ? tellSometimes : Watch()) ? 0 : 1;
}

// Whether the first side wins, or half a win. Both have the same hero.
double playPlans(const Plan& first, const Plan& second, int seed) {
    constexpr int level = 7;
    PrivateRandom random(seed);
    Random::seed(seed);
    const int hero = randomHero(random, top_league);
    HeadlessMatch match(seed, maps[seed % std::size(maps)], first.deck(hero), second.deck(hero), level);
    const auto blue = first.player(*match.room, 0, random.Next()), red = second.player(*match.room, 1, random.Next());
    for (match.room->startGame(); match.room->getMatchStatus() == LogicMatchConst::RoomStatus::start;) {
        blue->act();
        red->act();
        match.room->doStep();
    }
    const int winner = match.room->getWinnerTeamType();
    return winner < 0 ? 0.5 : winner == 0;
}

int weighPlans(const std::vector<std::string>& arguments) {
    const int matches = numberAt(arguments, 2, 100), seed = numberAt(arguments, 3, 1);
    const Plan& mass = *std::ranges::find(plans(), "mass", &Plan::name);
    std::printf(" wins against \"mass\"\n");
    for (const Plan& rival : namedOnes(rivalsOfMass(), namesFrom(arguments), &Plan::name)) {
        const auto wins = playInProcesses(matches, [&](int i) {
            // Each pair of matches shares a seed with the sides exchanged, so an advantage of one
            // side cancels out: i = 0 and i = 1 both use the first seed, and 100 matches need 50
            // seeds. When "mass" goes first, 1 minus its result is the rival's share, and a draw
            // stays 0.5.
            return i % 2 == 0 ? playPlans(rival, mass, seed + i / 2) : 1 - playPlans(mass, rival, seed + i / 2);
        });
        std::printf("%4.0f%%  %s\n", 100 * std::accumulate(wins.begin(), wins.end(), 0.0) / matches,
                    rival.name.c_str());
        std::fflush(stdout);
    }
    return 0;
}

int tryRules(const std::vector<std::string>& arguments) {
    const int battles = numberAt(arguments, 2, 200), first = numberAt(arguments, 3, 1);
    const auto counts = playInProcesses(battles, [&](int i) {
        // The faults are printed where the battle runs, and only their number goes back to be
        // counted. Each line names the battle, and that number given as FIRST_NUMBER with one
        // battle runs it again.
        const std::vector<std::string> faults = battle::tryBattle(first + i, arguments[0]);
        for (const std::string& fault : faults) std::printf("battle %d, %s\n", first + i, fault.c_str());
        std::fflush(stdout);
        return static_cast<int>(faults.size());
    });
    const auto flawed = std::ranges::count_if(counts, [](int count) { return count > 0; });
    std::printf("%d battles, %d of them with faults\n", battles, static_cast<int>(flawed));
    return flawed == 0 ? 0 : 1;
}

}  // namespace
}  // namespace tarnhold::balance

int main(int count, char** arguments) {
    using namespace tarnhold;
    if (count < 2) {
        std::fprintf(stderr,
                     "usage: balance DATA_FOLDER [MATCHES [FIRST_SEED]]\n"
                     "       balance DATA_FOLDER rules [BATTLES [FIRST_NUMBER]]\n"
                     "       balance DATA_FOLDER bots [MATCHES [FIRST_SEED [NAME...]]]\n"
                     "       balance DATA_FOLDER plans [MATCHES [FIRST_SEED [NAME...]]]\n");
        return 2;
    }
    // Errors go to standard error and stay out of the tables on standard output; other levels are
    // dropped. The sink is set before the tables load, so errors logged there are shown too.
    setLogSink([](LogLevel level, std::string_view text) {
        if (level == LogLevel::error) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
    try {
        balance::loadTables(arguments[1]);
        const std::vector<std::string> words(arguments + 1, arguments + count);
        const std::string what = count > 2 ? words[1] : "";
        // Whatever is none of the three words falls to weighCards, which reads it as a number: for
        // "balance DATA 50 7" this is "50", and 50 matches are played from seed 7. The exit code
        // is 1 for a failed run or an exception, 2 for missing arguments.
        return what == "bots"    ? balance::weighBots(words)
               : what == "plans" ? balance::weighPlans(words)
               : what == "rules" ? balance::tryRules(words)
                                 : balance::weighCards(words);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
