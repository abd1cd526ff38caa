/*
 * Shows one emoticon: it loads the model, places it, plays it and, on the battle board, sends its
 * id. Both Setup forms and both SetupEmpty forms end in UpdateEmoticonInfo, which drops the old
 * model and starts a load. The info and the model are set in the load's callback, so until then
 * the item counts as empty and the other methods do nothing.
 */
#include "ui/battle/panels/UIEmotion_Item.h"

#include "assets/bundles/AssetBundleManager.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/framework/views/UIEmoticon.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

void UIEmotion_Item::Setup(const Shared<EmoticonInfo>& emo_info, int use_ui) {
    UpdateEmoticonInfo(emo_info, use_ui);
    // Null when there is no info, and also while the load has not answered yet; the bubble and its
    // sound are then left out.
    if (!_emotion_info) return;
    if (animator_bubble) {
        animator_bubble->resetTrigger("close");
        animator_bubble->play("Emotion_bubble_me");
        SoundControl::PlayUISound(Const::UISound_Deck);
    }
    if (_emoticon && _emoticon->animator) _emoticon->animator->play("Emoticon_Scale_End", 1, 10);
}

void UIEmotion_Item::Setup(Shared<Sprite> board_normal, const Shared<EmoticonInfo>& emo_info, int use_ui) {
    img_base->sprite = std::move(board_normal);
    Setup(emo_info, use_ui);
}

void UIEmotion_Item::SetupEmpty(Shared<Sprite> empty_board) {
    img_base->sprite = std::move(empty_board);
    SetupEmpty();
}

void UIEmotion_Item::UpdateEmoticonInfo(const Shared<EmoticonInfo>& emo_info, int use_ui) {
    // Numbers the loads so that a late answer is dropped: if load 3 is pending when load 4 starts,
    // the answer to 3 finds _requests at 4 and returns. The count rises for a null info too, so
    // emptying the item also cancels a pending load.
    const int request = ++_requests;
    _emotion_info = nullptr;
    if (const auto before = std::exchange(_emoticon, nullptr)) SceneObjectCache::Delete(before->node());
    if (!emo_info) return;
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(
        emo_info->data_name(), whileAlive(this, [=, this](Ref<UIEmoticon> source) {
            if (request != _requests) return;
            if (source) {
                _emotion_info = emo_info;
                return showModel(source, use_ui);
            }
            // After a failure _emotion_info stays null, so emoticon_id answers 0 and OnSendRequest
            // does nothing.
            emo_info->LoadFailAsset();
            EmoticonManager_Client::instance()->UpdateDeckSlot(slot_id, 0);
        }));
}

void UIEmotion_Item::showModel(Ref<UIEmoticon> source, int use_ui) {
    // Without a mask the model hangs directly under the item.
    _emoticon = SceneObjectCache::Make(source, tr_mask_root ? tr_mask_root : node());
    _emoticon->Init();
    _emoticon->owner = node();
    if (_emoticon->animator) _emoticon->animator->rebind();
    // Without a placement for use_ui the model stays as it was made.
    if (const auto preset = _emoticon->GetUITransform(use_ui)) preset->applyTo(*_emoticon->node());
}

void UIEmotion_Item::PlayEmoticon() {
    if (!_emoticon) return;
    _emoticon->animator->setEnabled(true);
    _emoticon->animator->rebind();
    fire(_emoticon->animator, "start");
    // The emoticon's own sound comes first; the common touch sound stands in when it has none.
    if (const auto clip = _emoticon->FindLinkData("play_audio"))
        SoundControl::PlayUISound(clip, 1);
    else
        SoundControl::PlayUISound(Const::UISound_Default_Cute_Touch, 5);
}

void UIEmotion_Item::StopFront() {
    if (_emoticon) _emoticon->SetIdle();
}

void UIEmotion_Item::ControlConstraint(float weight) {
    if (_emoticon) std::ranges::fill(_emoticon->list_constraint, weight);
}

void UIEmotion_Item::OnSendRequest() {
    // An item outside a battle board, such as one in the chat, finds no board and ignores the
    // press.
    const auto board = node()->above<UIEmotionBoard>();
    if (!_emoticon || !board || emoticon_id() == 0) return;
    board->send(UIMatchEmotion::type_emoticon, emoticon_id());
    board->Hide();
}

int UIEmotion_Item::emoticon_id() const {
    return _emotion_info ? _emotion_info->emoticon_id() : 0;
}

}  // namespace tarnhold
