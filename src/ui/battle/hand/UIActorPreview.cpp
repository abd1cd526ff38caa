/*
 * Shows the ghost of the card being dragged, with outlines for its ranges and a look that tells
 * whether it may be placed. Show requests the ghost from the factory and takeGhost receives it,
 * possibly later, so the other methods have to work without one. Changes of position and
 * permission are stored, and onFrame passes the permission to the ghost only when update_enable
 * has been raised.
 */
#include "ui/battle/hand/UIActorPreview.h"

#include "core/constants/Const.h"
#include "match/client/MatchClient.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/visuals/buildings/MatchClientMine.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefChallengeMode.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIActorPreview::Show(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) {
    setShown(node(), true);
    _match_client = match_client;
    _grid_size = match_client->getLogicMatchRoom()->getField().getMeasurement().grid_size;
    // The same face needs no new ghost; one still on its way will serve as well. _card is tested
    // too, since Reset clears it but leaves _face.
    if (_card && _face == card->getRefActor()) {
        if (_preview_actor) _preview_actor->initDragDeploy(_face);
        showGain();
        update_enable = true;  // the ghost has lost its look
        return;
    }
    // The old ghost goes first, and the new card and face are set before the request, because
    // takeGhost checks all three.
    Reset();
    _card = card;
    _face = card->getRefActor();
    match_client->getActorFactory()->createActorWithKey<MatchClientActor>(
        _face, node(),
        whileAlive(this, [this](Ref<MatchClientActor> ghost, const Row<RefActor>& shown) { takeGhost(ghost, shown); }));
    setupUI(match_client->getCardHelper()->getName(*card), card->CalcAttackPower());
}

// It may come when another card is dragged, or none.
void UIActorPreview::takeGhost(Ref<MatchClientActor> ghost, const Row<RefActor>& shown) {
    // Dragging A, then B, then A again makes three requests. The first A to come is kept, while B
    // and the second A are removed.
    if (!_card || _preview_actor || shown->id != _face->id) return MatchClientActorFactory::removeActor(ghost);
    _preview_actor = ghost;
    ghost->initDragDeploy(shown);
    showGain();
    update_enable = true;
}

void UIActorPreview::setupUI(const std::string& name, IntFloat attack_power) {
    // Counts as placeable until UpdatePosition says otherwise.
    update_enable = target_enable = true;
    const RefActor& row = *_face;
    setShown(txt_name, !UIRecord_Option::instance()->getShowOption_Index(UIRecord_Option::key_index_match_all));
    txt_name->text = name;

    // The actor's own value decides whether there is a range at all; a challenge only replaces its
    // size.
    IntFloat domination = row.domination_range;
    if (domination > IntFloat::zero && _match_client->getMatchType() == GameConst::MatchType::challenge)
        domination =
            RefChallengeModeConfig::GetValueIntFloat(GameConst::ChallengeMode::Config::challenge_domination_range);
    showRange(domination_range, row.type == Const::ActorType_Building && domination > IntFloat::zero, domination);
    setShown(sight_range, false);

    const bool attacks = row.attack_range > IntFloat::zero || attack_power > IntFloat::zero;
    const bool has_own_circle = row.type == Const::ActorType_Spell || row.id == Const::ActorID_Hero_Kali;
    const bool recorded_without =
        UIRecord_Option::instance()->getShowOption_Index(UIRecord_Option::key_index_arrangement);
    // Ranges count from the actor's edge, so its radius is added: 5 and 1 are drawn as 6 from the
    // centre.
    showRange(attack_range, attacks && !has_own_circle && !recorded_without, row.attack_range + row.radius);
    showRange(none_attack_range, row.none_attack_range > IntFloat::zero, row.none_attack_range + row.radius);
}

// Cells are wider than high, so a range is an ellipse.
void UIActorPreview::showRange(Ref<Node> outline, bool shown, IntFloat cells) const {
    setShown(outline, shown);
    // Doubled because a range is a radius and a size is a diameter: 3 cells of 40 by 30 give an
    // outline of 240 by 180.
    outline->setSize(Float2(_grid_size * cells) * 2);
}

void UIActorPreview::UpdatePosition(Vector2 pos, IntVector2 cell_pos, bool enable) {
    if (pos == target_pos || !_card) return;
    // Stored before showGain, which looks up the mine's yield for this cell.
    _cell = cell_pos;
    showGain();
    node()->setPosition(MatchClientField::toSlopePosition(_match_client->getField()->toVisualPosition(pos)));
    update_enable = true;
    target_enable = enable;
    target_pos = pos;
}

// The ghost stands elsewhere meanwhile, and the mark lies beside it.
void UIActorPreview::showRefusal(std::optional<Vector2> pos) {
    setShown(refusal, pos.has_value());
    if (!pos) return;
    const Ref<MatchClientField> field = _match_client->getField();
    // The difference to the ghost's own position, since the mark is placed relative to it.
    refusal->setPosition(
        MatchClientField::toSlopePosition(field->toVisualPosition(*pos) - field->toVisualPosition(target_pos)));
}

// Also when the ghost comes, for the finger may rest by then.
void UIActorPreview::showGain() {
    if (const auto camp = _preview_actor.as<MatchClientCamp>())
        return camp->updateInfoText(_match_client->getPlayerBrain());
    const auto mine = _preview_actor.as<MatchClientMine>();
    if (!mine || _card->getRefId() != Const::ActorID_Mine) return;
    const LogicMatchRoom& room = *_match_client->getLogicMatchRoom();
    // The yield depends on the cell, so the number may change while the card is dragged.
    const int kind = room.getDominationData().IsEnhancedMineField(_cell)
                         ? LogicMatchBrain::refill_mana_typemine_enchanced
                         : LogicMatchBrain::refill_mana_typemine_normal;
    mine->updateInfoText(room.getManaRefillAmount(kind).toInt());
}

void UIActorPreview::onFrame() {
    // The mark is used up even without a ghost; takeGhost raises it again when one arrives.
    if (!std::exchange(update_enable, false) || !_preview_actor) return;
    target_enable ? _preview_actor->setDragDeployState_CanSpawn() : _preview_actor->setDragDeployState_CannotSpawn();
}

void UIActorPreview::Reset() {
    // With no card, a ghost that arrives later is turned away.
    _card = nullptr;
    if (const auto ghost = std::exchange(_preview_actor, nullptr)) MatchClientActorFactory::removeActor(ghost);
}

// Needs a card, so it must not be called before Show or after Reset.
const Row<RefActor>& UIActorPreview::ref_data() const {
    return _card->getRefActor();
}

}  // namespace tarnhold
