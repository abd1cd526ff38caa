/*
 * Loads chest models and readies them for display. A load races the bundle's answer against a time
 * limit; the winner makes a pooled copy, resets it against its owner and passes it on, or passes
 * on none. The receiver later returns the copy through giveBack.
 */
#include "ui/collection/pack_info/Item_CardPack.h"

#include "assets/bundles/AssetBundleManager.h"
#include "engine/picture/Canvas.h"
#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

namespace {
constexpr double patience = 5;  // seconds; screens are locked meanwhile, and a download may never end
}

void Item_CardPack::load(const std::string& name, Ref<Node> root, Ref<Node> owner,
                         std::function<void(Ref<Item_CardPack>)> arrived) {
    if (name.empty()) return arrived({});
    // The bundle's callback and the timer share this flag. Whichever comes first clears it, so the
    // later one does nothing.
    const auto waiting = makeShared<bool>(true);
    const auto arrive = [=](Ref<Item_CardPack> source) {
        if (!owner || !std::exchange(*waiting, false)) return;
        const Ref<Item_CardPack> model = source ? SceneObjectCache::Make(source, root) : nullptr;
        if (model) model->reset(owner);
        arrived(model);
    };
    AssetBundleManager::instance()->LoadCardPack<Item_CardPack>(name, arrive);
    // The loader may already have answered during the call, and then no timer is needed.
    if (!*waiting) return;
    start(engine::root(), [arrive]() -> Routine {
        co_await engine::RealSeconds{patience};
        arrive({});
    });
}

void Item_CardPack::giveBack(Ref<Item_CardPack>& model) {
    // The caller's handle is emptied before the node goes back, so a second call does nothing.
    if (const auto given = std::exchange(model, nullptr)) SceneObjectCache::Delete(given->node());
}

void Item_CardPack::reset(Ref<Node> owner) {
    node()->setActive(true);
    node()->resetPlacement();
    setShown(open_effect, false);
    const Ref<Canvas> canvas = owner->get<Canvas>();
    if (!canvas || !open_effect) return;
    // The effect was hidden just above, so inactive renderers must be counted too. With the canvas
    // at order 10 they are drawn at 11.
    for (const auto& renderer : open_effect->below<engine::Renderer>(Inactive::count)) {
        renderer->layer = canvas->layer;
        renderer->order = canvas->order + 1;
    }
}

void Item_CardPack::stand() {
    if (txt_total_count) setShown(txt_total_count->node()->parent(), false);
    // The last argument starts the state at its end, which skips the movement.
    if (animator()) animator()->play("Box_In", 0, 1);
}

Ref<Animator> Item_CardPack::animator() const {
    return node()->get<Animator>();
}

void Item_CardPack::onAnimEvent(int index) {
    if (index != 0) return;
    // Switching the effect off and on restarts it even if it was already showing.
    setShown(open_effect, false);
    setShown(open_effect, true);
}

}  // namespace tarnhold
