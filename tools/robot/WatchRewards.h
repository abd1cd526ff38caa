/*
 * Lets game time run until six looks in a row, 0.4 s apart, find no sign of a reward, and taps
 * whatever opening or card stands in front meanwhile.
 */
#pragma once

#include "robot/Robot.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/shared/UIRewardRoot.h"

namespace tarnhold::robot {

// Sits through the flights of rewards, and taps through the opening of chests.
inline void watchRewards(Robot& robot) {
    // One quiet look may be just a gap between two flights, so any sign of a reward sets the count
    // back to 0.
    for (int quiet = 0, turn = 0; quiet < 6; ++turn, robot.wait(0.4)) {
        if (turn > 400) robot.fail("the rewards never end");
        const bool shows = UINewOpenCardPack::isShown() || UINewCardInfo::isShown();
        if (shows)
            robot.touch(UINewCardInfo::isShown() ? UINewCardInfo::instance()->node()
                                                 : UINewOpenCardPack::instance()->node());
        quiet = shows || UIRewardRoot::isFlying() || UIAccount::instance()->awaitsMoney() ? 0 : quiet + 1;
    }
}

}  // namespace tarnhold::robot
