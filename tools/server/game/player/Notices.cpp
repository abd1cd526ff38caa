#include "server/game/player/Notices.h"

#include "core/codec/MsgPackWriter.h"
#include "core/constants/GameConst.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {
namespace {

Shared<NoticeContent> contentOf(const JsonValue::Map& texts, const std::string& pictures) {
    auto content = makeShared<NoticeContent>();
    for (const auto& [name, text] : texts) {
        const std::string value = std::get<std::string>(text.content);
        content->data_map.set(name, name == "image_url" ? pictures + value : value);
    }
    return content;
}

void tellNotices(GameCall& call) {
    const int type = call.request.integer("type");
    std::vector<Notice> asked;
    for (const Notice& notice : call.server.notices)
        if (type == GameConst::NoticeType::all || type == notice.type) asked.push_back(notice);
    call.answer.put("notices", Value::of(std::move(asked)));
}

}  // namespace

std::vector<Notice> readNotices(const JsonObject& file, std::int64_t since, const std::string& pictures) {
    std::vector<Notice> notices;
    const JsonArray rows = file.getJsonArray("notices");
    for (int i = 0; i < rows.size(); ++i) {
        const JsonObject row = rows.getJsonObject(i);
        Notice& notice = notices.emplace_back();
        notice.id = i + 1;
        notice.type = row.getInteger("type");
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
