/*
 * Declares the panel for the state of the link and the bars it drives. The panel hands a level to
 * the antenna, which keeps it until its next frame and only then touches the animator.
 */
#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// The quality of the link as bars, from 0 (worst) to 4.
class UINetAntenna : public Component {
public:
    static constexpr int id_antenna = nameHash("antenna");

    Ref<Animator> ani_antenna;

    void SetLevel(int level) {
        _target_level = level;
        _update_level = true;
    }
    // Asks for the level to be applied again, as the animator may have lost its pose while
    // disabled.
    void onEnabled() override { _update_level = true; }
    void onFrame() override;

    FIELDS(UINetAntenna, ani_antenna)

private:
    bool _update_level = true;
    int _target_level = 0;
};

// The player's latency and kind of network.
class UIPlayerNetStatus : public UISingletonBattle<UIPlayerNetStatus> {
public:
    Ref<UINetAntenna> antenna;
    Ref<Text> txt_ping, txt_net_type, txt_warning;

    void InitSingleton() override;
    void PrepareBattle(Ptr<MatchClient> match_client) override;
    void onFrame() override;

    static int calcPingLevel(int latency);
    // Levels 0 and 1, those that also raise the warning, share one colour and the rest another.
    static int getPingClrIndex(int level) { return level < 2 ? 0 : 2; }

    FIELDS(UIPlayerNetStatus, antenna, txt_ping, txt_net_type, txt_warning)

private:
    void refreshPing();
    void refreshNetType();

    double _next_update_ping_time = 0, _next_update_nettype_time = 0;
};

}  // namespace tarnhold
