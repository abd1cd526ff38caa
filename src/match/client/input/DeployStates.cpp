// A card comes to the field in two ways: dragged out of the hand, or selected there and then placed by a touch.

#include <cstdlib>

#include "app/sound/SoundControl.h"
#include "core/constants/Const.h"
#include "engine/loop/Clocks.h"
#include "match/client/input/MatchClientInputStateBehaviour.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/client/territory/MatchClientMinePosition.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/Placement.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/visuals/field/FieldOverlay.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {

// A finger that leaves its card before it has gone far or stayed long has only tapped: the hand selects the card.
class InputState_CheckDragDeploy : public InputState<InputStateType::check_drag_deploy> {
    static constexpr double _check_time_threshold = 0.2;

    void onEnter(State, Event event) override {
        _card = LogicEvent::getValue<Card>(event);
        _check_pos = input().getTouchedScreenPosition();
        _check_time = engine::realNow();
    }

    void update() override {
        if (!input().isTouchDrag()) return changeState(InputStateType::wait_touch);
        const float _check_threshold = engine::screenSize().x / 30;
        if (length(input().getTouchedScreenPosition() - _check_pos) > _check_threshold ||
            engine::realNow() - _check_time > _check_time_threshold)
            changeState(_card->isHero() ? InputStateType::drag_deploy_hero : InputStateType::drag_deploy_card, _card);
    }

    Card _card;
    Float2 _check_pos;
    double _check_time = 0;
};

// While a card is held: its territory, its ghost on the nearest place where it may stand, and for mines and camps the
// spots that they concern. What is played goes to the last such place.
class DeployState : public MatchClientInputStateBehaviour {
protected:
    struct Place {
        IntVector2 cell;
        Vector2 position;
    };

    void onEnter(State, Event event) override {
        _card = LogicEvent::getValue<Card>(event);
        _last_safe.reset();
        _none_available_mine_list.clear();
        _available_mine_list_by_camp.clear();
        if (territory()) {
            territory()->showArea(*_card);
            showMineSpots();
        }
        updatePreviewPosition();
    }

    void onExit(State) override {
        if (!getMatchClient().getField()) return;
        overlay()->hidePreview();
        if (!territory()) return;
        territory()->showArea(Const::DominationRenderType_Construct);
        territory()->showMinePositionEffect(false, MatchClientDomination::mine_card);
    }

    void updatePreviewPosition() {
        if (input().isHitUI() || !hasGhost()) {
            overlay()->hidePreview();
            clearMinePositionList_By_Camp();
            return onOffField();
        }
        Place touched{{}, input().getTouchedFieldPositionInBound()};
        touched.cell = brain().getDominationData().MakeCellPos(touched.position);
        brain().holdPlace(*_card, touched.cell, touched.position);
        Place place = touched;
        const Placement placement(brain());
        const bool safe = placement.snapToSafeDomination(*_card, place.cell, place.position);
        // Ground may be lost under a card that is held for long.
        if (!safe && _last_safe && !placement.snapToSafeDomination(*_card, _last_safe->cell, _last_safe->position))
            _last_safe.reset();
        const Place& ghost = safe || !_last_safe ? place : *_last_safe;
        overlay()->showPreview(&getMatchClient(), _card);
        overlay()->updatePreviewPosition(ghost.position, ghost.cell, safe || _last_safe);
        overlay()->showRefusal(covers(ghost, touched.cell) ? std::nullopt : std::optional(touched.position));
        if (!safe) return;

        if (isCamp() && _camp_cell != place.cell) updateMinePositionList_By_Camp(place.cell);
        _last_safe = place;
    }

    // Whether the cell lies under the ghost or next to it.
    bool covers(const Place& place, IntVector2 cell) const {
        bool found = false;
        LogicDominationData::IterateOccupy(
            _card->getRefActor()->dominationType(), place.cell.x, place.cell.y,
            [&](int x, int y) { found |= std::abs(cell.x - x) <= 1 && std::abs(cell.y - y) <= 1; });
        return found;
    }

    virtual bool hasGhost() const { return !_card->isLock(); }
    virtual void onOffField() {}

    // Whether the card was played; none when it wasn't tried.
    std::optional<bool> spawn() const {
        if (input().isHitUI() || !_last_safe) return {};
        return getEventMaker().spawnActor(_card, _last_safe->position, _last_safe->cell, 0) ==
               GameConst::CheckSpawnResult::ok;
    }

    // The finger is lifted.
    void drop() {
        changeState(InputStateType::wait_touch);
        updatePreviewPosition();
        const bool tapped_twice = engine::realNow() - _spawn_time < 0.5;  // his own mine has taken the crystals
        if (isMine() && !_last_safe && !input().isHitUI() && !tapped_twice)
            getEventMaker().informSpawnActorResult(GameConst::CheckSpawnResult::cannot_dominate);
        if (spawn() != true) return;
        _spawn_time = engine::realNow();
        if (getMatchType() == GameConst::MatchType::co_op_pve && getType() != InputStateType::drag_deploy_hero)
            battleHud().refreshSelectItemState();
        playDeployVoice();
    }

    void playDeployVoice() const {
        const std::string& path = _card->getRefActor()->snd_data;
        if (path.empty()) return;
        SoundControl::PlayGroupSound(path.substr(path.rfind('/') + 1) + ".v_deploy", battleHud().battleScreen());
    }

    bool isCamp() const { return _card->getRefId() == Const::ActorID_Camp; }
    bool isMine() const { return _card->getRefId() == Const::ActorID_Mine; }

    Card _card;
    std::optional<Place> _last_safe;

private:
    using Spots = std::vector<engine::Ref<MatchClientMinePosition>>;

    void showMineSpots() {
        _camp_cell.reset();
        const Card mine_card = isMine()   ? _card
                               : isCamp() ? brain().getCardDeck().FindCard(Const::ActorID_Mine)
                                          : nullptr;
        if (!mine_card) return;
        const int available = initMinePositionList(*mine_card);
        territory()->showMinePositionEffect(
            true, isMine() ? MatchClientDomination::mine_card : MatchClientDomination::camp_card);
        // There are free spots, but it takes a camp to reach them.
        if (isMine() && available == 0 && !_none_available_mine_list.empty())
            battleHud().StartAttentionEffect(BattleHud::camp_slot);
    }

    // Notes the free spots that are out of reach, and answers how many others there are.
    int initMinePositionList(const LogicMatchCard& mine_card) {
        const Placement placement(brain());
        int available = 0;
        for (const auto& spot : territory()->getMinePositionList()) {
            if (spot->isOccupied()) continue;
            if (placement.canSpawn(mine_card, spot->getCellPos().x, spot->getCellPos().y))
                ++available;
            else
                _none_available_mine_list.push_back(spot);
        }
        return available;
    }

    void updateMinePositionList_By_Camp(IntVector2 camp_cell) {
        _camp_cell = camp_cell;
        const Placement placement(brain());
        placement.territoryWithCamp(*_card, camp_cell, temp_fog_data);
        Spots opened;
        for (const auto& spot : _none_available_mine_list) {
            const bool opens =
                placement.canSpawnMine_By_Camp(spot->getCellPos().x, spot->getCellPos().y, temp_fog_data);
            if (opens) opened.push_back(spot);
            if (opens && !std::ranges::count(_available_mine_list_by_camp, spot)) spot->showAvailableEffect_By_Camp();
            spot->setEnabledByCamp(opens);
        }
        _available_mine_list_by_camp = std::move(opened);
    }

    void clearMinePositionList_By_Camp() {
        _camp_cell.reset();
        for (const auto& spot : std::exchange(_available_mine_list_by_camp, {})) spot->setEnabledByCamp(false);
    }

    double _spawn_time = 0;  // real time, of what was dropped last
    Spots _none_available_mine_list;
    Spots _available_mine_list_by_camp;  // those of them that the held camp would reach
    std::optional<IntVector2> _camp_cell;
    std::vector<std::uint8_t> temp_fog_data;
};

// ---- dragged

// Over the hand the card itself follows the finger, over the field its ghost.
class DragDeploy : public DeployState {
    void onEnter(State prev_state, Event event) override {
        battleHud().setupCardDrag(&getMatchClient(), LogicEvent::getValue<Card>(event));
        battleHud().moveCardDrag(input().getTouchedScreenPosition());
        battleHud().showCardDrag(true);
        DeployState::onEnter(prev_state, event);
    }

    void update() override {
        if (input().isTouchDrag()) {
            battleHud().showCardDrag(input().isHitUI());
            battleHud().moveCardDrag(input().getTouchedScreenPosition());
            updatePreviewPosition();
        } else if (input().isTouchUp()) {
            drop();
        }
    }

    void onExit(State next_state) override {
        battleHud().showCardDrag(false);
        DeployState::onExit(next_state);
    }
};

// An artifact never gets a place: it works from the castle.
class InputState_DragDeployCard : public InputState<InputStateType::drag_deploy_card, DragDeploy> {
    bool hasGhost() const override { return !_card->isLock() && !_card->isArtifact(); }
};

class InputState_DragDeployHero : public InputState<InputStateType::drag_deploy_hero, DragDeploy> {
    bool hasGhost() const override { return true; }
};

// ---- selected before

class InputState_FieldSingleDeploy : public InputState<InputStateType::field_single_deploy, DeployState> {
    void onEnter(State prev_state, Event event) override {
        DeployState::onEnter(prev_state, event);
        _last_safe.reset();
    }

    void update() override {
        if (input().isMultiTouch()) return changeState(InputStateType::pinch_zoom);
        if (input().isTouchDrag()) return updatePreviewPosition();
        if (input().isTouchUp()) drop();
    }

    void onOffField() override {
        if (isCamp()) _last_safe.reset();
    }
};

// A unit at once, and one after the other while the finger stays down. They have one voice together.
class InputState_FieldRepeatableDeploy : public InputState<InputStateType::field_repeatable_deploy, DeployState> {
    static constexpr double first_pause = 0.2;  // so that a slow tap gives one unit

    void onEnter(State prev_state, Event event) override {
        _next_spawn_time = engine::realNow();
        _wait_startup_touch = true;
        _unit_spawn = false;
        DeployState::onEnter(prev_state, event);
    }

    void update() override {
        if (input().isMultiTouch()) return changeState(InputStateType::pinch_zoom);
        if (input().isTouchDrag()) {
            updatePreviewPosition();
            if (spawnWhenDue() == false) endBurst();
        } else if (input().isTouchUp()) {
            changeState(InputStateType::wait_touch);
            updatePreviewPosition();
            spawnWhenDue();
            endBurst();
        }
    }

    void onOffField() override { _last_safe.reset(); }

    std::optional<bool> spawnWhenDue() {
        if (engine::realNow() < _next_spawn_time) return {};
        _next_spawn_time = engine::realNow() + RefMatchConfig::GetValue(Const::MatchConfig_DragSpawnInterval) +
                           (std::exchange(_wait_startup_touch, false) ? first_pause : 0);
        const std::optional<bool> spawned = spawn();
        if (spawned == true) _unit_spawn = true;
        return spawned;
    }

    void endBurst() {
        if (std::exchange(_unit_spawn, false)) playDeployVoice();
    }

    double _next_spawn_time = 0;  // real time
    bool _wait_startup_touch = false;
    bool _unit_spawn = false;  // since the last voice
};

}  // namespace

void createDeployStates(MatchClientInputFSM& fsm) {
    fsm.createStates<InputState_CheckDragDeploy, InputState_DragDeployCard, InputState_DragDeployHero,
                     InputState_FieldRepeatableDeploy, InputState_FieldSingleDeploy>();
}

}  // namespace tarnhold
