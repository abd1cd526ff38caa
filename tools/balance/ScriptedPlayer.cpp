/*
 * Chooses the commands of one side of a match by fixed rules and a seeded random source. act is
 * the entry: on a thinking frame it uses the hero's skill, casts at most one spell, and then
 * either grows or fights. The growth steps answer true when a command was accepted and also while
 * mana is being saved for it, and that answer keeps fight from spending the same mana. Buildings
 * and units get their cell from a score in placeFor; they and the spells then go to the play-event
 * maker through drop. Distances to home are counted from the own edge, so both teams follow the
 * same rules.
 */
#include "balance/ScriptedPlayer.h"

#include <algorithm>
#include <cstdlib>

#include "core/constants/Const.h"
#include "core/time/FrameTime.h"
#include "match/actors/core/LogicActor.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/Placement.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold::balance {
namespace {

namespace FogLayer = LogicMatchConst::FogLayer;

constexpr int home_rows = 15;  // an enemy so near to the keep is fought at once

// Spells for the own side; all others strike the enemy.
bool helpsFriends(int ref_id) {
    return ref_id == Const::ActorID_Spell_Rage || ref_id == Const::ActorID_Spell_Heal || ref_id == 415;
}

}  // namespace

// Only references to the room and its brain are kept, so the room must outlive the player.
ScriptedPlayer::ScriptedPlayer(LogicMatchRoom& room, int member_id, int seed)
    : _room(room), _brain(room.getBrain(member_id)), _random(seed) {}

void ScriptedPlayer::act() {
    // Members think on different frames: with a gap of 5, member 0 acts at frames 0, 5, 10 and
    // member 1 at 1, 6, 11.
    if ((_brain.getFrame() - _brain.getMemberID()) % _frames_between_thoughts != 0) return;
    useHero();
    castSpells();
    // Once a card is unlocked or on its way, a threat near home skips grow altogether. Without a
    // threat, fight gets its turn only when grow has neither done anything nor is saving for
    // something.
    if ((cardCount() > 0 && nearestThreat()) || !grow()) fight();  // without soldiers they unlock some first
}

int ScriptedPlayer::seconds() const {
    return _brain.getFrame() / FrameTime::per_second;
}

// Cards still being unlocked count too; otherwise grow would order another one for the same need
// at its next thought.
int ScriptedPlayer::cardCount() const {
    return _brain.getCardDeck().getUnlockedCount() + _brain.getCardDeck().getUnlockingCount();
}

int ScriptedPlayer::mineCount() const {
    return _brain.getMineCount() + _brain.getEnchancedMineCount();
}

bool ScriptedPlayer::isUpgrading() const {
    return _brain.checkUpgradeTownHall() == GameConst::CheckUpgradeTownHallResult::is_upgrading;
}

bool ScriptedPlayer::isCrowded() const {
    const auto& deck = _brain.getCardDeck();
    return deck.getPopulationMax() - deck.getPopulation() < IntFloat::fromInt(5);
}

bool ScriptedPlayer::grow() {
    const int seconds = this->seconds(), mines = mineCount(), cards = cardCount();
    if (cards < 1 || (cards < 2 && seconds > 20)) return unlockNextCard();
    if (unitCards().empty()) return false;
    // One more mine is wanted every 25 seconds, up to 4: at 60 seconds it is 1 + 60 / 25 = 3. If
    // no mine can be had, a camp may open up new ground, but only from the second mine on.
    if (mines < std::min(1 + seconds / 25, 4) && (buildMine() || (mines > 1 && buildCamp()))) return true;
    if (_brain.getTier() < 3 && seconds > 45 * _brain.getTier() && !isUpgrading()) {
        if (cards < _brain.getTier() + 1) return unlockNextCard();
        if (_brain.getPlayEventMaker().upgradeTownHall() == 0) return true;
        // A refused upgrade still holds back other spending once more than half its cost is there:
        // at a cost of 100, 51 mana is kept, while 50 leaves the turn to fight.
        return _brain.getMana().toInt() * 2 > _brain.getTierUpgradeCost(_brain.getTier() + 1);
    }
    if (cards < std::min(2 + seconds / 35, 6) && unlockNextCard()) return true;
    if (isCrowded() && buildCamp()) return true;
    if (seconds > 40 && buildTower()) return true;
    return false;
}

// Cards in the order of the deck list, as far as the keep's tier allows.
bool ScriptedPlayer::unlockNextCard() {
    const int slot = _brain.getCardDeck().FindFirstEmptyDeck();
    if (slot < 0 || slot >= _brain.getCardDeck().getDeckMaxCount()) return false;
    for (const auto& item : _brain.getDeckList()) {
        const int tier = item->ref_data()->tier;
        if (tier == 0 || tier > _brain.getTier() || _brain.getCardDeck().FindRealCard(item->ref_id)) continue;
        // The answer is not looked at. Even a refused unlock returns true, so the mana gathers for
        // this card and no later one in the list is taken in its place.
        _brain.getPlayEventMaker().unlockCard(slot, item);
        return true;  // or waits for the mana
    }
    return false;
}

bool ScriptedPlayer::buildMine() {
    const auto card = _brain.getCardDeck().FindCard(Const::ActorID_Mine);
    return build(card, [&](IntVector2 cell) {
        // An enhanced field makes up for 10 rows of distance: at row 14 it scores -4 and beats a
        // plain one at row 5 with -5.
        return (_room.getDominationData().IsEnhancedMineField(cell) ? 10 : 0) - rowsFromHome(cell);
    });
}

// Toward the nearest mine field that is out of reach, otherwise forward for deeper landings.
bool ScriptedPlayer::buildCamp() {
    if (_brain.getCardDeck().getCampCount() >= 3) return false;
    const int team = _brain.getTeamType();
    std::optional<IntVector2> field;
    for (const auto& mine : _room.getRefMap()->mines) {
        const IntVector2 cell(mine->x, mine->y);
        if (isSeen(FogLayer::domination_for_building, cell) ||
            _room.getDominationData().GetCell(cell.x, cell.y)->weight > 0)
            continue;
        if (!field || rowsFromHome(cell) < rowsFromHome(*field)) field = cell;
    }
    const IntVector2 goal = field.value_or(IntVector2(12, team == 0 ? 16 : 28));
    // The factor 10 keeps one decimal of the distance when it is cut to an int: 1.41 becomes 14
    // and loses to 10, where both would otherwise be 1.
    return build(_brain.getCardDeck().FindCard(Const::ActorID_Camp),
                 [&](IntVector2 cell) { return -static_cast<int>(std::hypot(cell.x - goal.x, cell.y - goal.y) * 10); });
}

bool ScriptedPlayer::buildTower() {
    for (const Card& card : _brain.getCardDeck().getCards())
        if (card && card->isBuilding() && !card->isLock() && card->getAmountInField() < 2)
            return build(
                card, [&](IntVector2 cell) { return -std::abs(rowsFromHome(cell) - 9) * 2 - std::abs(cell.x - 12); });
    return false;
}

std::optional<IntVector2> ScriptedPlayer::placeFor(const LogicMatchCard& card,
                                                   const std::function<int(IntVector2)>& score) const {
    const LogicDominationData& grid = _room.getDominationData();
    const Placement placement(_brain);
    std::optional<IntVector2> best;
    int best_score = 0;
    for (int y = 0; y < grid.count_y(); ++y) {
        for (int x = 0; x < grid.count_x(); ++x) {
            const int worth = score({x, y});
            // canSpawn is asked only for a cell that would beat the best so far. Scores can be
            // negative, so best_score means nothing until best is set. On a tie the cell found
            // first stays, that is the one with the lower y, then the lower x.
            if ((best && worth <= best_score) || !placement.canSpawn(card, x, y)) continue;
            best = IntVector2(x, y);
            best_score = worth;
        }
    }
    return best;
}

// True also while the building is worth waiting for.
bool ScriptedPlayer::build(const Card& card, const std::function<int(IntVector2)>& score) {
    if (_brain.getBuilderRemain() < 1) return false;
    const auto cell = placeFor(*card, score);
    if (!cell) return false;
    const int result = drop(card, _room.getDominationData().MakeCellPos(*cell));
    // Lack of mana counts as success, which ends grow and lets the mana gather. After any other
    // refusal the caller goes on to its next step.
    return result == GameConst::CheckSpawnResult::ok || result == GameConst::CheckSpawnResult::not_enough_mana ||
           result == GameConst::CheckSpawnResult::not_enough_mana_for_mine;
}

std::vector<ScriptedPlayer::Card> ScriptedPlayer::unitCards() const {
    std::vector<Card> cards;
    for (const Card& card : _brain.getCardDeck().getCards())
        if (card && card->isCharacter() && !card->isLock()) cards.push_back(card);
    return cards;
}

int ScriptedPlayer::nextWaveMana() {
    return _random.Next(40, 80 + 50 * _brain.getTier());
}

// Defends at once; marches when there is mana for a wave.
void ScriptedPlayer::fight() {
    const auto threat = nearestThreat();
    const int mana = _brain.getMana().toInt();
    if (!threat && mana < _wave_mana) return;
    if (!threat) {
        _lane = _only_lane != 0 ? _only_lane : _random.Next(3, _room.getDominationData().count_x() - 3);
        _wave_mana = nextWaveMana();
    }
    const IntVector2 target = threat ? cellOf(*threat) : IntVector2(_lane, _brain.getTeamType() == 0 ? 44 : 0);

    const auto hero = _brain.getCardDeck().getHero();
    // The mana is read once and each accepted drop is taken off here, so the soldiers below share
    // what is left of it.
    int left = mana;
    if (_brain.canSpawnCard_Hero(*hero) == 0 && hero->hp_ratio() > 0.6f && deploy(hero, target))
        left -= hero->getTrainingCost();

    const auto cards = unitCards();
    // These are twelve draws, not twelve units: a card that is too dear or finds no place uses up
    // its draw, and the same card can come again. With 50 mana left and cards of 30 and 20, the
    // draws 30, 30, 20 field two units if both can land.
    for (int tries = 0; tries < 12 && !cards.empty(); ++tries) {
        const Card& card = cards[_random.Next(0, static_cast<int>(cards.size()))];
        if (card->getTrainingCost() <= left && deploy(card, target)) left -= card->getTrainingCost();
    }
}

bool ScriptedPlayer::deploy(const Card& card, IntVector2 near) {
    // A column weighs twice as much as a row: 3 columns aside cost 18 and 4 rows back only 16, so
    // a unit lands farther back rather than outside its lane.
    const auto cell = placeFor(*card, [&](IntVector2 to) {
        return -((to.x - near.x) * (to.x - near.x) * 2 + (to.y - near.y) * (to.y - near.y));
    });
    return cell && drop(card, _room.getDominationData().GetCell(cell->x, cell->y)->field_pos) == 0;
}

// As a finger does it: the card goes to the nearest place where it may stand.
int ScriptedPlayer::drop(const Card& card, Vector2 position) {
    IntVector2 cell = _room.getDominationData().MakeCellPos(position);
    if (!Placement(_brain).snapToSafeDomination(*card, cell, position))
        return GameConst::CheckSpawnResult::cannot_dominate;
    return _brain.getPlayEventMaker().spawnActor(card, position, cell, 0);
}

void ScriptedPlayer::useHero() {
    const auto hero = _brain.getHeroActor();
    if (!hero || hero->isDead() || !hero->getAttackTarget()) return;
    Vector2 target = hero->getAttackTarget()->getPosition();
    // A builder puts its towers beside itself.
    if (hero->getRefId() == Const::ActorID_Hero_Nalyn) target = hero->getPosition();
    _brain.getPlayEventMaker().controlHero(Const::HeroSkillType_Active, target, 0);
}

void ScriptedPlayer::castSpells() {
    for (const Card& card : _brain.getCardDeck().getCards()) {
        if (!card || !card->isSpell() || card->isLock() || Const::isOfCoopAbility(card->getRefId()) ||
            _brain.canSpawnCard(card) != 0)
            continue;
        const RefActor& spell = *card->getRefActor();
        // A spell must find a crowd worth its price: at a cost of 3 the sum has to exceed 180.
        const double worth = 60.0 * card->getTrainingCost();  // hit points below the spell
        std::optional<Vector2> place;
        if (card->getRefId() == Const::ActorID_Spell_Seer) {
            // Ten frames out of 400 hold two thoughts at a gap of 5, so a refused cast gets a
            // second try before the long pause.
            if (_brain.getFrame() % 400 < 10) place = _brain.getAttackMoveTargetTownHall()->getPosition();
        } else if (spell.logic_actor == "LogicSpell_Summon") {
            if (const auto threat = nearestThreat()) place = threat->getPosition();
        } else if (spell.logic_actor == "LogicSpell_Immune") {
            const auto hero = _brain.getHeroActor();
            if (hero && !hero->isDead() && hero->getHpRatio() < IntFloat(0.4)) place = hero->getPosition();
        } else {
            const bool friends = helpsFriends(spell.id);
            place = crowd(friends ? _brain.getTeamType() : _brain.getOpponentTeamType(), 2.5, worth,
                          spell.id == Const::ActorID_Spell_Heal);
        }
        // After a refused drop the next card gets its chance; the first accepted one ends the
        // call.
        if (place && drop(card, *place) == 0) return;
    }
}

// hp comes in as the threshold and then holds the best sum so far, so a later crowd must exceed
// both. The radius is in cells: with 2.5, an actor 2 across and 1 down counts (2.24), one 2 across
// and 2 down does not (2.83). With wounded set, the lost hit points are summed instead of the
// remaining ones. Own actors count only while they have a target, so help goes to those in a
// fight.
std::optional<Vector2> ScriptedPlayer::crowd(int team, double radius, double hp, bool wounded) const {
    std::vector<const LogicActor*> actors;
    for (const LogicActor* actor : _room.getField().getActorList(team))
        if ((actor->isCharacter() || actor->isHero()) && actor->canPick() &&
            actor->isFogRevealed(_brain.getTeamType()) && (team != _brain.getTeamType() || actor->getAttackTarget()))
            actors.push_back(actor);
    std::optional<Vector2> best;
    for (const LogicActor* centre : actors) {
        double sum = 0;
        for (const LogicActor* actor : actors) {
            const IntVector2 a = cellOf(*actor), b = cellOf(*centre);
            if (std::hypot(a.x - b.x, a.y - b.y) > radius) continue;
            sum += wounded ? (actor->getHpMax() - actor->getHp()).toFloat() : actor->getHp().toFloat();
        }
        if (sum <= hp) continue;
        hp = sum;
        best = centre->getPosition();
    }
    return best;
}

Ptr<const LogicActor> ScriptedPlayer::nearestThreat() const {
    Ptr<const LogicActor> nearest;
    for (const LogicActor* actor : _room.getField().getOpponentActorList(_brain.getTeamType())) {
        if (!(actor->isCharacter() || actor->isHero()) || !actor->canPick() ||
            !actor->isFogRevealed(_brain.getTeamType()))
            continue;
        const int rows = rowsFromHome(cellOf(*actor));
        if (rows < home_rows && (!nearest || rows < rowsFromHome(cellOf(*nearest)))) nearest = actor;
    }
    return nearest;
}

bool ScriptedPlayer::isSeen(int layer, IntVector2 cell) const {
    return _room.getMatchFog().isRevealed(_brain.getTeamType(), layer, cell.x, cell.y);
}

IntVector2 ScriptedPlayer::cellOf(const LogicActor& actor) const {
    return _room.getDominationData().MakeCellPos(actor.getPosition());
}

// On a grid of 45 rows, y 40 is row 40 for team 0 but 45 - 1 - 40 = 4 for the other side.
int ScriptedPlayer::rowsFromHome(IntVector2 cell) const {
    return _brain.getTeamType() == 0 ? cell.y : _room.getDominationData().count_y() - 1 - cell.y;
}

}  // namespace tarnhold::balance
