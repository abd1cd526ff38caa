/*
 * Keeps the current screens in one Host slot, which the setter and getter share.
 */
#include "match/client/MatchScreens.h"

#include "core/base/Host.h"

namespace tarnhold {

MatchScreens& matchScreens() {
    return Host<MatchScreens>::current();
}
void setMatchScreens(Ptr<MatchScreens> screens) {
    Host<MatchScreens>::set(screens);
}

}  // namespace tarnhold
