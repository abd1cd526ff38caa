/*
 * Declares the widgets of an emoticon deck. The screen holds the deck places, two pooled lists of
 * items for owned and not owned emoticons, and a preview. A deck place is itself an item, so both
 * kinds share the emoticon, the model and the usable flag, and a place adds its index and a
 * selected mode. Items and places are passed back to the screen through its OnSelect and
 * OnDeselect methods.
 */
#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

class UICommander_EmoDeck;
class EmoticonInfo;
struct RefEmoticon;

// One emoticon. Its template is "deck_emoticon".
class UICommander_EmoItem : public Component {
public:
    Ref<Node> emo_pivot;
    Ref<Image> board;
    Ref<Button> btn_select;

    // One that isn't usable is grey and can't be picked.
    void Setup(const Shared<EmoticonInfo>& info, bool usable);
    void Setup(const Shared<EmoticonInfo>& info);
    // Goes through the one-argument Setup, so that overload has to accept null. Afterwards
    // valid_emo() is what tells an empty item from a filled one.
    void Clear() { Setup(nullptr); }
    void Play();
    void set_is_usable(bool usable);

    // A reference to the item's own field. A caller that wants to keep the emoticon past the next
    // Setup or Clear has to copy the Shared.
    const Shared<EmoticonInfo>& emo_info() const { return _emo_info; }
    bool is_usable() const { return _is_usable; }
    bool valid_emo() const { return _emo_info != nullptr; }
    int emoticon_id() const;
    Row<RefEmoticon> ref_data() const;
    Ref<UICommander_EmoDeck> owner_deck() const;

    virtual void OnRefreshMaterial();
    virtual void OnBtnSelect();

    FIELDS(UICommander_EmoItem, emo_pivot, board, btn_select)
    BUTTONS(UICommander_EmoItem, OnBtnSelect)

private:
    void showModel(Ref<UIEmoticon> source);

    Shared<EmoticonInfo> _emo_info;
    Ref<UIEmoticon> emoticon;
    bool _is_usable = true;
};

// A place in the deck.
class UICommander_EmoDeckItem : public UICommander_EmoItem {
public:
    int slot_index = 0;
    Ref<Node> selectable;

    // Hides the base overloads of Setup for callers that hold a deck item. The inherited Clear
    // still calls the base one, since Setup isn't virtual, and so leaves the board sprite alone;
    // SetEmpty takes a sprite as well.
    void Setup(Shared<Sprite> sprite, const Shared<EmoticonInfo>& info);
    void SetEmpty(Shared<Sprite> sprite) { Setup(std::move(sprite), nullptr); }
    // There is no separate flag: the mode is the active state of the selectable node, so switching
    // that node elsewhere also changes the mode.
    bool selected_mode() const { return selectable->active(); }
    void set_selected_mode(bool on) { selectable->setActive(on); }

    // Deliberately empty, so a deck item takes no part in the material refresh of the base class.
    void OnRefreshMaterial() override {}
    void OnBtnSelect() override;

    FIELDS(UICommander_EmoDeckItem, slot_index, selectable)
};

// The emoticons that the player takes into matches and chats, above the others that they own.
class UICommander_EmoDeck : public Component {
public:
    // Indexes into board, which has exactly two entries: 0 for an empty place and 1 for a filled
    // one.
    static constexpr int board_index_empty = 0, board_index_common = 1;

    std::array<Shared<Sprite>, 2> board;
    std::vector<Ref<UICommander_EmoDeckItem>> registered;
    Ref<Text> txt_aquried_counting, txt_total_emo_count;
    Ref<Node> scroll_content, root_aquireds, root_not_aquireds, title_not_aquireds, root_selcted;
    Ref<UICommander_EmoItem> item_source, selected_item_preview;

    PooledRows<UICommander_EmoItem> list_aquireds, list_not_aquireds;

    void InitUI();
    // It is built anew when it is next shown.
    void forgetAccount();
    void Show();
    void Hide() { node()->setActive(false); }

    void OnSelectItem(Ref<UICommander_EmoItem> item);
    void OnSelectDeckSlot(Ref<UICommander_EmoDeckItem> slot);
    void OnDeselectDeckSlot(Ref<UICommander_EmoDeckItem> slot);
    void OnBtnCancelRegist();
    void OnBtnPlayPreview() { selected_item_preview->Play(); }
    // Runs the same code as the cancel button, so OnBtnCancelRegist must also cope with there
    // being nothing to cancel.
    void onDisabled() override { OnBtnCancelRegist(); }

    FIELDS(UICommander_EmoDeck, board, registered, txt_aquried_counting, txt_total_emo_count, scroll_content,
           root_aquireds, root_not_aquireds, title_not_aquireds, root_selcted, item_source, selected_item_preview)
    BUTTONS(UICommander_EmoDeck, OnBtnCancelRegist, OnBtnPlayPreview)

private:
    void Setup();
    void CheckAndUpdateAquired();
    void fillSlot(Ref<UICommander_EmoDeckItem> slot, const Shared<EmoticonInfo>& info);
    void storeInSlot(Ref<UICommander_EmoDeckItem> slot, const Shared<EmoticonInfo>& info);
    void listAsOwned(const Shared<EmoticonInfo>& info);

    // Starts below zero, so it differs from a revision of 0 as well.
    int apply_aquire_revision = -1;
    Ref<UICommander_EmoItem> ready_to_regist;
};

}  // namespace tarnhold
