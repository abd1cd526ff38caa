#pragma once

#include "userdata/guild/GuildRows.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// All rows of one guild. Without a guild the single ones are none, and the others empty.
struct GuildSide {
    Shared<Guild> guild;
    Shared<GuildDesc> guild_desc;
    Shared<GuildSetting> guild_setting;
    RowMap<GuildBlacklist> dic_blacklist;
    RowMap<GuildMember> dic_member;
    RowMap<GuildMemberRequest> dic_member_request;
    RowMap<GuildMemberInvite> dic_member_invite;
    RowMap<GuildMemberStatistics> dic_member_statistics;
    RowMap<GuildStatistics> dic_statistics;
    RowMap<GuildCardSupportRequest> dic_cardsupport;
    RowList<GuildChat> list_chat;  // as they came, also twice
    RowList<GuildBanner> list_banner;
    Shared<GuildMatchRaid> guild_match_raid;
    RowMap<GuildMatchRaidSlot> dic_guild_match_raid_slot;
    RowMap<GuildMatchRaidSlotMember> dic_guild_match_raid_slot_member;
    RowMap<GuildPurchaseGift> dic_guild_purchase_gift;
    Shared<GuildSupportPack> guild_support_pack;
};

// A guild's rows, and the player's own about guilds. The hub's holds the player's guild; others are made for guilds
// that the player looks at, and for older pages of the chat.
class GuildDataManager : public SyncHandler, public GuildSide {
public:
    GuildDataManager();
    void Reset() override;
    // An empty guild, as the first of its tables makes it.
    void initData();
    void ResetGuildData() { static_cast<GuildSide&>(*this) = {}; }
    void LeaveGuild();

    // Until then it needn't be fetched again.
    void set_make_time(DateTime time) { _make_time = time; }
    bool is_too_old() const { return _make_time <= DateTime::utcNow(); }
    bool is_valid_guild() const { return guild && guild->guild_id != 0; }

    // ---- the first row that fits, or none

    Shared<GuildMember> GetGuildMember(int user_id) const;
    Shared<GuildMember> GetGuildMember_Representation() const;
    Shared<GuildMemberStatistics> GetMemberStatistics(int user_id) const;
    Shared<GuildStatistics> GetCurrentSequenceStatic(int key) const;

    // What the player has given to that request.
    int Response_Count(int user_id, int sequence) const;
    // Banned for good.
    bool CheckBlackList(int user_id) const;
    // Whether the player has asked to join that guild; whether that user has asked to join this one.
    bool CheckUserGuildMemberRequest(int guild_id) const;
    bool CheckMemeberRequest(int user_id, int type) const;
    // The player's open requests to join.
    int request_count() const;
    // The earliest time there is, without rows.
    DateTime GetMinChatTime() const;
    DateTime GetMinBannerTime() const;

    // ---- the player's side; its single rows are always there

    Shared<UserGuild> user_guild;
    Shared<UserGuildCardSupport> user_guild_cardsupport;
    RowMap<UserGuildMemberRequest> dic_user_guild_member_request;
    RowMap<UserGuildCardSupportResponse> dic_user_guild_cardsupport_response;
    Shared<UserGuildMatchRaid> user_guild_match_raid;
    RowMap<UserGuildMatchRaidDeck> dic_user_guild_match_raid_deck;
    RowMap<UserGuildMatchRaidDeckSlot> dic_user_guild_match_raid_deck_slot;
    RowMap<UserGuildPurchaseGift> dic_user_guild_purchase_gift;
    Shared<UserGuildSupportPack> user_guild_support_pack;

    // ---- the rows as the screens call them

    const auto& User_Guild() const { return user_guild; }
    const auto& User_Guild_CardSupport() const { return user_guild_cardsupport; }
    const auto& User_Guild_CardSupport_Response() const { return dic_user_guild_cardsupport_response; }
    const auto& User_Guild_Purchase_Gift() const { return dic_user_guild_purchase_gift; }
    const auto& User_Guild_Match_Raid() const { return user_guild_match_raid; }
    const auto& Dic_User_Guild_Match_Raid_Deck() const { return dic_user_guild_match_raid_deck; }
    const auto& Dic_User_Guild_Match_Raid_Deck_Slot() const { return dic_user_guild_match_raid_deck_slot; }
    const auto& User_Guild_Support_Pack() const { return user_guild_support_pack; }
    const auto& join_guild() const { return guild; }
    const auto& join_guild_desc() const { return guild_desc; }
    const auto& join_guild_setting() const { return guild_setting; }
    const auto& GetGuildMember() const { return dic_member; }
    const auto& GetGuildMemberRequest() const { return dic_member_request; }
    const auto& GetGuildMemberStatistics() const { return dic_member_statistics; }
    const auto& GetGuildStatics() const { return dic_statistics; }
    const auto& Guild_CardSupport_Request() const { return dic_cardsupport; }
    auto& list_chatitem() { return list_chat; }
    auto& list_banneritem() { return list_banner; }
    const auto& Guild_Match_Raid() const { return guild_match_raid; }
    const auto& Guild_Match_Raid_Slot() const { return dic_guild_match_raid_slot; }
    const auto& Guild_Match_Raid_Slot_Member() const { return dic_guild_match_raid_slot_member; }
    const auto& Guild_Purchase_Gift() const { return dic_guild_purchase_gift; }
    const auto& Guild_Support_Pack() const { return guild_support_pack; }

private:
    template <class Store>
    void holdOfGuild(const std::string& path, Store& store);
    void makeUserRows();

    DateTime _make_time;
};

}  // namespace tarnhold
