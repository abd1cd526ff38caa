/*
 * Asks the resource server which resources and servers to use, in one encrypted exchange.
 * Initialize has to come first, as it stores the address, store type and build version that each
 * question contains. LoadConfig encrypts the question and starts the coroutine ask, which posts
 * it, waits, and lets answerOf decrypt and read the reply. Failures after the start reach the
 * callback as EResourceErrorCode::INVALID and not as an exception.
 */
#include "net/config/ResourceRequest.h"

#include "core/base/Log.h"
#include "core/codec/JsonRecord.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/Node.h"
#include "net/config/CEncryptor.h"

namespace tarnhold {
namespace {

CResultResourceServer answerOf(const engine::HttpRequest& request) {
    // From the outside in: a network error explains an empty body, and only a body that is there
    // can be decrypted and then parsed. Each step throws, which ask turns into the error code.
    if (!request.error().empty()) throw engine::WebError(request.error());
    if (!request.body() || request.body()->empty()) throw FormatError("Resource Response is empty");
    const JsonObject json(CEncryptor::Decrypt(*request.body()));
    if (!json) throw FormatError("Resource Response is no JSON object");
    CResultResourceServer result;
    readRecord(json, result);
    return result;
}

}  // namespace

void ResourceRequest::Initialize(std::string resourceServerURL, EStoreType storeType, std::string buildVersion) {
    // The store type is checked only when it has to supply the version; a caller with its own
    // version can pass any type.
    if (buildVersion.empty()) {
        if (storeType == EStoreType::AOS)
            buildVersion = Version::CAOS::Version;
        else if (storeType == EStoreType::IOS)
            buildVersion = Version::CIOS::Version;
        else
            throw ArgumentError(std::string("Invalid StoreType - ") + (storeType == EStoreType::None ? "None" : "Max"));
    }
    // Stored only after the checks, so a throw leaves the earlier values whole.
    ResourceServerURL = std::move(resourceServerURL);
    StoreType = storeType;
    BuildVersion = std::move(buildVersion);
}

std::string ResourceRequest::MakeURL(int curResourceVersion, EServerGroupType forcedServerGroupType,
                                     std::string_view region) const {
    JsonObject question;
    question.put("ForcedServerGroupType", JsonValue::whole(static_cast<int>(forcedServerGroupType)));
    question.put("ResourceVersion", JsonValue::whole(curResourceVersion));
    question.put("StoreType", JsonValue::whole(static_cast<int>(StoreType)));
    question.put("BuildVersionString", BuildVersion);
    question.put("FastRegion", region.empty() ? JsonValue() : JsonValue(region));
    // The result is the form body of the post, not an address. The Base64 goes in without
    // escaping, so a plus can reach the reader as a blank, which CEncryptor::Decrypt allows for on
    // its side.
    return "MSG=" + CEncryptor::Encrypt(question.encode());
}

void ResourceRequest::LoadConfig(int curResourceVersion, std::string_view region, Callback callback,
                                 EServerGroupType forcedServerGroupType) {
    // The question is finished before the coroutine starts, so region need not outlive this call.
    // An exception from the encryption, such as for a key of the wrong length, therefore reaches
    // the caller and not the callback.
    start(engine::root(),
          ask(ResourceServerURL, MakeURL(curResourceVersion, forcedServerGroupType, region), std::move(callback)));
}

// Takes its parameters by value, as they must live in the coroutine across the wait; it reads no
// member of the object.
engine::Routine ResourceRequest::ask(std::string address, std::string question, Callback callback) {
    const engine::HttpRequest request(
        engine::HttpCall::post(std::move(address), std::move(question), "application/x-www-form-urlencoded"));
    co_await request;
    CResultResourceServer result;
    // result is assigned only when answerOf returns, so after an error it still has its defaults,
    // apart from the code set here.
    if (!guarded("resource server", [&] { result = answerOf(request); }))
        result.ErrorCode = EResourceErrorCode::INVALID;
    callback(result);
}

}  // namespace tarnhold
