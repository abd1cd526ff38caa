/*
 * Draws heroes and decks from the cards that a league has unlocked. The callers' random source is
 * the only state, so the same seed and tables give the same deck. The tables must be loaded first.
 */
#include "balance/RandomDeck.h"

#include "bots/Cards.h"
#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::balance {

namespace {

// Takes the card out of the list, so a deck can't get it twice. The list must not be empty.
int draw(std::vector<int>& cards, PrivateRandom& random) {
    const auto at = cards.begin() + random.Next(0, static_cast<int>(cards.size()));
    const int id = *at;
    cards.erase(at);
    return id;
}

template <class Take>
void eachCardOfLeague(int league, Take take) {
    for (const auto& [id, row] : allRows<RefActor>())
        if (row->unlock_league_ref_id >= 1 && row->unlock_league_ref_id <= league) take(*row);
}

}  // namespace

// Units come first in their tier.
Deck randomDeck(PrivateRandom& random, int league) {
    std::vector<int> units[4], others[4];
    eachCardOfLeague(league, [&](const RefActor& card) {
        if (card.tier > 0) (card.type == Const::ActorType_Character ? units : others)[card.tier].push_back(card.id);
    });
    Deck deck{randomHero(random, league)};
    for (int tier = 1; tier <= 3; ++tier) {
        // Place 0 is the hero's; tier 1 fills places 1 and 2, tier 3 places 5 and 6.
        deck[tier * 2 - 1] = draw(units[tier], random);
        const bool wants_other = random.Next(0, 100) < 40;
        // In 40 of 100 cases the second card is no unit, if the tier has such a card. Otherwise
        // the tier needs two units.
        deck[tier * 2] = draw(wants_other && !others[tier].empty() ? others[tier] : units[tier], random);
    }
    return deck;
}

std::vector<int> botsDeck(PrivateRandom& random, int league) {
    std::vector<int> deck{randomHero(random, league)};
    eachCardOfLeague(league, [&](const RefActor& card) {
        if (bots::canPlay(card, card.ref_ai_card_pick.get())) deck.push_back(card.id);
    });
    return deck;
}

int randomHero(PrivateRandom& random, int league) {
    std::vector<int> heroes;
    eachCardOfLeague(league, [&](const RefActor& card) {
        if (card.type == Const::ActorType_Hero) heroes.push_back(card.id);
    });
    return draw(heroes, random);
}

}  // namespace tarnhold::balance
