#pragma once

#include <span>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefActor;

// A small card, or the empty place of one.
class UISeasonEnd_CardItem : public Component {
public:
    Ref<Image> img_icon;
    Ref<Node> root_back_frame, obj_legend_effect;

    void Setup(const Row<RefActor>& actor);
    void SetupDefault();

    // A deck as rankings and profiles have it: the hero, then a card for each slot. Unknown ids leave their places empty.
    static void showDeck(std::span<const int> deck, Ref<Image> hero, std::span<const Ref<UISeasonEnd_CardItem>> slots);

    FIELDS(UISeasonEnd_CardItem, img_icon, root_back_frame, obj_legend_effect)
};

}  // namespace tarnhold
