#pragma once

#include <vector>

#include "match/sim/cards/LogicMatchCard.h"

namespace tarnhold {

// A spell costs mana and then cools down.
class LogicMatchCard_Spell : public LogicMatchCard {
public:
    LogicMatchCard_Spell(Ptr<LogicMatchCardDeck> owner, int index, Shared<BattleCardItem> card);
    LogicMatchCard_Spell(Ptr<LogicMatchCardDeck> owner, int index, int ref_id, int level);

    virtual bool CanUse() const { return _unlock_remain_frame == 0 && _remain_cool_time == 0; }
    virtual void Use();
    int getTrainingCost() const override;
    void doStep() override;

    int getRemainCoolTime() const { return _remain_cool_time; }
    int getCoolTime() const { return _cool_time; }
    void ForceEndCoolTime() { _remain_cool_time = 0; }
    // Waits as long as the gauge is, whatever the spell's own time.
    void StartCoolTime() { _remain_cool_time = _cool_time; }
    // These set the length that the gauge shows, never the running time.
    virtual void RenewCoolTime();
    virtual void RenewCoolTime(const RefActor& row);
    virtual void RenewCoolTime(IntFloat seconds);

    void hashState(StateHash& hash) const override;

protected:
    // after the member's ability
    IntFloat ownCoolTime() const;

    int _remain_cool_time = 0;
    int _cool_time = 0;
};

// Stands for another spell, drawn anew after each cast.
class LogicMatchCard_Spell_Random : public LogicMatchCard_Spell {
public:
    using LogicMatchCard_Spell::LogicMatchCard_Spell;

    void Use() override;
    IntFloat CalcAttackPower() const override;
    void SetExternalActorBasePower(const Row<RefActorBasePower>& row) override { _actor_base_power = row; }

    // Draws from the brain's generator and asks for the play event that changes the card.
    void changeRandomSpell();
    // When that event comes: false for a spell that wasn't drawn.
    bool standFor(int spell_id);
    void initExceptCard();
    void hashState(StateHash& hash) const override;

private:
    int _drawn_spell = 0;                      // until its event comes
    Row<RefActorBasePower> _actor_base_power;  // of the spell cast last
    std::vector<int> _list_except_card;
};

// A spell with a number of casts.
class LogicMatchCard_Spell_Count : public LogicMatchCard_Spell {
public:
    using LogicMatchCard_Spell::LogicMatchCard_Spell;

    bool CanUse() const override { return _remain_use_count > 0; }
    void Use() override;

    int getRemainUseCount() const { return _remain_use_count; }
    void RenewMaxUseCount(int n) { _max_use_count = n; }
    void RenewUseCount(int n);
    void AddUseCount(int n) { RenewUseCount(_remain_use_count + n); }

    void hashState(StateHash& hash) const override;

private:
    int _remain_use_count = 0;
    int _max_use_count = 0;
};

}  // namespace tarnhold
