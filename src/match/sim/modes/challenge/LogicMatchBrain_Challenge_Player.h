#pragma once

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// A variant of the challenge's human side that begins with six cards only. The room doesn't use it.
class LogicMatchBrain_Challenge_Player : public LogicMatchBrain {
public:
    void startGame() override;

protected:
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;
};

}  // namespace tarnhold
