/*
 * Derives where a bundle's file lies and where it is fetched from out of its record, without
 * looking at the disk. The local path and the download address share one file name, so both change
 * with the app version.
 */
#include "assets/bundles/AssetBundleSource.h"

#include "core/text/Format.h"
#include "engine/device/Device.h"
#include "engine/storage/Files.h"

namespace tarnhold::RTS {

std::string AssetBundleSource::remoteFolder() {
    return engine::folders().persistent + "/AssetBundles";
}

std::string AssetBundleSource::fileName() const {
    // App version 1.2, code 7 and bundle "ui" give "1.2.7.ui.assetbundle".
    return formatText("{0}.{1}.{2}.assetbundle", engine::device().app_version, app_version_code, asset_bundle_name);
}

std::string AssetBundleSource::getRemoteLocalPath() const {
    return remoteFolder() + "/" + fileName();
}

std::string AssetBundleSource::getRemoteDownloadUrl() const {
    return "asset_bundles/" + fileName();
}

std::string AssetBundleSource::getInternalPath() const {
    return formatText("jar:file://{0}!/assets/{1}.assetbundle", engine::folders().package, asset_bundle_name);
}

std::string AssetBundleSource::editorAssetPath(const std::string& name, engine::AssetKind kind) const {
    using enum engine::AssetKind;
    if (kind == atlas) return editor_path_for_atlas + "/" + name + ".atlas.json";
    // Template "keep" becomes "keep.json"; for the remaining kinds the name must bring its own
    // extension.
    return editor_path + "/" + name + (kind == data ? ".data.json" : kind == node_template ? ".json" : "");
}

}  // namespace tarnhold::RTS
