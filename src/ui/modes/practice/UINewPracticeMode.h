/*
 * Declares the practice screen and its chapter tabs. The screen owns the tabs and the selection; a
 * tab knows only its chapter, its look and its lock, and hands a tap back to the screen's single
 * instance. The detail panel is a separate component that the screen fills and refreshes.
 */
#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UINewPracticeMode_ChapterStages;

// The tab of a chapter.
class UINewPracticeMode_ChapterMenu : public Component {
public:
    // Locked excludes Selected in the tap handling: a tab has to become Normal before a tap can
    // choose it.
    enum class MenuState : int { Normal, Selected, Locked };
    using Boards = std::array<Shared<Sprite>, 2>;  // of the selected tab, of the others

    Ref<Image> img_background;
    Ref<Node> lock_icon;
    Ref<Text> txt_chapter;
    // Offset of the selected tab; the others sit at the default position.
    Float2 _focused_position{-8, 0};
    // First the selected tab's colour, then that of the others, in the same order as Boards.
    std::array<Color, 2> _font_colors{Color{}, Color{0.5f, 0.5f, 0.5f, 1}};
    int chapter_id = 0;

    void Setup(int chapter, const Boards& state_tab_bgs);
    void ChangeState(MenuState state, bool force);
    // Unforced, so a tab already in this state is left untouched.
    void SetSelect(MenuState state) { ChangeState(state, false); }
    void RefreshLockState();
    void OnBtnSelect();

    FIELDS(UINewPracticeMode_ChapterMenu, img_background, lock_icon, txt_chapter, _focused_position, _font_colors)
    BUTTONS(UINewPracticeMode_ChapterMenu, OnBtnSelect)

private:
    MenuState _state = MenuState::Normal;
    Boards _boards;
};

// The chapters of practice, each a row of set battles.
class UINewPracticeMode : public UIWindow<UINewPracticeMode> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> root_chapter_menus;
    // The pattern the tabs are made from; it stays hidden itself.
    Ref<UINewPracticeMode_ChapterMenu> source_chapter_menu;
    Ref<UINewPracticeMode_ChapterStages> chapter_detail;
    UINewPracticeMode_ChapterMenu::Boards side_tap_boards;

    void InitSingleton() override;
    // Drops the remembered chapter, so the next Show starts from the last one played.
    void InitUserData() override { _selected_chapter = 0; }
    void Show() override;
    void onRefDataReloaded() override;
    // Shows what was cleared meanwhile.
    void ClearCheck();
    void OnSelectChapter(Ref<UINewPracticeMode_ChapterMenu> menu);
    // Looked up by id each time, because a stored tab could serve another chapter after a rebuild.
    Ref<UINewPracticeMode_ChapterMenu> Current_selected() const { return menuOf(_selected_chapter); }
    void StartBattle(int chapter_id, int stage_id);
    void OnBtnClose();

    FIELDS(UINewPracticeMode, background, root_chapter_menus, source_chapter_menu, chapter_detail, side_tap_boards)
    BUTTONS(UINewPracticeMode, OnBtnClose)

private:
    void Setup();
    Ref<UINewPracticeMode_ChapterMenu> menuOf(int chapter_id) const;

    PooledRows<UINewPracticeMode_ChapterMenu> _chpater_menus;
    int _selected_chapter = 0;  // kept while the screen is closed
};

}  // namespace tarnhold
