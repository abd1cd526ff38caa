/*
 * Fills one shared window with either of two legal texts and opens it.
 */
#include "ui/startup/UIAgreementOption.h"

#include "ui/framework/Kit.h"

namespace tarnhold {

void UIAgreementOption::Play(int kind) {
    const bool is_terms = kind == terms_of_service;
    txt_title->setKey(is_terms ? "AGREEMENT_TERMS_TITLE" : "AGREEMENT_PRIVACY_TITLE");
    txt_content->setKey(is_terms ? "AGREEMENT_SET_TERMS_SERVICE" : "AGREEMENT_SET_PRIVACY_POLICY");
    Show();
    engine::rebuild(node());
    // Set after the rebuild, so that the position applies to the new text's height.
    scroll->setVerticalPosition(1);
}

}  // namespace tarnhold
