/*
 * Empties the object pools of actors, maps and effects, then the in-game cache. Actors get
 * prepareDestroy through a handler passed to the purge.
 */
#include "app/root/ResourceCleaner.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/data/IngameCacheManager.h"
#include "engine/scene/SceneObjectCache.h"
#include "match/visuals/actors/MatchClientActor.h"

namespace tarnhold::ResourceCleaner {
namespace {

// Type numbers for purgeCacheByType, not amounts.
constexpr int pools_of_actors = 2, pools_of_effects = 3;

void prepareActors(Ref<Node> root) {
    for (const Ref<MatchClientActor>& actor : root->below<MatchClientActor>(Inactive::count)) actor->prepareDestroy();
}

// The cached assets are the keys to their pools, so the pools go first; once the cache is empty,
// nothing leads to them. Assets that aren't nodes have no pool to purge.
void purge(AssetBundleSource::AssetType type, const SceneObjectCache::PurgeHandler& handler) {
    const auto cache = AssetBundleManager::instance()->getCache(type);
    for (const auto& [name, asset] : cache->getCacheEnumerator())
        if (const Ref<Node> source = engine::takeAs<Node>(asset)) SceneObjectCache::purgeCache(source, handler);
    cache->purgeCache();
}

}  // namespace

engine::Routine CleanUp() {
    purge(AssetBundleSource::AssetType::Actor, prepareActors);
    purge(AssetBundleSource::AssetType::Map, {});
    // What the asset manager has brought is in neither of those caches.
    SceneObjectCache::purgeCacheByType(pools_of_actors, prepareActors);
    SceneObjectCache::purgeCacheByType(pools_of_effects);
    IngameCacheManager::Instance()->Clear();
    // Whoever awaits this continues in the next frame at the earliest.
    co_await engine::NextFrame{};
}

}  // namespace tarnhold::ResourceCleaner
