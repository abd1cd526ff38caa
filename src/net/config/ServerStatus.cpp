#include "net/config/ServerStatus.h"

#include <algorithm>
#include <array>

#include "core/codec/JsonObject.h"
#include "core/codec/MsgPackMessage.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

// As files and answers write it: "2026-12-24 18:00:00", or ISO 8601 in universal time.
DateTime parseDate(const std::string& text) {
    constexpr std::array patterns{"yyyy-MM-dd HH:mm:ss",     "yyyy-MM-ddTHH:mm:ss",      "yyyy-MM-ddTHH:mm:ssZ",
                                  "yyyy-MM-ddTHH:mm:ss.fff", "yyyy-MM-ddTHH:mm:ss.fffZ", "yyyy-MM-dd"};
    for (const char* pattern : patterns)
        if (const auto date = DateTime::parse(text, pattern)) return *date;
    throw FormatError("no date: " + text);
}

}  // namespace

Shared<ServerStatus> ServerStatus::parse(std::string_view text) {
    const JsonObject json(text);
    auto result = makeShared<ServerStatus>();
    result->server_id = json.getString("server_id");
    result->url = json.getString("url");
    result->status = json.getInteger("status");
    if (result->status == open) return result;
    result->maintenance_end_time = parseDate(json.getString("maintenance_end_time"));
    result->maintenance_message_content_map =
        parseMaintenanceMessageContents(json.getString("maintenance_message_contents"));
    return result;
}

ServerStatus::Notices ServerStatus::parseMaintenanceMessageContents(std::string_view json_data) {
    Notices notices;
    const JsonObject json(json_data);
    for (const auto& [language, member] : *json.getMap()) {
        const JsonObject texts = json.getJsonObject(language);
        Notice& notice = notices[language];
        for (const auto& [name, text] : *texts.getMap()) notice.set(name, texts.getString(name));
    }
    return notices;
}

void ServerStatus::setMaintenanceFromMsg(const MsgPackMessage& msg) {
    const auto text = [&](const char* name) { return msg.get(name).get<std::string>(""); };
    maintenance_end_time = parseDate(text("maintenance_end_time"));
    if (msg.contains("maintenance_message_contents")) {
        maintenance_message_content_map = parseMaintenanceMessageContents(text("maintenance_message_contents"));
    } else {
        maintenance_message_content_map = {
            {"ko", {{"url", text("maintenance_url")}, {"msg", text("maintenance_message_ko")}}},
            {"en", {{"url", text("maintenance_url")}, {"msg", text("maintenance_message_en")}}}};
    }
}

ServerStatus::Notice ServerStatus::current_maintenance_message_content() const {
    const auto& all = maintenance_message_content_map;
    const Notice* own = all.find(std::string(StringManager::cur_language_postfix()));
    return own ? *own : all.get("en");
}

}  // namespace tarnhold
