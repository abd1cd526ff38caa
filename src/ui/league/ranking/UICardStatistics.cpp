/*
 * Shows card statistics for a league and tier as a ranked list. ShowCardStatistics picks the
 * player's league, locks the screen and loads the data; a delayed call then runs Setup, which
 * unlocks the screen and builds the rows. The league and tier buttons change one of the two
 * indices and run Setup again without another load. Each row remembers its card's id for the
 * click.
 */
#include "ui/league/ranking/UICardStatistics.h"

#include "engine/loop/DelayedCalls.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/league/LeagueKit.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/cards/CardItem.h"
#include "userdata/cards/CardStatisticsManager_Client.h"

namespace tarnhold {

void UICardStatistics_Item::Setup(int ranking, const CardStatisticsData& cardStatisticsData) {
    constexpr int places_with_badge = 5;
    const auto card = cardStatisticsData.refActor();
    _refID = card->id;
    uiCardNameText->text = StringManager::GetName(card->id);
    // Heroes share one label whatever their rarity; another card of rarity 2 uses the key
    // "CARD_GRADE_2".
    uiCardRarityText->text =
        uiText(league::isHero(*card) ? "CARD_GRADE_COMMANDER" : formatText("CARD_GRADE_{0}", card->rarity));
    uiCardRarityText->color = SetStringColorforRarity(card->rarity);
    setSprite(uiCardIcon, card->icon);
    setShown(uiCardType, !league::isHero(*card));
    if (!league::isHero(*card)) Icons::GetUnitType(card, into(uiCardType));

    const int rise = cardStatisticsData.increaseRate;
    // No change and the default value, which stands for no rate, both hide the number. The sign is
    // told by arrow and colour alone: -3 reads 3 beside a red "Arrow_Down".
    setShown(uiRateValueText, rise != 0 && rise != CardStatisticsData::DEFAULT_RATE_DATA);
    uiRateValueText->text = numberText(std::abs(rise));
    setSprite(uiRateArrowIamge, rise > 0 ? "Arrow_Up" : "Arrow_Down");
    uiRateArrowIamge->color = rise > 0 ? Color{0.52f, 0.85f, 0.35f, 1} : Color{1, 0.45f, 0.4f, 1};

    // Places 1 to 5 have a badge, from 6 on the number is shown.
    setShown(uiRankingIcon, ranking <= places_with_badge);
    setShown(uiRankingText, ranking > places_with_badge);
    Icons::GetCardStatisticsRanking(ranking, into(uiRankingIcon));
    uiRankingText->text = numberText(ranking);
}

// A rarity outside the table gives a default Color instead of a read past its end.
Color UICardStatistics_Item::SetStringColorforRarity(int rarity) {
    return rarity >= 0 && rarity < std::ssize(Const::newRarityColors) ? Const::newRarityColors[rarity] : Color{};
}

void UICardStatistics_Item::OnBtnClick() {
    // A card the player doesn't own is opened as a temporary one at level 1.
    const auto own = userData().FindCard(_refID);
    UICardStatistics::instance()->PushTurnOn();
    UICardInfo::instance()->Show(own ? own : makeShared<CardItem>(_refID, 1));
}

void UICardStatistics::InitUserData() {
    currentLeagueIndex = userData().league()->cur_league_id();
    // A delayed Setup from an earlier load would otherwise still open the window.
    engine::cancel(this, "Setup");
}

void UICardStatistics::ShowCardStatistics() {
    currentLeagueIndex = userData().league()->cur_league_id();
    currentTierIndex = 0;
    UIScreenLock::Show();
    UINetworkLoading::instance()->Show();
    // Setup follows 1.2 after the data has arrived, not after the request. The callback is bound
    // to the life of this window.
    userData().card_statistic_manager_client()->LoadStatisticsData(
        whileAlive(this, [this] { engine::after(this, 1.2, "Setup"); }));
}

void UICardStatistics::Setup() {
    UIMainBattle3::instance()->PushTurnOn();
    UINetworkLoading::instance()->Hide();
    UIScreenLock::Hide();
    RemoveItems();
    SetupButtons();
    uiLeagueName->text = RefLeague::GetLeagueID(currentLeagueIndex)->name();
    CardStatisticsManager_Client::Cards cards;
    const bool has_data = userData().card_statistic_manager_client()->GetStatisticsDataByparameter(
        cards, currentLeagueIndex, currentTierIndex);
    setShown(uiEmptyData, !has_data);
    setShown(uiItemRoot, has_data);
    // Whatever the manager may have left in the list is dropped, so the empty sign never stands
    // beside rows.
    if (!has_data) cards.clear();
    // The place is the position in the manager's list, counted from 1; the data itself isn't asked
    // for it.
    for (int place = 0; const auto& card : cards)
        _itemList.add(uiCardStatisticsItem, uiItemRoot)->Setup(++place, *card);
    Show();
}

// There is no clamp here. SetupButtons hides the down button at league 1 and the up button at
// champions_league_id, which keeps single steps in range.
void UICardStatistics::OnBtnLeagueButton(int addLeuage) {
    currentLeagueIndex += addLeuage;
    Setup();
}

void UICardStatistics::OnBtnTierButton(int index) {
    // The exchange stores the new index and yields the old one, so a press on the chosen tier
    // rebuilds nothing.
    if (index != std::exchange(currentTierIndex, index)) Setup();
}

void UICardStatistics::Hide() {
    // Keeps a second Hide from calling Show_UI again.
    if (!isOpen()) return;
    UIWindow::Hide();
    TurnOnManager::Show_UI();
}

void UICardStatistics::SetupButtons() {
    setShown(uiLeagueButtons[0], currentLeagueIndex > 1);
    setShown(uiLeagueButtons[1], currentLeagueIndex < RefLeague::champions_league_id);
    showOnly(uiTierButtonSelected, currentTierIndex);
    for (int tier = 0; tier < std::ssize(uiTierButtonText); ++tier) {
        uiTierButtonText[tier]->material = tier == currentTierIndex ? nullptr : Const::Material_Grayscale;
        Icons::GetBtnArrow(tier == currentTierIndex ? 2 : 3, into(uiTierButtonArrow[tier]));
    }
}

void UICardStatistics::RemoveItems() {
    _itemList.clear();
}

}  // namespace tarnhold
