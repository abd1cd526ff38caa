/*
 * Fills a message box and runs the chosen action once the box is gone. Setup turns the layout into
 * a list of buttons, decides what the Back key does, then sets the texts, the price and the height
 * of the board. Buttons and Back key both end in close, which lets only the first of them through.
 */
#include "ui/framework/popups/UIPopup.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "ui/framework/Kit.h"
#include "ui/framework/UIHost.h"

namespace tarnhold {
namespace {

// In canvas units.
constexpr float least_text_height = 64, most_text_height = 420;
constexpr float widest_button = 150, button_gap = 10;

}  // namespace

void UIPopup::Setup(PopupLayout layout, const std::string& title, const std::string& text, PopupAction confirm,
                    PopupAction other, PopupExtras extras) {
    using enum PopupLayout;
    std::vector<PopupButton> shown;
    if (layout == Custom && !extras.buttons.empty())
        shown = std::move(extras.buttons);
    else if (layout == Ok || layout == ConnectionError || layout == Custom)
        shown = {{uiText("POPUP_COMMON_BUTTON_OK"), confirm}};
    else
        shown = {{uiText("POPUP_COMMON_BUTTON_NO"), other},
                 {layout == ConfirmPayment ? "" : uiText("POPUP_COMMON_BUTTON_YES"), confirm}};
    // A lone button also answers the Back key, unless `other` is given. With more buttons and no
    // `other`, Back closes without action. This reads `shown`, so it must come before the move
    // below.
    _back = other || shown.size() > 1 ? other : shown.front().action;

    txt_title->text = title;
    txt_desc->text = text;
    ruby_count = extras.ruby_count;
    showButtons(std::move(shown));
    if (layout == ConfirmPayment) setSprite(buttons.back()->node()->get<Image>(), "button:gold");
    if (layout == Surrender) setSprite(buttons.back()->node()->get<Image>(), "button:red");
    price->setActive(layout == ConfirmPayment);
    showPrice(extras);
    fitBoard();
    if (layout != Surrender) node()->get<UIBlurredBackground>()->SnapScreen();  // there the match goes on behind it
}

// From the right, where the main one is; all of one width.
void UIPopup::showButtons(std::vector<PopupButton> shown) {
    if (shown.size() > buttons.size()) throw ArgumentError("a box has three buttons at most");
    const std::size_t unused = buttons.size() - shown.size();
    const float count = static_cast<float>(shown.size());
    // In a row 440 wide, three buttons are 140 wide and stand at -150, 0 and 150; two keep the
    // full 150 and stand at -80 and 80.
    const float pitch = std::min(widest_button + button_gap, (row_buttons->size().x + button_gap) / count);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const Ref<Node> button = buttons[i]->node();
        button->setActive(i >= unused);
        if (i < unused) continue;
        button->setWidth(pitch - button_gap);
        button->setAnchoredPosition({(static_cast<float>(i - unused) - (count - 1) / 2) * pitch, 0});
        buttons[i]->label_text->text = shown[i - unused].label;
        // Slots fill from the end: two buttons take 1 and 2, so the main one is always
        // buttons.back(), which Setup colours.
        _actions[i] = std::move(shown[i - unused].action);
    }
}

void UIPopup::showPrice(const PopupExtras& extras) {
    img_payment->sprite = extras.payment_icon;
    img_payment->node()->setActive(extras.payment_icon != nullptr);
    txt_price->text = grouped(extras.ruby_count);
    txt_price->node()->setWidth(txt_price->preferredWidth());
    event_badge->setActive(extras.show_event_reward && uiHost().IsEventTime_AccPaymentReward());
    txt_event_amount->text = extras.txt_event_amount;
}

// The text grows with the board. One that is too long for the screen gets smaller letters.
void UIPopup::fitBoard() {
    const float wanted = txt_desc->preferredHeight();
    if (wanted > most_text_height) {
        // The present size is the upper limit, so best fit can only shrink the letters.
        txt_desc->largest = txt_desc->size;
        txt_desc->best_fit = true;
    }
    const float height = std::clamp(wanted, least_text_height, most_text_height);
    // Adds just the difference: if 250 is wanted and the text has 100, the board grows by 150.
    board->setHeight(board->size().y + height - txt_desc->node()->size().y);
}

void UIPopup::close(PopupAction action) {
    // Marked as closed first, so a second press does nothing, even from within the action.
    if (std::exchange(_closed, true) || !node()) return;
    destroy(node());
    action(*this);
}

}  // namespace tarnhold
