#pragma once

#include <array>
#include <functional>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct CardItem;
struct GuildMessageSupprot;

// A card that may be asked for, or not today.
class UIGuild_Support_CardItem : public Component {
public:
    using Callback = std::function<void(Ref<UIGuild_Support_CardItem>)>;

    Ref<Button> uiButton;
    Ref<Text> uiCardName, uiCardLevel;
    Ref<Image> uiCardImage, uiCardType;
    Ref<Node> uiOutLine;

    void SetupCard(const Shared<CardItem>& cardItem, Callback callback);
    void SetSelected(bool selected) { uiOutLine->setActive(selected); }
    bool canRequset() const { return _can_request; }
    // -1 without a card.
    int refID() const;
    int rarity() const;
    void OnBtnClick() { _callback(this); }

    FIELDS(UIGuild_Support_CardItem, uiButton, uiCardName, uiCardLevel, uiCardImage, uiCardType, uiOutLine)
    BUTTONS(UIGuild_Support_CardItem, OnBtnClick)

private:
    Shared<CardItem> _cardItem;
    Callback _callback;
    bool _can_request = false;
};

// The player picks the card to ask the guild for.
class UIGuild_Support : public UIWindow<UIGuild_Support> {
public:
    Ref<Button> uiSelectButton;
    std::array<Ref<Button>, 3> uiTapButtons;  // by tier - 1, as the next two
    std::array<Ref<Node>, 3> uiTapDisableImage;
    std::array<Ref<Text>, 3> uiTapText;
    Ref<Node> uiCardItemRoot;
    Ref<UIGuild_Support_CardItem> uiCardItem;
    Ref<Text> uiNormalCount, uiRareCount, uiUniqueCount;

    static int card_support_request_castle_level();
    static int card_support_response_castle_level();
    static int card_support_request_cooltime();
    // How many cards the player may give to it.
    static int GetSupportPossibleCount(const GuildMessageSupprot& support_message);

    void Show() override;
    void Setup();
    void OnTap(int index);
    // Passing none, or the selected one, clears the selection.
    void OnClickItem(Ref<UIGuild_Support_CardItem> item);
    void OnBtnSupport();
    void OnBtnShowHelpPopup();
    void OnBtnClose();

    FIELDS(UIGuild_Support, uiSelectButton, uiTapButtons, uiTapDisableImage, uiTapText, uiCardItemRoot, uiCardItem,
           uiNormalCount, uiRareCount, uiUniqueCount)
    BUTTONS(UIGuild_Support, OnTap, OnBtnSupport, OnBtnShowHelpPopup, OnBtnClose)

private:
    void listCards();
    bool CheckRequest() const;

    PooledRows<UIGuild_Support_CardItem> _list_card_item;
    Ref<UIGuild_Support_CardItem> _current_selected_item;
    int _current_tier = 0;
};

// A line of the two tables below.
class UIGuildRequestHelpPopup_Item : public Component {
public:
    Ref<Text> uiCastleLevelText, uiNormalCountText, uiRareCountText, uiUniqueCountText, uiDailyMaxResponseText;

    void Setup(int level, int normal, int rare, int unique, int daily_max = 0);

    FIELDS(UIGuildRequestHelpPopup_Item, uiCastleLevelText, uiNormalCountText, uiRareCountText, uiUniqueCountText,
           uiDailyMaxResponseText)
};

// How many copies a request brings.
class UIGuildRequestHelpPopup : public UIWindow<UIGuildRequestHelpPopup> {
public:
    Ref<Node> uiItemRoot;
    Ref<UIGuildRequestHelpPopup_Item> uiPopupItem;

    void ShowRequestHelpPopup();
    void OnBtnClose() { Hide(); }

    FIELDS(UIGuildRequestHelpPopup, uiItemRoot, uiPopupItem)
    BUTTONS(UIGuildRequestHelpPopup, OnBtnClose)

private:
    bool makeItems = false;
};

// How many cards can be given, what that takes of the day's points, and what it brings.
class UIGuildResponseHelpPopup : public UIWindow<UIGuildResponseHelpPopup> {
public:
    std::array<Ref<Text>, 3> uiRarityRewardCount, uiRarityLimitCount;  // by rarity - 1
    Ref<Node> uiItemRoot;
    Ref<UIGuildRequestHelpPopup_Item> uiPopupItem;

    void ShowResponseHelpPopup();
    void OnBtnClose() { Hide(); }

    FIELDS(UIGuildResponseHelpPopup, uiRarityRewardCount, uiRarityLimitCount, uiItemRoot, uiPopupItem)
    BUTTONS(UIGuildResponseHelpPopup, OnBtnClose)

private:
    bool makeItems = false;
};

}  // namespace tarnhold
