// Cards, skins, emoticons and decks.
#include "core/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/RefActor.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// Spare copies and gold buy the next level.
void upgradeCard(GameCall& call) {
    // The card must be one that the player already has. All conditions are checked before the
    // first change, so a refusal leaves level, copies and gold as they were.
    const int ref_id = call.request.integer("card_ref_id");
    SyncRow* card = call.player.rows.find("/user/card", ref_id);
    if (!card) throw Refusal(INVALID_PARAM);
    const int level = card->integer("level") + 1;
    const auto& prices = call.server.rows<RefActorUpgrade>();
    // Prices depend on the rarity and on the level to be reached: a card at level 4 looks up level
    // 5. Where the table has no such row, the card can't go higher.
    const auto price = prices.find(RefActorUpgrade::MakeKey(call.server.row<RefActor>(ref_id).rarity, level));
    if (price == prices.end()) throw Refusal(REACH_TO_LIMIT);
    if (card->number("count") < price->second->card_cost) throw Refusal(INVALID_CONDITION);
    if (call.player.game().number("gold") < price->second->gold_cost) throw Refusal(NOT_ENOUGH_GOLD);
    card->set("level", level);
    card->add("count", -price->second->card_cost);
    call.player.game().add("gold", -price->second->gold_cost);
    call.player.game().add("castle_exp", price->second->castle_exp);
}

// The cards of a deck for battles in company, one row for each place.
void saveCoopDeck(GameCall& call) {
    const int deck = call.request.integer("deck_id");
    const std::vector<int> cards = call.request.numbers("card_id");
    // A 0 needs no card; another id must be owned or lent. The whole list is checked before a row
    // is written.
    for (const int card : cards)
        if (card != 0 && !call.player.rows.find("/user/card", card) &&
            !ModeDecks::isLent(call.server, call.player, card))
            throw Refusal(INVALID_PARAM);
    for (int place = 1; place <= static_cast<int>(cards.size()); ++place) {
        // Deck 2 and place 3 give slot 203. Places begin at 1 and have two digits, so decks don't
        // share slots while they have fewer than 100 places.
        const int slot = deck * 100 + place;
        call.player.rows.add(
            "/user/coop/pve/deck/slot", slot,
            rowOf({{"slot_id", slot}, {"deck_id", deck}, {"deck_slot_id", place}, {"card_ref_id", cards[place - 1]}}));
    }
    call.player.rows.row("/user/coop/pve").set("deck_id", deck);
}

void wearSkin(GameCall& call) {
    const int actor = call.request.integer("target_actor"), skin = call.request.integer("skin_id");
    bool owned = skin == 0;  // none is everybody's
    for (const auto& [slot, row] : call.player.rows.table("/user/skin/skin")) owned |= row.integer("skin_id") == skin;
    if (!owned) throw Refusal(INVALID_PARAM);
    // The actor's id is also the key of the row, so an actor has one slot for a skin.
    call.player.rows.add("/user/skin/skin_slot", actor,
                         rowOf({{"slot_id", actor}, {"target_actor", actor}, {"skin_id", skin}}));
}

void chooseEmoticons(GameCall& call) {
    // Slots count from 1, in the order in which the request lists the emoticons.
    int slot = 0;
    for (const int emoticon : call.request.numbers("emoticon_id")) {
        ++slot;
        call.player.rows.add("/user/skin/emoticon_slot", slot, rowOf({{"slot_id", slot}, {"emoticon_id", emoticon}}));
    }
}

void equipRune(GameCall& call) {
    // Serves both requests about runes; which of them came doesn't matter here, only whether it
    // names a target_actor.
    SyncRow* rune = call.player.rows.find("/user/rune/inventory", call.request.number("slot_id"));
    if (!rune) throw Refusal(INVALID_PARAM);
    rune->set("status", call.request.number("target_actor"));  // without one it is taken off
}

}  // namespace

void addCollection(GameServer& server) {
    server.on("Upgrade_Card", upgradeCard);
    server.on("CoopPvE_DeckSave", saveCoopDeck);
    server.on("Skin_Equip", wearSkin);
    server.on("Emoticon_Equip", chooseEmoticons);
    server.on({"Equip_Rune", "Unequip_Rune"}, equipRune);
}

}  // namespace tarnhold::server
