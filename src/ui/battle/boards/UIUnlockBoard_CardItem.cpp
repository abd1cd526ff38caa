/*
 * Fills the card cells of the unlock board, lays them out in rows and shows what the chosen card
 * costs. A row gives its cells their cards and passes clicks on to the handler it was given. The
 * select frame takes a cell's card, copies its cost and then follows the mana of the board's brain
 * frame by frame. Cells and frame alike reach the tier, team and brain through the UIUnlockBoard
 * singleton, which therefore has to exist first.
 */
#include "ui/battle/boards/UIUnlockBoard_CardItem.h"

#include "core/constants/Const.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/PresentationHandles.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "net/wire/BattleRecords.h"
#include "ui/battle/Hud.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

// Needs a card, since it is read without a test. Ends with UpdateUsed, which looks the card up
// through _item, so _item is set first.
void UIUnlockBoard_CardItem::Setup(const Shared<BattleCardItem>& card) {
    _item = card;
    card->GetIconSprite(into(icon));
    card->GetIconSprite(into(unlocked));
    // Rarity counts from 1 and frames from 0: rarity 3 takes frame 2, and a rarity of 0 is held at
    // frame 0.
    if (card_frame) Icons::GetCardIconFrame(std::max(card->ref_data()->rarity - 1, 0), into(card_frame));
    showAll(selected, false);
    const bool too_high = UIUnlockBoard::instance()->getCurrentTier() < card->ref_data()->tier;
    // The material doubles as state: isAboveCastleTier reads it back. Another material for cards
    // of too high a tier has to be added there too.
    icon->material = too_high ? Const::Material_Grayscale : nullptr;
    UpdateUsed();
}

void UIUnlockBoard_CardItem::SetSelected(bool on) {
    // Rarity 4 and above uses the second marker, the rest and an empty cell the first. If the list
    // has no such marker, nothing changes.
    const std::size_t index = _item && _item->ref_data()->rarity > 3 ? 1 : 0;
    if (index < selected.size()) setShown(selected[index], on);
}

void UIUnlockBoard_CardItem::UpdateUsed() {
    _is_used = static_cast<bool>(FindUnlockedCard_NewMatch());
    setShown(unlocked, _is_used);
}

Shared<LogicMatchCard> UIUnlockBoard_CardItem::FindUnlockedCard_NewMatch() const {
    if (!_item) return {};
    // Asks the decks of the whole team, not just the player's, and stops at the first that has the
    // card.
    for (const auto& member : UIUnlockBoard::instance()->getTeam()->getBrainList())
        if (auto card = member->getCardDeck().FindRealCard(_item->ref_id)) return card;
    return {};
}

bool UIUnlockBoard_CardItem::isAboveCastleTier() const {
    return icon->material == Const::Material_Grayscale || icon->material == Const::Material_Grayscale_Bright;
}

void UIUnlockBoard_CardRow::Setup(const std::vector<Shared<BattleCardItem>>& list, std::size_t start,
                                  std::function<void(Item)> handler) {
    // The source serves as the first cell and is copied until the row is full. Later calls find
    // the row complete and reuse its cells.
    if (items.empty()) items.push_back(item_source);
    while (items.size() < column_size)
        items.push_back(copy(item_source->node(), node())->get<UIUnlockBoard_CardItem>());
    // With 7 cards and a start of 5, the first two cells show cards 5 and 6 and the other three
    // are hidden.
    for (std::size_t at = start; const Item& item : items) {
        setShown(item, at < list.size());
        if (at >= list.size()) continue;
        item->Setup(list[at++]);
        item->button->clicks.add(Ref(this), 0, [handler, item] { handler(item); });
    }
}

// ---- the chosen card

void UIUnlockBoard_SelectFrame::Setup(Ref<UIUnlockBoard_CardItem> item) {
    // Without an item the brain becomes null, which also stops onFrame.
    _owner_brain = item ? UIUnlockBoard::instance()->getBrain() : nullptr;
    setShown(node(), static_cast<bool>(item));
    if (!item) return;
    const BattleCardItem& card = *item->item();
    const Row<RefActor>& row = card.ref_data();
    const bool random = row->type == Const::ActorType_Random;
    // Revision and cost are stored before _update_manaState runs below, as it compares the mana
    // with _unlock_cost.
    _brain_revision = _owner_brain->getRevision();
    _unlock_cost = row->unlock_cost;

    setShown(rootLevel, _owner_brain->getMatchType() == GameConst::MatchType::ranked);
    if (txt_unit_name)
        txt_unit_name->text = random ? StringManager::GetItemName(row->tier) : StringManager::GetName(card.ref_id);
    txt_level->text = random ? "?" : StringManager::GetActorGrowthLevel(row->rarity, card.level, txt_level->size);
    Icons::GetUnitType(row, into(img_unit_type));
    txt_unlock_cost->text = numberText(_unlock_cost);
    // The rune value is a fraction added to 1: a time of 10 with 0.2 shows as 12.
    const float by_runes = _owner_brain->rune_param().regist_card_duration().toFloat();
    txt_unlock_time->text = " " + numberText(row->unlock_time * (1 + by_runes), "0.#");
    txt_population->text = grouped(row->population);
    _update_manaState();
    // A newly chosen card shows its gauge at once; onFrame glides only from later changes.
    img_gauge->fill_amount = _current_gauge_value = _target_gauge_value;
}

void UIUnlockBoard_SelectFrame::onFrame() {
    if (!_owner_brain || !UIUnlockBoard::instance()->getMatchClient()) return;
    if (takeRevision(_brain_revision, _owner_brain->getRevision())) _update_manaState();
    const auto step = static_cast<float>(engine::delta());
    // Moves towards the target by at most one step and can't overshoot: from 0.5 to 0.2 with a
    // step of 0.1 gives 0.4.
    img_gauge->fill_amount = _current_gauge_value =
        std::clamp(_target_gauge_value, _current_gauge_value - step, _current_gauge_value + step);
}

void UIUnlockBoard_SelectFrame::_update_manaState() {
    const IntFloat mana = _owner_brain->getMana();
    const bool lacks = mana.toInt() < _unlock_cost;
    // The gauge is the missing share: 30 mana of a cost of 50 gives 1 - 0.6 = 0.4. Enough mana
    // gives 0 without dividing, so a cost of 0 does no harm.
    _target_gauge_value = lacks ? 1 - std::min(1.0f, mana.toFloat() / static_cast<float>(_unlock_cost)) : 0;
    img_btn_base->material = img_cost->material = lacks ? Const::Material_Grayscale : nullptr;
    txt_btn_title->material = lacks ? Const::Material_GrayscaleText : nullptr;
    txt_unlock_cost->color = lacks ? UICardDeck_ItemBase::color_red : UICardDeck_ItemBase::color_white;
}

}  // namespace tarnhold
