#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace tarnhold::engine {

// What the app knows of the machine it runs on and of itself. Read from the system at the first use;
// what the system can't tell, main sets.
struct Device {
    std::string model;
    std::string system;
    std::string language;                         // "en"
    std::string region = "US";                    // also when unknown
    int memory = 0;                               // MB
    int screen_width = 450, screen_height = 800;  // pixels; a window keeps them up to date
    bool mobile = false;
    std::function<void()> vibrate;  // none where nothing can
    std::string app_version = "1.0.0";
    std::string package_identifier = "tarnhold";
};
Device& device();

// A random text, made at the first start and kept.
std::string deviceId();

struct DeviceSettings {
    int frame_rate = 60;
    bool vertical_sync = true;
    bool multi_touch = true;
    int screen_sleep = -2;  // seconds; -1 never, -2 as the system has it
};
DeviceSettings& deviceSettings();

// Whether a key went down in this frame, by its name: "Escape" is also the back key.
bool keyPressed(std::string_view name);
// For what reads the keyboard: shown from the next frame on, for one frame.
void pressKey(std::string name);
void takeKeys();

// The text goes to the platform's clipboard, once it has given us one.
void writeClipboard(const std::string& text);
void setClipboard(std::function<void(const std::string&)> write);

// Shows a page in the system's browser: http, https, mailto and store links. Anything else does nothing
// and is logged.
void openAddress(const std::string& address);
// The program that is handed the address; "xdg-open" unless set.
void setAddressOpener(std::function<void(const std::string&)> open);

}  // namespace tarnhold::engine
