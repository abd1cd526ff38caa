#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class RuneState;
class UIRuneItem;

// The runes of a hero and all that they do. Its template is "rune_equips".
class UIHeroRuneEquips : public Component {
public:
    struct RuneEquipEff {
        Ref<Node> tr_equiped, tr_unequiped;

        bool is_equip() const { return tr_equiped->active(); }
        void set_is_equip(bool equipped);

        FIELDS(RuneEquipEff, tr_equiped, tr_unequiped)
    };

    Ref<Animator> rune_eff_anim;
    Ref<Node> eff_set_option, no_equip_option, no_set_option;
    Ref<ScrollView> equip_option_scroll, active_set_option_scroll;
    Ref<Text> equip_option_source, equip_set_option_source;
    std::array<Color, 2> option_colors;          // of main options, and of the others
    std::array<Ref<UIRuneItem>, 4> equip_slots;  // by type - 1
    std::array<RuneEquipEff, 4> equiop_slot_eff;

    void InitUI();
    // None is passed for a hero without runes.
    void Setup(const Shared<RuneState>& state);
    bool is_active_setoption() const;

    static std::vector<std::string> mainOptionLines(RuneState& state);
    // Those of one kind are summed up.
    static std::vector<std::string> subOptionLines(RuneState& state);

    FIELDS(UIHeroRuneEquips, rune_eff_anim, eff_set_option, no_equip_option, no_set_option, equip_option_scroll,
           active_set_option_scroll, equip_option_source, equip_set_option_source, option_colors, equip_slots,
           equiop_slot_eff)

private:
    static constexpr int option_color_index_main_option = 0, option_color_index_sub_option = 1;

    void showSets(RuneState& state);
    void showRunes(RuneState& state);
    void addOptions(const std::vector<std::string>& lines, int color_index);

    Shared<RuneState> hero_rune_state;
    PooledRows<Text> _lines;
};

}  // namespace tarnhold
