#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/spells/LogicSpell.h"

namespace tarnhold {

// Strikes once, after its hit time.
class LogicSpell_RangeHit : public LogicSpell {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;

protected:
    void UpdateCommand_Spell() override;
    void startDisappear() override;

    int _delete_delay_frame = 0;
};

class LogicSpell_MagicBullet : public LogicSpell_RangeHit {};

// Hurts nobody, but stuns: the shorter, the farther away.
class LogicSpell_Frost : public LogicSpell_RangeHit {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("spell.frost.buff_id");

protected:
    void init() override;
    void hitTarget(const LogicRangeHitData& hit_data) override;
};

// Hurts and stuns, and stays as long as its stun.
class LogicSpell_Thunderbolt : public LogicSpell_RangeHit {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("spell.thunderbolt.stun");

protected:
    void startDisappear() override;
    void hitTarget(const LogicRangeHitData& hit_data) override;

private:
    int stunFrames() const;
};

}  // namespace tarnhold
