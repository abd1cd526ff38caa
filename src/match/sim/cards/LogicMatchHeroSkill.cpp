/*
 * Tracks the charges of a hero's skill and the wait for the next one. For a timed skill, UseSkill
 * takes a charge and doStep counts down, adds one at zero and starts over while there is room. The
 * attack-count variant leaves doStep empty and gains its charges through ChargeCount. The rows are
 * looked up once, in the constructor, but getRefSkill picks among them by the castle's tier at
 * each call, so costs and times can change during a match. UseSkill takes a charge without
 * checking, so callers need canUse or CanUse first.
 */
#include "match/sim/cards/LogicMatchHeroSkill.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {
namespace {

// The same row for all castle tiers, or one for each.
std::array<Row<RefHeroSkill>, 3> skillRows(const LogicMatchBrain& brain, int actor_ref_id, Const::HeroSkillType type) {
    const bool use_challenge_data = brain.getMatchRoom().getUseDataType() != 0;
    auto row = [&](int id, int tier) { return RefHeroSkill::GetData(id, type, tier, use_challenge_data); };
    auto common = [&] { return row(0, 0); };

    Row<RefHeroSkill> all;
    switch (type) {
        case Const::HeroSkillType_Gather:
        case Const::HeroSkillType_CancelReturn:
        case Const::HeroSkillType_FocusMap:
        case Const::HeroSkillType_Unlock_Card:
            all = common();
            break;
        case Const::HeroSkillType_Return: {
            const int match_type = brain.getMatchType();
            // These modes try a row of their own under id 1 and fall back to the common one.
            if (match_type == GameConst::MatchType::challenge || match_type == GameConst::MatchType::co_op_pve)
                all = row(1, 0);
            if (!all) all = common();
            break;
        }
        default:
            all = row(actor_ref_id, 0);
            // A row for tier 0 serves all tiers; without it each tier is looked up by itself and
            // may come back empty.
            if (!all) return {row(actor_ref_id, 1), row(actor_ref_id, 2), row(actor_ref_id, 3)};
    }
    return {all, all, all};
}

float clampedRatio(int part, int whole) {
    // The division needs a whole other than 0, which both callers rule out beforehand.
    return std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.0f, 1.0f);
}

}  // namespace

LogicMatchHeroSkill::LogicMatchHeroSkill(LogicMatchBrain& brain, int actor_ref_id, Const::HeroSkillType type)
    : _brain(brain), _actor_ref_id(actor_ref_id), _type(type), _ref_skills(skillRows(brain, actor_ref_id, type)) {
    // The steps below read the row, so without one the object stays at its defaults, and its
    // creator has to test getRefSkill before using it.
    if (!getRefSkill()) return;
    ResetToStartupCoolTime();
    // The reset has raised the revision; a new skill starts at 0 again.
    _revision = 0;
    if (brain.getMatchType() == GameConst::MatchType::tutorial) SetUse();
}

const Row<RefHeroSkill>& LogicMatchHeroSkill::getRefSkill() const {
    return _ref_skills.at(_brain.getTier() - 1);
}

Const::HeroSkillType LogicMatchHeroSkill::getType() const {
    return Const::HeroSkillType{getRefSkill()->type};
}

int LogicMatchHeroSkill::getMana() const {
    const RefHeroSkill& row = *getRefSkill();
    if (row.type != Const::HeroSkillType_Unlock_Card) return row.mana;
    // Each use makes the next one dearer: with mana 2 and param1 1, the price after three uses is
    // 5.
    return row.mana + row.param1.toInt() * _use_count;
}

GameConst::CheckControlHeroResult::Enum LogicMatchHeroSkill::canUse() const {
    return CanUse() ? GameConst::CheckControlHeroResult::ok : GameConst::CheckControlHeroResult::cool_time;
}

int LogicMatchHeroSkill::getStackCountMax() const {
    int charges = basic_stack_count;
    if (_type == Const::HeroSkillType_Active && _actor_ref_id == Const::ActorID_Hero_Kali)
        charges = getRefSkill()->param4.toInt();
    if (_type == Const::HeroSkillType_Active && _actor_ref_id == Const::ActorID_Hero_Nalyn)
        charges = getRefSkill()->param2.toInt();
    // The row's number replaces the basic one, and the added charges go on top: 3 from the row and
    // 1 added make 4.
    return charges + _addictive_stack_count;
}

float LogicMatchHeroSkill::getCoolTimeRatio() const {
    // SetUse leaves a length of 0, which counts as a full gauge and must not reach the division.
    // Otherwise 75 frames left of 300 give 0.75.
    if (_cool_time_frame == 0 || _stack_count == 1) return 1;
    return clampedRatio(_cool_time_frame - _remain_cool_time, _cool_time_frame);
}

int LogicMatchHeroSkill::framesOf(IntFloat cool_time) const {
    // The rune's seconds go to the return skill alone, and to its startup time as well, since both
    // lengths are worked out here.
    if (getType() == Const::HeroSkillType_Return) cool_time += _brain.rune_param().return_cooltime();
    return _brain.getTimer().timeToFrameRound(cool_time);
}

int LogicMatchHeroSkill::coolTimeFrames() const {
    return framesOf(getRefSkill()->cool_time + _addictive_cooltimie);
}

void LogicMatchHeroSkill::ResetToStartupCoolTime() {
    // The added cool time isn't part of the startup wait; only coolTimeFrames includes it.
    _remain_cool_time = _cool_time_frame = framesOf(getRefSkill()->startup_cool_time);
    ++_revision;
}

void LogicMatchHeroSkill::ResetToCoolTime() {
    // A countdown that is still running is kept; a new one starts only from 0.
    if (_remain_cool_time < 1) _remain_cool_time = _cool_time_frame = coolTimeFrames();
    ++_revision;
}

void LogicMatchHeroSkill::UseSkill() {
    _cool_time_frame = coolTimeFrames();
    // Below the maximum a charge is on its way already, and its countdown goes on.
    if (_stack_count == getStackCountMax()) _remain_cool_time = _cool_time_frame;
    --_stack_count;
    // getMana takes the price of the card unlock from this count.
    ++_use_count;
    ++_revision;
}

void LogicMatchHeroSkill::doStep() {
    if (_remain_cool_time < 1) return;
    if (--_remain_cool_time == 0) {
        ++_stack_count;
        // The countdown is at 0 here, so ResetToCoolTime starts the next one. It raises the
        // revision itself, hence the return.
        if (_stack_count < getStackCountMax()) return ResetToCoolTime();
    }
    ++_revision;
}

void LogicMatchHeroSkill::SetUse() {
    // Charges beyond the first are kept; only an empty skill is lifted to 1.
    _stack_count = std::max(_stack_count, 1);
    _remain_cool_time = 0;
    _cool_time_frame = 0;
}

void LogicMatchHeroSkill::CoolTimeChangeDelta(float seconds) {
    // Negative seconds shorten the wait and positive ones lengthen it. What goes below 0 is
    // dropped: 30 frames left and a change of -50 end at 0, not at -20.
    _remain_cool_time += _brain.getTimer().timeToFrameRound(seconds);
    if (_remain_cool_time < 1) {
        if (_stack_count < _addictive_stack_count + 1) ++_stack_count;
        _remain_cool_time = 0;
    }
    ++_revision;
}

void LogicMatchHeroSkill::hashState(StateHash& hash) const {
    hash.add(_remain_cool_time, _cool_time_frame, _addictive_cooltimie, _use_count, _addictive_stack_count,
             _stack_count);
}

// ---- charged by attacks

int LogicMatchHeroSkill_AttackCount::getMaxCount() const {
    return getRefSkill()->param1.toInt();
}

void LogicMatchHeroSkill_AttackCount::ChargeCount() {
    // Attacks made while the charges are full don't count towards a later one.
    if (_stack_count == getStackCountMax()) return;
    // With a maximum of 5, the fifth attack adds the charge and the count starts again at 0.
    if (++_cur_count == getMaxCount()) {
        ++_stack_count;
        _cur_count = 0;
    }
    ++_revision;
}

void LogicMatchHeroSkill_AttackCount::UseSkill() {
    --_stack_count;
    // Attacks already counted towards the next charge are lost with the use.
    _cur_count = 0;
    ++_revision;
}

int LogicMatchHeroSkill_AttackCount::getRemainCoolTime() const {
    // The unit here is attacks, not frames: 2 of 5 made leaves 3.
    return _stack_count == _addictive_stack_count + 1 ? 0 : getMaxCount() - _cur_count;
}

float LogicMatchHeroSkill_AttackCount::getCoolTimeRatio() const {
    // Also keeps a maximum of 0 out of the division.
    if (getMaxCount() == 0 || _stack_count > 0) return 1;
    return clampedRatio(_cur_count, getMaxCount());
}

void LogicMatchHeroSkill_AttackCount::hashState(StateHash& hash) const {
    LogicMatchHeroSkill::hashState(hash);
    hash.add(_cur_count);
}

}  // namespace tarnhold
