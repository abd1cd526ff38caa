#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/network/Ping.h"
#include "engine/objects/ComponentSingleton.h"

namespace tarnhold {

// Finds the region whose host answers fastest. With fewer than two answers it is the first of the list.
class PingCheck : public ComponentSingleton<PingCheck> {
public:
    void GetRegion(std::function<void(const std::string& region)> callback);
    bool IsDone() const { return isDone; }
    void OnInstanceCreated() override { node()->survives_scenes = true; }

    float Timeout = 15;  // seconds until the first answer

private:
    struct PingInfo {
        std::string region;
        engine::Ping ping;
    };
    using Answer = std::function<void(const std::string& region, const engine::Ping& ping)>;

    engine::Routine Process(std::function<void(const std::string&)> callback);
    // False when the host has no address.
    bool PingCheckingHost(const std::string& hostNameOrAddress, const std::string& region, const Answer& callback);
    engine::Routine PingChecking(std::string address, std::string region, Answer callback);
    std::string fastestRegion() const;

    std::vector<PingInfo> infos;
    bool isDone = false;
};

}  // namespace tarnhold
