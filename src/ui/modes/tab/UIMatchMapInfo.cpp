/*
 * Shows a map's minimap at the node that asked for it, and closes on a second touch or when that
 * node goes out of sight. The target kept by Show drives onFrame, which follows it if asked to.
 */
#include "ui/modes/tab/UIMatchMapInfo.h"

#include "refdata/battle/RefMatchMap.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void UIMatchMapInfo::Show(int map_id, Ref<Node> target, bool follow) {
    // The row is looked up only when the map changes. An unknown id leaves it null, and the window
    // doesn't open.
    if (!ref_match_map || ref_match_map->id != map_id) ref_match_map = RefDataManager::GetRefData<RefMatchMap>(map_id);
    if (!target || !ref_match_map) return;
    _target = target;
    move = follow;
    setSprite(icon_mini_map, ref_match_map->minimap);
    tr_base->setWorldPosition(target->worldPosition());
    UIBase::Show();
}

void UIMatchMapInfo::toggle(int map_id, Ref<Node> target) {
    if (isOpen()) return OnClose();
    pick_check = false;
    Show(map_id, target, false);
}

void UIMatchMapInfo::OnTouchEvent(int type) {
    // The first touch after toggle only sets the flag, as it may belong to the tap that opened the
    // window; the next one closes it.
    if (type == UITouchManager::down && std::exchange(pick_check, true)) Hide();
}

void UIMatchMapInfo::onFrame() {
    if (!_target) return;
    if (!_target->activeInScene()) return OnClose();
    if (move) tr_base->setWorldPosition(_target->worldPosition());
}

}  // namespace tarnhold
