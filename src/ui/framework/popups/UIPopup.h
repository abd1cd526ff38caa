#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <vector>

#include "engine/Names.h"

namespace tarnhold {

class UIPopup;

enum class PopupLayout : int {
    Ok = 0,
    YesNo = 1,
    Surrender = 2,
    ConfirmPayment = 15,
    MakeGuild = 16,
    ConnectionError = 100,
    Custom = 101,  // the buttons of its extras
};

// What a button of a box does: any callable without parameter, or one that takes the box, which is closed by then.
class PopupAction {
public:
    PopupAction() = default;
    PopupAction(std::nullptr_t) {}
    template <std::invocable F>
    PopupAction(F action) {
        if (std::function<void()> plain = std::move(action)) _call = [plain](UIPopup&) { plain(); };
    }
    template <class F>
        requires(!std::invocable<F> && !std::same_as<F, PopupAction> && std::invocable<F, UIPopup&>)
    PopupAction(F action) : _call(std::move(action)) {}

    explicit operator bool() const { return static_cast<bool>(_call); }
    void operator()(UIPopup& box) const {
        if (_call) _call(box);
    }

private:
    std::function<void(UIPopup&)> _call;
};

struct PopupButton {
    std::string label;
    PopupAction action = {};
};

struct PopupExtras {
    int ruby_count = 0;  // the price, or an amount
    Shared<Sprite> payment_icon = {};
    bool show_event_reward = false;
    std::string txt_event_amount = {};
    // Of the layout Custom, from left to right: three at most, and the last is the main one.
    std::vector<PopupButton> buttons = {};
};

// A message box. It runs one action at most and is destroyed before that, so a handle tells whether it is shown.
class UIPopup : public Component {
public:
    Ref<Node> board;
    Ref<Text> txt_title, txt_desc;
    Ref<Node> row_buttons;
    std::array<Ref<Button>, 3> buttons;  // the last one confirms
    Ref<Node> price;                     // lies on it, in place of its label
    Ref<Image> img_payment;
    Ref<Text> txt_price;
    Ref<Node> event_badge;
    Ref<Text> txt_event_amount;

    int ruby_count = 0;

    void Setup(PopupLayout layout, const std::string& title, const std::string& text, PopupAction confirm,
               PopupAction other, PopupExtras extras);
    // Without an action.
    void Hide() { close({}); }

    void OnButton(int index) { close(_actions.at(static_cast<std::size_t>(index))); }
    void OnBackKey() { close(_back); }

    FIELDS(UIPopup, board, txt_title, txt_desc, row_buttons, buttons, price, img_payment, txt_price, event_badge,
           txt_event_amount)
    BUTTONS(UIPopup, OnButton)

private:
    void showButtons(std::vector<PopupButton> shown);
    void showPrice(const PopupExtras& extras);
    void fitBoard();
    void close(PopupAction action);

    std::array<PopupAction, 3> _actions;
    PopupAction _back;
    bool _closed = false;
};

}  // namespace tarnhold
