#pragma once

#include <functional>

#include "engine/Names.h"

namespace tarnhold {

// Where a stand-in asks what the system of a phone would: above everything of the game, also its lock.
class StandInPanel : public Component {
public:
    Ref<Text> txt_title, txt_question, txt_price;
    Ref<InputField> input_name;
    Ref<Button> btn_yes, btn_no;

    static void askToBuy(const std::string& price, std::function<void(bool agreed)> done);
    // The name is empty when the player declines.
    static void askForName(std::function<void(const std::string& name)> done);
    // Returns none while nothing is asked.
    static Ref<StandInPanel> shown() { return engine::findActive<StandInPanel>(); }

    void OnBtnYes() { answer(true); }
    void OnBtnNo() { answer(false); }

    FIELDS(StandInPanel, txt_title, txt_question, txt_price, input_name, btn_yes, btn_no)
    BUTTONS(StandInPanel, OnBtnYes, OnBtnNo)

private:
    using Answer = std::function<void(bool agreed, const std::string& name)>;
    static Ref<StandInPanel> open(const std::string& key, Answer answer);
    void answer(bool agreed);

    Answer _answer;
};

}  // namespace tarnhold
