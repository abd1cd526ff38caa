/*
 * Common ground of the bosses: announces them to views in one of two ways, creates their battle
 * parameters and offers them lasting buffs. init reads the match type from the owner's brain, and
 * the deploy methods rely on the flag that it sets.
 */
#include "match/actors/kinds/units/LogicCoopBoss.h"

#include "core/constants/MatchConst.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

void LogicCoopBoss::init() {
    LogicCharacter::init();
    const int match_type = _owner_brain->getMatchType();
    not_use_deploy_ready_effect =
        match_type == GameConst::MatchType::single_mode || match_type == GameConst::MatchType::guild_raid;
}

std::unique_ptr<LogicMatchActorParam> LogicCoopBoss::CreateBattleParam() {
    return std::make_unique<LogicMatchBossParam>(_owner_brain->getMatchType(), getRefId());
}

// Views announce the boss shortly before it moves.
bool LogicCoopBoss::ProcessDeploy() {
    const bool is_deploying = LogicCharacter::ProcessDeploy();
    // The equality raises the event in one frame only: a deploy ending in frame 60 is announced in
    // frame 50.
    if (!not_use_deploy_ready_effect && currentFrame() == deploy_end_frame - 10)
        raise(LogicEventConst::Actor::co_op_boss_appear);
    return is_deploying;
}

void LogicCoopBoss::onDeployEnd() {
    LogicCharacter::onDeployEnd();
    if (not_use_deploy_ready_effect) raise(LogicEventConst::Actor::boss_immediate_run);
}

void LogicCoopBoss::AddLastingBuff(Const::BuffID id, Const::BuffType type, IntFloat param1) {
    // Lasts 3600 seconds in frames; nothing here ties it to the match's end.
    AddBuffEffect(_team_type, _id, id, type, timer().timeToFrame(IntFloat::fromInt(3600)), param1, {});
}

}  // namespace tarnhold
