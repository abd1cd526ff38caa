/*
 * Finds the terms for unlocking a won chest and copies them into one struct, so that callers need
 * not know whether it is a card pack or a rune box.
 */
#include "ui/collection/packs/IBattlePack.h"

#include "refdata/battle/RefRune.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/packs/OpenPackData.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

using namespace collection;

namespace {

template <class Table>
std::optional<IBattlePack> termsIn(int id) {
    const auto row = RefDataManager::GetRefData<Table>(id);
    if (!row) return {};
    return IBattlePack{row->payment_type(), row->payment_ref_id(), row->payment_cost(), row->full_wait_time_sec(),
                       row->cost_interval()};
}

}  // namespace

// The reward type chooses the table, because cardpack_ref_id alone does not tell which one it
// belongs to. Another type gives none, just as a missing row does.
std::optional<IBattlePack> IBattlePack::of(const UserCardPackSlot& slot) {
    if (slot.reward_type == RewardType::unpack_card_pack) return termsIn<RefCardPackSlot>(slot.cardpack_ref_id);
    if (slot.reward_type == RewardType::rune_box) return termsIn<RefRunePackSlot>(slot.cardpack_ref_id);
    return {};
}

std::string IBattlePack::iconOf(const UserCardPackSlot& slot) {
    return OpenPackData(slot.reward_type, slot.cardpack_ref_id).modelName();
}

}  // namespace tarnhold
