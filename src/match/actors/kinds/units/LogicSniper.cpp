/*
 * Multiplies its attack power by param1 against buildings, so 100 with 1.5 gives 150.
 */
#include "match/actors/kinds/units/LogicSniper.h"

#include "match/field/LogicPickActorDataList.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

IntFloat LogicSniper::calcAttackPower(LogicActor& target) {
    const IntFloat power = battle_param->attack_power;
    return target.isBuilding() ? power * _ref_base_power->param1 : power;
}

Ptr<LogicActor> LogicSniper::ChooseAttackableActor(const EnemySearch& search) {
    LogicPickActorDataList& actor_list = pickEnemies(search);
    // The order of the candidates matters: the character is offered before the building.
    return chooseFirst({actor_list.max_sight_character.actor, actor_list.min_building.actor}, actor_list);
}

}  // namespace tarnhold
