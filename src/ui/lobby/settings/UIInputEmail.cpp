/*
 * Takes an email address typed twice, checks it and registers it with the server for one kind of
 * mail. Show fills both fields with the stored address. OnBtnConfirm runs the checks, remembers
 * the address that passed and sends it; the window closes when the server accepts it and stays
 * open when it refuses.
 */
#include "ui/lobby/settings/UIInputEmail.h"

#include <regex>

#include "engine/widgets/InputField.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/shared/Answers.h"
#include "userdata/events/EventTriggerManager_Client.h"
#include "userdata/mail/EmailManager.h"

namespace tarnhold {
namespace {

// Any part of the text will do.
bool looksLikeAnAddress(const std::string& text) {
    // The search needs a match somewhere, not over the whole text. A name with a dot passes on the
    // part after its last dot, while a domain of one letter fails, as two to ten are needed on
    // both sides of the final dot.
    static const std::regex check_email_pattern("([a-zA-Z0-9]{1,20})[@]([a-zA-Z0-9]{2,10})[.]([a-zA-Z0-9]{2,10})");
    return std::regex_search(text, check_email_pattern);
}

bool refuseAddress(std::string_view reason) {
    warn(reason);
    return false;
}

}  // namespace

void UIInputEmail::InitSingleton() {
    UIWindow::InitSingleton();
    if_email->validator = InputFieldValidator::normalValidate;
}

void UIInputEmail::Show(int popup_type, int email_type) {
    if (popup_type != popup_type_enrollment && popup_type != popup_type_modified) return;
    background->SnapScreen();
    // Set before storedAddress is called, which looks up the address by this type.
    _current_mail_type = email_type;
    popup_type == popup_type_modified ? SetupModified() : SetupEnrollment();
    _check_email = false;
    _str_input = storedAddress();
    if_email->set(_str_input);
    if_email_check->set(_str_input);
    Show();
    if_email->select();
}

void UIInputEmail::SetupEnrollment() {
    txt_title->setKey("COLLECT_EMAIL_REGISTER_TITLE");
    txt_top_desc->setKey("COLLECT_EMAIL_REGISTER_DESC");
    txt_bottom_desc->setKey("COLLECT_EMAIL_REGISTER_ALERT");
}

std::string UIInputEmail::storedAddress() const {
    const auto stored = EventTriggerManager_Client::instace()->GetUserEmail(_current_mail_type);
    return stored ? stored->email_address : "";
}

void UIInputEmail::OnBtnConfirm() {
    if (!CheckInput()) return;
    _check_email = true;
    _str_input = if_email->get();
    EnrollmentEmail();
}

bool UIInputEmail::CheckInput() const {
    const std::string &address = if_email->get(), &again = if_email_check->get();
    // Sending the same address again after a refusal skips the checks. The flag is needed beside
    // the comparison: Show puts the stored address into _str_input, so without it an untouched
    // field would pass at once.
    if (_check_email && address == _str_input) return true;
    if (address.empty()) return refuseAddress("COLLECT_EMAIL_REGISTER_CONFIRM_ERROR1");
    if (!looksLikeAnAddress(address)) return refuseAddress("COLLECT_EMAIL_REGISTER_CONFIRM_ERROR5");
    if (again.empty()) return refuseAddress("COLLECT_EMAIL_REGISTER_CONFIRM_ERROR2");
    // Tested before the two fields are compared, so an unchanged address is reported as such even
    // if the second field differs.
    if (address == storedAddress()) return refuseAddress("COLLECT_EMAIL_REGISTER_CONFIRM_ERROR4");
    return address == again || refuseAddress("COLLECT_EMAIL_REGISTER_CONFIRM_ERROR3");
}

void UIInputEmail::EnrollmentEmail() {
    HttpClient::RegistEmail(_current_mail_type, _str_input,
                            underLock(this, {.refused = [] { refuseAddress("COLLECT_EMAIL_REGISTER_CONFIRM_ERROR5"); },
                                             .then = [this] { Hide(); }}));
}

}  // namespace tarnhold
