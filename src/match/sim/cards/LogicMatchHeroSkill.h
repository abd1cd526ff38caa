#pragma once

#include <array>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

// One skill of a hero in a match: its charges and the time until the next one. Its values follow the
// castle's tier of the moment.
class LogicMatchHeroSkill {
public:
    static constexpr int basic_stack_count = 1;

    LogicMatchHeroSkill(LogicMatchBrain& brain, int actor_ref_id, Const::HeroSkillType type);
    virtual ~LogicMatchHeroSkill() = default;

    // none when the hero has no such skill
    const Row<RefHeroSkill>& getRefSkill() const;
    Const::HeroSkillType getType() const;
    LogicMatchBrain& getMatchBrain() const { return _brain; }
    int getMana() const;

    GameConst::CheckControlHeroResult::Enum canUse() const;
    bool CanUse() const { return _stack_count > 0; }
    virtual void UseSkill();
    virtual void doStep();

    int getStackCount() const { return _stack_count; }
    int getStackCountMax() const;
    void SetAddictiveStack(int n) { _addictive_stack_count = n; }
    void SetAddictiveCooltime(float seconds) { _addictive_cooltimie = IntFloat(seconds); }
    // Ready at once.
    void SetUse();
    void CoolTimeChangeDelta(float seconds);
    void ResetToStartupCoolTime();
    void ResetToCoolTime();

    virtual int getRemainCoolTime() const { return _remain_cool_time; }
    virtual float getCoolTimeRatio() const;
    int getRevision() const { return _revision; }

    virtual void hashState(StateHash& hash) const;

protected:
    int coolTimeFrames() const;
    int framesOf(IntFloat cool_time) const;

    LogicMatchBrain& _brain;
    int _actor_ref_id;
    int _type;
    std::array<Row<RefHeroSkill>, 3> _ref_skills;  // by castle tier
    int _revision = 0;
    int _remain_cool_time = 0;
    int _cool_time_frame = 0;  // length of the running one
    IntFloat _addictive_cooltimie;
    int _use_count = 0;
    int _addictive_stack_count = 0;
    int _stack_count = 0;
};

// Charged by the hero's attacks, not by time.
class LogicMatchHeroSkill_AttackCount : public LogicMatchHeroSkill {
public:
    using LogicMatchHeroSkill::LogicMatchHeroSkill;

    void ChargeCount();
    int getCurrentCount() const { return _cur_count; }
    int getMaxCount() const;

    void UseSkill() override;
    void doStep() override {}
    int getRemainCoolTime() const override;
    float getCoolTimeRatio() const override;
    void hashState(StateHash& hash) const override;

private:
    int _cur_count = 0;
};

}  // namespace tarnhold
