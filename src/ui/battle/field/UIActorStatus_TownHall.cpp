/*
 * Runs the bar of a castle: health, tier label, builders, the minion gauge of side castles and the
 * sudden death look. Setup sets the cached revisions to -1, so the first updateFixed sees a change
 * and fills in tier and skin offset, and later calls react to changes only. UpdateStatus picks who
 * gets a gauge by team, by kind of castle and by replay. showGauge and StartHitAnimation extend
 * the base versions, so that sudden death also holds for gauges shown later.
 */
#include "ui/battle/field/UIActorStatus_TownHall.h"

#include "engine/loop/Clocks.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/battle/Hud.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIActorStatus_TownHall::Setup(Ref<UIActorStatusRoot> owner, Actor actor) {
    const bool own_team = actor->isPlayerTeam(), coop = actor->getMatchType() == GameConst::MatchType::co_op_pve;
    _actor = _town_hall = actor.as<MatchClientTownHall>();
    _brain = logic().getOwnerBrain();
    // Not a real tier, so the first updateFixed always reaches onTierChanged, which writes the
    // label and applies the skin's offset.
    _builder_revision = _tier = -1;
    _sudden_death_mode = false;
    // In co-op the castle of the other side sits at no offset. applySkinOffset may later replace
    // the value for the player's team.
    _hp_pos_offset = own_team ? my_hp_pos_offset : coop ? 0 : opponent_hp_pos_offset;
    if (frame_root) frame_root->setScale({1, own_team ? 1.0f : -1.0f, 1});
    minion_gauge_stroke->sprite = gauge_stoke_sprites.at(side());
    setShown(minion_gauge_root, false);
    setShown(builder_root, false);
    setupTexts();
    UIActorStatus::Setup(owner, actor);
}

void UIActorStatus_TownHall::setupTexts() {
    using namespace GameConst::MatchType;
    const int type = _actor->getMatchType();
    _has_tier = !isAnyOf(type, {challenge, guild_raid, single_mode, co_op_pve});
    txt_tier->text = StringManager::GetCastleTier(1);
    setShown(txt_hp, isAnyOf(type, {single_mode, co_op_pve}));
    setShown(txt_spawn_minion, false);
}

void UIActorStatus_TownHall::updateFixed() {
    // The exchange is evaluated only once sudden death has begun, so the layer is raised a single
    // time and the flag stays set until the next Setup.
    if (room().isSuddenDeathMode() && !std::exchange(_sudden_death_mode, true)) gauge_animator->setLayerWeight(1, 1);
    UIActorStatus::updateFixed();
    // After the first pass only the player's own castle is looked at, and not in a frame that
    // already counts as updated. The revision isn't taken then, so a change stays pending for a
    // later call.
    const bool looks_at_builders = (isOwnCastle() && _updated_frame != engine::frameCount()) || _builder_revision == -1;
    if (looks_at_builders && takeRevision(_builder_revision, _brain->getBuilderRevision())) UpdateStatus();
    if (takeRevision(_tier, logic().GetCurrentTier())) onTierChanged();
    if (sideCastle() && _actor->isPlayerTeam()) minion_gauge->fill_amount = sideCastle()->getSpawnMinionRatio();
}

void UIActorStatus_TownHall::onTierChanged() {
    const auto animator = node()->get<Animator>();
    // Here the label waits for the animation, whose cue calls OnAnimationProcess(0) when the text
    // may change; elsewhere the text changes at once.
    if (animator && _actor->getMatchType() == GameConst::MatchType::co_op_pve && _actor->getTeamType() == 1)
        animator->setTrigger("tier_up");
    else
        OnAnimationProcess(0);
    UpdateGaugeGrid();
    applySkinOffset();
}

void UIActorStatus_TownHall::OnAnimationProcess(int index) {
    if (index != 0) return;
    txt_tier->text = StringManager::GetCastleTier(_tier);
    const auto& top = RefCoopPvEWaveAICastle::top_ai_castle;
    // A tier without a name falls back to that of the top AI castle, or to tier 1 if there is
    // none.
    if (txt_tier->text.empty()) txt_tier->text = StringManager::GetCastleTier(top ? top->castle_tier : 1);
}

void UIActorStatus_TownHall::applySkinOffset() {
    const auto entry = std::ranges::find(skin_hp_offset, logic().getMatchCard()->getSkinID(), &SkinOffset::skin_id);
    if (entry == skin_hp_offset.end()) return;
    // Tier 1 is index 0. A tier of 0 turns into a huge unsigned index, which both size checks
    // below reject.
    const auto index = static_cast<std::size_t>(_tier - 1);
    if (_actor->isPlayerTeam() && index < entry->hp_offset.size()) _hp_pos_offset = entry->hp_offset[index];
    if (index < entry->effect_tier.size()) _town_hall->setTownHallEffect();
}

void UIActorStatus_TownHall::UpdatePosition() {
    node()->setWorldPosition(worldPointAt(_actor->getActorData()->status_position + Float2{0, _hp_pos_offset}, -400));
}

void UIActorStatus_TownHall::UpdateStatus() {
    UIActorStatus::UpdateStatus();
    setShown(txt_tier, _has_tier && isRevealed());
    if (sideCastle()) setShown(minion_gauge_root, _actor->isPlayerTeam() && !sideCastle()->IsChangingTeam());

    const bool team_match = _actor->getMatchType() == GameConst::MatchType::team_3v3;
    const auto* contested = dynamic_cast<const LogicTownHall_3v3_Sub_NoTeam*>(&logic());
    // The order decides: the player's team always has its gauge up, a neutral contested castle
    // shows the health ratio of both teams, and other castles get a gauge here only in a sudden
    // death replay.
    if (_actor->isPlayerTeam()) {
        keepGaugeUp();
        if (!team_match && isOwnCastle()) showBuilders();
    } else if (contested && isNeutral()) {
        fillTeamGauges(contested->GetHpRatio(_actor->getPlayerTeamType()),
                       contested->GetHpRatio(_actor->getOpponentTeamType()));
    } else if (_sudden_death_mode && room().getCreateInfo().isReplay()) {
        showGauge(true);
        if (fill(hp_gauge, hp_gauge_highlight, _actor->getHPRatio()) < 0) StartHitAnimation();
    }
    // Rounded up, so a castle that still stands never reads 0: 1 health of 3000 is 0.03 percent
    // and shows as 1.
    if (txt_hp->node()->active())
        txt_hp->text = numberText(toInt32(std::ceil(logic().getHp().toFloat() / logic().getHpMax().toFloat() * 100)));
}

void UIActorStatus_TownHall::keepGaugeUp() {
    // A gauge that is already up isn't filled here; this only brings a hidden one back with the
    // current health.
    if (gauge_root->active()) return;
    showGauge(true);
    fill(hp_gauge, hp_gauge_highlight, _actor->getHPRatio());
}

void UIActorStatus_TownHall::showBuilders() {
    constexpr int unlimited = 99;
    const int free = _brain->getBuilderRemain(), all = _brain->getBuilderMax();
    // Shown only while a builder is busy: 2 of 3 free shows "2/3", 3 of 3 hides the count.
    setShown(builder_root, all != unlimited && free != all);
    builder_count->text = formatText("{0}/{1}", free, all);
    builder_count->color = UIData::getBuilder_Count(free == 0 ? 1 : 0);
}

void UIActorStatus_TownHall::showGauge(bool show) {
    if (dynamic_cast<const LogicMatchBrain_GuildHunting_AI*>(_brain.get())) return;
    UIActorStatus::showGauge(show);
    // updateFixed raises the layer only once, so it is raised again whenever the gauge is
    // switched.
    if (_sudden_death_mode) gauge_animator->setLayerWeight(1, 1);
    if (isNeutral()) showTeamGauges(true);
}

void UIActorStatus_TownHall::StartHitAnimation() {
    UIActorStatus::StartHitAnimation();
    if (_sudden_death_mode) fire(gauge_animator, "hit_sudden_death");
}

bool UIActorStatus_TownHall::isOwnCastle() const {
    return _actor->isPlayerBrain() && _actor->isPlayerTeam();
}

// Null for any other kind of castle, so callers use the result as the test as well.
const LogicTownHall_3v3_Sub* UIActorStatus_TownHall::sideCastle() const {
    return dynamic_cast<const LogicTownHall_3v3_Sub*>(&logic());
}

}  // namespace tarnhold
