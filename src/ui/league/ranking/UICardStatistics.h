/*
 * Declares the statistics window and its row. The window owns the pooled rows and the two indices
 * that select what they show; a row holds just the id it needs to open its card.
 */
#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct CardStatisticsData;

class UICardStatistics_Item : public Component {
public:
    Ref<Text> uiCardNameText, uiCardRarityText, uiRateValueText, uiRankingText;
    Ref<Image> uiRateArrowIamge, uiCardIcon, uiCardType, uiRankingIcon;

    void Setup(int ranking, const CardStatisticsData& cardStatisticsData);
    // Static, as the colour depends on the rarity alone.
    static Color SetStringColorforRarity(int rarity);
    void OnBtnClick();

    FIELDS(UICardStatistics_Item, uiCardNameText, uiCardRarityText, uiRateValueText, uiRankingText, uiRateArrowIamge,
           uiCardIcon, uiCardType, uiRankingIcon)
    BUTTONS(UICardStatistics_Item, OnBtnClick)

private:
    // Set by Setup and read by OnBtnClick; 0 until the row is first filled.
    int _refID = 0;
};

// The cards that are played most, by league and tier.
class UICardStatistics : public UIWindow<UICardStatistics> {
public:
    Ref<UICardStatistics_Item> uiCardStatisticsItem;
    Ref<Node> uiItemRoot, uiEmptyData;
    Ref<Text> uiLeagueName;
    std::array<Ref<Node>, 2> uiLeagueButtons;       // down, up
    // The tier index selects the same entry in these three arrays, so their order must agree.
    std::array<Ref<Node>, 4> uiTierButtonSelected;  // heroes first
    std::array<Ref<Text>, 4> uiTierButtonText;
    std::array<Ref<Image>, 4> uiTierButtonArrow;

    void InitUserData() override;
    void ShowCardStatistics();
    // Also run by its name from a delayed call, for which it is listed in CALLS. It reads both
    // indices, so they are set first.
    void Setup();

    void OnBtnLeagueButton(int addLeuage);
    void OnBtnTierButton(int index);
    void OnBtnClose() { Hide(); }
    void Hide() override;

    FIELDS(UICardStatistics, uiCardStatisticsItem, uiItemRoot, uiEmptyData, uiLeagueName, uiLeagueButtons,
           uiTierButtonSelected, uiTierButtonText, uiTierButtonArrow)
    BUTTONS(UICardStatistics, OnBtnLeagueButton, OnBtnTierButton, OnBtnClose)
    CALLS(UICardStatistics, Setup)

private:
    void SetupButtons();
    void RemoveItems();

    PooledRows<UICardStatistics_Item> _itemList;
    // Leagues are counted by id from 1, tiers by array index from 0.
    int currentLeagueIndex = 1, currentTierIndex = 0;
};

}  // namespace tarnhold
