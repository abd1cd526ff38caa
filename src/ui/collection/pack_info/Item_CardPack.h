#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

// The model of a chest, ticket or rune box. Its animator has the states "Box_In", "open" and "loop".
class Item_CardPack : public Component {
public:
    Ref<Node> open_effect;
    Ref<Text> txt_total_count;
    int dummy_code = 0;

    // Calls back once, with a pooled model below the root that is reset against the owner, or with none. Not at all when the owner is gone.
    static void load(const std::string& name, Ref<Node> root, Ref<Node> owner,
                     std::function<void(Ref<Item_CardPack>)> arrived);
    static void giveBack(Ref<Item_CardPack>& model);

    // Its effect is drawn just above the owner's canvas.
    void reset(Ref<Node> owner);
    // Without its entrance.
    void stand();
    Ref<Animator> animator() const;
    void onAnimEvent(int index);

    FIELDS(Item_CardPack, open_effect, txt_total_count, dummy_code)
    CALLS(Item_CardPack, onAnimEvent)
};

}  // namespace tarnhold
