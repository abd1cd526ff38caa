/*
 * Holds the tables behind the honors on a player's record: hero frames, name tags, player icons,
 * and the missions that reward an icon or belong to a hero's story. Each row type lists its
 * columns in FIELDS and builds its lookup key in GetKey, from one column or, for story missions,
 * from two. Linking adds what the columns don't hold, such as the static list of frames and the
 * bonus list inside each icon mission. Sprites are handed over through callbacks rather than
 * returned.
 */
#pragma once

#include <string>
#include <string_view>

#include "refdata/store/RefDataItem.h"
#include "refdata/store/SpriteSource.h"

namespace tarnhold {

// Marks of a player's record.

// The frame around a hero, by the hero's wins.
struct RefHonorHeroEdge : RefDataItem {
    int level = 0;
    int win_count = 0;
    std::string icon;
    std::string card;
    FIELDS(RefHonorHeroEdge, level, win_count, icon, card)

    int GetKey() const override { return level; }
    void PostLink_Static() override;

    // An empty cell falls back to the shared default. Both branches name a string that already
    // exists, so no copy is made; the reference lasts as long as the row, or as long as the
    // program for the default.
    const std::string& hero_icon_frame() const { return icon.empty() ? default_icon_frame : icon; }
    const std::string& hero_card_frame() const { return card.empty() ? default_card_frame : card; }

    // The highest frame reached, else the first one.
    static Row<RefHonorHeroEdge> GetHeroEdge(int win_count);
    static Row<RefHonorHeroEdge> GetHeroEdge_FromLevel(int level);

    static inline const std::string default_icon_frame = "hero_icon_frame_01";
    static inline const std::string default_card_frame = "hero_card_frame_01";
    static inline Rows<RefHonorHeroEdge> edgeList;  // by win_count
    LINKED(edgeList)
};

struct RefHonorNameTag : RefDataItem {
    int name_tag_id = 0;
    std::string source;
    int view_sequence = 0;
    int type = 0;
    FIELDS(RefHonorNameTag, name_tag_id, source, view_sequence, type)

    int GetKey() const override { return name_tag_id; }

    void GetIconSprite(SpriteCallback callback) const;

    static Row<RefHonorNameTag> get(int tag_id);
    static void getNameTagSprite(int tag_id, SpriteCallback callback);

private:
    CachedSprite _sprite;
};

struct RefHonorPlayerIcon : RefDataItem {
    int id = 0;
    std::string icon;
    FIELDS(RefHonorPlayerIcon, id, icon)

    int GetKey() const override { return id; }

    // The default icon where its own doesn't exist.
    void GetIconSprite(SpriteCallback callback) const;

    // -1 means that no sequence was set, and the id then gives one in steps of 100: icon 7 shows
    // at 700, icon 8 at 800. Setting -1 brings this default back.
    int show_sequence() const { return _show_sequence == -1 ? id * 100 : _show_sequence; }
    void set_show_sequence(int value) const { _show_sequence = value; }

    static void getIcon(int id, SpriteCallback callback);
    static void GetDefaultIcon(SpriteCallback callback);

private:
    CachedSprite _sprite;
    // Mutable, so that the sequence can be set through a const row. It isn't a column and so isn't
    // in FIELDS.
    mutable int _show_sequence = -1;
};

struct RefHonorPlayerIconMissionBonus : RefDataItem {
    int key = 0;
    int ref_id = 0;  // the mission
    int show_sequence = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefHonorPlayerIconMissionBonus, key, ref_id, show_sequence, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

struct RefHonorPlayerIconMission : RefDataItem {
    int ref_id = 0;
    int show_sequence = 0;
    int target_count = 0;
    int reward_icon_ref_id = 0;
    int param1 = 0;
    int param2 = 0;
    int param3 = 0;
    FIELDS(RefHonorPlayerIconMission, ref_id, show_sequence, target_count, reward_icon_ref_id, param1, param2, param3)

    int GetKey() const override { return ref_id; }
    void PostLink() override { SetupRewardList(); }

    Row<RefHonorPlayerIcon> ref_icon() const;
    const Rows<RefHonorPlayerIconMissionBonus>& list_reward_bonus() const { return _list_reward_bonus; }
    void SetupRewardList();

private:
    // Not a column: PostLink has SetupRewardList prepare it, so list_reward_bonus is of use only
    // after linking.
    Rows<RefHonorPlayerIconMissionBonus> _list_reward_bonus;  // by show_sequence
};

// The key joins no and hero_ref_id: no 2 of hero 1005 gives 1005 + 20000 + 10000 = 31005. Keys
// stay distinct only while hero ids stay within a span of 10000.
struct RefHonorStoryMission : RefDataItem {
    int ref_id = 0;
    int no = 0;
    int hero_ref_id = 0;
    int type = 0;  // GameConst::HeroStoryMissionType
    int cond1 = 0;
    int cond2 = 0;
    int cond3 = 0;
    int target_count = 0;
    int chapter = 0;
    int sub_step_display_known = 0;
    int interview_seq = 0;
    FIELDS(RefHonorStoryMission, ref_id, no, hero_ref_id, type, cond1, cond2, cond3, target_count, chapter,
           sub_step_display_known, interview_seq)

    static constexpr int MakeKey(int no, int hero_ref_id) { return hero_ref_id + no * 10000 + 10000; }
    int GetKey() const override { return MakeKey(no, hero_ref_id); }
};

}  // namespace tarnhold
