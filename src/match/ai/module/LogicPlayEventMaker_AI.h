#pragma once

#include "match/sim/LogicPlayEventMaker.h"

namespace tarnhold {

// The maker of every side that the computer plays. It finds places where its cards may stand, and sees no more than
// a player would through the fog.
class LogicPlayEventMaker_AI : public LogicPlayEventMaker {
public:
    // An error for a brain with another kind of maker.
    static LogicPlayEventMaker_AI& of(const LogicMatchBrain& brain);

    // Walks the bot's graphs.
    void updateRealtime() override;

    // Whether the card may be placed with its anchor at that cell.
    bool canSpawn(const LogicMatchCard& card, int x, int y) const;
    // The nearest such cell, up to 10 columns and rows away.
    bool snapToSafeDomination(const Shared<LogicMatchCard>& card, IntVector2& cell_pos, Vector2& field_pos) override;
    // The deck follows at once, not when the event comes back.
    int changeCardViewIndex(int move_card_index, int target_card_index, int target_view_index) override;

private:
    bool isSeen(const LogicMatchCard& card, int x, int y) const;
    bool isNearCarrierShip(Vector2 position) const;
};

}  // namespace tarnhold
