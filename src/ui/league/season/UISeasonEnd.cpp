/*
 * Tells how the last season ended, page by page, from a stored snapshot and an optional reward
 * set. Reading the snapshot comes first, since it decides whether the window opens and whether it
 * has two or three pages. A tap finishes a running page or moves on from a finished one, and the
 * timeline's signals tell the two apart. The tap after the last page opens the chest if there is
 * one, and then the window closes and drops the rewards. Other screens watch is_product, so the
 * paths that give up must clear it.
 */
#include "ui/league/season/UISeasonEnd.h"

#include "engine/animation/Timeline.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/league/road/UISC_LeagueMilestone.h"
#include "ui/league/season/UISeasonEnd_CardItem.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UIShared.h"
#include "userdata/progress/SeasonProfileManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

// The pack that is shown for one that the server names.
int shownPackOf(int pack_id) {
    // A virtual row wins; without one the ID is shifted, so pack 7 becomes 30,000,007.
    const auto shown =
        firstRow<RefCardPackVirtual>([&](const auto& row) { return row.original_card_pack_ref_id == pack_id; });
    return shown ? shown->card_pack_ref_id : pack_id + UISeasonEnd::add_value_to_season_reward_virtual_id;
}

// Those that count at all, the highest first.
template <class T>
std::vector<T> rankedBy(std::vector<T> entries, int T::* count) {
    // Works on its own copy, so the snapshot keeps its order. Counts of 0, 4 and 9 leave 9, 4.
    std::erase_if(entries, [&](const T& entry) { return entry.*count <= 0; });
    std::ranges::stable_sort(entries, std::greater(), count);
    return entries;
}

}  // namespace

bool UIHeroItem_SeasonEnd::SetHeroData(int ref_id, int edge_level, int win_count) {
    const auto hero = league::row<RefActor>(ref_id);
    // Both rows are checked before anything is written, so a refused item keeps its old contents.
    if (!hero || !league::row<RefHonorHeroEdge>(edge_level)) return false;
    setSprite(icon_hero, hero->image);
    setSprite(ui_hero_edge, RefHonorHeroEdge::GetHeroEdge_FromLevel(edge_level)->hero_card_frame());
    txt_win_count->text = numberText(win_count);
    txt_name->text = StringManager::GetName(ref_id);
    return true;
}

void UISeasonEnd::InitUserData() {
    // The lobby may have asked for the end of the season in this very start.
    if (!userData().IsChangeSeason) is_product = false;
}

void UISeasonEnd::Show(const Shared<RewardDataSetForClient>& reward_info) {
    // Must be stored before Show, which reads the chest from it.
    _reward_info = reward_info;
    Show();
}

void UISeasonEnd::Show() {
    // Only a positive slot is tested for points. Clearing is_product here releases the screens
    // that wait for it.
    if (isOpen() || (slot_id > 0 && userData().league_record()->prev_season_max_point == 0))
        is_product = false;
    else
        begin();
}

void UISeasonEnd::ShowTest() {
    // Goes straight to begin, past the checks in Show. The slot holds for one reading only, as
    // readSeason puts last_season_slot back.
    slot_id = -1;
    begin();
}

void UISeasonEnd::OnBtnScreen() {
    // Once the last page is passed, further taps are ignored while the chest opens.
    if (_cur_step >= _step_end) return;
    if (!_end_ui_ani) return void(engine::start(this, skipPage()));
    // With three pages, taps lead to steps 1 and 2, and the third tap reaches _step_end and opens
    // the chest. The heroes and cards must be built before their page is shown.
    if (++_cur_step == 1) {
        showHeroesAndCards();
        SoundControl::PlayGroupSound("snd_ui_outgame.season_end_02");
    }
    _cur_step < _step_end ? showPage() : openChest();
}

void UISeasonEnd::OnAnimationProcess(int index) {
    constexpr int show_emblem = 1, show_items = 2, first_end = 10, last_end = 12;
    if (index == show_emblem) {
        league_icon->ShowIcon(true);
        // Number 1 has no effect, and number 3 shows the one at index 2.
        if (const int number = league::emblemNumber(_ref_league->icon); number > 1)
            showOnly(effects_league, number - 1);
    }
    if (index == show_items) showAll(std::array{tr_hero_contents_root, tr_card_contents_root}, true);
    // The signals from 10 to 12 all mean that the page has played, so the next tap moves on.
    if (index >= first_end && index <= last_end) _end_ui_ani = true;
}

void UISeasonEnd::begin() {
    _cur_step = 0;
    // Nothing has been shown yet at this point, so a failed reading leaves no half-open window.
    if (!readSeason()) {
        is_product = false;
        return;
    }
    showAll(effects_league, false);
    showAll(tr_page, false);
    btn_screen->interactable = true;
    UIWindow::Show();
    showPage();
    for (const char* sound : {"snd_ui_outgame.mfx_season_end", "snd_ui_outgame.season_end"})
        SoundControl::PlayGroupSound(sound, {}, 0.3f);
}

bool UISeasonEnd::readSeason() {
    // The exchange consumes the requested slot, and the next showing reads last_season_slot again.
    const auto snapshot = userData().season_profile_manager()->GetSnapShotData(
        league::ownId(), std::exchange(slot_id, last_season_slot), GameConst::Season::Type::League);
    // Gives null for a missing snapshot or one of another type, and the season is then not shown.
    _season_data = std::dynamic_pointer_cast<SnapShotData_League>(snapshot);
    _ref_league = _season_data ? RefLeague::GetLeagueID(_season_data->league_id) : nullptr;
    if (!_ref_league) return false;
    league_icon->Setup(_ref_league->icon);
    league_icon->ShowIcon(false);
    txt_league_name->text = _ref_league->name();
    txt_score->text = txt_score2->text = grouped(_season_data->league_point);
    // A league without a season reward has no third page.
    _step_end = _ref_league->season_reward_type != 0 ? 3 : 2;
    return readChest();
}

bool UISeasonEnd::readChest() {
    setShown(tr_reward, false);
    // No chest is a normal case and returns true; false stops the whole showing.
    if (!hasChest()) return true;
    const CardPackUnpackResultForClient& chest = _reward_info->array_card_pack_unpack_result.front();
    // Hands the event tokens to the chest's first data set. The write goes through a pointer, so
    // it is still there when openChest passes the rewards on.
    if (!_reward_info->array_reward_event_token.empty() && !chest.array_reward_data_set.empty())
        chest.array_reward_data_set.front()->array_reward_event_token = _reward_info->array_reward_event_token;
    if (_ref_league->season_reward_id == 0) return true;

    const auto pack = league::row<RefCardPack>(shownPackOf(chest.card_pack_ref_id));
    txt_reward_name->text = pack ? StringManager::GetCardPackName(pack->id) : "";
    // A pack that is unknown or has no name cancels the showing.
    if (txt_reward_name->text.empty()) return false;
    setSprite(icon_reward, pack->icon);
    setShown(tr_reward, true);
    return true;
}

bool UISeasonEnd::hasChest() const {
    return _reward_info && !_reward_info->array_card_pack_unpack_result.empty();
}

void UISeasonEnd::showPage() {
    const bool is_last = _cur_step == _step_end - 1;
    showOnly(tr_page, _cur_step);
    // Must follow showOnly, which has just hidden the second page on the last step.
    setShown(tr_page[1], _cur_step > 0);
    txt_page->text = formatText("{0}/{1}", _cur_step + 1, _step_end);
    setShown(icon_next_page, !is_last);
    if (is_last) {
        engine::start(this, bowOut(tr_card_contents_root));
        engine::start(this, bowOut(tr_hero_contents_root));
        SoundControl::PlayGroupSound("snd_ui_outgame.season_end_03");
        UIShared::instance()->Show(0, this);
    }
    // Cleared before the timeline plays, because its end signal sets the flag again.
    _end_ui_ani = false;
    timeline.at(_cur_step)->setTime(0);
    timeline.at(_cur_step)->play();
}

Routine UISeasonEnd::skipPage() {
    // Locked for half a second so that a quick second tap does not also leave the page just
    // skipped.
    btn_screen->interactable = false;
    timeline.at(_cur_step)->skipToEnd();
    co_await RealSeconds{0.5f};
    btn_screen->interactable = true;
}

void UISeasonEnd::showHeroesAndCards() {
    constexpr int heroes_shown = 3, cards_shown = 6;
    _array_hero_item.clear();
    _array_card_icon.clear();
    showAll(std::array{tr_hero_contents_root, tr_card_contents_root}, false);

    int wins = 0;
    for (const LeagueHero& hero : rankedBy(_season_data->league_hero, &LeagueHero::win)) {
        wins += hero.win;
        const int place = _array_hero_item.size();
        // Goes on rather than stopping, so the total counts heroes who are not shown: wins of 9,
        // 6, 4 and 2 show three heroes and a sum of 21.
        if (place == heroes_shown) continue;
        const auto item = _array_hero_item.add(hero_item_source, tr_hero_contents_root);
        item->SetHeroData(hero.actor, hero.edge, hero.win);
        engine::start(this, reveal(item->node(), place));
    }
    txt_season_win_count->text = numberText(wins);

    const auto cards = rankedBy(_season_data->league_cardList, &LeagueCardList::use_count);
    for (int place = 0; place < cards_shown; ++place) {
        const auto item = _array_card_icon.add(card_item_source, tr_card_contents_root);
        // All six places are filled, and those beyond the list are set up with no card.
        item->Setup(place < std::ssize(cards) ? league::row<RefActor>(cards[place].actor) : nullptr);
        engine::start(this, reveal(item->node(), place));
    }
}

Routine UISeasonEnd::reveal(Ref<Node> item, int place) {
    const auto show = [item](bool shown) {
        item->get<Animator>()->setEnabled(shown);
        showAll(item->children(), shown);
    };
    // Hides the children and not the item itself, which must stay active for the wait below to
    // end. That wait lasts until the holder is shown, so the delays count from then: place 2
    // appears 0.16 s later at the default anim_delay.
    show(false);
    while (!item->activeInScene()) co_await NextFrame{};
    co_await Seconds{anim_delay * static_cast<float>(place)};
    show(true);
}

Routine UISeasonEnd::bowOut(Ref<Node> holder) {
    for (int place = 0; const Ref<Node>& item : holder->children()) {
        fire(item->get<Animator>(), "out");
        // The pauses grow with the place: at the default anim_delay, 0, 0.008 and 0.016 s follow
        // the first three items.
        co_await Seconds{anim_delay * static_cast<float>(place++) * 0.1f};
    }
}

void UISeasonEnd::openChest() {
    is_product = false;
    // The callback may come after this window is gone, so it is tied to its lifetime. If there is
    // no chest, or the pack screen returns false, the window closes at once.
    const auto closed = whileAlive(this, [this] { close(); });
    if (!hasChest() ||
        !UINewOpenCardPack::instance()->ShowOpenSeasonRewawrdPack(_ref_league->season_reward_id, _reward_info, closed))
        close();
}

void UISeasonEnd::close() {
    showAll(effects_league, false);
    Hide();
    // Dropped so that a later Show without a reward set does not offer this chest again.
    _reward_info = nullptr;
    UIShared::instance()->Hide();
    if (const auto gauge = UIMainBattle3::instance()->shortcut_leauge) gauge->Refresh();
}

}  // namespace tarnhold
