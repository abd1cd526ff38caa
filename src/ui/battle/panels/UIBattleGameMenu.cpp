/*
 * Runs the in-battle menu: volume sliders, switches for display options, and the way out by
 * surrendering or by leaving. Show copies the saved settings into the widgets before the menu
 * opens. Each switch then stores its new state and passes it straight to the panel concerned,
 * while volumes are applied as the sliders move and stored in OnClose.
 */
#include "ui/battle/panels/UIBattleGameMenu.h"

#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/debug/UIBattleDebug.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/legacy/UIPlayerStatus.h"
#include "ui/battle/panels/UIBattleAIHelper.h"
#include "ui/battle/panels/UIOpponentDeck.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

void UIBattleGameMenu::InitSingleton() {
    UISingletonBattle::InitSingleton();
    for (const Ref<Slider>& slider : {slider_bgm, slider_sfx})
        slider->changed.add<UIBattleGameMenu>(this, 0, [this](float) { OnValueChanged(); });
    HideNLockAni();
}

void UIBattleGameMenu::InitUserData() {
    setShown(record_mode_btn_root, userData().is_gm());
}

void UIBattleGameMenu::Show() {
    using namespace GameConst::MatchType;
    // Set silently, so that filling in the sliders doesn't count as a change by the player.
    slider_bgm->setSilently(SoundControl::bgm_volume());
    slider_sfx->setSilently(SoundControl::sfx_volume());
    battle_debug_root->setActive(isTestServer());
    enemy_level_root->setActive(isAnyOf(getMatchType(), {ranked, training}));
    // A client without an event maker can't send commands, so its user is watching and is offered
    // leaving instead of surrender. With no client at all this is false.
    const bool watches = getMatchClient() && !getMatchClient()->getPlayEventMaker();
    btn_leave->setActive(watches);
    // Team and co-op matches offer no surrender.
    btn_surrender->setActive(!watches && !isAnyOf(getMatchType(), {team_3v3, co_op_pve, guild_coop_pve}));
    emotion_block_root->setActive(false);

    setShown(img_check_battle_debug, LocalPref::getBoolPrivate(Const::PrefID_Battle_Debug, false));
    setShown(img_check_show_enemy_level, showsEnemyLevels());
    setShown(img_check_emotion_block, LocalPref::getBool(Const::PrefID_BlockEmotion, false));
    setShown(img_check_battle_tooltip, LocalPref::getBoolPrivate(Const::PrefID_ShowBattle_Tooltip, true));
    setShown(img_check_record_mode, LocalPref::getBoolPrivate(Const::PrefID_Record_Disable_Option, false));
    SoundControl::PlayUISound(Const::UISound_Deck);
    UISingletonBattle::Show();
}

void UIBattleGameMenu::Hide() {
    // The confirmation goes down with the menu, or it would stay open over the match.
    if (_popup_surrender) _popup_surrender->Hide();
    UISingletonBattle::Hide();
}

void UIBattleGameMenu::InitEmotionBlock() {
    // Clears the block and its check mark together.
    blockEmotions(false, img_check_emotion_block);
}

void UIBattleGameMenu::OnClose() {
    SoundControl::PlayUISound(Const::UISound_Default_Touch03);
    closeAnewIfShown<UIBattleGameMenu>();
    // Volumes are saved here, not while dragging, so closing by Hide alone doesn't store them.
    LocalPref::setFloat(Const::PrefID_Sound_BgmVolume, slider_bgm->share());
    LocalPref::setFloat(Const::PrefID_Sound_EffectVolume, slider_sfx->share());
}

void UIBattleGameMenu::OnValueChanged() {
    // Changes that arrive while the menu is closed must not touch the volume.
    if (!isOpen()) return;
    SoundControl::SetMaxBGMVolume(slider_bgm->share());
    SoundControl::SetMaxSfxVolume(slider_sfx->share());
}

void UIBattleGameMenu::step(Ref<Slider> slider, float by) {
    playHudSound("button_click_03");
    // Uses the ordinary setter, so the change handler runs and the new volume is heard at once.
    slider->set(slider->get() + by);
}

void UIBattleGameMenu::OnBtnSurrender() {
    // Nothing is sent until the player confirms, and whileAlive drops the confirmation if this
    // menu is gone by then.
    _popup_surrender = UIPopupRoot::SpawnPopup(UIPopupRoot::Surrender, uiText("BATTLE_SURRENDER_TITLE"),
                                               uiText("BATTLE_SURRENDER_WARN"), whileAlive(this, [this] {
                                                   OnClose();
                                                   // A match that stands still for its tips wouldn't hear of it.
                                                   UICardDeck2::instance()->battle_ai_helper->HideHelper();
                                                   // Checked again on confirming, since the match may
                                                   // have ended while the pop-up was open.
                                                   if (getMatchClient() && getMatchClient()->getPlayEventMaker())
                                                       getMatchClient()->getPlayEventMaker()->sendSurrender();
                                               }));
}

void UIBattleGameMenu::OnBtnLeave() {
    // The menu closes first, while the match it belongs to is still being watched.
    OnClose();
    if (const Ref<MatchClient> client = getMatchClient()) client->stopWatching();
}

void UIBattleGameMenu::OnBtnEmotionBlock() {
    // The visible check mark is the current state, and its opposite is requested.
    blockEmotions(!img_check_emotion_block->node()->active(), img_check_emotion_block);
}

bool UIBattleGameMenu::turn(int preference, bool by_default, Ref<Image> check) {
    playHudSound("button_click_03");
    // by_default counts when nothing is stored yet: with true, the first press stores false. It
    // has to agree with the default Show uses, or the check mark and the first press would
    // disagree.
    const bool on = !LocalPref::getBoolPrivate(preference, by_default);
    LocalPref::setBoolPrivate(preference, on);
    setShown(check, on);
    return on;
}

void UIBattleGameMenu::OnBtnBattleDebug() {
    const bool on = turn(Const::PrefID_Battle_Debug, false, img_check_battle_debug);
    // The room's flag and the debug panel are switched together.
    getLogicMatchRoom()->setConfig_BattleDebug(on);
    on ? UIBattleDebug::instance()->Show() : UIBattleDebug::instance()->Hide();
}

void UIBattleGameMenu::OnBtnShowEnemyLevel() {
    turn(Const::PrefID_ShowEnemyLevel_New, true, img_check_show_enemy_level);
    // Team matches skip the opponent's deck panel; the player's own cards are refreshed in every
    // type.
    if (getMatchType() != GameConst::MatchType::team_3v3) {
        const Ref<UIOpponentDeck> opponent = UIMatchStatus2::instance()->opponent_deck;
        opponent->RefreshOpponentName();
        opponent->RefreshLevelInfo();
    }
    UICardDeck2::instance()->refreshLevelInfo();
}

void UIBattleGameMenu::OnBtnShowBattleTooltip() {
    // The tooltip keeps its own copy of the option, so storing the preference alone wouldn't reach
    // it.
    UICardDeck_Item_Tooltip::instance()->battle_tooltip_option =
        turn(Const::PrefID_ShowBattle_Tooltip, true, img_check_battle_tooltip);
}

void UIBattleGameMenu::OnBtnRecordBtn() {
    if (!img_check_record_mode) return;
    const bool on = !img_check_record_mode->node()->active();
    // Despite the preference's name, true is stored when the option is on and the record button
    // works.
    LocalPref::setBoolPrivate(Const::PrefID_Record_Disable_Option, on);
    // PrepareBattle of UIPlayerStatus reads this flag, so the next match starts with the same
    // button state.
    UIRecord_Option::instance()->active_option = on;
    setShown(img_check_record_mode, on);
    UIPlayerStatus::instance()->RecordOptionBtnEnabled(on);
}

}  // namespace tarnhold
