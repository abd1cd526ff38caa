#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/units/LogicCoopBoss.h"

namespace tarnhold {

// Grows stronger with time, and faster with every kill.
class LogicBerserker : public LogicCoopBoss {
public:
    static constexpr auto buff_attack_speed = GameConst::BuffID::makeID("buff.attack.speed"),
                          buff_kill_heal = GameConst::BuffID::makeID("buff.kill.heal"),
                          buff_attack_power = GameConst::BuffID::makeID("buff.attack.power"),
                          buff_max_hp = GameConst::BuffID::makeID("buff.max.hp");

    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    void doStep() override;
    void killActor(LogicActor& kill_target) override;
    void hashState(StateHash& hash) const override;

private:
    void checkNAddBuff();
    void refreshBuffTime();
    void addNewBuff();
    void calcAddBuff();

    int _remain_add_buff_time = 0;  // frames
    int _add_buff_count = 0;
    IntFloat _kill_speed;  // what kills have added to its attack speed; others may slow it down for a while
};

}  // namespace tarnhold
