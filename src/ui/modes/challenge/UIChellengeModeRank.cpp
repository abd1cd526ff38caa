/*
 * Pages through the challenge ranking for the season's hero and opens a description for a chosen
 * row. requestPage asks for the next ranks and takePage appends them, while the list's cells fetch
 * their ranker by index as they scroll into use. _net_call allows one page request at a time, and
 * onFrame starts over from the first rank when the held pages are out of date. One description is
 * open at most, tracked by current_slot and current_desc, which are set and cleared together.
 */
#include "ui/modes/challenge/UIChellengeModeRank.h"

#include <algorithm>

#include "core/codec/MsgPackMessage.h"
#include "core/constants/PresentationConst.h"
#include "core/time/FrameTime.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "net/wire/ApiRecords.h"
#include "net/wire/ClientSyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/text/RefCountryName.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIChellengeModeRank_Desc.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ChallengeBestMatchManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/social/Ranker.h"

namespace tarnhold {

// A null ranker gives a placeholder row: a dash for the rank, a time of zero, and no name or
// country.
void UIChellengeModeRank_Slot::Setup(const Shared<Ranker>& ranker, int text_size) {
    constexpr int honoured_places = 3;
    _ranker = ranker;
    constexpr int a_second = FrameTime::per_second;
    const int frames = ranker ? ranker->point : 0;
    const bool honoured = ranker && ranker->rank >= 1 && ranker->rank <= honoured_places;
    txt_rank->text = ranker ? numberText(ranker->rank) : "-";
    // At 20 frames a second, 1510 frames are 75 seconds and 10 frames over: 1:15, followed by the
    // fraction 0.5 in its own text size.
    txt_clear_time->text =
        formatText("{0}:{1:D2}<size={3}>{2:.0}</size>", frames / a_second / 60, frames / a_second % 60,
                   static_cast<double>(frames % a_second) / a_second, text_size);
    // Ranks 1 to 3 take bases 0 to 2 and a shield; the rest share base 3.
    Icons::GetRankingBase(honoured ? ranker->rank - 1 : honoured_places, into(img_base));
    setShown(img_rank_shield, honoured);
    if (honoured) Icons::GetRankingShield(ranker->rank - 1, into(img_rank_shield));
    setShown(txt_name, ranker != nullptr);
    setShown(txt_country, ranker != nullptr);
    if (ranker) {
        // The name is the player's own text, so it goes through literal and not straight into a
        // text that may read markup.
        txt_name->text = engine::literal(ranker->name);
        txt_country->text = RefCountryName::GetName(ranker->cc);
    }
    // A reused cell may have been hidden by ScrollCellIndex for an index past the end.
    node()->setActive(true);
}

void UIChellengeModeRank_Slot::SetupClickEvent(std::function<void()> action) {
    if (btn_desc && action) setOnlyClick(btn_desc, std::move(action));
}

void UIChellengeModeRank_Slot::ScrollCellIndex(int index) {
    const auto ranker = UIChellengeModeRank::instance()->GetRanker(index);
    if (!ranker) return node()->setActive(false);
    Setup(ranker, UIChellengeModeRank::slot_frame_font_size);
    // The cell serves many ranks in turn, so the ranker is not captured; OnClickSlotItem reads it
    // from the slot when clicked.
    SetupClickEvent([this] { UIChellengeModeRank::instance()->OnClickSlotItem(this, challenge_desc); });
}

void UIChallengeModeRank_Owner::ScrollCellIndex(int index) {
    desc_item->ResetReplay();
    // Without a description the slot's clicks would be ignored by OnClickSlotItem.
    slot_item->challenge_desc = desc_item;
    slot_item->ScrollCellIndex(index);
    node()->setActive(slot_item->node()->active());
}

void UIChellengeModeRank::InitUserData() {
    list->scrolledByHand.add(Ref(this), 0, [this] { OnMoveScroll(); });
    _replay_version = RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision_Mistrock);
    _net_call = false;
    AllRefreshTime();
}

void UIChellengeModeRank::Show() {
    background->SnapScreen();
    const int hero_id = UIChallengeModeInfo::instance()->this_season_hero_id;
    // The ranking belongs to one hero, so a new season's hero calls for a refresh. exchange stores
    // the new id and compares the old one in one step.
    if (std::exchange(_current_hero_id, hero_id) != hero_id) AllRefreshTime();
    setShown(img_loading, false);
    if (const auto hero = RefActor::GetActor(_current_hero_id)) {
        txt_title->text = uiText("MODE_CHALLENGE_RANK_TITLE", hero->GetName());
        setSprite(img_hero, hero->icon);
    }
    UIBase::Show();
    if (rankerCount() == 0) AllRefreshTime();
    // Asks at once if the list is due, without waiting for the next frame.
    onFrame();
    SoundControl::PlayUISound(Const::UISound_Deck);
}

void UIChellengeModeRank::Hide() {
    closeDescription();
    modes::resetCloseTween(*this);
    UIBase::Hide();
}

void UIChellengeModeRank::onFrame() {
    if (_net_call || engine::now() < rankers_info.next_update_itme) return;
    // Emptied before the request, which starts at the current count and so asks from the first
    // rank again.
    rankers_info._list_rankers.clear();
    requestPage();
}

Shared<Ranker> UIChellengeModeRank::GetRanker(int index) const {
    return index >= 0 && index < rankerCount() ? rankers_info._list_rankers[index] : nullptr;
}

void UIChellengeModeRank::OnMoveScroll() {
    // A position of 1 or more is the end of the list, where the next page is wanted.
    if (!_net_call && list->verticalPosition() >= 1) requestPage();
}

// Both bounds are inclusive: with 40 rankers held and pages of 20, it asks for 40 to 59. At
// show_max_rank it stops before touching _net_call, which only an answer would clear.
void UIChellengeModeRank::requestPage() {
    if (rankerCount() >= show_max_rank) return;
    setShown(img_loading, true);
    _net_call = true;
    HttpClient::RankingPoint(rankerCount(), rankerCount() + rank_cout_per_request - 1,
                             GameConst::Ranking::Type::User::challenge, _current_hero_id,
                             whileAlive(this, [this](const MsgPackMessage& answer) { takePage(answer); }));
}

void UIChellengeModeRank::takePage(const MsgPackMessage& answer) {
    constexpr double seconds_fresh = 30;
    // Cleared before the test for failure, or a failed answer would block later requests.
    _net_call = false;
    setShown(img_loading, false);
    if (answer.failed()) return AllRefreshTime();
    // Rounds down to the start of a page: with 45 held and pages of 20 the offset is 40, so the
    // refilled list opens near the new rows and not at the top. Both values must be taken before
    // the page is appended.
    const int held = rankerCount(), loop_offset = held / rank_cout_per_request * rank_cout_per_request;
    if (const auto page = ClientSyncData::GetSyncDataMulti<Ranker>("ranking", answer))
        std::ranges::copy(*page, std::back_inserter(rankers_info._list_rankers));
    // Each page that arrives renews the 30 seconds for the whole list, so it does not start over
    // while the player keeps paging.
    rankers_info.next_update_itme = engine::now() + seconds_fresh;

    if (held == 0 || rankerCount() > held) {  // else the player looks at its end
        // Refilling hands the cells to other ranks, so an open description would end up under the
        // wrong one.
        closeDescription();
        list->totalCount = rankerCount();
        list->RefillCells(loop_offset);
    }
    setShown(txt_empty, rankerCount() == 0);

    const auto challenge = UIChallengeModeInfo::instance();
    txt_my_name->text = engine::literal(userData().game_data()->name);
    // Both texts are copied from the challenge screen, which formats them, dash included.
    txt_my_rank->text = challenge->txt_my_rank->text;
    txt_my_best_time->text = challenge->txt_best_time->text;
    challenge->my_rank = static_cast<int>(answer.getLong("rank"));
}

void UIChellengeModeRank::OnClickSlotItem(Ref<UIChellengeModeRank_Slot> slot, Ref<UIChellengeModeRank_Desc> desc) {
    if (!slot || !desc) return;
    // Read before closeDescription clears current_slot. This makes a second click on the same row
    // close its description and open nothing.
    const bool was_open = slot == current_slot && desc->node()->active();
    closeDescription();
    if (was_open) return;
    current_slot = slot;
    current_desc = desc;
    const Shared<Ranker> ranker = slot->user_ranker();
    ChallengeBestMatchManager::instance()->GetBestMatch(
        _current_hero_id, ranker->user_id, ranker->point,
        whileAlive(this, [this, ranker](const Shared<ChallengeModeBestMatch>& match) {
            // While the match was loading the player may have closed the row or chosen another, or
            // scrolling may have given the slot a different ranker. The answer counts only if the
            // slot still holds the ranker asked for.
            if (!current_slot || current_slot->user_ranker() != ranker) return;
            if (current_desc->Setup(match, ranker)) return current_desc->Show();
            // Setup refused the match, so nothing opens and the row is forgotten; the next click
            // on it asks again.
            current_slot = nullptr;
            current_desc = nullptr;
        }));
}

void UIChellengeModeRank::closeDescription() {
    current_slot = nullptr;
    // Clears current_desc before calling Hide, so a call that came back here would find nothing
    // left to close.
    if (const auto desc = std::exchange(current_desc, nullptr)) desc->Hide();
}

void UIChellengeModeRank::OnBtnClose() {
    Hide();
    TurnOnManager::Show_UI();
}

}  // namespace tarnhold
