#pragma once

#include <array>
#include <vector>

#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

struct BattleDeckSlotInfo {
    int slot_idx = 0;
    int ref_id = 0;
    int deploy_count = 0;
    bool is_random_card = false;
};

struct HeroActionInfo {
    int deploy_cnt = 0;
    int attack_cnt = 0;
    int attack_hero_cnt = 0;
    int use_skill_cnt = 0;
    int return_cnt = 0;
    OrderedMap<int, int> used_skill_target;
    OrderedMap<int, int> killed_units;

    void Clear() { *this = {}; }
};

struct UseEmotionInfo {
    static constexpr int any = 0, of_units = 10;

    std::array<int, 9> use_count{};
    int unit_use_count = 0;

    void AddCount(int index);
    int GetCount(int index) const;
    void ClearCount() { *this = {}; }
};

// What happened in one match, as far as honors care.
struct HonorMatchRecord {
    static constexpr int player = 0, opponent = 1;

    std::vector<BattleDeckSlotInfo> list_player{{7, 407}};
    std::vector<BattleDeckSlotInfo> list_opponent{{7, 407}};
    OrderedMap<int, int> killed_units;  // by the player's side
    int end_reason = -1;
    bool is_win = false;
    bool sudden_death_mode = false;
    int castle_upgrade_count = 0;
    int destroy_opponent_camp_count = 0;
    int build_camp_count = 0;
    int destroy_opponent_mine_count = 0;
    int build_mine_count = 0;
    int kill_challenge_mode_boss = 0;
    int match_type = 0;
    int map_id = 0;
    int cur_league_id = 0;  // when the record began
    std::array<UseEmotionInfo, 2> use_emotion_info;
    std::array<HeroActionInfo, 2> hero_action_info;
    std::array<int, 2> hero_ref_id{};
};

// Something that the player did in the lobby, by the type of the story missions that it serves.
struct StoryEvent {
    int story_type = 0;
    int param1 = 0;
    int param2 = 0;
};

// By how much a match or an event moves a story mission on.
int storyProgress(const RefHonorStoryMission& mission, const HonorMatchRecord& match, const StoryEvent& event,
                  int league_id);

// Tells the server how the heroes' stories and the missions for icons have moved on.
class InfoCollecterClient : public UserDataKeeper, public HonorMatchRecord {
public:
    // Begins a new record.
    void Init();
    bool CheckConfirmStoryReward(int story_type, int param1, int param2);
    // Claims the icons whose missions have reached their targets.
    void SendCompleteMission();
    void ShowIconMissionNoti(const std::vector<int>& clear_list);

    RowList<UserHonorPlayerIconMission> check_list;  // the open missions that only the client can see advance
    std::vector<int> complete_list;                  // of the last claim

private:
    void report(const Shared<UserHonorStoryMission>& story, int amount, const Shared<int>& notices);
};

}  // namespace tarnhold
