#pragma once

#include <string>

#include "core/base/Singleton.h"
#include "platform/Platform.h"

namespace tarnhold {

// The bridge to the attribution service. An event is sent only where the settings have a token for it.
class AdJustManager : public Singleton<AdJustManager> {
public:
    void Init() {}

    void AJLogin(int user_id) { send("login", {{"user_id", std::to_string(user_id)}}); }
    void AJRegistered(int user_id) { send("registered", {{"user_id", std::to_string(user_id)}}); }
    void AJRevenue(double price, const std::string& product_id);  // in dollars
    void AJTutorial001AI() { send("tutorial_battle"); }
    void AJTutorial002Box() { send("tutorial_box"); }
    void AJTutorial003Card() { send("tutorial_card"); }
    void AJCreateNickname() { send("nickname"); }

private:
    static void send(const std::string& event, const Analytics::Parameters& parameters = {});
};

}  // namespace tarnhold
