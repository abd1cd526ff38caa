#pragma once

#include <optional>
#include <unordered_map>

#include "core/base/Hash.h"
#include "core/base/OrderedMap.h"
#include "engine/scene/SceneObjectCache.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

class TeamColorData;

// What a template of the battlefield says about itself: the class that shows it, and its links, parameters and sounds
// by name.
class ActorData : public Component {
public:
    enum class TeamColorType : int { None, Dynamic, Static, Dynamic_in_Child };

    // A trigger that is due at a share of the progress.
    struct ConstructionAni {
        float progress_ratio = 0;
        std::string ani_trigger;
        FIELDS(ConstructionAni, progress_ratio, ani_trigger)
    };
    using ConstructionEffectAni = ConstructionAni;

    struct LinkData {
        Ref<Node> data;
        bool is_template = false;  // else a node of this template
    };

    struct AudioData {
        std::vector<Shared<AudioClip>> clips;
        Shared<AudioClip> Pick() const;
    };

    // A name or its hash.
    struct Id {
        Id(int id) : value(id) {}
        Id(const char* name) : value(nameHash(name)) {}
        Id(const std::string& name) : value(nameHash(name)) {}
        int value;
    };

    std::string actor_class = "Effect_Single";
    Ref<Animator> animator;
    float radius = 15;
    bool is_obstacle = false;
    bool is_3d_obj = false;
    float reload_sound_delay = 0;
    Float2 status_position, unit_delay_position, time_position, base_position, hit_offset_position;
    float base_radius = 1, col_size_x = 0, col_size_y = 0;
    TeamColorType team_color_type = TeamColorType::None;
    std::string team_color_name;
    float next_idle_time = 0;
    bool no_fog = false;
    bool effect_spawn_target_field = false;  // its effects stand among the actors, not over them
    bool is_3d_projectile = false;
    bool unaffected_scale = false;
    bool have_deploy_anim = false;
    // To the path of a node below, or to "templates/<name>". Each node below is a link of its own name as well.
    OrderedMap<std::string, std::string> link_datas;
    OrderedMap<std::string, float> param_datas;
    std::vector<ConstructionAni> construction_anis;
    std::vector<ConstructionEffectAni> construction_effect_anis;
    OrderedMap<std::string, std::vector<std::string>> audio_datas;  // the names of the clips of each set
    FIELDS(ActorData, actor_class, animator, radius, is_obstacle, is_3d_obj, reload_sound_delay, status_position,
           unit_delay_position, time_position, base_position, hit_offset_position, base_radius, col_size_x, col_size_y,
           team_color_type, team_color_name, next_idle_time, no_fog, effect_spawn_target_field, is_3d_projectile,
           unaffected_scale, have_deploy_anim, link_datas, param_datas, construction_anis, construction_effect_anis,
           audio_datas)

    bool fog_prepared = false;

    void onLoaded() override;

    // A fresh copy takes over what its template has worked out.
    void OnClonedFrom(ActorData& source);

    // Look-ups never fail: what is missing is none or 0.
    LinkData FindLinkData(Id id);
    Ref<Node> FindLink(Id id) { return FindLinkData(id).data; }
    template <class T>
    Ref<T> FindLinkFromSceneObject(Id id) {
        const Ref<Node> linked = FindLink(id);
        return linked ? linked->template get<T>() : nullptr;
    }
    Ref<ActorData> FindLinkActorData(Id id) { return FindLinkFromSceneObject<ActorData>(id); }
    Ref<ActorData> FindLinkActorData_ApplyFog(Id id) { return FindLinkActorData(id); }
    std::vector<Ref<Node>> linkedTemplates();
    float GetParam(Id id);
    float GetParam(Id id, float for_zero);
    Ptr<const AudioData> FindAudioData(Id id);
    Shared<AudioClip> PickAudioClip(Id id);

    Float3 getOriginalScale();
    float dead_animation_length();
    Shared<TeamColorData> team_color_data();

    // For good: it lets go of all that it refers to.
    void destroy();

    // A copy from the pool of effects, with the component of its class. Returns none without a template.
    template <class T>
    static Ref<T> InstantiateActorData(Ref<ActorData> source, Ref<Node> parent) {
        return source ? PrepareComponentClass<T>(instantiate(source, parent)) : nullptr;
    }
    // The component of its class, added where it is missing. Returns none for a class that isn't listed.
    template <class T>
    static Ref<T> PrepareComponentClass(Ref<ActorData> actor_data) {
        return actor_data ? actor_data->prepareComponent().template as<T>() : nullptr;
    }

    // So that the cues of a template always find somebody; its visual answers those that it knows.
    void PlaySound() {}
    void PlaySoundRandom() {}
    void SpawnEffect() {}
    void PlayAudio_Event() {}
    CALLS(ActorData, PlaySound, PlaySoundRandom, SpawnEffect, PlayAudio_Event)

private:
    using ParamMap = std::unordered_map<int, float>;
    using AudioDataMap = std::unordered_map<int, AudioData>;

    static Ref<ActorData> instantiate(Ref<ActorData> source, Ref<Node> parent);
    Ref<Component> prepareComponent();
    void prepareLinkMap();
    void PrepareParamMap();
    void PrepareAudioDataMap();
    void AnalyzeAnimator();

    std::optional<OrderedMap<int, LinkData>> link_data_map;
    Shared<ParamMap> param_map;  // shared with the copies, as the next
    Shared<AudioDataMap> audio_data_map;
    std::optional<float> _dead_animation_length;
    std::optional<Float3> _original_scale;
    Shared<TeamColorData> _team_color_data;
    bool _invalid_team_color_data = false;
};

}  // namespace tarnhold
