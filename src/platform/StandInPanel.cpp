/*
 * Opens a copy of one panel template for either question and reports the player's answer once
 * through a callback. Both questions go through open, which stores the callback and sets the texts
 * by key, and then hide the field they don't need.
 */
#include "platform/StandInPanel.h"

#include "core/text/WhiteSpace.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneLoader.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"

namespace tarnhold {

void StandInPanel::askToBuy(const std::string& price, std::function<void(bool agreed)> done) {
    const Ref<StandInPanel> panel = open("STAND_IN_STORE", [done](bool agreed, const std::string&) { done(agreed); });
    panel->txt_price->text = price;
    panel->input_name->node()->setActive(false);
}

void StandInPanel::askForName(std::function<void(const std::string& name)> done) {
    // A blank name counts as declining: answer trims it, so both cases arrive here as an empty
    // string.
    const Ref<StandInPanel> panel =
        open("STAND_IN_LOGIN", [done](bool agreed, const std::string& name) { done(agreed ? name : ""); });
    panel->txt_price->node()->setActive(false);
    engine::input().setFocus(panel->input_name);
}

Ref<StandInPanel> StandInPanel::open(const std::string& key, Answer answer) {
    const Ref<StandInPanel> panel = engine::copy(engine::findTemplate("stand_in_panel"))->get<StandInPanel>();
    panel->_answer = std::move(answer);
    panel->txt_title->setKey(key + "_TITLE");
    panel->txt_question->setKey(key + "_QUESTION");
    panel->btn_yes->label_text->setKey(key + "_YES");
    return panel;
}

void StandInPanel::answer(bool agreed) {
    // The callback and the name belong to the panel, so both are taken out before its node is
    // destroyed.
    const Answer tell = std::move(_answer);
    const std::string name(trimmed(input_name->get()));
    destroy(node());
    tell(agreed, name);
}

}  // namespace tarnhold
