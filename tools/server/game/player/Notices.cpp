/*
 * Reads the notices from a JSON file and answers the client's queries for them. readNotices packs
 * the texts of every language once, in advance, and gives each notice an id and times. On a query,
 * tellNotices picks by type, and isNews checks those tied to a coin event against its dates.
 */
#include "server/game/player/Notices.h"

#include "core/codec/MsgPackWriter.h"
#include "core/constants/GameConst.h"
#include "core/text/Text.h"
#include "refdata/shop/RefEvent.h"
#include "server/game/GameServer.h"
#include "server/game/shop/Selling.h"

namespace tarnhold::server {
namespace {

Shared<NoticeContent> contentOf(const JsonValue::Map& texts, const std::string& pictures) {
    auto content = makeShared<NoticeContent>();
    for (const auto& [name, text] : texts) {
        const std::string value = std::get<std::string>(text.content);
        // Only "image_url" gets the prefix, so the file can name its pictures relative to
        // `pictures`.
        content->data_map.set(name, name == "image_url" ? pictures + value : value);
    }
    return content;
}

// Of an event it is news whenever that begins again. A greeting is so for two days, all else as long as it lasts.
bool isNews(const Dealing& dealing, Notice& notice) {
    // Without a filter the times from readNotices stand. Otherwise the filter is the id of a coin
    // event, and a notice whose event isn't in the table is left out.
    if (notice.filter.empty()) return true;
    const auto* event = dealing.server.find<RefEventPanelCoin>(static_cast<int>(parseLong(notice.filter).value_or(0)));
    if (!event) return false;
    notice.end_time = event->time_show_end;
    if (notice.type == GameConst::NoticeType::popup_image)
        notice.end_time = std::min(notice.end_time, event->time_show_beg + TimeSpan::fromSeconds(2 * 86400));
    if (!isBetween(dealing.now(), event->time_show_beg, notice.end_time)) return false;
    // Notices of one event would all start at the same moment; their ids set them seconds apart,
    // so that the lower id counts as later and is shown first.
    notice.start_time = event->time_show_beg - TimeSpan::fromSeconds(notice.id);
    return true;
}

void tellNotices(GameCall& call) {
    const int type = call.request.integer("type");
    std::vector<Notice> asked;
    // A copy on purpose: isNews writes the event's times into it, and the server's own list must
    // stay as it was read.
    for (Notice notice : call.server.notices)
        if ((type == GameConst::NoticeType::all || type == notice.type) && isNews(call, notice))
            asked.push_back(std::move(notice));
    call.answer.put("notices", Value::of(std::move(asked)));
}

}  // namespace

std::vector<Notice> readNotices(const JsonObject& file, std::int64_t since, const std::string& pictures) {
    std::vector<Notice> notices;
    const JsonArray rows = file.getJsonArray("notices");
    for (int i = 0; i < rows.size(); ++i) {
        const JsonObject row = rows.getJsonObject(i);
        // The reference holds only until the next emplace_back, which may move the notices.
        Notice& notice = notices.emplace_back();
        notice.id = i + 1;
        notice.type = row.getInteger("type");
        if (row.contains("coin_event")) notice.filter = std::to_string(row.getInteger("coin_event"));
        notice.start_time =
            Util::DateTimeFromUnixTimestamp(since - i * Clock::second);  // clients show the latest first
        notice.end_time = Util::DateTimeFromUnixTimestamp(since + 1200 * Clock::month);
        NoticePayload payload;
        for (const auto& [language, texts] : *row.getJsonObject("texts").getMap())
            payload.content_map.set(language, contentOf(*std::get<Shared<JsonValue::Map>>(texts.content), pictures));
        MsgPackWriter writer(notice.payload.data);
        payload.Pack(writer);
    }
    return notices;
}

void addNotices(GameServer& server) {
    server.on("Notice_Query", tellNotices);
}

}  // namespace tarnhold::server
