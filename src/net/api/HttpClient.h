#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/loop/Clocks.h"
#include "engine/objects/Component.h"
#include "net/api/MessageID.h"
#include "net/api/RequestBuilder.h"
#include "net/wire/ApiRecords.h"

namespace tarnhold {

// The client of the game server.
//
//     HttpClient::Quest_Complete(slot_id, [](const MsgPackMessage& answer) {
//         if (answer.failed()) return;
//         ...
//     });
//
// What concerns the whole client (a lost session, maintenance, outdated design tables) is dealt with here, before
// the caller hears of its answer. When that leads back to start-up, it never does.
class HttpClient : public engine::Component {
public:
    static engine::Ref<HttpClient> instance();

    // Once the server is chosen.
    void prepareServerUrl_Kelmora(const std::string& base);
    const std::string& server_url() const { return _server_url; }
    const std::string& refdata_server_url() const { return _refdata_server_url; }

    // ---- login and session

    // Sends what the device keeps of its account, or makes a new one.
    static void Login(AnswerCallback callback);
    // Makes a new one, of which the device keeps nothing until keepAccount().
    static void LoginAnew(AnswerCallback callback);
    void SetClientSession(int client_id, int session_id);
    int client_id() const { return _client_id; }  // the player's user id; 0 before login
    int session_id() const { return _session_id; }
    bool is_online() const { return _is_online; }
    void setOffline() { _is_online = false; }
    int user_grade() const { return _user_grade; }
    int purchase_force_complete() const { return _purchase_force_complete; }
    void ClearPurchaseForceComplete() { _purchase_force_complete = 0; }
    static std::string getUUID();
    // The next login is that of this account, or of none.
    static void keepAccount(int user_id, const std::string& login_access_key);
    static void forgetAccount();
    static void Relogin(AnswerCallback callback);
    // To a social account.
    static void BindAccount(std::string fb_id, AnswerCallback callback);

    // ---- requests

#define REQUEST(name, id, ...) static constexpr RequestBuilder<void(__VA_ARGS__)> name{MessageID::id, #__VA_ARGS__};
#include "net/api/Requests.inc"
#undef REQUEST

    // What the player agreed to, from the preferences.
    static void ChangeAgreement();
    // The row of the player's hero; it is clean once the server has it.
    template <class UserGameData>
    static void ChangeHero(Shared<UserGameData> game_data) {
        send(MessageID::ChangeHero, {{"hero", game_data->hero}}, [game_data](const MsgPackMessage& answer) {
            if (answer.succeeded()) game_data->dirty = false;
        });
    }
    static void Friend_InviteFriendshipMatch(int map_id, int friend_user_id, std::string friend_firebase_token,
                                             int select_hero, std::string request_msg, std::string noti_title,
                                             std::string noti_message, std::string noti_sound, std::string noti_icon,
                                             std::string noti_data, int client_code_version, AnswerCallback callback);
    // Without a target any member may join.
    static void GuildshipMatch_CreateRoom(int slot_id, DateTime req_time, std::string message, int match_type,
                                          int map_id, int hero_id, int client_code_version, int target_user_id,
                                          AnswerCallback callback);
    static void GuildshipMatch_CreateRoom(int slot_id, DateTime req_time, std::string message, int match_type,
                                          int map_id, int hero_id, int client_code_version, AnswerCallback callback) {
        GuildshipMatch_CreateRoom(slot_id, req_time, std::move(message), match_type, map_id, hero_id,
                                  client_code_version, 0, std::move(callback));
    }
    // The server knows the match type.
    static void GuildCoopPvEMatch_CreateRoom(int slot_id, DateTime req_time, std::string message, int match_type,
                                             int deck_id, int hero_id, int client_code_version, int target_user_id,
                                             AnswerCallback callback);
    static void GuildCoopPvEMatch_CreateRoom(int slot_id, DateTime req_time, std::string message, int match_type,
                                             int deck_id, int hero_id, int client_code_version,
                                             AnswerCallback callback) {
        GuildCoopPvEMatch_CreateRoom(slot_id, req_time, std::move(message), match_type, deck_id, hero_id,
                                     client_code_version, 0, std::move(callback));
    }
    static void Guild_Chat_Send_Emoticon(int slot_id, DateTime req_time, int emoticon_id, AnswerCallback callback);
    static void SeasonHonorRank_GetOverview(AnswerCallback callback);
    // These two hear of every answer as it comes. The ping goes to another address than the game server's.
    static void RequestCreateRoom(int match_type, int client_code_version, AnswerCallback callback);
    static void Match_Ping(std::string ping_address, std::int64_t time, AnswerCallback callback);

    // ---- what they stand on

    // The envelope: who asks, and what the client knows of the server's data.
    Shared<MsgPackMessage> createReq(int message_id) const;
    void Call(Shared<MsgPackMessage> request, AnswerCallback callback);
    // The same: all requests have the same limits.
    void CallWithNoTimeout(Shared<MsgPackMessage> request, AnswerCallback callback) {
        Call(std::move(request), std::move(callback));
    }

    void onCreated() override { registerApiRecords(); }

private:
    struct Sent {
        Shared<MsgPackMessage> request;
        AnswerCallback callback;
        int resends = 0;  // with other design tables
        int repeats = 0;  // for want of an answer
        double begin = engine::realNow();

        void answer(const MsgPackMessage& answer) const {
            if (callback) callback(answer);
        }
    };
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

    static void send(int message_id, Fields fields, AnswerCallback callback);
    void post(Sent sent);
    void postWithoutPolicy(Shared<MsgPackMessage> request, AnswerCallback callback) const;
    void transmit(Sent sent);
    static void conclude(const Sent& sent, const MsgPackMessage& answer);
    void takeRows(const MsgPackMessage& answer);
    // Such servers number what they tell of the player's rows, and know each request by its number.
    bool serverCounts() const { return _rows_message >= 0; }
    static void ProcessAck(const Sent& sent, const Shared<MsgPackMessage>& answer);
    static bool takeCentrally(const Sent& sent, const Shared<MsgPackMessage>& answer);
    static void ResolveRefDataMismatch_n_Retry(const Sent& sent, const Shared<MsgPackMessage>& answer);
    static void checkServerStatus(const Sent& sent, const Shared<MsgPackMessage>& answer);
    static void logIn(int user_id, const std::string& key, bool keeps, AnswerCallback callback);
    void completeLogin(const MsgPackMessage& answer, bool keeps);

    std::string _server_url;
    std::string _refdata_server_url;
    int _client_id = 0;
    int _session_id = 0;
    std::string _access_key;  // of the account that is logged in
    bool _is_online = false;
    int _user_grade = 0;
    int _purchase_force_complete = 0;
    int _last_number = 0;    // of a request
    int _rows_message = -1;  // the latest that has come of those with the player's rows; -1: the server doesn't count
};

}  // namespace tarnhold
