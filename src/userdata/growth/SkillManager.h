#pragma once

#include "refdata/store/RefDataItem.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct RefSkill;
struct RefSkillLevel;

struct UserSkill : MultiRowDataBase {
    int slot_id = 0;
    int ref_id = 0;  // 0: an empty row
    int level = 0;
    COLUMNS(UserSkill, slot_id, ref_id, level)

    int GetSlotId() const override { return slot_id; }
};

// The skills that the account has learned.
class SkillManager : public SyncHandler {
public:
    SkillManager() { hold("/user/skill", dic_user_skill); }

    const RowMap<UserSkill>& dic_skill() const { return dic_user_skill; }

    RowMap<UserSkill> dic_user_skill;
};

namespace SkillExtensionClass {

Row<RefSkill> GetSkill(int id);
Row<RefSkillLevel> GetSkillLevel(int id, int level);
Rows<RefSkillLevel> GetListSkillLevel(int id);
// A learned level counts only as far as the league points reach.
Row<RefSkillLevel> GetSkillLevelReal(int id, int level, int point);
Shared<UserSkill> GetUserSkill(int id);

// The factor that a skill's value stands for.
float getValueRate(int id, float value);
float getSkillLevel_ValueRate(int skill_id, int level);

// What it costs to unlearn them all.
int reset_need_payment_type();
int reset_need_payment_ref_id();
int reset_need_payment_amount();

}  // namespace SkillExtensionClass

}  // namespace tarnhold
