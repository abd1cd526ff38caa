/*
 * Lays a larger copy over the selected slot and blanks the slot beneath. SlotCover remembers the
 * covered slot in cover, and uncover gives its looks back, reading the colours from the copy,
 * which were never cleared. The hero's and the empty place's copies blank nothing: they take the
 * slot's position and show themselves.
 */
#include "ui/battle/legacy/SelectedSlots.h"

#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "ui/battle/Hud.h"
#include "ui/battle/legacy/UICardDeck.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

// Replaces the remembered slot without restoring it, so a copy that still covers another slot has
// to be hidden first.
void SlotCover::cover(Ref<UICardDeck_ItemBase> item, Ref<Text> txt_name, Ref<Animator> animator_select) {
    const bool at_pivot = _kind == Kind::construct || _kind == Kind::skill_upgrade;
    if (item->card()) _copy.Setup(item->card());
    _item = item;
    hideLooks();
    if (at_pivot && isBuiltIn()) showLevelBadge(_copy, false);
    if (_kind == Kind::spell) setShown(_copy.tr_cost, _copy.card()->getTrainingCost() > 0);
    txt_name->text = item->getCardName();

    _copy.node()->setWorldPosition((at_pivot ? item->tr_pivot : item->node())->worldPosition());
    setShown(_copy.node(), true);
    fire(animator_select, "select_frame");
    if (at_pivot) animator_select->setFloat("selection", 1);
}

void SlotCover::moveTo(Ref<UICardDeck_ItemBase> item) {
    // Deck code calls this for each new slot, so it acts only while the copy is visible and shows
    // the same card.
    if (!_item || !_copy.node()->active() || _copy.getRefId() != item->getRefId()) return;
    _item = item;
    hideLooks();
    UICardDeck_Item_Tooltip::instance()->StartHide();
}

void SlotCover::hideLooks() const {
    // Only the alpha is 0, so the pictures vanish while their objects stay active.
    constexpr Color clear{1, 1, 1, 0};
    colorIcons(clear, clear, clear);
    setShown(_item->tr_cost, false);
    // A spell slot may have no level text of its own; then the copy's badge is hidden instead.
    showLevelBadge(_kind == Kind::spell && !_item->txt_level ? _copy : *_item, false);
    if (_kind != Kind::spell) setShown(_item->tr_population, false);
    if (_kind == Kind::character) setShown(_item->txt_arrangement_count, false);
}

void SlotCover::uncover() {
    using namespace GameConst::MatchType;
    if (!_item) return;
    // This has to run before _item is emptied, because colorIcons writes through it.
    colorIcons(_copy.image_icon->color, _copy.gauge_mana->target->color,
               _copy.gauge_cooltime ? _copy.gauge_cooltime->target->color : Color{});
    // Emptying the reference makes a second call do nothing.
    const Ref<UICardDeck_ItemBase> item = std::exchange(_item, nullptr);
    const auto card = _copy.card();
    if (!card) return;

    const bool in_challenge = _copy.getMatchType() == challenge;
    setShown(item->tr_cost, card->getTrainingCost() > 0);
    // The camp and the mine get back just their colours and cost.
    if (isBuiltIn()) return;
    // A skill upgrade shows its population in every mode. Outside challenge a character does too,
    // and a construct only if it occupies population.
    if (_kind != Kind::spell)
        setShown(item->tr_population, _kind == Kind::skill_upgrade ||
                                          (!in_challenge && (_kind == Kind::character || card->isOccupyPopulation())));
    if (_kind == Kind::character) {
        setShown(item->txt_arrangement_count, in_challenge && card->isCharacter());
        item->refreshArrangementCount();
    }
    showLevelBadge(*item, isAnyOf(_copy.getMatchType(), {ranked, training}) &&
                              LocalPref::getBoolPrivate(Const::PrefID_ShowEnemyLevel_New, true));
}

void SlotCover::colorIcons(Color icon, Color mana, Color cool_time) const {
    _item->image_icon->color = icon;
    _item->gauge_mana->target->color = mana;
    if (_kind == Kind::spell && _item->gauge_cooltime) _item->gauge_cooltime->target->color = cool_time;
}

void SlotCover::showLevelBadge(const UICardDeck_ItemBase& slot, bool shown) const {
    // The badge is the text's parent, so hiding it takes the background along with the number.
    if (slot.txt_level) setShown(slot.txt_level->node()->parent(), shown);
}

bool SlotCover::isBuiltIn() const {
    // Judged by the copy's card, so the copy must have been set up first.
    return isAnyOf(_copy.getRefId(), {Const::ActorID_Camp, Const::ActorID_Mine});
}

// ---- over the hero

void UICardDeck_Item_Hero_Selected::Setup(Ref<UICardDeck_Item_Hero> item) {
    node()->setWorldPosition(item->node()->worldPosition());
    setShown(node(), true);
    if (item->card()) Setup(item->card());
}

void UICardDeck_Item_Hero_Selected::ChangeState(int state) {
    UICardDeck_Item_Hero::ChangeState(state);
    const bool in_field = state == Const::HeroState_InField || state == State_HeroInField_Deploy;
    // A hero in the field can't stay selected: DeselectAll hides the selected copies, this one
    // among them.
    setShown(selected_frame, !in_field);
    if (in_field) UICardDeck::instance()->DeselectAll();
}

// ---- over an empty place

void UICardDeck_Item_Unlock_Selected::Setup(Ref<UICardDeck_Item_Unlock> item) {
    _selected_item = item;
    _follow_remain_frame = 3;
    image_icon->sprite = item->image_icon->sprite;
    node()->setWorldPosition(item->node()->worldPosition());
    setShown(node(), true);
}

void UICardDeck_Item_Unlock_Selected::onFrame() {
    UICardDeck_Item_Unlock::onFrame();
    // The count of 3 gives three frames of copying the slot's position; after that the copy stays
    // where it is.
    if (_follow_remain_frame <= 0) return;
    --_follow_remain_frame;
    node()->setWorldPosition(_selected_item->node()->worldPosition());
}

}  // namespace tarnhold
