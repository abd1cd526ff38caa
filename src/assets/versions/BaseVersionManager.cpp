#include "assets/versions/BaseVersionManager.h"

#include "assets/catalogue/AssetDefines.h"
#include "assets/manager/AssetManager.h"
#include "assets/versions/ClientVersionManager.h"
#include "core/text/Pieces.h"
#include "engine/storage/Files.h"

namespace tarnhold::TOVAAssets {

std::string BaseVersionManager::GetVersionFilePath() {
    return engine::folders().cache + "/";
}

int BaseVersionManager::GetVersionFromUrl(std::string_view url) {
    return decimalIn(fileStem(url)).value_or(0);
}

// The package says "12,7": the versions of its tables and of its catalogue.
void BaseVersionManager::LoadVersion() {
    m_RefsData.Init(REFSFILE_EXTENTION);
    m_AssetData.Init(AssetVersions::FILE_EXTENTION);
    if (const auto versions = engine::resource<engine::TextAsset>(std::string(AssetDefines::os_name))) {
        const auto pieces = piecesOf(versions->text, ',');
        m_RefsData.attached = decimalIn(pieces[0]).value_or(0);
        if (pieces.size() > 1) m_AssetData.attached = decimalIn(pieces[1]).value_or(0);
    }
    ClientVersionManager::AttachABVersion = m_AssetData.attached;
}

// ---- what is wanted

void BaseVersionManager::LoadResourceData(const std::string& fileURL, const std::string& avURL, LoadTables eventTables,
                                          LoadAssetLists eventAssetLists, End eventEnd) {
    m_eventLoadTables = std::move(eventTables);
    m_eventLoadAssetLists = std::move(eventAssetLists);
    m_eventEnd = std::move(eventEnd);
    if (!m_activatedDownload) m_listDownload.clear();  // what a failed chain has left
    CheckDownloadData(VersionType::Resource, fileURL, ClientVersionManager::ResVersion(), m_RefsData,
                      fileURL.empty() ? m_RefsData.attached : 0);
    CheckDownloadData(VersionType::Asset, avURL, ClientVersionManager::ABVersion(), m_AssetData,
                      avURL.empty() ? m_AssetData.attached : 0);
    SetNextDownload(true);
}

void BaseVersionManager::LoadLastestResourceData(std::string fileURL, const std::string& avURL, LoadTables eventTables,
                                                 LoadAssetLists eventAssetLists, End eventEnd) {
    if (fileURL.empty()) {
        int newest = m_RefsData.attached;
        for (const auto& name : engine::files::list(GetVersionFilePath(), std::string(PATTERN_REFSFILE_EXTENTION))) {
            if (GetVersionFromUrl(name) <= newest) continue;
            newest = GetVersionFromUrl(name);
            fileURL = "https://" + name;  // only carries the version: the file is read from the folder
        }
    }
    LoadResourceData(fileURL, avURL, std::move(eventTables), std::move(eventAssetLists), std::move(eventEnd));
}

void BaseVersionManager::LoadResultTableData(int revision, const std::string& fileURL, LoadTables eventTables,
                                             End eventEnd) {
    m_eventLoadTables = std::move(eventTables);
    m_eventLoadAssetLists = nullptr;
    m_eventEnd = std::move(eventEnd);
    if (!m_activatedDownload) m_listDownload.clear();
    CheckDownloadData(VersionType::Resource, fileURL, revision, m_RefsData, 0);
    SetNextDownload(true);
}

void BaseVersionManager::CheckDownloadData(VersionType type, const std::string& url, int revision, VersionData& data,
                                           int target_version) {
    if (target_version == 0) target_version = GetVersionFromUrl(url);
    if (target_version == 0) return;
    data.download = target_version;
    data.revision = revision != 0 ? revision : target_version;

    // The package's catalogue is needed in any case: it tells which bundles needn't be downloaded.
    const bool is_tables = type == VersionType::Resource;
    if (is_tables ? target_version == data.attached : data.attached > 0)
        m_listDownload.push_back(
            {type, 0, AssetManager::GetStreamingAssetResourceFolder(is_tables) + data.GetAttachedFileName()});
    if (target_version == data.attached) return;

    DownloadData announced{type, target_version, url};
    if (!addressOf(announced).empty()) m_listDownload.push_back(std::move(announced));
}

// Asked at each try, so that a damaged copy in the version folder is followed by a download.
std::string BaseVersionManager::addressOf(const DownloadData& file) const {
    const std::string stored = GetVersionFilePath() + fileName(file);
    return file.target_version > 0 && engine::files::exists(stored) ? "file://" + stored : file.target_url;
}

void BaseVersionManager::Clear() {
    m_listDownload.clear();
    m_activatedDownload = nullptr;
    m_eventProcessing = nullptr;
    m_eventEnd = nullptr;
    m_eventLoadTables = nullptr;
    m_eventLoadAssetLists = nullptr;
    m_wwwEnum.stop();
}

// ---- the chain

void BaseVersionManager::SetNextDownload(bool is_success) {
    if (m_activatedDownload) return;
    if (!is_success || m_listDownload.empty()) {
        if (m_eventProcessing) m_eventProcessing(VersionType::None, 0);
        if (const End end = m_eventEnd) end(is_success);
        return;
    }
    m_activatedDownload = makeShared<DownloadData>(std::move(m_listDownload.front()));
    m_listDownload.pop_front();
    SendWWW(addressOf(*m_activatedDownload), completion(), progress());
}

// These two fall silent with the file that they were made for.
BaseVersionManager::Completion BaseVersionManager::completion() {
    return [this, file = std::weak_ptr<DownloadData>(m_activatedDownload)](Ptr<const engine::HttpRequest> request) {
        if (!file.expired()) OnCallbackDownload(request);
    };
}
BaseVersionManager::Progress BaseVersionManager::progress() {
    return [this, file = std::weak_ptr<DownloadData>(m_activatedDownload)](float rate) {
        if (!file.expired()) UpdateProcessing(rate);
    };
}

void BaseVersionManager::UpdateProcessing(float rate) {
    if (m_activatedDownload && m_eventProcessing) m_eventProcessing(m_activatedDownload->type, rate);
}

void BaseVersionManager::SendWWW(const std::string& url, Completion callback, Progress progress) {
    m_wwwEnum = engine::start(AssetManager::Instance(), [=]() -> engine::Routine {
        engine::HttpCall call = engine::HttpCall::get(url);
        call.largest_answer = 64 << 20;  // design tables come as one file
        const engine::HttpRequest request(std::move(call));
        while (!request.done()) {
            progress(request.progress());
            co_await engine::NextFrame{};
        }
        progress(1);
        callback(&request);
    });
}

void BaseVersionManager::OnCallbackDownload(Ptr<const engine::HttpRequest> request) {
    const Shared<DownloadData> file = m_activatedDownload;
    const bool taken = request && request->error().empty() && request->body() && handOver(*file, *request->body());
    if (taken && file->target_version > 0) WriteData(*request, fileName(*file));
    if (taken && file->type == VersionType::Resource)
        CompleteDownload(file->type, m_RefsData.revision, std::to_string(file->target_version));
    else if (taken && file->target_version > 0)
        CompleteDownload(file->type, file->target_version, std::to_string(file->target_version));
    if (m_activatedDownload != file) return;  // the callback has cleared the chain

    if (!taken && DownloadError(addressOf(*file), ++file->try_count < TRY_MAX_COUNT, completion(), progress())) return;
    m_activatedDownload = nullptr;
    SetNextDownload(taken);
}

// A file that its reader refuses doesn't stay on the device.
bool BaseVersionManager::handOver(const DownloadData& file, std::string_view bytes) {
    const bool read = guarded(fileName(file), [&] {
        if (const LoadTables tables = m_eventLoadTables; tables && file.type == VersionType::Resource) tables(bytes);
        if (const LoadAssetLists lists = m_eventLoadAssetLists; lists && file.type == VersionType::Asset)
            lists(file.target_version < 1, bytes);
    });
    if (!read && file.target_version > 0)
        guarded(fileName(file), [&] { engine::files::remove(GetVersionFilePath() + fileName(file)); });
    return read;
}

bool BaseVersionManager::DownloadError(const std::string& url, bool retry, Completion callback, Progress progress) {
    m_wwwEnum.stop();
    if (retry) SendWWW(url, std::move(callback), std::move(progress));
    return retry;
}

bool BaseVersionManager::WriteData(const engine::HttpRequest& request, const std::string& target_file_name) {
    const std::string path = GetVersionFilePath() + target_file_name;
    return engine::files::exists(path) ||
           (request.body() && guarded(target_file_name, [&] { engine::files::replace(path, *request.body()); }));
}

std::string BaseVersionManager::fileName(const DownloadData& file) const {
    return std::to_string(file.target_version) + (file.type == VersionType::Asset ? m_AssetData : m_RefsData).extension;
}

}  // namespace tarnhold::TOVAAssets
