/*
 * Declares the window for picking an emoticon and the slot it is built from. The window remembers
 * the two revisions its slots were built from and rebuilds only when one differs; a slot keeps its
 * emoticon, its model and the callback for a tap.
 */
#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class EmoticonInfo;

class UIGuildChatEmoticon_Item : public Component {
public:
    using Callback = std::function<void(const Shared<EmoticonInfo>&)>;

    Ref<Node> uiEmoticonRoot;
    Ref<Image> uiItemBase;

    void Setup(const Shared<EmoticonInfo>& emoticonInfo, Callback callback);
    void SetEmpty();
    void OnBtnClick();

    FIELDS(UIGuildChatEmoticon_Item, uiEmoticonRoot, uiItemBase)
    BUTTONS(UIGuildChatEmoticon_Item, OnBtnClick)

private:
    static constexpr int empty = 0, hasEmoticon = 1;  // its two grounds

    void showModel(Ref<UIEmoticon> source);

    // Set only while a model is on show; a second load for the same emoticon sees it and stops.
    Ref<UIEmoticon> _uiEmotion;
    Shared<EmoticonInfo> _emoticonInfo;
    Callback _callback;
};

// The player's deck of emoticons. Each opening sends one at most.
class UIGuildChatEmoticon : public UIWindow<UIGuildChatEmoticon> {
public:
    using Send = std::function<void(int emoticon_id, std::function<void()> sent)>;

    std::vector<Ref<UIGuildChatEmoticon_Item>> emoticonItems;

    // Forgets the revisions, so the next Setup fills the slots afresh even if the manager's
    // numbers happen to match.
    void InitUserData() override { _deckRevision = _aquireRevision = never_built; }
    void ShowChatEmoticon(Send callback);
    void Setup();
    void SelectEmoticon(const Shared<EmoticonInfo>& emoticonInfo);
    void OnBtnClose() { Hide(); }

    FIELDS(UIGuildChatEmoticon, emoticonItems)
    BUTTONS(UIGuildChatEmoticon, OnBtnClose)

private:
    static constexpr int never_built = -2;  // the manager's revisions begin at -1

    Send _callback;
    int _deckRevision = never_built, _aquireRevision = never_built;
};

}  // namespace tarnhold
