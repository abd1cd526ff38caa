/*
 * Frames a battle on the screen: it keeps the device awake for the match, opens and closes the
 * windows around the hand, and runs the warning and the root of the effects. PrepareBattle and
 * CleanUpBattle belong together, as the second gives the device its usual sleep back. The warning
 * passes through fading in, staying and fading out; onFrame decides when a phase is over, and
 * setPhase resets the timers for the next.
 */
#include "ui/battle/hand/UIBattle.h"

#include "engine/device/Device.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/hand/UIBattleEffectRoot.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/hand/UICardDrag.h"
#include "ui/battle/hand/UIHeroSkillTarget.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

void UIBattle::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
    setShown(card_drag, false);
    setShown(flash_effect_source, false);
    setShown(popup_warning, false);
}

void UIBattle::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    setShown(popup_warning, false);
    // Without a client the warning is still hidden, but the screen neither shows nor stays awake.
    if (!match_client) return;
    engine::deviceSettings().screen_sleep = screen_never_sleeps;
    Show();
}

// Also after a match that was left without a result.
void UIBattle::CleanUpBattle() {
    UISingletonBattle::CleanUpBattle();
    engine::deviceSettings().screen_sleep = screen_sleeps_as_usual;
    engine::deviceSettings().multi_touch = false;
}

void UIBattle::OnClickMenu() {
    if (getMatchType() == GameConst::MatchType::tutorial) return;
    hideIfShown<UIEmotionBoard>();
    if (!UIMatchStart::isShown()) UIBattleGameMenu::instance()->Show();
}

void UIBattle::SetMatchResultMode(bool on) {
    for (const Ref<UIBase> screen : {Ref<UIBase>(UICardDeck2::instance()), Ref<UIBase>(UIMatchStatus2::instance())})
        on ? screen->Hide() : screen->Show();
}

void UIBattle::HidePopupWindows() {
    if (UIUnlockBoard::isShown()) {
        // Leaves the whole method, so the menu stays open as well.
        if (UITutorial_TEST::instance()->is_start_step()) return;
        UIUnlockBoard::instance()->Hide();
    }
    hideIfShown<UIBattleGameMenu>();
}

void UIBattle::ShowSideUI(bool show) {
    const Ref<Node> button = UICardDeck2::instance()->item_return->node();
    // Appears at once, but leaves by an animation.
    show ? button->setActive(true) : button->get<ShowAnimation>()->DisappearAnimation();
}

bool UIBattle::dealsRandomCards() const {
    using namespace GameConst::MatchType;
    return casual_match_mode == 1 && (getMatchType() == casual || getMatchType() == private_casual);
}

// ---- the warning

void UIBattleWarning::Show(const std::string& message) {
    setShown(node(), true);
    // The message is written after this refresh, so it stands whatever the refresh puts into the
    // texts.
    for (const Ref<DText>& text : node()->below<DText>(Inactive::count)) text->RefreshText();
    txt_memssage->text = message;
    // A warning that is still fading in just changes its words; one that is staying or fading out
    // starts again from alpha 0.
    setPhase(Phase::FadeIn);
}

void UIBattleWarning::onFrame() {
    const auto passed = static_cast<float>(engine::delta());
    switch (_phasse) {
        case Phase::Off:
            return setShown(node(), false);
        case Phase::FadeIn:
            // Passing the current phase changes nothing in setPhase, so the timers are reset only
            // on a real change.
            return setPhase(fadeBy(passed) >= 0.99f ? Phase::Keep : _phasse);
        case Phase::Keep:
            return setPhase((keep_remain_time -= passed) <= 0.01f ? Phase::FadeOut : _phasse);
        case Phase::FadeOut:
            return setPhase(fadeBy(-passed) <= 0.01f ? Phase::Off : _phasse);
    }
}

void UIBattleWarning::setPhase(Phase phase) {
    if (std::exchange(_phasse, phase) == phase) return;
    if (phase == Phase::Off) return setShown(node(), false);
    // Alpha is this time divided by the duration, so the later phases start from the full
    // duration, at alpha 1. With a duration of 0.5, fading out for 0.1 s leaves 0.4 / 0.5 = 0.8.
    fading_time = phase == Phase::FadeIn ? 0 : fade_in_out_duration;
    keep_remain_time = keep_duration;
    // Adds no time but writes the alpha now; otherwise the old one would show until the next
    // frame.
    fadeBy(0);
}

// Answers the new alpha.
float UIBattleWarning::fadeBy(float seconds) {
    fading_time += seconds;
    return node()->get<CanvasGroup>()->alpha = fading_time / fade_in_out_duration;
}

// ---- the effects' root

void UIBattleEffectRoot::InitSingleton() {
    UISingletonBattle::InitSingleton();
    setShown(node(), false);
}

void UIBattleEffectRoot::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    // The option hides the effects when it is on, and is read here as the battle is prepared.
    setShown(node(), !UIRecord_Option::instance()->getShowOption_Index(UIRecord_Option::key_index_hp_bar));
}

}  // namespace tarnhold
