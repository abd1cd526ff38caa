#include <gtest/gtest.h>

#include "match/actors/kinds/castles/LogicTownHall_Co_op_AI.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "support/CoopMatch.h"

namespace tarnhold {
namespace {

using support::CoopMatch;
using support::CoopTables;

class CoopMatchTest : public testing::Test {
protected:
    CoopMatch& start() {
        tables.install();
        match.emplace().start();
        return *match;
    }

    CoopTables tables;
    std::optional<CoopMatch> match;
};

TEST_F(CoopMatchTest, WavesComeUntilNoneIsLeft) {
    start();
    for (int i = 0; i < 4000 && match->room().getMatchStatus() == 2; ++i) {
        match->step();
        if (i % 20 == 0)
            printf("f%d w%d wait%d rem%d mana%d opp%zu own castle %d cur%zu next%zu\n", match->room().getFrame(),
                   match->coop().getWaveSequence(), match->coop().getWaitDelayFrame(),
                   match->coop().getNextWaveRemainFrame(), match->opponent().getMana().toInt(),
                   match->room().getField().getActorList(1).size(), match->castle(0).getHp().toInt(),
                   match->opponent().getCurrentSpawnActorList().size(), match->opponent().getReserveActorList().size());
    }
}

}  // namespace
}  // namespace tarnhold
