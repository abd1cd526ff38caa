/*
 * Fixes the numbers and strings that stand for a guild's states, ranks, rights, chat entries and
 * banners, without functions or mutable state. The enums sit in namespaces of their own, so a
 * short name such as none can recur while its value still converts to an integer without a cast.
 * The sync paths near the end form an ordered table, and Index supplies positions in it.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace tarnhold {
namespace GameConst {

namespace GuildStatisticsType {
inline constexpr int cardsupport = 1;
}
namespace Guild::CC {
inline constexpr std::string_view cc_all = "INT", cc_any = "ANY";
}
namespace Guild::RecruitmentType {
// Dissolved is zero, so a zero-initialised recruitment field reads as a dissolved guild, not as
// unset.
enum Enum : int { Dissolved = 0, Free_Opened = 1, After_Examination = 2, Closed = 3 };
}
namespace Guild::Join::UserSide::Status {
enum Enum : int { none = 0, wait_accept = 1, joined = 2 };
}
namespace Guild::Join::GuildSide::ReqType {
// The two sides number their states apart: 2 is joined on the user's side but invited here, so a
// value needs mapping before it crosses over.
enum Enum : int { none = 0, user_requested = 1, invited = 2 };
}
namespace Guild::MemberAuthority {
// Plain identifiers, not bits to combine: 3 is auth_upgrade, not auth_chat together with
// auth_degrade.
enum Enum : int {
    auth_chat = 1,
    auth_degrade = 2,
    auth_upgrade = 3,
    auth_invitation = 4,
    auth_invitation_url = 5,
    auth_accept_join = 6,
    auth_guild_config = 7,
    auth_guild_msg = 8,
    auth_card_support_request = 1000,
    auth_card_support_response = 1001,
    auth_guildship = 2000
};
}
namespace Guild::Blacklist::Type {
enum Enum : int { none = 0, pernament = 1, temporary_join_req = 10 };
}
namespace Guild::GuildshipStatus {
enum Enum : int { create = 1, cancel = 2, start = 3, close = 4 };
}
namespace Guild::ImageType {
enum Enum : int { flag_symbol = 1, flag_back = 2 };
}
namespace Guild::UserGrade {
enum Enum : int { representation = 1, vice_representation = 2, elite = 3, normal = 4 };
}
namespace Guild::ChatType {
enum Enum : int {
    Message = 0,
    Support = 1,
    Emoticon = 2,
    JoinRequest = 3,
    GuildShipMatch = 4,
    Replay = 5,
    Waiting_room = 6,
    GuildGift = 7,
    Join = 100,
    Promote = 101,
    Quit = 200,
    Demote = 201,
    JoinRequest_Refuse = 202,
    Leave_Guild = 203
};
}
namespace Guild::Banner::Type {
// The values equal those of the counterparts in ChatType: cardsupport and Support are both 1,
// guildship and GuildShipMatch both 4. The gap at 2 is where ChatType has Emoticon.
enum Enum : int { cardsupport = 1, guild_join_request = 3, guildship = 4, replay_share = 5, waiting_room = 6 };
}
namespace Guild::Banner::Status {
enum Enum : std::uint8_t { deleted = 0, registered = 1, updated = 2 };
}
namespace Guild::RaidStatus {
enum Enum : int { close = 0, open = 1 };
}
namespace Guild::RaidStatusMember {
enum Enum : int { none = 0, playing = 1 };
}
namespace Guild::RaidRewardMember {
enum Enum : int { none = 0, paid = 1 };
}
namespace Guild::SupportPackMemberStatus {
enum Enum : int { none = 0, consumed = 1 };
}
// The sync-tree paths of the guild data that the client asks for; Index names the first eight.
namespace Guild::InfoBase {
// Order matters: Index::Guild_Support_Data is 6 and has to land on the cardsupport path. A path
// inserted in the middle would shift all those behind it.
inline constexpr std::array<std::string_view, 10> Full_Path{"/guild",
                                                            "/guild/desc",
                                                            "/guild/setting",
                                                            "/guild/member",
                                                            "/guild/member/request",
                                                            "/guild/blacklist",
                                                            "/guild/cardsupport/request",
                                                            "/user/guild",
                                                            "/guild/purchase/gift",
                                                            "/guild/support/pack"};
}
namespace Guild::InfoBase::Index {
enum Enum : int {
    Guild = 0,
    Guild_Desc = 1,
    Guild_Setting = 2,
    Guild_Member = 3,
    Guild_Member_Request = 4,
    Guild_Blacklist = 5,
    Guild_Support_Data = 6,
    Guild_UserGuild = 7
};
}

}  // namespace GameConst

}  // namespace tarnhold
