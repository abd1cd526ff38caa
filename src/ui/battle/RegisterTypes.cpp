/*
 * Passes the component classes of a battle to registerType in groups: the hand through
 * registerHandTypes, then search and result, match status, decks, emotions, panels, replay, the
 * legacy views and the debug views. The classes are named only as template arguments, so the
 * includes must declare each of them. No state is kept here; the function is a plain list that has
 * to grow with each new component.
 */
#include "ui/Game.h"
#include "ui/battle/RegisterHandTypes.h"
#include "ui/battle/debug/UIAIDebug.h"
#include "ui/battle/debug/UIAIDebug_Tactics.h"
#include "ui/battle/debug/UIBattleDebug.h"
#include "ui/battle/debug/UICoopAIDebug.h"
#include "ui/battle/debug/UIPlayerDebug.h"
#include "ui/battle/legacy/UIMatchStatus.h"
#include "ui/battle/legacy/UIPlayerStatus.h"
#include "ui/battle/legacy/UIReplay.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/panels/UIOpponentDeckMulti.h"
#include "ui/battle/panels/UIOpponentDeckSlot_Hero.h"
#include "ui/battle/panels/UIQuestMiniInfo.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/panels/UISingleModeProgress.h"
#include "ui/battle/panels/UISingleModeTips.h"
#include "ui/battle/panels/UITutorialBattleMission.h"
#include "ui/battle/panels/UITutorialEventHandler.h"
#include "ui/battle/panels/UIUserDeck.h"
#include "ui/battle/replay/UIMatchOver_Replay.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/replay/UIReplay2_PlayerDeck.h"
#include "ui/battle/replay/UIReplay_PlayerAbility.h"
#include "ui/battle/replay/UIReplay_PlayerCastleInfo.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIBattleNetError.h"
#include "ui/battle/status/UIGuildHuntingModeNextInfo.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIMatchStatus_CoopReward.h"
#include "ui/battle/status/UIMatchStatus_CoopWave.h"
#include "ui/battle/status/UIMatchStatus_ModeDamage.h"
#include "ui/battle/status/UIMatchStatus_ModeWave.h"
#include "ui/battle/status/UIPlayerNetStatus.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/battle/status/UIWaitSync.h"

namespace tarnhold {

void ui::registerBattleTypes() {
    // This covers the hand and its boards, so whoever calls registerBattleTypes needs no call of
    // its own to registerHandTypes.
    registerHandTypes();
    registerType<UISearchOpponent, UISearchOpponent_Ship, UIMatchStart, MatchStartBase, UINewMatchOver,
                 UINewMatchOver_PlayerDeck>();
    // UIMatchStatus2 and UIPlayerStatus2 are other classes than the UIMatchStatus and
    // UIPlayerStatus listed further down. A slip over the digit would still compile.
    registerType<UIMatchStatus2, UIPlayerStatus2, UIBattleNetError, UIWaitSync, UIPlayerNetStatus, UINetAntenna,
                 UIMatchStatus_ModeWave, UIMatchStatus_CoopWave, UIMatchStatus_CoopReward, UIMatchStatus_ModeDamage,
                 UIGuildHuntingModeNextInfo>();
    // UIOpponentDeck and UIOpponentDeckSlot have no include of their own name; they arrive through
    // one of the other headers, so removing an include that looks spare can break this list.
    registerType<UIOpponentDeck, UIOpponentDeckSlot, UIOpponentDeckSlot_Hero, UIOpponentDeckMulti, UIUserDeck,
                 UIUserDeckCard>();
    registerType<UIMatchEmotion, UIMatchEmotionSection, UIEmotionBubble, UIEmotionBoard, UIEmotion_Item>();
    registerType<UIBattleGameMenu, UIRecord_Option, UIBattleAIHelper, UIUnitDescItem, UISingleModeProgress,
                 UISingleModeTips, UITutorialBattleMission, UITutorialBattleMissionSlot, UITutorialEventHandler,
                 UIQuestMiniInfo>();
    // The prefix does not tell the group: UIReplay_PlayerAbility stands here beside UIReplay2,
    // while UIReplay_PlayerDeck is listed with the legacy views below.
    registerType<UIReplay2, UIMatchOver_Replay, UIReplay2_PlayerDeck, UIReplay_PlayerAbility,
                 UIReplay2_PlayerAbility_Item, UIReplay_PlayerCastleInfo, UIReplay_PlayerDeck_Item_Card,
                 UIReplay_PlayerDeck_Item_Hero, UIReplay_PlayerDeck_Item_HeroSkill, UIReplay_PlayerDeck_Return>();
    registerType<UIPlayerStatus, UIMatchStatus, UIReplay, UIReplay_PlayerDeck, UIReplay_PlayerDeck_Info,
                 UIReplay_PlayerDeck_Status>();
    // The spelling differs between these names, OffenseLogic in one and OffenceLogic in another,
    // so a search for one form misses the other.
    registerType<UIAIDebug, UIAIDebug_DefenseLogic, UIAIDebug_OffenseLogic, UIAIDebug_RegisterCard, AIDebugCellItem,
                 AIDebugOffenceLogic_CardInfo, AIDebug_RegisterCardItem, UICoopAIDebug, CoopDebug_CellInfo>();
    // The debug views are listed without any condition, so they are registered on every call,
    // together with the rest.
    registerType<UIBattleDebug, UIPlayerDebug, UIPlayerDebug_Item>();
}

}  // namespace tarnhold
