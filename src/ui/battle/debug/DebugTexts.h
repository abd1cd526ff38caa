#pragma once

#include <array>
#include "engine/Names.h"
#include "engine/widgets/Text.h"

// What the developers' tables do alike.

namespace tarnhold {

template <class Texts>
void blank(const Texts& texts) {
    for (const Ref<Text>& text : texts) text->text = "-";
}

inline void showByKind(const std::array<Ref<Text>, 4>& texts, const std::array<int, 4>& values) {
    for (std::size_t kind = 0; kind < texts.size(); ++kind) texts[kind]->text = std::to_string(values[kind]);
}

// An effect plays at each activation.
inline void flash(Ref<Node> effect) {
    effect->setActive(false);
    effect->setActive(true);
}

}  // namespace tarnhold
