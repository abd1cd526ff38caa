/*
 * Shows the player's emoticon deck and hands the chosen one to whoever opened the window. Opening
 * stores the callback, rebuilds the slots if the deck or the owned set has changed, then shows.
 * Each slot loads its model asynchronously and takes taps only once the model is there.
 */
#include "ui/guild/chat/UIGuildChatEmoticon.h"

#include "assets/bundles/AssetBundleManager.h"
#include "ui/framework/views/UIEmoticon.h"
#include "ui/guild/GuildKit.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

void UIGuildChatEmoticon::ShowChatEmoticon(Send callback) {
    _callback = std::move(callback);
    Setup();
    Show();
}

void UIGuildChatEmoticon::Setup() {
    const auto emoticons = EmoticonManager_Client::instance();
    // Skipping the rebuild is sound with a new callback, since slots call SelectEmoticon, which
    // reads _callback at the time of the tap.
    if (_deckRevision == emoticons->deck_revision() && _aquireRevision == emoticons->aquire_revision()) return;
    _deckRevision = emoticons->deck_revision();
    _aquireRevision = emoticons->aquire_revision();
    for (int slot = 0; slot < std::ssize(emoticonItems); ++slot) {
        if (const auto info = emoticons->GetDeckEmoticonInfo(slot); info && emoticons->IsAquired(info->emoticon_id()))
            emoticonItems[slot]->Setup(info, [this](const Shared<EmoticonInfo>& chosen) { SelectEmoticon(chosen); });
        else
            emoticonItems[slot]->SetEmpty();
    }
}

void UIGuildChatEmoticon::SelectEmoticon(const Shared<EmoticonInfo>& emoticonInfo) {
    // One that was refused can be tried again.
    const auto sent = [this] {
        _callback = {};
        Hide();
    };
    // Called through a copy, because sent empties _callback and may run before send returns.
    if (const Send send = _callback) send(emoticonInfo->emoticon_id(), whileAlive(this, sent));
}

// ---- a slot

void UIGuildChatEmoticon_Item::Setup(const Shared<EmoticonInfo>& emoticonInfo, Callback callback) {
    SetEmpty();
    _emoticonInfo = emoticonInfo;
    const auto show = [this, emoticonInfo, callback](Ref<UIEmoticon> source) {
        // A load can finish late. It is dropped if the slot has since been given another emoticon
        // or emptied, if nothing was loaded, or if a model already stands here.
        if (emoticonInfo != _emoticonInfo || !source || _uiEmotion) return;
        showModel(source);
        _callback = callback;
    };
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(emoticonInfo->data_name(), whileAlive(this, show));
}

void UIGuildChatEmoticon_Item::showModel(Ref<UIEmoticon> source) {
    _uiEmotion = SceneObjectCache::Make(source, uiEmoticonRoot);
    _uiEmotion->Init();
    if (const auto preset = _uiEmotion->GetUITransform(Const::emoticon_ui_index_select))
        preset->applyTo(*_uiEmotion->node());
    Icons::GetEmoticonBase(hasEmoticon, into(uiItemBase));
}

void UIGuildChatEmoticon_Item::SetEmpty() {
    // The reference is cleared as the model goes back to the cache, so the slot never keeps one it
    // has given up.
    if (_uiEmotion) SceneObjectCache::Delete(std::exchange(_uiEmotion, {})->node());
    _callback = {};
    _emoticonInfo = nullptr;
    Icons::GetEmoticonBase(empty, into(uiItemBase));
}

void UIGuildChatEmoticon_Item::OnBtnClick() {
    // Empty slots and slots still loading have no callback, so a tap on them does nothing.
    if (_callback) _callback(_emoticonInfo);
}

}  // namespace tarnhold
