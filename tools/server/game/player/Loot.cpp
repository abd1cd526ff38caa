/*
 * Draws gold, cards and runes by chance, grants them to the player and notes what the client is to
 * show. Draws from tables end in drawPlace, which turns weights into an index, so a filter that no
 * row passes ends in its refusal. Packs, tickets and rune boxes grant inside an inner Dealing and
 * add its rewards as the content of one entry. The functions that draw without a box put theirs
 * straight into the Dealing they are given.
 */
#include "server/game/player/Loot.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRune.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "server/game/Rewards.h"

namespace tarnhold::server {
namespace {

namespace Type = GameConst::RewardType;

constexpr int stacks_of_a_rarity = 3;  // the cards of a pack come in a few stacks
constexpr int additional_option = 2;   // a type of RefRuneOption

// What is granted inside is shown as the content of a box.
JsonObject contentOf(Dealing& dealing, const std::function<void(Dealing&)>& fill) {
    // Server and player are shared with the outer Dealing, so a grant in here reaches the player
    // at once; the list of shown rewards is separate.
    Dealing box{dealing.server, dealing.player};
    fill(box);
    return tableOf({box.rewards.row()});
}

// Tier and role 0 are any. Where the league has no such card yet, those that come first are drawn from.
// The spell that is in every hand grows with the keep, and no copies of it are collected.
int drawCard(GameServer& server, int league, int rarity, int tier, int role) {
    const auto fits = [&](const RefActor& card) {
        return card.id != Const::ActorID_Spell_Seer && server.find<RefLeague>(card.unlock_league_ref_id) &&
               card.rarity == rarity && (tier <= 0 || card.tier == tier) && (role <= 0 || card.role_type == role);
    };
    // The lowest league that unlocks a fitting card. With fitting cards from league 4 on, a player
    // of league 2 draws among those of league 4, and one of league 6 among those up to 6. If none
    // fits, the draw is refused.
    int first = std::numeric_limits<int>::max();
    for (const auto& [id, card] : server.rows<RefActor>())
        if (fits(*card)) first = std::min(first, card->unlock_league_ref_id);
    const auto open = [&](const RefActor& card) {
        return fits(card) && card.unlock_league_ref_id <= std::max(league, first);
    };
    // The filter answers true or false, which become the weights 1 and 0, so all open cards have
    // the same chance.
    return drawRow<RefActor>(server, open).id;
}

// Some packs exist in one league only.
const RefCardPackResult& resultOf(const GameServer& server, int pack, int league) {
    // The row of exactly this league goes first; otherwise the pack's first row in the table
    // stands in for it.
    if (const auto* result = server.find<RefCardPackResult>(RefCardPackResult::MakeKey(pack, league))) return *result;
    for (const auto& [key, result] : server.rows<RefCardPackResult>())
        if (result->card_pack_ref_id == pack) return *result;
    throw Refusal(NetConst::ErrorCode::INVALID_REFERENCES);
}

// Gives the ids joined by commas, such as "12,40". The config row, drawn by weight among those of
// the rune's rarity, sets the rarity of up to two options; a rarity of 0 leaves that one out.
std::string drawAdditionalOptions(GameServer& server, int rune_rarity) {
    const auto& config = drawRow<RefRuneAdditionalOptionConfig>(
        server, [&](const auto& row) { return row.rarity == rune_rarity ? row.weight : 0; });
    std::string ids;
    int group = 0;  // no two of a kind
    for (const int rarity : {config.sub_option_rarity1, config.sub_option_rarity2}) {
        if (rarity == 0) continue;
        const auto& option = drawRow<RefRuneOption>(server, [&](const RefRuneOption& row) {
            return row.type == additional_option && row.rarity == rarity &&
                   RefRuneOptionExtention::GetGroupId(row) != group;
        });
        group = RefRuneOptionExtention::GetGroupId(option);
        ids += (ids.empty() ? "" : ",") + std::to_string(option.rune_option_id);
    }
    return ids;
}

}  // namespace

// The place is that of the first running sum above the draw. Weights {0, 3, 1} give sums {0, 3,
// 4}: a draw of 2.9 lands on place 1, and one of 3 on place 2. A weight of 0 repeats the sum
// before it and so is not chosen.
int drawPlace(PrivateRandom& luck, const std::vector<double>& weights) {
    std::vector<double> sums(weights.size());
    std::partial_sum(weights.begin(), weights.end(), sums.begin());
    if (sums.empty() || sums.back() <= 0) throw Refusal(NetConst::ErrorCode::INVALID_REFERENCES);
    return static_cast<int>(std::ranges::upper_bound(sums, luck.NextDouble() * sums.back()) - sums.begin());
}

void openPack(Dealing& dealing, int pack, int league, float rate) {
    openPackAs(dealing, pack, league, pack, rate);
}

// `pack` decides what is drawn, `named` only which pack the client is told it came from.
void openPackAs(Dealing& dealing, int pack, int league, int named, float rate) {
    const JsonObject content = contentOf(dealing, [&](Dealing& box) { drawFromPack(box, pack, league, rate); });
    dealing.rewards.add("array_card_pack_unpack_result",
                        rowOf({{"card_pack_ref_id", named}, {"array_reward_data_set", content}}));
}

void drawCards(Dealing& dealing, int copies, int league, int rarity, int tier, int role) {
    std::map<int, int> cards;
    // Each round takes an equal share of what is left, so nothing is lost to rounding: 5 copies
    // become stacks of 1, 2 and 2. Stacks that draw the same card are added up in the map. Zero or
    // negative copies draw nothing.
    for (int stacks = std::min(copies, stacks_of_a_rarity); stacks > 0; --stacks) {
        cards[drawCard(dealing.server, league, rarity, tier, role)] += copies / stacks;
        copies -= copies / stacks;
    }
    for (const auto& [card, count] : cards) grant(dealing, {Type::card, card, count});
}

void drawFromPack(Dealing& dealing, int pack_id, int league, float rate) {
    GameServer& server = dealing.server;
    const auto& pack = server.row<RefCardPack>(pack_id);
    const auto& result = resultOf(server, pack_id, league);
    grant(dealing, {Type::gold, 0, server.luck.Next(result.gold_min, result.gold_max + 1)});
    const int archers = pack_id == tutorial_pack ? 2 : 0;  // among its common cards
    grant(dealing, {Type::card, Const::ActorID_Archer, archers});
    int rarity = 0;
    // The order of the list matters: the counter makes Normal rarity 1 and Hero rarity 5.
    for (const float share : {result.Normal(), result.Rare(), result.Unique(), result.Legend(), result.Hero()}) {
        ++rarity;
        // The fraction becomes a chance of one more copy: 2.3 gives 2 copies, and 3 in about three
        // cases of ten. Truncating without the random part would always lose it.
        const int copies = static_cast<int>(share * rate + server.luck.NextDouble());
        // The archers granted above count as common cards, so they are taken off here to keep the
        // total. With fewer than two commons the difference is negative, and drawCards adds none.
        drawCards(dealing, rarity == 1 ? copies - archers : copies, league, rarity, pack.tier_type, pack.role_type);
    }
}

void openTicket(Dealing& dealing, int ticket_id) {
    GameServer& server = dealing.server;
    const auto& ticket = server.row<RefCardTicket>(ticket_id);
    // The leading 0 shifts the places, so that the drawn place is the rarity itself. The same goes
    // for the weights in drawRuneRarity.
    std::vector<double> odds{0, ticket.rarity_1, ticket.rarity_2, ticket.rarity_3, ticket.rarity_4, ticket.rarity_5};
    const int card =
        drawCard(server, dealing.player.league(), drawPlace(server.luck, odds), ticket.tier, ticket.role_type);
    const JsonObject content = contentOf(dealing, [&](Dealing& box) { grant(box, {Type::card, card, 1}); });
    dealing.rewards.add("array_card_ticket", rowOf({{"ticket_id", ticket_id}, {"reward_data_set", content}}));
}

int drawRuneRarity(GameServer& server, int league) {
    const auto& odds = server.row<RefRunePackDropWeight>(league);
    const std::vector weights{0, odds.normal_weight, odds.rare_weight, odds.unique_weight, odds.legend_weight};
    return drawPlace(server.luck, {weights.begin(), weights.end()});
}

void openRuneBox(Dealing& dealing, int box_id, int league) {
    const auto& box = dealing.server.row<RefRuneBox>(box_id);
    // A rarity of 0 in the box leaves it to the league's weights; any other is fixed.
    const int rarity = box.rarity != 0 ? box.rarity : drawRuneRarity(dealing.server, league);
    const JsonObject content = contentOf(dealing, [&](Dealing& inside) { drawRune(inside, rarity, box.type); });
    dealing.rewards.add("array_rune_box", rowOf({{"rune_box_id", box_id}, {"reward_data_set", content}}));
}

int drawRune(Dealing& dealing, int rarity, int type) {
    const auto weigh = [&](const RefRune& rune) {
        return rune.rarity == rarity && (type == 0 || rune.type == type) ? rune.weight : 0;
    };
    return makeRune(dealing, drawRow<RefRune>(dealing.server, weigh).rune_id);
}

// Always in a new slot: the client would take one in an emptied slot for seen.
int makeRune(Dealing& dealing, int rune_id) {
    GameServer& server = dealing.server;
    const auto& rune = server.row<RefRune>(rune_id);
    const auto& set = drawRow<RefRuneSetOption>(
        server, [&](const RefRuneSetOption& row) { return row.min_rarity <= rune.rarity ? row.weight : 0; });
    // Counting rows gives a free slot only while emptied slots keep their row. Erasing one would
    // let this number meet a slot in use.
    const int slot = static_cast<int>(dealing.player.rows.table("/user/rune/inventory").size()) + 1;
    dealing.player.rows.add("/user/rune/inventory", slot,
                            rowOf({{"slot_id", slot},
                                   {"rune_id", rune_id},
                                   {"main_option_id", rune.main_option_id},
                                   {"additional_option_id", drawAdditionalOptions(server, rune.rarity)},
                                   {"set_option_id", set.set_option_id},
                                   {"status", 0}}));
    dealing.rewards.add("array_rune", rowOf({{"slot_id", slot}}));
    return slot;
}

}  // namespace tarnhold::server
