/*
 * Gets archives by location and keeps downloaded ones on disk. An ArchiveRequest first tries the
 * cached file and starts a download only if that gives nothing; open then unpacks the answer,
 * stores its bytes and hands the content to Archive::open. The stem of the location serves as
 * archive name, cache folder and unpacking key alike. Files are told apart by hash, and their
 * write time records the last use, by which trimCache chooses what goes.
 */
#include "engine/archive/ArchiveCache.h"

#include <openssl/evp.h>

#include <algorithm>
#include <charconv>
#include <filesystem>

#include "core/text/Hex.h"
#include "core/text/Pieces.h"
#include "engine/loop/Clocks.h"
#include "engine/storage/Files.h"
#include "engine/storage/Package.h"

namespace tarnhold::engine {
namespace {

// In bytes: 2 GiB until setGreatestSize changes it.
std::int64_t greatest_cache_size = std::int64_t{2} << 30;

std::string cacheFolder() {
    return folders().cache + "/archives";
}

// Empty for what is never kept.
std::string cacheFile(const std::string& location, const Hash128& hash) {
    // Each name has a folder of its own with one file per hash, which lets dropOtherVersions find
    // the versions of an archive by listing it.
    const std::string name = fileStem(location);
    return hash.isZero() || !files::isPlainName(name) ? "" : cacheFolder() + "/" + name + "/" + hash.text();
}

void trimCache(const std::string& newest) {
    namespace fs = std::filesystem;
    std::vector<std::pair<fs::file_time_type, std::string>> others;
    std::int64_t size = 0;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(cacheFolder())) {
        if (!file.is_regular_file()) continue;
        size += static_cast<std::int64_t>(file.file_size());
        if (file.path() != newest) others.emplace_back(file.last_write_time(), file.path());
    }
    std::ranges::sort(others);
    for (const auto& [marked, path] : others) {
        if (size <= greatest_cache_size) break;
        // The length must be taken before the file is gone.
        size -= files::length(path);
        files::remove(path);
    }
}

std::optional<ArchiveContent> readCached(const std::string& file, const std::string& key) {
    const auto bytes = files::read(file);
    if (!bytes) return {};
    try {
        return unpackArchive(*bytes, key);
    } catch (const FormatError& error) {
        logWarning(file + ": " + error.what());
        // A file that can't be unpacked is removed, and the empty result makes the request
        // download it again.
        guarded("archive cache", [&] { files::remove(file); });
        return {};
    }
}

}  // namespace

Hash128 Hash128::parse(std::string_view text) {
    Hash128 hash;
    // Two digits for each byte; another length gives an empty Hash128, as does a wrong digit
    // below.
    if (text.size() != 2 * hash.bytes.size()) return {};
    for (std::size_t i = 0; i < hash.bytes.size(); ++i) {
        const char* const pair = text.data() + 2 * i;
        // The end is compared because from_chars accepts a shorter number: for "4g" it reads 4 and
        // stops at the g.
        if (std::from_chars(pair, pair + 2, hash.bytes[i], 16).ptr != pair + 2) return {};
    }
    return hash;
}

Hash128 Hash128::of(std::string_view content) {
    std::uint8_t digest[EVP_MAX_MD_SIZE];
    if (EVP_Digest(content.data(), content.size(), digest, nullptr, EVP_sha256(), nullptr) != 1)
        throw Error("no digest can be made");
    Hash128 hash;
    // Keeps only the leading bytes of the SHA-256 digest, as many as the hash holds.
    std::copy_n(digest, hash.bytes.size(), hash.bytes.begin());
    return hash;
}

std::string Hash128::text() const {
    return hexOf({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

namespace archive_cache {

bool ready() {
    return !folders().cache.empty();
}

void clear() {
    // Takes the error, so that a failure doesn't throw.
    std::error_code none;
    if (ready()) std::filesystem::remove_all(cacheFolder(), none);
}

void setGreatestSize(std::int64_t bytes) {
    // Removes nothing by itself; the limit counts at the next trim, after a download is stored.
    greatest_cache_size = bytes;
}

bool isCached(const std::string& location, const Hash128& hash) {
    return files::exists(cacheFile(location, hash));
}

void markUsed(const std::string& location, const Hash128& hash) {
    // A new write time moves the file to the end of trimCache's order. For a file that isn't there
    // the error is dropped.
    std::error_code not_cached;
    std::filesystem::last_write_time(cacheFile(location, hash), std::filesystem::file_time_type::clock::now(),
                                     not_cached);
}

// Also what a write that was killed has left.
void dropOtherVersions(const std::string& name, const Hash128& kept) {
    if (!files::isPlainName(name)) return;
    const std::string folder = cacheFolder() + "/" + name;
    for (const std::string& file : files::list(folder))
        if (file != kept.text()) guarded("archive cache", [&] { files::remove(folder + "/" + file); });
}

}  // namespace archive_cache

ArchiveRequest::ArchiveRequest(std::string location, const Hash128& hash)
    : _location(std::move(location)), _frame(frameCount()) {
    if (localPath(_location).empty()) _cache_file = cacheFile(_location, hash);  // the device has the others already
    _cached = readCached(_cache_file, fileStem(_location));
    // Without a request, done() goes by the frame number: a cached archive is ready from the next
    // frame on, so callers wait in both cases.
    if (_cached) return;
    HttpCall call = HttpCall::get(_location);
    // 128 MiB.
    call.largest_answer = 128 << 20;
    _request = HttpRequest(std::move(call));
}

bool ArchiveRequest::done() const {
    return _request ? _request.done() : frameCount() != _frame;
}

// To be called once done() holds; before that a download has no body and this ends in an error.
// Failures don't leave as exceptions but as an empty Ref with the reason in _error.
Ref<Archive> ArchiveRequest::open() {
    try {
        if (!_cached) {
            if (!_request.error().empty()) throw WebError(_request.error());
            if (!_request.body()) throw FormatError("the answer is empty");
            _cached = unpackArchive(*_request.body(), fileStem(_location));
            // Stored only after unpacking has succeeded, so a broken answer doesn't get into the
            // cache. A failed write is guarded and doesn't keep the archive from opening.
            if (!_cache_file.empty())
                guarded("archive cache", [&] {
                    files::replace(_cache_file, *_request.body());
                    trimCache(_cache_file);
                });
        }
        // The content is moved out even if the name is taken, so one request can open its archive
        // only once.
        if (const Ref<Archive> archive = Archive::open(fileStem(_location), std::move(*_cached))) return archive;
        _error = "this archive is open already";
    } catch (const Error& error) {
        _error = error.what();
    }
    return {};
}

}  // namespace tarnhold::engine
