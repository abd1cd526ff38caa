#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "packer/TableSource.h"
#include "server/Complaints.h"
#include "server/battle/Players.h"
#include "server/game/GameRequest.h"
#include "server/game/ModeDecks.h"
#include "server/game/PushedTables.h"
#include "server/game/SyncRows.h"
#include "server/http/HttpRole.h"

namespace tarnhold {

struct RefActor;

namespace server {

class BattleServer;

// A request that the rules of the game don't allow now.
struct Refusal : Error {
    explicit Refusal(int error_code, const std::string& text = "") : Error(text), error_code(error_code) {}
    int error_code;
};

struct Player {
    explicit Player(const JsonObject& start) : rows(start) {}

    int user_id = 0;
    int session_id = 0;  // 0 before login
    std::string access_key;
    std::string social_id;
    SyncRows rows;

    SyncRow& game() { return rows.row("/user/game"); }
};

// What the lines of a request work with.
struct GameCall {
    const GameRequest& request;
    Player& player;
    MsgPackMessage& answer;
    SyncData& changes;  // those of the player come by themselves
    class GameServer& server;
};

// The game server: it keeps what players own in memory, and serves the design tables.
//
// A request is a few lines in one of the files beside this one:
//
//     server.on("ChangeHero", [](GameCall& call) {
//         call.player.game().set("hero", call.request.number("hero"));
//     });
//
// Changed rows go back with the answer by themselves. What has no such lines is answered with NOT_IMPLEMENTED.
class GameServer : public HttpRole, public Players {
public:
    GameServer(asio::io_context& thread, Complaints& complaints, int port, const std::string& data_folder);

    std::string name() const override { return "game"; }

    using Handler = std::function<void(GameCall&)>;
    // By the name of the request; several names may share what they do.
    void on(std::initializer_list<std::string_view> requests, Handler handler);
    void on(std::string_view request, Handler handler) { on({request}, std::move(handler)); }

    // The next requests get this answer, whatever they ask.
    void answerNext(const Shared<MsgPackMessage>& answer, int times = 1);

    Player* player(int user_id);
    Player* playerNamed(std::string_view name);
    std::map<int, Player>& players() { return _players; }
    const packer::TableSource& tables() const { return _tables; }
    const PushedTables& pushed() const { return _pushed; }
    // A design table by its keys; empty when there is none.
    template <class T>
    std::map<int, Shared<T>> rows() const {
        std::map<int, Shared<T>> found;
        for (const packer::PackedTable& table : _tables.tables())
            if (table.name == T::classInfo().name)
                for (auto& row : ClientSyncData::GetUpdateData<T>(JsonTable(table.json))) found[row->GetKey()] = row;
        return found;
    }
    // none for what isn't in the table
    const RefActor* actor(int ref_id) const;
    // The card, and so many copies to spend on its level.
    static void addCard(Player& player, int ref_id, int copies);

    BattleServer* battle = nullptr;

    // Players, for the battle server
    bool isLoggedIn(int client_id, int session_id) override;
    MatchStartMember player(int client_id, int match_type, int hero_ref_id) override;
    MatchStartMember ai(int match_type, int bot_id, int bot_difficulty, int hero_ref_id) override;
    MatchEndSecondAckMember matchEnded(int client_id, int match_type, int result) override;

private:
    HttpReply answer(const HttpQuestion& question) override;
    HttpReply refData(const std::string& name) const;
    Shared<MsgPackMessage> answerTo(const GameRequest& request);
    void login(const GameRequest& request, MsgPackMessage& answer);
    Player& makePlayer(int user_id, std::string access_key);
    std::vector<int> cardsOfLeague(int league) const;
    void deal(MatchStartMember& member, int hero, const std::map<int, int>& levels) const;

    Complaints& _complaints;
    const packer::TableSource _tables;
    const PushedTables _pushed;
    std::map<int, Shared<RefActor>> _actors;
    const ModeDecks _mode_decks;
    const JsonObject _new_player;
    const int _revision;
    std::map<std::string, Handler, std::less<>> _handlers;
    std::map<int, Player> _players;
    std::deque<Shared<MsgPackMessage>> _next_answers;
};

// Each adds the requests of its field.
void addAccount(GameServer& server);
void addCollection(GameServer& server);
void addMatches(GameServer& server);
void addQuests(GameServer& server);
void addGuilds(GameServer& server);

// What a new player has to do.
void giveQuests(const GameServer& server, Player& player);

}  // namespace server
}  // namespace tarnhold
