/*
 * Turns failures into named events for the analytics service. Each sendReport method gathers its
 * own fields and passes them to report(), which puts them behind the common fields of makeMetaData
 * and calls record. The common fields are read from the static members and the device at the
 * moment of reporting, so an event sent before the user is known carries the default values. Error
 * texts of web calls and battle connections are shortened first.
 */
#include "net/config/CustomEventReporter.h"

#include "core/constants/NetConst.h"
#include "core/services/AsyncJobManager.h"
#include "core/text/Text.h"
#include "engine/device/Device.h"
#include "engine/network/Ping.h"

namespace tarnhold {
namespace {

// Its first 100 characters, without half a surrogate pair.
std::string shortened(std::string_view text) {
    // The limit counts UTF-16 units, not bytes, so that text in other scripts isn't cut inside a
    // character.
    std::u16string units = toUtf16(text);
    if (units.size() <= 100) return std::string(text);
    // Unit 99 is the last one that would stay. If it is the first half of a pair, as with 99
    // letters followed by an emoji, it goes too and 99 units remain.
    const bool pair_begins = (units[99] & 0xfc00) == 0xd800;
    units.resize(pair_begins ? 99 : 100);
    return fromUtf16(units);
}

// The fields of an event behind those that all have.
void report(std::string_view event, const CustomEventReporter::Parameters& own) {
    // Checked first, so without a service the common fields aren't gathered either.
    if (!CustomEventReporter::record) return;
    auto all = CustomEventReporter::makeMetaData();
    for (const auto& [name, value] : own) all.set(name, value);
    CustomEventReporter::record(event, all);
}

}  // namespace

CustomEventReporter::Parameters CustomEventReporter::makeMetaData() {
    return {{"CountryCode", country_code},
            {"UserID", user_id},
            {"UUID", uuid},
            {"ServerID", server_id},
            {"Network", getNetworkReachability()},
            {"ClientVersion", engine::device().app_version}};
}

std::string CustomEventReporter::getNetworkReachability() {
    // Asked anew for each event: it tells the connection at the time of the report, which may
    // differ from that at the failure.
    switch (engine::reachability()) {
        case engine::Reachability::carrier:
            return "Carrier";
        case engine::Reachability::local:
            return "WIFI";
        default:
            return "N/A";
    }
}

void CustomEventReporter::sendReport_HttpCall(std::string_view url, const MsgPackMessage& req,
                                              const MsgPackMessage& ack, float elapsed_time) {
    const bool named = ack.contains(NetConst::Message_ID);
    report("tarnhold.GameWebCallFailed",
           {{"Url", url},
            {"MessageID", named ? static_cast<int>(req.getLong(NetConst::Message_ID)) : 0},
            {"ElapsedTime", elapsed_time},
            {"Error", shortened(ack.error_message())}});
}

void CustomEventReporter::sendReport_HttpCall_Native(std::string_view url, std::string_view error_message,
                                                     float elapsed_time) {
    report("tarnhold.NativeWebCallFailed",
           {{"Url", url}, {"Error", shortened(error_message)}, {"ElapsedTime", elapsed_time}});
}

void CustomEventReporter::sendReport_AssetBundleError(std::string_view message, std::string_view asset_bundle,
                                                      const std::vector<std::string>& extras) {
    Parameters own{{"Message", message}, {"AssetBundle", asset_bundle}};
    // Steps over whole pairs; a last name without a value is dropped, so three entries give one
    // field. Adding to i, not subtracting from size(), keeps an empty list from wrapping around.
    for (std::size_t i = 0; i + 1 < extras.size(); i += 2) own.set(extras[i], extras[i + 1]);
    report("tarnhold.AssetBundleError", own);
}

void CustomEventReporter::sendReport_BattleTcpError(int match_type, std::int64_t match_id, std::string message) {
    // The static members and record are used without a lock, so the work moves to the main thread.
    // The lambda owns copies of its arguments, as the caller may have gone on by then.
    AsyncJobManager::callOnMainThread([=] {
        // Both numbers travel as text, unlike the int MessageID of the web call event.
        report("tarnhold.BattleTcpError", {{"MatchType", std::to_string(match_type)},
                                           {"MatchID", std::to_string(match_id)},
                                           {"Message", shortened(message)}});
    });
}

}  // namespace tarnhold
