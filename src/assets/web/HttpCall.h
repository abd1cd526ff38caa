#pragma once

#include <string>

namespace tarnhold {

struct HttpCall {
    // Posts the bytes and waits for the answer, which only the log hears of. Any thread.
    static void Call(const std::string& url, const std::string& data);
};

}  // namespace tarnhold
