/*
 * Pushes sprites, titles, colours and sizes into a button's widgets, and builds rows of numbered
 * deck buttons on top of that. A press runs the callback of Item_Btn, which setup has bound to
 * clickItem, and that hands the Item_UIBtn itself to the callback of the row's owner. The look is
 * read from the state, so setup must come before a refresh.
 */
#include "ui/modes/views/Item_UIBtn.h"

#include "ui/framework/base/ScreenTools.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void Item_Btn::refreshItem(Shared<Sprite> base, std::string title) {
    refreshBase(std::move(base));
    refreshTitle(std::move(title));
}

void Item_Btn::refreshBase(Shared<Sprite> base) {
    img_btn_base->sprite = std::move(base);
}

void Item_Btn::refreshTitle(std::string title) {
    txt_btn_title->text = std::move(title);
}

void Item_Btn::refreshTextColor(Color text, Color outline) {
    txt_btn_title->color = text;
    txt_btn_title->outline_color = outline;
}

void Item_Btn::refreshImgSize(float x, float y) {
    img_btn_base->node()->setSize({x, y});
}

void Item_Btn::OnBtnClick() {
    // The callback is copied before it runs, so it may put another in its place meanwhile.
    if (const auto action = click_callback) action();
}

void Item_UIBtn::fillDeckButtons(PooledRows<Item_UIBtn>& buttons, int count, Ref<Item_UIBtn> source, Ref<Node> parent,
                                 const Callback& clicked) {
    for (int index = 0; index < count; ++index) {
        const auto button = buttons.take(index, source, parent);
        // Index 0 becomes number 1. The state must be set before refreshBtnCoop, which looks up
        // colours and size with it.
        button->setup(index + 1, state_deselect);
        button->refreshBtnCoop();
        button->refreshClickCallback(clicked);
    }
    // With a count of 3, rows 0 to 2 are in use and hiding starts at 3. A negative count hides
    // from 0.
    buttons.hideFrom(std::max(count, 0));
}

void Item_UIBtn::setup(int number, int state) {
    _index = number;
    _current_state = state;
    item_Btn->refreshClickCallback([this] { clickItem(); });
    node()->setActive(true);
}

void Item_UIBtn::showState(int state) {
    setState(state);
    refreshBtnCoop();
}

void Item_UIBtn::refreshTextColor() {
    item_Btn->refreshTextColor(clr_state_color_text.at(_current_state), clr_state_color_outline.at(_current_state));
}

void Item_UIBtn::refreshBtnCoop() {
    refreshTextColor();
    refreshTitle(numberText(_index));
    Icons::GetCoopDeckBtn(_current_state, into(item_Btn->img_btn_base));
    const Float2 size = v_img_size.at(_current_state);
    item_Btn->refreshImgSize(size.x, size.y);
}

void Item_UIBtn::clickItem() {
    if (const auto action = btn_callback) action(this);
}

}  // namespace tarnhold
