#pragma once

#include <unordered_map>

#include "ui/battle/Forward.h"
#include "ui/framework/widgets/UIMoveToObj.h"

namespace tarnhold {

// The cards that are on their way into the slots of a hand.
class CardFlights {
public:
    // The slot stays empty until its card has come from that point of the world.
    Routine fly(Ref<UICardDeck_ItemBase> slot, Ref<UICardDeck_Item_AddEffect> source, UIMoveToObj::MovetoParam param,
                Float3 from, bool face_down);
    void forget(int ref_id) { _dic_temp_move_obj.erase(ref_id); }

    // Draws it over the screens.
    static void lift(UIMoveToObj& flight, int order);

private:
    std::unordered_map<int, Ref<UIMoveToObj>> _dic_temp_move_obj;  // by card
};

}  // namespace tarnhold
