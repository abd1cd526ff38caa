/*
 * Lists a player's abilities in a replay, with a countdown on the temporary ones. The list is
 * rebuilt when the ability manager's revision changes, while each item renews its own countdown
 * every frame.
 */
#include "ui/battle/replay/UIReplay_PlayerAbility.h"

#include "core/time/FrameTime.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/replay/UIReplay2.h"

namespace tarnhold {

void UIReplay2_PlayerAbility_Item::Setup(const Shared<LogicMatchAbility>& ability) {
    _owner_ability = ability;
    // The type of the ability decides this once, so that onFrame can leave at once for lasting
    // abilities.
    _update_ability = dynamic_cast<LogicMatchAbility_Temporary*>(ability.get()) != nullptr;
    setShown(txt_remain_time, _update_ability);
    UIReplay2::instance()->getMatchCardHelper()->getAbilityIconSprite(*ability, into(img_icon));
    node()->setActive(true);
}

void UIReplay2_PlayerAbility_Item::onFrame() {
    if (!_update_ability) return;
    const int frames = _owner_ability->getRemainFrame();
    constexpr int minute = 60 * FrameTime::per_second;
    // Splits the frames into whole minutes and the rest in seconds: 75 seconds' worth gives 1 and
    // 15, shown as "1:15.0". At 0 frames the text is blank.
    txt_remain_time->text =
        frames != 0 ? formatText("{0}:{1:00.0}", frames / minute, FrameTime::FrameToTime(frames % minute)) : "";
}

void UIReplay_PlayerAbility::prepareAbility(const LogicMatchBrain& brain) {
    _list_ability_items.clear();
    setShown(item_source, false);
    _match_client = UIReplay2::instance()->getMatchClient();
    _owner_ability_manager = brain.getPlayerAbility();
    _revision = -1;
    node()->setActive(static_cast<bool>(_owner_ability_manager));
}

void UIReplay_PlayerAbility::onFrame() {
    if (!_match_client || !takeRevision(_revision, _owner_ability_manager->getRevision())) return;
    int count = 0;
    for (const auto& ability : _owner_ability_manager->getAbilities())
        _list_ability_items.take(count++, item_source, tr_item_root)->Setup(ability);
    // Rows left over from a longer list are hidden and stay in the pool for later.
    _list_ability_items.hideFrom(count);
}

}  // namespace tarnhold
