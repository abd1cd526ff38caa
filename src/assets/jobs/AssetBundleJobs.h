#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "assets/jobs/FileJob.h"

// The jobs around the file of a bundle source. The class-wide calls make one and queue it.

namespace tarnhold::RTS {

// One whose failure the analytics hear of.
class ReportingFileJob : public FileJob {
public:
    void OnComplete() override;

protected:
    void reset(const std::string& asset_bundle_name, const std::string& url);

    std::string _asset_bundle_name, _url;
    std::string _report_message;  // empty: nothing to report
    std::vector<std::string> _report_params;
};

class AssetBundleDownloader : public ReportingFileJob {
public:
    static Shared<AssetBundleDownloader> download(const std::string& asset_bundle_name, const std::string& url,
                                                  const std::string& file_path);
    void init(const std::string& asset_bundle_name, const std::string& url, const std::string& file_path);

    float getProgress() const { return _progress; }
    std::int32_t getCRC() const { return _crc; }  // -1 until the file is whole
    void DoAsync() override;

private:
    std::string _file_path;
    std::atomic<std::int32_t> _crc = -1;
    std::atomic<float> _progress = 0;
};

class AssetBundleGetFileSize : public ReportingFileJob {
public:
    static Shared<AssetBundleGetFileSize> getFileSize(const std::string& asset_bundle, const std::string& url);
    void init(const std::string& asset_bundle, const std::string& url);

    std::int64_t getFileSize() const { return _content_length; }
    void DoAsync() override;

private:
    std::atomic<std::int64_t> _content_length = 0;
};

// Deletes a file that is too long or has another checksum. A shorter one stays, to be resumed.
class AssetBundleFileChecker : public FileJob {
public:
    // Done at once when there is no such file.
    static Shared<AssetBundleFileChecker> check(const std::string& file_path, std::int32_t crc, std::int32_t length,
                                                int pref_id);
    void init(const std::string& file_path, std::int32_t crc, std::int32_t length, int pref_id);
    bool preCheck();

    void DoAsync() override;

private:
    std::string _file_path;
    std::int32_t _length = 0, _crc = 0;
    int _pref_id = 0;  // the caller's own
};

}  // namespace tarnhold::RTS
