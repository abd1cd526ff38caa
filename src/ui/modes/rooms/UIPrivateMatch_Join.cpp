/*
 * Lets a player type a room code and join with a chosen hero. Both ways of opening go through
 * open(), which resets the form and decides whether the hero selector or one fixed hero is shown.
 * The join button later looks at that same choice to know where the hero comes from, then asks the
 * match client factory to join. The outcome comes back through the join callbacks.
 */
#include "ui/modes/rooms/UIPrivateMatch_Join.h"

#include "engine/widgets/InputField.h"
#include "match/client/MatchClientFactory.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

// Turns small Latin letters into capitals as they are typed: 'b' is 98 - 97 + 65 = 66, which is
// 'B'. Everything else is left to the normal validator.
char16_t UIPrivateMatch_Join::codeValidate(const std::string& text, char16_t unit) {
    return unit >= u'a' && unit <= u'z' ? static_cast<char16_t>(unit - u'a' + u'A')
                                        : InputFieldValidator::normalValidate(text, unit);
}

void UIPrivateMatch_Join::InitSingleton() {
    UIWindow::InitSingleton();
    input_code->validator = codeValidate;
}

void UIPrivateMatch_Join::InitUserData() {
    HeroSelector->Init();
}

void UIPrivateMatch_Join::Show() {
    open(true);
    // Comes after open(), which has just made the selector visible. The card read below is a first
    // value, since OnBtnJoin asks the selector again.
    HeroSelector->SetupMineOnly(true);
    HeroSelector->OnEnableHeroPortait(false);
    _hero_card = HeroSelector->selected_hero_card();
}

void UIPrivateMatch_Join::Show(const Shared<CardItem>& hero_card) {
    _hero_card = hero_card;
    open(false);
    modes::showHero(hero_card, img_hero, hero_edge);
}

void UIPrivateMatch_Join::open(bool with_selector) {
    background->SnapScreen();
    input_code->set("");
    setShown(HeroSelector, with_selector);
    setShown(img_hero, !with_selector);
    // Undoes whatever an earlier use left behind, because OnBtnClose ignores presses while its
    // button is off.
    btn_close->interactable = btn_enter->interactable = true;
    UIBase::Show();
}

void UIPrivateMatch_Join::OnShowComplete() {
    input_code->select();
}

void UIPrivateMatch_Join::OnBtnJoin() {
    Hide();
    // The form is already hidden here, so an empty code closes it with a warning and no room is
    // asked for.
    if (input_code->get().empty()) return warn("PRIVATE_MATCH_JOIN_ERROR_CODE_EMPTY");
    // A visible selector has the last word; when it is hidden, the card given to Show(hero_card)
    // stays.
    if (HeroSelector->node()->active()) _hero_card = HeroSelector->selected_hero_card();
    // Without a card the hero id is 0, and that 0 goes both to ChangeHero and into the join
    // request.
    const int hero = _hero_card ? _hero_card->ref_id : 0;
    userData().ChangeHero(hero);
    modes::lockUntilStarted(MatchClientFactory::getSingleton()->createPrivateMatch_JoinRoom(input_code->get(), hero));
}

void UIPrivateMatch_Join::OnBtnClose() {
    if (!btn_close->interactable) return;
    modes::resetCloseTween(*this);
    Hide();
}

void UIPrivateMatch_Join::onJoinRoomFail(int error_code) {
    Hide();
    modes::warnOfJoinError(error_code);
}

}  // namespace tarnhold
