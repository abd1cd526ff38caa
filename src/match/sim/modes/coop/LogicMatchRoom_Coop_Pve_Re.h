#pragma once

#include <algorithm>
#include <array>
#include <vector>

#include "match/sim/LogicMatchRoom.h"
#include "match/sim/modes/coop/LogicMatchBrain_Coop_Pve_Re.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

// Players defend one castle together against a script that attacks in numbered waves. Nobody wins: the result is the
// wave that they reach.
//
// A wave ends when its time is over. The room then asks for the next one through a play event of the opponent, so the
// wave changes in the same frame on every client. When the opponent's castle falls, the field is cleared and several
// waves are skipped.
class LogicMatchRoom_Coop_Pve_Re : public LogicMatchRoom {
public:
    static constexpr Const::TeamType team_type_player{0}, team_type_opponent{1};

    void init(Shared<LogicMatchRoomCreateInfo> create_info) override;
    void startGame() override;
    void buildMatchEndReq(TcpMapPacket& request, int sender_member_id) override;
    void hashState(StateHash& hash) const override;

    // The wave that runs; 0 before the first.
    int getWaveSequence() const { return _wave_sequence; }
    int getCoopWave() const override { return _wave_sequence; }
    Row<RefCoopPvEWave> getCurrentWave() const { return RefCoopPvEWave::get(_wave_sequence); }
    // of the next boss wave; -1 when there is none for it
    int getBossID() const { return _match_boss_id; }
    int getAiModeLevel() const { return _ai_mode_level; }
    int getRewardBonusMana() const { return _remain_bonus_mana; }
    int getNextWaveRemainFrame() const { return std::max(_next_wave_remain_frame, 0); }
    int getNextWaveRemainFrameMax() const { return _next_wave_remain_frame_max; }
    int getWaitDelayFrame() const { return _wave_wait_delay_frame; }
    bool isWaitTime() const { return _wave_wait_delay_frame > 0; }
    bool isProcessingSkip() const { return _remain_skip_frame > 0; }
    int getAiPartitionSpawnDelay() const { return _config_ai_partition_spawn_delay; }
    int getAiSpawnDelayFrame() const { return _config_ai_spawn_delay_frame; }
    Ptr<LogicMatchBrain_Coop_Pve_Re> getAiBrain() const { return _coop_opponent_ai_brain; }
    const LogicMatchBrain_Coop_Pve_Re::SpawnPlan& getCurrentWaveSpawnInfo() const;
    const LogicMatchBrain_Coop_Pve_Re::SpawnPlan& getReserveWaveSpawnInfo() const;
    // By GameConst::CoopPvE::PosIndex; zero for any other.
    Vector2 getMatchPos(int index) const;

    // Draws the set and the sub-wave of a group. The group before it had prev_sub_id, which isn't repeated where there
    // is another.
    Row<RefCoopPvEWaveSet> getWaveSet(int wave_id);
    int getWaveSetCards(int prev_sub_id, const RefCoopPvEWaveSet& ref_wave_set,
                        Rows<RefCoopPvEWaveSetCard>& list_select_cards);

    // The request for a wave has come back.
    void onWaveSequenceUpdated(int target_wave_seq);
    // The opponent's castle has fallen.
    void setDestroyAiTownhall(bool destroy_ai_townhall);

    bool isBoostTime() const override { return false; }
    bool isBoostTime2() const override { return false; }
    bool is3v3MapStyle() const override { return false; }
    void TownHallUpgradedForce(LogicTownHall& town_hall, int tier) override;
    void OnCharacterDead(LogicActor& character, Ptr<LogicActor> attacker) override;
    // It has died or gone home.
    void onCharacterGone(const LogicActor& character);

protected:
    void doStep_Match() override;
    void startSuddenDeathMode() override {}
    void processMatchEnd() override;
    Const::TeamType determineWinnerTeamType() const override { return team_type_opponent; }

    void setupMatchConfig() override;
    void createActorFactory() override;
    std::unique_ptr<LogicMatchBrain> createBrain(const Shared<MatchStartMember>& member) override;
    void spawnStartupActors() override;
    Shared<LogicMatchCard> makeTownHallCard(LogicMatchBrain& brain) const override;

private:
    int configFrames(int key) const;

    void _initBrains();
    void _initBossID();
    void _initMatchPos();
    void _refreshBossID();

    // The counters of the clock, one of which runs in a frame.
    void _checkFrameStartDelay();
    void _checkFrameSkipWave();
    void _checkFrameEraseActors();
    void _checkFrameNextWave();
    void checkNSendUpdateWave();
    void sendUpdateWaveReq(int step);
    void _setSkipWave();

    // What players get for a new wave.
    void payBonusMana(int old_wave_seq);
    bool addAbilityPoints();

    bool _destroy_ai_townhall = false;  // the next request skips waves
    int _wave_sequence = 0;
    int _match_boss_id = 0;
    int _start_spawn_delay = 0;       // frames to the first wave
    int _wave_wait_delay_frame = 0;   // the pause at a wave's beginning
    int _next_wave_remain_frame = 0;  // the wave's time, which runs behind the pause; below 0 the next one is late
    int _next_wave_remain_frame_max = 0;
    int _remain_skip_frame = 0;
    int _remain_erase_frame = 0;  // frames until the field is cleared
    int _ai_mode_level = 0;
    int _remain_bonus_mana = 0;  // for the players when the wave is over

    int _config_ai_partition_spawn_delay = 0;  // frames
    int _config_next_wave_wating_frame = 0;
    int _config_increase_buff_interval = 0;  // waves until the opponent grows
    int _config_ai_spawn_delay_frame = 0;
    int _config_increase_buff_rate = 0;

    std::array<Vector2, 3> _match_spawn_pos;
    std::vector<int> _list_boss_id;
    Ptr<LogicMatchBrain_Coop_Pve_Re> _coop_opponent_ai_brain;
};

}  // namespace tarnhold
