/*
 * Shows one card of the hand and keeps its look in step with the simulation. Setup() binds the
 * card with its brain and deck and must run first; from then on onFrame() compares their
 * revisions, and when something moved, CheckState() finds the state, ChangeState() dresses the
 * slot for it and UpdateGauge() writes the numbers. The select state is kept apart from this, and
 * a first draw overrides what the simulation says. Effects are hidden again by routines on the
 * slot, and _lock_event lets the tutorial bar presses and clicks.
 */
#include "ui/battle/slots/UICardDeck_ItemBase.h"

#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/PresentationHandles.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "refdata/battle/RefHero.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/framework/Kit.h"
#include "ui/shared/UITutorialHandler.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

namespace {

constexpr int highest_ordinary_rarity = 3;
constexpr float pressed_scale = 0.95f, effect_seconds = 3;

Ref<Node> effectFor(const UICardDeck_ItemBase::Effects& effects, int rarity) {
    if (effects.empty()) return {};
    // With two effects, rarity 4 takes index 1 and rarity 3 index 0. With one, the min brings
    // rarity 4 back to index 0. An empty list has returned above, as size() - 1 would wrap around
    // there.
    return effects[std::min<std::size_t>(rarity > highest_ordinary_rarity ? 1 : 0, effects.size() - 1)];
}

Routine hideEffectLater(Ref<Node> effect) {
    co_await Seconds{effect_seconds};
    setShown(effect, false);
}

}  // namespace

UICardDeck_ItemBase::~UICardDeck_ItemBase() = default;

// ---- taking a card

void UICardDeck_ItemBase::Setup(const Card& card) {
    // What it knew of another card must not look like news of this one.
    if (card != _card) {
        // A leftover _wait_unlock would let CheckState() play the unlock effect for the new card,
        // and a leftover first draw would put it in State_DrawCard. For the same card both are
        // kept.
        _wait_unlock = false;
        _select_state = UICardDeck2::card_state_idle;
    }
    _lock_event = false;
    setShown(tr_blanked, false);
    setShown(txt_deploy_count, false);
    setShown(txt_unlock_remain_time, false);
    setShown(tr_mode_lock, false);

    // First, because the steps below read the card, the brain and the match type through what it
    // binds.
    SetupMatchData(card);
    SetupBasic(card);
    _card_level = card->getLevel();
    hideEffect();
    initEffects();
    // Dressed without comparing, since an equal state may belong to another card.
    // checkStateChangeSound() is not called on this way.
    ChangeState(_cur_state = CheckState());
    UpdateGauge(true);
    refreshSelectState();
    // Set after CheckState(), so a card that is open from the start brings no unlock effect, while
    // a locked one gets it at the first check that finds the lock gone.
    _wait_unlock = card->isLock();
    _lock_update = false;

    // refreshArrangementCount() writes only into an active text, so this choice has to come before
    // it.
    setShown(txt_arrangement_count, getArrangementUI() && getRefActor()->type != Const::ActorType_Spell);
    refreshArrangementCount();
}

void UICardDeck_ItemBase::SetupMatchData(const Card& card) {
    _card = card;
    bindBrain(card->getOwner()->getMatchBrain());
    // Takes the revisions as known, so the first frame after Setup() does not count them as a
    // change.
    takeCardRevisions();
}

// Both hands are prepared with the same client.
void UICardDeck_ItemBase::bindBrain(LogicMatchBrain& brain) {
    _match_client = UICardDeck2::instance()->getMatchClient();
    _brain = &brain;
    _card_deck = &brain.getCardDeck();
}

MatchClientCardHelper& UICardDeck_ItemBase::cardHelper() const {
    return *UICardDeck2::instance()->getMatchCardHelper();
}

void UICardDeck_ItemBase::SetupBasic(const Card& card) {
    setShown(tr_pivot, true);
    setShown(image_unlock, false);
    // The picture may come later, when the slot already has another card; the captured card is
    // compared so that an old answer is dropped. whileAlive() covers a slot that is gone.
    cardHelper().getIconSprite(*card, whileAlive(this, [this, card](const Shared<Sprite>& sprite) {
        if (card == this->card()) showFace(sprite);
    }));
}

void UICardDeck_ItemBase::showFace(const Shared<Sprite>& sprite) {
    image_icon->sprite = gauge_mana->target->sprite = sprite;
    if (gauge_cooltime) gauge_cooltime->target->sprite = sprite;
    setShown(image_card_frame, false);
    refreshCost();
    // A locked card gets its badges with its next look.
    setShown(tr_population, _card->isOccupyPopulation() && getActivePopulation() && !_card->isLock());
    if (txt_population) txt_population->text = numberText(getRefActor()->population);
    RefreshLevelInfo();
}

void UICardDeck_ItemBase::CheckDefaultSpell() {
    if (_card->getRefId() == Const::ActorID_Spell_Seer) image_icon->material = nullptr;
}

// ---- following the simulation

void UICardDeck_ItemBase::onFrame() {
    if (!_match_client) return;
    Check_n_Update_State();
    // Set each frame and not in ChangeState(), because SetLockForTutorial() raises no revision
    // that would lead there.
    image_icon->shade = _lock_event || UITargetLock::isScreenLocked() ? color_barred : Color();
}

void UICardDeck_ItemBase::Check_n_Update_State() {
    if (CheckNeedUpdate()) {
        if (const int state = CheckState(); state != _cur_state) {
            const int previous = std::exchange(_cur_state, state);
            ChangeState(state);
            checkStateChangeSound(previous);
        }
        // Runs on each change even in the same state, as mana and the cool time move on within
        // one.
        UpdateGauge(false);
        refreshArrangementCount();
        refreshCost();
    }
    // Outside the revision test, so a new level is shown even while _lock_update holds the rest
    // back.
    if (_card && _card->getLevel() != _card_level) RefreshLevelText();
}

bool UICardDeck_ItemBase::CheckNeedUpdate() {
    // While _lock_update is set, the revisions are not taken, so a change in that time is still
    // news when it ends.
    return !_lock_update && takeCardRevisions();
}

bool UICardDeck_ItemBase::takeCardRevisions() {
    return _card && takeRevisions({{_card_revision, _card->getRevision()},
                                   {_player_revision, _brain->getRevision()},
                                   {_card_deck_revision, _card_deck->getRevision()}});
}

// The order is the priority, and the first hit decides: a spell that is cooling down with too
// little mana is State_WaitCoolTime. It is no pure query, since it also fires the unlock effect.
int UICardDeck_ItemBase::CheckState() {
    if (!_card) return State_Available;
    if (_select_state == UICardDeck2::card_state_first_draw) return State_DrawCard;
    if (_card->isLock()) return State_Unlocking;
    // The exchange clears the flag, so the effect and the voices come once and not at each later
    // check.
    if (std::exchange(_wait_unlock, false)) OnUnlockingCompleted();

    // A character with copies left in the deck skips every limit below, population and mana
    // included.
    if (_card->isCharacter() && _card->getAmountInDeck() > 0) return State_Available;
    if (hasReachedDeployLimit()) return State_PlacementRestrictions;
    const auto* spell = dynamic_cast<const LogicMatchCard_Spell*>(_card.get());
    if (spell && !spell->CanUse()) return State_WaitCoolTime;
    if (!_card_deck->CanAddPoluation(_card->getTotalPopulation())) return State_NotEnoughPopulation;
    // Mana equal to the cost is enough: 3 of 3 passes, 2 of 3 does not.
    if (_brain->getMana().toInt() < _card->getTrainingCost()) return State_NotEnoughMana;
    return State_Available;
}

bool UICardDeck_ItemBase::hasReachedDeployLimit() const {
    // Holds for the player's own hand alone; a slot bound to another member's brain gives false.
    return _card->isCheckMaxCount() && _brain->getMemberID() == _match_client->getPlayerMemberID() &&
           getCheckPopuationMax() && !_card->canSpawnDeployCount();
}

void UICardDeck_ItemBase::OnUnlockingCompleted() {
    ShowUnlockEffect();
    const RefActor& face = *getRefActor();
    using namespace Const;
    if (!isAnyOf(face.type, {ActorType_Building, ActorType_Character, ActorType_Spell, ActorType_Artifact})) return;
    playActorVoice(face, ".join", node());
    playActorVoice(face, ".v_set", node());
    playHudSound("battle_card_on", node());
}

void UICardDeck_ItemBase::checkStateChangeSound(int previous) {
    // From the lock straight to available; a card that opens without enough mana stays silent
    // here.
    if (previous == State_Unlocking && _cur_state == State_Available &&
        getMatchType() == GameConst::MatchType::co_op_pve)
        playHudSound("pve_tier_open", node());
}

// ---- the looks of each state

void UICardDeck_ItemBase::ChangeState(int state) {
    switch (state) {
        case State_Unlocking:
            return SetState_Unlocking();
        case State_Available:
            return SetState_Available();
        case State_NotEnoughMana:
            return SetState_NotEnoughMana();
        case State_NotEnoughPopulation:
            return SetState_NotEnoughPopulation();
        case State_WaitCoolTime:
            return SetState_WaitCoolTime();
        case State_PlacementRestrictions:
            return SetState_PlacementRestrictions();
        case State_SpareCard:
            return SetState_SpareCard();
        case State_DrawCard:
            return SetState_DrawCard();
    }
}

void UICardDeck_ItemBase::SetState_Unlocking() {
    _interactable = false;
    image_icon->material = Const::Material_Grayscale;
    if (!IsSelected()) image_icon->color = color_unlocking;
    showBadges(false);
    setShown(gauge_mana, false);
    setShown(gauge_cooltime, false);
    // Two kinds of lock: the countdown text, or the mode lock, which hides the level too.
    // showLock() later tells them apart by which of the two is active.
    if (!tr_mode_lock || !_card->isLock_Mode()) return setShown(txt_unlock_remain_time, true);
    setShown(tr_mode_lock, true);
    if (txt_level) setShown(txt_level->node()->parent(), false);
}

void UICardDeck_ItemBase::SetState_Available() {
    showUnlocked(State_Available, nullptr, color_white, color_white);
    image_icon->color = color_white;
    if (!IsSelected()) showBadges(true);
    leaveModeLock();
}

void UICardDeck_ItemBase::SetState_NotEnoughMana() {
    showUnlocked(State_NotEnoughMana, Const::Material_Grayscale_Bright, color_red, color_population);
    gauge_mana->target->material = Const::Material_Grayscale_Bright;
    image_icon->color = color_under_gauge;
    showBadges(true);
    leaveModeLock();
}

void UICardDeck_ItemBase::SetState_NotEnoughPopulation() {
    showUnlocked(State_NotEnoughPopulation, Const::Material_Grayscale_Bright, color_white, color_red);
    if (!IsSelected()) {
        image_icon->color = color_white;
        showBadges(true);
    }
    leaveModeLock();
}

void UICardDeck_ItemBase::SetState_WaitCoolTime() {
    showUnlocked(State_WaitCoolTime, nullptr, color_red, color_population);
    image_icon->color = color_under_gauge;
    if (!IsSelected()) showBadges(true);
}

void UICardDeck_ItemBase::SetState_PlacementRestrictions() {
    showUnlocked(State_PlacementRestrictions, Const::Material_Grayscale_Bright, color_white, color_white);
    if (!IsSelected()) {
        image_icon->color = color_white;
        showBadges(true);
    }
    setShown(tr_mode_lock, false);
}

void UICardDeck_ItemBase::SetState_DrawCard() {
    showUnlocked(State_DrawCard, nullptr, color_white, color_white);
    image_icon->color = color_white;
    showBadges(false);
    setShown(tr_mode_lock, false);
}

// What all states but the locked one set.
void UICardDeck_ItemBase::showUnlocked(int state, const Shared<Material>& material, Color cost, Color population) {
    // Also where mana or population is lacking: of the looks set here, the locked one alone turns
    // touches off.
    _interactable = true;
    image_icon->material = material;
    if (txt_cost) txt_cost->color = cost;
    if (txt_population) txt_population->color = population;
    // Each of these is set from the state, so a gauge or countdown of the previous state can't
    // remain.
    setShown(gauge_mana, state == State_NotEnoughMana);
    setShown(gauge_cooltime, state == State_WaitCoolTime);
    setShown(txt_unlock_remain_time, state == State_WaitCoolTime);
}

void UICardDeck_ItemBase::showBadges(bool wanted) {
    if (!_card) return;
    setShown(tr_cost, wanted && _card->getTrainingCost() > 0);
    setShown(tr_population, wanted && _card->isOccupyPopulation() && getActivePopulation());
}

void UICardDeck_ItemBase::leaveModeLock() {
    // Goes on only where the mode lock was up: SetState_Unlocking() hid the level with it, and
    // RefreshLevelInfo() decides whether it comes back.
    if (!tr_mode_lock || !tr_mode_lock->active()) return;
    RefreshLevelInfo();
    setShown(tr_mode_lock, false);
}

// ---- gauges and numbers

void UICardDeck_ItemBase::UpdateGauge(bool update_now) {
    if (!_card) return;
    if (_cur_state == State_WaitCoolTime) {
        // The cast to a reference throws for another kind of card. It holds because CheckState()
        // gives State_WaitCoolTime to spells alone.
        const auto& spell = dynamic_cast<const LogicMatchCard_Spell&>(*_card);
        if (gauge_cooltime) gauge_cooltime->SetGauge(getCoolTimeRatio(spell), update_now);
        if (txt_unlock_remain_time) txt_unlock_remain_time->text = numberText(getCoolTimeSecond(spell));
    } else if (_cur_state == State_NotEnoughMana) {
        // Mana 1.5 against a cost of 4 gives 0.375. The cost is above zero here, since
        // CheckState() found mana that is not negative to be less than it.
        gauge_mana->SetGauge(_brain->getMana().toFloat() / static_cast<float>(_card->getTrainingCost()), update_now);
    } else if (_cur_state == State_Unlocking) {
        showLock();
    }
}

void UICardDeck_ItemBase::showLock() {
    if (txt_unlock_remain_time && txt_unlock_remain_time->node()->active()) {
        txt_unlock_remain_time->text = numberText(secondsLeft(_card->getUnlockRemainFrame()));
    } else if (tr_mode_lock && tr_mode_lock->active()) {
        const int condition = _card->getModeLockCondition();
        txt_mode_lock->text =
            condition == Const::MatchCard_ModeLock_State_Medusa ? uiText("HAND_PETRIFIED") : numberText(condition);
    }
}

void UICardDeck_ItemBase::showCountdown(int count) {
    setShown(txt_unlock_remain_time, count >= 1);
    if (txt_unlock_remain_time) txt_unlock_remain_time->text = numberText(count);
}

void UICardDeck_ItemBase::refreshCost() {
    if (txt_cost && _card) txt_cost->text = numberText(_card->getTrainingCost());
}

void UICardDeck_ItemBase::refreshArrangementCount() {
    if (!card() || !txt_arrangement_count || !txt_arrangement_count->node()->active()) return;
    constexpr Color green{0, 1, 0, 1};
    const int count = _card->getAmountInField(), most = getRefActor()->max_count;
    // With most at 3: 0 is white, 2 green, 3 red. A max_count of 0 means no limit, so it stays
    // green from 1 up and the text has no second number.
    txt_arrangement_count->color = count == 0                                             ? color_white
                                   : !getCheckPopuationMax() || most == 0 || count < most ? green
                                                                                          : color_red;
    txt_arrangement_count->text = getMatchType() == GameConst::MatchType::co_op_pve || most == 0
                                      ? numberText(count)
                                      : formatText("<size=17>{0}</size><color=#ffffffff>/{1}</color>", count, most);
}

void UICardDeck_ItemBase::refreshDeployCount() {
    if (!txt_deploy_count) return;
    const bool shown =
        IsSelected() && card() && _card->isCharacter() && getMatchType() == GameConst::MatchType::co_op_pve;
    setShown(txt_deploy_count, shown);
    if (shown) txt_deploy_count->text = formatText("x{0}", _card->getSpawnCount());
}

void UICardDeck_ItemBase::RefreshLevelInfo() {
    if (!txt_level || !card()) return;
    const bool shown = getActiveLevel() && !isAnyOf(_card->getRefId(), {Const::ActorID_Camp, Const::ActorID_Mine});
    setShown(txt_level->node()->parent(), shown);
    if (shown) RefreshLevelText();
}

void UICardDeck_ItemBase::RefreshLevelText() {
    if (!txt_level) return;
    // Noted here so that Check_n_Update_State() sees no difference until the next level.
    _card_level = _card->getLevel();
    // For Spell_Random the rarity of the real actor counts, since the level text depends on the
    // rarity.
    const auto& row = _card->getRefId() == Const::ActorID_Spell_Random ? _card->getRealRefActor() : getRefActor();
    txt_level->text =
        _card->isHero() ? numberText(_card_level) : StringManager::GetActorGrowthLevel(row->rarity, _card_level, 11);
}

bool UICardDeck_ItemBase::getActiveLevel() const {
    using namespace GameConst::MatchType;
    return LocalPref::getBoolPrivate(Const::PrefID_ShowEnemyLevel_New, true) &&
           isAnyOf(getMatchType(), {ranked, training, co_op_pve, guild_coop_pve});
}

bool UICardDeck_ItemBase::getActivePopulation() const {
    using namespace GameConst::MatchType;
    return !isAnyOf(getMatchType(), {tutorial, single_mode, co_op_pve, guild_raid}) &&
           !_brain->getMatchRoom().getUseDataType();
}

bool UICardDeck_ItemBase::getArrangementUI() const {
    using namespace GameConst::MatchType;
    // In these matches the number on the field takes the place of the population badge, which
    // getActivePopulation() turns off for the same cases.
    return _brain->getMatchRoom().getUseDataType() || isAnyOf(getMatchType(), {single_mode, guild_raid});
}

// ---- selection, first draw and effects

bool UICardDeck_ItemBase::IsSelected() const {
    return _select_state == UICardDeck2::card_state_select;
}

void UICardDeck_ItemBase::refreshSelectState() {
    _select_state = UICardDeck2::card_state_idle;
}

void UICardDeck_ItemBase::changeAnimationState(int state) {
    // Indexed by the card_state values, so the order must match theirs; at() throws on any other
    // value.
    static constexpr std::array triggers{"idle", "select_frame", "first_draw"};
    _select_state = state;
    setShown(_eff_select, IsSelected());
    if (!animator_base_select) return;
    animator_base_select->setTrigger(triggers.at(state));
    // The simulation has not moved, so the revision is raised by hand; without it the next frame
    // would skip CheckState() and miss State_DrawCard.
    if (state == UICardDeck2::card_state_first_draw)
        _card->addRevision();
    else
        refreshDeployCount();
}

void UICardDeck_ItemBase::productFirstDraw() {
    setShown(tr_blanked, true);
    changeAnimationState(UICardDeck2::card_state_first_draw);
}

// Steps of the first draw: 0 registers the slot with the hand, 1 puts it back to idle and lowers
// the hand's count by one.
void UICardDeck_ItemBase::OnAnimationProcess(int index) {
    if (!card()) return;
    if (index == 0) UICardDeck2::instance()->addFirstDrawedEffect(this);
    if (index != 1) return;
    changeIconSortingOrder(0);
    refreshSelectState();
    UICardDeck2::instance()->addFirstMoveCount(-1);
}

void UICardDeck_ItemBase::changeIconSortingOrder(int value) {
    if (const auto canvas = image_icon->node()->get<Canvas>()) canvas->order = value + 2;
}

void UICardDeck_ItemBase::OnStartAddEffect() {
    // The pivot stays hidden until OnAddEffectCompleted(), or until SetupBasic() shows it for a
    // card.
    setShown(tr_pivot, false);
    setShown(image_unlock, true);
}

void UICardDeck_ItemBase::OnAddEffectCompleted() {
    if (!card()) return;
    playHudSound("ui_snd_card_register_02", node());
    setShown(tr_pivot, true);
    setShown(image_unlock, false);
    UICardDeck2::instance()->removeTempMoveObj(_card->getRefId());
    UICardDeck2::instance()->showRandomEffect(this, false);
    flash(_eff_add);
    OnRegisterCardItem();
}

void UICardDeck_ItemBase::initEffects() {
    const int rarity = _card ? getRefActor()->rarity : 0;
    _eff_add = effectFor(eff_add, rarity);
    _eff_unlock = effectFor(eff_unlock, rarity);
    _eff_select = effectFor(eff_select, rarity);
}

void UICardDeck_ItemBase::hideEffect() {
    // All of them and not just the chosen three, since an earlier card may have picked those of
    // another rarity.
    for (const Effects* effects : {&eff_add, &eff_unlock, &eff_select})
        for (const Ref<Node>& effect : *effects) setShown(effect, false);
}

void UICardDeck_ItemBase::ShowUnlockEffect() {
    flash(_eff_unlock);
}

void UICardDeck_ItemBase::flash(Ref<Node> effect) {
    // The routine that hides the effect again runs on this slot, so nothing is lit while its node
    // is inactive in the scene.
    if (!effect || !node()->activeInScene()) return;
    effect->setActive(true);
    start(this, hideEffectLater(effect));
}

void UICardDeck_ItemBase::PlayActorAudio(const RefActor& ref_card, const std::string& name) {
    PlayActorAudio(ref_card, nameHash(name));
}

void UICardDeck_ItemBase::PlayActorAudio(const RefActor& ref_card, int id) {
    if (!_match_client) return;
    // The data comes through a callback that may bring none. It captures the id alone, so it
    // doesn't depend on the slot still being there.
    _match_client->getActorFactory()->getSourceActorData(ref_card.actor_data, [id](Ref<ActorData> data) {
        if (const auto clip = data ? data->PickAudioClip(id) : nullptr) SoundControl::PlayUISound(clip);
    });
}

// ---- touches

Ref<Node> UICardDeck_ItemBase::GetHitObject() const {
    return image_icon ? image_icon->node() : nullptr;
}

void UICardDeck_ItemBase::OnPointerDown() {
    if (_lock_event || !UITargetLock::RectangleContainsScreenPoint() || !_interactable) return;
    // Saved at the first press and kept: reading the scale again before a release would shrink it
    // further, 0.95 * 0.95 = 0.9025.
    if (!std::exchange(pivot_or_scale_saved, true)) pivot_or_scale = tr_pivot->scale();
    tr_pivot->setScale(pivot_or_scale * pressed_scale);
}

void UICardDeck_ItemBase::OnPointerUp() {
    // _interactable isn't asked, so a card that became locked under the finger still gets its size
    // back.
    if (!_lock_event && pivot_or_scale_saved) tr_pivot->setScale(pivot_or_scale);
}

void UICardDeck_ItemBase::OnClick() {
    if (_lock_event || !_match_client) return;
    if (_click_handler && IsInteractable()) {
        if (!UITargetLock::RectangleContainsScreenPoint()) return;
        auto handler = _click_handler;  // which may put another in its place
        handler();
    }
    // A click also reaches the tutorial where there is no handler or the card isn't interactable;
    // a touch outside the target area with a handler has returned before.
    const auto reporter = node()->get<UITutorialHandler>();
    if (UITutorial_TEST::instance()->is_start_step() && reporter && reporter->enabled() && reporter->t_enabled)
        UITutorial_TEST::instance()->OnClickTargetButton(node());
}

void UICardDeck_ItemBase::SetLockForTutorial() {
    image_icon->material = Const::Material_Grayscale;
    // Bars press, release and click, and lets onFrame() shade the icon. Setup() clears it too.
    _lock_event = true;
}

void UICardDeck_ItemBase::UnlockForTutorial() {
    image_icon->material = nullptr;
    _lock_event = false;
}

bool needsTarget(const Shared<LogicMatchHeroSkill>& skill) {
    return skill && skill->getRefSkill()->need_target;
}

UICardDeck_ItemWithTooltip::~UICardDeck_ItemWithTooltip() = default;

void UICardDeck_ItemWithTooltip::OnPointerDown() {
    UICardDeck_ItemBase::OnPointerDown();
    if (hasTooltipNow()) UICardDeck_Item_Tooltip::instance()->Setup(this);
}

void UICardDeck_ItemWithTooltip::OnPointerUp() {
    UICardDeck_ItemBase::OnPointerUp();
    UICardDeck_ItemWithTooltip::OnDrag();
}

// Also where the card has been locked under the finger. The tooltip of a slot that the tutorial holds is the tutorial's.
void UICardDeck_ItemWithTooltip::OnDrag() {
    if (hasTooltipNow() || !_lock_event) UICardDeck_Item_Tooltip::instance()->StartHide();
}

// ---- what others read

int UICardDeck_ItemBase::getMatchType() const {
    return _match_client ? _brain->getMatchType() : 0;
}

int UICardDeck_ItemBase::getRefId() const {
    return getRefActor()->id;
}

const Row<RefActor>& UICardDeck_ItemBase::getRefActor() const {
    // There must be a card: neither this nor the accessors below that go through card() test for
    // it.
    return card()->getRefActor();
}

Row<RefActorBasePower> UICardDeck_ItemBase::getRefActorBasePower() const {
    return card()->getRefActorBasePower();
}

std::string UICardDeck_ItemBase::getCardName() const {
    return cardHelper().getName(*card());
}

int UICardDeck_ItemBase::getCardLevel() const {
    return card()->getLevel();
}

int UICardDeck_ItemBase::getCardGrowthLevel() const {
    return card()->getGrowthLevel();
}

int UICardDeck_ItemBase::getCurrentTier() const {
    return card()->getCurrentTier();
}

std::string UICardDeck_ItemBase::getGrowthLevelString(const LogicMatchCard& card) {
    return StringManager::GetActorGrowthLevel(card.getRefActor()->rarity, card.getLevel());
}

float UICardDeck_ItemBase::getCoolTimeRatio(const LogicMatchCard_Spell& card) {
    const auto whole = static_cast<float>(card.getCoolTime());
    // The share that has passed: 200 in all with 50 left gives 0.75. A spell without a cool time
    // gives 0, which also avoids the division.
    return whole > 0 ? std::clamp((whole - static_cast<float>(card.getRemainCoolTime())) / whole, 0.0f, 1.0f) : 0;
}

int UICardDeck_ItemBase::getCoolTimeSecond(const LogicMatchCard_Spell& card) {
    return secondsLeft(card.getRemainCoolTime());
}

float UICardDeck_ItemBase::getCoolTimeRatio(const LogicMatchHeroSkill& skill) {
    return skill.getCoolTimeRatio();
}

float UICardDeck_ItemBase::getSingleStackCoolTimeRatio(const LogicMatchHeroSkill& skill) {
    // Full as soon as one stack is ready, even if the next is still charging.
    return skill.getStackCount() >= 1 ? 1 : skill.getCoolTimeRatio();
}

int UICardDeck_ItemBase::getCoolTimeSecond(const LogicMatchHeroSkill& skill) {
    return secondsLeft(skill.getRemainCoolTime());
}

}  // namespace tarnhold
