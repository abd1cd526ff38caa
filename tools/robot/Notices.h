#pragma once

#include <string>
#include <vector>

namespace tarnhold::robot {

class Robot;

struct PostedNotice {
    int type;  // GameConst::NoticeType
    std::string title, body = {}, link_label = {};
};

// The local server has no notices: it answers the next request with these, the latest first.
void answerWithNotices(Robot& robot, const std::vector<PostedNotice>& notices);

}  // namespace tarnhold::robot
