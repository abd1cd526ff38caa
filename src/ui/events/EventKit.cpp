#include "ui/events/EventKit.h"

#include "core/math/Random.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/shared/UIItem.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold::events {

void restartEffect(Ref<Node> effect) {
    setShown(effect, false);
    setShown(effect, true);
}

bool holdsRandomCards(int pack_id) {
    const auto pack = RefDataManager::GetRefData<RefCardPack>(pack_id);
    return pack && pack->effect_string == "random_card";
}

std::optional<int> cardCountOf(int pack_id, int league_id) {
    const auto result = RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(pack_id, league_id));
    return result ? std::optional(UICardPackInfo::TotalcountCalculation(result)) : std::nullopt;
}

void showPackContents(int reward_type, int ref_id, int amount, Ref<Node> target) {
    if (reward_type == Reward::card_by_rarity)
        UINewCardPackInfo::instance()->ShowFixedRarityCardPack(ref_id, amount, target);
    if (reward_type == Reward::unpack_card_pack)
        UINewCardPackInfo::instance()->Show(ref_id, userData().league()->cur_league_id(), target);
}

void togglePackContents(int pack_id, Ref<Node> target) {
    if (UINewCardPackInfo::isShown()) return hidePackContents();
    UINewCardPackInfo::instance()->Show(pack_id, userData().league()->cur_league_id(), target, true, 0);
}

void hidePackContents() {
    if (UINewCardPackInfo::isShown()) UINewCardPackInfo::instance()->OnClose();
}

void letTouchesClosePackContents(bool on) {
    const auto change = on ? UITouchManager::AddObject : UITouchManager::RemoveObject;
    if (const auto tooltip = UINewCardPackInfo::instance()) change(UITouchManager::down, tooltip->node());
}

void refreshMenuNotice() {
    UISC_Menu::refreshOnBattleTab(SCMenuType::Event);
}

AnswerCallback claiming(Ref<Component> screen, const PooledRows<UIItem>& tiles, std::function<void()> merged) {
    const auto present = [=, rewards = flightsOf(tiles)](const MsgPackMessage& answer) {
        start(UIMain::instance(), UIRewardRoot::present(rewards, rewardsOf(answer)));
        if (merged) merged();
    };
    return underLockAndIndicator(screen, {.then = present});
}

Routine launchSwarm(UIMoveToObj::MovetoParam flight, int count, std::string sound) {
    co_await launchIcons(count, [&] {
        flight.gravity_x = Random::Range(-0.8f, 0.8f);
        flight.gravity_y = Random::Range(0.3f, 0.8f);
        const Ref<UIMoveToObj> icon = flight.CreateMoveFader();
        if (!icon) return;
        if (!sound.empty()) SoundControl::PlayGroupSound(sound, icon->node());
        icon->StartMove();
    });
}

void aimAtCounter(UIMoveToObj::MovetoParam& flight, bool is_gold, int count) {
    const Ref<UIAccount> bar = UIAccount::instance();
    flight.dest_tr = (is_gold ? bar->icon_gold : bar->icon_ruby)->node();
    flight.callback_obj = bar->node();
    flight.callback_name = is_gold ? "OnMoveIconCompleteGold" : "OnMoveIconCompleteRuby";
    flight.cargo = std::make_shared<UIAccount::Arrival>(is_gold, count);
}

void aimAtCardsTab(UIMoveToObj::MovetoParam& flight) {
    flight.dest_tr = UIMenu::instance()->btns_menu_bottom[0]->icon->node();
    flight.callback_obj = UIMenu::instance()->node();
}

}  // namespace tarnhold::events
