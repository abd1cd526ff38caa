#pragma once

#include <optional>

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

constexpr IntFloat n(double value) {
    return IntFloat(value);
}

// A running tiny match whose actors a test puts where it wants them.
//
//     Battlefield battle;
//     battle.tables.actor(...);              // more rows, before the first actor
//     auto& fighter = battle.spawn(0, TinyTables::fighter, 12, 20);
//     battle.step(3);
struct Battlefield {
    TinyTables tables;

    TinyMatch& match() {
        if (!_match) {
            tables.install();
            _match.emplace();
            _match->start();
        }
        return *_match;
    }
    LogicMatchRoom& room() { return match().room(); }
    LogicField& field() { return room().getField(); }

    // in the middle of a cell
    Vector2 at(int cell_x, int cell_y) {
        const LogicDominationData& grid = room().getDominationData();
        return grid.MakeCellPos(cell_x, cell_y) + grid.half_size();
    }

    template <class T = LogicActor>
    T& spawn(int member_id, int ref_id, int cell_x, int cell_y) {
        return dynamic_cast<T&>(match().keep(spawnUnkept(member_id, ref_id, cell_x, cell_y)));
    }
    Ptr<LogicActor> spawnUnkept(int member_id, int ref_id, int cell_x, int cell_y) {
        LogicMatchBrain& brain = room().getBrain(member_id);
        const auto card = makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, ref_id);
        const Vector2 position = card->isBuilding() ? Vector2::fromInts(cell_x, cell_y) : at(cell_x, cell_y);
        return brain.SpawnCard(card, position);
    }

    void step(int frames = 1) { match().step(frames); }

    // How often an actor raised an event from now on.
    static Shared<int> count(const LogicActor& actor, int event) {
        auto counted = makeShared<int>(0);
        actor.getEventBridge().register_(event, [counted](const Shared<LogicEvent>&) { ++*counted; });
        return counted;
    }

private:
    std::optional<TinyMatch> _match;
};

}  // namespace tarnhold::support
