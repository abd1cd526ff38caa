#include "engine/RegisterTypes.h"

#include "engine/picture/Canvas.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/WebView.h"

namespace tarnhold::engine {
namespace {

template <class... T>
void registerAll() {
    (registerType<T>(), ...);
}

}  // namespace

void registerTypes() {
    registerAll<Drawable, Graphic, Renderer, Canvas, CanvasGroup, Mask>();
    registerAll<Text, Image, Control, Button, Toggle, Slider, InputField, ScrollView, LoopScrollRect, ScrollSnap,
                WebView, PointerEvents>();
    registerAll<LayoutGroup, HorizontalGroup, VerticalGroup, GridGroup, FlowGroup, LayoutElement>();
}

}  // namespace tarnhold::engine
