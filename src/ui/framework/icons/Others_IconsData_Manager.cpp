/*
 * Works out which sprite name stands for a reward, a unit type, a guild symbol or a place in a
 * list, and leaves the fetching to IconData. Names come from table rows, from the shipped lists or
 * from the code itself. A row's own picture goes before the general one of its type. answerWith
 * then delivers the sprite, as the return value or through the callback.
 */
#include "ui/framework/icons/Others_IconsData_Manager.h"

#include "core/constants/GameConst.h"
#include "core/text/Format.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/icons/ShippedAsset.h"

namespace tarnhold {
namespace {

struct IconNames {
    OrderedMap<std::string, std::vector<std::string>> lists;
    // The keys are the type numbers written as decimal text, as GetPaymentIcon looks them up with
    // std::to_string.
    OrderedMap<std::string, std::string> rewards;  // by reward type, where no row names one
    FIELDS(IconNames, lists, rewards)
};

const IconNames& iconNames() {
    return shippedAsset<IconNames>("Others_IconsData_Manager");
}

// Without a callback the sprite is returned. With one the return value is null even when the
// sprite was at hand, so callers must use one way or the other.
Shared<Sprite> answerWith(std::string_view name, SpriteCallback callback) {
    if (!callback) return IconData::GetSprite(name);
    IconData::GetSprite(name, std::move(callback));
    return {};
}

// Columns is deduced apart from Table, so that a column declared in a base class of the row type
// fits as well. An id without a row gives an empty name, just like a row whose column is empty.
template <class Table, class Columns>
std::string pictureOfRow(int id, std::string Columns::* column) {
    const Table* const row = RefDataManager::FindRefData<Table>(id);
    return row ? row->*column : "";
}

// Empty where the type's own picture serves.
std::string pictureOfReward(int type, int ref_id) {
    using namespace GameConst::RewardType;
    // A type may name pictures for some ids only: gold with ref_id 2 gives icon_goods_coinel02,
    // while ref_id 3 gives an empty name and GetPaymentIcon turns to the rewards list.
    switch (type) {
        case gold:
        case gold_by_league:
            return ref_id == 1 ? "icon_goods_coinel01" : ref_id == 2 ? "icon_goods_coinel02" : "";
        case cash:
        case cash_by_league:
            return ref_id == 1 ? "icon_goods_jewel04" : ref_id == 2 ? "icon_goods_jewel02" : "";
        case event_coin:
        case event_treasure:
            return pictureOfRow<RefEventCoin>(ref_id, &RefEventCoin::icon_coin);
        case card_ticket:
            return pictureOfRow<RefCardTicket>(ref_id, &RefCardTicket::custom_thumbnail);
        case card:
        case card_by_league:
            return pictureOfRow<RefActor>(ref_id, &RefActor::icon);
        case unpack_card_pack:
            return pictureOfRow<RefCardPack>(ref_id, &RefCardPack::icon);
        case honor_player_icon:
            return pictureOfRow<RefHonorPlayerIcon>(ref_id, &RefHonorPlayerIcon::icon);
        case skin:
            return pictureOfRow<RefSkin>(ref_id, &RefSkin::param3);
        case vip_package_piece:
        case vip_package_piece_mail:
            return pictureOfRow<RefVIPPackagePiece>(ref_id, &RefVIPPackagePiece::icon_image);
        default:
            return "";
    }
}

}  // namespace

Shared<Sprite> IconList::operator()(int index, SpriteCallback callback) const {
    const std::vector<std::string>* const list = iconNames().lists.find(std::string(name));
    // An unknown list counts as one of length 0, so the range test at the end fails and the null
    // pointer is never followed.
    const std::int64_t count = list ? std::ssize(*list) : 0;
    // Computed in 64 bits, since an extreme index minus first_index could overflow an int.
    std::int64_t at = std::int64_t{index} - first_index;
    if (at < 0 || at >= count) {
        // outside picks an entry here: none, first, second, last or nearest. With 4 names and
        // first_index 1, index 6 gives at = 5 and the choices -1, 0, 1, 3, 3; index 0 gives at =
        // -1, and the nearest is then 0.
        const std::int64_t instead[]{-1, 0, 1, count - 1, at < 0 ? 0 : count - 1};
        at = instead[outside];
    }
    // The range is tested again because a substitute can miss too: a list of one name has no
    // second, and an empty list has no first.
    return answerWith(at >= 0 && at < count ? (*list)[static_cast<std::size_t>(at)] : "", std::move(callback));
}

Shared<Sprite> FixedIcon::operator()(SpriteCallback callback) const {
    return answerWith(name, std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetPaymentIcon(int reward_type, int ref_id, SpriteCallback callback) {
    // Here ref_id is no row id but a rarity counted from 1: 3 is passed on as 2.
    if (reward_type == GameConst::RewardType::card_by_rarity) return GetCardIconRarity(ref_id - 1, std::move(callback));
    const std::string own = pictureOfReward(reward_type, ref_id);
    // IconData copies the name before it waits for anything, so a view of this local string is
    // enough.
    return answerWith(own.empty() ? iconNames().rewards.get(std::to_string(reward_type)) : own, std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetCardPowderIcon(int, SpriteCallback callback) {
    return answerWith("", std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetUnitType(const Row<RefActor>& actor, SpriteCallback callback) {
    // The number is padded to two digits, so role_type 3 asks for icon_type03. A missing row isn't
    // read, which the overload by id relies on.
    return answerWith(actor ? formatText("icon_type{0:D2}", actor->role_type) : "", std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetUnitType(int actor_id, SpriteCallback callback) {
    return GetUnitType(RefActor::GetActor(actor_id), std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetSNSIcon(std::string_view name, SpriteCallback callback) {
    return answerWith(name, std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetCashshopBtnState(int index, bool on, SpriteCallback callback) {
    // The state chooses the list and the index the place in it, so both lists need the same order.
    return IconList{on ? "shop_button_on" : "shop_button_off"}(index, std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetGuildIconSymbol(int key, SpriteCallback callback) {
    const std::string own = pictureOfRow<RefGuildImage>(key, &RefGuildImage::image);
    // Serves both a key without a row and a row that names no image.
    return answerWith(own.empty() ? "icon_guild_symbol01" : own, std::move(callback));
}

Shared<Sprite> Others_IconsData_Manager::GetBattlePassStepBuyBase(bool locked, SpriteCallback callback) {
    // The order in the list matters: index 0 is asked for when locked, index 1 otherwise.
    return IconList{"pass_step_buy"}(locked ? 0 : 1, std::move(callback));
}

}  // namespace tarnhold
