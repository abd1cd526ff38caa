/*
 * Creates the overlay of a field from its template, finds the overlay of a running match, and
 * shows or hides the bar of a single actor.
 */
#include "ui/battle/field/UIFieldOverlay.h"

#include "engine/scene/SceneLoader.h"
#include "match/client/MatchClient.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/battle/field/UIActorStatus.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

Ref<FieldOverlay> UIFieldOverlay::makeFor(MatchClientField& field) {
    const Ref<Node> overlay = copy(engine::findTemplate("field_overlay"), field.field_rt);
    // Switches the copy on whatever state the template is kept in.
    overlay->setActive(true);
    return overlay->get<UIFieldOverlay>();
}

Ref<UIFieldOverlay> UIFieldOverlay::of(Ref<MatchClient> match_client) {
    const Ref<MatchClientField> field = match_client ? match_client->getField() : nullptr;
    return field ? field->getOverlay().as<UIFieldOverlay>() : nullptr;
}

void UIFieldOverlay::showStatus(Ref<MatchClientActor> actor, bool shown) {
    // The bar is looked up on each call, as it lives only while its actor is registered.
    setShown(status_root->item_dic().get(actor), shown);
}

}  // namespace tarnhold
