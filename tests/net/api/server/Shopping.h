/*
 * Buys things for shop tests and reads back what the player owns, on top of the requests Playing
 * can make. Balances come from a new login and not from the answer to the request under test.
 * League columns are set straight in the server's rows, without a request.
 */
#pragma once

#include "../Playing.h"

namespace tarnhold {

// A player in the shop.
struct Shopping : Playing {
    static constexpr int ok = NetConst::Result_OK;
    static int resultOf(const MsgPackMessage& answer) { return static_cast<int>(answer.getLong("result")); }

    // As a new login tells them.
    Rows mine(std::string_view path) { return synced(login(), path); }
    int gold() { return mine("/user/game").at(0).getInteger("gold"); }
    int rubies() {
        // Two columns make up the balance, so this sum can't tell which of them paid.
        const JsonObject game = mine("/user/game").at(0);
        return game.getInteger("cash_system") + game.getInteger("cash_bought");
    }
    static JsonObject with(const Rows& rows, const std::string& column, int value) {
        // The first match wins. Without one it throws and names column and value, instead of
        // handing out an empty row.
        for (const JsonObject& row : rows)
            if (row.getInteger(column) == value) return row;
        throw KeyError("no row with " + column + " " + std::to_string(value));
    }
    static int packsIn(const MsgPackMessage& answer) {
        return static_cast<int>(rowsOf(granted(answer).getJsonObject("array_card_pack_unpack_result")).size());
    }

    void setLeague(const char* column, int value) {
        arrange([&](server::Dealing& dealing) { dealing.player.rows.row("/user/league").set(column, value); });
    }

    // For money, each time with a new receipt.
    MsgPackMessage purchase(const std::string& product) {
        return ask(HttpClient::Shop_Purchase, "google", "tarnhold." + product, "receipt " + std::to_string(++receipts));
    }
    int receipts = 0;
};

}  // namespace tarnhold
