#pragma once

#include "engine/Names.h"
#include "match/client/Forward.h"

namespace tarnhold {

// The boss of a raid, and who comes next.
class UIGuildHuntingModeNextInfo : public Component {
public:
    Ref<Image> icon_boss, icon_next_card;
    Ref<Text> txt_boss_level, txt_next_card_level;
    Ref<Node> root_next;
    Ref<Timeline> next_wave_timeline;

    void setup(Ref<MatchClient> match_client);
    void OnBossLevelChanged(int level);
    void OnResevationChanged(int actor_id);
    // The card has turned away, and comes back as the next.
    void OnChangeNextWaveCardTrigger();
    void OnAISpellWarning();

    FIELDS(UIGuildHuntingModeNextInfo, icon_boss, icon_next_card, txt_boss_level, txt_next_card_level, root_next,
           next_wave_timeline)

private:
    int next_wave_actor_id = 0;
};

}  // namespace tarnhold
