/*
 * Puts a unit's icon, looked up by its table id, into one image and lets the caller place and
 * scale it; an id without a row leaves the image as it was.
 */
#include "ui/lobby/quests/UIQuestInfo_Item.h"

#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIQuestInfo_Item::SetIcon(int ref_id) {
    if (const auto actor = RefDataManager::GetRefData<RefActor>(ref_id)) setSprite(img_unit, actor->icon);
}

void UIQuestInfo_Item::SetTransform(Float2 position, Float3 scale) {
    img_unit->node()->setAnchoredPosition(position);
    img_unit->node()->setScale(scale);
}

}  // namespace tarnhold
