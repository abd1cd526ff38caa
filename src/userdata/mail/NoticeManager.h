#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "net/wire/Notice.h"
#include "userdata/sync/UserDataBase.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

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
