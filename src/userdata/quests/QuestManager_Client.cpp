/*
 * Turns match logs and lobby events into quest progress and tells the player what the server has
 * accepted. Counting raises c_p_cur in the live quest rows; checkNUpdateQuest then sends the rows
 * where it differs from p_cur, and the answer goes through PostProcess before a callback sees it.
 * Without a callback, showNotices decides by the quarter marks in dic_toast which rows get a
 * banner. Init derives those marks from the rows, so it has to run once the quests are there;
 * before that, a notice can tell of completed quests but not of quarters.
 */
#include "userdata/quests/QuestManager_Client.h"

#include <algorithm>

#include "core/constants/MatchConst.h"
#include "core/constants/PrefKeys.h"
#include "core/math/Random.h"
#include "core/services/LocalPref.h"
#include "match/sim/log/MatchLog_MissionInfo.h"
#include "net/api/HttpClient.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "refdata/lobby/RefQuest.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {
namespace {

// RefQuest::cond1 says what cond2 is.
enum QuestSubject { anything = 0, of_card = 1, of_skill = 2, of_tier = 3, of_type = 4 };

using MatchCounter = int (MatchLog_MissionInfo::*)(int) const;

// Picks the counter that fits cond1 and calls it with cond2 as its argument. A null counter means
// that the quest type can't count that subject, and gives 0, as do the subjects anything and
// of_skill.
int countOfSubject(const RefQuest& quest, const MatchLog_MissionInfo& match, MatchCounter card, MatchCounter tier,
                   MatchCounter type) {
    const MatchCounter counter = quest.cond1 == of_card   ? card
                                 : quest.cond1 == of_tier ? tier
                                 : quest.cond1 == of_type ? type
                                                          : nullptr;
    return counter ? (match.*counter)(quest.cond2) : 0;
}

// Gives the raw count of one match, before the rules of progressInMatch. Yes-or-no conditions give
// 1 or 0, so a cond3 above 1 turns them into 0 there, unless the quest accumulates. A cli_type
// without a case gives 0.
int countInMatch(const RefQuest& quest, const MatchLog_MissionInfo& match) {
    using namespace QuestClientType;
    using Info = MatchLog_MissionInfo;
    const int subject = quest.cond1, which = quest.cond2;
    switch (quest.cli_type) {
        case PlayMatch:
            return subject == anything || (subject == of_card && match.CheckUseHero(which)) ||
                   (subject == of_tier && which == 0);
        case UnlockCard:
            // A cond2 of -1 stands for the card that getRandomMyUnitCard has picked, so the quest
            // asks for the same card in match after match until the pick expires.
            if (subject == of_card)
                return match.checkUnlockActor(which == -1 ? QuestManager_Client::getRandomMyUnitCard() : which);
            return countOfSubject(quest, match, nullptr, &Info::getUnlockCount, &Info::getUnlockCount_Type);
        case SpawnActor:
            return countOfSubject(quest, match, &Info::getBuildCount_RefId, &Info::getBuildCount_Tier,
                                  &Info::getBuildCount_Type);
        case KillActor:
            return countOfSubject(quest, match, &Info::getKillCount_Refid, &Info::getKillCount_Tier,
                                  &Info::getKillCount_Type);
        case DestroyActor:
            return countOfSubject(quest, match, &Info::getDestroyCount_Refid, &Info::getDestroyCount_Tier,
                                  &Info::getDestroyCount_Type);
        case AccumlateDamage:
            return countOfSubject(quest, match, &Info::getAccumlateDamage_Refid, &Info::getAccumlateDamage_Tier,
                                  &Info::getAccumlateDamage_Type);
        case UseKill:
            return subject == of_skill ? match.getUseSkillCount(which) : 0;
        case TierUpgrade:
            return subject == of_tier && match.getCastleTier() >= which;
        case Population:
            return which == 1 || which == 2 ? match.getPopulationCount() : 0;
        case Mana:
            if (which == 1) return toInt32(match.getUseMana());
            if (which == 2) return toInt32(match.getGainMana_Total());
            return which == 3 ? match.getGainMana_Return() : 0;
        case Emotion:
            return match.getEmotionUseCount(which);
        case Surrender:
            return match.getMatchEndReason() == GameConst::MatchEndReason::Surrender;
        case BurningTime:
            return match.getBurningTime();
        case MatchTime:
            // Here cond3 is a limit in frames: at least that many for a cond2 of 3, at most for 2.
            // Otherwise the frames themselves are the count.
            if (which == 3) return match.getMatchFrame() >= quest.cond3;
            if (which == 2) return match.getMatchFrame() <= quest.cond3;
            return match.getMatchFrame();
        case BattleWatch:
            return match.checkBattleWatch();
        case CoopWave:
            return match.getCoopWave();
        case EnchancedMine:
            return match.getEnchancedMineCount();
        case ReviveHero:
            return which == 0 || match.getHeroRefID() == which ? match.getReviveHeroCount() : 0;
    }
    return 0;
}

// Applies the conditions that all match quests share, then cond3 as the least count within a
// single match. With a cond3 of 5, a match with 4 kills gives 0 and one with 7 gives all 7.
int progressInMatch(const RefQuest& quest, const MatchLog_MissionInfo& match) {
    if (!QuestExtention::checkQuestType(quest, match.getMatchType())) return 0;
    if (QuestExtention::isWinQuest(quest) && !match.getWinResult()) return 0;

    constexpr int must_not_happen = -1;
    const int count = countInMatch(quest, match), threshold = quest.cond3;
    // Turns the count round: a match without the event is worth 1, and one with it 0.
    if (threshold == must_not_happen) return count < 1;
    // MatchTime has already used cond3 in countInMatch. A quest for at most 600 frames gets 1 from
    // a match of 500, and comparing that 1 with 600 would throw it away.
    const bool has_threshold = quest.cli_type != QuestClientType::MatchTime && !QuestExtention::isAccumlateQuest(quest);
    return has_threshold && count < threshold ? 0 : count;
}

bool lobbyEventCounts(const RefQuest& quest, int cond2) {
    using namespace QuestClientType;
    // For these the event has to name the same cond2 as the quest. The lobby types below take an
    // event whatever its cond2 is.
    if (quest.cli_type == Gold || (quest.cli_type == CrownPoint && quest.cond1 == of_card)) return quest.cond2 == cond2;
    return quest.cli_type >= GetMatchReward && quest.cli_type <= UpgradeCard;
}

// Drops the empty slots from a list of its own, so the manager's map stays whole. The rows in the
// list are still the live ones: what a caller changes in them is changed for the manager too.
RowList<UserQuest> shownQuests() {
    RowList<UserQuest> quests = rowsIn(userData().quest_manager()->dic_quest());
    std::erase_if(quests, [](const auto& quest) { return quest->ref_id == 0; });
    return quests;
}

}  // namespace

void QuestManager_Client::Init() {
    constexpr int shortest_with_quarters = 20;
    _init_complete = true;
    dic_toast.clear();
    for (const auto& quest : shownQuests()) {
        if (quest->p_goal < shortest_with_quarters || dic_toast.contains(quest->ref_id)) continue;
        // The division comes first, so marks are multiples of the rounded quarter: a goal of 30
        // gives 21, 14 and 7. Marks that p_cur has already reached are left out, or the next
        // answer would announce old progress; with a p_cur of 10, 21 and 14 remain.
        for (const int quarters : {3, 2, 1})
            if (const int mark = quest->p_goal / 4 * quarters; mark > quest->p_cur)
                dic_toast[quest->ref_id].push_back(mark);
    }
}

void QuestManager_Client::Reset() {
    _init_complete = false;
    dic_toast.clear();
}

void QuestManager_Client::updateInGameQuest(const Shared<MatchLog_MissionInfo>& match) {
    using namespace QuestExtention;
    if (!match) return;
    // Whether a quest is open goes by p_cur, the server's progress. One that the client has
    // counted to its goal therefore stays in this loop until the server has accepted that, and
    // addCPCur's limit keeps it at the goal.
    for (const auto& quest : shownQuests())
        if (isCheckUpdateState(*quest) && isInGameQuest(*quest))
            if (const int count = progressInMatch(*getRefQuest(*quest), *match); count >= 1) addCPCur(*quest, count);
}

void QuestManager_Client::updateOutGameQuest(int c_quest_type, int value, int cond2) {
    using namespace QuestExtention;
    RowList<UserQuest> quests;
    getUserQuest_From_CType(*userData().quest_manager(), c_quest_type, quests);
    for (const auto& quest : quests) {
        if (!isCheckUpdateState(*quest) || !lobbyEventCounts(*getRefQuest(*quest), cond2)) continue;
        if (c_quest_type == QuestClientType::WinningStreak)
            refreshCPCur(*quest, value);
        else
            addCPCur(*quest, value);
    }
}

// If no row differs from the server's, nothing is sent and the callback is not called, so a caller
// can't wait for it.
void QuestManager_Client::checkNUpdateQuest(ResultCallback callback) {
    RowList<UserQuest> quests = rowsIn(userData().quest_manager()->dic_quest());
    std::erase_if(quests, [](const auto& quest) { return !QuestExtention::isUpdate(*quest); });
    if (!quests.empty()) callUpdateQuest(quests, std::move(callback));
}

// Sends totals, not increments, in three parallel lists: the same index means the same quest in
// each. If PostProcess returns false, the callback is dropped, and c_p_cur still holds the count
// for a later call.
void QuestManager_Client::callUpdateQuest(const RowList<UserQuest>& quests, ResultCallback callback) {
    std::vector<int> types, slots, progress;
    for (const auto& quest : quests) {
        // Has to be kept before the request, because the answer brings a new p_cur. The banner
        // gets it as the progress from before.
        quest->c_p_prev = quest->p_cur;
        types.push_back(quest->type);
        slots.push_back(quest->slot_id);
        progress.push_back(std::min(quest->c_p_cur, quest->p_goal));
    }
    if (!callback) callback = defaultUpdateResultCallBack();
    HttpClient::Quest_Update(types, slots, progress, [callback](const MsgPackMessage& answer) {
        if (userData().PostProcess(answer)) callback(answer);
    });
}

// The callback holds a plain pointer to this manager, which therefore has to outlive the request.
QuestManager_Client::ResultCallback QuestManager_Client::defaultUpdateResultCallBack() {
    return [this](const MsgPackMessage& answer) { showNotices(answer); };
}

// Reads the quest rows of this answer into a map of its own, so that quests the answer doesn't
// mention get no notice. The live row adds what the answer can't tell: c_p_prev and end_told.
void QuestManager_Client::showNotices(const MsgPackMessage& answer) {
    const auto table = SyncData::GetSyncData(MsgPackMessageExtention::getSyncData(answer), "/user/quest");
    if (!table) return;
    RowMap<UserQuest> accepted;
    MultiRowDataBase::UpdateDictionary(accepted, *table);

    float delay = 0;
    for (const auto& [slot, quest] : accepted) {
        const auto held = userData().quest_manager()->getQuest(slot);
        // Answers that are under way together all tell of its end.
        const bool is_news = !held || !QuestExtention::isComplete(*quest) || !std::exchange(held->end_told, true);
        // deservesNotice comes first and uses up the marks it finds, so it should be asked once
        // for a row. The delay is 0 for the first row of the answer and 2 for later ones, whether
        // or not the first had a banner.
        if (deservesNotice(*quest) && is_news)
            userDataHost().SpawnNewNotiBanner(quest, delay, held ? std::optional(held->c_p_prev) : std::nullopt);
        delay = 2;
    }
}

// Removes the marks that p_cur has reached, so a quarter is announced once. With marks 30, 20 and
// 10 and a p_cur of 22, 20 and 10 go in one notice and 30 stays.
bool QuestManager_Client::deservesNotice(const UserQuest& quest) {
    if (quest.ref_id == 0) return false;  // an empty slot has reached its goal of 0
    if (QuestExtention::isComplete(quest)) return true;
    std::vector<int>* marks = dic_toast.find(quest.ref_id);
    return marks && std::erase_if(*marks, [&](int mark) { return mark <= quest.p_cur; }) > 0;
}

// Clears new_state while counting, so a second call gives 0 unless rows have changed in between.
// getMissionNewCount gives the result again without that effect.
int QuestManager_Client::refreshMissionNewCount() {
    new_mission_count = 0;
    for (const auto& quest : shownQuests()) new_mission_count += std::exchange(quest->new_state, false);
    return new_mission_count;
}

int QuestManager_Client::getCompleteMissionCount() const {
    return static_cast<int>(std::ranges::count_if(shownQuests(), [](const auto& quest) {
        return QuestExtention::isComplete(*quest) && !QuestExtention::isRewarded(*quest);
    }));
}

int QuestManager_Client::getShowQuestCount() const {
    return static_cast<int>(shownQuests().size());
}

int QuestManager_Client::getRandomMyUnitCard() {
    const DateTime now = DateTime::utcNow();
    const int chosen = LocalPref::getIntPrivate(Const::PrefID_RandomSelectCard_Quest, 0);
    // A stored 0 means that nothing was picked. A missing time reads as now, which is not later
    // than now, so it counts as expired.
    if (chosen != 0 && now < LocalPref::getDateTimePrivate(Const::PrefID_RefreshTime_Quest, now)) return chosen;

    std::vector<int> choice;
    for (const auto& card : userData().card_list())
        if (card->ref_data() && card->tier() > 0) choice.push_back(card->ref_id);  // all others need no unlocking
    if (choice.empty()) return 0;
    const int card = choice.at(Random::Range(0, static_cast<int>(choice.size())));
    const auto& schedule = userData().quest_manager()->quest_ns();
    LocalPref::setIntPrivate(Const::PrefID_RandomSelectCard_Quest, card);
    // The pick lasts as long as the present quests. Without a schedule it expires at once, and the
    // next call picks again.
    LocalPref::setDateTimePrivate(Const::PrefID_RefreshTime_Quest, schedule ? schedule->quest_refresh_time : now);
    return card;
}

}  // namespace tarnhold
