/*
 * Declares the in-match menu panel: two volume sliders, check marks for several switches, and
 * buttons to surrender or to leave. The plus and minus handlers pass a signed amount to one shared
 * helper, and a second helper is there for the switches. The lists at the end of the public part
 * name the widgets and the button handlers.
 */
#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

class UIPopup;

// The menu of a match: volumes, a few switches, and the surrender.
class UIBattleGameMenu : public UISingletonBattle<UIBattleGameMenu> {
public:
    Ref<Slider> slider_bgm, slider_sfx;
    Ref<Node> emotion_block_root, battle_debug_root, enemy_level_root, btn_surrender;
    Ref<Node> btn_leave;  // in its place for spectators
    Ref<Image> img_check_emotion_block, img_check_battle_debug, img_check_show_enemy_level, img_check_battle_tooltip;
    Ref<Node> record_mode_btn_root;    // may be none,
    Ref<Image> img_check_record_mode;  // as may this

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void Hide() override;
    void InitEmotionBlock();

    void OnClose();
    void OnValueChanged();
    // Plus and minus share step and differ in the sign alone, so a change to the step size has to
    // be made in all four handlers.
    void OnBtnBGMPlus() { step(slider_bgm, 0.1f); }
    void OnBtnBGMMinus() { step(slider_bgm, -0.1f); }
    void OnBtnSfxPlus() { step(slider_sfx, 0.1f); }
    void OnBtnSfxMinus() { step(slider_sfx, -0.1f); }
    void OnBtnSurrender();
    void OnBtnLeave();
    void OnBtnEmotionBlock();
    void OnBtnBattleDebug();
    void OnBtnShowEnemyLevel();
    void OnBtnShowBattleTooltip();
    void OnBtnRecordBtn();

    // Each public Ref above is named here, while the private popup is not.
    FIELDS(UIBattleGameMenu, slider_bgm, slider_sfx, emotion_block_root, battle_debug_root, enemy_level_root,
           btn_surrender, btn_leave, img_check_emotion_block, img_check_battle_debug, img_check_show_enemy_level,
           img_check_battle_tooltip, record_mode_btn_root, img_check_record_mode)
    BUTTONS(UIBattleGameMenu, OnClose, OnBtnBGMPlus, OnBtnBGMMinus, OnBtnSfxPlus, OnBtnSfxMinus, OnBtnSurrender,
            OnBtnLeave, OnBtnEmotionBlock, OnBtnBattleDebug, OnBtnShowEnemyLevel, OnBtnShowBattleTooltip,
            OnBtnRecordBtn)

private:
    // by is signed: the handlers pass 0.1f to raise and -0.1f to lower.
    void step(Ref<Slider> slider, float by);
    // Turns one of the account's switches; answers how it stands now.
    bool turn(int preference, bool by_default, Ref<Image> check);

    Ref<UIPopup> _popup_surrender;
};

}  // namespace tarnhold
