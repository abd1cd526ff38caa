/*
 * Shows the chest won in a run and opens it on a click. The reward is kept from showPackage until
 * that click, and while it is kept isWaiting is true, which lets the entry screen bring an
 * unopened chest back. A reward that can't be shown sends the player straight to the adventure
 * tab.
 */
#include "ui/modes/arena/UIArenaReward.h"

#include "core/codec/MsgPackMessage.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/modes/ModeKit.h"
#include "ui/shared/Answers.h"
#include "userdata/UserDataManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {

void UIArenaReward::ShowArenaReward(int win_count, const MsgPackMessage& ack) {
    showPackage(win_count, rewardsOf(ack));
}

void UIArenaReward::showPackage(int win_count, const Shared<RewardDataSetForClient>& reward) {
    if (!reward || reward->array_card_pack_unpack_result.empty()) return modes::goToAdventureTab();
    // Only the first package is looked at, for both the picture and the added money.
    const auto& package = reward->array_card_pack_unpack_result.front();
    const auto pack = RefDataManager::GetRefData<RefCardPack>(package.card_pack_ref_id);
    if (!pack) return modes::goToAdventureTab();
    // The run's gold and rubies come out of the chest as well.
    if (!package.array_reward_data_set.empty()) {
        package.array_reward_data_set.front()->reward_gold += reward->reward_gold;
        package.array_reward_data_set.front()->reward_cash += reward->reward_cash;
    }
    // Kept only after the checks above, so a refused reward never counts as waiting.
    _reward_info = reward;
    txt_win_count->text = numberText(win_count);
    setSprite(img_card_pack, pack->icon);
    Show();
}

void UIArenaReward::ShowArenaRewardTest(int win_count) {
    // Builds a reward by hand and sends it through the same path as a real one, without a request.
    const auto contents = makeShared<RewardDataSetForClient>();
    for (const int id : {102, 10, 402, 202, 1000}) contents->array_reward_card_item.push_back({id, 1, 1, 0});
    contents->reward_gold = contents->reward_cash = 500;
    const auto reward = makeShared<RewardDataSetForClient>();
    reward->array_card_pack_unpack_result.push_back({RefActor::GetActor(102)->rarity + 500, {contents}});
    showPackage(win_count, reward);
}

void UIArenaReward::OnBtnClick() {
    const auto leave = whileAlive(this, [this] {
        Hide();
        modes::goToAdventureTab();
    });
    // The reward is taken out before the pack screen opens, so it no longer counts as waiting. If
    // that screen returns false, leaving happens here at once; otherwise the callback is left to
    // it.
    if (!UINewOpenCardPack::instance()->ShowOepnCardPack(std::exchange(_reward_info, nullptr), leave)) leave();
}

}  // namespace tarnhold
