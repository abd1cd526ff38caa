/*
 * Turns a list of reveals into a byte for each cell. An update fogs the whole grid and then lets
 * each reveal clear the cells of its ellipse, so overlapping reveals add up and their order
 * doesn't matter. Layers that follow revisions skip this until their list or their reveal-all flag
 * changes, and remember when cells were last revealed. The ground layer also walks a line from the
 * centre to each fogged cell and clears it only if obstacles, heights and bushes let it through.
 */
#include "match/field/fog/LogicMatchFog_Layer.h"

#include "match/StateHash.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

LogicMatchFog_Layer::LogicMatchFog_Layer(LogicMatchFog& match_fog, int bound_type, int update_type)
    : _match_fog(match_fog),
      _grid_count_x(match_fog.getGridCountX()),
      _grid_count_y(match_fog.getGridCountY()),
      _fog_data(static_cast<std::size_t>(_grid_count_x) * _grid_count_y),
      _revealed_until(_fog_data.size(), INT32_MIN),
      _bound_type(bound_type),
      _update_type(update_type) {}

int LogicMatchFog_Layer::calcReveldTotalCountForBuilding() const {
    return static_cast<int>(std::count(_fog_data.begin(), _fog_data.end(), 0));
}

// A cell stamped at frame 90 still counts at frame 99 with frames = 10, as 90 >= 89, but no longer
// at 101. Cells without a stamp hold INT32_MIN and fail the test.
bool LogicMatchFog_Layer::wasRevealed(int x, int y, int frames) const {
    return isRevealed(x, y) ||
           (isInBound(x, y) && _revealed_until[x + y * _grid_count_x] >= _match_fog.getFrame() - frames);
}

void LogicMatchFog_Layer::hashState(StateHash& hash) const {
    for (const std::uint8_t cell : _fog_data) hash.add(cell);
    if (_update_type == LogicMatchConst::FogUpdateType::revision)
        for (const int frame : _revealed_until) hash.add(frame);
}

void LogicMatchFog_Layer::register_(LogicMatchFog_Reveal& reveal) {
    // A second registration changes nothing. The list keeps bare pointers that each build follows,
    // so a reveal must be unregistered before it is destroyed.
    if (std::find(_reveal_list.begin(), _reveal_list.end(), &reveal) != _reveal_list.end()) return;
    _reveal_list.push_back(&reveal);
    updateRevision();
}

void LogicMatchFog_Layer::unregister(LogicMatchFog_Reveal& reveal) {
    const auto found = std::find(_reveal_list.begin(), _reveal_list.end(), &reveal);
    if (found == _reveal_list.end()) return;
    _reveal_list.erase(found);
    updateRevision();
}

void LogicMatchFog_Layer::setRevealAll(bool all) {
    _reveal_all = all;
    updateRevision();
}

void LogicMatchFog_Layer::update() {
    if (_update_type == LogicMatchConst::FogUpdateType::revision) {
        // A registered reveal whose bound changes isn't noticed here; updateRevision() has to be
        // called for it to count.
        if (_update_revision == _reveal_list_revision) return;
        // Before the first build the cells still hold their initial zeros, which would be stamped
        // as revealed.
        const bool is_first = _update_revision == 0;
        for (std::size_t key = 0; key < _fog_data.size() && !is_first; ++key)
            if (_fog_data[key] == 0) _revealed_until[key] = _match_fog.getFrame();
    }
    buildFogData();
    _update_revision = _reveal_list_revision;
}

// Copying saves the second round of lines of sight. The lists must match in order too, which holds
// while both layers get the same calls.
void LogicMatchFog_Layer::updateLike(const LogicMatchFog_Layer& twin) {
    if (_reveal_all != twin._reveal_all || _reveal_list != twin._reveal_list) return update();
    _fog_data = twin._fog_data;
}

void LogicMatchFog_Layer::buildFogData() {
    std::fill(_fog_data.begin(), _fog_data.end(), _reveal_all ? 0 : 1);
    if (_reveal_all) return;
    for (LogicMatchFog_Reveal* reveal_data : _reveal_list) reveal(*reveal_data);
}

void LogicMatchFog_Layer::reveal(LogicMatchFog_Reveal& reveal) {
    // Has to come before getBound, which may otherwise return an old position.
    reveal.update();
    const IntVector4 bound = reveal.getBound(_bound_type);
    if (bound.isZero()) return;
    iterateRows(bound, [&](int y, int first, int last) {
        std::fill_n(&_fog_data[first + y * _grid_count_x], last - first + 1, 0);
    });
}

// The reference holds until another new size is added, so a handler run by iterateRows must not
// ask for one.
const EllipseRows& LogicMatchFog_Layer::ellipseOf(int width, int height) const {
    for (const EllipseRows& ellipse : _ellipses)
        if (ellipse.hasSize(width, height)) return ellipse;
    return _ellipses.emplace_back(width, height);
}

void LogicMatchFog_Layer_Ground::reveal(LogicMatchFog_Reveal& reveal) {
    if (!reveal.getCheckVisible()) return LogicMatchFog_Layer::reveal(reveal);
    reveal.update();
    const IntVector4 bound = reveal.getBound(_bound_type);
    if (bound.isZero()) return;
    // The bound (3, 3) to (7, 7) gives back (5, 5). A centre off the grid reveals nothing, since
    // the lines index the map arrays from there.
    const int centre_x = (bound.x + bound.z) / 2, centre_y = (bound.y + bound.w) / 2;
    if (!isInBound(centre_x, centre_y)) return;
    const IntVector4 bush_bound = reveal.getBound(LogicMatchConst::FogBoundType::bush);
    const bool has_bush = _match_fog.hasBush(bound);  // all lines stay inside
    VisibleLineCache::Lines* lines = nullptr;
    iterateCircle(bound, [&](int, int, int x, int y, int key) {
        if (!lines) lines = &_match_fog.getRefMap()->fog_obstacle_visible_cache.from(centre_x, centre_y);
        // Obstacles and heights are the same for all teams and frames, so the answer can be kept
        // with the map. Bushes depend on the reveal's own bush bound and are checked anew.
        const bool is_clear =
            lines->get(x, y, [&] { return isLineClear(_match_fog.getObstacles(), centre_x, centre_y, x, y); });
        if (is_clear && (!has_bush || checkBushVisible(centre_x, centre_y, x, y, bush_bound))) _fog_data[key] = 0;
    });
}

// Lines of sight

bool LogicMatchFog_Layer::checkObstacleVisibleLine(int begin_x, int begin_y, int end_x, int end_y) const {
    if (!isInBound(begin_x, begin_y) || !isInBound(end_x, end_y)) return false;
    return _match_fog.getRefMap()->fog_obstacle_visible_cache.from(begin_x, begin_y).get(end_x, end_y, [&] {
        return isLineClear(_match_fog.getObstacles(), begin_x, begin_y, end_x, end_y);
    });
}

bool LogicMatchFog_Layer::checkObstacleVisibleLineForPickUnit(int begin_x, int begin_y, int end_x, int end_y) const {
    if (!isInBound(begin_x, begin_y) || !isInBound(end_x, end_y)) return false;
    // A cache of its own, because the same two cells can give another answer with these obstacles.
    const VisibleLineCache& cache = _match_fog.getRefMap()->fog_obstacle_visible_cache_for_pick_unit;
    return cache.from(begin_x, begin_y).get(end_x, end_y, [&] {
        return isLineClear(_match_fog.getObstaclesForPickUnit(), begin_x, begin_y, end_x, end_y);
    });
}

// Free, obstacle, obstacle is clear, but free, obstacle, free is not: the first free cell after an
// obstacle ends the view, even if the line began on that obstacle. A cell above the highest
// visible layer blocks as well, so a line can be clear one way only and must begin at the viewer.
bool LogicMatchFog_Layer::isLineClear(const std::vector<std::uint8_t>& obstacles, int begin_x, int begin_y, int end_x,
                                      int end_y) const {
    const int begin = begin_x + begin_y * _grid_count_x;
    const Ptr<const LogicDominationCell> slope = _match_fog.getInclineMap()[begin];
    const int layer = _match_fog.getLayerMap()[begin];
    // From a slope, one sees as high as it leads.
    const int highest = slope ? std::max(layer, slope->layer2) : layer;

    bool is_clear = true, has_passed_obstacle = false;
    iterateLine(begin_x, begin_y, end_x, end_y, [&](int, int, int key) {
        if (obstacles[key])
            has_passed_obstacle = true;
        else if (has_passed_obstacle)
            is_clear = false;
        is_clear = is_clear && _match_fog.getLayerMap()[key] <= highest;
        return is_clear;
    });
    return is_clear;
}

// Unlike an obstacle, a bush hides its own cell too. With a bush bound from x = 4 to 6, a bush at
// 6 is seen through, while one at 7 hides itself and what lies behind.
bool LogicMatchFog_Layer::checkBushVisible(int begin_x, int begin_y, int end_x, int end_y,
                                           IntVector4 bush_bound) const {
    if (!isInBound(begin_x, begin_y) || !isInBound(end_x, end_y)) return false;
    bool is_visible = true;
    iterateLine(begin_x, begin_y, end_x, end_y, [&](int x, int y, int key) {
        const bool is_near = x >= bush_bound.x && x <= bush_bound.z && y >= bush_bound.y && y <= bush_bound.w;
        is_visible = is_near || !_match_fog.getBushes()[key];
        return is_visible;
    });
    return is_visible;
}

}  // namespace tarnhold
