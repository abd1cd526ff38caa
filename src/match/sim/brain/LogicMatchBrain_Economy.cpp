// Mana, mines, population, castle tiers and costs.

#include <algorithm>

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchEventRecorder.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/ManaRefill.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

using namespace Const;
using ManaGainType = MatchLog_Summery::ManaGainType;

// ---- mana

float LogicMatchBrain::getManaRatio() const {
    return (_mana / _mana_max).toFloat();
}

// Does nothing when the mana doesn't suffice, and doesn't tell the caller. Code that must refuse
// an action has to ask canConsumeMana first, as the upgrade and hero events do.
void LogicMatchBrain::ConsumeMana(Const::ManaConsumeType type, int value) {
    if (!canConsumeMana(value)) return;
    _mana -= IntFloat::fromInt(value);
    ++_revision;
    _match_room->getEventRecorder().record_ManaSpent(*this, IntFloat::fromInt(value), type);
}

void LogicMatchBrain::AddMana(IntFloat delta, int gain_type) {
    // Above the maximum any gain brings the mana down to it.
    if (_mana + delta > _mana_max) delta = _mana_max - _mana;
    // A full store makes delta zero, and then neither the revision nor the recorder sees a gain.
    // With 9.5 of 10 mana, a gain of 1 is cut to 0.5, and 0.5 is what gets recorded.
    if (delta == IntFloat::zero) return;
    _mana += delta;
    ++_revision;
    _match_room->getEventRecorder().record_ManaGain(*this, delta, gain_type);
}

IntFloat LogicMatchBrain::GetRefillAmount(int type, int boost_level) const {
    return manaRefillAmount(type, boost_level, _match_room->is3v3MapStyle());
}

// The second boost is asked about first, so it wins if both report true. The rune's extra amount
// counts from tier 2 on and is added after the boost is chosen, so boosts don't scale it.
IntFloat LogicMatchBrain::getRefillManaDelta() const {
    const IntFloat amount = _match_room->isBoostTime2()  ? _refill_mana_amount_boost2
                            : _match_room->isBoostTime() ? _refill_mana_amount_boost1
                                                         : _refill_mana_amount;
    return _tier > 1 ? amount + rune_param().castle_mana_add_gen_over_one_tier() : amount;
}

void LogicMatchBrain::RefillMana() {
    // The countdown runs only below the maximum, because the decrement is skipped when the first
    // test fails; at full mana it pauses where it is. An interval of 3 goes 3, 2, 1 and refills on
    // the third call.
    if (_mana < _mana_max && _remain_refill_mana-- <= 1) {
        _remain_refill_mana = _refill_mana_interval;
        const IntFloat delta = getRefillManaDelta();
        AddMana(delta, ManaGainType::Normal);
        if (_town_hall_actor)
            _town_hall_actor->getEventBridge().invokeValue(LogicEventConst::Actor::refill_mana, delta);
    }
    // Runs on every call, not just on a refill, and after the regular gain. If that gain has
    // filled the store, the reserve is dropped.
    addReserveMana();
}

// Adds to what is waiting rather than replacing it: 2 and then 3 of one type become a single gain
// of 5 at the next RefillMana. New types go to the end, so gains are paid in the order in which
// their types first came.
void LogicMatchBrain::setAddMana(int add_mana_type, IntFloat value) {
    auto info = std::ranges::find(_list_add_mana_info, add_mana_type, &AddManaInfo::reserve_mana_type);
    if (info == _list_add_mana_info.end()) info = _list_add_mana_info.insert(info, {add_mana_type, {}});
    info->reserve_add_mana += value;
}

// With full mana it is lost.
void LogicMatchBrain::addReserveMana() {
    // Fullness is tested once, before the loop, and AddMana cuts the later entries. At 9 of 10
    // mana, reserves of 3 and 2 add 1 and 0. The bonus message still shows the reserved amount.
    if (_mana < _mana_max) {
        for (const AddManaInfo& info : _list_add_mana_info) {
            AddMana(info.reserve_add_mana, info.reserve_mana_type);
            if (info.reserve_mana_type == ManaGainType::Bonus_Type)
                _play_event_maker->customShowInform(GameConst::CustomShowInformType::coop_time_bonus_mana,
                                                    {info.reserve_add_mana.toInt()});
        }
    }
    _list_add_mana_info.clear();
}

// On escape, takes the mana above a floor set by the tier and returns it, provided get_add_mana is
// set; on coming back, fills up to the same floor. With a floor of 3, a brain holding 8 gives up
// 5, and one that comes back with 1 gains 2.
IntFloat LogicMatchBrain::RefreshEscapeValue(bool escape, bool get_add_mana) {
    constexpr int by_tier[] = {MatchConfig_Team3v3::runaway_mana_fix_tier1, MatchConfig_Team3v3::runaway_mana_fix_tier2,
                               MatchConfig_Team3v3::runaway_mana_fix_tier3};
    // Relies on _tier being 1 to 3, which SetCurrentTier enforces; another value would read
    // outside the array.
    const IntFloat kept = RefMatchConfig::GetValueIntFloat(by_tier[_tier - 1]);
    IntFloat taken;
    if (escape && get_add_mana && _mana > kept) {
        taken = _mana - kept;
        ConsumeMana(ManaConsumeType_Team_Escape, taken.toInt());
    }
    // is_escape still holds the previous state here, so the top-up happens only on the change from
    // escaped to back. Assigning it earlier would lose that change.
    if (!escape && is_escape && _mana < kept) AddMana(kept - _mana, ManaGainType::Normal);
    is_escape = escape;
    return taken;
}

// ---- mines, population

void LogicMatchBrain::OnAddMine(LogicMine& mine) {
    _mine_actor_list.push_back(&mine);
    // OnRemoveMine asks isEnchanced again to choose the counter, so a mine must give the same
    // answer at both calls or the two counts drift apart.
    ++(mine.isEnchanced() ? _enchanced_mine_count : _mine_count);
    ++_revision;
}

void LogicMatchBrain::OnRemoveMine(LogicMine& mine) {
    std::erase(_mine_actor_list, Ptr<LogicMine>(&mine));
    --(mine.isEnchanced() ? _enchanced_mine_count : _mine_count);
    ++_revision;
}

IntFloat LogicMatchBrain::getMaxPopulation() const {
    return RefMatchConfig::GetValueIntFloat(MatchConfig_Population_Max) + rune_param().add_population_limit();
}

bool LogicMatchBrain::canAddPopulation(IntFloat value) const {
    return _card_deck->CanAddPoluation(value);
}

// ---- castle tiers

void LogicMatchBrain::setTownHallActor(Ptr<LogicTownHall> town_hall) {
    // Stored before the tier is set, since InitTownhallTier works on this pointer. Null just
    // clears it.
    _town_hall_actor = town_hall;
    if (town_hall) InitTownhallTier();
}

// Forces a starting tier in some modes. Tutorial AI, challenge and both co-op modes start at 3;
// single mode gives 3 to the AI and 1 to the player. A tutorial player and the remaining modes
// keep the tier they have.
void LogicMatchBrain::InitTownhallTier() {
    namespace MatchType = GameConst::MatchType;
    int tier = 3;
    switch (getMatchType()) {
        case MatchType::tutorial:
            if (!isAI()) return;
            break;
        case MatchType::single_mode:
            tier = isAI() ? 3 : 1;
            break;
        case MatchType::challenge:
        case MatchType::co_op_pve:
        case MatchType::guild_coop_pve:
            break;
        default:
            return;
    }
    _town_hall_actor->SetTierForce(tier);
    if (const auto hero = getHeroCard()) hero->ResetHp();
}

// Takes the tier to be reached, not the current one. Tiers without a price cost 0, so a zero
// doesn't mean that the upgrade exists.
int LogicMatchBrain::getTierUpgradeCost(int tier) const {
    if (tier == 2) return RefMatchConfig::GetValueInt(MatchConfig_Upgrade_Tier2_Cost);
    if (tier == 3) return RefMatchConfig::GetValueInt(MatchConfig_Upgrade_Tier3_Cost);
    return 0;
}

int LogicMatchBrain::getTierUpgradeTime(int tier) const {
    float seconds = 0;
    if (tier == 2) seconds = RefMatchConfig::GetValue(MatchConfig_Upgrade_Tier2_Time);
    if (tier == 3) seconds = RefMatchConfig::GetValue(MatchConfig_Upgrade_Tier3_Time);
    // The rune is a signed share of the time: 50 seconds with -0.2 become 40 seconds, then frames.
    // A tier other than 2 or 3 takes 0 frames.
    return getTimer().timeToFrameRound(seconds * (1.0f + rune_param().tier_up_duration().toFloat()));
}

bool LogicMatchBrain::checkUpgradeTownHall_UnlockCondition() const {
    const int unlocked = _card_deck->getUnlockedCount();
    if (_tier == 1) return unlocked >= RefMatchConfig::GetValueInt(MatchConfig_Upgrade_Tier2_Unlock_Condition);
    if (_tier == 2) return unlocked >= RefMatchConfig::GetValueInt(MatchConfig_Upgrade_Tier3_Unlock_Condition);
    return true;
}

bool LogicMatchBrain::checkUpgradeTownHall_Cost() const {
    return canConsumeMana(getTierUpgradeCost(_tier + 1));
}

// Reports the first obstacle in this order, so a player who lacks both cards and mana hears about
// the cards. The castle must be set, as it is used without a test.
GameConst::CheckUpgradeTownHallResult::Enum LogicMatchBrain::checkUpgradeTownHall() const {
    namespace Result = GameConst::CheckUpgradeTownHallResult;
    if (_town_hall_actor->isUpgrading()) return Result::is_upgrading;
    if (_tier == 3) return Result::reach_max_tier;
    if (!checkUpgradeTownHall_UnlockCondition()) return Result::need_more_unlock_card;
    if (!checkUpgradeTownHall_Cost()) return Result::not_enough_mana;
    return Result::ok;
}

int LogicMatchBrain::ProcessSync_Event_UpgradeLogicTownHall(const PlayEvent& event) {
    constexpr int refused = -1;
    const int tier = event.param_i;
    // Only the next tier is accepted, so a repeated event for a tier already reached is refused.
    // The conditions are checked again here, before any mana is taken.
    if (tier != _tier + 1 || checkUpgradeTownHall() != GameConst::CheckUpgradeTownHallResult::ok) return refused;
    if (const int cost = getTierUpgradeCost(tier); cost > 0) ConsumeMana(ManaConsumeType_Etc, cost);
    // Mana is paid at the start, while _tier stays as it was until OnTownHallUpgraded is called.
    _town_hall_actor->startCommandUpgrade(getTierUpgradeTime(tier), tier);
    ++_revision;
    return 0;
}

void LogicMatchBrain::SetCurrentTier(int tier) {
    if (tier < 1 || tier > 3) throw ArgumentError("no castle tier " + std::to_string(tier));
    _tier = tier;
}

void LogicMatchBrain::OnTownHallUpgraded(LogicTownHall&, int target_tier) {
    // A call for the tier already held changes nothing, so the deck and the actors aren't notified
    // twice.
    if (target_tier == _tier) return;
    SetCurrentTier(target_tier);
    ++_revision;
    if (_tier == 3) _mana_max = RefMatchConfig::GetValueIntFloat(MatchConfig_Upgrade_Tier3_Mana);
    if (_tier == 2) _mana_max = RefMatchConfig::GetValueIntFloat(MatchConfig_Upgrade_Tier2_Mana);
    // The deck and the actors are told after _tier and _mana_max have changed, so whatever they
    // read from the brain belongs to the new tier.
    _card_deck->OnTownHallUpgraded();
    _match_room->getEventRecorder().record_UpgradeTownHall(*this, _tier);
    const auto& actors = getField().getActorList(_team_type);
    for (std::size_t i = 0; i < actors.size(); ++i) actors[i]->OnTownHallUpgraded();
}

// ---- costs

IntFloat LogicMatchBrain::getTrainingCostDiscountRate(int tier) const {
    // Returns the factor to multiply by, not the share taken off: an ability value of 0.25 gives
    // 0.75, and a cost of 8 becomes 6. Tiers 2 and 3 are themselves the ability key; other tiers
    // use key 0.
    return IntFloat::one - getAbilityParam1(tier == 2 || tier == 3 ? tier : 0);
}

int LogicMatchBrain::getTrainingCost(const Row<RefActor>& ref_actor) const {
    if (!ref_actor || ref_actor->training_cost == 0) return 0;
    return (IntFloat::fromInt(ref_actor->training_cost) * getTrainingCostDiscountRate(ref_actor->tier)).toInt();
}
int LogicMatchBrain::getTrainingCost(int ref_id) const {
    return getTrainingCost(RefActor::GetActor(ref_id, _match_room->getUseDataType() != 0));
}
int LogicMatchBrain::getTrainingCost(const Shared<BattleCardItem>& item) const {
    return item ? getTrainingCost(item->ref_data()) : 0;
}
int LogicMatchBrain::getTrainingCost(const Shared<LogicMatchCard>& card) const {
    return card ? getTrainingCost(card->getRefActor()) : 0;
}

bool LogicMatchBrain::isNotCheckUnlockCost() const {
    return getMatchType() == GameConst::MatchType::challenge || getMatchType() == GameConst::MatchType::co_op_pve;
}

float LogicMatchBrain::getUnlockCost(const Shared<BattleCardItem>& item) const {
    // A missing item gets a high price instead of zero, so it doesn't pass for a free unlock, even
    // in the modes where unlocking costs nothing.
    if (!item) return 10000;
    return isNotCheckUnlockCost() ? 0 : item->unlock_cost();
}

}  // namespace tarnhold
