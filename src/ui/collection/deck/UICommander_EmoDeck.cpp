/*
 * Lets the player move emoticons between the owned list and the slots of the deck. Tapping an
 * owned one previews it and puts the slots into selected mode; the next slot tapped takes it, and
 * what that slot held returns to the list. Outside that mode, tapping a slot empties it. The lists
 * are built in full on the first Show after forgetAccount, and later calls only move newly
 * acquired emoticons across. Deck changes go through the emoticon manager, while the views here
 * are updated alongside it.
 */
#include "ui/collection/deck/UICommander_EmoDeck.h"

#include "assets/bundles/AssetBundleManager.h"
#include "engine/input/Input.h"
#include "refdata/lobby/RefSkin.h"
#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/UIEmoticon.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

using namespace collection;

namespace {

EmoticonManager_Client& emoticon_deck_manager() {
    return *EmoticonManager_Client::instance();
}

}  // namespace

void UICommander_EmoItem::Setup(const Shared<EmoticonInfo>& info, bool usable) {
    Setup(info);
    set_is_usable(usable);
}

void UICommander_EmoItem::Setup(const Shared<EmoticonInfo>& info) {
    _emo_info = info;
    showModel({});
    if (!info) return;
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(info->data_name(),
                                                             whileAlive(this, [this, info](Ref<UIEmoticon> source) {
                                                                 // Loading may finish after the item has been given
                                                                 // another emoticon, so a model that no longer
                                                                 // matches is dropped.
                                                                 if (_emo_info == info) showModel(source);
                                                             }));
}

void UICommander_EmoItem::showModel(Ref<UIEmoticon> source) {
    if (const auto old = std::exchange(emoticon, nullptr)) {
        // The old model goes back to a cache, so its gray is removed first, or its next user would
        // get it gray.
        setGray(old->node(), false);
        SceneObjectCache::Delete(old->node());
    }
    if (!source) return;
    emoticon = SceneObjectCache::Make(source, emo_pivot);
    if (const auto place = emoticon->GetUITransform(Const::emoticon_ui_index_deck_select))
        place->applyTo(*emoticon->node());
    emoticon->SetIdle();
    // The images of the model must not catch the taps meant for the item's button.
    for (const Ref<Image>& image : emoticon->node()->below<Image>(Inactive::count)) image->touchable = false;
    // The model has just been added, so the gray state has to be applied again to cover it.
    OnRefreshMaterial();
}

void UICommander_EmoItem::Play() {
    if (emoticon) emoticon->PlayEmoticon();
}

void UICommander_EmoItem::set_is_usable(bool usable) {
    _is_usable = usable;
    if (btn_select) btn_select->setEnabled(usable);
    OnRefreshMaterial();
}

int UICommander_EmoItem::emoticon_id() const {
    return _emo_info->emoticon_id();
}

Row<RefEmoticon> UICommander_EmoItem::ref_data() const {
    return _emo_info->ref_emoticon();
}

Ref<UICommander_EmoDeck> UICommander_EmoItem::owner_deck() const {
    return node()->above<UICommander_EmoDeck>();
}

void UICommander_EmoItem::OnRefreshMaterial() {
    setGray(node(), !_is_usable);
}

void UICommander_EmoItem::OnBtnSelect() {
    if (_is_usable && owner_deck()) owner_deck()->OnSelectItem(this);
}

void UICommander_EmoDeckItem::Setup(Shared<Sprite> sprite, const Shared<EmoticonInfo>& info) {
    board->sprite = std::move(sprite);
    UICommander_EmoItem::Setup(info);
}

void UICommander_EmoDeckItem::OnBtnSelect() {
    // The same tap means two things: in selected mode the slot takes the chosen emoticon,
    // otherwise it gives up its own.
    if (selected_mode())
        owner_deck()->OnSelectDeckSlot(this);
    else
        owner_deck()->OnDeselectDeckSlot(this);
}

// ---- the panel

void UICommander_EmoDeck::InitUI() {
    setShown(item_source, false);
    selected_item_preview->set_is_usable(true);
}

void UICommander_EmoDeck::forgetAccount() {
    list_aquireds.clear();
    list_not_aquireds.clear();
    // -1 means that nothing has been built yet, which makes the next Show run the full Setup.
    apply_aquire_revision = -1;
}

void UICommander_EmoDeck::Show() {
    node()->setActive(true);
    if (apply_aquire_revision == -1)
        Setup();
    else
        CheckAndUpdateAquired();
    const auto& manager = emoticon_deck_manager();
    // Raised to at least 0, so that a revision of -1 from the manager is not taken for a panel
    // still to be built.
    apply_aquire_revision = std::max(0, manager.aquire_revision());
    const std::size_t owned = manager.aquried_array().size();
    txt_aquried_counting->text = numberText(owned);
    setShown(title_not_aquireds, !list_not_aquireds.empty());
    txt_total_emo_count->text = "/" + numberText(owned + manager.not_aquried_array().size());
    engine::markLayout(scroll_content);
}

void UICommander_EmoDeck::Setup() {
    const auto& manager = emoticon_deck_manager();
    for (const auto& slot : registered) {
        const auto info = manager.GetDeckEmoticonInfo(slot->slot_index);
        // A slot whose emoticon is not acquired is drawn empty.
        fillSlot(slot, info && manager.IsAquired(info->emoticon_id()) ? info : nullptr);
    }
    for (const auto& info : manager.aquried_array())
        if (!manager.IsDeckRegistered(info->emoticon_id())) listAsOwned(info);
    for (const auto& info : manager.not_aquried_array())
        list_not_aquireds.add(item_source, root_not_aquireds)->Setup(info, false);
    OnBtnCancelRegist();
}

void UICommander_EmoDeck::CheckAndUpdateAquired() {
    // Goes through a copy, because the loop removes entries from the list itself.
    for (const auto& view : std::vector(list_not_aquireds.begin(), list_not_aquireds.end())) {
        if (!emoticon_deck_manager().HasEmoticon(view->emoticon_id())) continue;
        // Kept before the view is removed, as it is still needed for the new entry.
        const Shared<EmoticonInfo> info = view->emo_info();
        list_not_aquireds.remove(view);
        listAsOwned(info);
    }
}

void UICommander_EmoDeck::listAsOwned(const Shared<EmoticonInfo>& info) {
    list_aquireds.add(item_source, root_aquireds)->Setup(info, true);
    std::vector views(list_aquireds.begin(), list_aquireds.end());
    std::ranges::stable_sort(views, {}, [](const auto& view) { return view->emo_info()->view_sequence(); });
    // Moving each view to the end in sorted order leaves the nodes in that order: for sequences 3,
    // 1, 2 the moves are 1, 2, 3.
    for (const auto& view : views) view->node()->moveLast();
}

void UICommander_EmoDeck::fillSlot(Ref<UICommander_EmoDeckItem> slot, const Shared<EmoticonInfo>& info) {
    slot->Setup(board[info ? board_index_common : board_index_empty], info);
}

// What the slot held goes back to the list.
void UICommander_EmoDeck::storeInSlot(Ref<UICommander_EmoDeckItem> slot, const Shared<EmoticonInfo>& info) {
    // Read before fillSlot replaces it. It is empty for an empty slot, and then nothing returns to
    // the list.
    const Shared<EmoticonInfo> before = slot->emo_info();
    // An id of 0 stands for an empty slot.
    emoticon_deck_manager().UpdateDeckSlot(slot->slot_index, info ? info->emoticon_id() : 0);
    fillSlot(slot, info);
    if (before) listAsOwned(before);
}

void UICommander_EmoDeck::OnSelectItem(Ref<UICommander_EmoItem> item) {
    ready_to_regist = item;
    setShown(root_selcted, true);
    selected_item_preview->Setup(item->emo_info(), true);
    selected_item_preview->Play();
    for (const auto& slot : registered) slot->set_selected_mode(true);
}

void UICommander_EmoDeck::OnSelectDeckSlot(Ref<UICommander_EmoDeckItem> slot) {
    // Taken first, because the item is cleared and removed from the list before the slot is
    // filled.
    const Shared<EmoticonInfo> picked = ready_to_regist->emo_info();
    // An emoticon already in the deck is refused with a warning; the selection ends in both cases.
    if (emoticon_deck_manager().checkSameEmoticon(picked->emoticon_id())) {
        warn("SKIN_EMOTICON_EQUIPPED");
    } else {
        ready_to_regist->Clear();
        list_aquireds.remove(ready_to_regist);
        storeInSlot(slot, picked);
    }
    OnBtnCancelRegist();
}

void UICommander_EmoDeck::OnDeselectDeckSlot(Ref<UICommander_EmoDeckItem> slot) {
    if (!engine::pointer().second) storeInSlot(slot, nullptr);
}

void UICommander_EmoDeck::OnBtnCancelRegist() {
    selected_item_preview->Clear();
    setShown(root_selcted, false);
    for (const auto& slot : registered) slot->set_selected_mode(false);
}

}  // namespace tarnhold
