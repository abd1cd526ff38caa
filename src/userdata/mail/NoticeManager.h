#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "refdata/store/BinaryData.h"
#include "userdata/sync/UserDataBase.h"
#include "userdata/sync/UserDataKeeper.h"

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

    // In the player's language, else in English, else none.
    Shared<NoticeContent> current_content() const;
};

struct Notice : UserDataBase {
    int id = 0;
    int type = 0;  // GameConst::NoticeType
    DateTime start_time;
    DateTime end_time;
    std::string filter;
    BinaryData payload;
    COLUMNS(Notice, id, type, start_time, end_time, filter, payload)

    // None when it doesn't decode.
    const Shared<NoticePayload>& payload_data() const;

private:
    mutable Shared<NoticePayload> _payload_data;
};

// What the server tells everybody: announcements after the login, and lines for the ticker. They outlast logins.
class NoticeManager : public UserDataKeeper {
public:
    using Done = std::function<void(bool success)>;

    static Ptr<NoticeManager> instance();
    // A query of a lost session is never answered.
    void Reset() override { call_refresh_realtime_notice = false; }

    // Asks only as long as there is no announcement.
    void getNotices(Done callback);
    const RowList<Notice>& notice_list() const { return _notice_list; }  // the latest first
    int unread_notice_count() const { return _unread_notice_count; }
    void CheckUnreadNoticeCount();
    void MarkAllRead();

    void callRealTimeNotice(std::int64_t time_filter, Done callback);
    void RemoveRealTimeNotice(Shared<Notice> notice) { std::erase(realtime_notice_list, notice); }
    RowList<Notice> realtime_notice_list;       // the one that ends first is first
    bool call_refresh_realtime_notice = false;  // a query is under way

    static bool compare_notice(const Shared<Notice>& a, const Shared<Notice>& b) {
        return a->start_time > b->start_time;
    }
    static bool realtime_compare_notice(const Shared<Notice>& a, const Shared<Notice>& b) {
        return a->end_time < b->end_time;
    }

private:
    RowList<Notice> _notice_list;
    int _unread_notice_count = 0;
};

}  // namespace tarnhold
