/*
 * Sends the client's requests to the game server and decides, for an answer, whether the caller
 * hears it, the request goes out again, or start-up takes over. A request goes through post, which
 * numbers it, and transmit. Its answer comes to ProcessAck, which turns away another session's
 * answers and strips outdated rows, then asks takeCentrally and, if that declines, conclude.
 * Login, room creation by a guild and the ping bypass this path. The single instance holds the
 * addresses, the session ids and the row count, so prepareServerUrl_Kelmora comes before the first
 * request. The login's answer settles whether the server counts, on which numbers and repeats
 * depend.
 */
#include "net/api/HttpClient.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/constants/NetConst.h"
#include "core/constants/PrefKeys.h"
#include "core/services/AsyncJobManager.h"
#include "core/services/LocalPref.h"
#include "core/util/Util.h"
#include "engine/device/Device.h"
#include "engine/objects/Node.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Store.h"
#include "net/NetHost.h"
#include "net/api/AsyncHttpCall.h"
#include "net/api/Prices.h"
#include "net/api/ProtocolDate.h"
#include "net/config/AppConfig.h"
#include "net/config/CustomEventReporter.h"
#include "net/config/ServerStatus.h"
#include "net/wire/ApiRecords.h"
#include "net/wire/SyncData.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

// The device's account.
constexpr const char* user_id_key = "user_id";
// Both names serve twice: as keys in the device's credentials and as field names in the login
// request and its answer. Changing one changes what the server is sent and also loses sight of
// accounts already kept.
constexpr const char* access_key = "global_login_accesskey";

// Earlier versions kept it in the store alone.
int keptUserId() {
    // The credentials come first and the store is the fallback. Text that is no number gives 0
    // through atoi, which Login takes for having no account.
    const std::string id = engine::credentials().get(user_id_key);
    return id.empty() ? engine::store().getInt(user_id_key) : std::atoi(id.c_str());
}

// Used by the login and by ChangeAgreement, so both report the same fields. The values are read at
// the time of the call, so a changed preference has to be stored before.
void putAgreement(MsgPackMessage& request) {
    const int under_sixteen = LocalPref::getInt(Const::PrefID_GDPR_PrivacyPolicy_UnderSixteen, 0);
    // The stored birthday is sent only for a player marked as under sixteen, with the present time
    // if none is stored. For others the fixed origin goes out, whatever the preferences hold.
    const DateTime birth_day =
        under_sixteen == 1 ? LocalPref::getDateTime(Const::PrefID_GDPR_PrivacyPolicy_BirthDay, DateTime::utcNow())
                           : Util::timestamp_origin;
    // The defaults count for a player who has not chosen yet: both kinds of push are on, targeted
    // ads are off, and the policy revision is 1.
    request.put("privacy_policy_revision", LocalPref::getInt(Const::PrefID_GDPR_PrivacyPolicy_Revision, 1));
    request.put("push", LocalPref::getInt(Const::PrefID_Receive_Push, 1));
    request.put("nighttime_push", LocalPref::getInt(Const::PrefID_Receive_Push_Night, 1));
    request.put("under_sixteen", under_sixteen);
    request.put("birth_day", Util::UnixTimestampFromDateTime(birth_day));
    request.put("targeting_ad", LocalPref::getInt(Const::PrefID_GDPR_TargetingAD, 0));
}

// Whether the player gives or gets something by this request. Only for servers that don't count.
bool isExchange(int message_id) {
    using namespace MessageID;
    // A new message that spends or grants something belongs in this list. If it is left out, a
    // lost answer from a server that doesn't count goes on to the ordinary error handling, and
    // start-up doesn't fetch what the player has by then.
    constexpr int exchanges[] = {
        // cards, packs, runes, research
        Upgrade_Card, CardMaking_Disassemble, CardMaking_Assemble, CardPackSlot_Begin, CardPackSlot_End, Composite_Rune,
        Upgrade_Skill, Reset_Skill,
        // shop, packages, draws
        Shop_Buy, Shop_Purchase, Shop_Buy_Count, Shop_DailyProduct_BuySpecial, Shop_DailyProduct_SlotUnlock,
        Shop_GuildProduct_Buy, CardPackGacha_Buy, CardPackGacha_ACC_Buy_Reward_Receive, AdGachaConsume, RouletteConsume,
        SeasonPackageFree, Event_IAP_First_Receive, Event_IAP_ACC_Receive, Event_SequalPackage_Bonus_Receive,
        Seasonal_Package_Bonus_Receive, VIP_Daily_Point, VIP_Point_FirstTime, VIP_Get_Daily_Reward,
        VIP_Get_Special_Reward, SafeBox_Get_Gold,
        // guild
        Guild_Create_Establish, Guild_CardSupport_Response, Guild_Get_Purchase_Gift, Guild_Get_Support_Pack,
        Guild_Match_Raid_DailyPay, Guild_Match_Raid_ClearReward,
        // events, passes, modes
        AttendanceReward, AttendanceWeeklyFinishedReward, Event_Token_Pick_Reward, Event_Token_Get_Reward,
        Event_Token_Go_To_Next, BattlePass_GetExtraPointReward, BattlePass_GetMissionDailyReward,
        BattlePass_GetMissionSeasonReward, BattlePass_GetPointInstantly, BattlePass_GetStepReward,
        BattlePass_GetSupportReward, BattlePass_MissionReward_Get, ChallengeMode_Begin,
        ChallengeMode_GetSeasonAccPlayTimeReward, SingleModeAccReward, CoopPvE_DailyCardReset, CoopPvE_TicketBuy,
        Arena_Enter, Arena_Deck_Reroll, Arena_Reward_Get,
        // quests, mail, honors, league, profile
        Quest_Complete, Quest_RenewNow, Mail_Claim, Mail_Claim_All, Honor_Icon_MissionComplete,
        CompleteMilestoneByLeague, RenameUser, UseCoupon};
    return std::ranges::count(exchanges, message_id) > 0;
}

}  // namespace

// Made at the first call. The node survives scene changes because the session, the request numbers
// and the row count must go on while answers are still under way.
engine::Ref<HttpClient> HttpClient::instance() {
    static engine::Ref<HttpClient> instance;
    if (!instance) {
        instance = engine::Node::make("HttpClient")->add<HttpClient>();
        instance->node()->survives_scenes = true;
    }
    return instance;
}

// A base of "X" gives "X/game" and "X/refdata". The client counts as offline until a login at the
// new address succeeds.
void HttpClient::prepareServerUrl_Kelmora(const std::string& base) {
    _server_url = base + "/game";
    _refdata_server_url = base + "/refdata";
    _is_online = false;
}

// createReq writes these ids into later requests. Requests already under way keep the old session
// id, so their answers fail the comparison in ProcessAck and their callers get
// CLIENT_SESSION_INVALID.
void HttpClient::SetClientSession(int client_id, int session_id) {
    _client_id = client_id;
    _session_id = session_id;
}

// ---- sending

Shared<MsgPackMessage> HttpClient::createReq(int message_id) const {
    // The session id and the table revision are those of this moment. Both are read back from the
    // request when the answer comes, to tell whether the session or the tables have changed
    // meanwhile, so a request should not be built long before it is sent.
    auto request = MsgPackMessage::createReq(message_id);
    request->put(NetConst::Message_ClientID, _client_id);
    request->put(NetConst::Message_SessionID, _session_id);
    request->put(NetConst::Message_RefDataRevision, RefDataManager::getCSRevision());
    request->put(NetConst::Message_ProtocolDate, ProtocolDate::GetLastDate());
    netHost().AppendContentVersion(*request);
    return request;
}

void HttpClient::send(int message_id, Fields fields, AnswerCallback callback) {
    const auto request = instance()->createReq(message_id);
    // The elements of the initializer list live only until the caller's statement ends, so they go
    // into the request here and the list itself is not kept.
    for (const auto& [name, value] : fields) request->put(name, value);
    instance()->Call(request, std::move(callback));
}

// The fields left out take their defaults: no resends, no repeats, and a clock that starts now,
// from which conclude measures its patience.
void HttpClient::Call(Shared<MsgPackMessage> request, AnswerCallback callback) {
    post({std::move(request), std::move(callback)});
}

void HttpClient::post(Sent sent) {
    // The number is given here and not in transmit. A repeat for want of an answer goes through
    // transmit and keeps its number, say 8, by which the server knows it again. A resend with new
    // tables comes through post and gets a fresh one, such as 9, because it is to be carried out
    // anew.
    if (serverCounts()) {
        sent.request->put("request_number", ++_last_number);
        sent.request->put("rows_message", _rows_message);
    }
    transmit(std::move(sent));
}

// The callback holds its own copy of sent, so the request, the caller's callback and the counts of
// tries stay alive until the answer is there.
void HttpClient::transmit(Sent sent) {
    AsyncHttpCall::Call(_server_url, sent.request,
                        [sent](const Shared<MsgPackMessage>& answer) { ProcessAck(sent, answer); });
}
// Without ProcessAck there is no session check, no filter for outdated rows, no repeat and no
// return to start-up. The request gets no number either, even if the server counts. The callback
// has to deal with every error code itself.
void HttpClient::postWithoutPolicy(Shared<MsgPackMessage> request, AnswerCallback callback) const {
    AsyncHttpCall::Call(_server_url, std::move(request),
                        [callback = std::move(callback)](const Shared<MsgPackMessage>& answer) {
                            if (callback) callback(*answer);
                        });
}

// ---- answers

void HttpClient::ProcessAck(const Sent& sent, const Shared<MsgPackMessage>& answer) {
    // What an earlier session has brought is in the present one's data already, or is another player's.
    if (sent.request->getLong(NetConst::Message_SessionID) != instance()->session_id())
        return sent.answer(*MsgPackMessage::createFail(NetConst::ErrorCode::CLIENT_SESSION_INVALID, "too late"));
    // Outdated rows go first, so that neither the version check nor the caller finds them in the
    // answer.
    instance()->takeRows(*answer);
    guarded("versions of the pushed tables", [&] { netHost().ProcessVersionCheckResult(*answer); });
    // Stays false if takeCentrally doesn't get to its end, so the answer still goes on to conclude
    // and the caller isn't left waiting.
    bool taken = false;
    guarded("ProcessAck", [&] { taken = takeCentrally(sent, answer); });
    if (!taken) conclude(sent, *answer);
}

// A later answer may have come first. It has told the rows of the player and their guild as they are now; only the
// notifications are told once.
void HttpClient::takeRows(const MsgPackMessage& answer) {
    // An answer without a number counts as current. With 12 as the latest, an answer numbered 10
    // is outdated and loses its guild rows, while one numbered 12 or 13 is left whole.
    const int message = answer.get("rows_message").get(_rows_message);
    const auto tree = answer.get(NetConst::Message_SyncData).record<SyncData>();
    if (message < _rows_message && tree) {
        tree->map_data.remove("/guild");
        if (const auto user = tree->map_data.get("/user").record<SyncData>())
            for (const auto& [segment, rows] : user->map_data)
                if (segment != "/notify") user->map_data.remove(segment);
    }
    // The larger number wins, so a late 10 leaves 12 in place and a 13 moves it on. Going back
    // would let outdated rows through later. Since the start value is -1, an answer that brings a
    // number also makes the server one that counts.
    _rows_message = std::max(_rows_message, message);
}

// The caller's turn, unless the answer is lost. A server that counts is asked again under the same number, and does
// nothing twice. A player who waits in vain is led back to start-up, which fetches what they have now.
void HttpClient::conclude(const Sent& sent, const MsgPackMessage& answer) {
    // Measured from the first sending, over all repeats together. The time spent waiting for each
    // answer is included.
    constexpr double patience = 15;  // seconds
    // Repeating is left to servers that count. Another server could carry out the same request
    // twice, so there the caller hears of the loss at once.
    if (!NetConst::ErrorCode::isWithoutAnswer(answer.error_code()) || !instance()->serverCounts())
        return sent.answer(answer);
    // At least one repeat goes out, even if the first try alone took longer than the patience. If
    // the first loss shows after 20 seconds, repeats is still 0 and the request is sent again; a
    // second loss then ends it.
    if (sent.repeats > 0 && engine::realNow() - sent.begin > patience) {
        // Start-up is asked only while the player is waiting. If nobody waits, or start-up
        // declines, the caller gets the failed answer, so that its callback isn't dropped without
        // a word.
        if (!netHost().isPlayerWaiting() || !netHost().ProcessClientSessionInvalid()) sent.answer(answer);
        return;
    }
    // The request comes in as a parameter, which the coroutine keeps in its own frame. A capture
    // would belong to the lambda object, which is gone once conclude returns, while the routine is
    // still waiting.
    const auto again = [](Sent sent) -> engine::Routine {
        // The old count is the wait and the raised one travels on with sent: the first repeat goes
        // out after 0 seconds, the next after 1, then 2. The start time is carried along
        // unchanged.
        co_await engine::RealSeconds{static_cast<double>(sent.repeats++)};
        instance()->transmit(std::move(sent));
    };
    start(engine::root(), again(sent));
}

// True when the caller hears nothing now: start-up releases it, or a later answer is for it.
bool HttpClient::takeCentrally(const Sent& sent, const Shared<MsgPackMessage>& answer) {
    if (answer->succeeded()) return false;
    NetHost& host = netHost();
    const int code = answer->error_code();
    // Start-up fetches what the player has now, and delivers what they have paid for; else they might pay a second
    // time, or claim in vain what is theirs already.
    if (NetConst::ErrorCode::isWithoutAnswer(code) && !instance()->serverCounts() &&
        isExchange(static_cast<int>(sent.request->getLong(NetConst::Message_ID))) && host.ProcessClientSessionInvalid())
        return true;
    // A lost exchange that start-up has taken doesn't get here; one it has declined is treated
    // like other failures. In the cases that return the host's word, false means that start-up
    // won't take over and the caller must hear the answer.
    switch (code) {
        case NetConst::ErrorCode::CLIENT_SESSION_INVALID:
            return host.ProcessClientSessionInvalid();
        case NetConst::ErrorCode::MAINTENANCE_BREAK:
            return host.ProcessMaintenanceBreak();
        // True at once, because the answer to the caller is now up to the reload, which ends in a
        // resend, a refusal or a return to start-up.
        case NetConst::ErrorCode::REFDATA_REVISION_MISMATCH:
            ResolveRefDataMismatch_n_Retry(sent, answer);
            return true;
        // Without a chosen server there is no status to ask for, so the answer goes straight on to
        // conclude.
        case NetConst::ErrorCode::HTTP_CALL_FAIL_EXCEPTION_WEB:
            if (!ServerConfig::current || ServerConfig::current->server_id.empty()) return false;
            checkServerStatus(sent, answer);
            return true;
        // The message is shown here, but the caller still hears of the failure and can end its own
        // waiting.
        case NetConst::ErrorCode::OUTPUT_UI_STRING:
            host.SingleErrorMsg(*answer);
            return false;
    }
    // Reached by codes without a case of their own. Those from INVALID_PROTOCOL_DATE_COMMON up to
    // 1099 bring up the popup, and the caller hears of the failure as well.
    if (code >= NetConst::ErrorCode::INVALID_PROTOCOL_DATE_COMMON && code < 1100) host.SpanwPopupInduceUpdates(code);
    return false;
}

// The request goes out again with the new revision, unless the player has confirmed a price that has changed. A server
// that is never content ends like a failed reload.
void HttpClient::ResolveRefDataMismatch_n_Retry(const Sent& sent, const Shared<MsgPackMessage>& answer) {
    // The first sending has resends at 0, so reloads follow at 0, 1 and 2. A mismatch at 3, on the
    // fourth sending, gives up.
    constexpr int most_resends = 3;
    // Another request may have had the tables reloaded already: then nobody knows what the player has seen.
    const bool are_as_seen =
        sent.request->getLong(NetConst::Message_RefDataRevision) == std::int64_t{RefDataManager::getCSRevision()};
    // Has to be read before the reload, because priceInTables looks into the tables as they are
    // when it is called. The text is captured by value for the comparison afterwards.
    const std::string price = are_as_seen ? priceInTables(*sent.request) : "";
    const auto reloaded = [sent, answer, price](bool success) {
        // Also the way out when the resends are used up. If start-up declines, the caller gets the
        // server's own mismatch answer.
        if (!success) {
            if (!netHost().ProcessClientSessionInvalid()) sent.answer(*answer);
            return;
        }
        // The caller gets the same error code with a text of its own, and nothing is sent, so the
        // player can't be charged a price they haven't confirmed.
        if (priceInTables(*sent.request) != price)
            return sent.answer(*MsgPackMessage::createFail(answer->error_code(), "SHOP_OFFER_CHANGED"));
        // The request still carries the old revision and would be turned down again without this.
        // Going through post gives it a new number, a fresh clock and no repeats; only the count
        // of resends goes on, which keeps the loop finite.
        sent.request->put(NetConst::Message_RefDataRevision, RefDataManager::getCSRevision());
        instance()->post({sent.request, sent.callback, sent.resends + 1});
    };
    sent.resends < most_resends ? netHost().ResolveRefDataMismatch(reloaded) : reloaded(false);
}

// The server can't be reached: is it closed?
void HttpClient::checkServerStatus(const Sent& sent, const Shared<MsgPackMessage>& answer) {
    AppConfig::LoadServerStatus(ServerConfig::current->server_id, [sent, answer](bool success) {
        // The status is looked at only after a successful load, so an older one, or none, isn't
        // taken for the present state.
        const bool open = success && ServerStatus::current->status == ServerStatus::open;
        const bool back_to_start_up = !success ? netHost().ProcessClientSessionInvalid()
                                      : !open  ? netHost().ProcessMaintenanceBreak()
                                               : false;
        // An open server means that only this call went wrong. conclude then repeats it if the
        // server counts, or tells the caller.
        if (!back_to_start_up) conclude(sent, *answer);
    });
}

// ---- login and session

std::string HttpClient::getUUID() {
    return engine::deviceId();
}

void HttpClient::keepAccount(int user_id, const std::string& login_access_key) {
    // Id and key are set in one call because they belong together: Login refuses to go on with a
    // key that has no id.
    engine::credentials().set({{user_id_key, std::to_string(user_id)}, {access_key, login_access_key}});
    engine::store().setInt(user_id_key, user_id);  // tells that there was one, should the credentials be lost
}

// Both places have to be cleared. An id left in the store would be found by keptUserId, and the
// next login would ask for the forgotten account.
void HttpClient::forgetAccount() {
    engine::credentials().clear();
    engine::store().remove(user_id_key);
}

// With neither id nor key the request asks for a new account. The refusal for a key without an id
// calls back before Login returns, and nothing is sent.
void HttpClient::Login(AnswerCallback callback) {
    const int user_id = keptUserId();
    const std::string key = engine::credentials().get(access_key);
    if (user_id == 0 && !key.empty()) {  // a new account's key would take the place of this one
        if (callback) callback(*MsgPackMessage::createFail(NetConst::ErrorCode::INVALID_AUTH, "a key of no account"));
        return;
    }
    logIn(user_id, key, true, std::move(callback));
}

// Asks like a device that has no account. What the device keeps of another account stays
// untouched, as keeps is false.
void HttpClient::LoginAnew(AnswerCallback callback) {
    logIn(0, {}, false, std::move(callback));
}

void HttpClient::logIn(int user_id, const std::string& key, bool keeps, AnswerCallback callback) {
    // Built without createReq, since there is no session yet whose ids could go along. The
    // protocol date is therefore put in by hand below.
    auto request = MsgPackMessage::createReq(MessageID::Login);
    request->put(user_id_key, user_id);
    request->put(access_key, key);
    request->put("pid_type", 0);
    for (const char* unused : {"pid", "fb_id", "uuid"}) request->put(unused, nullptr);
    request->put("hardware_model", engine::device().model);
    request->put("operating_system", engine::device().system);
    request->put("client_version", engine::device().app_version);
    request->put("lcid", StringManager::cur_lcid());
    request->put("cc", engine::device().region);
    request->put("protocol_date", ProtocolDate::GetLastDate());
    putAgreement(*request);

    const auto client = instance();
    // Offline from here until completeLogin has seen a successful answer, so a login that is still
    // under way doesn't pass for an earlier one.
    client->setOffline();
    netHost().AddCrashMetadata("tarnhold_uuid", getUUID());
    CustomEventReporter::uuid = getUUID();
    client->postWithoutPolicy(std::move(request),
                              [client, keeps, callback = std::move(callback)](const MsgPackMessage& answer) {
                                  // A refused login still counts as kept, because completeLogin
                                  // returns normally, and the caller gets the server's answer.
                                  // False means that a step such as keepAccount failed; by then
                                  // the client was already marked online, which is taken back.
                                  const bool kept = guarded("login", [&] { client->completeLogin(answer, keeps); });
                                  if (!kept) client->setOffline();
                                  if (!callback) return;
                                  // A player who played on would lose the account at the next start.
                                  kept ? callback(answer)
                                       : callback(*MsgPackMessage::createFail(NetConst::ErrorCode::OUTPUT_UI_STRING,
                                                                              "STARTUP_FAIL_ACCOUNT_NOT_KEPT"));
                              });
}

// Runs before the caller's callback, which can therefore rely on the grade, the key and the row
// count. A refused login changes nothing but the online state.
void HttpClient::completeLogin(const MsgPackMessage& answer, bool keeps) {
    _is_online = answer.succeeded();
    if (!_is_online) return;
    _user_grade = answer.get("user_grade").get(0);
    _purchase_force_complete = answer.get(NetConst::Message_ForceComplete).get(0);
    // Set outright and not by the larger value, as a new session may start lower. Without the
    // field it becomes -1, and numbers and repeats are off.
    _rows_message = answer.get("rows_message").get(-1);
    if (!answer.contains("user_id")) return;

    // Kept before anybody is told.
    const int user_id = answer.get("user_id").get(0);
    // Compared before keepAccount runs, because that changes what keptUserId returns. If the
    // device keeps no account and the answer brings id 512 with a key, both flags are true and the
    // new key is used. If it keeps 512 already, both are false and the key comes from the
    // credentials.
    const bool is_another = user_id != keptUserId(), registered = is_another && answer.contains(access_key);
    _access_key = registered ? answer.get(access_key).get<std::string>("") : engine::credentials().get(access_key);
    // A failure to keep a new account reaches logIn and fails the login. Copying a known id from
    // the store into the credentials is guarded by itself, since that account can still be found
    // at the next start.
    if (keeps && is_another)
        keepAccount(user_id, _access_key);
    else if (keeps && engine::credentials().get(user_id_key).empty())
        guarded("an earlier version's account", [&] { keepAccount(user_id, _access_key); });
    netHost().AJLogin(user_id);
    if (registered) netHost().AJRegistered(user_id);
}

// Goes the ordinary way with session and policy. completeLogin doesn't run for it, so the online
// state, the grade and the row count aren't set from its answer.
void HttpClient::Relogin(AnswerCallback callback) {
    send(MessageID::Relogin, {{"operating_system", engine::device().system}}, std::move(callback));
}

// Needs a finished login: the field "uuid" carries the access key that completeLogin has set, not
// the device id of getUUID, and "pid" is the client id as text.
void HttpClient::BindAccount(std::string fb_id, AnswerCallback callback) {
    const auto client = instance();
    auto request = client->createReq(MessageID::BindAccount);
    request->put("kelmora_is_visitor", false);
    request->put("pid_type", 3);
    request->put("pid", std::to_string(client->client_id()));
    request->put("uuid", client->_access_key);
    request->put("fb_id", std::move(fb_id));
    request->put("force_selected_user_id", -1);
    request->put("bind_type", 1);
    client->Call(std::move(request), std::move(callback));
}

// No callback is given, so a failure that isn't dealt with centrally passes unnoticed by the
// caller.
void HttpClient::ChangeAgreement() {
    auto request = instance()->createReq(MessageID::ChangeAgreement);
    putAgreement(*request);
    instance()->Call(std::move(request), {});
}

// ---- requests that are no plain lines of Requests.inc

void HttpClient::Friend_InviteFriendshipMatch(int map_id, int friend_user_id, std::string friend_firebase_token,
                                              int select_hero, std::string request_msg, std::string noti_title,
                                              std::string noti_message, std::string noti_sound, std::string noti_icon,
                                              std::string noti_data, int client_code_version, AnswerCallback callback) {
    // The player's name comes from the host and is no parameter. Several texts of the same type
    // follow each other in the signature, so a swapped pair would still compile.
    send(MessageID::Friend_InviteFriendshipMatch,
         {{"client_name", netHost().player_name()},
          {"friend_user_id", friend_user_id},
          {"friend_firebase_token", friend_firebase_token},
          {"select_hero", select_hero},
          {"request_msg", request_msg},
          {"noti_title", noti_title},
          {"noti_message", noti_message},
          {"noti_sound", noti_sound},
          {"noti_icon", noti_icon},
          {"noti_data", noti_data},
          {"client_code_version", client_code_version},
          {"map_id", map_id}},
         std::move(callback));
}

void HttpClient::GuildshipMatch_CreateRoom(int slot_id, DateTime req_time, std::string message, int match_type,
                                           int map_id, int hero_id, int client_code_version, int target_user_id,
                                           AnswerCallback callback) {
    // The message travels under the name "data". A target of 0, which the shorter overload passes,
    // leaves the room open to any member.
    send(MessageID::Guild_Guildship_CreateRoom,
         {{"slot_id", slot_id},
          {"req_time", req_time},
          {"data", message},
          {"match_type", match_type},
          {"map_id", map_id},
          {"hero_id", hero_id},
          {"client_code_version", client_code_version},
          {"target_user_id", target_user_id}},
         std::move(callback));
}

// The deck id stands where GuildshipMatch_CreateRoom has the map id. Both are plain ints, so the
// compiler won't notice a mix-up between the two calls.
void HttpClient::GuildCoopPvEMatch_CreateRoom(int slot_id, DateTime req_time, std::string message, int /*match_type*/,
                                              int deck_id, int hero_id, int client_code_version, int target_user_id,
                                              AnswerCallback callback) {
    send(MessageID::Guild_GuildCoopPvE_CreateRoom,
         {{"slot_id", slot_id},
          {"req_time", req_time},
          {"data", message},
          {"deck_id", deck_id},
          {"hero_id", hero_id},
          {"client_code_version", client_code_version},
          {"target_user_id", target_user_id}},
         std::move(callback));
}

void HttpClient::Guild_Chat_Send_Emoticon(int slot_id, DateTime req_time, int emoticon_id, AnswerCallback callback) {
    send(MessageID::Guild_Chat_Send_Emoticon,
         {{"slot_id", slot_id}, {"req_time", req_time}, {"data", ""}, {"emoticon_id", emoticon_id}},
         std::move(callback));
}

void HttpClient::SeasonHonorRank_GetOverview(AnswerCallback callback) {
    send(MessageID::SeasonHonorRank_GetOverview, {{"type", 1}}, std::move(callback));
}

// Carries the usual envelope but skips the policy: outdated tables are not reloaded and a lost
// answer is not asked for again. The callback sees such failures directly.
void HttpClient::RequestCreateRoom(int match_type, int client_code_version, AnswerCallback callback) {
    auto request = instance()->createReq(MessageID::Match_WaitingRoomCreateByGuild);
    request->put("match_type", match_type);
    request->put("client_code_version", client_code_version);
    instance()->postWithoutPolicy(std::move(request), std::move(callback));
}

// The request has no client or session id, as it goes to another address. The time is sent as the
// request's value, and the call runs as a job of AsyncJobManager.
void HttpClient::Match_Ping(std::string ping_address, std::int64_t time, AnswerCallback callback) {
    auto request = MsgPackMessage::createReq(MessageID::Match_Ping);
    request->put("value", time);
    AsyncJobManager::DoAsyncJob(AsyncHttpCall::Create(std::move(ping_address), std::move(request),
                                                      [callback = std::move(callback)](const auto& answer) {
                                                          if (callback) callback(*answer);
                                                      }));
}

}  // namespace tarnhold
