/*
 * Watches a running match for things that the rules don't explain: hit points that change without
 * an event, soldiers who stand about, and accounts that don't add up. look() compares each actor
 * with what was noted at the look before, then recounts the books of each brain from the actors on
 * the field. It has to be called once in every frame, as the limits are counted in frames or looks
 * and met by exact equality. Findings are gathered as text by report(), and the match itself goes
 * on.
 */
#include "balance/Referee.h"

#include <algorithm>
#include <cmath>

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/actors/core/LogicActorCommand.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold::balance {
namespace {

constexpr int longest_idling = 200, longest_confusion = 30;  // frames

bool isAlive(const LogicActor& actor) {
    return actor.getHp() > IntFloat::zero && !actor.isDespawn() && !actor.isStateDisappear();
}

// Until it has gone home or died, also while a skipped wave takes it off.
bool isBooked(const LogicActor& actor) {
    return !actor.isStateDisappear() && (isAlive(actor) || actor.isStateForceDespawn());
}

bool isUnderConstruction(const LogicActor& actor) {
    const auto* building = dynamic_cast<const LogicBuilding*>(&actor);
    return building && building->isActivating();
}

// The handler shares the count with the caller, so it stays valid for as long as either of them is
// there. All the given events add to the same count.
Shared<int> countEvents(const LogicActor& actor, std::initializer_list<int> events) {
    const auto count = makeShared<int>(0);
    for (const int event : events)
        actor.getEventBridge().register_(event, [count](const Shared<LogicEvent>&) { ++*count; });
    return count;
}

}  // namespace

void Referee::look() {
    for (const LogicActor* actor : _room.getField().getActors())
        if (!actor->isSpell() && !actor->isArtifact()) lookAt(*actor);
    for (const auto& brain : _room.getBrains()) checkBooks(*brain);
}

void Referee::lookAt(const LogicActor& actor) {
    namespace Event = LogicEventConst::Actor;
    // An actor seen for the first time has nothing to be compared with, so it only gets its
    // counters and its first notes.
    const auto [found, is_new] = _actors.try_emplace(actor.getID());
    Watched& watched = found->second;
    if (is_new) {
        watched.heals = countEvents(actor, {Event::heal});
        watched.wounds = countEvents(actor, {Event::add_damage, Event::add_damage_range});
    } else {
        // Has to run before the notes below are overwritten, since it needs the old values.
        checkHitPoints(actor, watched);
    }
    watched.team = actor.getTeamType();
    watched.hp = actor.getHp();
    watched.hp_max = actor.getTeamHpMax();
    watched.was_built = !isUnderConstruction(actor);
    // The counters are never reset. If one still equals its note at the next look, no such event
    // came in between.
    watched.heals_before = *watched.heals;
    watched.wounds_before = *watched.wounds;
    if (actor.isCharacter() || actor.isHero()) checkIdling(actor, watched);
}

// They follow a new maximum, and rise with walls. A hold that changes sides is half mended. A relic lets heroes live off
// what they strike.
void Referee::checkHitPoints(const LogicActor& actor, Watched& watched) {
    // With a maximum of 2000 this is 1 + 1, so only changes of more than 2 count.
    const IntFloat rounding = IntFloat::one + watched.hp_max * IntFloat(0.0005);  // shares have four places
    const bool has_grown = watched.hp_max != actor.getTeamHpMax() || !watched.was_built;
    if (has_grown || watched.team != actor.getTeamType() || !isAlive(actor) ||
        actor.getActorState() == Const::ActorState_Custom1)
        return;
    const auto* hero = dynamic_cast<const LogicHero*>(&actor);
    const bool gains = hero && hero->getHeroCard() && hero->getHeroCard()->arousal_actor();
    const char* change = "";
    // A single heal since the last look excuses a gain of any size, just as a single wound excuses
    // any loss below.
    if (actor.getHp() > watched.hp + rounding && *watched.heals == watched.heals_before && !gains) change = "gains";
    if (actor.getHp() < watched.hp - rounding && *watched.wounds == watched.wounds_before) change = "loses";
    if (*change)
        report(actor.getRefData().name, std::string(change) + " hit points without a cause",
               formatText(": from {0} to {1} of {2}", watched.hp, actor.getHp(), watched.hp_max));
}

void Referee::checkIdling(const LogicActor& actor, Watched& watched) {
    const Ptr<const LogicActorCommand> command = actor.getCurrentCommand();
    const bool is_free = isAlive(actor) && !actor.isDeploying() && !actor.isStunned() && command &&
                         command->type == Const::CommandType::AttackMove;
    const Vector2 place = actor.getPosition();
    // Measured from where the wait began, not from the last frame, so slow steps add up and end
    // the wait after more than one cell.
    const bool has_moved = _room.getField().getMeasurement().lengthInCells(place - watched.place) > IntFloat::one;
    const int frame = _room.getFrame();
    // Enemies and queues are looked at only in every 20th frame of a wait. The limit of 200 is a
    // multiple of 20, so they are also looked at in the very frame of the report. If
    // longest_idling changes, it should stay one.
    const bool looks_again = (frame - watched.place_since) % 20 == 0;
    if (!is_free || has_moved || actor.getActorState() != Const::ActorState_Normal ||
        (looks_again && (!reachesAnEnemy(actor) || isInQueue(actor)))) {
        watched.place = place;
        watched.place_since = frame;
    } else if (frame - watched.place_since == longest_idling) {
        // Reached once in each wait, as the frame count passes the limit only once.
        const Ptr<LogicActor> target = actor.getAttackTarget();
        report(actor.getRefData().name, "stands idle",
               formatText(" at {0}, {1}, with {2} for a target", place.x.toInt(), place.y.toInt(),
                          target ? target->getRefData().name : "nobody"));
    }
}

// Behind friends who fight, or wait for that themselves.
bool Referee::isInQueue(const LogicActor& actor) const {
    const LogicField& field = _room.getField();
    return std::ranges::any_of(field.getActorList(actor.getTeamType()), [&](const LogicActor* friend_) {
        // Near enough means that the gap between the two is less than one grid cell. A friend
        // counts only if it has a target and is likewise in the air or on the ground.
        const IntFloat reach = actor.getRadius() + friend_->getRadius() + field.getMeasurement().grid_size.y;
        return friend_ != &actor && friend_->getAttackTarget() && friend_->isAirUnit() == actor.isAirUnit() &&
               (friend_->getPosition() - actor.getPosition()).magnitude() < reach;
    });
}

// A castle is never too far; others must be in sight.
bool Referee::reachesAnEnemy(const LogicActor& actor) const {
    const LogicField& field = _room.getField();
    return std::ranges::any_of(field.getOpponentActorList(actor.getTeamType()), [&](const LogicActor* enemy) {
        const bool is_known =
            dynamic_cast<const LogicTownHall*>(enemy) ||
            (enemy->isFogRevealed(actor.getTeamType()) && enemy->InCircle(actor.getPosition(), actor.getSightRange()));
        // The path is searched last, only for enemies that pass all the other tests.
        return is_known && enemy->canPick() && actor.CanAttack(*enemy) && field.canFindPath(actor, enemy);
    });
}

void Referee::checkBooks(const LogicMatchBrain& brain) {
    // Builders at work are added to the free ones, so the sum should stay the same: 1 free and 1
    // at work make 2, as do 2 free.
    double population = 0, builders = brain.getBuilderRemain();
    for (const LogicActor* actor : _room.getField().getActorList(brain.getTeamType())) {
        // A team can have several members, each with books of its own.
        if (actor->getOwnerBrain() != Ptr(&brain)) continue;
        if (!isBooked(*actor)) continue;
        // Counted before the next test, so that a building without population still has its
        // builder.
        builders += isUnderConstruction(*actor);
        if (actor->isNonePopulation()) continue;
        if (actor->isBuilding()) population += actor->getRefData().total_population().toFloat();
        if (actor->isCharacter()) population += actor->getMatchCard()->getSinglePopulation().toFloat();
    }
    checkSum(brain, "population", brain.getCardDeck().getPopulation().toFloat() - population);
    checkSum(brain, "builders", builders);

    const auto& summary = _room.GetMatchLog_Summery(brain.getMemberID());
    if (!summary || brain.isAI()) return;
    // What the member began with is not part of the gain. With 100 at the start, 50 gained and 30
    // spent there are 120, and 120 - 20 is 100 again.
    checkSum(brain, "mana", brain.getMana().toFloat() - (summary->mana_gain - summary->mana_spent));
}

void Referee::checkSum(const LogicMatchBrain& brain, const char* what, double difference) {
    // Only the first call stores the difference. Later ones find it there and are measured against
    // it, so a constant offset is no fault.
    Sum& sum = _sums.try_emplace({brain.getMemberID(), what}, difference).first->second;
    // A sum may be off for a moment while something is being booked. It is reported at the 30th
    // wrong look in a row, and one right look starts the count again.
    if (std::abs(difference - sum.at_start) < 0.5)
        sum.wrong_for = 0;
    else if (++sum.wrong_for == longest_confusion)
        report("member " + std::to_string(brain.getMemberID()), std::string("has the wrong ") + what,
               formatText(": {0:F1} too many", difference - sum.at_start));
}

void Referee::report(const std::string& who, const std::string& fault, const std::string& details) {
    // Frame and details are left out of the key, so a fault is listed once for each name, even if
    // several actors of that name show it.
    const std::string told = who + " " + fault;
    if (_told.insert(told).second)
        _faults.push_back("frame " + std::to_string(_room.getFrame()) + ": " + told + details);
}

}  // namespace tarnhold::balance
