/*
 * Works out the cards and levels of each side in modes that don't simply use the player's
 * collection. The constructor gathers stage decks, co-op cards, wave cards and abilities from the
 * reference tables, and the methods for players, opponents, bots and partners then rewrite a map
 * of levels by card in place. Modes that a method doesn't handle leave the map as it came. Both
 * co-op hands, dealCoop's and forPartner's, are cut to size by keepHand before the abilities join
 * them. Lending is read from the player's co-op row, so season, card of the day and chosen deck
 * must be set there before dealing.
 */
#include "server/game/modes/ModeDecks.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefArena.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefSingleMode.h"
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
    : _server(server), _coop_places(server.setting<RefCoopPvEConfig>(GameConst::CoopPvE::Config::deck_slot_count)) {
    const int stage_level = server.setting<RefMatchConfig>(Const::MatchConfig_Singlemode_CardLevel);
    // The comparison serves as index: 0 for the player's decks, 1 for the opponent's. A card in
    // several stages is kept once, which does no harm as all have the same level.
    for (const auto& [key, row] : server.rows<RefSingleModeDeck>())
        _stage_cards[row->deck_type == RefSingleModeDeck::ai_deck_type][row->card_id] = stage_level;
    // The two bans are independent, so a card may be in both sets, in one or in none.
    for (const auto& [card, row] : server.rows<RefCoopPvECard>()) {
        if (!row->player_ban) _coop_cards.insert(card);
        if (!row->ai_ban) _wave_cards[card] = row->ai_base_level;
    }
    // Rows with actor 0 have no card to deal.
    for (const auto& [id, ability] : server.rows<RefCoopPvEAbility>())
        if (ability->actor_id != 0) _abilities.insert(ability->actor_id);
}

int ModeDecks::heroFor(int match_type, Player& player, int wanted) const {
    if (match_type == MatchType::challenge) return player.rows.row("/user/challengemode").integer("season_hero");
    // Slot 1 of the arena deck holds the hero. Without that row, and in all modes but challenge,
    // the wanted hero is used.
    const SyncRow* leader = match_type == MatchType::arena ? player.rows.find("/user/arena/deck", 1) : nullptr;
    return leader ? leader->integer("card_ref_id") : wanted;
}

std::optional<int> ModeDecks::evenLevel(int match_type, std::map<int, int>& levels) const {
    using namespace GameConst::MatchType;
    if (!std::ranges::count(std::array{friendship, private_normal, private_casual, guildship_normal, guildship_casual},
                            match_type))
        return {};
    const int common_level = _server.setting<RefMatchConfig>(Const::MatchConfig_Friendship_CardLevel);
    // Changes the levels alone; which cards the player has stays the same. The empty result above
    // tells the caller that nothing was changed.
    for (auto& [card, level] : levels) level = levelAt(card, common_level);
    return _server.setting<RefMatchConfig>(Const::MatchConfig_Friendship_CastleLevel);
}

void ModeDecks::forPlayer(int match_type, Player& player, std::map<int, int>& levels) const {
    // Replaces the collection altogether, so what the player owns plays no part in practice.
    if (match_type == MatchType::single_mode) levels = _stage_cards[0];
    if (isCoop(match_type)) dealCoop(player, levels);
    if (match_type != MatchType::challenge && match_type != MatchType::arena) return;

    // Drawn cards are as strong as the castle, whether the player owns them or not.
    const bool arena = match_type == MatchType::arena;
    // The level 0 set below is a placeholder. Real levels follow once unknown cards are gone,
    // because levelAt asks for the start level of each card.
    levels.clear();
    for (const auto& [slot, row] : player.rows.table(arena ? "/user/arena/deck" : "/user/challengemode/slot"))
        if (arena || row.integer("deck_slot_status") == GameConst::ChallengeMode::SlotStatus::Selected)
            levels[row.integer("card_ref_id")] = 0;
    // Neither empty places nor cards of another version.
    std::erase_if(levels, [&](const auto& card) { return !_server.find<RefActor>(card.first); });
    for (auto& [card, level] : levels) level = levelAt(card, player.game().integer("castle_level"));
}

void ModeDecks::forOpponent(int match_type, std::map<int, int>& levels) const {
    if (match_type == MatchType::single_mode) levels = _stage_cards[1];
    if (isCoop(match_type)) levels = _wave_cards;
}

void ModeDecks::forArenaBot(GameServer& server, int level, std::map<int, int>& levels) const {
    // What the bot came with serves as a pool to draw from, limited to cards with an arena row
    // that isn't banned for it. Its old levels are dropped.
    std::vector<int> cards;
    for (const auto& [card, own_level] : levels)
        if (const auto* rules = server.find<RefArenaCard>(card); rules && !rules->ai_ban) cards.push_back(card);
    levels.clear();
    for (const int card : drawArena(server, std::move(cards))) levels[card] = levelAt(card, level);
}

void ModeDecks::forPartner(GameServer& server, int castle_level, std::map<int, int>& levels) const {
    std::erase_if(levels, [&](const auto& card) { return !_coop_cards.contains(card.first); });
    std::vector<int> cards, deck;
    for (const auto& [card, level] : levels) cards.push_back(card);
    // Asks for tiers 1, 2, 3, 1, 2 and so on. As draw takes each card out of the pool, none comes
    // twice, and the loop ends early if the pool runs dry, so front() has a card to return.
    for (std::size_t place = 0; place < _coop_places && !cards.empty(); ++place)
        deck.push_back(draw(server, cards, static_cast<int>(place % 3) + 1, 1).front());
    keepHand(levels, deck, _coop_places);
    // Added after the hand is cut, so that abilities take no places from cards.
    for (const int ability : _abilities) levels[ability] = castle_level;
}

bool ModeDecks::isLent(const GameServer& server, Player& player, int card) {
    const SyncRow& coop = player.rows.row("/user/coop/pve");
    Rows<RefCoopPvESeasonCard> table;
    for (const auto& [key, row] : server.rows<RefCoopPvESeasonCard>()) table.push_back(row);
    const auto lent = RefCoopPvESeasonCard::lentIn(table, coop.integer("season_year"), coop.integer("season_seq"));
    if (std::ranges::any_of(lent, [card](const auto& row) { return row->card_ref_id == card; })) return true;
    // Without the check for 0, an empty place would pass as lent while no card of the day is set.
    return card != 0 && card == coop.integer("daily_free_play_card");
}

std::vector<int> ModeDecks::draw(GameServer& server, std::vector<int>& cards, int tier, int count) {
    std::vector<int> drawn;
    // Gives fewer than asked if the cards run out. The drawn ones are also gone from the caller's
    // vector, so repeated calls don't repeat a card.
    while (std::ssize(drawn) < count && !cards.empty()) {
        std::vector<int> fitting = cards;
        std::erase_if(fitting, [&](int card) { return server.row<RefActor>(card).tier != tier; });
        // With no card of the tier left, any will do: asked for two of tier 1 from one of tier 1
        // and one of tier 2, it gives both.
        if (fitting.empty()) fitting = cards;
        drawn.push_back(fitting[server.luck.Next(static_cast<int>(fitting.size()))]);
        std::erase(cards, drawn.back());
    }
    return drawn;
}

std::vector<int> ModeDecks::drawArena(GameServer& server, std::vector<int> cards) {
    constexpr int tiers = 3;
    std::vector<int> soldiers = cards, dealt;
    std::erase_if(soldiers, [&](int card) { return server.row<RefActor>(card).type != Const::ActorType_Character; });
    // One place of the deck belongs to the hero, so a size of 8 means 7 draws, of tiers 1, 2, 3,
    // 1, 2, 3, 1.
    const int size = server.setting<RefArenaConfig>(hash31("arena.deck.size")) - 1;
    for (int place = 0; place < size && !cards.empty(); ++place) {
        dealt.push_back(draw(server, place == 0 ? soldiers : cards, place % tiers + 1, 1).at(0));
        // The first card was taken out of soldiers, not out of cards, and could come again without
        // this. For later places draw has done it already.
        std::erase(cards, dealt.back());
    }
    return dealt;
}

bool ModeDecks::isCollectable(const GameServer& server, int card) {
    const auto& actor = server.row<RefActor>(card);
    return actor.tier != 0 && server.find<RefLeague>(actor.unlock_league_ref_id);  // heroes have no tier
}

void ModeDecks::dealCoop(Player& player, std::map<int, int>& levels) const {
    std::vector<int> deck;
    const int chosen = player.rows.row("/user/coop/pve").integer("deck_id");
    // The table has the places of all decks. Empty ones bring a 0, which drops out later as it has
    // no level.
    for (const auto& [slot, row] : player.rows.table("/user/coop/pve/deck/slot"))
        if (row.integer("deck_id") == chosen) deck.push_back(row.integer("card_ref_id"));
    // The set makes each card count once. A card of the day in two places would otherwise get its
    // bonus twice. Lent cards outside the chosen deck are not added.
    for (const int card : std::set(deck.begin(), deck.end()))
        if (_coop_cards.contains(card) && isLent(_server, player, card))
            levels[card] = lentLevel(player, card, levels[card]);
    // Cards banned for players go before the hand is filled up, or they could take its free
    // places.
    std::erase_if(levels, [&](const auto& card) { return !_coop_cards.contains(card.first); });
    keepHand(levels, deck, _coop_places);
    for (const int ability : _abilities) levels[ability] = player.game().integer("castle_level");
}

int ModeDecks::levelAt(int card, int common_level) const {
    // Card levels start at 1 on the common level where the card first appears. At common level 9,
    // a card starting at 6 has level 4; one starting at 11 would get -1 and is raised to 1.
    return std::max(common_level - _server.startLevelOf(card) + 1, 1);
}

// The own level is 0 if the player hasn't got the card. The card of the day is then a little better than a new one.
int ModeDecks::lentLevel(Player& player, int card, int own_level) const {
    // The rule for the card of the day goes first, even if the season lends the card too. With
    // castle level 9, an offset of 2 and a card not owned, it gets level 3, and a season's card 9.
    const bool daily = card == player.rows.row("/user/coop/pve").integer("daily_free_play_card");
    const int bonus = _server.setting<RefCoopPvEConfig>(hash31("coop.pve.ingame.daily.free.card.level.offset"));
    // The cap is on the common scale, so levelAt turns it into the card's own: with a maximum of
    // 15, a card starting at 6 ends at 10.
    const int highest = toInt32(_server.row<RefActorLevelConfig>(hash31("card_max_level")).value1);
    return std::min(daily ? std::max(own_level, 1) + bonus : std::max(own_level, player.game().integer("castle_level")),
                    levelAt(card, highest));
}

// The wanted cards, and as many others as there are places left.
void ModeDecks::keepHand(std::map<int, int>& levels, const std::vector<int>& wanted, std::size_t places) const {
    std::map<int, int> hand;
    // Wanted cards without a level are skipped, and their places go to others.
    for (const int card : wanted)
        if (const auto owned = levels.find(card); owned != levels.end()) hand.insert(*owned);
    // The others come in order of their ids. With 8 places and 5 wanted cards found, the three
    // lowest remaining ids join. A card already in the hand isn't inserted again and takes no
    // second place.
    for (const auto& card : levels)
        if (hand.size() < places) hand.insert(card);
    levels = std::move(hand);
}

}  // namespace tarnhold::server
