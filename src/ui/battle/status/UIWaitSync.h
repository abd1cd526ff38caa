#pragma once

#include "ui/framework/shared/UISingletonBattle.h"

namespace tarnhold {

// Shown while the match catches up with the server after a reconnection.
class UIWaitSync : public UISingletonBattle<UIWaitSync> {
public:
    void InitSingleton() override {
        UISingletonBattle::InitSingleton();
        HideNLockAni();
    }
    void PrepareBattle(Ptr<MatchClient> match_client) override {
        UISingletonBattle::PrepareBattle(match_client);
        HideNLockAni();
    }
    void OnHideComplete() { node()->setActive(false); }

    CALLS(UIWaitSync, OnHideComplete)
};

}  // namespace tarnhold
