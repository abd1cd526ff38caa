#pragma once

#include "ui/battle/Forward.h"

namespace tarnhold {

// The picture of a card that flies into the hand.
class UICardDeck_Item_AddEffect : public Component {
public:
    Ref<Image> icon;

    void Setup(const LogicMatchCard& card);

    FIELDS(UICardDeck_Item_AddEffect, icon)
};

// Covers a slot until its random card is revealed.
class UICardDeck_Item_RandomEffect : public Component {
public:
    Ref<Animator> animator;

    void Setup(Ref<UICardDeck_ItemBase> deck_slot, bool casual_option);
    // 1 the card shows, 2 it is over
    void OnAnimationProcess(int index);
    void onDisabled() override { uncover(); }

    FIELDS(UICardDeck_Item_RandomEffect, animator)
    CALLS(UICardDeck_Item_RandomEffect, OnAnimationProcess)
    CUES("default: 1 2")

private:
    void uncover();

    Ref<UICardDeck_ItemBase> _deck_slot;  // while it is covered
    bool _casual_option = false;
};

// An icon that rushes to a place and changes its size on the way. Like the next two it goes back to its pool by itself.
class UIAddCardEffect : public Component {
public:
    Ref<Image> icon;
    float start_size = 40, end_size = 60;

    // Between two points of the world.
    static Ref<UIAddCardEffect> Spawn(Ref<UIAddCardEffect> source, Shared<Sprite> sprite, Float3 start, Float3 end);
    void Setup(Shared<Sprite> sprite, Float3 start, Float3 end);
    void onFrame() override;

    FIELDS(UIAddCardEffect, icon, start_size, end_size)

private:
    Float3 cur_pos, target_pos;
    float total_distance = 0;
};

class UICardFlashEffect : public Component {
public:
    Ref<Image> icon;

    void Setup(const Image& source);

    FIELDS(UICardFlashEffect, icon)
};

// A flight in a wide bow.
class UICardDeck_HammerEffect : public Component {
public:
    void Setup(Float3 start, Float3 end, float duration);
    void onFrame() override;

private:
    Float3 _start, _start_tangent, _end, _end_tangent;
    float _progress = 0, _duration = 0;
};

}  // namespace tarnhold
