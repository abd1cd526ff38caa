#pragma once

#include <functional>

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// What the two tactics share that choose a card to unlock.
class UnlockTactic : public LogicAITactic {
public:
    bool analyzeReserver() override;
    Command makeCommand() override;
    void reset() override;

    const Row<RefActor>& unlock_target_unit() const { return _unlock_target_unit; }

protected:
    // Of the cards that the bot has brought, in their order.
    Rows<RefActor> broughtThat(const std::function<bool(const RefActor&)>& fits) const;
    bool isInDeck(const RefActor& card) const { return deck().FindCard(card.id) != nullptr; }
    // whether bots know how to play it
    static bool isForBots(const RefActor& card);
    // A graph's use begins with this: a target that has been unlocked meanwhile is none.
    void beginCustom();

    Row<RefActor> _unlock_target_unit;
};

}  // namespace tarnhold
