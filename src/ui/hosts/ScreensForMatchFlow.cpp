#include "match/client/MatchScreens.h"
#include "ui/hosts/Hosts.h"
#include "ui/hosts/ScreensForRooms.h"

namespace tarnhold {
namespace {

class ScreensForMatchFlow : public ScreensForRooms {};

}  // namespace

void ui::answerMatchFlow() {
    static ScreensForMatchFlow screens;
    setMatchScreens(&screens);
}

}  // namespace tarnhold
