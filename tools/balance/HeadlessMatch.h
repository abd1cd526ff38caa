#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/constants/Const.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"

namespace tarnhold::balance {

// Packs and loads the design tables of a source folder, as the game finds them in its package.
void loadTables(const std::string& data_folder);

// What kind of match; the room is built from what prepare leaves.
struct MatchMode {
    int match_type = GameConst::MatchType::ranked;
    std::function<void(LogicMatchRoomCreateInfo&)> prepare = {};
    std::vector<std::vector<int>> partners[2] = {};  // decks of further members; the first side has the first ids
};

using LevelOf = std::function<int(int card)>;

// Has these cards, the hero first, and what every player has. A card that hasn't so many levels gets its highest.
Shared<MatchStartMember> memberWith(int id, int team_type, const std::vector<int>& deck, int castle_level,
                                    const LevelOf& levelOf);

// One against one on this device, or two, without any client.
struct HeadlessMatch {
    // Members with these decks, all cards at that level.
    HeadlessMatch(std::int64_t match_id, int map_id, const std::vector<int>& deck0, const std::vector<int>& deck1,
                  int level, const MatchMode& mode = {});
    // With members that a battle server has named, or that have levels of their own.
    HeadlessMatch(std::int64_t match_id, int map_id, std::vector<Shared<MatchStartMember>> members,
                  const MatchMode& mode) {
        create(match_id, map_id, std::move(members), {}, mode);
    }
    // A recorded match, played again.
    explicit HeadlessMatch(Shared<MatchLog> log, const MatchMode& mode = {});

    Shared<LogicMatchRoomCreateInfo> info;
    Shared<LogicMatchRoom> room;

private:
    void create(std::int64_t match_id, int map_id, std::vector<Shared<MatchStartMember>> members, Shared<MatchLog> log,
                const MatchMode& mode);
};

}  // namespace tarnhold::balance
