// The account, its profile and settings, notices and logs.
#include <algorithm>

#include "core/Text.h"
#include "core/constants/NetConst.h"
#include "refdata/RefActor.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// Thirty days flat, whatever the calendar says.
constexpr std::int64_t month = 30 * Clock::day;

// The length counts UTF-16 units, so a character outside the basic plane takes two of the 20. Both
// checks come before the first change, and a refused call leaves the name and the rename count as
// they were.
void rename(GameCall& call) {
    const std::string name = call.request.text("name");
    if (name.empty() || utf16Length(name) > 20) throw Refusal(INVALID_PARAM);
    if (call.server.playerNamed(name)) throw Refusal(ALREADY_COMPLETED);
    call.player.game().set("name", name);
    call.player.game().add("rename_count", 1);
}

void changeHero(GameCall& call) {
    const int hero = call.request.integer("hero");
    // Cards are looked up by their hero's id, so this asks whether the player owns the hero.
    if (!call.player.rows.find("/user/card", hero)) throw Refusal(INVALID_PARAM);
    call.player.game().set("hero", hero);
}

void agree(GameCall& call) {
    // All six choices are written with each call, not just those that the player has changed.
    SyncRow& agreement = call.player.rows.row("/user/agreement");
    for (const char* choice :
         {"privacy_policy_revision", "push", "nighttime_push", "under_sixteen", "birth_day", "targeting_ad"})
        agreement.set(choice, call.request.number(choice));
}

// Once a month.
void changeCountry(GameCall& call) {
    SyncRow& system = call.player.rows.row("/user/system");
    // The row holds the time from which a change is allowed again, not that of the last one; a
    // call at exactly that time passes.
    if (call.now() < system.number("next_cc_change_time")) throw Refusal(NOT_YET);
    call.player.game().set("user_cc", call.request.text("cc"));
    system.set("next_cc_change_time", call.now() + month);
}

// The social account leads back to this player from then on, unless it leads to another one.
void bindAccount(GameCall& call) {
    const std::string social_id = call.request.text("fb_id");
    if (social_id.empty()) throw Refusal(INVALID_PARAM);  // the players without one have it in common
    if (call.request.text("uuid") != call.player.access_key) throw Refusal(INVALID_AUTH);
    for (auto& [id, other] : call.server.players()) {
        // The player's own entry is passed over, so binding the same social account twice
        // succeeds.
        if (other.social_id != social_id || id == call.player.user_id) continue;
        // Put into the answer instead of thrown, because details of the other account go along
        // with it. The return leaves this player's social_id as it was.
        call.answer.put("result", ALREADY_BINDED_ACCOUNT);
        call.answer.put("castlelevel", other.game().integer("castle_level"));
        call.answer.put("nickname", other.game().text("name"));
        call.answer.put("facebook_bind", id);
        call.answer.put("global_login_accesskey", other.access_key);
        return;
    }
    call.player.social_id = social_id;
}

// By league points, the best first.
void rank(GameCall& call) {
    std::vector<Player*> players;
    for (auto& [id, player] : call.server.players()) players.push_back(&player);
    const auto points = [](Player* player) { return player->rows.row("/user/league").integer("cur_point"); };
    // Equal points keep the order of players() and still get different ranks: with 50, 80 and 50
    // points the ranks are 2, 1 and 3.
    std::ranges::stable_sort(players, std::greater(), points);
    std::vector<JsonObject> rows;
    int rank = 0, own_rank = 0;
    for (Player* player : players) {
        ++rank;
        // Taken before the range is applied, so the own rank is known even when it lies outside.
        // Ranks begin at 1 and both ends belong to the range: 11 to 20 gives at most ten rows.
        if (player == &call.player) own_rank = rank;
        if (rank < call.request.integer("start") || rank > call.request.integer("stop")) continue;
        const SyncRow& game = player->game();
        rows.push_back(rowOf({{"league_id", player->rows.row("/user/league").integer("cur_league_ref_id")},
                              {"rank", rank},
                              {"user_id", player->user_id},
                              {"castle_level", game.integer("castle_level")},
                              {"name", game.text("name")},
                              {"point", points(player)},
                              {"cc", game.text("user_cc")},
                              {"player_icon", game.integer("player_icon")}}));
    }
    call.answer.put("ranking", tableText(rows));
    call.answer.put("rank", own_rank);
}

// As others see him.
void showProfile(GameCall& call) {
    Player* player = call.server.player(call.request.integer("user_id"));
    if (!player) throw Refusal(INVALID_PARAM);
    // Even a single row goes out as a table, with its cells as they are at the time of the call.
    const auto row = [&](const char* path) { return tableOf({player->rows.row(path).cells(call.now())}); };
    std::vector<JsonObject> cards;
    for (const auto& [id, card] : player->rows.table("/user/card")) cards.push_back(card.cells(call.now()));
    call.answer.put("profile",
                    tableText({rowOf({{"league_id", player->rows.row("/user/league").integer("cur_league_ref_id")},
                                      {"user_guild", row("/user/guild")},
                                      {"user_game_data", row("/user/game")},
                                      {"user_system", row("/user/system")},
                                      {"user_league", row("/user/league")},
                                      {"cur_league_rank", player->rows.row("/user/league/rank").integer("rank")},
                                      {"list_card_item", tableOf(cards)}})}));
}

}  // namespace

// Each handler is entered under the name of its request; the player, the request and the answer
// reach it through the GameCall.
void addAccount(GameServer& server) {
    server.on("RenameUser", rename);
    server.on("ChangeHero", changeHero);
    server.on("ChangeAgreement", agree);
    server.on("BindAccount", bindAccount);
    server.on("RankingPoint", rank);
    server.on("Profile_View", showProfile);
    server.on("Withdraw", [](GameCall& call) {
        // Whoever is in a guild has to leave it first; a guild_id of 0 means none.
        if (call.player.rows.row("/user/guild").integer("guild_id") != 0) throw Refusal(INVALID_CONDITION);
        // Stands last because call.player is the entry that goes: nothing in this handler may use
        // it from here on.
        call.server.players().erase(call.player.user_id);
    });

    server.on("CountryCodeChange", changeCountry);
    server.on("CountryCodeChangeCheck", [](GameCall& call) {
        // A time that has passed gives 0 rather than a negative rest: with next at 500 and now at
        // 700, remain_tick is 0, not -200.
        const std::int64_t next = call.player.rows.row("/user/system").number("next_cc_change_time");
        call.answer.put("remain_tick", std::max(next - call.now(), std::int64_t{0}));
    });
    // The step is taken as sent, even when it is lower than the last one.
    server.on("TutorialStepSequence_Save", [](GameCall& call) {
        call.player.rows.row("/user/tutorial").set("step_seq", call.request.number("seq"));
    });
    // The type serves as the row's key as well as one of its columns.
    server.on("RegistEmail", [](GameCall& call) {
        const int type = call.request.integer("email_type");
        call.player.rows.add("/user/email", type,
                             rowOf({{"email_type", type}, {"email_address", call.request.text("email_address")}}));
    });
    // There are no coupons here, so each code gets the same refusal.
    server.on("UseCoupon", [](GameCall&) { throw Refusal(INVALID_PARAM, "not exists"); });

    // Nobody is kept out, and there is no news.
    server.on("QueryExcludedCardList", [](GameCall& call) { call.answer.put("list_result", tableText({})); });

    server.on("LoadRuntimeDatas", [](GameCall& call) {
        call.answer.put("runtime_snapshots", call.server.pushed().snapshots(call.request.integer("type_mask")));
    });

    // The value is a set of bits, so one request can refresh several contents: 5 runs those under
    // 1 and 4 and passes over 2. The list is read at each call, so entries made after addAccount
    // count as well.
    server.on("TimeBasedContent_Refresh", [](GameCall& call) {
        for (const auto& [content, refresh] : call.server.on_refresh)
            if (call.request.number("value") & content) refresh(call);
    });

    // Taken notice of; the answer says nothing more.
    server.on({"CheckSession", "Relogin", "LCID_Changed", "Notice_Query", "Client_Log", "Client_Log_Statistics",
               "Firebase_RegisterToken"},
              [](GameCall&) {});
}

}  // namespace tarnhold::server
