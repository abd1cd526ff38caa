#pragma once

#include "match/actors/core/LogicActor.h"

namespace tarnhold {

// The figure that walks around a building under construction or a castle that is upgrading. Where it
// walks differs from client to client.
class LogicBlacksmith : public LogicActor {
public:
    bool canPick() const override { return false; }
    void StartCommand_Build(LogicBuilding& building);

protected:
    void init() override;
    void Reveal_at_Despawn() override {}

private:
    void UpdateCommand_Build();
    bool IsBuildComplete() const;
    bool isNearDestination() const;
    void pause();

    Ptr<LogicBuilding> target_building;
    int next_move_frame = 0;  // 0: walking
    Vector2 return_position;
    bool returning = false;
};

}  // namespace tarnhold
