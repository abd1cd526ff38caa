/*
 * Looks up tables of rows in a tree whose levels are path segments. A row class is first turned
 * into its fixed path through map_path; the walk then goes down one child per segment, and the
 * text at the node it reaches becomes a JsonTable. Missing nodes and missing text come back as
 * none, while a class name outside map_path is an error. The tree is only read here, and a
 * repeated lookup walks it again.
 */
#include "net/wire/SyncData.h"

#include <algorithm>
#include <array>

namespace tarnhold {

namespace {

// Both views point at string literals, which last for the whole run, so what GetPath() returns may
// be kept.
struct RowPath {
    std::string_view row_class;
    // Has to be spelled out, since the class name doesn't yield it: CardItem lies at "/user/card",
    // UserShopBeginnerPackage at "/user/purchase/beginner_package". Paths may nest: "/user/shop"
    // has rows of its own and is also a step towards "/user/shop/season".
    std::string_view path;
};

// Where the tree keeps the rows of each class.
constexpr RowPath map_path[] = {
    {"Guild", "/guild"},
    {"GuildBlacklist", "/guild/blacklist"},
    {"GuildChat", "/guild/chat"},
    {"GuildBanner", "/guild/banner"},
    {"GuildDesc", "/guild/desc"},
    {"GuildSetting", "/guild/setting"},
    {"GuildStatistics", "/guild/statistics"},
    {"GuildMember", "/guild/member"},
    {"GuildMemberRequest", "/guild/member/request"},
    {"GuildMemberInvite", "/guild/member/invite"},
    {"GuildMemberStatistics", "/guild/member/statistics"},
    {"GuildCardSupportRequest", "/guild/cardsupport/request"},
    {"UserAd", "/user/ad"},
    {"UserAgreement", "/user/agreement"},
    {"UserAttendance", "/user/attendance"},
    {"UserAttendanceSlot", "/user/attendance/slot"},
    {"CardItem", "/user/card"},
    {"UserCardPack", "/user/cardpack"},
    {"UserCardPackGacha", "/user/cardpack/gacha"},
    {"UserChallengeMode", "/user/challengemode"},
    {"UserChallengeModeSlot", "/user/challengemode/slot"},
    {"UserChallengeModeRecordSeason", "/user/challengemode/record/season"},
    {"UserChallengeModeRecordHero", "/user/challengemode/record/hero"},
    {"UserChallengeModeAccTimeReward", "/user/challengemode/acc/time/reward"},
    {"UserSingleModeRewardStage", "/user/singlemode/reward/stage"},
    {"UserSingleModeRewardAccPoint", "/user/singlemode/reward/point"},
    {"UserCoin", "/user/coin"},
    {"UserCoinRarity", "/user/coin/rarity"},
    {"UserEventCoin", "/user/event/coin"},
    {"UserFriendshipMatch", "/user/friendshipmatch"},
    {"UserGameData", "/user/game"},
    {"UserSeasonProfile", "/user/season/profile"},
    {"UserGuild", "/user/guild"},
    {"UserGuildCardSupport", "/user/guild/cardsupport"},
    {"UserGuildCardSupportResponse", "/user/guild/cardsupport/response"},
    {"UserGuildMemberRequest", "/user/guild/member/request"},
    {"UserGuildSupportPack", "/user/guild/support/pack"},
    {"UserHonorHeroEdge", "/user/honor/hero/edge"},
    {"UserHonorPlayerIcon", "/user/honor/player/icon"},
    {"UserHonorPlayerIconMission", "/user/honor/player/icon/mission"},
    {"UserHonorStoryMission", "/user/honor/story/mission"},
    {"UserLeague", "/user/league"},
    {"UserLeagueRank", "/user/league/rank"},
    {"UserLeagueRecord", "/user/league/record"},
    {"UserLeaguePackage", "/user/league/package"},
    {"UserLeaguePenaltyGuard", "/user/league/penaltyguard"},
    {"UserMail", "/user/mail"},
    {"UserMailGroupSequence", "/user/mail/group/sequence"},
    {"UserMatchReward", "/user/match/reward"},
    {"UserMatchLogHero", "/user/match/log/hero"},
    {"UserNotify", "/user/notify"},
    {"UserShop", "/user/shop"},
    {"UserCrownPackage", "/user/shop/crownpackage"},
    {"UserShopDailyProduct", "/user/shop/dailyproduct"},
    {"UserShopDailyProductSlot", "/user/shop/dailyproduct/slot"},
    {"UserShopGuildProduct", "/user/shop/guildproduct"},
    {"UserShopGuildProductSlot", "/user/shop/guildproduct/slot"},
    {"UserShopSeason", "/user/shop/season"},
    {"UserShopSeasonPackageGroup", "/user/shop/season/package/group"},
    {"UserShopSeasonPackageProduct", "/user/shop/season/package/product"},
    {"UserShopSchedulePackage", "/user/shop/schedule/package"},
    {"UserShopSchedulePackageGroup", "/user/shop/schedule/package/group"},
    {"UserShopSchedulePackageProduct", "/user/shop/schedule/package/product"},
    {"UserShopSchedulePackageRandCard", "/user/shop/schedule/package/randcard"},
    {"UserShopAttendanceReward", "/user/shop/attendance/reward"},
    {"UserSkinSystem", "/user/skin/system"},
    {"UserSkin", "/user/skin/skin"},
    {"UserSkinSlot", "/user/skin/skin_slot"},
    {"UserEmoticon", "/user/skin/emoticon"},
    {"UserEmoticonSlot", "/user/skin/emoticon_slot"},
    {"UserSystem", "/user/system"},
    {"UserTutorial", "/user/tutorial"},
    {"UserEmail", "/user/email"},
    {"UserFlag", "/user/flag"},
    {"UserPurchaseRecv", "/user/purchase/recv"},
    {"UserShopBeginnerPackage", "/user/purchase/beginner_package"},
    {"UserQuest", "/user/quest"},
    {"UserQuestNS", "/user/quest/ns"},
    {"UserBuff", "/user/buff"},
    {"UserMilestoneByLeague", "/user/milestone/league"},
    {"UserRoulette", "/user/roulette"},
    {"UserRouletteSlot", "/user/roulette/slot"},
    {"UserTrophyRank", "/user/trophy/rank"},
    {"UserSkill", "/user/skill"},
    {"UserCoopPvE", "/user/coop/pve"},
    {"UserCoopPvERecord", "/user/coop/pve/record"},
    {"UserCoopPvERecordBestDeck", "/user/coop/pve/record/best/deck"},
    {"UserCoopPvEDeck", "/user/coop/pve/deck"},
    {"UserCoopPvEDeckSlot", "/user/coop/pve/deck/slot"},
    {"UserVIP", "/user/vip"},
    {"UserVIPDailyPoint", "/user/vip/daily/point"},
    {"UserVIPReward", "/user/vip/reward"},
    {"UserSafeBox", "/user/safebox"},
    {"UserArena", "/user/arena"},
    {"UserArenaDeck", "/user/arena/deck"},
    {"UserArenaMatchRule", "/user/arena/match/rule"},
    {"UserArenaRecord", "/user/arena/record"},
    {"UserArenaRecordBestDeck", "/user/arena/record/best/deck"},
    {"GuildMatchRaid", "/guild/match/raid"},
    {"GuildMatchRaidSlot", "/guild/match/raid/slot"},
    {"GuildMatchRaidSlotMember", "/guild/match/raid/slot/member"},
    {"GuildPurchaseGift", "/guild/purchase/gift"},
    {"GuildSupportPack", "/guild/support/pack"},
    {"UserGuildMatchRaid", "/user/guild/match/raid"},
    {"UserGuildMatchRaidDeck", "/user/guild/match/raid/deck"},
    {"UserGuildMatchRaidDeckSlot", "/user/guild/match/raid/deck/slot"},
    {"UserGuildPurchaseGift", "/user/guild/purchase/gift"},
};

}  // namespace

// Takes the first exact, case-sensitive match from the top; a second entry for the same class
// would never be reached.
std::string_view SyncData::GetPath(std::string_view row_class) {
    for (const RowPath& entry : map_path)
        if (entry.row_class == row_class) return entry.path;
    // A class without an entry throws, so that it can't pass for an answer without changed rows,
    // for which GetDataArray() returns none. A new row class needs its line in map_path first.
    throw KeyError("no sync path of " + std::string(row_class));
}

// Builds a new JsonTable from the text on each call, so keep the result when several rows are
// needed.
std::optional<JsonTable> SyncData::table() const {
    const Value* own = map_data.find("");
    // An entry that holds something other than text counts as no table, just like a missing entry.
    const std::string* text = own ? own->getIf<std::string>() : nullptr;
    return text ? std::optional<JsonTable>(*text) : std::nullopt;
}

// The key includes its leading slash. The pointer is borrowed from this tree: it must not outlive
// the tree or a change of map_data.
const SyncData* SyncData::child(const std::string& key) const {
    const Value* found = map_data.find(key);
    return found ? found->getIf<SyncData>() : nullptr;
}

// For "/user/coin" the first round finds the slash at 0 and only drops it, the second goes to
// "/user", the third to "/coin" and leaves the path empty. An empty path gives the start node's
// own table, a null start node none.
std::optional<JsonTable> SyncData::GetSyncData(const SyncData* node, std::string_view path) {
    while (node && !path.empty()) {
        const std::size_t end = std::min(path.find('/'), path.size());
        // An empty segment, from a leading or doubled slash, stays at the same node. Otherwise the
        // slash is put back in front, as the child keys carry it. A missing child makes node null,
        // which ends the loop.
        if (end > 0) node = node->child("/" + std::string(path.substr(0, end)));
        // Drops the segment with the slash behind it. The last segment has no such slash, and
        // removing more than the size is undefined behaviour: for "coin" end is 4, so min(5, 4)
        // removes 4.
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return node ? node->table() : std::nullopt;
}

}  // namespace tarnhold
