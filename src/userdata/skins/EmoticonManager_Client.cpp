/*
 * Sorts the emoticons into those the player has and the rest, and keeps the deck of chosen ones in
 * the account's preferences. Initialize clears everything, builds an EmoticonInfo for each table
 * row and then loads the deck, in that order because a first deck is filled from the owned
 * emoticons. Later CheckAndUpdateAquired moves newly owned ones across, and UpdateDeckSlot changes
 * the deck and writes it out. Both raise a revision counter, by which a caller can notice the
 * change.
 */
#include "userdata/skins/EmoticonManager_Client.h"

#include <algorithm>

#include "core/constants/PrefKeys.h"
#include "core/constants/ShopConst.h"
#include "core/services/LocalPref.h"
#include "core/text/Pieces.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/SharedDataManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

RowList<EmoticonInfo> inShownOrder(const RowMap<EmoticonInfo>& emoticons) {
    RowList<EmoticonInfo> list = rowsIn(emoticons);
    // The stable sort leaves emoticons with the same view_sequence in the order that rowsIn gave
    // them.
    std::ranges::stable_sort(list, {}, [](const auto& emoticon) { return emoticon->view_sequence(); });
    return list;
}

bool isDeckSlot(int slot) {
    return slot >= 0 && slot < EmoticonManager_Client::deck_slot_count;
}

}  // namespace

EmoticonInfo::EmoticonInfo(Row<RefEmoticon> emoticon)
    : CosmeticOffer({-1, GameConst::Purchase::ProductType::Emoticon_InGame,
                     GameConst::Purchase::ProductType::Emoticon_InGameDiscount,
                     GameConst::Purchase::ProductType::Emoticon_OutGame,
                     GameConst::Purchase::ProductType::Emoticon_OutGameDiscount}),
      _emoticon(std::move(emoticon)) {
    // emoticon_id() reads through the row, so without one the offer keeps its initial state: no
    // sale and product type -1.
    if (!_emoticon) return;
    SetupTime(userData().shared_data_manager()->dic_emoticon().get(emoticon_id()).get());
    SetBuyInfo(RefDataManager::GetRefData<RefEmoticonPromotion>(emoticon_id()), _emoticon->promotion_type);
}

bool EmoticonInfo::isDiscountedThisSeason() const {
    return EmoticonManager_Client::CheckDiscount(emoticon_id());
}

Ptr<EmoticonManager_Client> EmoticonManager_Client::instance() {
    return userData().keeper<EmoticonManager_Client>();
}

bool EmoticonManager_Client::IsValidSingleInstance() {
    // The first test guards the second, so userData() isn't called before the user data exists.
    return UserDataManager::is_instance_created() && userData().hasKeeper<EmoticonManager_Client>();
}

// Static because it already runs while the manager's constructor builds its infos, through
// RefreshProductType.
bool EmoticonManager_Client::CheckDiscount(int emoticon_id) {
    const auto season =
        userData().shared_data_manager()->dic_emoticon_dc().get(SkinManager_Client::current_season_key());
    return season && std::ranges::count(season->discount_emoticon_id, emoticon_id) > 0;
}

void EmoticonManager_Client::Initialize() {
    Clear();
    LoadEmoticionInfos();
    LoadDeckInfo();
}

void EmoticonManager_Client::Clear() {
    dic_aquireds.clear();
    dic_not_aquireds.clear();
    deck_slot_ids = {};
}

void EmoticonManager_Client::LoadEmoticionInfos() {
    // Doesn't empty the maps itself. Without a Clear before it, an emoticon gained since the last
    // load would stand in both.
    for (const auto& [id, row] : allRows<RefEmoticon>()) {
        const auto emoticon = makeShared<EmoticonInfo>(row);
        // A free emoticon counts as owned without a player row. This is decided only here;
        // CheckAndUpdateAquired looks at the rows alone.
        const bool has = emoticon->is_free() || userData().skin_manager()->HasEmoticon(id);
        (has ? dic_aquireds : dic_not_aquireds).set(id, emoticon);
    }
    _aquire_revision = 0;
}

void EmoticonManager_Client::LoadDeckInfo() {
    _deck_revision = 0;
    const std::string stored = LocalPref::getStringPrivate(Const::PrefID_New_Emoticon_Id, "");
    if (stored.empty()) {  // none was chosen yet
        const auto owned = aquried_array();
        // With three owned emoticons, slots 0 to 2 are filled and the others keep the 0 that Clear
        // gave them. This default isn't stored.
        for (std::size_t slot = 0; slot < std::min(owned.size(), deck_slot_ids.size()); ++slot)
            deck_slot_ids[slot] = owned[slot]->emoticon_id();
        return;
    }
    const std::vector<std::string> parts = piecesOf(stored, ',');
    // "12,0,7" fills slots 0 to 2 and leaves the rest as they are. Pieces beyond the last slot are
    // ignored, and one that isn't a number becomes 0.
    for (std::size_t slot = 0; slot < std::min(parts.size(), deck_slot_ids.size()); ++slot)
        deck_slot_ids[slot] = decimalIn(parts[slot]).value_or(0);
}

void EmoticonManager_Client::CheckAndUpdateAquired() {
    const std::size_t before = dic_aquireds.size();
    for (const auto& [slot, owned] : userData().skin_manager()->dic_emoticon())
        if (const auto emoticon = dic_not_aquireds.get(owned->emoticon_id)) {
            // The local handle keeps the info alive between the two maps, so screens that hold it
            // see the same object afterwards.
            dic_not_aquireds.remove(owned->emoticon_id);
            dic_aquireds.set(owned->emoticon_id, emoticon);
        }
    if (dic_aquireds.size() != before) ++_aquire_revision;
}

RowList<EmoticonInfo> EmoticonManager_Client::aquried_array() const {
    return inShownOrder(dic_aquireds);
}

RowList<EmoticonInfo> EmoticonManager_Client::not_aquried_array() const {
    return inShownOrder(dic_not_aquireds);
}

bool EmoticonManager_Client::UpdateDeckSlot(int slot, int emoticon_id) {
    if (!isDeckSlot(slot)) return false;
    deck_slot_ids[slot] = emoticon_id;
    std::string text;
    // Writes all the slots, the empty ones as 0, so the text is never empty and LoadDeckInfo won't
    // fill in its default again.
    for (const int id : deck_slot_ids) text += (text.empty() ? "" : ",") + std::to_string(id);
    LocalPref::setStringPrivate(Const::PrefID_New_Emoticon_Id, text);
    ++_deck_revision;
    return true;
}

Shared<EmoticonInfo> EmoticonManager_Client::GetDeckEmoticonInfo(int slot) const {
    // The lookup covers owned emoticons only, so a stored id that the player doesn't have gives
    // null.
    return isDeckSlot(slot) ? GetAquiredEmoticonInfo(deck_slot_ids[slot]) : nullptr;
}

bool EmoticonManager_Client::IsDeckRegistered(int id) const {
    return std::ranges::count(deck_slot_ids, id) > 0;
}

}  // namespace tarnhold
