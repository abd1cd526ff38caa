#pragma once

namespace tarnhold {

namespace visuals {

// Makes every component of the field known by its name.
void registerTypes();

// The families whose classes are only ever found by name.
void registerBossTypes();
void registerHeroTypes();
void registerProjectileTypes();
void registerSpellTypes();
void registerTowerTypes();
void registerUnitTypes();

}  // namespace visuals

}  // namespace tarnhold
