#pragma once

#include "engine/objects/Component.h"

// All that the header of a screen needs to name its widgets in FIELDS.

namespace tarnhold::engine {

class AudioClip;
class AudioSource;
class Animator;
class Button;
class Camera;
class Canvas;
class CanvasGroup;
class GridGroup;
class HorizontalGroup;
class Image;
class InputField;
class LoopScrollRect;
class Material;
class Node;
class PointerEvents;
class ScrollSnap;
class ScrollView;
class Slider;
class Sprite;
class Text;
class Texture;
class Timeline;
class Toggle;
class VerticalGroup;

// A list that names the component of its rows, so that their template can be made as well.
template <class RowClass>
struct LoopOf : Ref<LoopScrollRect> {
    using Ref<LoopScrollRect>::Ref;
};

}  // namespace tarnhold::engine

template <class T>
struct tarnhold::OwnFieldType<tarnhold::engine::LoopOf<T>> {
    static constexpr std::string_view name = "Ref";
    static constexpr FieldType rows{FieldKind::other, engine::className<T>()};
    static constexpr FieldType element{FieldKind::other, "LoopScrollRect", 0, &rows};
};
