/*
 * Fetches announcements at intervals and shows their lines one at a time, driven by onFrame. Lines
 * are grouped by the ticks of their notice's time, and _current_end_time selects the group in use.
 * SetNotice fills the groups from an answer, and chooseGroup moves on when one is used up.
 */
#include "ui/lobby/main/RealTimeNotice_Client.h"

#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold {

void RealTimeNotice_Client::Init() {
    node()->setActive(true);
    RefreshData();
}

void RealTimeNotice_Client::onFrame() {
    if (!HttpClient::instance()->is_online()) return;
    userData().checkUserNotifyUpdate();
    if (NoticeManager::instance()->call_refresh_realtime_notice) return;
    if (isGroupDue() && engine::now() > _show_delay) showNextLine();
    if (engine::now() >= _next_update_time) query();
}

bool RealTimeNotice_Client::isGroupDue() const {
    // A group is shown once its time has been reached, and waits until then.
    return _dic_notice.contains(_current_end_time) && _current_end_time <= DateTime::utcNow().ticks;
}

void RealTimeNotice_Client::showNextLine() {
    constexpr double pause = 5;
    auto& lines = _dic_notice.at(_current_end_time);
    // The last line has had its five seconds by now, so the next group can start on a following
    // frame.
    if (lines.empty()) return chooseGroup();
    _show_delay = engine::now() + pause;
    UIInform::Notice(UIInform::Type_Warn, lines.front());
    lines.pop_front();
}

void RealTimeNotice_Client::query() {
    constexpr int usual_interval = 300, pause_after_failure = 5;
    const auto& intervals = userData().refresh_interval();
    const int interval = intervals ? intervals->RealTimelNotice() : -1;
    // Set before the call, or each frame would send another query until the answer came. An
    // interval of 60 is used as it is; 0 or a missing one gives 300.
    _next_update_time = engine::now() + (interval > 0 ? interval : usual_interval);

    // A group already being shown keeps its remaining lines over the refresh; the others are
    // dropped and filled anew from the answer.
    const bool keeps_group = isGroupDue();
    auto kept = _dic_notice.get(_current_end_time);
    _dic_notice.clear();
    if (keeps_group) _dic_notice.add(_current_end_time, std::move(kept));

    const int time_filter = keeps_group ? TimeSpan{_current_end_time}.milliseconds() : 0;
    NoticeManager::instance()->callRealTimeNotice(time_filter, whileAlive(this, [this](bool success) {
                                                      if (success) return SetNotice();
                                                      _next_update_time = engine::now() + pause_after_failure;
                                                  }));
}

void RealTimeNotice_Client::SetNotice() {
    _current_end_time = 0;
    for (const Shared<Notice>& notice : NoticeManager::instance()->realtime_notice_list) {
        const auto content = notice && notice->payload_data() ? notice->payload_data()->current_content() : nullptr;
        const std::string body = content ? content->get("body") : "";
        // Splits at line breaks and skips empty pieces. "A\r\nB" gives "A" from 0 to 1, nothing at
        // 2, and "B" from 3 to 4.
        for (std::size_t begin = 0, end = 0; begin < body.size(); begin = end + 1) {
            end = std::min(body.find_first_of("\n\r", begin), body.size());
            if (end > begin) _dic_notice[notice->end_time.ticks].push_back(body.substr(begin, end - begin));
        }
    }
    chooseGroup();
}

void RealTimeNotice_Client::chooseGroup() {
    if (const auto* lines = _dic_notice.find(_current_end_time); lines && lines->empty())
        _dic_notice.remove(std::exchange(_current_end_time, 0));
    if (!_dic_notice.empty()) _current_end_time = _dic_notice.begin()->key;
}

}  // namespace tarnhold
