#pragma once

#include "userdata/cards/CardItem.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The cards that the player owns. Those that our design tables lack are newer, or another version's: nobody sees them.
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
        RowList<CardItem> known = rowsIn(card_map);
        std::erase_if(known, [](const auto& card) { return !card->ref_data(); });
        if (list_card.size() != known.size()) list_card = std::move(known);  // cards come, and never go
        return list_card;
    }
    Shared<CardItem> find(int ref_id) const {
        const Shared<CardItem> card = card_map.get(ref_id);
        return card && card->ref_data() ? card : nullptr;
    }

private:
    RowMap<CardItem> card_map;
    RowList<CardItem> list_card;
};

}  // namespace tarnhold
