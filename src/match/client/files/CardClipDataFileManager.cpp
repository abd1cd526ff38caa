/*
 * Looks for clips in the cache by existence alone, downloads those that are absent and keeps a
 * text in memory once it was read. The manager lives from initSingleton to the end of the world;
 * outside that span instance() gives null.
 */
#include "match/client/files/CardClipDataFileManager.h"

#include "engine/loop/Loop.h"
#include "engine/storage/Files.h"
#include "match/client/files/ContentDownload.h"

namespace tarnhold {

namespace {

std::unique_ptr<CardClipDataFileManager> clip_manager;

std::string clipPathOf(const CardPreviewClipFile& file) {
    return file.getLocalCachePath(engine::folders().cache);
}

}  // namespace

void CardClipDataFileManager::initSingleton() {
    clip_manager = std::make_unique<CardClipDataFileManager>();
    engine::atWorldEnd([] { clip_manager = nullptr; });
}

Ptr<CardClipDataFileManager> CardClipDataFileManager::instance() {
    return clip_manager.get();
}

engine::Routine CardClipDataFileManager::prepareCardClipFiles(std::vector<CardPreviewClipFile> list,
                                                              Callback callback) {
    // The flag is also the guard of the loop: if the second of three files fails, the third is
    // passed over and the callback hears false.
    bool prepared = !list.empty();
    for (const CardPreviewClipFile& file : list)
        if (prepared) co_await prepareFile(file, [&](bool ok) { prepared = ok; });
    callback(prepared);
}

engine::Routine CardClipDataFileManager::prepareFile(CardPreviewClipFile file, Callback callback) {
    if (checkLocal(file))
        callback(true);
    else
        co_await downloadContent(file.getRemotePath(), clipPathOf(file), nullptr, callback);
}

bool CardClipDataFileManager::checkLocal(const CardPreviewClipFile& file) const {
    return engine::files::exists(clipPathOf(file));
}

std::string CardClipDataFileManager::loadFromCache(const CardPreviewClipFile& file) {
    // A failed read leaves an empty entry, which counts as not loaded, so a call after a later
    // download reads the file again.
    std::string& text = _decoded_cache_dic[file.file_name];
    if (text.empty()) text = engine::files::read(clipPathOf(file)).value_or("");
    return text;
}

}  // namespace tarnhold
