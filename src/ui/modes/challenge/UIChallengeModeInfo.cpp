/*
 * Runs the challenge's main screen: boss, entry price, best time, top rankers and rewards for time
 * played. Show draws what is already known, then asks the server for the season, and the start
 * button stays hidden until that answer is processed. A routine renews the remaining time and the
 * rankers every minute. Two flags decide whether the screen may be hidden: _dont_disable keeps it
 * in place, and _covered tells a screen laid over it from a match.
 */
#include "ui/modes/challenge/UIChallengeModeInfo.h"

#include <limits>

#include "core/codec/MsgPackMessage.h"
#include "core/constants/PresentationConst.h"
#include "core/time/FrameTime.h"
#include "net/api/HttpClient.h"
#include "net/wire/ClientSyncData.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefChallengeMode.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/challenge/Challenge_Extention.h"
#include "ui/modes/challenge/UIChellengeModeRank.h"
#include "ui/modes/challenge/UIChellengeModeSeason_Info.h"
#include "ui/modes/challenge/UIGauge_Board.h"
#include "ui/modes/practice/UIStoryPage.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/skins/SkinManager_Client.h"
#include "userdata/social/Ranker.h"

namespace tarnhold {

namespace {

constexpr int top_rankers = 5;

const UserChallengeMode& playersChallenge() {
    return *userData().challenge_mode_data_manager()->user_challenge_mode;
}

int entryPaymentType() {
    return RefChallengeModeConfig::GetValueInt(GameConst::ChallengeMode::Config::payment_type);
}

float entryPrice() {
    return RefChallengeModeConfig::GetValue(GameConst::ChallengeMode::Config::payment_amount);
}

}  // namespace

// Splits frames into minutes and seconds with tenths. At 20 frames a second, 1500 frames are one
// minute of 1200 and a rest of 300, which is 15 seconds: "1:15.0".
std::string UIChallengeModeInfo::timeText(std::int64_t frames) {
    constexpr int a_minute = 60 * FrameTime::per_second;
    return formatText("{0}:{1:00.0}", frames / a_minute,
                      static_cast<double>(frames % a_minute) / FrameTime::per_second);
}

void UIChallengeModeInfo::InitUserData() {
    _current_boss = RefChallengeActor::GetRefactor(modes::challenge_boss);
    _challenge_need_league = RefChallengeModeConfig::GetValueInt(GameConst::ChallengeMode::Config::need_league_level);
    _dont_disable = _covered = false;
}

void UIChallengeModeInfo::Show() {
    uncover();  // it drops the last snapshot
    // Taken only while the screen is closed, so that it does not picture itself.
    if (!isOpen()) background->SnapScreen();
    background->RefreshColor();
    updateUserRecord();
    refreshSeason();
    UIBase::Show();
    // Without this, each Show would leave one more endless routine sending requests.
    _refreshing.stop();
    _refreshing = start(this, refreshEachMinute());
    hero_edge->OnEdgeAnimation();
    SoundControl::PlayUISound(Const::UISound_Deck);
}

// Does nothing while _dont_disable is set, so whoever really means to close must call uncover
// first.
void UIChallengeModeInfo::Hide() {
    if (!_dont_disable) UIBase::Hide();
}

// Another screen comes on top. Both flags are set so that onEnabled leaves the return to
// ComeBackTurnOn, and the popup's own opening and closing is off until uncover.
void UIChallengeModeInfo::PushTurnOn() {
    SetDontDisable();
    _covered = true;
    popup_animation()->auto_open_n_close = false;
    UIBase::PushTurnOn();
}

void UIChallengeModeInfo::ComeBackTurnOn() {
    UIBase::ComeBackTurnOn();
    uncover();
    hero_edge->OnEdgeAnimation();
}

// Back after its match.
void UIChallengeModeInfo::onEnabled() {
    // Without _dont_disable this is a plain opening, which Show fills itself; with _covered,
    // ComeBackTurnOn handles the return. What remains is the case where SetDontDisable alone was
    // called.
    if (!_dont_disable || _covered) return;
    uncover();
    updateUserRecord();
    refreshSeason();
}

void UIChallengeModeInfo::SetDontDisable() {
    _dont_disable = true;
    background->SetDontDisable();
}

// Undoes both SetDontDisable and PushTurnOn, so each way back to the normal state ends here.
void UIChallengeModeInfo::uncover() {
    _dont_disable = _covered = false;
    background->SetDisable();
    popup_animation()->auto_open_n_close = true;
}

// The order matters: RefreshRewardInfo dereferences SeasonBestData, and requestRankers asks for
// this_season_hero_id, so both are set before anything is drawn.
void UIChallengeModeInfo::updateUserRecord() {
    SeasonBestData = userData().challenge_mode_data_manager()->GetSeasonData();
    // An empty record stands in when the season has none, so the readers need no null test.
    if (!SeasonBestData) SeasonBestData = makeShared<UserChallengeModeRecordSeason>();
    this_season_hero_id = playersChallenge().season_hero;
    showBoss();
    showEntry();
    showSeasonTime();
    RefreshRewardInfo();
    const std::int64_t best = SeasonBestData->season_best_match_time;
    txt_best_time->text = best > 0 ? timeText(best) : "-";
    if (const auto hero = RefActor::GetActor(this_season_hero_id)) setSprite(img_season_hero, hero->icon);
    hero_edge->Setup(userData().honor_system_manager()->GetHeroEdge(this_season_hero_id));
    requestRankers();
}

void UIChallengeModeInfo::showBoss() {
    const auto power = RefActorBasePower::Get(*_current_boss, _current_boss->tier, 1, true);
    setSprite(img_boss, _current_boss->image);
    txt_boss_name->text = StringManager::GetName(_current_boss->id);
    txt_boss_skill->text =
        StringManager::format(StringManager::GetSkillDesc(_current_boss->id), {numberText(power->param1, "#%")});
}

// A run under way hides both amounts. Otherwise one shows: the free entries if at least one is
// left, else the price.
void UIChallengeModeInfo::showEntry() {
    const int free_entries = playersChallenge().season_play_free_count;
    const bool under_way = playersChallenge().status_mode != 0;
    txt_button_title->text = uiText(under_way ? "MODE_CHALLENGE_CONTINUE" : "MODE_CHALLENGE_START");
    // The title sits at height 0 when no amount is shown and at 14 when one is.
    txt_button_title->node()->setPosition({txt_button_title->node()->position().x, under_way ? 0.0f : 14.0f, 0});
    amount_displays[0]->setActive(!under_way && free_entries < 1);
    amount_displays[1]->setActive(!under_way && free_entries >= 1);
    Icons::GetPaymentIcon(entryPaymentType(), 0, into(img_payment));
    txt_cost->text = numberText(entryPrice());
    txt_free_count->text =
        formatText("{0} / {1}", free_entries,
                   RefChallengeModeConfig::GetValueInt(GameConst::ChallengeMode::Config::season_free_enter_count));
    // The league bars only a new run; one already under way can be continued.
    setShown(tr_lock, !under_way && isBelowItsLeague());
    txt_lock->text = uiText("CARD_INFO_NOT_LOCK_DESC", StringManager::GetLeagueName(_challenge_need_league));
}

// Compares league ids as numbers, so a higher league must have a higher id. The needed league
// itself is enough.
bool UIChallengeModeInfo::isBelowItsLeague() const {
    return userData().league()->total_season_max_league_ref_id < _challenge_need_league;
}

void UIChallengeModeInfo::showSeasonTime() {
    txt_season_remain->text =
        uiText("LEAGUE_SEASON_REMAIN", StringManager::MakeTimeSpanString(userData().RemainNextChellengeSeasonTime()));
}

// No run starts before the server has said which season it is.
void UIChallengeModeInfo::refreshSeason() {
    setShown(btn_start, false);
    HttpClient::RefreshTimeBasedContent(
        GameConst::TimeBasedContentType::challenge_season_seq, whileAlive(this, [this](const MsgPackMessage& answer) {
            // If processing fails, the start button stays hidden until refreshSeason runs again.
            if (!userData().PostProcess(answer)) return;
            // Stored before showSeasonTime below, which reads the remaining time from the user
            // data.
            userData().RamainTickToChangeChellengeSeason = answer.getLong("remain_time");
            userData().NextSeasonTimeRenew_Chellenge();
            // Processing the answer can bring in a new season's hero. The whole record is redrawn
            // only then, since the calls below cover the time and the entry.
            if (this_season_hero_id != playersChallenge().season_hero) updateUserRecord();
            UISeasonEndChallenge::instance()->showIfOver(answer);
            showSeasonTime();
            showEntry();
            // Also undoes the disabling in OnBtnStartChallenge, so a player who comes back from
            // the match can press it again.
            btn_start->interactable = true;
            setShown(btn_start, true);
        }));
}

void UIChallengeModeInfo::RefreshRewardInfo() {
    // The board takes an int while the record may hold more, so the value is held within 0 and the
    // largest int before the cast.
    const auto played =
        std::clamp<std::int64_t>(SeasonBestData->season_play_time_acc, 0, std::numeric_limits<int>::max());
    txt_acc_time->text = played < 1 ? "-" : timeText(played);
    reward_board->Setup(
        Challenge_Extention::GetAccTimeRewards(playersChallenge().season_year, playersChallenge().season_seq),
        [this](Ref<UIGauge_RewardItem> item) { GetReward(item); }, static_cast<int>(played));
}

// Fetches the top rankers and the player's own rank for the current hero. The answer is dropped if
// the screen is gone by then.
void UIChallengeModeInfo::requestRankers() {
    HttpClient::RankingPoint(0, top_rankers, GameConst::Ranking::Type::User::challenge, this_season_hero_id,
                             whileAlive(this, [this](const MsgPackMessage& answer) {
                                 if (answer.succeeded()) {
                                     const auto rankers = ClientSyncData::GetSyncDataMulti<Ranker>("ranking", answer);
                                     // Without a ranking list the rank, the rows and
                                     // user_score_update all stay as they were.
                                     if (!rankers) return;
                                     my_rank = static_cast<int>(answer.getLong("rank"));
                                     txt_my_rank->text = my_rank > 0 ? numberText(my_rank) : "-";
                                     RefreshRankItmes(*rankers);
                                 }
                                 // Cleared after a failed answer too, so it tells that the wait is
                                 // over, not that rankers arrived.
                                 user_score_update = false;
                             }));
}

void UIChallengeModeInfo::RefreshRankItmes(const std::vector<Shared<Ranker>>& rankers) {
    // Stops at the end of the shorter list or at the first null ranker; the slots after that are
    // not touched.
    for (std::size_t place = 0; place < std::min(rank_items.size(), rankers.size()) && rankers[place]; ++place)
        rank_items[place]->Setup(rankers[place], frame_font_size);
    // Setup activates its slot, so the first slot tells whether there is a ranker on view.
    // rank_items must not be empty.
    setShown(txt_no_rankers, !rank_items.front()->node()->active());
}

Routine UIChallengeModeInfo::refreshEachMinute() {
    for (;;) {
        // Waits first, because Show has just drawn the time and asked for the rankers.
        co_await Seconds{60};
        showSeasonTime();
        requestRankers();
    }
}

void UIChallengeModeInfo::GetReward(Ref<UIGauge_RewardItem> item) {
    namespace Reward = GameConst::RewardType;
    const RefChallengeModeAccTimeReward& row = *item->ref_challenge_acc_data();
    int type = row.reward_type_0, ref_id = row.reward_ref_id_0, amount = row.reward_amount_0;
    // A skin the player already owns is shown as its worth in cash: if its discount amount is 300,
    // the popup flies 300 cash instead of the skin. This changes only what is displayed, as the
    // request below names no reward type or amount.
    if (const auto skin = type == Reward::skin ? SkinManager_Client::instance()->GetSkinInfoToID(ref_id) : nullptr;
        skin && SkinManager_Client::CheckPossession(ref_id))
        std::tie(type, ref_id, amount) = std::tuple(Reward::cash, 0, toInt32(skin->discount_payment_amount()));

    // Captures by value, because the answer comes after this method has returned and its locals
    // are gone.
    const auto show = [=](const MsgPackMessage& answer) {
        // The reward popup ends later still, and the item may be gone by then. Its state is read
        // again only at that point.
        const auto refresh = whileAlive(item, [item] {
            item->RefreshState();
            item->SetAniTrigger(true);
        });
        UIRewardRoot::Show({type, ref_id, amount, item->img_reward->node()}, 1, true,
                           {.rewards = rewardsOf(answer), .end = refresh});
    };
    // The server is told which reward is meant by its play-time threshold alone.
    HttpClient::ChallengeMode_GetSeasonAccPlayTimeReward(row.season_acc_play_time,
                                                         underLockAndIndicator(item, {.then = show}));
}

void UIChallengeModeInfo::OnBtnMatchStart() {
    if (playersChallenge().status_mode != 0)
        onBtnContinueChallenge();
    else
        OnBtnStartChallenge();
}

void UIChallengeModeInfo::OnBtnStartChallenge() {
    if (isBelowItsLeague())
        return warn("CARD_INFO_NOT_LOCK_DESC", StringManager::GetLeagueName(_challenge_need_league));
    const UserGameData& purse = *userData().game_data();
    // Type 0 stands for a free entry and matches neither currency, so both balance tests are
    // passed over.
    const int pays_with = playersChallenge().season_play_free_count < 1 ? entryPaymentType() : 0;
    if (pays_with == GameConst::RewardType::gold && purse.gold < entryPrice()) {
        UIPopupRoot::SpawnnotEnoughGold();
    } else if (pays_with == GameConst::RewardType::cash && purse.Cash() < entryPrice()) {
        UIPopupRoot::SpawnNotEnoughRuby();
    } else {
        // Stops a second press from starting another entry; refreshSeason enables the button
        // again.
        btn_start->interactable = false;
        UISelectCardDeck::instance()->Show();
    }
}

// With a finished deck that screen starts the match at once.
void UIChallengeModeInfo::onBtnContinueChallenge() {
    UISelectCardDeck::instance()->Show();
}

void UIChallengeModeInfo::OnBtnSeasonInfo() {
    UIChellengeModeSeason_Info::instance()->Show();
    // Keeps this screen in place beneath the one just shown, until ComeBackTurnOn.
    PushTurnOn();
}

void UIChallengeModeInfo::OnBtnRankDetail() {
    UIChellengeModeRank::instance()->Show();
    PushTurnOn();
}

void UIChallengeModeInfo::OnBtnStory() {
    UIStoryPage::instance()->Setup_text(uiText("MODE_CHALLENGE_TITLE"), uiText("MODE_CHALLENGE_DETAIL_1"), -1);
    UIStoryPage::instance()->Show();
    PushTurnOn();
}

void UIChallengeModeInfo::OnBtnClose() {
    // Has to come before Hide, which returns without effect while _dont_disable is set.
    uncover();
    TurnOnManager::Show_UI();
    Hide();
}

}  // namespace tarnhold
