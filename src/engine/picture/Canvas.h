#pragma once

#include "engine/objects/Component.h"
#include "engine/picture/Layer.h"

namespace tarnhold::engine {

// All graphics below it are one block of the picture. Inside another canvas it is a block of its own only with
// overrideSorting.
class Canvas : public Component {
public:
    bool overrideSorting = false;
    Layer layer = Layer::UI;
    int order = 0;

    FIELDS(Canvas, overrideSorting, layer, order)
};

// For everything below it.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;
    bool catches_touches = true;  // else touches go to what lies behind

    FIELDS(CanvasGroup, alpha, interactable, catches_touches)
};

// Clips everything below it to its rectangle.
class Mask : public Component {
public:
    FIELDS(Mask)
};

}  // namespace tarnhold::engine
