/*
 * Gives the simulated field its picture: loads the map, keeps visuals for actors and projectiles,
 * and takes them down at the end. In the fixed step the monitor finds what is new or gone and
 * calls the spawn and despawn methods, then the visuals follow the simulation and crowded fighters
 * are moved apart; the frame steps the visuals once more. Templates load with callbacks that may
 * come late, so an entry without a visual is put in the map first, and a late visual for an actor
 * that has left is turned away. Projectiles leave through a queue.
 */
#include "match/visuals/field/MatchClientField.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/data/IngameCacheManager.h"
#include "engine/loop/Guard.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/client/BattleHud.h"
#include "match/client/MatchClient.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientBush.h"
#include "match/visuals/field/MatchClientFieldLogicMonitor.h"
#include "match/visuals/fog/MatchClientFog.h"
#include "match/visuals/projectiles/MatchClientProjectile.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "ui/framework/widgets/Transitions.h"

namespace tarnhold {

namespace {

namespace FieldParam = MatchClientConst::Param;

// The list may grow meanwhile. A visual that fails ends its own step only.
template <class T>
void stepEach(const std::vector<Ref<T>>& visuals, std::string_view operation, void (T::*step)()) {
    // Goes by index, because a push_back during a step may move the storage and leave iterators
    // dangling. The size is read anew each round, so a visual that is added on the way is stepped
    // in the same pass.
    for (std::size_t i = 0; i < visuals.size(); ++i)
        if (T* const visual = visuals[i].get()) engine::guard(*visual, operation, [&] { (visual->*step)(); });
}

// Fighters stand so close that their figures cover each other, so the pictures are moved apart: only a little, or blows
// would seem to miss, and only for figures that the player can see. Two heroes of a team get room for the texts above
// them, which would run into each other.
void spreadCrowd(const std::vector<Ref<MatchClientActor>>& visuals) {
    constexpr Float2 usual_room{50, 30}, heroes_room{90, 40};
    constexpr float farthest = 24, haste = 0.35f, way_back = 0.9f, flight_height = 30;
    struct Figure {
        Ref<MatchClientActor> visual;
        Float2 place, aside;
        Const::TeamType team;
        bool is_hero;
    };
    std::vector<Figure> crowd;
    for (const Ref<MatchClientActor>& visual : visuals) {
        const Ptr<LogicActor> actor = visual->getLogicActor();
        if (!actor || !(actor->isCharacter() || actor->isHero()) || actor->isDead() || !visual->isSeenByPlayer())
            continue;
        // Lifts flyers by 30, the height of the usual room: a flyer over a walker on the same spot
        // is a full room away, so with no offsets neither is pushed.
        const Float2 height{0, actor->isAirUnit() ? flight_height : 0};
        // Nine tenths of the last offset are carried over, so a figure that is no longer crowded
        // drifts back: 20, 18, 16.2.
        crowd.push_back({visual, visual->toVisualPosition(actor->getCurrentPos()) + height, visual->aside() * way_back,
                         actor->getTeamType(), actor->isHero()});
    }
    for (std::size_t i = 0; i < crowd.size(); ++i)
        for (std::size_t j = i + 1; j < crowd.size(); ++j) {
            Figure &one = crowd[i], &other = crowd[j];
            const Float2 room = one.is_hero && other.is_hero && one.team == other.team ? heroes_room : usual_room;
            const Float2 way = other.place + other.aside - one.place - one.aside;
            // Distance is counted in rooms, which makes the room an ellipse. Two figures 25 apart
            // sideways in a room of 50 are at 0.5, the push is 0.5 * 0.35 / 2 = 0.0875, and each
            // moves 0.0875 * 50 = 4.375, so the gap grows to 33.75. The rest is left to later
            // steps.
            const Float2 shares{way.x / room.x, way.y / room.y};
            const float distance = length(shares);
            if (distance >= 1) continue;
            // Figures on one spot have no direction between them, so the later in the list goes
            // right; this also avoids a division by zero.
            const Float2 direction = distance > 0.01f ? shares * (1 / distance) : Float2{1, 0};
            const float push = (1 - distance) * haste / 2;
            const Float2 step{direction.x * push * room.x, direction.y * push * room.y};
            one.aside = one.aside - step;
            other.aside = other.aside + step;
        }
    // Cuts an offset to a length of 24: one of 48 is halved, one of 10 gets the factor 1. The
    // inner max keeps a zero offset from dividing by zero.
    for (const Figure& figure : crowd)
        figure.visual->setAside(figure.aside * std::min(1.0f, farthest / std::max(length(figure.aside), 1.0f)));
}

}  // namespace

MatchClientField::MatchClientField() = default;
MatchClientField::~MatchClientField() = default;

// ---- binding

void MatchClientField::init(Ref<MatchClient> match_client) {
    _match_client = match_client;
    _is_mirror = match_client->isMirror();
    _player_team_type = match_client->getPlayerTeamType();
    _player_member_id = match_client->getPlayerMemberID();
    _field_clipper = match_client->getCreateParam().get(FieldParam::field_clipper);
    _overlay = FieldOverlay::make(*this);
    _overlay->initPreview();
    if (ui_fade_inout) ui_fade_inout->Init();

    initTransform();
    createBackground();
    createDomination();
    createFog();
    _actorMonitor = MatchClientFieldLogicMonitor::create(*this);
    _actor_factory = MatchClientActorFactory::create(match_client);
    _overlay->initStatus(match_client);
    _overlay->initZoom(this);
    _overlay->initEffects(match_client);
    // Moves the fog's node as well, so it has to follow createFog.
    refreshPos();

    if (const Ref<Animator> animator = node()->get<Animator>()) animator->setEnabled(false);
    node()->setActive(false);
    IngameCacheManager::Instance()->Play();
}

void MatchClientField::initTransform() {
    const Float2 screen = engine::screenSize();
    // Only screens narrower than 0.56 are fitted: 1080 by 2400 gives 0.45 and is scaled, 1080 by
    // 1920 gives 0.5625 and stays as it is.
    if (screen.x / screen.y >= 0.56f) return;
    zoom_root->setScale(uniformScale(0.8f));
    zoom_root->setOffsets({-37, -100}, {37, 100});
    // a taller canvas is as wide as any other, so the field keeps its size on it
    const Ref<Node> board = field_rt->parent();
    board->setScale(board->scale() * (1 / 0.8f));
}

void MatchClientField::createBackground() {
    const Row<RefMatchMap>& map = getLogicMatchRoom().getRefMap();
    if (!map) return;
    AssetBundleManager::instance()->LoadMap<Node>(map->map_data, [self = Ref(this)](Ref<Node> source) {
        if (self && source) self->showBackground(source);
    });
}

void MatchClientField::showBackground(Ref<Node> map) {
    _background = SceneObjectCache::Make(map, Const::CacheType_Normal);
    _background->setParent(background_root);
    // trees stand upright from either seat, so the other seat has a picture of its own
    if (const Ref<Node> turned = _background->find("ground_turned")) {
        turned->setActive(_is_mirror);
        setShown(_background->find("ground"), !_is_mirror);
    }
    applyBackgroundClipper();
    if (const Ref<ActorData> data = map->get<ActorData>()) _bush_source = data->FindLinkActorData("bush_source");
    // The bush manager asks for _bush_source in its init, so the template has to be found first.
    createBush();
    engine::drawAhead(*_background);  // while the intro lies over it
}

void MatchClientField::createDomination() {
    _domination = firstBelow<MatchClientDomination>(node());
    if (_domination) _domination->init(this);
}

void MatchClientField::createFog() {
    _fog = firstBelow<MatchClientFog>(node());
    if (_fog) _fog->init(this);
}

void MatchClientField::createBush() {
    _bush_manager = firstBelow<MatchClientFieldBushManager>(node());
    if (_bush_manager) _bush_manager->init(this);
}

// The panels of a replay leave the field another place than the hand does.
void MatchClientField::refreshPos() {
    if (!_match_client->getCreateInfo().isReplay()) return;
    constexpr float place_in_replay = 44;
    // Worked out once before the parts move, since field_rt is one of them: at a height of 100 the
    // shift is 56, field_rt ends at 44, and the background and the fog go down by the same 56.
    const Float2 lowered{0, field_rt->anchoredPosition().y - place_in_replay};
    for (const Ref<Node>& part : {background_root, _fog ? _fog->node() : nullptr, field_rt})
        if (part) part->setAnchoredPosition(part->anchoredPosition() - lowered);
}

void MatchClientField::applyBackgroundClipper() {
    for (const Ref<MeshRenderer>& renderer : _background->below<MeshRenderer>(Inactive::count)) {
        const Shared<Material> material = renderer->ownMaterial();
        if (!material) continue;
        material->shader = _field_clipper ? background_shader_clipped : background_shader;
        if (_field_clipper)
            material->values.vectors[Const::Material_ClipTrans] = calcFieldClipperTrans();
        else
            material->values.vectors.erase(Const::Material_ClipTrans);
    }
}

// Offset and scale that lead from the screen's -1 to 1 to the clipper's.
Float4 MatchClientField::calcFieldClipperTrans() const {
    const Float2 screen = engine::screenSize();
    const auto device = [&](Float3 world) {
        const Float2 pixel = engine::toScreen(world);
        return Float2{pixel.x * 2 / screen.x - 1, pixel.y * 2 / screen.y - 1};
    };
    const auto corners = _field_clipper->worldCorners();
    const Float2 low = device(corners[0]), high{device(corners[3]).x, device(corners[1]).y};
    // A clipper that covers -1 to 0 of the screen has scale 2 and middle -0.5, so the offset is 1:
    // -1 leads to -1 * 2 + 1 = -1, and 0 leads to 1. The clipper needs a width and a height above
    // zero, as both are divisors.
    const Float2 scale{2 / (high.x - low.x), 2 / (high.y - low.y)}, middle = (low + high) * 0.5f;
    return {-middle.x * scale.x, -middle.y * scale.y, scale.x, scale.y};
}

// ---- steps and frames

void MatchClientField::updateFixed() {
    if (_domination) _domination->updateFixed();
    if (_fog) _fog->updateFixed();
    if (_bush_manager) _bush_manager->updateFixed();
    // Comes before the visuals are stepped, so that one whose template is loaded takes part in the
    // step in which it is spawned. Needs init, and must not run after delete_, which drops the
    // monitor.
    _actorMonitor->doStep();
    stepEach(_actor_list, "updateFixed", &MatchClientActor::updateFixed);
    spreadCrowd(_actor_list);
    stepEach(_projectile_list, "updateFixed", &MatchClientProjectile::updateFixed);
    _overlay->updateStatusFixed();
}

void MatchClientField::update() {
    if (_domination) _domination->update();
    if (_fog) _fog->update();
    if (_bush_manager) _bush_manager->update();
    stepEach(_actor_list, "update", &MatchClientActor::update);
    // Clears what has been queued so far before the projectiles are stepped again; what they queue
    // in this pass waits for the next frame.
    processDespawnProjectiles();
    stepEach(_projectile_list, "update", &MatchClientProjectile::update);
    _overlay->updateStatus();
    _overlay->updateZoom();
}

// ---- actors

void MatchClientField::spawnActor(Ptr<LogicActor> logic_actor) {
    // Marks the actor as known while its visual loads. Without the entry the monitor would spawn
    // it again at its next change, and addActor would take the visual for that of an actor that
    // has left.
    if (!_logic_actor_map.contains(logic_actor)) _logic_actor_map.add(logic_actor, nullptr);
    const auto add = [self = Ref(this), logic_actor](Ref<MatchClientActor> visual) {
        self->addActor(logic_actor, visual);
    };
    guarded("spawnActor",
            [&] { _actor_factory->createActor<MatchClientActor>(logic_actor->getActorData(), actor_root, add); });
}

void MatchClientField::addActor(Ptr<LogicActor> logic_actor, Ref<MatchClientActor> visual) {
    // The actor was despawned while its visual was loading, so the visual goes back to the pool
    // unused.
    if (!_logic_actor_map.contains(logic_actor)) return MatchClientActorFactory::removeActor(visual);
    _actor_list.push_back(visual);
    _logic_actor_map.set(logic_actor, visual);
    visual->init(this, logic_actor);
    _event_bridge.invokeValue(LogicEventConst::ClientField::spawn_actor, visual);
}

void MatchClientField::despawnActor(Ptr<LogicActor> logic_actor) {
    const Ref<MatchClientActor> visual = getClientActor(logic_actor);
    // Told before the visual is taken out, while listeners can still look it up. An actor whose
    // visual is still loading has none to tell of; losing its entry is enough to turn the visual
    // away later.
    if (visual) _event_bridge.invokeValue(LogicEventConst::ClientField::despawn_actor, visual);
    std::erase(_actor_list, visual);
    _logic_actor_map.remove(logic_actor);
    MatchClientActorFactory::removeActor(visual);
}

// ---- projectiles

void MatchClientField::spawnProjectile(Shared<LogicProjectile> logic_projectile) {
    if (!_logic_projectile_map.contains(logic_projectile)) _logic_projectile_map.add(logic_projectile, nullptr);
    getProjectileSource(logic_projectile, [self = Ref(this), logic_projectile](Ref<ActorData> source) {
        self->addProjectile(logic_projectile, source);
    });
}

void MatchClientField::getProjectileSource(const Shared<LogicProjectile>& logic_projectile, SourceCallback callback) {
    // Nothing is found here when the shooter has left or when its own visual is still loading;
    // both cases go to the dummy.
    if (const Ref<MatchClientActor> shooter = getClientActor(logic_projectile->GetContext().shooter_link))
        return callback(shooter->getArrowDataSource(logic_projectile.get()));
    getProjectileSourceFromDummy(logic_projectile, std::move(callback));
}

// The shooter is gone: one of its kind is asked.
void MatchClientField::getProjectileSourceFromDummy(const Shared<LogicProjectile>& logic_projectile,
                                                    SourceCallback callback) {
    const std::string& asset_name = logic_projectile->GetContext().shooter_card->getRefActor()->actor_data;
    // The dummy is not bound to an actor or put in a list. It serves for one question and goes
    // back before the callback runs.
    _actor_factory->createActor<MatchClientActor>(asset_name, actor_root, [=](Ref<MatchClientActor> dummy) {
        const Ref<ActorData> source = dummy->getArrowDataSource(logic_projectile.get());
        MatchClientActorFactory::removeActor(dummy);
        callback(source);
    });
}

void MatchClientField::addProjectile(const Shared<LogicProjectile>& logic_projectile, Ref<ActorData> source) {
    if (!source) throw NoObject("can't find projectile source");
    const Ref<Node> parent = source->effect_spawn_target_field ? actor_root : effect_root;
    const auto visual = _actor_factory->createActor<MatchClientProjectile>(source, parent);
    visual->init(this, logic_projectile);
    _projectile_list.push_back(visual);
    _logic_projectile_map.set(logic_projectile, visual);
}

void MatchClientField::despawnProjectile(Ref<MatchClientProjectile> client_projectile) {
    _despawn_projectile_list.push_back(client_projectile);
}

void MatchClientField::processDespawnProjectiles() {
    // The exchange leaves an empty queue, so a despawn asked for during the loop goes to the next
    // round and doesn't disturb this one.
    for (const Ref<MatchClientProjectile>& visual : std::exchange(_despawn_projectile_list, {}))
        despawnProjectileNow(visual);
}

void MatchClientField::despawnProjectileNow(Ref<MatchClientProjectile> visual) {
    // If a projectile is queued twice, it is no longer listed the second time, and returning here
    // keeps it from going back to the pool again.
    if (std::erase(_projectile_list, visual) == 0) return;
    // Reads the simulated projectile from the visual, so it comes before removeActor, which may
    // reset the visual.
    _logic_projectile_map.remove(visual->getLogicProjectile());
    MatchClientActorFactory::removeActor(visual);
}

// ---- for others

Float2 MatchClientField::toVisualPosition(Vector2 position) const {
    return Float2(_is_mirror ? -position : position);
}

Ref<MatchClientActor> MatchClientField::getClientActor(const Ptr<LogicActor>& logic_actor) const {
    return _logic_actor_map.get(logic_actor);
}

Ref<MatchClientActor> MatchClientField::getClientActor(const LogicActorSoftLink& soft_link) const {
    return getClientActor(soft_link.getActor(getLogicField()));
}

Ref<MatchClientProjectile> MatchClientField::getClientProjectile(
    const Shared<LogicProjectile>& logic_projectile) const {
    return _logic_projectile_map.get(logic_projectile);
}

LogicMatchRoom& MatchClientField::getLogicMatchRoom() const {
    return *_match_client->getLogicMatchRoom();
}

LogicField& MatchClientField::getLogicField() const {
    return getLogicMatchRoom().getField();
}

void MatchClientField::forceUpdateFog(bool show_state) {
    _match_client->getCreateParam().put(FieldParam::disable_fog, show_state);
    if (_fog) _fog->forceUpdateFogData();
}

void MatchClientField::StartShakeField(float shake_time) {
    if (const Ref<Shake> shake = zoom_root->get<Shake>()) shake->StartShakeTime(shake_time, false);
}

void MatchClientField::StartFadeIn(float duration) {
    if (ui_fade_inout) ui_fade_inout->StartFadeIn(duration);
}

void MatchClientField::StartFadeOut(float duration) {
    if (ui_fade_inout) ui_fade_inout->StartFadeOut(duration);
}

// ---- the entry

void MatchClientField::OnAnimationProcess(int index) {
    if (index == 1) showPlayerCastle();
    if (index == 2) showHud();
    if (index == 3) node()->get<Animator>()->setEnabled(false);
}

void MatchClientField::showPlayerCastle() {
    const Ptr<LogicActor> actor = _match_client->getPlayerBrain().getTownHallActor();
    // None if the castle's visual is still loading or the town hall is gone; the cue then passes
    // without an entrance.
    const auto castle = getClientActor(actor).as<MatchClientTownHall>();
    if (!castle) return;
    castle->node()->setActive(true);
    castle->StartAppear();
}

void MatchClientField::showHud() {
    if (_match_client->getCreateParam().get(FieldParam::sync_worker_type) == LogicMatchConst::SyncWorkerType::replay) {
        battleHud().replayReady();
    } else {
        battleHud().PlayUIAnimation_MatchStatus(2);
        battleHud().PlayUIAnimation_CardDeck(1);
    }
    battleHud().PlayUIAnimation_MatchStatus(1);
}

// ---- the end

void MatchClientField::delete_() {
    if (_overlay) _overlay->resetPreview();
    deleteBackground();
    // Pooled visuals hang below the node and have to be taken out before it is destroyed, or they
    // would go with it.
    deleteActors();
    destroy(node());
}

void MatchClientField::deleteBackground() {
    SceneObjectCache::Delete(std::exchange(_background, nullptr));
}

void MatchClientField::deleteActors() {
    // Searches the tree rather than the lists, which also finds visuals that are not listed or are
    // switched off.
    for (const Ref<MatchClientCachable>& visual : node()->below<MatchClientCachable>(Inactive::count))
        MatchClientActorFactory::removeActor(visual);
    for (const Ref<Node>& root : {actor_root, effect_root})
        for (const Ref<Node>& effect : root->children()) SceneObjectCache::Delete(effect);
    _actor_list.clear();
    // An actor's visual that finishes loading after this finds no entry, and addActor turns it
    // away.
    _logic_actor_map.clear();
    _projectile_list.clear();
    _logic_projectile_map.clear();
    _actorMonitor = nullptr;
}

}  // namespace tarnhold
