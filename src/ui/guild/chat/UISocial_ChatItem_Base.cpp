/*
 * Gives chat rows their shared behaviour: finding a message by its place in the list, keeping it,
 * showing its age, sizing the row and playing its entry animation and sound. A row gets its
 * message through take, and Setup may follow only if that answered true, since the age is read
 * from the kept message unchecked. The chat page is reached through the UIGuild singleton.
 */
#include "ui/guild/chat/UISocial_ChatItem_Base.h"

#include "ui/guild/chat/ChatTools.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"

namespace tarnhold {

Ref<UIGuildPage_Chat> UISocial_ChatItem_Base::owner() {
    return UIGuild::instance()->pageChat;
}

Shared<GuildMessage> UISocial_ChatItem_Base::GetMessage(int index) {
    const auto& keys = owner()->list_message_key();
    // Keys count from 0, so with 3 keys index 3 already gives none.
    const auto message = index < std::ssize(keys) ? userData().getGuildMessage(keys.at(index)) : nullptr;
    return message && message->ack_user.user_id != GuildMessage::unreadable ? message : nullptr;
}

bool UISocial_ChatItem_Base::take(const Shared<GuildMessage>& message) {
    node()->setActive(message != nullptr);
    // A null is kept too, so that refreshAges, OnAnimationProcess and OnBtnProfile skip a hidden
    // row instead of using its former message.
    _message = message;
    return message != nullptr;
}

void UISocial_ChatItem_Base::UpdateCreationTime() {
    const TimeSpan age{std::max<std::int64_t>(_message->make_time().ticks, 0)};  // the server's clock may be ahead
    if (txt_creation_time)
        txt_creation_time->text = uiText("GUILD_MESSAGE_TIME", StringManager::MakeTimeSpanString2(age));
}

void UISocial_ChatItem_Base::refreshAges(Ref<Node> list) {
    for (const auto& row : list->below<UISocial_ChatItem_Base>(Inactive::skip))
        if (row->_message) row->UpdateCreationTime();
}

void UISocial_ChatItem_Base::Setup() {
    UpdateCreationTime();
    // The base answers 0 for the text; a text of 30 with the default sizes gives a bubble of 40
    // and a row of 80.
    new_size_y = GetTextY();
    if (rt_root) rt_root->setHeight(new_size_y + add_bubble_size);
    node()->setHeight(new_size_y + add_size);
}

void UISocial_ChatItem_Base::showSender(Ref<Image> icon_honor) const {
    RefHonorPlayerIcon::getIcon(_message->ack_user.user_icon, into(icon_honor));
}

bool UISocial_ChatItem_Base::greet(std::string_view trigger) {
    // The exchange stands last, so a row that has no animator or isn't active in the scene leaves
    // new_message set and can still greet later.
    const bool is_new = new_chat_ani && node()->activeInScene() && std::exchange(_message->new_message, false);
    fire(new_chat_ani, is_new ? trigger : "old");
    return is_new;
}

void UISocial_ChatItem_Base::OnAnimationProcess(int index) {
    constexpr int appears = 100, sounds = 101, most_at_once = 5;
    if (index == appears) fire(new_chat_ani, "new");
    if (index != sounds || !_message) return;
    SoundControl::PlayUISound(_message->chat_type == guilds::ChatType::Waiting_room ? Const::UISounc_UI_Chat_TeamMatch
                              : _message->chat_type == guilds::ChatType::Message    ? Const::UISound_Default_Cute_Touch
                                                                                    : Const::UISound_UI_Chat_Alarm_01,
                              most_at_once);
}

void UISocial_ChatItem_Base::OnBtnProfile() {
    if (_message) guilds::openProfile(_message->ack_user.user_name, 0, _message->ack_user.user_id);
}

void UISocial_ChatItem_Base::OnBtnSubMenu(Ref<Node> ui_item_chat) {
    owner()->tr_popup_menu->Setup(_message);
    owner()->tr_popup_menu->node()->setWorldPosition(ui_item_chat->worldPosition());
}

}  // namespace tarnhold
