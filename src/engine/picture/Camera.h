#pragma once

#include "engine/objects/Component.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// All cameras see the same world, straight from the front. One with a target draws what lies below its node into it in
// each frame; the screen then leaves that out.
class Camera : public Component {
public:
    Shared<Texture> target;
    float half_height = 100;  // that the target shows, in units
    Color background{0, 0, 0, 0};
    // kept for those who ask
    float field_of_view = 60, near = 0.3f, far = 1000, aspect = 0;

    void onEnabled() override;

    FIELDS(Camera, target, half_height, background, field_of_view, near, far, aspect)
};

// The loop calls it once a frame.
void drawCameras();

}  // namespace tarnhold::engine

namespace tarnhold {

// Set at the start.
struct CameraCache {
    static inline engine::Ref<engine::Camera> main, ui;
};

}  // namespace tarnhold
