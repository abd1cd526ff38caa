/*
 * Marks one mine spot of the map: its base model, and the effects that tell during a drag whether
 * a mine can go there. The fixed step redraws only when the domination or fog revision has
 * changed. Calls that alter the drag state set the stored revision to -1, which forces a redraw at
 * the next step. What is shown comes from placement rules, the camp flag, sight and whether a mine
 * there is known to the player.
 */
#include "match/client/territory/MatchClientMinePosition.h"

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/Placement.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

void MatchClientMinePosition::init(engine::Ref<MatchClientField> field, IntVector2 cell, bool enhanced) {
    _field = field;
    _cell_pos = cell;
    const LogicDominationData& grid = room().getDominationData();
    Vector2 position = grid.MakeCellPos(cell);
    // The cell's position is snapped as for a mine before it is converted, so that the marker
    // lines up with the mine that would stand there.
    grid.Snap(Const::DominationType_Mine, position);
    node()->setPosition(MatchClientField::toSlopePosition(field->toVisualPosition(position)));
    enchanced_effect->setActive(enhanced);
    updateEnableEffect();
}

void MatchClientMinePosition::updateFixed() {
    const int revision = room().getDominationData().revision(), fog_revision = room().getMatchFog().getRevision();
    // Both revisions count: a spot may change through building or merely through what the player
    // sees. Placement checks are thus not repeated in quiet steps.
    if (revision == _revision && fog_revision == _fog_revision) return;
    _revision = revision;
    _fog_revision = fog_revision;
    updateEnableEffect();
    updateMineBaseModel();
}

void MatchClientMinePosition::showEnableEffect(bool show, int type) {
    _show_enable_effect = show;
    _enable_effect_type = type;
    // Showing takes effect at the next fixed step by way of this reset; hiding is also drawn at
    // once below.
    _revision = -1;
    if (show) return;
    // The flag belongs to one drag and must not light the spot in the next.
    _enabled_by_camp = false;
    updateEnableEffect();  // at once, for a match that is over takes no further step
}

void MatchClientMinePosition::setEnabledByCamp(bool enable) {
    // Only a real change forces a redraw, so the same value can be set repeatedly at no cost.
    if (std::exchange(_enabled_by_camp, enable) != enable) _revision = -1;
}

void MatchClientMinePosition::showAvailableEffect_By_Camp() {
    if (available_by_camp_effect) Effect_Single::Spawn(available_by_camp_effect, Float3(), node());
}

// A camp card marks only the spots that it would add.
void MatchClientMinePosition::updateEnableEffect() {
    const bool for_camp = _enable_effect_type != MatchClientDomination::mine_card;
    bool usable = false, in_fog = false;
    if (_show_enable_effect) {
        const bool can_build = canBuild();
        // A spot that can be built on already is lit for a mine card but not for a camp card. One
        // that cannot is lit for either if the camp flag is set.
        usable = can_build ? !for_camp : _enabled_by_camp;
        // Fog is a reason worth showing only if the spot is not usable and no mine is known to
        // stand there.
        in_fog = !can_build && !_enabled_by_camp && isRevealed() && !hasKnownMine();
    }
    enable_effect_in_mine[0]->setActive(!for_camp && usable);
    enable_effect_in_mine[1]->setActive(!for_camp && in_fog);
    enable_effect_in_camp[0]->setActive(for_camp && usable);
    enable_effect_in_camp[1]->setActive(for_camp && in_fog);
}

void MatchClientMinePosition::updateMineBaseModel() {
    // An unseen enemy mine leaves the base model in place, so the spot does not betray it.
    mine_base_model->setActive(!hasKnownMine());
}

bool MatchClientMinePosition::isOccupied() const {
    return room().getDominationData().GetCell(_cell_pos.x, _cell_pos.y)->weight > 0;
}

// Asks the placement rules with the first brain of the player's team, which must exist. The
// territory is worked out for each call, so updateEnableEffect asks only while the effect is
// shown.
bool MatchClientMinePosition::canBuild() const {
    const Placement placement(*room().getBrains(_field->getPlayerTeamType()).at(0));
    return placement.canSpawnMine_By_Camp(_cell_pos.x, _cell_pos.y, placement.territory());
}

// Goes through the cells that a mine here would occupy and returns true as soon as at least one of
// them is out of sight, so true means hidden. If the room renders the sight of both teams, a cell
// seen by the opponent counts as seen too.
bool MatchClientMinePosition::isRevealed() const {
    const LogicMatchFog& fog = room().getMatchFog();
    const auto team = _field->getPlayerTeamType(), opponent = room().getOpponentTeamType(team);
    const bool _check_opponent_sight = room().getRenderFogBothSight();
    bool fogged = false;
    LogicDominationData::IterateOccupy(Const::DominationType_Mine, _cell_pos.x, _cell_pos.y, [&](int x, int y) {
        const auto sees = [&](Const::TeamType side) {
            return fog.isRevealed(side, LogicMatchConst::FogLayer::unit_ground, x, y);
        };
        if (!sees(team) && !(_check_opponent_sight && sees(opponent))) fogged = true;
    });
    return fogged;
}

// The enemy's mine gives itself away only once it was seen.
bool MatchClientMinePosition::hasKnownMine() const {
    if (!isOccupied()) return false;
    // The cast gives null for an actor that is not a mine, so a spot taken by something else
    // counts as having no known mine.
    const auto* mine = dynamic_cast<const LogicMine*>(room().getField().getActorFromCellPos(_cell_pos).get());
    return mine && mine->isRenderState();
}

LogicMatchRoom& MatchClientMinePosition::room() const {
    return _field->getLogicMatchRoom();
}

}  // namespace tarnhold
