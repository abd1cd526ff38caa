/*
 * Declares a plain button that code dresses and wires, and a numbered deck button that wraps one
 * and adds a chosen or unchosen state. The state picks the colours and the size from two-element
 * arrays. A click passes from the inner button's callback to the outer one, which receives the
 * deck button itself.
 */
#pragma once

#include <array>
#include <functional>
#include <string>

#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

// A button whose look and action are given by code.
class Item_Btn : public Component {
public:
    Ref<Image> img_btn_base;
    Ref<Text> txt_btn_title;
    Ref<Button> btn;

    void refreshItem(Shared<Sprite> base, std::string title);
    void refreshBase(Shared<Sprite> base);
    void refreshTitle(std::string title);
    void refreshTextColor(Color text, Color outline);
    void refreshImgSize(float x, float y);
    void refreshClickCallback(std::function<void()> action) { click_callback = std::move(action); }
    void OnBtnClick();

    FIELDS(Item_Btn, img_btn_base, txt_btn_title, btn)
    BUTTONS(Item_Btn, OnBtnClick)

private:
    std::function<void()> click_callback;
};

// The numbered button of a deck, chosen or not.
class Item_UIBtn : public Component {
public:
    using Callback = std::function<void(Ref<Item_UIBtn>)>;
    // Both are indices into the arrays below; with another value their at() throws.
    static constexpr int state_select = 0, state_deselect = 1;

    Ref<Item_Btn> item_Btn;
    std::array<Color, 2> clr_state_color_text, clr_state_color_outline;
    std::array<Float2, 2> v_img_size;

    // So many, numbered from 1, none of them chosen.
    static void fillDeckButtons(PooledRows<Item_UIBtn>& buttons, int count, Ref<Item_UIBtn> source, Ref<Node> parent,
                                const Callback& clicked);

    // Binds the click and activates the node but draws nothing, so refreshBtnCoop has to follow.
    void setup(int number, int state);
    void refreshClickCallback(Callback action) { btn_callback = std::move(action); }
    // Stores the state without redrawing; showState does both.
    void setState(int state) { _current_state = state; }
    void showState(int state);
    void refreshTextColor();
    void refreshTitle(std::string title) { item_Btn->refreshTitle(std::move(title)); }
    void refreshBase(Shared<Sprite> base) { item_Btn->refreshBase(std::move(base)); }
    void refreshBtnCoop();
    void clickItem();
    int index() const { return _index; }
    int current_state() const { return _current_state; }

    FIELDS(Item_UIBtn, item_Btn, clr_state_color_text, clr_state_color_outline, v_img_size)

private:
    // Both are -1 until setup, and a refresh in that condition throws.
    int _index = -1, _current_state = -1;
    Callback btn_callback;
};

}  // namespace tarnhold
