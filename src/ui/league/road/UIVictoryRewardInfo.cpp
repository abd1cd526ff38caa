/*
 * Lists the victory card packs with the contents a given league gets, and drives the animation of
 * a key item. ShowVictoryReward builds the rows on first use and refills them for each league,
 * relying on _listRewardItem and _listCardPacks having the same order. InitUserData empties both,
 * so the next call builds them again.
 */
#include "ui/league/road/UIVictoryRewardInfo.h"

#include "refdata/shop/RefCardPack.h"
#include "ui/collection/packs/UICardpackResult_Item.h"
#include "ui/league/LeagueKit.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

void UIVictoryRewardInfo_Item::SetupReward(int refCardPackID, int leagueID) {
    _listUIResultItem.clear();
    const auto pack = league::row<RefCardPack>(refCardPackID);
    const auto result = pack ? ClientCardPackResultSearcher::FindCardPackResult(*pack, leagueID) : nullptr;
    // A pack without a result for this league hides its row, and a later call for another league
    // can bring it back.
    node()->setActive(result != nullptr);
    if (!result) return;
    setSprite(uiRewardIcon, pack->icon);
    uiRewardNameText->text = StringManager::GetCardPackName(pack->id);

    OrderedMap<int, int> counts;
    result->getFixedCardCount(counts);
    totalCount = 0;
    for (const auto& [rarity, count] : counts) {
        // The total includes normal cards though they get no entry: 8 normal and 2 of one other
        // rarity give a total of 10 and one entry.
        totalCount += count;
        if (count > 0 && rarity != GameConst::RefActor::Rarity::normal)
            _listUIResultItem.add(uiResultItem, uiContentRoot)->SetupFixedByVictoryReward(rarity, count);
    }
    uiRewardTotalCountText->text = times(totalCount);
}

void UIVictoryRewardInfo::InitUserData() {
    _listRewardItem.clear();
    _listCardPacks.clear();
}

void UIVictoryRewardInfo::ShowVictoryReward(int leagueID) {
    uiTitleNameText->text = uiText("MILESTONE_REWARD_BOX_TITLE", StringManager::GetLeagueName(leagueID));
    if (_listRewardItem.empty()) MakeVictoryRewardItems();
    for (int at = 0; at < _listRewardItem.size(); ++at)
        _listRewardItem.at(at)->SetupReward(_listCardPacks[at]->id, leagueID);
    Show();
}

void UIVictoryRewardInfo::MakeVictoryRewardItems() {
    constexpr int dropped_by_victory = 6;
    for (const auto& [id, pack] : allRows<RefCardPack>()) {
        if (pack->drop_type != dropped_by_victory) continue;
        _listCardPacks.push_back(pack);
        // moveFirst changes only the place in view, so later packs stand before earlier ones while
        // the indexes of both lists still match.
        _listRewardItem.add(uiRewardItem, uiContentRoot)->node()->moveFirst();
    }
}

void UIWinnerCardPack_KeyItem::Setup(int index) {
    _index = index;
    EnableAniState(false);
    node()->setActive(true);
}

void UIWinnerCardPack_KeyItem::EnableAniState(bool enabled) {
    ani_key->setEnabled(enabled);
}

void UIWinnerCardPack_KeyItem::SetKeyFillAmount(float fillAmount) {
    icon_key->fill_amount = fillAmount;
}

void UIWinnerCardPack_KeyItem::ProductAddKey(std::string_view trigger) {
    // Setup left the animator off, so it is enabled before the trigger is fired.
    EnableAniState(true);
    fire(ani_key, trigger);
}

void UIWinnerCardPack_KeyItem::PlayGetKeyEffect(bool active) {
    setShown(tr_get_effect, active);
}

}  // namespace tarnhold
