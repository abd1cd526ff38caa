#include "balance/BotTrial.h"

#include <map>

#include "balance/Processes.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "core/base/Log.h"
#include "core/math/Random.h"
#include "core/time/FrameTime.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/ai/module/Choices.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"

namespace tarnhold::balance {
namespace {

constexpr int stall_seconds = 30;  // twice as long as a reserved tactic is waited for

// Notices graphs that stand still. To wait on purpose is no stall.
class StallWatch {
public:
    int longestSeconds() const { return _longest / FrameTime::per_second; }

    void look(const LogicAIModule& bot) {
        for (const auto& logic : bot.getAIManager().getLogics()) {
            auto& [node, since] = _places[logic.get()];
            const bool has_moved = node != logic->getCurrentNode();
            node = logic->getCurrentNode();
            if (has_moved || node->node_type == AINode::AINodeType::Start || logic->getDelayFrame() > bot.getFrame())
                since = bot.getFrame();
            _longest = std::max(_longest, bot.getFrame() - since);
        }
    }

private:
    std::map<const LogicAINodeLogic*, std::pair<Shared<AINode>, int>> _places;
    int _longest = 0;
};

}  // namespace

BotResult playAgainstBot(const Shared<bots::BotFiles>& files, const Bot& bot, int seed,
                         const std::function<void(const LogicMatchRoom&)>& watch) {
    constexpr int level = 9, league_maps[] = {10, 11, 500};
    PrivateRandom random(seed / 2);
    Random::seed(seed);
    const Deck decks[] = {randomDeck(random), randomDeck(random)};
    const Deck &own = decks[seed % 2], &its = decks[1 - seed % 2];
    const HeadlessMatch match(seed, league_maps[seed / 2 % std::size(league_maps)], {own.begin(), own.end()},
                              {its.begin(), its.end()}, level, withBot({}, files, bot));
    LogicMatchRoom& room = *match.room;
    const LogicMatchBrain& brain = room.getBrain(1);
    ScriptedPlayer player(room, 0, random.Next());
    StallWatch stalls;
    BotResult result;
    for (room.startGame(); room.getMatchStatus() == LogicMatchConst::RoomStatus::start;) {
        player.act();
        stepWithBots(room, [&] { stalls.look(*brain.getAIModule()); });
        result.mines = std::max(result.mines, static_cast<int>(brain.getMineActorList().size()));
        if (watch) watch(room);
    }
    result.winner = room.getWinnerTeamType();
    result.seconds = room.getFrame() / FrameTime::per_second;
    result.tier = brain.getTier();
    result.cards = brain.getCardDeck().getUnlockedCount();
    result.mana_spent = room.GetMatchLog_Summery(1)->mana_spent;
    result.longest_stall = stalls.longestSeconds();
    return result;
}

bool tryBots(const Shared<bots::BotFiles>& files, const std::vector<Bot>& bots, int matches, int first_seed) {
    struct Trial : BotResult {
        int errors = 0;
    };
    int errors = 0;
    setLogSink([&](LogLevel level, std::string_view text) {
        if (level != LogLevel::error) return;
        if (errors++ == 0) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
    bool flawless = true;
    std::printf("bot       difficulty  wins  seconds  tier  mines  cards  mana a second  errors  stalls\n");
    for (const Bot& bot : bots) {
        const auto trials = playInProcesses(matches, [&](int i) {
            errors = 0;
            return Trial{playAgainstBot(files, bot, first_seed + i), errors};
        });
        const auto mean = [&](auto value) {
            return ai::sumOf(trials, [&](const Trial& t) { return static_cast<double>(std::invoke(value, t)); }) /
                   matches;
        };
        const int logged = ai::sumOf(trials, [](const Trial& t) { return t.errors; });
        const int stalled = ai::sumOf(trials, [](const Trial& t) { return int{t.longest_stall > stall_seconds}; });
        std::printf("%-9s %10d  %3.0f%%  %7.0f  %4.1f  %5.1f  %5.1f  %13.1f  %6d  %6d\n", bot.profile.c_str(),
                    bot.difficulty, mean([](const Trial& t) { return t.winner < 0 ? 50 : 100 * t.winner; }),
                    mean(&Trial::seconds), mean(&Trial::tier), mean(&Trial::mines), mean(&Trial::cards),
                    mean(&Trial::mana_spent) / mean(&Trial::seconds), logged, stalled);
        flawless = flawless && logged == 0 && stalled == 0;
    }
    setLogSink({});
    return flawless;
}

}  // namespace tarnhold::balance
