#pragma once

#include <array>
#include <functional>

#include "engine/animation/Particles.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/lobby/main/LobbyTab.h"

namespace tarnhold {

class UserBuffInfo;

// The look of one tab.
class UIMenu_Button : public Component {
public:
    Ref<Image> frame, icon, img_base;
    Ref<Text> txt_name;

    void InitSingle();
    virtual void Init(bool selected, int index);
    void OnSelected() { showState(true); }
    void OnDeselected() { showState(false); }

    int menu_index() const { return _menu_index; }
    Ref<Animator> animator() const;

    FIELDS(UIMenu_Button, frame, icon, img_base, txt_name)

private:
    void showState(bool selected);

    int _menu_index = LobbyTab::none;
};

// The bottom menu.
class UIMenu : public UIWindow<UIMenu> {
public:
    Ref<Node> bottom_bar;
    std::array<Ref<UIMenu_Button>, LobbyTab::count> btns_menu_bottom;
    Ref<Canvas> canvas_bottom;
    Ref<Animator> animator_btn_castle;
    Ref<engine::Particles> ps_btn_castle;
    Ref<Node> tr_buff_event_infinity_key;

    int move_sound_id = default_move_sound;
    bool show_locked = false;  // Show does nothing

    void InitSingleton() override;
    void InitUserData() override { _is_init_user_data = true; }

    void Show() override;
    using UIWindow::Hide;
    // The callback runs once the menu is gone.
    void Hide(std::function<void()> callback);
    void ShowLock(bool block) { show_locked = block; }

    // The one way to a tab. It closes what lies over the tab's own screen, and drops the lock.
    void OnBtnMenu(int menu);
    void MoveToBattlePage() { OnBtnMenu(LobbyTab::battle); }
    int CurrentSelectedMenu() const { return _current_menu; }
    // Only the buttons; only the numbers.
    void SetSelectedBtnState(int menu);
    void SetCurrentSelectMenuForTutorial(int menu);

    // ---- rewards that fly to the castle tab; the screen is locked while the count was last set above 0

    void SetMoveIconCount(int count);
    void ResetMoveIconCount() { SetMoveIconCount(0); }
    void OnMoveIconComplete();
    void RestoreLayer();

    // ---- its look

    void SetupCanvas(bool draw_back);
    void SetupCanvasSkin();
    void SetMenuBtnsEnable(bool enabled);
    void SetGrayScale(bool grayscale);
    void LockAppear_BottomBtns(bool locked) { lockAppearing(bottom_bar, locked); }
    void CheckUnpackKeyBuff();
    // How much of the screen's foot it takes.
    float layout_height() const;

    void SetFreezeMenu(bool bFreeze) { _freeze_menu = bFreeze; }
    bool freeze_menu() const { return _freeze_menu; }
    void ResetRevision() { _revision = -1; }
    void SetTutorialLock(bool) {}
    Routine Check_n_Complete_TutorialQuest(int slot_id, int quest_ref_id) { co_return; }

    void onFrame() override;
    void onDisabled() override;

    FIELDS(UIMenu, bottom_bar, btns_menu_bottom, canvas_bottom, animator_btn_castle, ps_btn_castle,
           tr_buff_event_infinity_key)
    BUTTONS(UIMenu, OnBtnMenu)
    CALLS(UIMenu, OnMoveIconComplete)

private:
    static constexpr int default_move_sound = nameHash("effect_cardOpen");

    void returnToRoot(int menu);
    void changeTab(int menu);
    void sortAt(engine::Layer layer, int order);
    Routine lockAppearingSoon();
    Routine restoreSoon();

    int _current_menu = LobbyTab::castle;
    int _revision = -1;
    int _move_icon_count = 0;
    bool _is_init_user_data = false;
    bool _freeze_menu = true;
    Shared<UserBuffInfo> _key_infinity_buff;
    ScreenTimer _next_update_event_buff;
    std::function<void()> _hide_callback;
};

}  // namespace tarnhold
