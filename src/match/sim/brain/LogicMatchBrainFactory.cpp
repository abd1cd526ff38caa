#include "match/sim/brain/LogicMatchBrainFactory.h"

#include "match/ai/module/LogicMatchBrain_AI.h"

namespace tarnhold {

LogicMatchBrainFactory::LogicMatchBrainFactory() {
    register_<LogicMatchBrain>();
    register_<LogicMatchBrain_AI>();
}

}  // namespace tarnhold
