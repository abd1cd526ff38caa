/*
 * Holds the process's translator and, once its revision differs from the one last shown, has the
 * texts and input fields below the top of the scene take their words again.
 */
#include "engine/text/Translator.h"

#include <optional>

#include "engine/objects/Node.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Text.h"

namespace tarnhold::engine {
namespace {

Translator translator;
std::optional<int> shown_revision;

}  // namespace

void setTranslator(Translator given) {
    translator = std::move(given);
    // Forgotten, so that the next followLanguage goes through even if the new translator has the
    // same number.
    shown_revision.reset();
}

std::string translated(const std::string& key) {
    return translator.words ? translator.words(key) : key;
}

void followLanguage() {
    if (!translator.revision) return;
    const int revision = translator.revision();
    if (std::exchange(shown_revision, revision) == revision) return;
    for (const Ref<Text>& text : sceneTop().below<Text>(Inactive::count)) text->translate();
    for (const Ref<InputField>& field : sceneTop().below<InputField>(Inactive::count)) field->setSilently(field->get());
}

}  // namespace tarnhold::engine
