#include "match/client/MatchScreens.h"
#include "ui/hosts/Hosts.h"

namespace tarnhold {
namespace {

class ScreensForMatchFlow : public MatchScreens {};

}  // namespace

void ui::answerMatchFlow() {
    static ScreensForMatchFlow screens;
    setMatchScreens(&screens);
}

}  // namespace tarnhold
