#pragma once

namespace tarnhold {

// The changes of the protocol that this client knows, by their dates as yyyymmdd, the newest first. Each request
// names the newest one.
struct ProtocolDate {
    static constexpr int shop_event_coin = 20191216;
    static constexpr int list_date[] = {shop_event_coin};

    static constexpr int GetLastDate() { return list_date[0]; }
};

}  // namespace tarnhold
