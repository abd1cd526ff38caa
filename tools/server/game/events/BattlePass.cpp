// The battle pass: points reach steps, and each step has a reward for everybody and one for the premium pass.
#include <vector>

#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/lobby/RefBattlePass.h"
#include "refdata/store/RefConfig.h"
#include "server/game/Rewards.h"
#include "server/game/player/Mail.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Config = GameConst::BattlePass::Config;
namespace RewardType = GameConst::RewardType;
namespace StepReward = GameConst::BattlePass::StepReward;

// The pass is a single row with the key 0. The steps are keyed by their number, with one
// additional row for the extra reward.
constexpr const char *pass_path = "/user/battlepass", *steps = "/user/battlepass/step/reward";

// The rewards come round again every so many steps; the last of them are highlighted.
constexpr int cycle = 5;
// One line of rewards along the pass. The bit selects it in the mask of a claim, and the prefix in
// columns keeps its cells apart from the other track's in the same step row.
struct Track {
    std::uint32_t bit;
    const char* columns;  // begin so
    std::array<Reward, cycle> rewards;
};
constexpr Reward gold(int amount) {
    return {RewardType::gold, 0, amount};
}
constexpr Reward rubies(int amount) {
    return {RewardType::cash, 0, amount};
}
constexpr Reward chest(int pack) {
    return {RewardType::unpack_card_pack, pack, 1};
}
// givePass counts on the basic track being first. claimSteps accepts masks below 1 << 2, so the
// bits of these two must fit into 1 to 3.
constexpr Track tracks[] = {
    {StepReward::BitMask::basic_mission, "normal_reward_", {gold(100), chest(1), gold(150), rubies(5), chest(7)}},
    {StepReward::BitMask::secret_mission, "premium_reward_", {gold(1000), chest(8), gold(1500), rubies(60), chest(10)}},
};

// For the first track and "type" this gives "normal_reward_type".
std::string column(const Track& track, const char* name) {
    return std::string(track.columns) + name;
}

int setting(const Dealing& dealing, int key) {
    return dealing.server.setting<RefBattlePassConfig>(key);
}

// The basic track is open to everybody; the other one needs a premium_season_type above 0.
bool hasTrack(const SyncRow& pass, const Track& track) {
    return track.bit == StepReward::BitMask::basic_mission || pass.integer("premium_season_type") > 0;
}

// Says nothing about whether the step has been reached. Callers compare with mission_step
// themselves.
bool isWaiting(const SyncRow& step, const Track& track) {
    return step.integer(column(track, "received")) == 0;
}

Reward extraReward(const Dealing& dealing) {
    return {setting(dealing, Config::battle_pass_extra_reward_type),
            setting(dealing, Config::battle_pass_extra_reward_ref_id),
            setting(dealing, Config::battle_pass_extra_reward_value)};
}

// The points at which so many of them are earned.
int pointsOfExtraReward(Dealing& dealing, int count) {
    // If the last step is at 5000 points and each extra reward costs 500, the second one is earned
    // at 6000. It needs available_step, which givePass sets.
    const SyncRow& pass = dealing.player.rows.row(pass_path);
    return dealing.server.row<RefBattlePassStep>(pass.integer("available_step")).acc_point +
           count * setting(dealing, Config::battle_pass_point_per_extra_reward);
}

SyncRow& addStep(Player& player, int number) {
    return player.rows.add(steps, number, rowOf({{"slot_id", number}, {"state", StepReward::State::unlocked}}));
}

// Writes all cells of one track in a step row. Setting received to 0 is what makes isWaiting true.
void offer(SyncRow& step, const Track& track, const Reward& reward, bool highlighted = false) {
    step.set(column(track, "highlight"), highlighted ? 1 : 0);
    step.set(column(track, "type"), reward.type);
    step.set(column(track, "ref_id"), reward.ref_id);
    step.set(column(track, "value"), reward.amount);
    step.set(column(track, "received"), 0);
}

// All steps are open from the start. The row before the first is no step: it shows the extra reward.
void givePass(Dealing& dealing) {
    // This row has a reward only in the basic columns; the premium ones get an empty reward so
    // that they exist as well.
    SyncRow& extra = addStep(dealing.player, StepReward::slot_id_extra_reward);
    offer(extra, tracks[0], extraReward(dealing));
    offer(extra, tracks[1], {});
    for (const auto& [number, design] : dealing.server.rows<RefBattlePassStep>()) {
        SyncRow& step = addStep(dealing.player, number);
        // Step 7 takes index 1, a chest in both tracks. Step 10 takes index 4 and is highlighted.
        // Numbers have to start at 1, as 0 would give the index -1.
        for (const Track& track : tracks) offer(step, track, track.rewards[(number - 1) % cycle], number % cycle == 0);
        // Overwritten on each pass of the loop, so it ends as the last step's number. That relies
        // on the rows coming in rising order.
        dealing.player.rows.row(pass_path).set("available_step", number);
    }
    followPassPoints(dealing);
}

// What a player has reached and never claimed is theirs all the same.
void mailUnclaimed(Dealing& dealing) {
    // Reads the pass as the old season left it, so it has to run before renewPass clears anything.
    const SyncRow& pass = dealing.player.rows.row(pass_path);
    std::vector<Reward> owed;
    for (int number = 1; number <= pass.integer("mission_step"); ++number) {
        const SyncRow& step = dealing.player.rows.row(steps, number);
        // A reward is owed only on a track the player has. Premium rewards without the premium
        // pass are left out.
        for (const Track& track : tracks)
            if (hasTrack(pass, track) && isWaiting(step, track))
                owed.push_back({step.integer(column(track, "type")), step.integer(column(track, "ref_id")),
                                step.integer(column(track, "value"))});
    }
    const Reward extra = extraReward(dealing);
    // Continues after the extra rewards already taken, until the limit or the points run out. With
    // 5000 for the last step, 500 for each and 6200 points, a player who took one is owed the
    // second at 6000 but not the third at 6500.
    for (int count = pass.integer("extra_reward_count") + 1;
         count <= setting(dealing, Config::battle_pass_extra_reward_limit) &&
         pass.integer("point") >= pointsOfExtraReward(dealing, count);
         ++count)
        owed.push_back(extra);
    mailOwed(dealing.server, dealing.player, owed, "Rewards of your last pass",
             "The season is over. This is what you had earned and not yet claimed.");
}

// A new season begins with a new pass.
void renewPass(Dealing& dealing) {
    SyncRow& pass = dealing.player.rows.row(pass_path);
    // Runs on each new day, but goes on only when the pass belongs to another season.
    if (isOfRunningSeason(dealing.server, pass)) return;
    // Must come before the resets below, since it reads the points, the reached step and the
    // premium type of the old season.
    mailUnclaimed(dealing);
    enterRunningSeason(dealing.server, pass);
    // mission_step needs its own reset, because followPassPoints only writes it for steps that the
    // points reach.
    for (const char* column : {"point", "instant_point_count", "extra_reward_count", "mission_step"})
        pass.set(column, 0);
    // The count includes the season that has just ended: 3 becomes 2 and premium goes on, 1
    // becomes 0 and it ends. A count of 0 stays 0.
    const int premium_seasons = std::max(0, pass.integer("premium_season_remain_count") - 1);
    pass.set("premium_season_remain_count", premium_seasons);
    if (premium_seasons == 0) pass.set("premium_season_type", 0);
    // Replaces the step rows and with them the old claims. It comes after the points are cleared,
    // since it ends by working out the reached step from them.
    givePass(dealing);
}

void renewDefeats(Dealing& dealing) {
    SyncRow& pass = dealing.player.rows.row(pass_path);
    // Refills the day's allowance that givePoints draws from. What was left of the day before is
    // not carried over.
    pass.set("daily_lose_point_limit", setting(dealing, hash31("battle_pass_point_match_reward_lose_daily_limit")));
    pass.countDown("remain_tick_for_daily_reset", dealing.server.clock.nextDay());
}

// Defeats and draws bring points only as long as some are left for the day.
void givePoints(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    if (match.match_type != GameConst::MatchType::ranked && match.match_type != GameConst::MatchType::tutorial) return;
    int points = setting(dealing, hash31("battle_pass_point_match_reward_win"));
    // If a defeat brings 10 points and 4 are left for the day, the player gets 4. The next defeat
    // gets 0, and nothing is granted.
    if (match.result != PlayedMatch::won) {
        SyncRow& pass = dealing.player.rows.row(pass_path);
        points = std::min(setting(dealing, hash31("battle_pass_point_match_reward_lose")),
                          pass.integer("daily_lose_point_limit"));
        pass.add("daily_lose_point_limit", -points);
    }
    if (points > 0) grant(dealing, {RewardType::battle_pass_point, 0, points});
}

// Grants exactly the points missing to the next step instead of setting the step itself. With the
// step at 500 and the player at 320, that is 180.
void buyNextStep(GameCall& call) {
    SyncRow& pass = call.player.rows.row(pass_path);
    const auto* next = call.server.find<RefBattlePassStep>(pass.integer("mission_step") + 1);
    if (!next) throw Refusal(REACH_TO_LIMIT);
    // The price is the one that followPassPoints last stored on the pass, so that must be kept up
    // to date whenever the points change.
    pay(call, RewardType::cash, pass.integer("cost_for_skip_step"));
    pass.add("instant_point_count", 1);
    grant(call, {RewardType::battle_pass_point, 0, next->acc_point - pass.integer("point")});
}

// Each track is claimed in its order. The range may hold steps that were claimed before.
void claimSteps(GameCall& call) {
    SyncRows& rows = call.player.rows;
    const int first = call.request.integer("start"), last = call.request.integer("end");
    const auto mask = call.request.number("data");
    // A start below 1 is refused, which keeps the extra reward's row out of a claim. With two
    // tracks, the masks 1 to 3 are accepted.
    if (first < 1 || first > last || !rows.find(steps, last) || mask < 1 || mask >= 1 << std::size(tracks))
        throw Refusal(INVALID_PARAM);
    if (last > rows.row(pass_path).integer("mission_step")) throw call.notEarned();
    bool claimed = false;
    for (const Track& track : tracks) {
        if ((mask & track.bit) == 0) continue;
        if (!hasTrack(rows.row(pass_path), track)) throw Refusal(INVALID_CONDITION);
        // Claiming 4 to 6 needs step 3 to be claimed on the same track. This keeps the claimed
        // steps of a track without gaps, and claimExtra builds on that.
        if (first > 1 && isWaiting(rows.row(steps, first - 1), track)) throw Refusal(NOT_YET);
        for (int number = first; number <= last; ++number) {
            SyncRow& step = rows.row(steps, number);
            // A range of 1 to 6 with the first three already claimed grants only 4 to 6.
            if (!isWaiting(step, track)) continue;
            step.set(column(track, "received"), 1);
            grant(call, {step.integer(column(track, "type")), step.integer(column(track, "ref_id")),
                         step.integer(column(track, "value"))});
            claimed = true;
        }
    }
    // Reached when no step of the range was waiting on the chosen tracks.
    if (!claimed) throw Refusal(ALREADY_COMPLETED);
}

// Points beyond the last step buy one more reward, once the player has all others.
void claimExtra(GameCall& call) {
    SyncRow& pass = call.player.rows.row(pass_path);
    const auto& last = call.server.row<RefBattlePassStep>(pass.integer("available_step"));
    const int count = pass.integer("extra_reward_count") + 1;
    if (count > setting(call, Config::battle_pass_extra_reward_limit)) throw Refusal(REACH_TO_LIMIT);
    if (pass.integer("point") < pointsOfExtraReward(call, count)) throw call.notEarned();
    // Looking at the last step is enough: claimSteps lets nobody claim it while the one before is
    // waiting. The premium track counts only for those who have it.
    for (const Track& track : tracks)
        if (hasTrack(pass, track) && isWaiting(call.player.rows.row(steps, last.step), track)) throw Refusal(NOT_YET);
    pass.set("extra_reward_count", count);
    grant(call, extraReward(call));
}

}  // namespace

// Skipping a step costs the share of its price that is still missing, rounded up.
void followPassPoints(Dealing& dealing) {
    // Derives the reached step and the price of the next one from the points. It stops at the
    // first step that is out of reach, so the steps must come in rising order of points.
    SyncRow& pass = dealing.player.rows.row(pass_path);
    const int points = pass.integer("point");
    // Stays 0 when the points have reached the last step.
    pass.set("cost_for_skip_step", 0);
    int begin = 0;
    for (const auto& [number, step] : dealing.server.rows<RefBattlePassStep>()) {
        // With the previous step at 400, this one at 500, 430 points and a full price of 25, 70 of
        // 100 points are missing: (25 * 70 + 99) / 100 gives 18, for 17.5 rounded up.
        if (const int missing = step->acc_point - points, all = step->acc_point - begin; missing > 0)
            return pass.set("cost_for_skip_step", (step->base_cash_for_skip * missing + all - 1) / all);
        pass.set("mission_step", number);
        begin = step->acc_point;
    }
}

// New players get their pass from givePass directly. renewPass is called on each new day and
// replaces the pass only after a change of season.
void addBattlePass(GameServer& server) {
    server.on_new_player.push_back(givePass);
    server.on_new_day.push_back(renewPass);
    server.on_new_day.push_back(renewDefeats);
    server.on_match_end.push_back(givePoints);
    server.on_refresh[GameConst::TimeBasedContentType::battle_pass] = tellAgain({pass_path});
    server.on("BattlePass_GetPointInstantly", buyNextStep);
    server.on("BattlePass_GetStepReward", claimSteps);
    server.on("BattlePass_GetExtraPointReward", claimExtra);

    // The pass has no missions and no support rewards of its own, so there is no such slot.
    server.on({"BattlePass_GetMissionDailyReward", "BattlePass_GetMissionSeasonReward", "BattlePass_GetSupportReward",
               "BattlePass_UpdateMissionDaily", "BattlePass_Mission_Update", "BattlePass_MissionReward_Get"},
              [](GameCall&) { throw Refusal(INVALID_PARAM); });
}

}  // namespace tarnhold::server
