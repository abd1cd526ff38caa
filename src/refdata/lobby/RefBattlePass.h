#pragma once

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefBattlePassStep : RefDataItem {
    int step = 0;
    int acc_point = 0;  // completes the step, counted from the start of the pass
    int base_cash_for_skip = 0;
    FIELDS(RefBattlePassStep, step, acc_point, base_cash_for_skip)

    int GetKey() const override { return step; }
    void PostLink_Static() override;

    Row<RefBattlePassStep> prev_step() const { return get(step - 1); }
    int getAccPoint() const { return acc_point; }
    int getPrevStepAccPoint() const;
    // the points inside this step: all of them, and those of a pass at so many points
    int getSectionPoint() const { return acc_point - getPrevStepAccPoint(); }
    int getSectionPoint(int point) const;

    static Row<RefBattlePassStep> get(int step);
    // The step that a pass is in; the last one once it is complete.
    static Row<RefBattlePassStep> getStep(int point);
    static int getStepID(int point);

    static inline int last_step = 0;
    static inline int last_step_acc_point = 0;
    LINKED(last_step, last_step_acc_point)
};

struct RefBattlePassPremium : RefDataItem {
    int id = 0;
    int add_point = 0;
    FIELDS(RefBattlePassPremium, id, add_point)

    int GetKey() const override { return id; }
};

struct RefBattlePassPremiumUI : RefDataItem {
    int id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    FIELDS(RefBattlePassPremiumUI, id, reward_type, reward_ref_id)

    int GetKey() const override { return id; }

    static Row<RefBattlePassPremiumUI> get(int reward_type, int reward_ref_id);
};

}  // namespace tarnhold
