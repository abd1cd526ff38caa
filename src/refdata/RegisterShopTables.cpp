/*
 * Registers the row classes behind selling and rewarding: battle pass steps, card packs, scheduled
 * packages, skins, roulette, VIP, memberships and purchase events, along with items and schedules.
 * As in the other groups, the one call to registerTables carries the whole list as template
 * arguments, and nothing is loaded by this code itself.
 */
#include "refdata/RefBattlePass.h"
#include "refdata/RefCardPack.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefEvent.h"
#include "refdata/RefItem.h"
#include "refdata/RefMatchReward.h"
#include "refdata/RefRoulette.h"
#include "refdata/RefSchedule.h"
#include "refdata/RefSkin.h"
#include "refdata/RefVIP.h"
#include "refdata/RegisterTables.h"

namespace tarnhold {

void registerShopTables() {
    // RefCardPackGacha, RefCardPackSlot and the RefMatchRewardBy classes have their config classes
    // in registerLobbyTables, so a change to one of these features may touch both lists.
    registerTables<RefBattlePassPremium, RefBattlePassStep, RefMatchRewardByDaily, RefMatchRewardByStreak,
                   RefMatchRewardByWave, RefTime2Cash, RefItem, RefSchedule, RefCardPack, RefCardPackVirtual,
                   RefCardPackResult, RefCardPackResult2, RefCardPackGacha, RefCardPackGachaPaymentLeague,
                   RefCardPackSlot, RefScheduledPackage, RefScheduledPackageGroup, RefScheduledPackageProduct, RefSkin,
                   RefSkinPromotion, RefEmoticon, RefEmoticonPromotion, RefRoulette, RefRouletteBonus,
                   RefRouletteBoardByWeight, RefGMAccount, RefVIPPackagePiece, RefVIPPackagePieceItem,
                   RefDailyProductShop, RefDailyProductShopUnlockSlot, RefVIP, RefVIPBenefits, RefVIPAttendance,
                   RefSafeBox, RefEventBurning, RefBattlePassPremiumUI, RefCardTicket, RefMemberShip, RefMemberShipSlot,
                   RefEventIAPFirstSchedule, RefEventIAPFirstReward, RefEventIAPACCSchedule, RefEventIAPACCReward,
                   RefCardPackGachaACCBuyReward, RefEventSequalPackageSchedule, RefEventSequalPackageProduct,
                   RefEventSequalPackageBonus, RefCardPickStatConfig, RefAWSRegion, RefIngameCashingAsset>();
}

}  // namespace tarnhold
