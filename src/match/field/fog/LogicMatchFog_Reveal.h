#pragma once

#include <memory>

#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/Forward.h"

namespace tarnhold {

namespace LogicMatchConst {

namespace FogLayer {
inline constexpr int unit_ground = 0, unit_air = 1, domination_for_building = 2, domination_for_unit = 3, count = 4;
// one bit for each layer
inline constexpr int mask_ground_air = 3, mask_domination = 12, mask_all = 15;
}  // namespace FogLayer

namespace FogBoundType {
inline constexpr int normal = 1, bush = 2, construct_building = 3, deploy_character = 4;
}

namespace FogUpdateType {
inline constexpr int always = 1, revision = 2;
}

}  // namespace LogicMatchConst

// Something that lifts the fog. A bound is a rectangle of cells, (x, y) to (z, w), both inclusive; the zero
// bound is none.
class LogicMatchFog_Reveal {
public:
    explicit LogicMatchFog_Reveal(int layer_mask, bool check_visible = false)
        : _layer_mask(layer_mask), _check_visible(check_visible) {}
    virtual ~LogicMatchFog_Reveal() = default;

    virtual Ptr<LogicActor> getOwnerActor() const { return nullptr; }
    bool checkLayer(int layer_mask) const { return (layer_mask & _layer_mask) != 0; }
    virtual IntVector4 getBound(int type) const { return _bound; }
    virtual void setBound(int type, IntVector4 bound) { _bound = bound; }
    // brings the bounds up to date, before each use
    virtual void update() {}
    // whether obstacles, heights and bushes hide cells from it
    bool getCheckVisible() const { return _check_visible; }
    void setCheckVisible(bool check) { _check_visible = check; }

protected:
    int _layer_mask;
    IntVector4 _bound;
    bool _check_visible;
};

// what a unit sees
class LogicMatchFog_Reveal_Character : public LogicMatchFog_Reveal {
public:
    static std::unique_ptr<LogicMatchFog_Reveal_Character> create(LogicActor& owner);
    explicit LogicMatchFog_Reveal_Character(LogicActor& owner);

    Ptr<LogicActor> getOwnerActor() const override;
    IntVector4 getBound(int type) const override;
    void setBound(int type, IntVector4 bound) override;
    void update() override;

private:
    LogicActor& _owner;
    IntVector4 _bush_bound;
};

// what a building sees, and where its team may build and deploy thanks to it
class LogicMatchFog_Reveal_Building : public LogicMatchFog_Reveal {
public:
    static std::unique_ptr<LogicMatchFog_Reveal_Building> create(LogicActor& owner, int layer_mask);
    LogicMatchFog_Reveal_Building(LogicActor& owner, int layer_mask);

    Ptr<LogicActor> getOwnerActor() const override;
    IntVector4 getBound(int type) const override;
    void setBound(int type, IntVector4 bound) override;
    void update() override;

private:
    LogicActor& _owner;
    IntVector4 _bound_for_unit;
    IntVector4 _bound_for_building;
};

// A glimpse without an owner: it ends at the first rebuild at or after its end frame.
class LogicMatchFog_InstanceReveal : public LogicMatchFog_Reveal {
public:
    LogicMatchFog_InstanceReveal() : LogicMatchFog_Reveal(LogicMatchConst::FogLayer::mask_ground_air) {}
    void init(int id, Const::TeamType team_type_filter);

    // Unique while the index, a small number that the caller chooses, is below 10.
    static int makeID(int actor_id, Const::TeamType team_type, int index) {
        return actor_id * 100 + team_type * 10 + index;
    }
    int getID() const { return _id; }
    int getEndFrame() const { return _end_frame; }
    void setEndFrame(int frame) { _end_frame = frame; }
    Const::TeamType getTeamTypeFilter() const { return _team_type_filter; }  // -1: every team

    IntVector4 getBound(int type) const override;
    void setBound(int type, IntVector4 bound) override;

private:
    int _id = 0;
    int _end_frame = 0;
    Const::TeamType _team_type_filter = GameConst::TeamType::none;
    IntVector4 _bush_bound;
};

}  // namespace tarnhold
