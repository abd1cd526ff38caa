/*
 * Checks which bot the server deals a player and how the client comes by the files that steer it.
 * The bots are taken straight from the server's objects, so no match is played. A bot's ai_config
 * then goes to AIDataFileManager, which works on the loader's node until its callback reports.
 * What the client loads is compared with what the server's own bots load, so both sides have to
 * read the same text.
 */
#include <filesystem>
#include <set>

#include "OnScreen.h"
#include "engine/storage/Files.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/client/files/AIDataLoader.h"
#include "match/client/files/AIFileServices.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {
namespace {

namespace MatchType = GameConst::MatchType;

// From the game server's choice of a bot to the texts of its files.
struct BotFilesTest : OnScreen {
    // The lambda fills member from within arrange, so the bot is dealt for the player as they
    // stand at that moment. Team 1 is the other side; with team 0 the server is asked for a
    // partner.
    MatchStartMember botFor(int match_type, int team = 1) {
        MatchStartMember member;
        arrange(
            [&](server::Dealing& dealing) { member = dealing.server.ai({match_type, team, dealing.player.user_id}); });
        return member;
    }
    // The optional tells "no answer yet" from "answered with false". If the callback does not come
    // in time, the expectation fails and the result counts as false.
    bool prepare(const Shared<BattleAIConfig>& config) {
        std::optional<bool> prepared;
        engine::start(loader, AIDataFileManager::instance()->prepareAIFiles(config, [&](bool ok) { prepared = ok; }));
        EXPECT_TRUE(until([&] { return prepared.has_value(); }));
        return prepared.value_or(false);
    }

    const engine::Ref<TrainingAIDataLoader> loader = engine::Node::make("loader")->add<TrainingAIDataLoader>();
};

TEST_F(BotFilesTest, ABotFitsThePlayerAndItsPlace) {
    for (const int league : {1, 7}) {
        reachLeague(league);
        const MatchStartMember bot = botFor(MatchType::ranked);
        EXPECT_FALSE(bot.user_data->name.empty());
        EXPECT_EQ(bot.user_data->league_id, league);
        EXPECT_EQ(bot.bot_difficulty, 2);
        EXPECT_EQ(bot.ai_config->param_list.at(0)->file_name, league == 1 ? "timid" : "massed");
        // The newest card decides: in league 7 at least one card must be unlocked there and none
        // later.
        int newest = 0;
        for (const auto& card : bot.array_deck) newest = std::max(newest, card->ref_data()->unlock_league_ref_id);
        EXPECT_EQ(newest, league);
    }
    EXPECT_EQ(botFor(MatchType::training).bot_difficulty, 0);
    EXPECT_FALSE(botFor(MatchType::co_op_pve).ai_config);  // the waves

    const MatchStartMember partner = botFor(MatchType::co_op_pve, 0);
    EXPECT_EQ(partner.ai_config->logic_list.at(0)->file_name, "partner");
    const auto isUnit = [](const auto& card) { return card->ref_data()->type == Const::ActorType_Character; };
    EXPECT_EQ(std::ranges::count_if(partner.array_deck, isUnit), 8);
}

TEST_F(BotFilesTest, ABotKeepsUpWithTheCardsThatItsPlayerRaises) {
    // The count goes down only for cards that are no heroes, as && stops before it: shownAfter(1,
    // 4) sets one such card to level 4. Nothing here sets levels back between the calls.
    const auto shownAfter = [&](int raised, int level) {
        arrange([&](server::Dealing& dealing) {
            for (const int card : dealing.server.cardsOfLeague(1))
                if (!dealing.server.isHero(card) && raised-- > 0)
                    dealing.player.rows.row("/user/card", card).set("level", level);
        });
        std::set<int> shown;
        for (const auto& card : botFor(MatchType::ranked).array_deck)
            if (card->ref_data()->tier > 0) shown.insert(card->growth_level());
        return shown;
    };
    EXPECT_EQ(shownAfter(0, 0), std::set({1, 3}));  // rare cards begin there
    EXPECT_EQ(shownAfter(1, 4), std::set({1, 2, 3}));
    EXPECT_EQ(shownAfter(6, 4), std::set({4}));
    reachLeague(7);
    EXPECT_EQ(*shownAfter(0, 0).begin(), 5);       // ahead from the third league on
    EXPECT_EQ(shownAfter(6, 15), std::set({15}));  // though it would be ahead
}

TEST_F(BotFilesTest, FilesAreFetchedOnceAndChecked) {
    const Shared<BattleAIConfig> config = botFor(MatchType::ranked).ai_config;
    BattleAIDataFile& first = *config->logic_list.at(0);
    const std::string path = first.getLocalCachePath(engine::folders().cache);
    engine::files::write(path, "stale");
    // With the sum one too high even the right file cannot match, so preparing fails and the stale
    // file must be gone as well.
    ++first.crc;
    EXPECT_FALSE(prepare(config));
    EXPECT_FALSE(engine::files::exists(path));
    --first.crc;
    ASSERT_TRUE(prepare(config));

    // The server has nothing left to give, so this time success can only come from the cache.
    servers.run([&] { servers.content().files.clear(); });
    AIDataFileManager::initSingleton();
    ASSERT_TRUE(prepare(config));
    EXPECT_EQ(AIFileServices().loadAIFile(first), servers.game().bots().loadAIFile(first));
}

TEST_F(BotFilesTest, TrainingFindsItsFilesInThePackageWhileItsLoaderIsBound) {
    loader->ai_data = {"growth"};
    // Naming the data is not enough: even after a step, nothing is bound before BindAIData.
    world.step();
    EXPECT_FALSE(AIFileServices().localAIData());
    loader->BindAIData();
    const std::string path = LocalAIData::graph_folder + AIFileServices().localAIData().value().GetAIDataNames().at(0);
    EXPECT_EQ(AIFileServices().loadLocalAIFile(path), servers.game().bots().loadLocalAIFile(path));
    loader->UnbindAIData();
    EXPECT_FALSE(AIFileServices().localAIData());
}

}  // namespace
}  // namespace tarnhold
