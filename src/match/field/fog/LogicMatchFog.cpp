/*
 * Keeps each team's fog over a grid of cells. Set-up flattens the map's obstacles, bushes, heights
 * and slopes into arrays indexed by cell key, which the layers read. Reveals are registered with
 * one team or with all of them and count from the next rebuild, which first drops the timed
 * reveals that have ended and then updates the teams. Timed reveals are pooled: each is either in
 * the map under its id or in the free list.
 */
#include "match/field/fog/LogicMatchFog.h"

#include <algorithm>

#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {
namespace {

constexpr auto neutral_team = GameConst::TeamType::neutral;

}  // namespace

// The room is set only after construction, so the constructor and the layers it makes must not ask
// for it. The line caches belong to the map's data, not to this fog.
std::unique_ptr<LogicMatchFog> LogicMatchFog::create(LogicMatchRoom& match_room) {
    const int team_count = static_cast<int>(match_room.getTeams().size());
    auto fog = std::make_unique<LogicMatchFog>(match_room.getDominationData(), team_count);
    fog->_match_room = &match_room;
    fog->_ref_map->fog_obstacle_visible_cache.reserve(fog->_grid_count_x, fog->_grid_count_y);
    fog->_ref_map->fog_obstacle_visible_cache_for_pick_unit.reserve(fog->_grid_count_x, fog->_grid_count_y);
    return fog;
}

LogicMatchFog::LogicMatchFog(const LogicDominationData& domination, int team_count)
    : _domination_data(domination),
      _ref_map(domination.ref_map()),
      _grid_count_x(domination.count_x()),
      _grid_count_y(domination.count_y()) {
    setupMaps();
    for (int team = 0; team < team_count; ++team)
        _team_data_list.push_back(std::make_unique<LogicMatchFog_Team>(*this, Const::TeamType{team}));
}

void LogicMatchFog::setupMaps() {
    const std::size_t count = _domination_data.datas().size();
    _obstacles.resize(count);
    _obstacles_for_pick_unit.resize(count);
    _bushes.resize(count);
    _layer_map.resize(count);
    _incline_map.resize(count);

    // Both ends are inclusive and clipped to the grid, so makeKey can't return -1 here: a row from
    // x = -2 to 1 marks columns 0 and 1.
    const auto mark = [&](std::vector<std::uint8_t>& map, const auto& row) {
        for (int x = std::max(row.begin_x, 0); x <= std::min(row.end_x, _grid_count_x - 1); ++x)
            for (int y = std::max(row.begin_y, 0); y <= std::min(row.end_y, _grid_count_y - 1); ++y)
                map[makeKey(x, y)] = 1;
    };
    for (const auto& obstacle : _ref_map->obstacles) {
        if (!obstacle->can_see) mark(_obstacles, *obstacle);
        if (!obstacle->can_step) mark(_obstacles_for_pick_unit, *obstacle);
    }
    for (const auto& bush : _ref_map->bushes) mark(_bushes, *bush);
    for (const LogicDominationCell& cell : _domination_data.datas()) {
        const int key = makeKey(cell.pos.x, cell.pos.y);
        _layer_map[key] = cell.layer;
        // Points at the domination data's own cell, which must stay in place while the fog is
        // used. Other cells keep null.
        if (cell.incline) _incline_map[key] = &cell;
    }
}

// Rebuild

void LogicMatchFog::buildFogData() {
    buildFogData(_match_room->getFrame());
}

void LogicMatchFog::buildFogData(int frame) {
    // Set before the teams update, because layers stamp this frame on the cells that were revealed
    // so far.
    _frame = frame;
    expireInstanceReveals(frame);
    for (const auto& team : _team_data_list) team->update();
    ++_revision;
}

void LogicMatchFog::expireInstanceReveals(int frame) {
    for (std::size_t i = 0; i < _instance_reveal_map.slots(); ++i) {
        const auto* entry = _instance_reveal_map.slot(i);
        // Slots can be empty. A reveal with end frame 120 survives a rebuild at 119 and goes at
        // 120.
        if (!entry || entry->value->getEndFrame() > frame) continue;
        LogicMatchFog_InstanceReveal* reveal = entry->value;
        // Needs the filter it was registered with, so this comes before the reveal is freed: init
        // overwrites the filter on reuse.
        unregister(reveal->getTeamTypeFilter(), *reveal);
        _instance_reveal_map.remove(reveal->getID());
        _cache.push_back(reveal);
    }
}

bool LogicMatchFog::isRevealed(Const::TeamType team_type, int layer, int x, int y) const {
    const Ptr<LogicMatchFog_Team> team = getTeamData(team_type);
    return team && team->getLayer(layer).isRevealed(x, y);
}

// Teams and what reveals the fog to them

Ptr<LogicMatchFog_Team> LogicMatchFog::getTeamData(int team_type) const {
    // Team types index the list. Another value outside it, such as -1, makes at() throw, so
    // register_ and unregister handle -1 themselves.
    return team_type == neutral_team ? nullptr : _team_data_list.at(team_type).get();
}

void LogicMatchFog::register_(Const::TeamType team_type, LogicMatchFog_Reveal& reveal) {
    if (team_type == GameConst::TeamType::none) {
        for (const auto& team : _team_data_list) team->register_(reveal);
    } else if (const Ptr<LogicMatchFog_Team> team = getTeamData(team_type)) {
        team->register_(reveal);
    }
}

void LogicMatchFog::unregister(Const::TeamType team_type, LogicMatchFog_Reveal& reveal) {
    if (team_type == GameConst::TeamType::none) {
        for (const auto& team : _team_data_list) team->unregister(reveal);
    } else if (const Ptr<LogicMatchFog_Team> team = getTeamData(team_type)) {
        team->unregister(reveal);
    }
}

LogicMatchFog_InstanceReveal& LogicMatchFog::createInstanceReveal(const LogicActor& creator, int index,
                                                                  Const::TeamType team_type_filter) {
    // Actor 57 of team 1 with index 2 gets 5700 + 10 + 2 = 5712.
    const int id = LogicMatchFog_InstanceReveal::makeID(creator.getID(), creator.getTeamType(), index);
    return createInstanceReveal(id, team_type_filter);
}

LogicMatchFog_InstanceReveal& LogicMatchFog::createInstanceReveal(int id, Const::TeamType team_type_filter) {
    if (auto* const* found = _instance_reveal_map.find(id)) return **found;
    if (_cache.empty()) {
        // Held by pointer, so the addresses in the map, the free list and the layers stay valid
        // when this list grows.
        _instance_reveals.push_back(std::make_unique<LogicMatchFog_InstanceReveal>());
        _cache.push_back(_instance_reveals.back().get());
    }
    LogicMatchFog_InstanceReveal& reveal = *_cache.back();
    _cache.pop_back();
    reveal.init(id, team_type_filter);
    _instance_reveal_map.add(id, &reveal);
    register_(team_type_filter, reveal);
    return reveal;
}

// Cells

Vector2 LogicMatchFog::getGridPos() const {
    return _domination_data.field_begin();
}

Vector2 LogicMatchFog::getGridSize() const {
    return _domination_data.size();
}

IntVector2 LogicMatchFog::makeGridPos(Vector2 position) const {
    return _domination_data.MakeCellPos(position);
}

int LogicMatchFog::makeKey(Vector2 position) const {
    const IntVector2 cell = makeGridPos(position);
    return makeKey(cell.x, cell.y);
}

// Drops the fraction of the radius: 2.9 cells around (5, 5) give (3, 3) to (7, 7). The result
// isn't clipped to the grid, because layers take the centre back from the middle of the bound.
IntVector4 LogicMatchFog::makeBound(Vector2 position, IntFloat radius) const {
    if (radius == IntFloat::zero) return {};
    const IntVector2 centre = makeGridPos(position);
    const int r = static_cast<int>(radius.value / IntFloat::precision);
    return {centre.x - r, centre.y - r, centre.x + r, centre.y + r};
}

bool LogicMatchFog::hasBush(IntVector4 bound) const {
    return std::ranges::any_of(_ref_map->bushes, [&](const auto& bush) {
        // Inclusive rectangles overlap when neither ends before the other begins: a bush that
        // starts at x = 7 meets a bound that ends there.
        return bush->begin_x <= bound.z && bush->end_x >= bound.x && bush->begin_y <= bound.w && bush->end_y >= bound.y;
    });
}

void LogicMatchFog::hashState(StateHash& hash) const {
    hash.add(_revision);
    for (const auto& team : _team_data_list)
        for (int layer = 0; layer < LogicMatchConst::FogLayer::count; ++layer) team->getLayer(layer).hashState(hash);
}

}  // namespace tarnhold
