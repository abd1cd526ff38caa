/*
 * Follows the waves that an AI brain sends in a single mode match: a round counter, a bar that
 * fills up to the next wave, and the card of the actor that comes next. Setup has to run before
 * StartBattle, as onFrame does nothing until the battle has started with a brain. The round is
 * pushed in through UpdateRoundSet, while bar and card are polled from the brain each frame.
 */
#include "ui/battle/panels/UISingleModeProgress.h"

#include "match/sim/modes/single/LogicMatchBrain_SingleMode_AI.h"
#include "match/sim/modes/single/LogicMatchRoom_SingleMode.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/hand/UICoopCard.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/widgets/GaugeFocusSpliter.h"

namespace tarnhold {

void UISingleModeProgress::Setup(Ptr<LogicMatchBrain_SingleMode_AI> ai_brain) {
    resetPanel();
    showParts(UIMatchStatus2::instance()->tr_right_in_root, {1});
    showParts(UIMatchStatus2::instance()->tr_left_in_root, {1, 3});
    base_wave->setActive(true);

    // A brain without waves is dropped like a missing one, so the code below and onFrame can count
    // on at least one wave.
    _ai_brain = ai_brain && ai_brain->TotalWave() > 0 ? ai_brain : nullptr;
    progress_fill_guage->setRange(0, 1);
    progress_fill_guage->set(0);
    // The steps follow the wave number of the last entry, not the number of entries. With 10
    // entries that is the one at index 9.
    if (_ai_brain)
        progress_focus_slpliter->MakeEqualitySplit(_ai_brain->getIndexedWave(_ai_brain->TotalWave() - 1)->wave);
    // Comes after the split, because the text reads max_step from it.
    UpdateRoundSet(0);
    battle_start = _is_through = false;
    apply_wait_wave_index = 0;
}

void UISingleModeProgress::StartBattle() {
    battle_start = true;
    UICardDeck2::instance()->battle_ai_helper->ActivateHelper();
}

void UISingleModeProgress::UpdateRoundSet(int current_wave) {
    _current_round = current_wave;
    txt_round->text = formatText("{0}/{1:N0}", current_wave, progress_focus_slpliter->max_step);
    // Wave 0 is the time before the first wave and has no step to focus.
    if (current_wave > 0) progress_focus_slpliter->ActivateFocus(current_wave);
}

void UISingleModeProgress::EndBattle() {
    battle_start = false;
    UICardDeck2::instance()->battle_ai_helper->Clear();
    resetPanel();
}

void UISingleModeProgress::onFrame() {
    if (!battle_start || _is_through || !_ai_brain || !UIMatchStatus2::instance()->getMatchClient()) return;
    const int waiting = _ai_brain->current_wait_wave_index();
    // Indices run from 0, so with 10 waves a waiting index of 10 means that the last one has gone.
    _is_through = waiting >= _ai_brain->TotalWave();
    // The check for an empty list draws the first card: index 0 equals the value that Setup
    // stored, so it wouldn't count as a change. It also tries again each frame while no actor is
    // found.
    if (_is_through)
        clearNextPicks();
    else if (takeRevision(apply_wait_wave_index, waiting) || next_picks.empty())
        showNextPick(waiting);
    progress_fill_guage->set(_is_through ? 1 : _ai_brain->frame_time_ratio());
}

void UISingleModeProgress::resetPanel() {
    setShown(next_card_source, false);
    progress_focus_slpliter->ClearSteps();
    clearNextPicks();
}

void UISingleModeProgress::showNextPick(int wave_index) {
    // The old card goes first, so a slot without an actor leaves the area hidden rather than
    // showing the previous wave.
    clearNextPicks();
    const int slot = _ai_brain->getIndexedWave(wave_index)->slot_id;
    const auto actor = RefActor::GetActor(_ai_brain->getMatchRoom<LogicMatchRoom_SingleMode>()->getAIDeckId(slot));
    if (!actor) return;
    root_next_pick->setActive(true);
    const auto card = next_picks.add(next_card_source, root_next_card);
    const Float2 size = next_card_source->getItemSize();
    card->setup(*actor, 0);
    card->setItemSize(size.x, size.y);
}

void UISingleModeProgress::clearNextPicks() {
    next_picks.clear();
    root_next_pick->setActive(false);
}

}  // namespace tarnhold
