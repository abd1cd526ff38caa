#pragma once

#include "engine/Names.h"

namespace tarnhold {

class UIMainBattle3;

// A widget around the battle page's main button that leads elsewhere and may carry a notice.
class MainBattleShorCut : public Component {
public:
    static constexpr float not_notice_alpha = 191 / 255.0f;

    virtual bool has_notice() const { return false; }
    virtual void set_has_notice(bool notice) {}
    virtual void InitUI() {}
    virtual void InitUserData() { Refresh(); }
    virtual void ResetClient() {}
    // Redraws the badge of the battle tab.
    virtual void RefreshNotice();
    virtual void Refresh() { RefreshNotice(); }
    virtual void OnBtnSelect() = 0;

    static Ref<UIMainBattle3> ower_page();
};

}  // namespace tarnhold
