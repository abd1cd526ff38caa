/*
 * Supplies tables for a short co-op match and a match that runs on them. CoopTables fills its rows
 * in the constructor, and a test may alter them before it installs them; that has to happen before
 * a CoopMatch is made. CoopMatch seats two clients and the script, and a test alternates between
 * giving the clients' commands and stepping, or steps on to a given wave.
 */
#pragma once

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "refdata/modes/RefCoopPvE.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

// A co-op mode of seven waves: a boss in wave 2, wave sets in wave 3, and an opponent's castle of three tiers. Players
// hold two of four cards.
class CoopTables : public TinyTables {
public:
    // Lies apart from the cards of the players, as it is added only to the script's deck.
    static constexpr int boss = 820;

    CoopTables() {
        // The names go in without their common prefix, which coop adds before it hashes them.
        for (const auto& [name, value] : std::initializer_list<std::pair<std::string_view, float>>{
                 {"deck.slot.count", 4},
                 {"deck.use.slot.count", 2},
                 {"ingame.match.mana.startup", 20},
                 {"ingame.match.mana.refill.amount", 3},
                 {"ingame.mana.amount.max", 60},
                 {"ingame.population.max", 40},
                 {"ingame.mode.card.max.level", 10},
                 {"ingame.domination.range", 8},
                 {"ingame.unit.spawn.range", 20},
                 {"ingame.unit.left.spawn.pos.x", 6},
                 {"ingame.unit.left.spawn.pos.y", 34},
                 {"ingame.unit.right.spawn.pos.x", 18},
                 {"ingame.unit.right.spawn.pos.y", 34},
                 {"ingame.boss.spawn.pos.x", 12},
                 {"ingame.boss.spawn.pos.y", 34},
                 {"ingame.opponent.spawn.partition.delay", 2},
                 {"ingame.opponent.spawn.delay.frame", 5},
                 {"ingame.increase.buff.interval", 3},
                 {"ingame.increase.buff.rate", 1},
                 {"ingame.match.start.delay", 5},
                 {"ingame.next.wave.delay", 2},
                 {"ingame.boss.wave.add.delay", 3},
                 {"ingame.select.ability.time", 4},
                 {"ingame.ability.point.max", 2},
                 {"ingame.ability.max.show.count", 2},
                 {"ingame.delay.skip.next.wave", 3},
                 {"ingame.delay.delete.player.unit", 0.5f},
                 {"ingame.delay.delete.opponent.unit", 0.5f},
                 {"ingame.delay.update.wave.seq", 1},
                 {"ingame.delay.wave.info", 0.5f},
             })
            coop(name, value);
        // An ordinary setting, not one of the co-op mode, so it bypasses coop and its prefix.
        config("chellenge.castle.sight_range", 20);

        for (const int id : {fighter, archer, flyer}) {
            auto& card = row<RefCoopPvECard>();
            card.card_ref_id = id;
            card.ai_mana_max = 30;
            card.ai_mana_partition = 12;
            card.spawn_count = 1;
            card.training_cost = 3;
            cards.set(id, &card);
        }
        actor(boss, "LogicChallengeBoss", Const::ActorType_Character, 10, 300, 30).role_type =
            Const::ActorRoleType_Coop_Boss;
        // The boss's card gets nothing but its id; mana, count and cost keep their defaults,
        // unlike those of the three cards above. The entry was set just now, so find can be
        // dereferenced unchecked.
        cards.set(boss, &row<RefCoopPvECard>());
        (*cards.find(boss))->card_ref_id = boss;

        for (int wave_id = 1; wave_id <= 7; ++wave_id) {
            auto& wave = row<RefCoopPvEWave>();
            wave.wave_id = wave_id;
            wave.wave_time = 10;
            wave.user_mana = 5;
            wave.user_mana_skip = 1;
            wave.ai_mana = 10;
            wave.boss = wave_id == 2;
            // 1 for wave 3 and 0 for the others. It must agree with the wave set below, whose
            // range covers wave 3 alone.
            wave.wave_type = wave_id == 3;
            waves.push_back(&wave);
        }
        auto& wave_set = row<RefCoopPvEWaveSet>();
        wave_set.set_id = 1;
        wave_set.wave_id_min = wave_set.wave_id_max = 3;
        // Sub-wave 1 brings the fighter at spawn_time 1, sub-wave 2 the flyer at 2. Their mana
        // ratios of 0.5 add up to 1.
        for (const int sub_wave : {1, 2}) {
            auto& card = row<RefCoopPvEWaveSetCard>();
            card.key = card.sub_wave = sub_wave;
            card.set_id = 1;
            card.card_ref_id = sub_wave == 1 ? fighter : flyer;
            card.mana_ratio = 0.5f;
            card.spawn_time = static_cast<float>(sub_wave);
        }
        abilities();
        for (int tier = 1; tier <= 3; ++tier) {
            auto& castle_row = row<RefCoopPvEWaveAICastle>();
            castle_row.castle_tier = tier;
            castle_row.auto_upgrade_wave = tier == 1 ? 0 : tier * 2;  // 4, 6
            castle_row.destroy_skip_wave = tier * 2 + 2;              // 4, 6, 8
            // Gives 1000, 1500 and 2000 hit points with 10, 20 and 30 attack power, so that a test
            // can tell the tier from either value.
            castle_row.hp = IntFloat::fromInt(500 + 500 * tier);
            castle_row.attack_power = IntFloat::fromInt(10 * tier);
            castles.push_back(&castle_row);
        }
    }

    // One after the other, players make their heroes stronger.
    void abilities() {
        for (const int id : {1, 2, 3}) {
            auto& ability = row<RefCoopPvEAbility>();
            ability.id = id;
            ability.type = GameConst::MatchAbility::Type::artifact_buff_hero;
            ability.tier = id;
            ability.weight = 1;
            // Each ability names the one before it: 0 for the first, then 1 and 2. With a gap in
            // the ids the chain would break.
            ability.condition = id - 1;
            ability.param1 = IntFloat::fromInt(id);
        }
    }

    void coop(std::string_view name, float value) {
        const int key = hash31("coop.pve." + std::string(name));
        // A reference to the pointer in the map, so that a new row's address is stored there.
        // Setting a name again reuses its row: after the constructor,
        // coop("ingame.next.wave.delay", 5) turns the 2 into a 5 and adds nothing.
        RefCoopPvEConfig*& entry = _coop[key];
        if (!entry) entry = &row<RefCoopPvEConfig>();
        entry->id = key;
        entry->value = value;
    }

    // These tables hold plain pointers to what row() returned, so the rows must stay at their
    // addresses. Tests change a wave through them; wave 3 is waves[2].
    OrderedMap<int, RefCoopPvECard*> cards;
    std::vector<RefCoopPvEWave*> waves;            // wave 1 first
    std::vector<RefCoopPvEWaveAICastle*> castles;  // tier 1 first

private:
    OrderedMap<int, RefCoopPvEConfig*> _coop;
};

// Clients 1 and 2 against the script, which is member 2.
class CoopMatch : public TinyMatch {
public:
    explicit CoopMatch(Members members = coopMembers())
        : TinyMatch(GameConst::MatchType::co_op_pve, 1000, std::move(members)) {}

    static Members coopMembers() {
        Members members{member(0, 1), member(1, 2), member(2, Const::AI_Client_ID)};
        // The comparison is true for the last member alone, which puts the script in team 1 and
        // both clients in team 0. The script therefore has to stay last, also for the boss card
        // that is added to back().
        for (const auto& made : members) made->user_data->team_type = made == members.back();
        members.back()->array_deck.push_back(makeShared<BattleCardItem>(CoopTables::boss, 1, 0));
        return members;
    }

    // Throws std::bad_cast if the room is of another mode.
    LogicMatchRoom_Coop_Pve_Re& coop() { return dynamic_cast<LogicMatchRoom_Coop_Pve_Re&>(room()); }
    LogicMatchBrain_Coop_Pve_Re& opponent() { return *coop().getAiBrain(); }
    // Takes a team, not a member: 0 is the castle the two clients share, 1 the script's.
    LogicTownHall& castle(int team_type) { return *room().getTeamTownHall(team_type); }
    // What people do: they choose an ability when they may, and play the first card that they can pay.
    static void command(LogicMatchBrain& player) {
        using namespace GameConst::SyncEventCustom;
        LogicMatchAbilityManager& abilities = *player.getPlayerAbility();
        // An open choice can come with an empty offer, so both are checked before front() is used.
        if (abilities.getRemainSelectCount() > 0)
            if (const auto offer = abilities.getSelectableAbilityList(); !offer.empty())
                player.reqPlayEvent(SyncConst::Event_Custom,
                                    {makeParamIValue(Type::select_ability_end, offer.front()->id)});
        // Member 0 plays at cell 8, 10 and member 1 at 16, 10, so their units do not start on the
        // same spot.
        const IntVector2 cell(8 + 8 * player.getMemberID(), 10);
        const Vector2 position = player.getDominationData().GetCell(cell.x, cell.y)->field_pos;
        // Empty slots are null and skipped. spawnActor answers 0 when the card was accepted; any
        // other answer moves on to the next card, so one call plays one card at most.
        for (const auto& card : player.getCardDeck().getViewCards())
            if (card && player.getPlayEventMaker().spawnActor(card, position, cell, 0) == 0) break;
    }

    static void commandAll(TinyMatch& match) {
        // Member 2 is left out, since the script plays for itself.
        for (const int player : {0, 1}) command(match.brain(player));
    }

    // Steps until that wave begins; answers the frame.
    int awaitWave(int wave_id) {
        // Returns without a step if the wave has already begun. It also stops when the match ends,
        // and then the answer is the last frame and not the wave's, so a test should check the
        // wave if that can happen.
        while (coop().getWaveSequence() < wave_id && room().getMatchStatus() == LogicMatchConst::RoomStatus::start)
            step();
        return room().getFrame();
    }
};

}  // namespace tarnhold::support
