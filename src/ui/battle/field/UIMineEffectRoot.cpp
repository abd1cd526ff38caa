/*
 * Shows the mana refilled when a unit returns, as a number over that unit. PrepareBattle clears
 * old numbers and subscribes to the player's brain; each event then makes one effect, which is
 * listed until its delayed deletion takes it out. The effect itself writes the amount, starts its
 * animation and takes its place.
 */
#include "ui/battle/field/UIMineEffectRoot.h"

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIMineEffect::Setup(Ref<MatchClientField> field, Ref<MatchClientActor> target, float amount) {
    if (!show(field, target, amount)) return;
    const Float3 place = target->node()->worldPosition();
    // Only x and y follow the target; depth is fixed at 0.
    node()->setWorldPosition({place.x, place.y, 0});
}

void UIMineEffect::Setup(Ref<MatchClientField> field, Ref<MatchClientActor> target, Float3 position, float amount) {
    if (show(field, target, amount)) node()->setPosition(position);
}

bool UIMineEffect::show(Ref<MatchClientField> field, Ref<MatchClientActor> target, float amount) {
    // The text is written even if field or target is missing; the result then tells Setup not to
    // place the effect.
    txt_amount->text = formatText("+{0:N0}", amount);
    if (!field || !target) return false;
    node()->get<Animator>()->play("MineEffect");
    return true;
}

void UIMineEffectRoot::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
    // The source is only copied from, so it stays hidden itself.
    setShown(effect_source, false);
}

void UIMineEffectRoot::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    setShown(node(), true);
    // Clears what an earlier battle left in the list, before new events can add to it.
    for (const auto& effect : std::exchange(effect_list, {})) SceneObjectCache::Delete(effect->node());
    // A negative member id means there is no player to show refills for, so nothing is subscribed.
    if (getPlayerMemberID() < 0) return;
    match_client->getPlayerBrain().getEventBridge().register_(
        LogicEventConst::Brain::custom_event_refill_mana_unit_return,
        whileAlive(this, [this](const Shared<LogicEvent>& event) { SpawnEffect(event); }));
}

void UIMineEffectRoot::SpawnEffect(const Shared<LogicEvent>& event) {
    constexpr float seconds = 2;
    if (!getMatchClient()) return;
    // The event packs team, actor id and mana into one vector; the fourth value isn't used.
    const auto [team_type, actor_id, mana, unused] = LogicEvent::getValue<IntVector4>(event);
    const Ref<MatchClientField> field = getMatchClient()->getField();
    const Ptr<LogicActor> actor = getLogicMatchRoom()->getField().getActor(Const::TeamType{team_type}, actor_id);
    const Ref<MatchClientActor> visual = actor ? field->getClientActor(actor) : nullptr;
    // The unit may be gone from the logic field or have no visual; nothing is made then.
    if (!visual) return;
    const Ref<UIMineEffect> effect = effect_list.emplace_back(SceneObjectCache::Make(effect_source, node()));
    effect->Setup(field, visual, static_cast<float>(mana));
    // After 2 seconds the callback drops the effect from effect_list, so that the next
    // PrepareBattle doesn't delete it a second time.
    SceneObjectCache::DeleteDelayed<UIMineEffect>(
        effect, seconds, whileAlive(this, [this](Ref<UIMineEffect> over) { RemoveEffect(over); }));
}

}  // namespace tarnhold
