/*
 * Reads and replaces the current UIHost, which is kept by Host<UIHost>.
 */
#include "ui/framework/UIHost.h"

#include "core/base/Host.h"

namespace tarnhold {

UIHost& uiHost() {
    return Host<UIHost>::current();
}
void setUIHost(Ptr<UIHost> host) {
    Host<UIHost>::set(host);
}

}  // namespace tarnhold
