/*
 * Works out what one card of a member's deck costs, how strong it is, whether it is still locked
 * and whether it may be deployed. Most answers are computed on demand from the card item, its
 * reference row and the member's brain, which is reached through the owning deck. Two rows are in
 * play: the card's own row decides its id, type, hit points and attack, while getRefActor yields a
 * replacement if one is set and feeds costs and population. Changes to levels, locks and the
 * replacement raise the revision, and doStep counts an unlock time down frame by frame.
 */
#include "match/sim/cards/LogicMatchCard.h"

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

LogicMatchCard::LogicMatchCard(Ptr<LogicMatchCardDeck> owner, int index, Shared<BattleCardItem> card)
    : _index(index), _view_index(index), _card(std::move(card)), _owner(owner) {
    // Loaded in the body because it reads both _card and _owner, which must be set first: the
    // owner's room decides which data table is used.
    _ref_card = RefActor::GetActor(_card->ref_id, useChallengeData());
}

LogicMatchCard::LogicMatchCard(Ptr<LogicMatchCardDeck> owner, int index, int ref_id, int level)
    : LogicMatchCard(owner, index, makeShared<BattleCardItem>(ref_id, level, 0)) {}

// Null for a card without a deck. Costs, tier and growth level then fall back to plain values.
Ptr<LogicMatchBrain> LogicMatchCard::brain() const {
    return _owner ? &_owner->getMatchBrain() : nullptr;
}

bool LogicMatchCard::useChallengeData() const {
    const auto owner = brain();
    return owner && owner->getMatchRoom().getUseDataType() != 0;
}

const LogicTimer& LogicMatchCard::getTimer() const {
    // There is no fallback here: whatever needs the timer requires a card with an owner.
    return brain()->getTimer();
}

// ---- what it stands for

const Row<RefActor>& LogicMatchCard::getRefActor() const {
    if (_replace_card_id == 0) return _ref_card;
    // The row is looked up once for each replacement id and kept. The id itself serves as the
    // mark, so setting the same id again costs no new lookup.
    if (_replace_revision != _replace_card_id) {
        _replace_ref_card = RefActor::GetActor(_replace_card_id, useChallengeData());
        _replace_revision = _replace_card_id;
    }
    return _replace_ref_card;
}

void LogicMatchCard::setReplaceCardID(int id) {
    _replace_card_id = id;
    addRevision();
}

int LogicMatchCard::getRefId() const {
    return _ref_card->id;
}

bool LogicMatchCard::hasType(int type) const {
    return _ref_card->type == type;
}

bool LogicMatchCard::isBuiltIn() const {
    const int id = getRefId();
    return id == Const::ActorID_Barracks || id == Const::ActorID_Mine || id == Const::ActorID_Camp;
}

bool LogicMatchCard::isOccupyPopulation() const {
    return !isBuiltIn() && _ref_card->population > IntFloat::zero;
}

// ---- levels and stats

int LogicMatchCard::getLevel() const {
    return (_card ? _card->level : 1) + _mode_level;
}

int LogicMatchCard::getGrowthLevel() const {
    if (!_card) return 1;
    // The deck has its own rule for the growth level; only a card without one derives it from
    // rarity and level alone.
    return _owner ? _owner->getCardGrowthLevel(*this)
                  : RefActorLevelConfig::GetCardGrowthLevel(_ref_card->rarity, getLevel());
}

int LogicMatchCard::getCurrentTier() const {
    const auto owner = brain();
    return owner ? owner->getTier() : 1;
}

void LogicMatchCard::setModeLevel(int level) {
    const int max_level = RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::ingame_mode_card_max_level);
    const int card_level = _card ? _card->level : 1;
    // A card at or above the limit is left alone, which also keeps the difference below from going
    // negative.
    if (card_level + _mode_level >= max_level) return;
    // The new level replaces the old one instead of adding to it, cut so that the sum stays within
    // the limit: with a limit of 15 and a card at 12, asking for 5 gives 3.
    _mode_level = card_level + level > max_level ? max_level - card_level : level;
    addRevision();
}

void LogicMatchCard::addModeLevel() {
    const int max_level = RefCoopPvEConfig::GetIntValue(GameConst::CoopPvE::Config::ingame_mode_card_max_level);
    // The limit is compared with the growth level for the rarity here, not with the plain sum as
    // in setModeLevel.
    if (RefActorLevelConfig::GetCardGrowthLevel(getRefActor()->rarity, getLevel()) >= max_level) return;
    ++_mode_level;
    addRevision();
}

Row<RefActorBasePower> LogicMatchCard::getRefActorBasePower() const {
    return RefActorBasePower::GetBasicLevel(*getRefActor(), getCurrentTier(), getGrowthLevel(), useChallengeData());
}

Row<RefActorBasePower> LogicMatchCard::ownBasePower() const {
    return RefActorBasePower::GetBasicLevel(*_ref_card, getCurrentTier(), getGrowthLevel(), useChallengeData());
}

IntFloat LogicMatchCard::CalcHp() const {
    // Read from the card's own row, so a replacement does not change it.
    return ownBasePower()->hp;
}

IntFloat LogicMatchCard::CalcAttackPower() const {
    return ownBasePower()->attack_power;
}

// ---- locks

bool LogicMatchCard::isLockSpawnState() const {
    return _owner->checkCardViewIndexChangeState(*this);
}

void LogicMatchCard::setModeLockCondition(int value) {
    _mode_lock_condition = value;
    addRevision();
}

void LogicMatchCard::doStep() {
    // An unlocked card stops here, so its revision does not rise every frame.
    if (_unlock_remain_frame < 1) return;
    --_unlock_remain_frame;
    addRevision();
}

void LogicMatchCard::UnlockNow() {
    if (_unlock_remain_frame > 0) _unlock_remain_frame = 0;
    addRevision();
}

void LogicMatchCard::UnlockSecond(float seconds) {
    _unlock_remain_frame = getTimer().timeToFrameRound(seconds);
    addRevision();
}

float LogicMatchCard::unlock_remain_frame_ratio() const {
    const int frames = getTimer().timeToFrameRound(_ref_card->unlock_time);
    // A card without unlock time counts as done, which also avoids dividing by zero. Otherwise 200
    // frames with 50 left give 0.75.
    if (frames == 0) return 1;
    return static_cast<float>(frames - _unlock_remain_frame) / static_cast<float>(frames);
}

// ---- costs

int LogicMatchCard::getSpawnCount() const {
    const auto owner = brain();
    return owner ? owner->getSpawnCount(getRefActor()) : 1;
}

int LogicMatchCard::getSingleTrainingCost() const {
    const auto owner = brain();
    return owner ? owner->getTrainingCost(getRefActor()) : getRefActor()->training_cost;
}

int LogicMatchCard::getTrainingCost() const {
    // The price of the whole group: 3 units at 30 each cost 90, paid once per spawn event.
    return getSingleTrainingCost() * getSpawnCount();
}

IntFloat LogicMatchCard::getSinglePopulation() const {
    return getRefActor()->population;
}

IntFloat LogicMatchCard::getSingleTotalPopulation() const {
    return getRefActor()->total_population();
}

IntFloat LogicMatchCard::getPopulation() const {
    return getSinglePopulation() * IntFloat::fromInt(getSpawnCount());
}

IntFloat LogicMatchCard::getTotalPopulation() const {
    return getSingleTotalPopulation() * IntFloat::fromInt(getSpawnCount());
}

// ---- the deploy limit counts only against the computer

bool LogicMatchCard::isCheckMaxCount() const {
    // A max_count of 0 means no limit.
    return !isHero() && !isSpell() && _ref_card->max_count > 0;
}

bool LogicMatchCard::canSpawnDeployCount() const {
    if (!isCheckMaxCount()) return true;
    const auto owner = brain();
    if (owner->getTeamType() != 0) return true;
    const int match_type = owner->getMatchType();
    const bool limited = match_type == GameConst::MatchType::challenge ||
                         match_type == GameConst::MatchType::single_mode ||
                         match_type == GameConst::MatchType::guild_raid;
    // The limit itself is reached, not passed: with a maximum of 3, the third may be deployed and
    // a fourth is refused.
    return !limited || _amount_in_field < getRefActor()->max_count;
}

int LogicMatchCard::getAttackType() const {
    return _card ? _card->ref_data()->attack_type : GameConst::AttackType::melee;
}

int LogicMatchCard::getSkinID() const {
    return _card ? _card->skin_id : 0;
}

int LogicMatchCard::getDeadAnimationFrame() const {
    return _card ? getTimer().timeToFrame(_card->ref_data()->dead_animation_time) : 10;
}

void LogicMatchCard::hashState(StateHash& hash) const {
    // The replacement id is added next to the card's own because getRefId does not show a
    // replacement. The mode level goes in through getLevel.
    hash.add(getRefId(), getLevel(), _view_index, _amount_in_deck, _amount_in_field, _unlock_remain_frame,
             _mode_lock_condition, _replace_card_id);
}

}  // namespace tarnhold
