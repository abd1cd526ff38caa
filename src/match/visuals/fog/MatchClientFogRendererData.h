#pragma once

#include <optional>

#include "core/base/Ptr.h"
#include "core/math/IntVector.h"
#include "engine/picture/Drawable.h"
#include "match/Forward.h"

namespace tarnhold {

inline constexpr float fog_density = 0.5f;

// The simulation's grid, widened by a border that reaches the edges of the screen. It never changes in a match.
struct FogGrid {
    struct Terrain {
        bool obstacle = false;
        int layer = 0;
        std::optional<int> upper_layer;  // of an incline
    };

    IntVector2 offset;        // cells of the border to the left and below
    IntVector2 count;         // with the border
    IntVector2 source_count;  // the simulation's
    Float2 cell_size;
    bool mirror = false;
    std::vector<Terrain> terrain;  // of the simulation's cells
    Row<RefMatchMap> ref_map;

    // The side of the mask: a power of two.
    int textureSize() const;
    bool contains(int x, int y) const { return x >= 0 && x < count.x && y >= 0 && y < count.y; }
    bool containsSource(int x, int y) const { return x >= 0 && x < source_count.x && y >= 0 && y < source_count.y; }
    // Where a cell of the simulation is drawn.
    IntVector2 placeOf(int x, int y) const;
    // Between cells of the simulation or beside them. The map remembers it for all matches, whatever their window shows.
    bool checkVisible(IntVector2 begin, IntVector2 end) const;
    bool checkVisibleLine(IntVector2 begin, IntVector2 end) const;
};

// One build of the fog's mask and overlay. It has its own copy of all that changes, so nothing that the main thread
// does meanwhile reaches it.
class MatchClientFogRendererData {
public:
    // A reveal that sticks out of the simulation's grid.
    struct OutboundData {
        IntVector4 bound;
        bool check_visible = false;
    };

    explicit MatchClientFogRendererData(Shared<const FogGrid> grid_);

    // Main thread: what this team sees is shown too.
    void addSight(const LogicMatchFog& fog, int team_type);
    // Worker thread.
    void DoAsync();

    Shared<const FogGrid> grid;
    std::vector<std::uint8_t> fog_data_source;  // 1: fogged
    std::vector<OutboundData> outbound_list;
    IntVector4 clipper_bound;  // the cells that may show anything
    bool disable_fog = false;

    std::vector<std::uint32_t> pixels;
    std::vector<engine::Vertex> mesh_verts;
    std::vector<int> mesh_indices;

private:
    void addOutbound(IntVector4 bound, bool check_visible);
    void buildFogDataFromSource();
    void RevealOutbound(IntVector4 bound, bool check_visible);
    void buildPixelData();
    void buildFogMesh();
    std::uint8_t& cell(int x, int y) { return _fog_data[static_cast<std::size_t>(x + y * grid->count.x)]; }

    std::vector<std::uint8_t> _fog_data;
    bool _all_revealed = true;
};

}  // namespace tarnhold
