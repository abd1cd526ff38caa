/*
 * Loads a model into its slot and sorts out late arrivals by number. Each load or clear raises the
 * request count: if load 1 is followed by load 2, model 1 finds 2 there and is deleted.
 */
#include "ui/modes/ModelSlot.h"

#include "ui/framework/views/Item_Skin.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void ModelSlot::load(const std::string& name, Ref<Node> parent, std::function<void(Item_Skin&)> arrived) {
    clear();
    ItemSkinManager::getSkin(name, parent, [held = _held, request = _held->request, arrived](Ref<Item_Skin> model) {
        if (!model) return;
        if (held->request != request) return SceneObjectCache::Delete(model->node());
        held->model = model;
        if (arrived) arrived(*model);
    });
}

void ModelSlot::clear() {
    ++_held->request;
    if (const Ref<Item_Skin> model = std::exchange(_held->model, nullptr)) SceneObjectCache::Delete(model->node());
}

}  // namespace tarnhold
