/*
 * Maintenance notices reach the client in two forms, a status file and a message of the game
 * server, and both end up in the same two fields: an end time in universal time and texts by
 * language. The end time goes through parseDate, which throws FormatError on text it can't read,
 * so a caller must be ready for that. The player's notice is then picked from the stored texts by
 * the current language.
 */
#include "net/config/ServerStatus.h"

#include <algorithm>
#include <regex>

#include "core/codec/JsonObject.h"
#include "core/codec/MsgPackMessage.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

// ISO 8601, or with a blank for its "T". Time, seconds and their fraction may be missing; without an offset it is
// universal time.
DateTime parseDate(const std::string& text) {
    static const std::regex form(
        R"((\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d)(?::(\d\d)(\.\d{1,9})?)? ?(?:Z|([+-])(\d\d)(?::?(\d\d))?)?)?)");
    // The length is tested before the expression runs, so an overlong text is refused without
    // matching.
    constexpr std::size_t longest = 40;
    std::smatch found;
    if (text.size() > longest || !std::regex_match(text, found, form)) throw FormatError("no date: " + text);
    const auto piece = [&](int number, const char* otherwise) {
        return found[number].matched ? found.str(number) : otherwise;
    };
    const auto date =
        DateTime::parse(found.str(1) + " " + piece(2, "00:00") + ":" + piece(3, "00"), "yyyy-MM-dd HH:mm:ss");
    if (!date) throw FormatError("no date: " + text);
    // The fraction is filled up or cut to seven digits: ".5" becomes 5000000 and ".123456789"
    // becomes 1234567. A missing one is read as "." and gives 0.
    const TimeSpan fraction{std::stoi((piece(4, ".") + "0000000").substr(1, 7))};
    const TimeSpan offset = TimeSpan::fromSeconds(std::stoi(piece(6, "0")) * 3600 + std::stoi(piece(7, "0")) * 60);
    // The offset is taken away to reach universal time: 09:00+09:00 becomes 00:00, and 09:00-02:00
    // becomes 11:00.
    return *date + fraction - (found.str(5) == "-" ? -offset : offset);
}

}  // namespace

Shared<ServerStatus> ServerStatus::parse(std::string_view text) {
    const JsonObject json(text);
    auto result = makeShared<ServerStatus>();
    result->server_id = json.getString("server_id");
    result->url = json.getString("url");
    result->status = json.getInteger("status");
    // An open server needs no end time or notices, so they aren't read and may be missing.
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
    // A missing time is read as an empty text, on which parseDate throws before either field has
    // changed.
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
