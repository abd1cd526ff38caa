/*
 * Shows the defended castle's health, redrawn only when the town hall's revision moves.
 * prepareInfo resets the revision to -1 so that a new match is drawn on its first frame.
 */
#include "ui/battle/replay/UIReplay_PlayerCastleInfo.h"

#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UIReplay_PlayerCastleInfo::prepareInfo(const LogicMatchBrain& brain) {
    _owner_townhall = brain.getTownHallActor();
    _revision = -1;
    slider_hp_gauge->setRange(0, 1);
}

void UIReplay_PlayerCastleInfo::onFrame() {
    if (_owner_townhall && takeRevision(_revision, _owner_townhall->getRevision()))
        showCastleHealth(*_owner_townhall, txt_hp_rate, slider_hp_gauge);
}

void UIReplay_PlayerCastleInfo::hitCastle() {
    fire(animator_hit_castle, "hit_castle");
}

}  // namespace tarnhold
