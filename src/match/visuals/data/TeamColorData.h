#pragma once

#include <unordered_map>

#include "engine/assets/Asset.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// Which mask tells, for each sprite, where it takes the team's colour.
class TeamColorData : public engine::Asset {
public:
    std::vector<int> sprite_ids;  // name hashes
    std::vector<int> tex_ids;     // for each of them, a place in textures
    std::vector<Shared<Texture>> textures;
    FIELDS(TeamColorData, sprite_ids, tex_ids, textures)

    // Black for none, and for a sprite that it doesn't list.
    Shared<Texture> GetMaskTexture(const Shared<Sprite>& sprite);
    void GenerateMap();

private:
    std::unordered_map<int, Shared<Texture>> team_color_map;
    std::unordered_map<Shared<Sprite>, Shared<Texture>> team_color_map_cache;
};

class TeamColorTexturePack : public Component {
public:
    std::vector<Shared<Texture>> textures;
    FIELDS(TeamColorTexturePack, textures)

    // Black for an unknown name.
    Shared<Texture> GetTexture(const std::string& name);

private:
    std::unordered_map<std::string, Shared<Texture>> texture_dic;
};

// For those who author masks: the atlases to make them from.
class TeamColorPacker_2018 : public Component {
public:
    std::vector<std::string> atlas_list;
    FIELDS(TeamColorPacker_2018, atlas_list)
};

}  // namespace tarnhold
