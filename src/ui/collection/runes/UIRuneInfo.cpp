/*
 * Fills a window with one rune, its options, its set bonuses and the hero it is made for, and
 * carries out the action offered with it. Show stores the cell, the hero and the callback, and the
 * button handlers later work on these. Equipping and unequipping send a request and go on in
 * onWearerChanged, while the other handlers act at once. Each handler that closes the window goes
 * through close, which runs the callback before hiding.
 */
#include "ui/collection/runes/UIRuneInfo.h"

#include "net/api/HttpClient.h"
#include "refdata/battle/IRune.h"
#include "refdata/battle/RefRune.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UIRuneSynthesis.h"
#include "ui/collection/runes/UISelectHeroRune.h"
#include "ui/shared/Answers.h"
#include "userdata/growth/HeroRuneSystem.h"

namespace tarnhold {

using namespace collection;

void UIRuneInfo::UIOptionBox::Clear() {
    // The list is emptied by the exchange before the lines are given back, so it never holds a
    // deleted line.
    for (const Ref<Node>& line : std::exchange(list_builded, {})) SceneObjectCache::Delete(line);
    CheckEmptyState();
}

// The new line is recorded by its node, whatever its type, so that Clear can remove texts and
// images alike.
template <class Line>
Ref<Line> UIRuneInfo::UIOptionBox::AddOption(Ref<Line> source) {
    const Ref<Line> line = SceneObjectCache::Make(source, root_lines);
    list_builded.push_back(line->node());
    CheckEmptyState();
    return line;
}

void UIRuneInfo::UIOptionBox::CheckEmptyState() {
    setShown(root_sub_option_empty, list_builded.empty());
}

// The cell must hold a rune, since its data and its row are dereferenced without a check. The cell
// and the hero are stored before the parts are shown, because showOptions and showSet read them
// from the members.
void UIRuneInfo::Show(int hero_id, Ref<UIRuneItem> item, int extra_mode, std::function<void()> close_callback) {
    UIWindow::Show();
    background->SnapScreen();
    callback = std::move(close_callback);
    selected_item = item;
    selected_hero_ref_id = hero_id;
    const IRune& rune = *item->rune_data();
    const RefRune& row = *item->ref_rune();
    showRune(rune, row);
    showOptions(rune);
    showSet(rune.SetOptId());
    condition_option.Clear();
    if (row.target_actor != 0)
        setSprite(condition_option.AddOption(source_condition), RefActor::GetActor(row.target_actor)->icon);

    // A target of 0 means that the rune fits every hero. The answer is kept for OnBtnEquip.
    can_equip = row.target_actor == 0 || row.target_actor == hero_id;
    showOnly(btns, extra_mode);
    // The result of a synthesis keeps its new mark: the first test fails and ClearNew isn't called
    // at all. Otherwise the revision is updated only when the rune was in fact new.
    if (extra_mode != extra_synthesys_result && item->ClearNew()) HeroRuneSystem::RevisionUpdate();
}

// Overrides the plain Show because the window can't be filled without a rune and a hero.
void UIRuneInfo::Show() {
    throw Error("Show Another method : Show(int selected_hero_ref_id, UIRuneItem item)");
}

// The wearer shown here is the hero who has the rune on, who may be another than the one the
// window was opened for.
void UIRuneInfo::showRune(const IRune& rune, const RefRune& row) {
    const int wearer = rune.EquipActor();
    setShown(root_selected_hero_info, wearer != 0);
    if (wearer != 0) {
        setSprite(selected_hero_icon, RefActor::GetActor(wearer)->icon);
        selected_hero_name->text = StringManager::GetName(wearer);
    }
    txt_rune_name->text = RefRune::GetName(rune.SetOptId(), row.rune_id);
    txt_rarity->text = RarityNameWithColor(row.rarity);
    txt_type->text = row.GetRuneTypeString();
    Icons::GetCardInfoNameBoard(row.rarity - 1, into(rune_name_base));
    Icons::GetRuneTypeIcon(row.type, into(img_rune_type));
    setSprite(img_rune, row.rune_icon);
    showRuneSet(img_rune_simbol, rune.SetOptId());
}

void UIRuneInfo::showOptions(const IRune& rune) {
    const auto describe = [](int option_id) {
        return RefRuneOptionExtention::GetParamDescription(*RefDataManager::GetRefData<RefRuneOption>(option_id), true);
    };
    main_option->text = describe(rune.MainOptId());
    sub_option.Clear();
    // The ids come from the cell, which unpacks them from the rune, so the stored cell has to be
    // the one that holds this rune.
    for (const int id : selected_item->sub_option_ids()) sub_option.AddOption(source_sub_option)->text = describe(id);
}

// A set id without data hides both set texts and leaves the box in its empty state.
void UIRuneInfo::showSet(int set_id) {
    set_option.Clear();
    const auto* set = RefRuneSetOption::FindSetGroupData(set_id);
    showAll(std::array{set_option_title, set_option_sub}, set != nullptr);
    if (!set) return;
    // Counts what the selected hero wears of this set, whether or not this rune is among it. No
    // entry counts as 0.
    const auto worn_set = HeroRuneSystem::FindSet(selected_hero_ref_id, set_id);
    const int worn = worn_set ? worn_set->equip_count : 0;
    // With 2 runes worn of a set whose highest condition is 4, the title ends in "(2/4)".
    set_option_title->text =
        formatText("{0} ({1}/{2})", RefRuneSetOption::GetSetName(set_id), worn, set->max_set_condition());
    // A set that starts at legend names just that rarity; any other names the span from its lowest
    // rarity up to legend.
    set_option_sub->text = set->min_rarity() == Rarity::legend
                               ? uiText("RUNE_SET_LEGENDARY_ONLY_DESC")
                               : uiText("RUNE_SET_RARITY_DESC", RarityNameWithColor(set->min_rarity()),
                                        RarityNameWithColor(Rarity::legend));

    Rows<RefRuneSetOption> bonuses;
    // Bonuses not yet reached are listed too. With 2 runes worn, one that needs 2 gets the active
    // line and one that needs 4 the inactive one.
    set->GetAllSet(bonuses);
    for (const auto& bonus : bonuses)
        set_option.AddOption(worn >= bonus->condition ? source_set_active_option : source_set_deactive_option)->text =
            RefRuneSetOptionExtention::GetSetOptionDescString(*bonus);
}

std::string UIRuneInfo::RarityNameWithColor(int rarity) {
    return RarityNameWithColor(rarity, UIData::getCardRarity(rarity));
}

std::string UIRuneInfo::RarityNameWithColor(int rarity, Color color) {
    // The colour is written into the text as markup, so the name keeps it inside a longer
    // sentence.
    return formatText("<color=#{0}>{1}</color>", hexText(color), StringManager::GetRarity(rarity));
}

std::string UIRuneInfo::RarityColorHexString(int rarity) {
    return hexText(UIData::getCardRarity(rarity));
}

void UIRuneInfo::OnBtnEquip() {
    // A rune made for another hero is refused here with a warning, before any request is sent.
    if (!can_equip) return warn("RUNE_HERO_EQUIP_ERROR_DESC");
    HttpClient::Equip_Rune(selected_item->rune_data()->SlotId(), selected_hero_ref_id,
                           underLock(this, {.then = [this] { onWearerChanged(); }}));
}

void UIRuneInfo::OnBtnUnequip() {
    HttpClient::Unequip_Rune(selected_item->rune_data()->SlotId(),
                             underLock(this, {.then = [this] { onWearerChanged(); }}));
}

// Shared end of equipping and unequipping. The hero's rune screen is refreshed only if it is open.
void UIRuneInfo::onWearerChanged() {
    if (UISelectHeroRune::isShown()) UISelectHeroRune::instance()->RefreshEquipState();
    close();
}

void UIRuneInfo::OnBtnUnregistMaterial() {
    if (!UIRuneSynthesis::isShown()) return;
    // Closing comes first and also runs the callback. The stored cell outlasts it, so it can still
    // be handed to the synthesis screen.
    OnBtnClose();
    UIRuneSynthesis::instance()->UnregistMaterial(selected_item);
}

// After closing, one screen at most is refreshed, and the hero's rune screen goes before synthesis
// when both are shown.
void UIRuneInfo::OnBtnClose() {
    close();
    if (UISelectHeroRune::isShown())
        UISelectHeroRune::instance()->RefreshInventory();
    else if (UIRuneSynthesis::isShown())
        UIRuneSynthesis::instance()->RefreshNewState();
}

void UIRuneInfo::close() {
    // The callback is taken out of the member before it is called, so a second close, even from
    // within the callback, doesn't run it again.
    if (const auto closed = std::exchange(callback, {})) closed();
    Hide();
}

}  // namespace tarnhold
