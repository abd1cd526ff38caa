#include "match/sim/LogicMatchOpponentDeckWatcher.h"

#include "match/StateHash.h"

namespace tarnhold {

void LogicMatchOpponentDeckWatcher::hashState(StateHash& hash) const {
    for (std::size_t i = 0; i < _revealed_list.slots(); ++i)
        if (const int* key = _revealed_list.slot(i)) hash.add(*key);
}

}  // namespace tarnhold
