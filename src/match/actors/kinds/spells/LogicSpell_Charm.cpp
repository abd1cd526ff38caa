/*
 * Both spells here replace the orders of opposing characters for as long as a buff lasts. While
 * the aura reaches a character, affect removes the other spell's buff and adds its own; the buff's
 * end hands the unit back to the fight with an attack move. Confusion gives the order to return in
 * affect itself, whereas the siren song sets the destination when its buff starts. Units that
 * their own player has called home keep that order.
 */
#include "match/actors/kinds/spells/LogicSpell_Charm.h"

#include "match/actors/kinds/LogicCharacter.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

// Confusion

void LogicSpell_Confusion::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(_ref_data->attack_duration * getBuff_SpellDuration());
}

// As long as the caster's own units have for their way back; no limit without a hero.
int LogicSpell_Confusion::returnFrames() const {
    // Both the hero and the skill may be absent; either way the result is 0.
    const Shared<LogicMatchCard_Hero> hero = _owner_brain->getHeroCard();
    const auto skill = hero ? hero->skills().at(Const::HeroSkillType_Return) : nullptr;
    return skill ? timer().timeToFrameRound(skill->getRefSkill()->param1) : 0;
}

void LogicSpell_Confusion::affect(const LogicAuraField&, LogicActor& actor) {
    const Ptr<LogicCharacter> character = reachableCharacter(actor);
    if (!character) return;
    // Removed before the unit's command is stopped, so that an attack move started by the ending
    // song is cleared along with the rest.
    character->RemoveBuffEffect(LogicSpell_SirenSong::buff_id, Const::BuffType_SirenSong);
    const bool is_returning = character->isReturning();
    // A unit that is returning because of this spell passes the test: its return goes on untouched
    // and only the buff is added again.
    if (is_returning && !character->hasBuff(buff_id, Const::BuffType_Confusion)) return;  // its player has called it
    if (!is_returning) {
        character->stopCommandNState();
        character->StartCommand_Return(returnFrames());
    }
    character->AddBuffEffect<ConfusionSpellBuffEffect>(_team_type, _id, buff_id, Const::BuffType_Confusion,
                                                       timer().timeToFrameRound(getRefBasePowerParam(1)), {}, {});
}

void LogicSpell_Confusion::ConfusionSpellBuffEffect::EndBuffEffect() {
    LogicBuffEffect::EndBuffEffect();
    auto& character = dynamic_cast<LogicCharacter&>(*_owner_actor);
    // Only a unit still on its way back, and one that can be picked, gets new orders. The return
    // is cancelled before the attack move, so that the two commands do not compete.
    if (!character.isReturning() || !character.canPick()) return;
    character.CancelCommand_Return();
    character.startCommandAttackMove();
}

// Siren song

void LogicSpell_SirenSong::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(getRefBasePowerParam(1) * getBuff_SpellDuration());
}

void LogicSpell_SirenSong::affect(const LogicAuraField& aura_field, LogicActor& actor) {
    const Ptr<LogicCharacter> character = reachableCharacter(actor);
    if (!character) return;
    const int frames = timer().timeToFrameRound(getRefBasePowerParam(2));
    const Vector2 center = aura_field.getPosition();
    // The end of confusion cancels the return that it ordered. Were the song added first, its
    // StartBuffEffect would find the unit returning and leave its destination alone.
    character->RemoveBuffEffect(LogicSpell_Confusion::buff_id, Const::BuffType_Confusion);
    // The centre travels as the buff's two parameters, which StartBuffEffect reads back as _param1
    // and _param2.
    character->AddBuffEffect<SirenSongBuffEffect>(_team_type, _id, buff_id, Const::BuffType_SirenSong, frames, center.x,
                                                  center.y);
    character->AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_MoveSpeed, frames, getRefBasePowerParam(3), {});
}

void LogicSpell_SirenSong::SirenSongBuffEffect::StartBuffEffect() {
    LogicBuffEffect::StartBuffEffect();
    if (_owner_actor->isDead() || _owner_actor->isReturning()) return;  // its player has called it
    _owner_actor->stopCommandNState();
    _owner_actor->setDestination({_param1, _param2});
}

// Units that were called home meanwhile, or are being taken off the field, stay out of the fight. The others may outlive
// the shots that were on their way to kill them.
void LogicSpell_SirenSong::SirenSongBuffEffect::EndBuffEffect() {
    LogicBuffEffect::EndBuffEffect();
    const LogicActor& actor = *_owner_actor;
    if (actor.getHp() <= IntFloat::zero || actor.isDespawn() || actor.isReturning()) return;
    _owner_actor->startCommandAttackMove();
}

}  // namespace tarnhold
