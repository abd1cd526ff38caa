#include "ui/framework/UIHost.h"

namespace tarnhold {
namespace {
Ptr<UIHost> present_host;
}

UIHost& uiHost() {
    static UIHost nobody;
    return present_host ? *present_host : nobody;
}

void setUIHost(Ptr<UIHost> host) {
    present_host = host;
}

}  // namespace tarnhold
