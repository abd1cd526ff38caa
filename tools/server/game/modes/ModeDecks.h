#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

namespace tarnhold::server {

class GameServer;
struct Player;

// The cards of each side where a mode deals them: practice stages have decks of their own, co-op matches a hand of
// a few cards and abilities, and their opponent whatever may come in waves. In arena and challenge a player has
// the deck that they have drawn.
class ModeDecks {
public:
    explicit ModeDecks(const GameServer& server);

    // The mode's own, or else the wanted one.
    int heroFor(int match_type, Player& player, int wanted) const;
    // Change the levels by card of what the member would play with otherwise.
    void forPlayer(int match_type, Player& player, std::map<int, int>& levels) const;
    // Evens them out where friends meet, and gives the level of their keeps there; none elsewhere.
    std::optional<int> evenLevel(int match_type, std::map<int, int>& levels) const;
    void forOpponent(int match_type, std::map<int, int>& levels) const;
    // Deals a bot what it may have out of them, at that level.
    void forArenaBot(GameServer& server, int level, std::map<int, int>& levels) const;
    // Draws a co-op deck of all three tiers out of them.
    void forPartner(GameServer& server, int castle_level, std::map<int, int>& levels) const;

    // The day's and the season's cards are everybody's in co-op matches.
    static bool isLent(const GameServer& server, Player& player, int card);
    // Takes so many out of the cards, of that castle tier as long as there are such.
    static std::vector<int> draw(GameServer& server, std::vector<int>& cards, int tier, int count);
    // The cards beside the hero of an arena deck: of each tier in turn, first a soldier of tier I.
    static std::vector<int> drawArena(GameServer& server, std::vector<int> cards);
    // A unit, building or spell that some league unlocks.
    static bool isCollectable(const GameServer& server, int card);

private:
    void dealCoop(Player& player, std::map<int, int>& levels) const;
    int levelAt(int card, int common_level) const;
    int lentLevel(Player& player, int card, int own_level) const;
    void keepHand(std::map<int, int>& levels, const std::vector<int>& wanted, std::size_t places) const;

    const GameServer& _server;
    std::map<int, int> _stage_cards[2];  // of players and opponents
    std::map<int, int> _wave_cards;
    std::set<int> _coop_cards;
    std::set<int> _abilities;
    std::size_t _coop_places;
};

}  // namespace tarnhold::server
