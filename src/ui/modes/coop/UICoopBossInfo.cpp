/*
 * Shows the co-op bosses with their names, descriptions and stats. Show builds the list only if
 * the revision of the reference data has changed since the last build, then writes the texts of
 * the active items again, and only then opens the window.
 */
#include "ui/modes/coop/UICoopBossInfo.h"

#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/cards/UICardStat.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/coop/UIGuardianInfo.h"
#include "userdata/modes/CoopPvEManager_Client.h"

namespace tarnhold {

void UICoopBossInfo_Item::setup(const Row<RefActor>& boss, Ref<UICardStatSlot> source_stat) {
    constexpr int boss_name_board = 4;
    _ref_actor = boss;
    // A null boss switches the item off and leaves the rest untouched. refreshText reads the actor
    // unchecked, which is why Show calls it for active items only.
    node()->setActive(boss != nullptr);
    if (!boss) return;
    setSprite(img_icon, boss->icon);
    Icons::GetCardInfoNameBoard(boss_name_board, into(img_ribbon));
    refreshText(source_stat);
}

void UICoopBossInfo_Item::refreshText(Ref<UICardStatSlot> source_stat) {
    txt_name->text = StringManager::GetName(_ref_actor->id);
    txt_desc->text = StringManager::GetActorDesc(_ref_actor->id);
    showStatRows(_stats, source_stat, root_stats, _ref_actor, 1, "{0}");
}

void UICoopBossInfo::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_item, false);
    setShown(source_stat, false);
}

void UICoopBossInfo::Show() {
    background->SnapScreen();
    if (_ref_data_cs_revision != RefDataManager::getCSRevision()) buildList();
    // Runs even when the list was kept, so that texts are looked up afresh at each opening.
    for (const auto& item : _items)
        if (item->node()->active()) item->refreshText(source_stat);
    UIBase::Show();
}

void UICoopBossInfo::buildList() {
    constexpr int bosses_in_view = 4;
    _ref_data_cs_revision = RefDataManager::getCSRevision();
    Rows<RefActor> bosses;
    CoopPvEManager_Client::getBossList(bosses);
    int shown = 0;
    for (const auto& boss : bosses) _items.take(shown++, source_item, scroll->content)->setup(boss, source_stat);
    _items.hideFrom(shown);
    // Four bosses fit in view; scrolling starts with the fifth.
    scroll->vertical = shown > bosses_in_view;
}

void UICoopBossInfo::OnBtnClose() {
    TurnOnManager::Show_UI();
    Hide();
}

}  // namespace tarnhold
