#pragma once

#include "engine/Names.h"

namespace tarnhold {

// Moves a line that is wider than its mask to and fro. Unless the scene says otherwise, the text is that of its node and
// the mask its parent.
class FlowText : public Component {
public:
    static constexpr Float2 natural_size{140, 20};

    Ref<Text> target_text;
    Ref<Node> tr_mask;
    float speed = 30;  // units a second

    bool CheckEvent() const { return excess() > 0; }
    // After the text has changed.
    void CheckText();

    void onLoaded() override;
    void onFrame() override;

    using MakesParts = FlowText;
    FIELDS(FlowText, target_text, tr_mask, speed)

private:
    Ref<Node> mask() const;
    float excess() const;
    void shift(float by);

    bool _flows = false;
    float _seconds = 0;
    float _shift = 0;
};

}  // namespace tarnhold
