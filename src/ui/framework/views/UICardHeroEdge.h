#pragma once

#include "engine/Names.h"

namespace tarnhold {

// The frame of honour around a hero, from level 2 on. Its effects are the UIAdditiveEffects below it.
class UICardHeroEdge : public Component {
public:
    static constexpr Float2 natural_size{70, 88};
    static constexpr int first_framed_level = 2;

    Ref<Image> icon_hero_edge;
    Ref<Animator> animator;
    bool square = false;  // around a portrait instead of a card

    void Setup(int level);
    // A RefHonorHeroEdge or UserHonorHeroEdge, or none.
    template <class Edge>
    void Setup(const Shared<Edge>& edge) {
        Setup(edge ? edge->level : 0);
    }
    void Disable_Object() { node()->setActive(false); }

    bool is_active_ani() const;
    void OnEdgeAnimation();
    // Grey and without effects while it isn't active.
    void ChangeFrameState(bool active, int level);
    // Masks clip all below them, glows too.
    void SetupAdditiveMask(Ref<Node> mask) {}

    FIELDS(UICardHeroEdge, icon_hero_edge, animator, square)

private:
    int _level = 0;
};

}  // namespace tarnhold
