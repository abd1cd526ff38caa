#include "match/client/BattleHud.h"
#include "ui/hosts/Hosts.h"

namespace tarnhold {
namespace {

class ScreensForBattleInput : public BattleHud {};

}  // namespace

void ui::answerBattleInput() {
    static ScreensForBattleInput screens;
    setBattleHud(&screens);
}

}  // namespace tarnhold
