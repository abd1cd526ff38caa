/*
 * Drives the battle input with simulated fingers on a real client and checks what reaches the
 * match. Touches go through the input to an overlay that merely notes the ghost, the zoom and the
 * refusals, while the requests run on into the match logic. Placement serves as the second opinion
 * on where a card may stand. The first suite plays from both seats of a match for two, the next on
 * a single client where mana and builders can be set, and the last works on bare nodes without a
 * match.
 */
#include "OnScreen.h"
#include "engine/picture/Renderers.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/input/FieldInputModule.h"
#include "match/client/input/MatchClientWaitSpawn.h"
#include "match/client/input/TimeLine_FieldCoordinate.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/client/territory/MatchClientDominationRenderer.h"
#include "match/client/territory/MatchClientMinePosition.h"
#include "match/field/LogicField.h"
#include "match/sim/Placement.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/visuals/field/FieldOverlay.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "support/BrainState.h"
#include "ui/framework/popups/UIInform.h"

namespace tarnhold {
namespace {

using engine::TouchPhase;
using support::BrainState;

// Notes what the input asks of the ghost and the zoom.
struct NotingOverlay : FieldOverlay {
    void showPreview(Ref<MatchClient>, const Shared<LogicMatchCard>&) override { ghost_shown = true; }
    // Keeps the latest cell and verdict, so a test sees what the player would see at that moment.
    void updatePreviewPosition(Vector2, IntVector2 cell, bool enabled) override {
        ghost_cell = cell;
        ghost_allowed = enabled;
    }
    // A position means that a refusal is shown there, and an empty one takes it away.
    void showRefusal(std::optional<Vector2> field_pos) override { refused = field_pos.has_value(); }
    void hidePreview() override { ghost_shown = false; }
    float zoom() const override { return scale; }
    void ChangeZoom(Float2, float to) override { scale = to; }
    // Adds up the moves, so tests compare with the whole way since the start.
    void ScrollField(Float2 from, Float2 to) override { scrolled = scrolled + (to - from); }

    bool ghost_shown = false, ghost_allowed = false, refused = false;
    IntVector2 ghost_cell;
    float scale = 1;
    Float2 scrolled;
};

template <class Base>
struct WithOverlay : Base {
    WithOverlay() {
        // The maker has to be set before a match builds its field. The matches are created later,
        // in SetUp or in the test itself.
        FieldOverlay::setMaker([](MatchClientField& field) { return field.node()->add<NotingOverlay>(); });
    }
    // The maker is shared by the whole program and would otherwise stay for the tests that follow.
    ~WithOverlay() override { FieldOverlay::setMaker(nullptr); }
    static NotingOverlay& overlayOf(engine::Ref<MatchClient> client) {
        // The cast relies on the maker above, which gives each field this kind of overlay.
        return *client->getField()->getOverlay().as<NotingOverlay>();
    }
};

struct BothSeats : WithOverlay<TwoOnScreen>, testing::WithParamInterface<bool> {};

TEST_P(BothSeats, ADraggedCardLandsOnTheCellUnderTheFinger) {
    // A failed ASSERT inside meet leaves just meet, so the test has to be stopped here.
    ASSERT_NO_FATAL_FAILURE(meet(GetParam()));
    ASSERT_EQ(player->isMirror(), !GetParam());
    runTo(player, 10);
    const auto team = player->getPlayerTeamType();
    // The second cell is the first one turned around the middle of the field: 24 - 8 = 16 and 44 -
    // 6 = 38. Both players therefore see their cell at the same place on the screen.
    const IntVector2 cell = team == 0 ? IntVector2(8, 6) : IntVector2(16, 38);
    const Float2 point = onScreen(player, cell);
    // From both seats that is to the left of the own castle.
    EXPECT_LT(point.x, engine::screenSize().x / 2);
    EXPECT_LT(point.y, engine::screenSize().y / 2);

    carry(cardOf(player, Const::ActorID_Camp), point);
    const NotingOverlay& overlay = overlayOf(player);
    EXPECT_TRUE(overlay.ghost_shown && overlay.ghost_allowed);
    EXPECT_FALSE(overlay.refused);
    EXPECT_EQ(overlay.ghost_cell, cell);
    EXPECT_FALSE(card_drag_shown);
    const auto territory = player->getField()->getDomination();
    const auto outline = territory->renderers.at(territory->getAreaRenderType())->node()->get<engine::MeshRenderer>();
    // The outline appears over some frames, so the test waits until it has a shape and is more
    // than half visible.
    ASSERT_TRUE(until([&] { return !outline->mesh->triangles.empty() && outline->color.a > 0.5f; }));
    EXPECT_TRUE(outline->bounds().contains(engine::toLocal(outline->node(), point)));

    finger(TouchPhase::ended, point);
    const MatchClientWaitSpawn& ghosts = player->getPlayEventMaker()->getWaitSpawn();
    // Lifting the finger sends a request. A waiting ghost marks the place until the camp really
    // stands there, and then it has to go.
    EXPECT_EQ(ghosts.count(), 1);
    EXPECT_FALSE(overlay.ghost_shown);
    const LogicField& field = player->getLogicMatchRoom()->getField();
    ASSERT_TRUE(until([&] { return field.getActorCountByRefID(team, Const::ActorID_Camp) == 1; }));
    // The cell must hold the same camp that the search finds, which also rules out a mirrored
    // position.
    EXPECT_EQ(field.getActorFromCellPos(cell), field.FindActor_ActorRefID(team, Const::ActorID_Camp));
    EXPECT_EQ(ghosts.count(), 0);
}

INSTANTIATE_TEST_SUITE_P(First, BothSeats, testing::Bool());

// Played on the device, so a test may reach into the match.
struct BattleInput : WithOverlay<OnScreen> {
    void SetUp() override {
        client = factory().createTraining(plain_map, hero, hero, 1, 0);
        ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
        runTo(client, 10);
    }
    LogicMatchBrain& brain() const { return client->getPlayerBrain(); }
    int count(int ref_id) const { return brain().getField().getActorCountByRefID(Const::TeamType{0}, ref_id); }
    Shared<LogicMatchCard> unlockUnit() const {
        // The deck must hold a character of the first tier, as the result is used without a check.
        const auto unit = *std::ranges::find_if(brain().getDeckList(), [](const auto& item) {
            return item->ref_data()->type == Const::ActorType_Character && item->ref_data()->tier == 1;
        });
        brain().UnlockCardNow(0, unit->ref_id);
        // The limit is raised together with the mana, so that cost plays no part in these tests.
        BrainState::mana(brain()) = BrainState::manaMax(brain()) = IntFloat::fromInt(10'000);
        return cardOf(client, unit->ref_id);
    }
    // Asking draws a number too, so a test can do this once: after three requests the next number
    // is 5, and 5 - 2 = 3.
    int requests() const { return client->getPlayEventMaker()->generateReqID() - 2; }

    Client client;
    const IntVector2 free_cell{8, 6};
};

TEST_F(BattleInput, ACardGoesToTheLastPlaceWhereItMayStand) {
    const auto camp = cardOf(client, Const::ActorID_Camp);
    // A place beside the hand and one deep in the opponent's ground are no places for a camp, so
    // neither drag may leave anything behind.
    drag(camp, onHand() + Float2{100, 0});
    drag(camp, onScreen(client, IntVector2(12, 40)));
    carry(camp, onScreen(client, free_cell));
    // The ghost did stand on a good cell before, but going back to the hand gives the card up.
    finger(TouchPhase::ended, {onHand().x, -20});  // back to the hand, and too far
    // Half a second lets a wrongly sent request arrive, so the count of zero means something.
    world.run(0.5);
    EXPECT_EQ(count(Const::ActorID_Camp), 0);

    // On the castle it slides off to the nearest free cell, and stays there when the finger goes too far.
    carry(camp, onScreen(client, Const::Townhall_Position[0]));
    const NotingOverlay& overlay = overlayOf(client);
    const IntVector2 beside = overlay.ghost_cell;
    EXPECT_NE(beside, Const::Townhall_Position[0]);
    // The refusal concerns the cell under the finger, while the ghost already stands on an allowed
    // one. Both can be true together.
    EXPECT_TRUE(overlay.refused);
    EXPECT_TRUE(Placement(brain()).canSpawn(*camp, beside.x, beside.y));
    finger(TouchPhase::moved, onScreen(client, IntVector2(12, 40)));
    EXPECT_TRUE(overlay.ghost_allowed && overlay.refused);
    EXPECT_EQ(overlay.ghost_cell, beside);
    // The card lands where the ghost is and not where the finger was lifted.
    finger(TouchPhase::ended, onScreen(client, IntVector2(12, 40)));
    world.run(0.5);
    EXPECT_EQ(brain().getField().getActorFromCellPos(beside)->getRefId(), Const::ActorID_Camp);
}

TEST_F(BattleInput, AHeldCardLeavesGroundThatIsLost) {
    const auto unit = unlockUnit();
    const Ptr<LogicActor> camp = brain().SpawnCard(cardOf(client, Const::ActorID_Camp), Vector2::fromInts(12, 22));
    // The camp needs time before its surroundings count as the player's ground.
    world.run(8);
    carry(unit, onScreen(client, IntVector2(12, 25)));
    // The finger goes on into the opponent's land, which leaves the ghost on the ground that the
    // camp provides.
    finger(TouchPhase::moved, onScreen(client, IntVector2(12, 42)));
    const NotingOverlay& overlay = overlayOf(client);
    // Reads the ghost's cell anew at each call, since the ghost may have moved in the meantime.
    const auto mayStand = [&] {
        return Placement(brain()).canSpawn(*unit, overlay.ghost_cell.x, overlay.ghost_cell.y);
    };
    EXPECT_TRUE(overlay.ghost_allowed && mayStand());
    camp->AddDamage(*camp, IntFloat::fromInt(9999), Const::DamageType_Melee, false);
    world.run(0.5);
    // Compares with the rule and not with a fixed answer, because the ghost may either move to
    // other ground or be refused.
    EXPECT_EQ(overlay.ghost_allowed, mayStand());
}

TEST_F(BattleInput, ARefusalSaysWhy) {
    // Looks through the texts that are visible at the moment, so a message that exists but is
    // switched off does not count.
    const auto says = [](const char* key) {
        const auto texts = engine::sceneTop().below<engine::Text>(engine::Inactive::skip);
        return std::ranges::any_of(texts, [&](auto text) { return text->text == StringManager::FindUIString(key); });
    };
    const auto camp = cardOf(client, Const::ActorID_Camp);
    BrainState::mana(brain()) = IntFloat::zero;
    drag(camp, onScreen(client, free_cell));
    EXPECT_TRUE(says("ALARM_BATTLE_MANA"));
    EXPECT_EQ(shaken, std::vector{mine_slot});

    // Full mana leaves the missing builder as the reason, so the second message cannot come from
    // the first check.
    BrainState::mana(brain()) = brain().getManaMax();
    BrainState::builders(brain()) = 0;
    drag(camp, onScreen(client, free_cell));
    EXPECT_TRUE(says("ALARM_BATTLE_NOT_ENOUGH_BUILDER"));
    // A refused card must not leave a ghost that waits for a unit.
    EXPECT_EQ(client->getPlayEventMaker()->getWaitSpawn().count(), 0);
}

TEST_F(BattleInput, ASelectedUnitComesAgainAndAgainWhileTheFingerStays) {
    selected = Item{.card = unlockUnit()};
    const double interval = RefMatchConfig::GetValue(Const::MatchConfig_DragSpawnInterval);
    finger(TouchPhase::began, onScreen(client, free_cell));
    EXPECT_EQ(client->getField()->getDomination()->getAreaRenderType(), Const::DominationRenderType_Unit);
    // In two and a half intervals the first unit and two repeats are due, which makes three, and
    // the fourth is still half an interval away. The small time step keeps the repeats close to
    // their moments.
    world.run(2.5 * interval + 0.2, 0.005);
    finger(TouchPhase::ended, onScreen(client, free_cell));
    EXPECT_EQ(requests(), 3);
    world.run(0.5);
    // At least three, as one card may bring more than one unit.
    EXPECT_GE(count(selected->card->getRefId()), 3);
}

TEST_F(BattleInput, AHeldCampMarksTheMinesThatItWouldReach) {
    // The pointer to a member chooses between the marks for a mine and those for a camp. The world
    // runs briefly first, because the marks change during an update.
    const auto marked = [&](MatchClientMinePosition::Marks MatchClientMinePosition::* marks) {
        world.run(0.2);
        return std::ranges::count_if(client->getField()->getDomination()->getMinePositionList(),
                                     [&](const auto& spot) { return (*spot.*marks)[0]->active(); });
    };
    carry(cardOf(client, Const::ActorID_Mine), onScreen(client, free_cell));
    EXPECT_GT(marked(&MatchClientMinePosition::enable_effect_in_mine), 0);
    finger(TouchPhase::ended, onHand());
    EXPECT_EQ(marked(&MatchClientMinePosition::enable_effect_in_mine), 0);

    carry(cardOf(client, Const::ActorID_Camp), onHand() + Float2{100, 0});
    bool reaches_one = false;
    // Where a camp reaches a mine depends on the map, so the finger tries every second column of
    // row 12 until a mark lights up.
    for (int x = 2; x < Const::GridCountX && !reaches_one; x += 2) {
        finger(TouchPhase::moved, onScreen(client, IntVector2(x, 12)));
        reaches_one = marked(&MatchClientMinePosition::enable_effect_in_camp) > 0;
    }
    EXPECT_TRUE(reaches_one);
    finger(TouchPhase::moved, onHand());
    EXPECT_EQ(marked(&MatchClientMinePosition::enable_effect_in_camp), 0);
    finger(TouchPhase::ended, onHand());

    carry(cardOf(client, Const::ActorID_Mine), onScreen(client, free_cell));
    EXPECT_GT(marked(&MatchClientMinePosition::enable_effect_in_mine), 0);
    // The match ends while the card is still held, without a touch that could clear the marks.
    client->getLogicMatchRoom()->endMatch(GameConst::TeamType::none, GameConst::MatchEndReason::Draw);
    EXPECT_EQ(marked(&MatchClientMinePosition::enable_effect_in_mine), 0) << "marks stay after the end";
}

TEST_F(BattleInput, APinchZoomsAndSpringsBack) {
    const NotingOverlay& overlay = overlayOf(client);
    // Two fingers on one point have no distance to compare with.
    finger(TouchPhase::began, {200, 400});
    // With both fingers on one point the distance is 0 and no ratio can be formed. The move to a
    // distance of 50 sets the measure and leaves the scale at 1.
    finger(TouchPhase::began, {200, 400}, 1);
    finger(TouchPhase::moved, {250, 400}, 1);
    EXPECT_EQ(overlay.scale, 1);
    finger(TouchPhase::moved, {300, 400}, 1);
    // The distance grows from 50 to 100, which doubles the scale.
    EXPECT_FLOAT_EQ(overlay.scale, 2);
    // The field follows the middle between the fingers, which goes from 200 over 225 to 250.
    EXPECT_EQ(overlay.scrolled, (Float2{50, 0}));

    finger(TouchPhase::ended, {300, 400}, 1);
    // One finger is left and scrolls by its own 10. The jump from the middle back to this finger
    // must not count.
    finger(TouchPhase::moved, {200, 410});
    EXPECT_EQ(overlay.scrolled, (Float2{50, 10}));
    // The zoom is held for this one second after the last finger is lifted: it is still 2 after
    // 0.9 seconds and back at 1 after 1.5.
    client->getPlayEventMaker()->getInputFSM().SetEffectZoomTime(1);
    finger(TouchPhase::ended, {200, 410});
    world.run(0.9);
    EXPECT_FLOAT_EQ(overlay.scale, 2);
    world.run(0.6);
    EXPECT_EQ(overlay.scale, 1);
}

TEST_F(BattleInput, AnAimedSkillIsUsedWhereTheFingerIsLifted) {
    // The skill belongs to the hero, so he has to be in the field before it can be aimed.
    drag(brain().getHeroCard(), onScreen(client, free_cell));
    world.run(3);
    ASSERT_TRUE(brain().getHeroActor());
    const auto skill = brain().getHeroCard()->skills().at(Const::HeroSkillType_Gather);
    ASSERT_TRUE(skill->getRefSkill()->need_target);
    skill->SetUse();
    ASSERT_EQ(brain().canControlHero(Const::HeroSkillType_Gather, {}, 0), GameConst::CheckControlHeroResult::ok);
    in_hand = Item{Item::Kind::hero_skill, brain().getHeroCard(), skill, skill};
    // Lifting over the hand gives the aim up, so the skill must still be usable when the second
    // round begins. Lifting over the field uses it.
    for (const Float2 end : {onHand(), onScreen(client, IntVector2(12, 20))}) {
        EXPECT_TRUE(skill->CanUse());
        finger(TouchPhase::began, onHand());
        finger(TouchPhase::moved, onScreen(client, free_cell));
        EXPECT_TRUE(skill_target_shown);
        finger(TouchPhase::ended, end);
        world.run(0.4);
    }
    EXPECT_FALSE(skill->CanUse());

    selected = in_hand;  // as after a tap, also while it cools down
    finger(TouchPhase::began, onScreen(client, free_cell));
    finger(TouchPhase::moved, onScreen(client, IntVector2(12, 20)));
    EXPECT_FALSE(skill_target_shown);
}

TEST_F(BattleInput, TheEndOfTheMatchTakesTheCardFromTheFinger) {
    carry(cardOf(client, Const::ActorID_Camp), onHand() + Float2{100, 0});
    EXPECT_TRUE(card_drag_shown);
    // No finger is lifted after this, so the end of the match itself has to take the dragged card
    // away.
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    EXPECT_FALSE(card_drag_shown);
}

// ---- outside of a battle

TEST(FieldTouches, AreRecordedInTheFieldAndClampedToIt) {
    support::World world;
    const auto field = engine::Node::make("field");
    field->setSize({20, 40});
    FieldInputModule::changeFieldTransform(field, IntFloat::one);
    // The widget lies over the field and covers the point that is touched.
    const auto widget = engine::Node::make("widget");
    widget->setSize({200, 200});
    widget->add<engine::Image>();

    const Float2 point = engine::toScreen({50, -5, 0});
    engine::input().touch(0, point, TouchPhase::began);
    world.step();
    // With true a touch that begins on the widget does not count for the field, with false it
    // does. The lift further down counts even with true.
    EXPECT_FALSE(FieldInputModule::IsTouchDown(true));
    EXPECT_TRUE(FieldInputModule::IsTouchDown(false));
    // The field is 20 wide and reaches from -10 to 10, so 50 is brought back to 9 while -5 stays
    // as it is.
    EXPECT_EQ(FieldInputModule::getSnappedCurPos(), Vector2::fromInts(9, -5));
    engine::input().touch(0, point, TouchPhase::ended);
    world.step();
    EXPECT_TRUE(FieldInputModule::IsTouchUp(true));

    field->setSize({1000, 900});
    const RTS::TimeLine::TimeLine_FieldCoordinate grid(field);
    // A column is 1000 / 25 = 40 wide. 499.9 lies 999.9 from the left edge and so in column 24,
    // and a point far below the field falls into row 0.
    EXPECT_EQ(grid.cellFromScreen(engine::toScreen({499.9f, -2000, 0})), IntVector2(24, 0));
    // Column 30 would start at 1200 and is held at 999, just inside the field. Row 2 starts at 2 *
    // 20 = 40.
    EXPECT_EQ(grid.fieldFromCell({30, 2}), (Float2{999, 40}));
}

}  // namespace
}  // namespace tarnhold
