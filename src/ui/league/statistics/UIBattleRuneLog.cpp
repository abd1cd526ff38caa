/*
 * Deals the members of a match to three fixed places, each keeping its rune state, and hands the
 * state of the selected one to the equips view.
 */
#include "ui/league/statistics/UIBattleRuneLog.h"

#include "core/codec/JsonObject.h"
#include "refdata/battle/RuneState.h"
#include "ui/collection/runes/UIHeroRuneEquips.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void UIBattleRuneLog::PlayerSelectable::Setup(const BattleLogMember& member) {
    SetActive(static_cast<bool>(member));
    txt_user_name->text = member.name();
    league::showActorIcon(icon_hero, member.number("hero"));
    rune_state = member.runes();
    // A hidden place, or a member without runes, gets an empty state, so that selecting it hands
    // over no null.
    if (!rune_state) rune_state = makeShared<RuneState>();
}

void UIBattleRuneLog::InitSingleton() {
    UIWindow::InitSingleton();
    ui_equips->InitUI();
}

void UIBattleRuneLog::Show(const Shared<UserMatchLog4>& log, int owner_user_id) {
    UIWindow::Show();
    const bool is_coop = BattleLogMember::isCoop(*log);
    players[index_player].Setup(log->getMemberByUserID(owner_user_id));
    // A coop match fills the partner and leaves the enemy empty; other matches do the reverse.
    players[index_enemy].Setup(is_coop ? JsonObject(nullptr) : log->getOpponentMemberByUserID(owner_user_id));
    players[index_other].Setup(is_coop ? BattleLogMember::partnerOf(*log) : BattleLogMember());
    // Comes last, as it reads the rune state that Setup has stored.
    OnBtnSelectPlayer(index_player);
}

void UIBattleRuneLog::OnBtnSelectPlayer(int index) {
    ui_equips->Setup(players.at(index).rune_state);
    rt_select->setWorldPosition(players.at(index).root->worldPosition());
}

}  // namespace tarnhold
