/*
 * Finds sprites by name, either in the atlas of a bundle or through engine::findSprite. packToLoad
 * chooses the way, and both fill one cache that lasts as long as the world. The form with a
 * callback can wait for an atlas; the other answers with what it can get at once.
 */
#include "ui/framework/icons/IconData.h"

#include <optional>
#include <unordered_map>

#include "assets/bundles/AssetBundleManager.h"
#include "assets/data/AssetData.h"
#include "assets/data/ResourcesCache.h"
#include "core/base/Log.h"
#include "engine/loop/Loop.h"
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

struct KnownSprites {
    std::unordered_map<std::string, Shared<Sprite>> cache;
    std::optional<std::unordered_map<std::string, std::string>> packs;  // of the catalogue's sprites
};

KnownSprites& knownSprites() {
    // An optional, so that the end of the world can empty it; the next call then builds a new one
    // and registers its removal again.
    static std::optional<KnownSprites> known;
    if (!known) {
        known.emplace();
        engine::atWorldEnd([] { known.reset(); });
    }
    return *known;
}

// Null for a sprite that is at hand or that no pack has, and while there are no bundles yet.
const std::string* packToLoad(const std::string& name) {
    KnownSprites& known = knownSprites();
    // A name cached as null counts as known too, so a sprite that findSprite missed isn't looked
    // for again.
    if (known.cache.contains(name) || !AssetBundleManager::instance()) return nullptr;
    if (!known.packs) {
        // Filled once, on the first lookup with bundles present. Without a SpritePackMap it stays
        // empty, and names go on to engine::findSprite.
        known.packs.emplace();
        if (const Shared<SpritePackMap> map = ResourcesCache::Load<SpritePackMap>("SpritePackMap"))
            for (std::size_t i = 0; i < map->sprite_names.size(); ++i)
                known.packs->emplace(map->sprite_names[i], "AtlasTexture^" + map->pack_names.at(i));
    }
    const auto pack = known.packs->find(name);
    return pack == known.packs->end() ? nullptr : &pack->second;
}

Shared<Sprite> takeFrom(const Shared<engine::SpriteAtlas>& atlas, const std::string& name) {
    const Shared<Sprite> sprite = atlas ? atlas->GetSprite(name) : nullptr;
    // Only a hit is stored, so a name whose atlas is missing is tried again at the next request.
    if (sprite) knownSprites().cache[name] = sprite;
    return sprite;
}

}  // namespace

Shared<Sprite> IconData::GetSprite(std::string_view wanted) {
    const std::string name(wanted);
    if (name.empty()) return {};
    if (const std::string* const pack = packToLoad(name))
        return takeFrom(AssetBundleManager::instance()->LoadSpriteAtlas(*pack), name);
    const auto [cached, is_new] = knownSprites().cache.try_emplace(name);
    // try_emplace has already put null under a new name, so a miss is remembered and the warning
    // comes once, not at each request.
    if (is_new && !(cached->second = engine::findSprite(name))) logWarning("There is no sprite " + name);
    return cached->second;
}

void IconData::GetSprite(std::string_view wanted, SpriteCallback callback) {
    if (!callback) return;
    const std::string name(wanted);
    const std::string* const pack = packToLoad(name);
    // No pack to wait for: the other form answers from the cache or findSprite, and the callback
    // runs before this returns.
    if (!pack) return callback(GetSprite(name));
    // The callback carries its own copy of the name, as the caller's view may be gone when the
    // atlas arrives.
    AssetBundleManager::instance()->LoadSpriteAtlas(
        *pack,
        [name, callback = std::move(callback)](Shared<engine::SpriteAtlas> atlas) { callback(takeFrom(atlas, name)); });
}

SpriteCallback IconData::into(Ref<Image> image) {
    // Each request raises the image's counter and keeps its number. If A is asked for as 1 and
    // then B as 2, a late A finds 2 and is dropped, so it can't cover B.
    return [image, request = image ? ++image->sprite_requests : 0](Shared<Sprite> sprite) {
        if (!image || image->sprite_requests != request) return;
        image->sprite = std::move(sprite);
        image->placeholder = true;  // without a picture it would be a plain white rectangle
    };
}

void IconData::serveTables() {
    // Static, because SpriteSource::instance keeps pointing to it after this call.
    static TableSprites source;
    SpriteSource::instance = &source;
}

}  // namespace tarnhold
