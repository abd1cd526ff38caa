#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "refdata/modes/RefGuildMatch.h"
#include "userdata/guild/GuildDataManager.h"

namespace tarnhold {

// A line of a ranking among the guild's members.
class IGuildMemberRankData {
public:
    virtual ~IGuildMemberRankData() = default;
    virtual int Rank() const = 0;
    virtual Shared<GuildMember> Member() const = 0;
    virtual int Score() const = 0;
};

class GuildHuntingRankData : public IGuildMemberRankData {
public:
    static Shared<GuildHuntingRankData> Asign(Shared<GuildMember> member);
    void AddScore(int points) { score += points; }
    void SetRank(int place) { rank = place; }

    int Rank() const override { return rank; }
    Shared<GuildMember> Member() const override { return member; }
    int Score() const override { return score; }

private:
    int rank = 0;
    Shared<GuildMember> member;
    int score = 0;
};

// The guild raid: members fight bosses on several slots, sequence after sequence, with a few tickets a day.
// Without a guild, all answers are none, 0, false or empty.
class GuildHuntingSystem {
public:
    using Deck = std::array<int, 6>;
    using Ranks = std::vector<Shared<GuildHuntingRankData>>;
    static constexpr int all_slots = 0;

    GuildHuntingSystem() = delete;
    static Ptr<GuildDataManager> guild_data_manager();

    // ---- asking the server

    // Unforced, at most once in two minutes. The callback runs whatever the answer is.
    static void RefreshGuildHunting(bool force, std::function<void()> callback);
    static void SetNeedUpdate();
    // Tells whether the server has renewed the day, and leaves the refresh to its caller.
    static void DailyRsetGuildHunting(std::function<void(bool)> callback);
    static void InvokeAll();

    // ---- the guild's raid

    static bool is_open();
    static TimeSpan RemainTime();  // known once is_open has been true
    static int charge_point();
    static Row<RefGuildMatchRaidSequence> CurrentSequence();
    static int guild_hunting_sequenced_boss_start_level();
    static Row<RefGuildMatchRaidReward> GetCurrentSequenceRaidRefReward(int raid_slot_id);
    static Shared<GuildMatchRaidSlot> GetGuildRaidSlot(int raid_slot_id);
    static Shared<GuildMatchRaidSlot> MatchSlotInfo(int raid_slot_id) { return GetGuildRaidSlot(raid_slot_id); }
    // What is reached on a road of that raid. The guild may have gone on to the next one, or have parted with the player.
    static int GetRaidPoint(const RefGuildMatchRaidSequence& raid, int raid_slot_id);
    static int GetCurrentPlayingMemeberCount(int raid_slot_id);
    static bool IsClearedSequenceSlot(int sequence, int raid_slot_id);

    // ---- the player's part in it

    static Shared<UserGuildMatchRaid> CurrentGuildHuntingInfo() { return guild_data_manager()->user_guild_match_raid; }
    static int remain_play_ticket();
    static int ticket_dialy_reseted_count() { return CurrentGuildHuntingInfo()->daily_play_reset_count; }
    static TimeSpan RemainResetTime() { return CurrentGuildHuntingInfo()->remaiin_reset_time(); }
    static int recent_high_score() { return CurrentGuildHuntingInfo()->highest_delta_point; }
    static bool IsOverHighScore(int score) { return score > recent_high_score(); }
    static Deck GetGuildHuntingDeck(int raid_slot_id);  // 0: an empty place
    static bool IsValidDeck(int raid_slot_id);

    // ---- the player's rewards for cleared slots; built at the first question after a refresh

    static Rows<RefGuildMatchRaidReward> GetRewardables();
    static bool HasRewardables() { return !GetRewardables().empty(); }
    static bool is_remain_reward() { return HasRewardables(); }
    static bool need_reward_build();
    static void BuildReward();
    static void ResetBuildedRewards();

    // ---- rankings by slot, and of all_slots; built likewise

    static std::optional<Ranks> GetRankDatas(int raid_slot_id);
    static Shared<GuildHuntingRankData> GetMyRankData(int raid_slot_id);
    static std::vector<int> arr_raid_slot_ids();
    static bool need_rank_build();
    static void set_need_rank_build(bool need);
    static void BuildRankData();
    // The best first; equal scores share a rank.
    static Ranks BuildSlotRank(Ranks collected);
    static void ResetBuildedRankData();

    // ---- tuning

    static int guild_hunting_open_cp_condition() { return shared("schedule.goal.cp"); }
    static int daily_ticket_amount() { return shared("daily.play.count"); }
    static int ticket_daily_resetable_count() { return shared("daily.play.reset.count"); }
    static int ticket_buy_payment_type() { return shared("daily.play.reset.payment.type"); }
    static int ticket_buy_payment_type_id() { return shared("daily.play.reset.payment.ref.id"); }
    static int ticket_buy_payment_amount() {
        return (ticket_dialy_reseted_count() + 1) * shared("daily.play.reset.payment.amount.per.count");
    }
    static constexpr auto guild_hunting_unit_level = RefGuildMatchConfig::guild_hunting_unit_level;
    static constexpr auto battle_start_user_mana = RefGuildMatchConfig::battle_start_user_mana;
    static constexpr auto battle_uer_refill_mana = RefGuildMatchConfig::battle_uer_refill_mana;
    static constexpr auto ingame_ai_spell_id = RefGuildMatchConfig::ingame_ai_spell_id;
    static constexpr auto ingame_start_spell_time = RefGuildMatchConfig::ingame_start_spell_time;
    static constexpr auto ingame_ai_spell_interval = RefGuildMatchConfig::ingame_ai_spell_interval;
    static constexpr auto ingame_ai_spell_activate_delay = RefGuildMatchConfig::ingame_ai_spell_activate_delay;

private:
    // A number that the server goes by too.
    static int shared(const std::string& name) {
        return toInt32(RefGuildMatchConfig::GetValue("guild.match.shared.raid." + name));
    }
};

}  // namespace tarnhold
