/*
 * Passes quest, skill and buff calls on to the client managers, so that callers need only the hub.
 * Quest progress goes in two steps: updateNewQuestOutGame() reports a value, then
 * checkNUpdateNewQuest() has the quests checked and takes the callback.
 * directCallUpdateNewQuestOutGame() does both in that order, and the gold, goods, upgrade, reward
 * and card helpers go through it. No state is kept here; apart from the card count, which is
 * weighed first, arguments and results pass through as they are.
 */
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/growth/SkillManager_Client.h"
#include "userdata/quests/QuestManager_Client.h"
#include "userdata/rewards/UserBuffManager_Client.h"

namespace tarnhold {

// ---- quests

void UserDataManager::checkNUpdateNewQuest(QuestCallback callback) {
    // The callback is moved along, so it belongs to the quest manager from here on.
    quest_manager_client()->checkNUpdateQuest(std::move(callback));
}

void UserDataManager::updateNewQuestInGame(const Shared<MatchLog_MissionInfo>& match) {
    // Reports a match only; it starts no check, so the caller has to follow with
    // checkNUpdateNewQuest() when the quests should be checked.
    quest_manager_client()->updateInGameQuest(match);
}

// The meaning of cond2 depends on the type: for CrownPoint it carries a hero's ref id. Callers
// that have no second condition leave it to the default.
void UserDataManager::updateNewQuestOutGame(int type, int value, int cond2) {
    quest_manager_client()->updateOutGameQuest(type, value, cond2);
}

void UserDataManager::updateNewQuestCrownPoint(int points, int hero_ref_id) {
    // Only the first step, without a check: several such values can be reported before one
    // checkNUpdateNewQuest() covers them.
    updateNewQuestOutGame(QuestClientType::CrownPoint, points, hero_ref_id);
}

void UserDataManager::updateNewQuestWinningStreak(int streak) {
    // Also without a check, unlike the helpers further down.
    updateNewQuestOutGame(QuestClientType::WinningStreak, streak);
}

// The value must be reported before the check, or the check would run without it. The callback
// belongs to the check alone; reporting has none.
void UserDataManager::directCallUpdateNewQuestOutGame(int type, int value, QuestCallback callback, int cond2) {
    updateNewQuestOutGame(type, value, cond2);
    checkNUpdateNewQuest(std::move(callback));
}

void UserDataManager::updateNewQuestGetMatchReward(int count) {
    directCallUpdateNewQuestOutGame(QuestClientType::GetMatchReward, count);
}

void UserDataManager::updateNewQuestGold(int gold, int cond2, QuestCallback callback) {
    // Mind the order: here cond2 comes before the callback, in the call below it comes after.
    directCallUpdateNewQuestOutGame(QuestClientType::Gold, gold, std::move(callback), cond2);
}

void UserDataManager::updateNewQuestBuyGoods(int count) {
    directCallUpdateNewQuestOutGame(QuestClientType::BuyGoods, count);
}

void UserDataManager::updateNewQuestUpgradeCard(int count) {
    directCallUpdateNewQuestOutGame(QuestClientType::UpgradeCard, count);
}

// The count is brought up to date first, outside the condition, so it advances even while the
// quest manager isn't ready. Cards gained in that time are not reported later. A gain of 3 reports
// GetCard with 3; a gain of zero or less reports nothing and starts no check.
void UserDataManager::checkNUpdateNewQuestGetCard() {
    const int gained = card_summery()->checkNUpdateTotalCount();
    if (gained > 0 && quest_manager_client()->init_complete())
        directCallUpdateNewQuestOutGame(QuestClientType::GetCard, gained);
}

// ---- skills

void UserDataManager::callUserSkillProtocolUpdate(int skill_id, std::function<void(int)> callback) {
    // The outcome comes through the callback, not as a return value; the same holds for the reset
    // below.
    skill_manager_client()->CallProtocol_Update(skill_id, std::move(callback));
}

void UserDataManager::callUserSkillProtocolReset(std::function<void(bool)> callback) {
    skill_manager_client()->CallProtocol_Reset(std::move(callback));
}

bool UserDataManager::checkUserSkillPossibleUpgrade(int skill_id) {
    return skill_manager_client()->CheckPossibleUpgrade(skill_id);
}

bool UserDataManager::checkUserSkillLearned() {
    return skill_manager_client()->CheckLearnedSkill();
}

int UserDataManager::getUserSkillMaxLevel(int skill_id) {
    return skill_manager_client()->GetSkillMaxLevel(skill_id);
}

int UserDataManager::getUserSkillCurrentLevel(int skill_id) {
    return skill_manager_client()->GetCurrent_SKillLevel(skill_id);
}

// This getter and the next take the same arguments but ask for different figures, a value and a
// rate, so they can't stand in for each other. check_penalty is passed on unread.
float UserDataManager::getUserSkillCurrentLevel_OriValue(int skill_id, bool check_penalty) {
    return skill_manager_client()->getCurrentSkillLevel_OriValue(skill_id, check_penalty);
}

float UserDataManager::getUserSkillCurrentLevel_ValueRate(int skill_id, bool check_penalty) {
    return skill_manager_client()->getCurrentSkillLevel_ValueRate(skill_id, check_penalty);
}

Shared<SkillData> UserDataManager::getUserSkillData(int skill_id) {
    return skill_manager_client()->GetSkillData(skill_id);
}

// The vector is a copy that the caller may sort or filter freely, but its pointers share the
// SkillData objects with the manager.
std::vector<Shared<SkillData>> UserDataManager::getUserSkillDataList() {
    return skill_manager_client()->list_skill_data();
}

// ---- buffs

void UserDataManager::refreshUserBuffCardPack() {
    user_buff_manager_client()->RefreshBuff_CardPack();
}

void UserDataManager::refreshUserBuffAllIndex() {
    user_buff_manager_client()->RefreshAllIndex();
}

Shared<UserBuffInfo> UserDataManager::getUserBuffActiveInfo(int buff_type) {
    return user_buff_manager_client()->GetActiveInfo(buff_type);
}

// Takes no buff type, as it covers card pack buffs alone; getUserBuffActiveInfo() asks by type.
Shared<UserBuffInfo> UserDataManager::getUserBuffCurrentCardpackInfo() {
    return user_buff_manager_client()->current_buff_cardpack_info();
}

std::vector<int> UserDataManager::getUserbuffPushTimeList(int buff_type, bool end_time) {
    return user_buff_manager_client()->GetLocalPushTimeList(buff_type, end_time);
}

}  // namespace tarnhold
