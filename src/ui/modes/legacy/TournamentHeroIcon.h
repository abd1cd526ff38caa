#pragma once

#include <vector>

#include "engine/Names.h"

namespace tarnhold {

// A hero in a tournament's bracket, grey once its player is out.
class TournamentHeroIcon : public Component {
public:
    std::vector<int> round_stats;  // for each stage: 0 to come, 1 won, 2 lost
    Ref<Image> img_icon, img_frame, img_arrow, img_loser;
    bool is_player = false;
    int show_round_count = 0;

    void UpateHeroIcon(int cur_round);
    void UpdateLoser();
    void UpdateNormal();
    void UpdateWin() { UpdateNormal(); }

    FIELDS(TournamentHeroIcon, round_stats, img_icon, img_frame, img_arrow, img_loser, is_player, show_round_count)
};

}  // namespace tarnhold
