/*
 * Feeds the robot's servers with news: either one made-up answer that carries the given notices,
 * or the news file from the source folder. A notice's texts travel as packed bytes inside the
 * notice, so they are packed first and the finished list is then put into the answer.
 */
#include "robot/Notices.h"

#include "core/codec/MsgPackWriter.h"
#include "robot/Robot.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "support/SourceFolder.h"

namespace tarnhold::robot {
namespace {

std::string payloadOf(const PostedNotice& notice) {
    const auto content = makeShared<NoticeContent>();
    content->data_map.set("title", notice.title);
    content->data_map.set("body", notice.body);
    content->data_map.set("detail_btn_text", notice.link_label);
    // The address ends in the title's length in bytes: "News" gives 4.
    content->data_map.set("detail_url", "https://tarnhold.example/" + std::to_string(notice.title.size()));
    NoticePayload payload;
    payload.content_map.set("en", content);
    std::string bytes;
    MsgPackWriter writer(bytes);
    payload.Pack(writer);
    return bytes;
}

}  // namespace

void answerWithNotices(Robot& robot, const std::vector<PostedNotice>& notices) {
    std::vector<Notice> sent;
    for (const PostedNotice& posted : notices) {
        Notice& notice = sent.emplace_back();
        // The notice is already in the list when it is counted, so ids begin at 1.
        notice.id = static_cast<int>(sent.size());
        notice.type = posted.type;
        // The id serves as the age: the first notice is dated 1 s back, the second 2 s, which
        // makes the given order latest first.
        notice.start_time = notice.end_time = DateTime::utcNow() - TimeSpan::fromSeconds(notice.id);
        notice.payload.data = payloadOf(posted);
    }
    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("notices", Value::of(sent));
    robot.servers().run([&] { robot.servers().game().answerNext(answer); });
}

void announceNews(Robot& robot) {
    server::LocalServers& servers = robot.servers();
    servers.run([&] {
        servers.game().announce(support::sourceFile("data/server/notices/notices.json"),
                                servers.content().address() + "/popup_image/");
    });
}

}  // namespace tarnhold::robot
