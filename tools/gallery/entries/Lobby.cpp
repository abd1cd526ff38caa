#include "gallery/Gallery.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "server/game/GameServer.h"
#include "ui/framework/shared/UIBubbleMenu.h"
#include "ui/framework/shared/UIInputChat.h"
#include "ui/framework/shared/UINewNotiBanner.h"
#include "ui/framework/shared/UINotiBanner.h"
#include "ui/framework/shared/UISelectPopup.h"
#include "ui/framework/shared/UIShared.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "userdata/UserDataManager.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold::gallery {
namespace {

void addBars(Entries& entries) {
    entries.add("UIMain", [](Robot&) {});
    entries.alsoShows({"UIAccount", "UIMenu", "UIMenuPage", "UIMenu_Button_CastleBottom", "UIMenu_Button_Shop",
                       "UIMenu_Button_Social", "UIMenu_Button_Battle", "UIMenu_Button_SingleMode"});
    entries.add("UIBubbleMenu", [](Robot& robot) {
        UIBubbleMenu::instance()->Show();
        robot.settle();
        robot.tapText("MENU_MORE");
    });
    entries.alsoShows({"UIMenu_Button_CastleLeft", "UIMenu_Button_Research", "UIMenu_Button_Mail",
                       "UIMenu_Button_Notice", "UIMenu_Button_Attendance", "UIMenu_Button_Ranking",
                       "UIMenu_Button_Wardrobe", "UIMenu_Button_Plug", "UIMenu_Button_Discord", "UIMenu_Button_Submenu",
                       "UIMenu_Button_DailyQuest", "UIMenu_Button_Option", "UIMenu_Button_Youtube",
                       "UIMenu_Button_Honor"});
    entries.add<UINetworkLoading>();
    entries.add("UINetworkLoading2", [](Robot&) {
        UINetworkLoading2::instance()->Show("Crossing the tarn", "Mines pay for themselves within a minute.", 1, {});
    });
}

void addQuests(Entries& entries) {
    entries.add("UINewQuest", [](Robot& robot) {
        const auto quests = rowsIn(userData().quest_manager()->dic_user_quest);
        for (int index = 1; index < 5; ++index) {
            const auto& quest = quests.at(index);
            quest->c_p_cur = std::min(quest->p_goal, quest->p_goal * index / 4 + 1);
        }
        userData().checkNUpdateNewQuest([](const MsgPackMessage&) {});
        robot.settle();
        UINewQuest::instance()->Show();
    });
    entries.add("UINewNotiBanner", [](Robot&) {
        UINewNotiBanner::SpawnNewNotiBanner(rowsIn(userData().quest_manager()->dic_user_quest).at(1), 0);
    });
}

void addSharedScreens(Entries& entries) {
    entries.add("UISelectPopup",
                [](Robot&) { UISelectPopup::instance()->Show(UISelectPopup::Select_CC_Change, "US"); });
    entries.add<UIInputChat>();
    entries.add("UINotiBanner", [](Robot&) {
        UINotiBanner::instance()->Show(firstRow<RefHonorStoryMission>([](auto&) { return true; }), 1);
    });
    entries.add("UIShared", [](Robot&) { UIShared::instance()->Show(0, UIMain::instance()); });
}

}  // namespace

void addLobby(Entries& entries) {
    addBars(entries);
    addQuests(entries);
    addSharedScreens(entries);
}

}  // namespace tarnhold::gallery
