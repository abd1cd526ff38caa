#pragma once

#include "engine/Names.h"

namespace tarnhold {

// What is left of the first quest list: the picture of a unit, which belongs to no quest.
class UIQuestInfo_Item : public Component {
public:
    Ref<Image> img_unit;

    void SetIcon(int ref_id);
    void SetTransform(Float2 position, Float3 scale);
    int GetQuestSlotID() const { return -1; }
    bool IsCompleteQuest() const { return false; }

    FIELDS(UIQuestInfo_Item, img_unit)
};

class UIQuestInfoDetail : public Component {};
class UIQuestInfoDetail_Unit : public Component {};

}  // namespace tarnhold
