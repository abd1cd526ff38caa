#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Fields.h"
#include "core/base/Singleton.h"
#include "engine/loop/Routine.h"
#include "net/config/CBattleServerInfo.h"

namespace tarnhold {

enum class EStoreType : std::uint8_t { None, AOS, IOS, Max };
enum class EServerGroupType : std::uint8_t { None, Dev, QA, Review, Release, Max };
namespace EResourceErrorCode {
inline constexpr int SUCCESS = 0, INVALID = 1, UNKNOWN = 2, NOT_FOUND_CONNECT_INFO = 100, MAINTENANCE_TIME = 101;
}

// The build of each store, unless start-up names another one.
namespace Version {
struct CAOS {
    static constexpr std::string_view Version = "1.01.01.000004";
};
struct CIOS {
    static constexpr std::string_view Version = "1.01.01.000002";
};
}  // namespace Version

// What the resource server has for this build of the client.
struct CResultResourceServer {
    std::int32_t ErrorCode = EResourceErrorCode::SUCCESS;
    std::int32_t ServerGroupType = 0;
    std::int32_t ResourceVersion = 0;
    std::string MarketURL;  // of the update without which the client can't go on
    bool IsRecommendUpdate = false;
    std::string RefsFileName;
    std::string BaseAssetURL;
    std::string AvFileName;  // the catalogue of assets
    std::string LocalFileName;
    std::string ServerURL;
    std::string MaintenanceURL;
    std::int32_t RemainMaintenanceSec = 0;
    bool can_buy_ruby = false;
    bool skip_tutorial = false;
    bool can_withdraw = false;
    std::vector<CBattleServerInfo> BattleServerInfos;
    FIELDS(CResultResourceServer, ErrorCode, ServerGroupType, ResourceVersion, MarketURL, IsRecommendUpdate,
           RefsFileName, BaseAssetURL, AvFileName, LocalFileName, ServerURL, MaintenanceURL, RemainMaintenanceSec,
           can_buy_ruby, skip_tutorial, can_withdraw, BattleServerInfos)
};

// The first question of each start: which servers and files this build works with.
class ResourceRequest : public Singleton<ResourceRequest> {
public:
    // An empty build version stands for the store's own.
    void Initialize(std::string resourceServerURL, EStoreType storeType, std::string buildVersion);

    // The game goes on meanwhile. A failure is the error code INVALID.
    using Callback = std::function<void(const CResultResourceServer&)>;
    void LoadConfig(int curResourceVersion, std::string_view region, Callback callback,
                    EServerGroupType forcedServerGroupType = EServerGroupType::None);
    // The body of the question. Without a region the server chooses.
    std::string MakeURL(int curResourceVersion, EServerGroupType forcedServerGroupType, std::string_view region) const;

    EStoreType StoreType = EStoreType::None;
    std::string BuildVersion;
    std::string ResourceServerURL;

private:
    static engine::Routine ask(std::string address, std::string question, Callback callback);
};

}  // namespace tarnhold
