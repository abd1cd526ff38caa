#pragma once

#include <array>

#include "match/actors/kinds/LogicTownHall.h"
#include "support/Battlefield.h"

namespace tarnhold::support {

// A fight that goes on, with so many units a side: the fallen are replaced, and no castle falls. Each second the
// castles strike down the oldest enemy, wherever it stands.
class EndlessBattle : public Battlefield {
public:
    explicit EndlessBattle(int units) : _units(units) { tables.config("match_time", 100000); }

    void frame() {
        for (const int member : {0, 1}) replaceFallen(member);
        step();
        for (const int member : {0, 1}) {
            LogicTownHall& castle = *room().getBrain(member).getTownHallActor();
            castle.setHP(castle.getHpMax());
            if (castles_strike && room().getFrame() % 10 == 0) strikeOldest(castle, 1 - member);
        }
    }
    int spawned() const { return _spawned; }

    bool castles_strike = true;

private:
    void strikeOldest(LogicActor& castle, int enemy) {
        Ptr<LogicActor> oldest;
        for (LogicActor* actor : field().getActorList(enemy))
            if (actor->isCharacter() && !actor->isDead() && (!oldest || actor->getID() < oldest->getID()))
                oldest = actor;
        if (oldest) oldest->AddDamage(castle, IntFloat::fromInt(1000), Const::DamageType_Melee, false);
    }
    void replaceFallen(int member) {
        int alive = 0;
        for (const LogicActor* actor : field().getActorList(member)) alive += actor->isCharacter();
        for (; alive < _units; ++alive, ++_spawned) {
            const int ref_id = std::array{TinyTables::fighter, TinyTables::archer, TinyTables::flyer}[_spawned % 3];
            spawnUnkept(member, ref_id, 2 + _spawned * 7 % 21, member == 0 ? 14 : 30);
        }
    }

    int _units;
    int _spawned = 0;
};

}  // namespace tarnhold::support
