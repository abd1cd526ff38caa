#pragma once

#include "engine/widgets/Layout.h"
#include "ui/battle/Forward.h"

namespace tarnhold {

// A small card of an enemy wave.
class UICoopCard : public Component {
public:
    Ref<Image> img_icon;
    Ref<Text> txt_level;
    Ref<Node> obj_legend_effect;  // this and the next may be none
    Ref<Image> img_level_base;
    Ref<engine::LayoutElement> le_card;
    Ref<Animator> animator_card;

    void setup(const Shared<LogicMatchCard>& card);
    // Level 0 isn't shown.
    void setup(const RefActor& ref_actor, int level);
    void setItemSize(float size_x, float size_y);
    Float2 getItemSize() const;
    void activeScaleAni();

    FIELDS(UICoopCard, img_icon, txt_level, obj_legend_effect, img_level_base, le_card, animator_card)

private:
    void show(const RefActor& ref_actor, int level);
};

}  // namespace tarnhold
