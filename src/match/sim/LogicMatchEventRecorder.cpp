/*
 * Sorts what happens in a match into the summaries of the members concerned. Play events come in
 * through one method that picks a handler by type; kills, damage, mana, upgrades and emotions have
 * their own entry points. Calls that name a brain find the summary by its member id, while those
 * that name an actor go through the actor's owner and drop the record if there is none. The
 * summaries must have been made by init() before anything is recorded.
 */
#include "match/sim/LogicMatchEventRecorder.h"

#include "core/constants/Const.h"
#include "match/actors/core/LogicActor.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

Shared<LogicMatchEventRecorder> LogicMatchEventRecorder::create(LogicMatchRoom& owner) {
    auto recorder = makeShared<LogicMatchEventRecorder>();
    recorder->init(owner);
    return recorder;
}

// Must run once the room has its brains. A summary is found by its position, so member ids have to
// run from 0 without gaps: with two brains, ids 0 and 1 work and id 2 makes at() throw.
void LogicMatchEventRecorder::init(LogicMatchRoom& owner) {
    _summeries.clear();
    for (std::size_t i = 0; i < owner.getBrains().size(); ++i) _summeries.push_back(MatchLog_Summery::Create());
}

Ptr<MatchLog_Summery> LogicMatchEventRecorder::summeryOf(const LogicActor& actor) const {
    const Ptr<LogicMatchBrain> owner = actor.getOwnerBrain();
    return owner ? getSummery(owner->getMemberID()).get() : nullptr;
}

// Event types without a case here leave no record. Both deck events share one method and differ in
// the last argument, 1 for a random pick and 0 otherwise.
void LogicMatchEventRecorder::record_ProcessPlayEvent(const LogicMatchBrain& brain, const PlayEvent& play_event) {
    switch (play_event.type) {
        case SyncConst::Event_SpawnActor:
            return record_ProcessPlayEvent_SpawnActor(brain, play_event);
        case SyncConst::Event_ControlHero:
            return record_ProcessPlayEvent_ControlHero(brain, play_event);
        case SyncConst::Event_AddDeckItem:
            return record_ProcessPlayEvent_AddDeckItem(brain, play_event, 0);
        case SyncConst::Event_AddDeckItem_Random:
            return record_ProcessPlayEvent_AddDeckItem(brain, play_event, 1);
    }
}

void LogicMatchEventRecorder::record_ProcessPlayEvent_SpawnActor(const LogicMatchBrain& brain,
                                                                 const PlayEvent& play_event) {
    const int ref_id = play_event.param_i;
    const LogicMatchCardDeck& deck = brain.getCardDeck();
    // The hero is held apart from the other cards, so its id is compared first. An id that is
    // neither the hero nor found in the deck leaves card null, and nothing is recorded.
    const bool is_hero = deck.getHero()->getRefId() == ref_id;
    const Shared<LogicMatchCard> card = is_hero ? deck.getHero() : deck.FindRealCard(ref_id);
    if (!card) return;

    MatchLog_Summery& summery = *getSummery(brain.getMemberID());
    // Heroes and units share one count. The seer spell has to be tested before the other spells,
    // or it would be counted among the units as they are.
    if (card->isCharacter() || card->isHero())
        summery.Record_UnitBuild(ref_id);
    else if (card->isBuilding())
        summery.Record_BuildingConstruct(ref_id);
    else if (card->isSpell() && ref_id == Const::ActorID_Spell_Seer)
        summery.Record_UseSpellSeer();
    else if (card->isSpell())
        summery.Record_UnitBuild(ref_id);
}

void LogicMatchEventRecorder::record_ProcessPlayEvent_AddDeckItem(const LogicMatchBrain& brain,
                                                                  const PlayEvent& play_event, int random) {
    // One number carries both values, the slot in the last two digits: 120307 gives card 1203 and
    // slot 7. Slots must therefore stay below 100.
    const int card_id = play_event.param_i / 100;
    const int slot_id = play_event.param_i % 100;
    getSummery(brain.getMemberID())
        ->Record_UnitUnlock(brain.getFrame(), card_id, slot_id, random, brain.getDeckList().at(card_id));
}

void LogicMatchEventRecorder::record_ProcessPlayEvent_ControlHero(const LogicMatchBrain& brain,
                                                                  const PlayEvent& play_event) {
    MatchLog_Summery& summery = *getSummery(brain.getMemberID());
    switch (play_event.param_i) {
        case Const::HeroSkillType_Return:
            return summery.Record_ReturnCommand();
        case Const::HeroSkillType_Active:
            return summery.Record_UseHeroSkill();
        case Const::HeroSkillType_CancelReturn:
            return summery.Record_CancelReturnCommand();
        case Const::HeroSkillType_CancelActive:
            return summery.Record_CancelHeroSkill();
    }
}

// Notes each tier reached, and for tiers 2 and 3 also the frame in which it happened.
void LogicMatchEventRecorder::record_UpgradeTownHall(const LogicMatchBrain& brain, int tier) {
    MatchLog_Summery& summery = *getSummery(brain.getMemberID());
    summery.Record_Tier(tier);
    if (tier == 2) summery.Record_Tier2_UpgradeTime(brain.getFrame());
    if (tier == 3) summery.Record_Tier3_UpgradeTime(brain.getFrame());
}

// Credits the killer and the victim separately. Without an attacker neither side gets a record,
// not even a hero's death. A kill within the own team gives no credit, but a hero's death still
// counts for its owner.
void LogicMatchEventRecorder::record_Killed(Ptr<LogicActor> attacker, const LogicActor& target) {
    if (!attacker) return;
    const bool is_enemy = attacker->getTeamType() != target.getTeamType();  // some kill themselves
    const Ptr<MatchLog_Summery> killer = is_enemy ? summeryOf(*attacker) : nullptr;
    const Ptr<MatchLog_Summery> victim = summeryOf(target);
    if (target.isHero()) {
        // A hero kill is noted with the frame it happened in, not with the hero's id.
        if (killer) killer->Recored_HeroKill_Minites(target.getMatchRoom().getFrame());
        if (victim) victim->Record_HeroDeath();
    } else if (killer) {
        // For targets other than heroes only the killer's side is recorded, and whatever isn't a
        // character counts as a building.
        if (target.isCharacter())
            killer->Record_UnitKill(target.getRefId());
        else
            killer->Record_BuildingDestroy(target.getRefId());
    }
}

void LogicMatchEventRecorder::record_ManaGain(const LogicMatchBrain& brain, IntFloat amount, int gain_type) {
    getSummery(brain.getMemberID())->Record_ManaGain(brain.getFrame(), amount.toFloat(), gain_type);
}

void LogicMatchEventRecorder::record_ManaSpent(const LogicMatchBrain& brain, IntFloat amount,
                                               Const::ManaConsumeType spent_type) {
    getSummery(brain.getMemberID())->Record_ManaSpent(brain.getFrame(), spent_type, amount.toFloat());
}

// Books the damage under the attacker's ref id, so actors of the same kind and owner add to one
// entry. Damage from actors without an owner is dropped.
void LogicMatchEventRecorder::record_AccumlateDamage(const LogicActor& attacker, IntFloat damage) {
    if (const Ptr<MatchLog_Summery> summery = summeryOf(attacker))
        summery->Record_AccumlateDamage(attacker.getRefId(), damage.toFloat());
}

void LogicMatchEventRecorder::record_UseEmotion(const LogicMatchBrain& brain, int emotion_id) {
    getSummery(brain.getMemberID())->Record_UseEmotion(emotion_id);
}

}  // namespace tarnhold
