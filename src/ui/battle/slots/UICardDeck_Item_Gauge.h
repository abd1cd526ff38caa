#pragma once

#include <algorithm>

#include "engine/Names.h"
#include "engine/loop/Clocks.h"
#include "engine/widgets/Image.h"

namespace tarnhold {

// The fill of an image: it falls at once, and eases up.
class UICardDeck_Item_Gauge : public Component {
public:
    Ref<Image> target;

    // What is no number counts as empty.
    void SetGauge(float ratio, bool update_now) {
        _target_ratio = ratio > 0 ? std::min(ratio, 1.0f) : 0;
        if (update_now) target->fill_amount = _cur_ratio = _target_ratio;
    }

    void onFrame() override {
        if (_cur_ratio == _target_ratio) return;
        const float rise = std::max((_target_ratio - _cur_ratio) * 4 * static_cast<float>(engine::delta()), 0.01f);
        target->fill_amount = _cur_ratio = std::min(_cur_ratio + rise, _target_ratio);
    }

    FIELDS(UICardDeck_Item_Gauge, target)

private:
    float _cur_ratio = 0, _target_ratio = 0;
};

}  // namespace tarnhold
