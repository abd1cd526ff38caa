/*
 * Declares a window for a single rune whose four buttons stand for four situations, of which the
 * caller picks one by its mode. The handlers depend on the members that the Show with arguments
 * stores, so it must come before any of them. Options, set bonuses and the hero condition each
 * live in a UIOptionBox, which makes its lines from source objects and shows a notice while it has
 * none.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIRuneItem;
struct IRune;
struct RefRune;

// All about one rune, with the one thing that can be done with it where it was opened.
class UIRuneInfo : public UIWindow<UIRuneInfo> {
public:
    // A mode is the index of its button.
    static constexpr int extra_non = -1, extra_equip = 0, extra_unequip = 1, extra_unregist_material = 2,
                         extra_synthesys_result = 3;

    // A list of built lines under one root. AddOption and Clear both bring the empty notice up to
    // date, so it agrees with the list after either.
    struct UIOptionBox {
        Ref<Node> root_lines, root_sub_option_empty;

        // Only the lines made by AddOption are kept here, so Clear leaves other children of the
        // root alone.
        std::vector<Ref<Node>> list_builded;

        void Clear();
        // The body stands in the .cpp, so this template can be used only from there.
        template <class Line>
        Ref<Line> AddOption(Ref<Line> source);
        void CheckEmptyState();
        int item_count() const { return static_cast<int>(list_builded.size()); }

        FIELDS(UIOptionBox, root_lines, root_sub_option_empty)
    };

    Ref<UIBlurredBackground> background;
    Ref<Node> root_selected_hero_info;
    Ref<Image> selected_hero_icon, rune_name_base, img_rune_type, img_rune, img_rune_simbol, source_condition;
    Ref<Text> selected_hero_name, txt_rune_name, txt_rarity, txt_type, main_option, set_option_title, set_option_sub;
    UIOptionBox sub_option, set_option, condition_option;
    // Patterns for the lines of the boxes; a set bonus uses one of the last two, depending on
    // whether it is reached.
    Ref<Text> source_sub_option, source_set_active_option, source_set_deactive_option;
    // The order must match the mode constants, since a mode is used directly as an index. The
    // value -1 matches no button.
    std::array<Ref<Button>, 4> btns;

    // For hero 0 it is shown by itself. The callback comes once, when it closes.
    void Show(int hero_id, Ref<UIRuneItem> item, int extra_mode, std::function<void()> close_callback = {});
    // Refused.
    void Show() override;

    static std::string RarityNameWithColor(int rarity);
    static std::string RarityNameWithColor(int rarity, Color color);
    static std::string RarityColorHexString(int rarity);

    void OnBtnEquip();
    void OnBtnUnequip();
    void OnBtnUnregistMaterial();
    void OnBtnClose();

    FIELDS(UIRuneInfo, background, root_selected_hero_info, selected_hero_icon, rune_name_base, img_rune_type, img_rune,
           img_rune_simbol, source_condition, selected_hero_name, txt_rune_name, txt_rarity, txt_type, main_option,
           set_option_title, set_option_sub, sub_option, set_option, condition_option, source_sub_option,
           source_set_active_option, source_set_deactive_option, btns)
    BUTTONS(UIRuneInfo, OnBtnEquip, OnBtnUnequip, OnBtnUnregistMaterial, OnBtnClose)

private:
    void showRune(const IRune& rune, const RefRune& row);
    void showOptions(const IRune& rune);
    void showSet(int set_id);
    void onWearerChanged();
    void close();

    Ref<UIRuneItem> selected_item;
    int selected_hero_ref_id = 0;
    // Worked out anew by each Show with arguments, and read when the equip button is pressed.
    bool can_equip = false;
    // Empty once it has been run, or when the opener passed none.
    std::function<void()> callback;
};

}  // namespace tarnhold
