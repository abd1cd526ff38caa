/*
 * Adds the side marker, the skill and death sounds and the notices of a hero to the common
 * character visual, driven by events of the simulated hero. linkTeamMarker finds the markers,
 * resetResourcesForReuse hides them, and setupTeamMarker shows one and keeps its index for
 * fadeMarker at death or petrification. The aura methods share one stored scale, so
 * initAuraRangeScale has to run before changeAuraRangeScale.
 */
#include "match/visuals/heroes/MatchClientHero.h"

#include "app/sound/SoundControl.h"
#include "engine/sound/AudioClip.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/client/BattleHud.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/scene/ParticleControllers.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

DummyActorNoticeHandler DummyActorNoticeHandler::dummy_instance;

void MatchClientHero::onFreeToCache() {
    _notice_handler = nullptr;
    MatchClientCharacter::onFreeToCache();
}

void MatchClientHero::linkTeamMarker() {
    const std::array ids{Const::LinkData_TeamMarkerBlue, Const::LinkData_TeamMarkerRed,
                         Const::LinkData_TeamMarkerGreen};
    for (std::size_t i = 0; i < ids.size(); ++i) {
        // The fader records its particles' alphas here, before a fade can lower them, because
        // onEnablePartice later restores those values.
        _team_markers[i] = {link(ids[i]), componentOf<ParticleDisable>(link(ids[i]))};
        if (_team_markers[i].fader) _team_markers[i].fader->init();
    }
}

void MatchClientHero::resetResourcesForReuse() {
    MatchClientCharacter::resetResourcesForReuse();
    for (const Marker& marker : _team_markers) setShown(marker.node, false);
}

void MatchClientHero::setupTeamMarker() {
    // The index follows the order of the links: 0 is blue for the player's own hero, 1 red for an
    // opponent, 2 green for an ally.
    _team_marker_index = isPlayerBrain() ? 0 : isPlayerTeam() ? 2 : 1;
    const Marker& marker = _team_markers[_team_marker_index];
    setShown(marker.node, true);
    if (marker.fader) marker.fader->onEnablePartice();
}

void MatchClientHero::fadeMarker() {
    if (const Ref<ParticleDisable> fader = _team_markers[_team_marker_index].fader) fader->onDisableParticle();
}

void MatchClientHero::bindLogicEvent() {
    MatchClientCharacter::bindLogicEvent();
    on(LogicEventConst::Actor::hero_use_active_skill, &MatchClientHero::onUseActiveSkill);
    on(LogicEventConst::Actor::hero_end_active_skill, &MatchClientHero::onEndActiveSkill);
    on(LogicEventConst::Actor::hero_rune_notice, &MatchClientHero::onActiveRuneNotice);
}

void MatchClientHero::onStartDead(Event param) {
    MatchClientCharacter::onStartDead(param);
    fadeMarker();
    if (!isPlayerTeam()) return;
    const Ref<Node> screen = battleHud().battleScreen();
    SoundControl::PlayGroupSound("snd_ui_ingame.sys_hero_die", screen ? screen : node(), 1);
    const Shared<AudioClip> cry = _actor_data->PickAudioClip(Const::ActorSound_Die);
    // The delay is the length of the picked cry, so a cry of 1.5 seconds puts this sound 1.5
    // seconds later; without a cry there is no delay.
    SoundControl::PlayUISound_Delayed(Const::UISound_Ingame_System_Hero_Die,
                                      cry ? static_cast<float>(cry->seconds) : 0);
}

// A hero leaves no statue.
void MatchClientHero::onStartPetrificacation(Event param) {
    onStartDisappear_Petrificacation(param);
    fadeMarker();
}

Ref<ActorData> MatchClientHero::getSpawnEffect(int team_type) const {
    const Ref<ActorData> own = ownSpawnEffect(team_type);
    return own ? own : _field->getOverlay()->effect_deploy_hero();
}

void MatchClientHero::onUseActiveSkill(Event param) {
    // An event without a value, for a skill that needs a target, stays silent. With a value, or
    // for a skill without a target, the sounds play at once.
    const bool waits_for_target = !param && skillRow().need_target;
    if (!waits_for_target) playSkillSounds();
}

void MatchClientHero::onEndActiveSkill(Event) {
    fadeIfPlaying("skill_01", 3);
}

void MatchClientHero::onActiveRuneNotice(Event param) {
    if (!param) return;
    // The cast gives null for an empty handler as well as for a component of another type, and
    // both then end at the dummy, which ignores the text.
    auto* const panel = dynamic_cast<ILogicActorStatusNoticeHandler*>(_notice_handler.get());
    (panel ? *panel : DummyActorNoticeHandler::dummy_instance)
        .ShowActiveNotice(LogicEvent::getValue<std::string>(param));
}

void MatchClientHero::playSkillSounds() {
    playGroupSound("skill_01");
    if (hasVoice(GameConst::VoiceSetType::Skill)) playGroupSound("v_skill");
}

void MatchClientHero::initAuraRangeScale(Ref<Node> target_tr) {
    if (target_tr) _aura_range_or_scale = target_tr->scale();
}

void MatchClientHero::changeAuraRangeScale(Ref<Node> target_tr, float range) {
    const float original = _actor_data->GetParam(Const::ActorParam_OriginalRange);
    // An original range of zero would divide by zero below, so the circle keeps its size.
    if (!target_tr || original == 0) return;
    // Scales from the stored size and not the current one, so repeated calls do not add up: an
    // original range of 4 and a range of 6 give 1.5 times the stored scale.
    target_tr->setScale(_aura_range_or_scale * (range / original));
    fitToCells(*target_tr);
}

LogicHero& MatchClientHero::hero() const {
    // A cast to a reference throws std::bad_cast for an actor of another type; it does not give
    // null.
    return dynamic_cast<LogicHero&>(*_logic_actor);
}

const RefHeroSkill& MatchClientHero::skillRow() const {
    return *hero().getSkillActive()->getRefSkill();
}

}  // namespace tarnhold
