/*
 * Fetches notices from the server, splits them into announcements and ticker lines, and keeps both
 * sorted. Being unread is not marked on a notice: it is a count of the announcements that start
 * after one stored time, which MarkAllRead moves to the latest start. Hence the count has to be
 * redone whenever the list or the account changes.
 */
#include "userdata/mail/NoticeManager.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "net/api/HttpClient.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

// Gives each notice a shared row of its own; the list is empty when the answer has no readable
// notices.
RowList<Notice> noticesOf(const MsgPackMessage& answer) {
    RowList<Notice> notices;
    if (const auto sent = answer.get("notices").record<std::vector<Notice>>())
        for (const Notice& notice : *sent) notices.push_back(makeShared<Notice>(notice));
    return notices;
}

}  // namespace

Ptr<NoticeManager> NoticeManager::instance() {
    return userData().keeper<NoticeManager>();
}

void NoticeManager::getNotices(Done callback) {
    // If the last answer held only ticker lines, this list is still empty and the server is asked
    // again.
    if (!_notice_list.empty()) {
        CheckUnreadNoticeCount();  // another account may ask now
        return callback ? callback(true) : void();
    }
    HttpClient::Notice_Query(GameConst::NoticeType::all, 0, [this, callback](const MsgPackMessage& answer) {
        if (answer.succeeded()) {
            // Both lists are replaced, as the query is for all types; after a failed one they stay
            // as they were.
            _notice_list = realtime_notice_list = {};
            for (const auto& notice : noticesOf(answer))
                (notice->type == GameConst::NoticeType::real_time ? realtime_notice_list : _notice_list)
                    .push_back(notice);
            // MarkAllRead relies on this order when it takes the front as the latest start.
            std::ranges::stable_sort(_notice_list, compare_notice);
            std::ranges::stable_sort(realtime_notice_list, realtime_compare_notice);
            CheckUnreadNoticeCount();
        }
        if (callback) callback(answer.succeeded());
    });
}

// Only a strictly later start counts: with starts at 10:00, 11:00 and 12:00 and 11:00 stored, one
// is unread.
void NoticeManager::CheckUnreadNoticeCount() {
    const DateTime last_seen = LocalPref::getDateTimePrivate(Const::PrefID_LastView_Notice, DateTime());
    _unread_notice_count = static_cast<int>(
        std::ranges::count_if(_notice_list, [&](const auto& notice) { return notice->start_time > last_seen; }));
}

void NoticeManager::MarkAllRead() {
    LocalPref::setDateTimePrivate(Const::PrefID_LastView_Notice,
                                  _notice_list.empty() ? DateTime() : _notice_list.front()->start_time);
    _unread_notice_count = 0;
}

void NoticeManager::callRealTimeNotice(std::int64_t time_filter, Done callback) {
    call_refresh_realtime_notice = true;
    HttpClient::Notice_Query(GameConst::NoticeType::real_time, time_filter,
                             [this, callback](const MsgPackMessage& answer) {
                                 // Cleared before the callback, so that the callback sees no query
                                 // under way and may start the next.
                                 call_refresh_realtime_notice = false;
                                 if (answer.succeeded()) {
                                     realtime_notice_list = noticesOf(answer);
                                     std::ranges::stable_sort(realtime_notice_list, realtime_compare_notice);
                                 }
                                 if (callback) callback(answer.succeeded());
                             });
}

}  // namespace tarnhold
