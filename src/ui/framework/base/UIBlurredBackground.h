#pragma once

#include "engine/widgets/Image.h"

namespace tarnhold {

// What lay on the screen before its own screen came, softened and dimmed. Without a snapshot it only dims.
class UIBlurredBackground : public engine::Image {
public:
    static constexpr Float2 natural_size = engine::whole_parent;

    void SnapScreen();
    // The snapshot outlasts deactivation between these two.
    void SetDontDisable() { _keep = true; }
    void SetDisable();
    void RefreshColor() { color = {}; }

    void onHidden() override;
    void draw(engine::Brush& brush) override;

private:
    bool _keep = false;
};

}  // namespace tarnhold
