#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/lobby/main/LobbyTab.h"

namespace tarnhold {

// Holds the screens of a tab. The first one below it is the tab's own; the others close when the tab is left.
class MenuPageRoot : public Component {
public:
    Ref<UIBase> root_page;
    std::vector<Ref<UIBase>> list_child_page;

    void InitSingletone();
    virtual void InitUserData() { node()->setActive(true); }
    void showRootPage();
    void HideChildPages();
    bool showsChildPage() const;

protected:
    virtual bool hasRootPage() const { return true; }
};

class MenuPage_Castle : public MenuPageRoot {};
class MenuPage_Shop : public MenuPageRoot {};
class MenuPage_Battle : public MenuPageRoot {};
class MenuPage_Adventure : public MenuPageRoot {};

// Of the screens that open over any tab.
class MenuPage_Others : public MenuPageRoot {
    bool hasRootPage() const override { return false; }
};

// Its own screen is the player's guild, or the search for one.
class MenuPage_Social : public MenuPageRoot {
public:
    bool is_guild_member = false;

    void InitUserData() override;

private:
    bool hasRootPage() const override { return false; }
};

// The pages of the tabs. UIMenu turns them.
class UIMenuPage : public UISingleton<UIMenuPage> {
public:
    std::array<Ref<MenuPageRoot>, LobbyTab::count> root_pages;
    Ref<MenuPageRoot> others_page;
    Ref<MenuPage_Social> social_page;

    void InitSingleton() override;
    void InitUserData() override;

    // With no_tran the tab's own screen isn't shown.
    void MoveToPage(int index, bool no_tran);
    void HideCurrentPage(int index);
    void HideCurrentRootPage(int index);

    int GetCurPage() const { return cur_index; }
    void SetCurPageForTutorial(int index) { cur_index = index; }
    bool GetHideBack() const { return cur_index < LobbyTab::shop || cur_index > LobbyTab::adventure; }

    FIELDS(UIMenuPage, root_pages, others_page, social_page)

private:
    static bool isPage(int index) { return index >= 0 && index < LobbyTab::count; }

    int cur_index = LobbyTab::none;
};

}  // namespace tarnhold
