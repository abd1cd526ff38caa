/*
 * Hands the component classes of the lobby to registerType in one function: the main screen and
 * its pages, the menu buttons, quests, mail, notices and settings. The body is nothing but those
 * calls, grouped by part of the lobby, and it keeps no state of its own. The classes are named as
 * template arguments, so the headers that declare them are included here.
 */
#include "ui/Game.h"
#include "ui/lobby/mail/MailTiles.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/mail/UIMail_Notice_Item.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/mail/UINewMailDetail.h"
#include "ui/lobby/mail/UINewMailItem.h"
#include "ui/lobby/mail/UINewMailResultBatchClaim.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/main/UIMenu_Item_Panel.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/lobby/menu/UIMenu_Button_Battle.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/lobby/menu/UIMenu_Button_SingleMode.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/lobby/menu/UISC_Packages.h"
#include "ui/lobby/menu/UISC_Quest.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "ui/lobby/quests/UINewQuest_Item.h"
#include "ui/lobby/quests/UIQuestInfo_Item.h"
#include "ui/lobby/settings/UIChooseAccount.h"
#include "ui/lobby/settings/UIInputCoupon.h"
#include "ui/lobby/settings/UIInputEmail.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/lobby/settings/UISelectLanguage.h"
#include "ui/lobby/settings/UIServiceCenter.h"

namespace tarnhold {

// Rows, cards and dots are listed beside the screens that hold them, such as UINewMailItem next to
// UINewMailList. Registering a class can't bring in those derived from it, as a template has no
// way to find them, so a new class needs an entry of its own.
void ui::registerLobbyTypes() {
    registerType<UIMain, UIMenu, UIMenu_Button, UIAccount, UINetworkLoading, UINetworkLoading2, UIMenu_Item_Panel>();
    registerType<UIMenuPage, MenuPageRoot, MenuPage_Castle, MenuPage_Shop, MenuPage_Social, MenuPage_Battle,
                 MenuPage_Adventure, MenuPage_Others>();
    registerType<UIMenu_Button_CastleBottom, UIMenu_Button_Shop, UIMenu_Button_Social, UIMenu_Button_Battle,
                 UIMenu_Button_SingleMode>();
    registerType<UIMenu_Button_CastleLeft, UIMenu_Button_Research, UIMenu_Button_Mail, UIMenu_Button_Notice,
                 UIMenu_Button_NewNotice, UIMenu_Button_Attendance, UIMenu_Button_Ranking, UIMenu_Button_Wardrobe,
                 UIMenu_Button_Plug, UIMenu_Button_Discord, UIMenu_Button_Submenu, UIMenu_Button_DailyQuest,
                 UIMenu_Button_Option, UIMenu_Button_Youtube, UIMenu_Button_Honor>();
    registerType<UISC_Menu, UISC_MenuItem, UISC_Packages, UISC_PackageItem, UISC_Quest>();
    registerType<UINewQuest, UINewQuest_Item, UIQuestInfo_Item, UIQuestInfoDetail, UIQuestInfoDetail_Unit>();
    registerType<UINewMail, UINewMailList, UINewMailItem, UINewMailDetail, UINewMailResultBatchClaim,
                 UINewMailResultCard, UINewMailResultRune, UIReward, UIMail_CategoryItem, UIMail_Reward_Card>();
    registerType<UILoginNotice, UILoginNotice_Point, UINotice, UIMail_Notice_Item, UINoticeBanner_Item>();
    // UIMail_KelmoraHelp stands with the settings and UIServiceCenter despite its prefix, though
    // the mailbox also closes it when it hides.
    registerType<UIOption2, UIChooseAccount, UISelectLanguage, UISelectLanguage_Item, UIInputEmail, UIInputCoupon,
                 UIServiceCenter, UIMail_KelmoraHelp>();
}

}  // namespace tarnhold
