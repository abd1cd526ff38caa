#pragma once

#include <string>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Registers or changes an address of the player's, which is typed twice.
class UIInputEmail : public UIWindow<UIInputEmail> {
public:
    static constexpr int popup_type_enrollment = 0, popup_type_modified = 1;

    Ref<UIBlurredBackground> background;
    Ref<Text> txt_title, txt_top_desc, txt_bottom_desc;
    Ref<InputField> if_email, if_email_check;

    void InitSingleton() override;
    using UIWindow::Show;
    void Show(int popup_type, int email_type);
    void SetupEnrollment();
    void SetupModified() { SetupEnrollment(); }

    void OnBtnConfirm();
    void OnBtnClose() { Hide(); }

    FIELDS(UIInputEmail, background, txt_title, txt_top_desc, txt_bottom_desc, if_email, if_email_check)
    BUTTONS(UIInputEmail, OnBtnConfirm, OnBtnClose)

private:
    std::string storedAddress() const;
    // Tells the player what is wrong.
    bool CheckInput() const;
    void EnrollmentEmail();

    std::string _str_input;
    bool _check_email = false;  // that has passed the checks
    int _current_mail_type = 0;
};

}  // namespace tarnhold
