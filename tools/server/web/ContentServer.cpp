/*
 * Answers requests for files, whole or in part. The path loses its leading slash and goes to find,
 * which prefers the files held in memory over those in the folder; partOf then cuts out the range
 * that was asked for. What find doesn't yield becomes a 404.
 */
#include "server/web/ContentServer.h"

#include <algorithm>

#include "core/text/Format.h"
#include "core/text/Pieces.h"
#include "engine/storage/Files.h"

namespace tarnhold::server {
namespace {

// One range: "bytes=500-", "bytes=500-999", or "bytes=-500" for the end. Any other is answered with the whole.
HttpReply partOf(std::string content, std::string_view range) {
    constexpr std::string_view unit = "bytes=";
    // "500-" gives "500" and an empty piece. A list such as "0-1,5-6" gives three pieces, so the
    // whole file is sent.
    const auto ends = piecesOf(range.starts_with(unit) ? range.substr(unit.size()) : "", '-');
    if (ends.size() != 2) return {200, std::move(content)};
    const auto from = decimalIn<std::size_t>(ends[0]), to = decimalIn<std::size_t>(ends[1]);
    // An empty optional compares as less than a number, so "500-abc" is unreadable, as is
    // "900-100".
    const bool readable = from ? ends[1].empty() || to >= from : ends[0].empty() && to;
    if (!readable) return {200, std::move(content)};

    // Of 1000 bytes, "-300" starts at 700 and "-5000" at 0. "-0" starts at 1000 and gets the 416,
    // as does a readable range of an empty file.
    const std::size_t size = content.size(), first = from ? *from : size - std::min(*to, size);
    if (first >= size) return {.status = 416, .body = {}, .content_range = formatText("bytes */{0}", size)};
    // With a start, the second number is a position and is cut to the file: "500-2000" of 1000
    // bytes ends at 999. Without one it was a length, and the part runs to the end.
    const std::size_t last = from && to ? std::min(*to, size - 1) : size - 1;
    return {.status = 206,
            .body = content.substr(first, last - first + 1),
            .content_range = formatText("bytes {0}-{1}/{2}", first, last, size)};
}

}  // namespace

std::string ContentServer::catalogue() const {
    return find("assets/latest").value_or("");
}

HttpReply ContentServer::answer(const HttpQuestion& question) {
    auto content = find(std::string_view(question.path).substr(question.path.starts_with('/') ? 1 : 0));
    return content ? partOf(std::move(*content), question.range) : HttpReply{404, {}};
}

std::optional<std::string> ContentServer::find(std::string_view path) const {
    if (const auto made = files.find(std::string(path)); made != files.end()) return made->second;
    // Without a folder the joined path would begin at the root of the file system.
    if (_folder.empty() || !std::ranges::all_of(piecesOf(path, '/'), engine::files::isPlainName)) return {};
    return engine::files::read(_folder + "/" + std::string(path));
}

}  // namespace tarnhold::server
