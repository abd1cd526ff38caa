#include "robot/Notices.h"

#include "net/api/HttpClient.h"
#include "robot/Robot.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold::robot {
namespace {

// As MessagePack has a text of up to 65,535 bytes.
std::string packedText(const std::string& text) {
    return std::string{'\xda', static_cast<char>(text.size() >> 8), static_cast<char>(text.size())} + text;
}

std::string payloadOf(const PostedNotice& notice) {
    std::string bytes = "\x81" + packedText("en") + "\x84";
    for (const std::string& text : {std::string("title"), notice.title, std::string("body"), notice.body,
                                    std::string("detail_btn_text"), notice.link_label, std::string("detail_url"),
                                    "https://tarnhold.example/" + std::to_string(notice.title.size())})
        bytes += packedText(text);
    return bytes;
}

}  // namespace

void answerWithNotices(Robot& robot, const std::vector<PostedNotice>& notices) {
    std::vector<Notice> sent;
    for (const PostedNotice& posted : notices) {
        Notice& notice = sent.emplace_back();
        notice.id = static_cast<int>(sent.size());
        notice.type = posted.type;
        notice.start_time = notice.end_time = DateTime::utcNow() - TimeSpan::fromSeconds(notice.id);
        notice.payload.data = payloadOf(posted);
    }
    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("notices", Value::of(sent));
    robot.servers().run([&] { robot.servers().game().answerNext(answer); });
}

}  // namespace tarnhold::robot
