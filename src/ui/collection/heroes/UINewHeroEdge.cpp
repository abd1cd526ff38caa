/*
 * Puts a hero's icon into a frame chosen by level, by number of wins or by the player's own
 * record; all three ways end in the Setup that takes a row.
 */
#include "ui/collection/heroes/UINewHeroEdge.h"

#include "refdata/lobby/RefHonor.h"
#include "ui/collection/CollectionKit.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

using namespace collection;

void UINewHeroEdge::Setup(const Row<RefHonorHeroEdge>& edge) {
    setSprite(img_cardEdge, edge ? edge->hero_icon_frame() : "hero_icon_frame_01");
}

void UINewHeroEdge::Setup(int edge_level) {
    Setup(RefHonorHeroEdge::GetHeroEdge_FromLevel(edge_level));
}

void UINewHeroEdge::SetupWinCount(int win_count) {
    Setup(RefHonorHeroEdge::GetHeroEdge(win_count));
}

// A player without a record gets the same plain frame as a missing row.
void UINewHeroEdge::SetupUserHeroEdge(const Shared<UserHonorHeroEdge>& edge) {
    Setup(edge ? RefHonorHeroEdge::GetHeroEdge_FromLevel(edge->level) : nullptr);
}

// The level is ignored; only the hero's picture turns grey.
void UINewHeroEdge::ChangeFrameState(bool active, int) {
    setGrayEach({img_hero}, !active);
}

}  // namespace tarnhold
