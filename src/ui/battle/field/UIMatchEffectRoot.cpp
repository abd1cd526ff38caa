/*
 * Plays the effects of co-op waves: markers where units are about to appear, a burst when they do,
 * and an effect over units that a skip deletes. init subscribes to the room's events; the spawn
 * event carries a delay, after which OnEffectCoopSpawnUnit swaps the markers for the burst.
 * Markers and bursts share the two places from spawnPoints.
 */
#include "ui/battle/field/UIMatchEffectRoot.h"

#include "core/constants/Const.h"
#include "core/constants/PresentationConst.h"
#include "engine/loop/DelayedCalls.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/MatchClient.h"
#include "match/sim/modes/coop/LogicMatchBrain_Coop_Pve_Re.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIMatchEffectRoot::init(Ref<MatchClient> match_client) {
    _match_client = match_client;
    // The client is kept for each type of match, but only co-op subscribes.
    if (match_client->getMatchType() != GameConst::MatchType::co_op_pve) return;
    using Event = const Shared<LogicEvent>&;
    LogicEventBridge& bridge = match_client->getLogicMatchRoom()->getEventBridge();
    bridge.register_(LogicEventConst::Room::custom_event_coop_skip_unit_delete,
                     whileAlive(this, [this](Event event) { OnEffectDeletUnit(event); }));
    bridge.register_(LogicEventConst::Room::custom_event_coop_spawn_unit,
                     whileAlive(this, [this](Event event) { OnDelayEffectCoopSpawnUnit(event); }));
}

void UIMatchEffectRoot::OnEffectPveUnitReady() {
    const auto room = _match_client->getLogicMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
    // No markers while a skip is being processed, or when the coming wave is empty.
    if (!room || room->isProcessingSkip() || room->getAiBrain()->getCurrentSpawnActorList().empty()) return;
    for (const Float3 point : spawnPoints())
        _list_effect_pve_unit_ready.push_back(Effect_Single::Spawn(effect_pve_unit_ready, point, node()));
}

void UIMatchEffectRoot::DeletePveUnitReady() {
    // The list is emptied first, and a marker that is already gone is passed over.
    for (const auto& marker : std::exchange(_list_effect_pve_unit_ready, {}))
        if (marker) SceneObjectCache::Delete(marker->node());
}

void UIMatchEffectRoot::OnDelayEffectCoopSpawnUnit(const Shared<LogicEvent>& event) {
    // A delay of -1 means the wave was skipped: the pending call is cancelled instead of a new one
    // being set.
    constexpr float skipped = -1;
    const float seconds = LogicEvent::getValue<float>(event);
    // The call is scheduled and cancelled by name, so the string must match the method listed
    // under CALLS in the header.
    seconds == skipped ? engine::cancel(this, "OnEffectCoopSpawnUnit")
                       : engine::after(this, seconds, "OnEffectCoopSpawnUnit");
}

void UIMatchEffectRoot::OnEffectCoopSpawnUnit() {
    DeletePveUnitReady();
    for (const Float3 point : spawnPoints()) Effect_Single::Spawn(effect_pve_unit_spawn, point, node());
}

void UIMatchEffectRoot::OnEffectDeletUnit(const Shared<LogicEvent>& event) {
    const auto& actor = LogicEvent::getValue<Ptr<LogicActor>>(event);
    const Ref<MatchClientActor> visual = actor ? _match_client->getField()->getClientActor(actor) : nullptr;
    if (!visual) return;
    // at() throws if the list has no entry for the actor's team.
    const auto effect =
        Effect_Single::Spawn(effect_pve_delete_unit.at(actor->getTeamType()), visual->node()->position(), node());
    const float scale = visual->getActorData()->GetParam(Const::ActorParam_BuffEffectScale);
    // A parameter of 0 or less counts as not set, and the effect keeps scale 1.
    effect->ChangeScale(1, scale > 0 ? scale : 1);
}

std::array<Float3, 2> UIMatchEffectRoot::spawnPoints() const {
    const auto room = _match_client->getLogicMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
    if (!room) return {};
    const auto at = [&](int index) {
        // Goes from match position to visual position and then onto the slope, in that order.
        return MatchClientField::toSlopePosition(_match_client->getField()->toVisualPosition(room->getMatchPos(index)));
    };
    return {at(0), at(1)};
}

}  // namespace tarnhold
