#include "ui/framework/base/ScreenTools.h"

#include "engine/picture/PresentationHandles.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "ui/framework/widgets/DImage.h"
#include "ui/framework/widgets/Transitions.h"

namespace tarnhold {

void setGray(Ref<Node> node, bool gray) {
    for (const Ref<Image>& image : node->below<Image>(Inactive::count)) {
        if (image->node()->get<UIAdditiveEffect>())
            image->setEnabled(!gray);
        else
            image->material = gray ? Const::Material_Grayscale : nullptr;
    }
    for (const Ref<Text>& text : node->below<Text>(Inactive::count))
        text->material = gray ? Const::Material_GrayscaleText : nullptr;
}

void enableButtons(Ref<Node> node, bool enabled) {
    for (const Ref<Button>& button : node->below<Button>(Inactive::count)) button->setEnabled(enabled);
}

void lockAppearing(Ref<Node> node, bool locked) {
    for (const Ref<ShowAnimation>& slide : node->below<ShowAnimation>(Inactive::count)) slide->lock_appear = locked;
}

}  // namespace tarnhold
