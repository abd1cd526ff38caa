/*
 * Ties a fold-out menu to the entries listed in it. An entry's menuType decides both what its
 * notice depends on and what a tap opens, and the menu finds entries by it. Notices are kept in
 * the marks themselves, as whether rt_noti is active.
 */
#pragma once

#include <vector>

#include "ui/modes/tab/MainBattleShorCut.h"

namespace tarnhold {

// Numbered from Unknown = 0 to Statistics = 7. A kind put in the middle shifts those after it: one
// before Mail would turn Mail from 2 into 3.
enum class SCMenuType : int { Unknown, Event, Mail, Rank, Community, Option, Notice, Statistics };

class UISC_MenuItem : public MainBattleShorCut {
public:
    SCMenuType menuType = SCMenuType::Unknown;
    Ref<Node> rt_noti;

    // An entry without a mark counts as having no notice, so it can't light the menu's.
    bool has_notice() const override { return rt_noti && rt_noti->active(); }
    void set_has_notice(bool notice) override;
    void set_enable_select(bool enabled);

    void InitUI() override { set_has_notice(false); }
    void RefreshNotice() override;
    void OnBtnSelect() override;

    FIELDS(UISC_MenuItem, menuType, rt_noti)
    BUTTONS(UISC_MenuItem, OnBtnSelect)
};

// The battle tab's side menu, which folds out. Its template is "shortcut_menu".
class UISC_Menu : public MainBattleShorCut {
public:
    Ref<Node> rt_noti, root_menus;
    std::vector<Ref<UISC_MenuItem>> menus;
    Ref<Animator> anim_controller;

    // Does nothing while the battle tab has no such menu.
    static void refreshOnBattleTab(SCMenuType type);

    bool has_notice() const override { return rt_noti->active(); }
    void set_has_notice(bool notice) override { rt_noti->setActive(notice); }
    bool is_open() const { return _is_open; }

    void InitUI() override;
    void Refresh() override;
    void RefreshNotice() override;
    void RefreshNotice(SCMenuType type);
    void OnBtnSelect() override;
    void CloseMenuItems();
    // A touch beside it closes it.
    void OnTouchEvent(int type);

    void onFrame() override;
    void onDisabled() override { CloseMenuItems(); }

    FIELDS(UISC_Menu, rt_noti, root_menus, menus, anim_controller)
    BUTTONS(UISC_Menu, OnBtnSelect)
    CALLS(UISC_Menu, CloseMenuItems, OnTouchEvent)

private:
    Routine WaitAndEanble(float delay);
    void enableEntries(bool enabled);

    // Flips as soon as the menu is tapped, before the animation has ended.
    bool _is_open = false;
    // The revisions at the last refresh.
    int _attendance_revision = 0, _mail_revision = 0;
};

}  // namespace tarnhold
