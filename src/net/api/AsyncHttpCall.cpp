/*
 * Posts one packed message and hands the unpacked answer to a callback. Call runs it as a routine
 * on the engine's root; Create leaves it to a job manager, which uses DoAsync and OnComplete. On
 * both ways errors become a failed msg_ack, so the callback gets failures in the same form as
 * answers.
 */
#include "net/api/AsyncHttpCall.h"

#include "core/base/Log.h"
#include "core/codec/MsgPackUtil.h"
#include "core/constants/NetConst.h"
#include "core/text/Text.h"
#include "engine/loop/Clocks.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/Node.h"
#include "net/config/CustomEventReporter.h"

namespace tarnhold {

using namespace NetConst::ErrorCode;

ObjectCache<AsyncHttpCall>& AsyncHttpCall::object_cache() {
    // Allocated and never deleted, so calls that end during shutdown still find the cache.
    static auto& cache = *new ObjectCache<AsyncHttpCall>({}, &AsyncHttpCall::Reset);
    return cache;
}

// Drops the messages and the callback with all that it captured, so a cached call keeps nothing
// alive.
void AsyncHttpCall::Reset() {
    url.clear();
    msg_req = msg_ack = {};
    callback = nullptr;
}

Shared<AsyncHttpCall> AsyncHttpCall::Create(std::string url, Shared<MsgPackMessage> request, Callback callback) {
    Shared<AsyncHttpCall> call(std::shared_ptr<AsyncHttpCall>(object_cache().Pop()));
    call->url = std::move(url);
    call->msg_req = std::move(request);
    call->callback = std::move(callback);
    // Taken at creation, so the reported time includes any wait for a worker.
    call->start_time = engine::realNow();
    return call;
}

void AsyncHttpCall::Call(std::string url, Shared<MsgPackMessage> request, Callback callback) {
    start(engine::root(), CoAsyncJob(Create(std::move(url), std::move(request), std::move(callback))));
}

// Holds the call by value, which keeps it alive across the co_await.
engine::Routine AsyncHttpCall::CoAsyncJob(Shared<AsyncHttpCall> call) {
    std::string body;
    try {
        body = call->WriteRequest();
    } catch (const std::exception& error) {
        call->fail(HTTP_CALL_FAIL_EXCEPTION_ETC, messageOf(error));
    }
    // An answer at this point can only be the failure to pack, and then nothing is sent.
    if (!call->msg_ack) {
        engine::HttpCall question = engine::HttpCall::post(call->url, std::move(body));
        question.whole_limit = 60;  // some wait for it with the screen locked
        const engine::HttpRequest request(std::move(question));
        co_await request;
        if (request.httpError())
            call->fail(HTTP_CALL_FAIL_EXCEPTION_WEB, request.error());
        else if (request.networkError())
            call->fail(HTTP_CALL_FAIL_EXCEPTION_ETC, request.error());
        else if (request.body())
            call->ReadAnswer(*request.body());
    }
    call->OnComplete();
}

void AsyncHttpCall::DoAsync() {
    try {
        engine::HttpCall call = engine::HttpCall::post(url, WriteRequest());
        call.time_limit = 10;
        const engine::HttpAnswer answer = engine::httpFetch(call);
        // Other statuses fail with the server's text as the message, cleaned because it may not be
        // valid UTF-8.
        if (answer.status == 200)
            ReadAnswer(answer.body);
        else
            fail(HTTP_CALL_FAIL_STATUS, cleanUtf8(answer.body));
    } catch (const engine::WebError& error) {
        fail(HTTP_CALL_FAIL_EXCEPTION_WEB, messageOf(error));
    } catch (const std::exception& error) {
        fail(HTTP_CALL_FAIL_EXCEPTION_ETC, messageOf(error));
    }
}

std::string AsyncHttpCall::WriteRequest() const {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, *msg_req);
    return bytes;
}

void AsyncHttpCall::ReadAnswer(std::string_view body) {
    try {
        MsgPackReader reader(body);
        msg_ack = MsgPackUtil::UnpackObject<MsgPackMessage>(reader);
    } catch (const std::exception& error) {
        fail(HTTP_CALL_FAIL_EXCEPTION_ETC, messageOf(error));
    }
}

void AsyncHttpCall::fail(int error_code, std::string error_message) {
    msg_ack = MsgPackMessage::createFail(error_code, std::move(error_message));
}

void AsyncHttpCall::OnComplete() {
    // Catches an answer without a body, where neither an error nor a message was set.
    if (!msg_ack) fail(HTTP_CALL_FAIL_EXCEPTION_ETC, "msg_ack is null");
    if (msg_ack->failed()) {
        const auto elapsed = static_cast<float>(engine::realNow() - start_time);
        // Guarded, so trouble in the report cannot keep the callback from running.
        guarded("analytics", [&] { CustomEventReporter::sendReport_HttpCall(url, *msg_req, *msg_ack, elapsed); });
    }
    if (callback) callback(msg_ack);
}

}  // namespace tarnhold
