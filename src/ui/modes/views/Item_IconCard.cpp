/*
 * Shows a small card icon in two kinds of item that complement each other: one hides itself for
 * heroes, the other for everything else. The overloads look up or take out the hero or unit row
 * and end in the one that fills the pictures. An item that can't show what it got switches its
 * node off.
 */
#include "ui/modes/views/Item_IconCard.h"

#include "match/sim/cards/LogicMatchCard.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefHonor.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

void Item_IconCard::Setup(int id, bool challenge_actor) {
    Setup(RefActor::GetActor(id, challenge_actor));
}

void Item_IconCard::Setup(const Row<RefActor>& actor) {
    node()->setActive(actor && actor->rarity != GameConst::RefActor::Rarity::hero);
    // A hidden item keeps its former id and pictures, so _ref_id counts only while the node is
    // active.
    if (!node()->active()) return;
    _ref_id = actor->id;
    Icons::GetCardIconFrame(actor->rarity - 1, into(img_frame));
    setSprite(img_icon, actor->icon);
}

void Item_IconCard::Setup(const BattleCardItem& card) {
    Setup(card.ref_data());
}

void Item_IconCard::Setup(const LogicMatchCard& card) {
    Setup(card.getRefActor());
}

void Item_IconCard::SetupRandomCard(int id) {
    // Only id 0 stands for a random card; another id hides the item, so use Setup for those.
    node()->setActive(id == 0);
    if (id != 0) return;
    _ref_id = 0;
    Icons::GetRandomActorSprite(1, into(img_icon));
}

void Item_IconCard_Hero::setup(int ref_id) {
    setup(RefActor::GetActor(ref_id));
}

void Item_IconCard_Hero::setup(const Row<RefActor>& actor) {
    _ref_actor = actor;
    // The null test has to come first, as the id is read from the row.
    node()->setActive(actor && RefActor::IsHero(actor->id));
    if (!node()->active()) return;
    setSprite(img_icon, actor->icon);
    const auto earned = userData().honor_system_manager()->GetHeroEdge(actor->id);
    // A hero without an earned edge is treated as level 1. If that level has no row, the default
    // frame is used.
    const auto edge = RefHonorHeroEdge::GetHeroEdge_FromLevel(earned ? earned->level : 1);
    setSprite(img_deco, edge ? edge->hero_icon_frame() : RefHonorHeroEdge::default_icon_frame);
}

}  // namespace tarnhold
