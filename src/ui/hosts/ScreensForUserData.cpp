#include "refdata/loader/RuntimeDatas.h"
#include "ui/framework/base/UIScreenLock.h"
#include "ui/hosts/Hosts.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

class ScreensForUserData : public UserDataHost, public RuntimeDataHost {
    void LockScreen() override { UIScreenLock::ShowWithLockCounting(); }
    void UnlockScreen() override { UIScreenLock::HideWithLockCounting(); }

    void SyncData(const Shared<tarnhold::SyncData>& tree) override { userData().SyncData(tree); }
};

}  // namespace

void ui::answerUserData() {
    static ScreensForUserData screens;
    setUserDataHost(&screens);
    RuntimeDatas::host = &screens;
}

}  // namespace tarnhold
