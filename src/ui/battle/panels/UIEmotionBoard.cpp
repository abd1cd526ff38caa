/*
 * Runs the board from which a player sends phrases and emoticons in a match. Show refills the deck
 * slots and the list of other emoticons when the collection has changed or a battle was cleaned
 * up, then registers the board for touches. OnClose hides it and takes that registration back.
 * Messages leave through send, as a kind and an id for the match's event maker. The folding list
 * is tweened between 0 and a measured height, and setListOpen puts it into its exact end state.
 */
#include "ui/battle/panels/UIEmotionBoard.h"

#include "engine/picture/Screen.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

void UIEmotionBoard::InitSingleton() {
    UISingletonBattle::InitSingleton();
    // The list is still empty here, so this also greys out and disables the toggle.
    setListOpen(false);
    HideNLockAni();
}

void UIEmotionBoard::CleanUpBattle() {
    UISingletonBattle::CleanUpBattle();
    InitEmotionBlock();
}

void UIEmotionBoard::Show() {
    if (isFirstLesson()) return;
    const auto collection = EmoticonManager_Client::instance();
    // Taken into a variable first: inside the condition below, a short circuit could skip the call
    // and leave the remembered revisions behind.
    const bool has_changed = takeRevisions(
        {{build_deck_revision, collection->deck_revision()}, {build_aquired_revision, collection->aquire_revision()}});
    if (has_changed || !_new_emoticon_init) SetupEmoticons();
    _unregistred_scroll->content->setAnchoredPosition({0, 0});
    SoundControl::PlayUISound(Const::UISound_Deck);
    UISingletonBattle::Show();
    // The mark must agree with the saved preference, because OnBtnEmotionBlock reads the present
    // state off the mark itself.
    setShown(img_check_emotion_block, LocalPref::getBool(Const::PrefID_BlockEmotion, false));
    UITouchManager::AddObject(UITouchManager::down, node());
}

void UIEmotionBoard::SetupEmoticons() {
    constexpr int small = 1;
    const auto collection = EmoticonManager_Client::instance();
    for (int slot = 0; slot < std::ssize(new_emoticon); ++slot) {
        const auto info = collection->GetDeckEmoticonInfo(slot);
        // A deck slot can name an emoticon that is not acquired; it is then drawn as an empty
        // slot.
        if (info && collection->IsAquired(info->emoticon_id()))
            new_emoticon[slot]->Setup(_empty_normal_board[board_index_common], info, small);
        else
            new_emoticon[slot]->SetupEmpty(_empty_normal_board[board_index_empty]);
    }

    // Emptying an item gives its model back and outdates a load still under way, so no late model
    // lands in a row that has been cleared.
    for (const auto& item : _list_unasigned) item->SetupEmpty();
    _list_unasigned.clear();
    for (const auto& info : collection->aquried_array())
        if (!collection->IsDeckRegistered(info->emoticon_id()))
            _list_unasigned.add(_unregister_item_source, _unregistred_scroll->content)->Setup(info, small);

    setShown(_unregister_item_source, false);
    _new_emoticon_init = true;
    // The rows have changed, so the old height no longer holds; 0 makes the next opening measure
    // again.
    _open_height = 0;
    setListOpen(false);
}

void UIEmotionBoard::InitEmotionBlock() {
    // Makes the next Show refill the slots even if no revision has moved.
    _new_emoticon_init = false;
    blockEmotions(false, img_check_emotion_block);
}

void UIEmotionBoard::send(int kind, int id) {
    // A spectator has no voice in the match.
    if (getMatchClient() && getMatchClient()->getPlayEventMaker())
        getMatchClient()->getPlayEventMaker()->sendEmotion(kind, id);
}

bool UIEmotionBoard::is_open_unregisters() const {
    return _unregistred_scroll->node()->active();
}

void UIEmotionBoard::OnBtnEmotion(int index) {
    send(UIMatchEmotion::type_emotion, index);
    OnClose();
}

void UIEmotionBoard::OnBtnEmotionBlock() {
    blockEmotions(!img_check_emotion_block->node()->active(), img_check_emotion_block);
}

void UIEmotionBoard::OnBtnToggleUnregisterShow() {
    const Ref<Node> list = _unregistred_scroll->node();
    // Read before the list is switched on below, since is_open_unregisters goes by its active
    // state.
    const bool opens = !is_open_unregisters();
    // A second press during the tween would start another one against it. setListOpen enables the
    // button again at the end.
    btn_toggle_unregister->interactable = false;
    list->setActive(true);
    if (_open_height == 0) {
        engine::rebuild(_unregistred_scroll->content);
        // The content's height, up to the maximum: with a maximum of 300, content of 180 opens to
        // 180 and content of 500 to 300.
        _open_height = std::min(_max_unregister_scroll_view_size.y, _unregistred_scroll->content->size().y);
    }
    engine::tween(
        list, opens ? 0.0f : 1.0f, opens ? 1.0f : 0.0f, _open_duration, engine::Ease::expoIn,
        [=, this](float share) { list->setHeight(_open_height * share); }, [=, this] { setListOpen(opens); });
}

void UIEmotionBoard::setListOpen(bool open) {
    // Without rows the toggle is grey and dead, so this has to run after the rows are filled.
    const bool has_list = !_list_unasigned.empty();
    _unregistred_scroll->node()->setSize({_max_unregister_scroll_view_size.x, open ? _open_height : 0});
    setShown(_unregistred_scroll, open);
    img_btn_over->sprite = _open_close_btn_img[open ? 1 : 0];
    img_btn_over->material = has_list ? nullptr : Const::Material_Grayscale;
    btn_toggle_unregister->interactable = has_list;
}

void UIEmotionBoard::OnClose() {
    Hide();
    UITouchManager::RemoveObject(UITouchManager::down, node());
}

void UIEmotionBoard::OnTouchEvent(int type) {
    if (type != UITouchManager::down) return;
    // A folded list is inactive, and the place it would cover then counts as outside.
    const auto touches = [](Ref<Node> part) {
        return part->activeInScene() && engine::contains(part, UITouchManager::cur_sc_pos());
    };
    // The button that has opened the board closes it by itself, and would open a closed one again.
    if (!touches(rt_emoticon_root) && !touches(_unregistred_scroll->node()) &&
        !touches(UIPlayerStatus2::instance()->btn_emotion->node()))
        OnClose();
}

}  // namespace tarnhold
