/*
 * Declares the board on which a player picks something to say in a match. The public members are
 * widgets and settings, and the private ones remember what the board was last filled with. Show
 * compares those remembered values with the emoticon collection and refills when needed.
 */
#pragma once

#include "ui/battle/panels/UIEmotion_Item.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// What the player can say in a match: six phrases, the emoticons of the deck, and in a list all the others.
class UIEmotionBoard : public UISingletonBattle<UIEmotionBoard> {
public:
    // Indices into _empty_normal_board. In _open_close_btn_img, 0 is the closed picture and 1 the
    // open one.
    static constexpr int board_index_empty = 0, board_index_common = 1;

    std::array<Shared<Sprite>, 2> _open_close_btn_img, _empty_normal_board;
    Ref<Image> img_check_emotion_block, img_btn_over;
    // The position here is the deck slot, and the size sets how many slots are asked for.
    std::vector<Ref<UIEmotion_Item>> new_emoticon;
    Ref<Button> btn_toggle_unregister;
    Ref<ScrollView> _unregistred_scroll;
    // x is the list's width in both states; y is the most its height may reach.
    Float2 _max_unregister_scroll_view_size;
    float _open_duration = 0.5f;
    // The pattern the list's rows are made from; it is hidden once they are filled.
    Ref<UIEmotion_Item> _unregister_item_source;
    Ref<Node> rt_emoticon_root;

    void InitSingleton() override;
    void CleanUpBattle() override;
    void Show() override;
    void InitEmotionBlock();
    void send(int kind, int id);
    bool is_open_unregisters() const;

    void OnBtnEmotion(int index);
    void OnBtnEmotionBlock();
    void OnBtnToggleUnregisterShow();
    void OnBtnDeckEmoticon(int index) {}
    void OnClose();
    void OnTouchEvent(int type);

    FIELDS(UIEmotionBoard, _open_close_btn_img, _empty_normal_board, img_check_emotion_block, img_btn_over,
           new_emoticon, btn_toggle_unregister, _unregistred_scroll, _max_unregister_scroll_view_size, _open_duration,
           _unregister_item_source, rt_emoticon_root)
    BUTTONS(UIEmotionBoard, OnBtnEmotion, OnBtnEmotionBlock, OnBtnToggleUnregisterShow, OnClose)
    CALLS(UIEmotionBoard, OnTouchEvent)

private:
    void SetupEmoticons();
    void setListOpen(bool open);

    // Acquired emoticons that are not registered in the deck.
    PooledRows<UIEmotion_Item> _list_unasigned;
    int build_aquired_revision = -1, build_deck_revision = -1;
    // While false, the next Show fills the slots whatever the revisions say.
    bool _new_emoticon_init = false;
    float _open_height = 0;  // of the list; 0 until it is measured
};

}  // namespace tarnhold
