#include "match/sim/brain/LogicMatchBrainFactory.h"

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

LogicMatchBrainFactory::LogicMatchBrainFactory() {
    register_<LogicMatchBrain>();
}

}  // namespace tarnhold
