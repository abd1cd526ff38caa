/*
 * Keeps the lobby's account bar in step with the player's data. onFrame and followMoney compare
 * the data's revision with the last one seen and redraw on a change. Money whose icons are still
 * flying is held back by Arrival objects, which register with a Counter and release their amount
 * in parts through onIconLanded. Castle experience runs as a chain: showExperience starts the
 * gauge, and CompleteExpGaugeEase either starts the next stretch or looks for new growth.
 */
#include "ui/lobby/main/UIAccount.h"

#include <array>

#include "engine/picture/Canvas.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/castle/UICastleUpgrade.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/NumberCount.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/AccountLayer.h"
#include "ui/shared/UIBubbleMenu.h"
#include "ui/shared/UIRewardRoot.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {
namespace {

bool isTopCastleLevel(int level) {
    // The top level is the one without a row for its successor: with rows up to 15, level 15 is
    // the top and 14 isn't.
    return !RefDataManager::ContainsRefData<RefCastleLevel>(level + 1);
}

// Returns none where the profile simply opens over it.
Ref<UIBase> screenUnderProfile() {
    switch (UIMenuPage::instance()->GetCurPage()) {
        case LobbyTab::battle:
            // These two are asked before the battle page, which is the answer only when neither is
            // shown.
            if (UILeagueMilestones::isShown()) return UILeagueMilestones::instance();
            if (UISelectHero_Pve::isShown()) return UISelectHero_Pve::instance();
            return UIMainBattle3::instance();
        case LobbyTab::social:
            return UIMenuPage::instance()->social_page->root_page;
        case LobbyTab::shop:
            return UINewCashShop::instance();
        default:
            return {};
    }
}

}  // namespace

void UIAccount::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(tr_skill_new_noti, false);
    setShown(vip_level->node()->parent(), false);
    // Started on the root and not on the bar, so that it goes on while the bar is disabled.
    start(engine::root(), followMoney());
}

void UIAccount::InitUserData() {
    // The arrivals aren't owned here, so they are emptied and not removed. Their destructors take
    // them off the list and, with an amount of 0, write nothing.
    for (const Counter* counter : {&_gold, &_ruby})
        for (Arrival* arrival : counter->arrivals) arrival->_amount = 0;  // of another player
    // Cancelled first, or its end would go on counting the levels of the previous player.
    _gauge_tween.cancel();
    _gauge_lock.reset();
    _game_data_revision = userData().game_data()->revision;
    // Below any real level, which makes showExperience set the gauge at once instead of running
    // it.
    _pre_exp = _pre_level = -1;
    guild_name->on_change_language.add(Ref(this), 0, [this] { OnChangeLanguage(); });
    UpdateGameInfo();
}

void UIAccount::onEnabled() {
    start(this, [this]() -> Routine {
        co_await EndOfFrame{};
        LockAppearUI(true);
    });
}

void UIAccount::onFrame() {
    const auto& game = userData().game_data();
    // Stores the new revision and compares the old one in a single step, so each change is handled
    // once.
    if (!game || std::exchange(_game_data_revision, game->revision) == game->revision) return;
    UpdateGameInfo();
}

// ---- what it shows

void UIAccount::UpdateGameInfo() {
    RefreshGold();
    RefreshCash();
    showExperience();
    account_name->text = engine::literal(userData().game_data()->name);
    OnChangeLanguage();
    UpdatePlayerIcon();
    UpdatePlayerVIPLevel();
}

void UIAccount::OnChangeLanguage() {
    const auto data = userData().guild_data_manager();
    if (!data->user_guild->IsGuildMember()) return guild_name->SetString(uiText("CLAN_NOT_IN_A_CLAN"));
    // A member's guild data may still be null; the label then stays empty and doesn't claim that
    // there is no guild.
    guild_name->SetString(data->guild ? engine::literal(data->guild->name) : "");
}

void UIAccount::UpdatePlayerIcon() {
    RefHonorPlayerIcon::getIcon(userData().game_data()->player_icon, into(icon_honor));
    RefHonorNameTag::getNameTagSprite(userData().game_data()->name_tag, into(img_name_tag));
}

void UIAccount::UpdatePlayerVIPLevel() {
    const int vip = userData().vip_manager()->vip_level();
    vip_level->text = grouped(vip);
    setGray(icon_vip->node(), vip < 1);
}

void UIAccount::RefreshGold() {
    write(_gold);
}

void UIAccount::RefreshCash() {
    write(_ruby);
}

void UIAccount::write(Counter& counter) {
    const Ref<Text> label = labelOf(counter);
    const Ref<NumberCount> count = NumberCount::of(label);
    const std::int64_t value = counter.due();
    // A count towards this same value is left to finish. A different value stops it and is written
    // at once.
    if (count->counting() && value == counter.shown) return;
    count->StopCount();
    counter.shown = value;
    label->text = grouped(value);
}

// Also while the bar is hidden: a reward that arrives then counts up from what the player had.
Routine UIAccount::followMoney() {
    // The wait stands in the loop header, so continue passes through it too and the loop never
    // spins within a frame.
    for (int seen = -1;; co_await NextFrame{}) {
        const auto& game = userData().game_data();
        if (!game || std::exchange(seen, game->revision) == game->revision) continue;
        RefreshGold();
        RefreshCash();
    }
}

// ---- money on its way

std::int64_t UIAccount::Counter::due() const {
    const auto& game = userData().game_data();
    std::int64_t value = !game ? 0 : is_gold ? game->gold : game->Cash();
    // Takes off what is still flying: with 500 gold and an arrival of 200, the bar is due to show
    // 300.
    for (const Arrival* arrival : arrivals) value -= arrival->_amount;
    return value;
}

UIAccount::Arrival::Arrival(bool is_gold, int icons, std::int64_t most)
    : _bar(instance()), _is_gold(is_gold), _icons(icons) {
    Counter& counter = _bar->counterOf(is_gold);
    // Holds back what the data has gained beyond the bar, so it must be created after the gain but
    // before the bar is redrawn. Shown 100, data 180 and most 50 give 50, and the bar then shows
    // 130. Without a gain it is 0.
    _amount = std::clamp<std::int64_t>(counter.due() - counter.shown, 0, most);
    // Registers its own address, so the object must stay in place until its destructor removes it.
    counter.arrivals.push_back(this);
}

UIAccount::Arrival::~Arrival() {
    if (!_bar) return;
    Counter& counter = _bar->counterOf(_is_gold);
    // Removed before the write, so due() no longer subtracts the rest and money whose icons never
    // landed appears at once.
    std::erase(counter.arrivals, this);
    if (_amount > 0) _bar->write(counter);
}

bool UIAccount::awaitsMoney() const {
    return std::ranges::any_of(std::array{&_gold, &_ruby}, [this](const Counter* counter) {
        return !counter->arrivals.empty() || NumberCount::of(labelOf(*counter))->counting();
    });
}

void UIAccount::onIconLanded(Counter& counter) {
    SoundControl::PlayGroupSound(counter.is_gold ? "snd_ui_outgame.reward_gold_02" : "snd_ui_outgame.reward_jewel_02",
                                 node());
    // Icons aren't told apart; a landing counts for the first arrival that still expects one. That
    // also rules out a division by zero below.
    const auto next = std::ranges::find_if(counter.arrivals, [](const Arrival* each) { return each->_icons > 0; });
    if (next == counter.arrivals.end()) return;
    // Divides by the icons still to land, so the last one takes the remainder: 100 over three
    // icons gives 33, 33 and 34.
    const std::int64_t part = (*next)->_amount / (*next)->_icons--;
    (*next)->_amount -= part;
    if (part > 0) {
        // Kept because write() overwrites the shown value, and the count has to start from the old
        // one.
        const std::int64_t before = counter.shown;
        write(counter);  // for a bar that is hidden, and so doesn't count
        NumberCount::of(labelOf(counter))->StartCount(before, counter.shown, "{0}", "N0");
        animator_obtain->play(counter.is_gold ? "Coin_Shake" : "Ruby_Shake");
    }
    if ((*next)->_icons == 0) start(engine::root(), restoreLayerWhenQuiet());
}

Routine UIAccount::restoreLayerWhenQuiet() {
    co_await Seconds{0.5};
    while (awaitsMoney()) co_await Seconds{0.1};
    // Asked after the wait, as the layer may have been overridden in the meantime.
    if (!layerOverrided) RestoreLayer();
}

void UIAccount::OnMoveIconCompleteVIPPoint() {
    UpdatePlayerVIPLevel();
}

void UIAccount::OnMoveIconCompleteCard() {
    SoundControl::PlayGroupSound("snd_ui_outgame.reward_card_01", node());
}

// ---- the castle's experience

void UIAccount::showExperience() {
    if (_gauge_tween.running()) return;  // whose end looks again
    const UserGameData& game = *userData().game_data();
    const int levels = game.castle_level - _pre_level;
    const bool has_grown = levels > 0 || (levels == 0 && game.castle_exp > _pre_exp);
    if (levels == 0 && game.castle_exp == _pre_exp) return;
    _pre_exp = game.castle_exp;

    // The gauge jumps when there is no earlier value, when experience has fallen, and at the top
    // level, where it stays full.
    if (_pre_level < 0 || !has_grown || isTopCastleLevel(_pre_level)) {
        _pre_level = game.castle_level;
        level->text = std::to_string(_pre_level);
        return slider_exp_gague->set(isTopCastleLevel(_pre_level) ? 1 : game.exp_ratio());
    }
    // Measured in gauge lengths from the start of the old level: two levels up and a quarter into
    // the new one gives 2.25. Each completed level takes off 1, so 1.25 and 0.25 follow, and a
    // value below 1 marks the last stretch.
    exp_eff_destChargeRatio = game.exp_ratio() + static_cast<float>(levels);
    if (levels == 0) return runGauge(game.exp_ratio(), exp_eff_duration, false);

    const float to_full = 1 - slider_exp_gague->get();
    // Gives the first stretch its share of the duration. From 0.6 to 0.2 in the next level, 0.4 of
    // a total 0.6 lies before the level change, so it takes two thirds of the time. A total of 0
    // would divide by zero.
    const float whole_way = to_full + exp_eff_destChargeRatio - 1;
    runGauge(1, whole_way > 0 ? exp_eff_duration * to_full / whole_way : 0, true);
}

void UIAccount::runGauge(float to, float seconds, bool locks_screen) {
    // Holds the screen while a level changes. CompleteExpGaugeEase releases it at the end of the
    // stretch, and a further stretch takes it anew.
    if (locks_screen) _gauge_lock.emplace();
    _gauge_tween = engine::tween<float>(
        node(), slider_exp_gague->get(), to, seconds, gauge_effct_ease_type,
        [this](float value) { slider_exp_gague->set(value); }, [this] { CompleteExpGaugeEase(); });
}

void UIAccount::CompleteExpGaugeEase() {
    const float ratio = userData().game_data()->exp_ratio();
    _gauge_lock.reset();
    if (exp_eff_destChargeRatio < 1) {
        exp_eff_destChargeRatio = 0;
        // Uses the present ratio, as experience may have grown during the run; showExperience then
        // takes up levels gained meanwhile.
        slider_exp_gague->set(ratio);
        return showExperience();
    }
    UINewMail::ForceCheckAndUpdateMail();  // a level's reward comes by mail
    level->text = std::to_string(++_pre_level);
    const bool is_top = isTopCastleLevel(_pre_level);
    // At the top level what is left is dropped and the gauge stays full.
    exp_eff_destChargeRatio = is_top ? 0 : exp_eff_destChargeRatio - 1;
    slider_exp_gague->set(is_top ? 1 : 0);
    exp_eff_destChargeRatio != 0 ? runGauge(ratio, 0.3f, true) : showExperience();
}

// Waits for the upgrade screen to close, so that the castle screen doesn't open while it is still
// up.
Routine UIAccount::ProcessCastleUpgrade_() {
    while (UIUpgradeComplete::isShown()) co_await Seconds{0.1};
    UICastleUpgrade::instance()->Show_CastleUpgrade();
}

// ---- its place and look

void UIAccount::SetShow(bool show) {
    // Set before RefreshPickState, which reads it. The node stays active, so the bar keeps
    // updating while invisible.
    cg_all->alpha = show ? 1 : 0;
    RefreshPickState(show);
}

void UIAccount::RefreshPickState(bool pick) {
    // An invisible bar doesn't catch touches, even when asked to.
    cg_all->catches_touches = pick && cg_all->alpha > 0;
}

void UIAccount::SetGrayScale(bool grayscale) {
    enableButtons(node(), !grayscale);
    setGray(node(), grayscale);
}

void UIAccount::SetSortingOrder(engine::Layer layer, int order) {
    canvas->layer = layer;
    canvas->order = order;
}

// ---- its buttons

void UIAccount::RegistAccountLayer(Ref<AccountLayer> layer) {
    // There is one slot, so a new layer replaces the last one and alone hears of the profile and
    // shop buttons.
    active_account_layer = layer;
}

void UIAccount::OnBtnProfile() {
    if (_tutorial_lock) return;
    const auto profile = UIProfile::instance();
    // The same button closes a profile that is already open.
    if (profile->isOpen()) return profile->OnBtnClose();
    if (active_account_layer) active_account_layer->OnProfile();
    profile->Show();
    if (const Ref<UIBase> covered = screenUnderProfile()) covered->PushTurnOn();
    profile->SetMyInfo(0);  // last: a profile that can't be shown brings the tab back
}

void UIAccount::OnBtnPlus(int index) {
    // Confirms the hero while the selection is still shown, before the tab changes.
    if (UISelectHero_Pve::isShown()) UISelectHero_Pve::instance()->OnBtnConfirmChangeHero();
    if (active_account_layer) active_account_layer->OnShop();
    UIMenu::instance()->OnBtnMenu(LobbyTab::shop);
    // The tab is opened first and then the part: 1 leads to gold, 0 to rubies, and any other index
    // just opens the shop.
    if (index == 1) UINewCashShop::instance()->ShowGoldPart();
    if (index == 0) UINewCashShop::instance()->ShowRubyPart();
}

void UIAccount::OnBtnOption() {
    UIOption2::instance()->Show();
}

void UIAccount::OnBtnBubbleMenu() {
    if (!UIBubbleMenu::isShown()) UIBubbleMenu::instance()->Show();
}

void UIAccount::OnBtnVipOpen() {
    // The same limit that greys the icon in UpdatePlayerVIPLevel: below level 1 there is a message
    // instead of the screen.
    if (userData().vip_manager()->vip_level() > 0) return UIVIPInfo::instance()->Show();
    warn("VIP_TOAST_NEED_LEVEL");
}

}  // namespace tarnhold
