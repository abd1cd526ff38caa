/*
 * Runs the opponent's castle through its tiers. An upgrade is an actor state that lasts until a
 * set frame: strength rises at once, hit points grow frame by frame, and the tier shown to others
 * follows at the end. While that state lasts the castle counts as alive, even if it was a ruin
 * before. Its fall is reported to the co-op room instead of going to the base class.
 */
#include "match/actors/kinds/castles/LogicTownHall_Co_op_AI.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"

namespace tarnhold {

namespace {

// It has tiers of its own, which its member's don't follow.
class CastleParam : public LogicMatchCastleParam {
public:
    // Keeps a reference to the castle's tier, not a copy, so RecalcStats() finds the raised tier
    // without a new object. It must not outlive the castle.
    CastleParam(const LogicMatchRoom& room, Const::TeamType team_type, const int& tier)
        : LogicMatchCastleParam(room.getMatchType(), team_type, tier, room), _tier(tier) {}

protected:
    void CalcAttackPower(Ptr<LogicMatchBrain>, const LogicMatchCard&, const LogicBuffManager&) override {
        attack_power = RefCoopPvEWaveAICastle::getAttackPower(_tier);
    }
    void CalcMaxHp(Ptr<LogicMatchBrain>, const LogicMatchCard&, const LogicBuffManager&) override {
        hp_max = RefCoopPvEWaveAICastle::getMaxHp(_tier);
    }

private:
    const int& _tier;
};

}  // namespace

std::unique_ptr<LogicMatchActorParam> LogicTownHall_Co_op_AI::CreateBattleParam() {
    return std::make_unique<CastleParam>(*_match_room, _team_type, _coop_current_tier);
}

// ---- tiers

int LogicTownHall_Co_op_AI::getUpgradeRemainFrame() const {
    return isInUpgrade() ? state_end_frame - currentFrame() : 0;
}

float LogicTownHall_Co_op_AI::getUpgradeRatio() const {
    // The length starts at 1, so before any upgrade this is 1 - 0 / 1 = 1, with no division by
    // zero.
    return 1.0f - static_cast<float>(getUpgradeRemainFrame()) / static_cast<float>(_coop_tier_upgrade_max_frame);
}

// It takes until the wave is over.
void LogicTownHall_Co_op_AI::UpgradeTownHall_Coop(int wave_sequence) {
    const auto& room = dynamic_cast<const LogicMatchRoom_Coop_Pve_Re&>(*_match_room);
    const int frames = timer().timeToFrame(RefCoopPvEWave::get(wave_sequence)->wave_time) + room.getWaitDelayFrame();
    // Has to be read before the state is set, because isDead() is false during an upgrade.
    const bool was_dead = isDead();

    stopCommandNState();
    setState(Const::ActorState_Custom1, currentFrame() + frames, &LogicTownHall_Co_op_AI::processCoopUpgrade);
    _coop_tier_upgrade_max_frame = frames;
    AddBuffEffect(_team_type, _id, buff_invisible, Const::BuffType_Invisible, frames, IntFloat::one, {});

    // The old maximum must be taken before the tier goes up and the stats are recalculated, or the
    // gain would be zero.
    const IntFloat old_max = getTeamHpMax();
    ++_coop_current_tier;
    RecalcStats();
    const IntFloat new_max = getTeamHpMax();
    // A living castle gains the difference, a ruin the whole maximum. Going from 1000 to 1500 in
    // 500 frames, a castle with 600 points heads for 1100 at 1 per frame, and a ruin for 1500 at 3
    // per frame.
    const IntFloat gain = was_dead ? new_max : new_max - old_max;
    _target_hp = was_dead ? new_max : _hp + gain;
    _hp_activate_frame = gain / IntFloat::fromInt(frames);
    _event_bridge->invokeValue(LogicEventConst::Actor::townhall_orc_start_upgrade_tier, frames);
}

void LogicTownHall_Co_op_AI::processCoopUpgrade() {
    if (_hp_activate_frame > IntFloat::zero) {
        _hp = std::min(_hp + _hp_activate_frame, _target_hp);
        ++_revision;
    }
    if (currentFrame() != state_end_frame) return;
    // The hit points are settled before the state ends, since isDead() goes by them again
    // afterwards. Setting the target outright also makes up for rounding in the share per frame.
    completeUpgrade();
    cancelState();
    startCommandGuard();
    raise(LogicEventConst::Actor::townhall_orc_end_upgrade_tier);
}

void LogicTownHall_Co_op_AI::completeUpgrade() {
    _coop_view_current_tier = _coop_current_tier;
    _hp = _target_hp;
    _hp_activate_frame = _target_hp = {};
}

// ---- its fall

void LogicTownHall_Co_op_AI::startDead(LogicActor&) {
    // A running upgrade is left alone, as processCoopUpgrade() must still bring it to its end.
    if (!isInUpgrade()) stopCommandNState();  // the ruin doesn't shoot
    dynamic_cast<LogicMatchRoom_Coop_Pve_Re&>(*_match_room).setDestroyAiTownhall(true);
    raise(LogicEventConst::Actor::start_dead);
}

void LogicTownHall_Co_op_AI::hashState(StateHash& hash) const {
    LogicTownHall_Co_op_Base::hashState(hash);
    hash.add(_target_hp, _coop_current_tier, _coop_view_current_tier);
}

}  // namespace tarnhold
