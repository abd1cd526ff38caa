#pragma once

namespace tarnhold::ui {

// The hand with its slots and boards, and what lies over the field.
void registerHandTypes();

}  // namespace tarnhold::ui
