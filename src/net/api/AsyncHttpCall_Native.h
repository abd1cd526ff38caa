#pragma once

#include <any>
#include <atomic>
#include <functional>
#include <string>
#include <vector>

#include "core/services/AsyncJobManager.h"
#include "engine/loop/Routine.h"

namespace tarnhold {

// Fetches a file or a table: a plain GET, whose answer is bytes. The start-up screen shows its progress.
class AsyncHttpCall_Native : public AsyncJob {
public:
    using Callback = std::function<void(AsyncHttpCall_Native& call)>;

    // params: a name, its value, and so on. The callback runs once, whatever happens.
    static Shared<AsyncHttpCall_Native> Start(std::string url, Callback callback, std::vector<std::string> params = {});

    // One that is not started: for AsyncJobManager, whose worker waits for the answer.
    AsyncHttpCall_Native(std::string url, Callback callback, std::vector<std::string> params = {});
    void DoAsync() override;
    void OnComplete() override;

    bool IsDone() const override { return _is_completed; }
    bool IsSuccess() const override { return _is_success; }
    const std::string& error_message() const { return _error_message; }
    const std::string& ack_data() const { return _ack_data; }
    int read_length() const { return static_cast<int>(_ack_data.size()); }
    const std::string& full_url() const { return _full_url; }
    const std::vector<std::string>& getParams() const { return _params; }

    std::any user_param;  // the caller's own

private:
    std::string MakeGetParam() const;
    static engine::Routine CoAsyncJob(Shared<AsyncHttpCall_Native> call);

    Callback _callback;
    std::vector<std::string> _params;
    std::string _full_url;
    double _start_time;
    std::atomic<bool> _is_completed = false;
    std::atomic<bool> _is_success = false;
    std::string _error_message;
    std::string _ack_data;
};

}  // namespace tarnhold
