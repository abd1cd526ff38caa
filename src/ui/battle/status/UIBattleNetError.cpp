/*
 * Puts one of three connection messages on a single panel, where the latest call replaces the one
 * before. The waiting message hides the title node, so the other two must switch it on again. The
 * panel is put away both at creation and before every match.
 */
#include "ui/battle/status/UIBattleNetError.h"

#include "ui/framework/Kit.h"

namespace tarnhold {

void UIBattleNetError::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
}

void UIBattleNetError::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    HideNLockAni();
}

void UIBattleNetError::Show_Reconnecting(int try_count) {
    txt_title->text = uiText("BATTLE_NET_ERROR_TITLE");
    tr_title->setActive(true);
    txt_message->text = uiText("BATTLE_NET_ERROR_RECONNECTING", try_count);
    Show();
}

void UIBattleNetError::Show_NoAnswer() {
    txt_title->text = uiText("BATTLE_NET_WEAK");
    tr_title->setActive(true);
    txt_message->text = uiText("ERROR_NO_ANSWER");
    Show();
}

void UIBattleNetError::Show_WaitReady() {
    tr_title->setActive(false);
    txt_message->text = uiText("BATTLE_NET_ERROR_WAIT_READY_ACK");
    Show();
}

}  // namespace tarnhold
