/*
 * Declares the battle page, which owns the hero's model and hands the rest to its parts:
 * shortcuts, battle buttons and chests. Show, RefreshShortCut and the reward routine all update
 * these parts, and is_lock_for_effect settles who may do so after a match. The page's lock is no
 * field of its own but the active state of a node, so it can be read and set from outside through
 * lock_ui_event.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

class MainBattleShorCut;
struct RefActor;
struct RefLeague;
class UIBattleButton;
class UIBattleRewardBox;
class UILegendObtainRate;
class UISC_BattlePass;
class UISC_LeagueMilestone;
class UISC_Menu;
class UISC_Packages;
class UISC_Quest;

// The lobby's front page: the hero before the keep, the way into ranked matches and co-op, and shortcuts.
class UIMainBattle3 : public UIWindow<UIMainBattle3> {
public:
    Ref<UISC_Quest> shortcut_quest;
    Ref<UISC_BattlePass> shortcut_battlepass;
    Ref<UISC_Menu> shortcut_menu;
    Ref<UISC_LeagueMilestone> shortcut_leauge;
    Ref<UISC_Packages> shortcut_packages;
    Ref<UIBattleButton> battle_buttons;
    Ref<UIBattleRewardBox> reward_cardpack;
    Ref<UILegendObtainRate> legend_rate;
    // While lock_main_battle_ui is active the page counts as locked; it is read without a test and
    // so has to be bound.
    Ref<Node> puppet_pivot, lock_main_battle_ui;
    Ref<Button> btn_change_hero;
    std::vector<Ref<Button>> test_buttons;
    Ref<Node> root_lock_conteot_desc;
    Ref<Text> txt_target_content, txt_unlock_condition;

    // From the return after a match until its rewards were shown: Show leaves the gauges and the chests to them.
    bool is_lock_for_effect = false;

    void InitSingleton() override;
    void InitUserData() override;
    void ResetClient();
    void Show() override;
    void ComeBackTurnOn() override;
    void onEnabled() override;

    // Unlike Show it ignores is_lock_for_effect, so a call before the reward effects would bring
    // the new values too early.
    void RefreshShortCut();
    void RefreshNextLockContentInfo() {}
    // True when one shortcut has a notice or a chest can be opened.
    bool has_notice() const;
    void LoadHero(const Row<RefActor>& ref_actor);
    // With the model gone, the next Show or onEnabled loads it again, even if the look is the
    // same.
    void RemoveCurrentActorSkin() { loaded_hero_skin.clear(); }

    void OnBtnSelectHero();
    void OnBtnRankedMatch();
    void ProcessEnterBattle();
    void OnBtnCoopMatch();

    // Set it before Show runs on the return from a match. StartRewawrdEffect_ clears it at its
    // end, and InitUserData does too.
    void UpdateLockForEffect(bool is_lock) { is_lock_for_effect = is_lock; }
    // What the match has earned, one after the other: chest, league, pass.
    Routine StartRewawrdEffect_();
    // Waits in steps of a tenth of a second until the opponent search is closed, so that its popup
    // doesn't come up over that.
    Routine CheckRegisterPopup_();
    void CheckRegisterPopup() {}

    bool lock_ui_event() const { return lock_main_battle_ui->active(); }
    void set_lock_ui_event(bool locked) { lock_main_battle_ui->setActive(locked); }
    Ref<UISC_Quest> quest_shortcut() const { return shortcut_quest; }
    Ref<UISC_BattlePass> battlepass_shortcut() const { return shortcut_battlepass; }
    Ref<UISC_Menu> menu_shortcut() const { return shortcut_menu; }
    Ref<UISC_LeagueMilestone> leauge_shortcut() const { return shortcut_leauge; }
    Ref<UISC_Packages> packages_shortcut() const { return shortcut_packages; }
    Ref<UIBattleRewardBox> battle_reward_box() const { return reward_cardpack; }
    Ref<UILegendObtainRate> legend_rate_view() const { return legend_rate; }
    Ref<Node> RnakedMatchRectTransform() const;
    Ref<Node> CoopMatchRectTransform() const;
    static Row<RefLeague> ref_regular_league();

    // For developers.
    void TestEnteranceEffect();
    void TestRankUp();
    void TestLevelUp();
    void TestSeaseonEnd();
    void TestForceUpdateMail();

    FIELDS(UIMainBattle3, shortcut_quest, shortcut_battlepass, shortcut_menu, shortcut_leauge, shortcut_packages,
           battle_buttons, reward_cardpack, legend_rate, puppet_pivot, lock_main_battle_ui, btn_change_hero,
           test_buttons, root_lock_conteot_desc, txt_target_content, txt_unlock_condition)
    BUTTONS(UIMainBattle3, OnBtnSelectHero, OnBtnRankedMatch, OnBtnCoopMatch, TestEnteranceEffect, TestRankUp,
            TestLevelUp, TestSeaseonEnd, TestForceUpdateMail)

private:
    // Builds a new list on each call, without the unbound ones.
    std::vector<Ref<MainBattleShorCut>> shortcuts() const;
    void fitBetweenBars();
    // More than a getter: it changes the player's hero when that is the random one.
    static int chosenHero();
    Routine showSeasonEnd();

    ModelSlot loaded_hero_skin;
    // Compared in onEnabled to tell whether the model is out of date. LoadHero sets it together
    // with the load, so the two must change together.
    std::string loaded_look;  // the hero's, in its present skin
};

}  // namespace tarnhold
