#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;

// The root of the lobby. While it is shown, it has the server renew whatever has run out (UIMainRefresh.cpp).
class UIMain : public UIWindow<UIMain> {
public:
    Ref<UIBlurredBackground> ui_background;  // behind every tab but the battle's
    std::vector<Shared<Sprite>> tier_images;
    bool ui_kelmora = false;

    ScreenTimer next_update_private_support;
    bool update_match_schedule = true;

    void startUpSingleton() override { node()->setActive(false); }
    void InitSingleton() override;
    void InitUserData() override;

    // Binds all screens to the player who has just logged in.
    void Startup();
    bool is_finish_startup() const { return _is_finish_startup; }
    // Forgets what the device remembers of the player.
    void ResetClient_Account(bool bResetTutorial);

    void Show() override;
    void Hide() override;
    void HideNLockAni() override;
    void ShowSnapBackground(bool shown);
    // The player is on another tab, in the menu, or on a page over this one. The battle tab makes way for most of them.
    static bool isAwayFrom(int tab);

    // The entry's cut-scene begins and ends.
    void OnTimeLineProcessing(bool playing);
    bool IsTimeLineProcessig() const { return _timeline_processing; }

    Routine TestShowProduct(std::string purchase_key);
    static bool have_notch() { return false; }
    static bool CheckHaveNotch() { return false; }

    // One runs, or is sought or arranged. The answer to a box may begin one, too.
    static bool isMatchNear();

    // ---- contents that run out, by their bits of GameConst::TimeBasedContentType

    void BlockTimeJobMask() { _send_mask = ~0U; }
    void ReFreshMask() { _send_mask = 0; }
    bool isPending(std::uint32_t content) const { return (_send_mask & content) != 0; }

    // These ask at once, pending or not.
    void SendChangeSeasonInfo(std::function<void()> postJob = {});
    void SendBattlePassChangeSeasonInfo();
    void SendCoopPveChangeSeasonInfo();
    void SendMatchRewardRefill();

    // Checks that the pass of every second doesn't make.
    void CheckGuildCardSupportDailyReset();
    void CheckCoopDailyFreeCard();
    void CheckCoopPve();
    bool CheckSeasonEndWhenLogin() const;
    void CheckQuestRenewFreeCount() {}
    void CheckRefreshNewCardDiscount() {}
    void CheckEventPlate() {}

    void onFrame() override;

    FIELDS(UIMain, ui_background, tier_images, ui_kelmora)
    CALLS(UIMain, OnTimeLineProcessing)

private:
    void showCurrentPage();
    void stopTimers();
    Routine snapBackground();

    void CheckTimeBasedContent();
    void check(std::uint32_t content);
    void refresh(std::uint32_t content);
    void onSeasonChanged(const MsgPackMessage& answer, const std::function<void()>& postJob);
    void UpdateGuildCardSupport();

    ScreenTimer _next_update_one_second;
    std::uint32_t _send_mask = 0;  // the contents that were asked for
    double _add_support_time = 180;
    bool _is_finish_startup = false;
    bool _init_bg = false;
    bool _timeline_processing = false;
};

}  // namespace tarnhold
