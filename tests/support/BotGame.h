/*
 * Runs a headless match on the real tables, so that tests can watch a bot frame by frame. The
 * constructor diverts the log and loads the tables, start creates the match, and step advances it
 * together with its bots. A test has to call start first, because room() and all that goes through
 * it dereference match. Tables and log sink are global, so only one BotGame may live at a time.
 */
#pragma once

#include <optional>

#include "balance/BotMatch.h"
#include "bots/GraphSource.h"
#include "core/base/Log.h"
#include "core/math/Random.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/graph/JSONSerializer.h"
#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/ai/tactics/LogicAITactic.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/store/RefDataManager.h"
#include "support/BrainState.h"
#include "support/SourceFolder.h"

namespace tarnhold::support {

// The game's own tables and bots. Member 0 is a player who does nothing unasked, member 1 the bot.
class BotGame {
public:
    static constexpr int swarm = 100, tank = 101, archer = 102, flyer = 107, attack_spell = 400;
    static inline const std::vector<int> deck{1000, swarm, tank, archer, flyer, attack_spell, 204, 206, 214, 303, 304};

    BotGame() {
        // Set before the tables are loaded, so that errors from loading are collected too.
        setLogSink([this](LogLevel level, std::string_view text) {
            if (level == LogLevel::error) errors.emplace_back(text);
        });
        balance::loadTables(sourceFile("data"));
    }
    ~BotGame() {
        // Members are destroyed only after this body, so the match is ended by hand while its
        // tables are still installed. The sink is replaced because it captures this.
        match.reset();
        setLogSink({});
        RefDataManager::InstallRefDatas({});
    }

    void start(const balance::MatchMode& mode, int map = 10, const std::vector<int>& bots_deck = deck, int seed = 1) {
        // One seed goes to both the global generator and the match, so that a run can be repeated.
        // A second start replaces the earlier match.
        Random::seed(seed);
        match.emplace(seed, map, deck, bots_deck, 9, mode);
        room().startGame();
    }
    void start(const balance::Bot& who, int map = 10) { start(balance::withBot({}, files, who), map); }
    // A bot with the tuning values of training, and no graph yet.
    void startBlank(const std::vector<int>& bots_deck = deck) {
        start(balance::withBot({}, files, {"training"}), 10, bots_deck);
        bot().getAIManager().RemoveAllAIData();
        step(5);
    }
    // In the language of data/ai/graphs.
    LogicAINodeLogic& addGraph(const std::string& steps, int pause = 0) {
        // The graph just loaded is taken to be the last in the manager's list.
        bot().getAIManager().LoadAINode("test", graphText(steps, pause));
        return *bot().getAIManager().getLogics().back();
    }
    static std::string graphText(const std::string& steps, int pause = 0) {
        // steps is pasted in as JSON, not as a quoted string: "[]" with a pause of 3 becomes
        // {"pause": 3, "do": []}.
        const JsonObject source("{\"pause\": " + std::to_string(pause) + ", \"do\": " + steps + "}");
        return JSONSerializer::ToJsonStorageData(bots::compileGraph(source));
    }

    LogicMatchRoom& room() { return *match->room; }
    LogicMatchBrain& brain(int member) { return room().getBrain(member); }
    LogicAIModule& bot() { return *brain(1).getAIModule(); }
    bool isRunning() { return room().getMatchStatus() == LogicMatchConst::RoomStatus::start; }
    void step(int frames = 1) {
        // Ends early when the match does: step(100) makes only 40 frames if the match is over
        // after 40.
        for (; frames > 0 && isRunning(); --frames) balance::stepWithBots(room());
    }
    std::size_t graphsLeft() { return bot().getAIManager().getLogics().size(); }

    void setMana(int mana) { BrainState::mana(brain(1)) = IntFloat::fromInt(mana); }
    void unlock(int member, int card) {
        brain(member).UnlockCardNow(brain(member).getCardDeck().FindFirstEmptyDeck(), card);
    }
    Ptr<LogicActor> spawn(int member, int card, IntVector2 cell) {
        const auto made = makeShared<LogicMatchCard>(&brain(member).getCardDeck(), -1, card, 9);
        // A building's position is given in cells, that of other cards as a point on the field.
        // Cell 12, 20 thus goes through unchanged for a building, but is looked up in the grid for
        // a unit.
        return brain(member).SpawnCard(made, made->isBuilding()
                                                 ? Vector2::fromInts(cell.x, cell.y)
                                                 : room().getDominationData().GetCell(cell.x, cell.y)->field_pos);
    }
    LogicActorList botsUnits() { return ai::allThat(room().getField().getActorList(1), &LogicActor::isCharacter); }
    int botsCount(int card) { return room().getField().getActorCountByRefID(Const::TeamType{1}, card); }

    std::vector<std::string> errors;
    const Shared<bots::BotFiles> files = makeShared<bots::BotFiles>(sourceFile("data"));
    std::optional<balance::HeadlessMatch> match;
};

}  // namespace tarnhold::support
