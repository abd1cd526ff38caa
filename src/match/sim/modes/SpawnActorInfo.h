#pragma once

#include "core/math/Vector2.h"

namespace tarnhold {

// A group that a mode is about to spawn.
class SpawnActorInfo {
public:
    SpawnActorInfo() = default;
    SpawnActorInfo(int ref_id_, int pos_index_, int partition_index_)
        : ref_id(ref_id_), pos_index(pos_index_), partition_index(partition_index_) {}

    void AddSpawnCount(int n) { count += n; }
    void setSpawnPos(Vector2 pos) { spawn_pos = pos; }
    void setSpawnDelay(int frames) { remain_spawn_frame = frames; }
    void addSpawnDelay(int frames) { remain_spawn_frame += frames; }
    // Counts the wait down; whether it is over.
    bool doStep() {
        if (remain_spawn_frame > 0) --remain_spawn_frame;
        return remain_spawn_frame < 1;
    }

    int ref_id = 0;
    int count = 0;
    int pos_index = 1;
    int partition_index = 0;
    int remain_spawn_frame = 0;
    Vector2 spawn_pos;
};

}  // namespace tarnhold
