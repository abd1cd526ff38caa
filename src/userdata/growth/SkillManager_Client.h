#pragma once

#include <functional>

#include "userdata/growth/SkillManager.h"

namespace tarnhold {

// One skill as its screen shows it.
class SkillData {
public:
    SkillData(int id, Shared<UserSkill> learned);

    Row<RefSkill> ref_skill() const { return SkillExtensionClass::GetSkill(skill_id); }
    bool LearnedSkill() const { return user_skill != nullptr; }
    int current_level() const { return user_skill ? user_skill->level : 0; }
    int max_level() const;
    bool isMaxLevel() const { return LearnedSkill() && current_level() >= max_level(); }

    // The league points have fallen below what the learned level needs: a lower one applies, or none.
    bool isPenalty() const;
    Row<RefSkillLevel> apply_skill_level() const;
    Row<RefSkillLevel> apply_next_skill_level() const;

    // For the next level; -1 without one.
    int need_league_point() const;
    int need_skill_point() const;
    // GameConst::Skill::State
    int upgrade_state() const;
    // The player has never had the league points to learn it.
    bool lock_state() const;
    // The two ends of its gauge.
    int view_current_league_point() const;
    int view_need_league_point() const;

    float current_level_ori_value() const { return valueOf(ref_skill_level); }
    float next_level_ori_value() const { return valueOf(ref_next_skill_level); }
    float current_apply_level_ori_value() const { return valueOf(apply_skill_level()); }
    float next_apply_level_ori_value() const { return valueOf(apply_next_skill_level()); }
    static float valueOf(const Row<RefSkillLevel>& level);  // 0 of no level

    int skill_id;
    Shared<UserSkill> user_skill;  // none while it isn't learned
    Row<RefSkillLevel> ref_skill_level;
    Row<RefSkillLevel> ref_next_skill_level;
};

class SkillManager_Client : public UserDataKeeper {
public:
    static constexpr int call_result_succeeded = 0, call_result_failed_need_point = 1, call_result_failed_call = 2;

    void Init();
    void RefreshSkillMaxLevel();
    void RefreshSkillData();

    Shared<SkillData> GetSkillData(int skill_id) const { return dic_current_skill.get(skill_id); }
    RowList<SkillData> list_skill_data() const { return rowsIn(dic_current_skill); }
    int GetSkillMaxLevel(int skill_id) const { return dic_skill_max_level.get(skill_id, -1); }
    bool CheckLearnedSkill() const;
    bool CheckPossibleUpgrade(int skill_id) const;
    // The level that applies.
    int GetCurrent_SKillLevel(int skill_id) const;
    float getCurrentSkillLevel_OriValue(int skill_id, bool check_penalty) const;
    float getCurrentSkillLevel_ValueRate(int skill_id, bool check_penalty) const;

    void CallProtocol_Update(int skill_id, std::function<void(int result)> callback);
    void CallProtocol_Reset(std::function<void(bool done)> callback);

private:
    bool take(const MsgPackMessage& answer, std::string_view call);

    RowMap<SkillData> dic_current_skill;
    OrderedMap<int, int> dic_skill_max_level;
};

}  // namespace tarnhold
