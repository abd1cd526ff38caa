#pragma once

#include <optional>

#include "ui/battle/Forward.h"
#include "ui/battle/field/GaugeGrid.h"

namespace tarnhold {

class UIActorStatusRoot;

// The bar over an actor. It is redrawn when the actor or the fog has changed, and placed in each frame.
class UIActorStatus : public Component {
public:
    // Of the lists of sprites.
    static constexpr int own_side = 0, other_side = 1, team_mate = 3;
    using Actor = Ref<MatchClientActor>;

    Ref<Animator> gauge_animator;  // its layer 1 is the look of sudden death
    Ref<Node> gauge_root;
    Ref<Image> hp_gauge, hp_gauge_highlight, hp_gauge_stroke;
    std::vector<Shared<Sprite>> gauge_sprites, gauge_stoke_sprites;
    std::vector<Color> loss_colors;
    // These may be none. A neutral actor has a gauge for each side in place of the one.
    Ref<Node> frame_root;
    Ref<Text> level, txt_loss;
    Ref<Node> gauge_team_my_root, gauge_team_opponent_root;
    Ref<Image> gauge_team_my_hp_gauge, gauge_team_opponent_hp_gauge;

    virtual void Setup(Ref<UIActorStatusRoot> owner, Actor actor);
    virtual void updateFixed();
    virtual void update() { UpdatePosition(); }
    virtual bool getShowNewLevel() const;

    FIELDS(UIActorStatus, gauge_animator, gauge_root, hp_gauge, hp_gauge_highlight, hp_gauge_stroke, gauge_sprites,
           gauge_stoke_sprites, loss_colors, frame_root, level, txt_loss, gauge_team_my_root, gauge_team_opponent_root,
           gauge_team_my_hp_gauge, gauge_team_opponent_hp_gauge)

protected:
    virtual void UpdatePosition();
    virtual void UpdateStatus();
    virtual void showGauge(bool show);
    virtual int getHPGaugeSpriteIndex() const;
    virtual void StartHitAnimation();
    virtual void StartHealAnimation();
    void UpdateGaugeGrid();
    // Shows what it has lost. Blows that fall close together are one number.
    void followHealth();

    LogicActor& logic() const;
    LogicMatchRoom& room() const;
    int side() const;
    bool isNeutral() const { return _team_type >= 2; }
    bool isRevealed() const;
    Float3 worldPointAt(Float2 offset, float depth) const;
    void showOwnGauge(bool show);
    void showTeamGauges(bool show);
    void fillTeamGauges(float mine, float theirs);
    // Answers by how much it has risen.
    static float fill(Ref<Image> gauge, Ref<Image> highlight, float ratio);
    void dress(Ref<Image> gauge, Ref<Image> stroke, int slot) const;

    Ref<UIActorStatusRoot> _owner;
    Actor _actor;
    bool _show_gauge = false, _fog_out = false;
    int _updated_frame = 0;

private:
    void onTeamChanged();
    bool decideGauge();
    bool hasLingeredAfterDeath();
    void showHealth();

    int _revision = -1, _fog_revision = -1, _team_type = 0;
    int _health = 0, _loss = 0;
    double _loss_end = 0;  // of the time in which a further one is added
    std::optional<double> _hide_delay_time;
    GaugeGrid _gauge_grid_list;
};

class UIActorStatus_WithShield : public UIActorStatus {
public:
    Ref<Animator> extra_gauge_animator;
    Ref<Node> extra_gauge_root;
    Ref<Image> extra_gauge, extra_gauge_highlight, extra_gauge_stroke;

    void Setup(Ref<UIActorStatusRoot> owner, Actor actor) override;

    FIELDS(UIActorStatus_WithShield, extra_gauge_animator, extra_gauge_root, extra_gauge, extra_gauge_highlight,
           extra_gauge_stroke)

protected:
    void UpdateStatus() override;
    virtual void showExtraGauge(bool show);
    virtual void StartExtraHitAnimation();
    // The health gauge comes with it.
    void showShield(bool touched);
};

// One gauge for each balloon; the last one breaks first.
class UIActorStatus_MouseBalloon : public UIActorStatus {
public:
    std::array<Ref<Animator>, 2> extra_gauge_animators;
    std::array<Ref<Node>, 2> extra_gauge_roots;
    std::array<Ref<Image>, 2> extra_gauges, extra_gauge_highlights, extra_gauge_strokes;

    void Setup(Ref<UIActorStatusRoot> owner, Actor actor) override;

    FIELDS(UIActorStatus_MouseBalloon, extra_gauge_animators, extra_gauge_roots, extra_gauges, extra_gauge_highlights,
           extra_gauge_strokes)

protected:
    void UpdateStatus() override;
};

// A building that counts the seconds until it works.
class UIActorStatus_TimeGuage : public UIActorStatus {
public:
    Ref<Text> txt_time;

    void Setup(Ref<UIActorStatusRoot> owner, Actor actor) override;
    void update() override;

    FIELDS(UIActorStatus_TimeGuage, txt_time)

protected:
    void UpdateStatus() override;

private:
    void showTime();

    Ref<MatchClientBuilding> _actor_building;
    std::optional<double> _next_gauge_update_time;  // none once it works
};

}  // namespace tarnhold
