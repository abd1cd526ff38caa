#pragma once

#include <functional>
#include <vector>

#include "userdata/quests/QuestManager.h"

namespace tarnhold {

class MatchLog_MissionInfo;

// What a quest counts: RefQuest::cli_type.
namespace QuestClientType {
enum : int {
    PlayMatch = 1,
    UnlockCard,
    SpawnActor,
    KillActor,
    DestroyActor,
    UseKill,
    AccumlateDamage,
    TierUpgrade,
    Population,
    Mana,
    Emotion,
    Surrender,
    BurningTime,
    MatchTime,
    BattleWatch,
    CoopWave,
    EnchancedMine,
    ReviveHero,

    // in the lobby
    GetMatchReward = 50,
    CrownPoint,
    WinningStreak,
    GetCard,
    Gold,
    BuyGoods,
    UpgradeCard = 57,
};
}

// Most quests advance here: the client counts, and the server hears of the differences.
class QuestManager_Client : public UserDataKeeper {
public:
    using ResultCallback = std::function<void(const MsgPackMessage&)>;

    void Init();
    void Reset() override;
    bool init_complete() const { return _init_complete; }

    // These two only count.
    void updateInGameQuest(const Shared<MatchLog_MissionInfo>& match);
    void updateOutGameQuest(int c_quest_type, int value, int cond2);
    // Sends what was counted, if anything. The callback hears of a success only; without one, the player gets a
    // notice of each quest that is done or has passed a quarter of its way.
    void checkNUpdateQuest(ResultCallback callback = {});
    void callUpdateQuest(const RowList<UserQuest>& quests, ResultCallback callback);
    void callUpdateQuest(const Shared<UserQuest>& quest, ResultCallback callback) {
        callUpdateQuest(RowList<UserQuest>{quest}, std::move(callback));
    }
    ResultCallback defaultUpdateResultCallBack();

    // Counts the quests that have changed, and takes them as seen.
    int refreshMissionNewCount();
    int getMissionNewCount() const { return new_mission_count; }
    void refreshNewMissionCount(int count) { new_mission_count = count; }
    int getCompleteMissionCount() const;
    int getShowQuestCount() const;
    // One of the player's cards that is no hero, the same until the quests are renewed; 0 without any.
    static int getRandomMyUnitCard();

private:
    void showNotices(const MsgPackMessage& answer);
    bool deservesNotice(const UserQuest& quest);

    OrderedMap<int, std::vector<int>> dic_toast;  // by quest: the quarters that are still to be announced
    int new_mission_count = 0;
    bool _init_complete = false;
};

}  // namespace tarnhold
