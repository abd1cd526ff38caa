/*
 * Runs the window in which the player picks a hero. InitUserData works out which heroes are lent,
 * listed and already known; Show then sorts and lays out the items, selects the current hero and
 * fills the portrait and the texts from current_select_hero. A tap moves that selection and plays
 * the change effect, but only OnBtnConfirm passes it on to the user data. A hero gained since the
 * last look is announced by a routine that hands over to an animation cue, after which a tooltip
 * follows the item until it is tapped.
 */
#include "ui/collection/heroes/UIChangeHero.h"

#include "assets/bundles/AssetBundleManager.h"
#include "core/base/StableSort.h"
#include "core/constants/MatchConfigKeys.h"
#include "match/visuals/data/ActorData.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/heroes/UISelectedHeroEffect.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/menu/SideButtons.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

using namespace collection;

// A hero with no card counts as lent only while early access is active, and either way of having
// it makes the item selectable. The early access badge is one node owned by the screen, so it is
// moved under the lent item here; Show hides it beforehand, which keeps it away when nothing is
// lent.
void UIChangeHero_Item::Setup(const Row<RefActor>& actor) {
    if (!actor) return;
    const auto screen = UIChangeHero::instance();
    ref_actor = actor;
    card_item = userData().FindCard(actor->id);
    const bool lent = !card_item && screen->CheckActiveEarlyaccess(actor->id);
    possesion = card_item || lent;
    if (lent) {
        screen->tr_early_noti->setParent(node());
        screen->tr_early_noti->setPosition({});
        setShown(screen->tr_early_noti, true);
    }
    hero_edge->Setup(heroEdgeOf(actor->id));
    setShown(tr_new_noti, false);
    refreshIcon();
    setGrayEach({icon_hero}, !possesion);
    node()->setActive(true);
}

// An owned hero asks its card for the icon, while a lent or missing one falls back to the icon of
// its reference row.
void UIChangeHero_Item::refreshIcon() {
    if (card_item)
        card_item->GetIconSprite(into(icon_hero));
    else
        setSprite(icon_hero, ref_actor->icon);
}

void UIChangeHero_Item::OnBtnThis() {
    UIChangeHero::instance()->OnClickHeroItem(this);
}

void UIChangeHero_Item::onEnabled() {
    if (hero_edge) hero_edge->OnEdgeAnimation();
}

// The lent set must be filled before the loop over all actors, which lists an unreleased hero if
// it is lent. Owned ids go into list_prev_hero_list here, so that only heroes gained later count
// as news.
void UIChangeHero::InitUserData() {
    list_earlyaccess_hero.clear();
    last_new_hero = nullptr;
    product_new_hero = false;
    for (const int key : Const::MatchConfig_Casual_EarlyAccessCards)
        if (const int id = RefMatchConfig::GetValueInt(key);
            id != 0 && RefActor::IsHero(id) && !userData().FindCard(id))
            list_earlyaccess_hero.insert(id);

    list_hero_list.clear();
    list_prev_hero_list.clear();
    for (const auto& [id, actor] : allRows<RefActor>()) {
        const bool owned = userData().FindCard(id) != nullptr;
        if (owned) list_prev_hero_list.insert(id);
        if (isHero(*actor) && (owned || actor->isReleased() || list_earlyaccess_hero.contains(id)))
            list_hero_list.push_back(actor);
    }
}

void UIChangeHero::Show() {
    background->SnapScreen();
    showAll(std::array{ps_change_effect, tr_early_noti, tr_new_hero, new_hero_tooltip}, false);
    // Must be set before layOutHeroes, since both the sorting and the setup of the items ask
    // CheckActiveEarlyaccess.
    early_access_active = bestLeagueId() >= RefMatchConfig::early_access_card_min_league_id();
    layOutHeroes();
    UITouchManager::AddObject(UITouchManager::down, UIActorTooltip::instance()->node());
    SoundControl::PlayUISound(Const::UISound_CardOpen, 1);
    UIWindow::Show();

    RefreshPortrait();
    RefreshInfo();
    // Asked before markLooksSeen reports the skins as viewed, so that the badge tells of what was
    // new on arrival.
    RefreshSkinNoti();
    markLooksSeen();
    if (const auto item = findNewHero()) start(UIMain::instance(), announce(item));
}

// Those that are lent, the player's own with their favourites first, and the rest.
bool UIChangeHero::comesBefore(const RefActor& x, const RefActor& y) const {
    // Pairs compare by group first and by sort_index within it. A favourite with index 7 gives (2,
    // 7) and so comes before an unmarked own hero with index 3, which gives (3, 3). Lent heroes
    // all tie at (1, 0), and the stable sort keeps them in the order they had.
    const auto rankOf = [this](const RefActor& hero) {
        const auto card = userData().FindCard(hero.id);
        if (!card && CheckActiveEarlyaccess(hero.id)) return std::pair(1, 0);
        return std::pair(!card ? 4 : card->book_mark() ? 2 : 3, hero.sort_index);
    };
    return rankOf(x) < rankOf(y);
}

void UIChangeHero::layOutHeroes() {
    stableSort(list_hero_list, [this](const auto& x, const auto& y) { return comesBefore(*x, *y); });
    // The upper row takes the odd one: 7 heroes make 4 above and 3 below.
    const int total_hero_count = static_cast<int>(list_hero_list.size()), per_row = (total_hero_count + 1) / 2;
    // Items are hidden first and Setup shows those in use, so none is left over from a longer
    // list.
    showAll(list_hero_item, false);
    for (int i = 0; i < total_hero_count; ++i) {
        const Ref<Node> row = tr_item_root[i < per_row ? 0 : 1];
        const auto item = list_hero_item.take(i, hero_item_source, row);
        item->node()->setParent(row);
        item->node()->moveLast();
        item->popup_ani->auto_open_n_close = true;
        // The delay grows by column, so both rows open together. With 4 per row, items 1 and 5
        // both start at 0.4 + 0.1 = 0.5 seconds.
        item->popup_ani->startDelay = hero_button_start_delay + 0.1f * (i % per_row);
        item->Setup(list_hero_list[i]);
        // The first item stands in until the current hero turns up, and stays selected if that
        // hero is not in the list.
        if (i == 0 || list_hero_list[i]->id == currentHero()) current_select_hero = item;
    }
    select_effect_ani()->auto_open_n_close = true;
    // One step after the last column: with 4 per row that is 0.8 seconds, against 0.7 for the last
    // icons.
    select_effect_ani()->startDelay = hero_button_start_delay + 0.1f * per_row;
    engine::rebuild(node());
}

Ref<UIChangeHero_Item> UIChangeHero::findNewHero() {
    Ref<UIChangeHero_Item> found;
    for (const auto& item : list_hero_item) {
        const int id = item->ref_actor->id;
        // The insert both tests and records, so a hero is reported once. If several are new, the
        // last in display order is announced, and the others count as known from then on.
        if (item->possesion && list_prev_hero_list.insert(id).second && !list_earlyaccess_hero.contains(id))
            found = item;
    }
    return found;
}

Ref<PopupAnimation> UIChangeHero::select_effect_ani() const {
    return select_effect->node()->getOrAdd<PopupAnimation>();
}

void UIChangeHero::RefreshPortrait() {
    const int id = current_select_hero->ref_actor->id;
    const auto skin = wornSkin(id);
    const bool has_model = hero_skin->Setup(id, skin ? skin->skin_id() : 0, Const::RenderTexture_Hero_UI_ChangeHero);
    setShown(tr_hero_image, has_model);
    // The back image takes over the sprite of the front one, which gives playChangeEffect two
    // layers to fade between.
    img_hero_bg->sprite = img_hero_bg_front->sprite;
    fire(ani_in_hero, "move");
    if (has_model) hero_skin->PlaySkinAni(Const::PuppetAnimation_Trigger_Select);
    portrait_back_ani->AppearAnimation();
    select_effect->Setup(current_select_hero->node());
}

void UIChangeHero::RefreshInfo() {
    const RefActor& hero = *current_select_hero->ref_actor;
    const auto& card = current_select_hero->card_item;
    const bool lent = list_earlyaccess_hero.contains(hero.id);
    setShown(tr_early_desc, lent);
    setShown(txt_level, card && !lent);
    if (card) txt_level->text = card->str_growth_level();
    IconData::GetSprite(hero.skill_icon, shownIfFound(icon_skill));
    txt_hero_name->text = StringManager::GetName(hero.id);
    txt_skill->text = heroSkillText(hero.id);
    const int wins = winsOf(hero.id);
    // No wins show as a dash instead of a zero.
    txt_win_count->text = wins == 0 ? "-" : uiText("PROFILE_BATTLE_RESULT_WIN", wins);
}

void UIChangeHero::RefreshSkin() {
    for (const auto& item : list_hero_item) item->refreshIcon();
}

void UIChangeHero::RefreshSkinNoti() {
    setShown(tr_new_noti, SkinManager_Client::instance()->CheckAllNoti());
}

// Here the heroes show themselves in their looks.
void UIChangeHero::markLooksSeen() {
    const auto skins = SkinManager_Client::instance();
    for (const auto& hero : list_hero_list)
        for (const auto& skin : skins->GetDicActorSkin_List(hero->id)) skins->SetViewSkinID(hero->id, skin->skin_id());
    skins->SetupLocalData();
    UIMenu_Button_Wardrobe::instance()->UpdateState();
}

// Runs on UIMain and waits until this window is open before it places the effect on the item.
// product_new_hero stays true from here until the animation cue in OnAnimationProcess clears it.
Routine UIChangeHero::announce(Ref<UIChangeHero_Item> item) {
    constexpr int arrival_strings = 5;
    product_new_hero = true;
    last_new_hero = item;
    const std::string line = StringManager::FindString(arrival_strings, item->ref_actor->id);
    txt_new_hero->text = line.empty() ? "Here comes a new Hero." : line;
    co_await Until{[this] { return isOpen(); }};
    img_new_hero_effect->sprite = img_new_hero_effect_gray->sprite = item->icon_hero->sprite;
    setGrayEach({img_new_hero_effect_gray}, true);
    moveOnto(tr_new_hero, item->node());
    setShown(tr_new_hero, true);
}

void UIChangeHero::OnAnimationProcess(int index) {
    // Cue 4 ends the announcement: the effect gives way to the tooltip, and from now on a tap on
    // the new hero can dismiss it.
    if (index != 4) return;
    setShown(tr_new_hero, false);
    setShown(new_hero_tooltip, true);
    product_new_hero = false;
}

// Follows the new hero's item each frame while the tooltip is up, and keeps the tooltip within the
// window when the item stands near an edge. Clearing last_new_hero ends this.
void UIChangeHero::onLateFrame() {
    if (!new_hero_tooltip->active() || !last_new_hero) return;
    moveOnto(new_hero_tooltip, last_new_hero->node());
    keepInside(new_hero_tooltip, node());
}

void UIChangeHero::OnClickHeroItem(Ref<UIChangeHero_Item> item) {
    if (!item || !item->possesion || item == current_select_hero) return;
    SoundControl::PlayUISound(Const::UISound_hero_selection, 5);
    // While the announcement still plays, a tap selects the hero but leaves last_new_hero set,
    // because the tooltip is yet to appear.
    if (!product_new_hero && item == last_new_hero) {
        setShown(new_hero_tooltip, false);
        last_new_hero = nullptr;
    }
    current_select_hero = item;
    RefreshPortrait();
    RefreshInfo();
    playChangeEffect();
}

// Needs current_select_hero to be the new choice already. The effect is switched off and on again
// so that it restarts when taps follow quickly.
void UIChangeHero::playChangeEffect() {
    setShown(ps_change_effect, false);
    moveOnto(ps_change_effect, current_select_hero->node());
    setShown(ps_change_effect, true);
    playVoice(Const::ACtorSound_Hero_Select);
    // A fade still running would write the same alphas as the new one. Halfway through, at 0.2 of
    // the default 0.4 seconds, both layers stand at 0.5.
    engine::cancelTweens(img_hero_bg->node());
    engine::tween<float>(img_hero_bg->node(), 0, 1, replace_fade_time, engine::Ease::linear, [this](float share) {
        img_hero_bg->color.a = 1 - share;
        img_hero_bg_front->color.a = share;
    });
}

// Stays silent for a hero without a card, so a lent one does not speak.
void UIChangeHero::playVoice(int sound_id) const {
    if (!current_select_hero->card_item) return;
    if (const auto data =
            AssetBundleManager::instance()->LoadActor<ActorData>(current_select_hero->ref_actor->actor_data))
        SoundControl::PlayUISound(data->PickAudioClip(sound_id), 1);
}

// The user data is changed only if the choice differs from the current hero; the window closes in
// both cases.
void UIChangeHero::OnBtnConfirm() {
    if (const int id = current_select_hero->ref_actor->id; id != currentHero()) {
        userData().ChangeHero(id);
        playVoice(Const::ActorSound_Deploy);
    }
    OnBtnClose();
}

void UIChangeHero::OnBtnClose() {
    // Takes back the registration made in Show.
    UITouchManager::RemoveObject(UITouchManager::down, UIActorTooltip::instance()->node());
    TurnOnManager::Show_UI();
    Hide();
}

void UIChangeHero::OnBtnDownSkillTooltip() {
    const auto tooltip = UIActorTooltip::instance();
    if (tooltip->isOpen())
        tooltip->Hide();
    else
        tooltip->SetupSkill(current_select_hero->ref_actor->id, icon_skill->node(), true);
}

void UIChangeHero::Hide() {
    background->SetDisable();
    UIWindow::Hide();
}

void UIChangeHero::onDisabled() {
    if (hero_skin) hero_skin->RemoveSkinItem();
}

void UIChangeHero::PushTurnOn() {
    // Locked before the base class brings the window back, so that the icons do not play their
    // opening again. The next Show lays the items out anew and turns auto_open_n_close on again.
    LockPopupAni(true);
    UIWindow::PushTurnOn();
}

void UIChangeHero::LockPopupAni(bool lock) {
    for (const auto& item : list_hero_item) {
        item->popup_ani->auto_open_n_close = !lock;
        item->popup_ani->ResetScale();
    }
    select_effect_ani()->auto_open_n_close = !lock;
}

}  // namespace tarnhold
