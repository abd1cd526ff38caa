/*
 * Works out what the co-op screens need from the synced rows and the reference tables: which cards
 * are lent, at which level a card fights, the decks in order, and the best results.
 * CoopPvEManager_Client stores nothing itself and reads the rows anew through coop(). CoopSlotInfo
 * is the editor's side and does keep state, one map of saved cards and one of edited cards. It is
 * filled place by place or by refreshSlot, and refreshPrevID makes the edit the new saved state.
 */
#include "userdata/modes/CoopPvEManager_Client.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {
namespace {

namespace CoopConfig = GameConst::CoopPvE::Config;

const CoopPvEManager& coop() {
    return *userData().coop_pve_manager();
}

// The null test comes first because the other tests read the actor. any_tier switches the tier
// test off.
bool isPlayersCard(const Row<RefActor>& actor, int tier) {
    return actor && actor->isUnlockable() && (tier == CoopPvEManager_Client::any_tier || tier == actor->tier) &&
           !RefCoopPvECard::getPlayerBanState(actor->id);
}

}  // namespace

// ---- cards

Row<RefActor> CoopPvEManager_Client::getDailyCardActor() const {
    const int card = coop().user_coop_pve->daily_free_play_card;
    return card != 0 ? RefActor::GetActor(card) : nullptr;
}

bool CoopPvEManager_Client::checkDailyCard(int ref_id) const {
    const auto daily = getDailyCardActor();
    // A day without a card matches no id, not even 0.
    return daily && daily->id == ref_id;
}

TimeSpan CoopPvEManager_Client::daily_card_reset_remain_time() const {
    return timeUntil(coop().user_coop_pve->daily_free_card_next_update_remain_time);
}

int CoopPvEManager_Client::daily_card_change_payment_type() {
    return RefCoopPvEConfig::GetIntValue(CoopConfig::daily_free_card_change_payment_type);
}

int CoopPvEManager_Client::daily_card_change_payment_ref_id() {
    return RefCoopPvEConfig::GetIntValue(CoopConfig::daily_free_card_change_payment_ref_id);
}

int CoopPvEManager_Client::daily_card_change_payment_amount() {
    return RefCoopPvEConfig::GetIntValue(CoopConfig::daily_free_card_change_payment_amount);
}

Rows<RefCoopPvESeasonCard> CoopPvEManager_Client::getSeasonCards() const {
    return RefCoopPvESeasonCard::get(coop().user_coop_pve->season_year, coop().user_coop_pve->season_seq);
}

// Banned cards count here too, while getSeasonCardActors leaves them out.
bool CoopPvEManager_Client::checkSeasonCard(int ref_id) const {
    return std::ranges::count(getSeasonCards(), ref_id, &RefCoopPvESeasonCard::card_ref_id) > 0;
}

void CoopPvEManager_Client::getSeasonCardActors(Rows<RefActor>& list) const {
    for (const auto& card : getSeasonCards())
        if (const auto actor = RefActor::GetActor(card->card_ref_id);
            actor && !RefCoopPvECard::getPlayerBanState(actor->id))
            list.push_back(actor);
}

// A lent card may fight above the player's own level. The card of the day is tested first, so its
// rule wins if the card is also one of the season's.
int CoopPvEManager_Client::getCardLevel(int ref_id) const {
    const auto owned = userData().FindCard(ref_id);
    const int own_level = owned ? owned->level : 0;
    const bool daily = checkDailyCard(ref_id);
    // An owned card that isn't lent keeps its own level, without the cap below.
    if (owned && !daily && !checkSeasonCard(ref_id)) return own_level;
    // With an offset of 2, a daily card owned at level 5 gets 7, and one not owned gets 1 + 2 = 3.
    // Otherwise the castle's level is the floor: at castle level 8, a card of level 5 gets 8 and
    // one of level 9 stays at 9. A card neither owned nor lent takes this second way as well.
    const int lent_level =
        daily ? std::max(own_level, 1) + RefCoopPvEConfig::GetIntValue(CoopConfig::daily_free_card_level_offset)
              : std::max<int>(own_level, userData().castle_level());
    const auto actor = RefActor::GetActor(ref_id);
    // The cap depends on rarity: a level of 7 becomes 6 where 6 is the maximum. Without an actor
    // there is no rarity, so the level stays uncapped.
    return actor ? std::min(lent_level, RefActorLevelConfig::getCardMaxLevel(actor->rarity)) : lent_level;
}

void CoopPvEManager_Client::getPlayerActors(int tier, RowList<CardItem>& list) {
    for (const auto& card : userData().card_list())
        if (isPlayersCard(RefActor::GetActor(card->ref_id), tier)) list.push_back(card);
}

// Collects into a list of its own first, so entries already in the caller's list stay as they are.
// The lookups find their actors, since isPlayersCard has dropped cards without one.
void CoopPvEManager_Client::getPlayerActors(int tier, Rows<RefActor>& list) {
    RowList<CardItem> cards;
    getPlayerActors(tier, cards);
    for (const auto& card : cards) list.push_back(RefActor::GetActor(card->ref_id));
}

void CoopPvEManager_Client::getBossList(Rows<RefActor>& list) {
    // Bosses are tested against the AI's bans, not the player's.
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->role_type == Const::ActorRoleType_Coop_Boss && !RefCoopPvECard::getAiBanState(id))
            list.push_back(actor);
}

// ---- decks

int CoopPvEManager_Client::current_deck_id() const {
    return coop().user_coop_pve->deck_id;
}

void CoopPvEManager_Client::getCoopPveDecks(RowList<UserCoopPvEDeck>& list) const {
    // Rows without a deck are kept and, with deck_id 0, sort to the front. The sort covers what
    // the caller had in the list, too.
    for (const auto& [slot, deck] : coop().dic_user_coop_pve_deck) list.push_back(deck);
    std::ranges::stable_sort(list, compare_deck);
}

void CoopPvEManager_Client::getCoopPveDeckSlots(int deck_id, RowList<UserCoopPvEDeckSlot>& list) const {
    for (const auto& [key, slot] : coop().dic_user_coop_pve_deck_slot) {
        if (slot->isEmptySlot()) continue;
        if (slot->deck_id == deck_id) list.push_back(slot);
        // Stops once the deck is full. The count includes entries handed in, so the list should
        // start empty.
        if (std::ssize(list) == CoopPvEManager::deckSize()) break;
    }
    std::ranges::stable_sort(list, compare_deck_slot);
}

void CoopPvEManager_Client::getCoopPveDeckSlots2(int deck_id, RowList<UserCoopPvEDeckSlot>& list) const {
    getCoopPveDeckSlots(deck_id, list);
    // Going upwards matters: when a place is reached, the lower ones are filled, so its index is
    // place - 1. With rows at 1 and 3 and a size of 4, place 2 goes in at index 1 and place 4 at
    // index 3. This also needs the sorted list from above, begun empty.
    for (int place = 1; place <= CoopPvEManager::deckSize(); ++place)
        if (!std::ranges::count(list, place, &UserCoopPvEDeckSlot::deck_slot_id))
            list.insert(list.begin() + place - 1, makeEmptyCardSlot(deck_id, place));
}

// slot_id here is the place in the deck, compared with deck_slot_id, and not the row's own
// slot_id.
Shared<UserCoopPvEDeckSlot> CoopPvEManager_Client::getDeckSlot(int deck_id, int slot_id) const {
    return findRow(coop().dic_user_coop_pve_deck_slot,
                   [&](const auto& slot) { return slot.deck_id == deck_id && slot.deck_slot_id == slot_id; });
}

Shared<UserCoopPvEDeckSlot> CoopPvEManager_Client::makeEmptyCardSlot(int deck_id, int slot_id) {
    // A stand-alone row that is not entered in the synced map. Its card stays 0, so isEmptyCard
    // holds, while a real deck_id keeps isEmptySlot false.
    auto slot = makeShared<UserCoopPvEDeckSlot>();
    slot->deck_id = deck_id;
    slot->deck_slot_id = slot_id;
    return slot;
}

bool CoopPvEManager_Client::compare_deck(const Shared<UserCoopPvEDeck>& a, const Shared<UserCoopPvEDeck>& b) {
    return a->deck_id < b->deck_id;
}

bool CoopPvEManager_Client::compare_deck_slot(const Shared<UserCoopPvEDeckSlot>& a,
                                              const Shared<UserCoopPvEDeckSlot>& b) {
    // By place first; the card decides between rows that share a place.
    return std::pair(a->deck_slot_id, a->card_ref_id) < std::pair(b->deck_slot_id, b->card_ref_id);
}

// ---- records

Shared<UserCoopPvERecord> CoopPvEManager_Client::getBestRecord() const {
    const auto records = rowsIn(coop().dic_user_coop_pve_record);
    // Without records max_element would return the end, which must not be dereferenced. Among
    // equal waves the first record wins.
    return records.empty() ? nullptr : *std::ranges::max_element(records, {}, &UserCoopPvERecord::best_wave);
}

void CoopPvEManager_Client::getBestDecks(int hero_id, std::vector<int>& list) const {
    for (const auto& [slot, card] : coop().dic_user_coop_pve_record_best_deck) {
        // Rows of other heroes get a null actor and drop out below, together with the hero's own
        // card.
        const auto actor = card->hero_ref_id == hero_id ? RefActor::GetActor(card->card_ref_id) : nullptr;
        if (actor && actor->type != GameConst::RefActor::Type::hero) list.push_back(card->card_ref_id);
    }
}

// ---- the editor

void CoopSlotInfo::refreshSlot() {
    // Taken before resetSlot empties both maps, otherwise the loop would find no places.
    const auto places = static_cast<int>(dic_prev_slot.size());
    resetSlot();
    for (int place = 1; place <= places; ++place) {
        const auto slot = userData().getCoopDeckSlot(deck_id, place);
        // A place without a row is entered as 0, so the number of places stays the same for the
        // next refresh.
        addCurSlot(place, slot ? slot->card_ref_id : 0);
    }
    refreshPrevID();
}

void CoopSlotInfo::refreshPrevID() {
    // Overwrites the saved card at the edited places. Afterwards isChangeSlotCard finds no
    // difference there.
    for (const auto& [place, card] : dic_cur_slot) addPrevSlot(place, card);
}

void CoopSlotInfo::dropReturnedCards() {
    UserDataManager& user = userData();
    // Bound by reference so that the 0 reaches the map. The place remains, and the saved side is
    // left alone, so a dropped card shows up as a change.
    for (auto& [place, card] : dic_cur_slot)
        if (!user.FindCard(card) && !user.checkCoopDailyCard(card) && !user.checkCoopSeasonCard(card)) card = 0;
}

// Walks both maps side by side and compares the cards, not the places, so both must hold the same
// places in the same order. Saved 10, 20 against edited 10, 0 differs at the second step.
bool CoopSlotInfo::isChangeSlotCard() const {
    auto saved = dic_prev_slot.begin(), edited = dic_cur_slot.begin();
    for (; saved != dic_prev_slot.end() && edited != dic_cur_slot.end(); ++saved, ++edited)
        if (saved->value != edited->value) return true;
    return false;
}

int CoopSlotInfo::getSlotIndex(int card) const {
    // The first match in the map's order wins. getCurFirstEmptySlot relies on this by searching
    // for card 0.
    for (const auto& [place, held] : dic_cur_slot)
        if (held == card) return place;
    return -1;
}

}  // namespace tarnhold
