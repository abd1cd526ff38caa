/*
 * Draws one card of a replayed hand according to whether its player could use it at that moment.
 * Setup binds the card, draws its fixed parts, and then works out and shows its state. Later
 * Check_n_Update_State waits for a new revision of the card, the brain or the deck, asks
 * CheckState again, and lets ChangeState restyle the card if the state is another one. UpdateGauge
 * follows in either case, as mana and remaining time move within a state. The card subclass calls
 * this each frame and adds the count of units in the field.
 */
#include "ui/battle/replay/UIReplay_PlayerDeck_Item_Base.h"

#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"

namespace tarnhold {
namespace {

// Holds the address of the material handle and not a copy, so the table, which is built once,
// still follows a handle that is assigned later.
struct ReplayCardLook {
    const Shared<Material>* material;
    Color icon, level, cost;
};

// By state, from 1.
const ReplayCardLook& replayCardLookOf(int state) {
    using Item = UIReplay_PlayerDeck_Item_Base;
    // An empty handle, for the states that need no special material.
    static const Shared<Material> plain;
    static const std::array<ReplayCardLook, 6> looks{{
        {&Const::Material_Grayscale, Item::color_unlocking, Item::color_white, Item::color_red},
        {&plain, Item::color_white, Item::color_white, Item::color_white},
        {&Const::Material_Grayscale_Bright, Item::color_under_gauge, Item::color_red, Item::color_red},
        {&Const::Material_Grayscale_Bright, Item::color_white, Item::color_red, Item::color_white},
        {&plain, Item::color_under_gauge, Item::color_white, Item::color_white},
        {&plain, Item::color_unlocking, Item::color_white, Item::color_white},
    }};
    // The rows must stay in the numeric order of the State_ constants. A state outside 1 to 6
    // makes at() throw.
    return looks.at(state - 1);
}

}  // namespace

void UIReplay_PlayerDeck_Item_Base::Setup(const Card& card) {
    // Comes first because the helper used by SetupBasic is reached through _match_client, and
    // CheckState needs _card and _brain.
    SetupMatchData(card);
    SetupBasic(card);
    ChangeState(_cur_state = CheckState());
    UpdateGauge(true);
}

void UIReplay_PlayerDeck_Item_Base::SetupMatchData(const Card& card) {
    _match_client = UIReplay2::instance()->getMatchClient();
    _card = card;
    _brain = card ? &card->getOwner()->getMatchBrain() : nullptr;
    // Called for its side effect: it takes the present revisions, so the next frame does not
    // redraw what Setup is about to draw. The qualified name keeps the call in this class even
    // where a subclass overrides the method.
    if (card) UIReplay_PlayerDeck_Item_Base::CheckNeedUpdate();
}

void UIReplay_PlayerDeck_Item_Base::SetupBasic(const Card& card) {
    // An empty place gets the empty icon and nothing else here; the lines below all read the card.
    if (!card) return cardHelper().getIconSpriteEmpty(into(image_icon));
    cardHelper().getIconSprite(*card, intoIconAnd({gauge_mana, gauge_cooltime}));
    // A random spell that has turned into another one still shows the level of the random card
    // itself, worked out from that card's own rarity.
    const bool is_replaced = isRandomSpell() && card->getReplaceCardID() != 0;
    if (txt_level)
        txt_level->text = std::to_string(
            is_replaced ? RefActorLevelConfig::GetCardGrowthLevel(card->getRealRefActor()->rarity, card->getLevel())
                        : card->getGrowthLevel());
    if (txt_training_cost) txt_training_cost->text = std::to_string(card->getTrainingCost());
    setShown(tr_mana_pivot, card->getTrainingCost() > 0);
}

void UIReplay_PlayerDeck_Item_Base::Check_n_Update_State() {
    if (!_match_client || !_card || !CheckNeedUpdate()) return;
    if (takeRevision(_cur_state, CheckState())) ChangeState(_cur_state);
    UpdateGauge(false);
}

bool UIReplay_PlayerDeck_Item_Base::CheckNeedUpdate() {
    // These are the three sources that CheckState reads: the card's lock and cooldown, the
    // player's mana and the deck's population.
    return takeRevisions({{_card_revision, _card->getRevision()},
                          {_player_revision, _brain->getRevision()},
                          {_card_deck_revision, _brain->getCardDeck().getRevision()}});
}

// The first rule that fits wins, so the order matters. A character with units already in the deck
// is available without a look at population or mana. Population comes before mana: a card that
// costs 5 with 3 mana and no room left reports State_NotEnoughPopulation.
int UIReplay_PlayerDeck_Item_Base::CheckState() const {
    if (!_card) return State_Empty;
    if (_card->isLock()) return State_Unlocking;
    if (_card->isCharacter() && _card->getAmountInDeck() > 0) return State_Available;
    if (const auto* const spell = dynamic_cast<const LogicMatchCard_Spell*>(_card.get()); spell && !spell->CanUse())
        return State_WaitCoolTime;
    if (!_brain->getCardDeck().CanAddPoluation(_card->getTotalPopulation())) return State_NotEnoughPopulation;
    return _brain->canConsumeMana(_card->getTrainingCost()) ? State_Available : State_NotEnoughMana;
}

void UIReplay_PlayerDeck_Item_Base::ChangeState(int state) {
    const ReplayCardLook& look = replayCardLookOf(state);
    image_icon->material = *look.material;
    image_icon->color = look.icon;
    if (gauge_mana) gauge_mana->target->material = *look.material;
    if (txt_level) txt_level->color = look.level;
    if (txt_training_cost) txt_training_cost->color = look.cost;

    const bool is_locked = state == State_Unlocking;
    setShown(gauge_mana, state == State_NotEnoughMana);
    setShown(gauge_cooltime, state == State_WaitCoolTime);
    // One text serves both the cooldown and a timed lock. A card locked by a mode condition uses
    // txt_mode_lock instead. Reading _card is fine here, as CheckState gives State_Unlocking only
    // when there is a card.
    setShown(txt_unlock_remain_time, state == State_WaitCoolTime || (is_locked && _card->isLock_Time()));
    setShown(tr_level_pivot, showLevel() && !is_locked);
    // Only hides the mode lock; showing it is left to refreshModeLock.
    if (!is_locked && state != State_WaitCoolTime) setShown(tr_mode_lock, false);
    if (state == State_Empty) hideEach(tr_mana_pivot, icon_random);
    // It may stand for another spell by now.
    if (isRandomSpell() && isAnyOf(state, {State_Unlocking, State_WaitCoolTime, State_Available}))
        cardHelper().getIconSprite(*_card, intoIconAnd({gauge_mana, gauge_cooltime}));
}

void UIReplay_PlayerDeck_Item_Base::UpdateGauge(bool update_now) {
    if (_cur_state == State_WaitCoolTime) {
        // The cast to a reference relies on CheckState, which gives State_WaitCoolTime to spells
        // alone.
        const auto& spell = dynamic_cast<const LogicMatchCard_Spell&>(*_card);
        if (gauge_cooltime) gauge_cooltime->SetGauge(UICardDeck_ItemBase::getCoolTimeRatio(spell), update_now);
        txt_unlock_remain_time->text = std::to_string(UICardDeck_ItemBase::getCoolTimeSecond(spell));
    } else if (_cur_state == State_NotEnoughMana && gauge_mana) {
        // The share of the cost that is already there: 3 mana for a card that costs 4 fills the
        // gauge to 0.75.
        gauge_mana->SetGauge(_brain->getMana().toFloat() / static_cast<float>(_card->getTrainingCost()), update_now);
    } else if (_cur_state == State_Unlocking && _card->isLock_Time()) {
        txt_unlock_remain_time->text = std::to_string(secondsLeft(_card->getUnlockRemainFrame()));
    } else if (_cur_state == State_Unlocking && txt_mode_lock) {
        txt_mode_lock->text = uiText("CO_OP_UNLOCK_WAVE", _card->getModeLockCondition());
    }
}

void UIReplay_PlayerDeck_Item_Base::refreshModeLock(const std::string& text) {
    tr_mode_lock->setActive(true);
    txt_mode_lock->text = text;
}

void UIReplay_PlayerDeck_Item_Base::setRandomEmpty() {
    cardHelper().getIconSpriteRandomSlot(into(image_icon));
}

bool UIReplay_PlayerDeck_Item_Base::isRandomSpell() const {
    return _card && _card->getRealRefActor()->id == Const::ActorID_Spell_Random;
}

bool UIReplay_PlayerDeck_Item_Base::showLevel() const {
    return isAnyOf(getMatchType(), {GameConst::MatchType::ranked, GameConst::MatchType::training});
}

Row<RefActor> UIReplay_PlayerDeck_Item_Base::getRefActor() const {
    return _match_client && _card ? _card->getRefActor() : nullptr;
}

Row<RefActorBasePower> UIReplay_PlayerDeck_Item_Base::getRefActorBasePower() const {
    return _match_client && _card ? _card->getRefActorBasePower() : nullptr;
}

int UIReplay_PlayerDeck_Item_Base::getMatchType() const {
    // Gives 0 for an empty place, since SetupMatchData leaves _brain null without a card.
    return _match_client && _brain ? _brain->getMatchType() : 0;
}

const MatchClientCardHelper& UIReplay_PlayerDeck_Item_Base::cardHelper() const {
    return *_match_client->getCardHelper();
}

SpriteCallback UIReplay_PlayerDeck_Item_Base::intoIconAnd(std::vector<Ref<UICardDeck_Item_Gauge>> gauges) const {
    std::vector<SpriteCallback> targets{into(image_icon)};
    for (const auto& gauge : gauges)
        if (gauge) targets.push_back(into(gauge->target));
    // The list is captured by value, so the callback still works if the sprite arrives after this
    // method has returned. Icon and gauges then get the same sprite.
    return [targets](Shared<Sprite> sprite) {
        for (const SpriteCallback& target : targets) target(sprite);
    };
}

void UIReplay_PlayerDeck_Item_Base::showCountdown(int seconds) {
    // At 0 seconds or less the text is hidden, though it is still written.
    setShown(txt_unlock_remain_time, seconds >= 1);
    txt_unlock_remain_time->text = std::to_string(seconds);
}

void UIReplay_PlayerDeck_Item_Card::Setup(const Card& card) {
    UIReplay_PlayerDeck_Item_Base::Setup(card);
    // No count is -1, so the first comparison in onFrame draws the number even when it is 0.
    _prev_field_count = -1;
    setShown(txt_field_count, false);
}

void UIReplay_PlayerDeck_Item_Card::onFrame() {
    Check_n_Update_State();
    // The field count belongs to single_mode; in other modes it stays hidden as Setup left it.
    if (getMatchType() != GameConst::MatchType::single_mode) return;
    setShown(txt_field_count, true);
    if (takeRevision(_prev_field_count, _card->getAmountInField())) showFieldCount(*_card, txt_field_count);
}

}  // namespace tarnhold
