/*
 * Builds the selected copies by wrapping each slot class in SelectedSlot, which adds a name, an
 * animator and a SlotCover pointing back at the copy itself. Setup with a slot covers it,
 * RefreshInternalItem passes the cover on to a new slot, and disabling the copy uncovers. The hero
 * and the empty place have classes of their own without a cover.
 */
#pragma once

#include "ui/battle/slots/UICardDeck_Item_Character.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_Spell.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"

namespace tarnhold {

// The first hand lays a larger copy over the selected slot. Each is a slot of its own, of the same card.

// Takes a slot's picture and badges away while a copy covers it.
class SlotCover {
public:
    // The kind decides where the copy is placed and which badges are hidden and restored. A
    // construct and a skill upgrade share a slot class but differ in when their population comes
    // back.
    enum class Kind { character, construct, skill_upgrade, spell };

    // Keeps a reference, so the copy has to outlive the cover.
    SlotCover(UICardDeck_ItemBase& copy, Kind kind) : _copy(copy), _kind(kind) {}

    void cover(Ref<UICardDeck_ItemBase> item, Ref<Text> txt_name, Ref<Animator> animator_select);
    // For a slot that was made anew for the same card.
    void moveTo(Ref<UICardDeck_ItemBase> item);
    void uncover();

private:
    void hideLooks() const;
    void colorIcons(Color icon, Color mana, Color cool_time) const;
    void showLevelBadge(const UICardDeck_ItemBase& slot, bool shown) const;
    bool isBuiltIn() const;

    UICardDeck_ItemBase& _copy;
    Kind _kind;
    // Empty while nothing is covered.
    Ref<UICardDeck_ItemBase> _item;
};

template <class Slot, SlotCover::Kind kind>
class SelectedSlot : public Slot {
public:
    Ref<Text> txt_name;
    Ref<Animator> animator_select;

    using Slot::Setup;
    // This would hide the Setup functions of Slot, were they not brought in by the using line
    // above.
    void Setup(Ref<UICardDeck_ItemBase> item) { _cover.cover(item, txt_name, animator_select); }
    void RefreshInternalItem(Ref<UICardDeck_ItemBase> item) { _cover.moveTo(item); }
    // Hiding the copy is therefore enough to restore the slot, and the deck needs no separate
    // call.
    void onDisabled() override { _cover.uncover(); }

private:
    // The Slot base is already constructed here, and the cover's constructor only stores the
    // reference.
    SlotCover _cover{*this, kind};
};

class UICardDeck_Item_Character_Selected : public SelectedSlot<UICardDeck_Item_Character, SlotCover::Kind::character> {
public:
    FIELDS(UICardDeck_Item_Character_Selected, txt_name, animator_select)
};

class UICardDeck_Item_Construct_Selected : public SelectedSlot<UICardDeck_Item_Construct, SlotCover::Kind::construct> {
public:
    FIELDS(UICardDeck_Item_Construct_Selected, txt_name, animator_select)
};

class UICardDeck_Item_SkillUpgrade_Selected
    : public SelectedSlot<UICardDeck_Item_Construct, SlotCover::Kind::skill_upgrade> {
public:
    FIELDS(UICardDeck_Item_SkillUpgrade_Selected, txt_name, animator_select)
};

class UICardDeck_Item_Spell_Selected : public SelectedSlot<UICardDeck_Item_Spell, SlotCover::Kind::spell> {
public:
    FIELDS(UICardDeck_Item_Spell_Selected, txt_name, animator_select)
};

class UICardDeck_Item_Hero_Selected : public UICardDeck_Item_Hero {
public:
    Ref<Image> selected_frame;

    using UICardDeck_Item_Hero::Setup;
    void Setup(Ref<UICardDeck_Item_Hero> item);

    FIELDS(UICardDeck_Item_Hero_Selected, selected_frame)

protected:
    void ChangeState(int state) override;
};

class UICardDeck_Item_Unlock_Selected : public UICardDeck_Item_Unlock {
public:
    using UICardDeck_Item_Unlock::Setup;
    void Setup(Ref<UICardDeck_Item_Unlock> item);
    Ref<UICardDeck_Item_Unlock> selected_item() const { return _selected_item; }
    void onFrame() override;

private:
    // Has to be set before the countdown starts, since onFrame reads its position while frames
    // remain.
    Ref<UICardDeck_Item_Unlock> _selected_item;
    int _follow_remain_frame = 0;  // while the row settles
};

}  // namespace tarnhold
