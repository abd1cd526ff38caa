/*
 * Sends a copy of a card's picture along a curve from a point of the world to its slot, which is
 * called back by name on arrival. The slot is prepared first, and the flight is built only after
 * the end of the frame, when the slot's place is known.
 */
#include "ui/battle/hand/CardFlight.h"

#include "engine/picture/Canvas.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "ui/battle/hand/HandEffects.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

Routine CardFlights::fly(Ref<UICardDeck_ItemBase> slot, Ref<UICardDeck_Item_AddEffect> source,
                         UIMoveToObj::MovetoParam param, Float3 from, bool face_down) {
    slot->OnStartAddEffect();
    slot->node()->setScale({1, 1, 1});
    param.obj_base = source->icon->node();
    param.dest_tr = param.callback_obj = slot->node();
    param.callback_name = "OnAddEffectCompleted";
    co_await EndOfFrame{};  // the row is laid out
    // The slot may have lost its card during the wait.
    if (!slot->card()) co_return;

    const Ref<UIMoveToObj> flight = param.CreateMoveFader();
    const Ref<Node> icon = flight->node(), space = icon->parent();
    const Float3 begin = flight->start_pos = space->toLocal(from);
    const Float3 way = space->toLocal(slot->node()->worldPosition()) - begin;
    // The curve bends sideways along the way but vertically against it: for a way of (200, -100)
    // and gravities of 0.5, the point lies at +100, +50 from the start.
    flight->force = {begin.x + way.x * param.gravity_x, begin.y - way.y * param.gravity_y, begin.z};

    const auto face = icon->get<UICardDeck_Item_AddEffect>();
    face->Setup(*slot->card());
    if (face_down) setSprite(face->icon, "icon_card_random");
    // An earlier flight of the same card now reports to this slot too.
    if (const auto earlier = std::exchange(_dic_temp_move_obj[slot->card()->getRefId()], flight))
        earlier->SetCallback(slot->node(), param.callback_name);
    lift(*flight, 3);
    flight->StartMove();
}

void CardFlights::lift(UIMoveToObj& flight, int order) {
    const Ref<Canvas> canvas = flight.node()->getOrAdd<Canvas>();
    canvas->overrideSorting = true;
    canvas->layer = engine::Layer::UI;
    canvas->order = order;
}

}  // namespace tarnhold
