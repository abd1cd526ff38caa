/*
 * Picks the icon's material from the result of the given round, grey for a loss and the default
 * otherwise.
 */
#include "ui/modes/legacy/TournamentHeroIcon.h"

#include "core/constants/PresentationConst.h"
#include "engine/picture/PresentationHandles.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void TournamentHeroIcon::UpateHeroIcon(int cur_round) {
    // Rounds count from 1. With 3 results, round 3 reads index 2 and round 4 counts as lost.
    if (cur_round > std::ssize(round_stats)) return UpdateLoser();
    switch (round_stats.at(cur_round - 1)) {
        case 0:
            return UpdateNormal();
        case 1:
            return UpdateWin();
        case 2:
            return UpdateLoser();
    }
}

void TournamentHeroIcon::UpdateLoser() {
    img_icon->material = Const::Material_Grayscale_Bright;
}

void TournamentHeroIcon::UpdateNormal() {
    img_icon->material = nullptr;
}

}  // namespace tarnhold
