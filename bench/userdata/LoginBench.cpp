/*
 * Measures how long the client takes to merge the login answer of a very large account, with a
 * plain parse of the same tables as the yardstick. LargeAccount builds the account on a test
 * server, writes its data and its guild's into one tree, puts that tree into the login answer and
 * also gathers the JSON texts in it. MergeLogin feeds the answer to the hub, the other benchmark
 * parses the texts. Building the account is outside both measured loops.
 */
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "refdata/battle/RefActor.h"
#include "server/game/player/Mail.h"
#include "support/LoggedIn.h"

namespace tarnhold {
namespace {

// All cards, 200 mails and a full guild.
struct LargeAccount : support::LoggedIn {
    LargeAccount() {
        // Making the other 49 members changes who is logged in, so the own session is kept and
        // taken up again before the account gets anything. With its founder the guild then has 50.
        const Session own = session();
        std::vector<int> others;
        for (int member = 1; member < 50; ++member) others.push_back(becomeNewPlayer().user_id);
        become(own);
        give(GameConst::RewardType::gold, 1'000'000);
        give(GameConst::RewardType::castle_exp, 1'000'000);
        ask(HttpClient::Guild_Create_CheckName, "Owls");
        // Without the guild the account would be too small for what the benchmark claims to
        // measure, so a refusal ends the run.
        if (ask(HttpClient::Guild_Create_Establish, 1, 2, "Hoot", "", 1, 0, "US").failed()) throw Error("no guild");

        arrange([&](server::Dealing& dealing) {
            server::GameServer& game = dealing.server;
            for (const int id : others) {
                server::Dealing other{game, *game.player(id)};
                enterGuild(other, *guildOf(game, dealing.player), 1);
            }
            for (const int card : game.cardsOfLeague(98)) game.addCard(dealing.player, card, 100);
            for (int mail = 0; mail < 200; ++mail)
                sendMail(game, dealing.player, {Const::MailType_Coupon, {{GameConst::RewardType::gold, 0, 100}}});
            // As a login does, and with all of the guild.
            dealing.player.rows.tellAll(*tree, dealing.now());
            guildOf(game, dealing.player)->rows.tellAll(*tree, dealing.now());
        });
        welcome.put("sync_data", tree);
        welcome.remove(hash31("runtime_snapshots"));  // design tables, not the player's
        collect(*tree);
    }
    // Walks the tree depth first. An empty segment holds a table's JSON text, any other segment
    // leads to a child. Two tables of 300 and 200 characters make `bytes` 500.
    void collect(const SyncData& node) {
        for (const auto& [segment, value] : node.map_data)
            if (segment.empty())
                bytes += tables.emplace_back(value.get<std::string>()).size();
            else
                collect(*node.child(segment));
    }
    // The fixture comes from GoogleTest, whose TestBody is pure virtual; this empty one lets a
    // benchmark create the fixture as a plain object.
    void TestBody() override {}

    Shared<SyncData> tree = makeShared<SyncData>();
    std::vector<std::string> tables;
    std::size_t bytes = 0;
};

// Must take less than a frame, and less than twice as long as the next.
void MergeLogin(benchmark::State& state) {
    LargeAccount account;
    for (auto _ : state) {
        account.hub.SetUserData(account.welcome);
        state.PauseTiming();
        account.news();  // and the answer to what each login asks
        state.ResumeTiming();
    }
    state.counters["bytes"] = static_cast<double>(account.bytes);
}
BENCHMARK(MergeLogin)->Unit(benchmark::kMillisecond)->Iterations(200);

void ParseLoginWithTheJsonLibrary(benchmark::State& state) {
    const LargeAccount account;
    // The result is thrown away, and DoNotOptimize keeps the compiler from dropping the parse
    // along with it.
    for (auto _ : state)
        for (const std::string& table : account.tables) benchmark::DoNotOptimize(nlohmann::json::parse(table));
}
BENCHMARK(ParseLoginWithTheJsonLibrary)->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace
}  // namespace tarnhold
