#pragma once

#include "engine/Names.h"

namespace tarnhold {

class UIMainBattle3;

// A widget around the battle button. The battle tab's badge shows while one of them has a notice.
class MainBattleShorCut : public Component {
public:
    static constexpr float not_notice_alpha = 191.0f / 255;

    virtual bool has_notice() const { return false; }
    virtual void set_has_notice(bool) {}

    virtual void InitUI() {}
    virtual void InitUserData() { Refresh(); }
    virtual void ResetClient() {}
    virtual void RefreshNotice();
    virtual void Refresh() { RefreshNotice(); }
    virtual void OnBtnSelect() = 0;

    static Ref<UIMainBattle3> ower_page();
};

}  // namespace tarnhold
