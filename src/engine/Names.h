#pragma once

#include "engine/loop/Routine.h"
#include "engine/objects/Node.h"
#include "engine/widgets/Forward.h"

// The engine's names for everything that stands on it, without engine:: before each. The header of a screen needs no
// more than this:
//
//     struct UIShop : UISingleton<UIShop> {
//         Ref<Text> txt_title;
//         Ref<Button> btn_buy;             // calls OnBtnBuy, since it is named like it
//         LoopOf<UIShopItem> list_items;
//         std::array<Ref<Image>, 3> img_stars;
//         FIELDS(UIShop, txt_title, btn_buy, list_items, img_stars)
//         BUTTONS(UIShop, OnBtnBuy, OnBtnClose)
//     };
//
// Its .cpp includes the widgets that it uses, and the folder's registerTypes() lists the class.

namespace tarnhold {

using engine::Animator;
using engine::AudioClip;
using engine::AudioSource;
using engine::Button;
using engine::Camera;
using engine::Canvas;
using engine::CanvasGroup;
using engine::Component;
using engine::CueEvent;
using engine::GridGroup;
using engine::HorizontalGroup;
using engine::Image;
using engine::Inactive;
using engine::InputField;
using engine::LoopOf;
using engine::LoopScrollRect;
using engine::Material;
using engine::Node;
using engine::Ref;
using engine::ScrollSnap;
using engine::ScrollView;
using engine::Slider;
using engine::Sprite;
using engine::Text;
using engine::Texture;
using engine::Timeline;
using engine::Toggle;
using engine::VerticalGroup;

using engine::registerType;

using engine::EndOfFrame;
using engine::FixedStep;
using engine::NextFrame;
using engine::RealSeconds;
using engine::Routine;
using engine::Seconds;
using engine::Until;

}  // namespace tarnhold
