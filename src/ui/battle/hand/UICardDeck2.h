/*
 * Declares the player's hand, whose work is split between building and touches on one side and the
 * movement of cards on the other. In each frame it compares the deck's counters with the ones it
 * last saw and rebuilds slots only after a change. Two flags hold these updates back while cards
 * move by themselves, and the change is picked up once they clear. The slots in _list_deck_item,
 * _hit_map and _item_cur_selected are shared objects from a cache, so they must be changed
 * together.
 */
#pragma once

#include <deque>
#include <unordered_map>

#include "engine/picture/Screen.h"
#include "ui/battle/hand/CardFlight.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// The player's hand: the row of cards, the hero and its commands, the built-in cards and the castle's upgrade. It
// follows the deck by its counters, keeps one slot selected, and tells the field's input what lies under a finger.
class UICardDeck2 : public UISingletonBattle<UICardDeck2> {
public:
    // States for a slot's changeAnimationState; select sets the second, and deselecting goes back
    // to idle.
    static constexpr int card_state_idle = 0, card_state_select = 1, card_state_first_draw = 2;
    using Slot = Ref<UICardDeck_ItemBase>;
    using EmptySlot = Ref<UICardDeck_Item_Unlock>;

    // Patterns for the slots of the row, for moving cards and for abilities. They stay hidden, and
    // copies are made from them.
    Ref<UICardDeck_Item_Unlock> item_source_unlock;
    Ref<UICardDeck_Item_Character> item_source_character;
    Ref<UICardDeck_Item_Construct> item_source_construct;
    Ref<UICardDeck_Item_Spell> item_source_spell;
    Ref<UICardDeck_Item_SkillUpgrade> item_source_artifact;
    Ref<UICardDeck_Item_AddEffect> item_source_move;
    Ref<UICardDeck_Item_Ability> item_source_ability;

    // Slots that exist once and are set up again for each match, unlike those of the row.
    Ref<UICardDeck_Item_Hero> item_hero;
    Ref<UICardDeck_Item_HeroSkill> item_hero_skill;
    Ref<UICardDeck_Item_FocusMap> item_focus_map;
    Ref<UICardDeck_Item_Defense> item_return;
    Ref<UICardDeck_Item_Spell> item_match_spell;
    Ref<UICardDeck_Item_Upgrade> item_tier_upgrade;
    Ref<UICardDeck_Item_Construct> item_builtin_camp, item_builtin_mine;
    // In co-op, the card one past the used slots of the deck, which moves into the row next.
    Ref<UICardDeck_Item_Waiting> item_waiting_card;
    Ref<UICardDeck_Btn_Ability> item_btn_ability;
    Ref<UICardDeck_Item_RandomEffect> item_random_effect;
    Ref<UIBattleAIHelper> battle_ai_helper;

    // tr_random_spell_effect moves from slot to slot, so giveBack has to detach it before a slot
    // returns to the cache.
    Ref<Node> tr_deck_root, tr_ability_root, tr_random_spell_effect, root_start_fight;
    Ref<HorizontalGroup> hlg_deck_board;
    Ref<Animator> animator_mine_item, animator_camp_item, animator_card_deck;
    float first_drawed_delay = 0.5f;  // between two cards

    UIMoveToObj::MovetoParam move_param{.speed = 2.5f, .gravity_x = 0.6f, .gravity_y = 0.3f};

    // ---- a match
    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    // 1 it comes, and lets the match begin; 2 it leaves; 3 the hero's frame
    void PlayUIAnimation(int index);
    void OnAnimationProcess(int index);
    void onFrame() override;
    void onTownHallUpgradeStart(int tier);
    void refreshLevelInfo();

    // ---- touches
    void onClickItem(Slot slot);
    // A tap on an empty slot: selectUnlock with a sound.
    void onClickUnlock(EmptySlot slot);
    void selectUnlock(EmptySlot slot);
    void refreshSelectItemState();
    // This and the next two all deselect in the same way; they differ only in who calls them.
    void ForceClearSelectedItem() { refreshSelectItemState(); }
    void deselectAll() { refreshSelectItemState(); }
    void onCloseUnlockBoard() { refreshSelectItemState(); }
    void refreshUnlockClickHandler();
    void OnClickTownHall();
    void OnClickSelectAbility();
    void LockDeckCardEvent(bool block);

    Slot item_cur_selected() const { return _item_cur_selected; }
    // Gives the slot belonging to the first hit that is known, or none.
    Slot findRayCastHit(const std::vector<engine::Hit>& hits) const;
    bool showMineEffect() const;
    // While cards move by themselves, nothing is selected, dragged or replaced.
    bool getUpdateLockDeckState() const { return _move_waiting_product || _first_move_product; }
    // By BattleHud::mine_slot and camp_slot.
    void StartAttentionEffect(int type);

    // ---- cards that come into the row
    void setPosCurrentUnlockSlot(Float3 pos, int target_slot_index);
    void showRandomEffect(Slot slot, bool unlock_slot);
    // Makes the flights forget the card with this id.
    void removeTempMoveObj(int ref_id) { _flights.forget(ref_id); }
    // Adds to the number of first cards still moving; at zero or below, the row follows the deck
    // again.
    void addFirstMoveCount(int value);
    void addFirstDrawedEffect(Slot slot);
    void deletePsFirstEffect();
    void processMoveWaitingCardItem(const Shared<LogicEvent>& event);
    void moveCompleteWaitingCard();

    // ---- the row
    int deck_item_count() const { return static_cast<int>(_list_deck_item.size()); }
    int config_deck_count() const { return _config_deck_count; }
    // True from the setup of a co-op match until its first cards begin to be drawn.
    bool coop_first_draw() const { return _coop_first_draw; }
    // One past the row is the match spell.
    Slot getDeckItem(int index) const;
    // A card that isn't in the row gives -1 and so no slot.
    Slot getDeckItemFromRefID(int ref_id) const { return getDeckItem(getSlotIndex(ref_id)); }
    Slot getDeckBuiltInItem(int ref_id) const;
    int getSlotIndex(int card_ref_id) const;  // -1: not in the row
    EmptySlot getFirstEmptySlot() const;
    int getFirstEmptySlotIndex() const;
    std::vector<EmptySlot> getEmptySlotList() const;
    std::vector<Slot> getSlotsByTier(int tier) const;
    int getUnlockedSlotCountByTier(int tier) const;
    int getTierUnitAmount(int tier) const;

    FIELDS(UICardDeck2, item_source_unlock, item_source_character, item_source_construct, item_source_spell,
           item_source_artifact, item_source_move, item_source_ability, item_hero, item_hero_skill, item_focus_map,
           item_return, item_match_spell, item_tier_upgrade, item_builtin_camp, item_builtin_mine, item_waiting_card,
           item_btn_ability, item_random_effect, battle_ai_helper, tr_deck_root, tr_ability_root,
           tr_random_spell_effect, root_start_fight, hlg_deck_board, animator_mine_item, animator_camp_item,
           animator_card_deck, first_drawed_delay)
    BUTTONS(UICardDeck2, OnClickTownHall, OnClickSelectAbility)
    CALLS(UICardDeck2, OnAnimationProcess, deletePsFirstEffect, moveCompleteWaitingCard, _changeStateMoveProduct)
    CUES("start: 3; increase_pop: 1")

private:
    using Card = Shared<LogicMatchCard>;

    // Sets the brain and deck pointers, so it has to run before the other setup methods.
    void resetForMatch();
    void setupByMatchType();
    void setupCoop();
    void _refresh_BuiltinDeck();
    void _prepare_Deck();
    Slot _createDeckItem(const Card& card);
    EmptySlot createEmptyItem(int slot_index);
    void _replaceDeckItem(int slot_index, const Card& card);
    // The way to change a position in a filled row; it also updates hit map, selection and order
    // on screen.
    void putInRow(int slot_index, Slot slot);
    void giveBack(Slot slot);
    // With by_tap false the slot can be found under a finger but doesn't react to a tap.
    void makeSelectable(Slot slot, bool by_tap = true);
    void addToHitMap(Slot slot);
    void onClickReturn();
    bool isCoop() const;

    void _update_Deck();
    void addCard(int slot_index, const Card& card, bool at_random);
    void onViewChanged();
    void showMatchSpell();
    void _update_Ability();
    void giveBackArrivalEffect();
    void select(Slot slot);
    void _changeRandomCard();
    void _changeStateMoveProduct();
    void revealRandomSpell(Slot slot, const LogicMatchCard& card);

    Routine getReady();
    Routine showRandomEffectLater(Slot slot);
    Routine flyCardIn(Slot slot);
    Routine drawFirstCards();
    Routine changeRandomSpell(Slot slot, Shared<Sprite> picture);

    // These belong to the current match and are fetched anew in resetForMatch. The ability manager
    // may be null and is tested before use.
    Ptr<LogicMatchBrain> _player_brain;
    Ptr<LogicMatchCardDeck> _player_card_deck;
    Ptr<LogicMatchAbilityManager> _player_ability_manager;
    // Last counters seen. The first tells of a change to the deck, the second of a changed view,
    // in which filled slots are replaced too.
    int _card_deck_revision = -1, _card_view_revision = -1, _ability_revision = -1;

    int _config_deck_count = 0;
    std::vector<Slot> _list_deck_item;  // by view index
    std::vector<Ref<UICardDeck_Item_Ability>> _list_ability_item;
    // From the node a touch can hit to its slot. Entries are removed when a slot is given back.
    std::unordered_map<Ref<Node>, Slot> _hit_map;
    Slot _item_cur_selected;

    bool _move_product = true;  // a new card flies in from the unlock board
    // Where a new card starts from or heads for is handed to CardFlights with this;
    // setPosCurrentUnlockSlot sets it beforehand.
    Float3 _unlock_target_pos;
    // The position whose new card is drawn at random, or -1. showRandomEffect resets it once the
    // effect has been set up.
    int _random_slot_index = -1;
    CardFlights _flights;

    // The last two lock the row: one during the first draw, the other while a waiting card moves
    // in or its random spell is revealed.
    bool _coop_first_draw = false, _first_move_product = false, _move_waiting_product = false;
    int _first_move_count = 0;
    // Effects of the first draw, oldest first, as the delayed call that removes them can't say
    // which one it means.
    std::deque<Ref<Node>> _queue_ps;
    // Slot the waiting card is flying to; null when no such move is under way.
    Slot _move_target;
    Ref<Node> _ps_move_card;
};

}  // namespace tarnhold
