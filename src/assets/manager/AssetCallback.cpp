/*
 * Wraps nine differently typed handlers into one callable that takes a name and a plain asset.
 * Each public constructor pairs an asset kind with a small adapter, and the private one binds the
 * caller's handler into that adapter. When the asset arrives, the adapter casts it and passes on
 * the arguments that its handler expects.
 */
#include "assets/manager/AssetCallback.h"

#include <algorithm>

#include "engine/animation/AnimationClip.h"
#include "engine/picture/Material.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"

namespace tarnhold {
namespace {

template <class T>
Shared<T> ofKind(const Shared<engine::Asset>& asset) {
    // The cast yields none both for a missing asset and for one of another type, so the adapters
    // need no check of their own.
    return std::dynamic_pointer_cast<T>(asset);
}

template <class T>
void withName(const Handler<const std::string&, Shared<T>>& typed, const std::string& name,
              const Shared<engine::Asset>& asset) {
    typed(name, ofKind<T>(asset));
}

template <class T>
void withFlag(const Handler<bool, const std::string&, Shared<T>>& typed, const std::string& name,
              const Shared<engine::Asset>& asset) {
    typed(false, name, ofKind<T>(asset));
}

void withNode(const delegateSceneObjectLoading& typed, const std::string& name, const Shared<engine::Asset>& asset) {
    const auto found = ofKind<engine::Template>(asset);
    typed(false, name, found ? found->node : nullptr);
}

void withText(const delegateTextLoading& typed, const std::string&, const Shared<engine::Asset>& asset) {
    const auto found = ofKind<engine::TextAsset>(asset);
    // nullopt means that there is no text asset; an asset with empty text still arrives as an
    // empty string.
    typed(found ? std::optional(found->text) : std::nullopt);
}

// The asset is ignored, so this handler can't tell from its arguments whether one was found.
void withNameAlone(const delegateSceneLoading& typed, const std::string& name, const Shared<engine::Asset>&) {
    typed(name);
}

}  // namespace

// Owner and id are copied from the typed handler, so the wrapper still carries the identity of its
// caller.
template <class Typed, class Call>
AssetCallback::AssetCallback(engine::AssetKind kind, const Typed& typed, Call call)
    : _kind(kind), _handler{typed.owner, typed.id, {}} {
    // An empty handler must leave the call empty: binding it would give a callable that looks set
    // and hides that there is nobody to answer.
    if (typed) _handler.call = std::bind_front(call, typed);
}

AssetCallback::AssetCallback(const delegateAniLoading& callback)
    : AssetCallback(engine::AssetKind::animation, callback, withName<engine::AnimationClip>) {}
AssetCallback::AssetCallback(const delegateSceneObjectLoading& callback)
    : AssetCallback(engine::AssetKind::node_template, callback, withNode) {}
AssetCallback::AssetCallback(const delegateImageLoading& callback)
    : AssetCallback(engine::AssetKind::texture, callback, withFlag<engine::Texture>) {}
AssetCallback::AssetCallback(const delegateSoundLoading& callback)
    : AssetCallback(engine::AssetKind::audio, callback, withName<engine::AudioClip>) {}
AssetCallback::AssetCallback(const delegateSceneLoading& callback)
    : AssetCallback(engine::AssetKind::scene, callback, withNameAlone) {}
AssetCallback::AssetCallback(const delegateTextLoading& callback)
    : AssetCallback(engine::AssetKind::text, callback, withText) {}
AssetCallback::AssetCallback(const delegateMaterialLoading& callback)
    : AssetCallback(engine::AssetKind::material, callback, withFlag<engine::Material>) {}
AssetCallback::AssetCallback(const delegateObjectLoading& callback)
    : AssetCallback(engine::AssetKind::any, callback, withFlag<engine::Asset>) {}
AssetCallback::AssetCallback(const delegateSpriteAtlase& callback)
    : AssetCallback(engine::AssetKind::atlas, callback, withName<engine::SpriteAtlas>) {}

// The rank is the position in the list below, whatever the numeric values of the enum: a texture
// has 2 and a text 5, so the texture's callback goes first. A kind that isn't listed would get 9,
// behind the others.
int AssetCallback::rank() const {
    using enum engine::AssetKind;
    static constexpr engine::AssetKind order[]{animation, node_template, texture, audio, scene,
                                               text,      material,      any,     atlas};
    return static_cast<int>(std::ranges::find(order, _kind) - order);
}

}  // namespace tarnhold
