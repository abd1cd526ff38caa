#include "balance/BotTrial.h"

#include <map>

#include "balance/Account.h"
#include "balance/Names.h"
#include "balance/Plans.h"
#include "balance/Processes.h"
#include "balance/RandomDeck.h"
#include "balance/ScriptedPlayer.h"
#include "bots/Levels.h"
#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "core/time/FrameTime.h"
#include "match/actors/core/LogicActor.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/ai/module/Choices.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/status/Lane.h"
#include "match/field/LogicField.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::balance {
namespace {

constexpr int stall_seconds = 30;  // twice as long as a reserved tactic is waited for

// Notices graphs that stand still. To wait on purpose is no stall.
class StallWatch {
public:
    int longestSeconds() const { return _longest / FrameTime::per_second; }

    // Has to be called after each walk of the graphs: a node that is left and entered again
    // between two calls would look like one long stay.
    void look(const LogicAIModule& bot) {
        for (const auto& logic : bot.getAIManager().getLogics()) {
            auto& [node, since] = _places[logic.get()];
            // Compared before the node is overwritten on the next line, or no move would ever be
            // seen.
            const bool has_moved = node != logic->getCurrentNode();
            node = logic->getCurrentNode();
            // The time starts afresh after a move, at a start node and while a delay is still
            // running.
            if (has_moved || node->node_type == AINode::AINodeType::Start || logic->getDelayFrame() > bot.getFrame())
                since = bot.getFrame();
            _longest = std::max(_longest, bot.getFrame() - since);
        }
    }

private:
    // Holding the node itself keeps it alive, so a new node can't appear at the same address and
    // pass for the old one.
    std::map<const LogicAINodeLogic*, std::pair<Shared<AINode>, int>> _places;
    int _longest = 0;
};

// To a player it looks asleep: an army stands in its half, or somebody attacks a building, it sees them and could send a
// squad, but has done nothing for some seconds.
bool isIdle(const LogicMatchRoom& room) {
    constexpr int squad_mana = 60, army = 3, patience = 3 * FrameTime::per_second;
    constexpr IntFloat squad_population = IntFloat::fromInt(4);
    const LogicMatchBrain& bot = room.getBrain(1);
    const LogicMatchCardDeck& deck = bot.getCardDeck();
    // The bot is excused if it lacks the mana or the room for a squad, or if any of its actors
    // spawned within the last three seconds.
    if (!bot.canConsumeMana(squad_mana) || deck.getPopulationMax() - deck.getPopulation() < squad_population ||
        std::ranges::any_of(room.getField().getActorList(1), [&](const LogicActor* actor) {
            return actor->getSpawnFrame() > room.getFrame() - patience;
        }))
        return false;
    int intruders = 0;
    for (const LogicActor* actor : room.getField().getActorList(0)) {
        // Only characters and heroes that can be picked and that the bot's team sees are counted.
        if (!(actor->isCharacter() || actor->isHero()) || !actor->canPick() || !actor->isFogRevealed(bot.getTeamType()))
            continue;
        if (ai::attacksBuilding(*actor)) return true;
        // The bot's half is the one with the higher rows, and the comparison adds 1 for each actor
        // in it.
        intruders += ai::cellOf(*actor).y >= Const::GridCountY / 2;
    }
    return intruders >= army;
}

// Most players raise what the plans play.
bool isPopular(int card) {
    return std::ranges::any_of(
        plans(), [card](const Plan& plan) { return std::ranges::count(plan.unlocks, card, &Plan::Unlock::card) > 0; });
}

// A player of that day with this deck, and the bot that the game deals them.
std::vector<Shared<MatchStartMember>> membersOf(const bots::BotFiles& files, const Rival& rival,
                                                const std::vector<int>& deck, PrivateRandom& random) {
    bots::Profile profile;
    if (rival.bot.profile != Bot::built_in) profile = files.profile(rival.bot.profile);
    const Account& account = Account::of(rival.day);
    const auto playersLevel = [&](int card) {
        // Cards in the deck count as favourites even if no plan plays them.
        return account.levelOf(card, std::ranges::count(deck, card) > 0 || isPopular(card));
    };
    std::vector<int> players;
    // The levels of all cards that have a tier, as this player would own them, are the measure for
    // the bot's levels.
    for (const auto& [id, card] : allRows<RefActor>())
        if (card->tier > 0) players.push_back(playersLevel(id));
    const bots::Levels levels(players, profile.levels_ahead);
    const auto botsLevel = [&](int card) {
        const int rarity = RefActor::GetActor(card)->rarity;
        // A hero has the level of the castle on both sides, so the profile's lead applies only to
        // other cards.
        return rarity == GameConst::RefActor::Rarity::hero
                   ? account.castle_level
                   : levels.of(card, RefActorLevelConfig::getStartLevel(rarity), RefActorLevelConfig::Card_Max_Level);
    };
    return {memberWith(0, 0, deck, account.castle_level, playersLevel),
            memberWith(1, 1, botsDeck(random, profile.cardsIn(rival.league)), account.castle_level, botsLevel)};
}

}  // namespace

BotResult playAgainstBot(const Shared<bots::BotFiles>& files, const Rival& rival, const Plan* plan, int seed,
                         const Watch& watch) {
    const int league = rival.league;
    // The deck, a plan's hero, the bot's deck and the player's seed all draw from this one
    // generator. Changing the order of the draws would turn the same seed into a different match.
    // The shared generator is seeded as well, for whatever draws from it.
    PrivateRandom random(seed);
    Random::seed(seed);
    const Deck drawn = randomDeck(random, league);
    const std::vector<int> deck =
        plan ? plan->deck(randomHero(random, league)) : std::vector(drawn.begin(), drawn.end());
    // Consecutive seeds go through the league's maps in turn: with 4 maps, seed 6 plays the one at
    // index 2.
    const auto& maps = RefDataManager::GetRefData<RefLeague>(league)->map_list;
    const HeadlessMatch match(seed, maps[seed % maps.size()]->map_id, membersOf(*files, rival, deck, random),
                              withBot({}, files, rival.bot));
    LogicMatchRoom& room = *match.room;
    const LogicMatchBrain& brain = room.getBrain(1);
    const int seed_of_player = random.Next();
    const auto player =
        plan ? plan->player(room, 0, seed_of_player) : std::make_unique<ScriptedPlayer>(room, 0, seed_of_player);
    StallWatch stalls;
    BotResult result;
    for (room.startGame(); room.getMatchStatus() == LogicMatchConst::RoomStatus::start;) {
        player->act();
        // Looks after each of the rendered frames, not just once per logic step, so short moves of
        // a graph are noticed.
        stepWithBots(room, [&] { stalls.look(*brain.getAIModule()); });
        result.mines = std::max(result.mines, static_cast<int>(brain.getMineActorList().size()));
        // Sampled once per second of logic frames, so the sum reads as seconds spent idle.
        if (room.getFrame() % FrameTime::per_second == 0) result.idle += isIdle(room);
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

bool tryBots(const Shared<bots::BotFiles>& files, int matches, int first_seed, const std::vector<std::string>& names,
             const Watch& watch) {
    // Carries the opponent and the error count along with the result, so the summary below can
    // work from the returned trials alone.
    struct Trial : BotResult {
        int opponent = 0;
        int errors = 0;
    };
    // Each entry gives the bot's profile, with a difficulty if it isn't the usual one, then the
    // league and the day if it isn't the default.
    const auto rivals = namedOnes(std::vector<Rival>{{{"novice"}, 1},
                                                     {{"regular"}, 3, 5},
                                                     {{"regular"}, 5, 10},
                                                     {{"veteran"}, 6, 20},
                                                     {{"veteran"}, 9, 40},
                                                     {{"training", 0}, 1},
                                                     {{"training", 1}, 1},
                                                     {{"training", 2}, 1},
                                                     {{Bot::built_in}, 9, 40}},
                                  names, [](const Rival& rival) { return rival.bot.profile; });
    // No plan means the scripted player with a random deck. The same names pick both the rivals
    // above and these opponents.
    std::vector<std::pair<std::string, const Plan*>> opponents{{"scripted", nullptr}};
    for (const Plan& plan : plans()) opponents.push_back({plan.name, &plan});
    opponents = namedOnes(opponents, names, [](const auto& opponent) { return opponent.first; });

    int errors = 0;
    // Prints only the first error of a match and counts the others, as the counter returns to 0
    // before each one. The text comes with a length and needn't end in a zero, hence the precision
    // in the format.
    setLogSink([&](LogLevel level, std::string_view text) {
        if (level != LogLevel::error) return;
        if (errors++ == 0) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
    bool flawless = true;
    std::printf("bot       income  league  day");
    for (const auto& [name, plan] : opponents) std::printf("  %11s", name.c_str());
    std::printf("  seconds  tier  mines  cards  mana a second  idle  errors  stalls\n");
    for (const Rival& rival : rivals) {
        const int count = static_cast<int>(opponents.size());
        const auto trials = playInProcesses(matches * count, [&](int i) {
            errors = 0;
            // With 4 opponents, match 6 meets opponent 2 with the second seed, so all opponents
            // face the same seeds. Values in braces are evaluated from left to right, which is why
            // errors is read only after the match has been played.
            return Trial{playAgainstBot(files, rival, opponents[i % count].second, first_seed + i / count, watch),
                         i % count, errors};
        });
        const auto mean = [&](auto value) {
            return ai::sumOf(trials, [&](const Trial& t) { return static_cast<double>(std::invoke(value, t)); }) /
                   std::ssize(trials);
        };
        const int logged = ai::sumOf(trials, [](const Trial& t) { return t.errors; });
        // Counts matches, not stalls: one whose longest stall is exactly 30 seconds still passes.
        const int stalled = ai::sumOf(trials, [](const Trial& t) { return int{t.longest_stall > stall_seconds}; });
        std::printf("%-9s %6d  %6d  %3d", rival.bot.profile.c_str(), rival.bot.difficulty, rival.league, rival.day);
        // The mean runs over the trials of all opponents, with the others adding 0, so it is
        // multiplied by their number. With 4 opponents and 10 matches each, 6 wins give 600 / 40 *
        // 4 = 60%.
        for (int opponent = 0; opponent < count; ++opponent)
            std::printf("  %10.0f%%", count * mean([&](const Trial& t) {
                                          // A winner below 0 counts as half a win; team 1 is the
                                          // bot, so its win gives 100 and the player's gives 0.
                                          return t.opponent != opponent ? 0 : t.winner < 0 ? 50 : 100 * t.winner;
                                      }));
        // Mana a second divides the two means, so long matches weigh more than they would in a
        // mean of ratios.
        std::printf("  %7.0f  %4.1f  %5.1f  %5.1f  %13.1f  %4.1f  %6d  %6d\n", mean(&Trial::seconds),
                    mean(&Trial::tier), mean(&Trial::mines), mean(&Trial::cards),
                    mean(&Trial::mana_spent) / mean(&Trial::seconds), mean(&Trial::idle), logged, stalled);
        std::fflush(stdout);
        flawless = flawless && logged == 0 && stalled == 0;
    }
    // The sink refers to the local counter and must be gone before this function returns.
    setLogSink({});
    return flawless;
}

}  // namespace tarnhold::balance
