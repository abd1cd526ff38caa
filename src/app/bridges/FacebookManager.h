#pragma once

#include <functional>
#include <string>

#include "engine/objects/ComponentSingleton.h"

namespace tarnhold {

// The bridge to the social login, to which an account can be bound.
class FacebookManager : public ComponentSingleton<FacebookManager> {
public:
    void Init(std::function<void()> callback = {});
    // After a success PlatformID tells who it is. It fails before Init.
    void Login(std::function<void(bool success)> callback);
    // The next login asks who it is, also if that is known.
    void AskAnew() { _asks_anew = true; }

    std::string PlatformID;

    // In the store: the social account to which the device's account is linked.
    static constexpr const char* link_key = "FacebookID";

private:
    bool _initialized = false, _asks_anew = false;
};

}  // namespace tarnhold
