/*
 * Lists the player's runes of one type as a grid of pooled cells, with tabs, marks for new runes
 * and a selection that outlives the cells. InitUI must come first, as it sets the tap handler and
 * the row width; InitConditionActor then names the hero, and InitRuneType builds the first list.
 * Every rebuild goes through RefreshRunes, which filters, sorts and pads the cells. Picked runes
 * are remembered by slot id, and each new cell asks for its state.
 */
#include "ui/collection/runes/UIRuneInventory.h"

#include "core/base/StableSort.h"
#include "refdata/battle/RefRune.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UIRunePreview.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/growth/RuneManager.h"

namespace tarnhold {

using namespace collection;

void UIRuneInventory::InitUI(std::function<void(Ref<UIRuneItem>)> on_select) {
    _on_select = std::move(on_select);
    setShown(rune_item_source, false);
    // The column count is used as a divisor in RefreshRunes, so it is kept at 1 or more.
    row_rune_count = std::max(1, rune_item_source->node()->parent()->get<GridGroup>()->columns);
    showAll(tab_exist_new_notice, false);
}

// Leaves the list empty until InitRuneType or a refresh builds it.
void UIRuneInventory::InitConditionActor(int hero_id) {
    condition_target_actor = hero_id;
    lst_builded_runes.clear();
}

void UIRuneInventory::ChangeConditionActor(int hero_id) {
    condition_target_actor = hero_id;
    // A list that was built holds at least its padding cells, so an empty one hasn't been built
    // since InitConditionActor and needs no refresh yet.
    if (!lst_builded_runes.empty()) RefreshRunes();
}

void UIRuneInventory::InitRuneType(int type) {
    selected_rune_type = type;
    showOnly(tab_rune_types, type - 1);
    RefreshInventory();
}

void UIRuneInventory::OnTabWithRuneType(int type) {
    if (type == selected_rune_type) return;
    // The count of new runes is cleared for the tab being left, so this must happen before
    // InitRuneType changes the type.
    if (!tab_exist_new_notice.empty()) ClearCurrentTypeNew();
    InitRuneType(type);
}

void UIRuneInventory::RefreshInventory() {
    RefreshNewState();
    RefreshRunes();
}

// Rebuilds all cells and fills the last row with empty ones. With 5 columns and a minimum of 3
// rows, 10 runes give 10 / 5 + 1 = 3 rows and 15 cells, while 17 runes give 4 rows and 20 cells.
void UIRuneInventory::RefreshRunes() {
    lst_builded_runes.clear();
    auto runes = HeroRuneSystem::PartRune(selected_rune_type);
    // Worn runes are dropped unless the screen asks for them.
    if (!show_with_equiped) std::erase_if(runes, [](const auto& rune) { return rune->EquipActor() != 0; });
    stableSort(runes, [this](const auto& x, const auto& y) { return comesBefore(*x, *y); });
    for (const auto& rune : runes) addCell(rune);

    // There is always a free place to be seen.
    const int rows = std::max(lst_builded_runes.size() / row_rune_count + 1, min_view_row_count);
    while (lst_builded_runes.size() < rows * row_rune_count) addCell(nullptr);
    // The content size compared below is only right after the rebuild; scrolling is then allowed
    // only if the content is taller than its viewport.
    engine::rebuild(scroll->node());
    scroll->setVerticalPosition(1);
    scroll->vertical = scroll->content->size().y > scroll->viewport->size().y;
}

// Worn runes come first, and among both kinds those of the hero who is shown.
bool UIRuneInventory::comesBefore(const UserRuneInventory& x, const UserRuneInventory& y) const {
    const auto wearing = [this](const UserRuneInventory& rune) {
        // In a tuple false sorts before true, so worn runes lead, then those of the shown hero,
        // and the rest are grouped by wearer.
        return std::tuple(rune.status == 0, rune.status != condition_target_actor, rune.status);
    };
    if (x.status != 0 || y.status != 0) return wearing(x) < wearing(y);
    const Row<RefRune> a = x.ref_data(), b = y.ref_data();
    if (a->target_actor != b->target_actor) return a->target_actor == condition_target_actor;
    // Rarity is compared with the sides swapped, which puts the higher one first: 5 comes before
    // 3. Equal rarities go by rising set id and then rising rune id.
    return std::tuple(b->rarity, x.set_option_id, x.rune_id) < std::tuple(a->rarity, y.set_option_id, y.rune_id);
}

// Passing null makes an empty cell whose button is disabled, so the tap handler gets only cells
// with a rune.
void UIRuneInventory::addCell(const Shared<UserRuneInventory>& rune) {
    const Ref<UIRuneItem> cell = lst_builded_runes.add(rune_item_source, rune_item_source->node()->parent());
    cell->Setup(rune, rune && IsSelected(rune->slot_id));
    // The mark for another hero's rune needs a rune in the cell, and is left out when no hero is
    // set.
    if (rune && condition_target_actor > 0) cell->SetConditionTargetActor(condition_target_actor);
    const Ref<Button> button = cell->node()->getOrAdd<Button>();
    button->setEnabled(rune != nullptr);
    button->sound.clear();
    setOnlyClick(button, [this, cell] { _on_select(cell); });
}

void UIRuneInventory::RefreshNewState() {
    for (int type = 1; type <= std::ssize(tab_exist_new_notice); ++type) refreshNewMark(type);
}

void UIRuneInventory::refreshNewMark(int type) {
    // A screen may have fewer marks than there are types, or none; a type beyond them is ignored.
    if (type > std::ssize(tab_exist_new_notice)) return;
    const Ref<Node> mark = tab_exist_new_notice[type - 1];
    // Inactive texts are counted too, since the number may be hidden at this moment. Without any
    // text, null is passed in its place.
    const auto numbers = mark->below<Text>(Inactive::count);
    UIRuneNotice::showCount(mark, numbers.empty() ? nullptr : numbers[0], HeroRuneSystem::NewAlivalCount(type));
}

void UIRuneInventory::ClearCurrentTypeNew() {
    HeroRuneSystem::ClearNewAlivalCounting(selected_rune_type);
}

void UIRuneInventory::CacheSelectedSlot(Ref<UIRuneItem> item) {
    // The slot id is kept and not the cell, because cells are thrown away on every change of tab.
    markup_selection_cashed_slot_ids.insert(item->rune_data()->SlotId());
    item->set_is_selected(true);
}

void UIRuneInventory::RemoveCachedSelectSlot(int slot_id) {
    markup_selection_cashed_slot_ids.erase(slot_id);
    refreshSelection();
}

void UIRuneInventory::ResetSelection() {
    markup_selection_cashed_slot_ids.clear();
    refreshSelection();
}

// Only takes marks away: cells that aren't selected are skipped. This also passes over empty
// cells, which are never selected and have no rune to ask for a slot.
void UIRuneInventory::refreshSelection() {
    for (const auto& cell : lst_builded_runes)
        if (cell->is_selected()) cell->set_is_selected(IsSelected(cell->rune_data()->SlotId()));
}

}  // namespace tarnhold
