/*
 * Uncovers an area and, if a town hall of the enemy was in range at the cast, shows opponents'
 * cards. That condition is settled once in spawn; afterwards the update compares the fog's
 * revision with the last one seen and searches for a revealed building only when it has changed.
 * Cards are shown through the opposing team's deck watcher until _open_card_count is used up.
 */
#include "match/actors/kinds/spells/LogicSpell_Seer.h"

#include <algorithm>

#include "core/base/ObjectCache.h"
#include "match/field/LogicField.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell_Seer::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell::spawn(position, cell_position, field);
    _town_in_spell = CheckTownInSpell(position);
    _open_card_count = getRefBasePowerParam(2).toInt();
    // Noted after the base spawn has created the spell's own reveal, so the first look waits for a
    // later change of the fog.
    _match_fog_revision = _match_fog->getRevision();
}

void LogicSpell_Seer::_calcFrameValue() {
    // The same param1 sets the time of the reveal, so both last equally long; the duration factor
    // of lasting spells is not applied.
    _spell_remain_frame = timer().timeToFrameRound(getRefBasePowerParam(1));
}

void LogicSpell_Seer::setFogInstanceData() {
    revealArea(getRefBasePowerParam(1));
}

bool LogicSpell_Seer::CheckTownInSpell(Vector2 position) const {
    constexpr int range_hit_type = 3, range_hit_mass = 99;
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    // Searches by sight range, the area that the spell uncovers, and not by hit_effect_range as a
    // strike does.
    _field->pickRangeHitActors(position, _ref_data->sight_range, range_hit_type, range_hit_mass, _team_type, true, true,
                               *hits);
    return std::ranges::any_of(
        *hits, [](const LogicRangeHitData& hit) { return hit.actor->getRefId() == Const::ActorID_TownHall; });
}

// It looks whenever the fog has changed.
void LogicSpell_Seer::UpdateCommand_Spell() {
    if (_match_fog->getRevision() != _match_fog_revision) {
        _match_fog_revision = _match_fog->getRevision();
        if (_town_in_spell && seesOpponentBuilding()) revealOpponentDeck();
    }
    LogicSpell::UpdateCommand_Spell();
}

// The building may stand anywhere on the field and need not be in the spell's area; what counts is
// that the caster's team sees it.
bool LogicSpell_Seer::seesOpponentBuilding() const {
    return std::ranges::any_of(_field->getActorList(getOpponentTeamType()), [&](const LogicActor* actor) {
        const int id = actor->getRefId();
        return actor->isBuilding() &&
               (id == Const::ActorID_TownHall || id == Const::ActorID_Camp || id == Const::ActorID_Mine) &&
               actor->isFogRevealed(_team_type);
    });
}

void LogicSpell_Seer::revealOpponentDeck() {
    const LogicMatchTeam& team = _match_room->getTeam(getOpponentTeamType());
    LogicMatchOpponentDeckWatcher& watcher = team.getDeckWatcher();
    for (const Ptr<LogicMatchBrain> brain : team.getBrainList()) {
        for (const Shared<LogicMatchCard>& card : brain->getCardDeck().getCards()) {
            // The count carries over between looks: with 3 to show and only two suitable cards
            // now, one is left for the next change of the fog.
            if (_open_card_count <= 0) return;
            // Empty slots, locked cards and cards already shown are passed over without using up
            // the count.
            if (!card || card->isLock() || watcher.isRevealed(brain->getMemberID(), card->getRefId())) continue;
            watcher.onRevealed(brain->getMemberID(), card->getRefId());
            --_open_card_count;
        }
    }
}

void LogicSpell_Seer::startDisappear() {
    LogicSpell::startDisappear();
    // Ends in the current frame, with no time left for an aftermath.
    state_end_frame = currentFrame();
}

}  // namespace tarnhold
