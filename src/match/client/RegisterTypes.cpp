/*
 * Registers the AI data loaders and the territory components in one engine call, then passes on to
 * the visuals, so start-up code needs no second call for those.
 */
#include "match/client/RegisterTypes.h"

#include "match/client/files/AIDataLoader.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/client/territory/MatchClientDominationRenderer.h"
#include "match/client/territory/MatchClientMinePosition.h"
#include "match/visuals/RegisterTypes.h"

namespace tarnhold::match_client {

void registerTypes() {
    engine::registerType<AIDataLoader, TrainingAIDataLoader, MatchClientDomination, MatchClientDominationRenderer,
                         MatchClientMinePosition>();
    visuals::registerTypes();
}

}  // namespace tarnhold::match_client
