/*
 * Runs the lobby's battle page: it fits the page between the bars, keeps the chosen hero's model
 * and leads into ranked matches and co-op. InitSingleton leaves the page locked and onEnabled
 * unlocks it; InitUserData needs the user data, as it reads the hero. After a match
 * is_lock_for_effect makes Show leave chests, league and pass alone, until StartRewawrdEffect_ has
 * played them in turn and cleared it. A ranked tap goes through its checks to ProcessEnterBattle,
 * which locks the page again and creates the match.
 */
#include "ui/modes/tab/UIMainBattle3.h"

#include <algorithm>

#include "core/constants/PresentationConst.h"
#include "match/client/MatchClientFactory.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefConfig.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/collection/pack_info/UILegendObtainRate.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/league/road/UISC_LeagueMilestone.h"
#include "ui/league/season/UIPenaltyGuardInfo.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UIMenu_Button_Battle.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/lobby/menu/UISC_Packages.h"
#include "ui/lobby/menu/UISC_Quest.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/tab/MainBattleShorCut.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

namespace {

constexpr float account_bar_height = 45, menu_height = 70, narrow_menu_height = 64.75f;

// Until the effect has called back, or nobody needs to wait for it any more.
Routine playToItsEnd(std::function<void(std::function<void()>)> play, std::function<bool()> is_pointless = {}) {
    // Shared with the callback, which may still come after the wait was given up and this
    // routine's own variables are gone.
    const auto done = std::make_shared<bool>(false);
    play([done] { *done = true; });
    // An effect with nothing to play may call back within play itself; then there is no wait.
    // Without is_pointless only the callback ends the wait, so the effect has to call it.
    if (!*done) co_await Until{[&] { return *done || (is_pointless && is_pointless()); }};
}

void refreshShortcut(Ref<MainBattleShorCut> shortcut) {
    if (shortcut) shortcut->Refresh();
}

}  // namespace

void UIMainBattle3::InitSingleton() {
    UIWindow::InitSingleton();
    for (const auto& shortcut : shortcuts()) shortcut->InitUI();
    battle_buttons->InitUI();
    reward_cardpack->InitUI();
    // Keeps the page locked until onEnabled opens it.
    set_lock_ui_event(true);
    setShown(legend_rate, false);
    showAll(test_buttons, false);
}

void UIMainBattle3::InitUserData() {
    // A flag left from an earlier session would keep Show from refreshing the gauges and chests.
    is_lock_for_effect = false;
    fitBetweenBars();
    for (const auto& shortcut : shortcuts()) shortcut->InitUserData();
    battle_buttons->InitUserData();
    reward_cardpack->InitUserData();
    // Called for its side effect: a random hero is replaced by the default one before the page
    // needs a model.
    chosenHero();
    GuildHuntingSystem::RefreshGuildHunting(true, {});
}

void UIMainBattle3::ResetClient() {
    reward_cardpack->ResetClient();
}

void UIMainBattle3::Show() {
    UIBase::Show();
    refreshShortcut(shortcut_quest);
    refreshShortcut(shortcut_menu);
    refreshShortcut(shortcut_packages);
    // A refresh now would jump to the new values before StartRewawrdEffect_ can play the change.
    if (!is_lock_for_effect) {
        refreshShortcut(shortcut_battlepass);
        refreshShortcut(shortcut_leauge);
        reward_cardpack->Refresh();
    }
    // Loads only when there is no model. A change of hero or skin is noticed in onEnabled, by the
    // look.
    if (!loaded_hero_skin.get()) LoadHero(RefActor::GetActor(chosenHero()));
    if (const auto tab = UIMenu_Button_Battle::instance()) tab->UpdateNoti();
}

void UIMainBattle3::ComeBackTurnOn() {
    UIBase::ComeBackTurnOn();
    UIMenu::instance()->Show();
}

void UIMainBattle3::onEnabled() {
    set_lock_ui_event(false);
    // Takes back what ProcessEnterBattle did, so the button works again after a match.
    battle_buttons->btn_ranked->interactable = true;
    // The page can be enabled before the user data is there. The lock is already off by then; only
    // the hero has to wait.
    if (!UserDataManager::is_instance_created() || !userData().game_data()) return;
    const Row<RefActor> hero = RefActor::GetActor(chosenHero());
    // Compares the portrait worn now with the one loaded, so a new skin on the same hero reloads
    // the model too, while an unchanged look keeps it.
    if (loaded_look != collection::wornPortrait(*hero) || !loaded_hero_skin.get()) LoadHero(hero);
}

void UIMainBattle3::RefreshShortCut() {
    for (const auto& shortcut : shortcuts()) shortcut->Refresh();
    reward_cardpack->Refresh();
}

bool UIMainBattle3::has_notice() const {
    return std::ranges::any_of(shortcuts(), [](const auto& shortcut) { return shortcut->has_notice(); }) ||
           reward_cardpack->has_rewardable();
}

void UIMainBattle3::LoadHero(const Row<RefActor>& ref_actor) {
    const Ref<Item_Skin> former = loaded_hero_skin.get();
    // Read before the load replaces the model: the new one takes over whether the former one
    // wobbled, and the first one wobbles.
    const bool wobbles = !former || former->boingBones->enabled();
    loaded_look = collection::wornPortrait(*ref_actor);
    loaded_hero_skin.load(loaded_look, puppet_pivot,
                          [wobbles](Item_Skin& model) { model.boingBones->setEnabled(wobbles); });
}

void UIMainBattle3::OnBtnSelectHero() {
    // Comes before the other window opens, so that this page is noted for the return.
    // ComeBackTurnOn then brings back the menu hidden here.
    PushTurnOn();
    UIMenu::instance()->Hide();
    UISelectHero_Pve::instance()->Show();
}

void UIMainBattle3::OnBtnRankedMatch() {
    // This check and the next end the tap when they return true, so the question about full chests
    // comes only when a match can really begin.
    if (UIPopupRoot::CheckInduceUpdates_Client(std::string(Const::Update_RenewBattle), 3)) return;
    if (UIPopupRoot::ExptionActorsPopup(modes::currentHero())) return;
    if (reward_cardpack->is_full())
        UIPopupRoot::SpawnYesNo(uiText("EXPEDITION_LOBBY_BOX_FULL_ALARM"),
                                whileAlive(this, [this] { ProcessEnterBattle(); }));
    else
        ProcessEnterBattle();
}

void UIMainBattle3::ProcessEnterBattle() {
    // Friendly matches lend some heroes.
    if (!userData().FindCard(modes::currentHero())) userData().ChangeHero(0);
    // The lock and the disabled button keep a second tap from creating a second match. Both last
    // until onEnabled.
    set_lock_ui_event(true);
    battle_buttons->btn_ranked->interactable = false;
    UIPenaltyGuardInfo::instance()->HideNLockAni();
    UIUnlockContents::instance()->OverFocus(LockTargetContentType::Battle);
    // Reads the hero anew, since the lines above may have changed it to hero 0.
    MatchClientFactory::getSingleton()->create1v1(modes::currentHero());
}

void UIMainBattle3::OnBtnCoopMatch() {
    // Reaching the gate is enough: with a gate of 300, 299 gets the warning and 300 goes on.
    if (userData().league()->total_season_max_point < modes::coopGate())
        return UIInform::LockCpNotification(UIInform::Type_Warn,
                                            uiText("UNLOCK_CONTENTS_NEED_CP_TOAST", modes::coopGate()));
    PushTurnOn();
    UICoopInfo::instance()->Show();
}

Routine UIMainBattle3::StartRewawrdEffect_() {
    // The effects play on the page, so they wait until it is open, and then half a second more.
    if (!isOpen()) co_await Until{[this] { return isOpen(); }};
    co_await Seconds{0.5};
    // A chest whose slot is hidden never calls back.
    co_await playToItsEnd([this](auto done) { reward_cardpack->UpdateWithEffect(done); },
                          [this] { return !node()->activeInScene(); });
    // A change of season takes the place of the league effect; showSeasonEnd refreshes that gauge
    // itself.
    if (userData().IsChangeSeason)
        co_await showSeasonEnd();
    else
        co_await playToItsEnd([this](auto done) { shortcut_leauge->UpdateWithEffect(done); });
    if (shortcut_battlepass) co_await playToItsEnd([this](auto done) { shortcut_battlepass->UpdateWithEffect(done); });
    // The lock is set by whoever starts this routine, as TestEnteranceEffect does. Both it and the
    // flag go only after the last effect, so a wait that never ends would leave the screen locked.
    UIScreenLock::Hide();
    is_lock_for_effect = false;
}

Routine UIMainBattle3::showSeasonEnd() {
    co_await playToItsEnd([](auto done) {
        UIMain::instance()->SendChangeSeasonInfo([done] {
            done();
            UIScreenLock::PauseLock();
        });
    });
    // The answer may bring no season window; then there is nothing to wait for and the pass effect
    // follows at once.
    if (!UISeasonEnd::isShown()) co_return;
    UIScreenLock::PauseLock();
    // Done while the season window is up, so the gauge already shows its new state when that
    // closes.
    refreshShortcut(shortcut_leauge);
    co_await Until{[] { return !UISeasonEnd::isShown(); }};
    UIScreenLock::ResumeLock();
}

Routine UIMainBattle3::CheckRegisterPopup_() {
    while (UISearchOpponent::isShown()) co_await Seconds{0.1};
    UIPopupRoot::SpawnPopupKelmoraRegister();
}

Ref<Node> UIMainBattle3::RnakedMatchRectTransform() const {
    return battle_buttons->btn_ranked->node();
}

Ref<Node> UIMainBattle3::CoopMatchRectTransform() const {
    return battle_buttons->btn_coop->node();
}

Row<RefLeague> UIMainBattle3::ref_regular_league() {
    return RefLeague::GetLeagueID(RefCommonConfig::GetValueInt(hash31("regular_league_begin_id")));
}

void UIMainBattle3::TestEnteranceEffect() {
    // Follows the order of a real return: flag first, then gauges and chest set back, then the
    // screen lock, then the routine that lifts both.
    is_lock_for_effect = true;
    shortcut_leauge->ForcePointAdd(-16);
    shortcut_battlepass->ForcePointAdd(-3);
    reward_cardpack->ForceClear(0);
    UIScreenLock::Show();
    // Started on the root and not on this page's node, so that it doesn't hang on the page being
    // active.
    start(engine::root(), StartRewawrdEffect_());
}

void UIMainBattle3::TestRankUp() {
    UIRankUp::instance()->RankUpTest();
}

void UIMainBattle3::TestLevelUp() {
    UIUpgradeComplete::instance()->SetPrepareTestLvUp();
    UIUpgradeComplete::instance()->Show_CastleUpgrade(false);
}

void UIMainBattle3::TestSeaseonEnd() {
    UISeasonEnd::instance()->ShowTest();
}

void UIMainBattle3::TestForceUpdateMail() {
    UIScreenLock::Show();
    UserMailManager::instance()->getMails([](bool success) { UINewMail::instance()->OnMailReceiveCallback(success); },
                                          true, true);
}

std::vector<Ref<MainBattleShorCut>> UIMainBattle3::shortcuts() const {
    std::vector<Ref<MainBattleShorCut>> all{shortcut_quest, shortcut_battlepass, shortcut_menu, shortcut_leauge,
                                            shortcut_packages};
    // Takes out the shortcuts that aren't bound, so loops over the result can call them without a
    // test.
    std::erase(all, Ref<MainBattleShorCut>());
    return all;
}

void UIMainBattle3::fitBetweenBars() {
    float top = account_bar_height;
    float bottom = CorrectAspectRatio::checkAspectRatio() ? narrow_menu_height : menu_height;
    // The constants stand in only while one of the two bars is missing; otherwise their real
    // heights count.
    if (UIAccount::instance() && UIMenu::instance()) {
        top = UIAccount::instance()->layout_height();
        bottom = UIMenu::instance()->layout_height();
    }
    // The top offset is negative because it goes down from the upper edge: heights of 45 and 70
    // give {0, 70} and {0, -45}.
    node()->setOffsets({0, bottom}, {0, -top});
}

// This page has no picture for the random hero.
int UIMainBattle3::chosenHero() {
    // Hero 0 is the random one. The change is made in the user data, so it holds beyond this page.
    if (modes::currentHero() == 0) userData().ChangeHero(modes::default_hero);
    return modes::currentHero();
}

}  // namespace tarnhold
