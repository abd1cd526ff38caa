// What the screens ask the hub about the guild's chat, the league road, the battle pass, co-op and notifications.

#include <algorithm>

#include "net/wire/ApiRecords.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/EventManager.h"
#include "userdata/guild/chat/GuildMessageManager_Client.h"
#include "userdata/mail/UserNotifyManager.h"
#include "userdata/modes/CoopPvEManager_Client.h"
#include "userdata/progress/BattlePassManager_Client.h"
#include "userdata/progress/MilestoneManager_Client.h"
#include "userdata/shop/AdManager.h"

namespace tarnhold {

void UserDataManager::PostProcess_InviteFriendshipMatch(const MsgPackMessage& answer) {
    // The first invitation is kept as the object itself, and later ones are copied into it, so a
    // screen that holds the pointer sees the new state. An answer that brings none leaves the
    // known invitation as it is; nothing here clears it.
    const auto invitation = answer.get("friendship_match").record<UserFriendshipMatch>();
    if (!_friendship_match)
        _friendship_match = invitation;
    else if (invitation)
        _friendship_match->CopyFrom(*invitation);
}

Shared<UserAd> UserDataManager::GetAd(int ad_type) {
    // The map is keyed by the type, so there is at most one ad for each.
    return ad_manager()->dic_user_ad.get(ad_type);
}

// ---- the guild's chat

void UserDataManager::setGuildMessageLoginState(bool state) {
    guild_message_manager()->set_login(state);
}

void UserDataManager::setGuildMessageGuildInfoChangeState(bool state) {
    guild_message_manager()->set_change_my_guild_info(state);
}

void UserDataManager::setGuildMessageUpdateState(bool state) {
    // getGuildMessageUpdateState() reads this back. The hub keeps no copy of the flag, so both
    // speak of the chat manager's own state.
    guild_message_manager()->set_update_message(state);
}

bool UserDataManager::getGuildMessageGuildInfoChangeState() {
    return guild_message_manager()->change_my_guild_info();
}

bool UserDataManager::getGuildMessageUpdateState() {
    return guild_message_manager()->update_message();
}

int UserDataManager::getGuildMessageCount() {
    // Counts the messages in the main map; the ones for support have a map of their own.
    return static_cast<int>(guild_message_manager()->dic_guild_message().size());
}

int UserDataManager::getGuildMessageNewChatCount() {
    return guild_message_manager()->new_chat_count();
}

int UserDataManager::getGuildMessageCountSupport() {
    // Only the new ones are counted, so this can differ from the size of
    // getGuildMessageDicSupport().
    return guild_message_manager()->new_support_count();
}

std::vector<std::int64_t> UserDataManager::getGuildMessageKeys() {
    // The keys are copied in the order of the map, so a caller can walk them while messages come
    // and go. A key may therefore be gone by the time it is looked up.
    std::vector<std::int64_t> ticks;
    for (const auto& [tick, message] : guild_message_manager()->dic_guild_message()) ticks.push_back(tick);
    return ticks;
}

Shared<GuildMessage> UserDataManager::getGuildMessage(std::int64_t tick) {
    // Uses at() and not get(), so the tick has to be one that is still in the map, such as a fresh
    // one from getGuildMessageKeys().
    return guild_message_manager()->dic_guild_message().at(tick);
}

const OrderedMap<std::int64_t, Shared<GuildMessage>>& UserDataManager::getGuildMessageDicSupport() {
    // A reference and not a copy, unlike the keys above. Take what is needed from it before
    // calling anything that may change the support messages.
    return guild_message_manager()->dic_guild_message_support();
}

void UserDataManager::refreshGuildMessage() {
    guild_message_manager()->SetGuildMessage();
}

void UserDataManager::refreshGuildMessageShowChat() {
    guild_message_manager()->ShowChat();
}

void UserDataManager::refreshGuildMessageShowSupport() {
    guild_message_manager()->ShowChat_Support();
}

void UserDataManager::clearChatGuildMessage() {
    guild_message_manager()->ClearChat();
}

void UserDataManager::setSupportExceptTick(std::int64_t tick) {
    guild_message_manager()->SetSupprotExceptTick(tick);
}

bool UserDataManager::isExceptTickMessage(std::int64_t tick) {
    return guild_message_manager()->isExceptTickMessage(tick);
}

void UserDataManager::removeSupportMessage(std::int64_t tick) {
    guild_message_manager()->RemoveSupportMessage(tick);
}

// ---- the league road

int UserDataManager::getMilestonePremiereLeaguePoint() {
    return milestone_manager_client()->premiere_league_point();
}

const std::vector<Shared<MilestonePageInfo>>& UserDataManager::getMilestonePageInfos() {
    // Refers to the manager's own list, so copy it if it has to last beyond the next change there.
    return milestone_manager_client()->list_milestonePageInfo();
}

Shared<MilestoneRewardInfo> UserDataManager::getMilestoneRewardInfo(int league_point) {
    // Found by the league point of the reward, not by its place in a list.
    return milestone_manager_client()->GetMilestoneRewardInfo(league_point);
}

Ptr<const std::vector<int>> UserDataManager::getMilestoneUnlockCardList(int league_id) {
    // A pointer, where the pages above come as a reference, so there may be no list for a league.
    // Check it before reading.
    return milestone_manager_client()->GetUnlockCardList(league_id);
}

// ---- the battle pass

bool UserDataManager::isBattlePassIncludeFreeReward() {
    return battlepass_manager_client()->isIncludeFreeReward();
}

bool UserDataManager::isBattlepassShowWarningBuyPopup() {
    return battlepass_manager_client()->isShowWarningBuyPopup();
}

int UserDataManager::getBattlePassExtraRewardPaymentAmount() {
    return battlepass_manager_client()->getExtraRewardPaymentAmount();
}

int UserDataManager::getBattlePassWaitingRewardCount() {
    return battlepass_manager_client()->getWaitingRewardCount();
}

int UserDataManager::getBattlePassLastStepID() {
    return battlepass_manager_client()->getLastStepID();
}

int UserDataManager::getBattlePassLastAccPoint() {
    return battlepass_manager_client()->getLastAccPoint();
}

void UserDataManager::getBattlePassUserRewardList(std::vector<Shared<UserBattlePassStepReward>>& list) {
    // The caller owns the list and the manager fills it. Pass an empty one, so that it holds
    // nothing but this answer; the same goes for the other calls that take a list.
    battlepass_manager_client()->getUserRewardList(list);
}

void UserDataManager::getBattlePassSpecialRewardStep(std::vector<int>& list) {
    battlepass_manager_client()->getSpecialRewardStep(list);
}

void UserDataManager::getBattlePassRewardInfo(int info_type, std::vector<Shared<BattlePassRewardInfo>>& list) {
    battlepass_manager_client()->getRewardInfo(info_type, list);
}

bool UserDataManager::getBattlePassStepRewardState(int slot_id, bool premium) {
    // The slot alone doesn't name a state, as the free and the premium side of a step are asked
    // about separately.
    return battlepass_manager_client()->getStepRewardState(slot_id, premium);
}

TimeSpan UserDataManager::getBattlePassRefreshRemainTime() {
    // Worked out from the row in the data manager, while the other questions about the pass go to
    // the client manager. The row is dereferenced, so battle_pass has to be set before a screen
    // asks.
    return BattlePassStepExtention::getRefreshRemainTime(*battle_pass_data_manager()->battle_pass);
}

// ---- co-op

int UserDataManager::getCoopCurrentDeckID() {
    // Screens get a deck id of at least 1: a current id of 0 becomes 1, and 3 stays 3.
    return std::max(1, coop_pve_manager_client()->current_deck_id());
}

TimeSpan UserDataManager::getCoopDailyCardResetTime() {
    // The time left until the reset, not a moment on the clock. It shrinks as time goes by, so ask
    // again instead of keeping it.
    return coop_pve_manager_client()->daily_card_reset_remain_time();
}

Shared<UserCoopPvERecord> UserDataManager::getCoopBestRecord() {
    return coop_pve_manager_client()->getBestRecord();
}

void UserDataManager::getCoopBestDecks(int hero_id, std::vector<int>& list) {
    coop_pve_manager_client()->getBestDecks(hero_id, list);
}

Row<RefActor> UserDataManager::getCoopDailyCardActor() {
    return coop_pve_manager_client()->getDailyCardActor();
}

int UserDataManager::getCoopCardLevel(int ref_id) {
    return coop_pve_manager_client()->getCardLevel(ref_id);
}

bool UserDataManager::checkCoopFirstMatch() {
    // Reads the record map directly and takes an empty one for a player without matches. It is
    // also empty before the records have arrived, so ask after they have been synced.
    return coop_pve_manager()->dic_user_coop_pve_record.empty();
}

bool UserDataManager::checkCoopDailyCard(int ref_id) {
    return coop_pve_manager_client()->checkDailyCard(ref_id);
}

bool UserDataManager::checkCoopSeasonCard(int ref_id) {
    return coop_pve_manager_client()->checkSeasonCard(ref_id);
}

void UserDataManager::getCoopSeasonCardActors(std::vector<Row<RefActor>>& list) {
    coop_pve_manager_client()->getSeasonCardActors(list);
}

void UserDataManager::getCoopDecks(std::vector<Shared<UserCoopPvEDeck>>& list) {
    coop_pve_manager_client()->getCoopPveDecks(list);
}

void UserDataManager::getCoopDeckSlots(int deck_id, std::vector<Shared<UserCoopPvEDeckSlot>>& list) {
    // Fills the list with the slots of one deck; getCoopDeckSlot() is the way to a single one.
    coop_pve_manager_client()->getCoopPveDeckSlots2(deck_id, list);
}

Shared<UserCoopPvEDeckSlot> UserDataManager::getCoopDeckSlot(int deck_id, int slot_id) {
    return coop_pve_manager_client()->getDeckSlot(deck_id, slot_id);
}

// ---- notifications and the event log

void UserDataManager::addUserNotifyCallback(Handler<> callback) {
    // The callback is moved into the manager, which calls it later, so whatever it captures must
    // live at least that long.
    user_notify_manager_client()->AddCallBack(std::move(callback));
}

void UserDataManager::checkUserNotifyUpdate() {
    user_notify_manager_client()->Check_N_Update_Private_Notify();
}

void UserDataManager::refreshUserNotifyCallTime(double time) {
    user_notify_manager_client()->RefreshUpdateTime(time);
}

std::vector<Shared<UserNotifyMessage>> UserDataManager::getUserNotifyMessage() {
    // Each call runs the manager's check again, so keep the result for as long as one pass needs
    // it. The vector belongs to the caller, but the messages in it are shared.
    return user_notify_manager_client()->CheckUserNotify();
}

void UserDataManager::recordEvent(int log) {
    // The number is passed on as it is, so it has to be one that the event log manager knows.
    event_log_manager_client()->recordEvent(log);
}

}  // namespace tarnhold
