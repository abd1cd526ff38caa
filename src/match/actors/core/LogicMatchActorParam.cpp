/*
 * Turns a card's values, the actor's buffs and the runes and abilities of its brain into final hit
 * points, attack power, attack speed and move speed. Build runs four virtual steps, and each
 * starts again from the base value, so it can be repeated after a buff change without bonuses
 * piling up. Bonuses inside one bracket add up, while separate brackets multiply. Heroes and
 * castles run the common formula first and multiply their runes on top; some castles take table
 * values or a locked maximum instead.
 */
#include "match/actors/core/LogicMatchActorParam.h"

#include "core/constants/MatchConst.h"
#include "match/actors/core/LogicBuffManager.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefSingleMode.h"

namespace tarnhold {

namespace {

// A maximum that damage is not expected to use up, for castles that should not fall.
constexpr IntFloat unreachable_hp = IntFloat::fromInt(1000000000);

bool isCoop(int match_type) {
    return match_type == GameConst::MatchType::co_op_pve || match_type == GameConst::MatchType::guild_coop_pve;
}

// In single mode the opponent's castle falls only where it is the stage's objective.
bool isStageCastleLocked(const LogicMatchRoom& room) {
    const auto* info = room.getCreateInfo<LogicMatchRoomCreateInfo_SingleMode>();
    // Rooms created for another mode have no such info, and their castles count as not locked.
    if (!info) return false;
    const Row<RefSingleMode> stage = RefDataManager::GetRefData<RefSingleMode>(
        RefSingleMode::MakeKey(info->getSingleModeChapterID(), info->getSingleModeStageID()));
    // Both conditions must hold for the castle to be open: a time attack stage whose parameter is
    // 2 still locks it.
    return stage->battle_end_type != GameConst::SingleMode::BattleEndType::oppence_time_attack ||
           stage->battle_end_param != 1;
}

}  // namespace

// Every actor

void LogicMatchActorParam::Build(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                 const LogicBuffManager& buffs) {
    // None of the steps here reads the result of another, so their order carries no meaning.
    CalcAttackPower(brain, card, buffs);
    CalcMaxHp(brain, card, buffs);
    CalcAttackSpeed(brain, card, buffs);
    CalcMoveSpeed(brain, card, buffs);
}

void LogicMatchActorParam::CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                           const LogicBuffManager& buffs) {
    // Both buff types share one bracket: a card value of 100 with buffs of 0.2 and 0.1 gives 100 *
    // 1.3 = 130.
    attack_power = card.CalcAttackPower() *
                   (IntFloat::one + buffs[Const::BuffType_AttackPower] + buffs[Const::BuffType_Ability_AttackPower]);
}

void LogicMatchActorParam::CalcMaxHp(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                     const LogicBuffManager& buffs) {
    hp_max = card.CalcHp() * (IntFloat::one + buffs[Const::BuffType_Hp_Max] + buffs[Const::BuffType_Ability_Hp_Max]);
}

void LogicMatchActorParam::CalcAttackSpeed(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                           const LogicBuffManager& buffs) {
    // There is no card value in this one. It is a plain factor around 1, so a buff of -0.3 gives
    // 0.7.
    attack_speed = IntFloat::one + buffs[Const::BuffType_AttackSpeed];
}

void LogicMatchActorParam::CalcMoveSpeed(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                         const LogicBuffManager& buffs) {
    // The base comes from the actor's reference row and not from a calculation of the card: 2 with
    // a buff of -0.25 gives 1.5.
    move_speed = card.getRefActor()->move_speed * (IntFloat::one + buffs[Const::BuffType_MoveSpeed]);
}

// Spells

void LogicMatchSpellParam::CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                           const LogicBuffManager& buffs) {
    attack_power = card.CalcAttackPower();
    // Lasting spells keep the bare card value; neither buffs nor the spell ability change it.
    if (rolltype == Const::ActorRoleType_Spell_Lasting) return;
    // The ability joins the buffs in the same bracket, so 0.2 from a buff and 0.1 from the ability
    // make 1.3 and not 1.32.
    attack_power *= IntFloat::one + buffs[Const::BuffType_AttackPower] + buffs[Const::BuffType_Ability_AttackPower] +
                    brain->getAbilityParam1(GameConst::MatchAbility::Type::spell_buff);
}

// Heroes

void LogicMatchHeroParam::CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                          const LogicBuffManager& buffs) {
    LogicMatchActorParam::CalcAttackPower(brain, card, buffs);
    // Here the bonuses multiply: 120 after buffs, with 0.1 from the artifact and 0.05 from the
    // rune, becomes 120 * 1.1 * 1.05 = 138.6.
    attack_power = attack_power *
                   (IntFloat::one + brain->getAbilityParam1(GameConst::MatchAbility::Type::artifact_buff_hero)) *
                   (IntFloat::one + brain->rune_param().hero_attack_power());
}

void LogicMatchHeroParam::CalcMoveSpeed(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                        const LogicBuffManager& buffs) {
    LogicMatchActorParam::CalcMoveSpeed(brain, card, buffs);
    move_speed *= IntFloat::one + brain->rune_param().hero_move_speed();
}

// Castles

LogicMatchCastleParam::LogicMatchCastleParam(Const::MatchType match_type, Const::TeamType team_type, int tier,
                                             const LogicMatchRoom& match_room)
    : match_type(match_type), team_type(team_type) {
    // The lock is set at construction, ahead of the first Build, which then leaves the maximum
    // alone. In single mode team 0 is never locked here, in the tutorial both sides are, and in
    // the other modes CalcMaxHp decides.
    if (match_type == GameConst::MatchType::single_mode) {
        if (team_type != 0 && isStageCastleLocked(match_room)) LockHpMax(unreachable_hp);
    } else if (match_type == GameConst::MatchType::tutorial) {
        LockHpMax(team_type == 0 ? unreachable_hp : IntFloat::fromInt(10000));
    }
}

// A later call can still replace the value; the lock holds back only CalcMaxHp.
IntFloat LogicMatchCastleParam::LockHpMax(IntFloat value) {
    hp_lock = true;
    return hp_max = value;
}

void LogicMatchCastleParam::CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                            const LogicBuffManager& buffs) {
    // The co-op opponent's castle takes its power from the tier alone, without card, buffs or
    // runes.
    if (isCoop(match_type) && team_type == 1) {
        attack_power = RefCoopPvEWaveAICastle::getAttackPower(brain->getTier());
        return;
    }
    LogicMatchActorParam::CalcAttackPower(brain, card, buffs);
    attack_power *= IntFloat::one + brain->rune_param().castle_attack_power();
}

void LogicMatchCastleParam::CalcMaxHp(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                                      const LogicBuffManager& buffs) {
    // Must stay first, or the next Build would overwrite the locked value.
    if (hp_lock) return;
    const int tier = brain->getTier();
    const bool is_last_challenge = match_type == GameConst::MatchType::challenge && tier == 3 && team_type == 1;
    // In co-op the castles of both teams take the table value, whereas the attack power table
    // above serves team 1 only. In a challenge it needs tier 3 and team 1 together.
    if (isCoop(match_type) || is_last_challenge) {
        hp_max = RefCoopPvEWaveAICastle::getMaxHp(tier);
        return;
    }
    LogicMatchActorParam::CalcMaxHp(brain, card, buffs);
    // Runes multiply what the buffs have given: 1000 * 1.2 with a rune of 0.1 is 1320.
    hp_max *= IntFloat::one + brain->rune_param().castle_max_hp();
}

}  // namespace tarnhold
