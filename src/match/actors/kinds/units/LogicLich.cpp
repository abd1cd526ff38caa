/*
 * Keeps a list of liches for each team in the room's class state and splits damage among those on
 * it. Spawning adds a lich; death, despawn and return only note its departure, and the next reader
 * of the list takes it out.
 */
#include "match/actors/kinds/units/LogicLich.h"

#include <algorithm>

#include "match/sim/LogicMatchRoom.h"

namespace tarnhold {

namespace {

// Those who left since the last call are taken out only now.
std::vector<Ptr<LogicActor>>& livingLiches(LogicMatchRoom& room, int team_type) {
    ActorClassState::Liches& liches = room.getClassState().liches.at(team_type);
    for (const Ptr<LogicActor>& dead : liches.dead_unit) std::erase(liches.my_lich_team, dead);
    liches.dead_unit.clear();
    return liches.my_lich_team;
}

}  // namespace

void LogicLich::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicCharacter::spawn(position, cell_position, field);
    // Old departures are cleared before the push, so a stale note can't remove the lich that has
    // just joined.
    livingLiches(*_match_room, _team_type).push_back(this);
}

bool LogicLich::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) {
    // A share handed out below comes back through here with the flag set; without this branch it
    // would be split again without end.
    if (is_dispersion) return LogicCharacter::AddDamage(attacker, damage, damage_type, true);

    // The sharers are gathered before any is hurt, since a share can kill and run other code while
    // the loop goes on. Damage of 90 among three visible liches costs each 30.
    std::vector<LogicActor*> sharing;
    for (const Ptr<LogicActor>& lich : livingLiches(*_match_room, _team_type))
        if (!lich->isInvisible()) sharing.push_back(lich.get());
    const IntFloat share = damage / IntFloat::fromInt(static_cast<int>(sharing.size()));
    bool is_dead = false;
    for (LogicActor* lich : sharing) {
        const bool died = lich->AddDamage(attacker, share, damage_type, true);
        // The caller asked about this lich, so the death of another doesn't count in the result.
        if (lich == this) is_dead = died;
    }
    return is_dead;
}

void LogicLich::startDead(LogicActor& attacker) {
    LogicCharacter::startDead(attacker);
    leaveTeam();
}

void LogicLich::despawn() {
    LogicCharacter::despawn();
    leaveTeam();
}

void LogicLich::EndCommand_Return() {
    LogicCharacter::EndCommand_Return();
    leaveTeam();
}

void LogicLich::leaveTeam() {
    auto& dead = _match_room->getClassState().liches.at(_team_type).dead_unit;
    // One lich can pass here more than once, by death and then despawn, so it is noted only if not
    // yet waiting.
    if (std::ranges::find(dead, Ptr<LogicActor>(this)) == dead.end()) dead.push_back(this);
}

}  // namespace tarnhold
