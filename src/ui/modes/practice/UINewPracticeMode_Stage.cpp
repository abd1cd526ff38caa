/*
 * Fills one stage row with its number, first reward and two decks, and the tips panel with the
 * lines for a stage. A row takes its ids from the stage's reference row, so Setup must come before
 * any other call on it. The start button passes those ids to the practice screen, while the guide
 * button goes up to the chapter panel, which opens the tips.
 */
#include "ui/modes/practice/UINewPracticeMode_Stage.h"

#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/panels/UIUnitDescItem.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"
#include "userdata/cards/CardItem.h"
#include "userdata/modes/SingleModeDataManager_Client.h"

namespace tarnhold {

void UIPracticeModeStageDeckItem::Setup(const Shared<CardItem>& shown) {
    // Without a card the item is hidden and keeps its former card; hidden, it gets no touches.
    node()->setActive(shown != nullptr);
    if (!shown) return;
    card = shown;
    card->GetIconSprite(into(img_icon));
}

void UIPracticeModeStageDeckItem::OnPointerDown() {
    UIActorTooltip::instance()->Setup(card->ref_id, node(), false);
}

void UIPracticeModeStageDeckItem::OnPointerUp() {
    UIActorTooltip::instance()->OnClose();
}

// Appends to the list, so Clear has to run first. Both decks use the same configured level, and
// the items are made for display, not taken from the player's cards. The extra hero comes last,
// and only for an id of 1 or more.
void UINewPracticeMode_Stage::DeckView::BuildDeck(const Rows<RefSingleModeDeck>& rows, int addictive_hero_actor_id) {
    const int level = RefMatchConfig::GetValueInt(hash31("singlemode.card_level"));
    const auto add = [&](int card_id) {
        list_builded.add(source_item, item_root)->Setup(makeShared<CardItem>(card_id, level));
    };
    for (const auto& row : rows) add(row->card_id);
    if (addictive_hero_actor_id >= 1) add(addictive_hero_actor_id);
}

void UINewPracticeMode_Stage::DeckView::Clear() {
    setShown(source_item, false);
    list_builded.clear();
}

void UINewPracticeMode_Stage::Setup(const Row<RefSingleMode>& stage) {
    ref_single_stage = stage;
    // The number shown is the group id, which need not equal the stage_id used for lookups.
    txt_number->text = numberText(stage->stage_group_id);
    ClearCheckAndUpdate();
    // Only the first reward is shown, even if the stage lists more.
    if (const auto* rewards = RefSingleModeRewardStage::GetSingleStageRewards(chapter_id(), stage_id());
        rewards && !rewards->empty()) {
        Icons::GetPaymentIcon(rewards->front()->reward_type, rewards->front()->reward_ref_id, into(img_reward));
        txt_reward_amount->text = grouped(rewards->front()->reward_amount);
    }
    BuildDeck();
}

void UINewPracticeMode_Stage::BuildDeck() {
    // Both decks are emptied before the lookup can fail, so a reused row does not show the cards
    // of another stage.
    for (DeckView& deck : play_decks) deck.Clear();
    const Rows<RefSingleModeDeck>*own = nullptr, *computers = nullptr;
    if (!RefSingleModeDeck::GetSingleStageDeck(chapter_id(), stage_id(), own, computers)) return;
    // The 0 means no extra hero for the computer's side.
    play_decks[deck_ai_index].BuildDeck(*computers, 0);
    play_decks[deck_player_index].BuildDeck(*own, ref_single_stage->user_hero_ref_id);
}

void UINewPracticeMode_Stage::ClearCheckAndUpdate() {
    set_is_rewarded(SingleModeDataManager_Client::instance()->IsClear(stage_key()));
}

void UINewPracticeMode_Stage::OnBtnGuide() {
    // Does nothing when the row does not stand below a chapter panel.
    if (const auto chapter = node()->above<UINewPracticeMode_ChapterStages>()) chapter->OnBtnShowStageHelp(*this);
}

void UINewPracticeMode_Stage::OnBtnStartBattle() {
    UINewPracticeMode::instance()->StartBattle(chapter_id(), stage_id());
}

int UINewPracticeMode_Stage::chapter_id() const {
    return ref_single_stage->chapter_id;
}

int UINewPracticeMode_Stage::stage_id() const {
    return ref_single_stage->stage_id;
}

int UINewPracticeMode_Stage::stage_key() const {
    return ref_single_stage->GetKey();
}

// Mark and reward exclude each other: a cleared stage no longer shows what it gives.
void UINewPracticeMode_Stage::set_is_rewarded(bool rewarded) {
    setShown(cleared_mark, rewarded);
    setShown(reward_group, !rewarded);
}

// A tip with an actor_id of 1 or more becomes a unit row, any other a description row: 0 goes to
// root_desc, which is shown only once such a tip turns up. False comes back both for a missing
// list and for an empty one.
bool UINewPracticeMode_AIHelper::Setup(int chapter_id, int stage_id) {
    Clear();
    const auto* tips = RefSingleModeTooltip::GetStageTips(chapter_id, stage_id);
    if (!tips) return false;
    for (const auto& tip : *tips) {
        const bool names_unit = tip->actor_id >= 1;
        if (!names_unit) setShown(root_desc, true);
        _rows.add(names_unit ? source_unit : source_desc, names_unit ? root_unit : root_desc)->Setup(*tip);
    }
    return !_rows.empty();
}

// Removes rows of both kinds, as they share one pool, and hides the description part again.
void UINewPracticeMode_AIHelper::Clear() {
    _rows.clear();
    setShown(root_desc, false);
}

}  // namespace tarnhold
