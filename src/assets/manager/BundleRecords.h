#pragma once

#include <deque>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "assets/manager/AssetCallback.h"
#include "engine/archive/ArchiveCache.h"

// What the asset manager keeps of a bundle on its way: the download, those who wait for its assets, and the bundle
// in memory.

namespace tarnhold {

struct DownloadData {
    static Shared<DownloadData> GetEmpty(const std::string& asset_name, const std::string& full_path, int save_flag,
                                         int target_version, const std::string& hash, bool parse_script,
                                         bool load_first, const AssetProgress& progress);
    // One more wants it, and one less.
    void UpdateData(int save_flag, const AssetProgress& progress);
    void ClearData(const AssetProgress& progress);
    void addProgress(const AssetProgress& progress);
    void removeProgress(const AssetProgress& progress);

    std::string bundleName;
    std::string bundlePath;
    int version = 0;
    engine::Hash128 hash;
    int saveFlag = 0;
    engine::HandlerList<const std::string&, float> callbackProgress;
    int referenceCount = 0;
    float progress = 0;
    bool load_immediately = false;
    bool parse_script = false;
    double pause = 0, next_try = 0;  // after a failure, in seconds
};

// Callbacks may ask and cancel while they are answered.
class ProcessData {
public:
    struct ResName {
        std::string name;
        engine::AssetKind type;
        friend bool operator==(const ResName&, const ResName&) = default;
    };

    static Shared<ProcessData> GetEmpty(const std::string& asset_name, const std::string& source_asset_name,
                                        bool use_async_load);

    // An equal one that waits for the same asset is called once.
    void AddCallback(const AssetCallback& callback, const std::string& res_name, const std::string& file_name);
    void CancelCallback(const AssetCallback& callback, const std::string& res_name);
    bool IsExistDelegate() const { return !_callbacks.empty(); }
    // Nobody is called any more.
    void abandon();

    void SetData(engine::Ref<engine::Archive> bundle) { assetBundle = bundle; }
    // What was loaded from the archive stays.
    void ClearBundle();

    // Answers those who wait for this asset, and all who wait for a scene.
    void Execute(const std::string& res_name, const Shared<engine::Asset>& asset);
    // Answers all who still wait, with none.
    void refuseAll();

    bool useAsyncLoad = false;
    std::string bundleName;
    std::string sourceBundleName;
    engine::Ref<engine::Archive> assetBundle;
    std::deque<ResName> listResNames;  // yet to be loaded

private:
    struct CallbackData {
        AssetCallback callback;
        std::string res_name;   // inside the bundle
        std::string file_name;  // as it was asked for
        int number;
    };

    void AddResName(const AssetCallback& callback, const std::string& res_name);
    template <class Fits>
    void answer(const Shared<engine::Asset>& asset, Fits fits);

    std::vector<CallbackData> _callbacks;  // by rank, then oldest first
    int _last_number = 0;
};

struct AssetbundleData {
    // With want_clone a template is none until its script data has been looked at.
    Shared<engine::Asset> GetAsset(const std::string& res_name, engine::AssetKind kind, int save_flag, bool want_clone);
    void ReadyToParseScript();
    // The copy of a template that has its script data applied; the asset itself when it has none.
    Shared<engine::Asset> CheckParsingScript(const std::string& res_name, const Shared<engine::Asset>& origin_asset,
                                             engine::Ref<engine::Node> parent);
    // Ends the archive and all that was made of it.
    void Clear();

    engine::Ref<engine::Archive> bundle;
    int version = 0;
    int saveFlag = 0;
    std::optional<std::unordered_map<std::string, Shared<engine::Template>>> dicScriptedObject;
};

// The base bundle of variants. It has no archive until that arrives.
struct SourceAssetbundleData : AssetbundleData {};

}  // namespace tarnhold
