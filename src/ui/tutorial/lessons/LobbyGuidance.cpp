// The director in the lobby: the first chest, the first upgrade, the name and the starter package.
#include "match/client/MatchClientFactory.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/Kit.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/tutorial/director/UIRename.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/UserGameData.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {
namespace {

namespace LessonFlag = GameConst::TutorialStepType;

constexpr int card_to_upgrade = 102;
constexpr int step_claim_chest = 7;

bool isBattleTabInFront() {
    return UIMain::isShown() && !UIMain::isAwayFrom(LobbyTab::battle) &&
           !MatchClientFactory::getSingleton()->isPlaying() && !UIScreenLock::isShown() && !UILoginNotice::isShown() &&
           !UISeasonEnd::isShown();
}

Routine afterSeconds(float seconds, std::function<void()> action) {
    co_await Seconds{seconds};
    action();
}

Routine afterPackOpening(std::function<void()> action) {
    co_await Seconds{1};
    while (UIScreenLock::isShown() || UINewOpenCardPack::isShown()) co_await NextFrame{};
    action();
}

}  // namespace

// ---- waiting for screens

void UITutorial_TEST::doStepWaitHideMatchOverUI() {
    run(advanceWhen([] { return !UINewMatchOver::isShown(); }));
}

void UITutorial_TEST::doStepWaitOpenMainBattle() {
    run(advanceWhen(UIMainBattle3::isShown));
}

Routine UITutorial_TEST::awaitBattleTab() {
    const Ref<UIMainBattle3> tab = UIMainBattle3::instance();
    co_await Seconds{1};
    while (UIScreenLock::isShown()) co_await NextFrame{};
    while (tab->lock_ui_event()) co_await NextFrame{};
    tab->RefreshShortCut();
    do {  // meanwhile the player may begin the next match, or open a screen that covers what the next step points at
        while (!isBattleTabInFront()) co_await NextFrame{};
        co_await Seconds{1};
    } while (!isBattleTabInFront());
    NextSubStep();
}

void UITutorial_TEST::WaitMilestonePageSetting() {
    start(engine::root(), afterSeconds(0.1f, whileAlive(this, [this] { NextSubStep(); })));
}

void UITutorial_TEST::WaitOpenCardInfo() {
    run(afterSeconds(0, [this] { run(advanceWhen(UICardInfo::isShown)); }));
}

void UITutorial_TEST::WaitCloseCardPack() {
    run(afterPackOpening([this] { NextSubStep(); }));
}

// ---- the chest

void UITutorial_TEST::doStepOpenCardPack() {
    const auto strip = UIMainBattle3::instance()->reward_cardpack;
    if (strip->is_empty()) return restartAt(card_upgrade);
    if (strip->has_rewardable()) return restartAt(first_chest, step_claim_chest);
    NextSubStep();
}

void UITutorial_TEST::WaitMatchRewardCardPackOpen() {
    run(advanceWhen([] { return UIMainBattle3::instance()->reward_cardpack->has_rewardable(); }));
}

void UITutorial_TEST::doStepWaitOpenCardPack() {
    SaveTutorialStepSequence(LessonFlag::CardPackOpen);
    run(afterPackOpening([this] { ClearTutorialUI(); }));
}

// ---- the upgrade

void UITutorial_TEST::doStepOpenCardTab() {
    const auto card = userData().FindCard(card_to_upgrade);
    if (!card || card->count < card->upgrade_card_cost() || userData().game_data()->gold < card->upgrade_gold_cost())
        return SaveTutorialStepSequence(LessonFlag::CardUpgrade, [this] { showCircleEffectBattleButton(); });
    UICommander_Deck::instance()->current_show_type = UICommander_Deck::ui_show_type_unit;
    run(advanceWhen(UICommander_Deck::isShown));
}

void UITutorial_TEST::showCircleEffectBattleButton() {
    UIUnlockContents::instance()->LoadFirstFocusContents();
    stopRoutines();
}

// ---- the name and the package

void UITutorial_TEST::ShowRename() {
    constexpr int renames_of_a_new_player = 2;
    const auto go_on = whileAlive(
        this, [this] { SaveTutorialStepSequence(LessonFlag::NickNameChange, [this] { StartShowStarterPackage(); }); });
    if (userData().game_data()->rename_count < renames_of_a_new_player) return go_on();
    UIRename::instance()->Show(userData().game_data()->name, true, go_on);
    UIAccount::instance()->Show();
}

Routine UITutorial_TEST::offerStarterPackage() {
    co_await NextFrame{};
    const auto attended = std::make_shared<bool>(false);  // the callback may outlive this routine
    UIEventReward2::instance()->ShowLoginTime([attended] { *attended = true; });
    while (!*attended) co_await NextFrame{};

    // The day's news wait for the next return from a match: with the gifts and the offer it would be too much at once.
    while (!isBattleTabInFront()) co_await Seconds{0.7};

    UIEventPackage::instance()->ShowLegendStarterPackage(userData().premidum_shop_manager()->LegendStarterPackage());
    co_await Seconds{0.2};
    while (UIEventPackage::isShown()) co_await NextFrame{};

    UIAccount::instance()->RestoreLayer();
    // Chests wait for this flag. If it can't be saved, they open all the same, and the next start offers once more.
    SaveTutorialStepSequence(LessonFlag::ShowPackage,
                             [] { userData().tutorial()->step_seq |= LessonFlag::ShowPackage; });
}

// ---- words

void UITutorial_TEST::SpawnPopup() {
    UIInform::Single(UIInform::Type_Info, StringManager::FindString(1000, 2));
}

void UITutorial_TEST::DelayClearMessage(float delay) {
    run(afterSeconds(delay, [this] { ClearMessage(); }));
}

}  // namespace tarnhold
