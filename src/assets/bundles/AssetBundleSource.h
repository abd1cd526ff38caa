#pragma once

#include <string>
#include <vector>

#include "engine/archive/AssetKinds.h"

namespace tarnhold::RTS {

// A bundle that is known by a list in the package instead of the catalogue, and where its file lies.
struct AssetBundleSource {
    enum class PlatformType { Both, IOS, AOS, Windows, OSX };
    enum class AssetType {
        Shared,
        Actor,
        TeamColor,
        Map,
        Castle,
        ActorSkin,
        Emoticon,
        BGM,
        CardPack,
        Sound,
        AtlasTexture
    };

    std::string asset_bundle_name;
    PlatformType platform_type = PlatformType::Both;
    AssetType asset_type = AssetType::Shared;
    std::string editor_path, editor_path_for_atlas;  // where its assets are authored
    bool is_remote = false;
    int checksum = 0, file_length = 0;  // of the downloaded file
    std::string app_version_code;
    bool is_editor_test_mode = false;
    FIELDS(AssetBundleSource, asset_bundle_name, platform_type, asset_type, editor_path, editor_path_for_atlas,
           is_remote, checksum, file_length, app_version_code, is_editor_test_mode)

    // Where the downloaded files of all sources lie.
    static std::string remoteFolder();
    std::string getRemoteLocalPath() const;
    std::string getRemoteDownloadUrl() const;  // below a content base
    std::string getInternalPath() const;
    template <class T>
    std::string makeEditorAssetPath(const std::string& name) const {
        return editorAssetPath(name, engine::kindOf<T>());
    }

    bool checkPlatform() const { return platform_type == PlatformType::Both || platform_type == PlatformType::AOS; }
    bool isRemote() const { return is_remote; }
    void setEditorTestMode() { is_editor_test_mode = true; }

private:
    std::string fileName() const;
    std::string editorAssetPath(const std::string& name, engine::AssetKind kind) const;
};

struct AssetBundleSources {
    bool is_full_package = false;  // all of them ship in the package
    std::vector<AssetBundleSource> sources;
    FIELDS(AssetBundleSources, is_full_package, sources)
};

}  // namespace tarnhold::RTS
