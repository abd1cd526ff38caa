#pragma once

#include <atomic>
#include <functional>
#include <string>

#include "core/services/AsyncJobManager.h"
#include "engine/loop/Routine.h"
#include "engine/network/Http.h"

namespace tarnhold::RTS {

// Work on a file, done once on a worker. Its caller asks IsDone from frame to frame, and then IsSuccess.
class FileJob : public AsyncJob {
public:
    void OnComplete() override { _is_completed = true; }
    bool IsDone() const override { return _is_completed; }
    bool IsSuccess() const override { return _is_success; }
    engine::Routine DoRoutine() { co_await engine::NextFrame{}; }

protected:
    std::atomic<bool> _is_completed = false;
    std::atomic<bool> _is_success = false;
};

// A download into a file that goes on where an earlier one broke off.
struct ResumableDownload {
    static constexpr std::size_t READ_BUFFER_SIZE = 102400;

    // Throws unless the whole file is there. What came stays for the next try, but for a server that has nothing
    // beyond it (416): then the file is deleted. The body of a refusal is never written.
    void run(std::atomic<float>& progress) const;

    std::string url;
    std::string file_path;
    engine::HttpFields headers;
    std::function<bool(int status)> is_content;
};

}  // namespace tarnhold::RTS
