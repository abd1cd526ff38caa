/*
 * Follows the deck frame by frame and moves cards into the hand: from the unlock board, in the
 * first draw of a co-op match, and from the waiting slot. onFrame leads to _update_Deck, which
 * swaps slots and starts the matching routine. The longer moves set a flag that stops deck
 * updates, and their last step clears it, partly through calls made by name after an effect's
 * duration. A random spell adds one more step, which shows its real picture before the waiting
 * move is over.
 */
#include "ui/battle/hand/UICardDeck2.h"

#include "core/constants/Const.h"
#include "core/math/Random.h"
#include "engine/animation/Particles.h"
#include "engine/loop/DelayedCalls.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "ui/battle/Hud.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/hand/CardFlight.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/slots/UICardDeck_Item_Ability.h"
#include "ui/battle/slots/UICardDeck_Item_Spell.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "ui/battle/slots/UICardDeck_Item_Waiting.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

namespace {

// Makes a copy of the effect under the slot's node and plays it. It doesn't clean up: the caller
// keeps the node and returns it to the cache after the effect's duration.
Ref<Particles> playOver(Ref<Node> source, Ref<UICardDeck_ItemBase> slot) {
    const Ref<Particles> effect = SceneObjectCache::Make(source->get<Particles>(), slot->node());
    effect->play();
    return effect;
}

bool isLegend(const LogicMatchCard& card) {
    return card.getRefActor()->rarity == GameConst::RefActor::Rarity::legend;
}

}  // namespace

// ---- following the deck

void UICardDeck2::onFrame() {
    if (!getMatchClient()) return;
    // The lock is tested first, so the counter isn't taken while cards move. A change during that
    // time stays pending and is applied in the first frame after the lock.
    if (!getUpdateLockDeckState() && takeRevision(_card_deck_revision, _player_card_deck->getRevision()))
        _update_Deck();
    // Abilities don't touch the row, so they are updated even while it is locked.
    if (_player_ability_manager && takeRevision(_ability_revision, _player_ability_manager->getRevision()))
        _update_Ability();
}

void UICardDeck2::_update_Deck() {
    const LogicMatchCardDeck::Cards cards = _player_card_deck->getViewCards();
    // Taken before the loop, which has to know whether filled slots need replacing as well.
    const bool view_changed = takeRevision(_card_view_revision, _player_card_deck->getViewRevision());
    EmptySlot first_empty;
    for (int index = 0; index < std::min<int>(std::ssize(cards), _config_deck_count); ++index) {
        // An empty slot with a card is filled, a filled one is replaced only if the view changed,
        // and the first slot that stays empty is remembered. With an empty row and the cards A,
        // none, none, slot 0 gets A and slot 1 is remembered.
        const EmptySlot empty = _list_deck_item[index].as<UICardDeck_Item_Unlock>();
        if (empty && cards[index])
            addCard(index, cards[index], empty->is_random_btn());
        else if (!empty && view_changed)
            _replaceDeckItem(index, cards[index]);
        else if (empty && !first_empty)
            first_empty = empty;
    }
    // Comes after the loop because it counts the empty slots of the finished row.
    if (view_changed) onViewChanged();
    showMatchSpell();

    const auto board = UIUnlockBoard::instance();
    if (!board->isOpen() || board->isClosing()) return;
    // An open unlock board moves on to the next empty slot. It closes when the row is full, and in
    // co-op in any case.
    first_empty && !isCoop() ? selectUnlock(first_empty) : board->Hide();
}

void UICardDeck2::addCard(int slot_index, const Card& card, bool at_random) {
    const Slot slot = _createDeckItem(card);
    // A card of a kind without a slot leaves the empty slot where it is.
    if (!slot) return;
    putInRow(slot_index, slot);
    // A card drawn at random gets the random effect instead of a flight. Where cards are dealt at
    // once, it simply appears.
    if (at_random)
        start(this, showRandomEffectLater(slot));
    else if (_move_product)
        start(this, flyCardIn(slot));
}

void UICardDeck2::onViewChanged() {
    refreshSelectItemState();
    // View indices start at 0, so the index equal to the number of used slots is the first card
    // past the row: with 4 used slots, index 4.
    item_waiting_card->Setup(_player_card_deck->FindCard_FromViewIndex(_player_card_deck->getUseSlotCount()));
    // Waits until at least one slot holds a card; before that there would be nothing to draw.
    if (_coop_first_draw && std::ssize(getEmptySlotList()) < deck_item_count()) start(this, drawFirstCards());
}

void UICardDeck2::showMatchSpell() {
    const Card card = _player_card_deck->getMatchSpellCard();
    if (!card) return;
    setShown(item_match_spell, true);
    item_match_spell->Setup(card);
    item_match_spell->CheckDefaultSpell();
    makeSelectable(item_match_spell);
    // Set after Setup, so that a selected match spell still looks selected when the deck changes.
    if (_item_cur_selected == Slot(item_match_spell)) item_match_spell->changeAnimationState(card_state_select);
}

void UICardDeck2::_update_Ability() {
    const auto& abilities = _player_ability_manager->getAbilities();
    // The list only grows during a match; surplus slots are hidden below and kept for later. With
    // 5 slots and 3 abilities, slots 3 and 4 are hidden.
    while (_list_ability_item.size() < abilities.size())
        _list_ability_item.push_back(SceneObjectCache::Make(item_source_ability, tr_ability_root));
    for (std::size_t i = 0; i < _list_ability_item.size(); ++i)
        i < abilities.size() ? _list_ability_item[i]->Setup(abilities[i]) : setShown(_list_ability_item[i], false);
}

// ---- a card from the unlock board

void UICardDeck2::setPosCurrentUnlockSlot(Float3 pos, int target_slot_index) {
    _unlock_target_pos = pos;
    _random_slot_index = target_slot_index;
}

Routine UICardDeck2::flyCardIn(Slot slot) {
    setShown(item_random_effect, false);
    // The remembered index tells the flight whether this card was drawn at random; anything but -1
    // counts as yes.
    return _flights.fly(slot, item_source_move, move_param, _unlock_target_pos, _random_slot_index != -1);
}

Routine UICardDeck2::showRandomEffectLater(Slot slot) {
    // The row's layout may still shift a slot that was put in during this frame, and the effect is
    // placed at the slot's position.
    co_await EndOfFrame{};
    showRandomEffect(slot, false);
}

void UICardDeck2::showRandomEffect(Slot slot, bool) {
    // The effect belongs to one remembered position. A slot that is empty or stands elsewhere is
    // ignored, and the index is kept for the right one.
    if (_random_slot_index == -1 || !slot->card() || _random_slot_index != getSlotIndex(slot->card()->getRefId()))
        return;
    item_random_effect->node()->setWorldPosition(slot->node()->worldPosition());
    item_random_effect->Setup(slot, false);
    // Used up, so the effect isn't set up again for the same draw.
    _random_slot_index = -1;
}

// ---- the first cards of a co-op match

Routine UICardDeck2::drawFirstCards() {
    // Works on a copy, since the routine pauses between cards and must not depend on the row's
    // list meanwhile.
    std::vector<Slot> drawn = _list_deck_item;
    std::erase_if(drawn, [](const Slot& slot) { return !slot->card(); });
    // The number must stand before the cards start, because it decides when the row is unlocked
    // again.
    addFirstMoveCount(static_cast<int>(drawn.size()));
    _coop_first_draw = false;
    _first_move_product = true;
    for (int order = 0; const Slot& slot : drawn) {
        // All cards are frozen first and then released one by one. With 3 cards and a delay of 0.5
        // seconds they start at 0, 0.5 and 1 second.
        slot->animator_base_select->speed = 0;
        slot->changeIconSortingOrder(order++);
        slot->productFirstDraw();
    }
    for (const Slot& slot : drawn) {
        slot->animator_base_select->speed = 1;
        co_await Seconds{first_drawed_delay};
    }
}

void UICardDeck2::addFirstMoveCount(int value) {
    // A start with 3 cards followed by three calls with -1 gives 2, 1 and 0, and the last one
    // unlocks the row.
    if ((_first_move_count += value) > 0) return;
    _first_move_product = false;
    for (const Card& card : _player_card_deck->getViewCards())
        if (card) card->addRevision();
}

void UICardDeck2::addFirstDrawedEffect(Slot slot) {
    const Card card = slot->card();
    const Ref<Particles> effect = playOver(UIData::getFirstCardDrawedEffect(isLegend(*card)), slot);
    _queue_ps.push_back(effect->node());
    // The call goes by name and carries no argument, so the node is queued for deletePsFirstEffect
    // to find.
    engine::after(this, effect->duration, "deletePsFirstEffect");
    if (card->getRefId() == Const::ActorID_Spell_Random) revealRandomSpell(slot, *card);
}

void UICardDeck2::deletePsFirstEffect() {
    if (_queue_ps.empty()) return;
    // An entry whose node no longer exists is still removed, or it would stay at the front and
    // block the ones behind it.
    if (_queue_ps.front()) SceneObjectCache::Delete(_queue_ps.front());
    _queue_ps.pop_front();
}

// ---- the waiting card takes the place of one that was played

void UICardDeck2::processMoveWaitingCardItem(const Shared<LogicEvent>& event) {
    giveBackArrivalEffect();
    // The event carries the index of the position to fill; an index without a slot ends the move
    // before anything is locked.
    const Slot target = getDeckItem(LogicEvent::getValue<int>(event));
    if (!target || !item_waiting_card->card()) return;
    // From here on onFrame leaves the row alone and taps on cards are dropped, until
    // _changeStateMoveProduct or changeRandomSpell clears the flag.
    _move_waiting_product = true;
    _move_target = target;
    target->SetLockUpdate(true);
    // The target looks empty while the card is on its way; moveCompleteWaitingCard gives it the
    // new picture.
    setSprite(target->image_icon, "unit_icon_empty_blue");
    setShown(target->tr_cost, false);

    auto& param = UIBattle::instance()->battle_move_param;
    // Assigning a whole new value puts the fields not named here back to their defaults, so
    // nothing is left over from the icon that flew before. The callback is found by its name,
    // which has to match the entry in CALLS.
    param = {.obj_base = item_waiting_card->image_icon->node(),
             .dest_tr = target->image_icon->node(),
             .callback_obj = node(),
             .callback_name = "moveCompleteWaitingCard",
             .speed = 4,
             .gravity_x = Random::Range(-0.5f, 0.5f),
             .gravity_y = Random::Range(-0.5f, 0.5f),
             .scale_pivot = 0.9f};
    const Ref<UIMoveToObj> flight = param.CreateMoveFader();
    CardFlights::lift(*flight, 10);
    flight->StartMove();
}

void UICardDeck2::moveCompleteWaitingCard() {
    const Card card = item_waiting_card->card();
    // If target or card is gone by the time of landing, the move is ended at once so that the row
    // doesn't stay locked.
    if (!_move_target || !card) return _changeStateMoveProduct();
    _move_target->image_icon->sprite = item_waiting_card->image_icon->sprite;
    const Ref<Particles> effect = playOver(UIData::getCardDrawedEffect(isLegend(*card)), _move_target);
    // Clears an older arrival effect before the new one takes its place in _ps_move_card, which
    // holds one node.
    giveBackArrivalEffect();
    _ps_move_card = effect->node();
    engine::after(this, effect->duration, "_changeStateMoveProduct");
}

void UICardDeck2::_changeStateMoveProduct() {
    giveBackArrivalEffect();
    const Slot target = std::exchange(_move_target, nullptr);
    const Card card = item_waiting_card->card();
    // For a random spell the row stays locked until changeRandomSpell is done, 2.8 seconds after
    // it starts. Other cards unlock it here, and the next onFrame applies what has changed.
    if (target && card && card->getRefId() == Const::ActorID_Spell_Random)
        revealRandomSpell(target, *card);
    else
        _move_waiting_product = false;
}

void UICardDeck2::giveBackArrivalEffect() {
    // The field is emptied in the same step, so a second call does nothing.
    if (const Ref<Node> effect = std::exchange(_ps_move_card, nullptr)) SceneObjectCache::Delete(effect);
}

// ---- the random spell

void UICardDeck2::_changeRandomCard() {
    // If the random spell isn't in the row, the lookup gives no slot and the event has no effect.
    if (const auto slot = getDeckItemFromRefID(Const::ActorID_Spell_Random).as<UICardDeck_Item_Spell>())
        slot->SelectNextRandomSpell(false);
}

void UICardDeck2::revealRandomSpell(Slot slot, const LogicMatchCard& card) {
    getMatchCardHelper()->getIconSprite(card, whileAlive(this, [this, slot](const Shared<Sprite>& picture) {
                                            // The picture may arrive later, when the hand is no
                                            // longer active; no routine is started then.
                                            if (active()) start(this, changeRandomSpell(slot, picture));
                                        }));
}

Routine UICardDeck2::changeRandomSpell(Slot slot, Shared<Sprite> picture) {
    // Remembered because the slot may hold another card after the pause, which must not get this
    // spell's picture.
    const Card shown = slot->card();
    tr_random_spell_effect->setParent(slot->node());
    tr_random_spell_effect->resetPlacement();
    setShown(tr_random_spell_effect, true);
    co_await Seconds{0.8};
    if (slot->card() == shown) slot->image_icon->sprite = picture;
    co_await Seconds{2};
    setShown(tr_random_spell_effect, false);
    // Ends the lock that _changeStateMoveProduct left in place for a random spell.
    _move_waiting_product = false;
}

}  // namespace tarnhold
