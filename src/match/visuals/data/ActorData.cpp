/*
 * Answers look-ups of links, parameters and sounds by name or hash, from maps that are built out
 * of the authored lists on first use. onLoaded() checks the class and the link targets, which can
 * build the link map at once. A copy takes over the parameter and sound maps in OnClonedFrom(),
 * but works out its links anew, since they have to lead to its own nodes. prepareComponent() finds
 * or adds the component that actor_class names.
 */
#include "match/visuals/data/ActorData.h"

#include <algorithm>

#include "assets/bundles/AssetBundleManager.h"
#include "core/constants/PresentationConst.h"
#include "core/util/Util.h"
#include "engine/animation/Animator.h"
#include "engine/scene/SceneLoader.h"
#include "engine/sound/AudioClip.h"
#include "match/visuals/data/TeamColorData.h"

namespace tarnhold {

namespace {

constexpr std::string_view template_folder = "templates/";

void addNodes(const Node& parent, OrderedMap<int, ActorData::LinkData>& links) {
    for (const auto& child : parent.ownChildren()) {
        // Goes depth first and keeps the first node of a name: of two nodes called "hand", only
        // the one met first can be found by that name.
        if (const int id = nameHash(child->name()); !links.contains(id)) links.add(id, {child.get(), false});
        addNodes(*child, links);
    }
}

}  // namespace

void ActorData::onLoaded() {
    if (std::ranges::count(Const::actor_classes, actor_class) == 0)
        throw FormatError("there is no class " + actor_class);
    // An empty target passes as a link that leads nowhere; a path or template that isn't found
    // stops the load.
    for (const auto& [name, target] : link_datas)
        if (!target.empty() && !FindLink(name)) throw FormatError("the link " + name + " finds no " + target);
}

void ActorData::OnClonedFrom(ActorData& source) {
    source.PrepareParamMap();
    source.PrepareAudioDataMap();
    param_map = source.param_map;
    audio_data_map = source.audio_data_map;
    _dead_animation_length = source.dead_animation_length();
}

ActorData::LinkData ActorData::FindLinkData(Id id) {
    prepareLinkMap();
    return link_data_map->get(id.value);
}

std::vector<Ref<Node>> ActorData::linkedTemplates() {
    prepareLinkMap();
    std::vector<Ref<Node>> templates;
    for (const auto& [id, link] : *link_data_map)
        if (link.is_template && link.data) templates.push_back(link.data);
    return templates;
}

float ActorData::GetParam(Id id) {
    PrepareParamMap();
    const auto found = param_map->find(id.value);
    return found == param_map->end() ? 0 : found->second;
}

float ActorData::GetParam(Id id, float for_zero) {
    const float value = GetParam(id);
    // A parameter that is missing and one that is set to 0 look the same here, so both give
    // for_zero.
    return value == 0 ? for_zero : value;
}

Ptr<const ActorData::AudioData> ActorData::FindAudioData(Id id) {
    PrepareAudioDataMap();
    const auto found = audio_data_map->find(id.value);
    return found == audio_data_map->end() ? nullptr : &found->second;
}

Shared<AudioClip> ActorData::PickAudioClip(Id id) {
    const Ptr<const AudioData> sounds = FindAudioData(id);
    return sounds ? sounds->Pick() : nullptr;
}

Shared<AudioClip> ActorData::AudioData::Pick() const {
    return clips.empty() ? nullptr : *Util::RandomSelect(clips);
}

Float3 ActorData::getOriginalScale() {
    // Recorded at the first call, so ask before anything rescales the node; later calls repeat
    // this value.
    if (!_original_scale) _original_scale = node()->scale();
    return *_original_scale;
}

float ActorData::dead_animation_length() {
    if (!_dead_animation_length) AnalyzeAnimator();
    return *_dead_animation_length;
}

Shared<TeamColorData> ActorData::team_color_data() {
    if (_team_color_data || _invalid_team_color_data) return _team_color_data;
    if (!team_color_name.empty())
        _team_color_data = AssetBundleManager::instance()->LoadTeamColor<TeamColorData>(team_color_name);
    // Remembers a failed load or an empty name, so that the bundle isn't asked again at each call.
    _invalid_team_color_data = !_team_color_data;
    return _team_color_data;
}

void ActorData::destroy() {
    animator = nullptr;
    _team_color_data = nullptr;
    link_datas.clear();
    param_datas.clear();
    audio_datas.clear();
    // An empty map, unlike none, counts as built: later look-ups find nothing instead of walking
    // the nodes again.
    link_data_map.emplace();
    audio_data_map = nullptr;
}

Ref<ActorData> ActorData::instantiate(Ref<ActorData> source, Ref<Node> parent) {
    return SceneObjectCache::Make(source, parent, Const::CacheType_Effect);
}

Ref<Component> ActorData::prepareComponent() {
    const bool listed = std::ranges::count(Const::actor_classes, actor_class) > 0;
    const engine::ComponentType* const wanted = listed ? engine::findType(actor_class) : nullptr;
    if (!wanted) return {};
    for (const auto& component : node()->ownComponents())
        if (&component->type() == wanted) return component.get();
    return node()->add(*wanted);
}

// Of two links with one id the first stays.
void ActorData::prepareLinkMap() {
    if (link_data_map) return;
    OrderedMap<int, LinkData>& links = link_data_map.emplace();
    for (const auto& [name, target] : link_datas) {
        LinkData link{{}, target.starts_with(template_folder)};
        if (link.is_template)
            link.data = engine::findTemplate(target.substr(template_folder.size()));
        else if (!target.empty())
            link.data = node()->find(target);
        // Added even when it has no node. As addNodes() runs last and skips known names, such an
        // entry also hides a child node of that name.
        if (!links.contains(nameHash(name))) links.add(nameHash(name), link);
    }
    addNodes(*node(), links);
}

void ActorData::PrepareParamMap() {
    if (param_map) return;
    param_map = makeShared<ParamMap>();
    for (const auto& [name, value] : param_datas) param_map->emplace(nameHash(name), value);
}

void ActorData::PrepareAudioDataMap() {
    if (audio_data_map) return;
    audio_data_map = makeShared<AudioDataMap>();
    for (const auto& [name, clip_names] : audio_datas) {
        AudioData sounds;
        for (const std::string& clip : clip_names) sounds.clips.push_back(engine::clipNamed(clip));
        audio_data_map->emplace(nameHash(name), std::move(sounds));
    }
}

void ActorData::AnalyzeAnimator() {
    // Set before the search, so that a missing animator or clip gives 0 and the search isn't
    // repeated.
    _dead_animation_length = 0;
    if (!animator) return;
    const auto is_death = [](const Shared<engine::AnimationClip>& clip) {
        // Only the first letter may be of either case: "Death" and "dead" match, "DEATH" doesn't.
        return clip->name.find("Dea") != std::string::npos || clip->name.find("dea") != std::string::npos;
    };
    const auto found = std::ranges::find_if(animator->clips(), is_death);
    if (found != animator->clips().end()) _dead_animation_length = static_cast<float>((*found)->length);
}

}  // namespace tarnhold
