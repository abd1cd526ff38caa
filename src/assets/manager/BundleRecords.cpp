/*
 * Keeps the state of a bundle from request to release. A DownloadData counts the requests that
 * share one download. A ProcessData holds the names yet to be loaded and the callbacks waiting for
 * them, and answers these one by one, even when a callback changes the list. An AssetbundleData
 * hands out assets of the loaded archive and remembers the scripted copy of a template:
 * ReadyToParseScript opens that table, CheckParsingScript fills it and GetAsset reads it.
 */
#include "assets/manager/BundleRecords.h"

#include <algorithm>

#include "assets/script/AssetIOUtil.h"

namespace tarnhold {

// DownloadData

Shared<DownloadData> DownloadData::GetEmpty(const std::string& asset_name, const std::string& full_path, int save_flag,
                                            int target_version, const std::string& hash, bool parse_script,
                                            bool load_first, const AssetProgress& progress) {
    const auto data = makeShared<DownloadData>();
    data->bundleName = asset_name;
    data->bundlePath = full_path;
    data->version = target_version;
    data->hash = engine::Hash128::parse(hash);
    data->load_immediately = load_first;
    data->parse_script = parse_script;
    // The first request is counted the same way as later ones, so a new record starts with a count
    // of 1.
    data->UpdateData(save_flag, progress);
    return data;
}

void DownloadData::UpdateData(int save_flag, const AssetProgress& progress) {
    saveFlag |= save_flag;
    ++referenceCount;
    addProgress(progress);
}

void DownloadData::ClearData(const AssetProgress& progress) {
    referenceCount = std::max(referenceCount - 1, 0);  // a debt would swallow the next request
    removeProgress(progress);
}

void DownloadData::addProgress(const AssetProgress& progress) {
    if (progress) callbackProgress.add(progress);
}

void DownloadData::removeProgress(const AssetProgress& progress) {
    if (progress) callbackProgress.remove(progress.owner, progress.id);
}

// ProcessData

Shared<ProcessData> ProcessData::GetEmpty(const std::string& asset_name, const std::string& source_asset_name,
                                          bool use_async_load) {
    const auto data = makeShared<ProcessData>();
    data->useAsyncLoad = use_async_load;
    data->bundleName = asset_name;
    data->sourceBundleName = source_asset_name;
    return data;
}

void ProcessData::AddCallback(const AssetCallback& callback, const std::string& res_name,
                              const std::string& file_name) {
    // The name is listed ahead of the early return below, so an asset asked for without a callback
    // still gets onto the list.
    AddResName(callback, res_name);
    const auto same = [&](const CallbackData& data) { return data.callback == callback && data.res_name == res_name; };
    if (!callback || std::ranges::any_of(_callbacks, same)) return;
    const auto later = [&](const CallbackData& data) { return data.callback.rank() > callback.rank(); };
    // Goes in before the first callback of a higher rank, or at the end: with ranks 0, 0, 2 a new
    // 0 lands third, behind its equals. The number grows with each callback added and tells
    // answer() who was there when it began.
    _callbacks.insert(std::ranges::find_if(_callbacks, later), {callback, res_name, file_name, ++_last_number});
}

void ProcessData::AddResName(const AssetCallback& callback, const std::string& res_name) {
    const ResName wanted{res_name, callback.GetResType()};
    if (wanted.type == engine::AssetKind::scene || std::ranges::find(listResNames, wanted) == listResNames.end())
        listResNames.push_back(wanted);
}

void ProcessData::CancelCallback(const AssetCallback& callback, const std::string& res_name) {
    std::erase_if(_callbacks,
                  [&](const CallbackData& data) { return data.callback == callback && data.res_name == res_name; });
}

void ProcessData::abandon() {
    _callbacks.clear();
    listResNames.clear();
}

void ProcessData::ClearBundle() {
    if (assetBundle) assetBundle->unload(false);
    assetBundle = nullptr;
}

// One at a time: callers that are cancelled meanwhile aren't called, and those that join wait for their own turn.
template <class Fits>
void ProcessData::answer(const Shared<engine::Asset>& asset, Fits fits) {
    // The highest number is taken now: if it is 3, a callback that joins as 4 during the calls
    // isn't due in this round.
    const auto due = [&, last = _last_number](const CallbackData& data) { return data.number <= last && fits(data); };
    // Searches from the front after each call, because the call may have added or removed
    // callbacks, and an old iterator would no longer hold.
    for (auto next = std::ranges::find_if(_callbacks, due); next != _callbacks.end();
         next = std::ranges::find_if(_callbacks, due)) {
        // Taken out of the list before the call, so that an Execute from inside the callback can't
        // answer it again and the data outlives changes to the list.
        const CallbackData data = std::move(*next);
        _callbacks.erase(next);
        guarded(data.file_name, [&] { data.callback(data.file_name, asset); });
    }
}

void ProcessData::Execute(const std::string& res_name, const Shared<engine::Asset>& asset) {
    answer(asset, [&](const CallbackData& data) {
        return data.res_name == res_name || data.callback.GetResType() == engine::AssetKind::scene;
    });
}

void ProcessData::refuseAll() {
    answer(nullptr, [](const CallbackData&) { return true; });
}

// AssetbundleData

Shared<engine::Asset> AssetbundleData::GetAsset(const std::string& res_name, engine::AssetKind kind, int save_flag,
                                                bool want_clone) {
    if (!bundle) return {};
    saveFlag |= save_flag;
    const Shared<engine::Asset> asset = bundle->load(res_name, kind);
    if (!want_clone || !dynamic_cast<const engine::Template*>(asset.get())) return asset;
    // No entry means that CheckParsingScript hasn't seen the template yet, so there is none to
    // give. An empty entry means that it was seen but no script data was applied, so the original
    // serves.
    if (!dicScriptedObject || !dicScriptedObject->contains(res_name)) return {};
    const Shared<engine::Asset> copy = dicScriptedObject->at(res_name);
    return copy ? copy : asset;
}

void AssetbundleData::ReadyToParseScript() {
    if (!dicScriptedObject) dicScriptedObject.emplace();
}

Shared<engine::Asset> AssetbundleData::CheckParsingScript(const std::string& res_name,
                                                          const Shared<engine::Asset>& origin_asset,
                                                          engine::Ref<engine::Node> parent) {
    const auto* origin = dynamic_cast<const engine::Template*>(origin_asset.get());
    if (!dicScriptedObject || !origin) return origin_asset;
    // The entry is made before the work and stays empty if nothing was applied, so a template is
    // examined once until Clear empties the table.
    const auto [entry, is_new] = dicScriptedObject->try_emplace(res_name);
    if (is_new) {
        origin->node->setActive(false);
        const auto copy = makeShared<engine::Template>();
        copy->name = origin->name;
        copy->node = engine::copy(origin->node, parent);
        bool applied = false;
        guarded(res_name, [&] { applied = AssetIOUtil::CheckScriptData(nullptr, copy->node); });
        if (applied)
            entry->second = copy;
        else
            destroy(copy->node);
    }
    return entry->second ? Shared<engine::Asset>(entry->second) : origin_asset;
}

void AssetbundleData::Clear() {
    if (!bundle) return;
    // The table is swapped for an empty one before the copies are destroyed, so a lookup meanwhile
    // can't find a dying one.
    if (dicScriptedObject)
        for (const auto& [name, copy] : std::exchange(*dicScriptedObject, {}))
            if (copy) destroy(copy->node);
    bundle->unload(true);
}

}  // namespace tarnhold
