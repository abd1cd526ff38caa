#pragma once

#include "ui/tutorial/director/TutorialScript.h"

namespace tarnhold {

class UITargetCircleFade;
namespace engine {
class Particles;
}

// What draws the player's eye to the target of a step.
class ProductionManager : public Component {
public:
    static constexpr int focus_normal = 0, finger = 2;

    std::vector<Ref<Node>> array_tr_effect;  // by ProductionType
    Ref<engine::Particles> ps_hexagon;
    std::vector<Color> focusHexagon_colors;  // on the hero's skill, elsewhere
    Ref<UITargetCircleFade> circle_fade;

    void SetUpEffect(const TutorialSubStep& sub_step);
    void SetFieldTargetEffect(const TutorialSubStep& sub_step, int effect_index);
    // The finger, shown at a place of the director's; it taps there, or rests.
    void placeFinger(Float2 place, bool taps);
    void ClearEffect(int index);
    void ClearEffect();

    void onLateFrame() override;

    FIELDS(ProductionManager, array_tr_effect, ps_hexagon, focusHexagon_colors, circle_fade)

private:
    void SetCurrentEffect(const TutorialSubStep& sub_step, int index);
    void SetCircieFade(const TutorialSubStep& sub_step);
    Ref<Node> effect(int index) const;
    void placeAtTarget(Node& shown) const;

    Ref<Node> tr_step_target;  // which the normal focus and the finger follow
    Ref<Node> _follower;       // the one of them that is in use
};

}  // namespace tarnhold
