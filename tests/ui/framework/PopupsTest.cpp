/*
 * Tests the popup boxes, toasts, the back key and the screen lock from the player's side, by taps,
 * key presses and passing time. The fixture plays the host: its fields decide what the host
 * answers, and the actions of the boxes append words to one string that the tests compare. Boxes
 * lie on a stack, and the helpers answer the newest. The last test mixes these parts in a random
 * but repeatable order and checks that the player is never left unable to tap.
 */
#include <deque>
#include <random>

#include "core/codec/MsgPackMessage.h"
#include "engine/widgets/TouchKeyboard.h"
#include "net/config/AppConfig.h"
#include "net/wire/ApiRecords.h"
#include "ui/framework/FrameworkTest.h"

namespace tarnhold {
namespace {

struct Popups : FrameworkTest {
    // One string shows order and repetition as well: "21" means that the second box was answered
    // before the first, and each once.
    std::string done;
    bool first_step = false, forbidden = false, can_pay = true;
    int gold_for_ruby = 10;

    std::function<void()> note(std::string word) {
        return [this, word] { done += word; };
    }
    // Needs an open box, as the newest one is used without a check. Button 2 confirms and button 1
    // refuses.
    void tapButton(std::size_t index) {
        world.step(0.31);  // or it would be the second tap of a double tap
        world.tap(UIPopupRoot::newest()->buttons[index]->node());
    }
    void confirm() { tapButton(2); }
    void refuse() { tapButton(1); }

    bool is_start_step() override { return first_step; }
    bool isBackKeyForbidden() override { return forbidden; }
    void openShop(ShopPart part) override { done += part == ShopPart::gold ? "gold shop" : "ruby shop"; }
    int CalcPriceRuby_Buy_Gold(int gold) override { return gold / gold_for_ruby; }
    bool IsEventTime_AccPaymentReward() override { return true; }
    // When the player cannot pay, this opens the box about missing rubies and passes the refusal
    // on to it, so that refusing there still ends the purchase that was begun.
    bool CheckPurchasePossible(int, int, std::function<void()> other) override {
        if (!can_pay) UIPopupRoot::SpawnNotEnoughRuby({}, other);
        return can_pay;
    }
};

TEST_F(Popups, ADoubleTapAnswersOneBox) {
    for (const char* name : {"behind", "front"}) UIPopupRoot::SpawnYesNo("?", note(name));
    // No time passes between the taps. The first answers "front", and the second meets "behind",
    // which is now the newest, but comes too soon to count.
    for (int taps = 0; taps < 2; ++taps) world.tap(UIPopupRoot::newest()->buttons[2]->node());
    EXPECT_EQ(done, "front");
    confirm();
    EXPECT_EQ(done, "frontbehind");
}

TEST_F(Popups, EachAnswerRunsItsOwnActionAfterTheBoxIsGone) {
    using enum PopupLayout;
    // No index of a button, so it can stand for the Escape key in the table.
    constexpr int back = -1;
    // Escape runs the other action if there is one. Without it, Ok and ConnectionError confirm, as
    // they leave no choice, while YesNo does nothing.
    const struct {
        PopupLayout layout;
        bool with_other;
        int answer;
        const char* runs;
    } cases[]{{Ok, true, 2, "confirm"},
              {Ok, true, back, "other"},
              {Ok, false, back, "confirm"},
              {YesNo, true, 2, "confirm"},
              {YesNo, true, 1, "other"},
              {YesNo, false, back, ""},
              {Surrender, true, back, "other"},
              {ConfirmPayment, true, 2, "confirm"},
              {ConnectionError, false, back, "confirm"}};
    for (const auto& [layout, with_other, answer, runs] : cases) {
        done.clear();
        Ref<UIPopup> box;
        const auto on_confirm = [&](UIPopup& own) {
            // The reference becomes empty when the box is destroyed, so it tells here whether the
            // box went before its action ran.
            done += box ? "still shown" : "confirm";
            // Closing or going back from inside the action must not run an action again, or done
            // would hold a second word.
            own.Hide();
            own.OnBackKey();
        };
        box = UIPopupRoot::SpawnPopup(layout, "Title", "Text", on_confirm, with_other ? note("other") : nullptr);
        answer == back ? pressEscape() : tapButton(static_cast<std::size_t>(answer));
        EXPECT_EQ(done, runs) << "layout " << static_cast<int>(layout) << ", answer " << answer;
        EXPECT_FALSE(box);
    }
}

TEST_F(Popups, EscapeGoesToTheBoxThenTheScreenInFrontThenAsksToQuit) {
    const auto front = addScreen(), behind = addScreen(), deaf = addScreen();
    // The screen deaf is shown last but takes no back key, so a press passes over it to front,
    // which was shown before it.
    front->renewLayerIndex = deaf->use_back_key = false;
    for (const auto& screen : {behind, front, deaf}) screen->Show();

    UIScreenLock::Show();
    UIPopupRoot::SpawnOk("First", note("1"));
    UIPopupRoot::SpawnOk("Second", note("2"));
    // The first two presses answer "2" and then "1" although the lock is shown. The third finds no
    // box and is stopped by the lock, so no screen sees it.
    for (int i = 0; i < 3; ++i) pressEscape();
    EXPECT_EQ(done, "21");
    UIScreenLock::Hide();
    forbidden = true;
    pressEscape();
    forbidden = false;
    // The open keyboard takes the next press for itself, and only the one after that reaches the
    // screen.
    engine::TouchKeyboard::open({});
    world.step();
    pressEscape();
    EXPECT_EQ(front->backs, 0);

    pressEscape();
    EXPECT_FALSE(front->isOpen());
    EXPECT_TRUE(behind->isOpen());
    // The first of these closes behind. The second finds only a screen that takes no back key, so
    // the quit box opens.
    pressEscape();
    pressEscape();
    EXPECT_EQ(deaf->backs, 0);
    EXPECT_EQ(UIPopupRoot::newest()->txt_title->text, "Quit");
    pressEscape();
    EXPECT_FALSE(UIPopupRoot::newest());
}

TEST_F(Popups, MissingGoldIsOnlyBoughtWhenTheRubiesAreThere) {
    addScreen()->Show();
    const auto offer = [&] {
        done.clear();
        return UIPopupRoot::SpawnPopupPartialBuy(GameConst::PaymentType::gold, 12500, note("bought"), note("not"));
    };
    const auto box = offer();
    // 12500 gold at 10 for a ruby costs 1250 rubies.
    EXPECT_EQ(box->txt_price->text, "1,250");
    EXPECT_EQ(box->img_payment->sprite, IconData::GetSprite("ruby"));
    world.run(0.4);
    picture("box_payment");
    confirm();
    EXPECT_EQ(done, "bought");

    offer();
    // At 5 gold for a ruby the price is now 2500 and no longer the 1250 that the box shows. The
    // price is worked out again on confirming, and the purchase is given up instead of costing
    // more than was agreed.
    gold_for_ruby = 5;  // the shop has changed meanwhile
    confirm();
    EXPECT_EQ(done, "not");

    can_pay = false;
    offer();
    // Opens the ruby box through CheckPurchasePossible. Refusing that one runs the refusal of the
    // first offer.
    confirm();
    refuse();
    EXPECT_EQ(done, "not");
    offer();
    confirm();
    // This confirms the ruby box, which leads to the shop and must not run the refusal as well.
    confirm();
    EXPECT_EQ(done, "ruby shop");

    done.clear();
    UIPopupRoot::SpawnnotEnoughGold(note("first "));
    confirm();
    EXPECT_EQ(done, "first gold shop");
}

TEST_F(Popups, TheUpdateBoxFallsBackToTheGeneralTextsAndOpensTheMarket) {
    engine::setAddressOpener([&](const std::string& address) { done += address; });
    AppConfig::market_url = "https://store.example/tarnhold";
    // 999 and 1100 lie just outside the codes that open a box, and during the first step even 1000
    // opens none.
    UIPopupRoot::SpanwPopupInduceUpdates(999);
    UIPopupRoot::SpanwPopupInduceUpdates(1100);
    first_step = true;
    UIPopupRoot::SpanwPopupInduceUpdates(1000);
    EXPECT_FALSE(UIPopupRoot::newest());

    first_step = false;
    UIPopupRoot::SpanwPopupInduceUpdates(1099);
    // 1099 has no text of its own and gets that of code 1000.
    EXPECT_EQ(UIPopupRoot::newest()->txt_desc->text, uiText("REQUEST_UPDATE_SERVER_DESC_1000"));
    confirm();
    // Compares the address and clears it in one go, as it is static and would reach later tests.
    EXPECT_EQ(done, std::exchange(AppConfig::market_url, ""));
    // The opener refers to this test's string, so it must not outlive the test.
    engine::setAddressOpener({});
}

TEST_F(Popups, NewContentAsksForAnUpdateOnceForEachCode) {
    AppConfig::suggest_update = true;
    AppConfig::custom_config = JsonObject::parse(R"({ "update": { "arena": true } })");
    // "guild" is not listed under "update", so it never asks.
    EXPECT_FALSE(UIPopupRoot::CheckInduceUpdates_Client("guild", 1));
    first_step = true;
    // A call during the first step does not use up the code: the same code 1 still asks once
    // afterwards.
    EXPECT_FALSE(UIPopupRoot::CheckInduceUpdates_Client("arena", 1));
    first_step = false;
    EXPECT_TRUE(UIPopupRoot::CheckInduceUpdates_Client("arena", 1));
    EXPECT_FALSE(UIPopupRoot::CheckInduceUpdates_Client("arena", 1));
    EXPECT_TRUE(UIPopupRoot::CheckInduceUpdates_Client("arena", 2));
    // Both settings are static, so they are put back for the tests that follow.
    AppConfig::suggest_update = false;
    AppConfig::custom_config = nullptr;
}

TEST_F(Popups, ABoxHoldsItsTextAndStaysOnTheScreen) {
    addScreen()->Show();
    // From a single line to far more than a box usually holds. The text must fit each time, with
    // the board below 700 units.
    for (const int sentences : {1, 7, 30}) {
        std::string text;
        for (int i = 0; i < sentences; ++i) text += "The keep will stand as long as its walls do. ";
        const auto box =
            UIPopupRoot::SpawnPopup(UIPopupRoot::ConfirmPayment, "A rather long title of a box", text, {}, {},
                                    {.ruby_count = 80,
                                     .payment_icon = Icons::GetPaymentIcon(10),
                                     .show_event_reward = true,
                                     .txt_event_amount = "+80"});
        world.run(0.4);
        picture("box_" + std::to_string(sentences));
        EXPECT_FALSE(box->txt_desc->overflows()) << sentences;
        EXPECT_LT(box->board->size().y, 700);
        box->Hide();
    }
    UIPopupRoot::SpawnReviewPopup();
    world.run(0.4);
    picture("box_review");
}

TEST_F(Popups, AToastStartsAgainInsteadOfDoublingAndEndsInRealTime) {
    const auto screen = addScreen();
    screen->Show();
    // Game time stands still from here on, so a toast can only end if it counts real time.
    TimeScaleControl::setScale(0, 0);
    UIInform::Single(UIInform::Type_Warn, "Not enough mana");
    UIInform::Single(UIInform::Type_Info, "Saved");
    UIInform::Notice(UIInform::Type_Info,
                     "The servers will rest for half an hour tonight. Please finish your battles.");
    world.run(1.5);
    // The same text is still on show, so its toast starts anew and the count stays at 3 instead of
    // 4.
    UIInform::Single(UIInform::Type_Warn, "Not enough mana");
    EXPECT_EQ(UIInform::texts().size(), 3u);
    UIInform::SuddenDeath();
    UIPopupRoot::SpawnTargetState("Too close to a building", "", {215, -100}, 1);
    world.run(0.3, 0.02);
    picture("toasts");
    const int taps = screen->taps;
    // Five toasts are visible: the three texts, the sudden death one and the one about the target.
    // Each tap has to pass through to the screen below, hence the five more taps.
    for (const auto& toast : engine::sceneTop().below<UIToast>(Inactive::skip)) world.tap(toast->node());
    EXPECT_EQ(screen->taps, taps + 5);
    world.run(0.7);
    // About 2.5 seconds after the first call the repeated toast is still there, as it is only 1
    // second old. Two seconds later all of them are gone.
    EXPECT_EQ(UIInform::texts().front(), "Not enough mana");
    EXPECT_EQ(UIInform::texts().size(), 3u);
    world.run(2);
    EXPECT_TRUE(UIInform::texts().empty());

    UIInform::LeagueLimitUnique("Reach Mossfen");
    // Replaces the earlier league toast although the text differs, so only "Reach Cairnback" is
    // left of the two.
    UIInform::LeagueLimitUnique("Reach Cairnback");
    UIInform::LockCpNotification(UIInform::Type_Warn, "Opens at 400 points");
    UIInform::Single(UIInform::Type_Mana, "+2 mana", true);
    EXPECT_EQ(UIInform::texts(), (std::vector<std::string>{"Reach Cairnback", "Opens at 400 points", "+2 mana"}));
    world.run(0.5, 0.02);
    picture("toasts_other");
}

TEST_F(Popups, AnErrorOfTheServerIsToldWithItsParameters) {
    const auto answer = MsgPackMessage::createFail(200, "CARD_INFO_NOT_LOCK_DESC");
    // The text of the error has a gap for the name. Without these parameters the toast could not
    // say "Mossfen".
    answer->put("error_params", Value::of(ErrorCodeParam{{"Mossfen"}, {0}, {}}));
    UIInform::SingleErrorMsg(*answer);
    EXPECT_EQ(UIInform::texts(), std::vector<std::string>{"Opens in Mossfen."});
}

// Whatever has happened in whatever order: a player who answers the boxes and waits a little can tap again.
TEST_F(Popups, LockStackBoxesToastsAndBackKeyWorkTogetherInAnyOrder) {
    const auto lobby = addScreen();
    // The lobby stays open under everything, so there is a screen to tap at the end of each round.
    lobby->use_back_key = false;
    const Ref<PlainScreen> screens[]{addScreen(true), addScreen(true), addScreen()};
    // The fixed seed gives the same numbers in each run, so a failing round can be repeated.
    std::mt19937 dice(7);
    const auto roll = [&](std::size_t sides) { return dice() % sides; };
    // The reference to the box empties when the box goes. Its action has to run once, or not at
    // all if a restart removed the box.
    struct Asked {
        Ref<UIPopup> box;
        int actions = 0, expected = 1;
    };
    // The actions keep references to their entries while more are added. A deque leaves those
    // valid when it grows at the end, which a vector would not.
    std::deque<Asked> asked;

    std::vector<std::function<void()>> moves;
    const auto move = [&] { moves[roll(moves.size())](); };
    const auto screen = [&] { return screens[roll(3)]; };
    const auto ask = [&] {
        Asked& entry = asked.emplace_back();
        const auto action = [&] {
            ++entry.actions;
            // Half of the actions make another random move, so boxes, locks and screens also
            // change from inside an answer.
            if (roll(2) == 0) move();
        };
        // Both answers run the same action, so the count has to be one whichever way the box is
        // answered.
        entry.box = UIPopupRoot::SpawnPopup(roll(2) ? UIPopupRoot::Ok : UIPopupRoot::YesNo, "", "?", action, action);
    };
    const auto hold = [&] {
        const auto host = screen();
        if (!host->isOpen()) return;
        // The routine belongs to the screen, so the lock ends after 0.3 seconds or when the screen
        // closes. The lambda captures nothing, because it is gone before its routine resumes.
        start(host, []() -> Routine {
            const UIScreenLock::Hold hold;
            co_await RealSeconds{0.3};
        });
    };
    const auto request = [&] {
        UIScreenLock::Show();
        // Runs on the root and not on a screen, since a closing screen would stop it before Hide.
        start(engine::root(), []() -> Routine {
            co_await RealSeconds{0.2};
            UIScreenLock::Hide();
        });
    };
    const auto restart = [&] {
        // Has to come before the reset, which empties the references. A box whose action is
        // already running is gone by then and keeps its expected 1.
        for (Asked& entry : asked)
            if (entry.box) entry.expected = 0;
        UISingletonFactory::reset();
    };
    // Those listed twice come twice as often: 2 of the 14 moves open a box.
    moves = {ask,
             ask,
             hold,
             hold,
             request,
             restart,
             BackKeyManager::goBack,
             TurnOnManager::Show_UI,
             [&] { screen()->Show(); },
             [&] { screen()->Hide(); },
             [&] { screen()->PushTurnOn(); },
             [&] { screen()->HideNLockAni(); },
             [&] { UIInform::Single(1, std::to_string(roll(6))); },
             [&] { TimeScaleControl::setScale(0, static_cast<float>(roll(2))); }};

    lobby->Show();
    for (int round = 0; round < 150; ++round) {
        for (int i = 0; i < 12; ++i) {
            move();
            if (roll(3) == 0) world.step(0.07);
            if (UIPopupRoot::newest() && roll(3) == 0) confirm();
        }
        // An answer can open a further box, so this goes on until none is left. It does end: half
        // of the actions move, and 2 of 14 moves ask, so about one answer in fourteen asks anew.
        while (const auto box = UIPopupRoot::newest()) {
            // The quit box would end the loop.
            roll(2) && box->txt_desc->text == "?" ? confirm() : pressEscape();
            ASSERT_FALSE(box) << "round " << round;
        }
        // Longer than the 0.3 seconds of a hold and the 0.2 of a request, so no lock has a reason
        // to remain.
        world.run(0.6);
        ASSERT_FALSE(UIScreenLock::isShown()) << "round " << round;
        Ref<PlainScreen> front;
        // The last in the order of the scene lies in front, so the loop keeps that one.
        for (const auto& open : engine::sceneTop().below<PlainScreen>(Inactive::skip)) front = open;
        ASSERT_TRUE(takesTaps(front)) << "round " << round;
    }
    // Makes sure that the random moves have really opened many boxes, as the next check would also
    // pass with none.
    EXPECT_GT(asked.size(), 200u);
    for (const Asked& entry : asked) ASSERT_EQ(entry.actions, entry.expected);
}

}  // namespace
}  // namespace tarnhold
