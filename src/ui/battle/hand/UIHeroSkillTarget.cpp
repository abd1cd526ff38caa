/*
 * Puts the aiming mark over the battlefield, as a range circle or as one of two ping marks, and
 * tells the hero's visual when aiming starts and ends. Setup has to come before UpdatePosition,
 * which uses the client stored there.
 */
#include "ui/battle/hand/UIHeroSkillTarget.h"

#include "match/actors/kinds/LogicHero.h"
#include "match/client/MatchClient.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/heroes/MatchClientHero.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

namespace {

Ref<MatchClientHero> heroVisual(Ref<MatchClient> match_client, Ptr<LogicHero> hero) {
    const auto field = match_client->getField();
    // Without a hero or a field the result is none, and callers skip the visual.
    return hero && field ? field->getClientActor(Ptr<LogicActor>(hero)).as<MatchClientHero>() : nullptr;
}

}  // namespace

void UIHeroSkillTarget::Setup(Ref<MatchClient> match_client, Ptr<LogicHero> hero_actor, Float2 pos, TargetType type) {
    constexpr float usual_range = 3.5f;
    _match_client = match_client;
    Reset();
    _target_type = type;
    setShown(range_effect, type == TargetType::Normal);
    if (type == TargetType::Normal) {
        const auto circle = ActorData::PrepareComponentClass<Effect_Spell>(range_effect);
        circle->Setup(range_effect, {});
        circle->SetRange(hero_actor ? hero_actor->getActiveSkillRange().toFloat() : usual_range);
    }
    // An extra value of 0 leaves both ping marks hidden, as Reset left them, until an update
    // passes 1 or 2.
    UpdatePosition(pos, 0);
    setShown(node(), true);
    if (const auto visual = heroVisual(match_client, hero_actor)) visual->onStart_SelectActiveSkillTarget();
}

void UIHeroSkillTarget::UpdatePosition(Float2 pos, int extra_value) {
    // For a mirrored client the field is turned half round, so (2, -3) becomes (-2, 3).
    if (_match_client->isMirror()) pos = pos * -1;
    const Ref<Node> field = _match_client->getField()->field_rt;
    node()->setWorldPosition(field->toWorld({pos.x, pos.y, 0}));
    // It lies over the field, not in it, and so has to take its zoom.
    const float zoom = length(field->toWorld({1, 0, 0}) - field->worldPosition());
    // If one field unit spans 0.5 in the world, the mark is scaled to 0.5.
    node()->setScale({zoom, zoom, 1});

    // Other extra values keep the ping mark that was shown last.
    if (_target_type != TargetType::Ping || (extra_value != 1 && extra_value != 2)) return;
    setShown(rt_ping[0], extra_value == 1);
    setShown(rt_ping[1], extra_value == 2);
}

void UIHeroSkillTarget::Hide() {
    setShown(node(), false);
    // Without a Setup there is no client yet, and no visual to tell.
    if (!_match_client) return;
    if (const auto visual = heroVisual(_match_client, _match_client->getPlayerBrain().getHeroActor()))
        visual->onEnd_SelectActiveSkillTarget();
}

void UIHeroSkillTarget::Reset() {
    showAll(rt_ping, false);
}

}  // namespace tarnhold
