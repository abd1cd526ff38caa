/*
 * Registers the lobby's screens with the gallery, where an entry is a name with a step that brings
 * the screen up through the robot, or just a window type. addLobby is the one way in and hands the
 * same Entries to a helper for each group of screens. A step that needs special data first changes
 * server rows through robot.arrange, or client objects directly, and only then shows the window or
 * taps its way to it. Names with a dot, such as UINewMail.empty, are further states of one screen.
 */
#include "gallery/Gallery.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "robot/Notices.h"
#include "server/game/GameServer.h"
#include "server/game/player/Mail.h"
#include "ui/framework/Kit.h"
#include "ui/framework/popups/UIPopupRoot.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "ui/lobby/settings/UIChooseAccount.h"
#include "ui/lobby/settings/UIInputCoupon.h"
#include "ui/lobby/settings/UIInputEmail.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/lobby/settings/UISelectLanguage.h"
#include "ui/lobby/settings/UIServiceCenter.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UIBubbleMenu.h"
#include "ui/shared/UIInputChat.h"
#include "ui/shared/UINewNotiBanner.h"
#include "ui/shared/UINotiBanner.h"
#include "ui/shared/UISelectPopup.h"
#include "ui/shared/UIShared.h"
#include "userdata/UserDataManager.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold::gallery {
namespace {

// The first one is ready, the second one opens.
void unlockChests(server::Dealing& dealing) {
    // Place 0 ends at now plus 0 hours, so its countdown is already over, while place 1 still has
    // two hours to run. Both rows keep the status progress and differ only in their end time. The
    // leading std::pair fixes the element type, which lets further places be added as bare braces.
    for (const auto& [place, hours] : {std::pair(0, 0), {1, 2}}) {
        server::SyncRow& slot = dealing.player.rows.row("/user/cardpack/slot", place);
        slot.set("slot_status", GameConst::CardPackSlot::SlotStatus::progress);
        slot.countDown("end_time_remain_tick", dealing.now() + hours * server::Clock::hour);
    }
}

void addBars(Entries& entries) {
    // The step is empty because the beginner account itself makes the difference; the UIMain entry
    // below names no account and takes the default of add.
    entries.add("UIMain.new", [](Robot&) {}, Account::beginner);
    entries.add("UIMain", [](Robot& robot) {
        // The slot rows change on the server's side first. RefreshShortCut has to follow, since a
        // refresh before the change would have nothing new to pick up.
        robot.arrange(unlockChests);
        UIMainBattle3::instance()->RefreshShortCut();
    });
    entries.alsoShows({"UIAccount", "UIMenu", "UIMenuPage", "UIMenu_Button_CastleBottom", "UIMenu_Button_Shop",
                       "UIMenu_Button_Social", "UIMenu_Button_Battle", "UIMenu_Button_SingleMode"});
    entries.add("UIBubbleMenu", [](Robot& robot) {
        // The menu is shown and left to settle first, because the tap looks for the MENU_MORE text
        // and needs it on screen.
        UIBubbleMenu::instance()->Show();
        robot.settle();
        robot.tapText("MENU_MORE");
    });
    entries.alsoShows({"UIMenu_Button_CastleLeft", "UIMenu_Button_Research", "UIMenu_Button_Mail",
                       "UIMenu_Button_Notice", "UIMenu_Button_Attendance", "UIMenu_Button_Ranking",
                       "UIMenu_Button_Wardrobe", "UIMenu_Button_Discord", "UIMenu_Button_Submenu",
                       "UIMenu_Button_DailyQuest", "UIMenu_Button_Option"});
    entries.neverShows({"UIMenu_Button_Plug", "UIMenu_Button_Youtube", "UIMenu_Button_Honor"});
    entries.add<UINetworkLoading>();
    entries.add("UINetworkLoading2", [](Robot&) {
        UINetworkLoading2::instance()->Show("Crossing the tarn", "Mines pay for themselves within a minute.", 1, {});
    });
}

void addQuests(Entries& entries) {
    entries.add("UINewQuest", [](Robot& robot) {
        const auto quests = rowsIn(userData().quest_manager()->dic_user_quest);
        // Gives quests 1 to 4 rising progress and leaves quest 0 as it is, so the list must hold
        // at least five. With a goal of 100 the counters become 26, 51, 76 and 100, where the last
        // would be 101 without std::min. The added 1 keeps small goals above zero: a goal of 1
        // gives 0 + 1 = 1.
        for (int index = 1; index < 5; ++index) {
            const auto& quest = quests.at(index);
            quest->c_p_cur = std::min(quest->p_goal, quest->p_goal * index / 4 + 1);
        }
        // Comes after the counters are set, so that the check sees the new progress. The handler
        // is empty because nothing here uses the answer.
        userData().checkNUpdateNewQuest([](const MsgPackMessage&) {});
        robot.settle();
        UINewQuest::instance()->Show();
    });
    entries.add("UINewNotiBanner", [](Robot&) {
        // Takes the second quest of the list, so the account needs at least two. Its progress
        // stays untouched, unlike in UINewQuest.
        UINewNotiBanner::SpawnNewNotiBanner(rowsIn(userData().quest_manager()->dic_user_quest).at(1), 0);
    });
}

// Sends the player four mails on the server and then opens the mailbox, leaving it settled so that
// callers can tap in it at once. The mails cover several rewards, a single one and none at all.
void openFullMailbox(Robot& robot) {
    using namespace GameConst::RewardType;
    robot.arrange([](server::Dealing& dealing) {
        // The card is looked up instead of fixed, so the prize names one that the server lists for
        // league 1; that list must not be empty.
        const int card_id = dealing.server.cardsOfLeague(1).front();
        // A reward is written as type, id and amount: the card prize is 12 of card_id, and gold
        // has 0 in the place of the id.
        const server::Mail mails[]{{Const::MailType_League_SeasonPrize,
                                    {{gold, 0, 1200}, {cash, 0, 40}, {card, card_id, 12}},
                                    "The season's spoils"},
                                   {Const::MailType_Attendance_Sequence, {{unpack_card_pack, 2, 1}}, "Good to see you"},
                                   {Const::MailType_Coupon,
                                    {{cash, 0, 25}, {skill_point, 0, 30}},
                                    "A gift from the steward of the keep by the lake"},
                                   {Const::MailType_Help_Answer, {}, "An answer to your question"}};
        for (const server::Mail& mail : mails) sendMail(dealing.server, dealing.player, mail);
    });
    // Has to stay between the sending and the opening, so that a minute and a half lies between
    // the two.
    robot.pass(TimeSpan::fromSeconds(90));
    UINewMail::instance()->Show();
    robot.settle();
}

void addMail(Entries& entries) {
    entries.add("UINewMail", openFullMailbox);
    // Sends nothing, so the empty state relies on the account having no mail of its own.
    entries.add("UINewMail.empty", [](Robot&) { UINewMail::instance()->Show(); });
    entries.add("UINewMail.claimed", [](Robot& robot) {
        openFullMailbox(robot);
        robot.tapText("MAIL_CLAIM_ALL");
    });
    entries.add("UINewMailDetail", [](Robot& robot) {
        openFullMailbox(robot);
        // The mail is found by its title, so this text must match the one in openFullMailbox
        // letter for letter.
        robot.tapText("The season's spoils");
    });
}

void addNotices(Entries& entries) {
    using namespace GameConst::NoticeType;
    entries.add("UINotice", [](Robot& robot) {
        robot.wait(2);
        // The notices are handed over before Show, so that they are ready when the window opens.
        // The second one leaves out the last text, which covers a notice without "Read more".
        answerWithNotices(robot, {{normal, "A new season begins",
                                   "The leagues are open again. Climb high before the ice returns to the tarn, and "
                                   "the chests will be yours.",
                                   "Read more"},
                                  {normal, "Changes to the cards",
                                   "Archers cost a little more, and towers are built a little sooner."}});
        UINotice::instance()->Show();
    });
    entries.alsoShows({"UIMenu_Button_NewNotice"});
    entries.add("UILoginNotice", [](Robot& robot) {
        robot.wait(2);
        announceNews(robot);
        UILoginNotice::instance()->Check_N_Show();
    });
}

void addSettings(Entries& entries) {
    entries.add<UIOption2>();
    entries.add<UISelectLanguage>();
    entries.add<UIInputCoupon>();
    entries.add("UIInputEmail", [](Robot&) { UIInputEmail::instance()->Show(UIInputEmail::popup_type_enrollment, 1); });
    entries.add("UIChooseAccount", [](Robot&) {
        UserGameData other;
        other.name = "Brannoc";
        other.castle_level = 12;
        // Show returns a routine here, so it has to be started on the engine root. It sets a
        // made-up account against the player's own game data, and the callback ignores the choice.
        start(engine::root(), UIChooseAccount::instance()->Show(other, *userData().game_data(), [](int) {}));
    });
    entries.add("UIServiceCenter", [](Robot& robot) {
        UIServiceCenter::instance()->Show();
        // The help window is waited for by its type, and the entry is not done until it is there.
        robot.waitFor<UIMail_KelmoraHelp>();
    });
    entries.alsoShows({"UIMail_KelmoraHelp"});
}

// What every screen asks and tells with.
void addBoxes(Entries& entries) {
    entries.add("UIPopup", [](Robot&) { UIPopupRoot::SpawnQuitPopup(); });
    entries.add("UIPopup.price",
                [](Robot&) { UIPopupRoot::SpawnPopupPartialBuy(GameConst::PaymentType::gold, 1200, {}); });
    entries.add("UIInform", [](Robot& robot) {
        UIInform::Single(UIInform::Type_Warn, uiText("ERROR_LEVEL_LIMIT_2", 8));
        robot.wait(0.5);
    });
}

void addSharedScreens(Entries& entries) {
    entries.add("UISelectPopup",
                [](Robot&) { UISelectPopup::instance()->Show(UISelectPopup::Select_CC_Change, "US"); });
    entries.add<UIInputChat>();
    entries.add("UINotiBanner", [](Robot&) {
        // The condition accepts any row, so this is simply the first story mission in the table.
        UINotiBanner::instance()->Show(firstRow<RefHonorStoryMission>([](auto&) { return true; }), 1);
    });
    entries.add("UIShared", [](Robot&) { UIShared::instance()->Show(0, UIMain::instance()); });
}

}  // namespace

void addLobby(Entries& entries) {
    addBars(entries);
    addQuests(entries);
    addMail(entries);
    addNotices(entries);
    addSettings(entries);
    addBoxes(entries);
    addSharedScreens(entries);
}

}  // namespace tarnhold::gallery
