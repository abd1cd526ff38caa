/*
 * Looks up and replaces the one current AppHost kept by Host.
 */
#include "app/root/AppHost.h"

#include "core/base/Host.h"

namespace tarnhold {

AppHost& appHost() {
    return Host<AppHost>::current();
}
void setAppHost(Ptr<AppHost> host) {
    Host<AppHost>::set(host);
}

}  // namespace tarnhold
