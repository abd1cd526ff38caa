#pragma once

// The tabs of the bottom menu, and their pages.
namespace tarnhold::LobbyTab {

inline constexpr int none = -1, castle = 0, shop = 1, social = 2, battle = 3, adventure = 4;
inline constexpr int count = 5;

}  // namespace tarnhold::LobbyTab
