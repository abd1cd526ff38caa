/*
 * Keeps the player's card packs, shop offers and unlocking slots as the server sends them, and
 * finds what a pack yields. The constructor ties each path to its table; for the pack and the
 * slots, a hook turns the ticks that remain into a point in time on arrival. Update takes in the
 * trial results, which FindCardPackResult asks for before it turns to the design tables. The
 * functions at the end read a result's shares by rarity.
 */
#include "userdata/cards/CardPackManager.h"

#include <array>

#include "core/constants/ActorConst.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/growth/SkillManager.h"

namespace tarnhold {
namespace {

namespace PackRarity = GameConst::RefActor::Rarity;

// From least to most worth. The functions below go by this order, not by the numbers of the
// rarities.
constexpr std::array rarities_by_worth{PackRarity::normal, PackRarity::rare, PackRarity::unique, PackRarity::hero,
                                       PackRarity::legend};

float shareOf(const ICardPackResult& result, int rarity) {
    switch (rarity) {
        case PackRarity::normal:
            return result.Normal();
        case PackRarity::rare:
            return result.Rare();
        case PackRarity::unique:
            return result.Unique();
        case PackRarity::legend:
            return result.Legend();
        case PackRarity::hero:
            return result.Hero();
    }
    return 0;
}

}  // namespace

CardPackManager::CardPackManager() {
    hold("/user/cardpack", user_card_pack, &UserCardPack::UpdateRenewTime);
    hold("/user/cardpack/gacha", dic_gacha);
    hold("/user/cardpack/slot", dic_cardpack_slot, &UserCardPackSlot::UpdateEndTimes);
    hold("/user/cardpack/gacha/acc/buy", dic_cardpack_gacha_acc_buy);
    hold("/user/cardpack/gacha/acc/buy/reward", dic_cardpack_gacha_acc_buy_reward);
}

void CardPackManager::Update(const RowList<ClientABCardPackResult>& results) {
    SharedDataBase::Replace(dic_client_ab_cardpack_result, results);
    // The table above follows the latest answer, but this one only gains missing keys: if a pack's
    // result was A and is now B, trialResult still gives A.
    for (const auto& [key, result] : dic_client_ab_cardpack_result)
        if (!dic_runtime_cardpack_result.contains(result->GetKey()))
            dic_runtime_cardpack_result.add(result->GetKey(), result);
    UpdateRevision();
}

// The results that the account was first told outlast a reset; only ForgetAccount drops them.
void CardPackManager::Reset() {
    SyncHandler::Reset();
    dic_client_ab_cardpack_result.clear();
}

void CardPackManager::ForgetAccount() {
    dic_runtime_cardpack_result.clear();
}

Shared<UserCardPackSlot> CardPackManager::in_release_slot_data() const {
    // A slot in progress whose time has run out counts as open and is passed over, though its
    // status is still progress.
    for (const auto& [id, slot] : dic_cardpack_slot)
        if (slot->slot_status >= GameConst::CardPackSlot::SlotStatus::progress && !slot->is_open()) return slot;
    return {};
}

Row<ICardPackResult> CardPackManager::trialResult(int pack_id, int league_id) const {
    return dic_runtime_cardpack_result.get(RefCardPackResult::MakeKey(pack_id, league_id));
}

Row<ICardPackResult> ClientCardPackResultSearcher::FindCardPackResult(const RefCardPack& pack, int league_id) {
    constexpr int drop_type_trial = 6;
    if (pack.id == 201 || pack.id == 202)
        throw ArgumentError("Invalid Call : cardpack id 201 or 202 is use RefCardPackResult2 ");
    // Without a trial for this pack and league, the pack goes on to the design tables.
    if (pack.drop_type == drop_type_trial)
        if (const auto trial = userData().card_pack_manager()->trialResult(pack.id, league_id)) return trial;
    // A row under the bare pack id holds for all leagues and goes before one made for a single
    // league.
    if (const auto in_every_league = RefDataManager::GetRefData<RefCardPackResult>(pack.id)) return in_every_league;
    return RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(pack.id, league_id));
}

// Walks down from legend and stops at the first share above 0; a result with no shares at all
// gives normal.
int CardPackResultExtention::getMaxObtainableRarity(const ICardPackResult& result) {
    for (auto rarity = rarities_by_worth.rbegin(); rarity != rarities_by_worth.rend(); ++rarity)
        if (shareOf(result, *rarity) > 0) return *rarity;
    return PackRarity::normal;
}

int CardPackResultExtention::getMinObtainableRarity(const ICardPackResult& result) {
    for (const int rarity : rarities_by_worth)
        if (shareOf(result, rarity) > 0) return rarity;
    return PackRarity::normal;
}

float CardPackResultExtention::getResultValue(const ICardPackResult& result, int rarity, bool with_skill,
                                              int skill_level) {
    if (!with_skill) return shareOf(result, rarity);
    return shareOf(result, rarity) *
           SkillExtensionClass::getSkillLevel_ValueRate(GameConst::Skill::ID::skill_id_match_card_pack, skill_level);
}

int CardPackResultExtention::getTotalFixedValue(const ICardPackResult& result, bool with_skill, int skill_level) {
    int cards = 0;
    for (const int rarity : rarities_by_worth)
        cards += toInt32(getResultValue(result, rarity, with_skill, skill_level));
    return cards;
}

}  // namespace tarnhold
