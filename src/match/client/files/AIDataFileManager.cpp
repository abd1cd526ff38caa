/*
 * Compares AI files with the cache by checksum, downloads what is absent or differs, and decodes a
 * text when it is first loaded. Preparing notes the file in one map and loading keeps the decoded
 * text in another, both keyed by file name. Loading doesn't fetch, so a file that the cache lacks
 * has to be prepared first.
 */
#include "match/client/files/AIDataFileManager.h"

#include "core/base/Log.h"
#include "core/base/Singleton.h"
#include "engine/storage/Files.h"
#include "match/ai/graph/AIDataFile.h"
#include "match/client/files/ContentDownload.h"
#include "net/config/NetSettings.h"

namespace tarnhold {
namespace {

std::string cachePathOf(const BattleAIDataFile& file) {
    return file.getLocalCachePath(engine::folders().cache);
}

}  // namespace

// Both maps are emptied, but the files on the device stay, so the next preparation can still find
// them without a download.
void AIDataFileManager::initSingleton() {
    *instance() = {};
}

Ptr<AIDataFileManager> AIDataFileManager::instance() {
    return Singleton<AIDataFileManager>::Instance();
}

engine::Routine AIDataFileManager::prepareAIFiles(Shared<BattleAIConfig> ai_config, Callback callback) {
    Files files;
    checkPrepared(*ai_config, files);
    for (const auto& file : files) {
        bool prepared = false;
        co_await prepareFile(file, [&](bool success) { prepared = success; });
        if (!prepared) co_return callback(false);
    }
    callback(true);
}

engine::Routine AIDataFileManager::prepareFile(Shared<BattleAIDataFile> file, Callback callback) {
    bool is_cached = checkLocal(*file);
    if (!is_cached)
        co_await downloadContent(
            file->getRemotePath(), cachePathOf(*file),
            [&](std::string_view body) { return AIDataFile::checksum(body) == file->crc; },
            [&](bool fetched) { is_cached = fetched; });
    // A name is noted after its bytes have matched the checksum. A failed file stays out of the
    // map, so the next prepareAIFiles tries it again.
    if (is_cached)
        _prepared_file_dic[file->file_name] = cachePathOf(*file);
    else
        logWarning("AI file " + file->file_name + " can't be fetched");
    callback(is_cached);
}

void AIDataFileManager::checkPrepared(const BattleAIConfig& ai_config, Files& list) const {
    for (const Files* files : {&ai_config.logic_list, &ai_config.param_list})
        for (const auto& file : *files)
            if (file && !_prepared_file_dic.contains(file->file_name)) list.push_back(file);
}

bool AIDataFileManager::checkLocal(const BattleAIDataFile& file) {
    const auto bytes = engine::files::read(cachePathOf(file));
    if (!bytes) return false;
    if (AIDataFile::checksum(*bytes) == file.crc) return true;
    // The stale copy has to go: if the download then fails, loadFromCache would otherwise read it,
    // since it doesn't compare checksums.
    engine::files::remove(cachePathOf(file));
    return false;
}

// The reference outlasts later loads, because an unordered_map doesn't move its elements when it
// grows, but it ends with initSingleton. An error in reading or decoding leaves no entry, so a
// later call starts afresh.
const std::string& AIDataFileManager::loadFromCache(const BattleAIDataFile& file) {
    if (const auto known = _decoded_cache_dic.find(file.file_name); known != _decoded_cache_dic.end())
        return known->second;
    const auto bytes = engine::files::read(cachePathOf(file));
    if (!bytes) throw Error("the file is not in the cache");
    return _decoded_cache_dic.emplace(file.file_name, decode(*bytes)).first->second;
}

std::string AIDataFileManager::decode(std::string_view bytes) {
    return AIDataFile::decode(bytes, netSettings().ai_data_key);
}

}  // namespace tarnhold
