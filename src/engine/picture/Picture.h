#pragma once

#include <string>

#include "engine/objects/Ref.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {

class Node;

// What the screen shows now, drawn without window or display.
Shared<Texture> drawPicture();
// The same smaller, and softened over so many of its pixels: what lies behind a popup, which is left out.
Shared<Texture> snapScreen(float scale, int blur = 0, Ref<Node> without = {});
// What lies below a node that fills the screen, without all else.
Shared<Texture> snapBelow(const Node& top, float scale);
// Begins to make the drawings of a node that is hidden still, so that the frame that shows it needn't.
void drawAhead(const Node& top);
// The whole screen as a PNG. Throws when the file can't be written.
void savePicture(const std::string& file);
// At the end of this frame, when all stands in its place. An error is logged.
void captureScreen(const std::string& file);
// The loop calls it once a frame.
void writeCaptures();

}  // namespace tarnhold::engine
