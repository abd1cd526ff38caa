#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Lets a game master hide parts of the HUD, for clean recordings. Each option is a bit of a mask in the account.
class UIRecord_Option : public UISingletonBattle<UIRecord_Option> {
public:
    static constexpr int key_index_match_all = 0, key_index_hp_bar = 1, key_index_arrangement = 2, key_index_fog = 3,
                         key_index_replay_ui = 4, key_index_zoom_hold = 5, key_index_index_max = 6;
    static constexpr std::array<std::uint32_t, key_index_index_max> arr_disable_key{1, 2, 4, 8, 16, 32};

    Ref<UIBlurredBackground> background;
    std::array<Ref<Node>, key_index_index_max> arr_tr_check;

    bool active_option = false;  // the record mode
    bool use_authority = false;

    void InitSingleton() override;
    void InitUserData() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void Show() override;
    void RefreshCheck();

    void OnBntClose() { Hide(); }
    void OnBtnCheckOption(int index);
    void OnBtnOption(std::uint32_t bits, bool add);
    void Disable_UI(int index, bool disable);

    // True where that part is hidden.
    bool getShowOption(std::uint32_t bits) const { return (_disable_value & bits) != 0; }
    bool getShowOption_Index(int index) const { return isOption(index) && getShowOption(arr_disable_key[index]); }
    void setShowOption_Index(int index, bool value);

    FIELDS(UIRecord_Option, background, arr_tr_check)
    BUTTONS(UIRecord_Option, OnBntClose, OnBtnCheckOption)

private:
    static bool isOption(int index) { return index >= 0 && index < key_index_index_max; }
    static void disableMatchUI(bool disable);
    static void disableTooltips(bool disable);

    std::uint32_t _disable_value = 0;
};

}  // namespace tarnhold
