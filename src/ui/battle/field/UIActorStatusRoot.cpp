/*
 * Gives the actors of a field their bars and takes them away again, driven by the field's spawn
 * and despawn events. After init has emptied the dictionary, subscribed and registered the actors
 * already present, the two update calls pass each tick on to the bars held there. The source a bar
 * is copied from follows from the actor's kind, its shield and its reference id.
 */
#include "ui/battle/field/UIActorStatusRoot.h"

#include "core/constants/Const.h"
#include "match/actors/kinds/towers/LogicTowerOfDoom.h"
#include "match/actors/kinds/units/LogicFlyingMouse.h"
#include "match/client/MatchClient.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/heroes/MatchClientHero.h"
#include "ui/battle/field/UIActorStatus.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIActorStatusRoot::init(Ref<MatchClient>) {
    const Ref<MatchClientField> field = node()->above<MatchClientField>();  // the client gets it once it is built
    RemoveAll();
    using Event = const Shared<LogicEvent>&;
    LogicEventBridge& bridge = field->getEventBridge();
    bridge.register_(LogicEventConst::ClientField::spawn_actor,
                     whileAlive(this, [this](Event event) { onSpawnActor(event); }));
    bridge.register_(LogicEventConst::ClientField::despawn_actor,
                     whileAlive(this, [this](Event event) { onDespawnActor(event); }));
    // Covers actors that spawned before the subscription above. One that is met both here and
    // through an event still gets a single bar, because register_ ignores a known actor.
    for (const Actor& actor : field->getActorList()) register_(actor);
}

void UIActorStatusRoot::updateFixed() {
    for (const auto& [actor, bar] : _item_dic) bar->updateFixed();
}

void UIActorStatusRoot::update() {
    for (const auto& [actor, bar] : _item_dic) bar->update();
}

void UIActorStatusRoot::RemoveAll() {
    // The exchange empties the dictionary before the first bar is deleted, so the loop walks a
    // detached copy and a new init starts from nothing.
    for (const auto& [actor, bar] : std::exchange(_item_dic, {})) SceneObjectCache::Delete(bar->node());
}

void UIActorStatusRoot::onSpawnActor(const Shared<LogicEvent>& event) {
    register_(LogicEvent::getValue<Actor>(event));
}

void UIActorStatusRoot::onDespawnActor(const Shared<LogicEvent>& event) {
    unregister(LogicEvent::getValue<Actor>(event));
}

void UIActorStatusRoot::register_(Actor actor) {
    if (_item_dic.contains(actor)) return;
    // The shield maximum is read once, at registration; a maximum gained later doesn't change the
    // kind of bar.
    const Bar bar = createOne(actor, actor->getLogicActor()->getShieldMax() > IntFloat::zero);
    bar->Setup(this, actor);
    _item_dic.set(actor, bar);
}

void UIActorStatusRoot::unregister(Actor actor) {
    const Bar bar = _item_dic.get(actor);
    _item_dic.remove(actor);
    if (bar) SceneObjectCache::Delete(bar->node());
}

UIActorStatusRoot::Bar UIActorStatusRoot::createOne(Actor actor, bool has_shield) {
    return SceneObjectCache::Make(sourceFor(actor, has_shield), node());
}

UIActorStatusRoot::Bar UIActorStatusRoot::sourceFor(Actor actor, bool has_shield) const {
    const LogicActor* const logic = actor->getLogicActor().get();
    // The order of the tests matters: a hero or a town hall with a shield keeps its own bar, and a
    // boss with a shield gets the shield bar, because the boss test comes last.
    if (actor.as<MatchClientTownHall>()) return item_source_townhall;
    if (actor.as<MatchClientHero>()) return item_source_hero;
    if (dynamic_cast<const LogicTowerOfDoom*>(logic)) return item_source_time_gauge;
    if (has_shield)
        return dynamic_cast<const LogicFlyingMouse*>(logic) ? item_source_mouse_balloon : item_source_width_shield;
    return isBoss(logic->getRefId()) ? item_source_boss : item_source;
}

bool UIActorStatusRoot::isBoss(int ref_id) {
    return Const::isCoopBoss(ref_id);
}

}  // namespace tarnhold
