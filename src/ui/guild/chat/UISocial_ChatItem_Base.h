#pragma once

#include <string_view>

#include "engine/Names.h"

namespace tarnhold {

class UIAdditiveEffect;
class UIGuildPage_Chat;
struct GuildMessage;

// A row of the guild's chat.
class UISocial_ChatItem_Base : public Component {
public:
    Ref<Text> txt_creation_time;
    Ref<Node> rt_root;  // the bubble, of rows that grow with their text
    Ref<Animator> new_chat_ani;
    Ref<UIAdditiveEffect> additive_effect;
    float add_size = 50, add_bubble_size = 10;  // what row and bubble have more than the text

    static Ref<UIGuildPage_Chat> owner();
    // Returns none past the end, and for one that can't be read.
    static Shared<GuildMessage> GetMessage(int index);
    const Shared<GuildMessage>& message() const { return _message; }

    virtual void UpdateCreationTime();
    // Of all rows that are shown below the node.
    static void refreshAges(Ref<Node> list);
    // Fits row and bubble to the text.
    virtual void Setup();
    virtual float GetTextY() { return 0; }
    // Masks clip all below them, glows too.
    virtual void SetupRtMask(Ref<Node> rt_mask) {}
    virtual void OnAnimationProcess(int index);

    void OnBtnProfile();
    void OnBtnSubMenu(Ref<Node> ui_item_chat);

    FIELDS(UISocial_ChatItem_Base, txt_creation_time, rt_root, new_chat_ani, additive_effect, add_size, add_bubble_size)
    CALLS(UISocial_ChatItem_Base, OnAnimationProcess)

protected:
    // Keeps the message and shows the row; none hides it, and answers false.
    bool take(const Shared<GuildMessage>& message);
    // Fires the trigger for a message that is seen for the first time, else "old". Answers which it was.
    bool greet(std::string_view trigger);
    void showSender(Ref<Image> icon_honor) const;

    Shared<GuildMessage> _message;
    float new_size_y = 0;
};

}  // namespace tarnhold
