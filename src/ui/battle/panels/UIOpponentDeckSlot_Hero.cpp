/*
 * Shows another player's hero in one of two states: known, with a card whose hit points are
 * followed, or unknown, with a stand-by icon and no card. onFrame polls the revision of the card
 * and redraws gauge, grid and state when it has changed. Setup can follow SetupRandom on the same
 * slot, so it has to bring back what that one hid.
 */
#include "ui/battle/panels/UIOpponentDeckSlot_Hero.h"

#include "refdata/lobby/RefHonor.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"

namespace tarnhold {

void UIOpponentDeckSlot_Hero::Setup(Ref<MatchClient> match_client, const Shared<LogicMatchCard_Hero>& hero_card) {
    const LogicMatchBrain& owner = hero_card->getOwner()->getMatchBrain();
    _match_client = match_client;
    _card = hero_card;
    _is_update_state = owner.getTeamType() == match_client->getPlayerTeamType();
    // No revision has been taken yet, so the next onFrame draws gauge and state even if the card
    // hasn't changed since.
    _card_revision = -1;
    setShown(gauge_grid_source, false);
    match_client->getCardHelper()->getIconSprite(*hero_card, into(icon));
    setShown(gauge_hp, true);
    RefreshLevelInfo();
    SetupEdge(owner.getMatchStartMember()->hero_edge);
}

void UIOpponentDeckSlot_Hero::SetupRandom() {
    // Without a card onFrame returns early and RefreshLevelInfo keeps the plate hidden, so nothing
    // of the real hero shows through.
    _card = nullptr;
    _is_update_state = false;
    into(icon)(icon_random);
    hideEach(level->node()->parent(), gauge_hp, gauge_grid_source);
    SetupEdge(1);
}

void UIOpponentDeckSlot_Hero::SetupEdge(int edge_level) {
    if (!img_hero_edge) return;
    const auto edge = RefHonorHeroEdge::GetHeroEdge_FromLevel(edge_level);
    // A level that has no row in the table still gets a frame, the default one.
    setSprite(img_hero_edge, edge ? edge->hero_icon_frame() : RefHonorHeroEdge::default_icon_frame);
}

void UIOpponentDeckSlot_Hero::RefreshLevelInfo() {
    using namespace GameConst::MatchType;
    const bool shown =
        _match_client && _card && showsEnemyLevels() && isAnyOf(_match_client->getMatchType(), {ranked, training});
    level->text = shown ? std::to_string(_card->getGrowthLevel()) : "";
    level->node()->parent()->setActive(shown);
}

void UIOpponentDeckSlot_Hero::onFrame() {
    if (!_match_client || !_card || !gauge_hp || !takeRevision(_card_revision, _card->getRevision())) return;
    UpdateGauge(false);
    UpdateState();
}

void UIOpponentDeckSlot_Hero::UpdateGauge(bool update_now) {
    if (_card) gauge_hp->SetGauge(_card->hp_ratio(), update_now);
    UpdateGaugeGrid();
}

void UIOpponentDeckSlot_Hero::UpdateGaugeGrid() {
    const auto power = _card ? _card->getRefActorBasePower() : nullptr;
    // Without power data the bar counts as one block. The grid is laid again only when it isn't
    // divided into that many blocks already.
    const int blocks = power ? power->hp_grid : 1;
    if (gauge_grid_root && !_gauge_grid_list.divides(blocks))
        _gauge_grid_list.lay(gauge_grid_source, gauge_grid_root, blocks, gauge_grid_source->color);
}

void UIOpponentDeckSlot_Hero::UpdateState() {
    if (!_is_update_state) return;
    const bool is_dead = _card->state() == Const::HeroState_OnDeck_Dead;
    if (takeRevision(_cur_state, _card->state())) icon->material = is_dead ? Const::Material_Grayscale : nullptr;
    if (revive_time) revive_time->text = is_dead ? std::to_string(secondsLeft(_card->revive_remain_frame())) : "";
}

}  // namespace tarnhold
