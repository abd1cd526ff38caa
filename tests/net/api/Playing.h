#pragma once

#include <optional>

#include "GameApi.h"
#include "core/constants/GameConst.h"
#include "engine/storage/Store.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "server/game/Rewards.h"

namespace tarnhold {

// A player who is logged in, and knows only what the game server's answers say.
struct Playing : GameApi {
    using Clock = server::Clock;
    using Rows = std::vector<JsonObject>;

    Playing() {
        boxes_open = false;  // all answers reach who has asked
        welcome = login();
    }
    ~Playing() override { EXPECT_EQ(servers.complaints(), std::vector<std::string>()); }

    // ---- several players

    struct Session {
        int user_id, session_id;
    };
    static Session session() { return {HttpClient::instance()->client_id(), HttpClient::instance()->session_id()}; }
    static void become(Session other) { HttpClient::instance()->SetClientSession(other.user_id, other.session_id); }
    Session becomeNewPlayer() {
        HttpClient::forgetAccount();
        login();
        return session();
    }

    // ---- behind the scenes

    void arrange(const std::function<void(server::Dealing&)>& step) {
        servers.run([&, user_id = session().user_id] {
            server::Dealing dealing{servers.game(), *servers.game().player(user_id)};
            step(dealing);
        });
    }
    void give(int reward_type, int amount, int ref_id = 0) {
        arrange([&](server::Dealing& dealing) { grant(dealing, {reward_type, ref_id, amount}); });
    }
    // The answer of a request that the test's own lines serve.
    MsgPackMessage serve(server::GameServer::Handler lines) {
        servers.run([&] { servers.game().on("AttendanceUpdate", std::move(lines)); });
        return ask(HttpClient::AttendanceUpdate);
    }
    // For the client and the servers alike.
    static void pass(std::int64_t time) { DateTime::moveClock(TimeSpan::fromMilliseconds(time)); }
    // From its beginning on.
    MatchEndSecondAckMember endMatch(const server::PlayedMatch& match) {
        MatchEndSecondAckMember ack;
        arrange([&](server::Dealing& dealing) {
            dealing.server.beginsAlone(dealing.player.user_id, match.match_type, match.parameters);
            ack = dealing.server.matchEnded(dealing.player.user_id, match);
        });
        return ack;
    }
    template <class T>
    const std::map<int, Shared<T>>& design() const {
        return servers.game().rows<T>();
    }

    // ---- reading answers

    // Of {"c": [columns], "r": [[cells], ...]}; none of none.
    static Rows rowsOf(const JsonObject& table) {
        Rows rows;
        if (!table) return rows;
        const JsonArray columns = table.getJsonArray("c"), lines = table.getJsonArray("r");
        for (int line = 0; line < lines.size(); ++line) {
            JsonObject& row = rows.emplace_back();
            for (int at = 0; at < columns.size(); ++at)
                row.put(columns.getString(at), lines.getJsonArray(line).getList()->at(at));
        }
        return rows;
    }
    // An answer that brings only what has changed meanwhile.
    MsgPackMessage news() { return ask(HttpClient::RefreshTimeBasedContent, 0U); }
    // The table under a key of the answer itself.
    static Rows listed(const MsgPackMessage& answer, std::string_view key) {
        return rowsOf(JsonObject(answer.get(key).get<std::string>("")));
    }
    // The rows that have changed at a path.
    static Rows synced(const Shared<SyncData>& tree, std::string_view path) {
        const SyncData* node = tree.get();
        while (node && !path.empty()) {
            const std::string name(path.substr(0, path.find('/', 1)));
            node = node->child(name);
            path.remove_prefix(name.size());
        }
        return node ? rowsOf(JsonObject(node->map_data.get("").get<std::string>(""))) : Rows();
    }
    static Rows synced(const MsgPackMessage& answer, std::string_view path) {
        return synced(MsgPackMessageExtention::getSyncData(answer), path);
    }
    // Of the first row, as a login tells it.
    int cell(const char* path, const char* column) { return synced(login(), path).at(0).getInteger(column); }
    // What the answer shows as granted. Its lists are tables: rowsOf(granted(answer).getJsonObject("array_skin")).
    static JsonObject granted(const MsgPackMessage& answer) {
        return rowsOf(listed(answer, "common_output").at(0).getJsonObject("reward_data_set")).at(0);
    }

    // The same of a match, as the screen after it reads it; no columns without rewards.
    static JsonObject granted(const MatchEndSecondAckMember& ack) {
        const Rows sets = rowsOf(rowsOf(JsonObject(ack.exchange_result_text)).at(0).getJsonObject("reward_data_set"));
        return sets.empty() ? JsonObject() : sets[0];
    }

    MsgPackMessage welcome;  // the answer to the login
};

}  // namespace tarnhold
