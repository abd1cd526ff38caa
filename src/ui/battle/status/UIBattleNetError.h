#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Shown while the link to the battle server is made anew.
class UIBattleNetError : public UISingletonBattle<UIBattleNetError> {
public:
    Ref<Node> tr_title;
    Ref<Text> txt_title, txt_message;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void Show_Reconnecting(int try_count);
    void Show_NoAnswer();
    void Show_WaitReady();
    void OnHideComplete() { node()->setActive(false); }

    FIELDS(UIBattleNetError, tr_title, txt_title, txt_message)
    CALLS(UIBattleNetError, OnHideComplete)
};

}  // namespace tarnhold
