/*
 * Changes a map of card levels to suit the mode of a match. The constructor reads the design
 * tables once; forPlayer and forOpponent then work from its sets and maps. Single mode replaces
 * the map, challenge and co-op cut the player's down to a hand, and other match types leave it as
 * it is.
 */
#include "server/game/ModeDecks.h"

#include <algorithm>

#include "core/Const.h"
#include "refdata/RefActor.h"
#include "refdata/RefChallengeMode.h"
#include "refdata/RefCoopPvE.h"
#include "refdata/RefMatchConfig.h"
#include "refdata/RefSingleMode.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {
namespace {

namespace MatchType = GameConst::MatchType;

bool isCoop(int match_type) {
    return match_type == MatchType::co_op_pve || match_type == MatchType::guild_coop_pve;
}

}  // namespace

// The room takes a stage's cards out of those of all stages.
ModeDecks::ModeDecks(const GameServer& server)
    : _coop_places(server.setting<RefCoopPvEConfig>(GameConst::CoopPvE::Config::deck_slot_count)),
      _challenge_places(
          server.setting<RefChallengeModeConfig>(GameConst::ChallengeMode::Configure::challenge_mode_deck_slot_size)) {
    const int stage_level = server.setting<RefMatchConfig>(Const::MatchConfig_Singlemode_CardLevel);
    // The comparison serves as the index: false, or 0, for the player's decks and true, or 1, for
    // the opponent's.
    for (const auto& [key, row] : server.rows<RefSingleModeDeck>())
        _stage_cards[row->deck_type == RefSingleModeDeck::ai_deck_type][row->card_id] = stage_level;
    // The two bans are independent, so a card may be in both, one or neither. Players bring their
    // own levels, so for them the card alone is kept.
    for (const auto& [card, row] : server.rows<RefCoopPvECard>()) {
        if (!row->player_ban) _coop_cards.insert(card);
        if (!row->ai_ban) _wave_cards[card] = row->ai_base_level;
    }
    for (const auto& [id, ability] : server.rows<RefCoopPvEAbility>())
        if (ability->actor_id != 0) _abilities.insert(ability->actor_id);
}

void ModeDecks::forPlayer(int match_type, Player& player, std::map<int, int>& levels) const {
    if (match_type == MatchType::single_mode) {
        levels = _stage_cards[0];
    } else if (match_type == MatchType::challenge) {
        keepHand(levels, {}, _challenge_places);
    } else if (isCoop(match_type)) {
        std::vector<int> deck;
        const int chosen = player.rows.row("/user/coop/pve").integer("deck_id");
        for (const auto& [slot, row] : player.rows.table("/user/coop/pve/deck/slot"))
            if (row.integer("deck_id") == chosen) deck.push_back(row.integer("card_ref_id"));
        // The order matters: banned cards go first, or keepHand could fill places with them, and
        // abilities come last, so that they take no place in the hand.
        std::erase_if(levels, [&](const auto& card) { return !_coop_cards.contains(card.first); });
        keepHand(levels, deck, _coop_places);
        for (const int ability : _abilities) levels[ability] = player.game().integer("castle_level");
    }
}

void ModeDecks::forOpponent(int match_type, std::map<int, int>& levels) const {
    if (match_type == MatchType::single_mode) levels = _stage_cards[1];
    if (isCoop(match_type)) levels = _wave_cards;
}

// The wanted cards, and as many others as there are places left.
void ModeDecks::keepHand(std::map<int, int>& levels, const std::vector<int>& wanted, std::size_t places) const {
    // With 3 places, cards 5, 7, 9 and 12, and 9 and 20 wanted, 9 goes in, 20 is skipped as not
    // owned, and 5 and 7 fill up by id. Wanted cards stay even when there are more of them than
    // places.
    std::map<int, int> hand;
    for (const int card : wanted)
        if (const auto owned = levels.find(card); owned != levels.end()) hand.insert(*owned);
    for (const auto& card : levels)
        if (hand.size() < places) hand.insert(card);
    levels = std::move(hand);
}

}  // namespace tarnhold::server
