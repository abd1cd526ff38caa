/*
 * Holds the visual side of one match's field: the scene nodes it draws under, the visuals of
 * actors and projectiles, and the helpers for fog, bushes, domination and overlay. init comes
 * first, then updateFixed after the room's step and update in the frame, and delete_ last. Actors
 * and projectiles are both kept twice, in a list of finished visuals to step through and in a map
 * from the simulated object, which also has entries for those still loading.
 */
#pragma once

#include <functional>
#include <memory>

#include "core/base/OrderedMap.h"
#include "core/constants/MatchConst.h"
#include "core/math/Vector2.h"
#include "match/sim/LogicEventBridge.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

class MatchClientFieldLogicMonitor;
class UIFadeInOut;

// Binds the simulated field of a room to the scene. The simulation never calls it: the match flow steps it after the
// room, and it then gives each new actor and projectile a visual.
class MatchClientField : public Component {
public:
    using LogicActorMap = OrderedMap<Ptr<LogicActor>, Ref<MatchClientActor>>;  // none while the visual loads
    using LogicProjectileMap = OrderedMap<Shared<LogicProjectile>, Ref<MatchClientProjectile>>;

    // Projectiles hang under effect_root unless their template asks for actor_root. zoom_root
    // carries the shake and is scaled down on narrow screens.
    Ref<Node> zoom_root, field_rt, actor_root, bush_root, effect_root, background_root;
    std::string background_shader = "Sprites/Default", background_shader_clipped = "Sprites/Default";
    Ref<UIFadeInOut> ui_fade_inout;
    float fade_in_duration = 1.5f, fade_out_duration = 1.5f;
    FIELDS(MatchClientField, zoom_root, field_rt, actor_root, bush_root, effect_root, background_root,
           background_shader, background_shader_clipped, ui_fade_inout, fade_in_duration, fade_out_duration)

    MatchClientField();
    ~MatchClientField() override;

    // Leaves the field hidden and its animator off: the flow starts the entry.
    void init(Ref<MatchClient> match_client);
    void updateFixed();
    void update();
    // Returns the pooled visuals, then destroys the node that this component sits on, so nothing
    // may be called on it afterwards.
    void delete_();

    // The other team's player sees the field turned by half a turn.
    Float2 toVisualPosition(Vector2 position) const;
    // What is further up is further away.
    static Float3 toSlopePosition(Float2 position) { return {position.x, position.y, position.y}; }

    // The visual may come later, when its template has loaded. Until then the map has an entry
    // without one, and a despawn in between makes the late visual go straight back.
    void spawnActor(Ptr<LogicActor> logic_actor);
    void despawnActor(Ptr<LogicActor> logic_actor);
    void spawnProjectile(Shared<LogicProjectile> logic_projectile);
    void despawnProjectile(Ref<MatchClientProjectile> client_projectile);  // in the next frame

    // None while the visual is still loading, so callers have to check.
    Ref<MatchClientActor> getClientActor(const Ptr<LogicActor>& logic_actor) const;
    Ref<MatchClientActor> getClientActor(const LogicActorSoftLink& soft_link) const;
    Ref<MatchClientProjectile> getClientProjectile(const Shared<LogicProjectile>& logic_projectile) const;

    Ref<MatchClient> getMatchClient() const { return _match_client; }
    Ref<FieldOverlay> getOverlay() const { return _overlay; }
    Ref<MatchClientFog> getFog() const { return _fog; }
    Ref<MatchClientDomination> getDomination() const { return _domination; }
    LogicMatchRoom& getLogicMatchRoom() const;
    LogicField& getLogicField() const;
    LogicEventBridge& getEventBridge() { return _event_bridge; }  // its events hold a Ref<MatchClientActor>
    // Lacks the actors whose visuals are still loading; they are in the map alone.
    const std::vector<Ref<MatchClientActor>>& getActorList() const { return _actor_list; }
    const LogicActorMap& getLogicActorMap() const { return _logic_actor_map; }
    const std::vector<Ref<MatchClientProjectile>>& getProjectileList() const { return _projectile_list; }
    const LogicProjectileMap& getLogicProjectileMap() const { return _logic_projectile_map; }
    Ref<Node> getFieldClipper() const { return _field_clipper; }
    // None until the background has loaded, and after that if the map links no bushes.
    Ref<ActorData> getBushSource() const { return _bush_source; }
    bool isMirror() const { return _is_mirror; }
    Const::TeamType getPlayerTeamType() const { return _player_team_type; }
    int getPlayerMemberID() const { return _player_member_id; }

    // true lifts the fog
    void forceUpdateFog(bool show_state);
    void StartShakeField(float shake_time);
    void StartFadeIn() { StartFadeIn(fade_in_duration); }
    void StartFadeIn(float duration);
    void StartFadeOut() { StartFadeOut(fade_out_duration); }
    void StartFadeOut(float duration);

    // The entry: 1 the castle lands, 2 the HUD comes, 3 it is over.
    void OnAnimationProcess(int index);
    CALLS(MatchClientField, OnAnimationProcess)
    CUES("match_start: 1 2 3; match_start_other: 1 2 3")

private:
    using SourceCallback = std::function<void(Ref<ActorData>)>;

    void initTransform();
    void createBackground();
    void showBackground(Ref<Node> map);
    void createDomination();
    void createFog();
    void createBush();
    void refreshPos();
    void applyBackgroundClipper();
    Float4 calcFieldClipperTrans() const;
    void addActor(Ptr<LogicActor> logic_actor, Ref<MatchClientActor> visual);
    void getProjectileSource(const Shared<LogicProjectile>& logic_projectile, SourceCallback callback);
    void getProjectileSourceFromDummy(const Shared<LogicProjectile>& logic_projectile, SourceCallback callback);
    void addProjectile(const Shared<LogicProjectile>& logic_projectile, Ref<ActorData> source);
    void processDespawnProjectiles();
    void despawnProjectileNow(Ref<MatchClientProjectile> visual);
    void showPlayerCastle();
    void showHud();
    void deleteBackground();
    void deleteActors();

    Ref<MatchClient> _match_client;
    Ref<FieldOverlay> _overlay;
    Shared<MatchClientActorFactory> _actor_factory;
    std::vector<Ref<MatchClientActor>> _actor_list;
    LogicActorMap _logic_actor_map;
    // Despawns wait in the second list until the next update, since a projectile may ask for its
    // own while the first list is being stepped.
    std::vector<Ref<MatchClientProjectile>> _projectile_list, _despawn_projectile_list;
    LogicProjectileMap _logic_projectile_map;
    // The type is only declared in this header, which is why the constructor and destructor are
    // defined in the .cpp: unique_ptr needs the whole type to delete it.
    std::unique_ptr<MatchClientFieldLogicMonitor> _actorMonitor;
    Ref<Node> _background;
    Ref<MatchClientFog> _fog;
    Ref<MatchClientDomination> _domination;
    // Looked up only once the background is shown, so it is none in the steps before.
    Ref<MatchClientFieldBushManager> _bush_manager;
    bool _is_mirror = false;
    Const::TeamType _player_team_type{};
    int _player_member_id = 0;
    LogicEventBridge _event_bridge;
    Ref<Node> _field_clipper;
    Ref<ActorData> _bush_source;
};

}  // namespace tarnhold
