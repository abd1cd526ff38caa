/*
 * Battles are played by touch through robot::Match, and what the hand, its boards and the field
 * overlay show is compared with the simulation behind them. The fixture enters the lobby, and a
 * test then starts a Match, sets the mana it needs, holds, drags or taps a button and waits for a
 * slot to change its state. Expected texts are mostly computed from the simulation's own cards,
 * skills and actors, so they follow the balance tables. Mana has to be set again before each
 * purchase, since the one before has spent some.
 */
#include "core/constants/Const.h"
#include "engine/input/Input.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/PresentationHandles.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/client/MatchClientFactory.h"
#include "match/field/LogicField.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/buildings/MatchClientMine.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefCoopPvE.h"
#include "robot/Match.h"
#include "robot/RareMatches.h"
#include "support/Journey.h"
#include "ui/battle/Hud.h"
#include "ui/battle/boards/UIAbilityBoard.h"
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/field/UIActorStatus.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/hand/UIBattleEffectRoot.h"
#include "ui/battle/legacy/UIMatchStatus.h"
#include "ui/battle/legacy/UIPlayerStatus.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/battle/slots/UICardDeck_Item_Waiting.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/Kit.h"

namespace tarnhold {
namespace {

using robot::Match;

struct Hand : support::Journey {
    using Slot = UICardDeck_ItemBase;
    // Serves both as the card to unlock and as the unit that is placed directly on the field.
    static constexpr int unit = 100;
    static constexpr IntVector2 before_the_castle{12, 9};

    // Runs before each test body, so a Match can be started in its first line.
    Hand() { enterLobby(); }
    static UICardDeck2& hand() { return Match::hand(); }
    static bool isSeen(Ref<Component> part) { return part->node()->activeInScene(); }
    // Just before the finger leaves, another one touches the hand.
    void readAbout(Match& match, Ref<Component> button) {
        // The point lies on the camp's button and is dereferenced unchecked, so that button has to
        // be reachable in the match at hand.
        const Float2 elsewhere = *robot::reachablePoint(hand().item_builtin_camp->node());
        match.hold(button->node());
        wait(1);
        // The robot's own finger is touch 0, so this one takes number 1. With it down, lifting the
        // first must count as the end of reading and not as a press.
        engine::input().touch(1, elsewhere, engine::TouchPhase::began);
        match.lift();
        // Cancelled instead of ended, so that the second finger doesn't press the camp's button.
        engine::input().touch(1, elsewhere, engine::TouchPhase::cancelled);
        wait(1);
    }
};

TEST_F(Hand, ACardIsUnlockedCountsDownGreysExplainsItselfAndDeploys) {
    Match match(*this);
    // Only the first empty place offers an unlock; the one after it has to wait its turn.
    EXPECT_FALSE(hand().getEmptySlotList().at(1)->can_unlock());
    const auto board = UIUnlockBoard::instance();
    // Both touches land before anything settles, and the board has to be usable after them.
    for (int taps = 0; taps < 2; ++taps) touch(hand().getFirstEmptySlot()->GetHitObject());
    settle();
    tap(board->FindItemSlot(unit));
    // The item is chosen first and the mana taken away afterwards, so that the press on the unlock
    // button itself is what gets refused.
    match.setMana(0);
    tap(board->btn_unlock);
    EXPECT_EQ(hand().getSlotIndex(unit), -1) << "it was unlocked without mana";
    EXPECT_EQ(board->select_frame->txt_unlock_cost->color, Slot::color_red);

    match.setMana(200);
    const auto slot = match.unlock(unit);
    const auto card = slot->card();
    EXPECT_EQ(slot->state(), Slot::State_Unlocking);
    // Ten frames make a second, and a started second counts in full: 41 frames give (41 + 9) / 10
    // = 5, and 40 give 4. The other countdowns in these tests are computed in the same way.
    EXPECT_EQ(slot->txt_unlock_remain_time->text, std::to_string((card->getUnlockRemainFrame() + 9) / 10));
    EXPECT_TRUE(board->FindItemSlot(unit)->is_used());
    // The board stays open after an unlock and already aims at the next empty place, index 1.
    EXPECT_EQ(board->target_slot, 1);
    back();
    EXPECT_FALSE(UIUnlockBoard::isShown());
    waitFor("the card", [&] { return slot->state() == Slot::State_Available; });
    EXPECT_EQ(slot->txt_cost->text, std::to_string(card->getTrainingCost()));

    match.setMana(0);
    EXPECT_EQ(slot->state(), Slot::State_NotEnoughMana);
    EXPECT_EQ(slot->image_icon->material, Const::Material_Grayscale_Bright);
    // Exactly the price has to be enough; the slot may not ask for more than the card costs.
    match.setMana(card->getTrainingCost());
    EXPECT_EQ(slot->state(), Slot::State_Available);

    match.hold(slot->GetHitObject());
    EXPECT_TRUE(sees(StringManager::GetUnlockDeckTooltip(unit)));
    EXPECT_TRUE(sees(slot->getCardGrowthLevelString()));
    EXPECT_TRUE(sees(std::to_string(card->CalcHp().toInt())));
    // The tooltip has to stay inside the left edge at x = -225; the extra 0.01 allows for float
    // rounding.
    EXPECT_GE(UICardDeck_Item_Tooltip::instance()->board->worldRect().low.x, -225.01f);
    // Once the finger leaves the hand, the same hold turns from reading into placing: the tooltip
    // gives way to the preview, and lifting deploys the card.
    match.moveTo(before_the_castle);
    EXPECT_FALSE(UICardDeck_Item_Tooltip::isShown());
    EXPECT_TRUE(UIFieldOverlay::of(match.client())->preview->is_visible());
    match.lift();
    waitFor("the unit", [&] { return card->getAmountInField() > 0; });
    EXPECT_FALSE(UIFieldOverlay::of(match.client())->preview->is_visible());
    match.end();
}

TEST_F(Hand, ACampTellsWhatItAddsToAnArmyThatCanStillGrow) {
    // Works on the overlay and on the field alike, because it takes the first camp found below the
    // given component. With no camp there, at(0) throws.
    const auto gain = [](Ref<Component> shown) {
        return all<MatchClientCamp>(shown).at(0)->getActorData()->FindLink("info_text")->get<Text>()->text;
    };
    Match match(*this);
    // The limit is raised step by step until at most 4 of the 60 are left, so the next camp can
    // add only that remainder.
    LogicMatchCardDeck& deck = match.brain().getCardDeck();
    while (deck.getPopulationMax() < IntFloat::fromInt(56)) deck.OnAddCamp();  // of 60
    match.setMana(200);
    match.hold(hand().item_builtin_camp->GetHitObject());
    match.moveTo({8, 7});
    EXPECT_EQ(gain(UIFieldOverlay::of(match.client())), "+4");
    match.lift();
    // From here on the text is read from the camp on the field, no longer from the preview.
    waitFor("the builders", [&] { return !all<MatchClientCamp>(match.client()->getField()).empty(); });
    wait(0.5);
    EXPECT_EQ(gain(match.client()->getField()), "+4");
    // Fills the limit while the first camp is still being built, which leaves that one nothing to
    // add.
    deck.OnAddCamp();
    wait(0.5);
    EXPECT_EQ(gain(match.client()->getField()), "") << "another camp was ready before";
}

TEST_F(Hand, AMineThatFindsNoCrystalsIsRefusedWithAReason) {
    Match match(*this);
    const auto mine = hand().item_builtin_mine;
    match.setMana(200);
    touch(mine->GetHitObject());
    // The first tap already builds the mine. The second must not be taken for another attempt,
    // which would find the crystals used and raise the alarm.
    for (int taps = 0; taps < 2; ++taps) {
        match.holdField({5, 8});
        match.lift();
    }
    ASSERT_FALSE(all<MatchClientMine>(match.client()->getField()).empty());
    EXPECT_FALSE(sees("ALARM_BATTLE_CRYSTALS")) << "the first tap has built it";
    match.play(mine, {19, 8});
    match.hold(mine->GetHitObject());
    // While the finger is still down a bad cell brings no alarm; the refusal comes with the lift.
    match.moveTo({12, 20});
    EXPECT_FALSE(sees("ALARM_BATTLE_CRYSTALS"));
    match.lift();
    EXPECT_TRUE(sees("ALARM_BATTLE_CRYSTALS")) << "those lie beyond the player's land";
}

TEST_F(Hand, ACasualMatchDrawsCardsAtRandom) {
    // A card id that stands for a draw; the card that comes out is checked to be of tier 1.
    constexpr int any_of_first_tier = -10;
    Match match(*this, robot::playCasualMatch(*this));
    auto deck = match.brain().getDeckList();
    deck.push_back(makeShared<BattleCardItem>(any_of_first_tier, 1, 0));
    match.brain().ReplaceDeckList(deck);
    // In the first round the place tapped is the random button itself. In the second it isn't, so
    // the card has to travel there under its cover.
    for (const int index : {0, 1}) {
        SCOPED_TRACE(index);
        const auto place = hand().getFirstEmptySlot();
        ASSERT_EQ(place->is_random_btn(), index == 0) << "to any other place the card has to fly";
        match.setMana(200);
        tap(place->GetHitObject());
        tap(UIUnlockBoard::instance()->FindItemSlot(any_of_first_tier));
        tap(UIUnlockBoard::instance()->btn_unlock);
        waitFor("the cover", [] { return isSeen(hand().item_random_effect); });
        const auto slot = hand().getDeckItem(index);
        // The card is known to the slot while the cover still hides it, so its content can be
        // checked before tr_pivot is shown. The assertion guards the dereference that follows.
        ASSERT_TRUE(slot->card());
        EXPECT_EQ(slot->card()->getRefActor()->tier, 1);
        EXPECT_FALSE(slot->tr_pivot->active());
        waitFor("the card", [] { return !isSeen(hand().item_random_effect); });
        EXPECT_TRUE(slot->tr_pivot->active());
    }
    match.end();
}

TEST_F(Hand, TheCastleIsUpgraded) {
    Match match(*this);
    const auto button = hand().item_tier_upgrade;
    const auto price = [](int key) { return std::to_string(RefMatchConfig::GetValueInt(key)); };
    match.setMana(200);
    match.unlockUnit();
    // The unlock has spent mana. Refilled, the number of cards is the only thing that holds the
    // upgrade back.
    match.setMana(200);
    EXPECT_EQ(button->state(), UICardDeck_Item_Upgrade::State_NotEnoughCards_);
    EXPECT_EQ(button->txt_cards->text, "1/2");
    // A press on the button that can't buy yet explains the next tier instead.
    tap(button);
    EXPECT_TRUE(sees(uiText("BATTLE_TOOLTIP_UPGRADE", 2)));
    match.unlockUnit();
    // With two cards the count is met, so now the missing mana must be the reason given.
    match.setMana(0);
    EXPECT_EQ(button->state(), UICardDeck_Item_Upgrade::State_NotEnoughMana_);
    EXPECT_EQ(button->txt_cost->text, price(Const::MatchConfig_Upgrade_Tier2_Cost));

    match.setMana(200);
    readAbout(match, button);
    EXPECT_EQ(button->state(), UICardDeck_Item_Upgrade::State_Available_) << "reading about the next tier bought it";
    tap(button);
    const auto castle = match.brain().getTownHallActor();
    waitFor("the builders", [&] { return button->state() == UICardDeck_Item_Upgrade::State_WaitUpgradeTime_; });
    EXPECT_EQ(button->txt_upgrade_remain_time->text, std::to_string((castle->getUpgradeRemainFrame() + 9) / 10));
    // The price already belongs to tier 3 while tier 2 is still being built.
    EXPECT_EQ(button->txt_cost->text, price(Const::MatchConfig_Upgrade_Tier3_Cost));

    const auto board = UIUnlockBoard::instance();
    tap(hand().getFirstEmptySlot()->GetHitObject());
    // Tab 2 holds cards of the tier under construction. They can be looked at, but a tap selects
    // nothing until the simulation reports tier 2.
    tap(board->btn_tabs[2]);
    const auto item = all<UIUnlockBoard_CardItem>(board).at(0);
    tap(item);
    EXPECT_FALSE(board->cur_selected()) << "a card of the next tier was chosen";
    waitFor("the tier", [&] { return match.brain().getTier() == 2; }, 90);
    // Gives the board time to take over the new tier before the same item is tapped again.
    wait(0.3);
    tap(item);
    EXPECT_EQ(board->cur_selected(), item);
    EXPECT_TRUE(sees(StringManager::GetCastleTier(2)));
}

TEST_F(Hand, TheHeroFightsReturnsFallsAndRevives) {
    Match match(*this);
    const auto hero = hand().item_hero;
    const auto skill = hand().item_hero_skill;
    const auto order = hand().item_return;
    const auto card = match.brain().getHeroCard();
    // Used for both sorties. It returns only when the button itself shows the hero in the field,
    // so skill and order can be asked about right after.
    const auto sendOut = [&] {
        match.setMana(200);
        match.play(hero, before_the_castle);
        waitFor("the hero", [&] { return hero->state() == Const::HeroState_InField; });
    };
    EXPECT_EQ(skill->state(), UICardDeck_Item_HeroSkill::State_Hero_In_Deck);
    sendOut();
    EXPECT_FALSE(hero->IsInteractable());

    // The simulation and the button have to agree that the skill is ready; either alone could be a
    // frame ahead.
    waitFor("the skill", [&] { return skill->skill()->CanUse() && skill->IsInteractable(); }, 90);
    const int price = skill->skill()->getMana();
    EXPECT_EQ(skill->txt_cost->text, std::to_string(price));
    // One below the price is the nearest amount that has to turn the cost red.
    match.setMana(price - 1);
    EXPECT_EQ(skill->txt_cost->color, Slot::color_red);
    match.setMana(200);
    readAbout(match, skill);
    EXPECT_TRUE(skill->skill()->CanUse()) << "reading what the skill does used it";
    match.hold(skill->node());
    // A skill with a target is dragged onto a cell, and one without is used by lifting the finger
    // on the button, so the test holds for either kind of hero.
    if (needsTarget(skill->skill())) match.moveTo({12, 12});
    match.lift();
    waitFor("its cool-down", [&] { return isSeen(skill->txt_unlock_remain_time); });
    EXPECT_EQ(skill->txt_unlock_remain_time->text, std::to_string((skill->skill()->getRemainCoolTime() + 9) / 10));

    waitFor("the order", [&] { return order->skill()->CanUse(); }, 90);
    readAbout(match, order);
    EXPECT_FALSE(order->is_cancel_return()) << "reading what the order does gave it";
    // A slow device: the match runs fast to catch up, and the finger leaves early in a long frame.
    TimeScaleControl::setScale(TimeScaleControl::global, 4);
    match.hold(order->node());
    // The finger is raised by a raw event and not by match.lift(), so that the single long frame
    // after it has to deal with the release.
    engine::input().touch(0, engine::mouse().position, engine::TouchPhase::ended, true);
    frame(0.6);
    // Set back before the waits, which would otherwise run at four times the speed.
    TimeScaleControl::setScale(TimeScaleControl::global, 1);
    // Once the order is given, the same button offers to take it back, which is how the retreat is
    // recognised.
    waitFor("the retreat", [&] { return order->is_cancel_return(); });
    waitFor("its return", [&] { return hero->state() == Const::HeroState_OnDeck_Alive; }, 60);
    wait(1);
    EXPECT_FALSE(order->is_cancel_return());
    // The hero keeps its wounds on the way home: the gauge in the hand shows the ratio kept by the
    // card, within 0.05.
    EXPECT_NEAR(hero->gauge_hp->target->fill_amount, card->hp_ratio(), 0.05);

    sendOut();
    // The blow far exceeds any plausible health, so the hero falls at once instead of after a
    // fight of unknown length.
    match.brain().getHeroActor()->AddDamage(*match.opponent().getTownHallActor(), IntFloat::fromInt(99999),
                                            Const::DamageType_Melee, false);
    waitFor("its fall", [&] { return hero->state() == Const::HeroState_OnDeck_Dead; });
    wait(2);
    EXPECT_EQ(hero->revive_time->text, std::to_string((card->revive_remain_frame() + 9) / 10));
    EXPECT_FALSE(isSeen(hero->gauge_hp));
    waitFor("its revival", [&] { return hero->IsInteractable(); }, 120);
    EXPECT_FALSE(isSeen(hero->revive_time));
}

struct HandInSeat : Hand, testing::WithParamInterface<Match::Seat> {};
// Each test of this suite runs twice, once from the lower and once from the upper seat.
INSTANTIATE_TEST_SUITE_P(, HandInSeat, testing::Values(Match::Seat::lower, Match::Seat::upper));

TEST_P(HandInSeat, BarsFollowTheirActorsAndVanishInTheFog) {
    Match match(*this, GameConst::MatchType::ranked, GetParam());
    // The upper seat sees the field mirrored, which the position checks at the end depend on.
    ASSERT_EQ(match.client()->isMirror(), GetParam() == Match::Seat::upper);
    const auto field = match.client()->getField();
    const auto& bars = UIFieldOverlay::of(match.client())->status_root->item_dic();
    // Gives nothing for an actor that has no bar yet, so the wait below can use it as a condition.
    const auto barOf = [&](Ptr<LogicActor> actor) { return bars.get(field->getClientActor(actor)); };
    const auto own = match.place(match.brain(), unit, before_the_castle);
    const auto other = match.place(match.opponent(), unit, {12, 35});
    waitFor("both", [&] { return barOf(own) && barOf(other) && !own->isDeploying() && !other->isDeploying(); });
    EXPECT_FALSE(isSeen(barOf(own)->hp_gauge)) << "nothing has hurt it";

    // Each is hurt in the other's name with the same 20 points, since a bar is shown only for a
    // wounded unit.
    for (const auto& actor : {own, other})
        actor->AddDamage(actor == own ? *other : *own, IntFloat::fromInt(20), Const::DamageType_Melee, false);
    wait(0.3);
    EXPECT_TRUE(isSeen(barOf(own)->hp_gauge));
    EXPECT_NEAR(barOf(own)->hp_gauge->fill_amount, own->getHpRatio().toFloat(), 0.01);
    EXPECT_NE(barOf(own)->hp_gauge->sprite, barOf(other)->hp_gauge->sprite);
    const auto isRevealed = [&] { return other->isFogRevealed(match.brain().getTeamType()); };
    // The other unit may still be revealed at first, so its bar is judged only after the fog has
    // closed over it.
    waitFor("the fog", [&] { return !isRevealed(); }, 5);
    // The short waits here and below let the overlay follow a change that the simulation has
    // already made.
    wait(0.2);
    EXPECT_FALSE(isSeen(barOf(other)->hp_gauge));

    const float start = barOf(own)->node()->worldPosition().y;
    // The units walk towards each other, so no command is needed to bring the other one out of the
    // fog.
    waitFor("their meeting", isRevealed, 60);
    wait(0.2);
    EXPECT_TRUE(isSeen(barOf(other)->hp_gauge));
    const Float3 bar = barOf(own)->node()->worldPosition(),
                 figure = field->getClientActor(own)->node()->worldPosition();
    // The own unit walks up the screen from either seat. Its bar must have risen by more than 20,
    // stay within 1 of the figure sideways and hang 10 to 50 above it.
    EXPECT_GT(bar.y, start + 20);
    EXPECT_NEAR(bar.x, figure.x, 1);
    EXPECT_NEAR(bar.y, figure.y + 30, 20);
}

TEST_F(Hand, TheFieldZoomsAboutTheFingerAndComesBackFromATarget) {
    Match match(*this);
    const auto zoom = UIFieldOverlay::of(match.client())->zoom_control;
    const auto field = match.client()->getField();
    const auto castle = field->getClientActor(Ptr<LogicActor>(match.brain().getTownHallActor()));
    const auto onScreen = [&] { return engine::toScreen(castle->node()->worldPosition()); };
    const Float2 held = onScreen();
    // Asks for 3 and gets the limit of 2.5. The castle was under the finger and may not move by
    // more than a tenth of a unit meanwhile.
    zoom->ChangeZoom(held, 3);
    EXPECT_EQ(zoom->zoom(), 2.5f);
    EXPECT_LT(length(onScreen() - held), 0.1f);
    // A drag far beyond the field's size stops with its left edge at x = -225, so no empty ground
    // comes into view.
    zoom->ScrollField({}, {9999, 0});
    EXPECT_NEAR(field->zoom_root->worldRect().low.x, -225, 0.1);
    // Zooming out undoes the scroll as well: the castle is back where it was before the first
    // zoom.
    zoom->ChangeZoom(held, 0.5f);
    EXPECT_LT(length(onScreen() - held), 0.1f);

    zoom->ZoomHold(true);
    // The field is zoomed to 2 on arrival, and two seconds later it has returned without being
    // told to, though zooming was set to hold.
    zoom->MoveToTargetZoom(castle, 2, 2, false, false, 0, 0);
    wait(1.5);
    EXPECT_EQ(zoom->zoom(), 2);
    wait(2);
    EXPECT_LT(length(onScreen() - held), 0.1f);
}

TEST_F(Hand, ACardOfSeveralUnitsGreysWhenOnlyOneHasRoom) {
    Match match(*this, GameConst::MatchType::co_op_pve);
    match.setMana(100);
    auto& deck = match.brain().getCardDeck();
    const auto cards = deck.getViewCards();
    // The hand may have empty places, so the pointer is tested before anything is asked of the
    // card.
    const auto card = std::ranges::find_if(
        cards, [](const auto& one) { return one && one->isCharacter() && !one->isLock() && one->getSpawnCount() > 1; });
    ASSERT_NE(card, cards.end());
    const auto slot = hand().getDeckItemFromRefID((*card)->getRefId());
    ASSERT_EQ(slot->state(), Slot::State_Available);
    // Leaves room for just one of the card's units. With a limit of 20, a population of 5 and
    // units of 2, it adds 13, and 18 of 20 are taken: one unit fits, two don't.
    deck.addPopulation(deck.getPopulationMax() - deck.getPopulation() - (*card)->getRefActor()->population);
    // The slot notices the new population in its next update.
    frame();
    EXPECT_EQ(slot->state(), Slot::State_NotEnoughPopulation);
}

// The replay runs the same commands without a hand.
TEST_F(Hand, CoopPicksAGreetingAndTheCyclingHandLeaveTheSimulationAlone) {
    Match match(*this, GameConst::MatchType::co_op_pve);
    const auto hashOf = [](const LogicMatchRoom& room) {
        // Equal hashes stand for equal rooms, so a live match and its replay can be compared by
        // one number.
        StateHash hash;
        room.hashState(hash);
        return hash.value();
    };
    const auto abilities = match.brain().getPlayerAbility();
    const auto board = UIAbilityBoard::instance();
    // To a further pick, or once more to an old one.
    const auto call = [&] {
        using namespace GameConst::SyncEventCustom;
        // The request travels as an event of the match, so it becomes part of what the replay
        // repeats.
        match.brain().reqPlayEvent(SyncConst::Event_Custom, {makeParamIValue(Type::select_ability_start, 0)});
        wait(0.5);
    };
    int cycled = 0;
    bool picked = false;
    // Ends once two cards have cycled and an ability was picked. After 200 turns it gives up, and
    // the assertions below report what didn't happen.
    for (int turn = 0; turn < 200 && (cycled < 2 || !picked); ++turn) {
        wait(1);
        if (abilities->getRemainSelectCount() > 0) {
            if (!board->isOpen()) tap(hand().item_btn_ability);
            // Kept to show that closing and reopening the board doesn't deal a new offer.
            const auto offered = board->arr_ability[1]->ref_ability;
            tap(hand().item_btn_ability);  // a touch beside the board closes it, and the button opens it again
            ASSERT_EQ(board->arr_ability[1]->ref_ability, offered);
            tap(board->arr_ability[1]);
            const std::string chosen = board->txt_ability_desc->text;
            // Another request while the choice is open may not disturb what the player has
            // selected.
            call();
            EXPECT_EQ(board->txt_ability_desc->text, chosen);
            const int left = abilities->getRemainSelectCount();
            tapText("ABILITY_BOARD_TAKE");
            waitFor("the pick", [&] { return abilities->getRemainSelectCount() < left; });
            // After the pick the board opens again only if further picks remain; a request with
            // none left must not bring back the old one.
            call();
            EXPECT_EQ(board->isOpen(), abilities->getRemainSelectCount() > 0);
            picked = true;
        }
        for (int index = 0; index < hand().deck_item_count() && !board->isOpen(); ++index) {
            const auto slot = hand().getDeckItem(index);
            const auto next = hand().item_waiting_card->card();
            // A slot is passed over while the hand is still moving, when it is empty or when its
            // card can't be played now.
            if (hand().getUpdateLockDeckState() || !slot->card() || slot->state() != Slot::State_Available) continue;
            match.play(slot, before_the_castle);
            waitFor("the hand", [] { return !hand().getUpdateLockDeckState(); });
            frame();
            // Counts a play only if the card that was waiting has arrived in the very place that
            // was emptied.
            cycled += next && hand().getDeckItem(index)->card() == next;
        }
    }
    UIEmotionBoard::instance()->send(UIMatchEmotion::type_emotion, UIMatchEmotion::Emotion_Index_Hello);
    wait(2);
    ASSERT_GE(cycled, 2);
    ASSERT_TRUE(picked);

    // Hashes are kept by frame number, and emplace ignores a frame seen before, so the wait ends
    // with 21 different frames.
    std::map<int, std::uint64_t> played;
    waitFor("some frames",
            [&] { return played.emplace(match.room().getFrame(), hashOf(match.room())), played.size() > 20; });
    match.surrender();
    const auto replay = MatchClientFactory::getSingleton()->createReplayFromMatchOver(match.client());
    const auto& room = replay->getLogicMatchRoom();
    // A step of the replay may pass several frames at once. With 21 recorded ones it need not stop
    // at a particular frame, just at any of them; if it meets none, at() throws below.
    for (int frames = 0; frames < 9000 && !(room && played.contains(room->getFrame())); ++frames) frame(0.1);
    EXPECT_EQ(hashOf(*room), played.at(room->getFrame()));
}

// One after the other, so that each finds what the one before has left.
TEST_F(Hand, EveryKindOfMatchIsPreparedWithAllScreens) {
    using namespace GameConst::MatchType;
    // builds tells whether mine and castle upgrade are offered, starts_empty whether all places
    // for cards are empty at the beginning.
    struct Kind {
        int type;
        bool builds, starts_empty;
    };
    for (const auto [type, builds, starts_empty] : {Kind{ranked, true, true},
                                                    {co_op_pve, false, false},
                                                    {arena, true, true},
                                                    {challenge, false, false},
                                                    {training, true, true},
                                                    {single_mode, false, false}}) {
        SCOPED_TRACE(type);
        Match match(*this, type);
        EXPECT_FALSE(UIPlayerStatus::isShown() || UIMatchStatus::isShown()) << "a superseded screen is up";
        EXPECT_EQ(isSeen(hand().item_builtin_mine), builds);
        EXPECT_EQ(isSeen(hand().item_tier_upgrade), builds);
        EXPECT_EQ(isSeen(hand().item_btn_ability), type == co_op_pve);
        EXPECT_EQ(std::ssize(hand().getEmptySlotList()) == hand().deck_item_count(), starts_empty);
        // Slots left over from the match before would make the root hold more children than the
        // hand counts.
        EXPECT_EQ(hand().tr_deck_root->childCount(), hand().deck_item_count());
        match.end();
        // The hand outlives the match, so it has to be hidden when the match ends.
        EXPECT_FALSE(isSeen(Ref(&hand())));
    }
}

TEST_F(Hand, WhatARecordingDoesWithoutStaysHidden) {
    const auto options = UIRecord_Option::instance();
    // Called in two matches, to show that the choices made in the first still hold in the second.
    const auto expectBareField = [](const Match& match) {
        EXPECT_FALSE(isSeen(UIMatchStatus2::instance()->txt_remain_time));
        EXPECT_FALSE(UIBattleEffectRoot::isShown());
        const auto overlay = UIFieldOverlay::of(match.client());
        EXPECT_EQ(overlay->zoom_control->btn_zoom_hold->label_text->color, ColorList::blue);
    };
    {
        Match match(*this);
        // Set before Show(), so that the board opens with it in force.
        options->use_authority = true;
        options->Show();
        frame();
        // The touchable part is two levels above the check mark, hence the double parent().
        for (const auto& check : options->arr_tr_check) tap(check->parent()->parent());
        options->Hide();
        expectBareField(match);
        match.end();
    }
    Match match(*this, GameConst::MatchType::ranked);
    expectBareField(match);
    // A hold brings no tooltip now, but dragging must still work: the preview appears, only
    // without name and range.
    match.hold(match.unlockUnit()->GetHitObject());
    EXPECT_FALSE(UICardDeck_Item_Tooltip::isShown());
    match.moveTo(before_the_castle);
    const auto preview = UIFieldOverlay::of(match.client())->preview;
    ASSERT_TRUE(preview->is_visible());
    EXPECT_FALSE(isSeen(preview->txt_name) || preview->attack_range->active());
    match.lift();
    match.surrender();
    tap(UINewMatchOver::instance()->btn_replay);
    const auto replay = waitFor<UIReplay2>();
    EXPECT_FALSE(replay->tr_parent[0]->active());
    // The replay's controls come back by the option alone, without leaving the replay.
    options->OnBtnCheckOption(UIRecord_Option::key_index_replay_ui);
    EXPECT_TRUE(replay->tr_parent[1]->active());
}

}  // namespace
}  // namespace tarnhold
