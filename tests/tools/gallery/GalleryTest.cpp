/*
 * Checks the gallery's inspection by spoiling a working screen in one way at a time and expecting
 * one report about it. Each row of the table becomes a test: its entry opens the screen, waits
 * until it settles and plants the fault, and inspect() returns what it found. A separate test
 * checks that screens without an entry are listed.
 */
#include "gallery/Gallery.h"

#include <gtest/gtest.h>

#include "engine/picture/Pictures.h"
#include "support/TemporaryFolder.h"
#include "ui/framework/Kit.h"
#include "ui/startup/UIAgreementOption.h"

namespace tarnhold::gallery {
namespace {

using Screen = UIAgreementOption;

// The name becomes part of the test's name, so it must be unique and made of letters, digits and
// underscores. The last field is only a part of the expected report.
struct PlantedFault {
    const char* name;
    void (*plant)(Screen& screen);
    const char* says;
};

Ref<Node> closeButton(Screen& screen) {
    return screen.node()->find("window/close");
}

// The tests are counted from this array, so a new row is run without any other change. The
// functions capture nothing, which lets them be plain function pointers.
const PlantedFault planted_faults[] = {
    {"error", [](Screen&) { logError("planted"); }, "planted"},
    {"text", [](Screen& s) { s.txt_title->setKey("NO_SUCH_KEY"); }, "no text for NO_SUCH_KEY"},
    {"drawing", [](Screen&) { engine::spriteNamed("no_such_drawing"); }, "no_such_drawing"},
    {"sound", [](Screen&) { SoundControl::PlayGroupSound("snd_ui_outgame.none"); }, "no sound for"},
    {"cut_off", [](Screen& s) { s.txt_title->text = std::string(200, 'W'); }, "is cut off"},
    {"format", [](Screen& s) { s.txt_title->text = "{0} gold"; }, "unfilled format"},
    {"off_screen", [](Screen& s) { closeButton(s)->setAnchoredPosition({-100, 1000}); }, "can't be hit at 540 x 960"},
    {"covered",
     [](Screen& s) {
         // The cover takes the button's world position, since the two may have different parents,
         // and its image then lies over the button.
         const Ref<Node> cover = Node::make("cover", s.node());
         cover->setSize({60, 60});
         cover->setWorldPosition(closeButton(s)->worldPosition());
         cover->add<Image>();
     },
     "can't be hit"},
    {"hidden", [](Screen& s) { s.HideNLockAni(); }, "isn't shown"},
};

struct Gallery : testing::TestWithParam<int> {};

TEST_P(Gallery, FindsAPlantedFault) {
    const PlantedFault& planted = planted_faults[GetParam()];
    // The fault is planted after settling, so that the opening of the screen can't undo it. The
    // references captured here stay valid because inspect() is called within the test.
    const Entry entry{"UIAgreementOption", [&](Robot& robot) {
                          Screen::instance()->Play(Screen::terms_of_service);
                          robot.settle();
                          planted.plant(*Screen::instance());
                      }};
    const support::TemporaryFolder folder;
    const std::vector<std::string> faults = inspect(entry, folder.path);
    // Exactly one fault also shows that the rest of the screen gives no report. It must be an
    // ASSERT, as the next line reads the first element.
    ASSERT_EQ(faults.size(), 1u) << testing::PrintToString(faults);
    EXPECT_NE(faults[0].find(planted.says), std::string::npos) << faults[0];
}
INSTANTIATE_TEST_SUITE_P(, Gallery, testing::Range(0, static_cast<int>(std::size(planted_faults))),
                         [](const auto& info) { return planted_faults[info.param].name; });

TEST(GalleryEntries, AScreenWithoutOneIsFound) {
    Entries entries;
    // Only the name matters here, so the entry has nothing to run.
    entries.add("UIStartup", {});
    const std::vector<std::string> lacking = screensWithoutEntry(entries);
    EXPECT_EQ(std::ranges::count(lacking, "UIIntro"), 1);
    EXPECT_EQ(std::ranges::count(lacking, "UIStartup"), 0);
}

}  // namespace
}  // namespace tarnhold::gallery
