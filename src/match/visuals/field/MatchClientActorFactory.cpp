/*
 * Turns actor assets into visuals on the field and takes them back into the pool. A loaded
 * template first has its materials prepared for the fog, so the copies that make takes from it
 * start out with them. make then finds the visual's component, and removeActor returns the node.
 */
#include "match/visuals/field/MatchClientActorFactory.h"

#include "assets/bundles/AssetBundleManager.h"
#include "match/client/MatchClient.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/SmallEffects.h"
#include "match/visuals/fog/MatchClientFogCache.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

Shared<MatchClientActorFactory> MatchClientActorFactory::create(Ref<MatchClient> match_client) {
    return makeShared<MatchClientActorFactory>(match_client->getFogCache());
}

void MatchClientActorFactory::getSourceActorData(const std::string& asset_name,
                                                 std::function<void(Ref<ActorData>)> callback) {
    // Holds its own copy of the factory, as the load may finish after this one is gone. A failed
    // load never reaches the callback.
    const auto deliver = [factory = *this, callback](Ref<ActorData> source) mutable {
        if (!source) return;
        factory.prepareFog(*source);
        if (callback) callback(source);
    };
    AssetBundleManager::instance()->LoadActor<ActorData>(asset_name, deliver);
}

void MatchClientActorFactory::removeActor(Ref<MatchClientCachable> actor) {
    if (!actor) return;
    actor->onFreeToCache();
    SceneObjectCache::Delete(actor->node());
}

void MatchClientActorFactory::prepareFog(ActorData& actor_data) {
    // Marked before the linked templates are visited, so templates that link to each other don't
    // recurse forever, and no material is prepared twice by way of its actor data.
    if (std::exchange(actor_data.fog_prepared, true)) return;
    prepareFog(*actor_data.node());
    for (const Ref<Node>& linked : actor_data.linkedTemplates()) {
        const Ref<ActorData> data = linked->get<ActorData>();
        if (!data)
            prepareFog(*linked);
        else if (!data->no_fog)
            prepareFog(*data);
    }
}

void MatchClientActorFactory::prepareFog(Node& root) {
    const auto replace = [&](Shared<Material>& material) {
        if (material) material = _fog_cache->prepareFogMaterial(material);
    };
    for (const Ref<Renderer>& renderer : root.below<Renderer>(Inactive::count)) {
        if (const auto particles = renderer.as<engine::ParticleRenderer>()) replace(particles->trail_material);
        // Other renderers get a fog version of their first material only. A mesh keeps its
        // materials; with two or more they are just handed on for the shadows.
        if (!renderer.as<MeshRenderer>()) {
            if (!renderer->materials.empty()) replace(renderer->materials[0]);
        } else if (renderer->materials.size() >= 2) {
            for (const Shared<Material>& material : renderer->materials) _fog_cache->collectShadowMaterial(material);
        }
    }
    // Comes last, so that it checks the shaders of the replaced materials.
    RendererUtil::RefreshShader(&root);
}

const std::string& MatchClientActorFactory::assetNameOf(const RefActor& ref_actor) {
    return ref_actor.actor_data;
}

Ref<MatchClientCachable> MatchClientActorFactory::make(Ref<ActorData> source, Ref<Node> parent) {
    SceneObjectCache::CacheResult cache_result;
    const Ref<ActorData> data = SceneObjectCache::Make(source, parent, Const::CacheType_Actor, &cache_result);
    // A copy from the pool has been through this and create before, so both are for new ones. The
    // component is looked up either way.
    if (!cache_result.is_cached) data->OnClonedFrom(*source);
    const Ref<MatchClientCachable> visual = prepareComponent(data);
    if (!cache_result.is_cached) visual->create(data);
    return visual;
}

Ref<MatchClientCachable> MatchClientActorFactory::prepareComponent(Ref<ActorData> actor_data) {
    const auto visual = ActorData::PrepareComponentClass<MatchClientCachable>(actor_data);
    if (!visual) {
        // Copied first, because the actor data goes away with its node and the message still needs
        // the name.
        const std::string name = actor_data->actor_class;
        destroy(actor_data->node());
        throw KeyError("can't find match client actor class type : " + name);
    }
    visual->setEnabled(true);
    return visual;
}

}  // namespace tarnhold
