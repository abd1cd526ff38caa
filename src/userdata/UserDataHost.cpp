/*
 * Passes the reading and setting of the current UserDataHost on to Host.
 */
#include "userdata/UserDataHost.h"

#include "core/base/Host.h"

namespace tarnhold {

UserDataHost& userDataHost() {
    return Host<UserDataHost>::current();
}
void setUserDataHost(Ptr<UserDataHost> host) {
    Host<UserDataHost>::set(host);
}

}  // namespace tarnhold
