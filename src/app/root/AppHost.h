#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/base/Ptr.h"

namespace tarnhold {

struct ServerConfig;

// What the root and its start-up ask of the screens. Where nobody answers, nothing shows and completions run at once.
class AppHost {
public:
    using Done = std::function<void()>;
    using Servers = std::vector<Shared<ServerConfig>>;

    virtual ~AppHost() = default;

    // ---- the start-up screen; progress goes from 0 to 1
    virtual void showStartup() {}
    virtual void showStartupStep(const std::string& caption, float progress) {}
    virtual void DisplayProgressBar(const std::string& title, const std::string& description, float progress) {}
    virtual void ClearProgressBar() {}
    virtual void chooseServer(const Servers& servers, std::function<void(Shared<ServerConfig>)> chosen) {
        chosen(servers.front());
    }
    virtual void askAgreement(Done accepted) { accepted(); }
    virtual void playIntro(std::function<void(bool skipped)> ended) { ended(false); }
    virtual void EnterToMain() {}

    // ---- the lobby
    virtual bool isLobbyOrSearchShown() { return false; }
    virtual void showNetworkLoading(bool shown) {}
    // Leaves it as the next entry wants to find it.
    virtual void resetLobby() {}
    // In how many seconds each remaining day of the monthly attendance board opens.
    virtual std::vector<int> monthlyBoardPushSeconds() { return {}; }
    virtual bool isPlayerWaiting() { return false; }
};

AppHost& appHost();
// none: nobody answers
void setAppHost(Ptr<AppHost> host);

}  // namespace tarnhold
