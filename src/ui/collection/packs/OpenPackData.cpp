/*
 * Turns the rewards of an answer into a list of entries that can be revealed one after the other,
 * and works out what the player owned before them. The factories filter and order the entries, and
 * extras are appended behind them. Build then walks the entries of the waiting packs and subtracts
 * them from the current account, so it needs packs that are already filled and an account that
 * already includes their contents.
 */
#include "ui/collection/packs/OpenPackData.h"

#include "refdata/battle/RefRune.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "userdata/events/EventManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {

using namespace collection;

namespace {

// Without those that this client doesn't know: it can't show them.
std::vector<PackContainData> containedCards(const RewardDataSetForClient& set) {
    std::vector<PackContainData> items;
    // The copies go to amount and the gold to rep_gold_amount, so that Build can take each of them
    // back from its own total.
    for (const auto& card : set.array_reward_card_item)
        if (RefDataManager::ContainsRefData<RefActor>(card.ref_id))
            items.push_back({RewardType::card, card.ref_id, card.actual_count, card.gold});
        else
            logWarning(formatText("a chest holds the unknown card {0}", card.ref_id));
    return items;
}

std::vector<PackContainData> containedRunes(const RewardDataSetForClient& set) {
    std::vector<PackContainData> items;
    // The fourth field is left out and stays 0, so a rune never counts as replaced by gold.
    for (const auto& rune : set.array_rune) items.push_back({RewardType::rune, rune.slot_id, 1});
    return items;
}

// Table is deduced from the member pointer, so the column alone picks the table:
// &RefCardPack::icon reads a RefCardPack row. An id without a row is logged and gives an empty
// name.
template <class Table>
std::string modelNameIn(std::string Table::* column, int id, std::string_view complaint) {
    if (const auto row = RefDataManager::GetRefData<Table>(id)) return (*row).*column;
    logError(formatText(complaint, id));
    return {};
}

}  // namespace

OpenPackData OpenPackData::of(int type, int id, const Shared<RewardDataSetForClient>& contents) {
    OpenPackData pack(type, id);
    // Without contents the pack still carries its type and id, but has no entries; Current would
    // throw on it.
    if (!contents) return pack;
    auto& items = pack.pack_contains;
    items = type == RewardType::rune_box ? containedRunes(*contents) : containedCards(*contents);
    if (contents->reward_gold > 0) items.push_back({RewardType::gold, 0, contents->reward_gold});
    if (contents->reward_cash > 0) items.push_back({RewardType::cash, 0, contents->reward_cash});
    if (const auto& tokens = contents->array_reward_event_token; !tokens.empty())
        items.push_back({RewardType::event_treasure, tokens[0].ref_id, tokens[0].count});
    return pack;
}

std::optional<OpenPackData> OpenPackData::ofOneRarity(const RewardDataSetForClient& rewards) {
    const std::vector<PackContainData> cards = containedCards(rewards);
    if (cards.empty()) return {};
    // The actor is dereferenced without a check. This relies on containedCards having dropped the
    // ids that RefActor doesn't know.
    const auto rarityOf = [](const PackContainData& card) { return RefActor::GetActor(card.id)->rarity; };
    const int rarity = rarityOf(cards[0]);
    for (const PackContainData& card : cards)
        if (rarityOf(card) != rarity) return {};
    // The id is derived from the shared rarity: cards of rarity 3 give 503. Gold, runes and tokens
    // of the set are neither compared nor added.
    OpenPackData pack(RewardType::card_by_rarity, 500 + rarity);
    pack.pack_contains = cards;
    return pack;
}

// Extras go to the end of the same list, so they are revealed after the pack's own entries, and
// the last extra_count() entries are the extras.
void OpenPackData::AddExtra(const PackContainData& item) {
    pack_contains.push_back(item);
    ++_extra_count;
}

void OpenPackData::addExtras(const RewardDataSetForClient& rewards) {
    for (const PackContainData& card : containedCards(rewards)) AddExtra(card);
    for (const PackContainData& rune : containedRunes(rewards)) AddExtra(rune);
}

std::int64_t OpenPackData::replaced_gold_amount() const {
    std::int64_t rep_gold = 0;
    for (const PackContainData& item : pack_contains) rep_gold += item.rep_gold_amount;
    return rep_gold;
}

std::string OpenPackData::modelName() const {
    switch (_reward_type) {
        case RewardType::card_ticket:
            return modelNameIn(&RefCardTicket::custom_thumbnail, _ref_id, "Unknown CardTicket Exception {0}");
        case RewardType::unpack_card_pack:
            return modelNameIn(&RefCardPack::icon, _ref_id, "Unknown Cardpack Exception {0}");
        case RewardType::rune_box:
            return modelNameIn(&RefRuneBox::custom_thumbnail, _ref_id, "Unknown RuneBox Exception {0}");
        default:
            return {};
    }
}

void AquirePrepareData::Build(const std::deque<OpenPackData>& packs) {
    // Starts from the present totals and walks back. With 30 copies of a card now and packs that
    // bring 4 and 6 of it, 20 remain as the count before.
    card_items.clear();
    for (const auto& card : userData().card_list()) card_items[card->ref_id] = card->count;
    typed_amount = {{RewardType::gold, userData().game_data()->gold},
                    {RewardType::cash, userData().game_data()->Cash()}};
    if (const auto token = userData().event_manager()->GetValidUserEventToken())
        typed_amount[RewardType::event_treasure] = token->count;
    for (const OpenPackData& pack : packs)
        for (const PackContainData& item : pack.contain_all()) {
            (item.reward_type == RewardType::card ? card_items[item.id] : typed_amount[item.reward_type]) -=
                item.amount;
            // Gold paid in place of copies is part of the account's gold too. With 1000 gold now
            // and 50 of it from such copies, the count before is 950.
            typed_amount[RewardType::gold] -= item.rep_gold_amount;
        }
}

}  // namespace tarnhold
