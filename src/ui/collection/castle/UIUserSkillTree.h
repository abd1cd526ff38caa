/*
 * Declares the research screen and the rows of its list. The screen owns the rows in a pool and
 * hands each a research through Setup; a row draws its own state and sends clicks back to the
 * screen. The selected row is the link between list and details, as the detail panel reads its
 * research from there. The screen also remembers which researches were locked, so that rows can
 * mark a fresh unlock once.
 */
#pragma once

#include <set>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class SkillData;

// One research in the list. Setup has to come before the other calls, since they read skill_data
// without asking whether it is there.
class UIUserSkillTree_Item : public Component {
public:
    // Positions in arr_tr_noti. The nodes assigned there have to keep this order.
    static constexpr int research_noti_index_lock = 0, research_noti_index_new = 1, research_noti_index_down = 2,
                         research_noti_index_up = 3, research_noti_index_ex = 4;
    // Positions in both tr_effect_select and tr_up_effect, chosen by whether the research is at
    // its top level.
    static constexpr int effect_basic = 0, effect_master = 1;

    Ref<Node> tr_icon_parent, tr_effect_master;
    std::array<Ref<Node>, 5> arr_tr_noti;
    std::array<Ref<Node>, 2> tr_effect_select, tr_up_effect;
    Ref<Image> img_ribbon;
    Ref<Text> txt_skill_level;
    Ref<Animator> ani_product;

    Shared<SkillData> skill_data;

    void Setup(const Shared<SkillData>& skill);
    // Redraws from skill_data and may use up the unlock news, so a second call can show another
    // marker than the first.
    void RefreshState();
    void OnSelect(bool select);
    void OnUpgradeProduct();
    void OnBtnSelect();

    FIELDS(UIUserSkillTree_Item, tr_icon_parent, tr_effect_master, arr_tr_noti, tr_effect_select, tr_up_effect,
           img_ribbon, txt_skill_level, ani_product)
    BUTTONS(UIUserSkillTree_Item, OnBtnSelect)

private:
    int effectIndex() const;
    void showNews(bool just_unlocked);

    // Taken for the current research and handed back to SceneObjectCache at the next Setup.
    std::vector<Ref<Image>> _list_icon_image;
};

// Research: bonuses for the whole account, bought with research points and kept by league points.
class UIUserSkillTree : public UIWindow<UIUserSkillTree> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> tr_content_root;
    Ref<UIUserSkillTree_Item> item_source;
    Ref<UIMultipleIconItem> item_multipleicon;
    Ref<Text> txt_skill_point, txt_reset_payment_amount;
    Ref<Button> btn_reset;
    Ref<Image> icon_reset_payment;

    Ref<Node> tr_info_root, tr_lock_loot, tr_btn_detail, tr_effect_penalty, tr_effect_outline;
    Ref<Text> txt_lock_desc, txt_current_skill_title, txt_current_skill_desc, txt_current_skill_level;
    Ref<Text> txt_current_skill_value, txt_current_value_sub, txt_next_skill_value, txt_next_value_sub;
    Ref<Node> icon_arrow, tr_next_root;
    // Shown for research 2 only.
    std::vector<Ref<Node>> icon_value;
    // An index into the fonts of MainControl, used for the units and for initial values.
    int value_font_index = 0;

    Ref<Image> img_need_point_root, img_btn_upgrade;
    Ref<Text> txt_need_point_title, txt_need_point, txt_maintain_point, txt_btn_title_upgrade, txt_need_research_point;
    Ref<Node> tr_maintain_point_root, tr_btn_point, tr_effect_btn_outline;
    Ref<Button> btn_upgrade;
    Ref<Animator> ani_upgrade, ani_next_value, ani_need_point, ani_btn_upgrade;

    Ref<Node> tr_tooltip, tr_info_btn;
    Ref<Text> txt_tooltip;

    // Rows are reused from refresh to refresh, so a pointer to one outlasts the research it
    // showed.
    PooledRows<UIUserSkillTree_Item> _list_skill_item;

    void InitSingleton() override;
    // Notes the researches that are locked at this moment, which takeUnlockNews later draws on.
    void InitUserData() override;
    void Show() override;
    void onRefDataReloaded() override;  // with other prices
    void HideNLockAni() override;
    // True once for a research that was still locked at login.
    bool takeUnlockNews(int skill_id) { return _list_lock_skill.erase(skill_id) > 0; }

    void OnClickItem(Ref<UIUserSkillTree_Item> item);
    void OnBtnUpgrade();
    void OnBtnReset();
    void OnBtnDetail();
    void OnBtnClose();
    // Shakes what the player lacks.
    void OnBtnDownMiddleRoot();
    void OnBtnDownPointToolTip();
    void OnBtnDownPenaltyToolTip();
    void OnTouchEvent(int type);

    FIELDS(UIUserSkillTree, background, tr_content_root, item_source, item_multipleicon, txt_skill_point,
           txt_reset_payment_amount, btn_reset, icon_reset_payment, tr_info_root, tr_lock_loot, tr_btn_detail,
           tr_effect_penalty, tr_effect_outline, txt_lock_desc, txt_current_skill_title, txt_current_skill_desc,
           txt_current_skill_level, txt_current_skill_value, txt_current_value_sub, txt_next_skill_value,
           txt_next_value_sub, icon_arrow, tr_next_root, icon_value, value_font_index, img_need_point_root,
           img_btn_upgrade, txt_need_point_title, txt_need_point, txt_maintain_point, txt_btn_title_upgrade,
           txt_need_research_point, tr_maintain_point_root, tr_btn_point, tr_effect_btn_outline, btn_upgrade,
           ani_upgrade, ani_next_value, ani_need_point, ani_btn_upgrade, tr_tooltip, tr_info_btn, txt_tooltip)
    BUTTONS(UIUserSkillTree, OnBtnUpgrade, OnBtnReset, OnBtnDetail, OnBtnClose)
    CALLS(UIUserSkillTree, OnTouchEvent)

private:
    void refresh();
    void RefreshUIInfo();
    void RefreshSkillInfo();
    // Fills either the current or the next value. color_index picks from UIData::getResearchState.
    void showEffect(const SkillData& skill, bool next_level, int color_index);
    void showCondition(const SkillData& skill);
    void showUpgradeButton(const SkillData& skill);
    void onUpgraded();
    Routine celebrate();
    void sendReset();
    void toggleTooltip(std::string_view key, Ref<Node> target, Float2 pivot);
    // What every way of closing must do before the window hides.
    void leave();

    // Null from Show until refresh finds at least one research, so button handlers check it first.
    Ref<UIUserSkillTree_Item> _current_skill_item;
    // Ids still waiting to be announced. Each leaves the set when its row is first drawn unlocked.
    std::set<int> _list_lock_skill;
    bool _pick_check = false;  // the next touch closes the tooltip
};

}  // namespace tarnhold
