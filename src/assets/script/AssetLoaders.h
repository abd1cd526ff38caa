#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "assets/manager/AssetDownloadChecker.h"
#include "assets/script/AssetIOUtil.h"
#include "engine/loop/Routine.h"

// Loaders of several assets. Each cancels what it has asked for when it is cleared or ends.

namespace tarnhold {

class BaseAssetLoader {
public:
    BaseAssetLoader() = default;
    BaseAssetLoader(const BaseAssetLoader&) = delete;
    virtual ~BaseAssetLoader() = default;
};

// Fetches, one by one, the clips and textures that script data only named, and puts each where it belongs.
class BaseAssetLoaderWithScriptData : public BaseAssetLoader {
public:
    ~BaseAssetLoaderWithScriptData() override { BaseAssetLoaderWithScriptData::Clear(); }

    bool CheckScriptData(const AssetIOUtil::Roots& roots);
    void LoadPostAsset(bool load_async, int save_flag, bool load_first);
    virtual void Clear();

protected:
    // An empty name or path leaves the asset out.
    virtual std::string GetPostAssetFileNameFormat(engine::AssetKind type, const std::string& res_name) = 0;
    virtual bool IsLoadFromResourcesDirectly(engine::AssetKind type, const std::string& res_name) = 0;
    virtual std::string GetPostAssetFilePathInResources(engine::AssetKind type, const std::string& res_name) = 0;
    virtual void CompletePostLoad() {}

private:
    void SetNextPostBundleLoad();
    void LoadAssetData();
    delegateSoundLoading OnResAudioCallback();
    delegateAniLoading OnResAnimationCallback();
    delegateImageLoading OnResTextureCallback();
    void onLoaded(const Shared<engine::Asset>& asset);

    std::vector<PostLoadingAssetInfo> m_listPostAssetInfo;
    std::optional<PostLoadingAssetInfo> m_activatedPostAssetInfo;
    std::string m_post_asset_filename;
    bool m_bPostLoadFirst = false, m_bPostAsyncLoad = false;
    int m_nPostSaveFlag = SaveFlag::None;
};

// A stage brings all that it needs.
class AssetLoaderStage : public BaseAssetLoaderWithScriptData {
protected:
    std::string GetPostAssetFileNameFormat(engine::AssetKind, const std::string&) override { return {}; }
    bool IsLoadFromResourcesDirectly(engine::AssetKind type, const std::string& res_name) override;
    std::string GetPostAssetFilePathInResources(engine::AssetKind, const std::string&) override { return {}; }
};

enum class IngameAssetType { None, Scene, SceneObject, Texture };

// Fetches those of a match's assets that aren't on the device yet.
class BaseAssetLoaderIngames {
public:
    // The action runs a frame after the last of them has come.
    explicit BaseAssetLoaderIngames(std::function<void()> callbackEnd) : m_callbackEnd(std::move(callbackEnd)) {}
    ~BaseAssetLoaderIngames() { Clear(); }

    void LoadAsset(const std::string& res_name, IngameAssetType type, bool use_async, int save_type,
                   bool parse_attached_script);
    void AttachProgress(std::function<void(float)> callback_progress);
    void ExecuteEnd();
    void Clear();

private:
    bool NeedCaching(const std::string& res_name);
    delegateSceneLoading OnLoaded_Scene();
    delegateSceneObjectLoading OnLoaded_SceneObj();
    delegateImageLoading OnLoaded_Tex();
    void onLoaded(const std::string& res_name);

    std::vector<std::string> m_listPreDownload;  // as they were asked for
    std::vector<std::pair<IngameAssetType, std::string>> m_listCaching;
    std::function<void()> m_callbackEnd;
    engine::RoutineHandle m_enumDelayed;
    AssetDownloadChecker m_progress;
};

}  // namespace tarnhold
