/*
 * Builds a job, fills it and queues it; on a worker it then runs a resumable download. Progress
 * and outcome are atomics, so the caller can poll them meanwhile.
 */
#include "assets/jobs/Downloader.h"

#include "core/base/Log.h"

namespace tarnhold::RTS {

Shared<Downloader> Downloader::GetDownLoader(const std::string& url, const std::string& file_path,
                                             const engine::HttpFields& dic_header) {
    if (url.empty() || file_path.empty()) return {};
    const auto job = makeShared<Downloader>();
    job->Init(url, file_path, dic_header);
    // Queued only after Init, since a worker may read the plain strings from here on.
    AsyncJobManager::DoAsyncJob(job);
    return job;
}

void Downloader::Init(const std::string& url, const std::string& file_path, const engine::HttpFields& dic_header) {
    _url = url;
    _file_path = file_path;
    _dic_header = dic_header;
    _progress = 0;
    _is_completed = _is_success = false;
}

void Downloader::DoAsync() {
    // Statuses from 400 up are refusals: a 404 makes run throw before any of its body is written.
    const ResumableDownload download{_url, _file_path, _dic_header, [](int status) { return status < 400; }};
    _is_success = guarded("update download", [&] { download.run(_progress); });
}

}  // namespace tarnhold::RTS
