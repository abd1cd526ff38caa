/*
 * Turns plans, which are plain data, into scripted players, and lists the plans that bots and
 * cards are measured with. deck() gives the cards for a member, and player() gives the one who
 * plays them in the room. PlanPlayer hands the plan's numbers to the scripted player it derives
 * from, and decides in grow() what to spend on besides waves. The deck and the player should come
 * from the same plan, because the player only counts how many cards are due.
 */
#include "balance/Plans.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::balance {
namespace {

constexpr int oakshield = 101, reedbow = 102, potflinger = 104, frostbarrow = 105, skyhammer = 204, barrowknight = 205,
              moorhound = 206, twinaxe = 207, stormlancer = 303, gravelmaul = 304;

class PlanPlayer : public ScriptedPlayer {
public:
    PlanPlayer(const Plan& plan, LogicMatchRoom& room, int member_id, int seed)
        : ScriptedPlayer(room, member_id, seed), _plan(plan) {
        _wave_mana = plan.wave_mana;
        _only_lane = plan.lane;
        _frames_between_thoughts = plan.frames_between_thoughts;
    }

protected:
    int nextWaveMana() override { return _plan.wave_mana; }

    // Takes at most one step in a call, in this order: card, mine, keep, camp. A card or mine that
    // is due but can't be had yet doesn't block the next step, whereas a keep that is due holds
    // back the camps.
    bool grow() override {
        // Counts the cards that should be open by now, not which ones. With unlocks at 5, 25, 70
        // and 140 three are due at second 70, and a late one is tried again until the count is
        // reached. The unlocks should therefore be listed in order of time.
        const auto due = std::ranges::count_if(_plan.unlocks, [&](const auto& u) { return u.second <= seconds(); });
        if (cardCount() < due && unlockNextCard()) return true;
        // With 4 mines and 12 seconds one is allowed at once, a second from second 12 and the
        // fourth from second 36, after which the limit holds.
        if (mineCount() < std::min(1 + seconds() / _plan.mine_seconds, _plan.mines) && buildMine()) return true;
        if (cardCount() == 0) return true;  // nobody marches without soldiers
        const int tier = _brain.getTier();
        // Tier 1 looks at the first entry. With {60, 120} the keep is raised after second 60 and
        // again after 120; at tier 3 the size test fails, and has to come first to keep the index
        // within the list.
        if (tier <= std::ssize(_plan.keep_seconds) && seconds() > _plan.keep_seconds[tier - 1] && !isUpgrading()) {
            _brain.getPlayEventMaker().upgradeTownHall();
            return true;  // or waits for the mana
        }
        return _brain.getCardDeck().getCampCount() < _plan.camps && isCrowded() && buildCamp();
    }

private:
    // A copy, so the player may outlive the plan that made it.
    const Plan _plan;
};

}  // namespace

std::vector<int> Plan::deck(int hero) const {
    std::vector<int> cards{hero};
    for (const Unlock& unlock : unlocks) cards.push_back(unlock.card);
    return cards;
}

std::unique_ptr<ScriptedPlayer> Plan::player(LogicMatchRoom& room, int member_id, int seed) const {
    return std::make_unique<PlanPlayer>(*this, room, member_id, seed);
}

const std::vector<Plan>& plans() {
    static const std::vector<Plan> all{
        {.name = "beginner",
         .unlocks = {{oakshield, 5}, {reedbow, 60}},
         .wave_mana = 60,
         .mines = 1,
         .camps = 0,
         .frames_between_thoughts = 30},
        {.name = "sleepy",  // the same after a minute of looking around
         .unlocks = {{oakshield, 55}, {reedbow, 110}},
         .wave_mana = 60,
         .mines = 1,
         .camps = 0,
         .frames_between_thoughts = 30},
        {.name = "mass", .unlocks = {{oakshield, 3}, {reedbow, 20}, {potflinger, 40}}},
        {.name = "left", .unlocks = {{oakshield, 3}, {reedbow, 20}, {potflinger, 40}}, .lane = 1},
        {.name = "frostbarrow", .unlocks = {{oakshield, 3}, {reedbow, 20}, {frostbarrow, 40}}},
        {.name = "economy",
         .unlocks = {{oakshield, 5}, {reedbow, 25}, {moorhound, 70}, {gravelmaul, 140}},
         .wave_mana = 150,
         .camps = 2,
         .keep_seconds = {60, 120}},
        {.name = "barrowknight", .unlocks = {{oakshield, 3}, {reedbow, 20}, {barrowknight, 60}}, .keep_seconds = {45}},
    };
    return all;
}

std::vector<Plan> rivalsOfMass() {
    std::vector<Plan> rivals{
        {.name = "tier 2 early",
         .unlocks = {{oakshield, 3}, {reedbow, 20}, {moorhound, 60}, {skyhammer, 80}},
         .keep_seconds = {50}},
        {.name = "tier 2 late",
         .unlocks = {{oakshield, 3}, {reedbow, 20}, {moorhound, 95}, {skyhammer, 110}},
         .keep_seconds = {90}},
        {.name = "tier 2 sturdy",
         .unlocks = {{oakshield, 3}, {reedbow, 20}, {barrowknight, 95}, {twinaxe, 110}},
         .keep_seconds = {90}},
        {.name = "tier 3 early",
         .unlocks = {{oakshield, 3}, {reedbow, 20}, {moorhound, 60}, {gravelmaul, 130}, {stormlancer, 150}},
         .keep_seconds = {50, 110}},
        {.name = "tier 3 late",
         .unlocks = {{oakshield, 3}, {reedbow, 20}, {potflinger, 40}, {barrowknight, 110}, {gravelmaul, 185}},
         .keep_seconds = {100, 170}},
    };
    // Needs the tables to be loaded, unlike plans(). Each soldier of the first tier, except the
    // two that every plan here starts with, becomes the third card at second 40, as in "mass".
    for (const auto& [id, row] : allRows<RefActor>())
        if (row->tier == 1 && row->type == Const::ActorType_Character && id != oakshield && id != reedbow)
            rivals.push_back({.name = row->name, .unlocks = {{oakshield, 3}, {reedbow, 20}, {id, 40}}});
    return rivals;
}

}  // namespace tarnhold::balance
