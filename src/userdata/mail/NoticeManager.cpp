#include "userdata/mail/NoticeManager.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "core/constants/GameConst.h"
#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "net/api/HttpClient.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

std::string nextText(MsgPackReader& reader) {
    std::string text;
    reader.ReadString(text);
    return text;
}

RowList<Notice> noticesOf(const MsgPackMessage& answer) {
    RowList<Notice> notices;
    if (const auto sent = answer.get("notices").record<std::vector<Notice>>())
        for (const Notice& notice : *sent) notices.push_back(makeShared<Notice>(notice));
    return notices;
}

}  // namespace

Shared<NoticeContent> NoticeContent::Create(MsgPackReader& reader) {
    auto content = makeShared<NoticeContent>();
    content->Unpack(reader);
    return content;
}

void NoticeContent::Unpack(MsgPackReader& reader) {
    data_map.clear();
    for (auto left = reader.CheckMapHeader(); left > 0; --left) {
        const std::string key = nextText(reader);
        data_map.set(key, nextText(reader));
    }
}

Shared<NoticePayload> NoticePayload::Create(MsgPackReader& reader) {
    auto payload = makeShared<NoticePayload>();
    payload->Unpack(reader);
    return payload;
}

void NoticePayload::Unpack(MsgPackReader& reader) {
    content_map.clear();
    for (auto left = reader.CheckMapHeader(); left > 0; --left) {
        const std::string language = nextText(reader);
        content_map.set(language, NoticeContent::Create(reader));
    }
}

Shared<NoticeContent> NoticePayload::current_content() const {
    return content_map.get(std::string(StringManager::cur_language_postfix()), content_map.get("en"));
}

const Shared<NoticePayload>& Notice::payload_data() const {
    MsgPackReader reader(payload.data);
    if (!_payload_data && !payload.data.empty())
        guarded("notice", [&] { _payload_data = NoticePayload::Create(reader); });
    return _payload_data;
}

Ptr<NoticeManager> NoticeManager::instance() {
    return userData().keeper<NoticeManager>();
}

void NoticeManager::getNotices(Done callback) {
    if (!_notice_list.empty()) return callback ? callback(true) : void();
    HttpClient::Notice_Query(GameConst::NoticeType::all, 0, [this, callback](const MsgPackMessage& answer) {
        if (answer.succeeded()) {
            _notice_list = realtime_notice_list = {};
            for (const auto& notice : noticesOf(answer))
                (notice->type == GameConst::NoticeType::real_time ? realtime_notice_list : _notice_list)
                    .push_back(notice);
            std::ranges::stable_sort(_notice_list, compare_notice);
            std::ranges::stable_sort(realtime_notice_list, realtime_compare_notice);
            CheckUnreadNoticeCount();
        }
        if (callback) callback(answer.succeeded());
    });
}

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
                                 call_refresh_realtime_notice = false;
                                 if (answer.succeeded()) {
                                     realtime_notice_list = noticesOf(answer);
                                     std::ranges::stable_sort(realtime_notice_list, realtime_compare_notice);
                                 }
                                 if (callback) callback(answer.succeeded());
                             });
}

}  // namespace tarnhold
