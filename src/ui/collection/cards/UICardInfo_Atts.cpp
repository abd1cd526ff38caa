/*
 * Fills the lower half of the card window from one card and switches it between a stats page and a
 * story page. Setup resets the rune toggle, lays the pages out, writes the texts and opens the
 * stats tab, which does the first stat build. Later changes go through a dirty flag: a rebuild
 * happens at once while the stats page is active, otherwise when its tab is next opened. The level
 * previews draw over the built stats and are taken back by rebuilding them.
 */
#include "ui/collection/cards/UICardInfo_Atts.h"

#include "refdata/battle/RuneState.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UICardStat.h"
#include "userdata/growth/HeroRuneSystem.h"

namespace tarnhold {

using namespace collection;

void UICardInfo_Atts::Setup(const Shared<CardItem>& card, bool of_another) {
    current_card = card;
    selected_unit_type_index = card->is_hero() ? UICardInfo::ui_index_hero : UICardInfo::ui_index_unit;
    apply_rune_stat = false;
    // The flag is cleared by hand above because the toggle is set silently; the rebuild is left to
    // OnTabStat below.
    tgl_apply_equip->setSilently(false);
    showAll(stat_page_binded_roots[UICardInfo::ui_index_hero]->children(), !of_another);  // the runes are their own
    // So another's hero has neither buttons above these pages nor anything below them.
    const bool takes_all = of_another && card->is_hero();
    node()->setAnchoredPosition({0, takes_all ? -160.0f : -168.0f});
    node()->setHeight(takes_all ? 520 : 420);
    showSkill();
    txt_desc->text = StringManager::GetActorDesc(card->ref_id);
    txt_story->text = StringManager::GetDesc(card->ref_id);
    scroll_story->setVerticalPosition(1);
    // A locked card offers no next-level preview, yet it keeps the one for the maximum until it is
    // at max level.
    setShown(btn_next_lv_preview, card->card_state != CardState::locked && !card->is_max_level());
    setShown(btn_max_lv_preview, !card->is_max_level());
    need_stat_update = true;
    OnTabStat();
    page_stat->get<ScrollView>()->setVerticalPosition(1);
}

void UICardInfo_Atts::showSkill() {
    constexpr int shield_bearer = 314;
    const Row<RefActor> actor = current_card->ref_data();
    const bool hero = current_card->is_hero();
    setShown(root_skill_hero, hero);
    setShown(root_skill, !hero && !actor->skill_icon.empty());
    // A card other than a hero without a skill icon has both skill roots hidden by now, so there
    // is nothing to fill.
    if (!hero && actor->skill_icon.empty()) return;

    std::string description = StringManager::GetSkillDesc(actor->id);
    if (actor->id == shield_bearer) description = StringManager::format(description, {actor->range_attack_reduction});
    current_card->GetSkillIconSprite(into(hero ? icon_skill_hero : icon_skill));
    (hero ? txt_skill_name_hero : txt_skill_name)->text = StringManager::GetSkillName(actor->id);
    (hero ? txt_skill_desc_hero : txt_skill_desc)->text = description;
}

// Builds the stats at the card's own level, taking a level 0 card as level 1. The rune state found
// here is kept, so a later preview counts the same runes, or none for units and with the toggle
// off.
void UICardInfo_Atts::RefreshStatBuild() {
    const bool with_runes = selected_unit_type_index == UICardInfo::ui_index_hero && apply_rune_stat;
    rune_state = with_runes ? HeroRuneSystem::FindRuneState(current_card->ref_id) : nullptr;
    ui_stat->Setup(current_card, std::max(1, current_card->level), rune_state);
    need_stat_update = false;
    // The stats show the real level again, so the next preview tap counts as a first one.
    _previewed_level = 0;
    engine::rebuild(node());
}

void UICardInfo_Atts::MarkupRebuildStat() {
    need_stat_update = true;
    if (page_stat->active()) RefreshStatBuild();
}

void UICardInfo_Atts::OnTabStat() {
    showOnly(tabs, 0);
    setShown(page_story, false);
    setShown(page_stat, true);
    showOnly(stat_page_binded_roots, selected_unit_type_index);
    if (need_stat_update) RefreshStatBuild();
}

void UICardInfo_Atts::OnTabStory() {
    showOnly(tabs, 1);
    setShown(page_story, true);
    setShown(page_stat, false);
    showAll(stat_page_binded_roots, false);
    engine::rebuild(node());
}

void UICardInfo_Atts::OnToggleApplyEquip(bool on) {
    apply_rune_stat = on;
    MarkupRebuildStat();
}

void UICardInfo_Atts::OnBtnNextLevelPreview() {
    preview(current_card->level + 1);
}

void UICardInfo_Atts::OnBtnMaxLevelPreview() {
    preview(current_card->max_logic_level() + 1);
}

void UICardInfo_Atts::preview(int level) {
    // At level 4 the first tap on the next level stores 5 and previews it. The second finds 5
    // already stored and rebuilds, which sets the field back to 0. Tapping the other button in
    // between switches straight to its level.
    if (std::exchange(_previewed_level, level) == level) return MarkupRebuildStat();
    ui_stat->SetupEmphasisLvChangable(current_card, level, rune_state);
}

}  // namespace tarnhold
