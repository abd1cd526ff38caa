// The hub's managers by their names, and the rows that it reads from them.

#include "userdata/UserDataManager.h"
#include "userdata/cards/CardBuyManager.h"
#include "userdata/cards/CardManager.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/cards/CardStatisticsManager_Client.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/events/EventManager.h"
#include "userdata/growth/RuneManager.h"
#include "userdata/growth/SkillManager.h"
#include "userdata/growth/SkillManager_Client.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/honor/InfoCollecterClient.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/mail/EmailManager.h"
#include "userdata/mail/UserNotifyManager.h"
#include "userdata/matches/MatchLogManager.h"
#include "userdata/matches/MatchRewardManager.h"
#include "userdata/matches/MatchScheduleManager.h"
#include "userdata/matches/TrophyDataManager.h"
#include "userdata/modes/ArenaManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/modes/CoopPvEManager_Client.h"
#include "userdata/modes/SingleModeDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/player/FlagManager.h"
#include "userdata/player/SharedDataManager.h"
#include "userdata/player/SystemDataManager.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/progress/BattlePassManager_Client.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/MilestoneManager_Client.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/progress/SeasonProfileManager.h"
#include "userdata/quests/QuestManager.h"
#include "userdata/quests/QuestManager_Client.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/rewards/BuffManager.h"
#include "userdata/rewards/RouletteManager.h"
#include "userdata/rewards/UserBuffManager_Client.h"
#include "userdata/rewards/VIPManager.h"
#include "userdata/shop/AdManager.h"
#include "userdata/shop/PremiumShopManager.h"
#include "userdata/shop/ShopGachaDataManager.h"
#include "userdata/skins/SkinManager.h"
#include "userdata/social/FriendDataManager.h"

namespace tarnhold {

#define MANAGER(name, Class)             \
    Ptr<Class> UserDataManager::name() { \
        return keeper<Class>();          \
    }

// The player, their collection and their progress.
MANAGER(card_summery, CardSummery)
MANAGER(card_manager, CardManager)
MANAGER(card_buy_manager, CardBuyManager)
MANAGER(card_pack_manager, CardPackManager)
MANAGER(card_statistic_manager_client, CardStatisticsManager_Client)
MANAGER(shared_data_manager, SharedDataManager)
MANAGER(trophy_data_manager, TrophyDataManager)
MANAGER(match_reward_manager, MatchRewardManager)
MANAGER(match_log_manager, MatchLogManager)
MANAGER(match_schedule_manager, MatchScheduleManager)
MANAGER(skin_manager, SkinManager)
MANAGER(buff_manager, BuffManager)
MANAGER(user_buff_manager_client, UserBuffManager_Client)
MANAGER(skill_manager, SkillManager)
MANAGER(skill_manager_client, SkillManager_Client)
MANAGER(rune_manager, RuneManager)
MANAGER(honor_system_manager, HonorSystemManager)
MANAGER(info_collecter_client, InfoCollecterClient)
MANAGER(quest_manager, QuestManager)
MANAGER(quest_manager_client, QuestManager_Client)
MANAGER(attendance_manager, AttendanceManager)
MANAGER(roulette_manager, RouletteManager)
MANAGER(vip_manager, VIPManager)
MANAGER(coin_manager, CoinManager)
MANAGER(flag_manager, FlagManager)
MANAGER(system_data_manager, SystemDataManager)
MANAGER(league_data_manager, LeagueDataManager)

// Other players, modes, the shop and events.
MANAGER(email_manager, EmailManager)
MANAGER(user_notify_manager_client, UserNotifyManager)
MANAGER(friend_data_manager, FriendDataManager)
MANAGER(guild_data_manager, GuildDataManager)
MANAGER(guild_data_manager_client, GuildDataManager_Client)
MANAGER(guild_message_manager, GuildMessageManager_Client)
MANAGER(season_info_manager, SeasonInfoManager)
MANAGER(season_profile_manager, SeasonProfileManager)
MANAGER(single_mode_data_manager, SingleModeDataManager)
MANAGER(challenge_mode_data_manager, ChallengeModeDataManager)
MANAGER(coop_pve_manager, CoopPvEManager)
MANAGER(coop_pve_manager_client, CoopPvEManager_Client)
MANAGER(arena_manager, ArenaManager)
MANAGER(milestone_manager, MilestoneManager)
MANAGER(milestone_manager_client, MilestoneManager_Client)
MANAGER(battle_pass_data_manager, BattlePassDataManager)
MANAGER(battlepass_manager_client, BattlePassManager_Client)
MANAGER(premidum_shop_manager, PremiumShopManager)
MANAGER(shop_gacha_data_manager, ShopGachaDataManager)
MANAGER(ad_manager, AdManager)
MANAGER(event_manager, EventManager)
MANAGER(event_coin_data_manager, EventCoinDataManager)
MANAGER(event_log_manager_client, EventLogManager_Client)

#undef MANAGER

Shared<UserLeague> UserDataManager::league() {
    // The hub holds no league row of its own but asks the manager on each call. After a Reset() or
    // ForgetAccount() the next call therefore shows whatever the manager holds by then, while a
    // pointer taken earlier may still refer to the old row.
    return league_data_manager()->league();
}

Shared<UserLeagueRecord> UserDataManager::league_record() {
    // League, record and rank share one manager, which receives the whole "/user/league" branch of
    // a sync tree.
    return league_data_manager()->record();
}

Shared<UserLeagueRank> UserDataManager::league_rank() {
    // Like the two above, a plain read: it sends no request, so the rank is as recent as the last
    // data given to the manager.
    return league_data_manager()->rank();
}

Shared<UserCardPack> UserDataManager::card_pack() {
    // The manager behind this is fed from two sides: by the "/user/cardpack" branch of a sync and,
    // at login, by the "client_ab_cardpack_result" list.
    return card_pack_manager()->card_pack();
}

Shared<UserMatchReward> UserDataManager::match_reward() {
    // Filled from the "/user/match" branch; the segment is named for matches, but it leads to the
    // reward manager.
    return match_reward_manager()->match_reward();
}

// Hands out a reference, not a copy. A caller that loops over it must not let a sync run
// meanwhile, since the "/user/card" branch goes to the same manager and may change the vector. The
// elements are shared pointers, so a change to an item, such as the card_state that SetUserData()
// sets, reaches the stored card.
const std::vector<Shared<CardItem>>& UserDataManager::card_list() {
    return card_manager()->card_list();
}

Shared<CardItem> UserDataManager::FindCard(int ref_id) {
    // What comes back for an id without a card is the answer of CardManager::find(), passed on
    // unchanged.
    return card_manager()->find(ref_id);
}

// Translates a gacha id into the id of its card pack, and gives 0 if the gacha is unknown. If
// gacha 7 has card_pack_ref_id 12, then 7 gives 12, and an id with no entry gives 0. Callers
// should take 0 as "no pack"; an entry that itself holds 0 looks the same.
int UserDataManager::GetCardPackRefId(int gacha_ref_id) {
    const auto gacha = card_pack_manager()->dic_gacha.get(gacha_ref_id);
    return gacha ? gacha->card_pack_ref_id : 0;
}

// Gold isn't read from here: SyncData() compares _game_data->gold, which comes from the
// "/user/game" branch, while this row's manager is filled by "/user/coin".
Shared<UserCoin> UserDataManager::coin() {
    return coin_manager()->coin();
}

Shared<UserSystem> UserDataManager::user_system() {
    // Filled from the "/user/system" branch of a sync.
    return system_data_manager()->user_system();
}

}  // namespace tarnhold
