/*
 * Looks up skills and their levels in the reference data, finds the player's learned row, and
 * turns a level's value into a factor. It keeps no state of its own. The level that really applies
 * depends on league points as well as on what was learned, and the price of a reset comes from the
 * skill configuration.
 */
#include "userdata/growth/SkillManager.h"

#include <algorithm>

#include "core/constants/ShopConst.h"
#include "refdata/battle/RefHero.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

int skillSetting(std::string_view name) {
    // The rows are keyed by the hash of their name. A setting that isn't there reads as 0.
    const RefSkillConfig* row = RefDataManager::FindRefData<RefSkillConfig>(hash31(name));
    return row ? toInt32(row->value) : 0;
}

}  // namespace

Row<RefSkill> SkillExtensionClass::GetSkill(int id) {
    return RefDataManager::GetRefData<RefSkill>(id);
}

Row<RefSkillLevel> SkillExtensionClass::GetSkillLevel(int id, int level) {
    return RefDataManager::GetRefData<RefSkillLevel>(RefSkillLevel::makeKey(id, level));
}

Rows<RefSkillLevel> SkillExtensionClass::GetListSkillLevel(int id) {
    return rowsWhere<RefSkillLevel>([&](const auto& level) { return level.id == id; });
}

Row<RefSkillLevel> SkillExtensionClass::GetSkillLevelReal(int id, int level, int point) {
    Rows<RefSkillLevel> levels = GetListSkillLevel(id);
    // The loop stops at the first level out of reach, so the order must be ascending.
    std::ranges::sort(levels, {}, [](const auto& row) { return row->level; });
    Row<RefSkillLevel> reached;
    for (const auto& row : levels) {
        // If levels 1 to 3 need 0, 100 and 300 points, a learned level 3 with 150 points gives
        // level 2. When even the first level is out of reach, the result is none.
        if (row->league_point > point || row->level > level) break;
        reached = row;
    }
    return reached;
}

Shared<UserSkill> SkillExtensionClass::GetUserSkill(int id) {
    // Empty rows have the id 0 too, so without this check 0 would find one of them.
    return id == 0 ? nullptr : rowWith(userData().skill_manager()->dic_skill(), &UserSkill::ref_id, id);
}

float SkillExtensionClass::getValueRate(int id, float value) {
    using namespace GameConst::Skill::ID;
    switch (id) {
        case skill_id_match_card_pack:
        case skill_id_match_win_gold:
        case skill_id_connect_reward:
        case skill_id_lucky_spin:
        case skill_id_quest_reward:
        case skill_id_card_support_possible_count:
        case skill_id_card_support_reward:
        case skill_id_shop_discount:
        case skill_id_special_card_buy_count:
            // The value is a change on top of the whole: 0.25 gives a factor of 1.25, and a
            // negative value lowers it.
            return value + 1;
        case skill_id_card_disassembly_reward:
            // Here the value is the factor itself.
            return value;
    }
    // Skills that aren't listed above have no factor; a caller that multiplies gets 0.
    return 0;
}

float SkillExtensionClass::getSkillLevel_ValueRate(int skill_id, int level) {
    // Level 0 and a level without a row leave things unchanged, with a factor of 1.
    const auto row = level == 0 ? nullptr : GetSkillLevel(skill_id, level);
    return row ? getValueRate(skill_id, row->value) : 1;
}

int SkillExtensionClass::reset_need_payment_type() {
    return skillSetting("skill_reset_payment_type");
}

int SkillExtensionClass::reset_need_payment_ref_id() {
    return skillSetting("skill_reset_payment_ref_id");
}

int SkillExtensionClass::reset_need_payment_amount() {
    return skillSetting("skill_reset_payment_amount");
}

}  // namespace tarnhold
