#pragma once

#include "engine/widgets/Image.h"

namespace tarnhold {

// What lies on the screen beside the window that it is a part of, softened and dimmed. That window is its parent, and may
// lie over its own screen. Without a snapshot it only dims.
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

// That of a window that has no background of its own to handle: it takes the snapshot by itself.
class UIVeil : public UIBlurredBackground {
public:
    void onEnabled() override;
};

}  // namespace tarnhold
