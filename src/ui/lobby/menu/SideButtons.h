/*
 * Keeps one small singleton for each lobby button that stands outside the tabs, with the nodes of
 * its badge and the calls that switch them. Badges are set in one of three ways: from the hook
 * that runs with a player's data, by a check in onFrame, or by a call from another screen. The
 * classes share no state, so each can be changed without regard to the others, apart from the
 * outside callers of its public methods.
 */
#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The badges of the buttons that have no tab. What a tap opens is the scene's business.

class UINoticeBanner_Item;

// New and upgradable heroes, or other cards.
class UIMenu_Button_CastleLeft : public UISingleton<UIMenu_Button_CastleLeft> {
public:
    Ref<Node> btn_pivot, tr_new, tr_upgradable;
    Ref<Text> txt_count;
    // One class covers both kinds of card, and this picks between them. It stands in FIELDS beside
    // the nodes, and false holds where nothing sets it.
    bool isHerobutton = false;

    // The private revision isn't reset here, so UpdateState has to fill the badge whatever
    // revision is left from an earlier player.
    void InitUserData() override { UpdateState(); }
    void UpdateState();
    void onFrame() override;

    FIELDS(UIMenu_Button_CastleLeft, btn_pivot, tr_new, tr_upgradable, txt_count, isHerobutton)

private:
    int revision = -1;
};

// Research points that have come since the player last looked.
class UIMenu_Button_Research : public UISingleton<UIMenu_Button_Research> {
public:
    Ref<Node> tr_noti;

    void InitUserData() override;
    void RefreshNoti();
    void SetNotiTime();
    void onFrame() override;

    FIELDS(UIMenu_Button_Research, tr_noti)

private:
    int skill_revision = -1, last_point = -1;
    bool show_noti = true;
};

class UIMenu_Button_Mail : public UISingleton<UIMenu_Button_Mail> {
public:
    Ref<Node> tr_noti;

    void InitUserData() override;
    Routine CheckMail(bool force);
    // Called from outside too: the collection's tab runs it when the mail revision changes, so it
    // has to work while this button itself is hidden.
    void UpdateState();

    FIELDS(UIMenu_Button_Mail, tr_noti)
};

class UIMenu_Button_Notice : public UISingleton<UIMenu_Button_Notice> {
public:
    Ref<Node> tr_noti;
    Ref<Text> txt_count;

    void InitUserData() override;
    void UpdateState();

    FIELDS(UIMenu_Button_Notice, tr_noti, txt_count)

private:
    Routine checkNotices();
};

// A strip of the notices that are banners.
class UIMenu_Button_NewNotice : public UISingleton<UIMenu_Button_NewNotice> {
public:
    Ref<UINoticeBanner_Item> banner_source;
    Ref<Node> content_root;
    bool initnoti = false;  // it is built once for each login

    void InitUserData() override;
    void SetupNoticeBanner();

    FIELDS(UIMenu_Button_NewNotice, banner_source, content_root)

private:
    PooledRows<UINoticeBanner_Item> list_notice_item;
};

// There is no override of InitUserData or onFrame here, so after InitSingleton the icon depends on
// somebody calling CheckIcon.
class UIMenu_Button_Attendance : public UISingleton<UIMenu_Button_Attendance> {
public:
    Ref<Node> tr_noti;
    Ref<Image> icon;

    void InitSingleton() override;
    void CheckIcon();

    FIELDS(UIMenu_Button_Attendance, tr_noti, icon)
};

class UIMenu_Button_Ranking : public UISingleton<UIMenu_Button_Ranking> {
public:
    Ref<Image> icon_league;
    Ref<Text> txt_point;

    void InitUserData() override { UpdateState(); }
    // Reference data can be reloaded without a new login, so what was drawn from the old rows has
    // to be worked out again.
    void onRefDataReloaded() override { UpdateState(); }
    void UpdateState();
    void onFrame() override;

    FIELDS(UIMenu_Button_Ranking, icon_league, txt_point)

private:
    int revision = -1;
};

// Skins that the player hasn't seen.
class UIMenu_Button_Wardrobe : public UISingleton<UIMenu_Button_Wardrobe> {
public:
    Ref<Node> tr_noti;

    void InitUserData() override { UpdateState(); }
    void UpdateState();
    void onFrame() override;

    FIELDS(UIMenu_Button_Wardrobe, tr_noti)

private:
    int card_summery_revision = -1;
};

// The Korean community board, until it was visited.
class UIMenu_Button_Plug : public UISingleton<UIMenu_Button_Plug> {
public:
    Ref<Node> tr_noti;

    void InitUserData() override;

    FIELDS(UIMenu_Button_Plug, tr_noti)
};

// The community's link, until it was opened.
class UIMenu_Button_Discord : public UISingleton<UIMenu_Button_Discord> {
public:
    Ref<Node> tr_noti;

    // Static, so the question can be asked without the button. Nothing here polls the answer: once
    // it changes, UpdateState has to be called for the badge to follow.
    static bool isUnseen();
    void InitUserData() override { UpdateState(); }
    void UpdateState() { tr_noti->setActive(isUnseen()); }

    FIELDS(UIMenu_Button_Discord, tr_noti)
};

class UIMenu_Button_Submenu : public UISingleton<UIMenu_Button_Submenu> {
public:
    Ref<Node> tr_noti, tr_submenu, tr_coupon;
    std::vector<Ref<Node>> arr_new_badge;

    void InitUserData() override;
    void UpdateState();
    // Reads the node's own state and keeps no flag beside it, so it can't fall out of step with
    // HideSubmenu: open, then hidden from outside, the next tap opens it again.
    void ToggleSubmenu() { tr_submenu->setActive(!tr_submenu->active()); }
    void HideSubmenu() { tr_submenu->setActive(false); }
    void onFrame() override;

    FIELDS(UIMenu_Button_Submenu, tr_noti, tr_submenu, tr_coupon, arr_new_badge)
    BUTTONS(UIMenu_Button_Submenu, ToggleSubmenu)

private:
    ScreenTimer next_update_time;
};

// The badge is driven from outside. It starts hidden for each player, and after that only
// ActiveNoti changes it; nothing here looks at the quests.
class UIMenu_Button_DailyQuest : public UISingleton<UIMenu_Button_DailyQuest> {
public:
    Ref<Node> tr_noti;

    void InitUserData() override { ActiveNoti(false); }
    void ActiveNoti(bool shown) { tr_noti->setActive(shown); }
    void RefreshNoti() {}

    FIELDS(UIMenu_Button_DailyQuest, tr_noti)
};

// The last three never have anything to tell.
class UIMenu_Button_Option : public UISingleton<UIMenu_Button_Option> {
public:
    Ref<Node> tr_alarm;

    void InitUserData() override { check_n_UpdateAlarm(); }
    void check_n_UpdateAlarm() { tr_alarm->setActive(false); }
    // The argument is ignored, so the alarm is put out on pausing and on resuming alike.
    void onPause(bool) override { check_n_UpdateAlarm(); }

    FIELDS(UIMenu_Button_Option, tr_alarm)
};

class UIMenu_Button_Youtube : public UISingleton<UIMenu_Button_Youtube> {
public:
    Ref<Node> tr_noti;

    void InitSingleton() override;

    FIELDS(UIMenu_Button_Youtube, tr_noti)
};

// It has no node to switch, and both calls are empty, so callers can treat it like the other
// buttons without any effect.
class UIMenu_Button_Honor : public UISingleton<UIMenu_Button_Honor> {
public:
    void Setup() {}
    void RefreshIcon() {}
};

}  // namespace tarnhold
