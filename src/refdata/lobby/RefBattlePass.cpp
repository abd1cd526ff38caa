#include "refdata/lobby/RefBattlePass.h"

#include <algorithm>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void RefBattlePassStep::PostLink_Static() {
    last_step = 0;
    for (const auto& [id, row] : allRows<RefBattlePassStep>()) last_step = std::max(last_step, id);
    const auto last = get(last_step);
    last_step_acc_point = last ? last->acc_point : 0;
}

int RefBattlePassStep::getPrevStepAccPoint() const {
    const auto before = prev_step();
    return before ? before->acc_point : 0;
}

int RefBattlePassStep::getSectionPoint(int point) const {
    return std::min(std::max(point - getPrevStepAccPoint(), 0), getSectionPoint());
}

Row<RefBattlePassStep> RefBattlePassStep::get(int step) {
    return RefDataManager::GetRefData<RefBattlePassStep>(step);
}

Row<RefBattlePassStep> RefBattlePassStep::getStep(int point) {
    const auto current = firstRow<RefBattlePassStep>(
        [&](const auto& row) { return row.getPrevStepAccPoint() <= point && point < row.acc_point; });
    return current ? current : get(last_step);
}

int RefBattlePassStep::getStepID(int point) {
    const auto row = getStep(point);
    return row ? row->step : 0;
}

Row<RefBattlePassPremiumUI> RefBattlePassPremiumUI::get(int reward_type, int reward_ref_id) {
    return firstRow<RefBattlePassPremiumUI>(
        [&](const auto& row) { return row.reward_type == reward_type && row.reward_ref_id == reward_ref_id; });
}

}  // namespace tarnhold
