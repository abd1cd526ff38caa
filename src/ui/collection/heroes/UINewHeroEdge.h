#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct RefHonorHeroEdge;
struct UserHonorHeroEdge;

// A hero in the frame that the player has earned by victories. Its template is "win_edge".
class UINewHeroEdge : public Component {
public:
    Ref<Image> img_hero, img_cardEdge, img_cardIconBase, img_winCountBase, iconBase, iconDeco;

    // Passing none shows the plain frame.
    void Setup(const Row<RefHonorHeroEdge>& edge);
    void Setup(int edge_level);
    void SetupWinCount(int win_count);
    void SetupUserHeroEdge(const Shared<UserHonorHeroEdge>& edge);
    void ChangeFrameState(bool active, int edge_level = 0);

    FIELDS(UINewHeroEdge, img_hero, img_cardEdge, img_cardIconBase, img_winCountBase, iconBase, iconDeco)
};

}  // namespace tarnhold
