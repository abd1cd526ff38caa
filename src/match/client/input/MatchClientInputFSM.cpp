/*
 * Turns the touches of each run into zooming, scrolling, hero skills and deploys. The waiting
 * state looks at a fresh touch and picks the state for it, which asks for wait_touch again when
 * the gesture is over. What the next state needs, such as a card, a skill or the centre of a
 * pinch, travels in the event of changeState(). The states stay registered and keep their fields
 * between visits, so pinch and scroll take their starting points afresh in onEnter().
 */
#include "match/client/input/MatchClientInputFSM.h"

#include "core/constants/Const.h"
#include "engine/loop/Clocks.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/client/input/MatchClientInputStateBehaviour.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

engine::Ref<FieldOverlay> MatchClientInputStateBehaviour::overlay() const {
    return _match_client->getField()->getOverlay();
}

// Tests the field, as overlay() does not, so that showMineSpots() can run in onExit() even when
// the field is gone.
engine::Ref<MatchClientDomination> MatchClientInputStateBehaviour::territory() const {
    const auto field = _match_client->getField();
    return field ? field->getDomination() : nullptr;
}

namespace {

class InputState_WaitTouch : public InputState<InputStateType::wait_touch> {
public:
    // Stores an end, not a length: at game time 20 a call with 1.5 holds the zoom through 21.5. A
    // later call replaces the end, even with a sooner one.
    void SetEffectZoomTime(float seconds) { _effect_zoom_time = engine::now() + seconds; }

private:
    using Item = BattleHud::Item;
    static constexpr float restore_speed = 3;      // zoom a second
    static constexpr float scroll_threshold = 10;  // pixels

    void start() override {
        _restore_zoom_center = engine::toScreen(getMatchClient().getField()->zoom_root->worldPosition());
    }

    void onEnter(State prev_state, Event event) override {
        // The event is tested before it is read, since a plain changeState() sends none, while a
        // pinch sends its last centre. Whether to spring back is settled here for the whole stay:
        // entered at the default zoom and not from a pinch, the state leaves later changes of the
        // zoom alone.
        const bool after_pinch = prev_state && prev_state->getType() == InputStateType::pinch_zoom && event;
        if (after_pinch) _restore_zoom_center = LogicEvent::getValue<Float2>(event);
        _restores_zoom = after_pinch || overlay()->zoom() != overlay()->zoom_default();
    }

    void update() override {
        restoreZoom();
        // Asked before scrolling and tapping, so that a second finger starts a pinch and not a
        // deploy. The call also stores the two points that the pinch state reads in its onEnter().
        if (input().isMultiTouch()) return changeState(InputStateType::pinch_zoom);
        if (canScroll()) {
            if (startsToScroll()) return changeState(InputStateType::scroll_field);
        } else if (battleHud().showMineEffect()) {
            showMineSpots(true);
        }
        if (input().isTouchDown() && !isSkippingTime()) onTouchDown();
    }

    void onExit(State) override { showMineSpots(false); }

    void restoreZoom() const {
        FieldOverlay& view = *overlay();
        const bool effect_runs = _effect_zoom_time && *_effect_zoom_time >= engine::now();
        if (effect_runs || !_restores_zoom || view.zoom() == view.zoom_default()) return;
        // One step moves the zoom by at most 3 a second and ends exactly on the default, which
        // lets the equality test above stop it. From 1.5 to a default of 1 with a delta of 0.1 the
        // step is 0.3: first comes 1.2, then only 0.2 is left and it snaps to 1.
        const float step = restore_speed * static_cast<float>(engine::delta());
        const float way = view.zoom_default() - view.zoom();
        view.ChangeZoom(moveTowards(view.GetTargetScreenPos(), _restore_zoom_center, step),
                        std::abs(way) <= step ? view.zoom_default() : view.zoom() + std::copysign(step, way));
    }

    bool canScroll() const { return getMatchType() == GameConst::MatchType::team_3v3 || overlay()->hold_zoom(); }

    bool startsToScroll() {
        // isTouchDown() has to come before isHitUI(), because it records the point that isHitUI()
        // tests.
        if (input().isTouchDown() && !input().isHitUI()) _touch_ui_start_pos = input().getTouchedScreenPosition();
        // With a start at (100, 100) a finger at (106, 108) is 10 pixels away and scrolls;
        // anything nearer may still be a tap.
        return input().isTouchDrag() && !input().isHitUI() &&
               length(input().getTouchedScreenPosition() - _touch_ui_start_pos) >= scroll_threshold;
    }

    void showMineSpots(bool show) const {
        if (territory()) territory()->showMinePositionEffect(show, MatchClientDomination::mine_card);
    }

    bool isSkippingTime() const {
        const auto coop = getMatchClient().getLogicMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
        return coop && coop->isProcessingSkip();
    }

    // Tries the uses of a touch in a fixed order: aim the skill that is already chosen, take what
    // lies under the finger, then deploy the chosen card.
    void onTouchDown() const {
        BattleHud& hud = battleHud();
        if (hud.use_emotion()) hud.HideEmotion(getMatchClient().getPlayerMemberID());

        // A touch on a widget passes over the earlier choice, so the deploy at the end is reached
        // only by touches on the field.
        const std::optional<Item> selected = input().isHitUI() ? std::nullopt : hud.item_cur_selected();
        if (selected && needsTarget(*selected)) return aim(*selected);
        if (const auto touched = hud.findRayCastHit(input().getRaycastResult());
            touched && touched->interactable && hasOpenCard(*touched))
            return takeFromHand(*touched);
        if (selected && hasOpenCard(*selected))
            changeState(canRepeatable() && selected->card->isCharacter() ? InputStateType::field_repeatable_deploy
                                                                         : InputStateType::field_single_deploy,
                        selected->card);
    }

    void takeFromHand(const Item& item) const {
        if (needsTarget(item)) return aim(item);
        if (item.kind == Item::Kind::hero_skill) return changeState(InputStateType::use_hero_skill);
        if (item.kind == Item::Kind::card && canDragCard(*item.card) && !battleHud().getUpdateLockDeckState())
            changeState(InputStateType::check_drag_deploy, item.card);
    }

    // One that was chosen by a tap stays chosen while it cools down.
    void aim(const Item& item) const {
        // Both callers return right after this, so a skill that can't be used swallows the touch
        // instead of letting it fall through to a deploy.
        if (item.skill->CanUse()) changeState(InputStateType::use_hero_skill_by_targeting, item.skill);
    }

    static bool hasOpenCard(const Item& item) { return item.card && !item.card->isLock(); }
    static bool needsTarget(const Item& item) {
        return item.kind != Item::Kind::card && item.skill && item.skill->getRefSkill()->need_target;
    }
    // A hero that is out can't come a second time.
    bool canDragCard(const LogicMatchCard& card) const {
        return !card.isHero() || brain().getHeroCard()->state() != Const::HeroState_InField;
    }
    bool canRepeatable() const { return getMatchType() != GameConst::MatchType::co_op_pve; }

    bool _restores_zoom = false;
    std::optional<double> _effect_zoom_time;  // its end, in game time
    Float2 _restore_zoom_center;
    Float2 _touch_ui_start_pos;
};

// ---- the view

// Lasts until the last finger has left; one finger alone moves the field.
class InputState_PinchZoom : public InputState<InputStateType::pinch_zoom> {
    void onEnter(State, Event) override {
        _zoom_start = overlay()->zoom();
        _zoom_start_distance = input().getMultTouchDistance();
        _zoom_scroll_pos = _zoom_center = input().getMultiTouchCenter();
    }

    void update() override {
        if (input().isMultiTouch()) {
            _zoom_scroll_pos = input().getMultiTouchCenter();
            if (!input().isTouchDown()) pinch();
        } else if (input().isTouchUp() && input().isTouchDrag()) {
            // The order of the two questions counts: isTouchUp() records the lifted finger, then
            // isTouchDrag() overwrites it with the one still held. Taking that point as the new
            // base keeps the field from jumping by the distance between the fingers.
            _zoom_scroll_pos = input().getTouchedScreenPosition();  // of the finger that stays
        } else if (input().isTouchDrag()) {
            const Float2 point = input().getTouchedScreenPosition();
            // The centre moves by as much as the finger: when that goes from (50, 50) to (60, 55),
            // a centre of (200, 300) becomes (210, 305).
            scrollTo(_zoom_center + (point - std::exchange(_zoom_scroll_pos, point)));
        } else if (input().isNoneTouch()) {
            changeState(InputStateType::wait_touch, _zoom_center);
        }
    }

    void pinch() {
        // Scrolls first, so that the zoom below is taken around the new centre.
        scrollTo(input().getMultiTouchCenter());
        const float distance = input().getMultTouchDistance();
        // Fingers that began on one point give 0, which can't be a divisor; the first positive
        // distance becomes the base instead.
        if (_zoom_start_distance <= 0) _zoom_start_distance = distance;
        // Measured against the start of the pinch and not against the last run, so rounding
        // doesn't add up: a zoom of 1 at 200 pixels becomes 1.5 at 300.
        if (_zoom_start_distance > 0)
            overlay()->ChangeZoom(_zoom_center, _zoom_start * distance / _zoom_start_distance);
    }

    void scrollTo(Float2 center) { overlay()->ScrollField(std::exchange(_zoom_center, center), center); }

    float _zoom_start = 1;
    float _zoom_start_distance = 0;
    Float2 _zoom_scroll_pos;
    Float2 _zoom_center;
};

class InputState_ScrollField : public InputState<InputStateType::scroll_field> {
    // Starts from the present point, so the pixels spent on reaching the threshold aren't
    // scrolled.
    void onEnter(State, Event) override { _last_scroll_pos = input().getTouchedScreenPosition(); }

    void update() override {
        if (!input().isTouchDrag() || input().isHitUI()) return changeState(InputStateType::wait_touch);
        const Float2 point = input().getTouchedScreenPosition();
        overlay()->ScrollField(std::exchange(_last_scroll_pos, point), point);
    }

    Float2 _last_scroll_pos;
};

// ---- the hero's skills

// One without a target is used by lifting the finger on its card.
class InputState_UseHeroSkill : public InputState<InputStateType::use_hero_skill> {
    void update() override {
        if (!input().isTouchUp()) return;
        // Asked for before the checks, so a finger lifted elsewhere also ends the gesture, without
        // a command.
        changeState(InputStateType::wait_touch);
        const auto item = battleHud().findRayCastHit(input().getRaycastResult());
        if (!item || item->kind != BattleHud::Item::Kind::hero_skill || item->was_read) return;
        const bool cancels = item->current_skill && item->current_skill->getType() == Const::HeroSkillType_CancelActive;
        getEventMaker().controlHero(cancels ? Const::HeroSkillType_CancelActive : Const::HeroSkillType_Active, {}, 0);
    }
};

class InputState_UseHeroSkillByTargeting : public InputState<InputStateType::use_hero_skill_by_targeting> {
    void onEnter(State, Event event) override {
        // Reads the event unchecked: this state has to be entered with a skill, as aim() does.
        _skill = LogicEvent::getValue<Shared<LogicMatchHeroSkill>>(event);
        battleHud().setupSkillTarget(&getMatchClient(), brain().getHeroActor(),
                                     Float2(input().getTouchedFieldPosition()));
    }

    void update() override {
        if (input().isTouchDrag()) {
            const Vector2 target = input().getTouchedFieldPosition();
            if (isSafePos(target)) return battleHud().moveSkillTarget(Float2(target));
            battleHud().hideSkillTarget();
        } else if (input().isTouchUp()) {
            changeState(InputStateType::wait_touch);
            const Vector2 target = input().getTouchedFieldPosition();
            // Lifting over a widget or at a point that isn't allowed drops the skill without a
            // command.
            if (!input().isHitUI() && isSafePos(target)) getEventMaker().controlHero(_skill->getType(), target, 0);
        }
    }

    void onExit(State) override { battleHud().hideSkillTarget(); }

    bool isSafePos(Vector2 position) const {
        if (!brain().getDominationData().IsInside(position.x, position.y)) return false;
        const Ptr<LogicHero> hero = brain().getHeroActor();
        // Only the Active type asks the hero, who must be there for it; for other types a point
        // that passes IsInside() is enough.
        return _skill->getType() != Const::HeroSkillType_Active || (hero && hero->canUseActiveSkillAt(position));
    }

    Shared<LogicMatchHeroSkill> _skill;
};

// ---- no input

class InputState_TutorialLocked : public InputState<InputStateType::tutorial_locked> {
    void update() override {
        // Tested first, so the run that finds the lock gone passes no touch to the hud.
        if (!battleHud().IsLock()) return changeState(InputStateType::wait_touch);
        if (input().isTouchDown()) battleHud().UpdateRayCast(true);
        if (input().isTouchUp()) battleHud().UpdateRayCast(false);
    }
};

class InputState_Noop : public InputState<InputStateType::noop> {};

}  // namespace

Shared<MatchClientInputFSM> MatchClientInputFSM::create(MatchClient& match_client) {
    auto fsm = makeShared<MatchClientInputFSM>(match_client);
    fsm->createStates<InputState_WaitTouch, InputState_PinchZoom, InputState_ScrollField, InputState_TutorialLocked,
                      InputState_UseHeroSkill, InputState_UseHeroSkillByTargeting, InputState_Noop>();
    createDeployStates(*fsm);
    return fsm;
}

void MatchClientInputFSM::start() {
    FiniteStateMachine::start();
    changeState(InputStateType::wait_touch);
}

void MatchClientInputFSM::stop() {
    changeState(InputStateType::noop);
    // Runs once here, so that the change doesn't wait for the next updateRealtime().
    run();
}

void MatchClientInputFSM::SetEffectZoomTime(float seconds) {
    // The cast is unchecked; it holds because create() registers InputState_WaitTouch as the state
    // of wait_touch.
    static_cast<InputState_WaitTouch&>(*getState(InputStateType::wait_touch)).SetEffectZoomTime(seconds);
}

}  // namespace tarnhold
