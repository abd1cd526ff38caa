/*
 * Keeps the bar over an actor in step with its health, team and visibility. Setup resets the state
 * and draws once; after that updateFixed compares stored revisions and calls UpdateStatus only on
 * a change, while update moves the bar. UpdateStatus decides whether the gauge shows, then fills
 * it, then follows the lost health. The variants for shields, balloons and countdowns call the
 * base version first and add their own parts, relying on the fog flag it leaves behind.
 */
#include "ui/battle/field/UIActorStatus.h"

#include "engine/loop/Clocks.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/actors/kinds/units/LogicFlyingMouse.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/heroes/MatchClientHero.h"
#include "ui/battle/Hud.h"
#include "ui/battle/field/UIActorStatusRoot.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIActorStatus::Setup(Ref<UIActorStatusRoot> owner, Actor actor) {
    _owner = owner;
    _actor = actor;
    _team_type = actor->getTeamType();
    _hide_delay_time.reset();
    _revision = _fog_revision = -1;
    _show_gauge = _fog_out = false;
    // Starting from the present health keeps the first status from reporting a loss.
    _health = logic().getHp().toInt();
    _loss_end = 0;
    txt_loss->color = loss_colors.at(side());
    setShown(txt_loss, false);

    dress(hp_gauge, hp_gauge_stroke, getHPGaugeSpriteIndex());
    const bool is_leader = actor.as<MatchClientHero>() || actor.as<MatchClientTownHall>();
    // The player's own units in 3v3 keep the fill of slot 0 but take the stroke of slot 3; heroes
    // and town halls keep the stroke of their side.
    if (actor->getMatchType() == GameConst::MatchType::team_3v3 && actor->isPlayerBrain() && !is_leader)
        hp_gauge_stroke->sprite = gauge_stoke_sprites.at(team_mate);
    if (level) level->outline_color = UIData::getActor_Status_Team(side());
    setShown(level, false);  // only heroes show it
    showOwnGauge(false);
    showTeamGauges(false);
    _gauge_grid_list.clear();
    UpdatePosition();
    // This call is virtual, so a derived UpdateStatus runs before the derived Setup has finished.
    // Whatever it reads must be set before the base Setup is called.
    UpdateStatus();
}

void UIActorStatus::updateFixed() {
    // The team is checked first because onTeamChanged resets _revision, which makes the status
    // redraw in this same call.
    if (takeRevision(_team_type, _actor->getTeamType())) onTeamChanged();
    // The fog revision is taken before the team is tested, so it stays current for the player's
    // team too, whose bars do not depend on fog.
    const bool fog_moved = takeRevision(_fog_revision, room().getMatchFog().getRevision()) && !_actor->isPlayerTeam();
    if (takeRevision(_revision, logic().getRevision()) || fog_moved) UpdateStatus();
}

void UIActorStatus::onTeamChanged() {
    _revision = -1;
    _hide_delay_time.reset();
    _show_gauge = false;  // so that the next status shows the new one
    showOwnGauge(false);
    showTeamGauges(isNeutral());
    if (isNeutral()) return;
    dress(hp_gauge, hp_gauge_stroke, getHPGaugeSpriteIndex());
    // UpdateGaugeGrid lays new lines only when their number changes, so existing ones must be
    // recoloured here.
    _gauge_grid_list.paint(UIData::getGauge_Grid(side()));
}

void UIActorStatus::UpdatePosition() {
    node()->setWorldPosition(worldPointAt(_actor->getActorData()->status_position, -500));
}

void UIActorStatus::UpdateStatus() {
    // showGauge runs only when the answer changes, and before showHealth, which fills whichever
    // gauge is now visible.
    if (const bool shown = decideGauge(); shown != _show_gauge) showGauge(_show_gauge = shown);
    if (_show_gauge) showHealth();
    // Runs for hidden gauges as well, so that health lost out of sight is not announced when the
    // gauge returns.
    followHealth();
    _updated_frame = engine::frameCount();
}

bool UIActorStatus::decideGauge() {
    const bool is_coop_goal =
        _actor->getMatchType() == GameConst::MatchType::co_op_pve && _actor.as<MatchClientTownHallOrc>();
    // These cases show the gauge regardless of fog, death or checkHpGauge.
    if (room().getConfig_BattleDebug() || (room().is3v3MapStyle() && isNeutral()) || is_coop_goal) return true;
    _fog_out = !_actor->isPlayerTeam() && !isRevealed();
    // hasLingeredAfterDeath stands first because it also starts the delay, which must not depend
    // on the other two conditions.
    return !hasLingeredAfterDeath() && _actor->checkHpGauge() && !_fog_out;
}

bool UIActorStatus::hasLingeredAfterDeath() {
    constexpr double hide_delay_value = 0.3;
    if (logic().canPick() || _actor->getHPRatio() > 0) return false;
    // The deadline is set once, at the first call that finds the actor dead. A death seen at 10.0
    // keeps the gauge at 10.2 and lets it go at 10.4.
    if (!_hide_delay_time) _hide_delay_time = engine::now() + hide_delay_value;
    return engine::now() > *_hide_delay_time;
}

void UIActorStatus::showHealth() {
    const float ratio = _actor->getHPRatio();
    if (!isNeutral()) {
        // A fall from 0.8 to 0.5 gives -0.3 and plays the hit; an unchanged ratio plays nothing.
        const float change = fill(hp_gauge, hp_gauge_highlight, ratio);
        if (change < 0) StartHitAnimation();
        if (change > 0) StartHealAnimation();
    } else if (const auto* camp = dynamic_cast<const LogicCamp_3v3*>(&logic())) {
        // A camp holds a separate health for each team. Other neutral actors show their single
        // ratio in both gauges.
        fillTeamGauges(camp->GetHpRatio(_actor->getPlayerTeamType()), camp->GetHpRatio(_actor->getOpponentTeamType()));
    } else {
        fillTeamGauges(ratio, ratio);
    }
}

void UIActorStatus::showGauge(bool show) {
    showTeamGauges(show && isNeutral());
    showOwnGauge(show && !isNeutral());
    // Only the single gauge has block lines and an animator layer to reset, so neutral actors stop
    // here.
    if (!show || isNeutral()) return;
    UpdateGaugeGrid();
    gauge_animator->setLayerWeight(1, 0);
}

void UIActorStatus::UpdateGaugeGrid() {
    // An actor without base power counts as one block and gets no lines.
    const int blocks = logic().getRefBasePower() ? logic().getRefBasePower()->hp_grid : 1;
    if (!_gauge_grid_list.divides(blocks))
        _gauge_grid_list.lay(_owner->gauge_grid_source, hp_gauge_stroke->node(), blocks, UIData::getGauge_Grid(side()));
}

int UIActorStatus::getHPGaugeSpriteIndex() const {
    using namespace GameConst::MatchType;
    const bool has_team_mates = isAnyOf(_actor->getMatchType(), {team_3v3, co_op_pve});
    // Applies to units commanded by a team mate. Town halls are excepted and take the colour of
    // their side, as does everything in modes without team mates.
    const bool is_theirs = _actor->isPlayerTeam() && !_actor->isPlayerBrain() && !_actor.as<MatchClientTownHall>();
    return has_team_mates && is_theirs ? team_mate : side();
}

bool UIActorStatus::getShowNewLevel() const {
    using namespace GameConst::MatchType;
    return isAnyOf(_actor->getMatchType(), {ranked, training, co_op_pve});
}

void UIActorStatus::StartHitAnimation() {
    fire(gauge_animator, "hit");
}

void UIActorStatus::followHealth() {
    constexpr double together = 0.6;
    constexpr float least_share = 0.15f;  // of its health, or a large battle would be all numbers
    // Positive when health has fallen. The stored value is replaced before any return below, so
    // each loss is counted once at most.
    const int health = logic().getHp().toInt(), lost = std::exchange(_health, health) - health;
    if (lost <= 0 || !_show_gauge || isNeutral() || !node()->activeInScene()) return;
    // The time runs from the first blow and is not extended by later ones. With 1000 maximum
    // health the threshold is 150: a blow of 100 at 0.0 stays silent, one of 60 at 0.4 shows
    // "-160", and one at 0.7 starts a new sum.
    if (engine::now() >= _loss_end) {
        _loss = 0;
        _loss_end = engine::now() + together;
    }
    _loss += lost;
    if (static_cast<float>(_loss) < least_share * logic().getHpMax().toFloat()) return;
    txt_loss->text = formatText("-{0}", _loss);
    setShown(txt_loss, true);
    fire(txt_loss->node()->get<Animator>(), "rise");
}

void UIActorStatus::StartHealAnimation() {
    fire(gauge_animator, "hit");
}

LogicActor& UIActorStatus::logic() const {
    return *_actor->getLogicActor();
}

LogicMatchRoom& UIActorStatus::room() const {
    return logic().getMatchRoom();
}

int UIActorStatus::side() const {
    return _actor->isPlayerTeam() ? own_side : other_side;
}

bool UIActorStatus::isRevealed() const {
    return logic().isFogRevealed(_actor->getPlayerTeamType());
}

Float3 UIActorStatus::worldPointAt(Float2 offset, float depth) const {
    const Float2 point = _actor->getPosition() + offset;
    return _actor->getField()->actor_root->toWorld({point.x, point.y, depth});
}

void UIActorStatus::showOwnGauge(bool show) {
    setShown(gauge_root, show);
    setShown(frame_root, show);
}

void UIActorStatus::showTeamGauges(bool show) {
    setShown(gauge_team_my_root, show);
    setShown(gauge_team_opponent_root, show);
}

void UIActorStatus::fillTeamGauges(float mine, float theirs) {
    if (gauge_team_my_hp_gauge) gauge_team_my_hp_gauge->fill_amount = mine;
    if (gauge_team_opponent_hp_gauge) gauge_team_opponent_hp_gauge->fill_amount = theirs;
}

float UIActorStatus::fill(Ref<Image> gauge, Ref<Image> highlight, float ratio) {
    highlight->fill_amount = ratio;
    // The exchange stores the new ratio and yields the old one, so the gauge image itself
    // remembers the last value shown.
    return ratio - std::exchange(gauge->fill_amount, ratio);
}

void UIActorStatus::dress(Ref<Image> gauge, Ref<Image> stroke, int slot) const {
    gauge->sprite = gauge_sprites.at(slot);
    stroke->sprite = gauge_stoke_sprites.at(slot);
}

// ---- with a shield

void UIActorStatus_WithShield::Setup(Ref<UIActorStatusRoot> owner, Actor actor) {
    UIActorStatus::Setup(owner, actor);
    // The result is dropped on purpose: the gauges take the present ratios, so the next status
    // measures its change from here.
    fill(hp_gauge, hp_gauge_highlight, actor->getHPRatio());
    dress(extra_gauge, extra_gauge_stroke, side());
    fill(extra_gauge, extra_gauge_highlight, actor->getShieldRatio());
    // Hides what the virtual UpdateStatus may have shown during the base Setup; the next status
    // decides afresh.
    showExtraGauge(false);
}

void UIActorStatus_WithShield::UpdateStatus() {
    UIActorStatus::UpdateStatus();
    // Must follow the base call, which brings _fog_out up to date.
    showShield(_actor->checkShiledGauge() && !_fog_out);
}

void UIActorStatus_WithShield::showShield(bool touched) {
    // Overrides the base decision, which may just have hidden the health gauge. Without a touch,
    // that decision stands.
    if (touched) showGauge(_show_gauge = true);
    const bool holds = touched && logic().getShield() > IntFloat::zero;
    showExtraGauge(holds);
    // The fill is skipped when no shield is left, so its loss hides the gauge without a hit
    // animation.
    if (holds && fill(extra_gauge, extra_gauge_highlight, _actor->getShieldRatio()) < 0) StartExtraHitAnimation();
}

void UIActorStatus_WithShield::showExtraGauge(bool show) {
    setShown(extra_gauge_root, show);
    if (show) extra_gauge_animator->setLayerWeight(1, 0);
}

void UIActorStatus_WithShield::StartExtraHitAnimation() {
    fire(extra_gauge_animator, "hit");
}

// ---- with balloons

void UIActorStatus_MouseBalloon::Setup(Ref<UIActorStatusRoot> owner, Actor actor) {
    UIActorStatus::Setup(owner, actor);
    for (std::size_t i = 0; i < extra_gauges.size(); ++i) {
        dress(extra_gauges[i], extra_gauge_strokes[i], side());
        fill(extra_gauges[i], extra_gauge_highlights[i], actor->getShieldRatio());
    }
}

void UIActorStatus_MouseBalloon::UpdateStatus() {
    UIActorStatus::UpdateStatus();
    const bool touched = _actor->checkShiledGauge() && !_fog_out;
    // The cast to a reference throws for any other kind of actor, so this variant belongs only on
    // a LogicFlyingMouse.
    const int count = touched ? dynamic_cast<const LogicFlyingMouse&>(logic()).getShieldCount() : 0;
    for (int i = 0; i < std::ssize(extra_gauges); ++i) {
        setShown(extra_gauge_roots[i], i < count);
        // Only the last remaining balloon follows the ratio. With a count of 2 that is gauge 1,
        // while gauge 0 keeps its fill until the count drops to 1; with 0 none matches.
        if (i == count - 1 && fill(extra_gauges[i], extra_gauge_highlights[i], _actor->getShieldRatio()) < 0)
            fire(extra_gauge_animators[i], "hit");
    }
}

// ---- with a countdown

void UIActorStatus_TimeGuage::Setup(Ref<UIActorStatusRoot> owner, Actor actor) {
    _actor_building = actor.as<MatchClientBuilding>();
    // Set before the base Setup, whose virtual UpdateStatus reads it to decide whether the time is
    // shown.
    _next_gauge_update_time = engine::now();
    UIActorStatus::Setup(owner, actor);
    txt_time->outline_color = UIData::getActor_Status_Team(side());
    txt_time->node()->setWorldPosition(worldPointAt(actor->getActorData()->time_position, -500));
    showTime();
}

void UIActorStatus_TimeGuage::update() {
    UIActorStatus::update();
    if (!_next_gauge_update_time) return;
    if (!_actor_building->getLogicBuilding()->isActivating()) {
        // The empty value ends the countdown for good: update returns early from now on, and
        // UpdateStatus keeps the text hidden until the next Setup.
        _next_gauge_update_time.reset();
        setShown(txt_time, false);
    } else if (engine::now() > *_next_gauge_update_time) {
        showTime();
    }
}

void UIActorStatus_TimeGuage::showTime() {
    const int frames = _actor_building->getLogicBuilding()->getRemainActivateFrame();
    txt_time->text = StringManager::MakeTimeSpanStringEngSecond(toInt32(FrameTime::FrameToTime(frames)));
    // The text is rewritten about once a second, not in each frame.
    _next_gauge_update_time = engine::now() + 1;
}

void UIActorStatus_TimeGuage::UpdateStatus() {
    UIActorStatus::UpdateStatus();
    // An opponent's countdown shows only while the building is revealed to the player's team.
    setShown(txt_time, _next_gauge_update_time && (_actor->isPlayerTeam() || isRevealed()));
}

}  // namespace tarnhold
