/*
 * Declares the stage row, its deck cards and the tips panel. A row holds two deck views, and each
 * view makes its cards from its own hidden pattern. What the row says about its ids and its
 * cleared state is read from the reference row and from the mark on screen, with no copies to keep
 * in step.
 */
#pragma once

#include <array>

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;
struct RefSingleMode;
struct RefSingleModeDeck;
class UIUnitDescItem;

// A card of a stage's deck. Under a finger it tells what it is.
class UIPracticeModeStageDeckItem : public Component {
public:
    Ref<Image> img_icon;
    // Set by the last Setup that had a card; the tooltip reads its id.
    Shared<CardItem> card;

    void Setup(const Shared<CardItem>& shown);
    void OnPointerDown();
    void OnPointerUp();

    FIELDS(UIPracticeModeStageDeckItem, img_icon)
    CALLS(UIPracticeModeStageDeckItem, OnPointerDown, OnPointerUp)
};

// A stage in its chapter's list: both decks, its reward, and the button that starts it.
class UINewPracticeMode_Stage : public Component {
public:
    // Positions in play_decks, so the order of its two entries matters.
    static constexpr int deck_ai_index = 0, deck_player_index = 1;

    struct DeckView {
        Ref<Node> item_root;
        Ref<UIPracticeModeStageDeckItem> source_item;
        PooledRows<UIPracticeModeStageDeckItem> list_builded;

        // Adds to what is there; a hero id below 1 adds none.
        void BuildDeck(const Rows<RefSingleModeDeck>& rows, int addictive_hero_actor_id);
        void Clear();

        FIELDS(DeckView, item_root, source_item)
    };

    Ref<Text> txt_number, txt_reward_amount;
    Ref<Node> reward_group, cleared_mark;
    Ref<Image> img_reward;
    std::array<DeckView, 2> play_decks;

    void Setup(const Row<RefSingleMode>& stage);
    void BuildDeck();
    void ClearCheckAndUpdate();
    void OnBtnGuide();
    void OnBtnStartBattle();

    int chapter_id() const;
    int stage_id() const;
    int stage_key() const;
    // Tells what the row displays, which is as fresh as the last ClearCheckAndUpdate.
    bool is_rewarded() const { return cleared_mark->active(); }
    void set_is_rewarded(bool rewarded);

    FIELDS(UINewPracticeMode_Stage, txt_number, txt_reward_amount, reward_group, cleared_mark, img_reward, play_decks)
    BUTTONS(UINewPracticeMode_Stage, OnBtnGuide, OnBtnStartBattle)

private:
    // Empty until Setup; the id getters read through it without a test.
    Row<RefSingleMode> ref_single_stage;
};

// The tips for a stage.
class UINewPracticeMode_AIHelper : public UIBase {
public:
    // Rows for tips that name a unit go to the first, all others to the second.
    Ref<Node> root_unit, root_desc;
    Ref<UIUnitDescItem> source_unit, source_desc;

    // Whether the stage has any.
    bool Setup(int chapter_id, int stage_id);
    // Closes the panel for a stage without tips, so those of an earlier stage do not stay open.
    void ShowUp(int chapter_id, int stage_id) { Setup(chapter_id, stage_id) ? Show() : Hide(); }
    void Clear();
    void OnBtnClose() { Hide(); }

    FIELDS(UINewPracticeMode_AIHelper, root_unit, root_desc, source_unit, source_desc)
    BUTTONS(UINewPracticeMode_AIHelper, OnBtnClose)

private:
    // One pool for both kinds of row, so clearing it empties both roots.
    PooledRows<UIUnitDescItem> _rows;
};

}  // namespace tarnhold
