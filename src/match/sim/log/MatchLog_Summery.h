#pragma once

#include <string_view>
#include <vector>

#include "core/base/OrderedMap.h"
#include "match/Forward.h"
#include "net/wire/SyncMessages.h"

namespace tarnhold {

// A card that a member unlocked during the match.
struct MatchLog_UnlockCard {
    int frame = 0;
    int card_id = 0;  // its place in the member's deck list
    int slot_id = 0;
    int random = 0;  // 1 when it was drawn
    Shared<BattleCardItem> card;

    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);
};

// One member's statistics of a match. The match log stores the first part of it.
class MatchLog_Summery {
public:
    struct ManaGainType {
        static constexpr int Normal = 0, UnitReturn = 1, Unknown = 2, Team_Escape = 3, Bonus_Type = 4;
    };
    // Keys of unit_build_count that are no actors; the last one is the first minute's, less one.
    static constexpr int hero_kill_count = 99999, hero_death_count = 100000, hero_kill_count_minites = 90000;

    static Shared<MatchLog_Summery> Create() { return makeShared<MatchLog_Summery>(); }
    static Shared<MatchLog_Summery> Create(MsgPackReader& reader);
    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);

    void Record_Tier(int tier_);
    void Record_Tier2_UpgradeTime(int frame);
    void Record_Tier3_UpgradeTime(int frame);
    void Record_ReturnCommand() { ++return_command_count; }
    void Record_UseSpellSeer() { ++use_spell_seer_count; }
    void Record_UseHeroSkill() { ++use_hero_skill_count; }
    void Record_CancelReturnCommand() { ++cancel_return_command_count; }
    void Record_CancelHeroSkill() { ++cancel_hero_skill_count; }
    void Record_ManaGain(int frame, float delta, int gain_type);
    void Record_ManaSpent(int frame, int type, float delta);
    void Record_UnitBuild(int ref_id);
    void Record_UnitKill(int ref_id) { ++unit_kill_count[ref_id]; }
    void Record_HeroKill();
    void Recored_HeroKill_Minites(int frame);
    void Record_HeroDeath();
    void Record_UnitUnlock(int frame, int card_id, int slot_id, int random, Shared<BattleCardItem> card);
    void Record_BuildingConstruct(int ref_id);
    void Record_BuildingDestroy(int ref_id) { ++building_destroy_count[ref_id]; }
    void Record_UseEmotion(int emotion_id) { ++use_emotion[emotion_id]; }
    void Record_AccumlateDamage(int ref_id, float damage);

    static int GetCount(const SummeryMap& map, int key) { return map.get(key); }
    int mana_gain_unit_return() const { return GetCount(mana_gain_type, ManaGainType::UnitReturn); }

    // Hands over what changed since the last time, if anything did.
    void flushDiffData(int member_id, std::vector<Shared<SummeryData_Member>>& members);

    // The next time it hands over everything: what was sent may be lost.
    void renewDiffData();

    // stored
    int tier = 1;
    float mana_gain = 0;
    float mana_spent = 0;
    int tier2_upgrade_frame = 0;
    int tier3_upgrade_frame = 0;
    std::vector<MatchLog_UnlockCard> unit_unlock;
    SummeryMap unit_build_count;  // by ref id, and the hero keys
    SummeryMap unit_kill_count;   // by the victim's ref id
    SummeryMap building_construct_count;
    SummeryMap building_destroy_count;
    SummeryMap mana_gain_timeline;  // by minute
    SummeryMap mana_spent_timeline;
    SummeryMap mana_spent_type;  // by Const::ManaConsumeType_*
    SummeryMap mana_gain_type;

    // in memory only
    int return_command_count = 0;
    int use_spell_seer_count = 0;
    int use_hero_skill_count = 0;
    int cancel_return_command_count = 0;
    int cancel_hero_skill_count = 0;
    OrderedMap<int, float> accumlate_damage;  // by the attacker's ref id
    float total_damage = 0;
    SummeryMap use_emotion;

private:
    void countBuild(int key);
    void recordMana();

    OrderedMap<int, float> internal_mana_gain_type;  // exact sums behind mana_gain_type
    Shared<SummeryData_Member> diff_data = makeShared<SummeryData_Member>();
};

}  // namespace tarnhold
