#pragma once

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

struct GuildRaidSetup;

// The player of a guild raid. They play the cards that they chose for the raid slot, all of them from the start, and
// their army may grow without limit.
class LogicMatchBrain_GuildHunting : public LogicMatchBrain {
public:
    int raid_slot_id() const;
    void startGame() override;
    // Ends the player's income, or sets it to the raid's.
    void RefreshManaState(bool stop);

    GameConst::CheckSpawnResult::Enum canSpawnCard_Building(const LogicMatchCard& card) override;
    GameConst::CheckSpawnResult::Enum canSpawnCard_Character(const LogicMatchCard& card) override;

protected:
    const GuildRaidSetup& getRaid() const;
    void InitDeckList(const std::vector<Shared<BattleCardItem>>& array_deck) override;
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;
    void createCardDeck() override;
    virtual void ContentCardDeckBuild();
};

}  // namespace tarnhold
