/*
 * Keeps a mask of hidden HUD parts in the local preferences and applies it to the panels of a
 * match. InitUserData loads the mask, PrepareBattle applies every option to the new match, and a
 * tick in the panel changes mark, mask and HUD in one go. While the main screen is shown only mark
 * and mask change; the HUD follows at the next PrepareBattle.
 */
#include "ui/battle/panels/UIRecord_Option.h"

#include "ui/battle/PanelKit.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/hand/UIBattleEffectRoot.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {

void UIRecord_Option::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
}

void UIRecord_Option::InitUserData() {
    use_authority = userData().is_gm();
    // The preference alone doesn't switch the record mode on; the account needs the authority too.
    active_option = use_authority && LocalPref::getBoolPrivate(Const::PrefID_Record_Disable_Option, false);
    // The mask is stored as a signed int and cast back here, which keeps its bits.
    _disable_value = static_cast<std::uint32_t>(LocalPref::getIntPrivate(Const::PrefID_Record_DIsable_Value, 0));
    RefreshCheck();
}

void UIRecord_Option::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    for (int i = 0; i < key_index_index_max; ++i) Disable_UI(i, getShowOption_Index(i));
}

void UIRecord_Option::Show() {
    if (!use_authority) return;
    setShown(background, UIMain::isShown());
    // The screen is snapped before the base class opens the panel, so that the panel isn't part of
    // its own background.
    if (UIMain::isShown()) background->SnapScreen();
    UISingletonBattle::Show();
}

void UIRecord_Option::RefreshCheck() {
    for (int i = 0; i < key_index_index_max; ++i) arr_tr_check[i]->setActive(getShowOption_Index(i));
}

void UIRecord_Option::OnBtnCheckOption(int index) {
    if (!isOption(index)) return;
    // A shown mark means hidden, so the new state is the opposite of the mark.
    const bool disable = !arr_tr_check[index]->active();
    arr_tr_check[index]->setActive(disable);
    OnBtnOption(arr_disable_key[index], disable);
    Disable_UI(index, disable);
    // Only this tick brings tooltips back; else they stay as the player has chosen in the menu.
    if (index == key_index_match_all && !disable) disableTooltips(false);
}

void UIRecord_Option::OnBtnOption(std::uint32_t bits, bool add) {
    // Only the given bits change: with a mask of 5, removing 4 leaves 1, and adding 2 gives 7.
    _disable_value = add ? _disable_value | bits : _disable_value & ~bits;
    LocalPref::setIntPrivate(Const::PrefID_Record_DIsable_Value, static_cast<int>(_disable_value));
}

// Changes the mask only. The marks need RefreshCheck and the HUD needs Disable_UI to follow.
void UIRecord_Option::setShowOption_Index(int index, bool value) {
    if (isOption(index) && getShowOption_Index(index) != value) OnBtnOption(arr_disable_key[index], value);
}

void UIRecord_Option::Disable_UI(int index, bool disable) {
    if (UIMain::isShown()) return;
    // The options for arrangement and fog have no case, as they change nothing here but their bit.
    // Those for the hp bar and the replay don't pass the flag on; their panels are refreshed
    // instead, so the mask has to hold the new bit before this call.
    switch (index) {
        case key_index_match_all:
            return disableMatchUI(disable);
        case key_index_hp_bar:
            return UIBattleEffectRoot::instance()->PrepareBattle(getMatchClient().get());
        case key_index_replay_ui:
            return UIReplay2::instance()->refreshPanels();
        case key_index_zoom_hold:
            if (const auto overlay = UIFieldOverlay::of(getMatchClient())) overlay->zoom_control->ZoomHold(disable);
            return;
    }
}

void UIRecord_Option::disableMatchUI(bool disable) {
    UIMatchStatus2::instance()->tr_pivot->setActive(!disable);
    for (const auto& image : UIPlayerStatus2::instance()->btn_emotion->node()->below<Image>(Inactive::count))
        image->color.a = disable ? 0 : 1;
    if (const auto canvas = UIInform::instance()->node()->get<Canvas>()) canvas->setEnabled(!disable);
    // Showing the HUD again ends here and leaves the preferences alone. This matters because
    // PrepareBattle also comes through here with false for each match in which the option is off.
    if (!disable) return;
    LocalPref::setBoolPrivate(Const::PrefID_Record_Disable_Option, true);
    disableTooltips(true);
}

// Sets the live switch and the stored one together, so that the choice outlasts this match.
void UIRecord_Option::disableTooltips(bool disable) {
    UICardDeck_Item_Tooltip::instance()->battle_tooltip_option = !disable;
    LocalPref::setBoolPrivate(Const::PrefID_ShowBattle_Tooltip, !disable);
}

}  // namespace tarnhold
