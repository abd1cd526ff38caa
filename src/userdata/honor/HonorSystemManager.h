/*
 * Describes the rows in which a player's honors are stored, and the manager that holds one map for
 * each kind of row. A row names its own key through GetSlotId(), and lookups use that key. Rows of
 * missions carry only the progress; the targets come from the reference data through ref_data().
 * Sync messages and the Update methods fill the maps, and the public revisions tell readers that a
 * merge has taken place.
 */
#pragma once

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// Only named here; sources that read the fields of these two include refdata/lobby/RefHonor.h.
struct RefHonorPlayerIconMission;
struct RefHonorStoryMission;

namespace HonorMissionConst {
namespace MssionID {
// These are compared with the mission_id of icon missions. The ones with Client in their names are
// those listed in isWatchedByClient(), so a new one of that kind has to be added there as well.
inline constexpr int ID_01_Battle_GroundMeleeUnitRegist = 1, ID_02_Battle_GroundRangeUnitRegist = 2,
                     ID_03_Battle_AirUnitRegist = 3, ID_04_Battle_SpellRegist = 4, ID_05_Battle_TowerRegist = 5,
                     ID_06_Battle_LegendaryRegist = 6, ID_07_Battle_Slot6GoblinRegist = 7,
                     ID_08_Battle_Slot6WizardRegist = 8, ID_09_Battle_RandomCrystalBall = 9,
                     ID_10_Battle_AllSlotRandom = 10, ID_11_Battle_Win_WinterRepublic = 11,
                     ID_12_Client_Win_DecorationGolem = 12, ID_13_Battle_Win_OpponentMouse = 13,
                     ID_14_Battle_Win_OpponentCat = 14, ID_15_Battle_Win_OpponentGoblin = 15,
                     ID_16_Battle_Win_CrystalBall = 16, ID_17_Battle_Win_MoreCardRegist = 17,
                     ID_18_Battle_Win_LessCardRegist = 18, ID_19_Battle_Win_MapTwinCanyon = 19,
                     ID_20_Battle_Win_OpponentDragon = 20, ID_21_Game_RankedMatchStreak = 21,
                     ID_22_Client_BurningTime = 22, ID_23_Battle_KillOpoonentCastle = 23, ID_24_Client_BuildCamp = 24,
                     ID_25_Client_KillOpponentCamp = 25, ID_26_Client_CastleTierUpgrade = 26,
                     ID_27_Game_AchiveChampionLeague = 27, ID_28_Game_OpenMatchRewardCardPack = 28,
                     ID_29_Client_ViewReplay = 29, ID_30_Game_SingleModeAllClear = 30,
                     ID_31_Game_RubyPaymentForChallengeMode = 31, ID_32_Client_KillChallengeModeBoss = 32,
                     ID_33_Game_RubyPaymentForGoblinShop = 33, ID_34_Game_LuckySpinPlay = 34;
}
namespace CodeConst {
inline constexpr int Mission_Using_Slot = 6;
}
}  // namespace HonorMissionConst

struct UserHonorNameTag : MultiRowDataBase {
    int slot_id = 0;
    int name_tag_id = 0;  // 0: an empty row
    COLUMNS(UserHonorNameTag, slot_id, name_tag_id)

    int GetSlotId() const override { return slot_id; }
};

// The frame that a hero's wins have earned.
struct UserHonorHeroEdge : MultiRowDataBase {
    int hero_ref_id = 0;  // -1: the random hero
    int level = 0;
    int prev_level = 0;
    COLUMNS(UserHonorHeroEdge, hero_ref_id, level, prev_level)

    int GetSlotId() const override { return hero_ref_id; }
};

struct UserHonorPlayerIcon : MultiRowDataBase {
    int player_icon_ref_id = 0;
    COLUMNS(UserHonorPlayerIcon, player_icon_ref_id)

    int GetSlotId() const override { return player_icon_ref_id; }
};

// A mission passes through three states. With a target of 5, a count of 4 is still open, a count
// of 5 makes IsNotAcquired() true, and setting complete makes it false again. A mission without
// reference data never counts as reached.
struct UserHonorPlayerIconMission : MultiRowDataBase {
    int mission_id = 0;
    int count = 0;
    bool complete = false;  // its icon has been claimed
    COLUMNS(UserHonorPlayerIconMission, mission_id, count, complete)

    bool complete_noti = false;  // it waits for a notice
    // While this is false, SendCompleteMission() passes the mission over. announceIcons() clears
    // it just before the banner is spawned.
    bool show_banner = true;     // it hasn't had one

    int GetSlotId() const override { return mission_id; }
    Row<RefHonorPlayerIconMission> ref_data() const;
    // The target is reached, and the icon not yet claimed.
    bool IsNotAcquired() const;
    // Raises the flag but never lowers it: once true, it stays so through later calls, even if the
    // mission is complete by then. A true check_complete holds a new notice back.
    void CheckNotiState(bool check_complete) { complete_noti |= IsNotAcquired() && !check_complete; }
};

// Where a hero's story stands.
struct UserHonorStoryMission : MultiRowDataBase {
    int hero_ref_id = 0;
    // Not part of the key. A hero has one row, and moving on to the next mission changes this
    // number inside it.
    int mission_no = 0;
    int count = 0;
    COLUMNS(UserHonorStoryMission, hero_ref_id, mission_no, count)

    int GetSlotId() const override { return hero_ref_id; }
    // Looked up anew from the current mission_no, so the result differs once the story has moved
    // on. It can be null, which callers have to check.
    Row<RefHonorStoryMission> ref_data() const;
};

// The maps are handed out as const, but their rows are shared objects that a caller can still
// change, as announceIcons() does with show_banner.
class HonorSystemManager : public SyncHandler {
public:
    HonorSystemManager();
    void Reset() override;

    // Rows that came whole, not in a sync tree.
    void UpdateHeroEdge(const RowList<UserHonorHeroEdge>& rows);
    void UpdatePlayerIcon(const RowList<UserHonorPlayerIcon>& rows);
    void UpdatePlayerIconMission(const RowList<UserHonorPlayerIconMission>& rows);
    void UpdateStoryMission(const RowList<UserHonorStoryMission>& rows);

    // Hero 0 is the random one.
    Shared<UserHonorHeroEdge> GetHeroEdge(int hero_ref_id) const;
    int GetHeroEdgeId(int hero_ref_id) const;
    bool CheckNameTagPossession(int name_tag_id) const;
    // Having a row is what owning the icon means; the row carries no further flag.
    bool CheckPlayerIconPossession(int icon_id) const { return user_honor_player_icon_map.contains(icon_id); }
    Shared<UserHonorStoryMission> GetCurrentHeroMission(int hero_ref_id) const {
        return user_honor_story_mission_map.get(hero_ref_id);
    }

    const RowMap<UserHonorNameTag>& HonorNameTagMap() const { return user_honor_name_tag_map; }
    const RowMap<UserHonorHeroEdge>& HeroEdgeMap() const { return user_honor_hero_edge_map; }
    const RowMap<UserHonorPlayerIcon>& PlayerIconMap() const { return user_honor_player_icon_map; }
    const RowMap<UserHonorPlayerIconMission>& PlayerIconMissionMap() const {
        return user_honor_player_icon_mission_map;
    }
    const RowMap<UserHonorStoryMission>& StoryMissionMap() const { return user_honor_story_mission_map; }

    // A raised revision says that rows were merged, not that a value differs. Compare it for
    // inequality with a remembered one, since the steps vary and Reset() goes back to 0.
    int revision_hero_edge = 0;
    int revision_player_icon = 0;
    int revision_player_icon_mission = 0;
    int revision_story_mission = 0;

private:
    // Merged is run on each merged row, before the revision rises. The body stands in the .cpp, so
    // only code there can use this template with new types.
    template <class T, class Merged = Nothing>
    void holdCounted(const std::string& path, RowMap<T>& rows, int& revision, Merged merged = {});

    // Keyed by slot_id, whereas the other maps are keyed by the hero, icon or mission itself.
    RowMap<UserHonorNameTag> user_honor_name_tag_map;
    RowMap<UserHonorHeroEdge> user_honor_hero_edge_map;
    RowMap<UserHonorPlayerIcon> user_honor_player_icon_map;
    RowMap<UserHonorPlayerIconMission> user_honor_player_icon_mission_map;
    RowMap<UserHonorStoryMission> user_honor_story_mission_map;
};

}  // namespace tarnhold
