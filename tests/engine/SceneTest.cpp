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
        registerExample();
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

    // Scrolls the panel until the node is there.
    bool show(Ref<Node> node) {
        for (int i = 0; i < 60; ++i) {
            const Float2 middle = node->worldRect().center();
            const auto under = hits(toScreen({middle.x, middle.y, 0}));
            for (Ref<Node> at = under.empty() ? nullptr : under[0].node; at; at = at->parent())
                if (at == node) return true;
            const float edge = 15 - sceneTop().size().x / 2;  // beside the lists, which would take it
            input().wheel(toScreen({edge, 0, 0}), {0, node->worldPosition().y < 0 ? -1.0f : 1.0f});
            world.step();
        }
        return false;
    }

    // Turns a page, scrolls the rules, and looks at the groups and the banner.
    void lookAround() {
        const auto shop = this->shop();
        ASSERT_TRUE(show(shop->pages->node()));
        world.drag(shop->pages->node(), {-0.6f * shop->pages->node()->size().x, 0});
        world.run(2, 0.02);
        EXPECT_EQ(shop->pages->page(), 1);
        ASSERT_TRUE(show(shop->scroll_rules->node()));
        world.drag(shop->scroll_rules->node(), {0, 120});
        EXPECT_LT(shop->scroll_rules->verticalPosition(), 1);

        const auto gap = [](Ref<Component> group, int from, int to) {
            const Float3 way = group->node()->child(to)->position() - group->node()->child(from)->position();
            return Float2{way.x, way.y};
        };
        EXPECT_EQ(gap(shop->row_gems, 0, 1), (Float2{60 + shop->row_gems->spacing.x, 0}));
        EXPECT_EQ(gap(shop->column_news, 0, 1), (Float2{0, -(40 + 24) / 2 - shop->column_news->spacing.y}));
        EXPECT_EQ(gap(shop->grid_cards, 0, 1),
                  (Float2{shop->grid_cards->cell_size.x + shop->grid_cards->spacing.x, 0}));

        const Ref<Node> banner = shop->mask_banner->node()->child(0);
        ASSERT_TRUE(show(banner));
        const auto beside = hits(toScreen(banner->toWorld({70, 0, 0})));
        EXPECT_TRUE(std::ranges::none_of(beside, [&](const auto& hit) { return hit.node == banner; }));
    }

    // Buys something as a person would, by what is on the screen only.
    void goShopping() {
        const auto shop = this->shop();
        const auto offer = [&](int index) {
            for (const auto& row : shop->list_offers->rows())
                if (row->get<UIOffer>()->index == index) return row->get<UIOffer>();
            return Ref<UIOffer>();
        };
        ASSERT_TRUE(show(shop->list_offers->node()));
        world.drag(shop->list_offers->node(), {0, 120});
        world.run(3);
        const int middle = shop->list_offers->firstRow() + 2;
        ASSERT_GT(middle, 2);
        ASSERT_TRUE(show(offer(middle)->btn_pick->node()));
        world.tap(offer(middle)->btn_pick->node());
        EXPECT_EQ(shop->picked, middle);
        EXPECT_EQ(offer(middle)->txt_name->text, "Offer " + std::to_string(middle));

        ASSERT_TRUE(show(shop->toggle_gift->node()));
        world.tap(shop->toggle_gift->node());
        ASSERT_TRUE(show(shop->slider_count->node()));
        world.drag(shop->slider_count->node(), {200, 0});
        ASSERT_TRUE(show(shop->input_name->node()));
        world.tap(shop->input_name->node());
        world.type("Ada");
        ASSERT_TRUE(show(shop->btn_buy->node()));
        world.tap(shop->btn_buy->node());
        EXPECT_EQ(shop->txt_bought->text, "5 of offer " + std::to_string(middle) + " for Ada, as a gift");
        EXPECT_EQ(findAny<UIPurse>()->gold, 95);
        world.run(1.1);
        EXPECT_EQ(shop->steps, "1 2 thanks ");
    }
    void goBack() {
        pressKey("Escape");
        world.step();
        EXPECT_FALSE(shop()->active());
    }
};

TEST_F(SceneTest, AScreenWithoutFileIsAliveAndUsable) {
    file("scenes/main", R"(["UIPurse", "UIExampleShop"])");
    loadScene("main");
    world.run(0.2);
    EXPECT_EQ(sceneFaults(), std::vector<std::string>());

    const auto shop = this->shop();
    EXPECT_TRUE(shop->purse);
    EXPECT_FALSE(shop->parent_shop);
    EXPECT_FALSE(shop->highlight);
    EXPECT_FALSE(shop->list_offers->source->get<UIOffer>()->shop);
    for (const Ref<Node> node : {shop->canvas->node(), shop->group->node(), shop->glow->node(), shop->animator->node()})
        EXPECT_EQ(node, shop->node());
    EXPECT_EQ(shop->group_second->node()->name(), "group_second");
    EXPECT_EQ(shop->txt_notes.at(3)->text, "Notes 3");
    EXPECT_EQ(shop->best_badge.picture->node()->parent()->name(), "best_badge");
    EXPECT_EQ(shop->btn_buy->label_text->text, "Buy");
    EXPECT_EQ(shop->badges.size(), 4u);
    EXPECT_EQ(shop->badges.at(3).picture->node()->name(), "picture");
    EXPECT_EQ(shop->img_stars[2]->node()->name(), "img_stars_2");
    EXPECT_FALSE(shop->source_price->node()->active());
    // what code puts into a container stands side by side
    const auto first = copy(shop->source_price->node(), shop->tr_icons),
               second = copy(shop->source_price->node(), shop->tr_icons);
    first->setActive(true);
    second->setActive(true);
    world.step();
    EXPECT_FALSE(first->worldRect().overlaps(second->worldRect()));
    EXPECT_GT(first->size().x, 100);
    lookAround();
    goShopping();
    goBack();
}

TEST_F(SceneTest, NoTwoMadePartsLieOverEachOther) {
    file("scenes/main", R"(["UIExampleShop"])");
    loadScene("main");
    world.run(0.2);
    const auto siblings = shop()->btn_buy->node()->parent()->children();
    EXPECT_GT(siblings.size(), 15u);
    for (const auto& a : siblings)
        for (const auto& b : siblings)
            if (a != b && a->active() && b->active())
                EXPECT_FALSE(a->worldRect().overlaps(b->worldRect())) << a->name() << " and " << b->name();
}

constexpr const char* shop_file = R"({
    // the same shop, drawn by hand
    "@unseen": true, "@canvas": "PuppetOverlay 20", "@color": "#101820e0",
    "btn_buy": { "@rect": [0, -300, 160, 40], "label": "Buy now" },
    "btn_close": { "@rect": [200, 370, 32, 32], "label": "x" },
    "toggle_gift": { "@rect": [-150, -200, 32, 32] },
    "slider_count": { "@rect": [50, -200, 200, 24], "max": 3 },
    "input_name": { "@rect": [0, -250, 300, 30], "placeholder": "For whom?" },
    "list_offers": { "@rect": [0, 190, 420, 250] },
    "pages": { "@rect": [-108, 5, 204, 100] }, "scroll_rules": { "@rect": [108, 5, 204, 100] },
    "column_news": { "@rect": [-150, -110, 120, 100], "spacing": [0, 6] },
    "row_gems": { "@rect": [60, -72, 200, 24], "spacing": [10, 0] },
    "grid_cards": { "@rect": [30, -125, 140, 60], "columns": 2, "cell_size": [64, 28] },
    "mask_banner": { "@rect": [-150, -300, 120, 24] },
    "glow": { "strength": 3 }, "group": { "alpha": 0.95 }, "highlight": "txt_bought",
    "txt_notes": [ { "@rect": [60, -350, 200, 20], "text": "No refunds" } ], "best_badge": { "level": 2 },
    "txt_bought": { "@rect": [0, 340, 300, 30], "size": 18 },
    "tr_icons": "/UIPurse/txt_gold",
    "img_stars": [ {}, {} ],
    "badges": [ { "picture": { "@rect": [0, 0, 10, 10], "color": [2, 1.5, 1, 1] }, "level": 7 } ],
    "clr_levels": ["#ff0000", "#00ff0080"], "clr_title": [0, 0, 0.5, 1],
    "zoom_type": "backOut", "zoom_time": 0.5, "offset": [3, 4], "currency": "ruby",
    "limits": { "day": 5 }, "sprite_on": "Btn_Play",
    "Animator": { "bought": { "length": 0.5, "keys": { "txt_bought@scale": "0:1 0.2:1.3 0.5:1" },
                              "cues": "0.2 OnAnimationProcess 1; 0.5 OnAnimationProcess 2" } },
    "@more": [ { "@name": "tab", "@rect": [-180, -350, 60, 30], "@click": "OnTab 2", "Text": { "text": "Tab" } } ] })";

TEST_F(SceneTest, AFileSaysHowAScreenLooks) {
    file("scenes/main", R"(["UIExampleShop", "UIPurse"])");
    file("scenes/UIExampleShop", shop_file);
    file("scenes/UIPurse", R"({ "txt_gold": { "@rect": [0, 380, 100, 20] } })");
    loadScene("main");
    world.run(0.2);
    EXPECT_EQ(sceneFaults(), std::vector<std::string>());

    const auto shop = this->shop();
    EXPECT_EQ(shop->btn_buy->node()->worldRect(), Rect::around({0, -300}, {160, 40}));
    EXPECT_EQ(shop->node()->get<Canvas>()->layer, Layer::PuppetOverlay);
    EXPECT_EQ(shop->tr_icons, findAny<UIPurse>()->txt_gold->node());
    EXPECT_EQ(shop->badges.at(0).level, 7);
    EXPECT_EQ(shop->badges.at(0).picture->color.r, 2);
    EXPECT_EQ(shop->clr_levels.at(1), Color::fromBytes(0, 255, 0, 128));
    EXPECT_EQ(shop->zoom_type, Ease::backOut);
    EXPECT_EQ(shop->offset, (Float2{3, 4}));
    EXPECT_EQ(shop->limits.at("day"), 5);
    EXPECT_EQ(shop->sprite_on->name, "Btn_Play");
    EXPECT_EQ(shop->canvas, shop->node()->get<Canvas>());
    EXPECT_EQ(shop->node()->get<UIGlow>()->strength, 3);
    EXPECT_EQ(shop->highlight, Ref<Graphic>(shop->txt_bought));
    EXPECT_EQ(shop->txt_notes.size(), 1u);
    EXPECT_EQ(shop->best_badge.level, 2);
    // left out by the file: there, but not to be seen
    EXPECT_EQ(shop->price->node()->parent()->get<CanvasGroup>()->alpha, 0);
    world.tap(shop->node()->find("tab"));
    EXPECT_EQ(shop->tab, 2);
    lookAround();
    goShopping();
    EXPECT_EQ(shop->animator, shop->node()->get<Animator>());
    EXPECT_EQ(shop->animator->clips().size(), 1u);
    world.tap(shop->btn_close->node());
    EXPECT_FALSE(shop->active());
}

TEST_F(SceneTest, FilesTakeOverFromOthers) {
    file("templates/unit",
         R"({ "@rect": [0, 0, 50, 60], "Image": { "color": "#ff0000" }, "Text": { "text": "unit", "size": 9 } })");
    file("templates/knight", R"({ "@like": "templates/unit", "Text": { "text": "knight" } })");
    const Ref<Node> knight = findTemplate("knight");
    EXPECT_FALSE(knight->activeInScene());
    EXPECT_EQ(findTemplate("knight"), knight);
    const Ref<Node> one = copy(knight);
    EXPECT_TRUE(one->activeInScene());
    EXPECT_EQ(one->get<Text>()->text, "knight");
    EXPECT_EQ(one->get<Text>()->size, 9);
    EXPECT_EQ(one->size(), (Float2{50, 60}));
    EXPECT_FALSE(findTemplate("nobody"));
}

TEST_F(SceneTest, TemplatesPressTheirOwnComponents) {
    file("templates/offer", R"({ "@click": "OnBtnPick", "@rect": [0, 0, 300, 50],
                                 "UIOffer": { "btn_pick": null, "shop": null },
                                 "@more": [ { "@rect": [0, 10, -20, -20], "@anchor": [0, 0, 1, 1], "Image": {} } ] })");
    const auto shop = makeScreen<UIExampleShop>();
    const Ref<Node> offer = copy(findTemplate("offer"), shop->node());
    offer->get<UIOffer>()->index = 12;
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
    file("assets/teams", R"({ "colors": ["#ff0000"], "marker": "templates/mark", "label": "templates/mark" })");
    const auto palette = findDataAsset<Palette>("teams");
    EXPECT_EQ(palette->colors.at(0), Color::fromBytes(255, 0, 0));
    EXPECT_EQ(palette->marker, findTemplate("mark"));
    EXPECT_EQ(palette->label->text, "!");
    EXPECT_FALSE(findDataAsset<Palette>("missing"));
    file("assets/teams", R"({ "colors": "red", "size": 1 })");
    findDataAsset<Palette>("teams");
    EXPECT_EQ(sceneFaults(), (std::vector<std::string>{"assets/teams.json: colors: this is no list",
                                                       "assets/teams.json: size: there is no such member of Palette"}));
}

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
        const std::size_t before = sceneFaults().size();
        file("scenes/UIExampleShop", R"({ "@unseen": true,)" + text.substr(1));
        const auto made = makeScreen<UIExampleShop>();
        EXPECT_TRUE(made);
        destroy(made->node());
        return sceneFaults().size() == before + 1 ? sceneFaults().back() : "";
    };
    const std::string start = "scenes/UIExampleShop.json: ";
    const std::pair<const char*, const char*> cases[]{
        {R"({ "btn_sell": {} })", "btn_sell: there is no such member of UIExampleShop"},
        {R"({ "btn_buy": { "label": 3 } })", "btn_buy.label: this is no text"},
        {R"({ "zoom_type": "bouncy" })", "zoom_type: there is no value bouncy"},
        {R"({ "clr_title": "#12345" })", "clr_title: this is no colour"},
        {R"({ "sprite_on": "Btn_Pause" })", "sprite_on: there is no Sprite Btn_Pause"},
        {R"({ "badges": [ {}, { "level": 1.5 } ] })", "badges.1.level: this is no whole number"},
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
    file("scenes/main", R"(["UIPurse", "UIStall"])");
    file("scenes/UIPurse", R"({ "txt_gold": { "size": 12 } })");
    file("templates/coin", R"({ "Image": { "colour": "#ffffff" } })");
    file("templates/spin", R"({ "Animator": { "turn": { "keys": { "lid@turn": "0:0 1:90" } } } })");
    file("templates/wave", R"({ "Animator": { "greet": { "cues": "1 OnAnimatonProcess 1" } } })");
    file("scenes/UIShp", "{}");
    EXPECT_EQ(support::faultsOfSceneFiles(folders().package),
              (std::vector<std::string>{"templates/coin.json: Image.colour: there is no such member of Image",
                                        "templates/spin.json: Animator: turn: there is no node lid",
                                        "templates/wave.json: Animator: greet: nobody listens to OnAnimatonProcess",
                                        "scenes/UIShp.json: this is no list",
                                        "scenes/UIStall.json: there is no component class of this name"}));
}

TEST_F(SceneTest, ANewSceneReplacesTheOldOne) {
    file("scenes/main", R"([{ "UIPurse": ["UIExampleShop"] }])");
    file("scenes/other", R"(["UIPrice"])");
    loadScene("main");
    EXPECT_EQ(shop()->node()->parent()->name(), "UIPurse");
    const auto kept = root();
    loadScene("other");
    EXPECT_FALSE(shop());
    EXPECT_TRUE(kept);
    EXPECT_TRUE(findActive<UIPrice>());
    EXPECT_THROW(loadScene("missing"), Error);
}

}  // namespace
}  // namespace tarnhold::engine
