/*
 * Enters the tables for shop goods, card packs, battle passes, VIP, timed events and rewards into
 * RefDataManager. The one function hands its row types to the registerTables template, which calls
 * RefDataManager::register_ for each, so a table belongs to this group by standing in the list.
 */
#include "refdata/lobby/RefBattlePass.h"
#include "refdata/lobby/RefItem.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefRoulette.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/store/RegisterTables.h"

namespace tarnhold {

void registerShopTables() {
    // The fold in registerTables joins the calls with commas, so they run from left to right in
    // the order written here. A type named twice would be registered twice.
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
