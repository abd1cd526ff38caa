/*
 * Declares a battle hand: a row of card slots, the built-in items beside it, the views for a
 * selected item and the castle's hp display. Touch handlers receive the slot they concern, and one
 * slot at a time is held as the current selection. Private helpers take a card, with a position or
 * a parent node, and work on the row kept in item_list. UIMatchStatus reaches this object through
 * instance() to close the single mode tips.
 */
#pragma once

#include "ui/battle/hand/CardFlight.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Declaring these two is enough here, because the class holds them through Ref. Code that calls
// into them needs their own headers, as UIMatchStatus.cpp does for the tips.
class UIOpponentDeck;
class UISingleModeTips;

// By their place in the hand, then in the deck; a missing card comes last.
struct CompareMatchCardViewIndex {
    // The standard sorts need a strict order, so a card compared with itself, or two missing cards
    // compared with each other, must give false.
    bool operator()(const Shared<LogicMatchCard>& a, const Shared<LogicMatchCard>& b) const;
};

// The hand that UICardDeck2 has replaced. It is prepared for each match, but nothing shows it, and the field's input
// doesn't ask it.
class UICardDeck : public UISingletonBattle<UICardDeck> {
public:
    using Slot = Ref<UICardDeck_ItemBase>;
    using EmptySlot = Ref<UICardDeck_Item_Unlock>;
    using Card = Shared<LogicMatchCard>;
    // The comparator has no state, so this one constant can serve every sort.
    static constexpr CompareMatchCardViewIndex compare_card_coop{};

    Ref<UICardDeck_Item_Character> item_source_character;
    Ref<UICardDeck_Item_Construct> item_source_construct;
    Ref<UICardDeck_Item_Spell> item_source_spell;
    Ref<UICardDeck_Item_SkillUpgrade> item_source_skill_upgrade;
    Ref<UICardDeck_Item_Unlock> item_source_unlock;
    Ref<UICardDeck_Item_AddEffect> add_effect_source;
    Ref<UICardDeck_HammerEffect> hammer_effect_source;

    Ref<UICardDeck_Item_Hero> item_hero;
    Ref<UICardDeck_Item_HeroSkill> item_hero_skill;
    Ref<UICardDeck_Item_FocusMap> item_focus_map;
    Ref<UICardDeck_Item_Spell> default_spell_item;
    std::array<Ref<UICardDeck_Item_Construct>, 2> arr_item_builtin;  // mine, camp
    Ref<UICardDeck_Item_Upgrade> item_upgrade;
    Ref<UICardDeck_Item_RandomEffect> random_effect;

    Ref<UICardDeck_Item_Character_Selected> item_selected_character;
    Ref<UICardDeck_Item_Construct_Selected> item_selected_construct;
    Ref<UICardDeck_Item_Unlock_Selected> item_selected_unlock;
    Ref<UICardDeck_Item_Hero_Selected> item_selected_hero;
    Ref<UICardDeck_Item_Spell_Selected> item_selected_spell;
    Ref<UICardDeck_Item_SkillUpgrade_Selected> item_selected_skill_upgrade;

    Ref<Node> item_root, item_builtin_root, temp_root, eff_random_spell;
    Ref<Node> rt_deck_board, rt_hero_board, rt_hero_board_base, rt_btn_return, rt_mana_base_3v3, rt_effect_outline;
    Ref<Node> rt_pop_root, rt_pop_base, rt_pop_count_root, tr_waiting_root;
    std::vector<Ref<Node>> array_tr_text;  // for maps with side castles
    Ref<Node> castle_info_root;
    Ref<Image> gauge_castle_hp;
    Ref<Text> text_castle_hp;
    std::vector<Shared<Sprite>> sprite_slot_tier;
    std::vector<Ref<UIOpponentDeck>> arr_team_deck;
    // Public because UIMatchStatus::HidePopups asks it directly whether it is open before hiding
    // it.
    Ref<UISingleModeTips> single_mode_tips;
    Ref<Animator> animator_mine_item, animator_camp_item, animator_hit_castle, animator_hero_skill;

    // A nested type held by value, so UIMoveToObj must be fully defined before this line; a
    // forward declaration would not compile.
    UIMoveToObj::MovetoParam move_param;

    // ---- a match
    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    // As that of UICardDeck2.
    void PlayUIAnimation(int index);
    void OnAnimationProcess(int index);
    void onFrame() override;
    void OnTownHallUpgradeStart(int tier);
    void OnHitCastle();
    void StartAttentionEffect(int type);
    void RefreshLevelInfo();
    void RefreshCastleHpGauge();

    // ---- touches
    void OnClickItem(Slot slot);
    void OnClickUnlock(EmptySlot slot);
    void SelectUnlock(EmptySlot slot);
    void OnClickTownHall();
    void DeselectAll();
    // Clears the pointer and nothing else. The views of the selected item are untouched by this,
    // so hiding them is a separate step.
    void ResetSelectedSlot() { _cur_selected = nullptr; }
    void HideAllSelected();
    // Null once ResetSelectedSlot has run, so callers have to test it before use.
    Slot cur_selected() const { return _cur_selected; }

    // ---- the row
    int ConfigDeckCount() const { return _config_deck_count; }
    // The key is the card's ref id, so two cards that share an id can't be told apart through it.
    int GetSlotIndex(int card_ref_id) const;
    void getCardList(std::vector<Card>& list) const;
    Slot ReplaceDeckItem(int position, const Card& card);
    void ShowRandomEffect(Slot slot, bool casual_option);
    // The deck's counter tells of these already.
    void OnAddDeckItem(const Card&) {}
    void OnAddDeckItemRandom(const Card&) {}

    // A new public node or widget has to be added to this list as well as declared above.
    // move_param and the private state are not listed.
    FIELDS(UICardDeck, item_source_character, item_source_construct, item_source_spell, item_source_skill_upgrade,
           item_source_unlock, add_effect_source, hammer_effect_source, item_hero, item_hero_skill, item_focus_map,
           default_spell_item, arr_item_builtin, item_upgrade, random_effect, item_selected_character,
           item_selected_construct, item_selected_unlock, item_selected_hero, item_selected_spell,
           item_selected_skill_upgrade, item_root, item_builtin_root, temp_root, eff_random_spell, rt_deck_board,
           rt_hero_board, rt_hero_board_base, rt_btn_return, rt_mana_base_3v3, rt_effect_outline, rt_pop_root,
           rt_pop_base, rt_pop_count_root, tr_waiting_root, array_tr_text, castle_info_root, gauge_castle_hp,
           text_castle_hp, sprite_slot_tier, arr_team_deck, single_mode_tips, animator_mine_item, animator_camp_item,
           animator_hit_castle, animator_hero_skill)
    BUTTONS(UICardDeck, OnClickTownHall)
    CALLS(UICardDeck, OnAnimationProcess)
    CUES("increase_pop: 1")

private:
    void UpdateBuiltinDeck();
    void PrepareDeck();
    void RemoveAll();
    void SetUIPos();
    void setupAllies();
    void layOutByMatchType();
    void showDefaultSpell(const Card& card);
    void UpdateDeck();
    void addCard(int position, const Card& card, bool at_random);
    void UpdateModeDeck();
    Slot createDeckItem(const Card& card, Ref<Node> parent);
    void makeSelectable(Slot slot, bool by_tap = true);
    void animateHeroFrames();
    bool isTeamMatch() const;

    Ptr<LogicMatchBrain> _brain;
    Ptr<LogicMatchCardDeck> _card_deck;
    // Slots are held by their common base, so one row can mix characters, constructs, spells and
    // empty places.
    std::vector<Slot> item_list;
    Slot _cur_selected;
    // Held by value, which is why CardFlight.h is included above and not just declared.
    CardFlights _flights;
    // Slot 0 is a real position, so -1 stands for no slot in _random_slot_index, and a revision of
    // -1 differs from a count that starts at 0.
    int _card_deck_revision = -1, _config_deck_count = 0, _random_slot_index = -1;
};

}  // namespace tarnhold
