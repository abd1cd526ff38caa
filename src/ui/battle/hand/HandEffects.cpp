/*
 * Runs the short effects around the hand: the cover over a random card, an icon rushing to its
 * place, a flash and a curved flight. The cover is driven by the cues of its animation and gives
 * its slot back on the first cue or when it is disabled, whichever comes first. The two flights
 * advance frame by frame from the state their Setup stored, and hand themselves back to the cache
 * on arrival.
 */
#include "ui/battle/hand/HandEffects.h"

#include "core/constants/Const.h"
#include "core/constants/PresentationConst.h"
#include "core/math/MathUtil.h"
#include "engine/loop/Clocks.h"
#include "engine/sound/Sound.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_AddEffect::Setup(const LogicMatchCard& card) {
    UICardDeck2::instance()->getMatchCardHelper()->getIconSprite(card, into(icon));
}

// ---- a random card

void UICardDeck_Item_RandomEffect::Setup(Ref<UICardDeck_ItemBase> deck_slot, bool casual_option) {
    setShown(node(), false);  // it starts anew, and gives up the slot before
    _deck_slot = deck_slot;
    _casual_option = casual_option;
    setShown(deck_slot->tr_pivot, false);
    setShown(node(), true);
    SoundControl::PlayUISoundLoop(Const::UISound_Effect_RandomSlot);
}

void UICardDeck_Item_RandomEffect::OnAnimationProcess(int index) {
    if (index == 1 && _deck_slot) {
        // Kept here because uncover empties _deck_slot.
        const Ref<Node> card = _deck_slot->tr_pivot;
        uncover();
        SoundControl::PlayUISound(Const::UISound_Effect_RandomOpen);
        fire(card->get<Animator>(), "show");
    } else if (index == 2) {
        setShown(node(), false);
        const auto next = UICardDeck2::instance()->getFirstEmptySlot();
        if (next && !_casual_option) next->update_lock = false;
    }
}

void UICardDeck_Item_RandomEffect::uncover() {
    // Emptied at once, so a second call, such as the one from onDisabled after the first cue,
    // neither stops a sound nor shows the slot again.
    const Ref<UICardDeck_ItemBase> slot = std::exchange(_deck_slot, nullptr);
    if (!slot) return;
    if (const auto loop = SoundControl::effect_source_loop()) loop->stop();
    setShown(slot->tr_pivot, true);
}

// ---- pooled flights and flashes

Ref<UIAddCardEffect> UIAddCardEffect::Spawn(Ref<UIAddCardEffect> source, Shared<Sprite> sprite, Float3 start,
                                            Float3 end) {
    const Ref<UIAddCardEffect> effect = SceneObjectCache::Make(source, source->node()->parent());
    effect->Setup(std::move(sprite), start, end);
    return effect;
}

void UIAddCardEffect::Setup(Shared<Sprite> sprite, Float3 start, Float3 end) {
    icon->sprite = std::move(sprite);
    cur_pos = node()->parent()->toLocal(start);
    target_pos = node()->parent()->toLocal(end);
    total_distance = length(target_pos - cur_pos);
    node()->setPosition(cur_pos);
    node()->setSize({start_size, start_size});
}

void UIAddCardEffect::onFrame() {
    if (cur_pos == target_pos) return;
    // The size follows the share of the way covered: from 40 to 60, with 50 of 200 left, it is 55.
    const float left = length(target_pos - cur_pos), size = lerp(start_size, end_size, 1 - left / total_distance);
    // The speed is five times the distance left, but at least 300 per second: 1000 at 200 left,
    // and 300 from 60 downwards. Without that floor the icon would creep towards its target;
    // moveTowards lands on it exactly, which the comparison below needs.
    cur_pos = moveTowards(cur_pos, target_pos, std::max(5 * left, 300.0f) * static_cast<float>(engine::delta()));
    node()->setPosition(cur_pos);
    node()->setSize({size, size});
    if (cur_pos == target_pos) SceneObjectCache::Delete(node());
}

void UICardFlashEffect::Setup(const Image& source) {
    icon->sprite = source.sprite;
    node()->setAnchoredPosition({});
    node()->setSize(source.node()->size());
    SceneObjectCache::DeleteDelayed(node(), 0.3f);
}

void UICardDeck_HammerEffect::Setup(Float3 start, Float3 end, float duration) {
    const Float3 way = end - start;
    _start = start;
    _end = end;
    // Perpendicular to the way and 0.8 times as long; the start gets the opposite one. A way of
    // (100, 0, 0) gives (0, -80, 0) at the end and (0, 80, 0) at the start.
    _end_tangent = cross(normalized(way), {0, 0, 1}) * (length(way) * 0.8f);
    _start_tangent = _end_tangent * -1;
    _progress = 0;
    _duration = duration;
}

void UICardDeck_HammerEffect::onFrame() {
    // Before Setup the duration is 0, and the division below would fail.
    if (_duration == 0) return;
    _progress += static_cast<float>(engine::delta());
    // Capped at exactly 1, so the flight ends on its target and the last test holds.
    const float share = std::min(_progress / _duration, 1.0f);
    node()->setPosition(MathUtil::BezierInterpolation(share, _start, _start_tangent, _end, _end_tangent));
    if (share == 1) SceneObjectCache::Delete(node());
}

}  // namespace tarnhold
