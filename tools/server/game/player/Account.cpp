// The account, its settings and logs.
#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/MatchConfigKeys.h"
#include "core/constants/NetConst.h"
#include "core/text/Text.h"
#include "core/text/WhiteSpace.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/store/RefConfig.h"
#include "server/game/Rewards.h"
#include "server/game/player/Mail.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// Answers requests about a player's own account, such as name, hero, agreements, country, social
// binding, coupon and times left. A handler reads the request, throws a Refusal with an error code
// when a condition fails, and otherwise writes the player's rows or puts values into the answer.
// addAccount ties the handlers to request names. Some pieces are shared: tellMatchSchedule serves
// both login and content refresh, and the time that changeCountry stores is read again by
// CountryCodeChangeCheck.
void rename(GameCall& call) {
    const auto config = [&](int key) { return call.server.setting<RefCommonConfig>(key); };
    const std::string name = call.request.text("name");
    // The length is counted in UTF-16 units, not in bytes, so a character outside the basic plane
    // counts as two.
    if (name.empty() || !isPlainName(name) ||
        std::ssize(toUtf16(name)) > config(GameConst::ConfigKey::user_name_max_length))
        throw Refusal(INVALID_PARAM);
    // Asking for the name one already has ends here, before the search for its owner could come
    // upon this same player, and before a free rename or cash is used up.
    if (name == call.player.game().text("name")) return;
    if (call.server.playerNamed(name)) throw Refusal(ALREADY_COMPLETED);
    call.player.game().set("name", name);
    // With rename_count at 2 this rename costs nothing and leaves 1. At 0 the counter stays as it
    // is and the configured price is paid in cash.
    if (call.player.game().integer("rename_count") > 0)  // free ones left
        call.player.game().add("rename_count", -1);
    else
        pay(call, GameConst::RewardType::cash, config(GameConst::ConfigKey::rename_cost));
}

// Friendly matches lend some heroes from a league on.
bool isLent(GameCall& call, int hero) {
    // The lambda serves twice: as the projection that turns the listed config keys into the hero
    // ids behind them, and as a plain lookup of the least league.
    const auto config = [&](int key) { return call.server.setting<RefMatchConfig>(key); };
    // Three things must hold: the hero is among the configured ones, it is a hero at all, and the
    // highest league the player has reached is at least the configured one. Having been there once
    // is enough.
    return std::ranges::count(Const::MatchConfig_Casual_EarlyAccessCards, hero, config) && call.server.isHero(hero) &&
           call.player.rows.row("/user/league").integer("total_season_max_league_ref_id") >=
               config(Const::MatchConfig_Early_Access_Card_Min_League_ID);
}

void changeHero(GameCall& call) {
    const int hero = call.request.integer("hero");
    constexpr int random_hero = 0;
    // The 0 for a random hero has no card row, so it must pass before the ownership check. Other
    // ids need a card of the player's own or a lent hero.
    if (hero != random_hero && !call.player.rows.find("/user/card", hero) && !isLent(call, hero))
        throw Refusal(INVALID_PARAM);
    call.player.game().set("hero", hero);
}

void agree(GameCall& call) {
    // The request carries the whole set: the six columns are written together, not just the one
    // that changed.
    SyncRow& agreement = call.player.rows.row("/user/agreement");
    for (const char* choice :
         {"privacy_policy_revision", "push", "nighttime_push", "under_sixteen", "birth_day", "targeting_ad"})
        agreement.set(choice, call.request.number(choice));
}

// Once a month.
void changeCountry(GameCall& call) {
    SyncRow& system = call.player.rows.row("/user/system");
    // The moment itself is already allowed: with 1000 stored, a call at 999 is refused and one at
    // 1000 goes through.
    if (call.now() < system.number("next_cc_change_time")) throw Refusal(NOT_YET);
    call.player.game().set("user_cc", call.request.text("cc"));
    system.set("next_cc_change_time", call.now() + Clock::month);
}

// The social account leads back to this player from then on, unless it leads to another one.
void bindAccount(GameCall& call) {
    const std::string social_id = call.request.text("fb_id");
    if (social_id.empty()) throw Refusal(INVALID_PARAM);  // the players without one have it in common
    if (call.request.text("uuid") != call.player.access_key) throw Refusal(INVALID_AUTH);
    // Looks through the players one by one. The player's own entry is passed over, so binding the
    // same social account again succeeds.
    for (auto& [id, other] : call.server.players()) {
        if (other.social_id != social_id || id == call.player.user_id) continue;
        // The conflict goes out as a result in the answer and not as a Refusal, because the client
        // is also told which player holds the binding. The return below leaves both players'
        // bindings as they were.
        call.answer.put("result", ALREADY_BINDED_ACCOUNT);
        call.answer.put("castlelevel", other.game().integer("castle_level"));
        call.answer.put("nickname", other.game().text("name"));
        call.answer.put("facebook_bind", id);
        call.answer.put("global_login_accesskey", other.access_key);
        return;
    }
    call.player.social_id = social_id;
}

void withdraw(GameCall& call) {
    // The hooks run while the player is still in the table, so that they can work with its data.
    // The erase has to stay last.
    for (const auto& field : call.server.on_withdraw) field(call);
    call.server.players().erase(call.player.user_id);
}

void registerWithCommunity(GameCall& call) {
    if (call.player.game().flag("naver_plug_registered")) throw Refusal(ALREADY_COMPLETED);
    call.player.game().set("naver_plug_registered", true);
}

// There is one code, good once for each player.
void useCoupon(GameCall& call) {
    if (call.request.text("value") != "WELCOME") throw Refusal(INVALID_PARAM, "not exists");
    // The note under key 0 is what marks the coupon as used; it is looked for before anything is
    // given.
    if (call.player.notes.find("/coupon", 0)) throw Refusal(INVALID_PARAM, "used coupon");
    call.player.notes.add("/coupon", 0, rowOf({{"used", true}}));
    // The 500 gold goes out as the attachment of a mail and is not added to the player's coins
    // here.
    sendMail(call.server, call.player,
             {Const::MailType_Coupon, {{GameConst::RewardType::gold, 0, 500}}, "Welcome to Tarnhold"});
}

// Matches of three against three are always open.
void tellMatchSchedule(GameCall& call) {
    constexpr int always_open = 2;
    // The table has a single row. Clock::month is put in as a span of time, without call.now()
    // added, unlike the moment that changeCountry stores.
    call.answer.put("client_match_schedule", tableText({rowOf({{"match_type", GameConst::MatchType::team_3v3},
                                                               {"status", always_open},
                                                               {"next_refresh_remian_time_tick", Clock::month}})}));
}

void tellRemainingTime(GameCall& call) {
    const auto is_asked = [&](const auto& entry) {
        return entry.second->content_type == call.request.integer("content_type");
    };
    // The content type is checked against the schedule and then plays no further part: the time
    // told is that of the season for whichever type was asked.
    if (std::ranges::none_of(call.server.rows<RefSchedule>(), is_asked)) throw Refusal(INVALID_CONTENT_TYPE);
    call.answer.put("remain_time", timeLeftOfSeason(call.server));
}

}  // namespace

// Registers the handlers above and some short ones written in place. The lambdas capture nothing
// and reach the server through the call.
void addAccount(GameServer& server) {
    server.on("RenameUser", rename);
    server.on("ChangeHero", changeHero);
    server.on("ChangeAgreement", agree);
    server.on("BindAccount", bindAccount);
    server.on("Withdraw", withdraw);
    server.on("NaverPLUG_Register", registerWithCommunity);
    server.on("Schedule_GetRemainTime", tellRemainingTime);
    // There is no push service here, and no other publisher's accounts.
    server.on({"Firebase_Send", "Kelmora_CheckLogin", "Kelmora_Account_Link_Reward"},
              [](GameCall&) { throw Refusal(INVALID_CONDITION); });

    server.on("CountryCodeChange", changeCountry);
    server.on("CountryCodeChangeCheck", [](GameCall& call) {
        const std::int64_t next = call.player.rows.row("/user/system").number("next_cc_change_time");
        // The client gets a span, held at 0 once the moment has passed: with 1000 stored and the
        // time at 1200 it is told 0, not -200. The explicit 64-bit zero gives std::max two
        // arguments of one type.
        call.answer.put("remain_tick", std::max(next - call.now(), std::int64_t{0}));
    });
    server.on("TutorialStepSequence_Save", [](GameCall& call) {
        call.player.rows.row("/user/tutorial").set("step_seq", call.request.number("seq"));
    });
    server.on("RegistEmail", [](GameCall& call) {
        // The email type is both the key of the row and a column in it.
        const int type = call.request.integer("email_type");
        call.player.rows.add("/user/email", type,
                             rowOf({{"email_type", type}, {"email_address", call.request.text("email_address")}}));
    });
    server.on("UseCoupon", useCoupon);

    // Nobody is kept out.
    server.on("QueryExcludedCardList", [](GameCall& call) { call.answer.put("list_result", tableText({})); });

    server.on("LoadRuntimeDatas", [](GameCall& call) {
        call.answer.put("runtime_snapshots", call.server.pushed().snapshots(call.request.integer("type_mask")));
    });

    // At login the schedule is sent unasked; the entry below lets the same function answer a
    // refresh.
    server.on_login.push_back(tellMatchSchedule);
    server.on_refresh[GameConst::TimeBasedContentType::match_schedule] = tellMatchSchedule;
    server.on("TimeBasedContent_Refresh", [](GameCall& call) {
        // The lobby asks this again and again, and so finds back to what the player owns after an answer that was lost.
        tellAgain({"/user/game", "/user/coin"})(call);
        call.answer.put("remain_time", timeLeftOfSeason(call.server));
        // The request's value is a mask of content bits, tested against the keys of on_refresh. A
        // value of 5 runs the refreshers registered under 1 and 4 but not one under 2, so a key
        // must be a bit of its own.
        for (const auto& [content, refresh] : call.server.on_refresh)
            if (call.request.number("value") & content) refresh(call);
    });

    // Taken notice of; the answer says nothing more.
    server.on(
        {"CheckSession", "Relogin", "LCID_Changed", "Client_Log", "Client_Log_Statistics", "Firebase_RegisterToken"},
        [](GameCall&) {});
}

}  // namespace tarnhold::server
