/*
 * Drives small effects by switching particles, animators and renderers below their nodes. Some act
 * once, when they are shown, started or told to stop. The burning castle and the disarmed parts
 * instead compare the present state with the last one they handled, and do their work only when it
 * differs. Their setup therefore has to clear that memory, or a new use would keep the look of the
 * one before.
 */
#include "match/visuals/effects/SmallEffects.h"

#include "core/base/Log.h"
#include "core/text/Format.h"
#include "engine/widgets/Text.h"
#include "match/actors/core/LogicActor.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/data/TeamColorData.h"

namespace tarnhold {

void Effect_Buff::Setup() {
    _actor_data = node()->get<ActorData>();
}

void Effect_Buff::StopParticle() {
    // Setup has to have run by now, as the animator is reached through the actor data it finds.
    stopParticles(node());
    fire(_actor_data->animator, "end");
}

void Effect_BuildRange::Show() {
    // Inactive nodes count too, because after Hide the node is still inactive here and is switched
    // on only at the end.
    for (const Ref<Particles>& particles : node()->below<Particles>(Inactive::count)) {
        particles->stop(false);
        particles->play(false);
    }
    node()->setActive(true);
}

void Effect_BuildingSubtract::SetText(const std::string& text) {
    if (const Ref<Text> label = _actor_data->FindLinkFromSceneObject<Text>("text")) label->text = text;
}

void EffectGradient::onStart() {
    // Gathered once, so particles that are added or activated later don't fade.
    children = node()->below<Particles>(Inactive::skip);
}

void EffectGradient::onFrame() {
    if (currentStatus == status::Default) return;
    // Taking the status and resetting it in one step makes a request act in a single frame;
    // setting the same status again repeats it.
    const bool starts = std::exchange(currentStatus, status::Default) == status::Start;
    const Color clear{1, 1, 1, 0}, solid;
    for (const Ref<Particles>& particles : children) {
        particles->color_over_lifetime = {starts ? clear : solid, starts ? solid : clear};
        particles->lifetime = starts ? startLifeTimeValue : endLifeTimeValue;
    }
}

void Effect_PlaybackSpeed::onStart() {
    // Read only at the start, so a later change of speed has no effect here.
    for (const Ref<Particles>& particles : node()->below<Particles>(Inactive::skip)) particles->speed = speed;
}

Ref<Effect_TownHallBurning> Effect_TownHallBurning::Spawn(Ref<ActorData> actor_data, Ref<MatchClientTownHall> target) {
    // The effect is placed beside the castle, below the same parent, not below the castle itself.
    const auto effect = ActorData::InstantiateActorData<Effect_TownHallBurning>(actor_data, target->node()->parent());
    if (effect) effect->Setup(target);
    return effect;
}

void Effect_TownHallBurning::Setup(Ref<MatchClientTownHall> town_hall) {
    _target = town_hall;
    _particle_system = firstBelow<Particles>(node());
    _flames = node()->find("flames");
    // Stands for no revision seen yet, so that the first frame works out the flames. The limit of
    // 0 below likewise makes the first flame start the particles.
    _revision = -1;
    _particle_system->most = 0;
    _particle_system->stop();
    const Float3 place = town_hall->node()->position();
    node()->setPosition({place.x, place.y, -400});
}

void Effect_TownHallBurning::onFrame() {
    const Ptr<LogicActor> castle = _target ? _target->getLogicActor() : nullptr;
    if (!castle) return;
    const Ref<Node> ruin = _target->node()->find("tier_destroyed");
    // A castle without such a node counts as standing.
    const bool stands = !ruin || !ruin->active();
    // Hit points and fog are read only past this line, so a change in them shows only together
    // with a new revision.
    if (castle->getRevision() == _revision && stands == _stands) return;
    _revision = castle->getRevision();
    _stands = stands;

    constexpr int embers_of_a_flame = 4;
    const float left = castle->getHpRatio().toFloat();
    const auto& below = MatchClientTownHall::check_burning_value;
    const bool shown = stands && castle->isFogRevealed();
    // The limits have to rise from the first to the last, as the first match wins. With 0.2, 0.4
    // and 0.6, for example, a castle at 0.3 gets 2 flames.
    const int flames = !shown ? 0 : left < below[0] ? 3 : left < below[1] ? 2 : left < below[2] ? 1 : 0;
    for (int place = 0; const Ref<Node>& flame : _flames->children()) flame->setActive(place++ < flames);
    // Going from 1 flame to 2 only raises the limit from 4 to 8; the particles are started only
    // when there were none before, so they don't begin anew with each flame.
    const int before = std::exchange(_particle_system->most, flames * embers_of_a_flame);
    if (_particle_system->most == 0)
        _particle_system->stop();
    else if (before == 0)
        _particle_system->play();
}

void Effect_DisarmParts::init() {
    Effect_Single::init();
    _team_color_data = _actor_data->team_color_data();
    // The pieces start without sprite and mask, so the next draw writes their colours again, even
    // if the effect now belongs to the other side.
    _pieces.clear();
    for (const Ref<SpriteRenderer>& renderer : node()->below<SpriteRenderer>(Inactive::count))
        _pieces.push_back({renderer, {}, {}});

    // A trigger that was found before is kept, so the handler isn't added a second time.
    if (_actor_data->team_color_type != ActorData::TeamColorType::Dynamic_in_Child || _renderer_event_trigger) return;
    const auto triggers = node()->below<RendererEventTrigger>(Inactive::skip);
    if (triggers.empty()) return;
    _renderer_event_trigger = triggers.front();
    // Drops the handlers of others as well, so this trigger serves this effect alone. One trigger
    // is enough, since its handler goes over all pieces.
    _renderer_event_trigger->will_render_object.clear();
    _renderer_event_trigger->will_render_object.add(Ref(this), 0, [this] { OnWillRenderObject(); });
}

void Effect_DisarmParts::setup(int, bool is_my_team, float direction_x, float direction_y, int sort_order) {
    constexpr float flight_time = 0.1875f;
    _is_my_team = is_my_team;
    setFloat(_actor_data->animator, Const::Param_DirectionX, direction_x);
    setFloat(_actor_data->animator, Const::Param_DirectionY, direction_y);
    const auto sort = [this, sort_order](engine::Layer layer) {
        for (const Piece& piece : _pieces) {
            piece.renderer->layer = layer;
            piece.renderer->order = sort_order;
        }
    };
    // The pieces are drawn on the actors' attachment layer while they fly, and move to the shadow
    // layer after 0.1875 seconds. init has to have gathered them first.
    sort(engine::Layer::Actor_Attachment);
    runAfter(this, flight_time, [sort] { sort(engine::Layer::Shadow_Effect); });
}

void Effect_DisarmParts::OnWillRenderObject() {
    if (!_team_color_data) return;
    const Color color = Const::TeamColors[_is_my_team ? 0 : 1];
    for (Piece& piece : _pieces) {
        // Runs for each draw, so a piece is passed over while its sprite is the same, and also
        // when a new sprite has the same mask. The colour is written only along with a new mask.
        if (std::exchange(piece.sprite, piece.renderer->sprite) == piece.renderer->sprite) continue;
        const Shared<Texture> mask = _team_color_data->GetMaskTexture(piece.sprite);
        if (std::exchange(piece.mask, mask) == mask) continue;
        changeBlock(*piece.renderer, [&](engine::MaterialValues& block) {
            block.vectors[Const::Material_TeamColor] = {color.r, color.g, color.b, color.a};
            block.textures[Const::Material_TeamMask].texture = mask;
        });
    }
}

// A material names its shader, so one that is found is bound already.
void RendererUtil::RefreshShader(Ref<Node> trans) {
    if (!trans) return;
    // Changes no material. One that is null or names no shader is passed over in silence.
    for (const Ref<Renderer>& renderer : trans->below<Renderer>(Inactive::count))
        for (const Shared<Material>& material : renderer->materials)
            if (material && !material->shader.empty() && engine::Shader::find(material->shader).empty())
                logError(formatText("<color=red>Shader Error!!!</color> : {0}({1})", material->name, trans->name()));
}

}  // namespace tarnhold
