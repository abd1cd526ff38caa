/*
 * Keeps a quest counter over the field. SetupQuest notes the brain's present spawn total, onFrame
 * compares later totals with it and redraws on a change, and reaching the goal leads to
 * HideQuestItem. Without a brain SetupQuest does nothing, and a running count is switched off.
 */
#include "ui/tutorial/director/UITutorial_QuestItem.h"

#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

void UITutorial_QuestItem::SetupQuest(int ref_id, int need_spawn_count, Float3 position) {
    constexpr float lift = 90;
    const auto brain = UITutorial_TEST::instance()->getPlayerBrain();
    if (!brain) return;
    _counting = true;
    _check_ref_id = ref_id;
    _need_spawn_count = need_spawn_count;
    // Only units from here on count: a total of 3 now and 5 later shows as 2.
    _start_spawn_count = brain->getSpawnUnitCount(ref_id);
    showCount(0);
    node()->setPosition({position.x, position.y + lift, position.z});
    setShown(tr_item, true);
    animator->play("Tutorial_Quest_Appear");
    SoundControl::PlayUISound(nameHash("UI_Confirmation_03"));
}

void UITutorial_QuestItem::onFrame() {
    if (!_counting) return;
    const auto brain = UITutorial_TEST::instance()->getPlayerBrain();
    if (!brain) return Disable();  // the match is gone
    const int count = brain->getSpawnUnitCount(_check_ref_id) - _start_spawn_count;
    // Sound and animation belong to a change, not to a frame.
    if (count == _now_spawn_count) return;
    showCount(count);
    const bool done = count >= _need_spawn_count;
    SoundControl::PlayUISound(nameHash(done ? "luckyspin_get_02" : "card_donate"));
    done ? HideQuestItem() : animator->play("Tutorial_Quest_Counting");
}

void UITutorial_QuestItem::showCount(int count) {
    _now_spawn_count = count;
    txt_Progress->text = formatText("{0}/{1}", count, _need_spawn_count);
}

void UITutorial_QuestItem::HideQuestItem() {
    if (const auto brain = UITutorial_TEST::instance()->getPlayerBrain()) brain->SpawnCountLimit(-1);
    _counting = false;
    // tr_item stays shown for this animation; Disable would hide it at once.
    animator->play("Tutorial_Quest_Counting_Last");
}

void UITutorial_QuestItem::Disable() {
    _counting = false;
    setShown(tr_item, false);
}

}  // namespace tarnhold
