#pragma once

#include "engine/Names.h"
#include "engine/objects/ComponentSingleton.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

// The canvases of the layer "TopLayer", from the back to the front. A box can be answered while the lock is up.
enum class TopOrder : int { lock, boxes, lifted_bar, tooltips, flights, toasts };

// Lets the node fill its parent, as a canvas of that layer.
void putOnTop(Node& node, TopOrder order);
// Moves the node as little as it takes to lie inside the screen.
void keepOnScreen(Node& node);
// A copy of data/templates/<name>.json below the parent.
Ref<Node> copyTemplate(const std::string& name, Ref<Node> parent);

// What lies over all screens. It makes itself when it is first needed, so no scene has to list it.
template <class T, TopOrder order>
class UIOverlay : public ComponentSingleton<T>, public Resettable {
public:
    static Ref<T> instance() { return ComponentSingleton<T>::Instance(); }

    void OnInstanceCreated() override { putOnTop(*this->node(), order); }

protected:
    template <class Item>
    static Ref<Item> spawn(const std::string& template_name) {
        return copyTemplate(template_name, instance()->node())->template get<Item>();
    }
};

}  // namespace tarnhold
