#pragma once

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// A row of a table that the game server pushes while the game runs. Only PostLink runs for such rows.
struct RuntimeDataItem : RefDataItem {
    // After the row's fields were read.
    virtual void OnDecoded() {}
};

struct RuntimeDataConfig : RuntimeDataItem {
    virtual float GetValue() const = 0;
    int GetIntValue() const { return toInt32(GetValue()); }
};

}  // namespace tarnhold
