/*
 * Answers questions about the guild's raid from the rows that the user data holds, and asks the
 * server to renew them. The static methods share one RaidState, which keeps the refresh timing,
 * the waiting callbacks and two results built on demand: the rankings and the player's open
 * rewards. A successful refresh takes in the new rows, drops both results and then runs the
 * callbacks, so the next question builds from the new rows.
 */
#include "userdata/guild/GuildHuntingSystem.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/constants/GameConst.h"
#include "net/api/HttpClient.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

constexpr TimeSpan normal_refresh_interval = TimeSpan::fromSeconds(120);
constexpr TimeSpan normal_refresh_failed_recall_delay = TimeSpan::fromSeconds(5);

struct RaidState {
    // Written by is_open while the raid is open, read by RemainTime.
    DateTime guild_raid_end_datetime;

    // None means not built yet; an empty list means built with nothing to claim.
    std::optional<Rows<RefGuildMatchRaidReward>> remain_ref_rewards;
    // The league the rewards were looked up for; another league makes the list stale.
    int reward_build_league_id = 0;

    // Keyed by raid slot id, with all_slots for the sum over the slots.
    OrderedMap<int, GuildHuntingSystem::Ranks> dic_slot_rank;
    bool need_rank_build = true;

    // Until this time, an unforced refresh normally runs its callbacks without a request.
    DateTime next_refreshed_datetime;
    bool requested = false;
    std::vector<std::function<void()>> refresh_request_callbacks;
};

struct RaidKeeper : UserDataKeeper {
    // A login drops the raid's rows, and a request of the lost session is never answered.
    void Reset() override { state = {}; }

    RaidState state;
};

// Fetched anew at each use, also inside answers, so that a late access finds the state as it is
// then.
RaidState& raid() {
    return userData().keeper<RaidKeeper>()->state;
}

int ownUserId() {
    return userData().game_data()->user_id;
}

int ownLeagueId() {
    return userData().league()->cur_league_id();
}

// Null when the user has no entry. Each entry needs a member, which BuildRankData ensures before
// it adds one.
Shared<GuildHuntingRankData> entryOf(const GuildHuntingSystem::Ranks& ranks, int user_id) {
    const auto found = std::ranges::find(ranks, user_id, [](const auto& entry) { return entry->Member()->user_id; });
    return found != ranks.end() ? *found : nullptr;
}

}  // namespace

Shared<GuildHuntingRankData> GuildHuntingRankData::Asign(Shared<GuildMember> member) {
    auto entry = makeShared<GuildHuntingRankData>();
    entry->member = std::move(member);
    return entry;
}

Ptr<GuildDataManager> GuildHuntingSystem::guild_data_manager() {
    return userData().guild_data_manager();
}

// ---- asking the server

void GuildHuntingSystem::RefreshGuildHunting(bool force, std::function<void()> callback) {
    // Queued before the check below, so a caller who comes during a request is served by that
    // request's answer, even if forced.
    if (callback) raid().refresh_request_callbacks.push_back(std::move(callback));
    if (raid().requested) return;
    // Who has asked before they joined knows nothing of the guild's raid yet.
    const auto row = guild_data_manager()->guild_match_raid;
    // is_open must come first, as it writes the end that RemainTime reads. A raid begun at 10:00
    // that lasts 2 hours counts as over from 12:00, and unforced calls then go out even within the
    // 120 seconds.
    const bool is_unheard = row && row->sequence == 0, is_over = is_open() && RemainTime() <= TimeSpan();
    // Nothing is due, so the callbacks run at once, before this method returns.
    if (!force && !is_unheard && !is_over && raid().next_refreshed_datetime > DateTime::utcNow()) return InvokeAll();

    // Set before sending; a failed answer replaces it with a shorter wait of 5 seconds.
    raid().next_refreshed_datetime = DateTime::utcNow() + normal_refresh_interval;
    raid().requested = true;
    HttpClient::Guild_Match_Raid_Refresh([](const MsgPackMessage& answer) {
        raid().requested = false;
        if (answer.succeeded()) {
            // The rows must be in before the builds are dropped, or a question asked in between
            // would build from the old ones.
            userData().SyncData(answer);
            ResetBuildedRankData();
            ResetBuildedRewards();
        } else {
            raid().next_refreshed_datetime = DateTime::utcNow() + normal_refresh_failed_recall_delay;
        }
        InvokeAll();
    });
}

// Sends nothing itself: it only makes the next unforced refresh due.
void GuildHuntingSystem::SetNeedUpdate() {
    raid().next_refreshed_datetime = DateTime::utcNow();
}

void GuildHuntingSystem::DailyRsetGuildHunting(std::function<void(bool)> callback) {
    HttpClient::Guild_Match_Raid_DailyReset([callback = std::move(callback)](const MsgPackMessage& answer) {
        // A failure also sets when the next unforced refresh is due, 5 seconds from now; a success
        // leaves that time alone.
        if (answer.failed()) raid().next_refreshed_datetime = DateTime::utcNow() + normal_refresh_failed_recall_delay;
        if (callback) callback(answer.succeeded());
    });
}

void GuildHuntingSystem::InvokeAll() {
    // The list is emptied before the first call, so a callback that asks for another refresh joins
    // a new list and not the one being walked.
    for (const auto& callback : std::exchange(raid().refresh_request_callbacks, {})) guarded("guild raid", callback);
}

// ---- the guild's raid

bool GuildHuntingSystem::is_open() {
    const auto row = guild_data_manager()->guild_match_raid;
    const bool open = row && row->status != GameConst::Guild::RaidStatus::close;
    if (open) {
        const float hours = RefGuildMatchConfig::GetValue("guild.match.shared.raid.schedule.continuing.time.hours");
        // A length of 1.5 hours gives 5400 seconds after the begin. A closed raid leaves the last
        // end in place.
        raid().guild_raid_end_datetime = row->begin_time + TimeSpan::fromSeconds(3600.0 * hours);
    }
    return open;
}

TimeSpan GuildHuntingSystem::RemainTime() {
    // Negative once the end has passed.
    return raid().guild_raid_end_datetime - DateTime::utcNow();
}

int GuildHuntingSystem::charge_point() {
    const auto row = guild_data_manager()->guild_match_raid;
    return row ? row->league_point : 0;
}

Row<RefGuildMatchRaidSequence> GuildHuntingSystem::CurrentSequence() {
    const auto row = guild_data_manager()->guild_match_raid;
    return row ? RefDataManager::GetRefData<RefGuildMatchRaidSequence>(row->sequence) : nullptr;
}

int GuildHuntingSystem::guild_hunting_sequenced_boss_start_level() {
    const auto current = CurrentSequence();
    return current ? current->wave_start_boss_level : 0;
}

Row<RefGuildMatchRaidReward> GuildHuntingSystem::GetCurrentSequenceRaidRefReward(int raid_slot_id) {
    const auto current = CurrentSequence();
    return current ? RefGuildMatchRaidReward::FindRewardInfo(current->sequence, raid_slot_id, ownLeagueId()) : nullptr;
}

Shared<GuildMatchRaidSlot> GuildHuntingSystem::GetGuildRaidSlot(int raid_slot_id) {
    return guild_data_manager()->dic_guild_match_raid_slot.get(raid_slot_id);
}

int GuildHuntingSystem::GetRaidPoint(const RefGuildMatchRaidSequence& raid, int raid_slot_id) {
    const auto current = CurrentSequence();
    const auto slot = GetGuildRaidSlot(raid_slot_id);
    if (!current || !slot) return 0;
    // The slot's row holds the points of the current sequence, so an earlier one is taken as fully
    // reached: with the guild at sequence 4, asking for 3 gives the goal of 3.
    return raid.sequence < current->sequence ? raid.raid_point_goal : slot->raid_point;
}

int GuildHuntingSystem::GetCurrentPlayingMemeberCount(int raid_slot_id) {
    int count = 0;
    for (const auto& [slot, fighter] : guild_data_manager()->dic_guild_match_raid_slot_member)
        count += fighter->raid_slot_id == raid_slot_id &&
                 fighter->raid_status == GameConst::Guild::RaidStatusMember::playing;
    return count;
}

bool GuildHuntingSystem::IsClearedSequenceSlot(int sequence, int raid_slot_id) {
    const auto current = CurrentSequence();
    const auto slot = GetGuildRaidSlot(raid_slot_id);
    // Earlier sequences count as cleared without a look at the slot. In the current one, reaching
    // the goal exactly is enough.
    return current && (sequence < current->sequence || (slot && slot->raid_point >= current->raid_point_goal));
}

// ---- the player's part in it

int GuildHuntingSystem::remain_play_ticket() {
    // Each reset grants a whole day's amount again: with 3 tickets a day, 1 reset and 4 plays, 3 *
    // 2 - 4 leaves 2.
    return daily_ticket_amount() * (ticket_dialy_reseted_count() + 1) - CurrentGuildHuntingInfo()->daily_play_count;
}

GuildHuntingSystem::Deck GuildHuntingSystem::GetGuildHuntingDeck(int raid_slot_id) {
    // A deck's id is the id of the slot it fights on.
    const auto deck = findRow(guild_data_manager()->dic_user_guild_match_raid_deck_slot,
                              [&](const auto& row) { return row.deck_id == raid_slot_id; });
    if (!deck) return {};
    return {deck->card_ref_id_0, deck->card_ref_id_1, deck->card_ref_id_2,
            deck->card_ref_id_3, deck->card_ref_id_4, deck->card_ref_id_5};
}

bool GuildHuntingSystem::IsValidDeck(int raid_slot_id) {
    // A slot without a saved deck yields six zeros, and so is not valid either.
    return std::ranges::count(GetGuildHuntingDeck(raid_slot_id), 0) == 0;
}

// ---- rewards

Rows<RefGuildMatchRaidReward> GuildHuntingSystem::GetRewardables() {
    // Without a raid row the list is built anew at each call, so rewards from an earlier guild are
    // not handed out. Either way the optional is filled before it is read.
    if (need_reward_build() || !guild_data_manager()->guild_match_raid) BuildReward();
    return *raid().remain_ref_rewards;
}

bool GuildHuntingSystem::need_reward_build() {
    return !raid().remain_ref_rewards || raid().reward_build_league_id != ownLeagueId();
}

void GuildHuntingSystem::BuildReward() {
    auto& rewards = raid().remain_ref_rewards.emplace();
    raid().reward_build_league_id = ownLeagueId();
    for (const auto& [slot, fought] : guild_data_manager()->dic_guild_match_raid_slot_member) {
        // Passes over other members' rows, rewards already paid or in a later state, and slots
        // whose goal is not reached yet.
        if (fought->user_id != ownUserId() || fought->raid_reward >= GameConst::Guild::RaidRewardMember::paid ||
            !IsClearedSequenceSlot(fought->sequence, fought->raid_slot_id))
            continue;
        const auto reward =
            RefGuildMatchRaidReward::FindRewardInfo(fought->sequence, fought->raid_slot_id, ownLeagueId());
        if (reward && reward->clear_reward_type != GameConst::RewardType::none) rewards.push_back(reward);
    }
}

void GuildHuntingSystem::ResetBuildedRewards() {
    raid().remain_ref_rewards.reset();
}

// ---- rankings

std::optional<GuildHuntingSystem::Ranks> GuildHuntingSystem::GetRankDatas(int raid_slot_id) {
    // As with the rewards, a missing raid row forces a new build.
    if (need_rank_build() || !guild_data_manager()->guild_match_raid) BuildRankData();
    const Ranks* ranks = raid().dic_slot_rank.find(raid_slot_id);
    // A slot where nobody has scored has no list and gives none, while all_slots is there after
    // each build, even if empty.
    return ranks ? std::optional(*ranks) : std::nullopt;
}

Shared<GuildHuntingRankData> GuildHuntingSystem::GetMyRankData(int raid_slot_id) {
    return entryOf(GetRankDatas(raid_slot_id).value_or(Ranks()), ownUserId());
}

std::vector<int> GuildHuntingSystem::arr_raid_slot_ids() {
    std::vector<int> raid_slot_ids;
    // Builds nothing itself: the ids are those of the last build, all_slots included, and there
    // are none after a reset.
    for (const auto& [slot, ranks] : raid().dic_slot_rank) raid_slot_ids.push_back(slot);
    return raid_slot_ids;
}

bool GuildHuntingSystem::need_rank_build() {
    return raid().need_rank_build;
}

void GuildHuntingSystem::set_need_rank_build(bool need) {
    raid().need_rank_build = need;
}

void GuildHuntingSystem::BuildRankData() {
    // Starts over from an empty total, since adding to old entries would count their points twice.
    auto& by_slot = raid().dic_slot_rank = {{all_slots, {}}};
    for (const auto& [key, fought] : guild_data_manager()->dic_guild_match_raid_slot_member) {
        const auto member = guild_data_manager()->GetGuildMember(fought->user_id);
        // Leaves out rows without points and users who are not found among the guild's members.
        if (fought->raid_point == 0 || fought->isEmpty() || !member) continue;
        // Each row counts towards the total and its own slot, in separate entries. A member with
        // 300 points on slot 1 and 200 on slot 2 gets 500 in all_slots.
        for (const int slot : {all_slots, fought->raid_slot_id}) {
            auto entry = entryOf(by_slot[slot], member->user_id);
            if (!entry) entry = by_slot[slot].emplace_back(GuildHuntingRankData::Asign(member));
            entry->AddScore(fought->raid_point);
        }
    }
    // Ranks can be given only now, when the scores are complete.
    for (auto& [slot, ranks] : by_slot) ranks = BuildSlotRank(std::move(ranks));
    set_need_rank_build(false);
}

GuildHuntingSystem::Ranks GuildHuntingSystem::BuildSlotRank(Ranks collected) {
    // Stable, so members with equal scores stay in the order in which they were collected.
    std::ranges::stable_sort(collected, std::greater(), &GuildHuntingRankData::Score);
    for (int at = 0; at < std::ssize(collected); ++at) {
        // Compares with the entry before, whose rank is already set. Scores of 900, 700, 700 and
        // 500 get the ranks 1, 2, 2 and 4.
        const bool is_tie = at > 0 && collected[at]->Score() == collected[at - 1]->Score();
        collected[at]->SetRank(is_tie ? collected[at - 1]->Rank() : at + 1);
    }
    return collected;
}

void GuildHuntingSystem::ResetBuildedRankData() {
    raid().dic_slot_rank.clear();
    set_need_rank_build(true);
}

}  // namespace tarnhold
