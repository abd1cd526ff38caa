#pragma once

#include "ui/tutorial/director/TutorialScript.h"

namespace tarnhold {

class TutorialMessage : public Component {
public:
    static constexpr int TutorialStart = -1;  // as a text type: the question for an older account

    Ref<Node> tr_message_root, tr_background;
    Ref<Text> text_msg;

    virtual void SetUp(int str_type, int str_id);
    virtual void SetUp(const TutorialSubStep& sub_step);
    void clear();

    void onDisabled() override { clear(); }

    FIELDS(TutorialMessage, tr_message_root, tr_background, text_msg)
};

// The tutor speaks, and waits until the player has read it.
class TutorialHeroMessage : public TutorialMessage {
public:
    Ref<Button> uiNextButton;
    Ref<Text> uiHeroName;

    using TutorialMessage::SetUp;
    void SetUp(const TutorialSubStep& sub_step) override;
    void OnBtnClick();

    FIELDS(TutorialHeroMessage, uiNextButton, uiHeroName)
    BUTTONS(TutorialHeroMessage, OnBtnClick)

private:
    Routine showNextButton();
};

// Shows the message of a step, one at a time.
class MessageBoxManager : public Component {
public:
    std::vector<Ref<TutorialMessage>> array_tutorial_message;  // by MessageType up to 4, then the hero's
    Ref<Node> emotionBubble;

    void ShowMessageBox(const TutorialSubStep& sub_step);
    void ClearMessage();

    FIELDS(MessageBoxManager, array_tutorial_message, emotionBubble)
};

// Markers for scenes, without behaviour.
class UITutorialMessage : public Component {};
class UICompleteText : public Component {};

}  // namespace tarnhold
