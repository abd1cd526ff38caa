/*
 * Lists the figures of the castle, its outbuildings and the heroes for each castle level, and
 * frames one of them. InitUserData() makes the rows; ShowCastleStatPopup() fills them again, moves
 * the frame to the level asked for and scrolls to it.
 */
#include "ui/collection/castle/UICastleStatPopup.h"

#include "refdata/battle/RefMatchConfig.h"
#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

void UICastleStatPopup_Item::Setup(int level) {
    castleLevel = level;
    // Frames the player's own level at first; ShowCastleStatPopup() sets the frame again for the
    // level it views.
    setShown(tr_active_frame, level == userData().castle_level());
    uiCastleLevel->text = numberText(level);
    const auto [attack, hp] = RefActorBasePower::GetActorLeveledPowerHp(castle_id, level);
    uiCastleHPText->text = grouped(hp);
    uiCastleAttackPowerText->text = grouped(attack);
    uiCampHPText->text = grouped(RefActorBasePower::GetActorLeveledPowerHp(camp_id, level).second);
    uiMineHPText->text = grouped(RefActorBasePower::GetActorLeveledPowerHp(mine_id, level).second);
    uiHeroHPRatioText->text = uiHerpAttackRatioText->text =
        numberText(RefActorBasePower::GetHeroHpRatioByLevel(level, 1), "#%");
}

void UICastleStatPopup::InitUserData() {
    builds.clear();
    const auto& levels = RefCastleLevel::level_list;
    for (auto row = levels.rbegin(); row != levels.rend(); ++row)
        builds.add(item_source, uiSccrollRect->content)->Setup((*row)->level);
}

void UICastleStatPopup::Show() {
    ShowCastleStatPopup(userData().castle_level());
}

void UICastleStatPopup::ShowCastleStatPopup(int viewLevel) {
    UIWindow::Show();
    // The layout must be settled first, as scrollTo() reads sizes and positions from it.
    engine::rebuild(uiSccrollRect->node());
    for (const auto& row : builds) {
        row->Setup(row->castleLevel);  // its numbers have the signs of the language
        setShown(row->tr_active_frame, row->castleLevel == viewLevel);
        if (row->castleLevel == viewLevel) scrollTo(row->node());
    }
}

// Into the middle, as far as the ends allow.
void UICastleStatPopup::scrollTo(Ref<Node> row) {
    const Ref<Node> content = uiSccrollRect->content;
    const float view = uiSccrollRect->viewport->size().y, depth = content->rect().high.y - row->position().y;
    // With a view of 400 and a content of 1000, a row at depth 500 scrolls to 300, one at 100
    // stays at 0 and one at 950 stops at 600. The inner maximum keeps the upper bound from falling
    // below 0 when the content is shorter than the view.
    content->setAnchoredPosition(
        {content->anchoredPosition().x, std::clamp(depth - view / 2, 0.0f, std::max(0.0f, content->size().y - view))});
}

}  // namespace tarnhold
