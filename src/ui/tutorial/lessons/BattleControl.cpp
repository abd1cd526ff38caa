// What the director changes in the simulation, between its frames, and what it waits for there.
#include "core/time/FrameTime.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_TutorialAI.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/field/UIMineEffectRoot.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_QuestItem.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {
namespace {

// Removal goes by id and type, so each lesson effect has an id of its own to be found again by.
constexpr auto tutorial_unit_set_stun_id = GameConst::BuffID::makeID("tutorial.unit.stus");
constexpr auto tutorial_unit_add_hp_buff_id = GameConst::BuffID::makeID("tutorial.unit.add.hp");
constexpr auto tutorial_hero_attack_buff_id = GameConst::BuffID::makeID("tutorial.hero.attack");
constexpr int default_unlock_seconds = 3;
constexpr float polling_interval = 0.1f;

void addLessonBuff(LogicActor& actor, Const::BuffID id, Const::BuffType type, int frames, int value) {
    actor.AddBuffEffect(actor.getTeamType(), actor.getID(), id, type, frames, IntFloat::fromInt(value), {});
}

// In this order: a step before the update would leave a unit its old hit points under the new maximum.
void applyBuffsNow(LogicActor& actor) {
    actor.ForceStartBuffUpdate();
    actor.doStep();
}

void stunAll(const std::vector<Ptr<LogicActor>>& actors) {
    // INT32_MAX frames are over a year even at 60 a second, so in practice the stun lasts until
    // wakeAll removes it.
    for (const auto& actor : actors)
        addLessonBuff(*actor, tutorial_unit_set_stun_id, Const::BuffType_Stun, INT32_MAX, 1);
}

void wakeAll(const std::vector<Ptr<LogicActor>>& actors) {
    for (const auto& actor : actors) actor->RemoveBuffEffect(tutorial_unit_set_stun_id, Const::BuffType_Stun);
}

Shared<LogicMatchCard> cardInSlot(int slot_index) {
    const auto slot = UICardDeck2::instance()->getDeckItem(slot_index);
    return slot ? slot->card() : nullptr;
}

Routine holdUnlockTime(int slot_index, int seconds) {
    // Sets the same remaining time every 0.1 seconds, so the countdown keeps being put back. The
    // slot is read anew in each pass, since its card may have changed or gone. The loop has no
    // exit; stopping the director's routines ends it.
    for (;;) {
        if (const auto card = cardInSlot(slot_index)) card->UnlockSecond(static_cast<float>(seconds));
        co_await Seconds{polling_interval};
    }
}

Routine capUnlockTime(int slot_index, float seconds) {
    while (!cardInSlot(slot_index)) co_await Seconds{polling_interval};
    const auto card = cardInSlot(slot_index);
    // Only shortens: with a cap of 3 seconds, a card with 5 left is set to 3, and one with 1 left
    // keeps it.
    if (FrameTime::TimeToFrameRound(seconds) < card->getUnlockRemainFrame()) card->UnlockSecond(seconds);
}

}  // namespace

// ---- stuns and buffs

void UITutorial_TEST::StunFieldAllActors() {
    stunAll(getAllActors());
}

void UITutorial_TEST::StunOpponentAllActors() {
    stunAll(getActorList(Side::opponent));
}

void UITutorial_TEST::StunFieldActors(int ref_id) {
    stunAll(ofKind(getAllActors(), ref_id));
}

Routine UITutorial_TEST::keepStunned(int ref_id) {
    // Renewed every 0.3 seconds so that units deployed during the step are stunned as well. The
    // loop ends with the step's routines, but they remove no stun; that takes one of the restoring
    // calls.
    for (;;) {
        StunFieldActors(ref_id);
        co_await Seconds{0.3};
    }
}

void UITutorial_TEST::RestoreSturnAllActors() {
    wakeAll(getAllActors());
}

void UITutorial_TEST::RestoreStunOpponentActors() {
    wakeAll(getActorList(Side::opponent));
}

void UITutorial_TEST::ResotreStunFieldActors(int ref_id) {
    wakeAll(ofKind(getAllActors(), ref_id));
}

void UITutorial_TEST::AddBuffHpActors(int ref_id) {
    for (const auto& actor : ofKind(getActorList(Side::player), ref_id)) {
        addLessonBuff(*actor, tutorial_unit_add_hp_buff_id, Const::BuffType_Hp_Max, INT32_MAX, 100);
        applyBuffsNow(*actor);
    }
}

void UITutorial_TEST::AddHeroPowerUpEffect(int power_multiplier) {
    const auto hero = getPlayerBrain() ? getPlayerBrain()->getHeroActor() : nullptr;
    if (!hero) return;
    addLessonBuff(*hero, tutorial_hero_attack_buff_id, Const::BuffType_AttackPower, 99999, power_multiplier);
    applyBuffsNow(*hero);
}

void UITutorial_TEST::RemoveHeroPowerUpEffect() {
    const auto hero = getPlayerBrain() ? getPlayerBrain()->getHeroActor() : nullptr;
    if (!hero) return;
    hero->RemoveBuffEffect(tutorial_hero_attack_buff_id, Const::BuffType_AttackPower);
    // The removal, like the adding, is followed by an update, so that it takes effect at once.
    applyBuffsNow(*hero);
}

void UITutorial_TEST::RemoveOpponentHeroBuff() {
    if (const auto brain = getOpponentBrain()) brain->RemoveActorBuff();
}

void UITutorial_TEST::zoomToOwnActor(int ref_id) {
    const Actors actors = ofKind(getActorList(Side::player), ref_id);
    if (actors.empty() || !getClientActor(actors.front())) return;
    LogicActor& actor = *actors.front();
    // Shares its id with AddHeroPowerUpEffect, so RemoveHeroPowerUpEffect names this one too if
    // its 50 frames aren't over. No immediate update is forced here.
    if (actor.isHero()) addLessonBuff(actor, tutorial_hero_attack_buff_id, Const::BuffType_AttackPower, 50, 4);
    zoomTo(actors.front());
}

void UITutorial_TEST::zoomTo(Ptr<LogicActor> actor) {
    constexpr float zoom = 2, seconds = 2;
    if (const auto visual = getClientActor(actor))
        UIFieldOverlay::of(getMatchClient())->zoom_control->MoveToTargetZoom(visual, zoom, seconds, false, false, 0, 0);
}

// ---- commands

void UITutorial_TEST::UseOpponentHeroSkill() {
    if (const auto brain = getOpponentBrain()) brain->UseSkill();
}

void UITutorial_TEST::CommandReturnOpponent() {
    if (const auto brain = getOpponentBrain())
        brain->getPlayEventMaker().controlHero(Const::HeroSkillType_Return, Vector2::zero, 0);
}

void UITutorial_TEST::ResetOpponentSpawnTime(int spawn_delay_time) {
    if (const auto brain = getOpponentBrain()) brain->ResetNextSpawnTime(static_cast<float>(spawn_delay_time));
}

void UITutorial_TEST::OnBtnSKipTutorialMatch() {
    // The surrender is sent for the opponent, not for the player who pressed the button.
    if (const auto brain = getOpponentBrain()) brain->getPlayEventMaker().sendSurrender();
}

void UITutorial_TEST::CheckTierUpgrading() {
    const auto brain = getPlayerBrain();
    if (brain && !brain->getTownHallActor()->isUpgrading()) brain->getPlayEventMaker().upgradeTownHall();
}

void UITutorial_TEST::SetRefillManaActive(bool active) {
    if (const auto brain = getPlayerBrain()) brain->refill_mana_active = active;
    setShown(UIMineEffectRoot::instance(), active);
}

void UITutorial_TEST::ShowQuestItem(int need_spawn_count) {
    const auto places = fieldPositions();
    const auto brain = getPlayerBrain();
    if (places.empty() || !brain) return;
    // The step's str_id names the card. The one number serves as goal and as limit: with 3 the
    // label runs up to 3/3, and HideQuestItem then sets the limit to -1.
    quest_item->SetupQuest(GetCurrentSubStep()->str_id, need_spawn_count, {places[0].x, places[0].y, 0});
    brain->SpawnCountLimit(need_spawn_count);
}

void UITutorial_TEST::DisableQuestItem() {
    quest_item->HideQuestItem();
}

void UITutorial_TEST::SetSlotCardUnlockTimeWhileCurStep(int slot_index) {
    // str_type gives the seconds, and 0 means the default of 3. Started through run, so a change
    // of step ends it.
    if (const auto step = GetCurrentSubStep())
        run(holdUnlockTime(slot_index, step->str_type != 0 ? step->str_type : default_unlock_seconds));
}

// It outlasts the step.
void UITutorial_TEST::UnlockSlotTimeControl(int slot_index) {
    // Here the seconds come from str_id, again with 3 for 0. The engine's root owns the routine,
    // so stopRoutines doesn't reach it.
    if (const auto step = GetCurrentSubStep())
        start(engine::root(),
              capUnlockTime(slot_index, static_cast<float>(step->str_id != 0 ? step->str_id : default_unlock_seconds)));
}

// ---- waits

Routine UITutorial_TEST::awaitCastleUpgrade(float time) {
    _waiting = true;
    // Given to the brain beforehand for an upgrade still to come, and again to the town hall below
    // once it has begun, so that the wait afterwards has the same length.
    if (const auto brain = getPlayerBrain()) brain->SetTownHallUpgradeTime(time);
    // The brain is fetched again in each pass, as the match may not be there yet. Past the loop it
    // exists, for nothing is awaited in between.
    while (!getPlayerBrain() || !getPlayerBrain()->getTownHallActor()->isUpgrading())
        co_await Seconds{polling_interval};
    getPlayerBrain()->getTownHallActor()->SetUpgradeTime(time);
    co_await Seconds{time};
    _waiting = false;
    NextSubStep();
}

// So many more than have been spawned up to now; one at least.
void UITutorial_TEST::CheckSpawnCount(int need_spawn_count) {
    const auto step = GetCurrentSubStep();
    if (!step) return;
    // Captures the card's id by value, because the test runs on after this call has returned.
    // Without a brain the count is 0, which can't reach a goal of at least 1.
    const auto spawned = [this, ref_id = step->str_id] {
        return getPlayerBrain() ? getPlayerBrain()->getSpawnUnitCount(ref_id) : 0;
    };
    // With 4 already spawned, a need of 2 gives the goal 6, and WaitSpawnUnit's need of 0 gives 5.
    const int goal = spawned() + std::max(need_spawn_count, 1);
    run(holdUntil([=, this] { return _spawn_unit = spawned() >= goal; }));
}

void UITutorial_TEST::CheckOpponentCharacterCount(int condition_count) {
    const auto is_character = [](const Ptr<LogicActor>& actor) { return actor->isCharacter(); };
    // The number must match exactly; a count of 0 waits until no character is left on the
    // opponent's side.
    run(holdUntil(
        [=, this] { return std::ranges::count_if(getActorList(Side::opponent), is_character) == condition_count; },
        polling_interval));
}

void UITutorial_TEST::awaitUnitCount(Side side, int count) {
    // Also an exact match; 0 holds at once if the side has no unit of this kind.
    if (const auto step = GetCurrentSubStep())
        run(holdUntil(
            [=, this, ref_id = step->str_id] { return std::ssize(ofKind(getActorList(side), ref_id)) == count; }));
}

void UITutorial_TEST::WaitUnlockCard(int slot_index) {
    if (GetCurrentSubStep()) run(awaitUnlock(slot_index));
}

// The button stays within reach until it has worked.
Routine UITutorial_TEST::awaitUnlock(int slot_index) {
    while (!cardInSlot(slot_index)) co_await Seconds{polling_interval};
    // The lock comes once the slot has a card. The loop below still checks for one, since the slot
    // may be emptied meanwhile.
    UITargetLock::instance()->ScreenLock();
    while (!cardInSlot(slot_index) || cardInSlot(slot_index)->isLock()) co_await Seconds{polling_interval};
    NextSubStep();
}

}  // namespace tarnhold
