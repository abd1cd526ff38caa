/*
 * Shows the owned cards of one tier as tappable slots and passes the tapped card to the caller's
 * handler. Setup stores the deck and the handler and then opens tier 1; each tab change rebuilds
 * the slots and leaves out cards that the deck already holds. A tap goes from the slot up to the
 * view above it, which moves the highlight and the preview first and calls the handler last.
 * _picked records the highlighted slot, and set_current_selected_slot keeps it in step with the
 * preview texts.
 */
#include "ui/collection/deck/SelectDeckView.h"

#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

void SelectCardSlot::Setup(const Shared<CardItem>& card) {
    card_item = card;
    const Row<RefActor> actor = card->ref_data();
    setSprite(icon, actor->icon);
    Icons::GetUnitType(actor, shownIfFound(icon_type));
    Icons::GetCardInfoNameBoard(actor->rarity - 1, into(img_name_board));
    Icons::GetCardFrame(actor->rarity - 1, into(rarity_frame));
    txt_card_name->text = StringManager::GetName(card->ref_id);
    txt_level->text = numberText(card->card_growth_level());
    txt_mana_cost->text = numberText(actor->training_cost);
    setText(txt_available, deployCount());
}

void SelectCardSlot::ForceState(State state) {
    _state = state;
    setShown(selected, state == State::Selected);
    setGray(node(), state == State::Disable);
}

Shared<Sprite> SelectCardSlot::Icon() const {
    return icon->sprite;
}

Shared<Sprite> SelectCardSlot::IconType() const {
    return icon_type->sprite;
}

std::string SelectCardSlot::CardName() const {
    return txt_card_name->text;
}

int SelectCardSlot::level() const {
    return card_item->level;
}

std::string deployLimit(const CardItem& card) {
    const int limit = card.ref_data()->max_count;
    return limit > 0 ? numberText(limit) : "";
}

void SelectCardSlot::OnBtnSelect() {
    // The slot keeps no pointer to its view, so it has to sit below a SelectDeckView in the node
    // tree.
    node()->above<SelectDeckView>()->OnSelect(this);
}

void SelectDeckView::TierTab::select(bool chosen) {
    IsSelect = chosen;
    showTab(active_bg, chosen);
    setGrayEach({icon_arrow}, !chosen);
}

void SelectDeckView::InitUI() {
    txt_selected_name->text = txt_selected_level->text = "-";
    img_selected_type->setEnabled(false);
    setShown(card_source, false);
}

void SelectDeckView::Setup(const Deck& deck, std::function<void(const Shared<CardItem>&)> handler) {
    preview_deck = &deck;
    on_select_handler = std::move(handler);
    // This rebuilds the list at once and filters it against preview_deck, so the deck must be
    // stored first.
    OnBtnSelectTier(1);
}

void SelectDeckView::OnBtnSelectTier(int tier) {
    selected_tier = tier;
    // Tiers count from 1 and tabs from 0: tier 2 lights tabs[1].
    for (int i = 0; i < std::ssize(tabs); ++i) tabs[i].select(i + 1 == tier);
    RebuildSelectableDeckIcon();
}

void SelectDeckView::RebuildSelectableDeckIcon() {
    Deck cards = userData().card_list();
    std::erase_if(cards, [this](const auto& card) { return card->tier() != selected_tier || IsFilteredOut(*card); });
    // The negated keys put high rarity first, then high level, then low id: {-3, -5, 10} comes
    // before {-3, -4, 7}.
    std::ranges::sort(cards, {}, [](const auto& card) {
        return std::array{-card->ref_data()->rarity, -card->card_growth_level(), card->ref_id};
    });

    // Deselect before the slots are cleared, because this still calls SetSelect on the slot picked
    // before.
    set_current_selected_slot({});
    ui_selectables.clear();
    for (const auto& card : cards) {
        const auto slot = ui_selectables.add(card_source, content_scroll->content);
        slot->Setup(card);
        // A new slot already has Normal in _state, so set_state would return without drawing it.
        slot->ForceState(SelectCardSlot::State::Normal);
    }
}

bool SelectDeckView::IsFilteredOut(const CardItem& card) const {
    if (use_opt_deploy_count && card.ref_data()->max_count == 0) return true;
    // Before Setup there is no deck to compare with, and empty places in the deck are skipped.
    return preview_deck &&
           std::ranges::any_of(*preview_deck, [&](const auto& held) { return held && held->ref_id == card.ref_id; });
}

void SelectDeckView::set_current_selected_slot(Ref<SelectCardSlot> slot) {
    // Picking the same slot again turns it off here and on again below, so it ends up selected.
    if (const auto before = std::exchange(_picked, slot)) before->SetSelect(false);
    const bool picked = slot != nullptr;
    showAll(std::array{root_level, txt_selected_name->node()}, picked);
    img_selected_type->setEnabled(picked);
    setText(txt_selectable_count, picked ? slot->deployCount() : "");
    setShown(txt_selectable_count, !txt_selectable_count->text.empty());
    if (!picked) return;
    slot->SetSelect(true);
    txt_selected_level->text = numberText(slot->level());
    txt_selected_name->text = slot->CardName();
    img_selected_type->sprite = slot->IconType();
}

void SelectDeckView::OnSelect(Ref<SelectCardSlot> slot) {
    set_current_selected_slot(slot);
    const Shared<CardItem> card = slot->card_item;  // the handler may rebuild the slots
    if (on_select_handler) on_select_handler(card);
}

}  // namespace tarnhold
