/*
 * Shows the simulation's fog as a veil over the field and as a mask that materials look up by
 * screen position. Setup widens the simulation's grid by a border, lays the node over it and
 * creates the mask's texture. From then on the fixed update polls the fog's revision and starts
 * builds: the main thread copies what a build needs, a worker computes pixels and mesh, and the
 * completion callback hands them to the texture and the renderer. The frame update is separate and
 * keeps the mask's place on the screen and the cached materials current.
 */
#include "match/visuals/fog/MatchClientFog.h"

#include <cmath>

#include "core/services/AsyncJobManager.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Screen.h"
#include "engine/picture/Texture.h"
#include "match/client/MatchClient.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFogCache.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

namespace {

// Copies the terrain in the fog's own cell order, which is the order in which
// FogGrid::checkVisibleLine indexes it.
std::vector<FogGrid::Terrain> terrainOf(const LogicMatchFog& fog) {
    std::vector<FogGrid::Terrain> terrain(fog.getObstacles().size());
    for (std::size_t i = 0; i < terrain.size(); ++i) {
        terrain[i].obstacle = fog.getObstacles()[i] != 0;
        terrain[i].layer = fog.getLayerMap().at(i);
        if (const auto& incline = fog.getInclineMap().at(i)) terrain[i].upper_layer = incline->layer2;
    }
    return terrain;
}

}  // namespace

void MatchClientFogRenderer::setData(std::vector<engine::Vertex> verts, std::vector<int> indices) {
    _verts = std::move(verts);
    // The graphic's colour is multiplied in here, so a later change of it reaches the mesh with
    // the next build. A vertex alpha of 0.5 under a colour alpha of 0.8 gives 0.4.
    for (engine::Vertex& vertex : _verts) vertex.color = {color.r, color.g, color.b, color.a * vertex.color.a};
    _indices = std::move(indices);
}

void MatchClientFogRenderer::draw(engine::Brush& brush) {
    // A build that finds the whole simulation grid revealed delivers no vertices; then the strips
    // beside the cells are left out as well.
    if (_verts.empty()) return;
    brush.triangles(nullptr, _verts, _indices);
    if (!fills_window) return;
    // A window that is wider than the field shows what lies beside the cells: that is fog, too.
    constexpr float far = 4000;
    const engine::Rect cells = node()->parent()->rect();
    const Color fog{color.r, color.g, color.b, color.a * fog_density};
    // The left and right strips take the full height, the lower and upper ones just the width
    // between them. So the translucent strips don't overlap and darken a corner twice.
    for (const engine::Rect& beside : {engine::Rect{{-far, -far}, {cells.low.x, far}},
                                       {{cells.high.x, -far}, {far, far}},
                                       {{cells.low.x, -far}, {cells.high.x, cells.low.y}},
                                       {{cells.low.x, cells.high.y}, {cells.high.x, far}}})
        brush.quad(nullptr, beside, {}, fog);
}

void MatchClientFog::init(Ref<MatchClientField> field) {
    using namespace GameConst::MatchType;
    _field = field;
    _fog_cache = field->getMatchClient()->getFogCache();
    const int match_type = field->getMatchClient()->getMatchType();
    if (_renderer_canvas) _renderer_canvas->overrideSorting = match_type != preview && match_type != card_preview;
    if (_renderer) _renderer->fills_window = !field->getFieldClipper();
    // The order matters: the texture's size and the mask's transform come from the grid, and the
    // first build needs the grid and delivers into the texture.
    createRendererData();
    _fog_texture = makeShared<Texture>(_grid->textureSize(), _grid->textureSize());
    updateFogTextureTrans();
    checkNUpdateFogRendererData();
}

// The mask lies on the screen, so it must also follow a shake, the entry and a window that changes.
void MatchClientFog::update() {
    // Moving the mask also writes the shared materials and notes the cache's revision, so the
    // second test is needed just when the mask stands still.
    if (calcFogTextureTrans() != _fog_texture_trans)
        updateFogTextureTrans();
    else if (_fog_cache->getRevision() != _fog_material_cache_revision)
        applySharedFogMaterial();
}

void MatchClientFog::onZoomChanged() {
    updateFogTextureTrans();
    // Forgetting the revision makes the next check take the fog for changed, and a new build then
    // computes the clipper's cells for the new zoom.
    _logic_match_fog_revision = 0;
}

void MatchClientFog::createRendererData() {
    const LogicMatchFog& fog = _field->getLogicMatchRoom().getMatchFog();
    const auto grid = makeShared<FogGrid>();
    grid->cell_size = Float2(fog.getGridSize());
    grid->source_count = {fog.getGridCountX(), fog.getGridCountY()};
    grid->mirror = _field->isMirror();
    grid->terrain = terrainOf(fog);
    grid->ref_map = fog.getRefMap();
    // The cell size is passed in because _grid isn't set until the new grid is filled in; from
    // then on it is shared with the worker as const.
    const IntVector4 border = calcBorder(grid->cell_size);
    grid->offset = {border.x, border.y};
    grid->count = grid->source_count + IntVector2(border.x + border.z, border.y + border.w);
    _grid = grid;

    // the simulation's cells come to lie on the field's
    const auto inUnits = [&](IntVector2 cells) {
        return Float2{Float2(cells).x * grid->cell_size.x, Float2(cells).y * grid->cell_size.y};
    };
    // Unequal borders shift the node's middle away from the field's. With 3 cells to the left, 5
    // to the right and a cell width of 10, the node moves (5 - 3) * 10 * 0.5 = 10 to the right.
    const Float2 lopsided = inUnits({border.z - border.x, border.w - border.y}) * 0.5f;
    node()->setAnchoredPosition(_field->field_rt->anchoredPosition() + lopsided);
    node()->setSize(inUnits(grid->count));
}

// Cells to the left, below, to the right and above.
IntVector4 MatchClientFog::calcBorder(Float2 cell) const {
    const Node& field_rt = *_field->field_rt;
    const engine::Rect inner = field_rt.rect();
    const auto corners = _field->node()->worldCorners();
    const Float3 low = field_rt.toLocal(corners[0]), high = field_rt.toLocal(corners[2]);
    // Rounds up and adds two spare cells: a way of 25 with cells of 10 gives 3 + 2 = 5. Where the
    // field reaches far beyond the screen the sum is negative and becomes 0.
    const auto cells = [](float way, float size) { return std::max(0, toInt32(std::ceil(way / size)) + 2); };
    IntVector4 border(cells(inner.low.x - low.x, cell.x), cells(inner.low.y - low.y, cell.y),
                      cells(high.x - inner.high.x, cell.x), cells(high.y - inner.high.y, cell.y));
    const Row<RefMatchMap>& map = _field->getLogicMatchRoom().getRefMap();
    if (map && map->isLargeMap()) border.x = border.z = 7;
    return border;
}

// The clipper's opposite corners, counted in cells from the node's low corner. They may lie
// outside the grid; buildPixelData clamps them.
IntVector4 MatchClientFog::calcClipperBound() const {
    const auto corners = _field->getFieldClipper()->worldCorners();
    const Float2 origin = node()->rect().low, cell = _grid->cell_size;
    const Float2 low = inPlane(node()->toLocal(corners[0])) - origin,
                 high = inPlane(node()->toLocal(corners[2])) - origin;
    return IntVector4(Float4{low.x / cell.x, low.y / cell.y, high.x / cell.x, high.y / cell.y});
}

Float4 MatchClientFog::calcFogTextureTrans() const {
    const auto corners = node()->worldCorners();
    const Float2 low = engine::toScreen(corners[0]), size = engine::toScreen(corners[2]) - low;
    // A node without extent would lead to a division by zero; the empty result sends each lookup
    // to one point.
    if (size.x == 0 || size.y == 0) return {};
    const Float2 screen = engine::screenSize(),
                 used = Float2(_grid->count) * (1.0f / static_cast<float>(_grid->textureSize()));
    // A screen 1000 wide, a node from -100 with size 1200 and 48 of 64 texels in use give a scale
    // of 0.3125 and an offset of 0.375. The screen's left edge, -1, then reads 0.0625, which is
    // 100 / 1200 of the used 0.75.
    const Float2 scale{used.x * screen.x / size.x * 0.5f, used.y * screen.y / size.y * 0.5f};
    return {scale.x - low.x / size.x * used.x, scale.y - low.y / size.y * used.y, scale.x, scale.y};
}

void MatchClientFog::updateFogTextureTrans() {
    _fog_texture_trans = calcFogTextureTrans();
    ++_fog_texture_trans_revision;
    applySharedFogMaterial();
}

void MatchClientFog::applySharedFogMaterial() {
    // A material that joins the cache later raises its revision, and the next update() comes back
    // here.
    _fog_material_cache_revision = _fog_cache->getRevision();
    for (const Shared<Material>& material : _fog_cache->getFogMaterialList()) setFog(material->values, this, 1);
    const Float3 plane = _field->actor_root->worldPosition();
    for (const Shared<Material>& material : _fog_cache->getPlanarShadowMaterialList())
        material->values.vectors[Const::Material_ShadowPlanePosition] = {plane.x, plane.y, plane.z, 0};
}

// A change that comes during a build is drawn with the next one.
void MatchClientFog::checkNUpdateFogRendererData() {
    const int revision = _field->getLogicMatchRoom().getMatchFog().getRevision();
    if (std::exchange(_logic_match_fog_revision, revision) != revision && !isBuilding()) startBuild();
}

void MatchClientFog::startBuild() {
    const MatchClient& client = *_field->getMatchClient();
    const LogicMatchFog& fog = _field->getLogicMatchRoom().getMatchFog();
    const auto data = makeShared<MatchClientFogRendererData>(_grid);
    data->disable_fog = client.getCreateParam().get(MatchClientConst::Param::disable_fog);
    if (_field->getFieldClipper()) data->clipper_bound = calcClipperBound();
    data->addSight(fog, client.getPlayerTeamType());
    if (client.getCreateParam().get(MatchClientConst::Param::render_fog_both_sight))
        data->addSight(fog, client.getOpponentTeamType());

    // A count and not a flag, since forceUpdateFogData() starts a build even while another is in
    // flight.
    ++_builds_in_flight;
    AsyncJob_Bare::StartJob2(
        [data](AsyncJob_Bare& job) {
            data->DoAsync();
            job.is_success = true;
        },
        [self = Ref(this), data](AsyncJob_Bare& job) {
            // The jobs share ownership of the data, but the component may be gone by now.
            if (self) self->onCompleteFogRendererData(*data, job.IsSuccess());
        });
}

void MatchClientFog::onCompleteFogRendererData(MatchClientFogRendererData& data, bool result) {
    // Counted down before the result is looked at, or a failed build would block the later ones.
    // After a failure the former veil and mask stay.
    --_builds_in_flight;
    if (!result) return;
    if (_renderer) _renderer->setData(std::move(data.mesh_verts), std::move(data.mesh_indices));
    _fog_texture->pixels = std::move(data.pixels);
    _fog_texture->upload();
}

}  // namespace tarnhold
