#include "net/NetHost.h"

namespace tarnhold {
namespace {

NetHost nobody;
NetHost* current = &nobody;

}  // namespace

NetHost& netHost() {
    return *current;
}
void setNetHost(Ptr<NetHost> host) {
    current = host ? host.get() : &nobody;
}

}  // namespace tarnhold
