/*
 * Fills two views of an actor, a card that can be tapped and a window, from its reference row and
 * a level. Both hand their own pool to showStatRows, which builds the stats and reuses the rows
 * from the last call. The card accepts a null row and hides, while the window needs a real one.
 */
#include "ui/modes/coop/UIGuardianInfo.h"

#include "engine/picture/Layer.h"
#include "refdata/battle/RefActor.h"
#include "ui/collection/cards/UICardStat.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

namespace {

const std::string value_on_parchment = "<color=#584636FF>{0}</color>";

}

// Rows are taken by index from 0. After 5 stats, a list of 3 reuses rows 0 to 2 and hideFrom(3)
// puts away the two left over.
void showStatRows(PooledRows<UICardStatSlot>& rows, Ref<UICardStatSlot> source, Ref<Node> parent,
                  const Row<RefActor>& actor, int level, const std::string& format) {
    std::vector<CardStat> stats;
    CardStatBuilder::Build(actor, level, stats);
    int shown = 0;
    for (const CardStat& stat : stats) rows.take(shown++, source, parent)->Setup(stat, format);
    rows.hideFrom(shown);
}

void UICoopInfo_ActorItem::setup(int id, int level) {
    setup(RefActor::GetActor(id), level);
}

void UICoopInfo_ActorItem::setup(const Row<RefActor>& actor, int level) {
    _ref_actor = actor;
    _actor_level = level;
    // Dropped because cards are reused: set the click callback after setup, or it is lost.
    _callback = nullptr;
    node()->setActive(actor != nullptr);
    if (!actor) return;
    txt_name->text = actor->GetName();
    txt_level->text = numberText(RefActorLevelConfig::GetCardGrowthLevel(actor->rarity, level));
    showPortrait();
    showStatRows(_stats, source_stat, root_stats, actor, level, value_on_parchment);
}

void UICoopInfo_ActorItem::showPortrait() {
    const bool is_hero = RefActor::IsHero(_ref_actor->id);
    // Cleared for both kinds, so that a card turning from a hero to a non-hero doesn't keep the
    // old model.
    _model.clear();
    setShown(root_puppet, is_hero);
    setShown(img_portrait, !is_hero);
    if (!is_hero) return setSprite(img_portrait, _ref_actor->portrait_main);
    _model.load(_ref_actor->portrait_battle, root_puppet,
                [](Item_Skin& model) { model.refreshMaskState(true, engine::Layer::PuppetOverlay, 6); });
}

void UICoopInfo_ActorItem::OnClickItem() {
    // The copy keeps the function alive if the callback calls setup on this card and so clears
    // _callback.
    if (const auto callback = _callback) callback(this);
}

int UICoopInfo_ActorItem::ref_id() const {
    return _ref_actor ? _ref_actor->id : -1;
}

void UIGuardianInfo::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_stat, false);
}

void UIGuardianInfo::Show(const Row<RefActor>& ref_actor, int actor_level) {
    // Reopening for another actor while the background is up keeps the first snapshot.
    if (!background->active()) background->SnapScreen();
    setShown(background, true);
    UIBase::Show();
    setSprite(img_portrait, ref_actor->portrait_main);
    txt_name->text = ref_actor->GetName();
    txt_level->text = numberText(actor_level);
    showStatRows(_stats, source_stat, root_stats, ref_actor, actor_level, value_on_parchment);
}

void UIGuardianInfo::Hide() {
    setShown(background, false);
    UIBase::Hide();
}

}  // namespace tarnhold
