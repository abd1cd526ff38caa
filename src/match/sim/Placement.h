#pragma once

#include <cstdint>
#include <vector>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/Forward.h"

namespace tarnhold {

// Where a player may put a card, by what their team holds and sees. It only reads the match.
class Placement {
public:
    static constexpr int snap_to_safe_size = 10;  // cells to each side

    explicit Placement(const LogicMatchBrain& brain);

    // With its anchor on that cell.
    bool canSpawn(const LogicMatchCard& card, int x, int y) const;
    // Whether that may have been so when the player chose the place: a command takes effect some time later, when
    // ground may be lost or taken, and units scatter a little.
    bool couldSpawn(const LogicMatchCard& card, IntVector2 cell) const;
    // Moves both to the nearest cell on which the card may stand; false when there is none within reach.
    bool snapToSafeDomination(const LogicMatchCard& card, IntVector2& cell_pos, Vector2& field_pos) const;

    // A byte for each cell, 0 where the team may build.
    const std::vector<std::uint8_t>& territory() const;
    // The same with a camp at that cell.
    void territoryWithCamp(const LogicMatchCard& camp_card, IntVector2 cell, std::vector<std::uint8_t>& fog_data) const;
    // Whether a mine fits there inside such a territory.
    bool canSpawnMine_By_Camp(int x, int y, const std::vector<std::uint8_t>& fog_data) const;

private:
    template <class InSight>
    bool canBuild(Const::DominationType domination_type, int x, int y, InSight in_sight) const;
    bool sightIsEnough(Const::DominationType type) const;
    bool canStand(const RefActor& actor, int x, int y) const;
    template <class Lands>
    bool isBelowCarrierShip(int x, int y, Lands lands) const;
    bool isRevealed(int layer, int x, int y) const;

    const LogicMatchRoom& _match_room;
    const LogicDominationData& _domination_data;
    const LogicMatchFog& _match_fog;
    Const::TeamType _player_team_type;
};

}  // namespace tarnhold
