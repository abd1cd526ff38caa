/*
 * Draws one territory outline and fades it in and out. Each fixed step compares the territory's
 * revision with the last one built and, if it differs, starts a background job; on completion the
 * job calls onBuilt, which moves the new shape into the mesh. Show, Hide and BlinkArea just set a
 * target colour, and update moves the current colour towards it.
 */
#include "match/client/territory/MatchClientDominationRenderer.h"

#include "core/constants/Const.h"
#include "engine/loop/Clocks.h"
#include "engine/loop/Routine.h"
#include "engine/objects/Node.h"
#include "engine/picture/Renderers.h"
#include "match/client/territory/MatchClientDominationRendererData.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

void MatchClientDominationRenderer::init(engine::Ref<MatchClientField> field) {
    _field = field;
    _mr = node()->get<engine::MeshRenderer>();
    _mr->mesh = makeShared<engine::Mesh>();
    _mr->sprite = sprite;
    // A build can finish after this component is gone, so the callback tests its reference before
    // using it.
    _data =
        makeShared<MatchClientDominationRendererData>(*field, render_type, sprite->area, [self = engine::Ref(this)] {
            if (self) self->onBuilt();
        });
    updateColor();
}

// A change that comes during a build is drawn by the next one.
void MatchClientDominationRenderer::updateFixed() {
    if (_updating_data || _revision == territoryRevision()) return;
    _revision = territoryRevision();
    _updating_data = true;
    // Start reads the live field and so runs here, before the job is queued. The flag keeps it
    // from refilling the circles while a build is reading them.
    _data->Start(*_field);
    AsyncJobManager::DoAsyncJob2(_data);
}

// Spells go anywhere, all the time.
int MatchClientDominationRenderer::territoryRevision() const {
    // The constant 1 differs from the initial _revision of 0, so the whole field is built once and
    // not again.
    if (render_type == Const::DominationRenderType_Spell) return 1;
    return _field->getLogicMatchRoom().getDominationData().getTeamRevision(_field->getPlayerTeamType());
}

void MatchClientDominationRenderer::onBuilt() {
    _updating_data = false;
    // A build without geometry leaves the mesh as it was.
    if (_data->isValid()) _data->moveInto(*_mr->mesh);
}

void MatchClientDominationRenderer::update() {
    constexpr float fade_rate = 3, unseen_step = 1.0f / 255;
    if (_cur_color == _target_color) return;
    // Each frame covers a share of what is left: at 60 frames a second 3/60 = 0.05, so a fade from
    // alpha 0 to 0.6 begins with 0.03.
    _cur_color = lerp(_cur_color, _target_color, static_cast<float>(engine::delta()) * fade_rate);
    const Color left = _target_color - _cur_color;
    // Such a fade would creep towards its target without arriving, so the last unseen bit is
    // skipped. Red speaks for green and blue, which equal it in the colours named by this class.
    if (std::max(std::abs(left.r), std::abs(left.a)) < unseen_step) _cur_color = _target_color;
    updateColor();
}

void MatchClientDominationRenderer::updateColor() {
    _mr->color = _cur_color;
    // The test for exactly 0 works because update() ends a fade on the target itself. A hidden
    // outline then costs no drawing.
    _mr->setEnabled(_cur_color.a != 0);
}

void MatchClientDominationRenderer::BlinkArea() {
    _target_color = _color_blink;
    engine::start(engine::root(), [self = engine::Ref(this)]() -> engine::Routine {
        co_await engine::Seconds{0.5};
        // The routine runs on the root, so the component may be gone after the wait. A Show or
        // Hide called meanwhile has changed the target and is left in force.
        if (self && self->_target_color == _color_blink) self->Show();
    });
}

}  // namespace tarnhold
