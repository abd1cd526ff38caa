/*
 * Holds the player's rune inventory as the server syncs it, and the sums behind the option texts.
 * RuneManager binds one path to a map of rows by slot; each row is also an IRune, so that rune
 * states can be built from it directly.
 */
#pragma once

#include <string>

#include "refdata/battle/IRune.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct RefRune;
struct RefRuneOption;

struct UserRuneInventory : MultiRowDataBase, IRune {
    int slot_id = 0;
    int rune_id = 0;  // 0: an empty slot
    int main_option_id = 0;
    std::string additional_option_id;
    int set_option_id = 0;
    // 0 while nobody wears it: such a rune is listed by type, but belongs to no hero's state.
    int status = 0;  // the hero who wears it
    // The field runtime isn't among the columns: it is the client's own mark, and a newly made row
    // starts at 0, which counts as new.
    COLUMNS(UserRuneInventory, slot_id, rune_id, main_option_id, additional_option_id, set_option_id, status)

    int runtime = 0;  // 1 once the player has seen it

    int GetSlotId() const override { return slot_id; }
    Row<RefRune> ref_data() const;
    // Only for a rune with reference data: it is read without a check.
    int rune_type() const;

    int RuneId() const override { return rune_id; }
    int MainOptId() const override { return main_option_id; }
    std::string AddictiveOptId() const override { return additional_option_id; }
    int SetOptId() const override { return set_option_id; }
    int SlotId() const override { return slot_id; }
    int EquipActor() const override { return status; }
};

class RuneManager : public SyncHandler {
public:
    // Binds the map to its path, so the rows arrive by sync and needn't be fetched here.
    RuneManager() { hold("/user/rune/inventory", dic_user_rune_inv); }

    Shared<UserRuneInventory> FindRune(int slot_id) const { return dic_user_rune_inv.get(slot_id); }
    const RowMap<UserRuneInventory>& dic_rune_inventory() const { return dic_user_rune_inv; }

    RowMap<UserRuneInventory> dic_user_rune_inv;
};

// The options of one kind, summed up for one line of text.
struct RuneOptionGroup {
    explicit RuneOptionGroup(int group) : group_id(group) {}

    // Adds to the three sums, so it is called once for each option of the group before the text is
    // asked for.
    void AddOptionParam(const RefRuneOption& option);
    std::string GetOptionString() const;

    int group_id;
    int idx = 0;  // the screen's own
    float param1 = 0, param2 = 0, param3 = 0;
};

}  // namespace tarnhold
