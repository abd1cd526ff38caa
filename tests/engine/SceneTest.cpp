/*
 * Writes scene, template and record files into the package folder, loads them, and checks that the
 * members of the screens are filled as the files say. The shop is then used by drags, taps and
 * typing, so layout, hit testing and button operations are tested together. Mistakes in a file
 * don't stop the loading: they gather in sceneFaults(), each with file, member and reason. Tests
 * write their files before the loading or finding that reads them.
 */
#include <gtest/gtest.h>

#include "ExampleScreen.h"
#include "core/services/LocalPref.h"
#include "engine/assets/Assets.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Screen.h"
#include "engine/scene/DataAsset.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"
#include "support/SceneFiles.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

using namespace example;

struct SceneTest : testing::Test {
    support::World world;

    SceneTest() {
        shipShop();
        // Btn_Play is the one sprite there is; any other name gives null. The test of mistakes
        // relies on this for its missing Btn_Pause.
        setAssetSource<Sprite>([](const std::string& name) -> Shared<Sprite> {
            if (name != "Btn_Play") return {};
            auto sprite = makeShared<Sprite>();
            sprite->name = name;
            return sprite;
        });
    }
    void file(const std::string& name, const std::string& text) {
        files::write(folders().package + "/" + name + ".json", text);
    }
    Ref<UIExampleShop> shop() { return findAny<UIExampleShop>(); }

    // Turns a page, scrolls the rules, and looks at the groups and the banner.
    void lookAround() {
        const auto shop = this->shop();
        // A drag over 0.6 of the width is enough to turn one page. The run afterwards gives the
        // page time to settle before it is read.
        world.drag(shop->pages->node(), {-0.6f * shop->pages->node()->size().x, 0});
        world.run(2, 0.02);
        EXPECT_EQ(shop->pages->page(), 1);
        world.drag(shop->scroll_rules->node(), {0, 120});
        EXPECT_LT(shop->scroll_rules->verticalPosition(), 1);

        const auto gap = [](Ref<Component> group, int from, int to) {
            const Float3 way = group->node()->child(to)->position() - group->node()->child(from)->position();
            return Float2{way.x, way.y};
        };
        EXPECT_EQ(gap(shop->row_gems, 0, 1), (Float2{60 + shop->row_gems->spacing.x, 0}));
        // The step between two middles is half of both heights, (40 + 24) / 2 = 32, plus the
        // spacing. It is negative because y grows upwards and the column runs down.
        EXPECT_EQ(gap(shop->column_news, 0, 1), (Float2{0, -(40 + 24) / 2 - shop->column_news->spacing.y}));
        EXPECT_EQ(gap(shop->grid_cards, 0, 1),
                  (Float2{shop->grid_cards->cell_size.x + shop->grid_cards->spacing.x, 0}));

        const Ref<Node> banner = shop->mask_banner->node()->child(0);
        // The point lies to the side of the banner's middle, where the mask cuts it off. What is
        // cut off must not take touches either.
        const auto beside = hits(toScreen(banner->toWorld({70, 0, 0})));
        EXPECT_TRUE(std::ranges::none_of(beside, [&](const auto& hit) { return hit.node == banner; }));
    }

    // Buys something as a person would, by what is on the screen only.
    void goShopping() {
        const auto shop = this->shop();
        // Finds the row by the offer it shows, not by its place among the rows, which changes as
        // the list scrolls. The reference is empty if no row shows that offer.
        const auto offer = [&](int index) {
            for (const auto& row : shop->list_offers->rows())
                if (row->get<UIOffer>()->index == index) return row->get<UIOffer>();
            return Ref<UIOffer>();
        };
        world.drag(shop->list_offers->node(), {0, 120});
        world.run(3);
        const int middle = shop->list_offers->firstRow() + 2;
        // More than 2 means that firstRow() is above 0, so the drag has really scrolled the list.
        // A failure here leaves this helper only, and the test that called it goes on.
        ASSERT_GT(middle, 2);
        world.tap(offer(middle)->btn_pick->node());
        EXPECT_EQ(shop->picked, middle);
        EXPECT_EQ(offer(middle)->txt_name->text, "Offer " + std::to_string(middle));

        world.tap(shop->toggle_gift->node());
        world.drag(shop->slider_count->node(), {200, 0});
        // The tap gives the field the focus, without which the typed name wouldn't reach it.
        world.tap(shop->input_name->node());
        world.type("Ada");
        world.tap(shop->btn_buy->node());
        EXPECT_EQ(shop->txt_bought->text, "5 of offer " + std::to_string(middle) + " for Ada, as a gift");
        EXPECT_EQ(findAny<UIPurse>()->gold, 95);
        // The words in steps come one after another over about a second, so they are read after
        // 1.1.
        world.run(1.1);
        EXPECT_EQ(shop->steps, "1 2 thanks ");
    }
    void goBack() {
        pressKey("Escape");
        world.step();
        EXPECT_FALSE(shop()->active());
    }
};

TEST_F(SceneTest, AFileSaysHowAScreenLooks) {
    // Puts one more member in front of the shared text: the new piece brings its own opening
    // brace, and substr(1) drops the old one. The text must therefore start with its brace.
    file("scenes/UIExampleShop", R"({ "sprite_on": "Btn_Play",)" + std::string(shop_file).substr(1));
    loadScene("main");
    world.run(0.2);
    EXPECT_EQ(sceneFaults(), std::vector<std::string>());

    const auto shop = this->shop();
    EXPECT_EQ(shop->btn_buy->node()->worldRect(), Rect::around({0, -300}, {160, 40}));
    EXPECT_EQ(shop->node()->get<Canvas>()->layer, Layer::PuppetOverlay);
    // A reference may lead into another screen; this node belongs to the purse.
    EXPECT_EQ(shop->tr_icons, findAny<UIPurse>()->txt_gold->node());
    EXPECT_EQ(shop->badges.at(0).level, 7);
    // Colour parts above 1 are kept as they are, not cut down to 1.
    EXPECT_EQ(shop->badges.at(0).picture->color.r, 2);
    EXPECT_EQ(shop->clr_levels.at(1), Color::fromBytes(0, 255, 0, 128));
    EXPECT_EQ(shop->zoom_type, Ease::backOut);
    EXPECT_EQ(shop->offset, (Float2{3, 4}));
    EXPECT_EQ(shop->limits.at("day"), 5);
    EXPECT_EQ(shop->sprite_on->name, "Btn_Play");
    EXPECT_FALSE(shop->img_stars[0]->node()->worldRect().overlaps(shop->img_stars[1]->node()->worldRect()));
    EXPECT_EQ(shop->canvas, shop->node()->get<Canvas>());
    for (const Ref<Node> node : {shop->group->node(), shop->group_second->node(), shop->timeline_thanks->node()})
        EXPECT_EQ(node, shop->node());
    // Both members lie on the same node, yet each must get a component of its own.
    EXPECT_NE(shop->group, shop->group_second);
    EXPECT_EQ(shop->node()->get<UIGlow>()->strength, 3);
    EXPECT_EQ(shop->highlight, Ref<Graphic>(shop->txt_bought));
    EXPECT_EQ(shop->txt_notes.size(), 1u);
    EXPECT_EQ(shop->best_badge.level, 2);
    EXPECT_FALSE(shop->price);
    world.tap(shop->node()->find("tab"));
    EXPECT_EQ(shop->tab, 2);
    lookAround();
    goShopping();
    EXPECT_EQ(shop->animator, shop->node()->get<Animator>());
    EXPECT_EQ(shop->animator->clips().size(), 1u);
    // Closing comes last, since the steps above need the shop on the screen.
    world.tap(shop->btn_close->node());
    EXPECT_FALSE(shop->active());
}

TEST_F(SceneTest, FilesTakeOverFromOthers) {
    file("templates/unit",
         R"({ "@rect": [0, 0, 50, 60], "Image": { "color": "#ff0000" }, "Text": { "text": "unit", "size": 9 } })");
    // The knight changes one member of Text and takes the rest from the unit: the size of 9 and
    // the rect of 50 by 60 stay.
    file("templates/knight", R"({ "@like": "templates/unit", "Text": { "text": "knight" } })");
    const Ref<Node> knight = findTemplate("knight");
    EXPECT_FALSE(knight->activeInScene());
    // A template is made once and stays hidden, so a second search gives the same node. Changing
    // it would change the pattern for later copies, so tests work on a copy.
    EXPECT_EQ(findTemplate("knight"), knight);
    const Ref<Node> one = copy(knight);
    EXPECT_TRUE(one->activeInScene());
    EXPECT_EQ(one->get<Text>()->text, "knight");
    EXPECT_EQ(one->get<Text>()->size, 9);
    EXPECT_EQ(one->size(), (Float2{50, 60}));
    EXPECT_FALSE(findTemplate("nobody"));
}

TEST_F(SceneTest, TemplatesPressTheirOwnComponents) {
    // The file names no Button; the @click entry alone brings one, and the count of 1 below shows
    // that it isn't added twice. The operation belongs to the UIOffer on the same node, which
    // passes its index on to the shop.
    file("templates/offer", R"({ "@click": "OnBtnPick", "@rect": [0, 0, 300, 50],
                                 "UIOffer": { "@unseen": true },
                                 "@more": [ { "@rect": [0, 10, -20, -20], "@anchor": [0, 0, 1, 1], "Image": {} } ] })");
    loadScene("main");
    const auto shop = this->shop();
    const Ref<Node> offer = copy(findTemplate("offer"), shop->node());
    offer->get<UIOffer>()->index = 12;
    // The anchors span the whole parent, so the size counts from the parent's: 300 - 20 = 280 and
    // 50 - 20 = 30.
    EXPECT_EQ(offer->find("more")->worldRect(), Rect::around({0, 10}, {280, 30}));
    EXPECT_EQ(offer->below<Button>(Inactive::count).size(), 1u);
    world.tap(offer);
    EXPECT_EQ(shop->picked, 12);
    EXPECT_EQ(sceneFaults(), std::vector<std::string>());
}

struct Palette : Asset {
    std::vector<Color> colors;
    Ref<Node> marker;
    Ref<Text> label;
    FIELDS(Palette, colors, marker, label)
};

TEST_F(SceneTest, RecordsShipAsFilesToo) {
    const support::LogLines log;
    file("templates/mark", R"({ "Text": { "text": "!" } })");
    // The same path fills two kinds of member: marker takes the node of the template, label the
    // Text component on it.
    file("assets/teams", R"({ "colors": ["#ff0000"], "marker": "templates/mark", "label": "templates/mark" })");
    const auto palette = findDataAsset<Palette>("teams");
    EXPECT_EQ(palette->colors.at(0), Color::fromBytes(255, 0, 0));
    EXPECT_EQ(palette->marker, findTemplate("mark"));
    EXPECT_EQ(palette->label->text, "!");
    EXPECT_FALSE(findDataAsset<Palette>("missing"));
    // The file is replaced and read anew by the next search. The search for the missing record
    // above has added no fault, so the list holds these two alone.
    file("assets/teams", R"({ "colors": "red", "size": 1 })");
    findDataAsset<Palette>("teams");
    EXPECT_EQ(sceneFaults(), (std::vector<std::string>{"assets/teams.json: colors: this is no list",
                                                       "assets/teams.json: size: there is no such member of Palette"}));
}

// Lacks two things on purpose: Palette is never registered, and OnTimelineEvent is callable but
// stands in no cue. In the cues a bare number means OnAnimationProcess with that number, so close
// gives OnHideComplete and then OnAnimationProcess with 4.
struct Forgetful : Component {
    Ref<Palette> unknown;
    void OnAnimationProcess(int) {}
    void OnTimelineEvent() {}
    void OnHideComplete() {}
    FIELDS(Forgetful, unknown)
    CALLS(Forgetful, OnAnimationProcess, OnTimelineEvent, OnHideComplete)
    CUES("open: 1 3; close: OnHideComplete 4")
};

TEST_F(SceneTest, ClassesTellWhatTheyLack) {
    registerType<Forgetful>();
    EXPECT_EQ(typeFaults(), (std::vector<std::string>{"Forgetful.unknown: the class Palette isn't registered",
                                                      "Forgetful: no cue raises OnTimelineEvent"}));
    const auto cues = cuesOf(componentType<Forgetful>(), "close");
    ASSERT_EQ(cues.size(), 2u);
    EXPECT_EQ(cues[0].operation, "OnHideComplete");
    EXPECT_EQ(cues[1].operation, "OnAnimationProcess");
    EXPECT_EQ(cues[1].number, 4);
}

TEST_F(SceneTest, MistakesAreNamedWithFileMemberAndReason) {
    const support::LogLines log;
    const auto faultOf = [&](const std::string& text) {
        // Faults pile up over the cases, so only the growth counts. Anything but exactly one new
        // fault gives an empty text, which fails the comparison as well.
        const std::size_t before = sceneFaults().size();
        // @unseen keeps the members that the short text leaves out from being reported, which
        // would drown the one mistake under test. Fields left out inside a nested record are still
        // reported, as the case of best_badge shows.
        file("scenes/UIExampleShop", R"({ "@unseen": true,)" + text.substr(1));
        const auto made = makeScreen<UIExampleShop>();
        // A mistake costs its member, not the screen, which must be made all the same.
        EXPECT_TRUE(made);
        destroy(made->node());
        return sceneFaults().size() == before + 1 ? sceneFaults().back() : "";
    };
    const std::string start = "scenes/UIExampleShop.json: ";
    // Entries of a list are named by their place from 0, so badges.1 is the second one. A picture
    // given as null counts as stated, and level is the only fault there.
    const std::pair<const char*, const char*> cases[]{
        {R"({ "btn_sell": {} })", "btn_sell: there is no such member of UIExampleShop"},
        {R"({ "btn_buy": { "label": 3 } })", "btn_buy.label: this is no text"},
        {R"({ "zoom_type": "bouncy" })", "zoom_type: there is no value bouncy"},
        {R"({ "clr_title": "#12345" })", "clr_title: this is no colour"},
        {R"({ "sprite_on": "Btn_Pause" })", "sprite_on: there is no Sprite Btn_Pause"},
        {R"({ "badges": [ { "picture": null }, { "picture": null, "level": 1.5 } ] })",
         "badges.1.level: this is no whole number"},
        {R"({ "best_badge": { "level": 1 } })", "best_badge.picture: the file leaves this field out"},
        {R"({ "img_stars": [ {}, {}, {}, {} ] })", "img_stars: this list is too long"},
        {R"({ "btn_buy": { "@click": "OnBtnSell" } })",
         "btn_buy.@click: no component around has a button operation OnBtnSell"},
        {R"({ "btn_buy": { "@click": "OnTab two" } })", "btn_buy.@click: behind the operation stands no whole number"},
        {R"({ "tr_icons": "/nowhere" })", "tr_icons: there is no Node at /nowhere"},
        {R"({ "@canvas": "Cellar 1" })", "@canvas: there is no such layer"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(faultOf(text), start + fault);
    EXPECT_TRUE(faultOf("{ \"offset\": [1, 2],\n \"zoom_time\" 3 }").starts_with(start + "line 2, column"));
}

TEST_F(SceneTest, AllFilesOfAPackageAreChecked) {
    const support::LogLines log;
    // UIStall is listed here but has no class, and is reported under the file it would have.
    file("scenes/main", R"(["UIPurse", "UIStall"])");
    file("scenes/UIPurse", R"({ "txt_gold": { "size": 12 } })");
    file("templates/coin", R"({ "Image": { "colour": "#ffffff" } })");
    file("templates/spin", R"({ "Animator": { "turn": { "keys": { "lid@turn": "0:0 1:90" } } } })");
    file("templates/wave", R"({ "Animator": { "greet": { "cues": "1 OnAnimatonProcess 1" } } })");
    // Not listed in main, but checked all the same. Its name belongs to no component class, so it
    // is read like main, as a list of screens, which {} is not.
    file("scenes/UIShp", "{}");
    EXPECT_EQ(support::faultsOfSceneFiles(folders().package),
              (std::vector<std::string>{"templates/coin.json: Image.colour: there is no such member of Image",
                                        "templates/spin.json: Animator: turn: there is no node lid",
                                        "templates/wave.json: Animator: greet: nobody listens to OnAnimatonProcess",
                                        "scenes/UIShp.json: this is no list",
                                        "scenes/UIStall.json: there is no component class of this name"}));
}

TEST_F(SceneTest, ANewSceneReplacesTheOldOne) {
    // The nested form puts the shop below the purse instead of beside it.
    file("scenes/main", R"([{ "UIPurse": ["UIExampleShop"] }])");
    file("scenes/other", R"(["UIPrice"])");
    file("scenes/UIPrice", R"({ "@unseen": true })");
    loadScene("main");
    EXPECT_EQ(shop()->node()->parent()->name(), "UIPurse");
    // The root outlives the change of scene, while the screens below it are replaced.
    const auto kept = root();
    loadScene("other");
    EXPECT_FALSE(shop());
    EXPECT_TRUE(kept);
    EXPECT_TRUE(findActive<UIPrice>());
    EXPECT_THROW(loadScene("missing"), Error);
}

}  // namespace
}  // namespace tarnhold::engine
