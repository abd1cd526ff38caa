/*
 * Counts a timed modifier down separately for its attackers and ends it when none has frames left.
 * Setup has to come first, since it stores the owner that SetDir and EndBuffEffect use. After that
 * ResetDuration renews or adds an attacker, and doStep uses up a frame and reports the end. The
 * list of attackers is shared by these methods and decides both the duration and whom getAttacker
 * names.
 */
#include "match/actors/core/LogicBuffEffect.h"

#include <algorithm>

#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/field/nav/RVOMath.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

Ptr<LogicActor> LogicBuffEffect::BuffeffectInfo::getAttacker(const LogicField& field, Const::TeamType team_type) const {
    return field.getActor(team_type, attacker_id);
}

void LogicBuffEffect::Setup(LogicBuffManager& owner, LogicActor& owner_actor, Const::TeamType attacker_team_type,
                            int attacker_id, Const::BuffID id, Const::BuffType type, int duration, IntFloat param1,
                            IntFloat param2) {
    _owner_actor = &owner_actor;
    _owner = &owner;
    _attacker_team_type = attacker_team_type;
    _id = id;
    _type = type;
    _param1 = param1;
    _param2 = param2;
    _list_buff_info.push_back({attacker_id, duration});
    _key = makeKey(id, type);
    // Comes last so that an override finds the fields above set.
    StartBuffEffect();
}

// The latest parameters replace the old ones for all who share the effect. The duration is
// replaced too, not extended: 10 frames left and a new duration of 5 make 5.
void LogicBuffEffect::ResetDuration(int duration, int attacker_id, IntFloat param1, IntFloat param2) {
    _param1 = param1;
    _param2 = param2;
    const auto found = std::ranges::find(_list_buff_info, attacker_id, &BuffeffectInfo::attacker_id);
    if (found != _list_buff_info.end())
        found->remain_frame = duration;
    else
        _list_buff_info.push_back({attacker_id, duration});
}

void LogicBuffEffect::addRemainFrame(int frames) {
    for (BuffeffectInfo& info : _list_buff_info) info.remain_frame += frames;
}

void LogicBuffEffect::SetDir(Vector2 look_pos) {
    _look_dir = RVO::RVOMath::normalize(look_pos - _owner_actor->getCurrentPos());
}

bool LogicBuffEffect::doStep() {
    addRemainFrame(-1);
    // A duration of 3 runs out in the third step.
    std::erase_if(_list_buff_info, [](const BuffeffectInfo& info) { return info.remain_frame < 1; });
    if (!_list_buff_info.empty()) return false;
    EndBuffEffect();
    return true;
}

void LogicBuffEffect::EndBuffEffect() {
    const int ai_type = _owner_actor->getRefData().ai_type;
    // For these two AI types the target held under provocation is released when it ends.
    if (_type == Const::BuffType_Provocation &&
        (ai_type == Const::AIType_BuildingFirst || ai_type == Const::AIType_CastleFirst))
        _owner_actor->releaseAttackTarget();
    _list_buff_info.clear();
}

Ptr<LogicActor> LogicBuffEffect::getAttacker(const LogicField& field) const {
    // When the first attacker's frames run out, the next in the list moves up. The result can be
    // null if the id isn't found on the field.
    return _list_buff_info.empty() ? nullptr : _list_buff_info.front().getAttacker(field, _attacker_team_type);
}

void LogicBuffEffect::getListAttacker(const LogicField& field, std::vector<LogicActor*>& list) const {
    for (const BuffeffectInfo& info : _list_buff_info)
        if (const Ptr<LogicActor> attacker = info.getAttacker(field, _attacker_team_type))
            list.push_back(attacker.get());
}

void LogicBuffEffect::hashState(StateHash& hash) const {
    hash.add(_key, _param1, _param2, _attacker_team_type);
    for (const BuffeffectInfo& info : _list_buff_info) hash.add(info.attacker_id, info.remain_frame);
}

}  // namespace tarnhold
