/*
 * Chooses the frame picture for an honour level from the RefHonorHeroEdge table, hides the node
 * when no row fits, and keeps the level so that later calls know whether glows and shine belong to
 * it.
 */
#include "ui/framework/views/UICardHeroEdge.h"

#include "engine/animation/Animator.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/widgets/Image.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/icons/IconData.h"
#include "ui/framework/widgets/DImage.h"

namespace tarnhold {
namespace {
constexpr int first_shining_level = 4;
}

void UICardHeroEdge::Setup(int level) {
    // Levels below first_framed_level never reach the table. Level 2 or 3 gets a plain frame,
    // while from level 4 on it also glows and shines.
    const auto* const row =
        level >= first_framed_level ? RefDataManager::FindRefData<RefHonorHeroEdge>(level) : nullptr;
    node()->setActive(row != nullptr);
    ChangeFrameState(true, level);
    if (row) setSprite(icon_hero_edge, square ? row->hero_icon_frame() : row->hero_card_frame());
}

bool UICardHeroEdge::is_active_ani() const {
    return _level >= first_shining_level;
}

void UICardHeroEdge::OnEdgeAnimation() {
    if (is_active_ani()) fire(animator, "shine");
}

void UICardHeroEdge::ChangeFrameState(bool active, int level) {
    _level = level;
    icon_hero_edge->material = active ? nullptr : Const::Material_Grayscale;
    // Inactive ones are searched too, or a glow once switched off could not come back.
    for (const auto& effect : node()->below<UIAdditiveEffect>(Inactive::count))
        effect->node()->setActive(active && is_active_ani());
}

}  // namespace tarnhold
