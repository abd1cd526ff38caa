/*
 * Declares the arena's run screen and the small reward view it shows twice. The screen holds only
 * view state, such as the open tab, a rebuild flag, the icons and the hero's model; the run itself
 * is read from the user data on each build. ClearCheck sets the flag and the next onEnabled spends
 * it.
 */
#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct UserArena;

// What a run with so many victories brings.
class UIArenaMain_RewardItem : public Component {
public:
    Ref<Text> txt_desc, txt_gold, txt_ruby;
    Ref<Image> img_card_pack;

    // Can be called again on the same view, as it hides the former reward before showing another.
    void Setup(int win_count, int fee_type);

    FIELDS(UIArenaMain_RewardItem, txt_desc, txt_gold, txt_ruby, img_card_pack)
};

struct UserArneaClient {
    int win_count = 0;
    int credit = 0;
};

// A run under way: victories, lives, deck and the next battle. One that is over claims its reward.
class UIArenaMain : public UIWindow<UIArenaMain> {
public:
    // Ends the run, and also picks the reward that the entry screen previews. The progress text
    // spells out its own 10, so the two must change together.
    static constexpr int most_wins = 10;

    // One mark for each life a run starts with; the number lost is this size less the remaining
    // credit.
    std::array<Ref<Node>, 3> lost_lives;
    Ref<Slider> slider_progress;
    Ref<Text> txt_win_count, txt_progress;
    std::array<Ref<UIArenaMain_RewardItem>, 2> reward_items;
    std::vector<Ref<Image>> tabs;  // all cards, then the tiers
    Ref<Node> root_cards, root_hero, surrender_popup;
    // The pattern for the deck's icons. It stays hidden itself.
    Ref<Image> source_icon;

    void InitSingleton() override;
    void InitUserData() override { _prev_user_data = nullptr; }
    void Show() override;
    void onEnabled() override;
    // It is built anew when it next becomes active.
    void ClearCheck() { _onEnable = true; }
    bool isNewReivision() const;

    void OnBtnTab(int index);
    void OnBtnStartBattle();
    void OnBtnReroll();
    void OnBtnShowSurrenderPopup() { surrender_popup->setActive(true); }
    void OnBtnHideSurrenderPopup() { surrender_popup->setActive(false); }
    void OnBtnSurrender() { ShowArenaReward(); }
    // Back closes an open surrender popup first and leaves the screen only on the next press.
    void OnBtnBack() { surrender_popup->active() ? OnBtnHideSurrenderPopup() : OnBtnClose(); }
    void OnBtnClose();

    FIELDS(UIArenaMain, lost_lives, slider_progress, txt_win_count, txt_progress, reward_items, tabs, root_cards,
           root_hero, surrender_popup, source_icon)
    BUTTONS(UIArenaMain, OnBtnTab, OnBtnStartBattle, OnBtnReroll, OnBtnShowSurrenderPopup, OnBtnHideSurrenderPopup,
            OnBtnSurrender, OnBtnClose)
    CALLS(UIArenaMain, OnBtnBack)

private:
    void build();
    void showProgress(const UserArena& run);
    // Without the hero, only the icons are redrawn, as a change of tab needs.
    void showDeck(bool with_hero);
    static bool isOver(const UserArena& run);
    void ShowArenaReward();
    void leave();

    // 0 shows every tier; another value shows the cards whose tier equals it.
    int _currentSlot = 0;
    bool _onEnable = false;
    PooledRows<Image> _icons;
    ModelSlot _current_hero;
    Shared<UserArneaClient> _prev_user_data;
};

}  // namespace tarnhold
