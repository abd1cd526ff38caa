#pragma once

#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

// One card of one player during a match: what it spawns, at which level and cost, whether it is locked,
// and how many of its actors stand on the field. It lives until the match ends.
class LogicMatchCard {
public:
    LogicMatchCard(Ptr<LogicMatchCardDeck> owner, int index, Shared<BattleCardItem> card);
    // A card that is in no slot, without skin.
    LogicMatchCard(Ptr<LogicMatchCardDeck> owner, int index, int ref_id, int level = 1);
    virtual ~LogicMatchCard() = default;

    // What the card stands for now; the random spell stands for the spell that it drew.
    const Row<RefActor>& getRefActor() const;
    // The card's own row.
    const Row<RefActor>& getRealRefActor() const { return _ref_card; }
    int getRefId() const;
    int getReplaceCardID() const { return _replace_card_id; }
    void setReplaceCardID(int id);

    int getIndex() const { return _index; }
    int getViewIndex() const { return _view_index; }
    void setViewIndex(int index) { _view_index = index; }
    Ptr<LogicMatchCardDeck> getOwner() const { return _owner; }
    const Shared<BattleCardItem>& getBattleCardItem() const { return _card; }
    const LogicTimer& getTimer() const;

    // Kinds, by the own row's type. A building counts as an obstacle too.
    bool isCharacter() const { return hasType(2); }
    bool isBuilding() const { return hasType(1); }
    bool isHero() const { return hasType(3); }
    bool isSpell() const { return hasType(4); }
    bool isActorTypeObstacle() const { return hasType(5); }
    bool isArtifact() const { return hasType(6); }
    bool isObstacle() const { return isBuilding() || isActorTypeObstacle(); }
    bool isBuiltIn() const;
    bool isOccupyPopulation() const;

    // Levels and stats.
    int getLevel() const;
    int getGrowthLevel() const;
    int getCurrentTier() const;
    void setModeLevel(int level);
    void addModeLevel();
    Row<RefActorBasePower> getRefActorBasePower() const;
    virtual IntFloat CalcHp() const;
    virtual IntFloat CalcAttackPower() const;
    virtual void SetExternalActorBasePower(const Row<RefActorBasePower>& row) {}

    // Locks.
    bool isLock() const { return isLock_Time() || isLock_Mode(); }
    bool isLock_Time() const { return _unlock_remain_frame > 0; }
    bool isLock_Mode() const { return _mode_lock_condition > 0; }
    bool isLockSpawnState() const;
    int getUnlockRemainFrame() const { return _unlock_remain_frame; }
    void setUnlockRemainFrame(int frame) { _unlock_remain_frame = frame; }
    int getModeLockCondition() const { return _mode_lock_condition; }
    void setModeLockCondition(int value);
    virtual void doStep();
    virtual void UnlockNow();
    void UnlockSecond(float seconds);
    float unlock_remain_frame_ratio() const;

    // Costs: for one actor, and for all that one play spawns.
    int getSingleTrainingCost() const;
    virtual int getTrainingCost() const;
    IntFloat getSinglePopulation() const;
    IntFloat getSingleTotalPopulation() const;
    IntFloat getPopulation() const;
    IntFloat getTotalPopulation() const;
    int getSpawnCount() const;

    // How many of its actors are where; the deck keeps count. Below zero in the deck while actors that
    // cost mana are out.
    int getAmountInDeck() const { return _amount_in_deck; }
    int getAmountInField() const { return _amount_in_field; }
    int getAmountTotal() const { return _amount_in_deck + _amount_in_field; }
    void addAmountInDeck(int n) { _amount_in_deck += n; }
    void addAmountInField(int n) { _amount_in_field += n; }
    bool canSpawnDeployCount() const;
    bool isCheckMaxCount() const;

    int getAttackType() const;
    int getSkinID() const;
    int getDeadAnimationFrame() const;
    int getRevision() const { return _revision; }
    void addRevision() { ++_revision; }

    virtual void hashState(StateHash& hash) const;

protected:
    bool hasType(int type) const;
    Ptr<LogicMatchBrain> brain() const;  // none without a deck
    bool useChallengeData() const;
    Row<RefActorBasePower> ownBasePower() const;

    int _index;
    int _view_index;
    int _revision = 0;
    Row<RefActor> _ref_card;
    Shared<BattleCardItem> _card;
    Ptr<LogicMatchCardDeck> _owner;
    int _amount_in_deck = 0;
    int _amount_in_field = 0;
    int _unlock_remain_frame = 0;
    int _mode_lock_condition = 0;
    int _mode_level = 0;

    int _replace_card_id = 0;
    mutable int _replace_revision = 0;  // the id that _replace_ref_card belongs to
    mutable Row<RefActor> _replace_ref_card;
};

}  // namespace tarnhold
