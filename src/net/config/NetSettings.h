#pragma once

#include <string>

#include "core/base/Fields.h"

namespace tarnhold {

// Where this build finds its servers, and what it shares with them: servers.json in the package.
struct NetSettings {
    std::string resource_server_url;  // asked first of all
    std::string handshake_key;        // 16 characters, which the resource server has, too

    // content delivery: where files are looked for first, and where next
    std::string url_global_static;
    std::string url_global_download;
    std::string ai_data_key;  // 10 characters, with which the bots' files are scrambled there
    // bases that older builds used
    std::string url_cloud_front;
    std::string url_akamai_front;

    std::string ios_update_guide_url;
    std::string overseas_package;  // the app's edition for the world

    std::vector<std::string> region_hosts;              // pinged to find the nearest of CommonDefine::region_name
    OrderedMap<std::string, std::string> event_tokens;  // of the attribution service, by event
    FIELDS(NetSettings, resource_server_url, handshake_key, url_global_static, url_global_download, ai_data_key,
           url_cloud_front, url_akamai_front, ios_update_guide_url, overseas_package, region_hosts, event_tokens)
};

// Read at the first use. What the file lacks is empty.
const NetSettings& netSettings();
void setNetSettings(NetSettings settings);

}  // namespace tarnhold
