/*
 * Draws one empty place of the hand. Setup takes the current revisions, lets CheckState decide
 * whether the place is open, and only then has UpdateGauge choose a picture, because that choice
 * reads _cur_state. The picture also depends on the index, the match type and whether random cards
 * are dealt.
 */
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"

#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/MatchConfig.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Unlock::Setup(int index) {
    const auto hand = UICardDeck2::instance();
    _slot_index = index;
    _lock_event = _random_btn = update_lock = false;
    if (!hand->getMatchClient()) return;
    bindBrain(hand->getLogicMatchRoom()->getBrain(hand->getPlayerMemberID()));
    // Called only to take the current revisions, so its result is dropped. update_lock must
    // already be false, or nothing would be taken.
    CheckNeedUpdate();
    setShown(tr_mode_lock, false);
    setShown(base_unlock_cost, false);
    image_icon->color = color_white;
    refreshSelectState();
    initEffects();
    ChangeState(_cur_state = CheckState());
    UpdateGauge(true);
    hideEffect();
}

bool UICardDeck_Item_Unlock::CheckNeedUpdate() {
    // The lock is tested first: a change that comes while it is set is not taken, and is still
    // found afterwards.
    return !update_lock &&
           takeRevisions({{_card_deck_revision, _card_deck->getDeckRevision()}, {_tier, _brain->getTier()}});
}

int UICardDeck_Item_Unlock::CheckState() {
    using namespace GameConst::MatchType;
    constexpr int last_team_slot = 3;
    // With 3 decks occupied, index 3 is open and index 4 is hidden, unless 4 is the configured
    // deck count.
    const bool waits_for_others = _slot_index > _card_deck->getOccupiedDeckCount() && !isPastTheRow();
    const bool never = getMatchType() == single_mode || (getMatchType() == team_3v3 && _slot_index > last_team_slot);
    return waits_for_others || never ? State_Hidden : State_Unlockable;
}

bool UICardDeck_Item_Unlock::isPastTheRow() const {
    return _slot_index == UICardDeck2::instance()->config_deck_count();
}

// Its picture follows with the gauge.
void UICardDeck_Item_Unlock::ChangeState(int state) {
    _interactable = state == State_Unlockable;
    if (_interactable) ShowUnlockEffect();
}

void UICardDeck_Item_Unlock::UpdateGauge(bool) {
    constexpr int closed = 0, beyond_the_tiers = 4;
    // Order matters: a hidden place looks closed whatever the mode, and only an even index inside
    // the row can become a random button.
    if (!can_unlock())
        Icons::GetUnlockCardTier(closed, into(image_icon));
    else if (UIBattle::instance()->dealsRandomCards() && _slot_index % 2 == 0 && !isPastTheRow())
        becomeRandomButton();
    else if (getMatchType() != GameConst::MatchType::co_op_pve)
        Icons::GetUnlockCardTier(isPastTheRow() ? beyond_the_tiers : _brain->getTier(), into(image_icon));
    else if (_slot_index == _card_deck->getConfigSlotCount())
        cardHelper().getIconSpriteRandomSlot(into(image_icon));
    else
        cardHelper().getIconSpriteEmpty(into(image_icon));
}

void UICardDeck_Item_Unlock::becomeRandomButton() {
    // Stays set until the next Setup.
    _random_btn = true;
    setSprite(image_icon, "");
    setShown(base_unlock_cost, true);
    txt_unlock_cost->text =
        numberText(MatchConfig::getRandomCardCost(GameConst::MatchType::casual, _slot_index, _brain->getTier(), 0));
}

}  // namespace tarnhold
