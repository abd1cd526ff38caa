/*
 * Loads what script data still needs, and what a game scene wants beforehand. The first loader
 * takes direct resources at once and then requests the rest one at a time: each answer serves the
 * entries that want the same asset and starts the next request, until CompletePostLoad. The
 * in-game loader sends its requests without waiting and calls the end callback a frame after the
 * last answer. Both cancel in Clear by building an equal callback again, so name and kind must be
 * kept until then.
 */
#include "assets/script/AssetLoaders.h"

#include <algorithm>

#include "assets/manager/AssetManager.h"
#include "engine/animation/AnimationClip.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"

namespace tarnhold {
namespace {

// Serves the entry and all of the list that want the same.
void applyToAll(const PostLoadingAssetInfo& entry, std::vector<PostLoadingAssetInfo>& list,
                const Shared<engine::Asset>& asset) {
    // The entry must already be out of the list. With no asset the matching entries are removed
    // all the same, so a failed load isn't asked for again.
    AssetIOUtil::ApplyLoadedAsset(entry, asset);
    std::erase_if(list, [&](const PostLoadingAssetInfo& other) {
        const bool same = other.asset_name == entry.asset_name && other.asset_type == entry.asset_type;
        if (same) AssetIOUtil::ApplyLoadedAsset(other, asset);
        return same;
    });
}

PostLoadingAssetInfo takeFirst(std::vector<PostLoadingAssetInfo>& list) {
    // The list mustn't be empty. The entry is moved out before the erase, which would destroy it.
    PostLoadingAssetInfo first = std::move(list.front());
    list.erase(list.begin());
    return first;
}

void cancelRequest(const std::string& name, const AssetCallback& callback) {
    // Without a manager there is nothing to cancel, so none is needed here.
    if (const auto manager = AssetManager::Instance_noneCreate()) manager->CancelReserve(name, callback);
}

}  // namespace

// BaseAssetLoaderWithScriptData

bool BaseAssetLoaderWithScriptData::CheckScriptData(const AssetIOUtil::Roots& roots) {
    return AssetIOUtil::CheckScriptData(&m_listPostAssetInfo, roots);
}

void BaseAssetLoaderWithScriptData::LoadPostAsset(bool load_async, int save_flag, bool load_first) {
    // Kept in members because later requests start from onLoaded, long after these arguments are
    // gone.
    m_bPostAsyncLoad = load_async;
    m_nPostSaveFlag = save_flag;
    m_bPostLoadFirst = load_first;
    std::vector<PostLoadingAssetInfo> direct;
    // The list is swapped out first, since the loop puts the entries that need a request back into
    // the same member.
    for (PostLoadingAssetInfo& entry : std::exchange(m_listPostAssetInfo, {}))
        (IsLoadFromResourcesDirectly(entry.asset_type, entry.asset_name) ? direct : m_listPostAssetInfo)
            .push_back(entry);
    while (!direct.empty()) {
        const PostLoadingAssetInfo entry = takeFirst(direct);
        const std::string path = GetPostAssetFilePathInResources(entry.asset_type, entry.asset_name);
        if (!path.empty()) applyToAll(entry, direct, engine::resource(path, entry.asset_type));
    }
    SetNextPostBundleLoad();
}

void BaseAssetLoaderWithScriptData::SetNextPostBundleLoad() {
    // Ends at the first entry that can be requested, so one request is open at a time. Entries
    // without a usable kind or file name are dropped on the way, and with none left the loading is
    // complete.
    while (!m_listPostAssetInfo.empty()) {
        PostLoadingAssetInfo entry = takeFirst(m_listPostAssetInfo);
        // There is no request for fonts.
        if (!AssetIOUtil::IsPostLoadingType(entry.asset_type) || entry.asset_type == engine::AssetKind::font) continue;
        m_post_asset_filename = GetPostAssetFileNameFormat(entry.asset_type, entry.asset_name);
        if (m_post_asset_filename.empty()) continue;
        // Must be set before LoadAssetData, which picks the kind of request from it.
        m_activatedPostAssetInfo = std::move(entry);
        return LoadAssetData();
    }
    CompletePostLoad();
}

void BaseAssetLoaderWithScriptData::LoadAssetData() {
    // A copy, because onLoaded clears the member and the name must stay whole if the answer comes
    // during the call.
    const std::string name = m_post_asset_filename;
    const LoadOptions options{.load_first = m_bPostLoadFirst, .use_async_load = m_bPostAsyncLoad};
    const auto manager = AssetManager::Instance();
    if (m_activatedPostAssetInfo->asset_type == engine::AssetKind::audio)
        manager->LoadSound(name, m_nPostSaveFlag, OnResAudioCallback(), options);
    else if (m_activatedPostAssetInfo->asset_type == engine::AssetKind::animation)
        manager->LoadAni(name, m_nPostSaveFlag, OnResAnimationCallback(), options);
    else
        manager->LoadImage(name, m_nPostSaveFlag, OnResTextureCallback(), options);
}

delegateSoundLoading BaseAssetLoaderWithScriptData::OnResAudioCallback() {
    // Clear builds this callback a second time to cancel the request, so owner and number must be
    // the same on each call.
    return {this, 0, [this](const std::string&, const auto& clip) { onLoaded(clip); }};
}
delegateAniLoading BaseAssetLoaderWithScriptData::OnResAnimationCallback() {
    return {this, 0, [this](const std::string&, const auto& clip) { onLoaded(clip); }};
}
delegateImageLoading BaseAssetLoaderWithScriptData::OnResTextureCallback() {
    return {this, 0, [this](bool, const std::string&, const auto& img) { onLoaded(img); }};
}

void BaseAssetLoaderWithScriptData::onLoaded(const Shared<engine::Asset>& asset) {
    // The active entry is emptied before it is served, so a Clear from then on has no request to
    // cancel.
    if (const auto entry = std::exchange(m_activatedPostAssetInfo, std::nullopt))
        applyToAll(*entry, m_listPostAssetInfo, asset);
    m_post_asset_filename.clear();
    SetNextPostBundleLoad();
}

void BaseAssetLoaderWithScriptData::Clear() {
    // The kind must lead to the same callback as in LoadAssetData, and the file name is still
    // needed here, so it is cleared only afterwards.
    if (const auto entry = std::exchange(m_activatedPostAssetInfo, std::nullopt))
        cancelRequest(m_post_asset_filename,
                      entry->asset_type == engine::AssetKind::audio       ? AssetCallback(OnResAudioCallback())
                      : entry->asset_type == engine::AssetKind::animation ? AssetCallback(OnResAnimationCallback())
                                                                          : AssetCallback(OnResTextureCallback()));
    m_post_asset_filename.clear();
    m_listPostAssetInfo.clear();
    m_bPostLoadFirst = m_bPostAsyncLoad = false;
    m_nPostSaveFlag = SaveFlag::None;
}

// AssetLoaderStage

bool AssetLoaderStage::IsLoadFromResourcesDirectly(engine::AssetKind type, const std::string& res_name) {
    const auto has = [&](const char* mark) { return res_name.find(mark) != res_name.npos; };
    // Sounds with one of these marks go through the manager, as do all other kinds: "Cave_BGM_1"
    // is requested, "Door_Open" is read directly.
    return type == engine::AssetKind::audio && !has("_AMB_") && !has("_BGM_") && !has("_EFX_");
}

// BaseAssetLoaderIngames

void BaseAssetLoaderIngames::LoadAsset(const std::string& res_name, IngameAssetType type, bool use_async, int save_type,
                                       bool parse_attached_script) {
    if (type == IngameAssetType::None || !NeedCaching(res_name)) return;
    // Both lists are filled before the request, because onLoaded removes the name from them. An
    // answer during the call would otherwise leave the name behind, and the end would not be
    // reached.
    m_listPreDownload.push_back(res_name);
    m_listCaching.emplace_back(type, res_name);
    const LoadOptions options{.parse_attached_script = parse_attached_script, .use_async_load = use_async};
    const auto manager = AssetManager::Instance();
    if (type == IngameAssetType::Scene)
        manager->LoadScene(res_name, save_type, OnLoaded_Scene(), options);
    else if (type == IngameAssetType::SceneObject)
        manager->LoadSceneObject(res_name, save_type, OnLoaded_SceneObj(), options);
    else
        manager->LoadImage(res_name, save_type, OnLoaded_Tex(), options);
}

bool BaseAssetLoaderIngames::NeedCaching(const std::string& res_name) {
    std::string bundle, asset, base;
    if (!AssetManager::GetBundleNames(res_name, bundle, asset, base)) return false;
    // A name that is still awaited isn't requested twice. Names refused here get no answer, so
    // they don't lead to ExecuteEnd either.
    if (std::ranges::count(m_listPreDownload, res_name) > 0) return false;
    const auto manager = AssetManager::Instance();
    // A variant needs its base bundle too, so it is requested if either of the two isn't cached
    // yet.
    return !manager->IsPreCached(bundle) || (!base.empty() && !manager->IsPreCached(base));
}

void BaseAssetLoaderIngames::AttachProgress(std::function<void(float)> callback_progress) {
    m_progress.CheckPreloadState(m_listPreDownload, std::move(callback_progress));
}

delegateSceneLoading BaseAssetLoaderIngames::OnLoaded_Scene() {
    return {this, 0, [this](const std::string& name) { onLoaded(name); }};
}
delegateSceneObjectLoading BaseAssetLoaderIngames::OnLoaded_SceneObj() {
    return {this, 0, [this](bool, const std::string& name, const auto&) { onLoaded(name); }};
}
delegateImageLoading BaseAssetLoaderIngames::OnLoaded_Tex() {
    return {this, 0, [this](bool, const std::string& name, const auto&) { onLoaded(name); }};
}

void BaseAssetLoaderIngames::onLoaded(const std::string& res_name) {
    std::erase(m_listPreDownload, res_name);
    std::erase_if(m_listCaching, [&](const auto& request) { return request.second == res_name; });
    ExecuteEnd();
}

void BaseAssetLoaderIngames::ExecuteEnd() {
    // Several answers in one frame share one routine.
    if (!m_listPreDownload.empty() || m_enumDelayed.running()) return;
    m_enumDelayed = engine::start(AssetManager::Instance(), [this]() -> engine::Routine {
        co_await engine::NextFrame{};
        // Checked again, since more may have been requested during the frame; their last answer
        // then starts a new wait. The callback is copied because it may call Clear, which empties
        // the member while it runs.
        if (const auto end = m_callbackEnd; end && m_listPreDownload.empty()) end();
    });
}

void BaseAssetLoaderIngames::Clear() {
    m_progress.Clear();
    // The type must lead to the same callback as in LoadAsset, or the request wouldn't be found.
    // The list is swapped out so that the loop doesn't depend on the member.
    for (const auto& [type, name] : std::exchange(m_listCaching, {}))
        cancelRequest(name, type == IngameAssetType::Scene         ? AssetCallback(OnLoaded_Scene())
                            : type == IngameAssetType::SceneObject ? AssetCallback(OnLoaded_SceneObj())
                                                                   : AssetCallback(OnLoaded_Tex()));
    m_listPreDownload.clear();
    // Stops an end that is already waiting for its frame.
    m_enumDelayed.stop();
    m_callbackEnd = nullptr;
}

}  // namespace tarnhold
