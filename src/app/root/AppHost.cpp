#include "app/root/AppHost.h"

namespace tarnhold {
namespace {
Ptr<AppHost> app_host;
}

AppHost& appHost() {
    static AppHost nobody;
    return app_host ? *app_host : nobody;
}

void setAppHost(Ptr<AppHost> host) {
    app_host = host;
}

}  // namespace tarnhold
