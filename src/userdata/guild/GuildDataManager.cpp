/*
 * Stores the synced rows of one guild and the player's own rows about guilds, and answers lookups
 * in them. The constructor binds each server path to its store. The guild's paths share a handler
 * that first makes an empty guild if there is none; the player's paths are bound directly, and
 * their single rows are made at once. Leaving a guild or starting a new one clears only the
 * guild's side.
 */
#include "userdata/guild/GuildDataManager.h"

#include <algorithm>

#include "core/constants/GuildConst.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {
namespace {

// An existing row is kept, so callers can run this again without losing data.
template <class T>
void makeIfNone(Shared<T>& row) {
    if (!row) row = makeShared<T>();
}

// Neither sorts nor drops duplicates.
template <class T>
void append(RowList<T>& rows, const JsonTable& table) {
    std::ranges::move(ClientSyncData::GetUpdateData<T>(table), std::back_inserter(rows));
}

// Compares the column user_id instead of relying on how the map is keyed.
template <class T>
Shared<T> rowOfUser(const RowMap<T>& rows, int user_id) {
    return findRow(rows, [&](const T& row) { return row.user_id == user_id; });
}

template <class T>
DateTime earliestOf(const RowList<T>& rows) {
    // The minimum of an empty range is undefined, so no rows gives the default time.
    return rows.empty() ? DateTime() : std::ranges::min(rows, {}, &T::event_time)->event_time;
}

}  // namespace

// Binds a path of the guild's side to its store. The handler keeps a reference to the store, which
// works because the stores are members of this object and a reset assigns to them in place.
template <class Store>
void GuildDataManager::holdOfGuild(const std::string& path, Store& store) {
    holdBy(path, store, [this, &store](SyncParam& param) {
        // Must come before the merge: initData() clears the whole guild side, and would wipe rows
        // that had just arrived. Once it has made the guild, later tables add to it.
        if (!guild) initData();
        // Chosen at compile time: a store that has a merge uses it, any other gets its rows
        // appended.
        if constexpr (requires { merge(store, param.json_value_data); })
            merge(store, param.json_value_data);
        else
            append(store, param.json_value_data);
    });
}

GuildDataManager::GuildDataManager() {
    holdOfGuild("/guild", guild);
    holdOfGuild("/guild/desc", guild_desc);
    holdOfGuild("/guild/setting", guild_setting);
    holdOfGuild("/guild/blacklist", dic_blacklist);
    holdOfGuild("/guild/member", dic_member);
    holdOfGuild("/guild/member/request", dic_member_request);
    holdOfGuild("/guild/member/invite", dic_member_invite);
    holdOfGuild("/guild/member/statistics", dic_member_statistics);
    holdOfGuild("/guild/statistics", dic_statistics);
    holdOfGuild("/guild/cardsupport/request", dic_cardsupport);
    holdOfGuild("/guild/chat", list_chat);
    holdOfGuild("/guild/banner", list_banner);
    holdOfGuild("/guild/match/raid", guild_match_raid);
    holdOfGuild("/guild/match/raid/slot", dic_guild_match_raid_slot);
    holdOfGuild("/guild/match/raid/slot/member", dic_guild_match_raid_slot_member);
    holdOfGuild("/guild/purchase/gift", dic_guild_purchase_gift);
    holdOfGuild("/guild/support/pack", guild_support_pack);

    // The player's own rows don't pass through initData(), so they stay when a new guild begins.
    hold("/user/guild", user_guild);
    keep("/user/guild/cardsupport", user_guild_cardsupport, &UserGuildCardSupport::UpdateRemainTime);
    keep("/user/guild/cardsupport/response", dic_user_guild_cardsupport_response);
    hold("/user/guild/member/request", dic_user_guild_member_request);
    hold("/user/guild/match/raid", user_guild_match_raid, &UserGuildMatchRaid::UpdateResetTime);
    hold("/user/guild/match/raid/deck", dic_user_guild_match_raid_deck);
    hold("/user/guild/match/raid/deck/slot", dic_user_guild_match_raid_deck_slot);
    hold("/user/guild/purchase/gift", dic_user_guild_purchase_gift);
    hold("/user/guild/support/pack", user_guild_support_pack, &UserGuildSupportPack::UpdateRemainTime);
    // From here on the player's single rows can be used without a check, before any sync.
    makeUserRows();
}

void GuildDataManager::Reset() {
    SyncHandler::Reset();
    // After the base's reset, as only rows that are none get made.
    makeUserRows();
}

void GuildDataManager::makeUserRows() {
    makeIfNone(user_guild);
    makeIfNone(user_guild_cardsupport);
    makeIfNone(user_guild_match_raid);
    makeIfNone(user_guild_support_pack);
}

// Clears what is left of an earlier guild, then makes the single rows. A guild that is there may
// thus still lack its id, which is why is_valid_guild() looks at both.
void GuildDataManager::initData() {
    ResetGuildData();
    makeIfNone(guild);
    makeIfNone(guild_desc);
    makeIfNone(guild_setting);
    makeIfNone(guild_match_raid);
    makeIfNone(guild_support_pack);
}

void GuildDataManager::LeaveGuild() {
    // Only the membership and the guild's side go. The player's other rows, such as gifts and
    // decks, are left alone.
    user_guild->UnregisterGuild();
    ResetGuildData();
    // A request still under way compares revisions when its answer comes, and so notices the
    // change.
    UpdateRevision();  // what was asked for before is out of date
    ProfileManager::instance()->DeleteProfile(userData().game_data()->user_id);  // it names the guild
}

Shared<GuildMember> GuildDataManager::GetGuildMember(int user_id) const {
    return rowOfUser(dic_member, user_id);
}

Shared<GuildMember> GuildDataManager::GetGuildMember_Representation() const {
    return findRow(dic_member,
                   [](const auto& member) { return member.grade == GameConst::Guild::UserGrade::representation; });
}

Shared<GuildMemberStatistics> GuildDataManager::GetMemberStatistics(int user_id) const {
    return rowOfUser(dic_member_statistics, user_id);
}

Shared<GuildStatistics> GuildDataManager::GetCurrentSequenceStatic(int key) const {
    // The second part of the key is fixed at 1; rows with other numbers there aren't found.
    return dic_statistics.get(GuildStatistics::makeKey(key, 1));
}

int GuildDataManager::Response_Count(int user_id, int sequence) const {
    const auto given = findRow(dic_user_guild_cardsupport_response, [&](const auto& response) {
        // Both must match: what was given to a user's request 3 doesn't count for the same user's
        // request 4.
        return response.request_user_id == user_id && response.request_sequence == sequence;
    });
    return given ? given->response_card_amount : 0;
}

bool GuildDataManager::CheckBlackList(int user_id) const {
    return findRow(dic_blacklist, [&](const auto& entry) {
               // Entries of another type for the same user don't count as a ban here.
               return entry.user_id == user_id && entry.type == GameConst::Guild::Blacklist::Type::pernament;
           }) != nullptr;
}

bool GuildDataManager::CheckUserGuildMemberRequest(int guild_id) const {
    return findRow(dic_user_guild_member_request, [&](const auto& row) { return row.guild_id == guild_id; }) != nullptr;
}

// The second argument is ignored: a request of any type counts.
bool GuildDataManager::CheckMemeberRequest(int user_id, int) const {
    return rowOfUser(dic_member_request, user_id) != nullptr;
}

int GuildDataManager::request_count() const {
    return static_cast<int>(
        findRows(dic_user_guild_member_request, [](const auto& row) { return row.guild_id != 0; }).size());
}

DateTime GuildDataManager::GetMinChatTime() const {
    // Searches all rows, since they lie in the order they arrived, not by time.
    return earliestOf(list_chat);
}

DateTime GuildDataManager::GetMinBannerTime() const {
    return earliestOf(list_banner);
}

}  // namespace tarnhold
