/*
 * Sets up what a test of the UI needs: the shipped data, the registered types, a UI host and a
 * world in which taps and time are simulated. The fixture is itself the host, so a test steers the
 * framework by overriding host methods. Its constructor starts to collect log lines above info
 * level, and its destructor fails the test if there are some. Screens are built closed, with one
 * button whose presses are counted, so a test can tell whether a tap has got through.
 */
#pragma once

#include <gtest/gtest.h>

#include "balance/HeadlessMatch.h"
#include "engine/device/Device.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "support/SourceFolder.h"
#include "support/World.h"
#include "ui/framework/Kit.h"
#include "ui/framework/RegisterTypes.h"
#include "ui/framework/popups/BackKeyManager.h"

namespace tarnhold {

// A screen that one button fills.
class PlainScreen : public UIWindow<PlainScreen> {
public:
    int taps = 0, backs = 0, hides = 0;

    void OnTap() { ++taps; }
    // Counts before it hides, so that backs shows which of several screens a press of the back key
    // has reached.
    void OnBtnClose() {
        ++backs;
        Hide();
    }
    void OnHideComplete() {
        ++hides;
        Hide();  // changes nothing, and screens do it
    }

    CALLS(PlainScreen, OnHideComplete)
    BUTTONS(PlainScreen, OnTap, OnBtnClose)
};

// The framework with the shipped files and tables. It is the host, and fails a test that logs a warning or an error.
class FrameworkTest : public testing::Test, public UIHost {
protected:
    FrameworkTest() {
        setLogSink([this](LogLevel level, std::string_view line) {
            if (level != LogLevel::info) complaints.append(line).append("\n");
        });
        engine::setFolders({engine::folders().persistent, engine::folders().cache, support::sourceFile("data")});
        // The tables stay loaded between tests, so only the first fixture of a process reads them.
        if (!RefDataManager::ContainsRefData<RefActor>()) balance::loadTables(support::sourceFile("data"));
        StringManager::set_cur_language_type(StringManager::LanguageType::EN);
        ui_framework::registerTypes();
        setUIHost(this);
        BackKeyManager::instance();
    }
    ~FrameworkTest() override {
        EXPECT_EQ(complaints, "");
        // The sink holds this, and the world is destroyed after this body, so the sink has to go
        // first.
        setLogSink({});
        setUIHost(nullptr);
    }

    Ref<PlainScreen> addScreen(bool animated = false) {
        const Ref<Node> node = Node::make("screen");
        // Closed until a test calls Show, which lets it set flags or parents before.
        node->setActive(false);
        node->setSize(engine::least_canvas);
        const Ref<PlainScreen> screen = node->add<PlainScreen>();
        node->add<Image>()->sprite = IconData::GetSprite("lobby_back");
        // The method is bound by its name, so renaming OnTap means changing this string too.
        node->add<Button>()->presses.push_back({screen, "OnTap"});
        if (animated) node->add<PopupAnimation>();
        return screen;
    }
    static Ref<Node> addNode(Float2 position, Float2 size = {40, 40}, Ref<Node> parent = {}) {
        const Ref<Node> node = Node::make("node", parent);
        node->setSize(size);
        node->setAnchoredPosition(position);
        return node;
    }
    bool takesTaps(Ref<PlainScreen> screen) {
        const int before = screen->taps;
        world.tap(screen->node());
        return screen->taps > before;
    }
    void pressEscape() {
        engine::pressKey("Escape");
        world.step();
    }
    // With TARNHOLD_PICTURES set to a folder, what a test has come to can be looked at there.
    void picture(const std::string& name) {
        if (const char* const folder = std::getenv("TARNHOLD_PICTURES"))
            engine::savePicture(folder + ("/" + name + ".png"));
    }

    std::string complaints;
    support::World world;
};

}  // namespace tarnhold
