#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "refdata/battle/IRune.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefRuneOption;
struct RefRuneSetOption;

// The pieces of one rune set that a hero wears.
struct HerorSetOptionBuildData {
    std::int32_t set_option_id = 0;
    std::int32_t equip_count = 0;

    // whether enough pieces are worn for the set's first bonus
    bool activated() const;
    // Appends the bonuses that the worn pieces reach, the smallest first; answers how many.
    int FindActivateds(Rows<RefRuneSetOption>& result) const;
};

// What the main options of all equipped runes add up to.
struct RuneStatFacotrs {
    float attack_power = 0, hp_max = 0, move_speed = 0;
};

// The runes on one hero and the sets that they complete.
class RuneState {
public:
    void AddEquip(Shared<const IRune> rune);
    template <class Rune>
    void AddEquip(const std::vector<Shared<Rune>>& runes) {
        for (const auto& rune : runes) AddEquip(Shared<const IRune>(rune));
    }

    const std::vector<Shared<const IRune>>& arr_equips();
    int equiop_count() const { return static_cast<int>(_equipeds.size()); }
    Rows<RefRuneSetOption> activeated_set_option();
    std::vector<HerorSetOptionBuildData> activated_build_datas();
    // null when the hero wears nothing of that set
    const HerorSetOptionBuildData* FindSetBuildData(std::int32_t set_id);
    RuneStatFacotrs StatFactor();

private:
    void AjustBuildEquips();

    std::vector<Shared<const IRune>> _equipeds;
    OrderedMap<std::int32_t, HerorSetOptionBuildData> _equiped_set_option;
    bool _need_build = true;
};

// Appends the numbers of a comma-separated text and answers the length of the whole list; other pieces are
// skipped.
int SubOptionIds(std::string_view additional_option, std::vector<int>& sub_option_ids);
// Appends the options behind a comma-separated text of ids; ids without a row are skipped.
int GetSubOtpion(std::string_view additional_option, Rows<RefRuneOption>& sub_options);

}  // namespace tarnhold
