#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/codec/MsgPackMessage.h"

namespace tarnhold {

// What the way to the servers asks of the rooms above it: of the design tables, the screens, the player's data
// and the platform. Whatever nobody answers does nothing.
class NetHost {
public:
    virtual ~NetHost() = default;

    // Each request tells the versions of the tables that were pushed at run time, each answer those of the server.
    virtual void AppendContentVersion(MsgPackMessage& request) {}
    virtual void ProcessVersionCheckResult(const MsgPackMessage& answer) {}
    // Loads the design tables anew. One load at a time: all who ask meanwhile hear its result, in their order.
    virtual void ResolveRefDataMismatch(std::function<void(bool success)> done) { done(false); }

    // A box that leads back to start-up; open already is as good. False when the player sees none: then those who
    // wait for an answer must hear of the failure themselves.
    virtual bool ProcessClientSessionInvalid() { return false; }
    virtual bool ProcessMaintenanceBreak() { return false; }
    // The box that asks for an update, and a text that the server chose.
    virtual void SpanwPopupInduceUpdates(int error_code) {}
    virtual void SingleErrorMsg(const MsgPackMessage& answer) {}
    // The bar of the start-up screen: 0 to 1.
    virtual void DisplayProgressBar(std::string_view title, float progress) {}
    virtual void ClearProgressBar() {}

    virtual std::string player_name() { return {}; }

    // An entry of later crash reports, and two events for the attribution service.
    virtual void AddCrashMetadata(std::string_view name, std::string_view value) {}
    virtual void AJLogin(int user_id) {}
    virtual void AJRegistered(int user_id) {}

    // Whether the player can do nothing until an answer has come.
    virtual bool isPlayerWaiting() { return false; }
};

NetHost& netHost();
// none: nobody answers
void setNetHost(Ptr<NetHost> host);

}  // namespace tarnhold
