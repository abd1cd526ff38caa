#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Tells the player, every few seconds, that their castle is under attack.
class UITownHallHit : public UISingletonBattle<UITownHallHit> {
public:
    Ref<Animator> animator;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void OnHit();

    FIELDS(UITownHallHit, animator)

private:
    void callForHelp();
    void showHit();

    double _wait_time = 0, _wait_voice_time = 0;  // the game time of the next of each
};

}  // namespace tarnhold
