#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/loop/Routine.h"
#include "engine/network/HttpRequest.h"

namespace tarnhold::TOVAAssets {

// Gets the tables file and the catalogue that the resource server announces: from the package, from the version
// folder or from the network, one file at a time. A file is named by its version, "12.av".
class BaseVersionManager {
public:
    enum class VersionType { None, Resource, Asset };
    // A file for which one of these two throws counts as not fetched.
    using LoadTables = std::function<void(std::string_view bytes)>;
    using LoadAssetLists = std::function<void(bool is_attached, std::string_view bytes)>;
    using End = std::function<void(bool is_success)>;

    static constexpr std::string_view REFSFILE_EXTENTION = ".refs", PATTERN_REFSFILE_EXTENTION = "*.refs";
    static constexpr int TRY_MAX_COUNT = 2;

    BaseVersionManager() { BaseVersionManager::LoadVersion(); }
    BaseVersionManager(const BaseVersionManager&) = delete;
    virtual ~BaseVersionManager() = default;

    static std::string GetVersionFilePath();             // the version folder, with its closing slash
    static int GetVersionFromUrl(std::string_view url);  // 0 when it tells none

    // The tables, the package's catalogue, then the announced one. An empty address stands for the package's file.
    void LoadResourceData(const std::string& fileURL, const std::string& avURL, LoadTables eventTables,
                          LoadAssetLists eventAssetLists, End eventEnd);
    // The same, but an empty fileURL stands for the newest tables on the device.
    void LoadLastestResourceData(std::string fileURL, const std::string& avURL, LoadTables eventTables,
                                 LoadAssetLists eventAssetLists, End eventEnd);
    void LoadResultTableData(int revision, const std::string& fileURL, LoadTables eventTables, End eventEnd);
    void SetCallback(std::function<void(VersionType, float)> callbackProcess) {
        m_eventProcessing = std::move(callbackProcess);
    }
    // Nobody hears of what was asked so far.
    void Clear();

    int GetResourceFileVersion(bool is_attached) const { return m_RefsData.inUse(is_attached); }
    int GetAssetFileVersion(bool is_attached) const { return m_AssetData.inUse(is_attached); }

    // Into the version folder, unless it is there. False when the disk refuses.
    static bool WriteData(const engine::HttpRequest& request, const std::string& target_file_name);

protected:
    using Completion = std::function<void(Ptr<const engine::HttpRequest> request)>;
    using Progress = std::function<void(float)>;

    virtual void LoadVersion();
    virtual void SendWWW(const std::string& url, Completion callback, Progress progress);
    virtual void CompleteDownload(VersionType type, int target_version, const std::string& file_name) {}
    // Answers whether it is tried again.
    virtual bool DownloadError(const std::string& url, bool retry, Completion callback, Progress progress);

private:
    struct VersionData {
        void Init(std::string_view ext) { *this = {0, 0, 0, std::string(ext)}; }
        std::string GetAttachedFileName() const { return std::to_string(attached) + extension; }
        int inUse(bool is_attached) const { return !is_attached && download > 0 ? download : attached; }

        int attached = 0;  // in the package
        int download = 0;  // asked for
        int revision = 0;  // recorded for a completed tables file
        std::string extension;
    };
    struct DownloadData {
        VersionType type = VersionType::None;
        int target_version = 0;  // 0: a file of the package
        std::string target_url;
        int try_count = 0;
    };

    void CheckDownloadData(VersionType type, const std::string& url, int revision, VersionData& data,
                           int target_version);
    void SetNextDownload(bool is_success);
    Completion completion();
    Progress progress();
    void UpdateProcessing(float rate);
    void OnCallbackDownload(Ptr<const engine::HttpRequest> request);
    bool handOver(const DownloadData& file, std::string_view bytes);
    std::string addressOf(const DownloadData& file) const;
    std::string fileName(const DownloadData& file) const;

    VersionData m_RefsData, m_AssetData;
    std::deque<DownloadData> m_listDownload;
    Shared<DownloadData> m_activatedDownload;
    std::function<void(VersionType, float)> m_eventProcessing;
    End m_eventEnd;
    LoadTables m_eventLoadTables;
    LoadAssetLists m_eventLoadAssetLists;
    engine::RoutineHandle m_wwwEnum;
};

}  // namespace tarnhold::TOVAAssets
