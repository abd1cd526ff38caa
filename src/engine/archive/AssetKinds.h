#pragma once

#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

#include "core/codec/JsonObject.h"
#include "engine/objects/HandlerList.h"
#include "engine/objects/Node.h"

// What archives and the package's resources hold, and how callers take it as the class that they want.

namespace tarnhold::engine {

class AnimationClip;

enum class AssetKind : std::uint8_t {
    any,
    node_template,
    texture,
    sprite,
    atlas,
    audio,
    animation,
    text,
    material,
    font,
    shader,
    data,
    scene,
};

// A hidden node that is there to be copied.
struct Template : Asset {
    Ref<Node> node;
};

struct TextAsset : Asset {
    std::string text;
};

struct Font : Asset {
    std::string bytes;  // of its TrueType file
};

struct ShaderAsset : Asset {
    std::string shader;  // one of Shader::names
};

// Sprites that are loaded together.
class SpriteAtlas : public Asset {
public:
    // Returns none for a name that it doesn't hold.
    Shared<Sprite> GetSprite(const std::string& sprite_name) const { return sprites.get(sprite_name); }

    OrderedMap<std::string, Shared<Sprite>> sprites;
};

// Raised for a sprite whose atlas isn't loaded. It shows nothing until somebody hands that atlas to the callback.
using TakeAtlas = std::function<void(Shared<SpriteAtlas>)>;
HandlerList<const std::string&, const TakeAtlas&>& atlasWanted();
HandlerList<const Shared<SpriteAtlas>&>& atlasRegistered();
// The sprite of this name in the atlas with this tag, as soon as there is one.
Shared<Sprite> spriteOfAtlas(const std::string& name, const std::string& tag);

// The members of a record. It is of the class that it is first read as.
class DataAsset : public Asset {
public:
    DataAsset(std::string source, Shared<JsonValue::Map> members)
        : _source(std::move(source)), _members(std::move(members)) {}

    // Always the same record; an InvalidCast once it was read as another class.
    template <class T>
    Shared<T> as() {
        if (!_record) {
            const auto record = makeShared<T>();
            read(T::classInfo(), record.get());
            if constexpr (std::is_base_of_v<Asset, T>) record->name = name;
            _record = record;
        }
        if (_class != &T::classInfo()) throw InvalidCast(name + " is no " + std::string(className<T>()));
        return std::static_pointer_cast<T>(_record);
    }

private:
    void read(const ClassInfo& type, void* record);

    std::string _source;
    Shared<JsonValue::Map> _members;
    const ClassInfo* _class = nullptr;
    std::shared_ptr<void> _record;
};

// How a T is held: the node of a template, a component on that node, or an asset or record.
template <class T>
using Loaded = std::conditional_t<std::is_base_of_v<Object, T>, Ref<T>, Shared<T>>;

template <class T>
consteval AssetKind kindOf() {
    if (std::is_base_of_v<Object, T> || std::is_same_v<T, Template>) return AssetKind::node_template;
    if (std::is_same_v<T, Texture>) return AssetKind::texture;
    if (std::is_same_v<T, Sprite>) return AssetKind::sprite;
    if (std::is_same_v<T, SpriteAtlas>) return AssetKind::atlas;
    if (std::is_same_v<T, AudioClip>) return AssetKind::audio;
    if (std::is_same_v<T, AnimationClip>) return AssetKind::animation;
    if (std::is_same_v<T, TextAsset>) return AssetKind::text;
    if (std::is_same_v<T, Material>) return AssetKind::material;
    if (std::is_same_v<T, Font>) return AssetKind::font;
    if (std::is_same_v<T, ShaderAsset>) return AssetKind::shader;
    return std::is_same_v<T, Asset> ? AssetKind::any : AssetKind::data;
}

// None stays none; an asset of another class throws an InvalidCast.
template <class T>
Loaded<T> takeAs(const Shared<Asset>& asset) {
    if (!asset) return {};
    if constexpr (std::is_base_of_v<Object, T>) {
        if (const auto* found = dynamic_cast<const Template*>(asset.get())) {
            if (!found->node) return {};
            if constexpr (std::is_same_v<T, Node>)
                return found->node;
            else if (const Ref<T> component = found->node->template get<T>())
                return component;
        }
    } else if constexpr (kindOf<T>() == AssetKind::data) {
        if (auto* found = dynamic_cast<DataAsset*>(asset.get())) return found->template as<T>();
    } else if (auto found = std::dynamic_pointer_cast<T>(asset)) {
        return found;
    }
    throw InvalidCast(asset->name + " is no " + std::string(className<T>()));
}

// What ships in the package itself: templates/<name>.json, assets/<name>.json (data), <name>.txt, <name>.png, or a
// clip by its name. Returns none when there is none.
Shared<Asset> resource(const std::string& name, AssetKind kind);
template <class T>
Loaded<T> resource(const std::string& name) {
    return takeAs<T>(resource(name, kindOf<T>()));
}

}  // namespace tarnhold::engine
