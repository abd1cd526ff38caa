/*
 * Finds assets that ship in the package, and fills sprites whose atlas arrives later. A resource
 * is looked up by its kind and then given the name it was asked for. A late sprite is handed out
 * empty at once; the handlers of atlasWanted get a callback that fills it, remembers the atlas by
 * its tag and tells those of atlasRegistered.
 */
#include "engine/archive/AssetKinds.h"

#include "engine/loop/Loop.h"
#include "engine/picture/Pictures.h"
#include "engine/scene/DataAsset.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneLoader.h"
#include "engine/sound/AudioClip.h"
#include "engine/storage/Package.h"

namespace tarnhold::engine {
namespace {

struct LateAtlases {
    HandlerList<const std::string&, const TakeAtlas&> wanted;
    HandlerList<const Shared<SpriteAtlas>&> registered;
    std::unordered_map<std::string, std::weak_ptr<SpriteAtlas>> by_tag;
};

// Made at the first use and dropped at the end of the world, so handlers and atlases of one world
// don't reach the next. Don't keep a reference to it beyond that.
LateAtlases& lateAtlases() {
    static std::unique_ptr<LateAtlases> instance;
    if (!instance) {
        instance = std::make_unique<LateAtlases>();
        atWorldEnd([] { instance.reset(); });
    }
    return *instance;
}

// Kinds that the package has no source for give none, as does a missing file.
Shared<Asset> readResource(const std::string& name, AssetKind kind) {
    if (kind == AssetKind::node_template) {
        const auto made = makeShared<Template>();
        made->node = findTemplate(name);
        return made->node ? made : nullptr;
    }
    if (kind == AssetKind::data) {
        const std::string path = "assets/" + name + ".json";
        const auto members = readSceneFile(path);
        return members ? makeShared<DataAsset>(path, members) : nullptr;
    }
    if (kind == AssetKind::audio) return clipNamed(name);
    if (kind != AssetKind::text && kind != AssetKind::texture) return {};
    auto bytes = readPackageFile(name + (kind == AssetKind::text ? ".txt" : ".png"));
    if (!bytes) return {};
    if (kind == AssetKind::texture) return readTexture(*bytes);
    const auto made = makeShared<TextAsset>();
    made->text = std::move(*bytes);
    return made;
}

}  // namespace

HandlerList<const std::string&, const TakeAtlas&>& atlasWanted() {
    return lateAtlases().wanted;
}
HandlerList<const Shared<SpriteAtlas>&>& atlasRegistered() {
    return lateAtlases().registered;
}

Shared<Sprite> spriteOfAtlas(const std::string& name, const std::string& tag) {
    // The map holds atlases weakly: once the last owner lets go of one, the lookup fails and the
    // atlas is asked for again.
    if (const auto atlas = lateAtlases().by_tag[tag].lock()) return atlas->GetSprite(name);
    const auto sprite = makeShared<Sprite>();
    atlasWanted()(tag, [sprite, name, tag](const Shared<SpriteAtlas>& atlas) {
        if (!atlas) return;
        // The object is filled in place, so whoever already holds the sprite sees the picture. A
        // name that the atlas lacks leaves it empty.
        if (const auto found = atlas->GetSprite(name)) *sprite = *found;
        lateAtlases().by_tag[tag] = atlas;
        atlasRegistered()(atlas);
    });
    return sprite;
}

void DataAsset::read(const ClassInfo& type, void* record) {
    setRecordMembers(_source, *_members, type, record);
    // Set only after the members were read; as() compares every later request with this class.
    _class = &type;
}

Shared<Asset> resource(const std::string& name, AssetKind kind) {
    const Shared<Asset> asset = readResource(name, kind);
    if (asset) asset->name = name;
    return asset;
}

}  // namespace tarnhold::engine
