#pragma once

#include <map>
#include <set>
#include <vector>

namespace tarnhold::server {

class GameServer;
struct Player;

// Who fights with which cards where a mode deals them: practice stages have decks of their own, co-op matches a hand of
// a few cards and abilities, and their opponent whatever may come in waves.
class ModeDecks {
public:
    explicit ModeDecks(const GameServer& server);

    // Change the levels by card of what the member would play with otherwise.
    void forPlayer(int match_type, Player& player, std::map<int, int>& levels) const;
    void forOpponent(int match_type, std::map<int, int>& levels) const;

private:
    void keepHand(std::map<int, int>& levels, const std::vector<int>& wanted, std::size_t places) const;

    std::map<int, int> _stage_cards[2];  // of players and opponents
    std::map<int, int> _wave_cards;
    std::set<int> _coop_cards;
    std::set<int> _abilities;
    std::size_t _coop_places;
    std::size_t _challenge_places;
};

}  // namespace tarnhold::server
