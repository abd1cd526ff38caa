/*
 * Hands game events and revenue to the platform's analytics under the tokens that the network
 * settings give them. An event without a token is dropped silently.
 */
#include "app/bridges/AdJustManager.h"

#include "engine/device/Device.h"
#include "net/config/NetSettings.h"

namespace tarnhold {

void AdJustManager::AJRevenue(double price, const std::string& product_id) {
    const std::string token = netSettings().event_tokens.get("revenue");
    if (token.empty()) return;
    const std::string prefix = engine::device().package_identifier + ".";
    // In a package com.example the product com.example.gems is reported as "gems"; an id without
    // the prefix stays whole.
    const std::string product = product_id.substr(product_id.starts_with(prefix) ? prefix.size() : 0);
    platform().analytics->revenue(token, price, "USD", {{"product_id", product}});
}

void AdJustManager::send(const std::string& event, const Analytics::Parameters& parameters) {
    if (const std::string token = netSettings().event_tokens.get(event); !token.empty())
        platform().analytics->event(token, parameters);
}

}  // namespace tarnhold
