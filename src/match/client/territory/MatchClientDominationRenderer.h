#pragma once

#include "core/math/FloatVector.h"
#include "engine/objects/Component.h"
#include "match/client/Forward.h"

namespace tarnhold {

namespace engine {
class MeshRenderer;
class Sprite;
}  // namespace engine
class MatchClientDominationRendererData;

// One outline of the player's territory: a ribbon on the MeshRenderer of its node, built anew in the background when
// the territory has changed.
class MatchClientDominationRenderer : public engine::Component {
public:
    Shared<engine::Sprite> sprite;  // from left to right it lies across the ribbon, from outside to inside
    int render_type = 0;            // Const::DominationRenderType_*
    FIELDS(MatchClientDominationRenderer, sprite, render_type)

    void init(engine::Ref<MatchClientField> field);
    void updateFixed();
    void update();

    // The colour that it fades to.
    void Show() { _target_color = _color_show; }
    void Hide() { _target_color = _color_hide; }
    void ShowMaxAlpha() { _target_color = Color(); }
    void BlinkArea();

    int getRenderType() const { return render_type; }

private:
    static constexpr Color _color_blink{2, 2, 2, 1}, _color_hide{1, 1, 1, 0}, _color_show{1, 1, 1, 0.6f};

    int territoryRevision() const;
    void onBuilt();
    void updateColor();

    engine::Ref<MatchClientField> _field;
    engine::Ref<engine::MeshRenderer> _mr;
    Shared<MatchClientDominationRendererData> _data;
    int _revision = 0;
    bool _updating_data = false;
    Color _cur_color = _color_hide, _target_color = _color_hide;
};

}  // namespace tarnhold
