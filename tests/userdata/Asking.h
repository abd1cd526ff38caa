#pragma once

#include <optional>

#include "support/LoggedIn.h"

namespace tarnhold {

// For managers that ask the server themselves, and for a second player beside the hub's.
struct Asking : support::LoggedIn {
    // The login's own requests must not get the answers that a test prepares.
    Asking() { fetchNews(); }

    // What a manager tells its callback: outcome<bool>([&](auto done) { mails->getMails(done, false, false); }).
    template <class T = bool, class Ask>
    T outcome(Ask ask) {
        const auto told = std::make_shared<std::optional<T>>();
        ask([told](const auto&... value) { told->emplace(value...); });
        was_asked = !told->has_value();
        EXPECT_TRUE(world.waitFor([&] { return told->has_value(); }));
        return told->value_or(T());
    }
    bool was_asked = false;  // the last outcome wasn't told from memory

    // The hub goes to a new player. Answers who has had it.
    Session handOver() {
        const Session former = session();
        loginAsNewPlayer();
        fetchNews();
        return former;
    }
    // This player has no hub.
    template <class Send, class... Arguments>
    MsgPackMessage as(Session who, Send&& send, Arguments... arguments) {
        const Session own = session();
        become(who);
        const MsgPackMessage answer = ask(send, arguments...);
        become(own);
        EXPECT_TRUE(answer.succeeded()) << answer.error_code();
        return answer;
    }
    void failNext() { answerNext(NetConst::ErrorCode::INVALID_PARAM); }
    // The next request leads back to start-up, so its caller never hears of it.
    void loseSessionIn(const std::function<void()>& request) {
        boxes_open = true;
        told.clear();
        answerNext(NetConst::ErrorCode::CLIENT_SESSION_INVALID);
        request();
        EXPECT_TRUE(world.waitFor([&] { return told.find("session") != told.npos; }));
        boxes_open = false;
    }

    static std::string table(const std::vector<JsonObject>& rows) { return server::tableText(rows); }
};

}  // namespace tarnhold
