#pragma once

#include "core/codec/JsonObject.h"
#include "match/client/flow/PlayerServices.h"

namespace tarnhold {

// A raid that is watched or replayed: its fighter, cards and boss are those of its record, whatever the
// viewer's own data says by now.
class RecordedRaidServices : public PlayerServices {
public:
    explicit RecordedRaidServices(JsonObject setup) : _setup(std::move(setup)) {}

    int client_id() const override;
    Shared<BattleCardItem> selectedHeroCard() const override;
    std::optional<GuildRaidSetup> guildRaid(int raid_slot_id) const override;

private:
    JsonObject _setup;
};

}  // namespace tarnhold
