#pragma once

#include <array>

#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"

namespace tarnhold {

// The hero's card: whether the hero is out, waits in the castle or is dead, and the hit points and
// skills that it keeps.
class LogicMatchCard_Hero : public LogicMatchCard {
public:
    static constexpr int valid_hero_slot_index = -1, invalid_hero_slot_index = -2;

    LogicMatchCard_Hero(Ptr<LogicMatchCardDeck> owner, int index, Shared<BattleCardItem> card);

    const std::array<Row<RefHero>, 3>& ref_heros() const { return _ref_heros; }
    // for the castle's tier
    const Row<RefHero>& ref_hero() const;
    // by skill type; none where the hero has no such skill
    const std::array<Shared<LogicMatchHeroSkill>, 9>& skills() const { return _skills; }

    int state() const { return _state; }  // Const::HeroState_*
    int hero_state() const { return _state; }
    bool is_valid() const { return _index == valid_hero_slot_index; }
    bool can_spawn() const { return _revive_remain_frame == 0; }
    int revive_remain_frame() const { return _revive_remain_frame; }
    int getReviveCount() const { return _revive_count; }

    IntFloat hp() const { return _hp; }
    IntFloat max_hp() const { return CalcHp(); }
    float hp_ratio() const;
    IntFloat CalcHp() const override;
    void ResetHp();
    // The hero keeps its share of them.
    void OnMaxHpChanged();
    // While an actor lends the hero its strength.
    void SetArousal(const Row<RefActor>& row, Ptr<LogicActor> actor);
    Ptr<LogicActor> arousal_actor() const { return _arousal_actor; }

    void PresetRuneParam(const LogicBattleRuneParam& rune_param);
    Ptr<const RuntimeRuneOption> dependenced_skill_rune_option;

    // As the brain reports it.
    void OnSpawn();
    void OnHeroDead();
    void OnHeroReturn(IntFloat hp);
    void OnDeployEnd() { addRevision(); }
    virtual void OnTownHallUpgraded() { OnMaxHpChanged(); }
    void RenewReviveFrame();
    void doStep() override;

    void hashState(StateHash& hash) const override;

private:
    IntFloat getRefillHp() const;
    void renewRefillFrame();
    void stepInField();
    void stepWaiting();
    void stepDead();

    std::array<Row<RefHero>, 3> _ref_heros;
    std::array<Shared<LogicMatchHeroSkill>, 9> _skills;
    int _revive_remain_frame = 0;
    IntFloat _hp, _last_max_hp;
    int _refill_hp_frame = 0;
    int _state = 0;
    Ptr<LogicActor> _arousal_actor;
    int _revive_count = 0;
};

}  // namespace tarnhold
