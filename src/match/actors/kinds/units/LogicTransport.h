#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Walks to the middle of the field and disappears there.
class LogicTransport : public LogicCharacter {
public:
    int getBonusType() const { return _bonus_type; }
    void setBounsType(int type) { _bonus_type = type; }

protected:
    void onDeployEnd() override;
    void startDisappear() override;

private:
    void startCommand_Move();
    void UpdateCommand_Move();

    int _bonus_type = 1;  // for views
};

}  // namespace tarnhold
