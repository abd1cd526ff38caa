/*
 * Answers a match's questions from the stores shared by the whole program: settings, texts, the
 * network client, user data and guild raids. Nothing is kept here, so each answer shows those
 * stores as they are at the time of the call. Cards are looked up among the player's own, and
 * takeRewards writes the outcome back.
 */
#include "match/client/flow/PlayerServices.h"

#include "core/constants/GameConst.h"
#include "core/services/LocalPref.h"
#include "net/api/HttpClient.h"
#include "net/wire/BattleRecords.h"
#include "refdata/text/StringManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

namespace {

// none for a card that the player doesn't have
Shared<BattleCardItem> ownCard(int ref_id) {
    const Shared<CardItem> card = userData().FindCard(ref_id);
    return card ? makeShared<BattleCardItem>(card->ref_id, card->level, 0) : nullptr;
}

}  // namespace

// The setting is looked up by the hash31 of its key, so whatever stores it must use the same hash.
bool PlayerServices::getBoolPrivate(std::string_view key, bool otherwise) const {
    return LocalPref::getBoolPrivate(hash31(key), otherwise);
}

std::string PlayerServices::GetName(int id) const {
    return StringManager::GetName(id);
}

std::string PlayerServices::FindUIString(std::string_view key) const {
    return StringManager::FindUIString(key);
}

std::string PlayerServices::FormatUIString(std::string_view key, float value) const {
    return StringManager::FormatUIString(key, value);
}

int PlayerServices::client_id() const {
    return HttpClient::instance()->client_id();
}

Shared<BattleCardItem> PlayerServices::selectedHeroCard() const {
    return ownCard(userData().game_data()->hero);
}

// None when the slot isn't found. Cards that the player lacks are skipped: of the ids 11, 12 and
// 13 without 12, the deck gets two cards, and 13 moves up to the second place.
std::optional<GuildRaidSetup> PlayerServices::guildRaid(int raid_slot_id) const {
    const auto slot = GuildHuntingSystem::GetGuildRaidSlot(raid_slot_id);
    if (!slot) return {};
    GuildRaidSetup raid{{}, slot->boss_id, GuildHuntingSystem::CurrentSequence()};
    for (const int ref_id : GuildHuntingSystem::GetGuildHuntingDeck(raid_slot_id))
        if (const auto card = ownCard(ref_id)) raid.deck.push_back(card);
    return raid;
}

bool PlayerServices::isRookie() {
    return userData().league()->cur_league_group_id == GameConst::Trophy::League::LeagueGroup::rookie_group;
}

// The league is updated after the rewards are applied, so it sees the player's data as the match
// left it. A later isRookie may therefore answer differently.
void PlayerServices::takeRewards(const MatchEndSecondAckMember& rewards) {
    userData().ApplyMatchEndAckMember(rewards);
    userData().league()->UpdateLeagueID();
}

}  // namespace tarnhold
