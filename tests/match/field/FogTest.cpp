/*
 * Checks what a team sees after the fog is built from the reveals registered for it. The tests set
 * up obstacles, bushes and reveals, call buildFogData with a frame number, and then compare rows
 * of cells as text. Changes to a reveal show only after the next build, and those to territory may
 * need an announcement as well. Each team has its own layers, such as ground, air and territory.
 */
#include <gtest/gtest.h>

#include <string>

#include "core/constants/MatchConst.h"
#include "support/FogField.h"

namespace tarnhold {
namespace {

using namespace LogicMatchConst;
using support::foe;
using support::FogField;
using support::own;

// One row of cells as team 0 sees it: '.' revealed, '#' fogged.
std::string row(FogField& field, int y, int layer = FogLayer::unit_ground) {
    std::string seen;
    for (int x = 0; x < 12; ++x) seen += field.fog().isRevealed(own, layer, x, y) ? '.' : '#';
    return seen;
}

// Someone in the second cell of row 5 looks along it.
TEST(Fog, SightEndsBehindObstaclesHeightsAndBushes) {
    // The viewer in column 1 sees 7 cells ahead, so open ground is revealed up to column 8. An
    // obstacle is itself seen and hides what is behind it, whereas higher ground is hidden too.
    // From a slope the viewer sees ground of its upper layer 1 but not of layer 2. A bush right
    // beside the viewer does not block, but one farther off is hidden along with what follows.
    struct {
        const char* name;
        void (*prepare)(FogField&);
        bool check_visible;
        const char* expected;
    } const cases[] = {
        {"open field", [](FogField&) {}, true, ".........###"},
        {"an obstacle of two cells", [](FogField& f) { f.addObstacle(4, 0, 5, 9).can_see = false; }, true,
         "......######"},
        {"on an obstacle", [](FogField& f) { f.addObstacle(0, 0, 3, 9).can_see = false; }, true, "....########"},
        {"higher ground", [](FogField& f) { f.addObstacle(4, 0, 5, 9).layer = 1; }, true, "....########"},
        {"from a slope up to its upper layer",
         [](FogField& f) {
             RefMatchObstacle& slope = f.addObstacle(1, 5, 1, 5);
             slope.incline = true;
             slope.layer2 = 1;
             f.addObstacle(4, 0, 5, 9).layer = 1;
             f.addObstacle(7, 0, 8, 9).layer = 2;
         },
         true, ".......#####"},
        {"a bush near by and one farther away",
         [](FogField& f) {
             f.addBush(2, 0, 2, 9);
             f.addBush(6, 0, 6, 9);
         },
         true, "......######"},
        {"a flyer sees past all that",
         [](FogField& f) {
             f.addObstacle(4, 0, 4, 9).can_see = false;
             f.addObstacle(5, 0, 5, 9).layer = 2;
             f.addBush(6, 0, 6, 9);
         },
         false, ".........###"},
    };
    for (const auto& c : cases) {
        FogField field;
        c.prepare(field);
        field.addViewer(0, {1, 5}, 7, 2).setCheckVisible(c.check_visible);
        field.fog().buildFogData(3);
        EXPECT_EQ(row(field, 5), c.expected) << c.name;
        EXPECT_EQ(row(field, 5, FogLayer::unit_air), c.expected) << c.name << ", flying";
        EXPECT_FALSE(field.fog().isRevealed(foe, FogLayer::unit_ground, 1, 5)) << c.name;
    }
}

TEST(Fog, ABoundRevealsItsEllipse) {
    FogField field;
    LogicMatchFog_Reveal& viewer = field.addViewer(0, {5, 5}, 3, 0);
    const auto picture = [&] {
        field.fog().buildFogData(3);
        std::string all;
        for (int y = 1; y < 10; ++y) all += row(field, y) + "\n";
        return all;
    };
    // The reveal spans columns and rows 2 to 8. Its ellipse leaves out the corners, so rows 2 and
    // 8 are two cells shorter than the ones between.
    EXPECT_EQ(picture(),
              "############\n"
              "###.....####\n"
              "##.......###\n"
              "##.......###\n"
              "##.......###\n"
              "##.......###\n"
              "##.......###\n"
              "###.....####\n"
              "############\n");
    // one cell wide, and a single cell
    viewer.setBound(FogBoundType::normal, {5, 4, 5, 6});
    picture();
    EXPECT_EQ(row(field, 4) + row(field, 7), "#####.##################");
    viewer.setBound(FogBoundType::normal, {5, 5, 5, 5});
    picture();
    EXPECT_EQ(row(field, 4) + row(field, 5), "#################.######");
    field.fog().getTeamData(0)->getLayer(FogLayer::unit_ground).setRevealAll(true);
    picture();
    EXPECT_EQ(row(field, 9), "............");
}

TEST(Fog, ABoundFarLargerThanTheFieldShowsItsEdge) {
    FogField field;
    LogicMatchFog_Reveal sun(FogLayer::mask_ground_air);
    // The ellipse has its middle at (1004, 5) and a radius of 1000, so in row 5 its rim falls on
    // column 4. The row is therefore fogged up to column 3.
    sun.setBound(FogBoundType::normal, {4, -995, 2004, 1005});
    field.fog().register_(own, sun);
    field.fog().buildFogData(3);
    EXPECT_EQ(row(field, 5), "####........");
}

TEST(Fog, GroundAndAirDifferWhenTheirRevealsDo) {
    FogField field;
    field.addViewer(0, {1, 5}, 1, 0);
    // A mask has one bit for each layer, so this reveal reaches the air layer alone.
    LogicMatchFog_Reveal sky(1 << FogLayer::unit_air);
    sky.setBound(FogBoundType::normal, {8, 5, 9, 5});
    field.fog().register_(own, sky);
    field.fog().buildFogData(3);
    EXPECT_EQ(row(field, 5), "...#########");
    EXPECT_EQ(row(field, 5, FogLayer::unit_air), "...#####..##");
}

TEST(Fog, GlimpsesLastUntilTheFirstRebuildAtTheirEndFrame) {
    FogField field;
    LogicMatchFog& fog = field.fog();
    const auto glimpse = [&](int end_frame) {
        // The id 1011 names the glimpse, so a second call with it renews the entry instead of
        // adding one. With no team given, it counts for both sides.
        LogicMatchFog_InstanceReveal& reveal = fog.createInstanceReveal(1011, GameConst::TeamType::none);
        reveal.setBound(FogBoundType::normal, {3, 3, 3, 3});
        reveal.setEndFrame(end_frame);
    };
    const auto isRevealedAt = [&](int frame) {
        fog.buildFogData(frame);
        EXPECT_EQ(fog.isRevealed(own, FogLayer::unit_ground, 3, 3), fog.isRevealed(foe, FogLayer::unit_air, 3, 3));
        return fog.isRevealed(own, FogLayer::unit_ground, 3, 3);
    };
    glimpse(5);
    EXPECT_TRUE(isRevealedAt(3));
    glimpse(8);  // the same one again
    EXPECT_EQ(fog.getInstanceRevealMap().size(), 1u);
    // Frame 6 is past the first end of 5, so only the renewal to 8 keeps the cell visible. The
    // rebuild at frame 9 drops the entry from the map as well.
    EXPECT_TRUE(isRevealedAt(6));
    EXPECT_FALSE(isRevealedAt(9));
    EXPECT_TRUE(fog.getInstanceRevealMap().empty());
    EXPECT_EQ(fog.getRevision(), 4);
}

TEST(Fog, TerritoryIsRebuiltWhenSomethingAnnouncesAChange) {
    FogField field;
    LogicMatchFog_Reveal building(FogLayer::mask_domination);
    field.fog().register_(own, building);
    LogicMatchFog_Layer& territory = field.fog().getTeamData(0)->getLayer(FogLayer::domination_for_building);
    const auto revealedCells = [&] {
        field.fog().buildFogData(3);
        return territory.calcReveldTotalCountForBuilding();
    };
    EXPECT_EQ(revealedCells(), 0);
    building.setBound(FogBoundType::construct_building, {2, 2, 4, 4});
    // A new bound does not announce itself, so the build keeps the old territory. After
    // updateRevision it counts columns and rows 2 to 4, which is 9 cells. The unregister further
    // down needs no such call to bring the count back to 0.
    EXPECT_EQ(revealedCells(), 0);
    territory.updateRevision();
    EXPECT_EQ(revealedCells(), 9);
    field.fog().unregister(own, building);
    EXPECT_EQ(revealedCells(), 0);
}

TEST(Fog, NeutralActorsSeeNothingAndUnknownTeamsAreAnError) {
    FogField field;
    LogicMatchFog_Reveal reveal(FogLayer::mask_all);
    reveal.setBound(FogBoundType::normal, {1, 1, 3, 3});
    field.fog().register_(GameConst::TeamType::neutral, reveal);
    field.fog().buildFogData(3);
    for (const auto team : {own, foe, GameConst::TeamType::neutral})
        EXPECT_FALSE(field.fog().isRevealed(team, FogLayer::unit_ground, 2, 2)) << team;
    // The neutral team may register but has no data and reveals nothing. A team number of 3, or
    // none, is refused with an exception.
    EXPECT_FALSE(field.fog().getTeamData(2));
    EXPECT_THROW(field.fog().register_(Const::TeamType{3}, reveal), std::out_of_range);
    EXPECT_THROW(field.fog().isRevealed(GameConst::TeamType::none, 0, 2, 2), std::out_of_range);
}

}  // namespace
}  // namespace tarnhold
