#include "match/client/MatchScreens.h"

namespace tarnhold {

namespace {
Ptr<MatchScreens> current_screens;
}

MatchScreens& matchScreens() {
    static MatchScreens nobody;
    return current_screens ? *current_screens : nobody;
}

void setMatchScreens(Ptr<MatchScreens> screens) {
    current_screens = screens;
}

}  // namespace tarnhold
