/*
 * Jobs that download a bundle, ask for its size, or check a file already on disk. Each static
 * starter creates a job, fills it in, hands it to AsyncJobManager and returns it, so the caller
 * can follow it. The work happens in DoAsync, where the downloader and the size query turn
 * exceptions into a stored message that OnComplete reports.
 */
#include "assets/jobs/AssetBundleJobs.h"

#include "assets/jobs/AssetBundleHash.h"
#include "core/text/Format.h"
#include "engine/storage/Files.h"
#include "net/config/CustomEventReporter.h"

namespace tarnhold::RTS {

void ReportingFileJob::reset(const std::string& asset_bundle_name, const std::string& url) {
    _asset_bundle_name = asset_bundle_name;
    _url = url;
    // A message left from an earlier run would be reported again by OnComplete.
    _report_message.clear();
    _report_params.clear();
    _is_completed = _is_success = false;
}

void ReportingFileJob::OnComplete() {
    FileJob::OnComplete();
    if (!_report_message.empty())
        CustomEventReporter::sendReport_AssetBundleError(_report_message, _asset_bundle_name, _report_params);
}

// AssetBundleDownloader

Shared<AssetBundleDownloader> AssetBundleDownloader::download(const std::string& asset_bundle_name,
                                                              const std::string& url, const std::string& file_path) {
    const auto job = makeShared<AssetBundleDownloader>();
    // The fields must be set before the job is handed over, since DoAsync reads them.
    job->init(asset_bundle_name, url, file_path);
    AsyncJobManager::DoAsyncJob(job);
    return job;
}

void AssetBundleDownloader::init(const std::string& asset_bundle_name, const std::string& url,
                                 const std::string& file_path) {
    reset(asset_bundle_name, url);
    _file_path = file_path;
    _crc = -1;
    _progress = 0;
}

void AssetBundleDownloader::DoAsync() {
    try {
        // 206 is the answer to a request for part of a file, as when a download is resumed; 200
        // brings the whole.
        ResumableDownload{_url, _file_path, {}, [](int status) { return status == 200 || status == 206; }}.run(
            _progress);
        // Recorded but not compared here: success means that the transfer threw nothing, not that
        // the content matches.
        _crc = AssetBundleUtil::calcChecksum(_file_path);
        _is_success = true;
    } catch (const std::exception& error) {
        _report_message = "Exception in download asset bundle";
        // Names and values alternate.
        _report_params = {"ErrorMessage", error.what(), "Url", _url, "TargetPath", _file_path};
    }
}

// AssetBundleGetFileSize

Shared<AssetBundleGetFileSize> AssetBundleGetFileSize::getFileSize(const std::string& asset_bundle,
                                                                   const std::string& url) {
    const auto job = makeShared<AssetBundleGetFileSize>();
    job->init(asset_bundle, url);
    AsyncJobManager::DoAsyncJob(job);
    return job;
}

void AssetBundleGetFileSize::init(const std::string& asset_bundle, const std::string& url) {
    reset(asset_bundle, url);
    _content_length = 0;
}

void AssetBundleGetFileSize::DoAsync() {
    try {
        const engine::HttpAnswer answer = engine::httpFetch(engine::HttpCall::head(_url));
        // Thrown so that a refusal takes the same path as a failed connection: no success, and a
        // report.
        if (answer.status >= 400) throw engine::WebError(formatText("response status code : {0}", answer.status));
        _content_length = answer.length;
        _is_success = true;
    } catch (const std::exception& error) {
        _report_message = "Exception in get file size";
        _report_params = {"ErrorMessage", error.what(), "Url", _url};
    }
}

// AssetBundleFileChecker

Shared<AssetBundleFileChecker> AssetBundleFileChecker::check(const std::string& file_path, std::int32_t crc,
                                                             std::int32_t length, int pref_id) {
    const auto job = makeShared<AssetBundleFileChecker>();
    job->init(file_path, crc, length, pref_id);
    // A missing file needs no work: the job returns already completed and unsuccessful, without
    // going to the manager.
    if (!job->preCheck()) AsyncJobManager::DoAsyncJob(job);
    return job;
}

void AssetBundleFileChecker::init(const std::string& file_path, std::int32_t crc, std::int32_t length, int pref_id) {
    _file_path = file_path;
    _crc = crc;
    _length = length;
    _pref_id = pref_id;
}

bool AssetBundleFileChecker::preCheck() {
    _is_success = false;
    // The assignment is meant: the result both marks the job completed and tells check() to skip
    // the manager.
    return _is_completed = !engine::files::exists(_file_path);
}

void AssetBundleFileChecker::DoAsync() {
    const std::int32_t length = AssetBundleUtil::getFileLength(_file_path);
    // Length is compared first, which spares reading the whole file when it already differs.
    _is_success = length == _length && AssetBundleUtil::calcChecksum(_file_path) == _crc;
    // A shorter file stays, as it may be a download that can be continued. With 1000 bytes
    // expected, 600 are kept, while 1200, or 1000 with another checksum, are removed.
    if (!_is_success && length >= _length) engine::files::remove(_file_path);
}

}  // namespace tarnhold::RTS
