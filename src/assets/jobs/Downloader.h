#pragma once

#include "assets/jobs/FileJob.h"

namespace tarnhold {
namespace RTS {

// Fetches the app's update package. After handing the file on to the installer, remove it before the next download,
// which would go on at its end.
class Downloader : public FileJob {
public:
    // Queued; none without an address or a path.
    static Shared<Downloader> GetDownLoader(const std::string& url, const std::string& file_path,
                                            const engine::HttpFields& dic_header = {});
    void Init(const std::string& url, const std::string& file_path, const engine::HttpFields& dic_header);

    float progress() const { return _progress; }
    void DoAsync() override;

private:
    std::string _url, _file_path;
    engine::HttpFields _dic_header;
    std::atomic<float> _progress = 0;
};

}  // namespace RTS

using RTS::Downloader;

}  // namespace tarnhold
