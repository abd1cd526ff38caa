#pragma once

#include <string>
#include <vector>

namespace tarnhold::robot {

class Robot;

struct PostedNotice {
    int type;  // GameConst::NoticeType
    std::string title, body = {}, link_label = {};
};

// The robot's servers tell no news, so that nothing greets the player. The next answer brings these, the latest first.
void answerWithNotices(Robot& robot, const std::vector<PostedNotice>& notices);

// From now on the servers tell what they tell every player of ./run.
void announceNews(Robot& robot);

}  // namespace tarnhold::robot
