/*
 * Checks the helpers for finding nodes by name and for running clips, downloads and jobs as
 * routines. The routines are started on the root node and advance only while the world is stepped,
 * so a test starts them, runs the world and then looks at what their callbacks have noted.
 */
#include <gtest/gtest.h>

#include "core/codec/JsonObject.h"
#include "engine/animation/Animator.h"
#include "engine/loop/AsyncJobRoutine.h"
#include "engine/loop/Clocks.h"
#include "engine/loop/RoutineUtility.h"
#include "engine/scene/SceneUtility.h"
#include "engine/storage/Files.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

TEST(SceneUtilities, FindNodesByName) {
    support::World world;
    const Ref<Node> top = Node::make("top"), arm = Node::make("Arm", top), inner = Node::make("Arm_tip", arm),
                    leg = Node::make("leg", top);
    // Case doesn't matter. Arm_tip is a grandchild of top and is found only when a further level
    // is allowed.
    EXPECT_EQ(TOVAUtility::FindChildByName(top, "arm_TIP", 1), inner);
    EXPECT_FALSE(TOVAUtility::FindChildByName(top, "arm_TIP"));
    // The deep search accepts a part of a name, and it begins with the node it is given: "to"
    // finds top itself.
    EXPECT_EQ(TOVAUtility::FindChildDeep(top, "TIP"), inner);
    EXPECT_EQ(TOVAUtility::FindChildDeep(top, "to"), top);
    // Each name yields its first match, so "Arm" gives arm but not Arm_tip, and an empty name
    // gives nothing.
    EXPECT_EQ(TOVAUtility::FindChildDeepAll(top, std::vector<std::string>{"", "Arm", "eg"}), (std::vector{arm, leg}));
    std::vector<Ref<Node>> found;
    EXPECT_TRUE(TOVAUtility::TryGetValue(top, "Arm", found));
    EXPECT_EQ(found, (std::vector{arm, inner}));
}

TEST(RoutineUtilities, OnlyRealTimeEndsAClipInAPause) {
    support::World world;
    std::string ended;
    const auto animator = [] {
        const Ref<Animator> made = Node::make("moved")->add<Animator>();
        made->onMember("open", readCommentedJson(R"({"length": 0.5, "keys": {"@x": "0:0 0.5:10"}})"));
        return made;
    };
    const Ref<Animator> in_game_time = animator(), in_real_time = animator();
    // A scale of 0 halts the game's time. The clip of 0.5 s then ends only for the routine that
    // goes by real time, and the other one ends after the scale is back at 1.
    TimeScaleControl::setScale(1, 0);
    start(root(), TOVAUtility::AnimationSimplePlay(in_game_time, "open", [&] { ended += "game "; }));
    start(root(), TOVAUtility::AnimationPlay(in_real_time, "open", [&] { ended += "real "; }));
    // An unknown clip must still report its end, or whoever waits for it would wait forever. It
    // does so first, having nothing to play.
    start(root(), TOVAUtility::AnimationPlay(in_real_time, "unknown", [&] { ended += "none "; }));
    world.run(1);
    EXPECT_EQ(ended, "none real ");
    EXPECT_EQ(in_real_time->node()->position().x, 10);
    TimeScaleControl::setScale(1, 1);
    world.run(1);
    EXPECT_EQ(ended, "none real game ");
}

TEST(RoutineUtilities, ADownloadWritesOnlyWhatCame) {
    support::World world;
    const std::string source = folders().package + "/source", target = folders().cache + "/target";
    const auto download = [&] {
        // The callback always brings a text, empty on success, so the optional tells "not yet
        // finished" from "finished without an error".
        std::optional<std::string> error;
        start(root(), TOVAUtility::CoDownload("file://" + source, target, [&](const std::string& e) { error = e; }));
        world.waitFor([&] { return error.has_value(); });
        return error.value();
    };
    EXPECT_NE(download(), "");
    // A failed download must not leave an empty target behind, which could pass for a file that
    // has arrived.
    EXPECT_FALSE(files::exists(target));
    files::write(source, "bytes");
    EXPECT_EQ(download(), "");
    EXPECT_EQ(files::read(target), "bytes");
}

TEST(RoutineUtilities, AJobWithoutARoutineTakesAFrame) {
    support::World world;
    const RoutineHandle run = DoRoutine(makeShared<AsyncJob_Bare>(nullptr, nullptr));
    EXPECT_TRUE(run.running());
    world.step();
    EXPECT_FALSE(run.running());
}

}  // namespace
}  // namespace tarnhold::engine
