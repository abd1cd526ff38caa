/*
 * Holds what the slots of the battle hand have in common, as steps that a kind of slot can replace
 * one by one. CheckNeedUpdate tells whether something watched has moved, CheckState picks a state
 * number, ChangeState turns that number into looks, and UpdateGauge renews gauge and countdown.
 * Overrides of these steps read _brain and _cur_state, so SetupMatchData has to bind the match
 * before they run. Whether the slot is selected is tracked apart from its state. The tooltip layer
 * at the end makes taps obey the event lock and lets a kind of slot decide when its tooltip may
 * show.
 */
#pragma once

#include <functional>

#include "ui/battle/Forward.h"

namespace tarnhold {

// One card of the player's hand. It watches the counters of card, deck and brain, and shows whether the card can be
// played now, or why not.
class UICardDeck_ItemBase : public Component {
public:
    // _cur_state starts at 0, which is none of these. A subclass may number its states afresh: the
    // defense slot uses 1 and 2 for return and cancel, so read state() with the constants of the
    // slot's own class.
    static constexpr int State_Unlocking = 1, State_Available = 2, State_NotEnoughMana = 3,
                         State_NotEnoughPopulation = 4, State_WaitCoolTime = 5, State_PlacementRestrictions = 6,
                         State_SpareCard = 7, State_DrawCard = 8;
    static constexpr Color color_population = Color::fromBytes(235, 208, 111), color_unlocking{1, 1, 1, 0.5f},
                           color_under_gauge{0.4f, 0.4f, 0.4f, 1}, color_barred{0.45f, 0.45f, 0.5f, 1}, color_white{},
                           color_red{1, 0.42f, 0.37f, 1};
    using Card = Shared<LogicMatchCard>;
    using Effects = std::vector<Ref<Node>>;  // for ordinary cards, then for legends

    // Pure, so that only subclasses can be created. It still needs a definition, because the
    // destructor of a subclass calls it.
    ~UICardDeck_ItemBase() override = 0;

    // A slot with the usual looks needs these; all further ones may be none.
    Ref<Node> tr_pivot, tr_cost;
    Ref<Image> image_icon;
    Ref<UICardDeck_Item_Gauge> gauge_mana;

    Ref<UICardDeck_Item_Gauge> gauge_cooltime;
    Ref<Image> image_unlock, image_card_frame;
    Ref<Text> txt_cost, txt_population, txt_unlock_remain_time, txt_arrangement_count, txt_deploy_count, txt_mode_lock;
    Ref<Text> txt_level;  // its parent is the badge
    Ref<Node> tr_population, tr_mode_lock, tr_blanked;
    Effects eff_unlock, eff_add, eff_select;
    Ref<Animator> animator_base_select;

    // ---- for the hand
    virtual void Setup(const Card& card);
    // Defense and command slots override this with nothing, so they must not depend on anything
    // that is set here.
    virtual void SetupBasic(const Card& card);
    // There is room for one handler, and a new one replaces the last. The unlock-card slot
    // installs its own during Setup, so a handler set before that is lost.
    virtual void SetClickHandler(std::function<void()> handler) { _click_handler = std::move(handler); }
    // By UICardDeck2::card_state_...
    virtual void changeAnimationState(int state);
    virtual void productFirstDraw();
    void OnStartAddEffect();
    void OnAddEffectCompleted();
    void RefreshLevelInfo();
    void refreshArrangementCount();
    void CheckDefaultSpell();
    void changeIconSortingOrder(int value);
    virtual bool IsInteractable() const { return _interactable; }
    virtual Ref<Node> GetHitObject() const;

    // Leaves _interactable alone. IsInteractable of this class ignores the lock, the tooltip layer
    // obeys it, and character and defense slots override that to ignore it again.
    void SetLockEvent(bool lock) { _lock_event = lock; }
    void SetLockUpdate(bool lock) { _lock_update = lock; }
    // Writes the same flag as the state steps. In defense and command slots the next ChangeState
    // overwrites it, so the block does not outlast that.
    void SetCustomSelectLock(bool block) { _interactable = !block; }
    void SetLockForTutorial();
    void UnlockForTutorial();

    // ---- what it shows; the card is none once its match is over
    Card card() const { return _match_client ? _card : nullptr; }
    int state() const { return _cur_state; }
    bool IsSelected() const;
    bool is_unlock_complete() const { return !_wait_unlock; }
    bool getViewIndexChageState() const { return static_cast<bool>(card()); }
    Ref<MatchClient> getMatchClient() const { return _match_client; }
    int getMatchType() const;
    int getRefId() const;  // of what the card stands for now
    const Row<RefActor>& getRefActor() const;
    Row<RefActorBasePower> getRefActorBasePower() const;
    std::string getCardName() const;
    int getCardLevel() const;
    int getCardGrowthLevel() const;
    // Needs a card and a running match, because the result of card() is dereferenced.
    std::string getCardGrowthLevelString() const { return getGrowthLevelString(*card()); }
    int getCurrentTier() const;
    bool getActivePopulation() const;

    static std::string getGrowthLevelString(const LogicMatchCard& card);
    static float getCoolTimeRatio(const LogicMatchCard_Spell& card);
    static int getCoolTimeSecond(const LogicMatchCard_Spell& card);
    static float getCoolTimeRatio(const LogicMatchHeroSkill& skill);
    static float getSingleStackCoolTimeRatio(const LogicMatchHeroSkill& skill);
    // Defense and focus-map slots pass this to showCountdown, so a result of 0 takes the number
    // off the slot.
    static int getCoolTimeSecond(const LogicMatchHeroSkill& skill);

    virtual void PlayActorAudio(const RefActor& ref_card, const std::string& name);
    virtual void PlayActorAudio(const RefActor& ref_card, int id);

    // ---- from the engine
    void onFrame() override;
    virtual void OnPointerDown();
    virtual void OnPointerUp();
    virtual void OnDrag() {}
    virtual void OnClick();
    // The first draw: 0 the card turns up, 1 it lies in its place.
    void OnAnimationProcess(int index);

    FIELDS(UICardDeck_ItemBase, tr_pivot, tr_cost, image_icon, gauge_mana, gauge_cooltime, image_unlock,
           image_card_frame, txt_cost, txt_population, txt_unlock_remain_time, txt_arrangement_count, txt_deploy_count,
           txt_mode_lock, txt_level, tr_population, tr_mode_lock, tr_blanked, eff_unlock, eff_add, eff_select,
           animator_base_select)
    CALLS(UICardDeck_ItemBase, OnPointerDown, OnPointerUp, OnDrag, OnClick, OnAnimationProcess, OnAddEffectCompleted)
    CUES("first_draw: 0 1")

protected:
    // Overrides call this first and read _brain straight after, so the brain has to be bound when
    // it returns.
    virtual void SetupMatchData(const Card& card);
    void bindBrain(LogicMatchBrain& brain);
    MatchClientCardHelper& cardHelper() const;

    virtual void Check_n_Update_State();
    // An override has to take all the revisions it watches in one call. If it stopped at the first
    // difference, the others would stay behind and report a change again next time.
    virtual bool CheckNeedUpdate();
    virtual int CheckState();
    // The defense and command overrides neither call this version nor store the number, so they
    // count on _cur_state being written elsewhere, before UpdateGauge reads it.
    virtual void ChangeState(int state);
    virtual void UpdateGauge(bool update_now);
    virtual void checkStateChangeSound(int previous);
    // Of card, brain and deck.
    bool takeCardRevisions();

    virtual void SetState_Unlocking();
    virtual void SetState_Available();
    virtual void SetState_NotEnoughMana();
    virtual void SetState_NotEnoughPopulation();
    virtual void SetState_WaitCoolTime();
    virtual void SetState_PlacementRestrictions();
    // The qualified call bypasses virtual dispatch: a subclass that overrides
    // SetState_PlacementRestrictions keeps these looks for a spare card unless it overrides this
    // too.
    virtual void SetState_SpareCard() { UICardDeck_ItemBase::SetState_PlacementRestrictions(); }
    virtual void SetState_DrawCard();

    virtual void refreshCost();
    virtual void RefreshLevelText();
    // Hidden below 1.
    void showCountdown(int count);
    virtual bool getActiveLevel() const;
    virtual bool getArrangementUI() const;
    virtual bool getCheckPopuationMax() const { return UICardDeck_ItemBase::getArrangementUI(); }

    virtual void refreshSelectState();
    virtual void OnUnlockingCompleted();
    virtual void ShowUnlockEffect();
    virtual void hideEffect();
    virtual void initEffects();
    virtual void OnRegisterCardItem() {}
    virtual void OnDropUseCardItem() {}

    // What follows it is good while this is.
    Ref<MatchClient> _match_client;
    Card _card;
    Ptr<LogicMatchBrain> _brain;
    Ptr<LogicMatchCardDeck> _card_deck;
    int _card_revision = 0, _player_revision = 0, _card_deck_revision = 0;

    Ref<Node> _eff_unlock, _eff_add, _eff_select;
    // Two separate sets of numbers: _cur_state holds a State_ value, while _select_state is
    // compared with the card states of UICardDeck2.
    int _cur_state = 0, _select_state = 0, _card_level = 0;
    // With _interactable false at first, a slot refuses taps until a state step or
    // SetCustomSelectLock(false) sets it.
    bool _wait_unlock = false, _interactable = false, _lock_update = false, _lock_event = false;

private:
    void showFace(const Shared<Sprite>& sprite);
    void showBadges(bool wanted);
    void showUnlocked(int state, const Shared<Material>& material, Color cost, Color population);
    void showLock();
    void leaveModeLock();
    void refreshDeployCount();
    void flash(Ref<Node> effect);
    bool hasReachedDeployLimit() const;

    std::function<void()> _click_handler;
    bool pivot_or_scale_saved = false;
    Float3 pivot_or_scale;
};

// Only such a skill is selected by a tap; the others are used by it.
bool needsTarget(const Shared<LogicMatchHeroSkill>& skill);

// A slot that shows the tooltip while a finger rests on it.
class UICardDeck_ItemWithTooltip : public UICardDeck_ItemBase {
public:
    ~UICardDeck_ItemWithTooltip() override = 0;

    bool IsInteractable() const override { return _interactable && !_lock_event; }
    void OnPointerDown() override;
    void OnPointerUp() override;
    void OnDrag() override;

protected:
    // Ability and defense slots answer true even under the event lock; a character slot also asks
    // for _interactable.
    virtual bool hasTooltipNow() const { return !_lock_event; }
};

}  // namespace tarnhold
