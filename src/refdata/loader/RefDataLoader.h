#pragma once

#include <functional>
#include <string>

#include "engine/loop/Routine.h"

namespace tarnhold {

// The way of the design tables from the servers into RefDataManager.
struct RefDataLoader {
    // Once, at start-up: the row classes of both kinds, and the folders.
    static void Init();
    // Loads the design tables of an endpoint (HttpClient::refdata_server_url) and tells whether they are in use.
    // After a failure the former ones still are.
    static engine::Routine UnpackRefDataFromURL(std::string url, std::function<void(bool success)> callback);
};

}  // namespace tarnhold
