#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/archive/Archive.h"
#include "engine/network/HttpRequest.h"

namespace tarnhold::engine {

// Tells the versions of an archive apart. All zero stands for none, and is never kept in the cache.
struct Hash128 {
    // Of 32 hexadecimal digits; zero for any other text.
    static Hash128 parse(std::string_view text);
    static Hash128 of(std::string_view content);
    std::string text() const;
    bool isZero() const { return *this == Hash128(); }
    friend bool operator==(const Hash128&, const Hash128&) = default;

    std::array<std::uint8_t, 16> bytes{};
};

// The downloaded archives of the device: a folder for each, named like the file of its location, and in it a file for
// each version. They are kept packed, as they came. What the disk refuses is logged, and fetched again next time.
namespace archive_cache {

bool ready();
// Over it, those that were marked longest ago go first.
void setGreatestSize(std::int64_t bytes);

bool isCached(const std::string& location, const Hash128& hash);
void markUsed(const std::string& location, const Hash128& hash);
void dropOtherVersions(const std::string& name, const Hash128& kept);
void clear();

}  // namespace archive_cache

// Gets an archive from the cache, else from its location. A damaged copy in the cache is fetched anew.
class ArchiveRequest {
public:
    ArchiveRequest(std::string location, const Hash128& hash);

    bool done() const;  // never in the frame that made it
    float progress() const { return _cached ? 1 : _request.progress(); }
    // Once it is done: opens the archive, and keeps a download in the cache. Returns none after an error, which is also
    // an answer that is no archive, and an archive that is open already.
    Ref<Archive> open();
    const std::string& error() const { return _error; }

private:
    std::string _location;
    std::string _cache_file;  // empty: it isn't kept
    std::optional<ArchiveContent> _cached;
    HttpRequest _request;
    int _frame;
    std::string _error;
};

}  // namespace tarnhold::engine
