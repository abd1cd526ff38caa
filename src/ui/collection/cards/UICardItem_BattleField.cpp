/*
 * Shows an actor on a card with its picture, name, unit type and a frame chosen by rarity, filled
 * from either a card item or a bare actor. Both Setups pass through showActor, which keeps the row
 * in _refActor; refreshing the name and answering a tap work from that row later, so a Setup has
 * to come first.
 */
#include "ui/collection/cards/UICardItem_BattleField.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/league/road/UIBattleFieldInfo.h"
#include "ui/league/road/UILeagueMilestones.h"

namespace tarnhold {

using namespace collection;

void UICardItem_BattleField::Setup(const Shared<CardItem>& card) {
    showActor(card->ref_data());
    card->GetIconSprite(into(icon));
    Icons::GetCardIconFrame(_refActor->rarity - 1, into(img_cardFrame));
    showText(level, numberText(card->card_growth_level()));
    setShown(obj_legend_effect, _refActor->rarity == Rarity::legend);
    node()->setActive(true);
}

void UICardItem_BattleField::Setup(const Row<RefActor>& actor) {
    if (!actor) return node()->setActive(false);
    showActor(actor);
    setSprite(icon, actor->portrait_main);
    Icons::GetCardFrame(actor->rarity - 1, into(img_cardFrame));
}

void UICardItem_BattleField::RefreshName() {
    setText(txt_name, _refActor->GetName());
}

void UICardItem_BattleField::showActor(const Row<RefActor>& actor) {
    _refActor = actor;
    Icons::GetUnitType(actor, shownIfFound(img_unitType));
    RefreshName();
}

void UICardItem_BattleField::OnBtnShowCardInfo() {
    // Without an actor, or while the information is already open, a tap does nothing.
    if (!_refActor || UICardInfo::isShown()) return;
    UICardInfo::instance()->Show(displayCard(_refActor, 1, CardState::normal));
    coverIfShown<UILeagueMilestones, UIBattleFieldInfo>();
}

}  // namespace tarnhold
