/*
 * Fills one tip with its text, and adds icon and name only if the tip has a positive actor id,
 * that actor is found, and the item has an icon.
 */
#include "ui/battle/panels/UIUnitDescItem.h"

#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIUnitDescItem::Setup(const RefSingleModeTooltip& ref_tip) {
    const Row<RefActor> actor = ref_tip.actor_id > 0 ? RefActor::GetActor(ref_tip.actor_id) : nullptr;
    setShown(_unit_icon, static_cast<bool>(actor));
    if (_unit_icon && actor) {
        setSprite(_unit_icon, actor->icon);
        _title->text = StringManager::GetName(ref_tip.actor_id);
    }
    _desc->text = StringManager::GetSingleTipValue(ref_tip.string_id);
}

}  // namespace tarnhold
