#pragma once

namespace tarnhold::LogicMatchConst {

// What the battlefield measures in field units, on every client: its size enters the simulation.
inline constexpr int field_width = 700, field_height = 945;

namespace RoomStatus {
inline constexpr int create = 1, start = 2, pause = 3, end = 4;
}
// Where the commands of a match come from; unknown is replaced before the room is built.
namespace SyncWorkerType {
inline constexpr int pvp = 1, singleplay = 2, replay = 3, watch = 4, card_preview = 5, preview = 6, coop_pvp = 7,
                     unknown = 100;
}

}  // namespace tarnhold::LogicMatchConst
