#include "ui/framework/icons/IconData.h"

#include "core/base/Log.h"
#include "engine/picture/Pictures.h"
#include "engine/widgets/Image.h"
#include "net/config/FlagAddress.h"
#include "ui/framework/icons/Others_UIData_Manager.h"

namespace tarnhold {
namespace {

class TableSprites : public SpriteSource {
    void GetSprite(std::string_view name, SpriteCallback callback) override {
        IconData::GetSprite(name, std::move(callback));
    }
    Color GetRarityColor(int rarity, bool mode_dark) override {
        return Others_UIData_Manager::getCardRarity(rarity, mode_dark);
    }
    std::string makeFlagUrl(std::string_view cc) override { return Const::makeFlagUrl(cc); }
};

}  // namespace

Shared<Sprite> IconData::GetSprite(std::string_view name) {
    if (name.empty()) return {};
    const Shared<Sprite> sprite = engine::findSprite(std::string(name));
    if (!sprite) logWarning("There is no sprite " + std::string(name));
    return sprite;
}

void IconData::GetSprite(std::string_view name, SpriteCallback callback) {
    if (callback) callback(GetSprite(name));
}

SpriteCallback IconData::into(Ref<Image> image) {
    return [image, request = image ? ++image->sprite_requests : 0](Shared<Sprite> sprite) {
        if (!image || image->sprite_requests != request) return;
        image->sprite = std::move(sprite);
        image->placeholder = true;  // without a picture it would be a plain white rectangle
    };
}

void IconData::serveTables() {
    static TableSprites source;
    SpriteSource::instance = &source;
}

}  // namespace tarnhold
