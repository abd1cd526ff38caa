#pragma once

#include <functional>
#include <string>
#include <vector>

#include "robot/Robot.h"

namespace tarnhold::gallery {

using robot::Account;
using robot::Robot;

// One picture. Its name is the class of the screen, and behind a dot perhaps a state: "UIMailBox.empty".
struct Entry {
    enum class From { lobby, nothing };  // nothing: `open` launches the game itself

    std::string name;
    std::function<void(Robot&)> open;
    Account account = Account::advanced;
    From from = From::lobby;
    std::vector<std::string> also_shown = {};  // classes that are seen there and need no picture of their own
};

class Entries {
public:
    void add(std::string name, std::function<void(Robot&)> open, Account account = Account::advanced) {
        _all.push_back({std::move(name), std::move(open), account});
    }
    void addBeforeLobby(std::string name, std::function<void(Robot&)> open) {
        _all.push_back({std::move(name), std::move(open), Account::first_start, Entry::From::nothing});
    }
    // A screen that needs no more than its Show().
    template <class Screen>
    void add() {
        add(std::string(engine::className<Screen>()), [](Robot&) { Screen::instance()->Show(); });
    }
    // In the picture added last.
    void alsoShows(std::vector<std::string> classes) { _all.back().also_shown = std::move(classes); }

    // Classes of the scene that no player meets.
    void neverShows(const std::vector<std::string>& classes) {
        _never_shown.insert(_never_shown.end(), classes.begin(), classes.end());
    }

    const std::vector<Entry>& all() const { return _all; }
    // Or needs to show none.
    bool shows(std::string_view class_name) const;

private:
    std::vector<Entry> _all;
    std::vector<std::string> _never_shown;
};

// One file of entries/ each.
void addStartup(Entries& entries);
void addLobby(Entries& entries);
void addCollection(Entries& entries);
void addBattle(Entries& entries);
void addHand(Entries& entries);
void addModes(Entries& entries);
void addShop(Entries& entries);
void addGuild(Entries& entries);
void addLeague(Entries& entries);
void addEvents(Entries& entries);
void addTutorial(Entries& entries);
Entries allEntries();

// Into the player's deck of them, which the device remembers and not the server.
void takeEmoticons();

// Opens the entry in a game of its own, writes its picture into the folder, and answers what is wrong with it.
std::vector<std::string> inspect(const Entry& entry, const std::string& folder);
// Opens it from the lobby in the same way, and answers how many milliseconds the longest frame took, with its picture.
double longestFrame(const Entry& entry);
// The screens of the game's scene that no entry shows.
std::vector<std::string> screensWithoutEntry(const Entries& entries);

}  // namespace tarnhold::gallery
