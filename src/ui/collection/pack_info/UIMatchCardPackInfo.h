/*
 * Holds the state of a window that lists research levels in a looping scroll, with the card packs
 * each level affects. A level row draws its packs from its own pool of pack items, and each pack
 * item carries the pack row and the level that belong to it. The window keeps the skill rows, the
 * pack rows and the current skill and level.
 */
#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class SkillData;
struct RefCardPack;
struct RefSkillLevel;

class UIMatchCardPackInfo_PackItem : public Component {
public:
    Ref<Image> icon_cardpack;
    Ref<Text> txt_total_count;

    Row<RefCardPack> ref_cardpack;
    int level = 0;

    void Setup(const Row<RefCardPack>& pack, int research_level);
    void OnPointerDown();

    FIELDS(UIMatchCardPackInfo_PackItem, icon_cardpack, txt_total_count)
    CALLS(UIMatchCardPackInfo_PackItem, OnPointerDown)
};

class UIMatchCardPackInfo_LevelItem : public Component {
public:
    Ref<Node> tr_content_root, tr_select_frame;
    Ref<Text> txt_level_info, txt_need_point;

    // The loop scroll reuses its cells and calls this with a new index, so whatever the row showed
    // before has to be set again.
    void ScrollCellIndex(int idx);

    FIELDS(UIMatchCardPackInfo_LevelItem, tr_content_root, tr_select_frame, txt_level_info, txt_need_point)
    CALLS(UIMatchCardPackInfo_LevelItem, ScrollCellIndex)

private:
    PooledRows<UIMatchCardPackInfo_PackItem> _list_cardpack_item;
};

// The levels of the research for packs, and what each makes of the packs that grow with it.
class UIMatchCardPackInfo : public UIWindow<UIMatchCardPackInfo> {
public:
    Ref<UIBlurredBackground> background;
    Ref<LoopScrollRect> lvsr_root;
    Ref<UIMatchCardPackInfo_PackItem> item_source;

    Rows<RefSkillLevel> list_card_pack_skill;  // the highest first
    Rows<RefCardPack> list_card_pack;
    Shared<SkillData> current_skill;
    int current_level = 0;

    void InitUserData() override;
    void Show() override;
    // Drops only the skill; current_level and both lists keep their values.
    void ResetSkillData() { current_skill = nullptr; }
    void RefreshScroll(int level);

    void OnPointDownCardPack(Ref<UIMatchCardPackInfo_PackItem> item);
    void OnBtnClose();

    FIELDS(UIMatchCardPackInfo, background, lvsr_root, item_source)
    BUTTONS(UIMatchCardPackInfo, OnBtnClose)

private:
    static constexpr int research_id = 1;

    Ref<UIMatchCardPackInfo_PackItem> _current_item;  // whose tooltip is open
};

}  // namespace tarnhold
