/*
 * Finds textures by the name of a sprite or texture, through maps that are filled at the first
 * look-up, and answers with black where nothing fits.
 */
#include "match/visuals/data/TeamColorData.h"

#include "core/base/Hash.h"
#include "engine/picture/Texture.h"

namespace tarnhold {

Shared<Texture> TeamColorData::GetMaskTexture(const Shared<Sprite>& sprite) {
    if (team_color_map.empty()) GenerateMap();
    if (!sprite) return Texture::black();
    const auto [cached, is_new] = team_color_map_cache.try_emplace(sprite);
    // A sprite without a mask stays in the cache as a null entry, so its name is looked up only
    // once.
    if (is_new)
        if (const auto found = team_color_map.find(nameHash(sprite->name)); found != team_color_map.end())
            cached->second = found->second;
    return cached->second ? cached->second : Texture::black();
}

void TeamColorData::GenerateMap() {
    team_color_map.clear();
    // Answers cached from the old map would otherwise outlive it.
    team_color_map_cache.clear();
    // Too few tex_ids, or a place outside textures, throws out of at().
    for (std::size_t i = 0; i < sprite_ids.size(); ++i)
        team_color_map[sprite_ids[i]] = textures.at(static_cast<std::size_t>(tex_ids.at(i)));
}

Shared<Texture> TeamColorTexturePack::GetTexture(const std::string& name) {
    if (texture_dic.empty())
        for (const Shared<Texture>& texture : textures)
            if (texture) texture_dic.emplace(texture->name, texture);
    const auto found = texture_dic.find(name);
    return found == texture_dic.end() ? Texture::black() : found->second;
}

}  // namespace tarnhold
