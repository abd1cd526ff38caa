/*
 * Fills one player's side of a replay from that player's brain. prepareDeck binds the brain, makes
 * the card rows and writes what stays the same for the match, such as name and castle level. After
 * that onFrame compares the deck's and the player's revisions with the last ones seen and redraws
 * just the part that has changed. Optional widgets are checked before their text is written, as
 * not every layout has them.
 */
#include "ui/battle/replay/UIReplay2_PlayerDeck.h"

#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UIReplay2_PlayerDeck::prepareDeck(LogicMatchBrain& brain, Ref<MatchClient> match_client) {
    _match_client = match_client;
    _owner_brain = &brain;
    // The rows made below are still without cards; -1 makes the next onFrame see a change and fill
    // them.
    _card_deck_revision = _player_revision = -1;
    setShown(item_card_source, false);
    if (txt_name) txt_name->text = engine::literal(brain.getUserData()->name);

    const auto spell = brain.getCardDeck().getMatchSpellCard();
    if (item_default_spell) item_default_spell->Setup(spell);
    setShown(item_default_spell, static_cast<bool>(spell));
    setShown(img_waiting_card, isCoop());
    prepareCardItem();
    item_return->Setup(brain.getHeroCard());
    item_hero->Setup(brain.getHeroCard());
    item_hero_skill->Setup(brain.getHeroCard());

    // Needs both _match_client and _owner_brain, so it cannot move above their assignment.
    updateNumbers();
    setShown(tr_castle_level, _showCastleLevel());
    if (txt_castle_level) txt_castle_level->text = std::to_string(brain.getUserData()->castle_level);
    node()->setActive(true);
}

void UIReplay2_PlayerDeck::prepareCardItem() {
    _list_cards.clear();
    for (int i = 0; i < _owner_brain->getCardDeck().getUseSlotCount(); ++i)
        _list_cards.add(item_card_source, tr_card_root);
}

void UIReplay2_PlayerDeck::onFrame() {
    if (!_match_client) return;
    const bool deck_changed = takeRevision(_card_deck_revision, _owner_brain->getCardDeck().getRevision());
    if (deck_changed) _updateCard();
    if (deck_changed && isCoop() && img_waiting_card) updateWaitingCard();
    // The player's revision is taken first on purpose of order: behind deck_changed it would be
    // skipped, and the same numbers would be written again a frame later.
    if (takeRevision(_player_revision, _owner_brain->getRevision()) || deck_changed) updateNumbers();
}

void UIReplay2_PlayerDeck::_updateCard() {
    const auto cards = _owner_brain->getCardDeck().getViewCards();
    for (int i = 0; i < _list_cards.size(); ++i) {
        // Rows beyond the end of the list get a null card, which draws them as empty places
        // instead of leaving an old card there.
        _list_cards.at(i)->Setup(i < std::ssize(cards) ? cards[i] : nullptr);
        setShown(_list_cards.at(i), true);
    }
}

void UIReplay2_PlayerDeck::updateWaitingCard() {
    const LogicMatchCardDeck& deck = _owner_brain->getCardDeck();
    // View indexes start at 0, so the slot count itself is the index of the first card outside the
    // hand: with 4 slots the hand is 0 to 3 and the waiting card is 4.
    if (const auto waiting = deck.FindCard_FromViewIndex(deck.getUseSlotCount()))
        _match_client->getCardHelper()->getIconSpriteReal(*waiting, into(img_waiting_card));
    else
        setSprite(img_waiting_card, "unit_icon_empty");
}

void UIReplay2_PlayerDeck::updateNumbers() {
    const LogicMatchCardDeck& deck = _owner_brain->getCardDeck();
    txt_mana->text = std::to_string(_owner_brain->getMana().toInt());
    txt_population->text = formatText("{0}/{1}", deck.getPopulation().toInt(), deck.getPopulationMax().toInt());
    if (txt_tier) txt_tier->text = _match_client->getCardHelper()->getTier(_owner_brain->getTier());
}

bool UIReplay2_PlayerDeck::_showCastleLevel() const {
    return isCoop() || _match_client->getMatchType() == GameConst::MatchType::ranked;
}

bool UIReplay2_PlayerDeck::isCoop() const {
    return _match_client->getMatchType() == GameConst::MatchType::co_op_pve;
}

}  // namespace tarnhold
