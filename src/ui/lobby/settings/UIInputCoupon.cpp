/*
 * Sends a typed coupon code to the server and then fetches the mail that carries the reward. OnOK
 * blocks the window for the time of the request, and a refusal is explained in a popup. When the
 * mail has been fetched, QueryMailCallback reports the success, empties the field and closes the
 * window.
 */
#include "ui/lobby/settings/UIInputCoupon.h"

#include "core/text/WhiteSpace.h"
#include "engine/picture/Canvas.h"
#include "engine/widgets/InputField.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/shared/Answers.h"
#include "userdata/mail/UserMailManager.h"

namespace tarnhold {
namespace {

constexpr std::pair<std::string_view, const char*> coupon_errors[]{{"not exists", "POPUP_COUPON_ERROR_1"},
                                                                   {"unavailable period", "POPUP_COUPON_ERROR_2"},
                                                                   {"used coupon", "POPUP_COUPON_ERROR_3"},
                                                                   {"used same group", "POPUP_COUPON_ERROR_4"}};

void tellAboutCoupon(const std::string& text) {
    UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, uiText("POPUP_COUPON_TITLE"), text);
}

// The server's message must equal a table entry exactly to get its own text. Whatever matches none
// goes to the general failure report.
void explainRefusedCoupon(const MsgPackMessage& answer) {
    for (const auto& [message, key] : coupon_errors)
        if (message == answer.error_message()) return tellAboutCoupon(uiText(key));
    tellFailure(answer);
}

}  // namespace

// The request of a lost session is never answered.
void UIInputCoupon::InitUserData() {
    canvas_group->interactable = true;
    input_field->set({});
}

void UIInputCoupon::Show() {
    background->SnapScreen();
    input_field->set({});
    UIWindow::Show();
}

void UIInputCoupon::OnOK() {
    const std::string code(trimmed(input_field->get()));
    // The hint text counts as no code: either one closes the window without a request.
    if (code.empty() || code == uiText("POPUP_COUPON_CONTEXT")) return Hide();
    const auto fetchMail = [this] {
        UserMailManager::instance()->getMails(whileAlive(this, [this](bool ok) { QueryMailCallback(ok); }), false,
                                              true);
        inform("COUPON_REWARD_GET_TOAST_01");
    };
    // Blocked before the request goes out, so a second tap cannot send the code twice. The always
    // handler lifts this after success and refusal alike.
    canvas_group->interactable = false;
    HttpClient::UseCoupon(code, inBackground(this, {.always = [this] { canvas_group->interactable = true; },
                                                    .refused = explainRefusedCoupon,
                                                    .then = fetchMail}));
}

void UIInputCoupon::QueryMailCallback(bool ok) {
    // The code is already redeemed here. If the mail could not be fetched, the window stays open
    // with the code still in it.
    if (!ok) return;
    tellAboutCoupon(uiText("POPUP_COUPON_SUCCESS"));
    UINewMail::ForceCheckAndUpdateMail();
    input_field->set({});
    Hide();
}

}  // namespace tarnhold
