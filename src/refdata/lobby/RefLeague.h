/*
 * Describes the leagues, their battlefields, the growth of rewards, the season's rank rewards and
 * the milestones along the league points. RefLeague is the center: other rows refer to it by
 * league id, and battlefield rows are attached to it while linking. The static lists are filled by
 * the PostLink_Static methods, so lookups by points, by league id or by hero give useful answers
 * only after that. Tables that need two ids for a row pack both into one int key.
 */
#pragma once

#include <string>

#include "core/base/OrderedMap.h"
#include "refdata/store/RefDataItem.h"
#include "refdata/store/SpriteSource.h"

namespace tarnhold {

// Declared ahead because RefLeague names both types before their definitions; RefLeagueMap follows
// below, and RefMatchMap is only named in this header.
struct RefLeagueMap;
struct RefMatchMap;

struct RefLeague : RefDataItem {
    int id = 0;
    std::string icon;
    int group_id = 0;       // RefLeagueGroup
    int sub_id = 0;         // division within the group, 1 to 4
    // Inclusive: a player with exactly this many points is already in the league. It is also the
    // sort order of league_list, on which GetLeague and GetNextLeague rely.
    int cutline_point = 0;  // the league starts here
    int season_reset_point = 0;
    float season_reset_compression_ratio = 0;
    int season_default_sp = 0;
    int point_base = 0;
    int lose_gauge_min = 0;
    int victory_reward_type = 0;
    int victory_reward_id = 0;
    int victory_reward_value = 0;
    int lose_reward_type = 0;
    int lose_reward_id = 0;
    int lose_reward_value = 0;
    bool season_reward_by_rank = false;
    int season_reward_type = 0;
    int season_reward_id = 0;
    int season_reward_value = 0;
    int on_date_change_penalty_guard = 0;
    int on_max_league_change_penalty_guard = 0;
    int on_season_change_penalty_guard = 0;
    int field_max = 0;
    int coop_ticket_payment_type = 0;
    int coop_ticket_payment_refid = 0;
    int coop_ticket_payment_amount = 0;
    FIELDS(RefLeague, id, icon, group_id, sub_id, cutline_point, season_reset_point, season_reset_compression_ratio,
           season_default_sp, point_base, lose_gauge_min, victory_reward_type, victory_reward_id, victory_reward_value,
           lose_reward_type, lose_reward_id, lose_reward_value, season_reward_by_rank, season_reward_type,
           season_reward_id, season_reward_value, on_date_change_penalty_guard, on_max_league_change_penalty_guard,
           on_season_change_penalty_guard, field_max, coop_ticket_payment_type, coop_ticket_payment_refid,
           coop_ticket_payment_amount)

    int GetKey() const override { return id; }
    void PostLink_Static() override;

    std::string name() const;
    std::string desc() const;
    void GetIconSprite(SpriteCallback callback) const;
    // Gives the same sprite as GetIconSprite; there is no separate small icon among the columns.
    void GetIconSpriteSmall(SpriteCallback callback) const { GetIconSprite(std::move(callback)); }
    // the badge of the division; never answers for others than 1 to 4
    void GetIconSpriteSubID(SpriteCallback callback) const;
    // Shows the icon in an image, if that is still there when the icon arrives.
    template <class ImageRef>
    void SetLeagueIcons(ImageRef images) const {
        // The callback captures its own copy of the image reference, since it may run after
        // SetLeagueIcons has returned. The test inside is therefore made when the sprite arrives
        // and not when it is requested.
        GetIconSprite([images](Shared<engine::Sprite> sprite) {
            if (images) images->sprite = std::move(sprite);
        });
    }

    // The battlefields of the league.
    Rows<RefLeagueMap> map_list;
    // Called once for each matching battlefield row while RefLeagueMap is linked. It doesn't look
    // for duplicates.
    void addLeagueMap(Row<RefLeagueMap> map) { map_list.push_back(std::move(map)); }
    void pickPlayableMapList(int code_version, Rows<RefMatchMap>& list) const;

    // The league at so many points; below all of them the first.
    static Row<RefLeague> GetLeague(int point);
    // none at the top
    static Row<RefLeague> GetNextLeague(int point);
    // Searches league_list rather than the table by key, so it finds nothing before the list is
    // linked; an unknown id gives an empty row.
    static Row<RefLeague> GetLeagueID(int leagueID);
    // "1st" with a smaller ending; "-" without a rank
    static std::string GetChampionsLeaguePointString(int fontsize, int rank);

    static inline Rows<RefLeague> league_list;  // by cutline_point
    // The value before linking; PostLink_Static replaces it with the id of the league that has the
    // highest cutline.
    static inline int champions_league_id = 15;
    LINKED(league_list, champions_league_id)
};

struct RefLeagueGroup : RefDataItem {
    int id = 0;
    bool view_season_remain_time = false;
    FIELDS(RefLeagueGroup, id, view_season_remain_time)

    int GetKey() const override { return id; }
};

// A battlefield of a league.
struct RefLeagueMap : RefDataItem {
    int league_id = 0;
    int map_id = 0;
    // The key is map_id + league_id * 100, so map 7 of league 3 has the key 307. Map ids must stay
    // below 100, or map 107 of league 2 would get the same key.
    FIELDS(RefLeagueMap, league_id, map_id)

    int GetKey() const override { return map_id + league_id * 100; }
    void PostLink_Static() override;
};

// How much more a league's players get of a reward.
struct RefLeagueGrowth : RefDataItem {
    int growth_reward_type = 0;
    // Not part of the key, so two rows that differ only in this column would collide.
    int reward_type = 0;
    int league_ref_id = 0;
    float growh_ratio = 0;
    FIELDS(RefLeagueGrowth, growth_reward_type, reward_type, league_ref_id, growh_ratio)

    static constexpr int makeKey(int growth_reward_type, int league_ref_id) {
        // Type 12 in league 5 gives 12005. League ids must stay below 1000 to keep the types
        // apart. GetRewardAmount builds its lookup key here too, so both sides change together.
        return league_ref_id + growth_reward_type * 1000;
    }
    int GetKey() const override { return makeKey(growth_reward_type, league_ref_id); }

    // The amount as the league raises it; only rewards "by league" grow.
    static int GetRewardAmount(int growth_reward_type, int league_ref_id, int reward_amount);
};

// One row for each pair of view type and league: view_sequence isn't in the key and can't tell two
// rows of the same pair apart.
struct RefLeagueGrowthView : RefDataItem {
    int view_type = 0;  // GameConst::LeagueGrowhViewType
    int view_sequence = 0;
    int league_ref_id = 0;
    float param1 = 0;
    float param2 = 0;
    float param3 = 0;
    float param4 = 0;
    float param5 = 0;
    float param6 = 0;
    float param7 = 0;
    float param8 = 0;
    FIELDS(RefLeagueGrowthView, view_type, view_sequence, league_ref_id, param1, param2, param3, param4, param5, param6,
           param7, param8)

    static constexpr int makeKey(int view_type, int league_ref_id) { return league_ref_id + view_type * 1000; }
    int GetKey() const override { return makeKey(view_type, league_ref_id); }
};

struct RefLeagueSeasonRankReward : RefDataItem {
    int id = 0;
    int rank_end = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_value = 0;
    FIELDS(RefLeagueSeasonRankReward, id, rank_end, reward_type, reward_ref_id, reward_value)

    int GetKey() const override { return id; }

    // Searches by the reward's id and not by the row's own id. Where several rows give the same
    // reward, one of them is returned.
    static Row<RefLeagueSeasonRankReward> GetToRewardID(int reward_id);
};

// Rewards along the road of league points.
struct RefMilestoneByLeague : RefDataItem {
    // Serves as the key as well, so a point on the road has a single row, and several rewards at
    // that point go into its numbered slots.
    int league_point = 0;
    bool reset_by_season = false;
    int reward_type_0 = 0;
    int reward_ref_id_0 = 0;
    int reward_amount_0 = 0;
    int reward_type_1 = 0;
    int reward_ref_id_1 = 0;
    int reward_amount_1 = 0;
    int reward_type_2 = 0;
    int reward_ref_id_2 = 0;
    int reward_amount_2 = 0;
    FIELDS(RefMilestoneByLeague, league_point, reset_by_season, reward_type_0, reward_ref_id_0, reward_amount_0,
           reward_type_1, reward_ref_id_1, reward_amount_1, reward_type_2, reward_ref_id_2, reward_amount_2)

    int GetKey() const override { return league_point; }
    void PostLink_Static() override;

    // where the road gives this hero, -1 nowhere
    static int HeroRewardPoint(int ref_id) { return dic_hero_reward_condition.get(ref_id, -1); }

    static inline Rows<RefMilestoneByLeague> milestoneDatas;  // by league_point
    // From a hero's ref id to the league points of the milestone that gives the hero's card.
    // Filled from reward slot 0 alone.
    static inline OrderedMap<int, int> dic_hero_reward_condition;
    LINKED(milestoneDatas, dic_hero_reward_condition)
};

}  // namespace tarnhold
