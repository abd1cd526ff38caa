/*
 * Declares the window shown before a raid battle, the editor for its deck, and the card place that
 * both use six of. The deck window keeps the map row of its stage and hands the slot id to the
 * editor, which loads, changes and saves the deck of that slot. The two share no deck in memory: a
 * change reaches the deck window only through the saved deck. Both must be opened by the Show that
 * takes an argument.
 */
#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class SelectDeckView;
class UICardStatSlot;
class UIGuildHuntingStage;
struct CardItem;
struct RefGuildMatchRaidBoss;
struct RefGuildMatchRaidMap;

// A place of a raid deck. All parts but the icon may be none.
class GuildHuntingCardSlot : public Component {
public:
    Ref<Image> board, icon, icon_type;
    Ref<Node> root_level, root_available, selected_frame, tr_effect, ready_effet, replace_effet;
    Ref<Text> txt_level, txt_available;

    Shared<CardItem> card_item;

    // A null card is valid input and empties the place.
    virtual void Setup(const Shared<CardItem>& card);
    void MakeEmpty();
    // The card itself is the state: a place is empty exactly when card_item is null, whatever its
    // images show.
    bool is_empty() const { return !card_item; }
    // The frame holds the state, so a place without one is never selected, even after
    // set_is_selected(true).
    bool is_selected() const { return selected_frame && selected_frame->active(); }
    void set_is_selected(bool selected);
    void ShowReadyEffect(bool shown);
    void ShowReplaceEffect(bool shown);
    void ShowdEffectOnce(float duration);

    FIELDS(GuildHuntingCardSlot, board, icon, icon_type, root_level, root_available, selected_frame, tr_effect,
           ready_effet, replace_effet, txt_level, txt_available)

private:
    int _effects = 0;  // only the newest may hide it
};

using RaidDeckSlots = std::array<Ref<GuildHuntingCardSlot>, 6>;

// Before a raid battle: the stage's boss, and the hero and deck that go against it.
class UIGuildHuntingDeck : public UIWindow<UIGuildHuntingDeck> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_stage_title, txt_boss_name, txt_boss_desc, txt_hero_name;
    Ref<Image> icon_boss, img_any_hero;
    std::vector<Ref<UICardStatSlot>> stat_slots;
    Ref<Node> puppet_pivot, puppet_position_ajust_pivot;
    // Places are matched to the saved ids by index, so the order in which they are bound is the
    // order of the deck.
    RaidDeckSlots deck_slots;
    Ref<Button> btn_start_battle;

    void Show() override;  // refused
    void Show(Ref<UIGuildHuntingStage> target_stage);
    void ComeBackTurnOn() override;
    // Valid only after a stage was given to Show, because it reads the map row.
    int raid_slot_id() const;

    void OnBtnStartBattle();
    void OnBtnDeckEdit();
    void OnBtnHeroEdit();
    void OnBtnClose();

    FIELDS(UIGuildHuntingDeck, background, txt_stage_title, txt_boss_name, txt_boss_desc, txt_hero_name, icon_boss,
           img_any_hero, stat_slots, puppet_pivot, puppet_position_ajust_pivot, deck_slots, btn_start_battle)
    BUTTONS(UIGuildHuntingDeck, OnBtnStartBattle, OnBtnDeckEdit, OnBtnHeroEdit, OnBtnClose)

private:
    void UpdateStage(const Row<RefGuildMatchRaidMap>& map);
    void UpdateBossInfo(const RefGuildMatchRaidBoss& boss);
    void RefreshHero();
    void LoadHeroPuppet(const Shared<CardItem>& hero_card);
    void placePuppet();
    void RefreshDeck();
    void ifStillThere(std::function<void()> begin);
    void StartBattle();

    Row<RefGuildMatchRaidMap> ref_raid_map;
    // Taken when the stage is shown and not updated after that, so a cleared stage is recognised
    // even if the raid has gone on to another sequence.
    int shown_sequence = 0;
    Ref<Item_Skin> hero_puppet;
    // Set when a load starts, so for a while it names a hero whose puppet is still none.
    Shared<CardItem> hero_card_item;
};

// Builds the deck of one stage: a card is picked, then its place.
class UIGuildHuntingDeckEditor : public UIWindow<UIGuildHuntingDeckEditor> {
public:
    Ref<UIBlurredBackground> background;
    Ref<SelectDeckView> deck_selector;
    RaidDeckSlots built_slots;
    Ref<Node> indicator;

    void InitSingleton() override;
    // The indicator must start hidden, since OnBtnClose refuses to close while it is active.
    void InitUserData() override { indicator->setActive(false); }
    void Show() override;  // refused
    void Show(int raid_slot_id);

    void OnSelectedCard(const Shared<CardItem>& select);
    // Without a picked card it empties the place.
    void OnSelectDeckSlot(int index);
    void OnBtnSaveChangeDeck();
    void OnBtnClose();

    FIELDS(UIGuildHuntingDeckEditor, background, deck_selector, built_slots, indicator)
    BUTTONS(UIGuildHuntingDeckEditor, OnSelectDeckSlot, OnBtnSaveChangeDeck, OnBtnClose)

private:
    // Must stay a value that is no valid index, as the redraw tells one place from all of them by
    // it.
    static constexpr int all_slots = -1;

    void CollectDeck();
    void RefreshByBuildeds(int target_slot_index);

    // Show sets this before the deck is collected, and the save uses it again, so it must not
    // change while the editor is open.
    int edit_target_raid_slot_id = -1;
    // The index is the place. Edits stay in this copy, and closing without saving drops them at
    // the next Show.
    std::vector<Shared<CardItem>> preview_deck;  // none: an empty place
    Shared<CardItem> prepare_card_selected;
};

}  // namespace tarnhold
