/*
 * Shows a card's picture without its frame until ShowFrame asks for it, and keeps the card for
 * card() to return. UpdatePosition turns a screen position into the parent's local space before
 * moving the node.
 */
#include "ui/battle/hand/UICardDrag.h"

#include "engine/picture/Screen.h"
#include "match/client/MatchClient.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDrag::Setup(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) {
    _card = card;
    match_client->getCardHelper()->getIconSprite(*card, into(icon));
    ShowFrame(false);
}

void UICardDrag::ShowFrame(bool show) {
    setShown(frame, show);
}

void UICardDrag::UpdatePosition(Float2 sc_pos) {
    node()->setAnchoredPosition(engine::toLocal(node()->parent(), sc_pos));
}

}  // namespace tarnhold
