/*
 * Sorts the lobby's screens by tab and switches between them. At start a page divides the screens
 * below it into its own and the rest, then stays inactive until InitUserData. MoveToPage closes
 * the old tab's screens before it opens the new one's, with cur_index as the record of the tab
 * that is open.
 */
#include "ui/lobby/main/UIMenuPage.h"

#include <algorithm>

#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"

namespace tarnhold {

// ---- one page

void MenuPageRoot::InitSingletone() {
    // Children without a UIBase are passed over. A root_page that is already set is kept, and then
    // all screens go to the list.
    for (const Ref<Node>& child : node()->children()) {
        const Ref<UIBase> screen = child->get<UIBase>();
        if (screen && !root_page && hasRootPage())
            root_page = screen;
        else if (screen)
            list_child_page.push_back(screen);
    }
    node()->setActive(false);
}

void MenuPageRoot::showRootPage() {
    if (root_page) root_page->Show();
}

void MenuPageRoot::HideChildPages() {
    // The social page picks its root after the list is built, so the root may be in the list too;
    // the comparison keeps it open.
    for (const Ref<UIBase>& page : list_child_page)
        if (page->isOpen() && page != root_page) page->HideNLockAni();
}

bool MenuPageRoot::showsChildPage() const {
    return std::ranges::any_of(list_child_page, &UIBase::isOpen);
}

void MenuPage_Social::InitUserData() {
    MenuPageRoot::InitUserData();
    const bool is_member = userData().guild_data_manager()->user_guild->IsGuildMember();
    root_page = is_member ? Ref<UIBase>(UIGuild::instance()) : Ref<UIBase>(UIGuildJoin::instance());
    // The flag starts as false, so the first load of a guild member counts as a change and
    // refreshes the account.
    if (std::exchange(is_guild_member, is_member) != is_member) UIAccount::instance()->UpdateGameInfo();
}

// ---- all of them

void UIMenuPage::InitSingleton() {
    UISingleton::InitSingleton();
    for (const Ref<MenuPageRoot>& page : root_pages) page->InitSingletone();
    others_page->InitSingletone();
}

void UIMenuPage::InitUserData() {
    for (const Ref<MenuPageRoot>& page : root_pages) page->InitUserData();
    others_page->InitUserData();
}

void UIMenuPage::MoveToPage(int index, bool no_tran) {
    // Both calls need the old cur_index. If it lies outside the tabs, they hide nothing.
    HideCurrentPage(cur_index);
    HideCurrentRootPage(cur_index);
    // The deck opens even with no_tran, which holds back just the root page below.
    if (index == LobbyTab::castle) {
        const auto deck = UICommander_Deck::instance();
        deck->Show(deck->current_show_type, {}, UITutorial_TEST::instance()->isRemainCardUpgradeStep());
    }
    cur_index = index;
    if (!no_tran) root_pages.at(index)->showRootPage();
}

void UIMenuPage::HideCurrentPage(int index) {
    if (!isPage(index)) return;
    root_pages[index]->HideChildPages();
    others_page->HideChildPages();
}

void UIMenuPage::HideCurrentRootPage(int index) {
    if (!isPage(index) || !isPage(cur_index)) return;
    if (const Ref<UIBase> screen = root_pages[cur_index]->root_page) screen->HideNLockAni();
}

}  // namespace tarnhold
