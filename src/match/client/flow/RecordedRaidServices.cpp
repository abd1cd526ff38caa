/*
 * Gives a match the raid setup kept in a JSON record in place of the player's current data. Cards
 * are built straight from their recorded id and level, with no check of who owns them.
 */
#include "match/client/flow/RecordedRaidServices.h"

#include "net/wire/BattleRecords.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

Shared<BattleCardItem> recordedCard(const JsonObject& card) {
    return makeShared<BattleCardItem>(card.getInteger("ref_id"), card.getInteger("level"), 0);
}

}  // namespace

int RecordedRaidServices::client_id() const {
    return _setup.getInteger("client_id");
}

Shared<BattleCardItem> RecordedRaidServices::selectedHeroCard() const {
    const Shared<BattleCardItem> hero = recordedCard(_setup.getJsonObject("hero"));
    return hero->ref_id != 0 ? hero : nullptr;  // none: the hero was drawn, and leads the deck
}

// The slot id is ignored, as the record holds a single raid. There is none if reference data lacks
// the recorded sequence; a missing deck just leaves the raid without cards.
std::optional<GuildRaidSetup> RecordedRaidServices::guildRaid(int) const {
    GuildRaidSetup raid{{},
                        _setup.getInteger("boss_id"),
                        RefDataManager::GetRefData<RefGuildMatchRaidSequence>(_setup.getInteger("sequence"))};
    if (!raid.CurrentSequence) return {};
    const JsonArray deck = _setup.getJsonArray("deck");
    for (int i = 0; deck && i < deck.size(); ++i) raid.deck.push_back(recordedCard(deck.getJsonObject(i)));
    return raid;
}

}  // namespace tarnhold
