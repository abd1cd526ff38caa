#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/objects/Node.h"

namespace tarnhold {

// Pools the copies of templates, so that lists, icons and visuals come and go without being built anew.
// Those that were given back wait, hidden, below a root for each template; the one that has waited
// longest is taken first. A copy that is taken again runs its onCreated and onStart once more, so these
// replace what they set up and never add to it.
class SceneObjectCache : public engine::Component {
public:
    struct CacheResult {
        bool is_cached = false;  // it was used before
    };
    using PurgeHandler = std::function<void(engine::Ref<engine::Node> root)>;

    static engine::Ref<SceneObjectCache> instance();
    static bool IsValid();

    // An active copy of the template at the top of the scene. The type groups pools: 1 items of screens, 2
    // visuals of actors, 3 effects. A pool keeps the one that it was made with.
    static engine::Ref<engine::Node> Make(engine::Ref<engine::Node> source, int type,
                                          CacheResult* cache_result = nullptr);
    // The same below a parent; source and answer are the T of the template and of the copy.
    template <class T>
    static engine::Ref<T> Make(engine::Ref<T> source, engine::Ref<engine::Node> parent, int type = 1,
                               CacheResult* cache_result = nullptr, bool is_active = true) {
        const engine::Ref<engine::Node> made = Make(source->node(), type, cache_result);
        place(made, parent, is_active);
        return made->template get<T>();
    }

    // Tells the instance with the message "OnDeleteBySceneObjectCache". One that no pool has made, or whose
    // pool is gone, is destroyed.
    static void Delete(engine::Ref<engine::Node> node);
    // After this many seconds of game time, unless it was given back meanwhile.
    static void DeleteDelayed(engine::Ref<engine::Node> node, float delay_time);
    // The callback comes first, and in any case.
    template <class T>
    static void DeleteDelayed(engine::Ref<T> t, float delay_time, std::function<void(engine::Ref<T>)> callback) {
        deleteDelayed(t ? t->node() : nullptr, delay_time, [t, callback] {
            if (callback) callback(t);
        });
    }
    // The direct children that carry a T.
    template <class T>
    static void DeleteChildren(engine::Ref<engine::Node> parent) {
        for (const auto& child : parent->children())
            if (child && child->template get<T>()) Delete(child);
    }

    // The handler sees the hidden root right before it is destroyed.
    static void purgeCache(engine::Ref<engine::Node> source, const PurgeHandler& purge_handler = {});
    static void purgeCacheByType(int type, const PurgeHandler& purge_handler = {});

    static void UpdateChildCount();
    int ChildCount = 0;  // pools, for inspection

private:
    struct Cache {
        int source_instance_id = 0;
        std::string name;
        int type = 0;
        engine::Ref<engine::Node> root;                   // none after a purge
        std::deque<engine::Ref<engine::Node>> free_list;  // oldest first
    };
    struct Instance {
        std::shared_ptr<Cache> cache;
        int returns = 0;  // how often it was given back
        bool idle = false;
    };

    std::shared_ptr<Cache> PrepareCache(engine::Ref<engine::Node> source, int type);
    Instance* instanceOf(int id);
    int returnsOf(int id);
    void takeBack(engine::Ref<engine::Node> node);
    void purge(Cache& cache, const PurgeHandler& purge_handler);

    static engine::Ref<engine::Node> takeIdle(Cache& cache);
    static void reactivate(engine::Node& node);
    static void place(engine::Ref<engine::Node> node, engine::Ref<engine::Node> parent, bool is_active);
    static void deleteDelayed(engine::Ref<engine::Node> node, float delay_time, std::function<void()> callback);

    std::unordered_map<int, std::shared_ptr<Cache>> _cache_map;  // by the id of the template
    std::unordered_map<int, Instance> _cache_map_for_instances;  // by the id of the copy
    std::map<int, std::vector<std::shared_ptr<Cache>>> _cache_map_type;
    std::vector<int> _returning;  // whose last callbacks run just now
};

}  // namespace tarnhold
