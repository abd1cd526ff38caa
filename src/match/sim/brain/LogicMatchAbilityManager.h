#pragma once

#include <memory>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/math/IntFloat.h"
#include "core/math/PrivateRandom.h"
#include "match/Forward.h"

namespace tarnhold {

struct RefCoopPvEAbility;

// A bonus that a member picked during a match. It lasts until the match ends.
class LogicMatchAbility {
public:
    virtual ~LogicMatchAbility() = default;

    virtual void setup(LogicMatchBrain& owner);
    // Another level of the same ability.
    virtual void refreshRefData(const Row<RefCoopPvEAbility>& row);
    void activeAbility();
    virtual void dostep() {}
    virtual bool getRemoveState() const { return false; }

    int getRevision() const { return _revision; }
    LogicMatchBrain& getOwnerBrain() const { return *_owner_brain; }
    const Row<RefCoopPvEAbility>& getRefAbility() const { return _ref_ability; }
    int getRefID() const;
    int getRefType() const;
    int getSpawnActorID() const;
    IntFloat getParam1() const;
    IntFloat getParam2() const;
    IntFloat getParam3() const;
    int getIntParam1() const { return getParam1().toInt(); }
    int getRemainFrame() const { return _remain_ability_frame; }

    void hashState(StateHash& hash) const;

protected:
    virtual void refreshRemainFrame() {}

    int _revision = -1;
    Row<RefCoopPvEAbility> _ref_ability;
    Ptr<LogicMatchBrain> _owner_brain;
    int _remain_ability_frame = 0;
};

// The effect of a spell on the whole team, for the spell's time: the team mates hold the same object.
class LogicMatchAbility_Temporary : public LogicMatchAbility,
                                    public std::enable_shared_from_this<LogicMatchAbility_Temporary> {
public:
    void setup(LogicMatchBrain& owner) override;
    void refreshRefData(const Row<RefCoopPvEAbility>& row) override;
    void dostep() override;
    bool getRemoveState() const override { return _remain_ability_frame < 1; }

protected:
    void refreshRemainFrame() override;

private:
    Shared<LogicMatchCard> _logic_card;
};

// The abilities of one member: at most one of each type, and what team mates share.
class LogicMatchAbilityManager {
public:
    explicit LogicMatchAbilityManager(LogicMatchBrain& owner);
    void dostep();

    // GameConst::CheckAbilityResult, or what refused the ability's spawn.
    int addAbility(int id);
    void addTeamAbility(Shared<LogicMatchAbility> ability);
    void removeAbility(int type);
    void removeAbility_ID(int id);
    void removeAbility(const Shared<LogicMatchAbility>& ability);
    void _removeAllAbility() { _list_logic_ability.clear(); }

    static Shared<LogicMatchAbility> makeAbility(int type);
    // The member's own one, a team mate's, anybody's; none when there is none.
    Shared<LogicMatchAbility> getAbility(int type) const;
    Shared<LogicMatchAbility> getAbility_FromID(int id) const;
    Shared<LogicMatchAbility> getAbility_Team(int type) const;
    Shared<LogicMatchAbility> findAbility(int type) const;
    const std::vector<Shared<LogicMatchAbility>>& getAbilities() const { return _list_logic_ability; }

    // Points add up to picks; whether one was earned.
    bool addAbilityPoint(int add_count);
    void addRemainSelectCount(int add_count);
    int getRemainSelectCount() const { return _remain_select_count; }
    int getCurrentAbilityPoint() const { return _current_ability_point; }
    int getMaxAbilityStepPoint() const { return _ability_point_step_max; }

    // What the member may pick from: up to three drawn abilities. Asked for by one client only, so it draws
    // from a generator of its own.
    std::vector<Row<RefCoopPvEAbility>> getSelectableAbilityList();
    // Whether the member has what that level needs, and no higher one.
    bool isNext(int id) const;
    // All that it could draw.
    std::vector<Row<RefCoopPvEAbility>> getSelectableAIAbilityList() const;
    // Whether an ability may be offered once more.
    bool getRandomSelectState(int id) const;
    void _addRandomSelectCount(int id) { ++_dic_random_select_count[id]; }

    int getRevision() const { return _revision; }
    void addRevision() { ++_revision; }
    LogicMatchBrain& getOwnerBrain() const { return _owner_brain; }
    void hashState(StateHash& hash) const;

private:
    template <class F>
    Shared<LogicMatchAbility> firstWhere(F&& holds) const;
    bool isOwn(const LogicMatchAbility& ability) const { return &ability.getOwnerBrain() == &_owner_brain; }

    int _revision = 0;
    LogicMatchBrain& _owner_brain;
    std::vector<Shared<LogicMatchAbility>> _list_logic_ability;
    OrderedMap<int, int> _dic_random_select_count;
    int _remain_select_count = 0;
    int _remain_select_max_count;  // 0: no limit
    int _current_ability_point = 0;
    int _ability_point_step_max;
    PrivateRandom _offer_random;
};

}  // namespace tarnhold
