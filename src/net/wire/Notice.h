#pragma once

#include <string>

#include "core/base/OrderedMap.h"
#include "refdata/store/BinaryData.h"

namespace tarnhold {

// A notice in one language: "title", "body", "image_url", "detail_btn_text", "detail_url".
struct NoticeContent {
    OrderedMap<std::string, std::string> data_map;

    static Shared<NoticeContent> Create(MsgPackReader& reader);
    void Unpack(MsgPackReader& reader);

    bool contains(const std::string& key) const { return data_map.contains(key); }
    std::string get(const std::string& key) const { return data_map.get(key); }  // empty without it
};

struct NoticePayload {
    OrderedMap<std::string, Shared<NoticeContent>> content_map;  // by language postfix

    static Shared<NoticePayload> Create(MsgPackReader& reader);
    void Unpack(MsgPackReader& reader);
    void Pack(MsgPackWriter& writer) const;

    // In the player's language, else in English, else none.
    Shared<NoticeContent> current_content() const;
};

// What the server tells everybody.
struct Notice {
    int id = 0;
    int type = 0;  // GameConst::NoticeType
    DateTime start_time;
    DateTime end_time;
    std::string filter;
    BinaryData payload;
    FIELDS(Notice, id, type, start_time, end_time, filter, payload)

    // Returns none when it doesn't decode.
    const Shared<NoticePayload>& payload_data() const;

private:
    mutable Shared<NoticePayload> _payload_data;
};

}  // namespace tarnhold
