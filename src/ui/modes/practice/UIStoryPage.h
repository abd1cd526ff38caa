#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefHonorStoryMission;

// A page to read, whose frame unrolls: the rules of a mode, or a piece of the story.
class UIStoryPage : public UIWindow<UIStoryPage> {
public:
    enum class STORYTYPE : int { CHALLENGE, OPENING, HERO, MAP };

    Ref<UIBlurredBackground> background;
    Ref<Animator> animator;
    Ref<Button> btn_font_size;
    Ref<Node> font_button_root, title_root, portrait_root, img_base, img_world_base;
    Ref<HeroSkin_Pivot> hero_portrait;
    Ref<Text> txt_title, txt_contents, txt_sub_title;
    Ref<ScrollView> scroll;
    Ref<Node> rt_view_base, rt_mask_root, rt_ribbon, rt_info_root, tr_txt_root;
    std::vector<int> arr_desc_font_size, arr_story_opening_hero_order;
    float opening_sound_start_time = 0;
    float base_init_size_y = 620, base_max_size_y = 780;
    STORYTYPE story_type = STORYTYPE::CHALLENGE;

    void InitSingleton() override;
    // Hero 1 stands for the opening, 500 and -1 for the challenge, any other for a map.
    void Setup_text(std::string title, std::string contents, int hero_ref_id);
    void Setup_text(const RefHonorStoryMission& mission);
    void Show() override;
    void HideNLockAni() override;
    void OnAnimationProcess(int index);
    void OnBtnFontSize();
    void OnBtnClose();

    FIELDS(UIStoryPage, background, animator, btn_font_size, font_button_root, title_root, portrait_root, img_base,
           img_world_base, hero_portrait, txt_title, txt_contents, txt_sub_title, scroll, rt_view_base, rt_mask_root,
           rt_ribbon, rt_info_root, tr_txt_root, arr_desc_font_size, arr_story_opening_hero_order,
           opening_sound_start_time, base_init_size_y, base_max_size_y)
    BUTTONS(UIStoryPage, OnBtnFontSize, OnBtnClose)
    CALLS(UIStoryPage, OnAnimationProcess)

private:
    std::array<Ref<Node>, 4> liftedParts() const { return {rt_view_base, rt_mask_root, rt_ribbon, tr_txt_root}; }
    void SetupSizeY();
    void showPortrait(int hero_id);
    void endStory();

    int _current_opening_order_index = -1;
    int _font_size_index = 0;
    float _base_product_size = 0, _info_root_product_size = 0;  // the heights to which they unroll
    bool _dynamic_size = false;                                 // on a tall screen the frame follows its text
    std::array<float, 4> _initial_heights{};                    // of the lifted parts
};

}  // namespace tarnhold
