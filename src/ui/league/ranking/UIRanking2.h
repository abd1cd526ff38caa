/*
 * Declares the ranking window and the base of its pages. The window drives the pages through four
 * virtual calls, and they in turn write its title and indicator. The page constants are positions
 * in arr_ui_page, so the order in which the pages are assigned is part of the contract.
 */
#pragma once

#include <array>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// By default showing and hiding merely switch the node on and off. An override calls the base
// version too, or the page's node wouldn't change.
class UIRanking2_PageBase : public Component {
public:
    virtual void InitSingleTon() {}
    virtual void InitUserData() {}
    virtual void ShowPage(int content_type) { node()->setActive(true); }
    virtual void HidePage() { node()->setActive(false); }
};

class UIRanking2_Page_GuildRank;
class UIRanking2_Page_PlayerRank;

// There is no ranking by country yet.
class UIRanking2_Page_Local : public UIRanking2_PageBase {};

// The rankings of players, of guilds and within the own guild.
class UIRanking2 : public UIWindow<UIRanking2> {
public:
    // The first three also have a tab in ranking_tap; the fourth has none.
    static constexpr int page_index_player_ranking = 0, page_index_guild_ranking = 1, page_index_local_ranking = 2,
                         page_index_guild_local_ranking = 3;
    static constexpr int guild_local_rank_content_type_guild_hunting = 0;
    // A ranking holds 20 * 5 = 100 rows at most before paging stops.
    static constexpr int ranker_one_page_max_count = 20, ranker_max_page_count = 5,
                         ranker_all_page_max_count = ranker_one_page_max_count * ranker_max_page_count;

    Ref<UIBlurredBackground> background;
    Ref<Text> txt_title, txt_desc;
    Ref<Node> btn_preseason, loading_indicator, tr_tabs;
    std::array<Ref<Image>, 3> ranking_tap;
    // Indexed by the page constants above.
    std::array<Ref<UIRanking2_PageBase>, 4> arr_ui_page;

    void InitSingleton() override;
    void InitUserData() override;

    void Show() override {}  // it needs a page
    void Show(int page_index, int content_type);
    void Setup(int page_index, int content_type);
    void OnTap(int page_index);
    void OnBtnClose();
    void Hide() override;
    void HideNLockAni() override { Hide(); }

    Ref<UIRanking2_Page_PlayerRank> player_rank() const;
    Ref<UIRanking2_Page_GuildRank> guild_rank() const;
    Ref<UIRanking2_Page_Local> local_rank() const;

    // For the pages.
    void SetupTopText(const std::string& title, const std::string& desc);
    // The indicator's own active state is the flag, so the two can't drift apart.
    bool is_loading() const { return loading_indicator->active(); }
    void set_is_loading(bool loading) { loading_indicator->setActive(loading); }

    FIELDS(UIRanking2, background, txt_title, txt_desc, btn_preseason, loading_indicator, tr_tabs, ranking_tap,
           arr_ui_page)
    BUTTONS(UIRanking2, OnTap, OnBtnClose)

private:
    // An index of -1 means that no page is open, and then OnTap accepts each page that it can
    // show.
    int current_page_index = -1, current_page_content = 0;
};

}  // namespace tarnhold
