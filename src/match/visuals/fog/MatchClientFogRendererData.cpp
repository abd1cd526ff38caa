/*
 * Computes one picture of the fog from copied data. The main thread fills in the sight of one or
 * more teams, then DoAsync spreads the cells over the widened grid, clears border cells that
 * reveals reach, and derives the mask's pixels and the veil's mesh. FogGrid supplies the geometry:
 * it converts simulation cells to drawn ones and tests lines of sight in simulation coordinates.
 */
#include "match/visuals/fog/MatchClientFogRendererData.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "match/actors/core/LogicActor.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/native/HWNative.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

int FogGrid::textureSize() const {
    // The longer side decides: 47 by 34 cells need a side of 64, and the texels beyond the cells
    // go unused.
    return static_cast<int>(std::bit_ceil(static_cast<unsigned>(std::max(count.x, count.y))));
}

IntVector2 FogGrid::placeOf(int x, int y) const {
    // With 40 by 30 source cells and an offset of (3, 2), cell (0, 0) lands on (3, 2), or mirrored
    // on (42, 31). Cells beside the source work too: a mirrored x of -1 becomes 40 before the
    // offset.
    return offset + (mirror ? IntVector2(source_count.x - 1 - x, source_count.y - 1 - y) : IntVector2(x, y));
}

bool FogGrid::checkVisible(IntVector2 begin, IntVector2 end) const {
    const auto compute = [&] { return checkVisibleLine(begin, end); };
    // The cache is entered by a start cell within the source grid; other starts are computed
    // afresh. Its keys are simulation cells, so mirroring and border don't affect them.
    if (!ref_map || !containsSource(begin.x, begin.y)) return compute();
    return ref_map->fog_obstacle_visible_cache_for_pixel.from(begin.x, begin.y).get(end.x, end.y, compute);
}

// An obstacle is seen, but nothing behind it; higher ground only from the incline that leads there.
bool FogGrid::checkVisibleLine(IntVector2 begin, IntVector2 end) const {
    const auto terrainAt = [&](IntVector2 at) {
        // Beside the simulation's grid the ground counts as open and at layer 0.
        if (!containsSource(at.x, at.y)) return Terrain();
        return terrain.at(static_cast<std::size_t>(at.x + at.y * source_count.x));
    };
    const Terrain start = terrainAt(begin);
    // From an incline between layers 0 and 1 the viewer sees cells of layer 1; from plain ground
    // of layer 0 such a cell ends the line.
    const int highest = std::max(start.layer, start.upper_layer.value_or(start.layer));
    const IntVector2 size(std::abs(end.x - begin.x), std::abs(end.y - begin.y));
    const bool is_flat = size.x > size.y;
    const int major = std::max(size.x, size.y), minor = std::min(size.x, size.y);

    IntVector2 at = begin;
    bool behind_obstacle = false;
    // Steps along the longer axis and moves sideways whenever the error has gathered a full step.
    // From (0, 0) to (4, 2) it visits (0, 0), (1, 1), (2, 1), (3, 2) and (4, 2). Both ends are
    // tested.
    for (int i = 0, error = major / 2; i <= major; ++i) {
        const Terrain here = terrainAt(at);
        // Joined obstacle cells stay visible one after another; the first open cell behind them
        // ends the line.
        if (here.layer > highest || (behind_obstacle && !here.obstacle)) return false;
        behind_obstacle = here.obstacle;
        error += minor;
        const bool sidesteps = error >= major;
        if (sidesteps) error -= major;
        if (is_flat || sidesteps) at.x += end.x < begin.x ? -1 : 1;
        if (!is_flat || sidesteps) at.y += end.y < begin.y ? -1 : 1;
    }
    return true;
}

// The source starts fully fogged and the bound covers the whole texture. Both read grid, which
// therefore has to stay declared before them.
MatchClientFogRendererData::MatchClientFogRendererData(Shared<const FogGrid> grid_)
    : grid(std::move(grid_)),
      fog_data_source(static_cast<std::size_t>(grid->source_count.x * grid->source_count.y), 1),
      clipper_bound(0, 0, grid->textureSize() - 1, grid->textureSize() - 1) {}

// It just clears cells, so calls for several teams add up. A cell is clear if the team's ground or
// air layer reveals it.
void MatchClientFogRendererData::addSight(const LogicMatchFog& fog, int team_type) {
    using namespace LogicMatchConst;
    const Ptr<LogicMatchFog_Team> team = fog.getTeamData(team_type);
    if (!team) return;
    const LogicMatchFog_Layer& ground = team->getLayer(FogLayer::unit_ground);
    const LogicMatchFog_Layer& air = team->getLayer(FogLayer::unit_air);
    for (std::size_t i = 0; i < fog_data_source.size(); ++i)
        if (ground.getFogData()[i] == 0 || air.getFogData()[i] == 0) fog_data_source[i] = 0;

    for (const LogicMatchFog_Reveal* reveal : ground.getRevealList()) {
        const Ptr<LogicActor> owner = reveal->getOwnerActor();
        // Sight is tested for owners on the ground; air units and reveals without an owner reach
        // over obstacles.
        addOutbound(reveal->getBound(FogBoundType::normal), owner && !owner->isAirUnit());
    }
    for (const auto& [id, timed] : fog.getInstanceRevealMap())
        if (timed->getTeamTypeFilter() == -1 || timed->getTeamTypeFilter() == team_type)
            addOutbound(timed->getBound(FogBoundType::normal), false);
}

void MatchClientFogRendererData::addOutbound(IntVector4 bound, bool check_visible) {
    if (!grid->containsSource(bound.x, bound.y) || !grid->containsSource(bound.z, bound.w))
        outbound_list.push_back({bound, check_visible});
}

void MatchClientFogRendererData::DoAsync() {
    buildFogDataFromSource();
    // Border cells can be cleared only after the fill, which would overwrite them, and before the
    // pixels and the mesh read them.
    for (const OutboundData& outbound : outbound_list) RevealOutbound(outbound.bound, outbound.check_visible);
    buildPixelData();
    if (!_all_revealed) buildFogMesh();
}

void MatchClientFogRendererData::buildFogDataFromSource() {
    _fog_data.assign(static_cast<std::size_t>(grid->count.x * grid->count.y), disable_fog ? 0 : 1);
    // Judged by the simulation's cells alone: once they are all clear there is no mesh, though the
    // border may still be fogged.
    _all_revealed = disable_fog || std::ranges::count(fog_data_source, 1) == 0;
    if (disable_fog) return;
    for (int y = 0, i = 0; y < grid->source_count.y; ++y)
        for (int x = 0; x < grid->source_count.x; ++x) {
            const IntVector2 place = grid->placeOf(x, y);
            cell(place.x, place.y) = fog_data_source[static_cast<std::size_t>(i++)];
        }
}

// The part of the bound's ellipse that lies in the border. The outermost ring stays fogged.
void MatchClientFogRendererData::RevealOutbound(IntVector4 bound, bool check_visible) {
    // An empty bound would make the division by its half extent fail.
    if (bound.z <= bound.x || bound.w <= bound.y) return;
    const Float4 b(bound);
    const Float2 center{(b.x + b.z) / 2, (b.y + b.w) / 2}, half{(b.z - b.x) / 2, (b.w - b.y) / 2};
    const auto share = [](int at, float middle, float extent) {
        const float distance = std::abs(static_cast<float>(at) - middle);
        // Measures to the cell's near edge, not its middle. For a bound from 0 to 6, cell 6 gives
        // (3 - 0.5) / 3 = 0.83; the corner (6, 6) sums to 1.39 and is left out, while (5, 5) sums
        // to 0.5 and is in.
        return (distance > 0.5f ? distance - 0.5f : distance) / extent;
    };
    for (int y = bound.y; y <= bound.w; ++y)
        for (int x = bound.x; x <= bound.z; ++x) {
            // The simulation has already decided about its own cells.
            if (grid->containsSource(x, y)) continue;
            if (Float2{share(x, center.x, half.x), share(y, center.y, half.y)}.sqrLength() > 1) continue;
            const IntVector2 place = grid->placeOf(x, y);
            if (!grid->contains(place.x - 1, place.y - 1) || !grid->contains(place.x + 1, place.y + 1)) continue;
            if (cell(place.x, place.y) == 0) continue;
            // Sight is tested between simulation cells, but the result goes to the drawn place.
            if (!check_visible || grid->checkVisible(IntVector2(center), IntVector2(x, y))) cell(place.x, place.y) = 0;
        }
}

// A cell is as clear as the nine around it are revealed.
void MatchClientFogRendererData::buildPixelData() {
    const int size = grid->textureSize();
    pixels.assign(static_cast<std::size_t>(size * size), 0);
    // Texels outside the clipper's bound or the grid keep 0 and so count as fogged.
    for (int y = std::max(clipper_bound.y, 0); y <= std::min(clipper_bound.w, grid->count.y - 1); ++y)
        for (int x = std::max(clipper_bound.x, 0); x <= std::min(clipper_bound.z, grid->count.x - 1); ++x) {
            std::uint32_t fogged = 0;
            for (int near_y = y - 1; near_y <= y + 1; ++near_y)
                for (int near_x = x - 1; near_x <= x + 1; ++near_x)
                    fogged += grid->contains(near_x, near_y) ? cell(near_x, near_y) : 1;
            // The top byte holds the clearness: 0 fogged neighbours give 255, 3 give 170 and 9
            // give 0. Cells beyond the grid were counted as fogged.
            pixels[static_cast<std::size_t>(x + y * size)] = (255 - fogged * 255 / 9) << 24;
        }
}

void MatchClientFogRendererData::buildFogMesh() {
    namespace api = HWNative::api;
    constexpr Color color_fog{0, 0, 0, fog_density}, color_edge{0, 0, 0, 0};
    const int context = HWNative::context::async_job_2;
    api::fogmesh_prepare(context, grid->count.x, grid->count.y, grid->cell_size.x, grid->cell_size.y);
    for (std::size_t i = 0; i < _fog_data.size(); ++i)
        api::fogmesh_setFogData(context, static_cast<int>(i), _fog_data[i]);
    api::fogmesh_build(context);

    for (int i = 0, count = api::fogmesh_getPointCount(context); i < count; ++i) {
        const IntVector2 point(api::fogmesh_getPointX(context, i), api::fogmesh_getPointY(context, i));
        // Edge points are fully transparent, so the veil fades out between them and the fogged
        // points.
        mesh_verts.push_back({Float2(point), {}, api::fogmesh_getPointColor(context, i) == 0 ? color_fog : color_edge});
    }
    for (int i = 0, count = api::fogmesh_getIndexCount(context); i < count; ++i)
        mesh_indices.push_back(api::fogmesh_getIndex(context, i));
}

}  // namespace tarnhold
