#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "match/MatchServices.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold::bots {

// A way to play: see data/ai/bots.json.
struct Profile {
    std::string name;
    int from_league = 0;      // 0: it isn't met on the ladder
    int cards_of_league = 0;  // it has no newer ones; 0: whatever its league has
    int levels_ahead = 0;     // of the player's six best cards together
    int goal = 0;
    std::vector<std::string> graphs;
    std::vector<std::string> configs;  // it starts with the first
    FIELDS(Profile, name, from_league, cards_of_league, levels_ahead, goal, graphs, configs)

    int cardsIn(int league) const { return cards_of_league == 0 ? league : std::min(cards_of_league, league); }
};

// The graphs and configurations of a data folder, in the game's formats. As the services of a match it hands their
// texts to its bots.
class BotFiles : public MatchServices {
public:
    using Files = std::map<std::string, std::string>;  // by path

    // Throws SourceError. The key scrambles what is delivered.
    explicit BotFiles(const std::string& data_folder, const std::string& key = "not served");

    // An error for a name that there isn't.
    const Profile& profile(const std::string& name) const;
    const Profile& profileOfLeague(int league) const;
    const std::vector<std::string>& playerNames() const { return _roster.player_names; }
    // As a server names its files.
    Shared<BattleAIConfig> configOf(const Profile& profile) const;

    const Files& delivered() const { return _delivered; }
    // Plain, for training.
    const Files& packaged() const { return _packaged; }

    std::string loadAIFile(const BattleAIDataFile& file) const override { return _texts.at(file.file_name); }
    std::string loadLocalAIFile(const std::string& path) const override { return _packaged.at(path); }

private:
    struct Roster {
        std::vector<Profile> profiles;
        std::vector<std::string> player_names;
        FIELDS(Roster, profiles, player_names)
    };

    void add(const std::string& name, const std::string& package_folder, const std::string& text,
             const std::string& key);
    Shared<BattleAIDataFile> fileNamed(const std::string& name) const;

    Roster _roster;
    std::map<std::string, std::string> _texts;  // by name
    Files _delivered, _packaged;
};

}  // namespace tarnhold::bots
