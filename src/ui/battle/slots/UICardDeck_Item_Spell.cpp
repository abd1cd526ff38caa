/*
 * Adds two things to the common card slot: a gauge that fills while one particular spell is
 * locked, and a random spell whose picture changes under an effect. SelectNextRandomSpell sets up
 * the slot found for the card at once but puts the old picture back, and changeFace swaps it
 * later, while the effect node borrowed from the hand plays.
 */
#include "ui/battle/slots/UICardDeck_Item_Spell.h"

#include "core/constants/Const.h"
#include "core/constants/PresentationConst.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Spell::SetState_Unlocking() {
    UICardDeck_ItemBase::SetState_Unlocking();
    setShown(gauge_cooltime, fillsWhileLocked());
}

void UICardDeck_Item_Spell::UpdateGauge(bool update_now) {
    UICardDeck_ItemBase::UpdateGauge(update_now);
    if (_cur_state == State_Unlocking && fillsWhileLocked())
        gauge_cooltime->SetGauge(_card->unlock_remain_frame_ratio(), true);
}

bool UICardDeck_Item_Spell::fillsWhileLocked() const {
    // False for a slot without a gauge, so callers can use the gauge after this test.
    return gauge_cooltime && getRefId() == Const::ActorID_Spell_Seer;
}

void UICardDeck_Item_Spell::productFirstDraw() {
    UICardDeck_ItemBase::productFirstDraw();
    cardHelper().getIconSpriteReal(*_card, into(image_icon));
}

// All but the icon shows the new spell at once.
void UICardDeck_Item_Spell::SelectNextRandomSpell(bool is_use) {
    const auto hand = UICardDeck2::instance();
    if (!card() || hand->getUpdateLockDeckState()) return;
    const auto target = hand->getDeckItemFromRefID(_card->getRefId());
    // Saved before SetupBasic draws the new icon.
    const Shared<Sprite> old_picture = target->image_icon->sprite;
    target->SetupBasic(_card);
    target->RefreshLevelInfo();
    if (!active() || hand->coop_first_draw()) return;
    target->image_icon->sprite = old_picture;

    const Ref<Node> effect = hand->tr_random_spell_effect;
    setShown(effect, false);
    effect->setParent(node());
    effect->resetPlacement();
    effect->setPosition({0, IsSelected() ? 10.0f : 0.0f, 0});
    // A use or a challenge match skips the wait; otherwise a card with an unlock time changes its
    // face once it is unlocked.
    const bool at_once = is_use || getMatchType() == GameConst::MatchType::challenge;
    start(this, changeFace(target, !at_once && getRefActor()->unlock_time > 0));
}

Routine UICardDeck_Item_Spell::changeFace(Ref<UICardDeck_ItemBase> target, bool after_unlock) {
    const Ref<Node> effect = UICardDeck2::instance()->tr_random_spell_effect;
    while (after_unlock && card() && _card->isLock_Time()) co_await Seconds{0.1};
    setShown(effect, true);
    SoundControl::PlayUISound(Const::UISound_Effect_ChangeSlot);
    co_await Seconds{0.8};
    // The slot may have been given another card in the 0.8 seconds, and that one must keep its
    // icon.
    if (card() && target->card() == _card) cardHelper().getIconSprite(*_card, into(target->image_icon));
    co_await Seconds{3};
    setShown(effect, false);
}

}  // namespace tarnhold
