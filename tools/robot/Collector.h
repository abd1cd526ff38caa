#pragma once

#include "robot/Robot.h"
#include "ui/collection/packs/UINewOpenCardPack.h"

namespace tarnhold {

class UIBattleRewardBoxItem;
struct CardItem;

// What journeys and pictures of the collection begin with. All stand on an advanced account in the lobby.
namespace robot::collector {

// A soldier of tier 1 with copies for several levels.
Shared<CardItem> upgradableCard(Robot& robot);
// Far enough for runes.
void growCastle(Robot& robot);
// Enough for several of each type.
void giveRunes(Robot& robot);

Ref<UIBattleRewardBoxItem> firstChest();
// Unlocks it, waits its time and taps it.
void openFirstChest(Robot& robot);
// Watches each card come out, and taps on.
void tapUntil(Robot& robot, UINewOpenCardPack::OpenPhase phase);

}  // namespace robot::collector

}  // namespace tarnhold
