#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct CardItem;
struct RefActor;
struct RefHeroSkill;

// One of the castle's two orders in battle.
class UISkillStatSlot : public Component {
public:
    Ref<Image> icon_skill;
    Ref<Text> txt_skill_name, txt_skill_desc, txt_lock_league;
    Ref<Node> tr_lock_league_root, tr_noti, tr_btn;

    void Setup(const Row<RefActor>& actor);
    void Setup(const Row<RefHeroSkill>& hero_skill);
    // The training leagues may do without it.
    void RefreshLeague();
    void OnBtnSkillDetail();
    void onDisabled() override;

    FIELDS(UISkillStatSlot, icon_skill, txt_skill_name, txt_skill_desc, txt_lock_league, tr_lock_league_root, tr_noti,
           tr_btn)
    BUTTONS(UISkillStatSlot, OnBtnSkillDetail)

private:
    Row<RefActor> _ref_actor;  // one of the two
    Row<RefHeroSkill> _ref_hero_skill;
};

class UICastleInfo_Item : public Component {
public:
    Ref<Image> icon_building;
    Ref<Text> txt_name, txt_level, txt_desc;
    Ref<Node> tr_skill_root;

    void Setup(const Shared<CardItem>& card);
    void RefreshSkillItem();

    FIELDS(UICastleInfo_Item, icon_building, txt_name, txt_level, txt_desc, tr_skill_root)

private:
    PooledRows<UISkillStatSlot> _list_skill_slot;
};

// The castle and its outbuildings at one level.
class UICastleInfo : public UIWindow<UICastleInfo> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> content_root;
    Ref<UICastleInfo_Item> item_source;
    Ref<UISkillStatSlot> item_skill_source;
    Ref<Image> item_dotline_source;
    std::vector<int> list_id;  // the buildings after the castle

    int regular_league_begin_id = 0;
    bool active_skill_new_noti = false;

    void InitUserData() override;
    using UIWindow::Show;
    void Show(int castle_level);
    // The castle's orders are news in the first regular league, until the player has looked.
    bool CheckSkillNewNoti();
    void RefreshNotiValue() { active_skill_new_noti = CheckSkillNewNoti(); }
    void OnClose();

    FIELDS(UICastleInfo, background, content_root, item_source, item_skill_source, item_dotline_source, list_id)
    BUTTONS(UICastleInfo, OnClose)

private:
    void build();

    PooledRows<UICastleInfo_Item> list_item;
    PooledRows<Image> _separators;
    int _castle_level = -1, _cur_langue_type = 13, _prev_league_group = 1;  // for which the list is built
};

}  // namespace tarnhold
