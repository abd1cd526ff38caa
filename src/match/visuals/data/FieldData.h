/*
 * Holds plain records of a battlefield's size, placed actors and obstacle paths, with a few calls
 * to fill and empty the list of actors.
 */
#pragma once

#include <algorithm>

#include "engine/assets/Asset.h"
#include "match/visuals/data/ActorData.h"

namespace tarnhold {

// A battlefield as those who lay one out keep it. No match reads it.
namespace RTS::Field {

struct FieldActorData {
    std::string name;
    Float2 position;
    Ref<ActorData> actor_data;
    int ref_id = 0;
    int team_type = 0;
    FIELDS(FieldActorData, name, position, actor_data, ref_id, team_type)
};

struct FieldObstacleData {
    std::vector<Float2> paths;
    FIELDS(FieldObstacleData, paths)
};

struct FieldData : engine::Asset {
    Float2 size;
    std::vector<Shared<FieldActorData>> actors;
    FIELDS(FieldData, size, actors)

    void Create(Float2 field_size) {
        size = field_size;
        // Starts over: actors placed for an earlier size don't carry over.
        actors.clear();
    }
    void AddActor(Shared<FieldActorData> data) { actors.push_back(std::move(data)); }
    void RemoveActor(const Shared<FieldActorData>& data) {
        // Compares pointers, not contents: an equal record made separately isn't found, and
        // nothing happens. Of a record added twice, one entry goes.
        if (const auto found = std::ranges::find(actors, data); found != actors.end()) actors.erase(found);
    }
};

struct FogTargetMaterials : engine::Asset {
    std::vector<Shared<Material>> materials;
    FIELDS(FogTargetMaterials, materials)
};

}  // namespace RTS::Field

}  // namespace tarnhold
