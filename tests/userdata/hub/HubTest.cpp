/*
 * Checks that a player's synced data follows what the server sends: whole logins, single tables,
 * countdowns, season flags, a change of account and damaged input. A table is JSON text with
 * column names under "c" and rows under "r", and it is addressed by a path such as /user/card.
 * Tests push one with sync(), or change the server's side with give() and arrange() and log in
 * again, and then read the hub. Shared rows taken before a change are read again after it, so many
 * checks rely on rows being updated in place.
 */
#include <random>

#include "HeldRows.h"
#include "core/time/StoppedClock.h"
#include "support/LoggedIn.h"
#include "userdata/cards/CardItem.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchScheduleManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/skins/EmoticonManager_Client.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {
namespace {

struct Hub : support::LoggedIn {
    // Walks the tree depth first and joins the segments on the way down, so "/user" and then
    // "/card" visits "/user/card". An empty segment is the node's own table text, which is why a
    // node can have both a table and children.
    static void eachTable(const SyncData& node, const std::string& path,
                          const std::function<void(const std::string& path, const std::string& text)>& visit) {
        for (const auto& [segment, value] : node.map_data)
            if (segment.empty())
                visit(path, value.get<std::string>());
            else
                eachTable(*node.child(segment), path + segment, visit);
    }
    void eachTableOfLogin(const std::function<void(const std::string&, const std::string&)>& visit) const {
        eachTable(*MsgPackMessageExtention::getSyncData(welcome), "", visit);
    }
    static double seconds(TimeSpan span) { return span.totalSeconds(); }
};

TEST_F(Hub, HoldsEveryRowOfALoginWithTheServersValues) {
    for (const int type : {GameConst::RewardType::gold, GameConst::RewardType::vip_point}) give(type, 5000);
    give(GameConst::RewardType::rune_box, 3, 1);
    endMatch({.match_type = GameConst::MatchType::ranked, .result = server::PlayedMatch::won, .own = {}});
    loginAgain();

    // Paths are looked up with [], so a table that the hub doesn't hold shows up as a wrong count
    // of rows instead of throwing. The ASSERT leaves only the lambda, and the remaining tables are
    // still compared.
    auto held = heldRows();
    int cells = 0;
    eachTableOfLogin([&](const std::string& path, const std::string& text) {
        const JsonTable table(text);
        if (path == "/user/friendshipmatch") return;  // a record of the wire, not a row
        ASSERT_EQ(held[path].size(), table.size()) << path;
        for (std::size_t at = 0; at < table.size(); ++at) {
            // A held row matches when no compared cell differs. Null and object cells are passed
            // over, and the order of rows doesn't matter because every held row of the path is
            // tried.
            const auto sent = [&](const HeldRow& row) {
                for (std::size_t column = 0; column < table.columns().size(); ++column, ++cells) {
                    const JsonCell& cell = table.row(at)[column];
                    if (cell.kind == JsonCell::Kind::null || cell.kind == JsonCell::Kind::object) continue;
                    const auto found = row.find(table.columns()[column]);
                    if (table.columns()[column] == "request_sequence") continue;  // the server's own
                    if (found == row.end()) return false;
                    // The second comparison narrows the number to float first, so that a value
                    // which lost digits in a float still counts as the one sent.
                    if (found->second != (cell.kind == JsonCell::Kind::array ? std::string(cell.json) : cell.text()) &&
                        found->second != numberText(static_cast<float>(cell.number())))
                        return false;
                }
                return true;
            };
            EXPECT_TRUE(std::ranges::any_of(held[path], sent))
                << path << " row " << at << " of " << text.substr(0, 400);
        }
    });
    // Guards against a login with hardly any tables, which would pass the loop without comparing
    // much.
    EXPECT_GT(cells, 500);
}

TEST_F(Hub, RowsChangeInPlaceAndKeepWhatIsTheClientsOwn) {
    // The pointer is kept across the sync, so the new value must arrive in this very object and
    // not in a replacement.
    const Shared<UserGameData> game = hub.game_data();
    const std::int64_t gold = game->gold;
    sync("/user/game", R"({"c":["cash_bought"],"r":[["2000000000"]]})");
    EXPECT_EQ(game->cash_bought, 2'000'000'000);
    EXPECT_EQ(game->gold, gold);  // a single row keeps what has no column

    const Shared<CardItem> card = hub.card_list().at(0);
    const int revision = card->revision;
    // Both rows name the same card, so they are applied one after the other: count ends at 7, not
    // 5, and the revision rises once for each.
    sync("/user/card", formatText(R"({{"c":["ref_id","count"],"r":[[{0},5],[{0},7]]}})", card->ref_id));
    EXPECT_EQ(card->count, 7);
    EXPECT_EQ(card->level, 0);  // one of several doesn't
    EXPECT_EQ(card->revision, revision + 2);
    EXPECT_EQ(card->card_state, GameConst::RefActor::State::normal);
}

// Both changes fall within one second, so 4711 is overtaken by 0 before anything is sent. The run
// of 1.1 seconds reaches just past that delay.
TEST_F(Hub, SendsTheLastHeroOfASecondOnce) {
    const int first = hub.game_data()->hero;
    hub.ChangeHero(4711);
    hub.ChangeHero(0);  // the random one
    EXPECT_TRUE(hub.game_data()->dirty);
    world.run(1.1);
    ASSERT_TRUE(world.waitFor([&] { return !hub.game_data()->dirty; }));
    // Had the hero been 0 from the start, the check of the cell below would prove nothing.
    EXPECT_NE(first, 0);
    EXPECT_EQ(cell("/user/game", "hero"), 0);
}

TEST_F(Hub, CountdownsRunFromTheirOwnAnswer) {
    // Time stands still except in pass(), which makes exact comparisons of seconds possible.
    const StoppedClock clock;
    loginAgain();
    sync("/user/cardpack/slot", R"({"c":["slot_id","slot_status","end_time_remain_tick"],"r":[[1,1,"600000"]]})");
    sync("/user/attendance", R"({"c":["attend_id","next_attend_remain_tick"],"r":[[70,"3600000"]]})");
    const double guard = seconds(hub.league_data_manager()->penalty_guard()->reset_remain_time());
    EXPECT_TRUE(hub.card_pack_manager()->has_in_release());

    pass(11 * Clock::minute);
    // The second answer names only row 71. Row 70 must go on counting from its own answer: 3600000
    // is 60 minutes, less the 11 passed leaves 49. Counted from the newer answer it would show 60
    // again.
    sync("/user/attendance", R"({"c":["attend_id","next_attend_remain_tick"],"r":[[71,"9223372036854775807"]]})");
    EXPECT_TRUE(hub.card_pack_manager()->dic_cardpack_slot.at(1)->is_open());
    EXPECT_FALSE(hub.card_pack_manager()->has_in_release());
    EXPECT_EQ(seconds(hub.attendance_manager()->dic_attendance().at(70)->next_remain_time()), 49 * 60);
    // The largest 64-bit value must stay a very long time and not overflow into the past.
    EXPECT_GT(hub.attendance_manager()->dic_attendance().at(71)->next_remain_time().days(), 10'000);

    // The server's clock has moved with ours.
    EXPECT_EQ(seconds(hub.league_data_manager()->penalty_guard()->reset_remain_time()), guard - 660);
    loginAgain();
    EXPECT_EQ(seconds(hub.league_data_manager()->penalty_guard()->reset_remain_time()), guard - 660);
}

TEST_F(Hub, NoticesANewLeagueSeasonAndKeepsTheRankBefore) {
    // The second rank pushes the first into prev_rank.
    sync("/user/league/rank", R"({"c":["rank"],"r":[[120]]})");
    sync("/user/league/rank", R"({"c":["rank"],"r":[[95]]})");
    EXPECT_EQ(hub.league_rank()->prev_rank, 120);

    // A league row without a season number must not raise the flag; only a different number does.
    sync("/user/league", R"({"c":["cur_point"],"r":[[5]]})");
    EXPECT_FALSE(hub.IsChangeSeason);
    sync("/user/league", R"({"c":["cur_season_seq"],"r":[[99]]})");
    EXPECT_TRUE(hub.IsChangeSeason);
}

TEST_F(Hub, ALoginSetsTheSeasonsTimersAndFlags) {
    EXPECT_FALSE(hub.IsChangeSeason || hub.IsChangeSeasonShop || hub.IsChangeSeasonBattlePass);
    const StoppedClock clock;
    const double left = seconds(hub.RemainNextSeasonTime());
    // More than an hour has to be left, or the pass below would run beyond the season's end.
    EXPECT_GT(left, 3600);
    pass(Clock::hour);
    EXPECT_EQ(seconds(hub.RemainNextSeasonTime()), left - 3600);

    // The flag comes from a difference between two logins, so the server's number is shifted by
    // one before the next. The league's own flag must stay down.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/challengemode").add("season_seq", -1); });
    loginAgain();
    EXPECT_TRUE(hub.IsChangeSeasonChellenge);
    EXPECT_FALSE(hub.IsChangeSeason);
}

TEST_F(Hub, AnotherAccountInheritsNothing) {
    const int emoticon = EmoticonManager_Client::instance()->not_aquried_array().at(0)->emoticon_id();
    const auto trial = [](int gold) {
        return formatText(R"({{"c":["key","card_pack_ref_id","league_ref_id","gold_min"],"r":[[1,7,1,{0}]]}})", gold);
    };
    // The trial table has to be in the answer before SetUserData reads it.
    const auto loginWith = [&](const std::string& trials) {
        welcome = login();
        welcome.put("client_ab_cardpack_result", trials);
        hub.SetUserData(welcome);
    };
    EmoticonManager_Client::instance()->UpdateDeckSlot(3, emoticon);
    give(GameConst::RewardType::gold, 77'000);
    loginWith(trial(10));
    loginWith(trial(20));
    // Within one account the first trial result stands: the login with 20 doesn't replace 10.
    EXPECT_EQ(hub.card_pack_manager()->trialResult(7, 1)->gold_min, 10);
    EXPECT_TRUE(EmoticonManager_Client::instance()->IsDeckRegistered(emoticon));
    // Holds one reference to each of these rows of the first account, to find out later whether
    // anything else still does.
    std::vector<Shared<UserDataBase>> alive{hub.game_data(), hub.agreement(), hub.league(), hub.league_record()};

    HttpClient::forgetAccount();
    loginWith(trial(30));
    EXPECT_EQ(hub.card_pack_manager()->trialResult(7, 1)->gold_min, 30);
    EXPECT_FALSE(EmoticonManager_Client::instance()->IsDeckRegistered(emoticon));
    EXPECT_LT(hub.game_data()->gold, 77'000);
    // Rows made anew have seen few updates; one carried over would have gone on counting.
    hub.eachRow([&](const std::string& path, const UserDataBase& row) { EXPECT_LE(row.revision, 3) << path; });
    // The rows are taken by reference, as a copy would raise the very count being checked. A count
    // above 1 means that something besides this vector keeps the old account's row.
    EXPECT_EQ(std::ranges::count_if(alive, [](const auto& row) { return row.use_count() > 1; }), 0);
}

TEST_F(Hub, ATableThatDoesNotDecodeIsLoggedAndTheOthersGoOn) {
    // The node gets a sound child table and, as its own, a text cut off in the middle of a row.
    // Next to it stand a number where a node belongs and a sound table, and both sound ones must
    // still arrive.
    const auto coin = treeOf("/rarity", R"({"c":["rarity","mystic_essence"],"r":[[4,9]]})");
    coin->map_data.add("", R"({"c":["card_piece"],"r":[[5)");
    const auto user = makeShared<SyncData>(), tree = makeShared<SyncData>();
    user->map_data.add("/coin", coin);
    user->map_data.add("/unknown", 7);
    user->map_data.add("/tutorial", treeOf("", R"({"c":["step_seq"],"r":[[3]]})"));
    tree->map_data.add("/user", user);

    const support::LogLines log;
    hub.SyncData(tree);
    EXPECT_EQ(log.count("/user/coin"), 1);
    EXPECT_EQ(hub.coin()->card_piece, 0);
    EXPECT_EQ(hub.coin_manager()->getUserCoinRarity_EssenceCount(4), 9);
    EXPECT_EQ(hub.tutorial()->step_seq, 3);
}

// The field before is decoded ahead of bytes, so a failure in bytes comes when a value for before
// has already been read.
struct RowWithBytes : UserDataBase {
    int before = 1;
    std::vector<std::uint8_t> bytes;
    COLUMNS(RowWithBytes, before, bytes)
};

TEST(SyncedRow, TakesNothingOfARowThatFailsHalfWay) {
    RowWithBytes row;
    EXPECT_THROW(row.Update(JsonTable(R"({"c":["before","bytes"],"r":[[2,"not base 64!"]]})")), Error);
    EXPECT_EQ(row.before, 1);
    EXPECT_EQ(row.revision, 1);
}

TEST_F(Hub, DamagedTreesNeverEndTheGame) {
    const auto sound = heldRows().at("/user/card");
    // Some replacements are of the wrong kind or out of range, others break the JSON itself, such
    // as a lone bracket or quote.
    const char* const junk[] = {"-1", "2147483647", "\"9223372036854775807\"", "null", "[]", "{}", "\"\"", "1e99",
                                "[",  "\""};
    // The fixed seed makes each run deal the same damage.
    std::mt19937 dice(1);
    const support::LogLines log;
    eachTableOfLogin([&](const std::string& path, const std::string& text) {
        for (int round = 0; round < 12; ++round) {
            std::string damaged = text;
            // Rounds deal one to four wounds in turn. Each replaces what stands between two
            // delimiters: in [1,5], begin 0 and end 2 turn the 1 into null and give [null,5].
            for (int wound = 0; wound <= round % 4; ++wound) {
                const std::size_t begin = damaged.find_first_of("[,", dice() % damaged.size());
                if (begin == damaged.npos) continue;
                // Without a closing delimiter find_first_of gives npos, and min cuts that down to
                // the end of the text.
                const std::size_t end = std::min(damaged.find_first_of("],", begin + 1), damaged.size());
                damaged.replace(begin + 1, end - begin - 1, junk[dice() % std::size(junk)]);
            }
            EXPECT_NO_THROW(sync(path, damaged)) << path << " " << damaged;
        }
    });
    EXPECT_FALSE(log.all().empty());
    // A sound login must bring the cards back to exactly what they were before the damage.
    loginAgain();
    EXPECT_EQ(heldRows().at("/user/card"), sound);
}

}  // namespace
}  // namespace tarnhold
