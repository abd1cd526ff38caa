/*
 * Holds the player's quests and, beside the server's progress p_cur, the client's own count
 * c_p_cur, which can run ahead of it. A sync merges the rows, sets the counts back to the server's
 * and then restores those that were ahead. When the schedule moves on to a new day, the quests of
 * the day fall back to the server's progress. The functions in QuestExtention work on one quest or
 * its RefQuest design; the checks that need the design give false for a quest without one.
 */
#include "userdata/quests/QuestManager.h"

#include <algorithm>

#include "core/constants/LobbyConst.h"
#include "core/constants/MatchConst.h"
#include "core/text/Pieces.h"
#include "net/wire/SyncData.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

bool isOfDay(const UserQuest& quest) {
    using namespace GameConst::NewQuest::QuestType;
    return quest.type != achivement_quest && quest.type != beginner_quest && quest.type != beginner_mile_stone;
}

}  // namespace

QuestManager::QuestManager() {
    holdBy("/user/quest", dic_user_quest, [this](SyncParam& param) { mergeQuests(param.json_value_data); });
    hold("/user/quest/ns", user_quest_ns, [this](UserQuestNS& schedule) { beginDay(schedule); });
}

// An answer tells of no more than the server knew then: what the client has counted meanwhile stays counted.
void QuestManager::mergeQuests(const JsonTable& table) {
    using namespace QuestExtention;
    struct Counted {
        int ref_id, progress;
    };
    // Has to be gathered before the merge, because the loop after it sets c_p_cur back to p_cur.
    OrderedMap<int, Counted> ahead;
    for (const auto& [slot, quest] : dic_user_quest)
        if (isUpdate(*quest)) ahead[slot] = {quest->ref_id, quest->c_p_cur};

    for (const auto& quest : merge(dic_user_quest, table)) {
        refreshClientData(*quest);
        // This can only clear the flag: it survives while the quest is still complete, and falls
        // when the slot holds one that isn't.
        quest->end_told &= isComplete(*quest);
        const Counted* counted = ahead.find(quest->slot_id);
        // A slot can be given to another quest, and the old count must not pass to it. With 7
        // counted and 5 from the server, the same ref_id may go back to 7, while a different one
        // stays at 5.
        if (counted && counted->ref_id == quest->ref_id && isCheckUpdateState(*quest))
            refreshCPCur(*quest, counted->progress);
    }
}

// Comes after the quests themselves. Those of a new day may be the same ones, but nothing is counted yet.
void QuestManager::beginDay(UserQuestNS& schedule) {
    // Read before the update, which overwrites it.
    const DateTime known_end = schedule.quest_refresh_time;
    schedule.UpdateRefreshTime();
    // A shift of less than an hour, or one backwards, counts as the same day. An end that moves by
    // 20 seconds keeps the counts; one that moves by 24 hours resets them.
    if (schedule.quest_refresh_time - known_end < TimeSpan::fromSeconds(3600)) return;
    for (const auto& [slot, quest] : dic_user_quest)
        if (isOfDay(*quest)) QuestExtention::refreshCPCur(*quest);
}

bool QuestManager::has_rewardable() const {
    for (const auto& [slot, quest] : dic_user_quest)
        if (quest->ref_id > 0 && QuestExtention::isComplete(*quest) && !QuestExtention::isRewarded(*quest)) return true;
    return false;
}

namespace QuestExtention {
namespace {

// Takes the column as a member pointer, so that both searches share one loop. Quests without a
// design row are left out, and matches are appended to what the list holds.
void appendWith(const QuestManager& manager, int RefQuest::* column, int value, RowList<UserQuest>& list) {
    for (const auto& [slot, quest] : manager.dic_quest())
        if (const auto design = getRefQuest(*quest); design && (*design).*column == value) list.push_back(quest);
}

}  // namespace

Row<RefQuest> getRefQuest(const UserQuest& quest) {
    return RefDataManager::GetRefData<RefQuest>(quest.ref_id);
}

void getUserQuest_From_CType(const QuestManager& manager, int client_type, RowList<UserQuest>& list) {
    appendWith(manager, &RefQuest::cli_type, client_type, list);
}

void getUserQuest_From_Type(const QuestManager& manager, int quest_type, RowList<UserQuest>& list) {
    appendWith(manager, &RefQuest::quest_type, quest_type, list);
}

bool isRewarded(const UserQuest& quest) {
    return quest.status == GameConst::NewQuest::Status::rewarded;
}

int getMissionProgressRate(const UserQuest& quest) {
    // Multiplies in 64 bits, since 30,000,000 times 100 no longer fits an int. The result is cut
    // off, so 3 of 7 gives 42, and it isn't capped: 12 of 10 gives 120.
    return quest.p_goal == 0 ? 0 : static_cast<int>(std::int64_t{quest.p_cur} * 100 / quest.p_goal);
}

bool isInGameQuest(const RefQuest& design) {
    using namespace GameConst::NewQuest::QuestType;
    constexpr int first_lobby_type = 50;
    return design.quest_type != mile_stone && design.quest_type != beginner_mile_stone &&
           design.cli_type < first_lobby_type;
}

bool isInGameQuest(const UserQuest& quest) {
    const auto design = getRefQuest(quest);
    return design && isInGameQuest(*design);
}

bool checkQuestType(const RefQuest& design, int match_type) {
    namespace Mask = GameConst::MatchType::BitMask;
    // Comes first, so such a quest accepts even a match type that has no bit of its own. Below, an
    // empty mask or a missing bit means no match.
    if (design.match_type_mask == Mask::all) return true;
    const std::uint32_t bit = Mask::getBitMask(match_type);
    return design.match_type_mask != Mask::none && bit != Mask::none && (design.match_type_mask & bit) != 0;
}

bool checkQuestType(const UserQuest& quest, int match_type) {
    const auto design = getRefQuest(quest);
    return design && checkQuestType(*design, match_type);
}

bool isWinStateNone(const RefQuest& design) {
    // This and the next two tests read the same column, so at most one of them holds for a design.
    return design.cond5 == 0;
}

bool isWinQuest(const RefQuest& design) {
    return design.cond5 == 1;
}

bool isLoseQuest(const RefQuest& design) {
    return design.cond5 == 2;
}

bool isAccumlateQuest(const RefQuest& design) {
    return design.cond4 == 2;
}

void refreshClientData(UserQuest& quest) {
    refreshCPCur(quest);
    quest.new_state = true;
}

void refreshCPCur(UserQuest& quest) {
    quest.c_p_cur = quest.p_cur;
}

void refreshCPCur(UserQuest& quest, int count) {
    // Sets the count as given, without the limit at the goal that addCPCur applies.
    quest.c_p_cur = count;
}

void addCPCur(UserQuest& quest, int count) {
    // The sum is made in 64 bits so that it can't overflow before the limit applies. With a goal
    // of 10 and a count of 8, adding 5 gives 10.
    quest.c_p_cur = static_cast<int>(std::min<std::int64_t>(quest.p_goal, std::int64_t{quest.c_p_cur} + count));
}

// Walks down one child per segment; the children's keys carry the slash, so "/user/quest" goes
// through "/user" and then "/quest". Empty pieces, as before a leading slash, are skipped. Once a
// child is missing the node stays null and the result is an empty string, as it is for a null
// tree.
std::string getParseData(const Shared<SyncData>& tree, std::string_view path) {
    const SyncData* node = tree.get();
    for (const std::string& segment : piecesOf(path, '/'))
        if (node && !segment.empty()) node = node->child("/" + segment);
    return node ? node->map_data.get("").get<std::string>("") : std::string();
}

}  // namespace QuestExtention

}  // namespace tarnhold
