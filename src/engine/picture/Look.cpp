/*
 * Works out how materials and property blocks change the picture of a drawable: its tint, grey,
 * rim light, team and clip. lookOf() picks the sources, a block and the first material for a
 * renderer, or just the material for a graphic. lookWith() then reads them through Values and
 * builds up the Look step by step. Fog and clips depend on the current screen and a flickering rim
 * on the clock, so a Look holds for the moment and is computed anew for each picture.
 */
#include "engine/picture/Look.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "core/constants/PresentationConst.h"
#include "engine/loop/Clocks.h"
#include "engine/objects/Node.h"
#include "engine/picture/Material.h"
#include "engine/picture/Renderers.h"
#include "engine/picture/Screen.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {
namespace {

// Hashed the same way as the keys of MaterialValues, which are found by number and not by name.
constexpr int gauge_fill = nameHash("_Gauge_Fill"), rim_range = nameHash("_RimLight_Flicker_Range"),
              rim_flickers = nameHash("RimLight_Flicker_Enable");
constexpr float hue_of_zero = 220, hue_strength = 0.6f;

// The petrification keyword is tested first, so it gives plain grey even with the bright shader.
float greyOf(const Material* material) {
    if (!material) return 0;
    if (material->shader == "RTS/Grayscale" || material->keywords.contains("BOOLEAN_PETRIFICATION_ON")) return 1;
    return material->shader == "RTS/Grayscale_Bright" ? 2 : 0;
}

// Those of the block come before those of the material.
class Values {
public:
    Values(const MaterialValues* block, const Material* material)
        : _lists{block, material ? &material->values : nullptr} {}

    // A number may have been set as a float or as an int; callers get a float either way, and
    // nothing if neither is there.
    std::optional<float> number(int id) const {
        if (const float* value = find(&MaterialValues::floats, id)) return *value;
        if (const int* value = find(&MaterialValues::ints, id)) return static_cast<float>(*value);
        return {};
    }
    const Float4* vector(int id) const { return find(&MaterialValues::vectors, id); }
    // Null both for a missing slot and for one without a texture.
    const Texture* texture(int id) const {
        const auto* slot = find(&MaterialValues::textures, id);
        return slot ? slot->texture.get() : nullptr;
    }

private:
    // The member pointer selects the map, so one search serves all types of values. The result
    // points into that map and lasts only as long as the entry.
    template <class V>
    const V* find(std::map<int, V> MaterialValues::* member, int id) const {
        for (const MaterialValues* list : _lists)
            if (list)
                if (const auto found = (list->*member).find(id); found != (list->*member).end()) return &found->second;
        return nullptr;
    }
    const MaterialValues* _lists[2];
};

float rimOf(const Values& values, const Material* material) {
    constexpr float usual_width = 2.5f;
    if (!material || !material->keywords.contains("BOOLEAN_RIMLIGHT_ON")) return 0;
    const Float4* const range = values.vector(rim_range);
    const bool flickers = values.number(rim_flickers).value_or(0) != 0;
    // The sine moves the share between 0.4 and 1, so a flickering rim with no range set is 1 to
    // 2.5 units wide.
    const float share = flickers ? 0.7f + 0.3f * std::sin(static_cast<float>(now()) * 12) : 1;
    return usual_width * share * (range ? range->x : 1);
}

// The strongest channel stays at 1 and the weakest falls to 0.4. For 220 degrees, hue is 3.67 and
// the parts come out as 0.4, 0.6 and 1, a light blue.
Color colorOfHue(float degrees) {
    // The second fmod brings negative angles into the circle: -30 becomes 330.
    const float hue = std::fmod(std::fmod(degrees, 360.0f) + 360, 360.0f) / 60;
    const auto part = [&](float shift) {
        const float k = std::fmod(hue + shift, 6.0f);
        return 1 - hue_strength * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
    };
    return {part(5), part(3), part(1), 1};
}

// The hues of the teams are 0 for blue, 127 for red and 258 for green.
std::string_view teamOfHue(float degrees) {
    if (degrees < 60 || degrees > 310) return "blue";
    return degrees < 200 ? "red" : "green";
}

// Such pictures are given the team by name, so that lookWith() doesn't tint them as a whole.
bool showsDrawing(const Drawable& drawable) {
    if (const auto* mesh = dynamic_cast<const MeshRenderer*>(&drawable)) return mesh->sprite && mesh->sprite->drawing;
    const auto* plain = dynamic_cast<const SpriteRenderer*>(&drawable);
    return plain && plain->sprite && plain->sprite->drawing;
}

// How much of something at this place the fog leaves: the mask's alpha there. The transform leads from -1 to 1 over
// the screen to shares of the mask.
float seenThroughFog(const Texture& mask, Float4 transform, Float2 world) {
    // A mask that can't be read hides nothing.
    if (!mask.usable()) return 1;
    const Float2 screen = toScreen({world.x, world.y, 0}), size = screenSize();
    const float u = (screen.x * 2 / size.x - 1) * transform.z + transform.x;
    const float v = (screen.y * 2 / size.y - 1) * transform.w + transform.y;
    const auto place = [](float share, int count) {
        // A share of 1 would lead one past the end: with 256 columns it gives 256, which is cut to
        // 255.
        return std::min(static_cast<int>(shownPart(share) * static_cast<float>(count)), count - 1);
    };
    const int at = place(v, mask.height) * mask.width + place(u, mask.width);
    return static_cast<float>(mask.pixels[static_cast<std::size_t>(at)] >> 24) / 255;
}

// The rectangle of the world whose places on the screen, from -1 to 1, the transform leads to -1 to 1.
Rect clipOf(Float4 transform) {
    // A factor of 0 can't be inverted, so it sets no limit.
    if (transform.z == 0 || transform.w == 0) return everywhere;
    const Float2 size = screenSize();
    const auto corner = [&](float end) {
        // Solves end = device * factor + shift for the device. With shift 0.5 and factor 2, the
        // ends -1 and 1 give -0.75 and 0.25, which on a screen 1000 wide are the pixels 125 and
        // 625.
        const Float2 device{(end - transform.x) / transform.z, (end - transform.y) / transform.w};
        return toWorld({(device.x + 1) * size.x / 2, (device.y + 1) * size.y / 2});
    };
    return {corner(-1), corner(1)};
}

Rect worldBoxOf(const Drawable& drawable) {
    // Only renderers have bounds of their own; a graphic fills the rectangle of its node.
    const bool is_renderer = drawable.type().role == Role::renderer;
    return is_renderer ? static_cast<const Renderer&>(drawable).worldBox() : drawable.node()->worldRect();
}

Look lookWith(const Drawable& drawable, const MaterialValues* block, const Material* material) {
    const Values values(block, material);
    Look look;
    look.grey = greyOf(material);
    look.rim = rimOf(values, material);
    // This replaces the whole tint, so it has to come before the steps that multiply it.
    if (const Float4* color = values.vector(Const::Material_TintColor))
        look.tint = {color->x, color->y, color->z, color->w};
    look.tint.a *= values.number(Const::Material_Alpha).value_or(1);
    // A dissolve rate of 0.25 leaves three quarters of the alpha.
    look.tint.a *= 1 - std::clamp(values.number(Const::Material_DissolveRate).value_or(0), 0.0f, 1.0f);

    const auto hue = values.number(Const::Material_TeamColor_Hue);
    // A hue counts unless it is expressly switched off with 0.
    if (hue && values.number(Const::Material_TeamColor_Hue_Enable).value_or(1) != 0) {
        if (showsDrawing(drawable)) {
            look.team = teamOfHue(*hue);
        } else {
            const Color team = colorOfHue(hue_of_zero + *hue);
            look.tint = {look.tint.r * team.r, look.tint.g * team.g, look.tint.b * team.b, look.tint.a};
        }
    }
    const Texture* fog = values.texture(Const::Material_FogMask);
    const Float4* fog_place = values.vector(Const::Material_FogTrans);
    // Fog needs both the mask and its transform, and is left out if Material_NoFog is set to 0.
    if (fog && fog_place && values.number(Const::Material_NoFog).value_or(1) != 0) {
        const Rect box = worldBoxOf(drawable);
        look.tint.a *= seenThroughFog(*fog, *fog_place, {box.center().x, box.low.y});  // where it stands
    }

    if (const auto gauge = values.number(gauge_fill)) {
        const Rect box = worldBoxOf(drawable);
        // The left edge stays and the right one moves: a box 200 wide with a gauge of 0.25 shows
        // its first 50 units.
        look.clip = {box.low, {box.low.x + box.width() * std::clamp(*gauge, 0.0f, 1.0f), box.high.y}};
    }
    // Narrows what the gauge left, so it must follow the assignment above.
    if (const Float4* clip = values.vector(Const::Material_ClipTrans))
        look.clip = Rect::common(look.clip, clipOf(*clip));
    return look;
}

}  // namespace

// The role decides the cast: whatever isn't a renderer is taken for a Graphic. A renderer without
// materials still gets the values of its block, a graphic without one the plain Look.
Look lookOf(const Drawable& drawable) {
    if (drawable.type().role == Role::renderer) {
        const auto& renderer = static_cast<const Renderer&>(drawable);
        return lookWith(renderer, renderer.ownValues(),
                        renderer.materials.empty() ? nullptr : renderer.materials[0].get());
    }
    const Material* const material = static_cast<const Graphic&>(drawable).material.get();
    return material ? lookWith(drawable, nullptr, material) : Look();
}

}  // namespace tarnhold::engine
