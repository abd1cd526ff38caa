/*
 * Hands out copies of template nodes and takes them back for reuse. Make finds or creates the
 * template's pool, then wakes its oldest idle copy or builds a new one. Delete lets the copy run
 * its last callback, cancels its pending calls and tweens, and parks it below the pool's inactive
 * root. A record by node id ties a copy to its pool and counts its returns, by which a delayed
 * deletion notices that the copy has been reused. Callbacks may destroy, return or purge things
 * midway, so references and records are looked at again after them.
 */
#include "engine/scene/SceneObjectCache.h"

#include <algorithm>

#include "engine/animation/Tween.h"
#include "engine/loop/Guard.h"
#include "engine/loop/Routine.h"
#include "engine/objects/ComponentWork.h"

namespace tarnhold {

using engine::Component;
using engine::Inactive;
using engine::Node;
using engine::Ref;

namespace {
Ref<SceneObjectCache> pool;
}

Ref<SceneObjectCache> SceneObjectCache::instance() {
    if (!pool) pool = Node::make("SceneObjectCache")->add<SceneObjectCache>();
    return pool;
}
bool SceneObjectCache::IsValid() {
    return pool != nullptr;
}

Ref<Node> SceneObjectCache::Make(Ref<Node> source, int type, CacheResult* cache_result) {
    const auto cache = instance()->PrepareCache(source, type);
    Ref<Node> node = takeIdle(*cache);
    if (cache_result) cache_result->is_cached = node != nullptr;
    if (node) {
        // Cleared before the callbacks run: takeBack ignores idle copies, so a Delete from within
        // onCreated would otherwise be lost.
        pool->_cache_map_for_instances[node.id()].idle = false;
        node->setParent(nullptr);
        reactivate(*node);
    } else {
        node = copy(source);
        // Recorded before the activation, so that a Delete during it finds the pool.
        pool->_cache_map_for_instances[node.id()].cache = cache;
        node->setActive(true);
    }
    return node;
}

std::shared_ptr<SceneObjectCache::Cache> SceneObjectCache::PrepareCache(Ref<Node> source, int type) {
    if (const auto known = _cache_map.find(source.id()); known != _cache_map.end()) return known->second;
    const auto cache = std::make_shared<Cache>(Cache{source.id(), source->name(), type, {}, {}});
    cache->root = Node::make(std::to_string(source.id()), node());
    cache->root->setActive(false);
    _cache_map_type[type].push_back(cache);
    return _cache_map[source.id()] = cache;
}

// none when all are in use
Ref<Node> SceneObjectCache::takeIdle(Cache& cache) {
    // Skips copies that were destroyed while they waited.
    while (!cache.free_list.empty()) {
        const Ref<Node> first = cache.free_list.front();
        cache.free_list.pop_front();
        if (first) return first;
    }
    return {};
}

// The components that have lived before begin anew; the others are created by the activation.
void SceneObjectCache::reactivate(Node& node) {
    // Collected before the activation, after which the new components could no longer be told from
    // those that lived before.
    auto lived = node.below<Component>(Inactive::count);
    std::erase_if(lived, [](const auto& component) { return !component->_created; });
    node.setActive(true);
    for (const auto& component : lived)
        if (component) guard(*component, "onCreated", [&] { component->onCreated(); });
    // Starts come after all the onCreated calls, and the flag is reset because startOnce is meant
    // for one run.
    for (const auto& component : lived) {
        if (!component) continue;
        component->_started = false;
        component->startOnce();
    }
}

// Make has already activated the copy without a parent, so its onCreated ran before it arrives
// here, even if is_active is false.
void SceneObjectCache::place(Ref<Node> node, Ref<Node> parent, bool is_active) {
    node->setParent(parent);
    node->setActive(is_active);
    UpdateChildCount();
}

void SceneObjectCache::Delete(Ref<Node> node) {
    if (node && pool) pool->takeBack(node);
}

void SceneObjectCache::takeBack(Ref<Node> node) {
    const int id = node.id();
    const Instance* before = instanceOf(id);
    // A second return is ignored, also one that the copy's own last callback asks for.
    if ((before && before->idle) || std::find(_returning.begin(), _returning.end(), id) != _returning.end()) return;
    _returning.push_back(id);
    node->setActive(true);
    send(node, "OnDeleteBySceneObjectCache");
    if (node) node->setActive(false);
    std::erase(_returning, id);
    if (!node) return;

    // After the message, so that calls and tweens which its handlers began are cancelled too.
    for (const auto& component : node->below<Component>(Inactive::count)) cancelCalls(*component);
    engine::tweens().cancelBelow(node);
    // Looked up again, since the message may have led to a purge. A copy whose pool has lost its
    // root is destroyed.
    Instance* instance = instanceOf(id);
    if (!instance || !instance->cache->root) {
        _cache_map_for_instances.erase(id);
        return destroy(node);
    }
    ++instance->returns;
    instance->idle = true;
    node->setParent(instance->cache->root);
    instance->cache->free_list.push_back(node);
    UpdateChildCount();
}

// null for nodes that no pool has made
SceneObjectCache::Instance* SceneObjectCache::instanceOf(int id) {
    const auto found = _cache_map_for_instances.find(id);
    return found == _cache_map_for_instances.end() ? nullptr : &found->second;
}

int SceneObjectCache::returnsOf(int id) {
    const Instance* instance = instanceOf(id);
    return instance ? instance->returns : 0;
}

void SceneObjectCache::DeleteDelayed(Ref<Node> node, float delay_time) {
    deleteDelayed(node, delay_time, nullptr);
}

void SceneObjectCache::deleteDelayed(Ref<Node> node, float delay_time, std::function<void()> callback) {
    // If the count is 2 now and the copy is given back before the time is up, it is 3 by then, and
    // the new use is left alone.
    const int returns = instance()->returnsOf(node.id());
    start(pool, [=]() -> engine::Routine {
        co_await engine::Seconds{delay_time};
        if (callback) guarded("DeleteDelayed", callback);
        if (node && pool->returnsOf(node.id()) == returns) Delete(node);
    });
}

void SceneObjectCache::purgeCache(Ref<Node> source, const PurgeHandler& purge_handler) {
    if (!pool) return;
    const auto found = pool->_cache_map.find(source.id());
    if (found == pool->_cache_map.end()) return;
    // Holds the pool while purge erases its map entry, which also ends the iterator.
    const auto cache = found->second;
    pool->purge(*cache, purge_handler);
    std::erase(pool->_cache_map_type[cache->type], cache);
}

void SceneObjectCache::purgeCacheByType(int type, const PurgeHandler& purge_handler) {
    if (!pool) return;
    // The list is emptied first, so a handler that makes a new pool of this type does not disturb
    // the loop.
    for (const auto& cache : std::exchange(pool->_cache_map_type[type], {})) pool->purge(*cache, purge_handler);
}

void SceneObjectCache::purge(Cache& cache, const PurgeHandler& purge_handler) {
    if (purge_handler) guarded("purge handler", [&] { purge_handler(cache.root); });
    for (const auto& idle : cache.free_list) _cache_map_for_instances.erase(idle.id());
    cache.free_list.clear();
    // A root of none tells takeBack that copies still in use have no pool to return to.
    destroy(std::exchange(cache.root, nullptr));
    _cache_map.erase(cache.source_instance_id);
}

void SceneObjectCache::UpdateChildCount() {
    if (pool) pool->ChildCount = pool->node()->childCount();
}

}  // namespace tarnhold
