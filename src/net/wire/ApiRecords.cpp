#include "net/wire/ApiRecords.h"

#include "core/MsgPackReflectionCache.h"
#include "net/wire/SyncData.h"

namespace tarnhold {

void registerApiRecords() {
    MsgPackReflectionCache::Register<MsgPackMessage>();
    MsgPackReflectionCache::Register<SyncData>();
    MsgPackReflectionCache::Register<SeasonSequence>();
    MsgPackReflectionCache::Register<ReplaySearchConditions>();
    MsgPackReflectionCache::Register<RefreshInterval>();
    MsgPackReflectionCache::RegisterDictionary<std::string, std::int32_t>();
    MsgPackReflectionCache::RegisterDictionary<std::int32_t, Value>();
    MsgPackReflectionCache::RegisterDictionary<std::string, Value>();
}

std::string SeasonSequence::ToString() const {
    return "SeasonSequence : season_type[" + std::to_string(type) + "] year[" + std::to_string(year) + "], seq[" +
           std::to_string(seq) + "]";
}

}  // namespace tarnhold
