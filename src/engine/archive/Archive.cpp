/*
 * Turns the raw entries of an opened archive into assets and nodes. Open archives are owned by one
 * map under their names, while callers hold only a Ref. A request goes from load to assetOf, which
 * makes an entry once through make and keeps the result in its slot; makers may call load again
 * for other entries. loadLater queues the same request until arrivals are taken over. Scenes take
 * another way: loadScene builds new nodes at each call and stores nothing.
 */
#include "engine/archive/Archive.h"

#include <algorithm>
#include <map>

#include "engine/animation/AnimationClip.h"
#include "engine/assets/Assets.h"
#include "engine/loop/Arrivals.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Material.h"
#include "engine/picture/Pictures.h"
#include "engine/scene/FieldValue.h"
#include "engine/scene/SceneLoader.h"
#include "engine/sound/AudioClip.h"

namespace tarnhold::engine {
namespace {

// The only owner of each archive; taking an element out and dropping it destroys the archive.
std::map<std::string, std::unique_ptr<Archive>> open_archives;

// Parses the entry anew at each call and throws FormatError if its top level is no JSON object.
Shared<JsonValue::Map> membersOf(const ArchiveEntry& entry) {
    const JsonValue value = readCommentedJson(entry.bytes);
    if (const auto* members = std::get_if<Shared<JsonValue::Map>>(&value.content)) return *members;
    throw FormatError("this is no object");
}

// For assets that consist of a single string: makes a T and moves the content into the given
// member.
template <class T>
Shared<Asset> holding(std::string T::* member, std::string content) {
    const auto asset = makeShared<T>();
    (*asset).*member = std::move(content);
    return asset;
}

// The classes that a field of a template may name.
constexpr std::pair<std::string_view, AssetKind> field_kinds[]{
    {"Asset", AssetKind::any},        {"Texture", AssetKind::texture},    {"Sprite", AssetKind::sprite},
    {"AudioClip", AssetKind::audio},  {"Material", AssetKind::material},  {"AnimationClip", AssetKind::animation},
    {"Font", AssetKind::font},        {"ShaderAsset", AssetKind::shader}, {"TextAsset", AssetKind::text},
    {"SpriteAtlas", AssetKind::atlas}};

// What makeMaterial reads from a material entry. The three maps are keyed by plain names, which
// are hashed there.
struct MaterialFile {
    std::string shader = "Sprites/Default";
    int render_queue = 3000;
    std::vector<std::string> keywords;
    OrderedMap<std::string, float> floats;
    OrderedMap<std::string, Float4> vectors;
    OrderedMap<std::string, std::string> textures;  // of the same archive
    FIELDS(MaterialFile, shader, render_queue, keywords, floats, vectors, textures)
};

}  // namespace

struct ArchiveLoad::State : Arriving {
    // Weak pointers, so the queue alone keeps no request alive; takeOver passes over those that
    // have expired.
    static inline std::vector<std::weak_ptr<State>> waiting;  // by priority

    // The first one that is asked serves all.
    bool takeOver() override {
        // The queue is emptied before anything is loaded, so a loadLater during the loading goes
        // into a new queue and doesn't disturb this loop. The other states find the queue without
        // them when asked later, and simply answer that they are done.
        for (const auto& each : std::exchange(waiting, {})) {
            const auto load = each.lock();
            if (!load) continue;
            // After an unload the request still becomes done, only without an asset.
            if (load->archive) load->asset = load->archive->load(load->name, load->kind);
            load->done = true;
        }
        return done;
    }

    Ref<Archive> archive;
    std::string name;
    AssetKind kind = AssetKind::any;
    int priority = 0;
    bool done = false;
    Shared<Asset> asset;
};

bool ArchiveLoad::done() const {
    return _state->done;
}
Shared<Asset> ArchiveLoad::asset() const {
    // An asset that has already arrived is withheld too once the archive is unloaded.
    return _state->archive ? _state->asset : nullptr;
}

Archive::Archive(std::string name, ArchiveContent content) : _name(std::move(name)) {
    // Entries are only stored here; nothing is read or made until it is asked for.
    for (ArchiveEntry& entry : content) _slots.push_back({std::move(entry), false, {}});
}

Ref<Archive> Archive::open(const std::string& name, ArchiveContent content) {
    static bool ends_with_world = false;
    // The clean-up is registered at the first open in each world. It resets the flag, so that the
    // next world registers its own.
    if (!std::exchange(ends_with_world, true))
        atWorldEnd([] {
            open_archives.clear();
            ends_with_world = false;
        });
    // Makes an empty place for a new name. A place already filled belongs to an open archive,
    // which stays untouched.
    std::unique_ptr<Archive>& place = open_archives[name];
    if (place) return {};
    place.reset(new Archive(name, std::move(content)));
    return place.get();
}

std::vector<std::string> Archive::openNames() {
    std::vector<std::string> names;
    for (const auto& [name, archive] : open_archives) names.push_back(name);
    return names;
}

void Archive::unload(bool destroy_objects) {
    // Takes the archive out of the map but holds it until the function returns. The name is free
    // at once, while _slots can still be read below.
    const auto last_hold = open_archives.extract(_name);
    expire();
    if (!destroy_objects) return;
    // Only templates have a node to destroy. Other assets are shared and live as long as somebody
    // holds them.
    for (const Slot& slot : _slots)
        if (const auto* made = dynamic_cast<const Template*>(slot.asset.get())) destroy(made->node);
}

bool Archive::contains(const std::string& asset_name) const {
    return std::ranges::any_of(_slots, [&](const Slot& slot) { return slot.entry.name == asset_name; });
}

Shared<Asset> Archive::load(const std::string& asset_name, AssetKind kind) {
    // Entries of different kinds may share a name: the kind picks the right one, and `any` takes
    // the first in archive order.
    for (Slot& slot : _slots)
        if (slot.entry.name == asset_name && (kind == AssetKind::any || kind == slot.entry.kind)) return assetOf(slot);
    return {};
}

ArchiveLoad Archive::loadLater(const std::string& asset_name, AssetKind kind, int priority) {
    ArchiveLoad load;
    load._state = std::make_shared<ArchiveLoad::State>();
    load._state->archive = this;
    load._state->name = asset_name;
    load._state->kind = kind;
    load._state->priority = priority;
    auto& waiting = ArchiveLoad::State::waiting;
    // The new request goes before the first live one of lower priority, so equals keep their
    // order. With 5, 5, 0 waiting, another 5 lands just before the 0.
    const auto lower = [&](const auto& other) { return !other.expired() && other.lock()->priority < priority; };
    waiting.insert(std::ranges::find_if(waiting, lower), load._state);
    watchArrivals(load._state);
    return load;
}

std::vector<std::string> Archive::sceneNames() const {
    std::vector<std::string> names;
    for (const Slot& slot : _slots)
        if (slot.entry.kind == AssetKind::scene) names.push_back(slot.entry.name);
    return names;
}

Ref<Node> Archive::loadScene(const std::string& scene_name) {
    // Built without a parent and not kept in the slot, so each call gives a further node.
    for (const Slot& slot : _slots)
        if (slot.entry.kind == AssetKind::scene && slot.entry.name == scene_name) return build(slot.entry, {});
    return {};
}

// Tried once, which also ends assets that name each other.
Shared<Asset> Archive::assetOf(Slot& slot) {
    // Marked before the making. If making A leads to B and B asks for A, it gets an empty pointer
    // instead of an endless recursion. A failed entry also stays without an asset; it is not tried
    // again.
    if (std::exchange(slot.tried, true)) return slot.asset;
    guarded(_name + "/" + slot.entry.name, [&] { slot.asset = make(slot.entry); });
    if (slot.asset) slot.asset->name = slot.entry.name;
    return slot.asset;
}

// The entry is not const because text and fonts move their bytes out. That can happen only once,
// which assetOf ensures by its `tried` mark.
Shared<Asset> Archive::make(ArchiveEntry& entry) {
    switch (entry.kind) {
        case AssetKind::node_template: {
            const auto made = makeShared<Template>();
            // The template's node hangs below the holder, whereas loadScene passes no parent.
            made->node = build(entry, templateHolder());
            return made;
        }
        case AssetKind::texture:
            return readTexture(entry.bytes);
        case AssetKind::sprite:
            return makeSprite(entry);
        case AssetKind::atlas:
            return makeAtlas(entry);
        case AssetKind::audio:
            return readAudioClip(entry.bytes);
        case AssetKind::animation:
            return readClip(entry.name, readCommentedJson(entry.bytes));
        case AssetKind::text:
            return holding(&TextAsset::text, std::move(entry.bytes));
        case AssetKind::material:
            return makeMaterial(entry);
        case AssetKind::font:
            return holding(&Font::bytes, std::move(entry.bytes));
        case AssetKind::shader:
            return holding(&ShaderAsset::shader, Shader::find(entry.bytes));
        case AssetKind::data:
            return makeShared<DataAsset>(_name + "/" + entry.name, membersOf(entry));
        // A scene is no asset: asking load for one gives none, and loadScene must be used.
        case AssetKind::any:
        case AssetKind::scene:
            break;
    }
    return {};
}

// A picture file, or {"atlas": tag}.
Shared<Asset> Archive::makeSprite(const ArchiveEntry& entry) {
    // A leading brace tells the JSON form from the bytes of a picture.
    if (entry.bytes.starts_with('{')) return spriteOfAtlas(entry.name, JsonObject(membersOf(entry)).getString("atlas"));
    const auto sprite = makeShared<Sprite>();
    sprite->texture = readTexture(entry.bytes);
    if (!sprite->texture) throw FormatError("this is no picture");
    sprite->size = {static_cast<float>(sprite->texture->width), static_cast<float>(sprite->texture->height)};
    return sprite;
}

// {"sprites": [names]}: those of this archive, else the package's pictures.
Shared<Asset> Archive::makeAtlas(const ArchiveEntry& entry) {
    const auto atlas = makeShared<SpriteAtlas>();
    for (const std::string& name : valueOf<std::vector<std::string>>(membersOf(entry)->at("sprites"))) {
        // Taken through load, so the atlas shares the very sprite that a direct request for this
        // name gives.
        const Shared<Sprite> own = load<Sprite>(name);
        atlas->sprites.set(name, own ? own : spriteNamed(name));
    }
    return atlas;
}

Shared<Asset> Archive::makeMaterial(const ArchiveEntry& entry) {
    const auto file = valueOf<MaterialFile>(readCommentedJson(entry.bytes));
    const auto material = makeShared<Material>();
    material->shader = file.shader;
    material->render_queue = file.render_queue;
    material->keywords.insert(file.keywords.begin(), file.keywords.end());
    for (const auto& [name, value] : file.floats) material->values.floats[nameHash(name)] = value;
    for (const auto& [name, value] : file.vectors) material->values.vectors[nameHash(name)] = value;
    // Looked up as textures only, so a name that belongs to another kind of entry is not found.
    // The value is still set, with no texture in it.
    for (const auto& [name, texture] : file.textures)
        material->values.textures[nameHash(name)].texture = load<Texture>(texture);
    return material;
}

Ref<Node> Archive::build(const ArchiveEntry& entry, Ref<Node> parent) {
    Ref<Node> node;
    {
        // Lives only in this block: while buildTemplate runs, names can be looked up through
        // `shipped`, and thus in this archive. It is gone before the node is named and activated.
        // Assets found this way are made on the spot, so building one entry may make others.
        const NearAssets own([this](std::string_view type, const std::string& name) { return shipped(type, name); });
        node = buildTemplate(_name + "/" + entry.name, *membersOf(entry), parent);
    }
    node->setName(entry.name);
    node->setActive(true);
    return node;
}

Shared<Asset> Archive::shipped(std::string_view class_name, const std::string& asset_name) {
    // A class that is not in the table gives none, even if the archive has an entry of that name.
    for (const auto& [name, kind] : field_kinds)
        if (name == class_name) return load(asset_name, kind);
    return {};
}

}  // namespace tarnhold::engine
