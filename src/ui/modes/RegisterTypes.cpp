/*
 * Registers the component and window types of the modes with the UI framework, in one function
 * that names them all as template arguments. The calls follow the folders of the headers above,
 * from arena to views, with one call for each folder. A new type needs its header here and its
 * name in the matching call. Several headers bring more than one type, so the two lists don't
 * match line by line.
 */
#include "ui/Game.h"
#include "ui/modes/arena/UIArenaMain.h"
#include "ui/modes/arena/UIArenaReward.h"
#include "ui/modes/arena/UIBattleArena.h"
#include "ui/modes/arena/UIBuyArenaTicket.h"
#include "ui/modes/arena/UISelectArenaDeck.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIChallengeProfile.h"
#include "ui/modes/challenge/UIChellengeModeRank.h"
#include "ui/modes/challenge/UIChellengeModeRank_Desc.h"
#include "ui/modes/challenge/UIChellengeModeSeason_Info.h"
#include "ui/modes/challenge/UIGauge_Board.h"
#include "ui/modes/coop/UICoopBossInfo.h"
#include "ui/modes/coop/UICoopCardItem.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/coop/UIGuardianInfo.h"
#include "ui/modes/debug/UIAIRegisterTacticDebug.h"
#include "ui/modes/debug/UISpawnEffectTest.h"
#include "ui/modes/legacy/TournamentHeroIcon.h"
#include "ui/modes/legacy/UIBattleChallenge.h"
#include "ui/modes/legacy/UIMatchOver_Tooltip_Item.h"
#include "ui/modes/legacy/UIMatchRoom.h"
#include "ui/modes/legacy/UIMatchStart_UserItem.h"
#include "ui/modes/legacy/UISelectMatchMode.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"
#include "ui/modes/practice/UINewPracticeMode_Stage.h"
#include "ui/modes/practice/UIStoryPage.h"
#include "ui/modes/practice/UIStory_Desc.h"
#include "ui/modes/practice/UIStory_Desc_Item.h"
#include "ui/modes/rooms/MatchStartPages.h"
#include "ui/modes/rooms/MatchStart_UserItem.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "ui/modes/rooms/UIGuildshipMatch_Confirm.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Join.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"
#include "ui/modes/tab/MainBattle_Others_MatchRewardCoin.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIBattleFieldInfoPopup.h"
#include "ui/modes/tab/UIExpeditonMode.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/modes/tab/UIMain_Battle_HeroItem.h"
#include "ui/modes/tab/UIMatchMapInfo.h"
#include "ui/modes/tab/UISearchOpponent_QuestItem.h"
#include "ui/modes/views/Item_Card.h"
#include "ui/modes/views/Item_IconCard.h"
#include "ui/modes/views/Item_UIBtn.h"

namespace tarnhold {

void ui::registerModesTypes() {
    // Rows are registered beside the windows that hold them: UIArenaMain keeps references to two
    // UIArenaMain_RewardItem, and UIBuyArenaTicket makes its price options from
    // UIBuyArenaTicket_PriceItem.
    registerType<UIArenaMain_RewardItem, UIArenaMain, UIArenaReward, UIBattleArena, UIBuyArenaTicket_PriceItem,
                 UIBuyArenaTicket_RewardItem, UIBuyArenaTicket, ArenaDeckCardItem, UISelectArenaDeck>();
    // The spelling changes from type to type, as in UIChellengeModeRank_Slot and
    // UIChallengeModeRank_Owner. Each name has to be written just as its class declares it.
    registerType<UIChallengeModeInfo, UIChallengeProfileHeroItem, UIChallengeProfile, UIChellengeModeRank_Slot,
                 UIChallengeModeRank_Owner, UIChellengeModeRank, UIChellengeModeRank_Desc,
                 UIChellengeModeSeason_Info_Item, UIChellengeModeSeason_Info, UIGauge_RewardItem, UIGauge_Board>();
    // UICoopCardItem_Special, UICoopEditSlot_TierTap and the item types of the info screens have
    // no include under their own names.
    registerType<UICoopBossInfo_Item, UICoopBossInfo, UICoopCardItem, UICoopCardItem_Special, UICoopEditSlot_TierTap,
                 UICoopEditSlot, UICoopInfo, UICoopInfo_ActorItem, UIGuardianInfo>();
    // The debug screens are registered in every build, since no condition surrounds this call.
    registerType<RegisterTacticDebug_Item, UIAIRegisterTacticDebug, UISpawnEffectTest>();
    // UIMatchStart_UserItem here and MatchStart_UserItem among the rooms are two separate types
    // with headers of their own, so one can't stand in for the other.
    registerType<TournamentHeroIcon, UIChallngeBattleItemBase, UIBattleChallengeItem_Coop,
                 UIBattleChallengeItem_BattleArena, UIBattleChallenge, UIMatchOver_Tooltip_Item, UIMatchRoom,
                 UIMatchStart_UserItem, SelectBattleType, UISelectMatchMode>();
    registerType<UINewPracticeMode_ChapterMenu, UINewPracticeMode, UINewPracticeMode_ChapterStages,
                 UIPracticeModeStageDeckItem, UINewPracticeMode_Stage, UINewPracticeMode_AIHelper, UIStoryPage,
                 UIStory_Desc_Item, UIStory_Desc>();
    // The first four types have no header named after them, unlike MatchStart_UserItem, which is
    // included by its own name.
    registerType<MatchStart_1v1, MatchStart_Coop, MatchStart_GuildHunting, MatchStart_SingleMode, MatchStart_UserItem,
                 UIBotTrainingMatch, UIBotTrainingMatch_HeroItem, UIBotTrainingMatch_Member, UIGuildshipMatch_Confirm,
                 UIPrivateMatch, UIPrivateMatch_Join, UIPrivateMatch_Waiting>();
    // Here types and headers do match one to one, nine of each.
    registerType<MainBattleCoopTicket, MainBattle_Others_MatchRewardCoin, UIBattleButton, UIBattleFieldInfoPopup,
                 UIExpeditonMode, UIMainBattle3, UIMain_Battle_HeroItem, UIMatchMapInfo, UISearchOpponent_QuestItem>();
    // Three headers bring these six types, so dropping one include can take away more than the
    // type it is named after.
    registerType<Item_Card, Item_ModeCard, Item_IconCard, Item_IconCard_Hero, Item_Btn, Item_UIBtn>();
}

}  // namespace tarnhold
