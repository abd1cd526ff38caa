/*
 * Deals the brains of one opposing team out to at most three panels by index, so the order of the
 * team decides who is shown where.
 */
#pragma once

#include "match/sim/LogicMatchRoom.h"
#include "ui/battle/panels/UIOpponentDeck.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// The panels of a team of opponents.
class UIOpponentDeckMulti : public UISingletonBattle<UIOpponentDeckMulti> {
public:
    std::array<Ref<UIOpponentDeck>, 3> arr_opponent_deck;

    void InitSingleton() override {
        UISingletonBattle::InitSingleton();
        for (const auto& deck : arr_opponent_deck) deck->InitSingleton();
    }
    void InitBattle(Ref<MatchClient> match_client, int opponent_team_type) {
        const auto& brains = match_client->getLogicMatchRoom()->getBrains(opponent_team_type);
        // The shorter list sets the limit: a team of 2 fills panels 0 and 1, and panel 2 stays as
        // it was.
        for (std::size_t i = 0; i < std::min(brains.size(), arr_opponent_deck.size()); ++i)
            arr_opponent_deck[i]->InitBattle(match_client, *brains[i]);
    }
    void OnFrameAnimation() {}

    FIELDS(UIOpponentDeckMulti, arr_opponent_deck)
};

}  // namespace tarnhold
