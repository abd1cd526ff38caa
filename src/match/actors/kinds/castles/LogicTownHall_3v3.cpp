/*
 * Runs matches in which main castles bring side castles onto the field, and these change hands
 * instead of dying. One main castle per team places that team's side castles as it spawns. A side
 * castle that is beaten refills part of its hit points, goes over to the attacker's team and sits
 * out a cool time, during which it takes no damage, holds no ground and sends no minions. Its
 * waves follow the match's countdown, so their frame numbers fall as the match goes on. The
 * neutral kind keeps separate hit points against each team until one of them breaks it.
 */
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"

#include <algorithm>

#include "core/constants/MatchConfigKeys.h"
#include "core/constants/MatchConst.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

namespace {

bool isTeamMatch(const LogicMatchRoom& room) {
    return room.getMatchType() == GameConst::MatchType::team_3v3;
}

namespace Team = Const::MatchConfig_Team3v3;
namespace Rule = Const::MatchConfig_1v1_3v3_Rule;

// A setting that team matches have for themselves.
float setting(const LogicMatchRoom& room, int of_team_match, int of_others) {
    // The match type picks the key first, so just one of the two settings is read.
    return RefMatchConfig::GetValue(isTeamMatch(room) ? of_team_match : of_others);
}

}  // namespace

// The main castle

void LogicTownHall_3v3_Main::init() {
    LogicTownHall::init();
    _3v3_rule_domination_range = RefMatchConfig::GetValueIntFloat(Rule::castle_domination_range);
    _3v3_rule_unit_spawn_range = RefMatchConfig::GetValueIntFloat(Rule::castle_unit_spawn_range);
}

void LogicTownHall_3v3_Main::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicTownHall::spawn(position, cell_position, field);
    // Without this check each member's castle would place the same side castles again, one on top
    // of the other.
    if (_owner_brain != _match_room->getBrains(_team_type).at(0)) return;  // one member's castle does it for all
    for (const Row<RefMatchCastlePos>& place : _domination_data->ref_map()->castle_pos_3v3)
        if (place->team_type == _team_type && place->role_type != Const::CastlePos_RoleType_Castle)
            spawnSideCastle(*place);
}

void LogicTownHall_3v3_Main::spawnSideCastle(const RefMatchCastlePos& place) {
    const int ref_id = isTeamMatch(*_match_room) ? Const::ActorID_3v3_TownHall_Sub : Const::ActorID_1v1_TownHall_Sub;
    // The side castle gets a card of its own with the main castle's level, so both start equally
    // strong in level.
    const auto card = makeShared<LogicMatchCard>(_match_card->getOwner(), -1, ref_id, _match_card->getLevel());
    _owner_brain->SpawnCard(card, Vector2::fromInts(place.pos_x, place.pos_y));
}

// Which of the two ranges follows the rule depends on the match.
IntFloat LogicTownHall_3v3_Main::getDominationRange() const {
    return isTeamMatch(*_match_room) ? _3v3_rule_domination_range : _ref_data->domination_range;
}

// The reverse of getDominationRange(): here team matches use the actor's own data and the others
// take the rule's value.
IntFloat LogicTownHall_3v3_Main::getUnitSpawnRange() const {
    return isTeamMatch(*_match_room) ? _ref_data->unit_spawn_range : _3v3_rule_unit_spawn_range;
}

bool LogicTownHall_3v3_Main::CanAttack(const LogicActor& target) const {
    // Side castles are ruled out before the base is asked. Their own CanAttack() rules out main
    // castles in turn, so the two kinds never pick each other as targets.
    return !dynamic_cast<const LogicTownHall_3v3_Sub*>(&target) && LogicTownHall::CanAttack(target);
}

// Side castles

void LogicTownHall_3v3_Sub::init() {
    LogicTownHall::init();
    _is_changing_team = false;
    // The setting is a point on the countdown, not a delay. If 3600 frames remain and the setting
    // comes to 3000, the first wave is due after 600 frames, and 600 is also the length of the
    // first interval.
    _next_spawn_minion_frame =
        timer().timeToFrameRound(setting(*_match_room, Team::spawn_minion_first_time, Rule::spawn_minion_first_time));
    _spawn_minion_frame = _match_room->getMatchRemainFrame() - _next_spawn_minion_frame;
    setMinions(1);
}

// Chooses the actor and number for the coming waves. The tier must be 1 to 3, since tier - 1
// indexes the tables: init() passes 1 and an upgrade passes 2 or 3.
void LogicTownHall_3v3_Sub::setMinions(int tier) {
    struct Keys {
        int actor, count;
    };
    static constexpr Keys of_team_match[] = {{Team::spawn_minion_tier_1_actor, Team::spawn_minion_tier_1_count},
                                             {Team::spawn_minion_tier_2_actor, Team::spawn_minion_tier_2_count},
                                             {Team::spawn_minion_tier_3_actor, Team::spawn_minion_tier_3_count}};
    static constexpr Keys of_others[] = {{Rule::spawn_minion_tier_1_actor, Rule::spawn_minion_tier_1_count},
                                         {Rule::spawn_minion_tier_2_actor, Rule::spawn_minion_tier_2_count},
                                         {Rule::spawn_minion_tier_3_actor, Rule::spawn_minion_tier_3_count}};
    const Keys& keys = (isTeamMatch(*_match_room) ? of_team_match : of_others)[tier - 1];
    _next_spawn_minion_ref_id = toInt32(RefMatchConfig::GetValue(keys.actor));
    _next_spawn_minion_count = toInt32(RefMatchConfig::GetValue(keys.count));
}

void LogicTownHall_3v3_Sub::OnTownHallUpgraded() {
    LogicTownHall::OnTownHallUpgraded();
    const int tier = _owner_brain->getTier();
    // Any other tier leaves the current minions as they are.
    if (tier == 2 || tier == 3) setMinions(tier);
}

void LogicTownHall_3v3_Sub::doStep() {
    LogicTownHall::doStep();
    // Comes before the wave check, so a castle whose cool time runs out in this frame can still
    // send a wave due in the same frame.
    stepTeamChange();
    // The frames must match exactly. Only spawnMinionWave() moves the due frame on, so if the
    // countdown jumped past it, no further wave would come.
    if (_match_room->getMatchRemainFrame() == _next_spawn_minion_frame) spawnMinionWave();
}

// Fighting

bool LogicTownHall_3v3_Sub::CanAttack(const LogicActor& target) const {
    return !dynamic_cast<const LogicTownHall_3v3_Main*>(&target) && CanAttackCustom(target);
}

// It shoots while it upgrades.
void LogicTownHall_3v3_Sub::updateCommandUpgrade() {
    LogicTownHall::updateCommandUpgrade();
    updateCommandGuard();
}

bool LogicTownHall_3v3_Sub::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type,
                                      bool is_dispersion) {
    // The invisibility that startDead() puts on also shields the castle: until it ends, hits are
    // turned away before the base sees them.
    if (getBuffManager().hasBuff(_buff_id_1, Const::BuffType_Invisible)) return false;
    return LogicTownHall::AddDamage(attacker, damage, damage_type, false);
}

// Changing hands

void LogicTownHall_3v3_Sub::startDead(LogicActor& attacker) {
    // Takes the place of dying. The castle keeps its place on the field and comes back with a
    // share of its hit points: a maximum of 2000 and a ratio of 0.5 give 1000.
    const int frames = timer().timeToFrameRound(setting(*_match_room, Team::occupy_cool_time, Rule::occupy_cool_time));
    _hp = getHpMax() * IntFloat(setting(*_match_room, Team::occupy_hp_ratio, Rule::occupy_hp_ratio));
    ++_revision;
    // The move to the attacker's team goes before the buffs, because they are given in the name of
    // _team_type.
    _field->changeActorTeamType(*this, attacker.getTeamType());
    AddBuffEffect(_team_type, _id, _buff_id_1, Const::BuffType_Invisible, frames, IntFloat::one, {});
    AddBuffEffect(_team_type, _id, _buff_id_2, Const::BuffType_Stun, frames, IntFloat::one, {});
    // One count runs down while the other keeps the full length, which getChangeTeamRatio() needs
    // as its divisor.
    _invisible_frame = _remain_invisible_frame = frames;
    releaseAttackTarget();
    updateForRevealData_InActivating();
    _is_changing_team = true;
}

// What it sees, and the ground around it, go over to the new team.
void LogicTownHall_3v3_Sub::changeTeamType(Const::TeamType target_team_type) {
    // The order matters: the fog data is taken out while the castle still has its old team, and
    // registered again only after _team_type and _match_fog_team are the new ones. Otherwise the
    // old team would keep the sight.
    unregisterFogRevealData();
    // The first member of the new team becomes the owner, whoever struck the last blow. Level and
    // tier are read from this member from now on.
    _owner_brain = _match_room->getBrains(target_team_type).at(0);
    _team_type = Const::TeamType{target_team_type};
    forgetPredictedDamage();  // shots on their way no longer find it, and would never take theirs back
    _match_fog_team = _match_fog->getTeamData(target_team_type);
    registerFogRevealData();
    _domination_data->UpdateRevisionAll();
    ++_revision;
}

// The end is handled one step after the count reaches zero. With 2 frames, the first step leaves
// 1, the second leaves 0, and the third refreshes sight and ground. By then IsChangingTeam() is
// false, so the ranges read are the full ones again.
void LogicTownHall_3v3_Sub::stepTeamChange() {
    if (_remain_invisible_frame >= 1) {
        --_remain_invisible_frame;
    } else if (_is_changing_team) {
        updateForRevealData_Activated();
        updateDominationFog();
        _domination_data->UpdateRevisionAll();
        _is_changing_team = false;
    }
}

// Runs from 0 to 1 over the cool time: with 225 of 300 frames left it is 0.25. Ask for it only
// once a capture has set _invisible_frame, the divisor.
float LogicTownHall_3v3_Sub::getChangeTeamRatio() const {
    return 1.0f - static_cast<float>(_remain_invisible_frame) / static_cast<float>(_invisible_frame);
}

IntFloat LogicTownHall_3v3_Sub::getDominationRange() const {
    // A range of zero keeps the new team from gaining ground here before the cool time is over.
    return IsChangingTeam() ? IntFloat::zero : _ref_data->domination_range;
}

IntFloat LogicTownHall_3v3_Sub::getUnitSpawnRange() const {
    return IsChangingTeam() ? IntFloat::zero : _ref_data->unit_spawn_range;
}

// Minions

float LogicTownHall_3v3_Sub::getSpawnMinionRatio() const {
    // Both numbers are on the countdown, so the difference is the wait that is left. With 2550
    // frames to go, a wave due at 2400 and an interval of 600, 150 remain and the ratio is 0.75.
    const int remaining = _match_room->getMatchRemainFrame() - _next_spawn_minion_frame;
    return 1.0f - static_cast<float>(remaining) / static_cast<float>(_spawn_minion_frame);
}

void LogicTownHall_3v3_Sub::spawnMinionWave() {
    const Row<RefActor> minion = RefActor::GetActor(_next_spawn_minion_ref_id);
    // A neutral castle, one in its cool time or one without a known minion skips the wave. It
    // isn't made up for later, as the schedule below moves on regardless.
    if (_team_type != LogicField::neutral_team && minion && !IsChangingTeam())
        for (int i = 0; i < _next_spawn_minion_count; ++i) spawnMinion(minion, i);
    _spawn_minion_frame = timer().timeToFrameRound(
        setting(*_match_room, Team::spawn_minion_next_add_time, Rule::spawn_minion_next_add_time));
    // Subtracted because the countdown falls: after a wave at 3000, an interval of 900 puts the
    // next one at 2100.
    _next_spawn_minion_frame -= _spawn_minion_frame;
}

void LogicTownHall_3v3_Sub::spawnMinion(const Row<RefActor>& minion, int place_in_wave) {
    // Puts the minion just in front of the castle, edge to edge. The minion's radius is scaled by
    // the grid size before it is added to the castle's.
    Vector2 offset = _look_dir * (_radius + minion->radius * _measurement->grid_size.x);
    // Keeps the wave from standing on a single point: the third minion, with index 2, is shifted
    // by 0.2.
    offset.x += IntFloat::fromInt(place_in_wave) * IntFloat(0.1);
    Ptr<NavMesh2D_Triangle> triangle;
    Vector2 place;
    // Without a free place on the mesh this minion is left out, and the rest of the wave still
    // tries.
    if (!_nav_mesh->FindClosestSafePosition(getCurrentPos() + offset, triangle, place)) return;
    // The level comes from the present owner's castle card, so waves after a capture go by the new
    // owner's level. That owner must have the card.
    const int level = _owner_brain->FindBattleCardItem(Const::ActorID_TownHall)->level;
    const auto card = makeShared<LogicMatchCard>(&_owner_brain->getCardDeck(), -1, minion->id, level);
    _owner_brain->SpawnCard(card, place)->setNonePopulation(true);
}

void LogicTownHall_3v3_Sub::hashState(StateHash& hash) const {
    LogicTownHall::hashState(hash);
    // The two interval lengths are left out: they serve the progress ratios, and the wave's is set
    // anew before the schedule uses it.
    hash.add(_remain_invisible_frame, _is_changing_team, _next_spawn_minion_frame, _next_spawn_minion_ref_id,
             _next_spawn_minion_count);
}

// The neutral side castle

void LogicTownHall_3v3_Sub_NoTeam::init() {
    LogicTownHall_3v3_Sub::init();
    _hp = getHpMax();
    // Each team faces the full maximum, not a part of it.
    _team_hp.fill(_hp);
    _team_hp_max.fill(_hp);
}

void LogicTownHall_3v3_Sub_NoTeam::decreaseHp(IntFloat damage, LogicActor& attacker) {
    if (_team_type != LogicField::neutral_team) return LogicTownHall_3v3_Sub::decreaseHp(damage, attacker);
    // While the castle is neutral, a hit counts only against the attacker's team. Of 1000 points,
    // 600 damage by one team and 500 by the other leave 400 and 500, and the castle stands. The
    // team must be 0 or 1, as at() throws on others.
    IntFloat& hp = _team_hp.at(attacker.getTeamType());
    hp -= damage;
    // _hp stays full until one team has broken its count, and only then drops to zero.
    if (hp <= IntFloat::zero) _hp = _predicted_damage = {};
    ++_revision;
}

bool LogicTownHall_3v3_Sub_NoTeam::isDead() const {
    return std::ranges::any_of(_team_hp, [&](IntFloat hp) { return hp - _predicted_damage <= IntFloat::zero; });
}

void LogicTownHall_3v3_Sub_NoTeam::despawn() {
    LogicTownHall_3v3_Sub::despawn();
    // With the counts at zero, isDead() holds true for a castle that has left the field.
    _team_hp = {};
}

float LogicTownHall_3v3_Sub_NoTeam::GetHpRatio(int team) const {
    const float ratio = GetTeamHp(team).toFloat() / GetTeamHpMax(team).toFloat();
    // Rounds to whole percents, with halves going to the even one: 0.125 becomes 12.5, then 12,
    // and gives 0.12.
    return static_cast<float>(roundHalfEven(ratio * 100.0) / 100.0);
}

void LogicTownHall_3v3_Sub_NoTeam::hashState(StateHash& hash) const {
    LogicTownHall_3v3_Sub::hashState(hash);
    hash.add(_team_hp[0], _team_hp[1]);
}

// The camp

IntFloat LogicCamp_3v3::GetBuildingTime() const {
    // The building time is taken from the actor's training time.
    return _ref_data->training_time;
}

}  // namespace tarnhold
