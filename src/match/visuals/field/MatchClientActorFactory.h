#pragma once

#include <functional>

#include "match/visuals/actors/MatchClientCachable.h"
#include "match/visuals/data/ActorData.h"

namespace tarnhold {

// Makes the pooled visuals of a match from their templates, and takes them back.
class MatchClientActorFactory {
public:
    static Shared<MatchClientActorFactory> create(Ref<MatchClient> match_client);
    explicit MatchClientActorFactory(Shared<MatchClientFogCache> fog_cache) : _fog_cache(std::move(fog_cache)) {}

    // The callback comes at once for a template that is loaded, later for others, and never when the load fails or
    // the parent is gone by then.
    template <class T>
    void createActor(const std::string& asset_name, Ref<Node> parent,
                     std::type_identity_t<std::function<void(Ref<T>)>> callback) {
        getSourceActorData(asset_name, [factory = *this, parent, callback](Ref<ActorData> source) mutable {
            if (!parent) return;
            const Ref<T> visual = factory.createActor<T>(source, parent);
            if (callback) callback(visual);
        });
    }
    template <class T>
    void createActorWithKey(const Row<RefActor>& ref_actor, Ref<Node> parent,
                            std::type_identity_t<std::function<void(Ref<T>, const Row<RefActor>&)>> callback) {
        createActor<T>(assetNameOf(*ref_actor), parent, [ref_actor, callback](Ref<T> visual) {
            if (callback) callback(visual, ref_actor);
        });
    }
    template <class T>
    Ref<T> createActor(Ref<ActorData> source_actor_data, Ref<Node> parent) {
        const Ref<T> visual = make(source_actor_data, parent).template as<T>();
        if (!visual) throw InvalidCast(source_actor_data->actor_class + " is another kind of visual");
        return visual;
    }

    void getSourceActorData(const std::string& asset_name, std::function<void(Ref<ActorData>)> callback);
    static void removeActor(Ref<MatchClientCachable> actor);

    // Once for a template: its sprites and particles, and those of the templates that it links, vanish in the fog.
    void prepareFog(ActorData& actor_data);

private:
    static const std::string& assetNameOf(const RefActor& ref_actor);
    static Ref<MatchClientCachable> make(Ref<ActorData> source, Ref<Node> parent);
    static Ref<MatchClientCachable> prepareComponent(Ref<ActorData> actor_data);
    void prepareFog(Node& root);

    Shared<MatchClientFogCache> _fog_cache;
};

}  // namespace tarnhold
