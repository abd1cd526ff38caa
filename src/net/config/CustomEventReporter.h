#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/MsgPackMessage.h"

namespace tarnhold {

// Tells the platform's analytics service of failures, so that they can be counted by country, network,
// server and version. Nobody waits for it.
class CustomEventReporter {
public:
    // Texts, ints and floats by name, in this order.
    using Parameters = OrderedMap<std::string, Value>;
    // The analytics service; without one nothing is recorded.
    static inline std::function<void(std::string_view event, const Parameters& parameters)> record;

    // Who reports; set as soon as it is known.
    static inline std::string country_code;
    static inline int user_id = 0;
    static inline std::string uuid;
    static inline std::string server_id;

    static void sendReport_HttpCall(std::string_view url, const MsgPackMessage& req, const MsgPackMessage& ack,
                                    float elapsed_time);
    static void sendReport_HttpCall_Native(std::string_view url, std::string_view error_message, float elapsed_time);
    // extras: a name, its value, and so on.
    static void sendReport_AssetBundleError(std::string_view message, std::string_view asset_bundle,
                                            const std::vector<std::string>& extras = {});
    // From any thread.
    static void sendReport_BattleTcpError(int match_type, std::int64_t match_id, std::string message);

    static Parameters makeMetaData();
    static std::string getNetworkReachability();
};

// Kinds of statistics that the game server keeps.
namespace StatisticsLogConst {
inline constexpr int recomm_replay_view = 2, search_replay_view = 3;
}

}  // namespace tarnhold
