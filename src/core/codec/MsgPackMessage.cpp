/*
 * Builds messages as a map from key to Value and reads typed answers back out of it. Requests and
 * failures are made by put, and the getters give a fallback where a key is missing. Success isn't
 * stored on its own: it follows from the result code.
 */
#include "core/codec/MsgPackMessage.h"

#include "core/constants/NetConst.h"
#include "core/text/Format.h"
#include "core/util/Util.h"

namespace tarnhold {
namespace {

std::string textOf(const Value& value) {
    std::string text;
    // The chain below stops at the first type that fits, and by then text is filled.
    auto is = [&]<class T>(const T* held) {
        if (held) text = numberText(*held);
        return held != nullptr;
    };
    if (const auto* held = value.getIf<std::string>()) return "\"" + *held + "\"";
    if (is(value.getIf<bool>()) || is(value.getIf<std::int8_t>()) || is(value.getIf<std::uint8_t>()) ||
        is(value.getIf<std::int32_t>()) || is(value.getIf<std::uint32_t>()) || is(value.getIf<std::int64_t>()) ||
        is(value.getIf<float>()) || is(value.getIf<double>()))
        return text;
    return std::string(value.typeName());
}

}  // namespace

Shared<MsgPackMessage> MsgPackMessage::createReq(int message_id) {
    auto message = makeShared<MsgPackMessage>();
    message->put(NetConst::Message_ID, message_id);
    return message;
}

Shared<MsgPackMessage> MsgPackMessage::createFail(int error_code, std::string error_message) {
    auto message = makeShared<MsgPackMessage>();
    message->put(NetConst::Message_Result, error_code);
    message->put(NetConst::Message_ErrorMessage, std::move(error_message));
    return message;
}

void MsgPackMessage::put(std::int32_t key, Value value) {
    // Removed first, so that add never meets a key that is already there.
    param_map.remove(key);
    param_map.add(key, std::move(value));
}

Value MsgPackMessage::getWithDefault(std::int32_t key, Value otherwise) const {
    Value value = get(key);
    return value ? value : otherwise;
}

std::int64_t MsgPackMessage::getLong(std::int32_t key) const {
    const Value* value = param_map.find(key);
    if (!value) return 0;
    // UnpackByFormat gives narrow whole numbers as 32 bits, so a 64-bit 5 may come back as an
    // int32. Both widths have to be accepted here.
    if (const auto* number = value->getIf<std::int32_t>()) return *number;
    return value->get<std::int64_t>(0);
}

DateTime MsgPackMessage::getDateTime(std::string_view key) const {
    return Util::DateTimeFromUnixTimestamp(getLong(key));
}

bool MsgPackMessage::succeeded() const {
    return error_code() == NetConst::Result_OK;
}

int MsgPackMessage::error_code() const {
    // Without a code the fallback is Result_Fail, so succeeded can't be true by omission.
    return get(NetConst::Message_Result).get<std::int32_t>(NetConst::Result_Fail);
}

std::string MsgPackMessage::error_message() const {
    return get(NetConst::Message_ErrorMessage).get<std::string>("");
}

std::string MsgPackMessage::ToString() const {
    std::string text = "{\n";
    const char* separator = "";
    // The separator is empty only before the first entry, so no comma trails the last one. An
    // empty map gives just the two braces, each on its own line.
    for (const auto& [key, value] : param_map) {
        text += separator + std::to_string(key) + " : " + textOf(value);
        separator = ",\n";
    }
    return text + (param_map.empty() ? "" : "\n") + "}\n";
}

}  // namespace tarnhold
