/*
 * Holds a small shop scene: its component types, its layout as JSON text, and shipShop(), which
 * registers the types and writes the scene files into the package folder and so has to run before
 * the scene is loaded. FIELDS, BUTTONS and CALLS list the members and methods that go by name, and
 * shop_file uses the same names. onCreated() then adds what is built in code. A picked row stores
 * its index in the shop, and OnBtnBuy() joins it with the widgets' values to a receipt and starts
 * the animations, whose cues append to `steps`.
 */
#pragma once

#include <array>

#include "engine/Names.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Particles.h"
#include "engine/animation/Timeline.h"
#include "engine/animation/Tween.h"
#include "engine/device/Device.h"
#include "engine/objects/ComponentSingleton.h"
#include "engine/picture/Canvas.h"
#include "engine/sound/Sound.h"
#include "engine/storage/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"

// A shop that declares each kind of field and uses every widget.
namespace tarnhold::example {

using engine::Ease;
using engine::Graphic;
using engine::LayoutElement;
using engine::Mask;
using engine::Particles;

struct UIPrice : Component {
    Ref<Image> icon;
    Ref<Text> txt_amount;
    FIELDS(UIPrice, icon, txt_amount)
};

struct UIExampleShop;

// One row of the list of offers.
struct UIOffer : Component {
    Ref<Text> txt_name;
    Ref<UIPrice> price;
    Ref<Button> btn_pick;
    // Left out of FIELDS, since it comes from ScrollCellIndex(); -1 means that the row has not
    // been given an offer yet.
    int index = -1;
    void ScrollCellIndex(int i);
    void OnBtnPick();
    FIELDS(UIOffer, txt_name, price, btn_pick)
    CALLS(UIOffer, ScrollCellIndex)
    BUTTONS(UIOffer, OnBtnPick)
};

struct Badge {
    Ref<Image> picture;
    int level = 1;
    FIELDS(Badge, picture, level)
};

struct UIGlow : Component {
    static constexpr bool acts_below = true;
    float strength = 1;
    FIELDS(UIGlow, strength)
};

struct UIPurse : ComponentSingleton<UIPurse> {
    int gold = 100;
    Ref<Text> txt_gold;
    FIELDS(UIPurse, txt_gold)
};

// What FIELDS names can be set in shop_file. `picked`, `tab` and `steps` are missing there because
// they record what happens while the shop is open.
struct UIExampleShop : Component {
    Ref<UIPurse> purse;
    Ref<Graphic> highlight;
    Ref<Canvas> canvas;
    Ref<CanvasGroup> group, group_second;
    Ref<UIGlow> glow;
    Ref<Animator> animator;
    Ref<Timeline> timeline_thanks;
    Ref<Text> txt_bought;
    Ref<Button> btn_buy, btn_close;
    Ref<Toggle> toggle_gift;
    Ref<Slider> slider_count;
    Ref<InputField> input_name;
    LoopOf<UIOffer> list_offers;
    Ref<ScrollSnap> pages;
    Ref<ScrollView> scroll_rules;
    Ref<VerticalGroup> column_news;
    Ref<HorizontalGroup> row_gems;
    Ref<GridGroup> grid_cards;
    Ref<Mask> mask_banner;
    Ref<Particles> sparks;
    Ref<AudioSource> horn;
    Ref<Node> tr_icons;
    Ref<UIPrice> price;
    std::array<Ref<Image>, 3> img_stars;
    std::vector<Ref<Text>> txt_notes;
    Badge best_badge;
    std::vector<Badge> badges;
    std::vector<Color> clr_levels;
    Color clr_title;
    Ease zoom_type = Ease::linear;
    float zoom_time = 0.25f;
    Float2 offset;
    std::string currency = "gold";
    OrderedMap<std::string, int> limits;
    Shared<Sprite> sprite_on;

    int picked = -1, tab = 0;
    std::string steps;  // that the animations have told
    void OnBtnBuy();
    void OnBtnClose() { node()->setActive(false); }
    // The trailing space keeps the steps apart: the cues 1 and 2 of "bought" leave "1 2 ".
    void OnAnimationProcess(int step) { steps += std::to_string(step) + " "; }
    void OnTimelineEvent() { steps += "thanks "; }
    void OnTab(int number) { tab = number; }
    void onCreated() override;
    // Escape hides the shop just as the close button does. Hidden nodes get no frames, so the key
    // is not asked for again until something shows the shop.
    void onFrame() override {
        if (engine::keyPressed("Escape")) OnBtnClose();
    }

    FIELDS(UIExampleShop, purse, highlight, canvas, group, group_second, glow, animator, timeline_thanks, txt_bought,
           btn_buy, btn_close, toggle_gift, slider_count, input_name, list_offers, pages, scroll_rules, column_news,
           row_gems, grid_cards, mask_banner, sparks, horn, tr_icons, price, img_stars, txt_notes, best_badge, badges,
           clr_levels, clr_title, zoom_type, zoom_time, offset, currency, limits, sprite_on)
    BUTTONS(UIExampleShop, OnBtnBuy, OnBtnClose, OnTab)
    CALLS(UIExampleShop, OnAnimationProcess, OnTimelineEvent)
    CUES("bought: 1 2; timeline_thanks: OnTimelineEvent")
};

// Sets everything that depends on the index, so one row can be given another offer at any time: 7
// makes it "Offer 7" at a price of 70.
inline void UIOffer::ScrollCellIndex(int i) {
    index = i;
    txt_name->text = "Offer " + std::to_string(i);
    price->txt_amount->text = std::to_string(i * 10);
}

// Stands below UIExampleShop because it needs that type complete. The row keeps no reference to
// the shop but looks for it upwards, so it must be placed somewhere under one.
inline void UIOffer::OnBtnPick() {
    node()->above<UIExampleShop>()->picked = index;
}

// A coloured sign with words on it.
inline Ref<Node> addSign(Ref<Node> parent, const std::string& words, Float2 size, Color color) {
    const Ref<Node> sign = Node::make(words, parent);
    sign->setSize(size);
    const auto image = sign->add<Image>();
    image->color = color;
    image->round = 6;
    const Ref<Node> written = Node::make("words", sign);
    written->setSize(size);
    written->add<Text>()->text = words;
    return sign;
}

inline void UIExampleShop::onCreated() {
    txt_bought->text = "Nothing bought";
    slider_count->setRange(1, 5);
    // The count has to be set before RefillCells() lays out rows for it. At 40 a row in a list 250
    // high, only about six of them fit in view.
    list_offers->totalCount = 10000;
    list_offers->RefillCells();

    constexpr Color red{0.55f, 0.2f, 0.25f, 1}, green{0.2f, 0.45f, 0.3f, 1}, blue{0.2f, 0.3f, 0.55f, 1};
    const Ref<Node> row = pages->scroll->content;
    const Float2 page = pages->node()->size();
    addSign(row, "Swords", page, red);
    addSign(row, "Shields", page, green);
    addSign(row, "Bows", page, blue);
    scroll_rules->content->setHeight(900);
    addSign(scroll_rules->content, "All sales are final", {180, 860}, blue);
    for (const char* const word : {"New", "Cheap", "Rare"}) {
        addSign(column_news->node(), word, {120, 24}, red);
        addSign(row_gems->node(), word, {60, 24}, green);
        addSign(grid_cards->node(), word, {60, 24}, blue);
    }
    // Raises the first sign from 24 to 40, and the column comes to 40 + 24 + 24 + 2 * 6 = 100, the
    // height that shop_file gives it.
    column_news->node()->child(0)->add<LayoutElement>()->preferred = {-1, 40};
    mask_banner->node()->setSize({120, 24});
    addSign(mask_banner->node(), "Sale", {400, 24}, red);
}

inline void UIExampleShop::OnBtnBuy() {
    // The cast cuts off the fraction, so adding a half first rounds to the nearest piece: 2.6
    // becomes 3.1 and then 3. This works because the range starts at 1 and is never negative.
    const int count = static_cast<int>(slider_count->get() + 0.5f);
    txt_bought->text = std::to_string(count) + " of offer " + std::to_string(picked) + " for " + input_name->get() +
                       (toggle_gift->isOn() ? ", as a gift" : "");
    purse->gold -= count;
    // Starts the clip of that name in shop_file, whose cues call OnAnimationProcess() at 0.2 and
    // 0.5 seconds; `steps` is therefore not complete when this method returns.
    animator->setTrigger("bought");
    timeline_thanks->play();
    sparks->play();
    horn->play();
}

// A raw string ends at the first closing parenthesis followed by a quote, so the JSON must not
// contain that pair. A string where an object could stand refers to another node: "highlight"
// means txt_bought of this screen, and "/UIPurse/txt_gold" starts at the other root of the scene.
constexpr const char* shop_file = R"({
    "@unseen": ["price"], "@canvas": "PuppetOverlay 20", "@color": "#101820e0",
    "btn_buy": { "@rect": [0, -300, 160, 40], "label": "Buy now" },
    "btn_close": { "@rect": [200, 370, 32, 32], "label": "x" },
    "toggle_gift": { "@rect": [-150, -200, 32, 32] },
    "slider_count": { "@rect": [50, -200, 200, 24], "max": 3 },
    "input_name": { "@rect": [0, -250, 300, 30], "placeholder": "For whom?" },
    "list_offers": { "@rect": [0, 190, 420, 250], "source": { "@rect": [0, 0, 400, 40], "@active": false, "UIOffer": {
        "txt_name": { "@rect": [-120, 0, 140, 20] }, "btn_pick": { "@rect": [130, 0, 100, 32], "label": "Pick" },
        "price": { "@rect": [20, 0, 100, 30],
                   "icon": { "@rect": [-30, 0, 20, 20] }, "txt_amount": { "@rect": [20, 0, 60, 20] } } } } },
    "pages": { "@rect": [-108, 5, 204, 100] }, "scroll_rules": { "@rect": [108, 5, 204, 100] },
    "column_news": { "@rect": [-150, -110, 120, 100], "spacing": [0, 6] },
    "row_gems": { "@rect": [60, -72, 200, 24], "spacing": [10, 0] },
    "grid_cards": { "@rect": [30, -125, 140, 60], "columns": 2, "cell_size": [64, 28] },
    "mask_banner": { "@rect": [-150, -300, 120, 24] },
    "glow": { "strength": 3 }, "group": { "alpha": 0.95 }, "highlight": "txt_bought", "purse": "/UIPurse",
    "txt_notes": [ { "@rect": [60, -350, 200, 20], "text": "No refunds" } ],
    "txt_bought": { "@rect": [0, 340, 300, 30], "size": 18 },
    "sparks": { "@rect": [0, 0, 0, 0] }, "horn": { "@rect": [0, 0, 0, 0] }, "tr_icons": "/UIPurse/txt_gold",
    "img_stars": [ {}, {} ], "best_badge": { "picture": null, "level": 2 },
    "badges": [ { "picture": { "@rect": [0, 0, 10, 10], "color": [2, 1.5, 1, 1] }, "level": 7 } ],
    "clr_levels": ["#ff0000", "#00ff0080"], "clr_title": [0, 0, 0.5, 1],
    "zoom_type": "backOut", "zoom_time": 0.5, "offset": [3, 4], "currency": "ruby", "limits": { "day": 5 },
    "Animator": { "bought": { "length": 0.5, "keys": { "txt_bought@scale": "0:1 0.2:1.3 0.5:1" },
                              "cues": "0.2 OnAnimationProcess 1; 0.5 OnAnimationProcess 2" } },
    "@more": [ { "@name": "tab", "@rect": [-180, -350, 60, 30], "@click": "OnTab 2", "Text": { "text": "Tab" } } ] })";

// The scene "main" of the package.
inline void shipShop() {
    registerType<UIPrice, UIOffer, UIGlow, UIPurse, UIExampleShop>();
    const std::string scenes = engine::folders().package + "/scenes/";
    // Each root named here needs a file of the same name beside it, which the next two calls
    // write.
    engine::files::write(scenes + "main.json", R"(["UIExampleShop", "UIPurse"])");
    engine::files::write(scenes + "UIPurse.json", R"({ "txt_gold": { "@rect": [0, 380, 100, 20] } })");
    engine::files::write(scenes + "UIExampleShop.json", shop_file);
}

}  // namespace tarnhold::example
