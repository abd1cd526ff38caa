#include "ui/lobby/main/UIAccount.h"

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
    return !RefDataManager::ContainsRefData<RefCastleLevel>(level + 1);
}

// Returns none where the profile simply opens over it.
Ref<UIBase> screenUnderProfile() {
    switch (UIMenuPage::instance()->GetCurPage()) {
        case LobbyTab::battle:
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
}

void UIAccount::InitUserData() {
    ProductStop();
    _gauge_tween.cancel();
    _game_data_revision = userData().game_data()->revision;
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
    if (IsLockUpdate() || !game || std::exchange(_game_data_revision, game->revision) == game->revision) return;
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
    write(_gold, _gold.live());
}

void UIAccount::RefreshCash() {
    write(_ruby, _ruby.live());
}

void UIAccount::write(const Counter& counter, std::int64_t value) {
    const Ref<Text> label = counter.is_gold ? gold : cash;
    NumberCount::of(label)->StopCount();
    label->text = grouped(value);
}

// ---- the lock

std::int64_t UIAccount::Counter::live() const {
    const auto& game = userData().game_data();
    return !game ? 0 : is_gold ? game->gold : game->Cash();
}

void UIAccount::Counter::addSteps(std::int64_t from, std::int64_t to, int count) {
    for (int step = 1; step <= count; ++step) steps.push_back(step == count ? to : from + (to - from) / count * step);
}

void UIAccount::LockUpdate(bool block) {
    _unlocks_after_holds = !block && _holds > 0;
    if (_unlocks_after_holds) return;
    _lock_update = block;
    if (block) return;
    RefreshGold();
    RefreshCash();
}

UIAccount::Hold::~Hold() {
    if (_bar && --_bar->_holds == 0 && _bar->_unlocks_after_holds) _bar->LockUpdate(false);
}

void UIAccount::LockUpdate_SaveValue() {
    if (_lock_update) {
        ProductStop();
        onFrame();
    }
    _unlocking.stop();  // that of the reward before
    _lock_update = true;
    for (Counter* counter : {&_gold, &_ruby}) counter->saved = counter->live();
}

void UIAccount::addWhileLocked(Counter& counter, int amount) {
    if (_lock_update) write(counter, counter.saved += amount);
}

void UIAccount::SetupObainIncrease(int obtain_type, int obtain_count) {
    using namespace GameConst;
    if (obtain_type == RewardType::vip_point) _obtain_increase_vip_point = obtain_count;
    if (obtain_type != RewardType::gold && obtain_type != RewardType::cash) return;
    Counter& counter = obtain_type == RewardType::gold ? _gold : _ruby;
    if (counter.saved < counter.live()) counter.addSteps(counter.saved, counter.live(), obtain_count);
}

void UIAccount::SetupObainIncrease2(int obtain_type, const std::vector<int>& obtain_count,
                                    const std::vector<std::int64_t>& obtain_reward) {
    using namespace GameConst;
    const bool is_gold = isGold(obtain_type);
    const bool is_by_league = obtain_type == RewardType::gold_by_league || obtain_type == RewardType::cash_by_league;
    if (!is_gold && !is_by_league && obtain_type != RewardType::cash) return;
    Counter& counter = is_gold ? _gold : _ruby;
    if (is_by_league && counter.saved >= counter.live()) return;

    std::int64_t from = counter.saved;
    for (std::size_t stretch = 0; stretch < obtain_count.size(); ++stretch) {
        if (obtain_count[stretch] < 1) continue;
        counter.addSteps(from, obtain_reward.at(stretch), obtain_count[stretch]);
        from = obtain_reward[stretch];
    }
}

void UIAccount::ProductStop() {
    for (Counter* counter : {&_gold, &_ruby}) {
        counter->steps.clear();
        counter->counted = 0;
    }
    _lock_update = false;
}

void UIAccount::onIconLanded(Counter& counter) {
    if (counter.counted == 0) counter.counted = counter.saved;
    const std::int64_t target = counter.steps.empty() ? counter.live() : counter.steps.front();
    if (!counter.steps.empty()) counter.steps.pop_front();
    SoundControl::PlayGroupSound(counter.is_gold ? "snd_ui_outgame.reward_gold_02" : "snd_ui_outgame.reward_jewel_02",
                                 node());
    _next_stop_effect = engine::now() + 1;

    if (counter.saved < counter.live()) {
        write(counter, target);  // for a bar that is hidden, and so doesn't count
        NumberCount::of(counter.is_gold ? gold : cash)->StartCount(counter.counted, target, "{0}", "N0");
        counter.counted = target;
        animator_obtain->play(counter.is_gold ? "Coin_Shake" : "Ruby_Shake");
    }
    if (counter.steps.empty()) {
        counter.counted = 0;
        counter.saved = counter.live();
        _unlocking.stop();
        _unlocking = start(engine::root(), unlockWhenQuiet());
        start(engine::root(), restoreLayerWhenQuiet());
    }
    if (!hasSteps() && std::exchange(last_obtain_list_remove_to_unlock, false)) LockUpdate(false);
}

Routine UIAccount::unlockWhenQuiet() {
    co_await Until{[this] { return engine::now() >= _next_stop_effect && !hasSteps() && _holds == 0; }, 0.1};
    _lock_update = false;
}

Routine UIAccount::restoreLayerWhenQuiet() {
    co_await Seconds{0.5};
    while (hasSteps()) co_await Seconds{0.1};
    co_await Seconds{0.5};
    if (!layerOverrided) RestoreLayer();
}

void UIAccount::OnMoveIconCompleteVIPPoint() {
    _obtain_increase_vip_point = std::max(_obtain_increase_vip_point - 1, 0);
    if (_obtain_increase_vip_point == 0) UpdatePlayerVIPLevel();
}

void UIAccount::OnMoveIconCompleteCard() {
    SoundControl::PlayGroupSound("snd_ui_outgame.reward_card_01", node());
}

// ---- the castle's experience

void UIAccount::showExperience() {
    const UserGameData& game = *userData().game_data();
    const int levels = game.castle_level - _pre_level;
    const bool has_grown = levels > 0 || (levels == 0 && game.castle_exp > _pre_exp);
    if (levels == 0 && game.castle_exp == _pre_exp) return;
    _pre_exp = game.castle_exp;
    _gauge_tween.cancel();

    if (_pre_level < 0 || !has_grown || isTopCastleLevel(_pre_level)) {
        _pre_level = game.castle_level;
        level->text = std::to_string(_pre_level);
        return slider_exp_gague->set(isTopCastleLevel(_pre_level) ? 1 : game.exp_ratio());
    }
    _lock_update = true;
    exp_eff_destChargeRatio = game.exp_ratio() + static_cast<float>(levels);
    if (levels == 0) return runGauge(game.exp_ratio(), exp_eff_duration, false);

    const float to_full = 1 - slider_exp_gague->get();
    const float whole_way = to_full + exp_eff_destChargeRatio - 1;
    runGauge(1, whole_way > 0 ? exp_eff_duration * to_full / whole_way : 0, true);
}

void UIAccount::runGauge(float to, float seconds, bool locks_screen) {
    if (locks_screen) UIScreenLock::Show();
    _gauge_tween = engine::tween<float>(
        node(), slider_exp_gague->get(), to, seconds, gauge_effct_ease_type,
        [this](float value) { slider_exp_gague->set(value); }, [this] { CompleteExpGaugeEase(); });
}

void UIAccount::CompleteExpGaugeEase() {
    const float ratio = userData().game_data()->exp_ratio();
    _lock_update = false;
    UIScreenLock::Hide();
    if (exp_eff_destChargeRatio < 1) {
        exp_eff_destChargeRatio = 0;
        return slider_exp_gague->set(ratio);
    }
    UINewMail::ForceCheckAndUpdateMail();  // a level's reward comes by mail
    level->text = std::to_string(++_pre_level);
    const bool is_top = isTopCastleLevel(_pre_level);
    exp_eff_destChargeRatio = is_top ? 0 : exp_eff_destChargeRatio - 1;
    slider_exp_gague->set(is_top ? 1 : 0);
    if (exp_eff_destChargeRatio != 0) runGauge(ratio, 0.3f, true);
}

Routine UIAccount::ProcessCastleUpgrade_() {
    while (UIUpgradeComplete::isShown()) co_await Seconds{0.1};
    UICastleUpgrade::instance()->Show_CastleUpgrade();
}

// ---- its place and look

void UIAccount::SetShow(bool show) {
    cg_all->alpha = show ? 1 : 0;
    RefreshPickState(show);
}

void UIAccount::RefreshPickState(bool pick) {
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
    active_account_layer = layer;
}

void UIAccount::OnBtnProfile() {
    if (_tutorial_lock) return;
    const auto profile = UIProfile::instance();
    if (profile->isOpen()) return profile->OnBtnClose();
    if (active_account_layer) active_account_layer->OnProfile();
    profile->Show();
    if (const Ref<UIBase> covered = screenUnderProfile()) covered->PushTurnOn();
    profile->SetMyInfo(0);  // last: a profile that can't be shown brings the tab back
}

void UIAccount::OnBtnPlus(int index) {
    if (UISelectHero_Pve::isShown()) UISelectHero_Pve::instance()->OnBtnConfirmChangeHero();
    if (active_account_layer) active_account_layer->OnShop();
    UIMenu::instance()->OnBtnMenu(LobbyTab::shop);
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
    if (userData().vip_manager()->vip_level() > 0) return UIVIPInfo::instance()->Show();
    warn("VIP_TOAST_NEED_LEVEL");
}

}  // namespace tarnhold
