/*
 * Runs the common part of an actor's life: create binds it to its card, room and data row, spawn
 * puts it on the field, doStep advances it by one frame, and despawn takes it off. RecalcStats
 * derives the fighting values from the row, the card and the buffs, and getters and attacks read
 * those results. The fog methods register what the actor lets a team see and ask whether it is
 * seen itself. create must come first, since the later stages use pointers that it sets.
 */
#include "match/actors/core/LogicActor.h"

#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/rvo/Agent.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// Defined here because the header only forward-declares the fog type held by unique_ptr, which
// must be complete to be destroyed.
LogicActor::LogicActor() = default;
LogicActor::~LogicActor() = default;

// Life

void LogicActor::create(const Shared<LogicMatchCard>& card, Const::TeamType team_type, int id) {
    _match_card = card;
    // Each step leads to the next: the card gives the owner's brain, the brain its room, and the
    // room the rest.
    _owner_brain = &card->getOwner()->getMatchBrain();
    _match_room = &_owner_brain->getMatchRoom();
    _frame_timer = &_match_room->getTimer();
    _domination_data = &_match_room->getDominationData();
    _match_fog = &_match_room->getMatchFog();
    _match_fog_team = _match_fog->getTeamData(team_type);
    _measurement = &_match_room->getField().getMeasurement();
    _event_bridge = std::make_unique<LogicEventBridge>();
    _team_type = team_type;
    _id = id;

    _ref_data = card->getRefActor();
    const RefActor& row = *_ref_data;
    _attack_type = row.attack_type;
    _is_air_unit = row.is_air_unit;
    _is_obstacle = card->isObstacle();
    _can_attack_air_unit = row.can_attack_air_unit;
    _can_attack_ground_unit = row.can_attack_ground_unit;
    // The mask keeps the shift below 32; team 2 gives 4.
    _wall_mask = 1 << (team_type & 31);
    _radius = row.radius * _measurement->grid_size.x;
    _agent_mass = row.mass;
    // The first entry is there even for a hit_time of zero, as RecalcStats writes to index 0
    // unchecked.
    _hit_delay_times = {row.hit_time};
    if (row.hit_time2 > IntFloat::zero) _hit_delay_times.push_back(row.hit_time2);

    _buff_manager.reset(*this);
    // Needs the card, the row, the hit times and the reset buffs from above, and builds
    // battle_param, from which the next line gets the hit points.
    RecalcStats();
    _hp = getTeamHpMax();
    ++_revision;
    init();
}

void LogicActor::init() {
    stop();
    const auto room_seed = static_cast<std::uint32_t>(_match_room->getMatchID());
    // Added as unsigned, so that a large match id wraps instead of overflowing; match 1000 and
    // actor 7 seed with 1007.
    _random = PrivateRandom(static_cast<std::int32_t>(room_seed + static_cast<std::uint32_t>(_id)));
    // ProcessDeploy tests this frame for equality, so the start is announced in that one frame
    // only.
    deploy_start_frame = currentFrame() + 1;
    deploy_end_frame = timer().futureFrameRound(_owner_brain->preTranslateDeployDuration(*_ref_data));
    _look_dir = opponentTeamDirection();
}

void LogicActor::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    _has_left = false;
    spawnAgent(field, position);
    _field = &field;
    _cell_position = cell_position;
    // Actor 12 of team 1 gets 121; ids stay distinct while team types lie between 0 and 9.
    if (_rvo_agent) _rvo_agent->agent_id = _team_type + _id * 10;
    _reserved_damage_list.clear();
    cur_state_handle = nullptr;
    cur_command_handle = nullptr;
    next_attackable_frame = 0;
    _owner_brain->OnCompleteSpawnActor(*this);
    _spawn_frame = field.getFrame();
    // Creation comes before registration, which skips data that doesn't exist.
    createFogRevealData();
    registerFogRevealData();
}

// Buffs come first, then damage that falls due, so that commands and states act on the result of
// both in the same frame. ProcessEtc is last and tests visibility where the step has left the
// actor.
void LogicActor::doStep() {
    ProcessBuffEffect();
    ProcessDelayedDamage();
    ProcessDelayedAbility();
    ProcessCommand();
    ProcessState();
    ProcessEtc();
}

void LogicActor::despawn() {
    NavMesh2D_Agent::despawn();
    if (isSpell()) raise(LogicEventConst::Actor::spell_despawn);
    _buff_manager.reset(*this);
    // From here on isDespawn answers true, which also keeps the projectile manager from firing
    // this actor's waiting shots.
    _actor_state = Const::ActorState_Despawn;
    ++_revision;
    // The lingering reveal has bounds of its own, so it doesn't depend on the data unregistered
    // next.
    Reveal_at_Despawn();
    unregisterFogRevealData();
    _has_left = true;
}

// It takes no more steps, but its last blows may still bring it reflected damage and buffs. Views may have left a
// link to it in a handler.
void LogicActor::dropLinks() {
    _attack_target = _cur_command.target_actor = nullptr;
    _reserved_damage_list.clear();
    _buff_manager.dropEffects();
    _buff_provocation = {};
    *_event_bridge = {};
}

// Identity

std::string LogicActor::getActorData() const {
    return _ref_data->actor_data;
}

Const::TeamType LogicActor::getOpponentTeamType() const {
    return _match_room->getOpponentTeamType(_team_type);
}

int LogicActor::getRefId() const {
    return _ref_data->id;
}

Const::ActorType LogicActor::getActorType() const {
    return Const::ActorType{_ref_data->type};
}

bool LogicActor::isMinion() const {
    const int id = getRefId();
    // Relies on the tier ids being numbered in a row, with no other actor between them; both ends
    // count.
    return id >= Const::ActorID_3v3_Minion_Tier1 && id <= Const::ActorID_3v3_Minion_Tier3;
}

bool LogicActor::isNotOwner() const {
    const int id = getRefId();
    return (id >= Const::ActorID_3v3_TownHall_Main && id <= Const::ActorID_3v3_TownHall_NoTeam_Camp) || isMinion();
}

bool LogicActor::canTeamKill() const {
    return _ref_data->can_team_kill;
}

IntFloat LogicActor::getRefBasePowerParam(int index) const {
    if (!_ref_base_power) return {};
    return _owner_brain->getRefBasePowerParam(*_ref_base_power, index);
}

bool LogicActor::isPlayerBrain() const {
    const LogicMatchRoomCreateInfo& info = _match_room->getCreateInfo();
    return info.getMemberIDFromClientID(info.getClientID()) == _owner_brain->getMemberID();
}

int LogicActor::GetCurrentTier() const {
    return _owner_brain->getTier();
}

Vector2 LogicActor::opponentTeamDirection() const {
    return _owner_brain->opponentTeamDirection();
}

IntFloat LogicActor::getMaxAttackRange() const {
    return _ref_data->attack_range;
}

IntFloat LogicActor::getNonAttackRange() const {
    return _ref_data->none_attack_range;
}

IntFloat LogicActor::getDominationRange() const {
    return _ref_data->domination_range;
}

IntFloat LogicActor::getUnitSpawnRange() const {
    return _ref_data->unit_spawn_range;
}

IntFloat LogicActor::getHitDelayTime(int index) const {
    return index < static_cast<int>(_hit_delay_times.size()) ? _hit_delay_times[index] : IntFloat::zero;
}

IntFloat LogicActor::getProjectileSpeed() const {
    return _ref_data->projectile_speed;
}

// Deployment

int LogicActor::currentFrame() const {
    return _frame_timer->frame;
}

bool LogicActor::isDeploying() const {
    // With an end of 160, frame 159 still deploys and frame 160 doesn't.
    return deploy_end_frame != 0 && currentFrame() < deploy_end_frame;
}

bool LogicActor::ProcessDeploy() {
    if (currentFrame() == deploy_start_frame) onDeployStart();
    if (deploy_end_frame == 0) return false;
    if (currentFrame() < deploy_end_frame) return true;
    // Cleared before the callback, so that onDeployEnd already finds the actor deployed and
    // doesn't run again for this deployment.
    deploy_end_frame = 0;
    _match_card->addRevision();
    onDeployEnd();
    return false;
}

// Strength

std::unique_ptr<LogicMatchActorParam> LogicActor::CreateBattleParam() {
    return std::make_unique<LogicMatchActorParam>();
}

void LogicActor::RecalcStats() {
    if (!battle_param) battle_param = CreateBattleParam();
    _ref_base_power = _match_card->getRefActorBasePower();
    if (_match_card->getRefId() == Const::ActorID_Spell_Random) _match_card->SetExternalActorBasePower(_ref_base_power);
    battle_param->Build(_owner_brain, *_match_card, _buff_manager);

    // GetBuffParam adds one to the buff sum, so both flags are true for a sum above zero.
    _is_stunned = GetBuffParam(Const::BuffType_Stun) > IntFloat::one;
    _is_invisible = GetBuffParam(Const::BuffType_Invisible) > IntFloat::one;
    _buff_provocation = _buff_manager.getEffectProvocation();
    _move_speed = _is_stunned ? IntFloat::zero : _measurement->grid_size.y * battle_param->move_speed;
    _move_speed_at_stop = _move_speed;
    if (_rvo_agent) {
        const IntFloat mass = GetBuffParam(Const::BuffType_Mass);
        // A buff sum of 3 reads as 4 here and adds 3 to the mass.
        _rvo_agent->mass_ = _agent_mass + (mass > IntFloat::one ? mass.toInt() - 1 : 0);
    }

    const RefActor& row = *_ref_data;
    const IntFloat speed = battle_param->attack_speed;
    // Divided anew from the row, since dividing the current value would compound with each
    // recalculation: 0.6 at speed 1.5 gives 0.4.
    _hit_delay_times[0] = row.hit_time / speed;
    if (_hit_delay_times.size() > 1) _hit_delay_times[1] = row.hit_time2 / speed;
    _attack_duration = row.attack_duration / speed;
    _attack_cool_time = row.attack_cool_time / speed;
    _attack_range = row.attack_range;
    _sight_range = row.sight_range;
    // An AttackRange buff replaces the range outright; otherwise the ability bonus scales it, so 5
    // with a sum of 0.2 becomes 6.
    if (GetBuffCounts(Const::BuffType_AttackRange) == 0)
        _attack_range *= GetBuffParam(Const::BuffType_Ability_AttackRange);
    else
        _attack_range = GetBuffParam_Ori(Const::BuffType_AttackRange);
    // A range raised from 5 to 6 turns a sight of 7 into 8; a shortened range cuts sight as well.
    _sight_range += _attack_range - row.attack_range;  // nobody shoots farther than they see
    ++_revision;
}

// Fog

void LogicActor::registerFogRevealData() {
    if (_fog_reveal_data) _match_fog->register_(_team_type, *_fog_reveal_data);
    if (_fog_reveal_data_sight) _match_fog->register_(getOpponentTeamType(), *_fog_reveal_data_sight);
}

// Uses the same teams as the registration, so _team_type must not change between the two.
void LogicActor::unregisterFogRevealData() {
    if (_fog_reveal_data) _match_fog->unregister(_team_type, *_fog_reveal_data);
    if (_fog_reveal_data_sight) _match_fog->unregister(getOpponentTeamType(), *_fog_reveal_data_sight);
}

void LogicActor::updateFogRevealData() {
    using namespace LogicMatchConst;
    // Needs _fog_reveal_data; the base createFogRevealData makes none, so a kind that gets here
    // has to create it.
    _fog_reveal_data->setBound(FogBoundType::normal, _match_fog->makeBound(getCurrentPos(), getSightRange()));
    _fog_reveal_data->setBound(FogBoundType::bush, _match_fog->makeBound(getCurrentPos(), _ref_data->bush_sight_range));
}

// The place where it vanished stays visible to its team for a moment.
void LogicActor::Reveal_at_Despawn() {
    if (isInCastle()) return;
    using namespace LogicMatchConst;
    LogicMatchFog_InstanceReveal& reveal = _match_fog->createInstanceReveal(*this, 0, _team_type);
    reveal.setBound(FogBoundType::normal, _match_fog->makeBound(getCurrentPos(), getSightRange()));
    reveal.setBound(FogBoundType::bush, _match_fog->makeBound(getCurrentPos(), _ref_data->bush_sight_range));
    reveal.setEndFrame(timer().futureFrameRound(2.0f));
}

void LogicActor::RevealForAttack(float duration) {
    if (isInCastle()) return;
    using namespace LogicMatchConst;
    // A fixed radius of two for both bound types, whatever the actor's own sight.
    const IntVector4 bound = _match_fog->makeBound(getCurrentPos(), IntFloat::two);
    LogicMatchFog_InstanceReveal& reveal = _match_fog->createInstanceReveal(*this, 0, GameConst::TeamType::none);
    reveal.setBound(FogBoundType::normal, bound);
    reveal.setBound(FogBoundType::bush, bound);
    reveal.setEndFrame(timer().futureFrameRound(duration));
}

bool LogicActor::isFogRevealed(Const::TeamType observer_team_type) const {
    using namespace LogicMatchConst;
    const IntVector2 cell = _match_fog->makeGridPos(getCurrentPos());
    return _match_fog->isRevealed(observer_team_type, _is_air_unit ? FogLayer::unit_air : FogLayer::unit_ground, cell.x,
                                  cell.y);
}

bool LogicActor::isFogRevealed() const {
    const LogicMatchRoomCreateInfo& info = _match_room->getCreateInfo();
    const auto local_team = info.getTeamTypeFromClientID(info.getClientID());
    if (_team_type == local_team) return true;
    const bool is_neutral = _team_type == LogicField::neutral_team;
    // A neutral actor is tested against the local team itself, another one against the sight of
    // its opponent.
    if (isFogRevealed(is_neutral ? local_team : getOpponentTeamType())) return true;
    // With both sights rendered, what the actor's own team sees counts too.
    return info.getRenderFogBothSight() && isFogRevealed(_team_type);
}

void LogicActor::ProcessEtc() {
    if (!_inform_when_revealed || !isFogRevealed()) return;
    // Cleared before the call, so that a new request made during it isn't lost.
    _inform_when_revealed = false;
    _match_room->onActorRevealed(*this);
}

void LogicActor::raise(int event) const {
    _event_bridge->invoke(event);
}

void LogicActor::hashState(StateHash& hash) const {
    NavMesh2D_Agent::hashState(hash);
    hash.add(_id, _team_type, getRefId(), _actor_state, state_end_frame, deploy_end_frame, next_attackable_frame, _hp,
             _shield, _predicted_damage, _predicted_hit_count, _attack_range, _sight_range, _look_dir, _attack_pos,
             attack_target_stress, _last_attacked_actor_link.id, _last_attacked_actor_link.team_type);
    if (_has_command) hash.add(_cur_command.type, _cur_command.target_position, _cur_command.process_step);
    // Actors go in by id, because a pointer's value can differ between clients whose state is the
    // same.
    if (_attack_target) hash.add(_attack_target->getID());
    for (const LogicDelayedDamage& damage : _reserved_damage_list)
        hash.add(damage.damage, damage.remain_frame, damage.damage_type, damage.attacker->getID());
    _buff_manager.hashState(hash);
}

}  // namespace tarnhold
