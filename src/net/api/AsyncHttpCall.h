#pragma once

#include <functional>
#include <string>

#include "core/base/ObjectCache.h"
#include "core/codec/MsgPackMessage.h"
#include "core/services/AsyncJobManager.h"
#include "engine/loop/Routine.h"

namespace tarnhold {

// Posts one message to the game server. The callback hears once of its answer, or of a failure with one of the
// codes HTTP_CALL_FAIL_*.
class AsyncHttpCall : public AsyncJob {
public:
    using Callback = std::function<void(const Shared<MsgPackMessage>& answer)>;

    static void Call(std::string url, Shared<MsgPackMessage> request, Callback callback);
    // For AsyncJobManager, whose worker waits for the answer for 10 s.
    static Shared<AsyncHttpCall> Create(std::string url, Shared<MsgPackMessage> request, Callback callback);

    void DoAsync() override;
    void OnComplete() override;
    bool IsDone() const override { return false; }
    bool IsSuccess() const override { return true; }

private:
    friend class ObjectCache<AsyncHttpCall>;

    void Reset();
    std::string WriteRequest() const;
    void ReadAnswer(std::string_view body);
    void fail(int error_code, std::string error_message);
    static engine::Routine CoAsyncJob(Shared<AsyncHttpCall> call);

    // Used again and again.
    static ObjectCache<AsyncHttpCall>& object_cache();

    std::string url;
    Shared<MsgPackMessage> msg_req;
    Shared<MsgPackMessage> msg_ack;
    Callback callback;
    double start_time = 0;
};

}  // namespace tarnhold
