/*
 * Reads single settings out of small tables by key. Most row classes here only take over the
 * columns of ConfigRow. RefClientConfig and RefShopConfig have columns and static getters of their
 * own, which go through RefDataManager and answer 0 or an empty text when the table or the row is
 * missing. A caller of those getters cannot tell a missing setting from one that is 0.
 */
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "core/constants/Const.h"
#include "refdata/store/ConfigRow.h"
#include "refdata/store/RuntimeDataItem.h"

namespace tarnhold {

// The tunable numbers of the lobby, a small table a feature.

struct RefCommonConfig : ConfigRow<RefCommonConfig> {  // GameConst::ConfigKey
    FIELDS_OF(RefCommonConfig, ConfigRow)
};
struct RefGuildConfig : ConfigRow<RefGuildConfig> {  // Const::GuildConfig_*
    FIELDS_OF(RefGuildConfig, ConfigRow)
};
struct RefSafeBoxConfig : ConfigRow<RefSafeBoxConfig, int> {  // Const::SafeBox_*
    FIELDS_OF(RefSafeBoxConfig, ConfigRow)
};
struct RefBattlePassConfig : ConfigRow<RefBattlePassConfig> {  // GameConst::BattlePass::Config
    FIELDS_OF(RefBattlePassConfig, ConfigRow)
};
struct RefCardPackSlotConfig : ConfigRow<RefCardPackSlotConfig> {
    FIELDS_OF(RefCardPackSlotConfig, ConfigRow)

    static float GetFloat(std::string_view name) { return GetValue(name); }
};
struct RefQuestConfig : ConfigRow<RefQuestConfig> {
    FIELDS_OF(RefQuestConfig, ConfigRow)
};
// The constant is hashed from its name at compile time, so using it costs no hashing at run time.
struct RefMatchRewardConfig : ConfigRow<RefMatchRewardConfig, int> {
    FIELDS_OF(RefMatchRewardConfig, ConfigRow)

    static constexpr int match_reward_cardpack_payment_amount = hash31("match.reward.cardpack.payment.amount");
};
// No file of design tables holds this one: it stays empty.
struct RefMatchRewardSlotConfig : ConfigRow<RefMatchRewardSlotConfig> {
    FIELDS_OF(RefMatchRewardSlotConfig, ConfigRow)
};
struct RefAttendanceConfig : ConfigRow<RefAttendanceConfig> {
    FIELDS_OF(RefAttendanceConfig, ConfigRow)
};
struct RefCardPackGachaConfig : ConfigRow<RefCardPackGachaConfig> {  // GameConst::CardPack::Gacha::Config
    FIELDS_OF(RefCardPackGachaConfig, ConfigRow)
};
struct RefDailyProductShopConfig : ConfigRow<RefDailyProductShopConfig> {
    FIELDS_OF(RefDailyProductShopConfig, ConfigRow)
};
struct RefMilestoneConfig : ConfigRow<RefMilestoneConfig> {
    FIELDS_OF(RefMilestoneConfig, ConfigRow)
};
struct RefNaverPLUG_Config : ConfigRow<RefNaverPLUG_Config, int> {
    FIELDS_OF(RefNaverPLUG_Config, ConfigRow)
};

// Client switches and links: a number or a text.
struct RefClientConfig : RefDataItem {
    int id = 0;
    // Every row has both columns, and the getters don't check which one was meant: GetFloat on a
    // text setting gives its n_value, 0 unless the table sets it.
    float n_value = 0;
    std::string s_value;
    FIELDS(RefClientConfig, id, n_value, s_value)

    int GetKey() const override { return id; }

    // The key is the hash of the name, so the id column has to hold hash31 of exactly the same
    // spelling.
    static Row<RefClientConfig> GetConfig(std::string_view name) {
        return RefDataManager::GetRefData<RefClientConfig>(hash31(name));
    }
    static float GetFloat(std::string_view name) {
        const auto row = GetConfig(name);
        return row ? row->n_value : 0;
    }
    static std::string GetString(std::string_view name) {
        const auto row = GetConfig(name);
        return row ? row->s_value : std::string();
    }
};

// The shop's numbers, pushed by the server.
struct RefShopConfig : RuntimeDataConfig {
    int id = 0;
    int value = 0;
    FIELDS(RefShopConfig, id, value)

    int GetKey() const override { return id; }
    float GetValue() const override { return static_cast<float>(value); }

    using RuntimeDataConfig::GetIntValue;
    // A float holds whole numbers exactly only up to 16777216: 16777217 comes back as 16777216.
    // GetIntValue keeps the number as it is.
    static float GetValue(int key) { return static_cast<float>(GetIntValue(key)); }
    // The plain pointer is good only until the next load, so the value is read at once. This name
    // would hide the base's overloads without the using line above.
    static int GetIntValue(int key) {
        const RefShopConfig* row = RefDataManager::FindRefData<RefShopConfig>(key);
        return row ? row->value : 0;
    }
    static IntFloat GetValueIntFloat(int key) { return IntFloat(GetValue(key)); }
    static int GetFrameValueRound(int key) { return FrameTime::TimeToFrameRound(GetValue(key)); }
};

namespace Const {
// So many ranked matches count at most towards the first offers and reminders.
inline int RankedMatch_PlayCount_Compare_Value() {
    // Missing rows read as 0, so the result never falls below the basic constant: with neither row
    // there, the constant itself is the answer.
    return std::max({toInt32(RefClientConfig::GetFloat("request_link_account_battle_count")),
                     Check_RankedMatch_Play_Count_Basic,
                     RefShopConfig::GetIntValue(hash31("beginner_package_step_sequence_goal"))});
}
}  // namespace Const

}  // namespace tarnhold
