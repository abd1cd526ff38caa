#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "core/base/Ptr.h"
#include "core/math/FloatVector.h"

namespace tarnhold {

namespace engine {
class Sprite;
}

// Gets the picture, or none where there is no such picture.
using SpriteCallback = std::function<void(Shared<engine::Sprite>)>;

// The pictures and colours that rows name; the lobby answers.
class SpriteSource {
public:
    virtual ~SpriteSource() = default;
    // A picture by its name: at once, or frames later.
    virtual void GetSprite(std::string_view name, SpriteCallback callback) = 0;
    virtual Color GetRarityColor(int rarity, bool mode_dark) = 0;
    // where a country's flag is; empty for an unknown one
    virtual std::string makeFlagUrl(std::string_view cc) = 0;

    static inline Ptr<SpriteSource> instance;
    // Without a source there are no pictures.
    static void find(std::string_view name, SpriteCallback callback) {
        if (!callback) return;
        if (instance)
            instance->GetSprite(name, std::move(callback));
        else
            callback(nullptr);
    }
};

// A row's picture, fetched once. An answer may come after the row is gone.
class CachedSprite {
public:
    // Answers the kept picture, else that of the name.
    void get(std::string_view name, SpriteCallback callback) const {
        if (*_sprite) {
            if (callback) callback(*_sprite);
            return;
        }
        SpriteSource::find(name, [kept = _sprite, callback = std::move(callback)](Shared<engine::Sprite> sprite) {
            *kept = sprite;
            if (callback) callback(std::move(sprite));
        });
    }

private:
    std::shared_ptr<Shared<engine::Sprite>> _sprite = std::make_shared<Shared<engine::Sprite>>();
};

}  // namespace tarnhold
