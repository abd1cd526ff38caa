/*
 * Serves assets and sprite atlases by name through the AssetManager, and looks after the list of
 * bundle sources. Init sorts the sources into one cache for each asset type and then listens to
 * the engine's atlas events, whose requests come back into LoadSpriteAtlas. Answers arrive by
 * callback, and await turns one into something a routine can wait for. The remote part finds which
 * sources still need a download and asks how large they are.
 */
#include "assets/bundles/AssetBundleManager.h"

#include "assets/jobs/AssetBundleJobs.h"
#include "assets/manager/AssetManager.h"
#include "core/text/Text.h"
#include "engine/device/Device.h"
#include "engine/loop/Loop.h"
#include "engine/storage/Files.h"
#include "net/config/CDNConfig.h"

namespace tarnhold::RTS {
namespace {
constexpr std::size_t longest_atlas_tag = 512;  // UTF-16 units
// Seconds between two looks at a running size query.
constexpr double size_poll_interval = 0.05;
}  // namespace

std::unique_ptr<AssetBundleManager> AssetBundleManager::_instance;

void AssetBundleManager::InitSingleton() {
    // A second call must not add the atlas listeners again. The instance is stored before Init, so
    // code that Init reaches finds it set.
    if (_instance) return;
    _instance = std::make_unique<AssetBundleManager>();
    engine::atWorldEnd([] { _instance.reset(); });
    _instance->Init();
}

void AssetBundleManager::Init() {
    loadAssetBundleSources();
    engine::atlasWanted().add({this, 0, std::bind_front(&AssetBundleManager::onAtlasRequested, this)});
    engine::atlasRegistered().add({this, 0, std::bind_front(&AssetBundleManager::onAtlasRegistered, this)});
}

// ---- assets

void AssetBundleManager::load(const std::string& name, int save_flag, bool parse_attached_script, Take take) {
    // Answers marked as default are dropped, so a caller goes on waiting until the real one comes.
    const auto answer = [take = std::move(take)](bool is_default, const std::string&, Shared<engine::Asset> asset) {
        if (!is_default) take(asset);
    };
    AssetManager::Instance()->LoadObject(name, save_flag, {this, ++_requests, answer},
                                         {.parse_attached_script = parse_attached_script, .use_async_load = true});
}

engine::Routine AssetBundleManager::await(std::string name, Take take) {
    // Shared, as the answer may come when this routine's frame is gone. A flag ends the wait
    // because the asset itself may be null.
    const auto answered = makeShared<bool>(false);
    load(name, SaveFlag::Global, false, [answered, take](const Shared<engine::Asset>& asset) {
        *answered = true;
        take(asset);
    });
    while (!*answered) co_await engine::NextFrame{};
}

Shared<engine::Asset> AssetBundleManager::inMemory(const std::string& name) {
    return AssetManager::Instance()->LoadObjectCache(name, SaveFlag::Global, false);
}

Shared<engine::SpriteAtlas> AssetBundleManager::LoadSpriteAtlas(const std::string& name) {
    return AssetManager::Instance()->LoadSpriteAtlaseCache(name, SaveFlag::Global, false);
}

void AssetBundleManager::LoadSpriteAtlas(const std::string& name, Callback<engine::SpriteAtlas> callback) {
    const auto answer = [callback = std::move(callback)](const std::string&, Shared<engine::SpriteAtlas> atlas) {
        // An empty callback is allowed: the atlas is then loaded without telling anyone.
        if (callback) callback(atlas);
    };
    AssetManager::Instance()->LoadSpriteAtlase(name, SaveFlag::Global, {this, ++_requests, answer},
                                               {.use_async_load = true});
}

void AssetBundleManager::onAtlasRequested(const std::string& tag, const engine::TakeAtlas& callback) {
    // Answered at once with null, without a request. A tag of 512 units still passes.
    if (tag.empty() || utf16Length(tag) > longest_atlas_tag) return callback(nullptr);
    // The tag hud asks for atlastexture^hud, or for variant.hud at half size.
    LoadSpriteAtlas((_use_half_size_atlas ? "variant." : "atlastexture^") + tag,
                    [callback](const Shared<engine::SpriteAtlas>& atlas) {
                        if (atlas) callback(atlas);
                    });
}

// ---- sources

void AssetBundleManager::loadAssetBundleSources() {
    _asset_bundle_source_list.clear();
    // Relies on the values of AssetType running from 0 to AtlasTexture without a gap; a type added
    // after it would get no cache.
    for (int type = 0; type <= static_cast<int>(AssetType::AtlasTexture); ++type)
        _asset_bundle_caches[AssetType{type}] = AssetBundleCache::create(AssetType{type}, _is_editor_test_mode);

    if (const auto listed = engine::resource<AssetBundleSources>("AssetBundle/AssetBundleSources")) {
        _is_full_package = listed->is_full_package;
        for (const AssetBundleSource& source : listed->sources) {
            if (!source.checkPlatform()) continue;
            // Shares ownership of the whole list while pointing at one entry, so the entry stays
            // valid as long as someone holds it.
            _asset_bundle_source_list.emplace_back(listed, &source);
            getCache(source.asset_type)->addSource(_asset_bundle_source_list.back());
        }
    }
    engine::files::createFolder(AssetBundleSource::remoteFolder());
    cleanUpOldAssetBundles();
}

void AssetBundleManager::cleanUpOldAssetBundles() {
    const std::string folder = AssetBundleSource::remoteFolder();
    // The file names are expected to begin with the app version: under version 1.4, a file named
    // 1.3_ui is removed and 1.4_ui stays.
    for (const std::string& name : engine::files::list(folder))
        if (!name.starts_with(engine::device().app_version)) engine::files::remove(folder + "/" + name);
}

bool AssetBundleManager::needsDownload(const AssetBundleCache::Source& source) const {
    // A file of another length than the listed one, such as one cut short, has to be fetched
    // again. The disk is looked at last, only for remote sources that aren't loaded yet.
    return !getCache(source->asset_type)->isAssetBundleLoaded(source) && source->isRemote() && !_is_full_package &&
           engine::files::length(source->getRemoteLocalPath()) != source->file_length;
}

engine::Routine AssetBundleManager::checkRemoteAssetBundles(
    std::function<void(bool ok, int count, int megabytes)> callback) {
    int count = 0;
    std::int64_t total = 0;
    for (const AssetBundleCache::Source& source : _asset_bundle_source_list) {
        if (!needsDownload(source)) continue;
        Shared<AssetBundleGetFileSize> query;
        // The second address is asked only when the primary one fails.
        for (const bool primary : {true, false}) {
            query = AssetBundleGetFileSize::getFileSize(source->asset_bundle_name,
                                                        CDNConfig::makeURL(primary, source->getRemoteDownloadUrl()));
            while (!query->IsDone()) co_await engine::Seconds{size_poll_interval};
            if (query->IsSuccess()) break;
        }
        // One size that neither address gives fails the whole check, since a total without it
        // would be too low.
        if (!query->IsSuccess()) co_return callback(false, 0, 0);
        ++count;
        total += std::max<std::int64_t>(query->getFileSize(), 0);
    }
    // Whole megabytes, rounded down: 3,500,000 bytes give 3, and less than 1,048,576 gives 0
    // although the count isn't 0.
    callback(true, count, static_cast<int>(total >> 20));
}

engine::Routine AssetBundleManager::loadAssetBundles(float progress_begin, float progress_end,
                                                     Ptr<LoadAssetBundleListener> listener) {
    co_return;
}

}  // namespace tarnhold::RTS
