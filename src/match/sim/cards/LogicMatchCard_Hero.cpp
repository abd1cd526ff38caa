/*
 * Keeps a hero's hit points, state and skills on the card, on the field as well as off it. OnSpawn
 * moves the state to the field, OnHeroDead from there to dead, and OnHeroReturn or the end of the
 * revive countdown to waiting. In each step doStep runs the handler of the current state, which
 * copies the actor's hit points, refills them or counts down to the revival. _last_max_hp
 * remembers the maximum that goes with _hp, so that a changed maximum can keep the ratio.
 */
#include "match/sim/cards/LogicMatchCard_Hero.h"

#include <algorithm>
#include <utility>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {
namespace {

bool isChallenge(const LogicMatchBrain& brain) {
    return brain.getMatchType() == GameConst::MatchType::challenge;
}

}  // namespace

LogicMatchCard_Hero::LogicMatchCard_Hero(Ptr<LogicMatchCardDeck> owner, int index, Shared<BattleCardItem> card)
    : LogicMatchCard(owner, index, std::move(card)), _state(Const::HeroState_OnDeck_Alive) {
    LogicMatchBrain& brain = owner->getMatchBrain();
    const int ref_id = _card->ref_id;
    for (int tier = 1; tier <= 3; ++tier) _ref_heros[tier - 1] = RefHero::GetData(ref_id, tier, isChallenge(brain));
    for (int slot = 0; slot < Const::HeroSkillType_Count; ++slot) {
        const Const::HeroSkillType type{slot};
        const bool counts_attacks = ref_id == Const::ActorID_Hero_Scalet && type == Const::HeroSkillType_Active;
        Shared<LogicMatchHeroSkill> skill = counts_attacks
                                                ? makeShared<LogicMatchHeroSkill_AttackCount>(brain, ref_id, type)
                                                : makeShared<LogicMatchHeroSkill>(brain, ref_id, type);
        // Only skills with a row for the castle's current tier are kept; the other entries stay
        // empty, so users of _skills check for null.
        if (skill->getRefSkill()) _skills[type] = std::move(skill);
    }
    // These two skip the startup cool time that the skill's constructor has set.
    for (const int ready : {Const::HeroSkillType_FocusMap, Const::HeroSkillType_Unlock_Card})
        if (_skills[ready]) _skills[ready]->SetUse();
    PresetRuneParam(brain.rune_param());
    _hp = _last_max_hp = LogicMatchCard_Hero::CalcHp();
}

const Row<RefHero>& LogicMatchCard_Hero::ref_hero() const {
    // Tiers count from 1 and the array from 0; at() throws for a tier outside 1 to 3.
    return _ref_heros.at(getCurrentTier() - 1);
}

void LogicMatchCard_Hero::PresetRuneParam(const LogicBattleRuneParam& rune_param) {
    if (!ref_hero()) return;
    const int hero_id = ref_hero()->id;
    dependenced_skill_rune_option = rune_param.GetHeroRuneParam(hero_id);
    if (!dependenced_skill_rune_option || hero_id != Const::ActorID_Hero_Merham) return;
    for (const auto& skill : _skills) {
        if (!skill || skill->getType() != Const::HeroSkillType_Active) continue;
        // One added charge lets the skill hold 2 in place of 1. The added cool time counts from
        // the next regular countdown on, as the startup one is already set.
        skill->SetAddictiveStack(1);
        skill->SetAddictiveCooltime(dependenced_skill_rune_option->sum_param1);
    }
}

// ---- hit points

IntFloat LogicMatchCard_Hero::CalcHp() const {
    IntFloat hp = LogicMatchCard::CalcHp();
    // What the actor lends is added before the factors, so it grows with them: 1000 plus 200, with
    // bonuses of 0.1 and 0.2, gives 1200 * 1.1 * 1.2 = 1584.
    if (_arousal_actor && !isLock()) hp += _arousal_actor->getRefBasePower()->param1;
    const LogicMatchBrain& owner = *brain();
    return hp * (IntFloat::one + owner.getAbilityParam1(GameConst::MatchAbility::Type::artifact_buff_hero)) *
           (IntFloat::one + owner.rune_param().hero_max_hp());
}

float LogicMatchCard_Hero::hp_ratio() const {
    return _hp.toFloat() / CalcHp().toFloat();
}

void LogicMatchCard_Hero::ResetHp() {
    _hp = _last_max_hp = CalcHp();
}

void LogicMatchCard_Hero::SetArousal(const Row<RefActor>&, Ptr<LogicActor> actor) {
    _arousal_actor = actor;
    OnMaxHpChanged();
}

void LogicMatchCard_Hero::OnMaxHpChanged() {
    // exchange stores the new maximum but returns the old one, so the ratio is still that of
    // before: 600 of 1000 becomes 900 when the maximum rises to 1500.
    const IntFloat ratio = _hp / std::exchange(_last_max_hp, CalcHp());
    // A dead hero stays at zero, while a living one keeps at least one, however small the ratio
    // gets.
    if (_state != Const::HeroState_OnDeck_Dead) _hp = std::max(_last_max_hp * ratio, IntFloat::one);
    if (!brain()->IsHeroDead()) brain()->getHeroActor()->resetHpFromHpRatio();
    addRevision();
}

// ---- the hero's life

void LogicMatchCard_Hero::OnSpawn() {
    _state = Const::HeroState_InField;
    addRevision();
}

void LogicMatchCard_Hero::OnHeroDead() {
    // Only a death on the field counts. A second report while dead would otherwise restart the
    // revive countdown.
    if (_state == Const::HeroState_InField) {
        RenewReviveFrame();
        _state = Const::HeroState_OnDeck_Dead;
        _hp = IntFloat::zero;
    }
    addRevision();
}

void LogicMatchCard_Hero::OnHeroReturn(IntFloat hp) {
    // The return itself heals a share of the maximum: with 1000 and a ratio of 0.2, a hero back
    // with 500 gets 700, and one with 900 stops at 1000.
    _hp = std::min(hp + CalcHp() * ref_hero()->refill_hp_ratio_at_return, CalcHp());
    renewRefillFrame();
    _state = Const::HeroState_OnDeck_Alive;
    addRevision();
}

void LogicMatchCard_Hero::RenewReviveFrame() {
    _revive_remain_frame = brain()->getHeroReviveFrame(*ref_hero());
}

void LogicMatchCard_Hero::renewRefillFrame() {
    _refill_hp_frame = brain()->GetHeroHpRefillFrame(*ref_hero());
}

IntFloat LogicMatchCard_Hero::getRefillHp() const {
    const IntFloat refill = CalcHp() * brain()->CalcHeroRefillHpRatioInDeck(*ref_hero());
    const auto abilities = brain()->getPlayerAbility();
    const auto ability = abilities ? abilities->getAbility(GameConst::MatchAbility::Type::hero_revive_time) : nullptr;
    return ability ? refill * (IntFloat::one + ability->getParam2()) : refill;
}

void LogicMatchCard_Hero::stepInField() {
    const auto hero = brain()->getHeroActor();
    // Without an actor the card keeps the last value it copied.
    if (!hero || hero->getHp() == _hp) return;
    _hp = hero->getHp();
    addRevision();
}

void LogicMatchCard_Hero::stepWaiting() {
    // The countdown is 0 until the first return or revival sets it, so a new card, which starts
    // full, doesn't refill.
    if (_refill_hp_frame <= 0 || --_refill_hp_frame != 0) return;
    const IntFloat hp = std::min(_hp + getRefillHp(), CalcHp());
    // Renewed even when the hit points don't change, or the refill would stop for good once the
    // hero was full.
    renewRefillFrame();
    if (hp == _hp) return;
    _hp = hp;
    addRevision();
}

void LogicMatchCard_Hero::stepDead() {
    if (_revive_remain_frame <= 0) return;
    if (--_revive_remain_frame == 0) {
        renewRefillFrame();
        // The two factors multiply: a maximum of 1000 with a ratio of 0.5 and a rune rate of 1.2
        // revives the hero with 600.
        _hp = CalcHp() * ref_hero()->revive_hp_ratio * brain()->rune_param().hero_revive_hp_rate();
        _state = Const::HeroState_OnDeck_Alive;
        ++_revive_count;
    }
    // Raised in every frame of the countdown, not just at its end, since the remaining frames have
    // changed.
    addRevision();
}

void LogicMatchCard_Hero::doStep() {
    switch (_state) {
        case Const::HeroState_InField:
            stepInField();
            break;
        case Const::HeroState_OnDeck_Alive:
            stepWaiting();
            break;
        case Const::HeroState_OnDeck_Dead:
            stepDead();
            break;
    }
    // Skills step in every state, so they also cool down while the hero waits or is dead.
    for (const auto& skill : _skills)
        if (skill) skill->doStep();
}

void LogicMatchCard_Hero::hashState(StateHash& hash) const {
    LogicMatchCard::hashState(hash);
    hash.add(_state, _hp, _last_max_hp, _refill_hp_frame, _revive_remain_frame, _revive_count);
    for (const auto& skill : _skills)
        if (skill) skill->hashState(hash);
}

}  // namespace tarnhold
