/*
 * Registers the component types of the guild's screens with the engine, in groups that follow the
 * folders of the headers: home, chat, joining and raid. Including a header is not enough, as a
 * type is registered here only when it stands in one of the lists. Parts that sit inside a screen
 * or a row, such as single items and slots, have entries of their own beside it.
 */
#include "ui/Game.h"
#include "ui/guild/chat/ChatRows.h"
#include "ui/guild/chat/UIGuildChatEmoticon.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/chat/UIGuildSupportResult.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "ui/guild/chat/UIGuild_Gift.h"
#include "ui/guild/chat/UIGuild_Support.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuildPage_Member.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UIGuild_FlagChange.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_JoinRequest.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/guild/home/UIGuild_Members.h"
#include "ui/guild/home/UIGuild_Setting.h"
#include "ui/guild/home/UISelectPopup_GuildSetting.h"
#include "ui/guild/joining/GuildPage_Join.h"
#include "ui/guild/joining/GuildPage_Make.h"
#include "ui/guild/joining/GuildPage_SelectEmblem.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/guild/raid/UIGuildHuntingDeck.h"
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"
#include "ui/guild/raid/UIGuildPage_Battle.h"

namespace tarnhold {

void ui::registerGuildTypes() {
    registerType<UIGuild, UIGuild_NoticePopup, UIGuild_Emblem, UIGuildPage_Member, GuildPage_MemberItem>();
    registerType<UIGuild_Info, UIGuild_Members, UIGuild_Info_UserItem, UIGuild_Info_Item_Owner>();
    registerType<UIGuild_Management, UIGuild_Members_Item, UIGuild_JoinRequest>();
    // Names stand as their classes declare them, odd spellings such as UIGuild_FlageItem included.
    // To change one here, the class has to be renamed with it.
    registerType<UIGuild_Setting, UIGuild_FlagChange, UIGuild_FlageItem, UISelectPopup_GuildSetting>();

    registerType<UIGuildPage_Chat, UIGuild_SubPopup, UIGuildChatEmoticon, UIGuildChatEmoticon_Item>();
    // Rows of the chat, which fill themselves from a guild message, and the seats that a waiting
    // room's row fills in turn. The rows for support and gifts are not in this list but with their
    // own screens in the calls below.
    registerType<UISocial_ChatItem_Conversation, UISocial_ChatItem_Emoticon, UISocial_ChatItem_Notice,
                 UISocial_ChatItem_JoinRequest, UISocial_ChatItem_GuildshipMatch, UISocial_ChatItem_Hide,
                 UISocial_ChatItem_WaitingRoom, UISocial_ChatItem_WaitingRoom_User, UISocialChat_Item,
                 UISocial_InviteFriend>();
    registerType<UIGuild_CardView, UISocial_ChatItem_Supprot, UIGuildSupportResult, UIGuildSupportResult_Supporter>();
    registerType<UIGuild_Support, UIGuild_Support_CardItem, UIGuildRequestHelpPopup, UIGuildResponseHelpPopup,
                 UIGuildRequestHelpPopup_Item>();
    registerType<UIGuild_Gift, UISocial_ChatItem_Gift>();

    // Has the pages for players without a guild, and also UIPageBase, which is registered nowhere
    // else in this function.
    registerType<UIGuildJoin, GuildPage_NoGuild, GuildPage_Join, GuildPage_Search, GuildInfoItem, GuildPage_Make,
                 GuildPage_SelectEmblem, UIMakeGuildPopup, UIPageBase>();

    registerType<UIGuildPage_Battle, UIGuildPage_BattleSlot, UIGuildPage_BattleSlot_Hunting, UIGuildHunting,
                 UIGuildHuntingStage>();
    registerType<UIGuildHuntingDeck, UIGuildHuntingDeckEditor, GuildHuntingCardSlot, UIGuildHuntingRewardAvaliables,
                 UIGuildHuntingRewardSlot>();
}

}  // namespace tarnhold
