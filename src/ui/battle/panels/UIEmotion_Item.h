#pragma once

#include "engine/Names.h"

namespace tarnhold {

class EmoticonInfo;
class UIEmoticon;

// One emoticon: on the board of a match, in the chat, or as a reward.
class UIEmotion_Item : public Component {
public:
    Ref<Image> img_base;  // each of these may be none
    Ref<Node> tr_mask_root;
    Ref<Animator> animator_bubble;
    Float2 in_battle_offset;
    int slot_id = -1;

    // use_ui chooses among the placements of the model.
    void Setup(const Shared<EmoticonInfo>& emo_info, int use_ui);
    void Setup(Shared<Sprite> board_normal, const Shared<EmoticonInfo>& emo_info, int use_ui);
    void SetupEmpty() { UpdateEmoticonInfo(nullptr, 0); }
    void SetupEmpty(Shared<Sprite> empty_board);
    void PlayEmoticon();
    void StopFront();
    void ControlConstraint(float weight);
    // On the board of a match.
    void OnSendRequest();

    const Shared<EmoticonInfo>& emoticon_info() const { return _emotion_info; }
    int emoticon_id() const;  // 0 without one
    Ref<UIEmoticon> emoticon() const { return _emoticon; }

    FIELDS(UIEmotion_Item, img_base, tr_mask_root, animator_bubble, in_battle_offset)
    BUTTONS(UIEmotion_Item, OnSendRequest)

private:
    void UpdateEmoticonInfo(const Shared<EmoticonInfo>& emo_info, int use_ui);
    void showModel(Ref<UIEmoticon> source, int use_ui);

    Shared<EmoticonInfo> _emotion_info;
    Ref<UIEmoticon> _emoticon;
    int _requests = 0;  // only the newest model may come
};

}  // namespace tarnhold
