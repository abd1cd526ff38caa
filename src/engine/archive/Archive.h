#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/archive/ArchiveFile.h"

namespace tarnhold::engine {

// An asset that is loaded at the beginning of the next frame; those of a higher priority first.
class ArchiveLoad {
public:
    bool done() const;
    Shared<Asset> asset() const;  // none when there is none, or when the archive was unloaded meanwhile

private:
    friend class Archive;
    struct State;
    std::shared_ptr<State> _state;
};

// An open archive. It makes each of its assets at the first request and keeps it; one that can't be made is logged
// and answered with none.
class Archive final : public Object {
public:
    // Returns none while one of that name is open.
    static Ref<Archive> open(const std::string& name, ArchiveContent content);
    static std::vector<std::string> openNames();
    // Every handle to it reads as none from now on. Its templates end with it or stay with those who hold them.
    void unload(bool destroy_objects);

    const std::string& name() const { return _name; }
    bool contains(const std::string& asset_name) const;
    // Returns none for a missing name or another kind.
    Shared<Asset> load(const std::string& asset_name, AssetKind kind);
    template <class T>
    Loaded<T> load(const std::string& asset_name) {
        return takeAs<T>(load(asset_name, kindOf<T>()));
    }
    ArchiveLoad loadLater(const std::string& asset_name, AssetKind kind, int priority = 0);

    std::vector<std::string> sceneNames() const;
    // Adds it to the running scene, as one node; destroying that unloads it. Returns none for an unknown name.
    Ref<Node> loadScene(const std::string& scene_name);

private:
    struct Slot {
        ArchiveEntry entry;
        bool tried = false;
        Shared<Asset> asset;
    };

    Archive(std::string name, ArchiveContent content);
    Shared<Asset> assetOf(Slot& slot);
    Shared<Asset> make(ArchiveEntry& entry);
    Shared<Asset> makeSprite(const ArchiveEntry& entry);
    Shared<Asset> makeAtlas(const ArchiveEntry& entry);
    Shared<Asset> makeMaterial(const ArchiveEntry& entry);
    Ref<Node> build(const ArchiveEntry& entry, Ref<Node> parent);
    Shared<Asset> shipped(std::string_view class_name, const std::string& asset_name);

    std::string _name;
    std::vector<Slot> _slots;
};

// How the scenes of archives are lit. It is kept for them; the picture has no lights.
enum class LightmapMode : std::uint8_t { NonDirectional, CombinedDirectional };
inline LightmapMode lightmap_mode = LightmapMode::CombinedDirectional;

}  // namespace tarnhold::engine
