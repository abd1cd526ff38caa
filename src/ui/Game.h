#pragma once

namespace tarnhold {

// Makes the component classes of all folders known by name.
void registerAllTypes();
// In the running loop: does that, lets the screens answer the lower floors, and loads the scene, whose
// root begins the start-up in the next frame.
void startGame();

// Each folder lists its component classes in its RegisterTypes.cpp.
namespace ui {
void registerSharedTypes();
void registerStartupTypes();
void registerLobbyTypes();
void registerCollectionTypes();
void registerBattleTypes();
void registerModesTypes();
void registerShopTypes();
void registerGuildTypes();
void registerLeagueTypes();
void registerEventsTypes();
void registerTutorialTypes();
}  // namespace ui

}  // namespace tarnhold
