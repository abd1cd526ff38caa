/*
 * Lists the research levels for packs, highest first, with the packs each level affects.
 * InitUserData prepares both lists, Show reads the player's level and fills the scroll, and the
 * scroll's cells read the lists back from the window by index. Pressing a pack opens the shared
 * pack tooltip for the level of that row.
 */
#include "ui/collection/pack_info/UIMatchCardPackInfo.h"

#include "refdata/battle/RefHero.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/pack_info/PackContents.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "userdata/growth/SkillManager.h"
#include "userdata/growth/SkillManager_Client.h"

namespace tarnhold {

using namespace collection;

void UIMatchCardPackInfo_PackItem::Setup(const Row<RefCardPack>& pack, int research_level) {
    ref_cardpack = pack;
    level = research_level;
    setSprite(icon_cardpack, pack->icon);
    // The total comes from the row for league 0, the same league the tooltip is opened with.
    if (const auto result = RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(pack->id, 0)))
        txt_total_count->text = times(ExtensionCardPackResult::getTotalFixedValue(*result, true, level));
    node()->setActive(true);
}

void UIMatchCardPackInfo_PackItem::OnPointerDown() {
    UIMatchCardPackInfo::instance()->OnPointDownCardPack(this);
}

void UIMatchCardPackInfo_LevelItem::ScrollCellIndex(int idx) {
    const auto screen = UIMatchCardPackInfo::instance();
    // The scroll may ask for an index outside the list; such a cell is hidden and left unfilled.
    const bool exists = idx >= 0 && idx < std::ssize(screen->list_card_pack_skill);
    node()->setActive(exists);
    if (!exists) return;
    const RefSkillLevel& row = *screen->list_card_pack_skill[idx];
    // Cells are filled again for other levels, so the old packs are hidden before the slots are
    // taken anew from 0.
    showAll(_list_cardpack_item, false);
    int place = 0;
    for (const auto& pack : screen->list_card_pack)
        _list_cardpack_item.take(place++, screen->item_source, tr_content_root)->Setup(pack, row.level);
    txt_level_info->text = numberText(row.level);
    txt_need_point->text = grouped(row.league_point);
    setShown(tr_select_frame, row.level == screen->current_level);
}

void UIMatchCardPackInfo::InitUserData() {
    ResetSkillData();
    current_level = 0;
    list_card_pack_skill = SkillExtensionClass::GetListSkillLevel(research_id);
    // One default row is added before sorting, so it is put in order along with the real levels.
    list_card_pack_skill.push_back(makeShared<RefSkillLevel>());
    std::ranges::sort(list_card_pack_skill, std::greater(), [](const auto& row) { return row->level; });

    list_card_pack = rowsWhere<RefCardPack>([](const auto& pack) { return pack.use_skill_reward(); });
    std::ranges::sort(list_card_pack, {}, [](const auto& pack) { return pack->id; });
}

void UIMatchCardPackInfo::Show() {
    background->SnapScreen();
    if (!current_skill) current_skill = userData().getUserSkillData(research_id);
    // Without skill data the window stays closed, and leaving here also avoids registering the
    // tooltip for touches.
    if (!current_skill) return;
    UITouchManager::AddObject(UITouchManager::down, UICardPackInfo::instance()->node());
    UIWindow::Show();
    // The level is set before the refill because the cells compare it with their own to show the
    // selection frame.
    current_level = userData().getUserSkillCurrentLevel(research_id);
    RefreshScroll(current_level);
}

void UIMatchCardPackInfo::RefreshScroll(int level) {
    lvsr_root->totalCount = static_cast<int>(list_card_pack_skill.size());
    // Rows run from high to low, so the offset from the end grows with the level. Near the top it
    // is cut by 2: with 11 rows, level 7 passes 7, level 9 passes 7 and level 10 passes 8.
    lvsr_root->RefillCellsFromEnd(lvsr_root->totalCount - 3 < level ? level - 2 : level);
}

void UIMatchCardPackInfo::OnPointDownCardPack(Ref<UIMatchCardPackInfo_PackItem> item) {
    // Pressing the same pack twice in a row clears the choice and hides the tooltip; another pack
    // replaces it.
    _current_item = item == _current_item ? nullptr : item;
    if (_current_item)
        UICardPackInfo::instance()->SetUp(item->ref_cardpack->id, 0, item->icon_cardpack->node(), false, item->level);
    else
        UICardPackInfo::instance()->Hide();
}

void UIMatchCardPackInfo::OnBtnClose() {
    // This undoes the registration made in Show, so the tooltip gets no more presses through it
    // once the window is closed.
    UITouchManager::RemoveObject(UITouchManager::down, UICardPackInfo::instance()->node());
    Hide();
}

}  // namespace tarnhold
