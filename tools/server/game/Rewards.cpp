#include "server/game/Rewards.h"

#include <algorithm>

#include "core/GameConst.h"
#include "core/constants/NetConst.h"

namespace tarnhold::server {
namespace {

namespace RewardType = GameConst::RewardType;

// What is only counted: the player's cell, and the one of the rewards that are shown.
struct Currency {
    int type;
    const char* path;
    const char* column;
    const char* shown;
};
constexpr Currency currencies[] = {
    {RewardType::gold, "/user/game", "gold", "reward_gold"},
    {RewardType::cash, "/user/game", "cash_system", "reward_cash"},
    {RewardType::castle_exp, "/user/game", "castle_exp", "reward_castle_exp"},
    {RewardType::season_point, "/user/coin", "season_point", "reward_season_point"},
    {RewardType::coop_ticket, "/user/coin", "coop_ticket_system", "reward_coop_pve_ticket"},
    {RewardType::guild_token, "/user/coin", "guild_token", "reward_guild_token"},
    {RewardType::battle_pass_point, "/user/battlepass", "point", "reward_battle_pass_point"},
};

const Currency& currencyOf(int type) {
    const auto found = std::ranges::find(currencies, type, &Currency::type);
    if (found == std::end(currencies)) throw Refusal(NetConst::ErrorCode::NOT_IMPLEMENTED);
    return *found;
}

}  // namespace

void grant(Dealing& dealing, const Reward& reward) {
    if (reward.type == RewardType::card) {
        GameServer::addCard(dealing.player, reward.ref_id, reward.amount);
        return dealing.rewards.add("array_reward_card_item", rowOf({{"ref_id", reward.ref_id},
                                                                    {"original_count", reward.amount},
                                                                    {"actual_count", reward.amount},
                                                                    {"gold", 0}}));
    }
    const Currency& currency = currencyOf(reward.type);
    dealing.player.rows.row(currency.path).add(currency.column, reward.amount);
    dealing.rewards.add(currency.shown, reward.amount);
}

void pay(Dealing& dealing, int type, int amount) {
    const Currency& currency = currencyOf(type);
    SyncRow& purse = dealing.player.rows.row(currency.path);
    if (purse.number(currency.column) < amount)
        throw Refusal(type == RewardType::cash ? NetConst::ErrorCode::NOT_ENOUGH_CASH
                                               : NetConst::ErrorCode::NOT_ENOUGH_GOLD);
    purse.add(currency.column, -amount);
}

}  // namespace tarnhold::server
