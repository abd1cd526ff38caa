#pragma once

#include <cstdint>

#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserShopGacha : UserDataBase {
    int cur_reset_count = 0;
    std::int64_t remain_refresh_tick = 0;
    COLUMNS(UserShopGacha, cur_reset_count, remain_refresh_tick)
};

struct UserShopGachaSlot : SlotRow {
    bool status = false;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_value = 0;
    COLUMNS(UserShopGachaSlot, slot_id, status, reward_type, reward_ref_id, reward_value)
};

// The shop's lucky draw. Its rows have no path in the sync tree: the code that gets them in an answer hands them in.
class ShopGachaDataManager : public SyncHandler {
public:
    void Reset() override {
        SyncHandler::Reset();
        slot_map.clear();
        gacha_data = nullptr;
    }

    void UpdateGacha(const Shared<UserShopGacha>& row) {
        mergeRow(gacha_data, row);
        UpdateRevision();
    }
    void UpdateGachaSlot(const Shared<UserShopGachaSlot>& row) {
        mergeRow(slot_map[row->slot_id], row);
        UpdateRevision();
    }
    void UpdateGachaSlot(const RowList<UserShopGachaSlot>& rows) {
        for (const auto& row : rows) UpdateGachaSlot(row);
    }

    RowMap<UserShopGachaSlot> slot_map;
    Shared<UserShopGacha> gacha_data;

    const auto& SlotMap() const { return slot_map; }
    const auto& GachaData() const { return gacha_data; }
};

}  // namespace tarnhold
