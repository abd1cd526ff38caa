#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "bots/BotFiles.h"
#include "core/constants/NetConst.h"
#include "core/math/PrivateRandom.h"
#include "net/wire/Notice.h"
#include "packer/TableSource.h"
#include "refdata/loader/RuntimeDatas.h"
#include "refdata/store/RuntimeDataItem.h"
#include "server/Complaints.h"
#include "server/battle/Players.h"
#include "server/game/Clock.h"
#include "server/game/GameRequest.h"
#include "server/game/PushedTables.h"
#include "server/game/Refusal.h"
#include "server/game/RewardSet.h"
#include "server/game/SavedState.h"
#include "server/game/SyncRows.h"
#include "server/game/modes/ModeDecks.h"
#include "server/game/social/Guild.h"
#include "server/http/HttpRole.h"

namespace tarnhold::server {

class BattleServer;
class GameServer;

struct Player {
    explicit Player(const JsonObject& start) : rows(start) {}

    int user_id = 0;
    int session_id = 0;  // 0 before login
    std::string access_key;
    std::string social_id;
    int day = -1;  // on which the player was last seen
    std::int64_t last_seen = 0;
    SyncRows rows;     // the client is told what changes in them
    SyncRows notes{};  // what only the server knows of the player
    // The last messages that told what a match has brought, and rows of the guild.
    int match_message = 0, guild_message = 0;
    RewardSet match_rewards{};  // of the last match

    SyncRow& game() { return rows.row("/user/game"); }
    int league() { return rows.row("/user/league").integer("cur_league_ref_id"); }
    int points() { return rows.row("/user/league").integer("cur_point"); }
};

// Asking for a row that the player doesn't have is refused.
inline SyncRow& askedRow(Player& player, const std::string& path, std::int64_t key) {
    if (SyncRow* found = player.rows.find(path, key)) return *found;
    throw Refusal(NetConst::ErrorCode::INVALID_PARAM);
}

using FinishedMatch = MatchRecord;

// What the server does with one player in one go.
struct Dealing {
    GameServer& server;
    Player& player;
    RewardSet rewards = {};  // what the player was given meanwhile

    std::int64_t now() const;
};

// What the lines of a request work with.
struct GameCall : Dealing {
    const GameRequest& request;
    MsgPackMessage& answer;
    SyncData& changes;  // those of the player come by themselves

    // Until the client has heard of the new day, it speaks of the one before, and maybe of the last season.
    bool knowsDay() const;
    // For a claim of what isn't earned: by such a client it was, and has been mailed since.
    Refusal notEarned() const;
};

// The game server: it keeps what players own in memory, and serves the design tables.
//
// A request is a few lines in the file of its field, in the folders below this one:
//
//     server.on("ChangeHero", [](GameCall& call) {
//         call.player.game().set("hero", call.request.number("hero"));
//     });
//
// Changed rows and what was granted go back with the answer by themselves; rows wait while the answer is one of
// `unmerged_answers`. The server doesn't start unless every request has its lines. They say no with a Refusal: any
// other exception is a fault of the server, and a complaint.
class GameServer : public HttpRole, public Players {
public:
    GameServer(asio::io_context& thread, Complaints& complaints, int port, const std::string& data_folder,
               const std::string& ai_data_key);

    std::string name() const override { return "game"; }

    using Handler = std::function<void(GameCall&)>;
    // By the name of the request; several names may share what they do.
    void on(std::initializer_list<std::string_view> requests, Handler handler);
    void on(std::string_view request, Handler handler) { on({request}, std::move(handler)); }

    // What the fields do when no request of their own is made, in the order in which they were added.
    std::vector<std::function<void(Dealing&)>> on_new_player;
    // Before a player is first served on a day, also on the very first one. Their last_seen is that of the last visit.
    std::vector<std::function<void(Dealing&)>> on_new_day;
    // When a season has ended, for all players at once.
    std::vector<std::function<void()>> on_season_end;
    // When a player's castle has reached its next level.
    std::vector<std::function<void(Dealing&)>> on_castle_level;
    // May add to the answer.
    std::vector<Handler> on_login;
    // By GameConst::TimeBasedContentType: what waits until the client asks for that content.
    std::map<std::uint32_t, Handler> on_refresh;
    // By match type, with the request's parameters; may refuse the match.
    std::map<int, std::function<void(Dealing&, const MsgPackMessage&)>> on_match_request;
    // The same once a match that is played alone begins, which may be long after: what it costs is taken here.
    std::map<int, std::function<void(Dealing&, const MsgPackMessage&)>> on_match_begin;
    std::vector<std::function<void(Dealing&, const PlayedMatch&, MatchEndSecondAckMember&)>> on_match_end;
    // When a player comes back to a match that had ended without them.
    std::vector<std::function<void(Dealing&, const PlayedMatch&)>> on_late_report;
    // After that, and also when the match was never played to its end: then maybe inside the request that cancels it.
    std::vector<std::function<void(const MatchRecord&)>> on_room_closed;
    // While the account that is deleted is still there.
    std::vector<std::function<void(Dealing&)>> on_withdraw;
    // What a field keeps beside the rows of players and guilds. The matches that go on are there when it is loaded.
    std::vector<std::function<void(JsonObject&)>> on_save;
    std::vector<std::function<void(const JsonObject&)>> on_load;

    // Goes on with what that folder holds, and keeps everything there. New accounts, whatever is paid for and what a
    // match has brought are written before the player hears of it; all else with the next of the two calls below.
    void keepIn(const std::string& folder);
    void beginSaving();
    // The same, and waits for the files, which holds up matches.
    void saveChanges();
    // A server that has nobody yet gets the players and guilds of this file.
    void settle(const std::string& residents_file);
    // Tells everybody what this file says. Its pictures lie below the address.
    void announce(const std::string& notices_file, const std::string& pictures);

    // The next requests get this answer, whatever they ask.
    void answerNext(const Shared<MsgPackMessage>& answer, int times = 1);

    // Without a key the player gets a new one.
    Player& makePlayer(int user_id, std::string access_key = {});
    Player* player(int user_id);
    Player* playerNamed(std::string_view name);
    std::map<int, Player>& players() { return _players; }
    const packer::TableSource& tables() const { return _tables; }
    int revision() const { return _revision; }  // of these tables
    const bots::BotFiles& bots() const { return _bots; }
    PushedTables& pushed() { return _pushed; }
    // A design table by its keys, also one that is pushed; empty when there is none. Its rows are not linked.
    template <class T>
    const std::map<int, Shared<T>>& rows() const {
        const std::lock_guard lock(_decoding);
        std::shared_ptr<void>& table = _decoded[T::classInfo().name];
        if (!table) table = std::make_shared<std::map<int, Shared<T>>>(decode<T>());
        return *static_cast<const std::map<int, Shared<T>>*>(table.get());
    }
    // none for what isn't in the table
    template <class T>
    const T* find(int key) const {
        const auto found = rows<T>().find(key);
        return found == rows<T>().end() ? nullptr : found->second.get();
    }
    // Asking for what isn't in the table is refused.
    template <class T>
    const T& row(int key) const {
        if (const T* found = find<T>(key)) return *found;
        throw Refusal(NetConst::ErrorCode::INVALID_PARAM);
    }
    // A number of a configuration table; 0 without its row.
    template <class Config>
    int setting(int key) const {
        const Config* found = find<Config>(key);
        return found ? static_cast<int>(found->value) : 0;
    }
    // The card, and so many copies to spend on its level. A hero's level is that of the keep.
    void addCard(Player& player, int ref_id, int copies) const;
    bool isHero(int card) const;
    int startLevelOf(int card) const;  // the rarer a card, the higher on the common scale its first level
    // Also those of the leagues below.
    std::vector<int> cardsOfLeague(int league) const;

    BattleServer* battle = nullptr;
    std::map<int, Guild> guilds;
    std::deque<FinishedMatch> finished_matches;  // the last ones, the oldest first
    std::vector<Notice> notices;
    SyncRows notes{};  // what belongs to no player and no guild
    std::set<std::string> used_receipts;
    int highest_user_id = 0, highest_guild_id = 0;  // nobody inherits the id of one that is gone
    Clock clock;
    PrivateRandom luck{1};  // for all draws: the same requests bring the same luck

    // Players, for the battle server
    bool isLoggedIn(int client_id, int session_id) override;
    MatchStartMember player(int client_id, int match_type, int hero_ref_id) override;
    MatchStartMember ai(const AIPlace& place) override;
    int battlefield(int client_id, int match_type, int wanted, const MsgPackMessage& parameters) override;
    bool beginsAlone(int client_id, int match_type, const MsgPackMessage& parameters) override;
    MatchEndSecondAckMember matchEnded(int client_id, const PlayedMatch& match) override;
    std::string reportedLate(int client_id, const PlayedMatch& match, const MatchRecord& record) override;
    Shared<SyncData> missedRowsOf(int client_id) override;
    void roomClosed(const MatchRecord& match) override;
    int lastSave() const override;
    bool isKept(int save) const override;
    void resultHeard(int client_id) override;

private:
    HttpReply answer(const HttpQuestion& question) override;
    HttpReply refData(const std::string& name) const;
    Shared<MsgPackMessage> answerOnce(const GameRequest& request);
    Shared<MsgPackMessage> answerTo(const GameRequest& request);
    void refreshPushedTables();
    void serve(Player& player, const GameRequest& request, const Handler& handler, MsgPackMessage& answer);
    void tellRows(Player& player, const GameRequest& request, MsgPackMessage& answer);
    void beginDay(Player& player);
    void login(const GameRequest& request, MsgPackMessage& answer);
    void makeBot(MatchStartMember& member, const AIPlace& place, Player& host);
    void deal(MatchStartMember& member, int hero, const std::map<int, int>& levels) const;

    template <class T>
    std::map<int, Shared<T>> decode() const {
        std::map<int, Shared<T>> found;
        for (const packer::PackedTable& table : _tables.tables())
            if (table.name == T::classInfo().name)
                for (auto& row : ClientSyncData::GetUpdateData<T>(JsonTable(table.json)))
                    found.emplace(row->GetKey(), row);
        if constexpr (std::is_base_of_v<RuntimeDataItem, T>)
            for (const std::string& json : _pushed.rows(T::classInfo().name)) {
                const auto row = makeShared<T>();
                RuntimeDatas::DecodeRow(json, T::classInfo(), row.get());
                row->OnDecoded();
                found.emplace(row->GetKey(), row);
            }
        return found;
    }

    Complaints& _complaints;
    const packer::TableSource _tables;
    PushedTables _pushed;
    mutable std::mutex _decoding;                                        // tests read tables from their own thread
    mutable std::map<std::string_view, std::shared_ptr<void>> _decoded;  // for each class the map of its rows
    const ModeDecks _mode_decks;
    const bots::BotFiles _bots;
    const JsonObject _new_player;
    const int _revision;
    std::map<std::string, Handler, std::less<>> _handlers;
    std::map<int, Player> _players;
    std::unique_ptr<SavedState> _saved;
    bool _has_changes = false;
    int _last_message = 0;  // that told a player's rows
    // The last ones of each session, by the client's numbers for the requests.
    std::map<int, std::map<int, Shared<MsgPackMessage>>> _answers;
    std::deque<Shared<MsgPackMessage>> _next_answers;
};

// For a request or a refresh that asks for these tables: they go out whole, changed or not, with the time now left.
GameServer::Handler tellAgain(std::vector<std::string> paths);

// Each adds the requests of its field.
void addRewards(GameServer& server);
void addMail(GameServer& server);
void addNotices(GameServer& server);
void addLeague(GameServer& server);
void addPackSlots(GameServer& server);
void addHonors(GameServer& server);
void addIconMissions(GameServer& server);
void addResearch(GameServer& server);
void addAccount(GameServer& server);
void addCollection(GameServer& server);
void addMatches(GameServer& server);
void addAttendance(GameServer& server);
void addTokenBoard(GameServer& server);
void addBattlePass(GameServer& server);
void addChallenge(GameServer& server);
void addPractice(GameServer& server);
void addCoop(GameServer& server);
void addArena(GameServer& server);
void addQuests(GameServer& server);
void addShop(GameServer& server);
void addPackages(GameServer& server);
void addPurchases(GameServer& server);
void addDraws(GameServer& server);
void addVip(GameServer& server);
void addGuilds(GameServer& server);
void addFriends(GameServer& server);
void addProfiles(GameServer& server);
void addSeasons(GameServer& server);
void addMatchLogs(GameServer& server);
void addBattleWatch(GameServer& server);

}  // namespace tarnhold::server
