/*
 * Draws one rune, either a real one or just a kind, or an empty place. Both Setup methods begin
 * with MakeEmpty and then turn on what applies, so nothing is left over when a cell is used again.
 * The state of being new belongs to the player's own record, not to the cell, and ownedRune finds
 * that record for the methods that read or change it.
 */
#include "ui/collection/runes/UIRuneItem.h"

#include "refdata/battle/IRune.h"
#include "refdata/battle/RefRune.h"
#include "refdata/battle/RuneState.h"
#include "ui/collection/CollectionKit.h"
#include "userdata/growth/RuneManager.h"

namespace tarnhold {

using namespace collection;

void UIRuneItem::Setup(const Shared<const IRune>& rune, bool selected) {
    MakeEmpty();
    if (!rune) return;
    // Stored before the calls below, because set_is_selected and isNew both read it.
    _rune = rune;
    showRow(RefDataManager::GetRefData<RefRune>(rune->RuneId()), rune->SetOptId());
    if (rune->EquipActor() != 0)
        IconData::GetSprite(RefActor::GetActor(rune->EquipActor())->icon, shownIfFound(icon_dependence_actor));
    set_is_selected(selected);
    setShown(new_arival, isNew());
}

// No rune is stored here, so isEmpty stays true, there is no new mark and sub_option_ids gives
// nothing.
void UIRuneItem::Setup(const Row<RefRune>& row, int set_option_id, bool selected) {
    MakeEmpty();
    showRow(row, set_option_id);
    set_is_selected(selected);
}

// Shared by both kinds of Setup. The row must exist, as its icon is read at once.
void UIRuneItem::showRow(const Row<RefRune>& row, int set_option_id) {
    _row = row;
    Icons::GetRuneBoard(rune_board_index_common, into(rune_board));
    IconData::GetSprite(row->rune_icon, shownIfFound(rune_icon));
    showRuneSet(rune_simbol, set_option_id);
    setShown(rt_name_base, true);
    setText(txt_rune_name, RefRune::GetName(set_option_id, row));
}

void UIRuneItem::MakeEmpty() {
    _rune = nullptr;
    _row = nullptr;
    _is_selected = false;
    Icons::GetRuneBoard(rune_board_index_empty, into(rune_board));
    setText(txt_rune_name, "");
    showAll(std::array{rune_icon, rune_simbol, icon_dependence_actor}, false);
    showAll(std::array{rt_not_wearable, rt_name_base, new_arival, rt_selected}, false);
    showAll(rerity_legend_effs, false);
}

void UIRuneItem::set_is_selected(bool selected) {
    _is_selected = selected;
    setShown(rt_selected, selected);
    // A picked rune is greyed as well as marked, and its rarity effect is turned off.
    setGrayEach({rune_icon, rune_simbol, icon_dependence_actor}, selected);
    showOnly(rerity_legend_effs,
             _rune && !selected ? _row->rarity + 1 - static_cast<int>(rerity_legend_effs.size()) : -1);
}

// Needs a cell set up with a real rune, since both the rune and its row are dereferenced. A rune
// that is worn, or that has target 0, gets no mark.
void UIRuneItem::SetConditionTargetActor(int hero_id) {
    setShown(rt_not_wearable, _rune->EquipActor() == 0 && _row->target_actor != 0 && _row->target_actor != hero_id);
}

Shared<UserRuneInventory> UIRuneItem::ownedRune() const {
    const auto owned = _rune ? userData().rune_manager()->FindRune(_rune->SlotId()) : nullptr;
    // The record must be the very object that this cell shows. A rune that merely has the same
    // slot id, such as a copy, gives null, and so does an empty cell.
    return owned.get() == _rune.get() ? owned : nullptr;
}

bool UIRuneItem::isNew() const {
    const auto owned = ownedRune();
    // A runtime of 0 stands for a rune not yet seen; RemoveNewState sets it to 1.
    return owned && owned->runtime == 0;
}

bool UIRuneItem::ClearNew() {
    if (!isNew()) return false;
    RemoveNewState();
    // Reached only when something changed, so opening a rune already seen leaves the revision
    // alone.
    userData().rune_manager()->UpdateRevision();
    return true;
}

// Doesn't touch the revision, unlike ClearNew. For a rune without a record of the player it only
// hides the mark.
void UIRuneItem::RemoveNewState() {
    setShown(new_arival, false);
    if (const auto owned = ownedRune()) owned->runtime = 1;
}

std::vector<int> UIRuneItem::sub_option_ids() const {
    std::vector<int> ids;
    if (_rune) SubOptionIds(_rune->AddictiveOptId(), ids);
    return ids;
}

}  // namespace tarnhold
