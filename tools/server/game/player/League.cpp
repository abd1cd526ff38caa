// The ladder: the points and the gold that matches bring, leagues, and the milestones between them.
#include "server/game/player/League.h"

#include <algorithm>

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefBuff.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefVIP.h"
#include "server/game/Rewards.h"
#include "server/game/player/Honors.h"
#include "server/game/player/Mail.h"
#include "server/game/player/Research.h"
#include "server/game/shop/Selling.h"
#include "server/game/social/Profiles.h"
#include "server/game/social/Residents.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Match = GameConst::MatchType;
namespace Type = GameConst::RewardType;

constexpr const char* milestones = "/user/milestone/league";

SyncRow& standing(Dealing& dealing) {
    return dealing.player.rows.row("/user/league");
}

const RefLeague& ownLeague(Dealing& dealing) {
    return dealing.server.row<RefLeague>(dealing.player.league());
}

// The row of a table of buffs for one of the player's that still runs; none without one.
template <class Effect>
const Effect* runningBuff(Dealing& dealing) {
    for (const auto& [slot, buff] : dealing.player.rows.table("/user/buff"))
        if (const Effect* effect = dealing.server.find<Effect>(buff.integer("buff_id"));
            effect && buff.number("expire_remain_time_tick") > dealing.now())
            return effect;
    return nullptr;
}

// ---- points

// A defeat costs two thirds of what a victory brings. A guard takes it in the player's place.
int pointsLost(Dealing& dealing, MatchEndSecondAckMember& ack) {
    const RefLeague& league = ownLeague(dealing);
    const int floor = runningBuff<RefBuff_PreventLeagueDegrade>(dealing) ? league.cutline_point : 0;
    const int loss = std::clamp(standing(dealing).integer("cur_point") - floor, 0, league.point_base * 2 / 3);
    if (loss == 0 || dealing.player.rows.row("/user/coin").number("penalty_guard") == 0) return loss;
    pay(dealing, Type::penalty_guard, 1);
    ack.match_result.set("penalty_guard_cp", loss);
    return 0;
}

// The player keeps its cards, also after falling back. Heroes are bought, or come with milestones.
void reachForTheFirstTime(Dealing& dealing, const RefLeague& league) {
    for (const int card : dealing.server.cardsOfLeague(league.id))
        if (!dealing.server.isHero(card) && !dealing.player.rows.find("/user/card", card))
            dealing.server.addCard(dealing.player, card, 0);
    grant(dealing, {Type::penalty_guard, 0, league.on_max_league_change_penalty_guard});
    if (league.id == dealing.server.rows<RefLeague>().rbegin()->first)
        advanceMission(dealing, IconMission::last_league);
}

// ---- gold

// What a streak, a buff, research and the VIP level add to a victory.
float goldBonus(Dealing& dealing, int match_type, int streak, const RefVIPBenefits& vip) {
    float bonus = 0;
    for (const auto& [key, row] : dealing.server.rows<RefMatchRewardByStreak>())
        if (row->match_type == match_type && row->streak <= streak)
            bonus = std::max(bonus, row->reward_gold_bonus_ratio);
    if (const auto* buff = runningBuff<RefBuff_MatchRewardBonus>(dealing))
        bonus += match_type == Match::ranked ? buff->ranked_gold_bonus_win : buff->casual_gold_bonus_win;
    return bonus + researchValue(dealing, GameConst::Skill::ID::skill_id_match_win_gold) + vip.match_reward_gold_add;
}

// What burning events add to the gold of a ranked match doesn't count towards the day's limit.
void payBurningGold(Dealing& dealing, int gold) {
    for (const auto& [id, panel] : dealing.server.rows<RefEventPanelBurning>()) {
        const auto* event = dealing.server.find<RefEventBurning>(id);
        const int bonus = toInt32(static_cast<float>(gold) * panel->bonus_gold_ratio);
        if (!event || event->burn_type != GameConst::EventBurning::BurnType::Ranked_Bonus_Gold || bonus <= 0 ||
            !isBetween(dealing.now(), panel->time_event_beg, panel->time_event_end))
            continue;
        grant(dealing, {Type::gold, 0, bonus});
        dealing.rewards.add(
            "array_burning_event_bonus",
            rowOf({{"event_id", id}, {"bonus_amount", bonus}, {"bonus_ratio", panel->bonus_gold_ratio}}));
    }
}

// Up to the day's limit, which VIPs raise by so many per cent. A ranked match that isn't won has a small consolation.
void payGold(Dealing& dealing, const PlayedMatch& match, int streak) {
    const auto& vip = dealing.server.row<RefVIPBenefits>(dealing.player.rows.row("/user/vip").integer("vip_level"));
    SyncRow& today = dealing.player.rows.row("/user/match/reward");
    for (const auto& [key, daily] : dealing.server.rows<RefMatchRewardByDaily>()) {
        if (daily->match_type != match.match_type || daily->league_id != dealing.player.league()) continue;
        int gold = match.match_type == Match::ranked ? ownLeague(dealing).lose_reward_value : 0;
        if (match.result == PlayedMatch::won)
            gold =
                static_cast<int>(daily->reward_gold_amount * (1 + goldBonus(dealing, match.match_type, streak, vip)));
        const int limit = daily->daily_reward_gold_limit * (100 + toInt32(vip.victory_gold_max)) / 100;
        gold = std::clamp(limit - today.integer("consumed_gold_amount"), 0, gold);
        today.add("consumed_gold_amount", gold);
        grant(dealing, {Type::gold, 0, gold});
        if (match.match_type == Match::ranked) payBurningGold(dealing, gold);
    }
}

void endMatch(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember& ack) {
    ack.match_result.set("streak", -1);  // other matches leave the streak of quests alone
    if (match.match_type == Match::casual) payGold(dealing, match, 0);
    if (match.match_type != Match::ranked) return;

    const int streak = streakOf(dealing.player, Match::ranked);
    reachMission(dealing, IconMission::streak, streak);
    payGold(dealing, match, streak);
    const int delta = match.result == PlayedMatch::won    ? ownLeague(dealing).point_base
                      : match.result == PlayedMatch::lost ? -pointsLost(dealing, ack)
                                                          : 0;
    moveTo(dealing, standing(dealing).integer("cur_point") + delta);
    rankTopLeague(dealing.server);
    ack.match_result.set("point", standing(dealing).integer("cur_point"));
    ack.match_result.set("point_delta", delta);
    ack.match_result.set("streak", streak);
}

// Every day with a visit brings the guards of the player's league.
void beginDay(Dealing& dealing) {
    SyncRows& rows = dealing.player.rows;
    const std::int64_t tomorrow = dealing.server.clock.nextDay();
    rows.add("/user/match/reward", 0, rowOf({{"consumed_gold_amount", 0}}))
        .countDown("reward_update_remain_time_tick_daily", tomorrow);
    rows.add("/user/league/penaltyguard", 0, rowOf({})).countDown("next_reset_remain_time_tick", tomorrow);
    grant(dealing, {Type::penalty_guard, 0, ownLeague(dealing).on_date_change_penalty_guard});
}

// The lobby asks again and again, until it is told that their rows are empty.
void endBuffs(GameCall& call) {
    for (auto& [slot, buff] : call.player.rows.table("/user/buff"))
        if (buff.number("expire_remain_time_tick") <= call.now()) buff.set("buff_id", 0);
}

// ---- milestones: only those that were taken have a row

void takeMilestone(GameCall& call) {
    const auto& stone = call.server.row<RefMilestoneByLeague>(call.request.integer("league_point"));
    std::vector<Reward> choices{{stone.reward_type_0, stone.reward_ref_id_0, stone.reward_amount_0},
                                {stone.reward_type_1, stone.reward_ref_id_1, stone.reward_amount_1},
                                {stone.reward_type_2, stone.reward_ref_id_2, stone.reward_amount_2}};
    std::erase_if(choices, [](const Reward& reward) { return reward.type == -1; });
    const int point = stone.league_point, choice = call.request.integer("reward_selection");
    if (choice < 0 || choice >= std::ssize(choices)) throw Refusal(INVALID_PARAM);
    if (const SyncRow* taken = call.player.rows.find(milestones, point); taken && taken->flag("complete"))
        throw Refusal(ALREADY_COMPLETED);
    if (standing(call).integer(stone.reset_by_season ? "cur_season_max_point" : "total_season_max_point") < point)
        throw call.notEarned();
    grant(call, choices[choice]);
    call.player.rows.add(
        milestones, point,
        rowOf({{"slot_id", point}, {"league_point", point}, {"complete", true}, {"reward_selection", choice}}));
}

// What the player has reached on the road and not taken; where there is a choice, the first.
void mailMilestones(Dealing& dealing) {
    std::vector<Reward> owed;
    for (const auto& [point, stone] : dealing.server.rows<RefMilestoneByLeague>()) {
        const SyncRow* taken = dealing.player.rows.find(milestones, point);
        if (stone->reset_by_season && standing(dealing).integer("cur_season_max_point") >= point &&
            !(taken && taken->flag("complete")))
            owed.push_back({stone->reward_type_0, stone->reward_ref_id_0, stone->reward_amount_0});
    }
    mailOwed(dealing.server, dealing.player, owed, "Rewards of the league road",
             "The season is over. These were still waiting for you.");
}

}  // namespace

// Leagues rise with their ids.
void moveTo(Dealing& dealing, int points) {
    const RefLeague* league = nullptr;
    for (const auto& [id, row] : dealing.server.rows<RefLeague>())
        if (!league || row->cutline_point <= points) league = row.get();
    SyncRow& own = standing(dealing);
    if (league->id > own.integer("total_season_max_league_ref_id")) reachForTheFirstTime(dealing, *league);
    own.set("cur_point", points);
    own.set("cur_league_ref_id", league->id);
    own.set("cur_league_group_id", league->group_id);
    for (const std::string best : {"cur_season_max_", "total_season_max_"}) {
        if (points <= own.integer(best + "point")) continue;
        own.set(best + "point", points);
        own.set(best + "league_ref_id", league->id);
    }
}

void resetForSeason(Dealing& dealing, bool was_there) {
    if (was_there && !isResident(dealing.player)) mailMilestones(dealing);
    const RefLeague& league = ownLeague(dealing);
    const int above = std::max(dealing.player.points() - league.season_reset_point, 0);
    const int lost = toInt32(static_cast<float>(above) * league.season_reset_compression_ratio);
    standing(dealing).set("cur_season_max_point", 0);
    standing(dealing).set("cur_season_max_league_ref_id", 1);
    moveTo(dealing, dealing.player.points() - lost);
    for (auto& [point, taken] : dealing.player.rows.table(milestones)) {
        const auto* stone = dealing.server.find<RefMilestoneByLeague>(static_cast<int>(point));
        if (!stone || !stone->reset_by_season) continue;
        taken.set("league_point", -1);
        taken.set("complete", false);
    }
}

void addLeague(GameServer& server) {
    server.on_new_day.push_back(beginDay);
    server.on_match_end.push_back(endMatch);
    server.on_refresh[GameConst::TimeBasedContentType::buff_expire_confirm] = endBuffs;
    server.on("CompleteMilestoneByLeague", takeMilestone);
    // Players rise as soon as they have the points; the request tells them where that has put them.
    server.on("LeagueGroup_Up", [](GameCall& call) { moveTo(call, standing(call).integer("cur_point")); });
}

}  // namespace tarnhold::server
