#pragma once

#include <functional>
#include <string>

namespace tarnhold::engine {

// Gives the keys of scene files their words.
struct Translator {
    std::function<std::string(const std::string& key)> words;
    std::function<int()> revision;  // another number whenever the words may have changed
};
// Without one a key stands for itself.
void setTranslator(Translator translator);
std::string translated(const std::string& key);

// The loop calls it once a frame: at a new revision all texts read their keys again.
void followLanguage();

}  // namespace tarnhold::engine
