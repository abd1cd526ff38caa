#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "core/constants/MatchConst.h"
#include "core/math/PrivateRandom.h"
#include "match/Forward.h"
#include "match/MatchServices.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicTimer.h"

namespace tarnhold {

// What the actors of one class share within a match.
struct ActorClassState {
    struct Liches {
        std::vector<Ptr<LogicActor>> my_lich_team;  // alive, in spawn order
        std::vector<Ptr<LogicActor>> dead_unit;     // dead or gone, not yet taken out
    };

    struct Salamanders {
        std::vector<IntFloat> attack_distance_ratios;  // where each section of the fire begins
        std::array<IntFloat, 3> attack_damage_ratios{};
    };

    std::vector<Row<RefActor>> extra_spawnd_actor;  // spawned by other actors, each row once
    std::array<Liches, 3> liches;                   // by team
    Salamanders salamanders;
    int boomerang_count = 0;
};

// One match: the same commands give the same frames on every client. It owns all that the match
// consists of. Modes derive from it and change single steps.
class LogicMatchRoom {
public:
    LogicMatchRoom();
    virtual ~LogicMatchRoom();
    LogicMatchRoom(const LogicMatchRoom&) = delete;
    LogicMatchRoom& operator=(const LogicMatchRoom&) = delete;

    // Builds the whole match; once, by the room factory.
    virtual void init(Shared<LogicMatchRoomCreateInfo> create_info);
    virtual void startGame();
    // At most one logic frame; call it on every fixed step.
    virtual void doStep();
    // Input and AI, once per rendered frame.
    virtual void updateRealtime();
    // A later call replaces winner (-1: nobody) and reason.
    virtual void endMatch(Const::TeamType winner_team_type, GameConst::MatchEndReason::Enum end_reason);
    // The match-end request as the sender reports it.
    virtual void buildMatchEndReq(TcpMapPacket& request, int sender_member_id);
    // Everything that influences later frames.
    virtual void hashState(StateHash& hash) const;

    std::int64_t getMatchID() const { return _match_id; }
    Const::MatchType getMatchType() const { return _match_type; }
    int getMatchStatus() const { return _status; }
    void setMatchStatus(int status) { _status = status; }
    int getFrame() const { return _frame_timer.frame; }
    int getMatchRemainFrame() const { return _match_remain_frame; }
    void AddRemainFrame(int frames);
    bool isSuddenDeathMode() const { return _sudden_death_mode; }
    bool isSuddenDeathOver() const { return false; }
    virtual bool isBoostTime() const { return _config_boost_time >= _match_remain_frame; }
    virtual bool isBoostTime2() const { return _config_boost_time2 >= _match_remain_frame; }
    Const::TeamType getWinnerTeamType() const { return _winner_team_type; }
    int getMatchEndReason() const { return _match_end_reason; }
    virtual bool isRookieBattle() const { return false; }
    // the wave that a co-op match has reached
    virtual int getCoopWave() const { return 0; }
    // 0 for the normal tables of actors and cards, else the challenge copies
    int getUseDataType() const { return _useChallgeModeRefData; }
    // Whether the map has castle positions of team matches, which brings their rules for mana and population.
    virtual bool is3v3MapStyle() const;
    bool getRenderFogBothSight() const;
    bool sharesSight() const;

    // Parts of the match.
    const LogicMatchRoomCreateInfo& getCreateInfo() const { return *_create_info; }
    // as one of its subclasses; null when it is none
    template <class T>
    const T* getCreateInfo() const {
        return dynamic_cast<const T*>(_create_info.get());
    }
    const MatchServices& getServices() const { return *_services; }
    const Row<RefMatchMap>& getRefMap() const { return _ref_map; }
    const LogicTimer& getTimer() const { return _frame_timer; }
    PrivateRandom& getRandom() { return _random; }
    // brains and actors add their own id
    int getRandomSeed() const { return static_cast<int>(_match_id); }
    LogicField& getField() const { return *_field; }
    LogicDominationData& getDominationData() const { return *_domination_data; }
    LogicMatchFog& getMatchFog() const { return *_match_fog; }
    LogicActorFactory& getActorFactory() const { return *_actor_factory; }
    LogicMatchRoomSyncWorker& getSyncWorker() const { return *_sync_worker; }
    LogicMatchEventRecorder& getEventRecorder() const { return *_event_recorder; }
    LogicEventBridge& getEventBridge() { return _event_bridge; }
    ActorClassState& getClassState() { return _class_state; }

    // Members and teams.
    const std::vector<Ptr<LogicMatchBrain>>& getBrains() const { return _brains; }
    const std::vector<Ptr<LogicMatchBrain>>& getBrains(int team_type) const;
    LogicMatchBrain& getBrain(int member_id) const { return *_brains.at(member_id); }
    Ptr<LogicMatchBrain> getBrain_TeamAndRole(Const::TeamType team_type,
                                              GameConst::Team3v3::RoleType::Enum role_type) const;
    Ptr<LogicMatchBrain> getOpponentAIBrain() const { return _opponent_ai_brain; }
    LogicMatchTeam& getTeam(int team_type) const { return *_teams.at(team_type); }
    const std::vector<std::unique_ptr<LogicMatchTeam>>& getTeams() const { return _teams; }
    // -1 for any team but 0 and 1
    Const::TeamType getOpponentTeamType(Const::TeamType team_type) const;
    Ptr<LogicTownHall> getTeamMainTownHall(int team_type) const;
    Ptr<LogicTownHall> getTeamTownHall(int team_type) const;
    Ptr<LogicMatchBrain> findTownHallOwner(Ptr<const LogicActor> town_hall) const;
    // Changes when the match needs sounds of further cards.
    int getBrainsDeckRevision() const;
    virtual int getTownHallCardLevel(int team_type) const;
    const Shared<MatchLog_Summery>& GetMatchLog_Summery(int member_id) const;
    // By source (0 castle, 1 mine, 2 enchanted mine), at the current boost.
    virtual IntFloat getManaRefillAmount(int type) const;

    int getConfig_BoostTime() const { return _config_boost_time; }
    int getConfig_BoostTime2() const { return _config_boost_time2; }
    int getConfig_SuddenDeathTime() const { return _config_sudden_death_time; }
    int getConfig_CampDominationMode() const { return _config_camp_domination_mode; }
    bool getConfig_ReturnUnitToMana() const { return _config_return_unit_to_mana; }
    IntFloat getConfig_ReturnUnitToManaCostRatio() const { return _config_return_unit_to_mana_cost_ratio; }
    IntFloat getConfig_BuildingStartupHpRatio() const { return _config_building_startup_hp_ratio; }
    IntFloat getConfig_BuildingRevealForAtActivating() const { return _config_building_reveal_fog_at_activating; }
    bool getConfig_BattleDebug() const { return _config_battle_debug; }
    void setConfig_BattleDebug(bool debug) { _config_battle_debug = debug; }
    IntFloat getConfig_NoResponseThreshold() const { return _config_no_response_threshold; }
    int getConfig_AICounterAttackType() const { return _config_ai_counter_attack_type; }

    // News from actors and brains.
    virtual void onBuildingActivated(LogicBuilding& building);
    virtual void onBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker);
    virtual void OnCharacterDead(LogicActor& character, Ptr<LogicActor> attacker);
    virtual void onTownHallUpgraded(LogicTownHall& town_hall, int tier);
    // A tier that was given, not built: tells the owner alone.
    virtual void TownHallUpgradedForce(LogicTownHall& town_hall, int tier);
    virtual void onActorRevealed(const LogicActor& actor);
    virtual void record_AddDamage(const LogicActor& attacker, IntFloat damage);
    virtual void record_UseEmotion(const LogicMatchBrain& brain, int emotion_id);
    virtual void processMatchEnd_Surrender(int member_id);

    // Whether the AI plays that client.
    virtual bool makeAiBrain(int client_id) const { return client_id == 0; }

protected:
    // One frame, in this order.
    virtual bool advanceFrame();
    virtual bool checkAdvaceFrame();
    virtual void processReservedSync();
    virtual void doStep_Brains();
    virtual void doStep_Match() {}
    virtual void checkNStartSuddenDeadMode();
    virtual void startSuddenDeathMode();
    virtual void endSuddenDeathMode() {}
    virtual void updateMatchFog();
    virtual void processMatchEnd();
    virtual Const::TeamType determineWinnerTeamType() const;
    virtual bool isTownHallDestoried(int team_type) const;

    // The steps of init, in this order.
    virtual void setupMatchConfig();
    virtual void setUseDataType();
    virtual void createActorFactory();
    virtual void createBrainFactory();
    virtual void createDomination();
    virtual void createField();
    virtual void createBrains();
    virtual std::unique_ptr<LogicMatchBrain> createBrain(const Shared<MatchStartMember>& member);
    virtual void createTeams();
    virtual void createMatchFog();
    virtual void createSyncWorker();
    virtual void createEventRecorder();
    virtual void spawnStartupActors();
    virtual Shared<LogicMatchCard> makeTownHallCard(LogicMatchBrain& brain) const;
    virtual Vector2 getTownHallPosition(const LogicMatchBrain& brain) const;

    virtual std::vector<int> buildMemberScores() const;
    virtual std::vector<int> buildTeamScores() const;
    virtual std::vector<Shared<MatchResultMember>> buildResultMembers() const;

    // Keeps the brain for the life of the room; its index is its member id.
    void addBrain(std::unique_ptr<LogicMatchBrain> brain);

    Shared<LogicMatchRoomCreateInfo> _create_info;
    Shared<MatchServices> _services;
    std::int64_t _match_id = 0;
    Const::MatchType _match_type{};
    int _status = LogicMatchConst::RoomStatus::create;
    Row<RefMatchMap> _ref_map;
    int _match_remain_frame = 0;  // of the current phase: normal time, then sudden death
    LogicTimer _frame_timer;
    PrivateRandom _random;
    ActorClassState _class_state;
    LogicEventBridge _event_bridge;

    std::unique_ptr<LogicActorFactory> _actor_factory;
    std::unique_ptr<LogicMatchBrainFactory> _brain_factory;
    std::unique_ptr<LogicDominationData> _domination_data;
    std::vector<std::unique_ptr<LogicMatchBrain>> _owned_brains;
    std::vector<Ptr<LogicMatchBrain>> _brains;
    std::vector<std::unique_ptr<LogicMatchTeam>> _teams;
    std::unique_ptr<LogicField> _field;
    std::unique_ptr<LogicMatchFog> _match_fog;
    Ptr<LogicMatchBrain> _opponent_ai_brain;  // none once the match has ended
    Shared<LogicMatchRoomSyncWorker> _sync_worker;
    Shared<LogicMatchEventRecorder> _event_recorder;

    bool _sudden_death_mode = false;
    bool _is_town_hall_destroied = false;  // any castle, ever
    Const::TeamType _winner_team_type = GameConst::TeamType::none;
    int _match_end_reason = 0;
    int _useChallgeModeRefData = 0;

    int _config_boost_time = 0;  // remaining frames from which on mana flows faster
    int _config_boost_time2 = 0;
    int _config_sudden_death_time = 0;
    int _config_camp_domination_mode = 0;
    bool _config_return_unit_to_mana = false;
    IntFloat _config_return_unit_to_mana_cost_ratio;
    IntFloat _config_building_startup_hp_ratio;
    IntFloat _config_building_reveal_fog_at_activating;
    bool _config_battle_debug = false;
    IntFloat _config_no_response_threshold;
    int _config_ai_counter_attack_type = 0;  // nothing sets it
};

}  // namespace tarnhold
