#include "net/config/ResourceRequest.h"

#include "core/base/Log.h"
#include "core/codec/JsonRecord.h"
#include "engine/network/Http.h"
#include "net/config/CEncryptor.h"

namespace tarnhold {

void ResourceRequest::Initialize(std::string resourceServerURL, EStoreType storeType, std::string buildVersion) {
    if (buildVersion.empty()) {
        if (storeType == EStoreType::AOS)
            buildVersion = Version::CAOS::Version;
        else if (storeType == EStoreType::IOS)
            buildVersion = Version::CIOS::Version;
        else
            throw ArgumentError(std::string("Invalid StoreType - ") + (storeType == EStoreType::None ? "None" : "Max"));
    }
    ResourceServerURL = std::move(resourceServerURL);
    StoreType = storeType;
    BuildVersion = std::move(buildVersion);
}

std::string ResourceRequest::MakeURL(int curResourceVersion, EServerGroupType forcedServerGroupType,
                                     std::string_view region) const {
    const auto whole = [](int number) {
        JsonValue value;
        value.content = std::int64_t{number};
        return value;
    };
    JsonObject question;
    question.put("ForcedServerGroupType", whole(static_cast<int>(forcedServerGroupType)));
    question.put("ResourceVersion", whole(curResourceVersion));
    question.put("StoreType", whole(static_cast<int>(StoreType)));
    question.put("BuildVersionString", BuildVersion);
    question.put("FastRegion", region.empty() ? JsonValue() : JsonValue(region));
    return "MSG=" + CEncryptor::Encrypt(question.encode());
}

void ResourceRequest::LoadConfig(int curResourceVersion, std::string_view region,
                                 const std::function<void(const CResultResourceServer&)>& callback,
                                 EServerGroupType forcedServerGroupType) {
    CResultResourceServer result;
    const bool answered = guarded("resource server", [&] {  //
        result = ask(MakeURL(curResourceVersion, forcedServerGroupType, region));
    });
    if (!answered) result.ErrorCode = EResourceErrorCode::INVALID;
    callback(result);
}

CResultResourceServer ResourceRequest::ask(const std::string& question) const {
    const auto answer =
        engine::httpFetch(engine::HttpCall::post(ResourceServerURL, question, "application/x-www-form-urlencoded"));
    if (answer.status >= 400) throw engine::WebError("HTTP error " + std::to_string(answer.status));
    if (answer.body.empty()) throw FormatError("Resource Response is empty");
    const JsonObject json(CEncryptor::Decrypt(answer.body));
    if (!json) throw FormatError("Resource Response is no JSON object");
    CResultResourceServer result;
    readRecord(json, result);
    return result;
}

}  // namespace tarnhold
