#pragma once

#include <array>
#include <vector>

#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

class UIGuild_Emblem;

// Picks the ground and the symbol of an emblem, for a new guild or in UIGuild_Info.
class GuildPage_SelectEmblem : public UIPageBase {
public:
    static constexpr int tab_backgrounds = 1, tab_symbols = 2;
    static constexpr int choice_count = 30;

    Ref<UIGuild_Emblem> selected_emblem, item_source;
    Ref<Node> selected_board, tr_inbase;
    std::array<Ref<Button>, 2> tab_btns;
    Ref<Animator> anim_flag;
    std::vector<Ref<UIGuild_Emblem>> emblem_items;  // made below tr_inbase at the first showing

    void InitUserData() override { Init(0, 0); }
    void Init(int emblem_bg, int emblem_symbol);
    void Show() override;

    void OnSelectTab(int index);
    void OnSelectEmblem(Ref<UIGuild_Emblem> item);
    // These two lead back to the page of the new guild.
    void onBtnConfirm();
    void OnBtnClose();

    FIELDS(GuildPage_SelectEmblem, selected_emblem, item_source, selected_board, tr_inbase, tab_btns, anim_flag)
    BUTTONS(GuildPage_SelectEmblem, OnSelectTab, onBtnConfirm, OnBtnClose, Hide)

private:
    void makeItems();
    void SetEmblemItem();
    void mark(Ref<UIGuild_Emblem> item);

    int selected_tab = tab_backgrounds;
};

}  // namespace tarnhold
