#pragma once

#include "match/visuals/Forward.h"
#include "match/visuals/fog/MatchClientFogRendererData.h"

namespace tarnhold {

// The veil over what the player doesn't see, in the graphic's own colour.
class MatchClientFogRenderer : public engine::Graphic {
public:
    bool fills_window = true;  // and not only its cells

    void setData(std::vector<engine::Vertex> verts, std::vector<int> indices);
    void draw(engine::Brush& brush) override;

private:
    std::vector<engine::Vertex> _verts;
    std::vector<int> _indices;
};

// Turns the simulation's fog into an overlay, and into a mask by which enemies and effects vanish. Both are built on
// a worker whenever the fog has changed. Its node lies beside the field's rectangle.
class MatchClientFog : public Component {
public:
    Ref<MatchClientFogRenderer> _renderer;
    Ref<Canvas> _renderer_canvas;
    FIELDS(MatchClientFog, _renderer, _renderer_canvas)

    void init(Ref<MatchClientField> field);
    void updateFixed() { checkNUpdateFogRendererData(); }
    void update();
    void onZoomChanged();
    // At once, with the match's options as they are now.
    void forceUpdateFogData() { startBuild(); }

    const Shared<Texture>& getFogTexture() const { return _fog_texture; }
    // Leads from the screen's -1 to 1 to shares of the mask: offset in x and y, scale in z and w.
    Float4 getFogTextureTrans() const { return _fog_texture_trans; }
    int getFogTextureTransRevision() const { return _fog_texture_trans_revision; }
    Ref<MatchClientFogRenderer> getRenderer() const { return _renderer; }
    int getOffsetX() const { return _grid->offset.x; }
    int getOffsetY() const { return _grid->offset.y; }
    int getGridCountX() const { return _grid->count.x; }
    int getGridCountY() const { return _grid->count.y; }
    bool isBuilding() const { return _builds_in_flight > 0; }

protected:
    virtual Float4 calcFogTextureTrans() const;

private:
    void createRendererData();
    IntVector4 calcBorder(Float2 cell) const;
    IntVector4 calcClipperBound() const;
    void updateFogTextureTrans();
    void applySharedFogMaterial();
    void checkNUpdateFogRendererData();
    void startBuild();
    void onCompleteFogRendererData(MatchClientFogRendererData& data, bool result);

    Ref<MatchClientField> _field;
    Shared<MatchClientFogCache> _fog_cache;
    Shared<const FogGrid> _grid;
    Shared<Texture> _fog_texture;
    Float4 _fog_texture_trans;
    int _logic_match_fog_revision = 0, _fog_texture_trans_revision = 0, _fog_material_cache_revision = 0;
    int _builds_in_flight = 0;
};

// Everything looks the mask up at one point.
class MatchClientFog_EffectSound : public MatchClientFog {
protected:
    Float4 calcFogTextureTrans() const override { return {}; }
};

}  // namespace tarnhold
