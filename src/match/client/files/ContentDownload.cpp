/*
 * Tries two bases in turn and stores the first body that is accepted. The callback runs once, with
 * the outcome of the write or with false after both.
 */
#include "match/client/files/ContentDownload.h"

#include "core/base/Log.h"
#include "engine/network/HttpRequest.h"
#include "engine/storage/Files.h"
#include "net/config/CDNConfig.h"

namespace tarnhold {

engine::Routine downloadContent(std::string remote_path, std::string local_path,
                                std::function<bool(std::string_view bytes)> accepts,
                                std::function<void(bool)> callback) {
    for (const bool primary : {true, false}) {
        const engine::HttpRequest request(engine::HttpCall::get(CDNConfig::makeURL(primary, remote_path),
                                                                {{"Content-Type", "application/octet-stream"}}));
        co_await request;
        // A null accepts takes whatever body arrives without an error.
        if (!request.error().empty() || !request.body() || (accepts && !accepts(*request.body()))) continue;
        // A failed write ends the attempt with false; the second base isn't asked.
        callback(guarded(local_path, [&] { engine::files::replace(local_path, *request.body()); }));
        co_return;
    }
    callback(false);
}

}  // namespace tarnhold
