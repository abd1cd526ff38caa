/*
 * Drives hero commands that depend on a single skill. The shared part finds the skill through
 * skillType(), watches its revision, and allows taps only once the cool-down is over. On top of
 * that, one command adds a countdown, and the other shows a mana number and sends its order when
 * tapped.
 */
#include "ui/battle/slots/UICardDeck_Item_FocusMap.h"

#include "core/constants/Const.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

// Defined although it is declared pure, because the destructors of both commands call it.
UICardDeck_Item_Command::~UICardDeck_Item_Command() = default;

void UICardDeck_Item_Command::Setup(const Card& hero_card) {
    UICardDeck_ItemBase::Setup(hero_card);
    SetSelected(false);
}

void UICardDeck_Item_Command::SetupMatchData(const Card& hero_card) {
    UICardDeck_ItemBase::SetupMatchData(hero_card);
    _skill = _brain->getHeroCard()->skills()[skillType()];
    // Recorded here so that the first check does not take the skill's starting revision for a
    // change.
    _skill_revision = revisionOf(_skill);
}

void UICardDeck_Item_Command::SetSelected(bool on) {
    setShown(selected, on);
}

bool UICardDeck_Item_Command::CheckNeedUpdate() {
    // Taken before the return, since || would skip it whenever the card's own revisions had
    // changed.
    const bool skill_changed = takeRevision(_skill_revision, revisionOf(_skill));
    return takeCardRevisions() || skill_changed;
}

int UICardDeck_Item_Command::CheckState() {
    // Without the skill the command stays locked. With it, a remaining cool-down of 0 gives
    // State_Available and 1 gives State_WaitCoolTime.
    if (!_skill) return State_Unlocking;
    return _skill->getRemainCoolTime() < 1 ? State_Available : State_WaitCoolTime;
}

void UICardDeck_Item_Command::ChangeState(int state) {
    _interactable = state == State_Available;
    if (_interactable) setShown(tr_use, true);
}

void UICardDeck_Item_Command::UpdateGauge(bool update_now) {
    if (_skill) gauge_cooltime_use->SetGauge(getCoolTimeRatio(*_skill), update_now);
}

// ---- showing a place

Const::HeroSkillType UICardDeck_Item_FocusMap::skillType() const {
    return Const::HeroSkillType_FocusMap;
}

void UICardDeck_Item_FocusMap::ChangeState(int state) {
    UICardDeck_Item_Command::ChangeState(state);
    if (state == State_Available) setShown(tr_cancel, false);
}

void UICardDeck_Item_FocusMap::UpdateGauge(bool update_now) {
    UICardDeck_Item_Command::UpdateGauge(update_now);
    if (skill()) showCountdown(getCoolTimeSecond(*skill()));
}

// ---- one more place

Const::HeroSkillType UICardDeck_Item_UnlockCard::skillType() const {
    return Const::HeroSkillType_Unlock_Card;
}

void UICardDeck_Item_UnlockCard::Setup(const Card& hero_card) {
    UICardDeck_Item_Command::Setup(hero_card);
    // Set after the base Setup and in place of any earlier handler. The slot stores the handler
    // itself, so the captured pointer is valid as long as the handler stays there.
    SetClickHandler([this] { unlockCard(); });
}

void UICardDeck_Item_UnlockCard::UpdateGauge(bool update_now) {
    UICardDeck_Item_Command::UpdateGauge(update_now);
    if (!skill()) return;
    // The label for the remaining time carries the skill's mana here, so it is shown during the
    // cool-down as well.
    setShown(txt_unlock_remain_time, true);
    txt_unlock_remain_time->text = numberText(skill()->getMana());
    test_skill_name->text = "#카드 등록";
}

void UICardDeck_Item_UnlockCard::unlockCard() {
    UICardDeck2::instance()->refreshSelectItemState();
    // Without an event maker no order goes out, though the selection has been refreshed by then.
    // The order carries the present number of battle cards.
    if (const auto& maker = _match_client->getPlayEventMaker())
        maker->controlHero(skillType(), {}, _card_deck->getBattleCardCount());
}

}  // namespace tarnhold
