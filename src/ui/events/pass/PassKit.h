#pragma once

// What the .cpp files of the battle pass share.

#include "refdata/lobby/RefBattlePass.h"
#include "refdata/store/RefConfig.h"
#include "ui/events/EventKit.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/progress/BattlePassManager_Client.h"

namespace tarnhold::events {

namespace PassSteps = BattlePassStepExtention;

// The premium pass isn't sold in the last minutes of a season.
inline constexpr TimeSpan last_call_for_premium = TimeSpan::fromSeconds(10 * 60);

inline const UserBattlePass& pass() {
    return *userData().battle_pass_data_manager()->battle_pass;
}
inline bool hasPremium() {
    return PassSteps::isActivePremium(pass());
}
inline bool isPassComplete() {
    return PassSteps::isCompleteStep(pass());
}
// Inside the step that the player works on, or beyond the last.
inline int gaugePoints() {
    return isPassComplete() ? PassSteps::getRemainExtraPoint(pass()) : PassSteps::getCurrentStepPoint(pass());
}
inline std::string passTitle() {
    return uiText(hasPremium() ? "BATTLEPASS_COMMON_TITLE" : "BATTLE_PASS_NORMAL_TITLE");
}
inline int passSetting(std::string_view name) {
    const auto row = RefDataManager::GetRefData<RefBattlePassConfig>(hash31(name));
    return row ? static_cast<int>(row->value) : 0;
}

// Those for points beyond the last step that can be claimed.
inline int waitingExtraRewards() {
    const int left = passSetting("battle_pass_extra_reward_limit") - pass().extra_reward_count;
    return std::min(PassSteps::getPossibleExtraRewardCount(pass()), std::max(left, 0));
}

}  // namespace tarnhold::events
