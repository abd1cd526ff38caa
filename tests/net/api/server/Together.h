/*
 * Lets three players act in turn in one test. One of them is the current player, whom requests and
 * changed rows concern; as, set and what builds on them switch to the named player and don't
 * switch back. A bare ask therefore speaks for whoever was named last.
 */
#pragma once

#include "../Playing.h"
#include "core/constants/NetConst.h"

namespace tarnhold {

// Three players; Ann is the one who asks, until another one is named.
struct Together : Playing {
    // The initialisers of bob and cat run before this body and create new players, so it goes back
    // to ann.
    Together() { become(ann); }

    template <class Send, class... Arguments>
    MsgPackMessage as(Session who, Send&& send, Arguments... arguments) {
        become(who);
        return ask(send, arguments...);
    }
    template <class... Arguments>
    int result(Session who, Arguments&&... arguments) {
        // One number for both outcomes: ok, or the error code of the refusal, so that a test can
        // compare it directly.
        const MsgPackMessage answer = as(who, arguments...);
        return answer.succeeded() ? ok : answer.error_code();
    }
    void set(Session who, const char* path, const char* column, int value) {
        become(who);
        arrange([&](server::Dealing& dealing) { dealing.player.rows.row(path).set(column, value); });
    }

    // Ann's, with the id 1.
    MsgPackMessage foundGuild(int recruitment = GameConst::Guild::RecruitmentType::Free_Opened) {
        as(ann, HttpClient::Guild_Create_CheckName, "Owls");
        // Needs no name of its own, as the line before has made ann the current player.
        return ask(HttpClient::Guild_Create_Establish, 1, 2, "Hoot", "", recruitment, 0, "US");
    }
    void foundGuildWithBob() {
        EXPECT_TRUE(foundGuild().succeeded());
        // Afterwards bob is the current player, not ann.
        EXPECT_EQ(result(bob, HttpClient::Guild_Join_Req, 1), ok);
    }
    Rows guildRows(Session who, const char* path) {
        return synced(as(who, HttpClient::Guild_Info_Base, std::vector<std::string>{path}), path);
    }
    // The "data_lv1" of all rows of the chat, or of all banners.
    Rows heard(Session who, const char* path) {
        Rows messages;
        // Each row keeps its content as JSON text in "data", which has to be parsed before
        // "data_lv1" can be taken out.
        for (const JsonObject& row : synced(as(who, HttpClient::Guild_Chat_Recv, 0, DateTime()), path))
            messages.push_back(JsonObject(row.getString("data")).getJsonObject("data_lv1"));
        return messages;
    }
    JsonObject lastBanner(Session who) {
        const Rows banners = heard(who, "/guild/banner");
        // The "data_lv2" lies inside the "data_lv1" that heard has already unpacked.
        return banners.at(banners.size() - 1).getJsonObject("data_lv2");
    }
    static std::vector<int> column(const Rows& rows, const char* name) {
        std::vector<int> cells;
        for (const JsonObject& row : rows) cells.push_back(row.getInteger(name));
        return cells;
    }

    using Numbers = std::vector<int>;
    static constexpr int ok = NetConst::Result_OK;
    // The order counts: ann takes the session that is there at the start, before further players
    // are made.
    const Session ann = session(), bob = becomeNewPlayer(), cat = becomeNewPlayer();
};

}  // namespace tarnhold
