#pragma once

#include <string>
#include <string_view>

#include "core/util/Util.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct RefQuest;

struct UserQuest : MultiRowDataBase {
    int type = 0;
    int slot_id = 0;
    int ref_id = 0;  // 0: an empty slot
    int status = 0;  // GameConst::NewQuest::Status
    int p_cur = 0;   // the progress that the server has accepted
    int p_goal = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    COLUMNS(UserQuest, type, slot_id, ref_id, status, p_cur, p_goal, reward_type, reward_ref_id, reward_amount)

    int c_p_cur = 0;   // the progress that the client has counted
    int c_p_prev = 0;  // the server's, when that was last sent
    bool new_state = true;
    bool end_told = false;  // by a notice

    int GetSlotId() const override { return slot_id; }
};

struct UserQuestNS : UserDataBase {
    int status = 0;
    std::string prev_daily_quest;
    std::int64_t remain_next_refresh_tick = 0;
    COLUMNS(UserQuestNS, status, prev_daily_quest, remain_next_refresh_tick)

    DateTime quest_refresh_time;

    void UpdateRefreshTime() { quest_refresh_time = Util::FutureFromNow(remain_next_refresh_tick); }
    TimeSpan getQuestRefreshRemainTime() const { return timeUntil(quest_refresh_time); }
};

class QuestManager : public SyncHandler {
public:
    QuestManager();

    Shared<UserQuest> getQuest(int slot_id) const { return dic_user_quest.get(slot_id); }
    const RowMap<UserQuest>& dic_quest() const { return dic_user_quest; }
    const Shared<UserQuestNS>& quest_ns() const { return user_quest_ns; }
    bool has_rewardable() const;

    RowMap<UserQuest> dic_user_quest;
    Shared<UserQuestNS> user_quest_ns;

private:
    void mergeQuests(const JsonTable& table);
    void beginDay(UserQuestNS& schedule);
};

namespace QuestExtention {

Row<RefQuest> getRefQuest(const UserQuest& quest);
// Both append.
void getUserQuest_From_CType(const QuestManager& manager, int client_type, RowList<UserQuest>& list);
void getUserQuest_From_Type(const QuestManager& manager, int quest_type, RowList<UserQuest>& list);

bool isRewarded(const UserQuest& quest);
inline bool isComplete(const UserQuest& quest) {
    return quest.p_cur >= quest.p_goal;
}
// The client has counted what the server doesn't know yet.
inline bool isUpdate(const UserQuest& quest) {
    return quest.c_p_cur != quest.p_cur;
}
// It is still open.
inline bool isCheckUpdateState(const UserQuest& quest) {
    return !isRewarded(quest) && !isComplete(quest);
}
// In per cent; 0 without a goal.
int getMissionProgressRate(const UserQuest& quest);

// Whether matches count for it, not what happens in the lobby.
bool isInGameQuest(const RefQuest& design);
bool isInGameQuest(const UserQuest& quest);
// Whether matches of this type do.
bool checkQuestType(const RefQuest& design, int match_type);
bool checkQuestType(const UserQuest& quest, int match_type);
bool isWinStateNone(const RefQuest& design);
bool isWinQuest(const RefQuest& design);
bool isLoseQuest(const RefQuest& design);
// Every match adds to it, however little.
bool isAccumlateQuest(const RefQuest& design);

void refreshClientData(UserQuest& quest);
void refreshCPCur(UserQuest& quest);
void refreshCPCur(UserQuest& quest, int count);
// Up to the goal.
void addCPCur(UserQuest& quest, int count);

// The text of the table at a path; empty without one.
std::string getParseData(const Shared<SyncData>& tree, std::string_view path);

}  // namespace QuestExtention

}  // namespace tarnhold
