/*
 * Tells the app about its machine and passes input, clipboard texts and web addresses between it
 * and the platform. Device and settings are single objects that callers may change. Keys are
 * gathered in one list and moved to another by takeKeys, which has to run once a frame. The
 * clipboard and the opener of addresses are functions that the platform sets; without them, texts
 * are dropped and addresses go to a program of the system.
 */
#include "engine/device/Device.h"

#include <openssl/rand.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <thread>
#include <vector>

#include "core/base/Log.h"
#include "core/text/Hex.h"
#include "core/text/LowerCase.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"

namespace tarnhold::engine {
namespace {

// The value of NAME="value" in a file of such lines.
std::string valueIn(const std::string& path, const std::string& name) {
    // The line break in front lets the first line match like the others, and keeps NAME from
    // matching inside a longer name such as OTHER_NAME.
    const std::string text = "\n" + files::read(path).value_or("");
    const std::string start = "\n" + name + "=\"";
    const std::size_t at = text.find(start);
    if (at == text.npos) return {};
    return text.substr(at + start.size(), text.find('"', at + start.size()) - at - start.size());
}

std::string firstLine(const std::string& path) {
    const std::string text = files::read(path).value_or("");
    return text.substr(0, text.find('\n'));
}

// "pt_BR.UTF-8"
void readLocale(Device& device) {
    std::string locale;
    // The first variable that is set and not empty wins, in this order.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* set = std::getenv(variable); set && *set && locale.empty()) locale = set;
    locale = locale.substr(0, locale.find_first_of(".@"));
    const std::size_t line = locale.find('_');
    // Only a language of two or three letters before the underscore counts: "pt_BR" gives "pt" and
    // "BR". "C" has no underscore, so the language is "en" and the region keeps its default.
    const bool known = line == 2 || line == 3;
    device.language = known ? locale.substr(0, line) : "en";
    if (known) device.region = locale.substr(line + 1);
}

Device readDevice() {
    Device device;
    device.model = firstLine("/sys/devices/virtual/dmi/id/product_name");
    if (device.model.empty()) device.model = "PC";
    device.system = valueIn("/etc/os-release", "PRETTY_NAME");
    if (device.system.empty()) device.system = "Linux";
    // Divided by 1024 before the multiplication to keep the product small: 4194304 pages of 4096
    // bytes give 4096 * 4096 / 1024 = 16384 MB.
    device.memory = static_cast<int>(::sysconf(_SC_PHYS_PAGES) / 1024 * ::sysconf(_SC_PAGESIZE) / 1024);
    readLocale(device);
    return device;
}

std::vector<std::string> arrived_keys, pressed_keys;
std::function<void(const std::string&)> clipboard, address_opener;

// Without a shell: the address is one argument, whatever it holds.
void openWithSystem(const std::string& address) {
    // Copies, because the argument list wants text that may be written to.
    std::string program = "xdg-open", argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child = 0;
    if (::posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments, environ) != 0)
        return logWarning("no program opens web addresses");
    // Somebody must wait for the child, or it stays behind as a zombie after its end. A thread
    // does it, so the frame isn't held up.
    std::thread([child] { ::waitpid(child, nullptr, 0); }).detach();
}

}  // namespace

Device& device() {
    static Device device = readDevice();
    return device;
}

std::string deviceId() {
    std::string id = store().getText("device_id");
    if (!id.empty()) return id;
    std::string random(16, '\0');
    // Nothing is stored when this fails, so the next call tries again.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(random.size())) != 1)
        throw Error("no random bytes");
    id = hexOf(random);
    store().setText("device_id", id);
    return id;
}

DeviceSettings& deviceSettings() {
    static DeviceSettings settings;
    return settings;
}

bool keyPressed(std::string_view name) {
    return std::find(pressed_keys.begin(), pressed_keys.end(), name) != pressed_keys.end();
}
void pressKey(std::string name) {
    arrived_keys.push_back(std::move(name));
}
void takeKeys() {
    // Replaces the whole list: keys of the last frame vanish even if none arrived, and a key
    // pressed during this frame waits for the next call.
    pressed_keys = std::exchange(arrived_keys, {});
}

void writeClipboard(const std::string& text) {
    if (clipboard) clipboard(text);
}
void setClipboard(std::function<void(const std::string&)> write) {
    clipboard = std::move(write);
}

void openAddress(const std::string& address) {
    const std::string scheme = lowerCase(address.substr(0, address.find(':')));
    const bool known = scheme == "http" || scheme == "https" || scheme == "mailto" || scheme == "market";
    // Without a colon the scheme is the whole address, so a bare "http" is refused too. Only the
    // scheme is logged.
    if (!known || scheme.size() == address.size()) return logWarning("not an address to open: " + scheme);
    address_opener ? address_opener(address) : openWithSystem(address);
}
void setAddressOpener(std::function<void(const std::string&)> open) {
    address_opener = std::move(open);
}

}  // namespace tarnhold::engine
