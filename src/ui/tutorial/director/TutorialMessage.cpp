/*
 * Shows the words of a tutorial step in one of several message views or in a speech bubble of the
 * match. MessageBoxManager clears what is on screen, picks the view by the step's message type and
 * lets it set itself up. A hero message can offer a button, whose click hides the message and
 * moves the director to the next sub-step.
 */
#include "ui/tutorial/director/TutorialMessage.h"

#include "match/sim/brain/LogicMatchBrain.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {
namespace {

// Lets the player or the opponent say the words as a match emotion. Without words or a match room
// nothing is said; the opponent's id is read from that room.
void sayInBubble(const TutorialSubStep& step) {
    const std::string words = StringManager::FindString(step.str_type, step.str_id);
    const Ref<UITutorial_TEST> director = UITutorial_TEST::instance();
    if (words.empty() || !director->getLogicMatchRoom()) return;
    const int speaker =
        step.message_type == TutorialSubStep::MessageType::MyHero
            ? director->getPlayerMemberID()
            : director->getLogicMatchRoom()->getBrain(director->getMatchClient()->getOpponentTeamType()).getMemberID();
    UIMatchEmotion::instance()->ShowEmotion(speaker, words);
}

}  // namespace

void TutorialMessage::SetUp(int str_type, int str_id) {
    text_msg->text = StringManager::FindString(str_type, str_id);
    setShown(node(), true);
}

void TutorialMessage::SetUp(const TutorialSubStep& sub_step) {
    // The TutorialStart type has one fixed text, and str_id is ignored for it.
    text_msg->text = sub_step.str_type == TutorialStart ? uiText("TUTORIAL_FIND_ACCOUNT_FIRST_DESC")
                                                        : StringManager::FindString(sub_step.str_type, sub_step.str_id);
    // A step without words hides the box instead of showing it empty.
    setShown(tr_message_root, !text_msg->text.empty());
}

void TutorialMessage::clear() {
    setShown(tr_message_root, false);
    setShown(tr_background, false);
}

void TutorialHeroMessage::SetUp(const TutorialSubStep& sub_step) {
    // Stops a showNextButton still waiting from the last message; it would bring the button up too
    // early, or on a step that has none.
    engine::stopAll(this);
    setShown(uiNextButton, false);
    uiHeroName->text = StringManager::GetName(UITutorial_TEST::tutor_hero);
    text_msg->text = StringManager::FindString(sub_step.str_type, sub_step.str_id);
    setShown(tr_message_root, true);
    setShown(tr_background, true);
    if (sub_step.show_hero_message_button) start(this, showNextButton());
}

// A little later, so that a double tap skips nothing.
Routine TutorialHeroMessage::showNextButton() {
    co_await Seconds{0.3};
    setShown(uiNextButton, true);
}

void TutorialHeroMessage::OnBtnClick() {
    setShown(tr_message_root, false);
    setShown(uiNextButton, false);
    // Comes last, because the next sub-step may fill this same view, and hiding it afterwards
    // would remove the new message.
    UITutorial_TEST::instance()->NextSubStepByHeroMessage();
}

void MessageBoxManager::ShowMessageBox(const TutorialSubStep& sub_step) {
    using enum TutorialSubStep::MessageType;
    constexpr int hero_view = 5;
    const auto type = sub_step.message_type;
    // Before the check for None, so that a step without a message still removes the previous one.
    ClearMessage();
    if (type == None) return;
    // Both heroes speak through the match's emotion display and use no view of the array.
    if (type == OpponentHero || type == MyHero) return sayInBubble(sub_step);
    if (type == SmallMessage_Button || type == NormalMessage_Button || type == RequestMessage)
        SoundControl::PlayUISound(nameHash("UI_Confirmation_03"));

    // The type's number is the view's index, except that TutorialHeroImage uses view 5. The array
    // must be long enough, as at() throws beyond its end.
    const auto view = array_tutorial_message.at(type == TutorialHeroImage ? hero_view : static_cast<int>(type));
    view->SetUp(sub_step);
    if (type != RequestMessage) return;
    // A request without a field position is placed at the origin.
    const Float2 place = sub_step.array_target_fieldPos.empty() ? Float2() : sub_step.array_target_fieldPos[0];
    view->node()->setPosition({place.x, place.y, 0});
}

void MessageBoxManager::ClearMessage() {
    for (const Ref<TutorialMessage>& view : array_tutorial_message) view->clear();
    setShown(emotionBubble, false);
}

}  // namespace tarnhold
