#pragma once

#include "engine/Names.h"

namespace tarnhold {

struct RefSingleModeTooltip;

// One tip for a practice stage, perhaps about a unit.
class UIUnitDescItem : public Component {
public:
    Ref<Image> _unit_icon;  // may be none
    Ref<Text> _title, _desc;

    void Setup(const RefSingleModeTooltip& ref_tip);

    FIELDS(UIUnitDescItem, _unit_icon, _title, _desc)
};

}  // namespace tarnhold
