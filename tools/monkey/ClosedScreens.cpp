/*
 * Looks up why a screen is not expected to be seen in play. The answer comes from a fixed table
 * that pairs the name of a screen with one of a few shared reasons. The monkey asks it when it
 * lists the screens it has missed, and leaves out those with a reason, so an entry here also
 * silences that report for its screen.
 */
#include "monkey/ClosedScreens.h"

#include <algorithm>
#include <iterator>

namespace tarnhold::monkey {
namespace {

// The entries point to these texts instead of repeating them, so rewording one changes it for its
// whole group.
constexpr const char *for_developers = "an aid for developers", *replaced = "a later screen has taken its place",
                     *unopened = "nothing opens it", *behind_unopened = "only screens that nothing opens lead to it",
                     *dormant = "a button that the menu keeps hidden",
                     *other_servers = "the local servers never give a reason to open it";

struct Closed {
    std::string_view screen;
    const char* why;
};

// Names must equal the screen's type name to the letter, or the screen goes on being reported as
// missed. The order serves the reader only; were a name listed twice, the first reason would win.
constexpr Closed closed[] = {
    {"UIAIDebug", for_developers},
    {"UIAIDebug_DefenseLogic", for_developers},
    {"UIAIDebug_OffenseLogic", for_developers},
    {"UIAIDebug_RegisterCard", for_developers},
    {"UIAIRegisterTacticDebug", for_developers},
    {"UIBattleDebug", for_developers},
    {"UIBattleLogSeeker", for_developers},
    {"UIBattleWatchDev", for_developers},
    {"UICoopAIDebug", for_developers},
    {"UIPlayerDebug", for_developers},
    {"UIRecord_Option", for_developers},
    {"UISpawnEffectTest", for_developers},

    {"UIBattleChallenge", replaced},
    {"UICardDeck", replaced},
    {"UIDeck_Tab", replaced},
    {"UIEventReward", replaced},
    {"UIMatchStatus", replaced},
    {"UIPlayerStatus", replaced},
    {"UIReplay", replaced},
    {"UISelectHero", replaced},
    {"UISelectMatchMode", replaced},

    {"UICBT_Noti", unopened},
    {"UICastleUpgrade", unopened},
    {"UIGuardianInfo", unopened},
    {"UIGuild_Setting", unopened},
    {"UIInputChat", unopened},
    {"UIInputEmail", unopened},
    {"UINotiBanner", unopened},
    {"UIPackageList", unopened},
    {"UIReviewerPackage", unopened},
    {"UIRubyMembership", unopened},
    {"UISeasonRecord_Base", unopened},
    {"UIServiceCenter", unopened},
    {"UISocial_InviteFriend", unopened},

    {"UIBattleArena", behind_unopened},
    {"UIChallengeProfile", behind_unopened},
    {"UIGuild_FlagChange", behind_unopened},
    {"UIMail_KelmoraHelp", behind_unopened},
    {"UIOpponentDeckMulti", behind_unopened},
    {"UIQuestMiniInfo", behind_unopened},
    {"UISeasonRecord", behind_unopened},

    {"UIMenu_Button_Honor", dormant},
    {"UIMenu_Button_Plug", dormant},
    {"UIMenu_Button_Youtube", dormant},

    {"UIRandomPackInfo", other_servers},
    {"UISelectServer", other_servers},
};

}  // namespace

const char* whyClosed(std::string_view screen) {
    // Compares only the screen member of each entry, going through the table from the front.
    const Closed* found = std::ranges::find(closed, screen, &Closed::screen);
    // The end of the table means that the screen is not listed, which callers see as null.
    return found == std::end(closed) ? nullptr : found->why;
}

}  // namespace tarnhold::monkey
