/*
 * Keeps one outline renderer per domination type and a marker for each mine of the map. At most
 * one outline is the current one; a switch sets the old to fade out and the new to fade in. init
 * must come first, since the other methods use the field and the markers that it sets up. The
 * fixed step refreshes shapes and markers, the frame update moves the colours.
 */
#include "match/client/territory/MatchClientDomination.h"

#include "core/constants/Const.h"
#include "engine/objects/Node.h"
#include "match/client/territory/MatchClientDominationRenderer.h"
#include "match/client/territory/MatchClientMinePosition.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

void MatchClientDomination::init(engine::Ref<MatchClientField> field) {
    _field = field;
    for (const auto& renderer : renderers) renderer->init(field);
    createMinePositions();
    // With no current type, showArea below cannot take its early return.
    _area_render_type = -1;
    showArea(Const::DominationRenderType_Construct);
}

// They go with the field, so they are plain copies.
void MatchClientDomination::createMinePositions() {
    constexpr int enhanced_mine = 2;
    // The source is only a template: it is switched off, and each copy is switched on before its
    // own init.
    mine_position_source->node()->setActive(false);
    for (const auto& mine : _field->getLogicMatchRoom().getRefMap()->mines) {
        const auto spot = engine::copy(mine_position_source->node(), node())->get<MatchClientMinePosition>();
        spot->node()->setActive(true);
        spot->init(_field, {mine->x, mine->y}, mine->type == enhanced_mine);
        _mine_pos_list.push_back(spot);
    }
}

// Hidden renderers are stepped too, so an outline already has its current shape when it is shown.
void MatchClientDomination::updateFixed() {
    for (const auto& spot : _mine_pos_list) spot->updateFixed();
    for (const auto& renderer : renderers) renderer->updateFixed();
}

// Must reach the hidden renderers as well, or a replaced outline would stop halfway through its
// fade.
void MatchClientDomination::update() {
    for (const auto& renderer : renderers) renderer->update();
}

// The kind of card picks the outline. A card that is none of these kinds leaves the present one as
// it is.
void MatchClientDomination::showArea(const LogicMatchCard& card) {
    if (card.isCharacter() || card.isHero()) return showArea(Const::DominationRenderType_Unit);
    if (card.isSpell()) return showArea(Const::DominationRenderType_Spell);
    if (!card.isBuilding()) return;
    // A camp uses the outline built from sight ranges only if the room's config is 1; otherwise it
    // is treated like other buildings.
    const bool goes_by_sight =
        card.getRefId() == Const::ActorID_Camp && _field->getLogicMatchRoom().getConfig_CampDominationMode() == 1;
    showArea(goes_by_sight ? Const::DominationRenderType_Camp : Const::DominationRenderType_Construct);
}

void MatchClientDomination::showArea(int render_type) {
    if (render_type == _area_render_type) return;
    hideArea();
    // at() throws for a type outside 0 to 3, and by then the old outline has been hidden and the
    // type reset to -1.
    renderers.at(render_type)->Show();
    _area_render_type = render_type;
}

void MatchClientDomination::hideArea() {
    if (_area_render_type >= 0) renderers[_area_render_type]->Hide();
    _area_render_type = -1;
}

void MatchClientDomination::showMinePositionEffect(bool show, int type) {
    for (const auto& spot : _mine_pos_list) spot->showEnableEffect(show, type);
}

}  // namespace tarnhold
