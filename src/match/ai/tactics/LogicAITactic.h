#pragma once

#include "core/constants/Const.h"
#include "match/ai/commands/LogicAICommand.h"
#include "match/ai/module/Choices.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/ai/module/LogicPlayEventMaker_AI.h"
#include "match/ai/status/Lane.h"
#include "match/ai/status/LogicAIFieldStatus.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"

namespace tarnhold {

// One kind of decision: it judges the field, says how much it wants to act, and fills in a command.
class LogicAITactic {
public:
    using Card = Shared<LogicMatchCard>;
    using Cards = std::vector<Card>;
    using Command = Ptr<LogicAICommand>;
    using Param = LogicAICommand_Param;
    using ParamList = LogicAICommand_ParamList;
    using FieldCell = LogicAIFieldStatus_Cell;

    virtual ~LogicAITactic() = default;
    virtual int getType() const = 0;
    virtual void init(LogicAIModule& owner) { _owner = &owner; }

    // Without graphs, in every frame: sets the desirity.
    virtual void analyze() {}
    // For a graph. In a slot, false gives up and true waits until the desirity is high; on the reserve list, false
    // waits and true goes on to analyzeReserver, which gives up with false.
    virtual bool analyzeCustom() { return true; }
    virtual bool analyzeReserver() { return true; }
    // none when nothing can be issued now
    virtual Command makeCommand() { return nullptr; }
    virtual void reset() { _desirity = LogicAIConst::Desirity::none; }

    int getDesirity() const { return _desirity; }
    bool isHigh() const { return _desirity == LogicAIConst::Desirity::high; }
    bool isLow() const { return _desirity == LogicAIConst::Desirity::low; }
    int getCoolDownFrame() const { return _cool_down_frame; }
    void setCoolDownFrame(int frame) { _cool_down_frame = frame; }
    int getDifficulty() const { return _owner->getDifficulty(); }
    std::uint32_t getApplyMask() const { return _apply_mask; }
    void setApplyMask(std::uint32_t mask) { _apply_mask = mask; }

    // The graph that waits for it, if any.
    const Shared<LogicAINodeLogic>& getLogicOwner() const { return _logic_owner; }
    void setLogicOwner(Shared<LogicAINodeLogic> logic_owner) { _logic_owner = std::move(logic_owner); }
    void completeProcess() const;

protected:
    // High or none; answers the condition.
    bool want(bool condition);
    bool isCoolingDown() const { return frame() < _cool_down_frame; }
    void coolDown(float seconds) { _cool_down_frame = _owner->getTimer().futureFrameRound(seconds); }
    // Whether both field status and fog have been rebuilt since this last said so.
    bool hasNews();

    Command command(int type, const Param& param = {}) const;
    // none for an empty list
    Command squadCommand(ParamList list, int type = LogicAIConst::CommandType::spawn_unit_multi) const;

    int frame() const { return _owner->getFrame(); }
    int mana() const { return _owner->getMana().toInt(); }
    bool hasMana() const { return _owner->getMana() > IntFloat::zero; }
    int tier() const { return _owner->getTier(); }
    bool is3v3MapStyle() const { return _owner->getMatchRoom().is3v3MapStyle(); }
    LogicMatchCardDeck& deck() const { return _owner->getCardDeck(); }
    LogicMatchCardDeck& opponentDeck() const { return manager().getTopEnemyCardDeck(); }
    const Shared<LogicMatchCard_Hero>& hero() const { return deck().getHero(); }
    // in the deck, alive, and with at least that share of its hit points
    bool isHeroWaiting(float least_hp_ratio = 0) const;
    LogicAIManager& manager() const { return _owner->getAIManager(); }
    LogicAIFieldStatus& status() const { return _owner->getAIFieldStatus(); }
    const LogicActorList& ownActors() const { return _owner->getField().getActorList(_owner->getTeamType()); }
    const LogicActorList& opponents() const { return _owner->getField().getOpponentActorList(_owner->getTeamType()); }
    // the one nearest to the bot's end; none without any
    Ptr<LogicActor> getOpponentAdvancedBuilding() const;

    // Places.
    LogicDominationData& grid() const { return _owner->getOwner().getDominationData(); }
    LogicPlayEventMaker_AI& maker() const { return LogicPlayEventMaker_AI::of(_owner->getOwner()); }
    // in whole field units
    IntVector2 cornerOf(IntVector2 cell) const { return IntVector2(grid().MakeCellPos(cell)); }
    Float2 pointOf(IntVector2 cell) const { return static_cast<Float2>(grid().MakeCellPos(cell)); }
    // Of the column, from that row towards the bot's castle; -1 when the card may stand in none.
    int firstFreeRow(const LogicMatchCard& card, int column, int from_row) const;
    struct Landing {
        Vector2 asked, found;
    };
    // Where the hero could land near a position in that cell, or else in the cells behind it.
    std::optional<Landing> findLanding(const FieldCell& target_cell, Vector2 position) const;
    // Moves the position back until there is a landing near it.
    bool findBestSpawnPosition(const FieldCell& target_cell, IntVector2& pos) const;

    Ptr<LogicAIModule> _owner;
    int _desirity = LogicAIConst::Desirity::none;
    int _cool_down_frame = 0;
    bool _custom_mode = false;  // it has served a graph
    Shared<LogicAINodeLogic> _logic_owner;

private:
    int _last_ai_field_status_revision = -1;
    int _last_ai_fog_revision = -1;
    std::uint32_t _apply_mask = 0;
};

template <int Type, class Base = LogicAITactic>
class TacticOfType : public Base {
public:
    static constexpr int type = Type;
    int getType() const override { return type; }
};

namespace ai {

inline bool isOnOwnSide(IntVector2 cell) {
    return cell.y >= LogicAIConst::first_own_row;
}
// with those that are still unlocking
inline int unlockCount(const LogicMatchCardDeck& deck) {
    return deck.getUnlockedCount() + deck.getUnlockingCount();
}

}  // namespace ai
}  // namespace tarnhold
