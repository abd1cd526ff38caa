#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/Forward.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct RefActor;
struct UserArena;

// What the arena's screens read of the run and its deck.
namespace arena {

// Returns none before the first run.
const Shared<UserArena>& run();
// The hero too; the commonest first.
Rows<RefActor> dealtCards();
void showHero(ModelSlot& slot, const RefActor& hero, Ref<Node> root);
void bringToFront(Item_Skin& model);

}  // namespace arena

}  // namespace tarnhold
