/*
 * Ties a hero on the field to its card and to the data row of its tier. init() loads the row and
 * fills the hit points; OnHeroSpawn() has to come after it, because it replaces them with the hit
 * points passed in and takes over the skill and the rune option. The skill and healing methods
 * read what these two have set.
 */
#include "match/actors/kinds/LogicHero.h"

#include <algorithm>
#include <array>

#include "core/constants/Const.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

void LogicHero::init() {
    LogicCharacter::init();
    _ref_hero_data = RefHero::GetData(getRefId(), GetCurrentTier(), getMatchRoom().getUseDataType() != 0);
    _non_combat_start_frame = 0;
    setNonePopulation(true);
    _hero_ai_revision = 0;
    _hp = getHpMax();
    _hero_battle_engaged = false;
    _next_heal_frame = currentFrame() + timer().timeToFrameRound(1.0f);
}

// Until this has run, _hero_card and _skill_active are empty, and HpGain() and skillParam()
// dereference them without a check.
void LogicHero::OnHeroSpawn(const Shared<LogicMatchCard_Hero>& hero_card, IntFloat hp) {
    _hero_card = hero_card;
    _hp = hp;
    _skill_active = hero_card->skills().at(Const::HeroSkillType_Active);
    PresetRuneOption(hero_card->dependenced_skill_rune_option);
}

std::unique_ptr<LogicMatchActorParam> LogicHero::CreateBattleParam() {
    return std::make_unique<LogicMatchHeroParam>();
}

GameConst::CheckControlHeroResult::Enum LogicHero::canUseActiveSkill() const {
    return isStateForceDespawn() ? GameConst::CheckControlHeroResult::force_despawn
                                 : GameConst::CheckControlHeroResult::ok;
}

// The base ignores the position and only announces the use.
void LogicHero::UseActiveSkill(Vector2) {
    raise(LogicEventConst::Actor::hero_use_active_skill);
}

void LogicHero::CancelMovingForUseActiveSkill() {
    // The base query returns false, so this does nothing unless a derived hero overrides it.
    if (isMovingForUseActiveSkill()) startCommandAttackMove();
}

bool LogicHero::isRuneOptionActivate(int option_id) const {
    const auto option = getActivateRuneOption();
    return option && option->option_id == option_id;
}

IntFloat LogicHero::skillParam(int index) const {
    constexpr std::array params = {&RefHeroSkill::param1, &RefHeroSkill::param2, &RefHeroSkill::param3,
                                   &RefHeroSkill::param4, &RefHeroSkill::param5, &RefHeroSkill::param6,
                                   &RefHeroSkill::param7, &RefHeroSkill::param8, &RefHeroSkill::param9,
                                   &RefHeroSkill::param10};
    // The index counts from 1, like the columns: skillParam(3) reads params[2], which is param3.
    // at() throws for 0 or 11 instead of reading beyond the table.
    return (*_skill_active->getRefSkill()).*params.at(index - 1);
}

void LogicHero::noticeRune(std::string_view text_key) const {
    _event_bridge->invokeValue(LogicEventConst::Actor::hero_rune_notice,
                               _match_room->getServices().FindUIString(text_key));
}

void LogicHero::noticeRune(std::string_view text_key, float value) const {
    _event_bridge->invokeValue(LogicEventConst::Actor::hero_rune_notice,
                               _match_room->getServices().FormatUIString(text_key, value));
}

void LogicHero::startCombat() {
    _non_combat_start_frame = 0;
    _hero_battle_engaged = true;
}

void LogicHero::stopCombat() {
    _hero_battle_engaged = false;
    // Together with the 0 from startCombat(), a value other than 0 is the frame at which the last
    // fight ended.
    _non_combat_start_frame = currentFrame();
}

float LogicHero::getReviveTime() const {
    return _ref_hero_data->revive_time;
}

// Only an arousal artifact heals a hero by the damage that it deals.
void LogicHero::HpGain(IntFloat damage) {
    const Ptr<LogicActor> arousal = _hero_card->arousal_actor();
    if (!arousal || !arousal->getMatchCard() || arousal->getMatchCard()->isLock()) return;
    // Stun or invisibility alone doesn't stop the healing, only both together do.
    if (_hero_card->state() != Const::HeroState_InField || (isStunned() && isInvisible())) return;
    // The artifact's param is the share that comes back: at 0.2, 50 damage heal 10.
    addHp(damage * arousal->getRefBasePowerParam(2));
    // The ring only gets an effect event; the amount healed doesn't depend on it.
    if (const auto ring = _field->FindActor_ActorRefID(getTeamType(), Const::ActorID_Artifact_BloodgemRing))
        ring->getEventBridge().invokeValue(LogicEventConst::Actor::artifact_dostep_effect, Ptr<LogicActor>(this));
    addRevision();
}

void LogicHero::OnTownHallUpgraded() {
    // Has to be read before the row changes: 300 of 600 gives 0.5, which becomes 400 if the new
    // maximum is 800.
    const IntFloat ratio = getHpRatio();
    const bool is_challenge = getMatchRoom().getMatchType() == GameConst::MatchType::challenge;
    _ref_hero_data = RefHero::GetData(getRefId(), GetCurrentTier(), is_challenge);
    LogicCharacter::OnTownHallUpgraded();
    // The floor of one keeps a living hero from reaching zero through a tiny ratio. A dead one is
    // left alone, so an upgrade doesn't revive it.
    if (!isDead()) _hp = std::max(getHpMax() * ratio, IntFloat::one);
}

void LogicHero::InformWhenRevealed() {
    LogicCharacter::InformWhenRevealed();
    _arousal_inform_when_revealed = true;
}

}  // namespace tarnhold
