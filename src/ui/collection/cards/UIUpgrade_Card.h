/*
 * Declares the card page of the upgrade screen and the slots in which it counts stats up from the
 * old value to the new. The page is prepared with a card first, while that still has its old
 * level, and is then shown together with the castle's figures. A slot moves from Init through
 * Counting to End, and callers that wait for the animation can ask for this state. It holds two
 * numbers, so it can show a range as well as a single value.
 */
#pragma once

#include "engine/loop/Routine.h"
#include "ui/collection/cards/UpgradeInfo.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

class UIDeck_SlotRow_Item;
class UILegendObtainRate;
struct CardItem;
struct CardOwnValue;
struct RefActor;

// A value that counts up to what an upgrade has made of it.
class UIResultSlot : public Component {
public:
    enum class CountState : int { Init, Counting, End };
    enum class DisplayType : int { Normal, Percent, Second };

    struct UIStatValue {
        Ref<Text> txt_value, txt_add_value;

        std::string to_format_str;
        DisplayType dp_type = DisplayType::Normal;
        float value = 0, add_value = 0;

        void SetValue(float start, float gain, std::string_view format, DisplayType display);
        void StartCounting(std::function<void()> ended);
        void StopCounting();
        // Looks at txt_value alone; a true answer says nothing about txt_add_value.
        bool ui_valid() const { return txt_value != nullptr; }
        Ref<NumberCount> value_counter() const;
        // Around the number.
        std::string pattern() const;
        std::string textOf(float number) const;

        FIELDS(UIStatValue, txt_value, txt_add_value)
    };
    // The gains are differences, not new totals: for a stat that grows from 100 to 110, value is
    // 100 and add is 10. The second pair does the same for the upper end of a range, for which
    // UpgradeInfo gives 0 when a card always strikes alike.
    struct Growth {
        float value = 0, add = 0;
        float max = 0, add_max = 0;
    };

    Ref<Text> txt_name;
    Ref<Image> img_icon;
    UIStatValue value_01, value_02;  // the second is the upper end of a range
    Ref<Node> eff_upgrade, eff_upgrade2;

    // With a start time it shows itself, and counts after so many seconds.
    void Setup(const std::string& name, Growth growth, float start_time, std::string_view format = "N0",
               DisplayType display = DisplayType::Normal);
    void StartAddAnimation();
    void StopAddAnimation();
    // Sets the state and nothing more; it neither stops a running count nor touches the texts.
    void ForceInitState() { _state = CountState::Init; }
    void enable_counter(bool enabled);
    CountState state() const { return _state; }
    bool is_end() const { return _state == CountState::End; }

    FIELDS(UIResultSlot, txt_name, img_icon, value_01, value_02, eff_upgrade, eff_upgrade2)

private:
    Routine countAfter(float seconds);

    // Starts at End rather than Init, so a slot that was never set up already answers true to
    // is_end().
    CountState _state = CountState::End;
    bool _stop_animation = false;
};

// The page of the upgrade screen that shows a card.
class UIUpgrade_Card : public Component {
public:
    Ref<Text> _txt_level;
    Ref<Node> root_infos, _root_card_base, _root_hero_base, _hero_puppet_pivot, _root_speech;
    Ref<UILegendObtainRate> legned_ratio_view;
    Ref<UIDeck_SlotRow_Item> _unit_card_item;
    Ref<Image> _unit_portrait;
    std::array<Ref<UIResultSlot>, 5> _stat_slots;
    std::array<Ref<Node>, 3> _stat_positioned_roots;  // of the first slot, of the next two, and of the last two
    std::vector<Ref<UIResultSlot>> _addictive_slots;

    Shared<CardItem> card_item;

    void InitUI();
    // Before the answer is merged.
    void PrepareCardUpgrade(const Shared<CardItem>& card);
    void ShowUp(const UpgradCastleInfo& castle_info, float legend_ratio = 0);
    bool is_counting() const;
    void ForceComplete();
    bool can_upgradable() const;

    FIELDS(UIUpgrade_Card, _txt_level, root_infos, _root_card_base, _root_hero_base, _hero_puppet_pivot, _root_speech,
           legned_ratio_view, _unit_card_item, _unit_portrait, _stat_slots, _stat_positioned_roots, _addictive_slots)

private:
    // The first five are places in _stat_slots and must stay below its size of 5. The last one
    // belongs to _addictive_slots, a separate list that starts again from 0.
    static constexpr int stat_slot_index_hp_or_duration = 0, stat_slot_index_damage = 1,
                         stat_slot_index_damage_min_max = 2, stat_slot_index_unknown_single = 3,
                         stat_slot_index_unknown_min_max = 4, addictive_slot_index_castle_exp = 0;

    void showArt(const RefActor& actor);
    void showStats(const RefActor& actor);
    void showStat(int slot, std::string_view name_key, int stat_type, UIResultSlot::Growth growth, float delay = 0.9f);
    void showOwnValue(int slot, const CardOwnValue& own, UIResultSlot::Growth growth);
    std::vector<Ref<UIResultSlot>> allSlots() const;

    // A copy of plain numbers, so the values from before the upgrade stay as they were after the
    // card itself has changed.
    UpgradeInfo _card_upgrade_info;
    ModelSlot _current_hero;
};

}  // namespace tarnhold
