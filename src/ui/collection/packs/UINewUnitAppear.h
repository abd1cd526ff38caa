/*
 * Declares the window that presents an unlocked unit, with its placement for each unit and its
 * sounds held as data.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Presents a unit or hero that the tutorial has unlocked, and lets the tutorial go on afterwards.
class UINewUnitAppear : public UIWindow<UINewUnitAppear> {
public:
    struct UnitPivot {
        std::string ref_name;
        int ref_id = 0;
        // The scale starts at 1, so an entry that leaves it out keeps the target at full size
        // instead of shrinking it to nothing.
        Float3 position, scale{1, 1, 1}, ribon_pos;
        FIELDS(UnitPivot, ref_name, ref_id, position, scale, ribon_pos)
    };

    std::vector<UnitPivot> array_unit_pivot;
    Ref<Node> tr_hero_parent, tr_ribon;
    Ref<Animator> aniamtor;
    Ref<Text> txt_name;
    Ref<Image> img_unit;
    Ref<HeroSkin_Pivot> hero_skin_pivot;
    // In the order of the ids in OnAnimationPlaySound; the two must change together.
    std::array<Shared<AudioClip>, 5> sounds;

    void SetupActorData(int ref_id);
    void OnAnimationPlaySound();
    void OnAnimationProcess(int index);

    FIELDS(UINewUnitAppear, array_unit_pivot, tr_hero_parent, tr_ribon, aniamtor, txt_name, img_unit, hero_skin_pivot,
           sounds)
    CALLS(UINewUnitAppear, OnAnimationPlaySound, OnAnimationProcess)
    CUES("NewUnitAppear: OnAnimationPlaySound -1")

private:
    void SetPivot(int ref_id, Ref<Node> target);

    // Set by SetupActorData before the animation starts, as the sound call brings no id.
    int _cur_ref_id = 0;
};

}  // namespace tarnhold
