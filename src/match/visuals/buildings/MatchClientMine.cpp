/*
 * Drives the info label on camps and mines, which tells how much army limit or mana they give. The
 * common base finds the label's animator and text and resets them for reuse; the two kinds of
 * building then decide when it is seen. A camp recomputes its number during construction and shows
 * its range effect at the end, while a mine keeps the label hidden until a refill event brings it
 * up.
 */
#include "match/visuals/buildings/MatchClientMine.h"

#include <algorithm>

#include "engine/widgets/Text.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/Effect_Single.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void MatchClientSupplier::linkResources() {
    MatchClientBuilding::linkResources();
    _info_animator = componentOf<Animator>(link("info_animator"));
    _info_text = componentOf<Text>(link("info_text"));
}

void MatchClientSupplier::resetResourcesForReuse() {
    MatchClientBuilding::resetResourcesForReuse();
    if (_info_animator) _info_animator->rebind();
    showGain(_info_text, 0);  // until it is known
}

void MatchClientCamp::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    MatchClientSupplier::init(field, std::move(logic_actor));
    // Only a camp that is being built tells what it will add.
    if ((isPlayerTeam() && getLogicBuilding()->isActivating()) || !_info_animator)
        return updateInfoText(*_logic_actor->getOwnerBrain());
    _info_animator->setTrigger("hide_info");
    setShown(_info_animator, false);  // a field that is still hidden hears no trigger
}

// Another camp may be ready before, and fill up the limit.
void MatchClientCamp::updateFixed() {
    MatchClientSupplier::updateFixed();
    if (getLogicBuilding()->isActivating()) updateInfoText(*_logic_actor->getOwnerBrain());
}

// The gain is capped by the room left under the owner's maximum. If a camp is worth 10 with its
// rune bonus, the maximum is 100 and the deck's population limit is already 95, the label shows 5.
void MatchClientCamp::updateInfoText(const LogicMatchBrain& owner) {
    const IntFloat camp =
        RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Population_Camp) + owner.rune_param().camp_population_add();
    showGain(_info_text, std::min(camp, owner.getMaxPopulation() - owner.getCardDeck().getPopulationMax()).toInt());
}

// Undoes the hiding done in init or onEndActivating, so a reused camp starts with its label shown.
void MatchClientCamp::resetResourcesForReuse() {
    MatchClientSupplier::resetResourcesForReuse();
    setShown(_info_animator, true);
}

void MatchClientCamp::onEndActivating(Event param) {
    MatchClientSupplier::onEndActivating(param);
    if (!isPlayerTeam()) return;
    if (const auto area = spawnHere(linkTemplate("range_effect")).as<Effect_Spell>())
        area->SetRange(refData().domination_range.toFloat());
    fire(_info_animator, "activated");
    if (!node()->activeInScene()) setShown(_info_animator, false);  // it hears no trigger
}

void MatchClientMine::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    MatchClientSupplier::init(field, std::move(logic_actor));
    setShown(_info_animator, false);
    setShown(link("stone1"), !mine().isEnchanced());
    setShown(link("stone2"), mine().isEnchanced());
    setShown(link("spring_effect"), isPlayerBrain() || mine().isFogRevealed(mine().getOpponentTeamType()));
    if (isPlayerBrain())
        updateInfoText(mine().getCurrentRefillAmount().toInt());
    else
        fire(_info_animator, "hide_info");
    // A mine that already works is past its end event, so the handler is run by hand; the event
    // may be empty because the handler doesn't read it. This brings back the round shadow, and
    // plays the finishing sounds if the building is heard.
    if (!mine().isActivating()) onEndActivating({});
}

void MatchClientMine::initDragDeploy(const Row<RefActor>& ref_data) {
    MatchClientSupplier::initDragDeploy(ref_data);
    setShown(_info_animator, true);
}

void MatchClientMine::updateInfoText(int refill_amount) {
    showGain(_info_text, refill_amount);
}

void MatchClientMine::bindLogicEvent() {
    MatchClientSupplier::bindLogicEvent();
    on(LogicEventConst::Actor::refill_mana, &MatchClientMine::onRefillMana);
}

void MatchClientMine::onRefillMana(Event) {
    // Just the owner's own client shows the refill, and an inactive node is skipped because its
    // animator would miss the trigger.
    if (!_info_animator || !isPlayerBrain() || !node()->activeInScene()) return;
    setShown(_info_animator, true);
    updateInfoText(mine().getCurrentRefillAmount().toInt());
    _info_animator->setTrigger("activated");
}

// The reference cast throws if the logic actor is of another kind, and the dereference needs a
// bound actor, so call this only after init.
const LogicMine& MatchClientMine::mine() const {
    return dynamic_cast<const LogicMine&>(*_logic_actor);
}

}  // namespace tarnhold
