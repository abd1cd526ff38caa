#include "ui/guild/home/UIGuild_JoinRequest.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"

namespace tarnhold {

void UIGuild_JoinRequest::Show() {
    Setup();
    UIWindow::Show();
}

// It has made way for the profile, on which a request may have been answered.
void UIGuild_JoinRequest::ComeBackTurnOn() {
    Setup();
    UIWindow::ComeBackTurnOn();
}

// A refusal is a record of the same class, under another chat type. Accepted players are members before the chat says so.
void UIGuild_JoinRequest::Setup() {
    _list_items.clear();
    for (const auto& [key, message] : userData().guild_message_manager()->dic_guild_message())
        if (const auto request = std::dynamic_pointer_cast<GuildMessageJoinRequest>(message);
            request && request->chat_type == guilds::ChatType::JoinRequest &&
            !guilds::own().GetGuildMember(request->ack_user.user_id))
            _list_items.add(item_source, contents_root)->Setup(Shared<GuildMessageJoinRequest>(request));
    setShown(rt_not_exist_join_request, _list_items.empty());
}

void UIGuild_JoinRequest::OnBtnClose() {
    _list_items.clear();
    Hide();
}

}  // namespace tarnhold
