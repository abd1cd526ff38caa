/*
 * Keeps a match running for as long as a test wants to step it. The constructor draws a battle
 * from the seed, reshapes it for a raid if need be, and then makes the room, its players and the
 * list of gifts. Each frame() first tops up the clock and the castles, on every fifth frame thins
 * the armies and hands out gifts, then lets the players act and at last steps the room.
 */
#pragma once

#include <optional>

#include "balance/ScriptedPlayer.h"
#include "battle/Battle.h"
#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/Random.h"
#include "match/MatchServices.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::support {

// A match of any mode on the game's own tables (balance::loadTables) that never ends: scripted players with random
// decks play, no castle falls and the clock doesn't run out. A ranked one also gets every kind of unit, building and
// spell for nothing. Castles strike down the oldest enemies of too large an army.
class LongMatch {
public:
    LongMatch(int match_type, int seed) : _random(seed) {
        // Seeds the shared generator as well as the private one, so that a run can be repeated
        // from its seed.
        Random::seed(seed);
        battle::Options options;
        options.seed = seed;
        options.match_type = match_type;
        battle::Battle battle = battle::battleOf(options, _random);
        // Must come before the match is made, since it replaces the map, the decks and the
        // preparation of the mode.
        if (match_type == GameConst::MatchType::guild_raid) setUpRaid(battle);
        _match.emplace(seed, battle.map, battle.decks[0], battle.decks[1], 9, battle.mode);
        // Against a script only side 0 gets a scripted player.
        for (int side = 0; side < (battle.against_script ? 1 : 2); ++side)
            _players.emplace_back(room(), side, _random.Next());
        for (const auto& [id, row] : allRows<RefActor>())
            if (!battle.against_script && isGift(*row)) _gifts.push_back(id);
        room().startGame();
    }

    LogicMatchRoom& room() { return *_match->room; }

    void frame() {
        // Topped up before the step: with 9 frames left the clock goes on with 609.
        if (room().getMatchRemainFrame() < 10) room().AddRemainFrame(600);
        for (const int side : {0, 1}) {
            LogicTownHall& castle = *room().getBrain(side).getTownHallActor();
            castle.setHP(castle.getHpMax());
            // Refilling alone wouldn't save a castle from damage beyond its full hit points within
            // one step, so the immunity is renewed on each frame too.
            castle.AddBuffEffect(castle.getTeamType(), castle.getID(), Const::BuffID{1}, Const::BuffType_Damage_Immune,
                                 10, IntFloat::one, {});
            if (room().getFrame() % 5 != 0) continue;
            thinOut(castle, 1 - side);
            if (!_gifts.empty()) give(room().getBrain(side));
        }
        for (balance::ScriptedPlayer& player : _players) player.act();
        room().doStep();
    }

private:
    static constexpr int largest_army = 25;

    // Answers with what setUpRaid() has stored, whatever slot is asked for.
    struct RaidServices : MatchServices {
        int client_id() const override { return 1; }
        Shared<BattleCardItem> selectedHeroCard() const override { return hero; }
        std::optional<GuildRaidSetup> guildRaid(int) const override { return raid; }

        Shared<BattleCardItem> hero;
        GuildRaidSetup raid;
    };

    static void setUpRaid(battle::Battle& battle) {
        const auto services = makeShared<RaidServices>();
        services->raid.boss_id = Const::ActorID_Challenge_Boss;
        services->raid.CurrentSequence = RefDataManager::GetRefData<RefGuildMatchRaidSequence>(1);
        // The first card becomes the hero and the rest the raid deck: of 5, 6 and 7, card 5 is the
        // hero.
        for (const int id : battle.decks[0])
            (services->hero ? services->raid.deck.emplace_back() : services->hero) =
                makeShared<BattleCardItem>(id, 9, 0);
        battle.map = RefDataManager::GetRefData<RefGuildMatchRaidMap>(1)->map_id;
        // Only now, as the loop above still needs the whole deck. Both sides keep just the hero's
        // card.
        battle.decks[0] = battle.decks[1] = {battle.decks[0].front()};
        // The capture shares ownership of the services, so they outlive this function.
        battle.mode.prepare = [services](LogicMatchRoomCreateInfo& info) {
            info.getMatchStartMember(1)->client_id = Const::AI_Client_ID;
            info.setServices(services);
            dynamic_cast<LogicMatchRoomCreateInfo_GuildHunting&>(info).setRaidSlotId(1);
        };
    }

    static bool isGift(const RefActor& row) {
        // Rows with a league from 1 to 98 count; 0 and 99 are left out.
        const bool is_released = row.unlock_league_ref_id >= 1 && row.unlock_league_ref_id <= 98;
        return is_released && (row.type == Const::ActorType_Character || row.type == Const::ActorType_Building ||
                               row.type == Const::ActorType_Spell);
    }

    void give(LogicMatchBrain& brain) {
        // The upper bound is excluded, so the index fits. The list must not be empty, which
        // frame() checks.
        const int id = _gifts[_random.Next(0, static_cast<int>(_gifts.size()))];
        const auto card = makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, id);
        const int x = _random.Next(3, 22), y = _random.Next(12, 33);
        const LogicDominationData& grid = room().getDominationData();
        // There is no second try: on a blocked cell the side goes without a gift this time.
        if (!grid.GetCell(x, y)->CanSpawnCharacter(false)) return;
        // Units and spells are spawned at a field position, buildings at cell numbers.
        if (!card->isBuilding())
            brain.SpawnCard(card, grid.GetCell(x, y)->field_pos);
        else if (grid.CanDominateBuilding(brain.getTeamType(), {x, y}, card->getRefActor()->dominationType()))
            brain.SpawnCard(card, Vector2::fromInts(x, y));
    }

    void thinOut(LogicActor& castle, int enemy) {
        std::vector<LogicActor*> army;
        for (LogicActor* actor : room().getField().getActorList(enemy))
            if (actor->canPick() && !dynamic_cast<LogicTownHall*>(actor)) army.push_back(actor);
        // Adding on the left avoids an unsigned subtraction that would wrap for a small army. Of
        // 28 actors the first 3 are struck and 25 remain.
        for (std::size_t at = 0; at + largest_army < army.size(); ++at)
            army[at]->AddDamage(castle, army[at]->getHpMax(), Const::DamageType_SuddenDeath, false);
    }

    PrivateRandom _random;
    // Optional because the battle must be drawn and adjusted first. The players, made on its room,
    // are declared after it and so destroyed before it.
    std::optional<balance::HeadlessMatch> _match;
    std::vector<balance::ScriptedPlayer> _players;
    std::vector<int> _gifts;
};

}  // namespace tarnhold::support
