#pragma once

#include <string_view>

#include "engine/Names.h"
#include "refdata/store/SpriteSource.h"

namespace tarnhold {

// Sprites by name.
class IconData {
public:
    // Returns none for an empty or unlisted name, and for one whose pack has yet to come.
    static Shared<Sprite> GetSprite(std::string_view name);
    // Calls back exactly once, inside the call when it can.
    static void GetSprite(std::string_view name, SpriteCallback callback);

    // The usual callback: sets the sprite while the image lives and nothing newer was asked for it.
    static SpriteCallback into(Ref<Image> image);

    // From now on the rows of the tables get their pictures and colours here.
    static void serveTables();
};

// Stands for a hero who is yet to be drawn.
inline constexpr const char* random_hero_icon = "icon_card_hero_random";

inline SpriteCallback into(Ref<Image> image) {
    return IconData::into(image);
}

inline void setSprite(Ref<Image> image, std::string_view name) {
    IconData::GetSprite(name, into(image));
}

}  // namespace tarnhold
