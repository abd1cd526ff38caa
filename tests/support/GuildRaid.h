/*
 * Sets up a guild raid on top of the tiny match: design rows for boss, plague, waves and season,
 * and the services that tell the match which hero, deck and boss take part. The tables are a
 * member declared before the match, so the rows are installed by the time the match is made. After
 * that prepare() turns member 1 into the AI, hands over the services and names the raid slot. Slot
 * 7 and season 2 link the parts: the rows, the services and the match must agree on them.
 */
#pragma once

#include <string>

#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefGuildMatch.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

// Slot 7 of a raid in its second season: three waves, the second with the boss, and a plague every 50 seconds.
class GuildRaid {
public:
    static constexpr int boss = Const::ActorID_Challenge_Boss, plague = Const::ActorID_Challenge_Spell_Poison;

    struct Tables : TinyTables {
        Tables() {
            actor(boss, "LogicChallengeBoss", Const::ActorType_Character, 30, 500, 5);
            auto& spell = actor(plague, "LogicSpell_Challenge_Plague", Const::ActorType_Spell, 9, 1, 10);
            spell.attack_cool_time = IntFloat::fromInt(1000);
            const struct {
                int id, weight;
            } picks[] = {{fighter, 30}, {flyer, 50}, {archer, 20}};
            // The enemy's deck for this slot. The weights add up to 100, so the flyer has half of
            // the total.
            for (const auto& pick : picks) {
                auto& made = row<RefGuildMatchRaidAIDeck>();
                made.key = pick.id;
                made.raid_slot_id = 7;
                made.card_ref_id = pick.id;
                made.weight = pick.weight;
            }
            for (int id = 1; id <= 3; ++id) {
                auto& wave = row<RefGuildMatchRaidAIWave>();
                wave.wave_id = id;
                // The waves begin at 30, 60 and 90, before the season's reduction of the start
                // time.
                wave.start_time = id * 30.0f;
                wave.ai_mana = 20;
                wave.boss = id == 2;
            }
            auto& season = row<RefGuildMatchRaidSequence>();
            season.sequence = 2;
            season.wave_start_boss_level = 3;
            season.wave_start_time_reduce = 5;
            season.wave_ai_addup_mana = 2;
            season.user_mana_expire_time = 40;
            raidConfig("ai.unit.level", 4);
            raidConfig("user.mana.begin", 25);
            raidConfig("user.mana.restore.per.sec", 1);
            raidConfig("ai.spell.id", plague);
            raidConfig("ai.spell.time.start", 50);
            raidConfig("ai.spell.time.interval", 50);
            raidConfig("ai.spell.time.actdelay", 2);
            config("chellenge.castle.deploy_x", 12.9f);
            config("chellenge.castle.deploy_y", 3.2f);
            for (const int key : {GameConst::ChallengeMode::Config::challenge_spawn_range,
                                  GameConst::ChallengeMode::Config::challenge_domination_range}) {
                auto& range = row<RefChallengeModeConfig>();
                range.id = key;
                range.value = 12;
            }
            // Comes last, when all the rows above are filled in.
            install();
        }
        void raidConfig(const std::string& name, float value) {
            auto& made = row<RefGuildMatchConfig>();
            // The row holds only the hash of the full name, so "user.mana.begin" is found under
            // the hash of "guild.match.client.raid.ingame.user.mana.begin".
            made.id = hash31("guild.match.client.raid.ingame." + name);
            made.value = value;
        }
    } tables;

    struct Player : MatchServices {
        int client_id() const override { return 1; }
        Shared<BattleCardItem> selectedHeroCard() const override {
            return makeShared<BattleCardItem>(TinyTables::hero, 2, 0);
        }
        std::optional<GuildRaidSetup> guildRaid(int raid_slot_id) const override {
            // Any other slot has no raid, which an empty optional says.
            if (raid_slot_id != 7) return {};
            GuildRaidSetup raid;
            for (const int id : {TinyTables::fighter, TinyTables::archer})
                raid.deck.push_back(makeShared<BattleCardItem>(id, 3, 0));
            raid.boss_id = boss;
            // Looked up when asked, so the tables must be installed by then. The key is the
            // sequence number of the season row above.
            raid.CurrentSequence = RefDataManager::GetRefData<RefGuildMatchRaidSequence>(2);
            return raid;
        }
    };

    GuildRaid() { prepare(match); }
    // Static, so that a test can prepare a tiny match of its own. It must be one whose info is of
    // the guild hunting class, or the cast below throws std::bad_cast.
    static void prepare(TinyMatch& match) {
        match.info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        match.info->setServices(makeShared<Player>());
        dynamic_cast<LogicMatchRoomCreateInfo_GuildHunting&>(*match.info).setRaidSlotId(7);
    }
    LogicMatchRoom_GuildHunting& room() { return dynamic_cast<LogicMatchRoom_GuildHunting&>(match.room()); }

    TinyMatch match{GameConst::MatchType::guild_raid};
};

}  // namespace tarnhold::support
