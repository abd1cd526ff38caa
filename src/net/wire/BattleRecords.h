#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/base/Fields.h"
#include "net/wire/PlayEvent.h"
#include "refdata/battle/IRune.h"
#include "refdata/store/SpriteSource.h"

namespace tarnhold {

class JsonObject;
struct RefActor;
struct RefLeague;
struct RefSkin;

// One card of a deck.
struct BattleCardItem {
    std::int32_t ref_id = 0;
    std::int32_t level = 0;
    std::int32_t skin_id = 0;  // 0: no skin
    // Whether the card's row comes from the challenge copies; counts at the first look-up only.
    bool use_challenge_data = false;

    BattleCardItem() = default;
    BattleCardItem(std::int32_t ref_id_, std::int32_t level_, std::int32_t skin_id_)
        : ref_id(ref_id_), level(level_), skin_id(skin_id_) {}

    // The actor's row, looked up once.
    const Row<RefActor>& ref_data() const;
    void set_ref_data(Row<RefActor> row) { _ref_data = std::move(row); }
    // A member with newer tables may bring cards that this client doesn't know. They are shown empty and can't be
    // played.
    bool isKnown() const { return static_cast<bool>(ref_data()); }

    std::string name() const;
    float unlock_cost() const;
    float unlock_time() const;
    bool is_builtin() const { return ref_id == 2 || ref_id == 3 || ref_id == 5; }
    bool is_building() const;
    bool is_hero() const;
    int growth_level() const;
    std::string str_level() const;
    std::string str_growth_level() const;

    // Pictures: the skin's icon, the actor's own, and the one of the battle screen.
    void GetIconSprite(SpriteCallback callback) const;
    void GetIconSpriteOriginal(SpriteCallback callback) const;
    void GetIconPortrait(SpriteCallback callback) const;
    // What stands for the actor on the field; skins replace it.
    std::string actor_data() const;
    std::string actor_data_3d() const { return actor_data_origin(); }
    std::string actor_data_origin() const;
    std::string actor_data_castle() const;

    // Whether the player marked the card in the collection, which says so here while it is open.
    bool book_mark() const { return isBookMarked && isBookMarked(ref_id); }
    static inline std::function<bool(int ref_id)> isBookMarked;

    FIELDS(BattleCardItem, ref_id, level, skin_id)

private:
    const RefActor& actor() const;
    Row<RefSkin> skin() const;

    mutable Row<RefActor> _ref_data;
};

// One player as the battle shows them.
struct BattleUserData {
    std::int32_t member_id = 0;
    std::int32_t team_type = 0;
    std::int32_t role_type = 0;  // 0 marks the main member of a team
    std::int32_t castle_level = 0;
    std::int64_t cc_long_data = 0;  // first letter of the country code in the high 32 bits, second in the low ones
    std::int8_t name_font = 0;
    std::int32_t name_tag = 0;
    std::string name;
    std::int32_t league_id = 0;
    std::int32_t point = 0;
    std::int32_t rank = 0;
    bool random_hero = false;  // no hero chosen
    std::int32_t arena_win_id = 0;
    std::int32_t user_grade = 0;  // set by the battle flow

    BattleUserData() = default;
    // The local player; friendly matches replace their castle's level.
    BattleUserData(int match_type, std::string name_, int castle_level_, bool has_hero, Row<RefLeague> league,
                   int league_point, std::int64_t cc);

    // The league's row, looked up once.
    const Row<RefLeague>& ref_league() const;
    // Two letters or digits, or nothing.
    std::string cc() const;

    FIELDS(BattleUserData, member_id, team_type, role_type, castle_level, cc_long_data, name_font, name_tag, name,
           league_id, point, rank, random_hero, arena_win_id)

private:
    mutable Row<RefLeague> _ref_league;
};

struct BattleGuildData {
    std::int32_t guild_id = 0;
    std::string name;
    std::int32_t icon = 0;
    std::int32_t background = 0;
    FIELDS(BattleGuildData, guild_id, name, icon, background)
};

// One rune on a member's hero.
struct BattleRuneData : IRune {
    std::int32_t rune_id = 0;
    std::int32_t main_option_id = 0;
    std::string additional_option_id;
    std::int32_t set_option_id = 0;

    std::int32_t RuneId() const override { return rune_id; }
    std::int32_t MainOptId() const override { return main_option_id; }
    std::string AddictiveOptId() const override { return additional_option_id; }
    std::int32_t SetOptId() const override { return set_option_id; }
    std::int32_t SlotId() const override { return 0; }
    std::int32_t EquipActor() const override { return 0; }

    // under "rune_list"
    static void PutJsonArray(JsonObject& json, const std::vector<Shared<BattleRuneData>>& runes);
    static std::vector<Shared<BattleRuneData>> GetRuneArray(const JsonObject& json);

    FIELDS(BattleRuneData, rune_id, main_option_id, additional_option_id, set_option_id)
};

// A file of the battle AI; it lies encrypted on the content delivery hosts.
struct BattleAIDataFile {
    std::string file_name;
    std::int32_t crc = 0;
    std::string _decoded_cache;

    std::string getLocalCachePath(const std::string& cache_folder) const;
    // behind the base address of the content delivery
    std::string getRemotePath() const;

    FIELDS(BattleAIDataFile, file_name, crc)
};

struct CardPreviewClipFile {
    std::string file_name;

    std::string getLocalCachePath(const std::string& cache_folder) const;
    std::string getRemotePath() const;
};

// What makes a member an AI.
struct BattleAIConfig {
    std::int32_t goal = 0;
    std::int32_t start_config_file_index = 0;  // from 1
    std::vector<Shared<BattleAIDataFile>> logic_list;
    std::vector<Shared<BattleAIDataFile>> param_list;
    FIELDS(BattleAIConfig, goal, start_config_file_index, logic_list, param_list)
};

// One packet of a watched match.
struct BattleWatchRecord {
    std::int32_t frame = 0;
    std::string payload;

    // Decoded once; one frame for each member.
    const std::vector<Shared<SyncFrameMember>>& getSyncFrameList() const;

    FIELDS(BattleWatchRecord, frame, payload)

private:
    mutable std::vector<Shared<SyncFrameMember>> _sync_frame_list;
    mutable bool _decoded = false;
};

struct BattleWatchMemberStatus {
    std::int32_t member_id = 0;
    std::int32_t latency = 0;
    bool is_online = false;
    FIELDS(BattleWatchMemberStatus, member_id, latency, is_online)
};

struct MatchMemberStatus {
    std::int32_t member_id = 0;
    std::int32_t latency = 0;
    bool is_online = false;
    void Pack(MsgPackWriter& writer) const;
    void Unpack(MsgPackReader& reader);
};

// One member of a starting match.
struct MatchStartMember {
    std::int32_t client_id = 0;
    Shared<BattleUserData> user_data;
    std::vector<Shared<BattleCardItem>> array_deck;  // the first card is the hero
    std::int32_t bot_id = 0;
    std::int32_t bot_difficulty = 0;
    std::int32_t user_grade = 0;
    std::int32_t player_icon = 0;
    std::int32_t hero_edge = 0;
    std::int32_t random_hero_edge = 0;
    Shared<BattleGuildData> guild_data;
    Shared<BattleAIConfig> ai_config;
    std::vector<Shared<BattleRuneData>> array_rune;
    FIELDS(MatchStartMember, client_id, user_data, array_deck, bot_id, bot_difficulty, user_grade, player_icon,
           hero_edge, random_hero_edge, guild_data, ai_config, array_rune)
};

// The round trips to one battle region in milliseconds; -1: unknown.
struct MatchRegionLatency {
    std::int32_t region_hash_id = 0;  // of the region's name
    std::int32_t min = -1;
    std::int32_t max = -1;
    std::int32_t last = -1;
    FIELDS(MatchRegionLatency, region_hash_id, min, max, last)
};

struct MatchResultMember {
    std::int32_t client_id = 0;
    std::int32_t result = 0;  // 1 won, 0 lost, -1 draw
    FIELDS(MatchResultMember, client_id, result)
};

}  // namespace tarnhold
