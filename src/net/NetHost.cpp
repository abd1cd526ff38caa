/*
 * Passes access to the current NetHost on to Host<NetHost>.
 */
#include "net/NetHost.h"

#include "core/base/Host.h"

namespace tarnhold {

NetHost& netHost() {
    return Host<NetHost>::current();
}
void setNetHost(Ptr<NetHost> host) {
    Host<NetHost>::set(host);
}

}  // namespace tarnhold
