#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/castles/LogicTownHall_Co_op.h"

namespace tarnhold {

// The opponent's castle. It grows in tiers at certain waves, and nothing can harm it meanwhile. Its fall doesn't end
// the match but skips waves; the next tier builds it up again.
class LogicTownHall_Co_op_AI : public LogicTownHall_Co_op_Base {
public:
    static constexpr auto buff_invisible = GameConst::BuffID::makeID("buff.invisible");

    void UpgradeTownHall_Coop(int wave_sequence);

    std::string getActorData() const override { return "TownHall_Orc"; }
    // the tier that is complete
    int GetCurrentTier() const override { return _coop_view_current_tier; }
    bool isUpgrading() const override { return getUpgradeRemainFrame() > 0; }
    int getUpgradeRemainFrame() const override;
    float getUpgradeRatio() const override;
    bool canPick() const override { return !isInUpgrade() && LogicTownHall_Co_op_Base::canPick(); }
    bool isDead() const override { return !isInUpgrade() && LogicTownHall_Co_op_Base::isDead(); }
    void startDead(LogicActor& attacker) override;
    void hashState(StateHash& hash) const override;

protected:
    std::unique_ptr<LogicMatchActorParam> CreateBattleParam() override;

private:
    bool isInUpgrade() const { return _actor_state == Const::ActorState_Custom1; }
    void processCoopUpgrade();
    void completeUpgrade();

    IntFloat _target_hp;         // when the upgrade is complete
    int _coop_current_tier = 1;  // whose strength it has
    int _coop_view_current_tier = 1;
    int _coop_tier_upgrade_max_frame = 1;
};

}  // namespace tarnhold
