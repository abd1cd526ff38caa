/*
 * Loads screens from JSON with the styles, templates and frames of the game's own data and checks
 * how they look and behave. A test writes a scene file into the package, makes the screen whose
 * class bears the file's name and steps the world once, after which the fields are bound to the
 * nodes. Taps, a change of language and longer texts are then tried on the result. What the loader
 * finds wrong is gathered by sceneFaults, which must be empty for the complete file.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/picture/Screen.h"
#include "engine/scene/SceneLoader.h"
#include "engine/sound/Sound.h"
#include "engine/storage/Files.h"
#include "engine/text/Translator.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct UIStyled : Component {
    Ref<Button> btn_take;
    Ref<Slider> gauge;
    Ref<Text> txt_note;
    // Each counter goes up by one when the button whose operation it belongs to is clicked.
    int taken = 0, closed = 0;
    void OnBtnTake() { ++taken; }
    void OnBtnClose() { ++closed; }
    FIELDS(UIStyled, btn_take, gauge, txt_note)
    BUTTONS(UIStyled, OnBtnTake, OnBtnClose)
};

// Stands for the framework's, which the template of windows uses.
struct UIVeil : Image {
    FIELDS_OF(UIVeil, Image)
};

// With the styles, shared templates and frames that the game ships.
struct StyleTest : testing::Test {
    support::World world;

    StyleTest() {
        // The loader finds component classes by name, so they have to be registered before a
        // screen is made.
        registerType<UIStyled, UIVeil>();
        for (const std::string part : {"styles.json", "palette.json", "templates/shared", "pictures/frames"}) {
            const std::filesystem::path to = folders().package + "/" + part;
            create_directories(to.parent_path());
            // Without options, copy takes the files directly in a folder and leaves out its
            // subfolders.
            std::filesystem::copy(support::sourceFile("data/" + part), to);
        }
    }
    // A test's translator may refer to that test's local variables, so it can't stay set.
    ~StyleTest() override { setTranslator({}); }

    Ref<UIStyled> screen(const std::string& text) {
        files::write(folders().package + "/scenes/lobby/UIStyled.json", text);
        const auto made = makeScreen<UIStyled>();
        world.step();
        return made;
    }
    // A file without faults: it names the three fields, and both operations have a button,
    // OnBtnClose through the popup template. The other tests change this screen or leave parts of
    // it out.
    Ref<UIStyled> whole() {
        return screen(R"({ "@like": "templates/popup", "$title": "TITLE",
            "btn_take": { "@like": ".green", "key": "TAKE" },
            "gauge": { "@like": ".gauge", "value": 0.25 },
            "txt_note": { "@like": ".label", "@rect": [0, 0, 100, 20], "key": "NOTE" },
            "@under": [ { "@like": ".well", "@name": "well", "@rect": [0, 0, 300, 100] } ],
            "@more": [ { "@like": ".icon", "@rect": [0, 0, 40, 40], "sprite": "check" } ] })");
    }
};

TEST_F(StyleTest, DecorationAndGaugesLetTouchesThrough) {
    const auto made = whole();
    EXPECT_EQ(sceneFaults(), std::vector<std::string>());
    world.tap(made->btn_take->node());
    EXPECT_EQ(made->taken, 1);
    EXPECT_EQ(made->gauge->get(), 0.25f);
    EXPECT_FALSE(made->gauge->handle);
    world.tap(made->node()->find("window/close"));
    EXPECT_EQ(made->closed, 1);
    // A point near the upper right corner lies outside the window. What is hit there first is the
    // dimmed background.
    EXPECT_EQ(hits(toScreen({220, 390, 0})).at(0).node->name(), "dim");
    EXPECT_EQ(made->node()->child(2)->name(), "well");
}

TEST_F(StyleTest, KeysFollowTheLanguageUntilCodeWrites) {
    int language = 1;
    // The first function translates a key, the second tells the present language. A changed number
    // is what makes the texts ask again at the next step.
    setTranslator({[&](const std::string& key) { return key + std::to_string(language); }, [&] { return language; }});
    const auto made = whole();
    // The copy must keep the key as well, or its title would stay TITLE1.
    const auto title = copy(made->node()->find("window/ribbon/title"))->get<Text>();
    EXPECT_EQ(made->btn_take->label_text->text, "TAKE1");
    // Text written by code ends the tie to the key, so the change of language must not overwrite
    // it.
    made->txt_note->text = "written";
    language = 2;
    world.step();
    EXPECT_EQ(made->btn_take->label_text->text, "TAKE2");
    EXPECT_EQ(title->text, "TITLE2");
    EXPECT_EQ(made->txt_note->text, "written");
}

TEST_F(StyleTest, ALongLabelShrinksToItsSmallestSize) {
    const auto note = whole()->txt_note;
    // At full size these letters need more than the 100 units of the label, yet they fit after
    // shrinking. The next text is too long even at the smallest size.
    note->text = "Sixteen letters..";
    EXPECT_GT(note->preferredWidth(), 100);
    EXPECT_FALSE(note->overflows());
    note->text = "Far too many words for such a little place";
    EXPECT_TRUE(note->overflows());
}

TEST_F(StyleTest, AButtonShrinksAndClicks) {
    const auto button = whole()->btn_take;
    // The group must exist under the name the button plays, or playingGroup couldn't show that the
    // click was heard.
    sound().addGroup(button->sound, {clipNamed("click")});
    input().touch(0, toScreen({}), TouchPhase::began);
    world.step();
    EXPECT_LT(button->node()->scale().x, 1);
    input().touch(0, toScreen({}), TouchPhase::ended);
    world.step();
    EXPECT_EQ(button->node()->scale().x, 1);
    EXPECT_TRUE(sound().playingGroup(button->sound));
}

TEST_F(StyleTest, WhatAFileForgetsOrMisspellsIsAFault) {
    const support::LogLines log;
    // Three faults are planted: a misspelt sprite, a missing txt_note, and a close button removed
    // by null, which leaves OnBtnClose without a caller. The gauge is missing too, but being named
    // under @unseen it isn't reported.
    screen(R"({ "@like": "templates/popup", "$close": null, "@unseen": ["gauge"],
                "btn_take": { "@like": ".green", "Image": { "sprite": "buton" } } })");
    EXPECT_EQ(sceneFaults(),
              (std::vector<std::string>{"scenes/UIStyled.json: btn_take.Image.sprite: there is no Sprite buton",
                                        "scenes/UIStyled.json: txt_note: the file leaves this field out",
                                        "scenes/UIStyled.json: OnBtnClose: nothing in the file calls this operation"}));
}

}  // namespace
}  // namespace tarnhold::engine
