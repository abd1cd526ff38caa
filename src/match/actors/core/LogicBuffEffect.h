/*
 * Declares the base for buff effects: public calls manage time and attackers, and StartBuffEffect
 * and EndBuffEffect are hooks for derived effects. Setup leads to the start hook, while doStep and
 * EndNow lead to the end hook. Attackers are kept as ids and looked up in the field on request.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/base/Ptr.h"
#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntFloat.h"
#include "core/math/Vector2.h"
#include "match/Forward.h"

namespace tarnhold {

class LogicBuffManager;

// One timed modifier on one actor. Attackers who apply the same buff share the effect: it counts once
// and lasts while any of them has frames left.
class LogicBuffEffect {
public:
    struct BuffeffectInfo {
        int attacker_id;
        int remain_frame;

        Ptr<LogicActor> getAttacker(const LogicField& field, Const::TeamType team_type) const;
    };

    // Puts the absolute id above the lower 32 bits and adds the type, so id 5 with type 3 gives
    // 21474836483. An id and its negative share a key.
    static constexpr std::int64_t makeKey(Const::BuffID id, Const::BuffType type) {
        const std::int64_t number = id;
        return (number < 0 ? -number : number) * (std::int64_t{1} << 32) + type;
    }

    virtual ~LogicBuffEffect() = default;

    void Setup(LogicBuffManager& owner, LogicActor& owner_actor, Const::TeamType attacker_team_type, int attacker_id,
               Const::BuffID id, Const::BuffType type, int duration, IntFloat param1, IntFloat param2);
    void ResetDuration(int duration, int attacker_id, IntFloat param1, IntFloat param2);
    void addRemainFrame(int frames);
    void SetDir(Vector2 look_pos);
    // whether it has ended
    bool doStep();
    // Ends the effect whatever frames are left.
    void EndNow() { EndBuffEffect(); }

    std::int64_t getKey() const { return _key; }
    Const::BuffID getId() const { return _id; }
    Const::BuffType getType() const { return _type; }
    IntFloat getParam1() const { return _param1; }
    IntFloat getParam2() const { return _param2; }
    Vector2 getLookDir() const { return _look_dir; }
    Ptr<LogicActor> getOwnerActor() const { return _owner_actor; }
    const std::vector<BuffeffectInfo>& getListBuffInfo() const { return _list_buff_info; }
    // the first attacker
    Ptr<LogicActor> getAttacker(const LogicField& field) const;
    // appends all that are on the field
    void getListAttacker(const LogicField& field, std::vector<LogicActor*>& list) const;

    void hashState(StateHash& hash) const;

protected:
    virtual void StartBuffEffect() {}
    // Clears the attackers. An override should call it, or EndNow leaves them in the list.
    virtual void EndBuffEffect();

    // One team for the whole list: ResetDuration takes no team, so those who share an effect must
    // belong to the same one.
    Const::TeamType _attacker_team_type{-1};
    Const::BuffID _id{};
    Const::BuffType _type{};
    IntFloat _param1, _param2;
    std::int64_t _key = 0;
    Ptr<LogicActor> _owner_actor;
    Ptr<LogicBuffManager> _owner;
    Vector2 _look_dir;
    std::vector<BuffeffectInfo> _list_buff_info;
};

}  // namespace tarnhold
