#pragma once

#include "ui/battle/field/UIActorStatus.h"

namespace tarnhold {

class LogicTownHall_3v3_Sub;

// A castle's bar also has its tier, its health in percent, the free builders and the time to its next minions.
class UIActorStatus_TownHall : public UIActorStatus {
public:
    // For a skin that is taller or lower than the others; both by tier.
    struct SkinOffset {
        int skin_id = 0;
        std::vector<float> hp_offset;
        std::vector<Ref<Node>> effect_tier;
        FIELDS(SkinOffset, skin_id, hp_offset, effect_tier)
    };

    Ref<Node> minion_gauge_root, builder_root;
    Ref<Image> minion_gauge, minion_gauge_stroke;
    Ref<Text> builder_count, txt_hp, txt_tier, txt_spawn_minion;
    std::vector<SkinOffset> skin_hp_offset;
    float my_hp_pos_offset = 0, opponent_hp_pos_offset = 0;

    void Setup(Ref<UIActorStatusRoot> owner, Actor actor) override;
    void updateFixed() override;
    // 0: the tier's label has turned, and takes its new text
    void OnAnimationProcess(int index);

    FIELDS(UIActorStatus_TownHall, minion_gauge_root, builder_root, minion_gauge, minion_gauge_stroke, builder_count,
           txt_hp, txt_tier, txt_spawn_minion, skin_hp_offset, my_hp_pos_offset, opponent_hp_pos_offset)
    CALLS(UIActorStatus_TownHall, OnAnimationProcess)
    CUES("tier_up: 0")

protected:
    void UpdatePosition() override;
    void UpdateStatus() override;
    void showGauge(bool show) override;
    void StartHitAnimation() override;

private:
    void setupTexts();
    void onTierChanged();
    void applySkinOffset();
    void keepGaugeUp();
    void showBuilders();
    bool isOwnCastle() const;
    const LogicTownHall_3v3_Sub* sideCastle() const;

    Ref<MatchClientTownHall> _town_hall;
    Ptr<LogicMatchBrain> _brain;
    int _builder_revision = -1, _tier = -1;
    float _hp_pos_offset = 0;
    bool _sudden_death_mode = false, _has_tier = false;
};

}  // namespace tarnhold
