/*
 * Declares a window that keeps one rune state for each of three places and shows them one at a
 * time, opened with a match and the user it is seen from.
 */
#pragma once

#include <array>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class BattleLogMember;
class RuneState;
class UIHeroRuneEquips;
struct UserMatchLog4;

// The runes that the players of a match wore.
class UIBattleRuneLog : public UIWindow<UIBattleRuneLog> {
public:
    // Indexes into players; OnBtnSelectPlayer takes the same numbers.
    static constexpr int index_player = 0, index_enemy = 1, index_other = 2;  // the last is a partner

    struct PlayerSelectable {
        Ref<Node> root;
        Ref<Image> icon_hero;
        Ref<Text> txt_user_name;
        // Written by Setup, and not listed in FIELDS.
        Shared<RuneState> rune_state;

        // Hidden without a member.
        void Setup(const BattleLogMember& member);
        void SetActive(bool active) const { root->setActive(active); }

        FIELDS(PlayerSelectable, root, icon_hero, txt_user_name)
    };

    Ref<Node> rt_select;
    std::array<PlayerSelectable, 3> players;
    Ref<UIHeroRuneEquips> ui_equips;

    void InitSingleton() override;
    // Without a match there is nothing to fill the places with. The overload below calls
    // UIWindow::Show by name and so passes by this throw.
    void Show() override { throw Error("Show With BattleLog"); }
    void Show(const Shared<UserMatchLog4>& log, int owner_user_id);
    void OnBtnSelectPlayer(int index);
    void OnBtnClose() { Hide(); }

    FIELDS(UIBattleRuneLog, rt_select, players, ui_equips)
    BUTTONS(UIBattleRuneLog, OnBtnSelectPlayer, OnBtnClose)
};

}  // namespace tarnhold
