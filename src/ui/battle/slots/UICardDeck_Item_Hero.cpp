/*
 * Drives the hero's slot: it turns the state of the hero card and its actor into a look, a gauge
 * and whether a tap counts. SetupMatchData keeps the hero card that the state and the gauge are
 * read from. CheckState works out a state number, ChangeState dresses the slot for it, and
 * UpdateGauge goes by _cur_state to show either the revive time or the health. _prev_state
 * remembers the last state, so that a return from death can be told from a first showing.
 */
#include "ui/battle/slots/UICardDeck_Item_Hero.h"

#include "core/constants/Const.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/PresentationHandles.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "net/wire/BattleRecords.h"
#include "refdata/lobby/RefHonor.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Hero::Setup(const Card& card) {
    // Cleared first, so the dead state of an earlier card can't set off the respawn voice for this
    // one.
    _prev_state = 0;
    UICardDeck_ItemBase::Setup(card);
}

void UICardDeck_Item_Hero::SetupMatchData(const Card& card) {
    UICardDeck_ItemBase::SetupMatchData(card);
    // Null for a card of another kind; CheckState then gives 0 and UpdateGauge does nothing.
    _hero_card = std::dynamic_pointer_cast<LogicMatchCard_Hero>(card);
    _tier = _brain->getTier();
}

void UICardDeck_Item_Hero::SetupBasic(const Card& card) {
    cardHelper().getIconSprite(*card, into(image_icon));
    setShown(tr_cost, card->getTrainingCost() >= 1);
    refreshCost();
    setShown(gauge_grid_source, false);
    SetupHeroEdge();
    RefreshLevelInfo();
}

// The member's own, which also holds for one who is only watched.
void UICardDeck_Item_Hero::SetupHeroEdge() {
    if (!img_hero_edge) return;
    _edge_level = _brain->getMatchStartMember()->hero_edge;
    const auto edge = RefHonorHeroEdge::GetHeroEdge_FromLevel(_edge_level);
    setSprite(img_hero_edge, edge ? edge->hero_icon_frame() : RefHonorHeroEdge::default_icon_frame);
}

bool UICardDeck_Item_Hero::is_valid_hero() const {
    return card() && _hero_card && _hero_card->is_valid();
}

bool UICardDeck_Item_Hero::CheckNeedUpdate() {
    // Taken in a statement of its own, so that a changed card can't short-circuit it away.
    const bool tier_changed = _card && takeRevision(_tier, _brain->getTier());
    return takeCardRevisions() || tier_changed;
}

int UICardDeck_Item_Hero::CheckState() {
    if (!_hero_card) return 0;
    const auto hero = _brain->getHeroActor();
    const bool deploying = _hero_card->state() == Const::HeroState_InField && hero && hero->isDeploying();
    return deploying ? State_HeroInField_Deploy : _hero_card->state();
}

void UICardDeck_Item_Hero::ChangeState(int state) {
    // Stored even for 0: dead, 0, ready leaves previous at 0 and stays silent, while dead, ready
    // speaks.
    const int previous = std::exchange(_prev_state, state);
    if (state == 0) return;
    const bool ready = state == Const::HeroState_OnDeck_Alive, dead = state == Const::HeroState_OnDeck_Dead;
    const auto hand = UICardDeck2::instance();
    if ((dead || state == Const::HeroState_InField) && hand->item_cur_selected().get() == this)
        hand->ForceClearSelectedItem();

    _interactable = ready;
    // In the field or deploying it is dimmed to 0.35; a dead hero stays opaque and is greyed by
    // its material instead.
    canvas_group->alpha = ready || dead ? 1 : 0.35f;
    image_icon->material = dead ? Const::Material_Grayscale_Bright : nullptr;
    image_icon->color = color_white;
    if (img_hero_edge) img_hero_edge->material = dead ? Const::Material_Grayscale : nullptr;
    setShown(revive_time, dead);
    setShown(gauge_root, !dead);
    if (ready && previous == Const::HeroState_OnDeck_Dead) playActorVoice(*getRefActor(), ".v_respawn", node());
}

void UICardDeck_Item_Hero::UpdateGauge(bool update_now) {
    if (!_hero_card) return;
    if (_cur_state == Const::HeroState_OnDeck_Dead)
        revive_time->text = numberText(secondsLeft(_hero_card->revive_remain_frame()));
    else
        gauge_hp->SetGauge(_hero_card->hp_ratio(), update_now);

    const auto power = _hero_card->getRefActorBasePower();
    // Without power data the bar is one block. The grid is laid again only when divides refuses
    // the count.
    const int blocks = power ? power->hp_grid : 1;
    if (!_gauge_grid_list.divides(blocks))
        _gauge_grid_list.lay(gauge_grid_source, gauge_grid_root, blocks, gauge_grid_source->color);
}

void UICardDeck_Item_Hero::RefreshLevelText() {
    _card_level = _card->getLevel();
    if (txt_level) txt_level->text = numberText(_card_level);
}

void UICardDeck_Item_Hero::changeAnimationState(int state) {
    setShown(_eff_select, state == UICardDeck2::card_state_select);
}

}  // namespace tarnhold
