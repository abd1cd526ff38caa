/*
 * Sets up the asset manager and answers what a bundle is called, which version it has and where it
 * is fetched from. Two catalogues may be held, the package's and the downloaded one, and the
 * lookups go through whichever is active. The lookup table is derived from that catalogue, so it
 * has to be rebuilt after a catalogue is loaded. Paths for the network also need the base address
 * to be set.
 */
#include "assets/manager/AssetManager.h"

#include <algorithm>
#include <filesystem>

#include "assets/catalogue/AssetDefines.h"
#include "assets/script/AssetIOUtil.h"
#include "core/text/LowerCase.h"
#include "core/text/Pieces.h"
#include "engine/storage/Files.h"

namespace tarnhold {
namespace {

// 2 GiB, or 2147483648 bytes; that is one more than a 32-bit int can hold, so the shift is done in
// 64 bits.
constexpr std::int64_t archive_cache_size = std::int64_t{2} << 30;

// Only a whole piece of two dots counts, with either slash as separator: "maps\..\x" leads up,
// "a..b" doesn't.
bool leadsUp(std::string filename) {
    std::ranges::replace(filename, '\\', '/');
    return std::ranges::count(piecesOf(filename, '/'), "..") > 0;
}

}  // namespace

void AssetManager::OnInstanceCreated() {
    // The catalogues and queues live in this component, so its node has to outlast a change of
    // scene.
    node()->survives_scenes = true;
    Initialize();
}

void AssetManager::Initialize() {
    InitDownloadEnvs();
    LoadSkipAssetsList();
}

void AssetManager::InitDownloadEnvs() {
    engine::archive_cache::setGreatestSize(archive_cache_size);
    engine::lightmap_mode = engine::LightmapMode::NonDirectional;
}

void AssetManager::LoadSkipAssetsList() {
    m_listSkipAssets = linesOf(SKIPLIST_FILENAME).value_or(Names());
    // An empty line is no bundle name. Without the text the list is simply empty, and nothing is
    // skipped.
    std::erase(m_listSkipAssets, "");
}

std::optional<AssetManager::Names> AssetManager::linesOf(std::string_view resource_name) {
    const auto found = engine::resource<engine::TextAsset>(std::string(resource_name));
    if (!found) return {};
    // Lines may end in "\r\n"; a leftover '\r' would make a name differ from the bundle key it is
    // compared with.
    std::erase(found->text, '\r');
    return piecesOf(found->text, '\n');
}

void AssetManager::LoadAssetList(bool is_attached, std::optional<std::string_view> data) {
    (is_attached ? m_dicAttachedAssetData : m_dicAssetData) = AssetVersions::Load(data);
}

Ptr<const AssetManager::Catalogue> AssetManager::GetActivatedAssetData() const {
    // The two are never merged: a bundle that the downloaded catalogue lacks is unknown, even if
    // the package lists it.
    return m_dicAssetData ? &*m_dicAssetData : m_dicAttachedAssetData ? &*m_dicAttachedAssetData : nullptr;
}

Ptr<const AssetVersionData> AssetManager::GetVersionData(const std::string& bundle_name) const {
    // A version of 0 or more proves that there is an active catalogue, so it can be dereferenced.
    // An entry with a negative version counts as unknown.
    return GetAssetVersion(bundle_name) < 0 ? nullptr : GetActivatedAssetData()->find(bundle_name);
}

int AssetManager::GetAssetVersion(const std::string& bundle_name) const {
    const auto catalogue = GetActivatedAssetData();
    const AssetVersionData* entry = catalogue ? catalogue->find(bundle_name) : nullptr;
    return entry ? entry->version : -1;
}

std::string AssetManager::GetAssetHash(const std::string& bundle_name) const {
    const auto entry = GetVersionData(bundle_name);
    return entry ? entry->hash : "";
}

bool AssetManager::IsLoadFromAttached(const std::string& bundle_name) const {
    if (!m_dicAttachedAssetData || std::ranges::count(m_listSkipAssets, bundle_name) > 0) return false;
    const AssetVersionData* attached = m_dicAttachedAssetData->find(bundle_name);
    // The package's copy serves only while it is current: with version 3 in both catalogues it is
    // used, but once the downloaded one says 4, the bundle comes from the network.
    return attached && attached->version == GetAssetVersion(bundle_name);
}

std::string AssetManager::GetBundlePath(const std::string& bundle_name) const {
    const auto entry = GetVersionData(bundle_name);
    // The filename is text from the catalogue, so one that climbs out of its folder gets no path
    // at all.
    if (!entry || leadsUp(entry->filename)) return {};
    if (IsLoadFromAttached(bundle_name)) return GetStreamingAssetResourceFolder(false) + entry->filename;
    // Version 7 of "ui" gives the base address followed by "/7/ui", so each version has its own
    // address. The package's path above has no such part.
    return m_assetBaseUrl + "/" + std::to_string(entry->version) + "/" + entry->filename;
}

std::string AssetManager::GetStreamingAssetResourceFolder(bool is_common_os) {
    std::string folder = engine::folders().package;
    // A folder that is already an address stays as it is; a plain path is made absolute first, as
    // a file address needs the full path.
    if (folder.find("://") == folder.npos) folder = "file://" + std::filesystem::absolute(folder).string();
    if (!is_common_os) (folder += '/') += AssetDefines::os_name;
    return folder + '/';
}

std::string AssetManager::GetBundleFileName(std::string_view bundle_name) {
    // "ui^Button" becomes "ui". Without a separator find returns npos and the whole name is kept,
    // so "Castle@Winter" becomes "castle@winter".
    return lowerCase(bundle_name.substr(0, bundle_name.find(AssetIOUtil::SEPERATOR_ONEPIECE)));
}

// Compares the keys, not the names, and keeps the order of first appearance: "UI^A", "map" and
// "ui^B" give "ui" and "map".
AssetManager::Names AssetManager::distinctBundles(const Names& asset_names) {
    Names keys;
    for (const std::string& name : asset_names)
        if (const std::string key = GetBundleFileName(name); !key.empty() && std::ranges::count(keys, key) == 0)
            keys.push_back(key);
    return keys;
}

// "ui^Button" gives "ui" and "Button"; "Knight" gives "knight" and "Knight"; "Castle@Winter" gives
// "castle@winter", "Winter" and the base "castle". Bundle names are lowered, asset names keep
// their case. The outputs are written even when the result is false.
bool AssetManager::GetBundleNames(std::string_view name, std::string& bundle_name, std::string& res_name,
                                  std::string& base_bundle_name) {
    const bool is_variant = name.find(AssetIOUtil::SEPERATOR_BASEASSET) != name.npos;
    const auto pieces = piecesOf(name, is_variant ? AssetIOUtil::SEPERATOR_BASEASSET : AssetIOUtil::SEPERATOR_ONEPIECE);
    bundle_name = lowerCase(is_variant ? name : pieces[0]);
    res_name = pieces[pieces.size() > 1 ? 1 : 0];
    base_bundle_name = is_variant ? lowerCase(pieces[0]) : "";
    return !bundle_name.empty() && !res_name.empty();
}

// The highest version that lists a name has it, and of equal ones the last.
void AssetManager::LoadLookupTable() {
    // Cleared before the catalogue is checked, so that without one no names from an earlier
    // catalogue remain.
    m_dicLookupTable.clear();
    const auto catalogue = GetActivatedAssetData();
    if (!catalogue) return;
    for (const auto& [key, entry] : *catalogue) {
        if (entry.lookuptable.empty()) continue;
        for (const std::string& name : piecesOf(entry.lookuptable, AssetIOUtil::SEPERATOR_LOOKUPTABLE)) {
            // A new name starts with this key and is then compared with itself, which changes
            // nothing. A known one keeps its holder unless this entry's version is at least as
            // high: after 5, a 3 is passed over.
            std::string& holder = m_dicLookupTable.try_emplace(name, key).first->second;
            if (entry.version >= catalogue->at(holder).version) holder = key;
        }
    }
}

std::string AssetManager::FindFullAssetNameFromLookup(const std::string& bundle_name) const {
    // A name that already has its bundle is returned unchecked; the table is asked only for bare
    // ones, and there the case matters.
    if (bundle_name.find(AssetIOUtil::SEPERATOR_ONEPIECE) != bundle_name.npos) return bundle_name;
    const auto found = m_dicLookupTable.find(bundle_name);
    return found == m_dicLookupTable.end() ? "" : found->second + AssetIOUtil::SEPERATOR_ONEPIECE + bundle_name;
}

std::string AssetManager::GetFullAssetNameFromLookup(const std::string& bundle_name) const {
    const std::string full = FindFullAssetNameFromLookup(bundle_name);
    // Unlike the plain search this never loses the name: an unlisted "Knight" stays "Knight" and
    // can still be taken for a bundle of its own.
    return full.empty() ? bundle_name : full;
}

}  // namespace tarnhold
