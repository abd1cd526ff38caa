/*
 * Draws the deck of one player, ally or opponent: hero, cards, name, level and mana. The panel
 * polls the revisions of the deck and, on a change, binds each row again to a revealed card or to
 * an empty place. Each row then keeps its own card up to date: a locked card every frame, an
 * ally's unlocked card by revision, and an opponent's unlocked card not until the next deck
 * change. initBattle has to come before the other calls, as they read the match client and the
 * brain it stores.
 */
#include "ui/battle/panels/UIUserDeck.h"

#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/panels/UIOpponentDeckSlot_Hero.h"
#include "ui/framework/widgets/FlowText.h"

namespace tarnhold {

// ---- a card

void UIUserDeckCard::prepareItem() {
    bind(nullptr, nullptr);
    hideEach(img_unit_icon, effect_unlock);
    txt_unlock_remain_time->text.clear();
}

void UIUserDeckCard::setup(Ref<UIUserDeck> owner, const Shared<LogicMatchCard>& card) {
    bind(owner, card);
    owner->getCardHelper().getIconSpriteReal(*card, into(img_unit_icon));
    draw();
}

void UIUserDeckCard::setupEmpty(Ref<UIUserDeck> owner) {
    bind(owner, nullptr);
    // Where unlock times aren't shown, an unseen card gets the picture of a random slot instead of
    // the empty one.
    if (activeUnlockInfo())
        owner->getCardHelper().getIconSpriteEmpty(into(img_unit_icon));
    else
        owner->getCardHelper().getIconSpriteRandomSlot(into(img_unit_icon));
    draw();
}

// Forgets all state of the previous card, since rows are used again for other cards. The owner may
// be null only together with the card.
void UIUserDeckCard::bind(Ref<UIUserDeck> owner, const Shared<LogicMatchCard>& card) {
    _owner = owner;
    _card = card;
    // Only an ally's card is followed for cooldown, field count and replaced spells.
    _is_tracked = card && owner->isAlly();
    _is_locked = false;
    // With both at -1 the next frame counts as a change and fills in what draw leaves out, such as
    // the cooldown.
    _deck_revision = _card_revision = -1;
    _replace_card_id = 0;
}

void UIUserDeckCard::draw() {
    setShown(img_unit_icon, true);
    refreshLevelInfo();
    _refreshUnlockTime();
    _refreshFieldCount();
    node()->setActive(true);
}

void UIUserDeckCard::onFrame() {
    if (!_owner || !_owner->getMatchClient()) return;
    // A running lock is a countdown, so it is drawn each frame without asking for revisions. The
    // refresh also clears _is_locked when the lock ends, and from the next frame on the revisions
    // take over.
    if (_is_locked) return _refreshUnlockTime();
    // The test for tracking comes first because _card may be null without it.
    if (!_is_tracked ||
        !takeRevisions({{_deck_revision, _card->getOwner()->getRevision()}, {_card_revision, _card->getRevision()}}))
        return;
    _refreshCoolTime();
    _refreshFieldCount();
    refreshRandomSpell();
}

void UIUserDeckCard::OnAnimationProcess(int index) {
    if (index != 1) return;
    effect_unlock->setActive(false);  // so that it plays from its beginning
    effect_unlock->setActive(true);
}

bool UIUserDeckCard::activeUnlockInfo() const {
    return _owner->getMatchClient()->getMatchType() != GameConst::MatchType::co_op_pve;
}

void UIUserDeckCard::refreshLevelInfo() {
    const bool shown = _card && _owner->showMatchLevel();
    img_level_base->color = shown ? opaque : hidden;
    txt_level->text =
        shown ? StringManager::GetActorGrowthLevel(_card->getRealRefActor()->rarity, _card->getLevel()) : "";
}

void UIUserDeckCard::_refreshUnlockTime() {
    _is_locked = _card && _card->isLock();
    // An empty place keeps its colour and text here. In co_op_pve it goes on instead and is
    // dimmed, with no text.
    if (!_card && activeUnlockInfo()) return;
    img_unit_icon->color = _card && !_is_locked ? opaque : dimmed;
    // A lock by time shows the time left, any other lock shows the state given by the card helper.
    // In co_op_pve a locked card is just dimmed.
    if (!_is_locked || !activeUnlockInfo())
        txt_unlock_remain_time->text.clear();
    else if (_card->isLock_Time())
        txt_unlock_remain_time->text = grouped(FrameTime::FrameToTime(_card->getUnlockRemainFrame()));
    else
        txt_unlock_remain_time->text = _owner->getCardHelper().getModeLockState(*_card);
}

void UIUserDeckCard::_refreshFieldCount() {
    if (!txt_field_count) return;
    const bool shown = _card && activeFiledCount() && _card->isCheckMaxCount();
    setShown(txt_field_count, shown);
    if (shown) showFieldCount(*_card, txt_field_count);
}

void UIUserDeckCard::_refreshCoolTime() {
    // The cooldown shares its text with the unlock time. They don't clash, as onFrame doesn't get
    // here while the card is locked. Cards other than spells leave the text alone.
    if (const auto* const spell = dynamic_cast<const LogicMatchCard_Spell*>(_card.get()))
        txt_unlock_remain_time->text =
            spell->CanUse() ? "" : grouped(FrameTime::FrameToTime(spell->getRemainCoolTime()));
}

void UIUserDeckCard::refreshRandomSpell() {
    // The id of the replacement is taken only for the random spell, and the icon is loaded again
    // only when that id differs from the last one.
    if (_card->getRealRefActor()->id == Const::ActorID_Spell_Random &&
        takeRevision(_replace_card_id, _card->getReplaceCardID()))
        _owner->getCardHelper().getIconSprite(*_card, into(img_unit_icon));
}

// ---- the panel

void UIUserDeck::initBattle(Ref<MatchClient> match_client, LogicMatchBrain& brain) {
    setShown(item_source, false);
    foldOut(false);
    _match_client = match_client;
    _owner_brain = &brain;
    // Makes the first onFrame fill the rows, which are laid out below without cards.
    _deck_revision = _deck_view_revision = -1;
    // Due at once, so the mana doesn't wait a second for its first value.
    _refresh_mana_update_time = engine::now();

    if (getBattleUserData().random_hero)
        hero_slot->SetupRandom();
    else
        hero_slot->Setup(match_client, brain.getHeroCard());
    _list_card_item.clear();
    for (int i = 0; i < brain.getCardDeck().getUseSlotCount(); ++i)
        _list_card_item.add(item_source, tr_card_root ? tr_card_root : node())->prepareItem();

    OnFrameAnimation();
    refreshName();
    setShown(tr_new_castle_level, showNewCastleLevel());
    if (txt_new_castle_level) txt_new_castle_level->text = std::to_string(getBattleUserData().castle_level);
}

void UIUserDeck::onFrame() {
    if (!_match_client) return;
    const LogicMatchCardDeck& deck = _owner_brain->getCardDeck();
    if (takeRevisions({{_deck_revision, deck.getRevision()}, {_deck_view_revision, deck.getViewRevision()}})) {
        refreshDeck();
        // A hero that was set up as random gets its real card once the watcher has seen it.
        if (getBattleUserData().random_hero && isRevealed(deck.getHero()))
            hero_slot->Setup(_match_client, deck.getHero());
    }
    if (takeTurn(_refresh_mana_update_time, 1)) refreshMana();
}

void UIUserDeck::refreshLevelInfo() {
    refreshName();
    for (const auto& item : _list_card_item) item->refreshLevelInfo();
    hero_slot->RefreshLevelInfo();
}

void UIUserDeck::OnFrameAnimation() {
    hero_slot->SetFrameAnimation();
}

void UIUserDeck::foldOut(bool out) {
    tr_right_root->setActive(out);
    if (img_arrow) img_arrow->node()->setScale({1, out ? -1.0f : 1.0f, 1});
}

void UIUserDeck::refreshName() {
    const BattleUserData& user = getBattleUserData();
    if (txt_castle_level) txt_castle_level->text = showMatchLevel() ? std::to_string(user.castle_level) : "";
    // With a text of its own for the castle level the name stays plain; without one the level is
    // joined to the name, if levels are shown at all.
    txt_user_name->text = showMatchLevel() && !txt_castle_level ? nameWithLevel(user) : engine::literal(user.name);
    if (const auto flow = txt_user_name->node()->get<FlowText>()) flow->CheckText();
}

void UIUserDeck::refreshDeck() {
    const auto cards = _owner_brain->getCardDeck().getViewCards();
    // With 6 cards and 4 rows only the first 4 are shown; with fewer cards than rows the rest stay
    // untouched.
    for (int i = 0; i < std::min<int>(std::ssize(cards), _list_card_item.size()); ++i) {
        const auto item = _list_card_item.at(i);
        // This also catches a null card, so setup can rely on having one.
        if (!isRevealed(cards[i])) {
            item->setupEmpty(this);
            continue;
        }
        item->setup(this, cards[i]);
        // insert reports true only for an id that is new to the set. The unlock animation
        // therefore plays once per card, although every deck change sets the rows up again.
        if (_list_unlock_unit.insert(cards[i]->getRefId()).second) fire(item->node()->get<Animator>(), "unlock");
    }
}

void UIUserDeck::refreshMana() {
    if (txt_mana) txt_mana->text = grouped(_owner_brain->getMana().toInt());
    setShown(tr_mana_max, _owner_brain->getMana() >= _owner_brain->getManaMax());
}

// Asks the watcher of the team that this player belongs to, by member and card id. A null card
// counts as not revealed.
bool UIUserDeck::isRevealed(const Shared<LogicMatchCard>& card) const {
    const auto& watcher = _owner_brain->getMatchRoom().getTeam(_owner_brain->getTeamType()).getDeckWatcher();
    return card && watcher.isRevealed(_owner_brain->getMemberID(), card->getRefId());
}

const MatchClientCardHelper& UIUserDeck::getCardHelper() const {
    return *_match_client->getCardHelper();
}

const BattleUserData& UIUserDeck::getBattleUserData() const {
    return *_owner_brain->getUserData();
}

bool UIUserDeck::isAlly() const {
    return _owner_brain->getTeamType() == _match_client->getPlayerTeamType();
}

// Levels appear only in ranked and training matches; there an ally's is always shown, an
// opponent's only if showsEnemyLevels allows it.
bool UIUserDeck::showMatchLevel() const {
    using namespace GameConst::MatchType;
    return isAnyOf(_match_client->getMatchType(), {ranked, training}) && (isAlly() || showsEnemyLevels());
}

bool UIUserDeck::showNewCastleLevel() const {
    return _match_client->getMatchType() == GameConst::MatchType::co_op_pve;
}

}  // namespace tarnhold
