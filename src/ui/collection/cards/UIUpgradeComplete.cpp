/*
 * Runs the celebration of an upgrade in up to two steps, the card's page and then the castle's.
 * PrepareUpgradeInfo has to run while the old values still stand; Show reads the castle's new
 * level and experience, and the two together tell whether the castle has risen. A tap on OK is
 * ignored, completes the counts, moves on to the castle or closes the window, tried in that order.
 */
#include "ui/collection/cards/UIUpgradeComplete.h"

#include "engine/animation/Timeline.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UIUpgrade_Card.h"
#include "ui/collection/castle/UIUpgrade_Castle.h"
#include "ui/lobby/main/UIMenu.h"
#include "userdata/cards/CardBuyManager.h"

namespace tarnhold {

using namespace collection;

void UIUpgradeComplete::InitSingleton() {
    UIWindow::InitSingleton();
    _upgrade_card->InitUI();
}

void UIUpgradeComplete::PrepareUpgradeInfo(const Shared<CardItem>& card, float legend_ratio) {
    showAll(std::array{_time_line_unit_up, _time_line_castle_up}, false);
    _castle_upgrade_info.SetPreInfo(userData().castle_level(), userData().castle_exp());
    preve_legend_ratio = legend_ratio;
    _upgrade_card->PrepareCardUpgrade(card);
}

void UIUpgradeComplete::SetPrepareTestLvUp() {
    _castle_upgrade_info.SetPreInfo(userData().castle_level() - 1, 0);
}

void UIUpgradeComplete::Show_CardUpgrade() {
    start_card_upgrade = true;
    celebrate(_time_line_unit_up, "card_levelup");
    _upgrade_card->ShowUp(_castle_upgrade_info, preve_legend_ratio);
    SoundControl::PlayUnitVoice(*_upgrade_card->card_item->ref_data(), "v_lvup", node(), 0.7f);
}

void UIUpgradeComplete::Show_CastleUpgrade(bool) {
    start_card_upgrade = false;
    celebrate(_time_line_castle_up, "fortress_levelup");
    _upgrade_castle->ShowUp(_castle_upgrade_info);
}

void UIUpgradeComplete::celebrate(Ref<Timeline> timeline, const std::string& sound) {
    showAll(std::array{eff_card_upgrade, eff_castle_upgrade}, false);
    showAll(std::array{_time_line_unit_up, _time_line_castle_up}, false);
    background->SnapScreen();
    background->color = half_grey;
    setShown(txt_touch, true);
    // Must come before either page's ShowUp: it hides both pages and notes the castle's new state,
    // which ShowUp is given.
    Show();
    setShown(timeline, true);
    timeline->setTime(0);
    timeline->play();
    playOutgame("mfx_" + sound, node(), 0.5f);
    playOutgame(sound, node(), 0.5f);
}

void UIUpgradeComplete::Show() {
    setShown(_upgrade_card, false);
    setShown(_upgrade_castle, false);
    _castle_upgrade_info.SetAfterInfo(userData().castle_level(), userData().castle_exp());
    showBars(false);
    UIWindow::Show();
}

void UIUpgradeComplete::Hide() {
    if (!isOpen() || isClosing()) return;
    showBars(true);
    // Asked before the window closes, while the card's page still counts as shown. After the
    // castle's page the answer is no, since Show has hidden the card's.
    const bool once_more = collection::isShown(_upgrade_card) && _upgrade_card->can_upgradable();
    HideNLockAni();
    if (once_more) UICardInfo::instance()->showAgain(_upgrade_card->card_item);
}

bool UIUpgradeComplete::is_counting() const {
    return _upgrade_card->is_counting() || _upgrade_castle->is_counting();
}

bool UIUpgradeComplete::force_delay() const {
    return _lock_remain_time > engine::now();
}

void UIUpgradeComplete::OnBtnOk() {
    playOutgame("button_click_01", node());
    if (force_delay()) return;
    if (is_counting()) return completeCounts();
    // The flag is cleared by Show_CastleUpgrade, so the castle is celebrated once and the next tap
    // closes.
    if (start_card_upgrade && _castle_upgrade_info.is_levelup()) return Show_CastleUpgrade();
    userData().card_buy_manager()->RefreshInfoData();
    OnClose();
}

void UIUpgradeComplete::completeCounts() {
    if (collection::isShown(_upgrade_card)) {
        _time_line_unit_up->skipToEnd();
        _upgrade_card->ForceComplete();
    } else {
        _time_line_castle_up->skipToEnd();
        _upgrade_castle->ForceComplete();
    }
    // Counts cut short at second 20 keep taps out until second 21, so a quick second tap doesn't
    // dismiss the final numbers.
    _lock_remain_time = engine::now() + force_end_final_delay;
}

void UIUpgradeComplete::OnClose() {
    const auto menu = UIMenu::instance();
    TurnOnManager::Show_UI();
    showBars(true);
    menu->OnBtnMenu(menu->CurrentSelectedMenu());
    Hide();
    menu->ResetRevision();
    TimeScaleControl::setScale(TimeScaleControl::global, 1);
}

// The page that is shown tells which effect belongs to the running timeline; celebrate has hidden
// both.
void UIUpgradeComplete::OnActiveLvEffect() {
    setShown(collection::isShown(_upgrade_card) ? eff_card_upgrade : eff_castle_upgrade, true);
}

}  // namespace tarnhold
