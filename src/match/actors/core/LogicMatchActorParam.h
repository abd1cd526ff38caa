#pragma once

#include "core/base/Ptr.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

class LogicBuffManager;

// An actor's strength, computed from its card's level, its buffs and the owner's runes.
class LogicMatchActorParam {
public:
    virtual ~LogicMatchActorParam() = default;

    void Build(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs);

    IntFloat hp_max, attack_power, attack_speed, move_speed;

protected:
    virtual void CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs);
    virtual void CalcMaxHp(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs);
    virtual void CalcAttackSpeed(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs);
    virtual void CalcMoveSpeed(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs);
};

class LogicMatchSpellParam : public LogicMatchActorParam {
public:
    explicit LogicMatchSpellParam(int role_type) : rolltype(role_type) {}

    int rolltype;

protected:
    void CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                         const LogicBuffManager& buffs) override;
};

// The boss kinds read what it holds; its formulas are those of every actor.
class LogicMatchBossParam : public LogicMatchActorParam {
public:
    LogicMatchBossParam(Const::MatchType match_type, int boss_ref_id)
        : match_type(match_type), boss_ref_id(boss_ref_id) {}

    int match_type;
    int boss_ref_id;
};

class LogicMatchCastleParam : public LogicMatchActorParam {
public:
    LogicMatchCastleParam(Const::MatchType match_type, Const::TeamType team_type, int tier,
                          const LogicMatchRoom& match_room);

    // From now on the maximum stays as it is.
    IntFloat LockHpMax(IntFloat value);

    int match_type;
    Const::TeamType team_type;
    bool hp_lock = false;

protected:
    void CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                         const LogicBuffManager& buffs) override;
    void CalcMaxHp(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs) override;
};

// What runes add to its hit points is on its card, which keeps them.
class LogicMatchHeroParam : public LogicMatchActorParam {
protected:
    void CalcAttackPower(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card,
                         const LogicBuffManager& buffs) override;
    void CalcMoveSpeed(Ptr<LogicMatchBrain> brain, const LogicMatchCard& card, const LogicBuffManager& buffs) override;
};

}  // namespace tarnhold
