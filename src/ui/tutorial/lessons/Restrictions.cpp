// What the player may touch during a lesson, and the finger that shows it.
#include "engine/loop/Clocks.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/tutorial/director/ProductionManager.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {
namespace {

// A row of the table below, picked by hold_index. The brain gets the position as one vector and
// the spread as two separate numbers.
struct SpawnHold {
    IntVector2 position, spread;
};
// The first camp, the first archers, the first hound, the pack of hounds, the hero.
const std::array<SpawnHold, 5> hold_spawn_positions{{{{15, 9}, {0, 0}},
                                                     {{-143, -144}, {10, 5}},
                                                     {{-119, -39}, {0, 0}},
                                                     {{-119, -112}, {10, 0}},
                                                     {{-119, -135}, {0, 0}}}};

}  // namespace

// ---- the hand

void UITutorial_TEST::LockExcludeFunction(ExcluedeOpenFuncionType type) {
    using enum ExcluedeOpenFuncionType;
    // Relies on Non being the lowest and Hero the highest enumerator. A value outside that range
    // leaves the locks as they are.
    if (type < Non || type > Hero) return;
    // Non opens everything, and another type locks all but its own: with Camp, the camp stays open
    // while mine, cards and hero are locked.
    const auto locked_but_for = [type](ExcluedeOpenFuncionType own) { return type != Non && type != own; };
    const Ref<UICardDeck2> hand = UICardDeck2::instance();
    hand->item_hero->SetLockEvent(locked_but_for(Hero));
    // The tier upgrade has no type of its own, so each type but Non locks it.
    hand->item_tier_upgrade->SetLockEvent(type != Non);
    hand->item_builtin_camp->SetLockEvent(locked_but_for(Camp));
    hand->item_builtin_mine->SetLockEvent(locked_but_for(Mine));
    hand->LockDeckCardEvent(locked_but_for(Card));
    // Camp and mine are blocked in the match's brain as well as in the hand. Without a tutorial
    // brain only the slots change.
    if (const auto brain = getPlayerBrain()) {
        brain->BlockBuildCamp(locked_but_for(Camp));
        brain->BlockBuildMine(locked_but_for(Mine));
    }
}

// If no slot holds the card, the state left by LockExcludeFunc_Card stays. Otherwise the cards are
// all locked first and the one is opened after that; in the reverse order it would be locked
// again.
void UITutorial_TEST::LockExcludeFunc_OneCard(int ref_id) {
    LockExcludeFunc_Card();
    const auto slot = UICardDeck2::instance()->getDeckItemFromRefID(ref_id);
    if (!slot) return;
    UICardDeck2::instance()->LockDeckCardEvent(true);
    slot->SetLockEvent(false);
}

// Uses the items' tutorial lock, which is set and lifted by other calls than the SetLockEvent of
// LockExcludeFunction. An index that matches no controller does nothing.
void UITutorial_TEST::blockController(int index, bool block) {
    const auto set = [block](const auto& item) { block ? item->SetLockForTutorial() : item->UnlockForTutorial(); };
    const Ref<UICardDeck2> hand = UICardDeck2::instance();
    if (index == controller_index_camp) set(hand->item_builtin_camp);
    if (index == controller_index_mine) set(hand->item_builtin_mine);
    if (index == controller_index_tierup) set(hand->item_tier_upgrade);
    if (index == controller_index_hero) set(hand->item_hero);
}

void UITutorial_TEST::BlockAllController() {
    // Needs the controller indices to be consecutive, with camp first and hero last.
    for (int index = controller_index_camp; index <= controller_index_hero; ++index) BlockController(index);
}

void UITutorial_TEST::ReleaseAllBlockedController() {
    for (int index = controller_index_camp; index <= controller_index_hero; ++index) ReleaseBlockController(index);
}

void UITutorial_TEST::ForceClearDeckSelectedItem() {
    UICardDeck2::instance()->ForceClearSelectedItem();
}

void UITutorial_TEST::HoldSpawnPosition(int hold_index) {
    const auto brain = getPlayerBrain();
    // Valid indices run from 0 to 4; others are ignored and an earlier hold stays. Index 1, for
    // example, holds (-143, -144) with a spread of 10 and 5.
    if (!brain || hold_index < 0 || hold_index >= std::ssize(hold_spawn_positions)) return;
    const auto [position, spread] = hold_spawn_positions[hold_index];
    brain->LockSpawnPosition(Vector2::fromInts(position.x, position.y), spread.x, spread.y);
}

void UITutorial_TEST::ReleaseHoldedSpawnPosition() {
    if (const auto brain = getPlayerBrain()) brain->ReleaseSpawnPosition();
}

void UITutorial_TEST::BlockSelection(bool block) {
    // Takes the first node below the director that has pointer events, even an inactive one.
    // Blocking makes its image touchable, and releasing makes it untouchable.
    const auto triggers = node()->below<engine::PointerEvents>(Inactive::count);
    if (const auto image = triggers.empty() ? nullptr : triggers.front()->node()->get<Image>())
        image->touchable = block;
}

// ---- the lock

void UITutorial_TEST::TouchLockFieldFingerTarget() {
    if (const auto places = fieldPositions(); places.size() >= 2)
        UITargetLock::instance()->TouchLockFieldFingerTarget(places[0], places[1]);
}

void UITutorial_TEST::TouchLockOthersFieldInputData() {
    // Uses the second and third position of the step, so a step with fewer than three sets no lock
    // here.
    if (const auto places = fieldPositions(); places.size() >= 3)
        UITargetLock::instance()->TouchLockOthersField(places[1], places[2]);
}

void UITutorial_TEST::TouchLockOthersFieldHalf(bool left) {
    using enum TutorialSubStep::TargeType;
    UITargetLock::instance()->TouchLockHalfField(left);
    const auto step = GetCurrentSubStep();
    // For a camp or mine step the slot's icon, found by the target search, is handed over as a
    // second target after the half has been set.
    if (step && (step->target_type == Slot_Camp || step->target_type == Slot_Mine))
        UITargetLock::instance()->SetTargetSecond(step->tr_target);
}

void UITutorial_TEST::TouchLockOthersField() {
    UITargetLock::instance()->TouchLockOthersField();
}

void UITutorial_TEST::TouchLockOthersStage3Aela() {
    UITargetLock::instance()->TouchLockStage3Aela();
}

void UITutorial_TEST::TouchLockLupineBerserker() {
    UITargetLock::instance()->TouchLockLupineBerserker();
}

void UITutorial_TEST::TouchLockOthersFieldCenterRight() {
    UITargetLock::instance()->TouchLockOthersFieldCenterRight();
}

void UITutorial_TEST::TouchLockOthersFieldCenter() {
    UITargetLock::instance()->TouchLockOthersFieldCenter();
}

void UITutorial_TEST::TouchLockOthersFieldLeft() {
    UITargetLock::instance()->TouchLockOthersFieldLeft();
}

void UITutorial_TEST::TouchLockOthersFieldCenterDown() {
    UITargetLock::instance()->TouchLockOthersFieldDown();
}

void UITutorial_TEST::SpawnLock() {
    UITargetLock::instance()->ScreenLock();
    UIBattle::instance()->ResetSelectedCard();
}

// ---- pointing

void UITutorial_TEST::MoveFingerToTarget() {
    const auto places = fieldPositions();
    const auto castle = castleAnchor();
    // The order of these tests matters: places that aren't empty prove that there is a current
    // step, so it may be dereferenced in the last one.
    if (places.empty() || !castle || !GetCurrentSubStep()->tr_target) return;
    // Brought into the director's own space, the one castleAnchor uses, so that both ends of the
    // drag can be mixed.
    const Float3 from = node()->toLocal(GetCurrentSubStep()->tr_target->worldPosition());
    run(dragFinger({from.x, from.y}, *castle + places[0]));
}

// Again and again, slower towards the end, with a rest at both ends.
Routine UITutorial_TEST::dragFinger(Float2 from, Float2 to) {
    float way = 0;
    // Ends once the director has moved to another sub step, which is checked after each frame.
    for (const int step = _cur_sub_step_index; step == _cur_sub_step_index;) {
        production_manager->placeFinger(lerp(from, to, way), false);
        if (way == 0 || way == 1) co_await Seconds{0.1};
        // The speed falls from 2.4 per second at the start to 0.4 at the end. With 1.2 in place of
        // 1 it doesn't reach zero, so a drag takes about 0.9 seconds. The min makes the end
        // exactly 1, on which the comparisons with 1 rely; the next pass then starts again at 0.
        way = way == 1 ? 0 : std::min(1.0f, way + 2 * static_cast<float>(engine::delta()) * (1.2f - way));
        co_await NextFrame{};
    }
}

void UITutorial_TEST::SetEffectFieldTarget(int effect_index) {
    if (!fieldPositions().empty()) production_manager->SetFieldTargetEffect(*GetCurrentSubStep(), effect_index);
}

void UITutorial_TEST::ClearSelectEffect(int index) {
    production_manager->ClearEffect(index);
}

void UITutorial_TEST::OffCircleFade() {
    setShown(production_manager->circle_fade, false);
}

void UITutorial_TEST::TargetEnable(bool enabled) {
    const auto step = GetCurrentSubStep();
    // Only a button on the target's own node counts, not one below it.
    if (const auto button = step && step->tr_target ? step->tr_target->get<Button>() : nullptr)
        button->setEnabled(enabled);
}

Routine UITutorial_TEST::switchTarget(bool active, float delay) {
    // The step is taken before the wait, so the switch still concerns the step it was asked for if
    // the director has moved on by then. The paths are looked up after the wait and so find
    // objects made meanwhile.
    const auto step = GetCurrentSubStep();
    if (!step) co_return;
    if (delay > 0) co_await Seconds{delay};
    setShown(step->tr_target, active);
    for (const std::string& path : step->array_active_target) setShown(engine::sceneTop().find(path), active);
}

}  // namespace tarnhold
