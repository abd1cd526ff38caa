#include "userdata/UserDataHost.h"

namespace tarnhold {
namespace {

UserDataHost nobody;
UserDataHost* current = &nobody;

}  // namespace

UserDataHost& userDataHost() {
    return *current;
}
void setUserDataHost(Ptr<UserDataHost> host) {
    current = host ? host.get() : &nobody;
}

}  // namespace tarnhold
