#pragma once

#include <string>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "core/constants/PresentationConst.h"
#include "engine/picture/Layer.h"
#include "engine/picture/Material.h"

// The part of the presentation's constants that the engine makes at the start.

namespace tarnhold::engine {
struct ComponentType;
}

namespace tarnhold::Const {

using engine::Layer;
inline constexpr int SortingLayer_Default = static_cast<int>(Layer::Default),
                     SortingLayer_Shadow = static_cast<int>(Layer::Shadow),
                     SortingLayer_ShadowEffect = static_cast<int>(Layer::Shadow_Effect),
                     SortingLayer_Actor = static_cast<int>(Layer::Actor),
                     SortingLayer_Actor_Attachment = static_cast<int>(Layer::Actor_Attachment),
                     SortingLayer_Actor_Attachment2 = static_cast<int>(Layer::Actor_Attachment_2),
                     SortingLayer_Effect = static_cast<int>(Layer::Effect),
                     SortingLayer_UI = static_cast<int>(Layer::UI),
                     SortingLayer_Puppet = static_cast<int>(Layer::Puppet),
                     SortingLayer_Puppet_Overlay = static_cast<int>(Layer::PuppetOverlay),
                     SortingLayer_Top_Layer = static_cast<int>(Layer::TopLayer);

// What visuals set the values of their shaders with, one after the other.
inline Shared<engine::MaterialValues> mblock_cache;
// Images and texts that have one of these are drawn grey.
inline Shared<engine::Material> Material_Grayscale, Material_GrayscaleText, Material_Grayscale_Bright;
// The registered ones of actor_classes.
inline OrderedMap<std::string, const engine::ComponentType*> actor_class_map;

// Once, before all else of the presentation.
void Init();
std::vector<std::string> GetActorClassNames();

}  // namespace tarnhold::Const
