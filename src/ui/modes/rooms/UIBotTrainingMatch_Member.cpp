/*
 * Fills a strip of hero icons from one hero list and keeps the chosen id, the chosen card and the
 * large figure in step. Init has to run first, because it builds the list that both setups sort
 * and walk. SetupMineOnly rebuilds the strip at each call around the cards the player can play,
 * while SetupAllHero fills an empty strip and otherwise just redraws the choice. A tap and
 * select() both end in OnClickHeroItem, which stores the choice and then loads the figure.
 */
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"

#include <algorithm>

#include "core/base/StableSort.h"
#include "core/services/LocalPref.h"
#include "engine/picture/Canvas.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/heroes/UISelectedHeroEffect.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/HeroArrows.h"
#include "ui/modes/tab/UIMain_Battle_HeroItem.h"
#include "ui/tutorial/director/UITooltipText.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/matches/MatchLogManager.h"

namespace tarnhold {

namespace {

// The opponent's hero is saved under the hash of this text, so changing the text loses the saved
// choice. Hero 1000 is used until there is one.
constexpr int opponent_hero_preference = hash31("training_opponent_hero"), first_opponent_hero = 1000;

// None for a hero whom the player neither owns nor is lent.
Shared<CardItem> playableCard(int id) {
    // Lending is looked at first, yet makeHeroCard prefers an owned card, so a player who owns a
    // lent hero still gets their own card.
    const bool lent = HeroArrows::hasEarlyAccess() && RefActor::CheckEarlyAccess(id);
    return lent ? UIBotTrainingMatch_Member::makeHeroCard(id) : userData().FindCard(id);
}

}  // namespace

void UIBotTrainingMatch_HeroItem::Setup(const Shared<CardItem>& hero_card, Ref<UISelectedHeroEffect> effect,
                                        std::function<void()> click_handler) {
    UIMain_Battle_HeroItem::Setup(hero_card, effect, std::move(click_handler));
    // Comes after the base Setup because the frame is looked up by card_id(), which must be the
    // new hero's by then.
    SetHeroFrame();
}

void UIBotTrainingMatch_HeroItem::Setup(const Row<RefActor>& ref_actor) {
    UIMain_Battle_HeroItem::Setup(ref_actor);
    SetHeroFrame();
}

void UIBotTrainingMatch_HeroItem::UpdateCurrent() {
    // The effect moves here just when this icon is the chosen one, so the owner must store its new
    // id before it calls this.
    if (current_effect && card_id() == _owner->selected_hero_id()) current_effect->Setup(node());
}

void UIBotTrainingMatch_HeroItem::SetHeroFrame() {
    if (!img_hero_frame) return;
    const auto log = userData().match_log_manager()->GetHeroMatchLog(card_id());
    const auto edge = log ? RefHonorHeroEdge::GetHeroEdge(log->wins) : nullptr;
    // Set both ways, so that an icon whose hero has no match log or no edge for its wins shows no
    // frame.
    setShown(img_hero_frame, edge != nullptr);
    if (edge) setSprite(img_hero_frame, edge->hero_icon_frame());
}

bool UIBotTrainingMatch_Member::CompareHero(const Row<RefActor>& a, const Row<RefActor>& b) {
    if (a->id == b->id) return false;
    if (RefActor::CheckEarlyAccess(a->id)) return true;
    // Reached when a is not in early access: b then goes first if it is, and otherwise league,
    // sort index and id decide.
    return !RefActor::CheckEarlyAccess(b->id) && CompareOpponentHero(a, b);
}

bool UIBotTrainingMatch_Member::CompareOpponentHero(const Row<RefActor>& a, const Row<RefActor>& b) {
    // The tuples are compared from the left, so (1, 9, 1005) comes before (2, 1, 1001): the league
    // settles it before the sort index counts. The id at the end keeps two different heroes from
    // ever being equal.
    return std::tie(a->unlock_league_ref_id, a->sort_index, a->id) <
           std::tie(b->unlock_league_ref_id, b->sort_index, b->id);
}

void UIBotTrainingMatch_Member::Init() {
    setShown(hero_item_source, false);
    OnToubhUpHeroSkill();
    onPress(hero_skill_icon->node(), [this] { OnTouchDownHeroSkill(); }, [this] { OnToubhUpHeroSkill(); });
    // A later Init keeps the list that is already there.
    if (_ref_hero_list.empty()) buildHeroList();
}

// The order of the three sources matters. A hero who is released or owned is already listed when
// the early access loop comes to it, so add returns false and the hero stays out of
// _list_earlyaccess_hero. That list thus holds just the heroes to hide when early access is off.
void UIBotTrainingMatch_Member::buildHeroList() {
    const auto add = [this](int id) {
        if (!RefActor::IsHero(id) || std::ranges::count(_ref_hero_list, id, &RefActor::id)) return false;
        _ref_hero_list.push_back(RefActor::GetActor(id));
        return true;
    };
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->isReleased()) add(id);
    for (const auto& card : userData().card_list()) add(card->ref_id);
    for (const int id : RefActor::list_early_access_id)
        if (add(id)) _list_earlyaccess_hero.push_back(id);
    stableSort(_ref_hero_list, CompareHero);
}

void UIBotTrainingMatch_Member::SetupMineOnly(bool show_all) {
    _hero_items.clear();
    // SetupAllHero sorts the same list by another rule, so the order is set again for each build.
    stableSort(_ref_hero_list, CompareHero);
    _selected_hero_card = playableCard(modes::currentHero());
    if (!_selected_hero_card) _selected_hero_card = userData().FindCard(modes::default_hero);
    // Taken from the card and not from modes::currentHero(), so that id and card still agree after
    // the fallback to the default hero. Without any card it is 0, the random hero.
    _selected_hero_id = shownHeroId();
    for (const auto& actor : _ref_hero_list) {
        if (!HeroArrows::hasEarlyAccess() && std::ranges::count(_list_earlyaccess_hero, actor->id)) continue;
        if (UIPopupRoot::ExptionActorsPopup(actor->id)) continue;
        const Shared<CardItem> card = playableCard(actor->id);
        if (!card && !show_all) continue;
        const auto item = addItem();
        if (card)
            item->Setup(card, effect_hero_item, [this, item] { OnClickHeroItem(item); });
        else
            item->Setup(actor);
        // A hero without a card is shown but can't be pressed, as there is no card that could
        // become the choice.
        item->ActiveBtn(card != nullptr);
    }
    showSelection();
}

void UIBotTrainingMatch_Member::SetupAllHero(bool is_player) {
    // Once the strip is filled, is_player has no effect and the earlier choice stays.
    if (!_hero_items.empty()) return showSelection();
    _selected_hero_id =
        is_player ? modes::currentHero() : LocalPref::getInt(opponent_hero_preference, first_opponent_hero);
    stableSort(_ref_hero_list, CompareOpponentHero);
    for (const auto& actor : _ref_hero_list) {
        if (UIPopupRoot::ExptionActorsPopup(actor->id)) continue;
        // Each hero gets a card at the castle's level, owned or not, so all those listed can be
        // chosen for training.
        const auto card = makeShared<CardItem>(actor->id, userData().castle_level());
        // The card is set when the loop meets the chosen id. If that hero was skipped above, the
        // card stays as it was.
        if (actor->id == _selected_hero_id) _selected_hero_card = card;
        const auto item = addItem();
        item->Setup(card, effect_hero_item, [this, item, is_player] {
            OnClickHeroItem(item);
            // Saved for the opponent alone. A choice made through select() doesn't pass this
            // handler and so isn't saved here.
            if (!is_player) LocalPref::setInt(opponent_hero_preference, item->card_id());
        });
        item->node()->get<Button>()->setEnabled(true);
        item->RefreshIcon(true);
    }
    showSelection();
}

void UIBotTrainingMatch_Member::OnClickHeroItem(Ref<UIBotTrainingMatch_HeroItem> item) {
    if (item->card_id() == _selected_hero_id) return;
    if (ui_eff_hero_edge) {
        ui_eff_hero_edge->Setup(item->node());
        if (ui_hero_edge) ui_hero_edge->Setup(userData().honor_system_manager()->GetHeroEdge(item->card_id()));
        OnActiveSelectHeroEdge();
    }
    // Must be stored before UpdateCurrent below, which compares the icon's id with it.
    _selected_hero_id = item->card_id();
    _selected_hero_card = item->card;
    UpdateHeroInfo(item->card);
    item->UpdateCurrent();
}

void UIBotTrainingMatch_Member::select(int hero_id) {
    // An unknown hero, or one shown without a card, leaves the choice unchanged.
    if (const auto item = itemOf(hero_id); item && item->card) OnClickHeroItem(item);
}

void UIBotTrainingMatch_Member::UpdateHeroInfo(const Shared<CardItem>& card) {
    const bool chosen = card != nullptr;
    // The old figure goes before anything else, so the random hero, who loads none, doesn't keep
    // it.
    _current_hero.clear();
    setShown(tr_ui_root, true);
    hero_level->text = numberText(userData().castle_level());
    hero_name->text = chosen ? StringManager::GetName(card->ref_id) : uiText("BATTLE_HERONAME_RANDOM");
    setShown(hero_skill_icon, chosen);
    setShown(hero_image_random, !chosen);
    setShown(pivot_hero_puppet, chosen);
    if (!chosen) {
        RemoveHeroSkin();
        return setShown(hero_skin, false);
    }
    setSprite(hero_skill_icon, card->ref_data()->skill_icon);
    // The mask and layer belong to the loaded model, so they are set in the callback, when there
    // is one.
    _current_hero.load(card->ref_data()->portrait_battle, pivot_hero_puppet,
                       [this](Item_Skin& model) { placePortrait(model); });
}

void UIBotTrainingMatch_Member::placePortrait(Item_Skin& model) const {
    if (sp_mask)
        model.refreshMaskState(true, sp_mask->layer, hero_skin_override_sorting_index);
    else
        model.refreshMaskState(true);
}

void UIBotTrainingMatch_Member::IinitScrollPosition() {
    if (!hero_scroll) return;
    // The layout is rebuilt first because the sizes and positions read below depend on where the
    // new icons are placed.
    engine::rebuild(hero_scroll->content);
    const auto item = itemOf(_selected_hero_id);
    const float view = hero_scroll->node()->size().x, beyond = hero_scroll->content->size().x - view;
    const float right_edge =
        item ? item->node()->position().x + item->node()->rect().high.x - hero_scroll->content->rect().low.x : 0;
    // Scrolls just far enough to bring the icon's right edge to the view's right edge. With a view
    // of 500, content of 1500 and an edge at 800, beyond is 1000 and the result 0.3: the content
    // moves by 300 and the edge lands on 500. Content that fits gives 0 and avoids a division by
    // zero, and a missing icon counts as edge 0.
    hero_scroll->setHorizontalPosition(beyond <= 0 || right_edge < view ? 0 : (right_edge - view) / beyond);
}

void UIBotTrainingMatch_Member::OnTouchDownHeroSkill() {
    // The random hero has no card and therefore no skill to describe.
    if (!_selected_hero_card || !hero_skill_toolip) return;
    hero_skill_toolip->Setup(StringManager::GetSkillName(shownHeroId()), StringManager::GetSkillDesc(shownHeroId()));
    setShown(hero_skill_toolip, true);
}

void UIBotTrainingMatch_Member::OnToubhUpHeroSkill() {
    setShown(hero_skill_toolip, false);
}

void UIBotTrainingMatch_Member::OnEnableHeroPortait(bool enabled) {
    // With no figure in the slot the call is lost; placePortrait doesn't repeat it once a figure
    // has loaded.
    if (const auto model = _current_hero.get()) model->boingBones->setEnabled(enabled);
}

void UIBotTrainingMatch_Member::OnActiveSelectHeroEdge() {
    if (ui_hero_edge) ui_hero_edge->OnEdgeAnimation();
}

void UIBotTrainingMatch_Member::RemoveHeroSkin() {
    hero_skin->RemoveSkinItem();
}

void UIBotTrainingMatch_Member::DelayHideSkinUI(float delay) {
    // Runs on the root and not on this component, which may be gone when the wait ends; hence the
    // check of self before its nodes are touched.
    start(engine::root(), [self = Ref(this), delay]() -> Routine {
        co_await Seconds{delay};
        if (!self) co_return;
        setShown(self->hero_skin, false);
        setShown(self->tr_ui_root, false);
    });
}

Shared<CardItem> UIBotTrainingMatch_Member::makeHeroCard(int id) {
    const auto owned = userData().FindCard(id);
    return owned ? owned : makeShared<CardItem>(id, 1);
}

int UIBotTrainingMatch_Member::shownHeroId() const {
    return _selected_hero_card ? _selected_hero_card->ref_id : 0;
}

Ref<UIBotTrainingMatch_HeroItem> UIBotTrainingMatch_Member::addItem() {
    const auto item = _hero_items.add(hero_item_source, root_slot);
    // UpdateCurrent uses the owner without a check, so it is set before the icon is handed out.
    item->SetOwner(this);
    return item;
}

Ref<UIBotTrainingMatch_HeroItem> UIBotTrainingMatch_Member::itemOf(int hero_id) const {
    for (const auto& item : _hero_items)
        if (item->card && item->card_id() == hero_id) return item;
    return nullptr;
}

void UIBotTrainingMatch_Member::showSelection() {
    UpdateHeroInfo(_selected_hero_card);
    IinitScrollPosition();
}

}  // namespace tarnhold
