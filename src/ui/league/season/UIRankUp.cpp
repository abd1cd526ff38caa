/*
 * Presents a change of league in two pages, the second for promotions and unchanged leagues only.
 * The pair _cur_league and _next_league drives it all: their order tells promotion from demotion,
 * and the unlocked maps are the difference between the two. Each page plays a timeline, and a
 * delayed call then opens the screen for taps. Skipping raises the global time scale, which has to
 * return to 1 before the window is gone. Hiding levels the pair again, ready for the next change.
 */
#include "ui/league/season/UIRankUp.h"

#include "engine/animation/Timeline.h"
#include "engine/loop/DelayedCalls.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefShop.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/road/UICastleUnlockCard.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/league/road/UIVictoryRewardInfo.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/shared/UIShared.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "userdata/cards/CardItem.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

void UIRankUp::InitUserData() {
    InitLeaugeId();
    _rankup_product = false;
}

void UIRankUp::InitLeaugeId() {
    // With both equal, the window counts as neither promotion nor demotion until the next change.
    _cur_league = _next_league = userData().league()->cur_league_id();
}

void UIRankUp::ShowRankUp() {
    // _next_league still holds the league remembered last, so it becomes the start. With 4
    // remembered and the player now in 5, this presents 4 to 5.
    present(_next_league, userData().league()->cur_league_id());
}

// Expects both league fields to be set, and _next_league to name an existing row.
void UIRankUp::Check_N_Show() {
    _rankup_product = _presented = true;
    const auto reached = league::row<RefLeague>(_next_league);
    text_league_point->text = grouped(league::ownPoints());
    text_league->text = reached->name();
    text_league_desc->text = reached->desc();
    pivot_league_icon->Setup(reached->icon);
    pivot_league_icon->ShowIcon(false);
    showAll(rankupEffects, false);
    // OnTimelineEvent counts its signals from here, so each showing must start at 0.
    timelineEventIndex = 0;

    UIWindow::Show();
    showPage(0, 0);
    // A demotion takes taps at once. This must follow showPage, which blocks them and schedules
    // the call that is cancelled here.
    if (isDemotion()) SetEnableScreenButton();
    SoundControl::PlayGroupSound("snd_ui_outgame.league_result", {}, 0.3f);
    setShown(effect_rank_up, isPromotion());
    if (isPromotion()) celebrate(league::emblemNumber(reached->icon));

    showUnlockedCards();
    showRewards(*reached);
    _skip_button_lock = false;
    UIBotTrainingMatch::instance()->ClearMatchMapList();
    UIBotTrainingMatch::instance()->InitMatchMapList();
    showUnlockedMap(*reached);
    UIMenu_Button_Shop::instance()->ShowEffect(false);
}

void UIRankUp::Hide() {
    UIShared::instance()->Hide();
    // Must be asked before InitLeaugeId, which makes the two leagues equal and so ends the
    // promotion. The routine runs on UIMain because this window is about to hide.
    if (isPromotion() && userData().premidum_shop_manager()->isPossibleBuyLeaguePackage(_next_league))
        engine::start(UIMain::instance(), offerPackage(_next_league));
    showAll(effects_league, false);
    setShown(tr_effect_final_league, false);
    InitLeaugeId();
    _rankup_product = false;
    UIWindow::Hide();
}

// The timeline sends the same call twice, so the counter tells them apart: the first shows the
// effect, the second the emblem. Emblem number 3 picks effect 2, and a number below 1 falls back
// to effect 0.
void UIRankUp::OnTimelineEvent() {
    const int signal = timelineEventIndex++;
    if (signal == 0)
        showOnly(rankupEffects, std::max(0, league::emblemNumber(league::row<RefLeague>(_next_league)->icon) - 1));
    if (signal == 1) pivot_league_icon->ShowIcon(true);
}

void UIRankUp::SetEnableScreenButton() {
    // Drops the delayed call still pending when this is called directly, so it does not run a
    // second time.
    engine::cancel(this, "SetEnableScreenButton");
    allowTap(true);
    if (tr_page[1]->active()) UIShared::instance()->Show(0, this);
}

// Passing true only unlocks the skip. Passing false locks it, opens the screen for taps and
// returns time to normal speed.
void UIRankUp::Acitve_SkipButton(bool active) {
    _skip_button_lock = !active;
    if (active) return;
    allowTap(true);
    TimeScaleControl::setScale(TimeScaleControl::global, 1);
}

void UIRankUp::OnBtnScreen() {
    // Only the first page of a promotion or an unchanged league leads on to the second; otherwise
    // the tap closes the window.
    if (isDemotion() || !tr_page[0]->active()) return Hide();
    showPage(1, hide_delay);
    SoundControl::PlayGroupSound("snd_ui_outgame.league_result_02");
}

void UIRankUp::OnBtnSkip() {
    // The exchange locks the skip, so further taps do nothing until it is unlocked again. The high
    // speed lasts until Acitve_SkipButton(false) or onDisabled resets it.
    if (!std::exchange(_skip_button_lock, true)) TimeScaleControl::setScale(TimeScaleControl::global, 100);
}

void UIRankUp::OnBtnBackButton() {
    // While the page still plays, the back button skips; afterwards it acts as a tap.
    btn_screen->interactable ? OnBtnScreen() : OnBtnSkip();
}

void UIRankUp::OnBtnBootyBox() {
    UIVictoryRewardInfo::instance()->ShowVictoryReward(_next_league);
}

void UIRankUp::OnBtnSeasonRewardBox() {
    UISeasonReward_Info::instance()->ShowTargetLeague(_next_league);
}

void UIRankUp::RankupTestByEditor(int leagueID) {
    // IDs below 2 are raised to 2, so this is a promotion by one: 1 presents 1 to 2, and 5
    // presents 4 to 5.
    present(std::max(leagueID, 2) - 1, std::max(leagueID, 2));
}

bool UIRankUp::CompareCard(const Row<RefActor>& a, const Row<RefActor>& b) {
    const auto place = [](const RefActor& card) {
        const bool is_random = card.type == Const::ActorType_Random;
        // Within a rarity, random cards come after the others and their tier is ignored. The ID
        // comes last, so different cards never tie.
        return std::tuple(-card.rarity, is_random, is_random ? 0 : card.tier, card.type, card.id);
    };
    return place(*a) < place(*b);
}

void UIRankUp::onDisabled() {
    _cur_league = _next_league;
    _rankup_product = false;
    engine::cancel(this, "SetEnableScreenButton");
    // Covers a window disabled in the middle of a skip, which would otherwise leave the whole game
    // running fast.
    TimeScaleControl::setScale(TimeScaleControl::global, 1);
    if (const auto shop = UIMenu_Button_Shop::instance()) shop->ShowEffect(true);
}

void UIRankUp::present(int from, int to) {
    _cur_league = from;
    _next_league = to;
    Check_N_Show();
}

void UIRankUp::showPage(int page, float longer) {
    showOnly(tr_page, page);
    showOnly(timeline, page);
    timeline.at(page)->setTime(0);
    timeline.at(page)->play();
    allowTap(false);
    // Taps open after the timeline's length plus the extra time: 2 s with 0.5 s more makes 2.5 s.
    engine::after(this, timeline.at(page)->length() + longer, "SetEnableScreenButton");
}

void UIRankUp::allowTap(bool allowed) {
    btn_screen->interactable = allowed;
    setShown(btn_screen, allowed);  // the area that skips lies behind it
    setShown(txt_continue, allowed);
}

void UIRankUp::celebrate(int number) {
    // Number 1 has no effect of its own. With eight effects, number 8 shows the one at index 7 and
    // the final effect too.
    if (number > 1 && number <= std::ssize(effects_league)) {
        setShown(effects_league[number - 1], true);
        setShown(tr_effect_final_league, number == std::ssize(effects_league));
    }
    SoundControl::PlayGroupSound("snd_ui_outgame.mfx_league_promoted", {}, 0.3f);
}

void UIRankUp::showUnlockedCards() {
    Rows<RefActor> actors;
    RefActor::GetActivationActors(actors);
    // Leaves only the cards that this very league unlocks, not those of the leagues below it.
    std::erase_if(actors, [this](const auto& actor) { return actor->unlock_league_ref_id != _next_league; });
    std::ranges::stable_sort(actors, CompareCard);
    unlock_card_list.clear();
    for (const auto& actor : actors) {
        const auto card = makeShared<CardItem>(actor->id, 1);
        card->card_state = 0;
        const auto item = unlock_card_list.add(item_source, contents_root);
        const auto slot = item->tr_face[1]->get<UIDeck_SlotRow_Item>();
        slot->Setup(card, {});
        showAll(std::array<Ref<Component>, 2>{slot->level, slot->txt_count}, false);
        // The pool already counts this item, so three cards get delays of 0.2, 0.1 and 0 s, and
        // the last one appears first.
        item->node()->below<ShowAnimation>(Inactive::count).at(0)->startDelay =
            0.1f * static_cast<float>(std::ssize(actors) - unlock_card_list.size());
        item->Init();
        showOnly(item->tr_face, 1);
    }
    setShown(part_unlock[1], !actors.empty());
    // The layout is rebuilt before scrolling back to the start, because the number of cards may
    // have changed its width.
    engine::rebuild(contents_root);
    sr_unlock_card_root->setHorizontalPosition(0);
}

void UIRankUp::showUnlockedMap(const RefLeague& reached) {
    Rows<RefMatchMap> known, maps;
    // Without a row for the old league, as after PrePareTutorial sets it to 0, nothing is known
    // and every playable map counts as new.
    if (const auto before = league::row<RefLeague>(_cur_league))
        before->pickPlayableMapList(GameConst::client_code_version, known);
    reached.pickPlayableMapList(GameConst::client_code_version, maps);
    std::erase_if(maps, [&](const auto& map) { return std::ranges::count(known, map) > 0; });
    setShown(part_unlock[0], !maps.empty());
    if (maps.empty()) return;
    // Only the first new map is shown, even if there are several.
    setSprite(img_league_map, maps.front()->icon);
    text_map_name->text = StringManager::GetMatchMapName(maps.front()->id);
}

void UIRankUp::showRewards(const RefLeague& reached) {
    constexpr int victory_chest = 2;
    txt_victory_reward_gold->text = league::victoryGoldText(reached.id);
    const auto growth = league::row<RefLeagueGrowthView>(
        RefLeagueGrowthView::makeKey(GameConst::LeagueGrowhViewType::match_reward_cardpack, reached.id));
    // The share is turned into a percentage: a param1 of 0.25 enters the text as 25.
    txt_match_reward_value->text = growth ? uiText("MILESTONE_LOOTBOX_VALUE_DESC", growth->param1 * 100) : "";
    if (const auto chest = league::row<RefCardPack>(victory_chest)) setSprite(img_match_reward, chest->icon);

    // Shows either the chest's image or the text for no reward, never both.
    const auto season_chest = league::row<RefCardPack>(reached.season_reward_id);
    setShown(img_season_reward, season_chest != nullptr);
    setShown(txt_no_season_reward, !season_chest);
    if (season_chest) setSprite(img_season_reward, season_chest->icon);
}

// Takes the ID by value and uses no window state, so it can outlast the hiding that started it.
Routine UIRankUp::offerPackage(int league_id) {
    co_await Seconds{0.5f};
    UIEventPackage::instance()->ShowLeaguePackage({league::row<RefLeaguePackage>(league_id)});
}

}  // namespace tarnhold
