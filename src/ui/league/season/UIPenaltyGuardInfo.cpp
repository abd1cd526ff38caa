/*
 * Fills a window with one item per league that grants penalty guards, and closes it on touch. The
 * items are built when user data is initialised, so showing the window only registers it for
 * touches, and disabling it takes that registration back.
 */
#include "ui/league/season/UIPenaltyGuardInfo.h"

#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/league/LeagueKit.h"

namespace tarnhold {

void UIPenaltyGuard_Item::Setup(int league_id) {
    const auto row = league::row<RefLeague>(league_id);
    node()->setActive(true);
    row->GetIconSpriteSmall(into(icon_league));
    txt_count->text = numberText(row->on_date_change_penalty_guard);
}

void UIPenaltyGuardInfo::InitSingleton() {
    UIWindow::InitSingleton();
    if (CorrectAspectRatio::checkAspectRatio()) node()->setScale({0.838f, 0.838f, 0.838f});
}

void UIPenaltyGuardInfo::InitUserData() {
    _list_guard_item.clear();
    // Leagues with a sub_id above 1 or without a guard get no item.
    for (const auto& [id, row] : allRows<RefLeague>())
        if (row->sub_id <= 1 && row->on_date_change_penalty_guard >= 1)
            _list_guard_item.add(source_league_set, contents_root)->Setup(id);
}

void UIPenaltyGuardInfo::Show() {
    UIWindow::Show();
    UITouchManager::AddObject(UITouchManager::down | UITouchManager::drag, node());
}

void UIPenaltyGuardInfo::onDisabled() {
    // The mask and node must match those given in Show.
    if (singletons_initialized) UITouchManager::RemoveObject(UITouchManager::down | UITouchManager::drag, node());
}

}  // namespace tarnhold
