#pragma once

#include <array>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "core/math/PrivateRandom.h"
#include "match/Forward.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicMatchStatistics.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

struct RefCoopPvEAbility;

// Mana that is paid out on the brain's next step.
struct AddManaInfo {
    int reserve_mana_type = 0;  // MatchLog_Summery::ManaGainType
    IntFloat reserve_add_mana;
};

// How the battle AI weighs a hero in its estimates of an army.
struct AIPopulationConfig {
    std::array<float, 3> ai_config_ref_hero_population{};  // by castle tier
    float ai_mana_capacity_ratio = 0;
    float ai_can_deploy_hero_hp_ratio = 0;
};

// One member of a match: the player's identity, mana, population, builders and castle tier, their cards and
// hero, and the rules that their commands obey. Checks answer result codes, 0 is allowed. Modes derive
// from it and change single rules.
class LogicMatchBrain {
public:
    static constexpr int refill_mana_type_castle = 0, refill_mana_typemine_normal = 1,
                         refill_mana_typemine_enchanced = 2;
    // All the same: income doesn't grow in boost time.
    static constexpr int refill_mana_boost_lv0 = 0, refill_mana_boost_lv1 = 0, refill_mana_boost_lv2 = 0;

    LogicMatchBrain();
    virtual ~LogicMatchBrain();
    LogicMatchBrain(const LogicMatchBrain&) = delete;
    LogicMatchBrain& operator=(const LogicMatchBrain&) = delete;

    // Life, as the room calls it.
    virtual void init(LogicMatchRoom& room, const Shared<MatchStartMember>& member);
    virtual void startGame();
    void ProcessReservedSync(int frame);
    virtual void doStep();
    virtual void updateRealtime();
    virtual void spawnStartupActors() {}
    virtual void hashState(StateHash& hash) const;

    // Who the member is.
    virtual bool isAI() const { return false; }
    int getClientID() const { return _client_id; }
    int getMemberID() const { return _member_id; }
    Const::TeamType getTeamType() const { return _team_type; }
    Const::TeamType getOpponentTeamType() const;
    int getRoleType() const { return _user_data->role_type; }  // 0 marks the main member of a team
    int getPlayerIcon() const { return _player_icon; }
    const Shared<MatchStartMember>& getMatchStartMember() const { return _match_start_member; }
    const Shared<BattleUserData>& getUserData() const { return _user_data; }
    const Shared<BattleGuildData>& getGuildData() const { return _guild_data; }
    const std::vector<Shared<BattleRuneData>>& getRuneList() const { return _match_start_member->array_rune; }

    // Where it plays.
    LogicMatchRoom& getMatchRoom() const { return *_match_room; }
    // as a room of that kind; none when it is another
    template <class T>
    Ptr<T> getMatchRoom() const {
        return dynamic_cast<T*>(_match_room.get());
    }
    LogicField& getField() const;
    LogicDominationData& getDominationData() const;
    const LogicTimer& getTimer() const;
    int getFrame() const;
    Const::MatchType getMatchType() const;

    // What it has.
    Ptr<LogicTownHall> getTownHallActor() const { return _town_hall_actor; }
    void setTownHallActor(Ptr<LogicTownHall> town_hall);
    Ptr<LogicHero> getHeroActor() const { return _hero_actor; }
    LogicMatchCardDeck& getCardDeck() const { return *_card_deck; }
    Shared<LogicMatchCard_Hero> getHeroCard() const;
    const std::vector<Shared<BattleCardItem>>& getDeckList() const { return _deck_list; }
    void ReplaceDeckList(std::vector<Shared<BattleCardItem>> deck_list) { _deck_list = std::move(deck_list); }
    LogicPlayEventMaker& getPlayEventMaker() const { return *_play_event_maker; }
    LogicPlayEventReqContainer& getPlayEventReqContainer() const { return *_play_event_req_container; }
    LogicPlayEventContainer& getPlayEventContainer() const { return *_play_event_container; }
    LogicEventBridge& getEventBridge() { return _event_bridge; }
    PrivateRandom& getRandom() { return _random; }
    int getRandomSeed() const;  // the room's and the client's
    Ptr<LogicAIModule> getAIModule() const { return _ai_module.get(); }
    // none for brains without a battle AI
    virtual Ptr<const AIPopulationConfig> getAIPopulationConfig() const { return {}; }
    LogicMatchStatistics& getMatchStatistics() { return _match_statistics; }
    Ptr<LogicMatchAbilityManager> getPlayerAbility() const { return _ability_manager.get(); }
    const LogicBattleRuneParam& rune_param() const { return *hero_rune_param; }

    int getRevision() const { return _revision; }
    int getReturnCostRevision() const { return _return_cost_revision; }
    int getLatency() const { return _latency; }
    bool isOnline() const { return _is_online; }
    // Whether the member came online or went offline.
    bool updateMatchStatus(bool is_online, int latency);
    void onReconnected();
    int getLastEmotionFrame() const { return _last_use_emotion; }

    // Mana.
    IntFloat getMana() const { return _mana; }
    IntFloat getManaMax() const { return _mana_max; }
    float getManaRatio() const;
    bool canConsumeMana(int amount) const { return _mana.toInt() >= amount; }
    // By Const::ManaConsumeType_*; nothing happens when the mana doesn't suffice.
    void ConsumeMana(Const::ManaConsumeType type, int value);
    // By MatchLog_Summery::ManaGainType, up to the maximum.
    void AddMana(IntFloat delta, int gain_type);
    void setAddMana(int add_mana_type, IntFloat value);
    virtual IntFloat GetRefillAmount(int type, int boost_level) const;
    virtual IntFloat getRefillManaDelta() const;

    // Mines, builders, population.
    const std::vector<Ptr<LogicMine>>& getMineActorList() const { return _mine_actor_list; }
    int getMineCount() const { return _mine_count; }
    int getEnchancedMineCount() const { return _enchanced_mine_count; }
    int getBuilderRemain() const { return _builder_remain; }
    int getBuilderMax() const { return _builder_max; }
    int getBuilderRevision() const { return _builder_revision; }
    virtual IntFloat getMaxPopulation() const;
    bool canAddPopulation(IntFloat value) const;

    // Castle tiers.
    int getTier() const { return _tier; }
    void SetCurrentTier(int tier);  // 1 to 3
    virtual int getTierUpgradeCost(int tier) const;
    virtual int getTierUpgradeTime(int tier) const;  // frames
    bool checkUpgradeTownHall_UnlockCondition() const;
    bool checkUpgradeTownHall_Cost() const;
    GameConst::CheckUpgradeTownHallResult::Enum checkUpgradeTownHall() const;

    // Costs.
    virtual int getTrainingCost(const Row<RefActor>& ref_actor) const;
    int getTrainingCost(int ref_id) const;
    int getTrainingCost(const Shared<BattleCardItem>& item) const;
    int getTrainingCost(const Shared<LogicMatchCard>& card) const;
    IntFloat getTrainingCostDiscountRate(int tier) const;
    float getUnlockCost(const Shared<BattleCardItem>& item) const;
    bool isNotCheckUnlockCost() const;

    // Play events: requesting them, taking the confirmed ones, applying them.
    void reqPlayEvent(int type, std::initializer_list<PlayEventValue> values);
    void reserveSync(const SyncFrameMember& member);
    void ProcessSync(const SyncFrame& sync_frame);
    void ProcessSync_Event(const Shared<PlayEvent>& event);

    // What makers ask before they request a spawn.
    virtual GameConst::CheckSpawnResult::Enum canSpawnCard(const Shared<LogicMatchCard>& card);
    virtual GameConst::CheckSpawnResult::Enum canSpawnCard_Building(const LogicMatchCard& card);
    virtual GameConst::CheckSpawnResult::Enum canSpawnCard_Character(const LogicMatchCard& card);
    virtual GameConst::CheckSpawnResult::Enum canSpawnCard_Spell(const LogicMatchCard_Spell& card);
    GameConst::CheckSpawnResult::Enum canSpawnCard_Hero(const LogicMatchCard& card);

    // Moves both to where the card will land, if the mode doesn't let players choose.
    virtual void holdPlace(const LogicMatchCard& card, IntVector2& cell, Vector2& position) const {}
    // Puts one actor of the card into the field, at no cost.
    virtual Ptr<LogicActor> SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position);
    int GenerateActorID() { return _member_id + _last_actor_id++ * 10 + 10; }
    void InformWhenRevealed(LogicActor& actor);
    // Requests spawns of the AI side.
    void reqEventSpawnCardAI(int ref_id, int count, Vector2 position);

    // Cards.
    int canAddDeck(int card_index, int slot_index) const;
    GameConst::CheckUnlockCardResult::Enum canUnlockCard(int slot_index, const Shared<BattleCardItem>& item) const;
    int getCardIndexInDeck(const Shared<BattleCardItem>& item) const;
    Shared<BattleCardItem> FindBattleCardItem(int ref_id) const;
    void UnlockCardNow(int slot_index, int ref_id);
    void _startUnlockCardNow(int most = INT32_MAX);
    void pickAvailableCardsForRandom(int tier, std::vector<Shared<BattleCardItem>>& list) const;
    void LockStateChangeMatchCard(int view_index, Const::MatchCard_ModeLock_State state);
    void LockStateChangeMatchCard(const std::vector<int>& view_indexes, Const::MatchCard_ModeLock_State state);
    virtual int getCardGrowthLevel(const LogicMatchCard& card) const;
    virtual int getSpawnCount(const Row<RefActor>& ref_actor) const { return 1; }
    virtual IntFloat getRefBasePowerParam(const RefActorBasePower& power, int paramIndex) const;
    virtual float preTranslateDeployDuration(const RefActor& ref_actor) const;
    std::string GetLogicTownHallSkinName(int tier, bool& use_team_color) const;

    // The hero and the commands to the army.
    bool IsHeroDead() const;
    Ptr<LogicHero> SpawnHero(Vector2 position, IntFloat hp);
    GameConst::CheckControlHeroResult::Enum canControlHero(Const::HeroSkillType type, Vector2 position,
                                                           int extra_value) const;
    struct ArmyCost {
        int cost = 0;
        int count = 0;  // actors that would obey
    };
    ArmyCost CalcReturnCost() const;
    ArmyCost CalcCancelReturnCost() const;
    void UseHeroSkill_Return(int remain_frame);
    // From when the battle AI orders a return until it is carried out.
    bool isReturningAILogic() const { return _is_returning_ai_logic; }
    void setReturningAILogic(bool is_returning) { _is_returning_ai_logic = is_returning; }
    void UseHeroSkill_CancelReturn();
    void UseHeroSkill_Gather(Vector2 position, int remain_frame);
    virtual IntFloat getReturnUnitToManaCostRatio() const;
    virtual int getHeroReviveFrame(const RefHero& ref_hero) const;
    int GetHeroHpRefillFrame(const RefHero& ref_hero) const;
    virtual IntFloat CalcHeroRefillHpRatioInDeck(const RefHero& ref_hero) const;

    // Where characters walk.
    Vector2 opponentTeamDirection() const;
    Ptr<LogicTownHall> getAttackMoveTargetTownHall() const;
    Vector2 getAttackMoveDestination(const LogicActor& actor, Vector2 position) const;
    bool isReturnTownhallNear() const;
    Ptr<LogicTownHall> getReturnTargetTownHall(const LogicActor& actor) const;
    // The castle may be none; the position then stays.
    Vector2 getReturnTownHallDestination(const LogicActor& actor, Vector2 position,
                                         Ptr<LogicTownHall>& town_hall) const;

    // Abilities.
    int addAbility(int ability_id);
    bool addAbilityPoint(int point);
    void startSelectAbility();
    IntFloat getAbilityParam1(int type) const;  // 0 without one
    int getAbilityIntParam1(int type) const;
    GameConst::CheckSpawnResult::Enum spawnActorByAbility(int ref_id, bool town_hall_pos);

    // News from the member's actors.
    void OnCompleteSpawnActor(const LogicActor& actor) {}
    void OnBuildingActivated(LogicBuilding& building);
    virtual void OnBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker);
    void OnCharacterDead(LogicActor& actor, Ptr<LogicActor> attacker);
    virtual void OnReturnCompleted(LogicActor& actor);
    void OnTownHallUpgraded(LogicTownHall& town_hall, int target_tier);

    void AddStatistics_Damage(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddStatistics_Defence(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddStatistics_BuffDamage(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddStatistics_BuffDefence(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddStatistics_HealAmount(IntFloat value, const LogicActor& give_actor, const LogicActor& receive_actor);
    void AddStatistics_KillHero(const LogicActor& give_actor, const LogicActor& receive_actor);

    // Sets the mana aside that a member who left a team match doesn't need; answers how much was taken.
    IntFloat RefreshEscapeValue(bool escape, bool get_add_mana);
    bool CheckEscape(int current_frame) const { return escape_check_frame < last_operation_frame - current_frame; }

protected:
    // Steps of init that modes replace.
    virtual void InitRuneOption(const Shared<BattleCardItem>& hero_card);
    virtual void initAIModule() {}
    virtual void InitDeckList(const std::vector<Shared<BattleCardItem>>& array_deck) { _deck_list = array_deck; }
    virtual void createCardDeck();
    virtual std::unique_ptr<LogicMatchCardDeck> makeCardDeck();
    void InitTownhallTier();

    virtual void RefillMana();
    void addReserveMana();
    void OnAddMine(LogicMine& mine);
    void OnRemoveMine(LogicMine& mine);
    void giveBuilderBack();

    // Apply one event; 0 when it took effect.
    virtual int ProcessSync_Event_SpawnActor(const PlayEvent& event);
    virtual int ProcessSync_Event_SpawnActor_Spell(const Shared<LogicMatchCard_Spell>& card, Vector2 position);
    virtual int ProcessSync_Event_UpgradeLogicTownHall(const PlayEvent& event);
    virtual int ProcessSync_Event_Custom(const Shared<PlayEvent>& event);
    virtual int ProcessSync_Event_ControlHero(const Shared<PlayEvent>& event);
    virtual int ProcessSync_Event_AddDeckItem(const PlayEvent& event);
    int ProcessSync_Event_AddDeckItemRandom(const PlayEvent& event);
    int ProcessSync_Event_ChangedRandomSpell(const PlayEvent& event, bool is_use);

    int ProcessSync_Event_Emotion(const Shared<PlayEvent>& event);
    int ProcessSync_Event_Surrender();

private:
    int applyEvent(const Shared<PlayEvent>& event);
    int canAddDeck(int card_index, int slot_index, bool also_hero) const;

    GameConst::CheckSpawnResult::Enum populationLimitResult() const;
    bool couldSpawn(const LogicMatchCard& card, IntVector2 cell) const;
    int spawnBuilding(const Shared<LogicMatchCard>& card, IntVector2 cell);
    int spawnCharacter(const Shared<LogicMatchCard>& card, Vector2 position);
    int spawnHeroCard(const LogicMatchCard_Hero& card, Vector2 position, IntFloat hp);

    // none for a number that is no skill of the hero
    Shared<LogicMatchHeroSkill> heroSkill(Const::HeroSkillType type) const;
    GameConst::CheckControlHeroResult::Enum canControlhero_Return() const;
    GameConst::CheckControlHeroResult::Enum canControlHero_CancelReturn() const;
    GameConst::CheckControlHeroResult::Enum canControlHero_Active(const LogicMatchHeroSkill& skill,
                                                                  Vector2 position) const;
    GameConst::CheckControlHeroResult::Enum canControlHero_CancelActive(const LogicMatchHeroSkill& skill) const;
    void controlHero(LogicMatchHeroSkill& skill, const Shared<PlayEvent>& event);
    template <class Obeys, class CostOf>
    ArmyCost armyCost(const RefHeroSkill& row, IntFloat& sum, Obeys&& obeys, CostOf&& cost_of) const;
    template <class F>
    void eachCharacter(F&& command);
    void refundReturnedUnit(const LogicActor& actor, int cost);

protected:
    // The state itself, for the rules of modes.
    int _client_id = 0;
    int _member_id = 0;  // its place in the room
    Const::TeamType _team_type{};
    int _player_icon = 0;
    Shared<MatchStartMember> _match_start_member;
    Shared<BattleUserData> _user_data;
    Shared<BattleGuildData> _guild_data;
    Ptr<LogicMatchRoom> _match_room;

    int _latency = 9999;  // milliseconds
    bool _is_online = true;
    int _last_use_emotion = -1;  // frame; -1 before the first
    bool _send_surrender = false;
    int last_operation_frame = 0;
    int escape_check_frame = 0;
    bool is_escape = false;

    int _last_actor_id = 0;  // how many actors the brain has made
    Ptr<LogicTownHall> _town_hall_actor;
    Ptr<LogicHero> _hero_actor;  // none while the hero is in the deck

    std::vector<Shared<BattleCardItem>> _deck_list;  // what the member brought; the first is the hero
    std::unique_ptr<LogicMatchCardDeck> _card_deck;
    Shared<LogicPlayEventMaker> _play_event_maker;
    std::unique_ptr<LogicPlayEventReqContainer> _play_event_req_container;
    std::unique_ptr<LogicPlayEventContainer> _play_event_container;
    std::unique_ptr<LogicMatchAbilityManager> _ability_manager;
    std::vector<int> _due_to_abilities;  // actors that abilities have asked for, and that haven't come yet
    std::unique_ptr<LogicBattleRuneParam> hero_rune_param;
    Shared<LogicAIModule> _ai_module;
    LogicEventBridge _event_bridge;
    PrivateRandom _random;
    LogicMatchStatistics _match_statistics;

    int _tier = 1;
    int _builder_remain = 0;
    int _builder_max = 0;
    int _builder_revision = 0;

    IntFloat _mana;
    IntFloat _mana_max;
    IntFloat _refill_mana_amount;
    IntFloat _refill_mana_amount_boost1;
    IntFloat _refill_mana_amount_boost2;
    int _remain_refill_mana = 0;    // frames to the next refill
    int _refill_mana_interval = 0;  // frames
    std::vector<AddManaInfo> _list_add_mana_info;
    std::vector<Ptr<LogicMine>> _mine_actor_list;
    int _mine_count = 0;
    int _enchanced_mine_count = 0;

    int _revision = 0;
    int _return_cost_revision = 0;  // the price of a return may have changed
    bool _is_returning_ai_logic = false;
};

}  // namespace tarnhold
