/*
 * Plays small AI graphs, written as JSON text, in a bot's match and judges them by what they leave
 * behind: the bot's state, its units, its configuration or the logged errors. A graph goes in by
 * addGraph or LoadAINode, runs while the match is stepped, and no longer counts in graphsLeft once
 * it has ended. State and mana last from one graph to the next within a test, so a test either
 * sets them anew or relies on the order of its cases. The tests at the end need no match and hold
 * the file formats and the weight arithmetic to exact results.
 */
#include <gtest/gtest.h>

#include "match/ai/graph/AIDataFile.h"
#include "packer/TableSource.h"
#include "support/BotGame.h"
#include "support/TemporaryFolder.h"

namespace tarnhold {
namespace {

namespace AIState = AIConst::AIState;

struct GraphTest : testing::Test, support::BotGame {
    // Which way a condition goes; `change` may alter its node.
    bool holds(const std::string& test, const std::function<void(AINode&)>& change = [](AINode&) {}) {
        // Both branches set a state, so the answer does not depend on the state that an earlier
        // call left behind.
        StorageData graph = JSONSerializer::FromJsonStorageData(
            graphText(R"({"if": ")" + test + R"(", "do": "ChangeAIState Offense", "else": "ChangeAIState Defense"})"));
        // The change works on the last node of the parsed graph, which has to be the condition for
        // the symbols set below to count.
        change(*graph.nodes.back());
        bot().getAIManager().LoadAINode("test", JSONSerializer::ToJsonStorageData(graph));
        step(3);
        // Without this check a graph that got stuck would look like a condition that fails.
        EXPECT_EQ(graphsLeft(), 0u);
        return bot().getAIState() == AIState::Offense;
    }
};

// A server that delivers whatever a test likes.
struct HostileFiles : MatchServices {
    std::map<std::string, std::string> delivered;
    std::string loadAIFile(const BattleAIDataFile& file) const override {
        // A name that was not delivered makes at() throw, which is how the file "missing" fails.
        // The key has to be the one that the tests encode with.
        return AIDataFile::decode(delivered.at(file.file_name), "key");
    }
};

TEST_F(GraphTest, ConditionsCompareTheRightSideWithTheLeft) {
    startBlank();
    // The node asks whether the right side is less than the left: 3 < 5 holds, and 3 > 5 on the
    // next line does not. Symbol 6 gives false even for equal sides.
    EXPECT_TRUE(holds("5 == 3", [](AINode& node) { node._selected_con_symbol = AIConst::ConditionSymbol::Less; }));
    EXPECT_FALSE(holds("5 == 3", [](AINode& node) { node._selected_con_symbol = AIConst::ConditionSymbol::Great; }));
    EXPECT_FALSE(holds("5 == 5", [](AINode& node) { node._selected_con_symbol = 6; }));
    // The cards give the cases their numbers: the bot's tank is 101, the opponent's flyer is 107
    // and makes the opponent the one with an air unit.
    unlock(1, tank);
    unlock(0, flyer);
    // The order counts: "5 > 5" goes to the else branch and leaves Defense, which the next case
    // asks for. Written tests read from left to right, unlike the symbols set in the node above.
    const std::pair<std::string, bool> cases[] = {
        {"5 >= 5", true},
        {"5 > 5", false},
        {"AIState == Defense", true},  // as the case before has left it
        {"AI_Tier < 2", true},
        {"AI_RemainCardSlot == 5", true},
        {"AI_CoolTime_Spell == 10", true},
        {"User_Have_AirUnit > AI_Have_AirUnit", true},
        {"AI_UnlockCard_ID == 101", true},
        {"107 == AI_UnlockCard_ID", false},
        {"107 == User_UnlockCard_ID", true},
        {"AI_AISide_EmptyMine_Count == 4", true},
        {"AI_Immediately_Build_Mine_Count == 2", true},
        {"Coop_WaveSequence != 0", false},
    };
    for (const auto& [test, expected] : cases) EXPECT_EQ(holds(test), expected) << test;
}

TEST_F(GraphTest, AGraphWaitsForItsDelayAndStartsOverAfterItsPause) {
    startBlank();
    addGraph(R"(["ChangeAIState Offense", "DelayFrame 2", "ChangeAIState Defense"])", 3);
    // Counts the frames until the state changes and stops right there, so a second call can go on
    // with the next state. The limit of 100 ends the test if the state stays for good.
    const auto framesIn = [&](int state) {
        int frames = 0;
        for (; bot().getAIState() == state && frames < 100; step()) ++frames;
        return frames;
    };
    // framesIn returns 0 for a state that is not yet reached, so the graph first gets a step to
    // set Offense.
    step();
    // Ten frames make a second: a delay of 2 is 20 frames and a pause of 3 is 30, each with about
    // three more for the steps between.
    EXPECT_NEAR(framesIn(AIState::Offense), 23, 1);
    EXPECT_NEAR(framesIn(AIState::Defense), 33, 1);
}

TEST_F(GraphTest, RandomChoicesFollowTheirWeights) {
    startBlank();
    // The value has spaces, a plus sign and an exponent, and must still be read as a number above
    // zero.
    bot().getAIManager().LoadAIConfig("odds", R"({"config_array": [{"key": "often", "value": " +9e-1 "}]})");
    // Each text is spliced in after an opened "chance" and ends with another one open, which the
    // shared tail closes with Defense. An unknown key must weigh nothing, and 0.3 between two
    // zeros must win although the sum is not 1.
    for (const std::string way :
         {R"("often", "do": "ChangeAIState Offense"}, {"chance": "unknown")",
          R"(0, "do": "ChangeAIState Normal"}, {"chance": 0.3, "do": "ChangeAIState Offense"}, {"chance": 0)"}) {
        for (int round = 0; round < 10; ++round) {
            // Starting from Normal shows up a draw that chose nothing as well as one that chose
            // the Normal of weight 0.
            bot().setAIState(AIState::Normal);
            addGraph(R"({"draw": [{"chance": )" + way + R"(, "do": "ChangeAIState Defense"}]})");
            step(10);
            EXPECT_EQ(bot().getAIState(), AIState::Offense) << way;
        }
    }
}

TEST_F(GraphTest, TwoGraphsThatAskForOneTacticAreBothAnswered) {
    startBlank();
    unlock(1, swarm);
    for (const std::string process : {R"("EarlyRush")", R"("UseEmoticon")"}) {
        // Without mana the rush cannot be paid, so the first graph is still waiting when the
        // second asks for the same tactic.
        setMana(0);
        addGraph(process);
        // The emoticon gets no such steps, so there both graphs ask at once.
        if (process.find("Rush") != process.npos) step(5);  // it waits for mana in its slot
        addGraph(process);
        step(2);
        setMana(150);
        step(10);
        EXPECT_EQ(graphsLeft(), 0u) << process;
    }
    EXPECT_GT(botsCount(swarm), 0);
}

TEST_F(GraphTest, AReservedTacticIsGivenUpAfterFifteenSeconds) {
    startBlank();
    addGraph(R"("UpgradeTier")");
    int frames = 0;
    // The mana is taken away again before each step, so the upgrade can never be paid and the
    // graph can end only by giving up. At ten frames a second, 15 seconds are 150 frames, and one
    // more sees it gone.
    for (; graphsLeft() > 0 && frames < 200; ++frames, step()) setMana(0);
    EXPECT_NEAR(frames, 151, 1);
}

TEST_F(GraphTest, ABadConfigurationChangesNothingAndHoldsNobodyUp) {
    startBlank();
    LogicAIManager& tuning = bot().getAIManager();
    const float ratio = tuning.ai_mana_capacity_ratio;
    // A key that comes twice is refused with an exception instead of one entry replacing the
    // other.
    EXPECT_THROW(tuning.LoadAIConfig("twice", R"({"config_array": [{"key": "a", "value": "1"}, {"key": "a"}]})"),
                 Error);
    // Neither 7 nor -1 names a configuration here. Both steps must pass without effect, and the
    // graph must still come to its end.
    addGraph(R"(["ChangeConfig 7", "ChangeConfig -1"])");
    step(6);
    EXPECT_EQ(graphsLeft(), 0u);
    EXPECT_EQ(tuning.GetConfigValue("ai.mana_capacity_ratio"), ratio);

    // Here just one key of its kind is set. The questions must still get plain answers: tier 2 for
    // 3, and a hero value of 0 for 1.
    tuning.LoadAIConfig("crossed", R"({"config_array": [{"key": "mana_revaluation_tier2", "value": "2"}]})");
    tuning.UpdateAIConfig();
    EXPECT_EQ(tuning.getManaRevaluationTier(3), 2);
    EXPECT_EQ(tuning.heroManaValue(1), 0);
}

TEST_F(GraphTest, HostileFilesAreLoggedAndTheMatchIsPlayed) {
    // Alters a graph after it has been parsed, which gives files that graphText would not write by
    // itself, such as two nodes with one id.
    const auto changed = [](const std::string& steps, const std::function<void(StorageData&)>& change) {
        StorageData graph = JSONSerializer::FromJsonStorageData(graphText(steps, 1));
        change(graph);
        return JSONSerializer::ToJsonStorageData(graph);
    };
    const auto server = makeShared<HostileFiles>();
    const auto config = makeShared<BattleAIConfig>();
    const auto list = [&](auto& names, const std::string& name) {
        names.push_back(makeShared<BattleAIDataFile>(name));
    };
    // A map goes through its names in alphabetical order, and the list of blamed files at the end
    // relies on that.
    for (const auto& [name, text] : std::map<std::string, std::string>{
             {"bomb", std::string(20'000'000, ' ')},
             {"deep", std::string(500'000, '[')},
             {"empty", "{}"},
             {"huge id", R"({"node_array": [{"id": 1e300}]})"},
             {"twins", changed(R"("BuildMine")", [](StorageData& g) { g.nodes.back()->id = g.nodes.front()->id; })},
             {"dangling", changed(R"("BuildMine")", [](StorageData& g) { g.connection_lines[0]->id_end = INT32_MIN; })},
             // These break no rule.
             {"circle", changed(R"({"if": "1 == 1"})", [](StorageData& g) { g.connection_lines[0]->id_end = 1000; })},
             {"for ever", graphText(R"(["DelayFrame 1e300", "Surrender"])")},
             {"sound", graphText(R"(["RegisterUnitCard 100", "DelayFrame 9", "NormalOffense", "NewOffense"])", 5)},
         }) {
        server->delivered[name] = AIDataFile::encode(text, "key");
        list(config->logic_list, name);
    }
    // Sixty characters of a sound file are a beginning without its end. This file and the missing
    // one are listed after the map, so they are also blamed last.
    server->delivered["cut"] = server->delivered["sound"].substr(0, 60);
    for (const char* name : {"cut", "missing"}) list(config->logic_list, name);
    // 1e300 is far beyond what a float can hold. The parameter file must still load without being
    // blamed.
    StorageConfigData absurd;
    for (const char* key : {"Mana_Spend_For_Attack_Tier1", "ai.deploy_width_tier_1", "ai.deploy_y_deviation"})
        absurd.AddData(key, "1e300", "");
    server->delivered["absurd"] = AIDataFile::encode(JSONSerializer::ToJsonConfigData(absurd), "key");
    list(config->param_list, "absurd");

    // The services and the member's settings have to be in place before the room is made, because
    // the files are loaded from there.
    start(balance::MatchMode{.prepare = [&](LogicMatchRoomCreateInfo& info) {
        info.setServices(server);
        info.getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        info.getMatchStartMember(1)->bot_difficulty = 2;
        info.getMatchStartMember(1)->ai_config = config;
    }});
    step(4000);
    // The bot wins, so the sound graph was played in spite of its neighbours, and the Surrender
    // behind the endless delay was not reached.
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    std::vector<std::string> blamed;
    // The name of the file starts after nine characters and goes up to the first colon.
    for (const std::string& error : errors) blamed.push_back(error.substr(9, error.find(':') - 9));
    EXPECT_EQ(blamed,
              (std::vector<std::string>{"bomb", "dangling", "deep", "empty", "huge id", "twins", "cut", "missing"}));
}

TEST_F(GraphTest, TrainingPlaysByThePackageAndStartsWithTheSecondConfiguration) {
    struct Package : bots::BotFiles {
        using BotFiles::BotFiles;
        // "timid" has index 0 and "bold" index 1: the match starts with "bold", and ChangeConfig 0
        // leads to "timid".
        std::optional<LocalAIData> localAIData() const override { return {{{"growth", ""}, {"timid", "bold"}}}; }
    };
    start(balance::withBot({GameConst::MatchType::training}, makeShared<Package>(support::sourceFile("data")), {}));
    EXPECT_EQ(graphsLeft(), 1u);
    EXPECT_EQ(bot().getAIManager().config_name, "bold");
    addGraph(R"("ChangeConfig 0")");
    step(50);
    EXPECT_EQ(bot().getAIManager().config_name, "timid");
    EXPECT_EQ(ai::unlockCount(bot().getCardDeck()), 1);
}

TEST(GraphFiles, KeepTheirShape) {
    // The sum multiplies by 31 before it adds the next character: (97 * 31 + 98) * 31 + 99 =
    // 96354.
    EXPECT_EQ(AIDataFile::checksum("abc"), 96354);
    const std::string text = support::BotGame::graphText(R"({"if": "AI_Mana >= 80", "do": "UpgradeTier"})");
    // Reading and writing must give the same text to the letter, including the order of fields.
    EXPECT_EQ(JSONSerializer::ToJsonStorageData(JSONSerializer::FromJsonStorageData(text)), text);
    EXPECT_TRUE(text.ends_with(R"({"id_connection":4,"id_start":1001,"id_end":4000}]})")) << text;
    // The three mistakes are an unknown process, a condition without a comparison and a misspelt
    // key.
    for (const char* wrong : {R"("BuildMines")", R"({"if": "AI_Mana 80"})", R"({"iff": "1 == 1"})"})
        EXPECT_THROW(support::BotGame::graphText(wrong), packer::SourceError) << wrong;

    EXPECT_EQ(JSONSerializer::ToJsonArray(std::vector{1, 2}), R"({"array":[1,2]})");
    EXPECT_EQ(JSONSerializer::FromJsonDictionary<float>(R"({"items": [{"key": "a", "value": 2}]})").at("a"), 2);
    // A repeated key is an error in a dictionary too, so no entry is lost in silence.
    EXPECT_THROW(JSONSerializer::FromJsonDictionary<int>(R"({"items": [{"key": "a"}, {"key": "a"}]})"), KeyError);

    const support::TemporaryFolder home;
    const JSONSerializer folder(home.path);
    folder.Save("nodes", JSONSerializer::FromJsonStorageData(text).nodes);
    // The condition graph above consists of four nodes.
    EXPECT_EQ(folder.Load("nodes").value().size(), 4u);
    folder.DeleteFile("nodes");
    // Loading what does not exist gives an empty optional and no exception.
    EXPECT_FALSE(folder.Load<AINode>("nodes"));
}

TEST(GraphFiles, AnEditedWeightLeavesTheOthersWhatFits) {
    AINode node;
    for (const char* weight : {"0.5", "0.3", "0.4", "0.1"}) {
        const auto point = makeShared<AIConnectionPoint>();
        point->Init(node, 0, AIConnectionPointType::Out);
        node.list_point.emplace_back(point)->text_value = weight;
    }
    // The edited point keeps 0.5, which leaves 0.5 for the others in their order: 0.3 fits, 0.4 is
    // cut to the remaining 0.2, and nothing is left for 0.1.
    node.list_point[0]->DivisionValue();
    std::string weights;
    for (const auto& point : node.list_point) weights += point->text_value + " ";
    EXPECT_EQ(weights, "0.5 0.3 0.2 0 ");
}

}  // namespace
}  // namespace tarnhold
