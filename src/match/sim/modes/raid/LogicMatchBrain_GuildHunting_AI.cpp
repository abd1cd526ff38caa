/*
 * Holds the cards of the raid's AI side and carries out what the wave controller asks of it. Its
 * deck joins the orc army, the weighted picks of the raid slot, the defence spell and the boss.
 * Spawns that are registered wait in _dic_registed_spawn_actor until doStep sends them out, and
 * are then cleared. It has no income of its own after the start.
 */
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"

#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCardDeck_GuildHunting.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "match/sim/modes/OrcArmy.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefGuildMatch.h"

namespace tarnhold {

namespace Spawn = GameConst::CheckSpawnResult;

// ---- its cards

void LogicMatchBrain_GuildHunting_AI::InitDeckList(const std::vector<Shared<BattleCardItem>>&) {
    const int unit_level = RefGuildMatchConfig::guild_hunting_unit_level();
    // none for an id without a row
    auto addWithGrowth = [&](int id, int growth_level) -> Shared<BattleCardItem> {
        const auto row = RefActor::GetActor(id);
        // The item is both added to the deck list and returned, so a pick shares it with the deck.
        return row ? _deck_list.emplace_back(OrcArmy::makeItem(id, row->rarity, growth_level)) : nullptr;
    };

    boss_level = getRaid().CurrentSequence->wave_start_boss_level;
    // This assignment replaces the whole list, so everything added by addWithGrowth has to come
    // after it.
    _deck_list = OrcArmy::makeDeck(unit_level);
    if (const auto* picks = RefGuildMatchRaidAIDeck::GetRaidSlotDeck(raid_slot_id())) {
        for (const auto& row : *picks) {
            const Shared<BattleCardItem> item = addWithGrowth(row->card_ref_id, unit_level);
            if (!item) continue;
            selectable_deck.push_back({item, row->weight});
            // Only picks that got an item count, which keeps the total equal to the weights in
            // selectable_deck.
            weight_total_budget += row->weight;
        }
    }
    townhall_defence_spell_id = RefGuildMatchConfig::ingame_ai_spell_id();
    addWithGrowth(townhall_defence_spell_id, unit_level);
    addWithGrowth(ai_boss_actor_id(), boss_level);
}

// Takes the place of the player's unlocking by slot: the whole deck list is handed to the card
// deck at once.
void LogicMatchBrain_GuildHunting_AI::ContentCardDeckBuild() {
    dynamic_cast<LogicMatchCardDeck_GuildHunting&>(getCardDeck()).ReplaceBuildtinCards(getDeckList());
}

int LogicMatchBrain_GuildHunting_AI::ai_boss_actor_id() const {
    return getRaid().boss_id;
}

// ---- running it

void LogicMatchBrain_GuildHunting_AI::startGame() {
    LogicMatchBrain_GuildHunting::startGame();
    // The parent's start has just given this side the player's mana and income, so both are taken
    // away again here.
    _mana = IntFloat::zero;
    _refill_mana_interval = 0;
    _refill_mana_amount = IntFloat::zero;
}

void LogicMatchBrain_GuildHunting_AI::doStep() {
    LogicMatchBrain_GuildHunting::doStep();
    // Each unit is spawned by a call of its own, so an entry with a count of 3 draws three deploy
    // positions.
    for (const auto& [ref_id, count] : _dic_registed_spawn_actor)
        for (int i = 0; i < count; ++i) spawnRegistered(ref_id);
    _dic_registed_spawn_actor.clear();
}

void LogicMatchBrain_GuildHunting_AI::spawnRegistered(int ref_id) {
    if (ref_id != townhall_defence_spell_id)
        return reqEventSpawnCardAI(ref_id, 1, OrcArmy::drawDeployPosition(getDominationData()));
    // The spell is cast on this side's own castle instead of a drawn position.
    const LogicTownHall& castle = *getTownHallActor();
    getPlayEventMaker().spawnActor(getCardDeck().FindCard(ref_id), castle.getPosition(), castle.getCellPosition(), 0);
}

// ---- what the wave controller asks for

Shared<BattleCardItem> LogicMatchBrain_GuildHunting_AI::GetNextPick(int next_avaliable_mana) {
    int draw = getRandom().Next(0, weight_total_budget);
    const std::size_t count = selectable_deck.size();
    // The draw walks down the weights: with 50, 30 and 20, a draw of 60 leaves 10 after the first
    // and falls below zero at the second, which is chosen.
    std::size_t first = 0;
    while (first < count && (draw -= selectable_deck[first].weight) >= 0) ++first;
    // From the drawn card the search goes on in list order and wraps round until a card fits the
    // budget. If the second of three is too dear, the third is tried, then the first. An empty
    // list never reaches the modulo.
    for (std::size_t i = 0; i < count; ++i) {
        const Shared<BattleCardItem>& item = selectable_deck[(first + i) % count].item;
        if (getTrainingCost(item) <= next_avaliable_mana) return item;
    }
    return {};
}

void LogicMatchBrain_GuildHunting_AI::SpawnWaveBoss() {
    // The level is written into the deck's item before the spawn, and boss_level then already
    // stands for the next boss: starting from 5, the bosses come at 5, 6 and 7.
    if (const auto boss = FindBattleCardItem(ai_boss_actor_id())) boss->level = boss_level;
    ++boss_level;
    SpawnWaveActor(ai_boss_actor_id(), 1);
}

void LogicMatchBrain_GuildHunting_AI::SpawnSpell() {
    const auto spell =
        std::dynamic_pointer_cast<LogicMatchCard_Spell>(getCardDeck().FindCard(townhall_defence_spell_id));
    // Without a spell card in the deck nothing is registered.
    if (!spell) return;
    // The controller's interval sets the pace, so the card's own cooldown is ended first.
    spell->ForceEndCoolTime();
    _dic_registed_spawn_actor.set(townhall_defence_spell_id, 1);
}

// ---- its rules

int LogicMatchBrain_GuildHunting_AI::getTrainingCost(const Row<RefActor>& ref_actor) const {
    // The boss and the spell cost nothing, so they take no mana from the wave's units.
    const bool free = ref_actor && (ref_actor->id == ai_boss_actor_id() || ref_actor->id == townhall_defence_spell_id);
    return free ? 0 : LogicMatchBrain_GuildHunting::getTrainingCost(ref_actor);
}

Spawn::Enum LogicMatchBrain_GuildHunting_AI::canSpawnCard_Character(const LogicMatchCard& card) {
    // Mana is the only limit here; the deploy count that binds the player is not asked.
    return canConsumeMana(card.getTrainingCost()) ? Spawn::ok : Spawn::not_enough_mana;
}

Spawn::Enum LogicMatchBrain_GuildHunting_AI::canSpawnCard_Spell(const LogicMatchCard_Spell&) {
    return Spawn::ok;
}

void LogicMatchBrain_GuildHunting_AI::hashState(StateHash& hash) const {
    LogicMatchBrain_GuildHunting::hashState(hash);
    hash.add(boss_level);
    // Spawns still waiting are part of the state, since they decide what the next step puts on the
    // field.
    for (const auto& [ref_id, count] : _dic_registed_spawn_actor) hash.add(ref_id, count);
}

}  // namespace tarnhold
