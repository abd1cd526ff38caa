#pragma once

#include "engine/widgets/Text.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/CardStatBuilder.h"

namespace tarnhold {

class RuneState;
struct CardItem;

// One thing that a card can do. Its template is "card_stat_slot".
class UICardStatSlot : public Component {
public:
    Ref<Text> stat_name, stat_value, stat_add_value;
    Ref<Image> value_mana_icon, img_icon;
    Ref<Node> tr_resource, tr_tier_upgrade, tr_relativeButton;
    Ref<Text> stat_mana, stat_time, stat_con, stat_tier_upgrade_unlock_count, stat_tier_upgrade_unlock_time;

    // The format is that of its name.
    void Setup(const CardStat& stat, const std::string& stat_format = "{0}");
    // What stands behind a '+' is shown in green.
    void SetValueText(const std::string& text);
    void OnBtnShowRelativePower();

    FIELDS(UICardStatSlot, stat_name, stat_value, stat_add_value, value_mana_icon, img_icon, tr_resource,
           tr_tier_upgrade, tr_relativeButton, stat_mana, stat_time, stat_con, stat_tier_upgrade_unlock_count,
           stat_tier_upgrade_unlock_time)
    BUTTONS(UICardStatSlot, OnBtnShowRelativePower)

private:
    void showValue(const std::string& value);
    void showCost(const std::string& mana, const std::string& seconds);

    CardStat _cardStat;
};

// All of them, at one level. Its template is "card_stats".
class UICardStat : public Component {
public:
    Ref<UICardStatSlot> stat_source;
    Color emphass_color;
    engine::FontStyle emphass_font_style = engine::FontStyle::bold;

    PooledRows<UICardStatSlot> stat_list;

    void Setup(const Shared<CardItem>& card, int view_level, const Shared<RuneState>& rune_state = {}) {
        build(*card, view_level, rune_state, false);
    }
    // What changes with the level stands out.
    void SetupEmphasisLvChangable(const Shared<CardItem>& card, int view_level,
                                  const Shared<RuneState>& rune_state = {}) {
        build(*card, view_level, rune_state, true);
    }
    void AddStat(const CardStat& stat, bool emphasis = false);
    void RemoveAll() { stat_list.clear(); }
    int StatCount() const { return stat_list.size(); }

    FIELDS(UICardStat, stat_source, emphass_color, emphass_font_style)

private:
    void build(const CardItem& card, int view_level, const Shared<RuneState>& rune_state, bool emphasize);
};

}  // namespace tarnhold
