#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/base/Handler.h"
#include "engine/objects/Component.h"
#include "userdata/Forward.h"
#include "userdata/hub/SeasonTimers.h"

namespace tarnhold {

// The hub of all that the game server keeps of the player: it takes the login and the changed rows of every later
// answer, and hands each branch to its manager.
//
//     HttpClient::Quest_Complete(slot_id, [](const MsgPackMessage& answer) {
//         if (answer.succeeded()) userData().SyncData(answer);
//     });
class UserDataManager : public engine::Component, public SeasonTimers {
public:
    UserDataManager();
    ~UserDataManager() override;
    static engine::Ref<UserDataManager> instance();
    static bool is_instance_created();

    // ---- what the servers say

    // Once, at start-up.
    void Init();
    // The answer to a login, once the session is stored.
    void SetUserData(const MsgPackMessage& answer);
    // No tree, no change.
    void SyncData(const Shared<tarnhold::SyncData>& tree);
    // The tree that the answer carries, whatever its result.
    void SyncData(const MsgPackMessage& answer);
    void ApplyMatchEndAckMember(const MatchEndSecondAckMember& ack);
    void refreshSeasonData();
    // Those of the login's lists that the answer has: sale windows, discounts, schedules.
    void storeSharedLists(const MsgPackMessage& answer);

    // Of an answer that has succeeded; says whether it has.
    bool PostProcess(const MsgPackMessage& answer);
    void PostProcess_Shop_Buy(const MsgPackMessage& answer) { PostProcess(answer); }
    void PostProcess_Upgrade_Card(const MsgPackMessage& answer) { PostProcess(answer); }
    void PostProcess_Trophy_Reward(const MsgPackMessage& answer) { PostProcess(answer); }
    void PostProcess_QueryFriendshipMatch(const MsgPackMessage& answer) { SyncData(answer); }
    void UpdateUserAdGacha(const MsgPackMessage& answer) { SyncData(answer); }
    void PostProcess_InviteFriendshipMatch(const MsgPackMessage& answer);
    void PostProcess_Item_Use(const MsgPackMessage& answer) {}

    // ---- what the client changes: the server hears of it within a second

    void ChangeHero(int hero_id);
    void SetDirty(const Shared<UserDataBase>& row);
    void ApplyDirtyDataToServer();
    void onFrame() override;

    // ---- rows; none until the server has sent them

    const Shared<UserGameData>& game_data() const { return _game_data; }
    const Shared<UserTutorial>& tutorial() const { return _tutorial; }
    const Shared<UserAgreement>& agreement() const { return _agreement; }
    const Shared<UserFriendshipMatch>& friendship_match() const { return _friendship_match; }
    const Shared<UserSafeBox>& user_safe_box() const { return _safe_box; }
    const Shared<RefreshInterval>& refresh_interval() const { return _refresh_interval; }
    // The match in which the program was ended, and where it runs; none when the player knows its result.
    const Shared<MsgPackMessage>& match_left() const { return _match_left; }
    // The servers have ended it while the player was away.
    bool is_match_broken_off() const { return _is_match_broken_off; }
    OrderedMap<int, Shared<UserNotify>>& notify_map() { return _notify_map; }
    Shared<UserLeague> league();
    Shared<UserLeagueRecord> league_record();
    Shared<UserLeagueRank> league_rank();
    Shared<UserCoin> coin();
    Shared<UserSystem> user_system();
    Shared<UserCardPack> card_pack();
    Shared<UserMatchReward> match_reward();
    const std::vector<Shared<CardItem>>& card_list();
    Shared<CardItem> FindCard(int ref_id);
    Shared<UserAd> GetAd(int ad_type);
    // No server sends items.
    std::vector<Shared<Item>> item_list() const { return {}; }
    Shared<Item> FindItemByID(int id) const { return {}; }

    // ---- facts

    // Rises with each login and each change of the cards.
    int revision() const { return _revision; }
    int new_card_revision() const { return 0; }
    int server_config() const { return _server_config; }
    bool IsReviewServer() const { return (_server_config & 1) != 0; }
    // The 31-hash of the game server's address.
    int server_id() const { return _account.server_id; }
    bool is_gm() const;
    int castle_level() const;
    int castle_exp() const;
    float castle_exp_ratio() const;
    bool can_use_roadshop() const;
    // Whether the server has taken the card out of play.
    bool CheckExceptionActors(int ref_id) const;
    // 0 for an unknown gacha
    int GetCardPackRefId(int gacha_ref_id);

    // ---- quests: "update" only counts, unless it says that it sends

    using QuestCallback = std::function<void(const MsgPackMessage&)>;
    // Sends what has been counted.
    void checkNUpdateNewQuest(QuestCallback callback = {});
    void updateNewQuestInGame(const Shared<MatchLog_MissionInfo>& match);
    void updateNewQuestOutGame(int type, int value, int cond2 = 0);
    void updateNewQuestCrownPoint(int points, int hero_ref_id);
    void updateNewQuestWinningStreak(int streak);
    // These count and send.
    void directCallUpdateNewQuestOutGame(int type, int value, QuestCallback callback = {}, int cond2 = 0);
    void updateNewQuestGetMatchReward(int count);
    void updateNewQuestGold(int gold, int cond2, QuestCallback callback = {});
    void updateNewQuestBuyGoods(int count);
    void updateNewQuestUpgradeCard(int count);
    void checkNUpdateNewQuestGetCard();

    // ---- skills, as in SkillManager_Client

    void callUserSkillProtocolUpdate(int skill_id, std::function<void(int result)> callback);
    void callUserSkillProtocolReset(std::function<void(bool done)> callback);
    bool checkUserSkillPossibleUpgrade(int skill_id);
    bool checkUserSkillLearned();
    int getUserSkillMaxLevel(int skill_id);
    int getUserSkillCurrentLevel(int skill_id);
    float getUserSkillCurrentLevel_OriValue(int skill_id, bool check_penalty);
    float getUserSkillCurrentLevel_ValueRate(int skill_id, bool check_penalty);
    Shared<SkillData> getUserSkillData(int skill_id);
    std::vector<Shared<SkillData>> getUserSkillDataList();

    // ---- buffs, as in UserBuffManager_Client

    void refreshUserBuffCardPack();
    void refreshUserBuffAllIndex();
    void refreshUserBuffKey() {}
    Shared<UserBuffInfo> getUserBuffActiveInfo(int buff_type);
    Shared<UserBuffInfo> getUserBuffCurrentCardpackInfo();
    std::vector<int> getUserbuffPushTimeList(int buff_type, bool end_time);

    // ---- managers: the player, their collection and their progress

    Ptr<CardSummery> card_summery();
    Ptr<CardManager> card_manager();
    Ptr<CardBuyManager> card_buy_manager();
    Ptr<CardPackManager> card_pack_manager();
    Ptr<CardStatisticsManager_Client> card_statistic_manager_client();
    Ptr<CoinManager> coin_manager();
    Ptr<FlagManager> flag_manager();
    Ptr<SystemDataManager> system_data_manager();
    Ptr<SharedDataManager> shared_data_manager();
    Ptr<LeagueDataManager> league_data_manager();
    Ptr<TrophyDataManager> trophy_data_manager();
    Ptr<MatchRewardManager> match_reward_manager();
    Ptr<MatchLogManager> match_log_manager();
    Ptr<MatchScheduleManager> match_schedule_manager();
    Ptr<SkinManager> skin_manager();
    Ptr<BuffManager> buff_manager();
    Ptr<UserBuffManager_Client> user_buff_manager_client();
    Ptr<SkillManager> skill_manager();
    Ptr<SkillManager_Client> skill_manager_client();
    Ptr<RuneManager> rune_manager();
    Ptr<HonorSystemManager> honor_system_manager();
    Ptr<InfoCollecterClient> info_collecter_client();
    Ptr<QuestManager> quest_manager();
    Ptr<QuestManager_Client> quest_manager_client();
    Ptr<AttendanceManager> attendance_manager();
    Ptr<RouletteManager> roulette_manager();
    Ptr<VIPManager> vip_manager();

    // ---- managers: other players, modes, the shop and events

    Ptr<EmailManager> email_manager();
    Ptr<UserNotifyManager> user_notify_manager_client();
    Ptr<FriendDataManager> friend_data_manager();
    Ptr<GuildDataManager> guild_data_manager();
    Ptr<GuildDataManager_Client> guild_data_manager_client();
    Ptr<GuildMessageManager_Client> guild_message_manager();
    Ptr<SeasonInfoManager> season_info_manager();
    Ptr<SeasonProfileManager> season_profile_manager();
    Ptr<SingleModeDataManager> single_mode_data_manager();
    Ptr<ChallengeModeDataManager> challenge_mode_data_manager();
    Ptr<CoopPvEManager> coop_pve_manager();
    Ptr<CoopPvEManager_Client> coop_pve_manager_client();
    Ptr<ArenaManager> arena_manager();
    Ptr<MilestoneManager> milestone_manager();
    Ptr<MilestoneManager_Client> milestone_manager_client();
    Ptr<BattlePassDataManager> battle_pass_data_manager();
    Ptr<BattlePassManager_Client> battlepass_manager_client();
    Ptr<PremiumShopManager> premidum_shop_manager();
    Ptr<ShopGachaDataManager> shop_gacha_data_manager();
    Ptr<AdManager> ad_manager();
    Ptr<EventManager> event_manager();
    Ptr<EventCoinDataManager> event_coin_data_manager();
    Ptr<EventLogManager_Client> event_log_manager_client();

    // ---- handed on: the guild's chat

    void setGuildMessageLoginState(bool state);
    void setGuildMessageGuildInfoChangeState(bool state);
    void setGuildMessageUpdateState(bool state);
    bool getGuildMessageGuildInfoChangeState();
    bool getGuildMessageUpdateState();
    int getGuildMessageCount();
    int getGuildMessageNewChatCount();
    int getGuildMessageCountSupport();
    std::vector<std::int64_t> getGuildMessageKeys();
    Shared<GuildMessage> getGuildMessage(std::int64_t tick);
    const OrderedMap<std::int64_t, Shared<GuildMessage>>& getGuildMessageDicSupport();
    void refreshGuildMessage();
    void refreshGuildMessageShowChat();
    void refreshGuildMessageShowSupport();
    void clearChatGuildMessage();
    void setSupportExceptTick(std::int64_t tick);
    bool isExceptTickMessage(std::int64_t tick);
    void removeSupportMessage(std::int64_t tick);

    // ---- handed on: the league road

    int getMilestonePremiereLeaguePoint();
    const std::vector<Shared<MilestonePageInfo>>& getMilestonePageInfos();
    Shared<MilestoneRewardInfo> getMilestoneRewardInfo(int league_point);
    Ptr<const std::vector<int>> getMilestoneUnlockCardList(int league_id);

    // ---- handed on: the battle pass

    bool isBattlePassIncludeFreeReward();
    bool isBattlepassShowWarningBuyPopup();
    int getBattlePassExtraRewardPaymentAmount();
    int getBattlePassWaitingRewardCount();
    int getBattlePassLastStepID();
    int getBattlePassLastAccPoint();
    void getBattlePassUserRewardList(std::vector<Shared<UserBattlePassStepReward>>& list);
    void getBattlePassSpecialRewardStep(std::vector<int>& list);
    void getBattlePassRewardInfo(int info_type, std::vector<Shared<BattlePassRewardInfo>>& list);
    bool getBattlePassStepRewardState(int slot_id, bool premium);
    TimeSpan getBattlePassRefreshRemainTime();

    // ---- handed on: co-op

    int getCoopCurrentDeckID();
    TimeSpan getCoopDailyCardResetTime();
    Shared<UserCoopPvERecord> getCoopBestRecord();
    void getCoopBestDecks(int hero_id, std::vector<int>& list);
    Row<RefActor> getCoopDailyCardActor();
    int getCoopCardLevel(int ref_id);
    bool checkCoopFirstMatch();
    bool checkCoopDailyCard(int ref_id);
    bool checkCoopSeasonCard(int ref_id);
    void getCoopSeasonCardActors(std::vector<Row<RefActor>>& list);
    void getCoopDecks(std::vector<Shared<UserCoopPvEDeck>>& list);
    void getCoopDeckSlots(int deck_id, std::vector<Shared<UserCoopPvEDeckSlot>>& list);
    Shared<UserCoopPvEDeckSlot> getCoopDeckSlot(int deck_id, int slot_id);

    // ---- handed on: notifications and the event log

    void addUserNotifyCallback(Handler<> callback);
    void checkUserNotifyUpdate();
    void refreshUserNotifyCallTime(double time);
    std::vector<Shared<UserNotifyMessage>> getUserNotifyMessage();
    void recordEvent(int log);

    // The hub's manager of this class, made when it is first needed.
    template <class T>
    Ptr<T> keeper() {
        if (!hasKeeper<T>()) adopt(numberOf<T>(), new T());
        return static_cast<T*>(_keepers[numberOf<T>()].get());
    }
    template <class T>
    bool hasKeeper() const {
        return numberOf<T>() < _keepers.size() && _keepers[numberOf<T>()];
    }
    // All rows that are held, with their paths.
    void eachRow(const std::function<void(const std::string& path, const UserDataBase& row)>& visit) const;

private:
    struct Account {
        int server_id = 0;
        int user_id = 0;
        bool operator==(const Account&) const = default;
    };

    static void registerPlayerRecords();
    void ForgetAccount();
    void Reset();
    void startCompanions();
    void registerFeatureRecords();
    void startFeatures();
    void queryExcludedCards();
    void SyncDataUser(const std::string& segment, const tarnhold::SyncData& node);
    void onCardsChanged();
    template <class T>
    static std::size_t numberOf() {
        static const std::size_t number = _keeper_classes++;
        return number;
    }
    void adopt(std::size_t number, UserDataKeeper* keeper);

    static inline std::size_t _keeper_classes = 0;
    std::vector<std::unique_ptr<UserDataKeeper>> _keepers;

    Account _account;  // of the last login
    Shared<UserGameData> _game_data;
    Shared<UserTutorial> _tutorial;
    Shared<UserAgreement> _agreement;
    Shared<UserFriendshipMatch> _friendship_match;
    Shared<UserSafeBox> _safe_box;
    Shared<RefreshInterval> _refresh_interval;
    Shared<MsgPackMessage> _match_left;
    bool _is_match_broken_off = false;
    OrderedMap<int, Shared<UserNotify>> _notify_map;
    std::vector<int> list_exception_actors_id;
    std::vector<Shared<UserDataBase>> dirty_item_list;
    double next_update_time = 0;  // game time
    int _server_config = 0;
    int _revision = 0;
};

inline UserDataManager& userData() {
    return *UserDataManager::instance();
}

}  // namespace tarnhold
