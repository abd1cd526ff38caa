#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

class MsgPackMessage;
struct GuildMessage;

// What can be done about the writer of a line. A touch beside it closes it.
class UIGuild_SubPopup : public Component {
public:
    Ref<Node> touch_target;
    Ref<Text> txt_name;

    void Setup(const Shared<GuildMessage>& m);
    void OnBtnProfile();
    void OnBtnFriendlyMatch() {}
    void OnBtnCoopBattle() {}
    void onFrame() override;

    FIELDS(UIGuild_SubPopup, touch_target, txt_name)
    BUTTONS(UIGuild_SubPopup, OnBtnProfile)

private:
    Shared<GuildMessage> _message;
};

// The guild's messages, the newest at the foot. The social tab's button polls for them.
class UIGuildPage_Chat : public UIPageBase {
public:
    static constexpr int update_not_required = 0, update_basic = 1, update_send_chat = 2, update_prev_call = 3;

    Ref<LoopScrollRect> scrollRect;
    Ref<Node> item_conversation_other, item_conversation_me, item_notice, item_user_out, item_replay, item_join_request,
        item_guildship_match, item_emoticon_other, item_emoticon_me, item_waiting_room, item_purchase_gift,
        item_support, hide_chat_item;
    Ref<UIGuild_SubPopup> tr_popup_menu;
    Ref<Node> tr_battle_menu, rt_battle_menu_touch_target, uiRemainTimeRoot, uiScrollButton, txt_empty;
    Ref<Text> uiRequestRemainTime, uiRequestNotiCount;

    int update_chat_state = update_not_required;

    // Trims the text and masks its banned words; one that is too short is refused with a toast.
    static bool CheckMessage(std::string& check_message, int min_count);

    void InitUserData() override;
    void Show() override;
    void RefreshPage() override;

    const std::vector<std::int64_t>& list_message_key() const { return _list_message_key; }
    void UpdateMessageIndex();
    // A negative index refills the list after it has changed.
    void SetSrollToCell(int index);
    void SetLastChatLocalTime();

    void OnBtnWriting();
    void CallbackUserScreenKeyboard(std::string message);
    void OnBtnSelectEmoticon();
    void PrevChatRecv();
    void SetSrollToRecent();
    void OnBtnBattleMenu();
    void OnBtnFindGuildship();
    void OnBtnFindGuildCoop();
    void OnBtnCardRequest();
    void onFrame() override;

    FIELDS(UIGuildPage_Chat, scrollRect, item_conversation_other, item_conversation_me, item_notice, item_user_out,
           item_replay, item_join_request, item_guildship_match, item_emoticon_other, item_emoticon_me,
           item_waiting_room, item_purchase_gift, item_support, hide_chat_item, tr_popup_menu, tr_battle_menu,
           rt_battle_menu_touch_target, uiRemainTimeRoot, uiScrollButton, txt_empty, uiRequestRemainTime,
           uiRequestNotiCount)
    BUTTONS(UIGuildPage_Chat, OnBtnWriting, OnBtnSelectEmoticon, PrevChatRecv, SetSrollToRecent, OnBtnBattleMenu,
            OnBtnFindGuildship, OnBtnFindGuildCoop, OnBtnCardRequest)

private:
    void Setup();
    void UpdateRequestState();
    void refill(int rows_below = 0);
    Ref<Node> CheckItemIndex(int index);
    Ref<Node> templateOf(const Shared<GuildMessage>& message) const;
    void OnChangeScroll();
    void SendChat(const std::string& message);
    void SendEmoticon(int emoticon_id, std::function<void()> call_back);
    void showOwnMessage();
    void addOlderMessages(const MsgPackMessage& answer);

    std::vector<std::int64_t> _list_message_key;  // ascending
    int chat_max_count = 256;
    int _shown_to = 0;              // the player's grade
    int _prev_update_offset = 0;    // rows that the next refill leaves below the view
    int _register_chat_index = -1;  // the row that was made last
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold
