/*
 * Reads the arena run and its deck from the user data and puts the hero's model on screen. The
 * arena's screens share these functions, so they agree on which cards count and how a hero is
 * placed.
 */
#include "ui/modes/arena/ArenaDeck.h"

#include <algorithm>

#include "core/base/StableSort.h"
#include "core/constants/PresentationConst.h"
#include "engine/picture/PresentationHandles.h"
#include "refdata/battle/RefActor.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/ModelSlot.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ArenaManager.h"

namespace tarnhold {

const Shared<UserArena>& arena::run() {
    return userData().arena_manager()->user_arena;
}

Rows<RefActor> arena::dealtCards() {
    // Empty slots and ids without an actor are left out. Rarities 3, 1, 3 come out as 1, 3, 3,
    // with the two equal ones in their earlier order.
    Rows<RefActor> cards;
    for (const auto& [slot, row] : userData().arena_manager()->dic_user_arena_deck)
        if (const auto card = row->card_ref_id > 0 ? RefActor::GetActor(row->card_ref_id) : nullptr)
            cards.push_back(card);
    stableSort(cards, [](const auto& a, const auto& b) { return a->rarity < b->rarity; });
    return cards;
}

void arena::showHero(ModelSlot& slot, const RefActor& hero, Ref<Node> root) {
    slot.load(hero.portrait_battle, root, [root](Item_Skin& model) {
        bringToFront(model);
        const Ref<Node> figure = model.node();
        // Moves the whole figure so that its eye lands on the root: with the root at height 2 and
        // the eye at 5, the figure goes down by 3. A model without an eye stays where it was
        // loaded.
        if (const Ref<Node> eye = figure->find("Eye"))
            figure->setWorldPosition(figure->worldPosition() + root->worldPosition() - eye->worldPosition());
    });
}

void arena::bringToFront(Item_Skin& model) {
    model.refreshMaskState(true, Const::SortingLayer_Puppet_Overlay, 100);
}

}  // namespace tarnhold
