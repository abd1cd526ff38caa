#pragma once

#include "userdata/cards/CardItem.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The cards that the player owns.
class CardManager : public SyncHandler {
public:
    CardManager() {
        // Only a row that has just been made is still locked.
        hold("/user/card", card_map, [](CardItem& card) {
            if (card.card_state == GameConst::RefActor::State::locked)
                card.card_state = GameConst::RefActor::State::newalival;
        });
    }
    void Reset() override {
        SyncHandler::Reset();
        list_card.clear();
    }

    const RowList<CardItem>& card_list() {
        if (list_card.size() != card_map.size()) list_card = rowsIn(card_map);  // cards come, and never go
        return list_card;
    }

    RowMap<CardItem> card_map;

private:
    RowList<CardItem> list_card;
};

}  // namespace tarnhold
