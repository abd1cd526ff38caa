// What the director shows and hides on the battle's screen.
#include "core/services/LocalPref.h"
#include "engine/animation/Particles.h"
#include "engine/picture/PresentationHandles.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/territory/MatchClientDomination.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/field/UIActorStatus.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Defense.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/collection/packs/UINewUnitAppear.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/ProductionManager.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {
namespace {

// Empty as long as the client, its field or the field's territory is missing, so a caller needs
// only the one test.
Ref<MatchClientDomination> territoryOf(Ref<MatchClient> client) {
    return client && client->getField() ? client->getField()->getDomination() : nullptr;
}

// Goes through the bars on the overlay and picks the town hall of team type 1. Entries whose
// visual or logic actor is gone are passed over, and the result is empty if none fits.
Ref<UIActorStatus> upperCastleBar(Ref<MatchClient> client) {
    if (!client) return {};
    for (const auto& [visual, bar] : UIFieldOverlay::of(client)->status_root->item_dic()) {
        const auto actor = visual ? visual->getLogicActor() : nullptr;
        if (actor && actor->getRefId() == Const::ActorID_TownHall && actor->getTeamType() == 1) return bar;
    }
    return {};
}

}  // namespace

// ---- the hand and its boards

void UITutorial_TEST::PrepareBattleUI() {
    UIPlayerStatus2::instance()->Show();
}

void UITutorial_TEST::SetUpBattleUI() {
    // Works in both directions: the first_chest step hides the status and the camp slot, and a
    // call in another main step brings them back.
    const bool shown = _cur_main_step_index != first_chest;
    setShown(UIPlayerStatus2::instance(), shown);
    setShown(UICardDeck2::instance()->item_builtin_camp, shown);
}

void UITutorial_TEST::SetActiveSkillButton(bool active) {
    setShown(UICardDeck2::instance()->item_hero_skill, active);
}

void UITutorial_TEST::SetActiveReturnButton(bool active) {
    setShown(UICardDeck2::instance()->item_return, active);
}

void UITutorial_TEST::DisableUpgradeButton() {
    const auto control = UICardDeck2::instance()->item_tier_upgrade;
    setShown(control->ps_available, false);
    control->button()->setEnabled(false);
    control->image_icon->material = control->gauge_mana->target->material = Const::Material_Grayscale_Bright;
}

void UITutorial_TEST::ShowCardTooltip(int index) {
    if (const auto slot = UICardDeck2::instance()->getDeckItem(index)) UICardDeck_Item_Tooltip::instance()->Setup(slot);
}

void UITutorial_TEST::HideCardDeckTooltip() {
    UICardDeck_Item_Tooltip::instance()->StartHide();
}

// The option is kept twice, in the stored preference and in the tooltip's own field, and both must
// change together. Switching it off also hides a tooltip that is open now.
void UITutorial_TEST::ShowTooltipOption(bool active) {
    LocalPref::setBoolPrivate(Const::PrefID_ShowBattle_Tooltip, active);
    UICardDeck_Item_Tooltip::instance()->battle_tooltip_option = active;
    if (!active) UICardDeck_Item_Tooltip::instance()->Hide();
}

void UITutorial_TEST::SetUnlockBoardTabIndex(int index) {
    UIUnlockBoard::instance()->SetupTabIndex(index);
}

void UITutorial_TEST::CheckAndCloseUnlockBoard() {
    hideIfShown<UIUnlockBoard>();
}

void UITutorial_TEST::ResetSelectedSkill() {
    UIBattle::instance()->ResetSelectedSkill();
}

void UITutorial_TEST::ShowNewUnitAppear(int ref_id) {
    UINewUnitAppear::instance()->SetupActorData(ref_id);
}

void UITutorial_TEST::HideUnitAppear() {
    UINewUnitAppear::instance()->Hide();
}

// ---- the field

void UITutorial_TEST::ShowFieldDomination() {
    if (const auto territory = territoryOf(getMatchClient()))
        territory->showArea(Const::DominationRenderType_Construct);
}

// Two rounds of one second hidden and one second shown, four seconds in all, ending with the
// territory visible. It is looked up anew after each wait, because the match may have ended
// meanwhile.
Routine UITutorial_TEST::blinkTerritory() {
    for (int blink = 0; blink < 2; ++blink) {
        if (const auto territory = territoryOf(getMatchClient())) territory->hideArea();
        co_await Seconds{1};
        ShowFieldDomination();
        co_await Seconds{1};
    }
    _waiting = false;
    NextSubStep();
}

Routine UITutorial_TEST::blinkOpponentBar() {
    const Ref<UIActorStatus> bar = upperCastleBar(getMatchClient());
    if (!bar) co_return;
    // The bar blinks as a full one, whatever health the castle has left.
    bar->hp_gauge->fill_amount = 1;
    // The bar may vanish during a wait, so it is tested before each round. A change of step is
    // noticed only after the current wait, up to 0.75 seconds late.
    for (const int step = _cur_sub_step_index; bar && step == _cur_sub_step_index;) {
        setShown(bar->gauge_root, !bar->gauge_root->active());
        co_await Seconds{0.75};
    }
    if (bar) setShown(bar->gauge_root, false);
}

// Searches the actors of both teams, and the first one with this ref_id wins.
void UITutorial_TEST::ProduceZoomOpponentActor(int ref_id) {
    const Actors actors = ofKind(getAllActors(), ref_id);
    if (GetCurrentSubStep() && !actors.empty()) zoomTo(actors.front());
}

void UITutorial_TEST::PreviewActor() {
    const auto castle = castleAnchor();
    std::vector<Float2> places = fieldPositions();
    if (!castle || places.empty()) return;
    // The step's positions are offsets from the castle: with the castle at (10, 20), an offset of
    // (3, 4) becomes (13, 24).
    for (Float2& place : places) place = *castle + place;
    if (_cur_main_step_index == 2) run(previewDeployment({102, 102, 102}, places));
    if (_cur_main_step_index == 3) run(previewDeployment({102, 206, 206, 102}, places));
}

// The finger taps one place after the other, until the player has deployed.
Routine UITutorial_TEST::previewDeployment(std::vector<int> cards, std::vector<Float2> places) {
    // Must be cleared before the loop below, or an earlier deployment would end the preview at
    // once.
    _spawn_unit = false;
    production_manager->placeFinger(places.front(), true);
    // If one of the cards isn't in the hand, the preview stops here, with the finger already at
    // the first place.
    for (const int card : cards) {
        const auto slot = UICardDeck2::instance()->getDeckItemFromRefID(card);
        if (!slot || !slot->card()) co_return;
    }
    // Neither number is zero, as PreviewActor passes fixed cards and refuses empty places, so the
    // modulo below holds. Four cards and three places give a count of 3, and index 3 returns to
    // place 0.
    const std::size_t count = std::min(cards.size(), places.size());
    for (std::size_t index = 0; !_spawn_unit; ++index) {
        production_manager->placeFinger(places[index % count], true);
        co_await Seconds{0.6};
    }
}

}  // namespace tarnhold
