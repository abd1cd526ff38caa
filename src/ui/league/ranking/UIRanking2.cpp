/*
 * Switches between the ranking pages under one title, tab row and loading indicator. Show and
 * Setup note the content type and pass the page index to OnTap, which hides all the pages and
 * shows the chosen one. The index of the open page decides whether a tap does anything, and Hide
 * resets it.
 */
#include "ui/league/ranking/UIRanking2.h"

#include "ui/league/LeagueKit.h"
#include "ui/league/ranking/UIRanking2_Page_GuildRank.h"
#include "ui/league/ranking/UIRanking2_Page_PlayerRank.h"

namespace tarnhold {

void UIRanking2::InitSingleton() {
    UIWindow::InitSingleton();
    // The pages get their set-up from here, after the window's own.
    for (const auto& page : arr_ui_page) page->InitSingleTon();
}

void UIRanking2::InitUserData() {
    current_page_index = -1;
    set_is_loading(false);
    for (const auto& page : arr_ui_page) page->InitUserData();
}

void UIRanking2::Show(int page_index, int content_type) {
    background->SnapScreen();
    // The ranking within the guild is opened by itself, without tabs or the preseason button.
    showAll(std::array{btn_preseason, tr_tabs}, page_index != page_index_guild_local_ranking);
    UIWindow::Show();
    Setup(page_index, content_type);
}

void UIRanking2::Setup(int page_index, int content_type) {
    // Stored before OnTap, which hands it on to the page.
    current_page_content = content_type;
    OnTap(page_index);
}

void UIRanking2::OnTap(int page_index) {
    // Turned away before the index changes, so the page on display stays the current one.
    if (page_index == page_index_local_ranking) return warn("ALARM_MAIN_NOT_YET");
    if (page_index == std::exchange(current_page_index, page_index)) return;
    showTabs(ranking_tap, page_index);
    // Hiding comes first: it also makes the paged rankings drop their requests, so no late answer
    // reaches the page shown next.
    for (const auto& page : arr_ui_page) page->HidePage();
    arr_ui_page.at(page_index)->ShowPage(current_page_content);
}

void UIRanking2::OnBtnClose() {
    TurnOnManager::Show_UI();
    Hide();
}

void UIRanking2::Hide() {
    // Without the reset, a later Show of the same page would end early in OnTap and keep the old
    // rows.
    current_page_index = -1;
    UIWindow::Hide();
}

Ref<UIRanking2_Page_PlayerRank> UIRanking2::player_rank() const {
    // The array holds base references, so the concrete page is fetched from the node it sits on.
    return arr_ui_page[page_index_player_ranking]->node()->get<UIRanking2_Page_PlayerRank>();
}

Ref<UIRanking2_Page_GuildRank> UIRanking2::guild_rank() const {
    return arr_ui_page[page_index_guild_ranking]->node()->get<UIRanking2_Page_GuildRank>();
}

Ref<UIRanking2_Page_Local> UIRanking2::local_rank() const {
    return arr_ui_page[page_index_local_ranking]->node()->get<UIRanking2_Page_Local>();
}

void UIRanking2::SetupTopText(const std::string& title, const std::string& desc) {
    txt_title->text = title;
    txt_desc->text = desc;
}

}  // namespace tarnhold
