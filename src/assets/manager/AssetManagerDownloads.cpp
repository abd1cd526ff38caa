/*
 * Turns requests for bundles into downloads, and finished downloads into loaded bundles. A bundle
 * that is loaded and current goes straight to the load queues; any other joins one of three
 * download queues, served in order of urgency. GetNextDownload fills the two slots of
 * m_activatedDownloads, and DownloadAssetbundle runs what a slot holds. Its place in the slot is
 * its leave to go on: once the slot is emptied, the routine ends without a result. An arrived
 * archive passes through takeArrived to AddLoadData, and a failed download returns to a queue
 * through tryLater.
 */
#include <algorithm>

#include "assets/manager/AssetManager.h"
#include "core/text/LowerCase.h"
#include "core/text/Pieces.h"
#include "engine/loop/Clocks.h"

namespace tarnhold {
namespace {

// Case and surrounding blanks don't matter, so " True " gives true. Other text, such as "1" or an
// empty field, throws FormatError instead of passing for false.
bool truthIn(std::string_view field) {
    const std::string word = lowerCase(trimmed(field));
    if (word != "true" && word != "false") throw FormatError("neither true nor false: " + std::string(field));
    return word == "true";
}

}  // namespace

// ---- a bundle is wanted

bool AssetManager::ProcessDownLoad(const std::string& bundle_name, const std::string& base_bundle_name, int save_type,
                                   const LoadOptions& options) {
    // False tells AddToDownload that no answer will come by way of the queues, so that it answers
    // the caller itself.
    if (bundle_name.empty()) return false;
    if (!base_bundle_name.empty()) requestBase(base_bundle_name, save_type, options);
    // AddLoadData may answer waiting callers before this returns, so a callback has to be
    // registered before the call.
    if (const auto loaded = currentBundle(bundle_name)) {
        if (options.parse_attached_script) loaded->ReadyToParseScript();
        AddLoadData(loaded->bundle, bundle_name, options.load_first);
        return true;
    }
    if (!AddDownloadList(bundle_name, save_type, options)) return false;
    restartQueue();
    return true;
}

// The entry in m_dicSourceAssetBundles is made even while the base is still on its way;
// takeArrived fills in the archive later. When the base has no path, no entry is added, and
// GetLoadedData finds nothing for a bundle whose base has no entry.
void AssetManager::requestBase(const std::string& base_bundle_name, int save_type, const LoadOptions& options) {
    const int version = GetAssetVersion(base_bundle_name);
    // An entry of another version can't serve any longer, so it is cleared here and made anew
    // below.
    if (const auto source = m_dicSourceAssetBundles.get(base_bundle_name); source && source->version != version) {
        source->Clear();
        m_dicSourceAssetBundles.remove(base_bundle_name);
    }
    // A loaded base takes on the flag of this request as well. Since withdraw drops a bundle once
    // its last flag is gone, the base then stays for as long as either reason lasts.
    const auto loaded = currentBundle(base_bundle_name);
    if (loaded)
        loaded->saveFlag |= save_type;
    else if (AddDownloadList(base_bundle_name, save_type,
                             {.load_first = options.load_first, .callback_progress = options.callback_progress}))
        restartQueue();
    else
        return;

    Shared<SourceAssetbundleData>& source = m_dicSourceAssetBundles[base_bundle_name];
    if (!source) source = makeShared<SourceAssetbundleData>();
    source->version = version;
    if (loaded) source->bundle = loaded->bundle;
}

// Keeps one download per name: a further request is merged into the pending one, which may move up
// in the queues but not down. The queue isn't restarted here; that is left to the caller.
bool AssetManager::AddDownloadList(const std::string& bundle_name, int save_type, const LoadOptions& options) {
    if (const auto data = pendingDownload(bundle_name)) {
        data->UpdateData(save_type, options.callback_progress);
        data->parse_script = options.parse_attached_script;
        const bool is_late = std::ranges::count(m_listBundlesToDownloadLate, data) > 0;
        // A running download stands in no queue, so it passes neither test and stays in its slot.
        if (options.load_first && (is_late || std::ranges::count(m_listBundlesToDownload, data) > 0)) {
            unqueue(data);
            // This mark outlasts the queue: tryLater uses it to choose the queue for a retry, and
            // takeArrived hands it on to choose the load queue.
            data->load_immediately = true;
            m_listBundlesToDownloadFirst.push_back(data);
        } else if (is_late && data->saveFlag != SaveFlag::Caching) {
            unqueue(data);
            m_listBundlesToDownload.push_back(data);
        }
        return true;
    }
    const std::string path = GetBundlePath(bundle_name);
    if (path.empty()) return false;
    // load_first outweighs the rest. A request just for the cache waits in the late queue, unless
    // it is for a map; other save types go to the middle queue.
    DownloadQueue& queue = options.load_first                                ? m_listBundlesToDownloadFirst
                           : save_type != SaveFlag::Caching || options.isMap ? m_listBundlesToDownload
                                                                             : m_listBundlesToDownloadLate;
    queue.push_back(DownloadData::GetEmpty(bundle_name, path, save_type, GetAssetVersion(bundle_name),
                                           GetAssetHash(bundle_name), options.parse_attached_script, options.load_first,
                                           options.callback_progress));
    return true;
}

// An entry can outlive its archive. Such an entry is removed when it is met here, so callers get
// either a bundle with its archive or none.
Shared<AssetbundleData> AssetManager::loadedBundle(const std::string& bundle_name) {
    const auto loaded = m_dicLoadedAssetBundles.get(bundle_name);
    if (loaded && loaded->bundle) return loaded;
    m_dicLoadedAssetBundles.remove(bundle_name);
    return {};
}

// Unloading an outdated archive leaves its entry without one, and the second lookup then removes
// that entry. The caller sees no bundle and asks for a download of the new version.
Shared<AssetbundleData> AssetManager::currentBundle(const std::string& bundle_name) {
    if (const auto loaded = loadedBundle(bundle_name); loaded && loaded->version != GetAssetVersion(bundle_name))
        loaded->bundle->unload(false);
    return loadedBundle(bundle_name);
}

// ---- the queues

Shared<DownloadData> AssetManager::queuedDownload(const std::string& bundle_name) const {
    for (const auto* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate})
        for (const auto& data : *queue)
            if (data->bundleName == bundle_name) return data;
    return {};
}

Shared<DownloadData> AssetManager::pendingDownload(const std::string& bundle_name) const {
    for (const auto& data : m_activatedDownloads)
        if (data && data->bundleName == bundle_name) return data;
    return queuedDownload(bundle_name);
}

// Compares pointers, not names: a copy of a download counts as a different one, which
// tryDownloadsNow relies on.
bool AssetManager::isRunning(const Shared<DownloadData>& data) const {
    return std::ranges::count(m_activatedDownloads, data) > 0;
}

void AssetManager::unqueue(const Shared<DownloadData>& data) {
    for (auto* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate})
        std::erase(*queue, data);
}

// A pass that still waits for the end of the frame is replaced, so ten requests in one frame lead
// to one pass over the queues.
void AssetManager::restartQueue() {
    _queue_routine.stop();
    _queue_routine = engine::start(this, GetNextDownload());
}

// Returns none when all that are left wait for their next try.
Shared<DownloadData> AssetManager::takeDueDownload(bool on_device) {
    // Both must hold: the pause after a failure is over, and the bundle comes from the side that
    // the free slot serves.
    const auto is_due = [&](const Shared<DownloadData>& data) {
        return data->next_try <= engine::realNow() && IsLoadFromLocal(data->bundleName) == on_device;
    };
    for (auto* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate}) {
        // The late queue is the last in the list, so leaving the loop passes over no other queue.
        if (queue == &m_listBundlesToDownloadLate && m_bPauseLateQueue) break;
        const auto due = std::ranges::find_if(*queue, is_due);
        if (due == queue->end()) continue;
        // Copied out first, since the erase makes the iterator invalid.
        const Shared<DownloadData> taken = *due;
        queue->erase(due);
        return taken;
    }
    return {};
}

// At the end of the frame, so that all its requests have taken their places. What the device has doesn't wait for the
// network: a match would stay without its field while some picture's download stalls.
engine::Routine AssetManager::GetNextDownload() {
    co_await engine::EndOfFrame{};
    for (const bool on_device : {true, false}) {
        // The bool is the index: slot 1 serves what the device has and slot 0 the network, so at
        // most one download of each sort holds a slot.
        Shared<DownloadData>& activated = m_activatedDownloads[on_device];
        if (activated) continue;
        // With nothing due the slot stays empty and the routine ends. It doesn't poll, so whoever
        // makes a download due must call restartQueue.
        activated = takeDueDownload(on_device);
        if (activated) engine::start(this, DownloadAssetbundle(activated));
    }
}

engine::Routine AssetManager::DownloadAssetbundle(Shared<DownloadData> data) {
    while (!engine::archive_cache::ready()) co_await engine::NextFrame{};
    engine::ArchiveRequest request(data->bundlePath, data->hash);
    // Checked again after each frame, because ClearAssets or tryDownloadsNow may have emptied the
    // slot during the wait.
    while (isRunning(data) && !request.done()) {
        data->progress = request.progress();
        data->callbackProgress(data->bundleName, data->progress);
        co_await engine::NextFrame{};
    }
    if (!isRunning(data)) co_return;

    const engine::Ref<engine::Archive> archive = request.open();
    if (archive && data->referenceCount > 0) data->callbackProgress(data->bundleName, 1);
    // Read after the progress callback, which may itself have cancelled this download or emptied
    // the slot.
    const bool wanted = isRunning(data) && data->referenceCount > 0;
    // It is over before any caller is answered, since that one may ask for this bundle again.
    std::ranges::replace(m_activatedDownloads, data, nullptr);
    // The new pass waits for the end of the frame, so it also finds what the branches below put
    // into the queues.
    restartQueue();
    if (wanted && archive)
        takeArrived(*data, archive);
    else if (wanted)
        tryLater(data);
    else if (archive)
        archive->unload(false);
}

// A retry goes to the first or the middle queue, not to the late one, so SetPauseCaching doesn't
// hold it back.
void AssetManager::tryLater(const Shared<DownloadData>& data) {
    data->progress = 0;
    // Starting from a pause of 0, failures in a row give 1, 2, 4, 8, 16 and 32 seconds, then 60,
    // since 64 is cut to the upper limit.
    data->pause = std::clamp(2 * data->pause, 1.0, 60.0);
    data->next_try = engine::realNow() + data->pause;
    // Without this timer the download could lie in its queue past its time, as GetNextDownload
    // ends when nothing is due.
    engine::start(this, [this, pause = data->pause]() -> engine::Routine {
        co_await engine::RealSeconds{pause};
        restartQueue();
    });
    (data->load_immediately ? m_listBundlesToDownloadFirst : m_listBundlesToDownload).push_back(data);
}

void AssetManager::takeArrived(DownloadData& data, engine::Ref<engine::Archive> archive) {
    engine::archive_cache::markUsed(data.bundlePath, data.hash);
    engine::archive_cache::dropOtherVersions(data.bundleName, data.hash);
    // The wish for caching is met once the archive is in the cache, so that flag goes. If no other
    // flag is left, the bundle isn't kept in memory, and endLoad deals with callers who wait for
    // it all the same.
    data.saveFlag = DeleteFlag(data.saveFlag, SaveFlag::Caching);
    if (data.saveFlag < 1) {
        archive->unload(true);
        if (const auto waiting = m_dicCallbackData.get(data.bundleName)) endLoad(waiting);
        return;
    }
    // Has to come before AddLoadData, whose callbacks may at once ask for assets that build on
    // this base.
    if (const auto source = m_dicSourceAssetBundles.get(data.bundleName)) source->bundle = archive;
    const auto loaded = makeShared<AssetbundleData>(AssetbundleData{archive, data.version, data.saveFlag, {}});
    m_dicLoadedAssetBundles.set(data.bundleName, loaded);
    if (data.parse_script) loaded->ReadyToParseScript();
    AddLoadData(archive, data.bundleName, data.load_immediately);
}

// Covers the loading of assets as well as the downloads: it stays false while a bundle still has
// its turn or waits for one.
bool AssetManager::IsDownloadCompleted() const {
    return m_activatedDownloads == Activated() && m_listBundlesToDownloadFirst.empty() &&
           m_listBundlesToDownload.empty() && m_listBundlesToDownloadLate.empty() && !m_activatedLoadData &&
           m_listBundlesToLoadFirst.empty() && m_listBundlesToLoad.empty();
}

// A running download counts for the part still to come: three in the queues and one running at
// 0.25 give 3.75.
float AssetManager::downloadsLeft() const {
    auto left = static_cast<float>(m_listBundlesToDownloadFirst.size() + m_listBundlesToDownload.size() +
                                   m_listBundlesToDownloadLate.size());
    for (const auto& data : m_activatedDownloads)
        if (data) left += 1 - data->progress;
    return left;
}

void AssetManager::tryDownloadsNow() {
    if (Shared<DownloadData>& stalled = m_activatedDownloads[false]) {
        stalled->progress = 0;
        // The copy is a new object, so the routine of the stalled download no longer finds its own
        // data in the slot and ends, while the copy starts afresh from the head of the first
        // queue.
        m_listBundlesToDownloadFirst.push_front(makeShared<DownloadData>(*stalled));
        stalled = nullptr;
    }
    // Just the time of the next try is reset. The pause keeps its length, so another failure goes
    // on doubling from there.
    for (auto* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate})
        for (const auto& data : *queue) data->next_try = 0;
    restartQueue();
}

// ---- in advance

void AssetManager::PreloadAssetData(int save_flag, const std::optional<Names>& list_to_preload,
                                    const std::function<void(int)>& callback, const AssetProgress& progress) {
    m_listPreloadAssets.clear();
    if (const auto lines = linesOf(PRELOADLIST_FILENAME)) {
        // Counts the lines of the file, including those skipped below. The callback may come a
        // second time, with the size of list_to_preload.
        if (callback) callback(static_cast<int>(lines->size()));
        for (const std::string& line : *lines) {
            const auto fields = piecesOf(line, ',');  // the bundle, and whether its script data is applied
            // A line needs exactly two fields, and a version below 0 rules the bundle out; other
            // lines are passed over without an error.
            if (fields.size() != 2 || GetAssetVersion(fields[0]) < 0) continue;
            const bool parse = truthIn(fields[1]);
            // Remembered for GetBundleListsToPass, which adds these names to its result.
            m_listPreloadAssets.push_back(fields[0]);
            ProcessDownLoad(fields[0], {}, save_flag,
                            {.parse_attached_script = parse, .load_first = true, .callback_progress = progress});
        }
    }
    if (!list_to_preload) return;
    if (callback) callback(static_cast<int>(list_to_preload->size()));
    CachingAssetData(*list_to_preload, progress);
}

void AssetManager::CachingAssetData(const Names& list_to_cache, const AssetProgress& progress) {
    for (const std::string& key : distinctBundles(list_to_cache))
        ProcessDownLoad(key, {}, SaveFlag::Caching, {.callback_progress = progress});
}

void AssetManager::CachingloadAssetData(bool is_first) {
    // The names are gathered first, so that the catalogue isn't being walked while the requests
    // run.
    Names keys;
    if (const auto catalogue = GetActivatedAssetData())
        for (const auto& [key, entry] : *catalogue)
            if (entry.flag == 1 && !IsPreCached(key) && !IsLoadFromAttached(key)) keys.push_back(key);
    for (const std::string& key : keys) ProcessDownLoad(key, {}, SaveFlag::Caching, {.load_first = is_first});
}

void AssetManager::DownLoadBackgroundAssetData(const Names& listBundleID) {
    for (const std::string& name : listBundleID)
        if (!IsPreCached(name)) ProcessDownLoad(lowerCase(name), {}, SaveFlag::Global, {.parse_attached_script = true});
}

bool AssetManager::PreCachedAssets(int unlock_stage_id) {
    Names keys;
    if (const auto catalogue = GetActivatedAssetData())
        for (const auto& [key, entry] : *catalogue)
            if (!IsPreCached(key) && !loadedBundle(key) && !queuedDownload(key)) keys.push_back(key);
    for (const std::string& key : keys) ProcessDownLoad(key, {}, SaveFlag::Caching);
    return true;
}

void AssetManager::SetPauseCaching(bool set_pause) {
    m_bPauseLateQueue = set_pause;
    // The last pass may have ended with just late downloads left, so they need a new one. Setting
    // the pause doesn't stop a late download that already runs.
    if (!set_pause && !m_listBundlesToDownloadLate.empty()) restartQueue();
}

bool AssetManager::IsPreCached(const std::string& bundle_name) const {
    const std::string key = GetBundleFileName(bundle_name);
    // The hash is part of the question, so cached content with another hash doesn't count.
    return engine::archive_cache::isCached(GetBundlePath(key), engine::Hash128::parse(GetAssetHash(key)));
}

bool AssetManager::IsCached(const Names& data) const {
    // An empty list is not cached; all_of alone would call it so.
    return !data.empty() && std::ranges::all_of(data, [&](const std::string& name) { return IsPreCached(name); });
}

bool AssetManager::IsLoadFromLocal(const std::string& asset_name) const {
    return !asset_name.empty() && (IsPreCached(asset_name) || IsLoadFromAttached(GetBundleFileName(asset_name)));
}

// ---- watching

bool AssetManager::AttachProgressState(bool isPreCached, const std::string& bundle_name,
                                       const AssetProgress& progress) {
    // False means that there is no progress to watch: the bundle is cached already and the caller
    // asked for that check, or no download of it is pending.
    if (isPreCached && IsPreCached(bundle_name)) return false;
    const auto data = pendingDownload(GetBundleFileName(bundle_name));
    if (!data) return false;
    if (isRunning(data))
        data->addProgress(progress);
    else
        data->UpdateData(SaveFlag::None, progress);
    return true;
}

// Takes away the callback alone; the download keeps its place and runs on.
void AssetManager::DetachProgressState(const std::string& bundle_name, const AssetProgress& progress) {
    if (const auto data = pendingDownload(GetBundleFileName(bundle_name))) data->removeProgress(progress);
}

}  // namespace tarnhold
