/*
 * Answers the user data layer and the runtime data loader, which both need screens they do not
 * include: locks, banners, purchase checks, unlock conditions and notices of changed data. One
 * object implements both interfaces and is registered with each. Data also flows the other way
 * here, as a synced tree is passed on to the user data and a change of runtime data is spread to
 * the event manager and the shops.
 */
#include "refdata/loader/RuntimeDatas.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/panel/UIEventShop.h"
#include "ui/framework/base/UIScreenLock.h"
#include "ui/framework/popups/UIPopupRoot.h"
#include "ui/hosts/Hosts.h"
#include "ui/league/logs/UIHeroWinComplete.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/lobby/main/RealTimeNotice_Client.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UINewNotiBanner.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/BurningEventDataManager_Client.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {
namespace {

class ScreensForUserData : public UserDataHost, public RuntimeDataHost {
    // Lock and unlock use the counting pair of UIScreenLock, so each lock has to be matched by one
    // unlock.
    void LockScreen() override { UIScreenLock::ShowWithLockCounting(); }
    void UnlockScreen() override { UIScreenLock::HideWithLockCounting(); }

    void SpawnNewNotiBanner(const Shared<UserQuest>& quest, float delay, std::optional<int> gauge_from) override {
        // The banner has to exist before its gauge can be prepared. A start value of 0 still
        // counts as given; only an empty optional leaves the gauge as the spawn made it.
        const Ref<UINewNotiBanner> banner = UINewNotiBanner::SpawnNewNotiBanner(quest, delay);
        if (gauge_from) banner->prepareProductNewQuestGauge(*gauge_from);
    }
    void SpawnNotiBanner(const Shared<UserHonorPlayerIconMission>& mission, float delay) override {
        UIPopupRoot::SpawnNotiBanner(mission, delay);
    }
    void SetNextUnlockTime(float seconds) override { UIPopupRoot::SetNextUnlockTime(seconds); }
    bool isMainShown() override { return UIMain::isShown(); }
    // True while at least one of these screens is up. A further screen of this kind is not noticed
    // until it is added to the list.
    bool isCeremonyShown() override {
        return UINewOpenCardPack::isShown() || UIUpgradeComplete::isShown() || UIRankUp::isShown() ||
               UISeasonEnd::isShown() || UISeasonEndChallenge::isShown() || UIHeroWinComplete::isShown();
    }
    void TellFailure(const MsgPackMessage& answer) override { tellFailure(answer); }
    void InitRealTimeNotice() override { RealTimeNotice_Client::instance()->Init(); }

    // The callback goes in third place and the last one stays empty, the reverse of what
    // ScreensForFramework does with the same call.
    bool CheckPurchasePossible(int payment_type, int amount, std::function<void()> bought) override {
        return PartialBuyItemManager_Client::CheckPurchasePossible(payment_type, amount, std::move(bought), {});
    }
    // The interface carries a plain int, so that the data layer needs no UI enum. The cast checks
    // nothing: the caller has to pass a value of LockTargetContentType, here and in
    // UnlockConditionString.
    bool IsUnlockContent(int type) override {
        return UIUnlockContents::instance()->IsUnlockContent(static_cast<LockTargetContentType>(type));
    }
    std::string UnlockConditionString(int type) override {
        return UIUnlockContents::instance()->UnlockConditionString(static_cast<LockTargetContentType>(type));
    }

    // The type is written with its namespace because inside this class the bare name SyncData
    // means the method.
    void SyncData(const Shared<tarnhold::SyncData>& tree) override { userData().SyncData(tree); }
    // The event manager is told first, so that the shops refresh after it has taken in the new
    // data. Each shop screen may be missing and is then skipped.
    void OnRuntimeDataChanged() override {
        BurningEventDataManager_Client::instance()->OnDataChanged();
        if (const auto corner = UICashShop_DailyCorner::instance()) corner->Invalidate();
        if (const auto shop = UINewCashShop::instance()) shop->OnOffersChanged();
        if (const auto shop = UIEventShop::instance()) shop->OnOffersChanged();
    }
};

}  // namespace

void ui::answerUserData() {
    // Both registrations get the same static object, each as a different base. Leaving one out
    // would cut off that layer alone.
    static ScreensForUserData screens;
    setUserDataHost(&screens);
    RuntimeDatas::host = &screens;
}

}  // namespace tarnhold
