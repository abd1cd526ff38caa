#pragma once

#include <array>
#include <deque>
#include <memory>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/constants/MatchConst.h"
#include "match/ai/module/LogicAIConst.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefAiCardPick.h"

namespace tarnhold {

class LogicAICommand;
class LogicAIFieldStatus;
class LogicAIFieldStatus_Cell;
class LogicAIFieldStatus_Defense;
class LogicAIFieldStatus_Offense;
class LogicAIManager;
class LogicAINodeLogic;
class LogicAITactic;
class LogicAITactic_BuildMine;

// The mind of one bot. In every frame its tactics judge the field and fill in commands, which issue the same play
// events as a person would. Behaviour graphs say which tactics are asked; without any, a fixed order of priority does.
// Nothing here changes the simulation or draws from its generators, so a replay needs no AI.
class LogicAIModule {
public:
    static constexpr int slot_count = 4;
    using Tactic = Shared<LogicAITactic>;
    using Command = Ptr<LogicAICommand>;

    // A tactic that joins the queue once a frame has passed.
    struct ReserveTactics {
        int process_frame = 0;
        Tactic tactic;
        Shared<LogicAINodeLogic> owner;
    };
    // Bits for the tactics that the module queues by itself.
    struct DefaultAITacticType {
        static constexpr std::uint32_t all = 0xffffffff, ai_tactic_hero_active_skill = 1;
    };

    LogicAIModule();
    virtual ~LogicAIModule();
    template <class Module = LogicAIModule>
    static Shared<Module> create(LogicMatchBrain& owner) {
        auto module = makeShared<Module>();
        module->init(owner);
        return module;
    }

    // The brain has neither deck nor maker yet.
    void init(LogicMatchBrain& owner);
    void startGame();
    void doStep();

    // Its parts.
    LogicAIManager& getAIManager() const { return *_ai_manager; }
    LogicAIFieldStatus& getAIFieldStatus() const { return *_ai_field_status; }
    // none for a co-op partner
    Ptr<LogicAIFieldStatus_Defense> getAIFieldStatusDefense() const { return _ai_field_status_defense.get(); }
    Ptr<LogicAIFieldStatus_Offense> getAIFieldStatusOffense() const { return _ai_field_status_offense.get(); }
    // There is one command of each type: a new request replaces the parameters of the last.
    LogicAICommand& getCommand(int type) const { return *_command_map.at(type); }
    const Tactic& getTactic(int type) const { return _tactic_map.at(type); }
    template <class T>
    T& getTactic() const {
        return static_cast<T&>(*getTactic(T::type));
    }
    LogicAITactic_BuildMine& getTacticBuildMine() const;

    // What graphs hand over. The standing tactic of a class serves one graph at a time; the next gets a fresh one.
    template <class T>
    Shared<T> takeTactic() {
        const Tactic& standing = getTactic(T::type);
        if (!isPending(standing)) return std::static_pointer_cast<T>(standing);
        auto fresh = makeShared<T>();
        fresh->init(*this);
        return fresh;
    }
    std::deque<Tactic>& getAIQueue() { return _ai_queue; }
    std::vector<Tactic>& getAIDelayTactics() { return _ai_delay_tactics; }
    std::vector<ReserveTactics>& getReserveTactics() { return _reserve_tactics; }
    const std::vector<Tactic>& getAIReserveTactic() const { return _ai_tatic_reserve; }
    void addReserveTactic(Tactic tactic) { _ai_tatic_reserve.push_back(std::move(tactic)); }
    const std::array<Command, slot_count>& getCurArrAICommand() const { return _cur_arr_ai_command; }
    bool IsAITacticRunning() const;
    bool IsFull_AICommand() const;

    int getAIState() const { return _ai_state; }
    void setAIState(int state) { _ai_state = state; }
    int getDifficulty() const { return getMatchStartMember()->bot_difficulty; }
    const Shared<BattleAIConfig>& getBattleAIConfig() const { return _battle_ai_config; }
    // Whether a configuration, the server's or the package's, sets the budgets.
    bool isTuned() const;
    virtual Ptr<const RefBotBuildOrder> getCurrentBuildOrder() const;
    void moveToNextBuildOrder();

    // Estimates.
    static Ptr<LogicAIFieldStatus_Cell> TopDangerField(const std::vector<LogicAIFieldStatus_Cell*>& cells);
    Ptr<LogicAIFieldStatus_Cell> getTopDangerousCell() const;
    // The most mana that whole units of one card could use.
    int calcPower_From_Build() const;

    // The member, and where it plays.
    LogicMatchBrain& getOwner() const { return *_owner; }
    // the first of the other team
    Ptr<LogicMatchBrain> getUserBrain() const;
    LogicMatchRoom& getMatchRoom() const { return _owner->getMatchRoom(); }
    LogicField& getField() const { return _owner->getField(); }
    const LogicTimer& getTimer() const { return _owner->getTimer(); }
    int getFrame() const { return _owner->getFrame(); }
    Const::MatchType getMatchType() const { return _owner->getMatchType(); }
    Const::TeamType getTeamType() const { return _owner->getTeamType(); }
    Const::TeamType getOpponentTeamType() const { return _owner->getOpponentTeamType(); }
    int getRoleType() const { return _owner->getRoleType(); }
    int getMemberID() const { return _owner->getMemberID(); }
    const Shared<MatchStartMember>& getMatchStartMember() const { return _owner->getMatchStartMember(); }
    const Shared<BattleUserData>& getUserData() const { return _owner->getUserData(); }
    LogicPlayEventMaker& getPlayEventMaker() const { return _owner->getPlayEventMaker(); }
    Ptr<LogicMatchAbilityManager> getPlayerAbility() const { return _owner->getPlayerAbility(); }
    LogicMatchCardDeck& getCardDeck() const { return _owner->getCardDeck(); }
    const std::vector<Shared<BattleCardItem>>& getDeckList() const { return _owner->getDeckList(); }
    Shared<LogicMatchCard_Hero> getHeroCard() const { return _owner->getHeroCard(); }
    Ptr<LogicHero> getHeroActor() const { return _owner->getHeroActor(); }
    Ptr<LogicTownHall> getTownHallActor() const { return _owner->getTownHallActor(); }
    const std::vector<Ptr<LogicMine>>& getMineActorList() const { return _owner->getMineActorList(); }
    int getMineCount() const { return _owner->getMineCount(); }
    int getBuilderRemain() const { return _owner->getBuilderRemain(); }
    int getTier() const { return _owner->getTier(); }
    IntFloat getMana() const { return _owner->getMana(); }
    bool canConsumeMana(int mana) const { return _owner->canConsumeMana(mana); }
    template <class Card>
    int getTrainingCost(const Card& card) const {
        return _owner->getTrainingCost(card);
    }
    LogicMatchBrain::ArmyCost CalcReturnCost() const { return _owner->CalcReturnCost(); }
    bool checkUpgradeTownHall_UnlockCondition() const { return _owner->checkUpgradeTownHall_UnlockCondition(); }

protected:
    // Steps of init.
    virtual void createFieldStatus();
    virtual void createAIManager();
    virtual void setupCommands();
    virtual void setupTactics();
    template <class... T>
    void addCommand() {
        (_command_map.add(T::type, makeShared<T>()), ...);
    }
    template <class... T>
    void addTactic() {
        (_tactic_map.add(T::type, makeShared<T>()), ...);
    }

    virtual void gatherInformation();
    virtual void DecideCommand();

    Shared<LogicAIManager> _ai_manager;
    Shared<LogicAIFieldStatus> _ai_field_status;

private:
    void initBuildOrder();
    void processAI();
    bool isPending(const Tactic& tactic) const;

    // With graphs.
    void followGraphs();
    void processDecide_AIData();
    bool runTacticSlot(int slot);
    void ProcessAIReserveTactic();
    void queueHeroSkill();

    // Without.
    void analyzeTactic();
    Command commandOf(int tactic_type, int desirity);
    Command mineCommand(int desirity);

    void ProcessAICommand();
    void ProcessReserveAICommand();

    Ptr<LogicMatchBrain> _owner;
    Shared<BattleAIConfig> _battle_ai_config;
    int _ai_state = LogicAIConst::AIState::FirstBuild;
    Shared<LogicAIFieldStatus_Defense> _ai_field_status_defense;
    Shared<LogicAIFieldStatus_Offense> _ai_field_status_offense;
    std::vector<RefBotBuildOrder> _ref_bot_build_order;
    int _current_build_order = -1;

    OrderedMap<int, Shared<LogicAICommand>> _command_map;
    OrderedMap<int, Tactic> _tactic_map;
    std::deque<Tactic> _ai_queue;  // waiting for a slot
    std::array<Tactic, slot_count> _cur_arr_ai_tactic;
    std::array<Command, slot_count> _cur_arr_ai_command;
    std::vector<ReserveTactics> _reserve_tactics;
    std::vector<Tactic> _ai_delay_tactics;
    std::uint32_t _apply_mask = 0;

    // Building and unlocking wait beside the slots, for a time.
    std::vector<Tactic> _ai_tatic_reserve;
    std::vector<Command> _reserve_ai_command;
    int _delete_reserve_frame = -1;  // frames until the oldest is given up; -1: not running
    int _delete_reserve_command_frame = -1;
};

}  // namespace tarnhold
