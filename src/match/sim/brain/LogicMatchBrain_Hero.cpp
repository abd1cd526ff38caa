// The hero, the commands that it gives to the army, and where the army walks.

#include <algorithm>

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

namespace Control = GameConst::CheckControlHeroResult;
namespace Event = LogicEventConst::Brain;
using namespace Const;

// A hero that isn't on the field counts as dead too, which covers the time before the spawn and
// after a completed return. A false result therefore also means that _hero_actor may be
// dereferenced.
bool LogicMatchBrain::IsHeroDead() const {
    return !_hero_actor || _hero_actor->isDead();
}

// While an actor is set, it is returned unchanged and the position and hp are ignored, so a second
// call makes no second hero.
Ptr<LogicHero> LogicMatchBrain::SpawnHero(Vector2 position, IntFloat hp) {
    if (_hero_actor) return _hero_actor;
    const Shared<LogicMatchCard_Hero> card = getHeroCard();
    auto& hero = dynamic_cast<LogicHero&>(*SpawnCard(card, position));
    // Set before OnHeroSpawn and the card's OnSpawn, so code that they reach already finds the
    // hero through the brain.
    _hero_actor = &hero;
    hero.OnHeroSpawn(card, hp);
    card->OnSpawn();
    return _hero_actor;
}

// The type is used as an index into the card's skills. Types also come straight from events, so
// one that is negative or past the end gives null, which callers have to test. The hero card
// itself must exist.
Shared<LogicMatchHeroSkill> LogicMatchBrain::heroSkill(Const::HeroSkillType type) const {
    const auto& skills = getHeroCard()->skills();
    return type >= 0 && type < static_cast<int>(skills.size()) ? skills[type] : nullptr;
}

// ---- what makers ask before

Control::Enum LogicMatchBrain::canControlHero(Const::HeroSkillType type, Vector2 position, int) const {
    const Shared<LogicMatchHeroSkill> skill = heroSkill(type);
    if (!skill) return Control::skill_is_null;
    const auto skill_type = skill->getType();
    // These two are allowed without asking for cooldown, hero or mana.
    if (skill_type == HeroSkillType_FocusMap || skill_type == HeroSkillType_Unlock_Card) return Control::ok;
    if (skill_type == HeroSkillType_OnlyHeroReturn) return Control::Enum{-1};

    if (const auto cooling = skill->canUse(); cooling != Control::ok) return cooling;
    switch (skill_type) {
        case HeroSkillType_Return:
            return canControlhero_Return();
        case HeroSkillType_CancelReturn:
            return canControlHero_CancelReturn();
        case HeroSkillType_Gather:
        case HeroSkillType_Active:
            return canControlHero_Active(*skill, position);
        case HeroSkillType_CancelActive:
            return canControlHero_CancelActive(*skill);
        default:
            return Control::ok;
    }
}

Control::Enum LogicMatchBrain::canControlhero_Return() const {
    // A living hero that can't return holds back the whole army, but a dead or absent one doesn't:
    // the other units can still be called home.
    if (!IsHeroDead() && !_hero_actor->canReturn()) return Control::hero_using_skill;
    const ArmyCost army = CalcReturnCost();
    // The count is tested before the cost, because the minimum price applies to an empty army as
    // well.
    if (army.count == 0) return Control::no_one_to_return;
    return canConsumeMana(army.cost) ? Control::ok : Control::not_enough_mana;
}

// The refund is asked for as if it had to be paid.
Control::Enum LogicMatchBrain::canControlHero_CancelReturn() const {
    const ArmyCost army = CalcCancelReturnCost();
    if (army.count == 0) return Control::no_one_to_cancel_return;
    return canConsumeMana(army.cost) ? Control::ok : Control::not_enough_mana;
}

// Serves both Gather and Active. The hero must be alive before the later tests touch _hero_actor,
// so that check can't move down. Only Active has its position tested.
Control::Enum LogicMatchBrain::canControlHero_Active(const LogicMatchHeroSkill& skill, Vector2 position) const {
    if (getHeroCard()->state() != HeroState_InField) return Control::hero_not_in_field;
    if (IsHeroDead()) return Control::hero_is_dead;
    if (const auto refused = _hero_actor->canUseActiveSkill(); refused != Control::ok) return refused;
    if (_hero_actor->isDeploying()) return Control::hero_is_deploying;
    if (_hero_actor->isStunned()) return Control::hero_is_stunning;
    if (skill.getType() == HeroSkillType_Active && !_hero_actor->canUseActiveSkillAt(position))
        return Control::not_avaiable;
    return canConsumeMana(skill.getMana()) ? Control::ok : Control::not_enough_mana;
}

Control::Enum LogicMatchBrain::canControlHero_CancelActive(const LogicMatchHeroSkill& skill) const {
    if (getHeroCard()->state() != HeroState_InField) return Control::hero_not_in_field;
    if (IsHeroDead()) return Control::hero_is_dead;
    if (!_hero_actor->canCancelActiveSkill()) return Control::not_avaiable;
    return canConsumeMana(skill.getMana()) ? Control::ok : Control::not_enough_mana;
}

// ---- what the army costs

template <class Obeys, class CostOf>
LogicMatchBrain::ArmyCost LogicMatchBrain::armyCost(const RefHeroSkill& row, IntFloat& sum, Obeys&& obeys,
                                                    CostOf&& cost_of) const {
    // Adds up the price for this brain's own units that obey and aren't confused. The field's list
    // holds the whole team, hence the owner test. The hero costs a flat param3, other units param2
    // times their card's cost. With param2 0.5 and param3 2, units of 4 and 6 plus the hero make 2
    // + 3 + 2 = 7.
    ArmyCost army;
    for (const LogicActor* actor : getField().getActorList(_team_type)) {
        if (actor->isBuilding() || actor->GetBuffCounts(BuffType_Confusion) > 0 || !obeys(*actor) ||
            actor->getOwnerBrain() != Ptr(this))
            continue;
        sum += actor->isHero() ? row.param3 : row.param2 * IntFloat::fromInt(cost_of(*actor->getMatchCard()));
        ++army.count;
    }
    // param4 is the least price: with param4 3, a lone unit that comes to 2 is raised to 3. The
    // sum stays a fraction in the caller's variable, so that CalcCancelReturnCost can go on
    // reckoning before it is cut to an integer.
    sum = std::max(sum, row.param4);
    return army;
}

LogicMatchBrain::ArmyCost LogicMatchBrain::CalcReturnCost() const {
    const Shared<LogicMatchHeroSkill> skill = heroSkill(HeroSkillType_Return);
    if (!skill) return {};
    IntFloat sum;
    ArmyCost army = armyCost(
        *skill->getRefSkill(), sum, [](const auto& actor) { return actor.canReturn(); },
        [](const auto& card) { return card.getTrainingCost(); });
    // When returned units are turned into mana, the command itself has no price; the fee is taken
    // later from each unit's refund in refundReturnedUnit.
    if (!_match_room->getConfig_ReturnUnitToMana()) army.cost = sum.toInt();
    return army;
}

// Half of the return's price is kept, but no more than its minimum.
LogicMatchBrain::ArmyCost LogicMatchBrain::CalcCancelReturnCost() const {
    const Shared<LogicMatchHeroSkill> skill = heroSkill(HeroSkillType_Return);
    if (!skill) return {};
    const RefHeroSkill& row = *skill->getRefSkill();
    IntFloat sum;
    ArmyCost army = armyCost(
        row, sum, [](const auto& actor) { return actor.canCancelReturn(); },
        [](const auto& card) { return card.getSingleTrainingCost(); });
    // With a minimum of 3, a sum of 10 keeps min(5, 3) = 3 and gives back 7, while a sum of 4
    // keeps 2 and gives back 2.
    const IntFloat kept = std::min(sum * IntFloat::half, row.param4);
    if (sum > kept) sum -= kept;
    if (!_match_room->getConfig_ReturnUnitToMana()) army.cost = sum.toInt();
    return army;
}

// ---- the event

int LogicMatchBrain::ProcessSync_Event_ControlHero(const Shared<PlayEvent>& event) {
    constexpr int refused = 1;
    const Const::HeroSkillType type{event->param_i};
    const Shared<LogicMatchHeroSkill> skill = heroSkill(type);
    if (!skill || !skill->CanUse()) return refused;

    if (type == HeroSkillType_CancelReturn) {
        // Must be worked out before controlHero runs, because it counts the units whose return can
        // still be cancelled, and controlHero cancels them.
        const int refund = CalcCancelReturnCost().cost;
        if (refund >= 1) AddMana(IntFloat::fromInt(refund), MatchLog_Summery::ManaGainType::UnitReturn);
    } else {
        // Return is priced by the army, the other commands by the skill's own mana.
        const int cost = type == HeroSkillType_Return ? CalcReturnCost().cost : skill->getMana();
        if (cost >= 1 && !canConsumeMana(cost)) return refused;
        const bool needs_living_hero = type == HeroSkillType_Active || type == HeroSkillType_CancelActive;
        const bool needs_hero = type == HeroSkillType_Passive || type == HeroSkillType_OnlyHeroReturn;
        if (needs_living_hero && (IsHeroDead() || _hero_actor->canUseActiveSkill() != Control::ok)) return refused;
        if (type == HeroSkillType_Active &&
            !_hero_actor->canUseActiveSkillAt(Vector2::fromInts(event->param_v.x, event->param_v.y)))
            return refused;
        if (needs_hero && !_hero_actor) return refused;
        // Paid after the last refusal in this branch, so a refused event costs nothing.
        if (cost >= 1) ConsumeMana(ManaConsumeType_Etc, cost);
    }
    controlHero(*skill, event);
    return 0;
}

void LogicMatchBrain::controlHero(LogicMatchHeroSkill& skill, const Shared<PlayEvent>& event) {
    // Converted in the same way as in the check by the caller, so the skill is used at exactly the
    // point that was approved.
    const Vector2 position = Vector2::fromInts(event->param_v.x, event->param_v.y);
    // param1 is a time in seconds; return and gather get it as a number of frames.
    auto duration = [&] { return getTimer().timeToFrameRound(skill.getRefSkill()->param1); };
    auto resetToStartup = [&](Const::HeroSkillType type) {
        if (const auto other = heroSkill(type)) other->ResetToStartupCoolTime();
    };
    switch (event->param_i) {
        case HeroSkillType_Return:
            skill.UseSkill();
            UseHeroSkill_Return(duration());
            // Starts the cancel command's startup cooldown afresh with each return. Using the
            // active skill does the same for its own cancel command.
            resetToStartup(HeroSkillType_CancelReturn);
            // Stamped before the event goes out, so listeners can tell whose command it was. The
            // event object is shared, so other holders see the change too.
            event->member_id = _member_id;
            return _event_bridge.invokeValue(Event::custom_event_skill_return, event);
        case HeroSkillType_Gather:
            skill.UseSkill();
            return UseHeroSkill_Gather(position, duration());
        case HeroSkillType_CancelReturn:
            skill.UseSkill();
            UseHeroSkill_CancelReturn();
            event->member_id = _member_id;
            return _event_bridge.invokeValue(Event::custom_event_skill_cancel_return, event);
        case HeroSkillType_CancelActive:
            skill.UseSkill();
            _hero_actor->CancelActiveSkill();
            // Cancelling puts the active skill on its cooldown.
            if (const auto active = heroSkill(HeroSkillType_Active)) active->ResetToCoolTime();
            return;
        case HeroSkillType_FocusMap:
            return skill.UseSkill();
        case HeroSkillType_Unlock_Card:
            return;
    }
    // Types without a case above, such as Active and Passive, end here and need the hero; the
    // caller has refused those two without one. If the hero must first walk into place, the skill
    // isn't marked as used here. That is asked before UseActiveSkill, which may change the answer.
    if (!_hero_actor->isNeedMovingForUseActiveSkill()) skill.UseSkill();
    _hero_actor->UseActiveSkill(position);
    resetToStartup(HeroSkillType_CancelActive);
}

// Commands may change what the next actor does, but never the list.
template <class F>
void LogicMatchBrain::eachCharacter(F&& command) {
    // The list covers the whole team and the cast skips whatever isn't a character. Commands meant
    // for this brain's units alone must test the owner themselves.
    const auto& actors = getField().getActorList(_team_type);
    for (std::size_t i = 0; i < actors.size(); ++i)
        if (auto* character = dynamic_cast<LogicCharacter*>(actors[i])) command(*character);
}

void LogicMatchBrain::UseHeroSkill_Return(int remain_frame) {
    eachCharacter([&](LogicCharacter& unit) {
        if (!unit.canReturn() || unit.getOwnerBrain() != Ptr(this) || unit.GetBuffCounts(BuffType_Confusion) > 0)
            return;
        // A provoked unit stays, unless a scarecrow did it.
        const auto target = unit.getAttackTarget();
        // A provoked unit without a target stays as well, since only a scarecrow as its current
        // target lifts the hold.
        if (unit.GetBuffCounts(BuffType_Provocation) < 1 || (target && target->getRefId() == ActorID_ScareCrow))
            unit.StartCommand_Return(remain_frame);
    });
    _is_returning_ai_logic = false;
    // Which units can return has changed, and the return's price depends on that.
    ++_return_cost_revision;
}

void LogicMatchBrain::UseHeroSkill_CancelReturn() {
    eachCharacter([&](LogicCharacter& unit) {
        if (unit.GetBuffCounts(BuffType_Confusion) > 0 || !unit.canCancelReturn() || unit.getOwnerBrain() != Ptr(this))
            return;
        // The return is ended before the new command is given, and the unit then goes back to
        // advancing on the enemy castle.
        unit.CancelCommand_Return();
        unit.startCommandAttackMove();
    });
    ++_return_cost_revision;
}

// Team mates' units come too.
void LogicMatchBrain::UseHeroSkill_Gather(Vector2 position, int remain_frame) {
    // Unlike the return commands, this tests neither the owner nor confusion; canGather alone
    // decides.
    eachCharacter([&](LogicCharacter& unit) {
        if (unit.canGather()) unit.startCommand_Gather(position, remain_frame);
    });
}

// ---- back in the castle

void LogicMatchBrain::OnReturnCompleted(LogicActor& actor) {
    const Shared<LogicMatchCard> card = _card_deck->FindCard(actor.getRefId());
    if (!card) return;
    const int cost = card->getSingleTrainingCost();
    if (actor.isHero()) {
        // The card takes over the hp before the pointer is cleared. From then on IsHeroDead is
        // true and SpawnHero can make a new actor.
        getHeroCard()->OnHeroReturn(actor.getHp());
        _hero_actor = nullptr;
        if (cost > 0) refundReturnedUnit(actor, cost);
    } else {
        // The setting governs refunds for ordinary units only; the hero's depends just on its cost
        // being above zero.
        if (_match_room->getConfig_ReturnUnitToMana()) refundReturnedUnit(actor, cost);
        // Actors come home one at a time, so the population and the card are given back for a
        // single unit even if the card brings several.
        _card_deck->subPopulation(card->getSinglePopulation());
        _card_deck->ReturnCard(card->getRefActor(), 1);
    }
    ++_return_cost_revision;
}

void LogicMatchBrain::refundReturnedUnit(const LogicActor& actor, int cost) {
    // With a fee ratio of 0.25, a unit of cost 8 brings back 6. The event below reports that
    // amount even when AddMana cuts the gain at the maximum.
    const IntFloat refund = IntFloat::fromInt(cost) * (IntFloat::one - getReturnUnitToManaCostRatio());
    AddMana(refund, MatchLog_Summery::ManaGainType::UnitReturn);
    _event_bridge.invokeValue(Event::custom_event_refill_mana_unit_return,
                              IntVector4(_team_type, actor.getID(), refund.toInt(), 0));
}

IntFloat LogicMatchBrain::getReturnUnitToManaCostRatio() const {
    const IntFloat rune = rune_param().return_mana_fee();
    const auto ability =
        _ability_manager ? _ability_manager->getAbility(GameConst::MatchAbility::Type::return_mana_cost) : nullptr;
    if (ability) return ability->getParam1() * -rune;
    // The rune scales the configured fee: 0.5 with a rune of -0.5 leaves 0.25.
    return _match_room->getConfig_ReturnUnitToManaCostRatio() * (IntFloat::one + rune);
}

int LogicMatchBrain::getHeroReviveFrame(const RefHero& ref_hero) const {
    const float ability = getAbilityParam1(GameConst::MatchAbility::Type::hero_revive_time).toFloat();
    const float rune = rune_param().hero_revive_time().toFloat();
    return getTimer().timeToFrameRound(ref_hero.revive_time * (1.0f - ability) * (1.0f + rune));
}

// Here a positive rune shortens the time, unlike in getHeroReviveFrame: 10 seconds with 0.2 become
// 8.
int LogicMatchBrain::GetHeroHpRefillFrame(const RefHero& ref_hero) const {
    const float rune = rune_param().hero_hp_refill_intaval_in_castle().toFloat();
    return getTimer().timeToFrameRound(ref_hero.refill_time_on_deck * (1.0f - rune));
}

IntFloat LogicMatchBrain::CalcHeroRefillHpRatioInDeck(const RefHero& ref_hero) const {
    return ref_hero.refill_hp_ratio_on_deck;
}

// ---- where the army walks

namespace {

// The nearest walkable position that the actor can reach; the target itself when there is none.
bool snapToMesh(const LogicField& field, const LogicActor& actor, Vector2& target) {
    NavMesh2D& mesh = field.getNavMesh();
    int section = actor.getLastSectionID();
    // An actor without a known section gets the one that it stands in. The search is tied to that
    // section, so the result isn't on a part of the mesh that the actor can't get to.
    if (section == -1) section = mesh.PickTriangleSectionID(actor.getPosition());
    Ptr<NavMesh2D_Triangle> triangle;
    Vector2 safe;
    // On failure target is left untouched, which lets getAttackMoveDestination ignore the result.
    if (!mesh.FindClosestSafePosition(target, triangle, safe, section)) return false;
    target = safe;
    return true;
}

IntFloat halfOf(IntFloat length) {
    // Halves the raw fixed-point value with an integer division, so an odd raw value loses its
    // last unit.
    return IntFloat::fromRaw(length.value / 2);
}

}  // namespace

// Team 0 advances towards larger y and the other team towards smaller y. The destination methods
// below mirror their sums by the same rule.
Vector2 LogicMatchBrain::opponentTeamDirection() const {
    return _team_type == 0 ? Vector2::up : -Vector2::up;
}

// Null when the opponents have no brain in the main role or it has no castle; units then keep
// their position as destination.
Ptr<LogicTownHall> LogicMatchBrain::getAttackMoveTargetTownHall() const {
    const auto main = _match_room->getBrain_TeamAndRole(getOpponentTeamType(), GameConst::Team3v3::RoleType::main);
    return main ? main->getTownHallActor() : nullptr;
}

// Straight ahead, a sight range at a time, until the castle is near. Units that head for the castle keep doing so
// around that border: held up by others there, they would turn to and fro for ever.
Vector2 LogicMatchBrain::getAttackMoveDestination(const LogicActor& actor, Vector2 position) const {
    const Ptr<LogicTownHall> castle = getAttackMoveTargetTownHall();
    if (!castle) return position;
    const IntFloat cell = getField().getMeasurement().grid_size.y;
    const IntFloat step = actor.getSightRange() * cell;
    Vector2 at_castle = castle->getPosition();
    const IntFloat castle_y = at_castle.y;
    // Measured along y only and signed, so a unit off to the side counts as near and one that has
    // passed the castle gets a negative distance, which sends it back to the castle.
    const IntFloat distance = _team_type == 0 ? castle_y - position.y : position.y - castle_y;
    if (distance <= IntFloat::three * cell) {
        // Snapped before the comparison, because a unit already heading there holds the snapped
        // point as its destination. Comparing with the raw castle position could miss it and break
        // the rule above.
        snapToMesh(getField(), actor, at_castle);
        if (distance <= cell || actor.getDestinationPos() == at_castle) return at_castle;
    }
    // Stops half a cell before the castle's line. For team 0 with cell 1, sight 5 and the castle
    // at y 20, a unit at 10 aims for 15, and one at 17 for 19.5 instead of 22.
    Vector2 ahead(position.x, _team_type == 0 ? std::min(position.y + step, castle_y - halfOf(cell))
                                              : std::max(position.y - step, castle_y + halfOf(cell)));
    snapToMesh(getField(), actor, ahead);
    return ahead;
}

bool LogicMatchBrain::isReturnTownhallNear() const {
    return getMatchType() == GameConst::MatchType::co_op_pve || _match_room->is3v3MapStyle();
}

// Where a team may have several castles on the field, picks the nearest one of the actor's team;
// at equal distance the first in the list stays. Falls back to this brain's own castle, which may
// be null.
Ptr<LogicTownHall> LogicMatchBrain::getReturnTargetTownHall(const LogicActor& actor) const {
    if (!isReturnTownhallNear()) return _town_hall_actor;
    std::vector<LogicActor*> castles;
    getField().getActorListByRefID(actor.getTeamType(), ActorID_TownHall, castles);
    LogicActor* nearest = nullptr;
    IntFloat nearest_distance;
    for (LogicActor* castle : castles) {
        const IntFloat distance = (castle->getPosition() - actor.getPosition()).magnitude();
        if (nearest && distance >= nearest_distance) continue;
        nearest = castle;
        nearest_distance = distance;
    }
    const Ptr<LogicTownHall> castle = dynamic_cast<LogicTownHall*>(nearest);
    return castle ? castle : _town_hall_actor;
}

// Gives the next point on the way home and reports the chosen castle through town_hall. The
// actor's own position comes back when there is no castle or no reachable point.
Vector2 LogicMatchBrain::getReturnTownHallDestination(const LogicActor& actor, Vector2 position,
                                                      Ptr<LogicTownHall>& town_hall) const {
    town_hall = getReturnTargetTownHall(actor);
    if (!town_hall) return position;
    const IntFloat cell = getField().getMeasurement().grid_size.y;
    const IntFloat sight = actor.getSightRange();
    const IntFloat step = sight * cell;
    const IntFloat castle_y = town_hall->getPosition().y;
    Vector2 target = town_hall->GetClosestOutline(position, !actor.isAirUnit());
    // An outline point within sight is approached directly. Otherwise a unit more than two cells
    // out walks straight back by one sight range. For team 0 with cell 1, sight 5 and the castle
    // at y 4, a unit at 20 aims for 15. Nearer units, and those behind the castle, keep the
    // outline point.
    if (!actor.InCircle(target, sight)) {
        const IntFloat two_cells = IntFloat::two * cell;
        if (_team_type == 0 && position.y > castle_y + two_cells)
            target = {position.x, std::max(position.y - step, castle_y + halfOf(cell))};
        if (_team_type != 0 && position.y < castle_y - two_cells)
            target = {position.x, std::min(position.y + step, castle_y - halfOf(cell))};
    }
    return snapToMesh(getField(), actor, target) ? target : position;
}

}  // namespace tarnhold
