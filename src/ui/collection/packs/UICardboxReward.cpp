/*
 * Shows what repeated purchases of one gacha bring, a row for each purchase count, and lets the
 * player claim the rows already reached. Setup walks the reward table, opens a new row when the
 * purchase count changes and adds the rewards to it; the finished rows then feed the counter, the
 * gauge and its marks. Purchases and taken rewards are read from the card pack manager on each
 * refresh, so a row works out its state anew. A claim goes to the server, and its answer starts
 * the reward presentation and refreshes the row and the shop chests.
 */
#include "ui/collection/packs/UICardboxReward.h"

#include "core/codec/MsgPackMessage.h"
#include "net/api/HttpClient.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIItem.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

using namespace collection;

namespace {

// Matches by the row's own gacha id, not by the map key. A gacha without a row counts as 0
// purchases.
int purchasesOf(int gacha_id) {
    for (const auto& [slot, row] : userData().card_pack_manager()->dic_cardpack_gacha_acc_buy)
        if (row->gacha_ref_id == gacha_id) return row->acc_buy;
    return 0;
}

// The mere presence of a row means taken, and it takes both gacha and purchase count to identify
// it.
bool hasTakenPurchaseReward(int gacha_id, int acc_buy) {
    for (const auto& [slot, row] : userData().card_pack_manager()->dic_cardpack_gacha_acc_buy_reward)
        if (row->gacha_ref_id == gacha_id && row->acc_buy == acc_buy) return true;
    return false;
}

}  // namespace

// Rows are pooled, so items of an earlier use go first. Both ids must be set before
// UpdateRewardItemState, which looks them up.
void UICardboxReward_Item::Reset(int gacha_id, int acc_buy, Shared<Sprite> sprite_box) {
    RemoveAllItems();
    _ref_gacha_id = gacha_id;
    _acc_buy = acc_buy;
    img_cardpack->sprite = std::move(sprite_box);
    text_reward_index->text = numberText(acc_buy);
    UpdateRewardItemState();
}

void UICardboxReward_Item::AddReward(const RefCardPackGachaACCBuyReward& ref_acc_reward) {
    _list_items.add(item_source, items_root)
        ->Setup(ref_acc_reward.reward_type, ref_acc_reward.reward_ref_id, ref_acc_reward.reward_amount);
}

void UICardboxReward_Item::RemoveAllItems() {
    _list_items.clear();
}

// With acc_buy 10, 7 purchases leave the button grey, 12 make it claimable, and a taken row turns
// it grey again with the other label.
void UICardboxReward_Item::UpdateRewardItemState() {
    const bool received = hasTakenPurchaseReward(_ref_gacha_id, _acc_buy);
    rewardable = !received && purchasesOf(_ref_gacha_id) >= _acc_buy;
    setSprite(btn_get->node()->get<Image>(), rewardable ? "Btn_Yellow_1" : "Btn_Blue");
    txt_button->text = uiText(received ? "VIP_REWARD_GET" : "BATTLEPASS_REWARD_GET_BTN");
    setGray(btn_get->node(), !rewardable);
    setShown(effect_rewardable, rewardable);
    // A row that was claimable before may still be animating, so the other states set the animator
    // back.
    if (rewardable)
        fire(animator, "enable");
    else
        animator->rebind();
}

void UICardboxReward_Item::OnBtnGet() {
    if (!rewardable) return;
    HttpClient::CardPackGacha_ACC_Buy_Reward_Receive(
        _ref_gacha_id, _acc_buy,
        underLockAndIndicator(this, {.then = [this](const MsgPackMessage& answer) { onClaimed(answer); }}));
}

// The row turns to taken only if the user data already holds the taken reward at this point.
void UICardboxReward_Item::onClaimed(const MsgPackMessage& answer) {
    start(this, UIRewardRoot::present(flightsOf(_list_items), rewardsOf(answer)));
    UpdateRewardItemState();
    refreshShopChests();
}

void UICardboxReward_MilestoneItem::Setup(int currentIndex, int totalCount, int currentPoint) {
    // This check also keeps the division below from a total of zero.
    node()->setActive(currentIndex >= 1 && totalCount >= 1);
    if (!node()->active()) return;
    // On a parent 600 wide with 4 marks, mark 1 stands at 150 and mark 4 at 600, the far end.
    node()->setAnchoredPosition({node()->parent()->size().x * currentIndex / totalCount, node()->anchoredPosition().y});
    uiCountText->text = grouped(currentPoint);
}

void UICardboxReward::Show(int gacha_id) {
    Show();
    Setup(gacha_id);
}

void UICardboxReward::Setup(int gacha_id) {
    clear();
    const auto pack = RefDataManager::GetRefData<RefCardPack>(userData().GetCardPackRefId(gacha_id));
    setSprite(img_cardpack, pack->icon);
    txt_cardpack->text = StringManager::GetCardPackName(pack->id);

    // One row gathers a run of equal counts: 5, 5, 10 gives a row of two rewards, a row of one,
    // and highest 10. Table rows of the same count must therefore be neighbours.
    int last = 0, highest = 0;
    Ref<UICardboxReward_Item> row;
    for (const auto& [key, reward] : allRows<RefCardPackGachaACCBuyReward>()) {
        if (reward->gacha_ref_id != gacha_id) continue;
        // The test for no row yet covers a first reward whose count equals the starting value of
        // last.
        if (!row || reward->acc_buy != last) {
            row = _list_item.add(item_source, contents_root);
            row->Reset(gacha_id, reward->acc_buy, img_cardpack->sprite);
        }
        row->AddReward(*reward);
        last = reward->acc_buy;
        highest = std::max(highest, last);
    }

    setShown(txt_empty, _list_item.empty());
    showAll(std::array{txt_acc_count->node(), gauge_acc_count->node()}, !_list_item.empty());
    // Capped, so 12 purchases with a highest count of 10 read (10/10).
    txt_acc_count->text = formatText("({0}/{1})", std::min(purchasesOf(gacha_id), highest), highest);
    // The gauge counts rows, not purchases, to agree with the even spacing of the marks.
    gauge_acc_count->setRange(0, static_cast<float>(_list_item.size()));
    gauge_acc_count->set(marksReached(purchasesOf(gacha_id)));
    for (int i = 0; i < _list_item.size(); ++i)
        _lsit_milestoneItem.add(milestoneItem_source, milestone_root)
            ->Setup(i + 1, _list_item.size(), _list_item.at(i)->acc_buy());
}

// With the share of the way to the next one: the marks stand evenly apart, whatever their numbers.
float UICardboxReward::marksReached(int purchases) const {
    // With rows at 5, 10 and 20, 3 purchases give 0.6, 14 give 2 + 4/10 = 2.4, and 25 give 3, a
    // full gauge. The rows must ascend for this.
    int reached = 0, before = 0;
    for (const auto& row : _list_item) {
        // Rows passed so far are at or below purchases and this one is above, so the divisor is
        // greater than zero.
        if (purchases < row->acc_buy())
            return static_cast<float>(reached) +
                   static_cast<float>(purchases - before) / static_cast<float>(row->acc_buy() - before);
        before = row->acc_buy();
        ++reached;
    }
    return static_cast<float>(reached);
}

void UICardboxReward::clear() {
    for (const auto& row : _list_item) row->RemoveAllItems();
    _list_item.clear();
    _lsit_milestoneItem.clear();
}

void UICardboxReward::OnBtnClose() {
    clear();
    Hide();
}

}  // namespace tarnhold
