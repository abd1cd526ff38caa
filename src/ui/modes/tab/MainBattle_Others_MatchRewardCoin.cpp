/*
 * Shows the victory chest of the player's league with its badge, and opens a popup with the
 * contents when the button is held long enough. Pressing starts a delay that onFrame counts down;
 * letting go cancels it or closes the popup. The league id is compared with the one last used, so
 * that the title follows a league change by itself and the popup's contents are rebuilt only when
 * it opens. Setup() is to be called before the widget is used.
 */
#include "ui/modes/tab/MainBattle_Others_MatchRewardCoin.h"

#include "core/base/OrderedMap.h"
#include "engine/loop/Clocks.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/pack_info/UICardPackInfo_Item.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchRewardManager.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {

namespace {

// Used both for the chest's icon and, together with the league id, for the key of its contents.
constexpr int victory_pack_id = 2;

int playersLeagueId() {
    return userData().league()->cur_league_ref_id;
}

std::string victoryChestTitle() {
    return uiText("MILESTONE_LEAGUE_BOOTY_VALUE", StringManager::GetLeagueName(playersLeagueId()));
}

}  // namespace

void MainBattle_Others_MatchRewardCoin::onCreated() {
    setShown(root_reward_info, false);
    // This row is the template that AddFixedSlot copies, so it must not be seen itself.
    setShown(fixed_item_source, false);
    onPress(btn_reward->node(), [this] { OnPointerDown(); }, [this] { OnPointerUp(); });
}

void MainBattle_Others_MatchRewardCoin::onEnabled() {
    // The setter fires the trigger only when a count is set, so a widget enabled later with chests
    // waiting has to fire it again.
    if (_aquirable_count > 0) fire(anim_controller, "active");
}

void MainBattle_Others_MatchRewardCoin::onFrame() {
    UpdatePopupViewControl();
    if (applied_league_id != playersLeagueId()) RefreshTitle();
}

void MainBattle_Others_MatchRewardCoin::Setup() {
    setShown(effect_guage_outline, false);
    reward_title->text = victoryChestTitle();
    UpdateConfigValue();
    if (const auto pack = RefDataManager::GetRefData<RefCardPack>(victory_pack_id)) setSprite(img_cardpack, pack->icon);
    // Puts the popup into its resting state: hidden, with no press being counted.
    OnPointerUp();
}

void MainBattle_Others_MatchRewardCoin::RefreshTitle() {
    applied_league_id = playersLeagueId();
    reward_title->text = victoryChestTitle();
}

void MainBattle_Others_MatchRewardCoin::UpdateConfigValue() {
    for_next_aquire_gauge->setRange(0, static_cast<float>(cfg_one_time_payment_amount));
}

void MainBattle_Others_MatchRewardCoin::set_aquirable_count(int count) {
    _aquirable_count = count;
    setShown(root_noti, count > 0);
    setShown(effect_out_line, count > 0);
    // Rebinding takes the animator back to its start, which ends the "active" animation. The
    // notice text keeps its old number, but its node is hidden by now.
    if (count < 1) return anim_controller->rebind();
    fire(anim_controller, "active");
    notice_count->text = numberText(count);
}

void MainBattle_Others_MatchRewardCoin::OnPointerDown() {
    view_reward_info = false;
    // A positive value means a press is being counted. With the default of 0.5 the popup opens on
    // the first frame at which half a second has been used up.
    cur_delay = popup_delay;
}

void MainBattle_Others_MatchRewardCoin::OnPointerUp() {
    cur_delay = 0;
    setShown(root_reward_info, false);
}

void MainBattle_Others_MatchRewardCoin::UpdatePopupViewControl() {
    // Zero or less means that nobody is pressing or that the popup has already opened, so it opens
    // once per press.
    if (cur_delay <= 0) return;
    cur_delay -= engine::delta();
    if (cur_delay > 0) return;
    view_reward_info = true;
    setShown(root_reward_info, true);
    // Building the rows is put off until the popup is really seen, and skipped if they were built
    // for this league before.
    if (build_league_id_rev != playersLeagueId()) UpdateCardpackRewardInfo();
}

void MainBattle_Others_MatchRewardCoin::UpdateCardpackRewardInfo() {
    constexpr int common_rarity = 1;
    // The rows of the previous league go first, or the new ones would be added below them.
    list_build_fixed_card_infos.clear();
    build_league_id_rev = playersLeagueId();
    txt_reward_info_title->text = victoryChestTitle();

    // The contents depend on pack and league together. If there is no such entry, the gold panel
    // is hidden, no rows are added and the total reads "x0".
    const auto result =
        RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(victory_pack_id, playersLeagueId()));
    setShown(root_gold_info, result && (result->gold_min >= 1 || result->gold_max > 0));
    OrderedMap<int, int> counts;
    if (result) {
        gold_reward_amount->text = formatText("{0} - {1}", result->gold_min, result->gold_max);
        result->getFixedCardCount(counts);
    }
    int total = 0;
    for (const auto& [rarity, count] : counts) {
        // Commons get no row of their own but do count in the total: 10 of rarity 1, 3 of rarity 2
        // and 1 of rarity 3 give the rows "x3" and "x1" and the total "x14".
        if (rarity != common_rarity) AddFixedSlot(rarity, formatText("x{0}", count));
        total += count;
    }
    reward_amount->text = formatText("x{0}", total);
    engine::rebuild(root_fixed_rewardables);
    engine::markLayout(root_reward_info);
}

void MainBattle_Others_MatchRewardCoin::AddFixedSlot(int rarity_index, const std::string& count_string) {
    const auto row = list_build_fixed_card_infos.add(fixed_item_source, root_fixed_rewardables);
    // Rarities count from 1 here, while the icon lookup counts from 0. The icon arrives through a
    // callback, which is tied to the row's life because the row may be gone by then.
    Icons::GetCardIconRarity(rarity_index - 1, whileAlive(row, [=](Shared<Sprite> icon) {
                                 row->Setup(count_string, StringManager::GetRarity(rarity_index), icon);
                             }));
}

Shared<UserMatchReward> MainBattle_Others_MatchRewardCoin::match_reward() {
    return userData().match_reward();
}

Shared<UserCoin> MainBattle_Others_MatchRewardCoin::user_coin() {
    return userData().coin();
}

}  // namespace tarnhold
