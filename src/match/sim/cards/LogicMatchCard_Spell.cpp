/*
 * Handles the cost and cool time of spell cards, and two variants: one that stands for a drawn
 * spell and one with limited casts. Use starts the countdown in _remain_cool_time, doStep runs it
 * down, and _cool_time is kept beside it as the length for the gauge. A random draw takes effect
 * in two stages: changeRandomSpell stores the pick and requests an event, and standFor makes the
 * change when that event names the same spell. Use doesn't test CanUse, so the caller has to do it
 * first.
 */
#include "match/sim/cards/LogicMatchCard_Spell.h"

#include <algorithm>
#include <utility>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

LogicMatchCard_Spell::LogicMatchCard_Spell(Ptr<LogicMatchCardDeck> owner, int index, Shared<BattleCardItem> card)
    : LogicMatchCard(owner, index, std::move(card)) {
    // Takes the plain time of the row, without the discount that ownCoolTime applies. The class is
    // named because a constructor doesn't reach overrides of derived classes.
    LogicMatchCard_Spell::RenewCoolTime(*_ref_card);
}

LogicMatchCard_Spell::LogicMatchCard_Spell(Ptr<LogicMatchCardDeck> owner, int index, int ref_id, int level)
    : LogicMatchCard_Spell(owner, index, makeShared<BattleCardItem>(ref_id, level, 0)) {}

int LogicMatchCard_Spell::getTrainingCost() const {
    const float share = brain()->rune_param().spell_mana_cost().toFloat() + 1.0f;
    // The rune value is a share added to 1: at -0.25 a cost of 8 becomes 6.
    return toInt32(share * static_cast<float>(LogicMatchCard::getTrainingCost()));
}

IntFloat LogicMatchCard_Spell::ownCoolTime() const {
    const IntFloat discount = brain()->getAbilityParam1(GameConst::MatchAbility::Type::spell_cool_time);
    // The discount is a share as well: 0.2 turns 10 seconds into 8.
    return _ref_card->attack_cool_time * (IntFloat::one - discount);
}

void LogicMatchCard_Spell::RenewCoolTime() {
    _cool_time = getTimer().timeToFrameRound(ownCoolTime().toFloat());
}
void LogicMatchCard_Spell::RenewCoolTime(const RefActor& row) {
    _cool_time = getTimer().timeToFrameRound(row.attack_cool_time);
}
void LogicMatchCard_Spell::RenewCoolTime(IntFloat seconds) {
    _cool_time = getTimer().timeToFrameRound(seconds);
}

void LogicMatchCard_Spell::Use() {
    const LogicBattleRuneParam& runes = brain()->rune_param();
    // The Seer's rune adds seconds, the other one scales. From 20 seconds, a value of -2 gives the
    // Seer 18, and -0.1 gives any other spell 18.
    const IntFloat seconds = getRefId() == Const::ActorID_Spell_Seer
                                 ? ownCoolTime() + runes.sear_skill_cooltime()
                                 : ownCoolTime() * (IntFloat::one + runes.spell_cooltime());
    _remain_cool_time = getTimer().timeToFrameRound(seconds.toFloat());
}

void LogicMatchCard_Spell::doStep() {
    if (_unlock_remain_frame > 0) {
        --_unlock_remain_frame;
        addRevision();
    }
    // The cool time stands still while the card is locked. In the step that brings the unlock
    // countdown to 0 it already runs.
    if (_unlock_remain_frame != 0 || _remain_cool_time < 1) return;
    --_remain_cool_time;
    addRevision();
}

void LogicMatchCard_Spell::hashState(StateHash& hash) const {
    LogicMatchCard::hashState(hash);
    hash.add(_remain_cool_time);
}

// ---- the random spell

void LogicMatchCard_Spell_Random::Use() {
    LogicMatchCard_Spell::Use();
    changeRandomSpell();
}

IntFloat LogicMatchCard_Spell_Random::CalcAttackPower() const {
    // Before a row has been set, the card's own attack power serves.
    return _actor_base_power ? _actor_base_power->attack_power : LogicMatchCard::CalcAttackPower();
}

void LogicMatchCard_Spell_Random::changeRandomSpell() {
    std::vector<int> candidates;
    for (const auto& spell : RefActor::getSpellList(useChallengeData())) {
        const int id = spell->id;
        // The spell that the card stands for now is left out too, so a draw doesn't pick it twice
        // in a row.
        const bool excluded = id == Const::ActorID_Spell_Random || id == Const::ActorID_Spell_Seer ||
                              id == Const::ActorID_Challenge_Spell_Poison || id == _replace_card_id ||
                              std::ranges::find(_list_except_card, id) != _list_except_card.end();
        if (!excluded) candidates.push_back(id);
    }
    // Every client draws, also when there is nothing to pick.
    const int drawn = brain()->getRandom().Next(0, static_cast<int>(candidates.size()));
    if (candidates.empty()) return;
    _drawn_spell = candidates[drawn];
    brain()->getPlayEventMaker().selectRandomSpell(0, _drawn_spell, false);
}

bool LogicMatchCard_Spell_Random::standFor(int spell_id) {
    // 0 means that no draw is pending, so it must not match an empty _drawn_spell.
    if (spell_id == 0 || spell_id != _drawn_spell) return false;
    // Clears the pending draw as it is applied, so the same event coming again returns false.
    setReplaceCardID(std::exchange(_drawn_spell, 0));
    return true;
}

void LogicMatchCard_Spell_Random::hashState(StateHash& hash) const {
    LogicMatchCard_Spell::hashState(hash);
    hash.add(_drawn_spell);
}

void LogicMatchCard_Spell_Random::initExceptCard() {
    _list_except_card.clear();
    // The bans come from the co-op card table, so in other modes the list stays empty.
    if (brain()->getMatchType() != GameConst::MatchType::co_op_pve) return;
    for (const auto& spell : RefActor::getSpellList(useChallengeData())) {
        const auto row = RefCoopPvECard::getCoopCard(spell->id);
        // A spell without a row there counts as allowed.
        if (row && row->player_ban) _list_except_card.push_back(spell->id);
    }
}

// ---- a spell with a number of casts

void LogicMatchCard_Spell_Count::Use() {
    // The base still starts a cool time, but CanUse of this class looks only at the casts left.
    LogicMatchCard_Spell::Use();
    --_remain_use_count;
}

void LogicMatchCard_Spell_Count::RenewUseCount(int n) {
    // The maximum starts at 0, so RenewMaxUseCount has to come first or no casts are granted. With
    // a maximum of 3, adding 5 to 2 gives 3.
    _remain_use_count = std::min(n, _max_use_count);
}

void LogicMatchCard_Spell_Count::hashState(StateHash& hash) const {
    LogicMatchCard_Spell::hashState(hash);
    hash.add(_remain_use_count);
}

}  // namespace tarnhold
