/*
 * Runs the practice screen: a column of chapter tabs beside one detail panel that is refilled for
 * the chosen chapter. Show rebuilds the tabs, then either marks the chapter that was open before
 * or selects the last one played, and at the end checks for new clears. A tap goes from the tab to
 * OnSelectChapter, which moves the mark and fills the panel. The selection is kept as a chapter
 * id, with 0 for none, because the tabs themselves are rebuilt at each Show.
 */
#include "ui/modes/practice/UINewPracticeMode.h"

#include <algorithm>

#include "match/client/MatchClientFactory.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"
#include "ui/modes/practice/UINewPracticeMode_Stage.h"
#include "ui/modes/tab/UIExpeditonMode.h"
#include "userdata/modes/SingleModeDataManager_Client.h"

namespace tarnhold {

void UINewPracticeMode_ChapterMenu::Setup(int chapter, const Boards& state_tab_bgs) {
    chapter_id = chapter;
    _boards = state_tab_bgs;
    txt_chapter->text = numberText(chapter);
    // Forced, because a new tab already counts as Normal and a reused one may hold any state;
    // without the force an equal state would return early and leave the old look.
    ChangeState(SingleModeDataManager_Client::instance()->IsLocked(chapter) ? MenuState::Locked : MenuState::Normal,
                true);
}

void UINewPracticeMode_ChapterMenu::ChangeState(MenuState state, bool force) {
    // The new state is stored even when nothing is repainted. Force repaints an unchanged state.
    if (std::exchange(_state, state) == state && !force) return;
    const bool selected = state == MenuState::Selected;
    setGray(img_background->node(), state == MenuState::Locked);
    setShown(lock_icon, state == MenuState::Locked);
    img_background->node()->setAnchoredPosition(selected ? _focused_position : Float2{});
    // Board and font colour share one order: 0 for the selected tab, 1 for normal and locked ones.
    img_background->sprite = _boards[selected ? 0 : 1];
    txt_chapter->color = _font_colors[selected ? 0 : 1];
}

// Goes one way only: a locked tab can open here, but an open one is not locked again until Setup
// runs.
void UINewPracticeMode_ChapterMenu::RefreshLockState() {
    if (_state == MenuState::Locked && !SingleModeDataManager_Client::instance()->IsLocked(chapter_id))
        ChangeState(MenuState::Normal, true);
}

// A locked tab tells its unlock condition, a normal one asks the screen to select it, and the
// selected one ignores the tap.
void UINewPracticeMode_ChapterMenu::OnBtnSelect() {
    if (_state == MenuState::Locked)
        UIInform::LeagueLimitUnique(SingleModeDataManager_Client::instance()->GetLockConditionDesc(chapter_id));
    if (_state == MenuState::Normal) UINewPracticeMode::instance()->OnSelectChapter(this);
}

void UINewPracticeMode::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_chapter_menu, false);
    chapter_detail->InitSingle();
}

void UINewPracticeMode::Show() {
    background->SnapScreen();
    chapter_detail->stage_tips->Hide();  // a tap on the menu leaves them open
    UIBase::Show();
    Setup();
}

void UINewPracticeMode::Setup() {
    _chpater_menus.clear();
    std::vector<int> chapters = SingleModeDataManager_Client::instance()->GetChapterIds();
    std::ranges::sort(chapters);
    for (const int chapter : chapters)
        _chpater_menus.add(source_chapter_menu, root_chapter_menus)->Setup(chapter, side_tap_boards);

    // For a remembered chapter only the tab is marked. The panel is not set up again, so it keeps
    // its scroll position and its old gauge value, from which ClearCheck can then let the gauge
    // rise.
    if (const auto remembered = Current_selected()) {
        remembered->SetSelect(UINewPracticeMode_ChapterMenu::MenuState::Selected);
    } else {
        SingleModeDataManager_Client::instance()->CheckAndUpdate();
        OnSelectChapter(menuOf(SingleModeDataManager_Client::last_open_chapter()));
        // Must follow the selection, which builds the stage rows searched here and scrolls the
        // list to its top.
        chapter_detail->FocusStage(SingleModeDataManager_Client::last_open_stage());
    }
    ClearCheck();
}

void UINewPracticeMode::onRefDataReloaded() {
    // With 0 no chapter was chosen yet, so there is nothing to refill.
    if (_selected_chapter != 0) chapter_detail->Setup(_selected_chapter);
}

void UINewPracticeMode::ClearCheck() {
    SingleModeDataManager_Client::instance()->CheckAndUpdate();
    chapter_detail->ClearCheckAndUpdate();
}

// The old tab is reset before the id changes, since Current_selected looks it up by that id. A
// null menu clears the selection but leaves the panel's content as it was.
void UINewPracticeMode::OnSelectChapter(Ref<UINewPracticeMode_ChapterMenu> menu) {
    using MenuState = UINewPracticeMode_ChapterMenu::MenuState;
    if (const auto previous = Current_selected()) previous->SetSelect(MenuState::Normal);
    _selected_chapter = menu ? menu->chapter_id : 0;
    if (!menu) return;
    menu->SetSelect(MenuState::Selected);
    chapter_detail->Setup(menu->chapter_id);
}

void UINewPracticeMode::StartBattle(int chapter_id, int stage_id) {
    // Both are noted before the match is created; Setup goes back to them when no chapter is
    // remembered.
    SingleModeDataManager_Client::set_last_open_chapter(chapter_id);
    SingleModeDataManager_Client::set_last_open_stage(stage_id);
    MatchClientFactory::getSingleton()->createSingleModeNew(modes::currentHero(), chapter_id, stage_id);
    Hide();
}

void UINewPracticeMode::OnBtnClose() {
    UIExpeditonMode::instance()->Setup();
    Hide();
}

// Gives null for an id without a tab, which callers take as no selection.
Ref<UINewPracticeMode_ChapterMenu> UINewPracticeMode::menuOf(int chapter_id) const {
    for (const auto& menu : _chpater_menus)
        if (menu->chapter_id == chapter_id) return menu;
    return nullptr;
}

}  // namespace tarnhold
