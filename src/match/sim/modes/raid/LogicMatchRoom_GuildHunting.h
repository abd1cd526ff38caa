#pragma once

#include "match/sim/modes/IManaSupportLimitedRoom.h"
#include "match/sim/modes/LogicMatchRoom_OrcCastle.h"
#include "match/sim/modes/raid/GuildHuntingWaveController.h"

namespace tarnhold {

class LogicChallengeBoss;
class LogicMatchBrain_GuildHunting;
class LogicMatchBrain_GuildHunting_AI;

// The guild raid: alone against waves of units and bosses. The score is the damage that the player deals before
// their castle falls or they give up; after a while their income ends.
class LogicMatchRoom_GuildHunting : public LogicMatchRoom_OrcCastle, public IManaSupportLimitedRoom {
public:
    void init(Shared<LogicMatchRoomCreateInfo> create_info) override;
    void startGame() override;
    void buildMatchEndReq(TcpMapPacket& request, int sender_member_id) override;
    void hashState(StateHash& hash) const override;

    const GuildRaidSetup& getRaid() const { return _raid; }
    LogicMatchBrain_GuildHunting& player_brain() const { return *_player_brain; }
    LogicMatchBrain_GuildHunting_AI& ai_brain() const { return *_ai_brain; }
    const GuildHuntingWaveController& getWaveController() const { return *wave_content_controller; }

    float remain_support_time() const override;
    int getChallengePlagueDelayedFrame() const override;

    // What the next wave brings, the next boss's level, and that a spell is about to strike.
    void SetNextWaveEventListeners(std::function<void(int ref_id)> on_change_reseved_actor_listener,
                                   std::function<void(int level)> on_change_next_boss_level_listener);
    void SetAISpellWArningListeners(std::function<void()> spell_warning_listener);

    // The room's own count of bosses. Those of the waves are counted by the brain that sends them.
    void ResetBossLevel();
    int PopBossLevel() { return _boss_level++; }
    void OnSpawnBoss(LogicChallengeBoss& boss);

protected:
    std::unique_ptr<LogicMatchBrain> createBrain(const Shared<MatchStartMember>& member) override;
    void doStep_Match() override;

private:
    GuildRaidSetup _raid;
    int _boss_level = 1;
    Ptr<LogicMatchBrain_GuildHunting_AI> _ai_brain;
    Ptr<LogicMatchBrain_GuildHunting> _player_brain;
    std::unique_ptr<GuildHuntingWaveController> wave_content_controller;
    float _mana_support_stop_time = 0;  // seconds; 0 once the income has ended
};

}  // namespace tarnhold
