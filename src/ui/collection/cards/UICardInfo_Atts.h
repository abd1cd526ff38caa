#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class RuneState;
class UICardStat;
struct CardItem;

// The lower half of a card's information: what it does, its stats and skill, or its story.
class UICardInfo_Atts : public Component {
public:
    std::array<Ref<Node>, 2> tabs;  // the marks of the chosen one
    Ref<Node> page_stat, page_story, root_skill, root_skill_hero;
    std::array<Ref<Node>, 2> stat_page_binded_roots;  // for cards, and for heroes
    Ref<UICardStat> ui_stat;
    Ref<Button> btn_next_lv_preview, btn_max_lv_preview;
    Ref<Toggle> tgl_apply_equip;
    Ref<Image> icon_skill, icon_skill_hero;
    Ref<Text> txt_skill_name, txt_skill_desc, txt_skill_name_hero, txt_skill_desc_hero, txt_desc, txt_story;
    Ref<ScrollView> scroll_story;

    void Setup(const Shared<CardItem>& card, bool of_another = false);
    // At once where the stats are in view, else when they next are.
    void MarkupRebuildStat();

    void OnTabStat();
    void OnTabStory();
    void OnToggleApplyEquip(bool on);
    // A second tap takes a preview back.
    void OnBtnNextLevelPreview();
    void OnBtnMaxLevelPreview();

    FIELDS(UICardInfo_Atts, tabs, page_stat, page_story, root_skill, root_skill_hero, stat_page_binded_roots, ui_stat,
           btn_next_lv_preview, btn_max_lv_preview, tgl_apply_equip, icon_skill, icon_skill_hero, txt_skill_name,
           txt_skill_desc, txt_skill_name_hero, txt_skill_desc_hero, txt_desc, txt_story, scroll_story)
    BUTTONS(UICardInfo_Atts, OnTabStat, OnTabStory, OnToggleApplyEquip, OnBtnNextLevelPreview, OnBtnMaxLevelPreview)

private:
    void showSkill();
    void RefreshStatBuild();
    void preview(int level);

    Shared<CardItem> current_card;
    int selected_unit_type_index = 0;
    bool apply_rune_stat = false;
    bool need_stat_update = false;
    int _previewed_level = 0;
    Shared<RuneState> rune_state;
};

}  // namespace tarnhold
