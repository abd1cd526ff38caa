#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class RuneState;
class UIRuneItem;

// The four runes that a hero wears. Its template is "rune_preview".
class UIRunePreview : public Component {
public:
    std::array<Ref<UIRuneItem>, 4> rune_slots;  // by type - 1
    Ref<Node> effect_set_option;
    std::vector<Ref<Node>> effect_equiop_slots;

    void Setup(const Shared<RuneState>& state);
    void Clear();
    const Shared<RuneState>& battle_rune() const { return _battle_rune; }
    void OnBtnHelp();

    FIELDS(UIRunePreview, rune_slots, effect_set_option, effect_equiop_slots)
    BUTTONS(UIRunePreview, OnBtnHelp)

private:
    Shared<RuneState> _battle_rune;
};

// Tells of runes that the player hasn't seen yet.
class UIRuneNotice : public Component {
public:
    Ref<Node> rt_notice;
    Ref<Text> txt_count;
    int target_rune_type = 0;  // 0: all

    bool is_lock() const { return _is_lock; }
    void set_is_lock(bool locked);
    void RefreshCommon();
    void onEnabled() override;

    // A single one has no number.
    static void showCount(Ref<Node> mark, Ref<Text> number, int count);

    FIELDS(UIRuneNotice, rt_notice, txt_count, target_rune_type)

private:
    bool _is_lock = false;
};

}  // namespace tarnhold
