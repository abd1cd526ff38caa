/*
 * Turns a node of the partner's graph into a queued tactic, and answers the numbers that the
 * graph's conditions compare. The tactic follows from the node's process; a value is computed from
 * the field, the decks and the room when it is asked for, and nothing is stored. Cases that
 * neither switch lists go on to the base class. Answers of yes or no come back as 1 or 0.
 */
#include "match/ai/coop/LogicCoopAINodeLogic.h"

#include <set>

#include "match/actors/kinds/LogicHero.h"
#include "match/ai/coop/CoopActionTactics.h"
#include "match/ai/coop/LogicCoopAITactic_CoopDefense.h"
#include "match/ai/coop/LogicCoopAITactic_DefenseBerserk.h"
#include "match/ai/coop/LogicCoopAITactic_NormalDefense.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"

namespace tarnhold {
namespace {

IntFloat rangeOf(const LogicActor* actor) {
    return actor->getRefData().attack_range;
}
IntFloat speedOf(const LogicActor* actor) {
    return actor->getRefData().move_speed;
}
int costOf(const LogicActor* actor) {
    return actor->getRefData().training_cost;
}
// In cells: how far it has to go until it can strike the other.
IntFloat gapTo(const LogicActor* attacker, const LogicActor& other) {
    // A distance of 6 and a range of 4 leave a gap of 2; it is zero or less once the other is in
    // reach.
    return attacker->getMeasurement().lengthInCells(attacker->getPosition() - other.getPosition()) - rangeOf(attacker);
}

// Whether the foremost of those that go for the shooters will get at them.
bool needToProtectRangeUnit(const LogicActorList& opponent_actors, const LogicActorList& my_actors) {
    // A match means that the target is one of my_actors, so the threat's target can be used below
    // without a null check.
    const auto goesForThem = [&](const LogicActor* actor) {
        return std::ranges::count(my_actors, actor->getAttackTarget().get()) > 0;
    };
    // The lowest is the nearest to the partner's castle. An empty my_actors matches no one, so the
    // return below comes before front() is called.
    const LogicActor* threat = ai::least(ai::allThat(opponent_actors, goesForThem), ai::heightOf);
    if (!threat) return false;
    // A threat that is no faster counts if it is less than half a cell short of striking its
    // target.
    if (speedOf(threat) <= speedOf(my_actors.front()))
        return gapTo(threat, *threat->getAttackTarget()) < IntFloat::half;
    const LogicActor* front = ai::greatest(my_actors, ai::heightOf);
    const IntFloat gap = gapTo(threat, *front);
    const IntFloat room = speedOf(front) - IntFloat::fromInt(ai::cellOf(*threat).y);
    return gap > IntFloat::zero && gap / (speedOf(threat) - speedOf(front)) * room < IntFloat::zero;
}

}  // namespace

void LogicCoopAINodeLogic::act(const AINode& node) {
    using namespace AIConst::ProcessType;
    constexpr IntVector2 left_of_castle(4, 2), right_of_castle(20, 2);
    switch (node._selected_process) {
        // Listed so that they do nothing: the default would hand them to the base class.
        case BuildMine:
        case BuildCamp:
        case NormalDefense:
        case NormalOffense:
            break;
        case Coop_SpawnUnit:
            // Input 0 is the left side, column 4; any other number is the right, column 20.
            enqueueAITactic<LogicCoopAITactic_SpawnUnit>().setSpawnPosition(
                AIConst::integerIn(node._process_input) == 0 ? left_of_castle : right_of_castle);
            break;
        case Coop_SelectAbility:
            enqueueAITactic<LogicCoopAITactic_SelectAbility>().setAbilityType(node._process_input);
            break;
        case Coop_UseSpell:
            enqueueAITactic<LogicCoopAITactic_UseSpell>();
            break;
        case Coop_SpawnTower:
            enqueueAITactic<LogicCoopAITactic_SpawnTower>();
            break;
        case Coop_NormalDefense:
        case Coop_NormalOffense:
            // One tactic serves both processes; the one passed on decides which opponents its
            // lanes count.
            enqueueAITactic<LogicCoopAITactic_CoopDefense>().setupState(node._selected_process);
            break;
        case Coop_DefenseBerserk:
            enqueueAITactic<LogicCoopAITactic_DefenseBerserk>();
            break;
        case Coop_NormalSpawn_Group:
            // Mind the names: this process runs the NormalDefense tactic, while Coop_NormalDefense
            // above runs CoopDefense.
            enqueueAITactic<LogicCoopAITactic_NormalDefense>();
            break;
        default:
            LogicAINodeLogic::act(node);
    }
}

float LogicCoopAINodeLogic::GetGameStateValue(int value_type) const {
    using namespace AIConst::GameStateValue;
    const LogicCoopAIModule& partner = LogicCoopAIModule::of(getOwnerModule());
    const LogicMatchBrain& user = *partner.getUserBrain();
    const LogicMatchCardDeck &own_deck = partner.getCardDeck(), &user_deck = user.getCardDeck();
    const auto room = getOwnerBrain().getMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
    switch (value_type) {
        case Coop_Team_Member_Population:
            return user_deck.getPopulation().toFloat();
        case Coop_Team_Member_Mana:
            return user.getMana().toFloat();
        case Coop_Team_Member_Check_Register_Card: {
            // The answer is the id itself, so a condition that tests for equality holds when the
            // user's deck has the card: asked for 1203, it gives 1203, or 0 if absent.
            const auto isAsked = [&](const auto& card) { return card && card->getRefId() == inputOfCondition(); };
            return std::ranges::any_of(user_deck.getCards(), isAsked) ? inputOfCondition() : 0;
        }
        case Coop_Team_Member_Is_Return:
            return std::ranges::any_of(teamActors(partner.getTeamType()), &LogicActor::isReturning);
        case Coop_AI_Team_Member_Population_Laten:
            // Above zero when the user has more than the partner; the case below subtracts in the
            // same order.
            return user_deck.getPopulationLatent() - own_deck.getPopulationLatent();
        case Coop_AI_Team_Member_Population_AddHero:
            return user_deck.getPopulationAddHero() - own_deck.getPopulationAddHero();

        case Coop_WaveSequence:
            // Sequence 0 is wave 1; without a co-op room the answer is -1.
            return room ? room->getWaveSequence() + 1 : -1;
        case Coop_AI_Is_BossWave:
            return room && room->getCurrentWave() ? room->getCurrentWave()->boss : 0;
        case Coop_AI_Check_OpponentID: {
            const int id = toInt32(inputOfCondition());
            // Works like the deck check above, but a miss gives -1.
            return std::ranges::count(partner.getCoopAIManager().list_cur_wave(), id) > 0 ? id : -1;
        }
        case Coop_Enemy_Left_Line_Population:
            return linePopulation(true);
        case Coop_Enemy_Right_Line_Population:
            return linePopulation(false);
        case Coop_AI_Enemy_Target_OurCastle:
            return std::ranges::any_of(getOpponentTotalActorList(), [](const LogicActor* unit) {
                return unit->getAttackTarget() && ai::isCastle(*unit->getAttackTarget());
            });

        case Coop_AI_Unit_Average_Y:
            return getAverageY(armyOf(getOwnerBrain()));
        case Coop_AI_Team_Member_Min_Average_Y:
            // Above zero when the partner's army stands farther up than the user's; an army
            // without actors counts as row 0.
            return getAverageY(armyOf(getOwnerBrain())) - getAverageY(armyOf(user));
        case Coop_AI_Range_Unit_protection:
            return needsRangeProtection();
        case Coop_AI_Importance_Tower:
            return towerImportance();
        case Coop_AI_Tower_Count_In_Field:
            return getAIBuildings().size();
        case Coop_AI_Tower_Type_Count:
            return towerTypeCount();
        case User_Remain_CastleHp:
            return castleHp(partner.getOpponentTeamType());
        case AI_Remain_CastleHp:
            return castleHp(partner.getTeamType());
        default:
            return LogicAINodeLogic::GetGameStateValue(value_type);
    }
}

// ---- who is on the field

const LogicActorList& LogicCoopAINodeLogic::teamActors(int team_type) const {
    return getOwnerModule().getField().getActorList(team_type);
}

LogicActorList LogicCoopAINodeLogic::armyOf(const LogicMatchBrain& brain) const {
    // Being on the team is not enough: the owner is compared by address, so another brain's actors
    // are left out. The dead are not filtered here, as they are in getAIBuildings.
    return ai::allThat(teamActors(brain.getTeamType()), [&](const LogicActor* actor) {
        return !actor->isBuilding() && actor->getOwnerBrain().get() == &brain;
    });
}

LogicActorList LogicCoopAINodeLogic::getAIBuildings() const {
    return ai::allThat(teamActors(getOwnerBrain().getTeamType()), [&](const LogicActor* actor) {
        return actor->isBuilding() && !actor->isDead() && !ai::isCastle(*actor) &&
               actor->getOwnerBrain().get() == &getOwnerBrain();
    });
}

LogicActorList LogicCoopAINodeLogic::getOpponentTotalActorList() const {
    return ai::allThat(teamActors(getOwnerModule().getOpponentTeamType()), &LogicActor::isCharacter);
}

// ---- the values

float LogicCoopAINodeLogic::inputOfCondition() const {
    const Shared<AINode> node = getCurrentNode();
    constexpr int input = AIConst::ConditionType::InputValue;
    // The left side wins if both are inputs; with no node or no input the answer is 0.
    if (node && node->_selected_con_left == input) return AIConst::numberIn(node->_selected_con_input_left);
    return node && node->_selected_con_right == input ? AIConst::numberIn(node->_selected_con_input_right) : 0;
}

int LogicCoopAINodeLogic::linePopulation(bool left) const {
    return ai::sumOf(teamActors(getOwnerModule().getOpponentTeamType()), [&](const LogicActor* actor) {
        const IntFloat x = actor->getPosition().x;
        const bool fights = !actor->isBuilding() && !actor->isSpell() && !actor->isArtifact();
        // A unit at exactly 0 counts on both sides, so the two lines can add up to more than the
        // whole.
        return fights && (left ? x <= IntFloat::zero : x >= IntFloat::zero) ? actor->getRefData().population.toInt()
                                                                            : 0;
    });
}

// The mean row by cost; the partner's own hero always weighs in.
float LogicCoopAINodeLogic::getAverageY(const LogicActorList& actors) const {
    if (actors.empty()) return 0;
    const LogicCoopAIManager& tuning = LogicCoopAIModule::of(getOwnerModule()).getCoopAIManager();
    const Ptr<LogicHero> hero = getOwnerBrain().getHeroActor();
    float weights = tuning.zeroUnless(tuning.hero_y_coordinate_weight_tier, getOwnerBrain().getTier());
    float rows = hero ? weights * ai::cellOf(*hero).y : 0;
    for (const LogicActor* actor : actors) {
        weights += costOf(actor);
        rows += ai::cellOf(*actor).y * costOf(actor);
    }
    // A hero of weight 60 at row 8, with one listed unit of cost 100 at row 16, gives (480 + 1600)
    // / 160 = 13.
    return weights > 0 && rows > 0 ? rows / weights : 0;
}

// Of the units that shoot farthest and cost most, while the wave has any that shoot as far.
bool LogicCoopAINodeLogic::needsRangeProtection() const {
    constexpr int long_range = 5;
    const LogicActorList army = armyOf(getOwnerBrain());
    if (army.empty()) return false;
    // The two maxima may belong to different units. If the one with range 6 costs 50 and the one
    // that costs 80 has range 1, no unit meets both, shooters stays empty and the answer is false.
    const IntFloat range = rangeOf(ai::greatest(army, rangeOf));
    const int cost = costOf(ai::greatest(army, costOf));
    const auto reachesAsFar = [&](const LogicActor* actor) { return rangeOf(actor) >= range; };
    if (range.toInt() < long_range ||
        std::ranges::none_of(teamActors(getOwnerModule().getOpponentTeamType()), reachesAsFar))
        return false;

    const auto shooters = ai::allThat(army, [&](const LogicActor* a) { return reachesAsFar(a) && costOf(a) >= cost; });
    std::map<int, LogicActorList> groups;
    // Each kind is judged by itself, because needToProtectRangeUnit weighs one foremost threat: in
    // a single group a slow unit in front would hide a fast one behind it.
    for (LogicActor* unit : getOpponentTotalActorList()) groups[unit->getRefId()].push_back(unit);
    return std::ranges::any_of(groups,
                               [&](const auto& group) { return needToProtectRangeUnit(group.second, shooters); });
}

// What the towers have cost, against the mana at hand.
float LogicCoopAINodeLogic::towerImportance() const {
    const int cost = ai::sumOf(getAIBuildings(), costOf), mana = getOwnerBrain().getMana().toInt();
    // Towers worth 150 against 300 mana give 0.5; with towers but no mana the answer is a fixed 1.
    return cost != 0 && mana == 0 ? 1 : ai::quotient(cost, mana);
}

int LogicCoopAINodeLogic::towerTypeCount() const {
    // A set, so two cards of one tower count once. It reads the hand, not the field.
    std::set<int> towers;
    for (const auto& card : getOwnerModule().getAIManager().getHand())
        if (card->isBuilding() && !card->isLock()) towers.insert(card->getRefId());
    // These are buildings as well, so they are taken out again; erasing an id that is absent does
    // nothing.
    for (const int id : {Const::ActorID_TownHall, Const::ActorID_Mine, Const::ActorID_Camp}) towers.erase(id);
    return static_cast<int>(towers.size());
}

float LogicCoopAINodeLogic::castleHp(Const::TeamType team_type) const {
    const Ptr<LogicActor> castle = getOwnerModule().getField().FindActor_ActorRefID(team_type, Const::ActorID_TownHall);
    // -1 tells a castle that was not found from one whose ratio is 0.
    return castle ? castle->getHpRatio().toFloat() : -1;
}

}  // namespace tarnhold
