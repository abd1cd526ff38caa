#pragma once

#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/shared/UISingletonBattle.h"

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
    void Show() override {
        UICardDeck2::instance()->battle_ai_helper->HideHelper();  // open tips would hold up the match, out of reach
        UISingletonBattle::Show();
    }
    void OnHideComplete() { node()->setActive(false); }

    CALLS(UIWaitSync, OnHideComplete)
};

}  // namespace tarnhold
