// Which manager takes which branch of a sync tree.

#include "core/base/Log.h"
#include "net/wire/ApiRecords.h"
#include "net/wire/MatchEndSecondAckMember.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardManager.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/events/EventManager.h"
#include "userdata/growth/RuneManager.h"
#include "userdata/growth/SkillManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/mail/EmailManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/mail/UserNotifyManager.h"
#include "userdata/matches/MatchRewardManager.h"
#include "userdata/matches/TrophyDataManager.h"
#include "userdata/modes/ArenaManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/modes/SingleModeDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/player/FlagManager.h"
#include "userdata/player/SystemDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/quests/QuestManager.h"
#include "userdata/quests/QuestManager_Client.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/rewards/BuffManager.h"
#include "userdata/rewards/RouletteManager.h"
#include "userdata/rewards/VIPManager.h"
#include "userdata/shop/AdManager.h"
#include "userdata/shop/PremiumShopManager.h"
#include "userdata/shop/UserSafeBox.h"
#include "userdata/skins/SkinManager.h"
#include "userdata/social/FriendDataManager.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {
namespace {

struct Route {
    std::string_view segment;  // below "/user"
    // A function rather than a manager, so that the table can be constexpr and the manager is
    // looked up in the given hub only when its branch arrives.
    SyncHandler& (*manager)(UserDataManager&);
};

// T must derive from SyncHandler for the return to compile, and keeper() must give a manager,
// since the result is dereferenced unchecked.
template <class T>
SyncHandler& to(UserDataManager& hub) {
    return *hub.keeper<T>();
}

// Segments are compared whole, so "/card" never catches "/cardpack" and the order of the lines
// doesn't matter as long as each segment is listed once. "/purchase" and "/shop" share a manager,
// which can tell them apart by the path given to Update().
constexpr Route routes[] = {
    // The player, their collection and their progress.
    {"/attendance", to<AttendanceManager>},
    {"/buff", to<BuffManager>},
    {"/card", to<CardManager>},
    {"/cardpack", to<CardPackManager>},
    {"/coin", to<CoinManager>},
    {"/flag", to<FlagManager>},
    {"/honor", to<HonorSystemManager>},
    {"/league", to<LeagueDataManager>},
    {"/match", to<MatchRewardManager>},
    {"/quest", to<QuestManager>},
    {"/roulette", to<RouletteManager>},
    {"/rune", to<RuneManager>},
    {"/skill", to<SkillManager>},
    {"/skin", to<SkinManager>},
    {"/system", to<SystemDataManager>},
    {"/trophy", to<TrophyDataManager>},
    {"/vip", to<VIPManager>},

    // Other players, modes, the shop and events.
    {"/ad", to<AdManager>},
    {"/arena", to<ArenaManager>},
    {"/battlepass", to<BattlePassDataManager>},
    {"/challengemode", to<ChallengeModeDataManager>},
    {"/coop", to<CoopPvEManager>},
    {"/email", to<EmailManager>},
    {"/event", to<EventManager>},
    {"/friend", to<FriendDataManager>},
    {"/guild", to<GuildDataManager>},
    {"/mail", to<UserMailManager>},
    {"/milestone", to<MilestoneManager>},
    {"/purchase", to<PremiumShopManager>},
    {"/season", to<SeasonInfoManager>},
    {"/shop", to<PremiumShopManager>},
    {"/singlemode", to<SingleModeDataManager>},
};

// A row of the hub's own is there from the first node of its path on, also from one without a table.
template <class T>
void mergeOwnRow(Shared<T>& row, const std::string& path, const SyncData& node) {
    if (!row) row = makeShared<T>();
    SyncHandler::withTable(path, node,
                           [&](const JsonTable& table) { UserDataBase::SyncDataUser_SingleRow(row, table); });
}

}  // namespace

// Walks the two top levels of the tree. A null tree and values that aren't branches are skipped,
// and so are roots other than "/guild" and "/user". Each child of "/user" is handled in a
// guarded() step of its own, named by its segment. The guild manager can be reached twice, by the
// root "/guild" and by "/user/guild", with different paths.
void UserDataManager::SyncData(const Shared<tarnhold::SyncData>& tree) {
    if (!tree) return;
    const auto gold = [this] { return _game_data ? _game_data->gold : 0; };
    // Must be read before the walk, which may overwrite the gold in place. With no game data yet
    // it counts as 0.
    const auto gold_before = gold();
    for (const auto& [root, branch] : tree->map_data) {
        const auto* node = branch.getIf<tarnhold::SyncData>();
        if (!node) continue;
        if (root == "/guild") guild_data_manager()->Update(root, *node);
        if (root == "/user")
            for (const auto& [segment, value] : node->map_data)
                if (const auto* child = value.getIf<tarnhold::SyncData>())
                    guarded(segment, [&] { SyncDataUser(segment, *child); });
    }
    // After all else: what can be upgraded depends on the gold of the same tree, what is counted on its quests.
    if (const auto* user = tree->child("/user"); user && user->child("/card"))
        guarded("/card", [&] { onCardsChanged(); });
    else if (gold() != gold_before)
        guarded("/card", [&] { card_summery()->Update(); });
    // Only a rise counts for quests. From 100 to 130 reports 30; from 130 to 100 reports nothing,
    // though the card summary is still updated above. At a first login the whole balance looks
    // like a gain, and the init_complete() test holds it back while the quest manager isn't ready.
    // The difference is narrowed to int.
    if (gold() > gold_before && quest_manager_client()->init_complete())
        guarded("gold", [&] { updateNewQuestGold(static_cast<int>(gold() - gold_before), 0); });
}

// The summary is updated before the newly gained cards are counted for the quests. SyncData()
// comes here instead of its gold-only branch, so the summary isn't updated twice for one tree.
void UserDataManager::onCardsChanged() {
    ++_revision;
    card_summery()->Update();
    checkNUpdateNewQuestGetCard();
}

void UserDataManager::SyncData(const MsgPackMessage& answer) {
    SyncData(MsgPackMessageExtention::getSyncData(answer));
}

// The routing table is tried first and the hub's own rows after it. For the segment "/coin" the
// path becomes "/user/coin" and CoinManager takes the node. A segment that neither part knows is
// dropped without a word.
void UserDataManager::SyncDataUser(const std::string& segment, const tarnhold::SyncData& node) {
    const std::string path = "/user" + segment;
    for (const Route& route : routes)
        if (route.segment == segment) return route.manager(*this).Update(path, node);

    if (segment == "/game") return mergeOwnRow(_game_data, path, node);
    if (segment == "/tutorial") return mergeOwnRow(_tutorial, path, node);
    if (segment == "/agreement") return mergeOwnRow(_agreement, path, node);
    if (segment == "/friendshipmatch") return mergeOwnRow(_friendship_match, path, node);
    // No early return here, as the sync time may have to be set after the merge. mergeOwnRow() has
    // created the row by then, so _safe_box can't be null.
    if (segment == "/safebox") {
        mergeOwnRow(_safe_box, path, node);
        if (node.map_data.contains("")) _safe_box->UpdateClientSyncTime();
    }
    if (segment == "/notify")
        SyncHandler::withTable(path, node, [&](const JsonTable& table) {
            // Filled apart and then moved in, so notifications missing from the table vanish: with
            // 2 and 3 held, a table of 3 and 4 leaves 3 and 4. If reading the table throws, the
            // old map stays whole.
            RowMap<UserNotify> all;  // each table holds all that there are
            MultiRowDataBase::UpdateDictionary(all, table);
            _notify_map = std::move(all);
        });
}

// An ack can bring two trees, its own sync_data and one inside match_result. They are applied one
// after the other, each with its own comparison of gold, so a gain in the second is measured from
// what the first left behind. A null tree in either place is harmless, as SyncData() returns at
// once.
void UserDataManager::ApplyMatchEndAckMember(const MatchEndSecondAckMember& ack) {
    SyncData(ack.sync_data);
    for (const auto& [key, value] : ack.match_result) {
        if (key == "is_season_changed") IsChangeSeasonChellenge = value.get<bool>();
        if (key == "sync_data") SyncData(value.record<tarnhold::SyncData>());
    }
    ProfileManager::instance()->DeleteProfile(_account.user_id);  // the player's records have changed
}

// For answers that may carry a sync tree: a failed one changes no data, and the result tells the
// caller which case it was.
bool UserDataManager::PostProcess(const MsgPackMessage& answer) {
    if (answer.succeeded()) SyncData(answer);
    return answer.succeeded();
}

}  // namespace tarnhold
