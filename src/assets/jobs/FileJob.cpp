/*
 * Continues a partial file from its present length and gathers the incoming bytes in a buffer
 * before appending them. The status is judged once, ahead of the first write. When the transfer
 * breaks, the buffered bytes are still saved, so the next run starts from the new length.
 */
#include "assets/jobs/FileJob.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/text/Format.h"
#include "engine/storage/Files.h"

namespace tarnhold::RTS {

void ResumableDownload::run(std::atomic<float>& progress) const {
    constexpr int partial_content = 206, beyond_the_end = 416;
    const std::int64_t start = std::max<std::int64_t>(engine::files::length(file_path), 0);
    engine::HttpCall call = engine::HttpCall::get(url, headers);
    call.headers.emplace_back("Range", formatText("bytes={0}-", start));
    call.use_proxy = false;

    bool begun = false;
    const auto begin = [&](int status) {
        if (!is_content(status)) {
            if (status == beyond_the_end) engine::files::remove(file_path);
            throw engine::WebError(formatText("response status code : {0}", status));
        }
        // With 500 bytes on disk, a 206 is appended after them; a 200 sends everything again, so
        // the old bytes must go first.
        if (start == 0 || status != partial_content) engine::files::write(file_path, {});  // it comes whole
        begun = true;
    };
    std::string buffer;
    const auto flush = [&] { engine::files::append(file_path, std::exchange(buffer, {})); };
    std::int64_t received = 0;
    try {
        const engine::HttpAnswer answer = engine::httpFetch(call, [&](const auto& head, std::string_view bytes) {
            if (!begun) begin(head.status);
            if (!AsyncJobManager::instance()) throw engine::WebError("the process is ending");
            if (buffer.size() + bytes.size() > READ_BUFFER_SIZE) flush();
            buffer += bytes;
            received += static_cast<std::int64_t>(bytes.size());
            if (head.length > 0) progress = static_cast<float>(received) / static_cast<float>(head.length);
        });
        // Without a body the lambda has not judged the status, so it happens here; else an empty
        // 404 would pass for a success.
        if (!begun) begin(answer.status);
    } catch (const engine::WebError&) {
        if (begun) flush();
        throw;
    }
    flush();
    progress = 1;
}

}  // namespace tarnhold::RTS
