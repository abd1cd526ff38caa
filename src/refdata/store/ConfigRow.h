#pragma once

#include <string_view>

#include "core/base/Hash.h"
#include "core/time/FrameTime.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

// A number that is tuned outside of the code, keyed by the 31-hash of its name ("match_time"). Every
// accessor gives 0 without a row.
template <class Config, class T = float>
struct ConfigRow : RefDataItem {
    int id = 0;
    T value = 0;
    FIELDS(ConfigRow, id, value)

    int GetKey() const override { return id; }

    static Row<Config> GetConfig(std::string_view name) { return RefDataManager::GetRefData<Config>(hash31(name)); }

    static T GetValue(int key) { return GetValueWithDefault(key, 0); }
    static T GetValue(std::string_view name) { return GetValue(hash31(name)); }
    static T GetValueWithDefault(int key, T otherwise) {
        const Config* row = RefDataManager::FindRefData<Config>(key);
        return row ? row->value : otherwise;
    }
    // truncated toward zero
    static int GetValueInt(int key) { return toInt32(GetValue(key)); }
    static int GetIntValue(int key) { return GetValueInt(key); }
    static IntFloat GetValueIntFloat(int key) { return IntFloat(static_cast<float>(GetValue(key))); }
    // seconds, as frames of the global clock
    static int GetFrameValueRound(int key) { return FrameTime::TimeToFrameRound(static_cast<float>(GetValue(key))); }
};

}  // namespace tarnhold
