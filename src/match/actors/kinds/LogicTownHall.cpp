/*
 * Gives a shooting building timed tier upgrades, sudden death and variants for challenges. An
 * upgrade is a command that takes the place of guarding: a frame counter blocks attacks while it
 * runs, and at its end the match room gets the tier and the guard command starts again. Sudden
 * death runs beside the commands in doStep() and sends its ticks through the virtual AddDamage(),
 * so a variant that overrides this method decides about them too.
 */
#include "match/actors/kinds/LogicTownHall.h"

#include "core/constants/ConfigKeys.h"
#include "core/constants/MatchConfigKeys.h"
#include "core/constants/MatchConst.h"
#include "match/StateHash.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeMode.h"

namespace tarnhold {

void LogicTownHall::init() {
    LogicDefenseTower::init();
    const int match_type = _match_room->getMatchType();
    if (match_type == GameConst::MatchType::challenge || match_type == GameConst::MatchType::single_mode) revealField();
}

void LogicTownHall::revealField() {
    using namespace LogicMatchConst;
    // A castle without a team fog has nothing to uncover.
    if (!_match_fog_team) return;
    _match_fog_team->getLayer(FogLayer::unit_ground).setRevealAll(true);
    _match_fog_team->getLayer(FogLayer::unit_air).setRevealAll(true);
}

std::unique_ptr<LogicMatchActorParam> LogicTownHall::CreateBattleParam() {
    return std::make_unique<LogicMatchCastleParam>(_owner_brain->getMatchType(), _owner_brain->getTeamType(),
                                                   GetCurrentTier(), *_match_room);
}

void LogicTownHall::doStep() {
    LogicDefenseTower::doStep();
    if (_sudden_death_mode) ApplySuddenDeathModeDamage();
}

// Tiers

float LogicTownHall::getUpgradeRatio() const {
    // With 30 of 120 frames left this is 0.75. A castle that has never upgraded has 0 of 1 left
    // and gives 1, without a division by zero.
    return 1.0f - static_cast<float>(_upgrade_remain_frame) / static_cast<float>(_upgrade_time_frame);
}

// Needs at least one frame, since the update decrements before it compares with 0.
void LogicTownHall::startCommandUpgrade(int frames, int tier) {
    setCommand(LogicActorCommand(Const::CommandType::Upgrade), &LogicTownHall::updateCommandUpgrade);
    _upgrade_time_frame = _upgrade_remain_frame = frames;
    _upgrade_tier = tier;
    // The castle can't attack while it upgrades, so it must not hold on to a target.
    _attack_target = nullptr;
    ++_revision;
    raise(LogicEventConst::Actor::start_townhall_upgrade);
}

void LogicTownHall::updateCommandUpgrade() {
    // Raised in every frame of the upgrade, so a reader that compares revisions sees the progress.
    ++_revision;
    if (--_upgrade_remain_frame != 0) return;
    // The counter is 0 by now, so isUpgrading() is already false when the match room and the
    // event's listeners are called.
    cancelCommand();
    _match_room->onTownHallUpgraded(*this, _upgrade_tier);
    raise(LogicEventConst::Actor::end_townhall_upgrade);
    startCommandGuard();
}

void LogicTownHall::SetUpgradeTime(float seconds) {
    // Both counters restart together, which puts the ratio back to 0. The command and the tier
    // stay as they are.
    _upgrade_time_frame = _upgrade_remain_frame = timer().timeToFrameRound(seconds);
    ++_revision;
}

// Goes around the command: no countdown and no start or end event from here.
void LogicTownHall::SetTierForce(int tier) {
    _upgrade_tier = tier;
    _match_room->TownHallUpgradedForce(*this, tier);
}

// Sudden death: one tick a second, so that the castle falls within its time.

void LogicTownHall::StartSuddenDeathMode() {
    _sudden_death_mode = true;
    // The first tick falls a second after the start.
    _remain_sudden_death_mode_damage_frame = timer().timeToFrameRound(1.0f);
    const bool is_challenge = _match_room->getMatchType() == GameConst::MatchType::challenge;
    const IntFloat hp = RefActorBasePower::Get(*_ref_data, 3, _match_card->getLevel(), is_challenge)->hp;
    // Spreads the hit points over the duration: 6000 over a product of 60 gives 100 a tick, before
    // the rune rate.
    _sudden_death_mode_damage =
        hp / (IntFloat::fromInt(_match_room->getConfig_SuddenDeathTime()) * timer().interval_ifloat);
    raise(LogicEventConst::Actor::start_sudden_death_mode);
}

void LogicTownHall::ApplySuddenDeathModeDamage() {
    if (--_remain_sudden_death_mode_damage_frame != 0) return;
    // Armed again for the next tick, as the counter only fires on reaching exactly 0.
    _remain_sudden_death_mode_damage_frame = timer().timeToFrameRound(1.0f);
    // A rune value of -0.1 turns a tick of 100 into 90.
    const IntFloat rate = IntFloat::one + _owner_brain->rune_param().castle_suddendeath_damage();
    // The castle counts as its own attacker, which LogicTownHall_Orc::AddDamage() tells apart from
    // a real one.
    AddDamage(*this, _sudden_death_mode_damage * rate, Const::DamageType_SuddenDeath, false);
}

// Fighting

bool LogicTownHall::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type,
                              bool is_dispersion) {
    // The caller's is_dispersion is dropped; the base gets false in all cases.
    return LogicDefenseTower::AddDamage(attacker, damage, damage_type, false);
}

bool LogicTownHall::CanAttack(const LogicActor& target) const {
    // The upgrade block sits outside CanAttackCustom(), so a derived castle can change its choice
    // of targets there and still hold fire during an upgrade.
    return !isUpgrading() && CanAttackCustom(target);
}

bool LogicTownHall::CanAttackCustom(const LogicActor& target) const {
    return LogicDefenseTower::CanAttack(target);
}

Vector2 LogicTownHall::GetClosestOutline(Vector2 source, bool steppable_only) const {
    const NavMesh2D_Obstacle::Bound& bound = _nav_mesh_obstacle->bound;
    // Clamps the source to the rectangle widened by outline_offset. With x bounds of 0 and 100, a
    // source at 150 ends at 110, while a point already inside the widened rectangle comes back
    // unchanged. steppable_only makes no difference.
    return {RVOMath::clamp(source.x, bound.left - outline_offset, bound.right + outline_offset),
            RVOMath::clamp(source.y, bound.low - outline_offset, bound.high + outline_offset)};
}

Vector2 LogicTownHall::getEnterancePosition() const {
    const NavMesh2D_Obstacle::Bound& bound = _nav_mesh_obstacle->bound;
    // The middle of the low edge, moved 8 units outward.
    return {(bound.left + bound.right) / IntFloat::two, bound.low - IntFloat::fromInt(8)};
}

void LogicTownHall::startDead(LogicActor& attacker) {
    enterDead(attacker);
}

void LogicTownHall::startDisappear() {
    // The handler has an empty body, so running it doesn't take the castle away.
    setStateHandle(0, &LogicTownHall::processDisappear);
}

void LogicTownHall::hashState(StateHash& hash) const {
    LogicDefenseTower::hashState(hash);
    hash.add(_upgrade_remain_frame, _upgrade_tier, _remain_sudden_death_mode_damage_frame, _sudden_death_mode_damage);
}

// Challenges and guild raids

void LogicTownHall_ChallengePlayer::init() {
    LogicTownHall::init();
    namespace Config = GameConst::ChallengeMode::Config;
    // Read once here, because the range getters only return these fields.
    _townhall_sightrange = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Chellenge_Castle_SightRange);
    _challenge_domination_range = RefChallengeModeConfig::GetValueIntFloat(Config::challenge_domination_range);
    _challenge_unit_spawn_range = RefChallengeModeConfig::GetValueIntFloat(Config::challenge_spawn_range);
}

void LogicTownHall_Orc::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicTownHall_ChallengePlayer::spawn(position, cell_position, field);
    // init() does this only in challenge and single mode; here it doesn't depend on the match
    // type.
    revealField();
}

// It only learns who hit it, and uncovers the attacker.
bool LogicTownHall_Orc::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type,
                                  bool is_dispersion) {
    // Its own sudden death ticks arrive here as well and must not uncover the castle itself.
    if (&attacker != this) attacker.RevealForAttack(2.5f);
    _last_attacked_actor_link.setup(&attacker);
    // The base isn't called, so no hit points are taken off.
    return false;
}

}  // namespace tarnhold
