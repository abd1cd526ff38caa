/*
 * Fills a card's pictures and texts from a hero or unit row, or shows an empty place instead. The
 * mode card wraps such a card and adds the limit on how many may be fielded. Setup hides the mana
 * part, so refreshManaState has to come after it.
 */
#include "ui/modes/views/Item_Card.h"

#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void Item_Card::Setup(const Row<RefActor>& actor, int level) {
    const bool is_hero = RefActor::IsHero(actor->id);
    _ref_actor = actor;
    // Rarity counts from 1 and the frames from 0, so rarity 1 takes frame 0.
    Icons::GetCardFrame(actor->rarity - 1, into(img_board));
    setSprite(img_icon, actor->icon);
    Icons::GetCardInfoNameBoard(actor->rarity - 1, into(img_ribbon));
    setShown(img_level_base, !is_hero);
    if (!is_hero) Icons::GetCardLevelBoard(0, into(img_level_base));
    if (img_type) Icons::GetUnitType(actor, into(img_type));
    txt_name->text = StringManager::GetName(actor->id);
    // A hero shows the level as given; other cards have theirs converted by rarity first.
    txt_level->text = numberText(is_hero ? level : RefActorLevelConfig::GetCardGrowthLevel(actor->rarity, level));
    showParts(true);
}

void Item_Card::SetupEmpty() {
    _ref_actor = nullptr;
    showParts(false);
}

void Item_Card::showParts(bool filled) {
    setShown(img_empty, !filled);
    setShown(img_icon, filled);
    setShown(img_board, filled);
    setShown(tr_info, filled);
    setShown(tr_mana, false);
    node()->setActive(true);
}

void Item_Card::refreshManaState(bool active, int mana_type) {
    // An empty place has no row to take a cost from, and refreshManaText reads it without a test.
    if (!tr_mana || !_ref_actor) return;
    tr_mana->setActive(active);
    if (active) refreshManaText(mana_type);
}

void Item_Card::refreshManaText(int type) {
    const auto coop = type == mana_coop ? RefCoopPvECard::getCoopCard(_ref_actor->id) : nullptr;
    // A co-op card costs its count times the price of one: 3 at 2 each make 6. Without a co-op row
    // the plain cost counts.
    const int cost = coop ? coop->spawn_count * coop->training_cost : _ref_actor->training_cost;
    // A cost of 0 hides the mana part again. Passing false keeps the two methods from calling each
    // other without end.
    if (cost < 1) return refreshManaState(false, mana_plain);
    txt_mana->text = numberText(cost);
}

void Item_ModeCard::Setup(int id, int level) {
    Setup(RefActor::GetActor(id), level);
}

void Item_ModeCard::Setup(const Row<RefActor>& actor, int level) {
    // No row hides the whole item; SetupEmpty is the way to a visible empty place.
    node()->setActive(actor != nullptr);
    if (!actor) return;
    item_Card->Setup(actor, level);
    setShown(img_limit_base, true);
    if (!txt_limit_count) return;
    // A max_count of 0 hides the limit, though its text is still written.
    setShown(tr_limit_root, actor->max_count >= 1);
    txt_limit_count->text = numberText(actor->max_count);
}

void Item_ModeCard::SetupEmpty() {
    item_Card->SetupEmpty();
    setShown(img_limit_base, false);
}

int Item_ModeCard::ref_id() const {
    return ref_actor() ? ref_actor()->id : -1;
}

}  // namespace tarnhold
