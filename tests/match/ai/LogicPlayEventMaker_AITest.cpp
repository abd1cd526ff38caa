/*
 * Checks where the computer player may put a card and where a card goes when the wished cell is
 * taken. The fixture installs its own tables, starts a tiny match with member 1 as the computer,
 * and asks that member's event maker directly, so no card is really played. Cells and expected
 * places follow from the castle at the top of the field.
 */
#include "match/ai/module/LogicPlayEventMaker_AI.h"

#include <gtest/gtest.h>

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

// The computer plays member 1, whose castle stands at the top.
class LogicPlayEventMaker_AITest : public testing::Test {
protected:
    LogicPlayEventMaker_AITest() {
        // The id has to be set before the match starts, since the event maker is chosen by then;
        // the cast in maker() throws if it is of another type.
        match.info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        match.start().step(3);
    }
    LogicPlayEventMaker_AI& maker() {
        return dynamic_cast<LogicPlayEventMaker_AI&>(match.brain(1).getPlayEventMaker());
    }
    Shared<LogicMatchCard> card(int ref_id) {
        // A new card with index -1 is enough for these questions, as the deck need not hold it.
        return makeShared<LogicMatchCard>(&match.brain(1).getCardDeck(), -1, ref_id);
    }
    // Where the card goes instead; (-1, -1) when there is no place.
    IntVector2 snapped(int ref_id, IntVector2 cell) {
        Vector2 position;
        // The call writes the place it found into cell, and the condition is evaluated before cell
        // is read.
        return maker().snapToSafeDomination(card(ref_id), cell, position) ? cell : IntVector2(-1, -1);
    }

    struct Tables : TinyTables {
        Tables() {
            constexpr int ship = Const::ActorID_CarrierShip;
            actor(ship, "LogicCarrierShip", Const::ActorType_Character, 5, 100, 0).is_air_unit = true;
            params(ship, {3});
            // Gives the map the mine position that the test of the mine card expects.
            auto& mine_field = row<RefMatchMine>();
            mine_field.map_id = map;
            mine_field.x = 15;
            mine_field.y = 38;
            install();
        }
    } tables;
    // Must stay below the tables: members are built in order, so the tables are installed before
    // the match reads them.
    TinyMatch match;
};

TEST_F(LogicPlayEventMaker_AITest, FindsTheNearestPlaceThatItMaySee) {
    const IntVector2 castle = match.brain(1).getTownHallActor()->getCellPosition();
    // Four cells below the centre the ground is free, so both cards stay where they were asked
    // for.
    const IntVector2 beside = castle - IntVector2(0, 4);
    EXPECT_EQ(snapped(TinyTables::camp, beside), beside);
    EXPECT_EQ(snapped(TinyTables::fighter, beside), beside);
    // The castle takes five cells in each direction; the leftmost column comes first, there the lowest cell.
    EXPECT_EQ(snapped(TinyTables::fighter, castle), castle - IntVector2(3, 0));
    // The castle covers two cells on either side of its centre. The fighter fits into the third
    // column, and the camp needs one cell more.
    EXPECT_EQ(snapped(TinyTables::camp, castle), castle - IntVector2(4, 0));
    EXPECT_EQ(snapped(TinyTables::mine, castle), IntVector2(15, 38));
    EXPECT_EQ(snapped(TinyTables::camp, {12, 10}), IntVector2(-1, -1));  // in the fog
}

TEST_F(LogicPlayEventMaker_AITest, ACarrierShipBringsGroundUnitsAnywhere) {
    const IntVector2 far{12, 15};
    EXPECT_FALSE(maker().canSpawn(*card(TinyTables::fighter), far.x, far.y));
    // The ship is put right above the cell that was refused, so it alone makes the difference. It
    // helps the ground unit but not the flyer.
    match.spawn(Const::ActorID_CarrierShip, 1, match.brain(1).getDominationData().GetCell(far.x, far.y)->field_pos);
    EXPECT_TRUE(maker().canSpawn(*card(TinyTables::fighter), far.x, far.y));
    EXPECT_FALSE(maker().canSpawn(*card(TinyTables::flyer), far.x, far.y));
}

}  // namespace
}  // namespace tarnhold
