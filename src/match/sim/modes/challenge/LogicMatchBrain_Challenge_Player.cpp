/*
 * Starts the human side of a challenge with an open deck, the mode's income and starting mana, and
 * a limited number of unlocked cards.
 */
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge_Player.h"

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "match/sim/cards/LogicMatchCardDeck_Open.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeMode.h"

namespace tarnhold {

std::unique_ptr<LogicMatchCardDeck> LogicMatchBrain_Challenge_Player::makeCardDeck() {
    return std::make_unique<LogicMatchCardDeck_Open>();
}

void LogicMatchBrain_Challenge_Player::startGame() {
    constexpr int first_cards = 6;
    LogicMatchBrain::startGame();
    // Set after the base start, so that the mode's values are the ones that remain.
    _refill_mana_amount = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Chellenge_Castle_Refill_Mana);
    _mana = RefChallengeModeConfig::GetValueIntFloat(GameConst::ChallengeMode::Config::start_mana);
    _startUnlockCardNow(first_cards);
}

}  // namespace tarnhold
