/*
 * Shows the result of the last challenge season: the hero, the deck, the rank and its reward. The
 * contents are filled at once, but the window waits in a routine until the lobby is free and the
 * league's own season end is over. A missing or unusable record still shows the window, with only
 * the description. The intro can be sped up through the global time scale, which the timeline's
 * signal or disabling the window returns to 1.
 */
#include "ui/league/season/UISeasonEndChallenge.h"

#include "core/codec/MsgPackMessage.h"
#include "core/constants/NetConst.h"
#include "refdata/modes/RefChallengeMode.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/progress/SeasonProfileManager.h"

namespace tarnhold {

bool UISeasonEndChallengeHeroItem::SetUp(const SnapShotData_Challenge& data) {
    const auto hero = league::row<RefActor>(data.challenge_hero.actor);
    // Only an unknown hero fails. A rank without a reward still counts as a record, as the result
    // of SetRewardInfo is not passed on.
    if (!hero) return false;
    setSprite(hero_icon, hero->icon);
    txt_score->text = StringManager::MakeTimeString_FromFrame(data.challenge_time);
    SetRewardInfo(data.challenge_rank);
    return true;
}

bool UISeasonEndChallengeHeroItem::SetRewardInfo(int rank) {
    txt_rank->text = RefLeague::GetChampionsLeaguePointString(21, rank);
    // Takes the first row whose cutline reaches the rank, so the order of the rows matters: with
    // 1, 10 and 100, rank 7 gets the row of 10.
    const auto reward = firstRow<RefChallengeModeSeasonRewards>(
        [&](const auto& row) { return row.cutline >= static_cast<float>(rank); });
    setShown(txt_reward, reward != nullptr);  // what a share of all ranks gets is only in the mail
    setShown(reward_icon, reward != nullptr);
    if (!reward) return false;
    txt_reward->text = grouped(reward->reward_amount);
    Icons::GetPaymentIcon(reward->reward_type, 0, into(reward_icon));
    return true;
}

void UISeasonEndChallenge::InitSingleton() {
    UIWindow::InitSingleton();
    // Kept because fill moves the description, and a later showing with a record must find its
    // place again.
    _desc_place = tr_reward_desc->position();
}

void UISeasonEndChallenge::Show() {
    if (isOpen()) {
        is_product = false;
        return;
    }
    fill();
    // Runs on the engine's root because this window is not shown yet.
    engine::start(engine::root(), appear());
}

void UISeasonEndChallenge::showIfOver(const MsgPackMessage& answer) {
    // Only the key's presence counts; its value is not read.
    if (answer.contains(NetConst::Message_PrevSeasonSequence)) Show();
}

void UISeasonEndChallenge::OnBtnSkip() {
    TimeScaleControl::setScale(TimeScaleControl::global, 100);
    setShown(btn_skip, false);
}

void UISeasonEndChallenge::OnAnimationProcess(int index) {
    if (index != 1) return;
    btn_screen->interactable = true;
    setShown(btn_skip, false);
    // Called directly to bring time back to normal speed; the window stays open.
    onDisabled();
}

void UISeasonEndChallenge::OnBtnScreen() {
    is_product = false;
    Hide();
}

void UISeasonEndChallenge::onDisabled() {
    TimeScaleControl::setScale(TimeScaleControl::global, 1);
}

void UISeasonEndChallenge::fill() {
    constexpr float desc_height_alone = -109;
    const auto snapshot = userData().season_profile_manager()->GetSnapShotData(
        league::ownId(), std::exchange(slot_id, 2), GameConst::Season::Type::ChallengeMode);
    const auto record = std::dynamic_pointer_cast<SnapShotData_Challenge>(snapshot);
    // The deck is tried first, then the hero, and either one failing counts as no record. The
    // hero's part is then hidden and the description moves to its height for standing alone.
    const bool has_record = record && SetUseCardDeck(record->challenge_cardlist) && challege_hero->SetUp(*record);
    setShown(tr_hero_root, has_record);
    tr_reward_desc->setPosition({_desc_place.x, has_record ? _desc_place.y : desc_height_alone, _desc_place.z});
    if (!has_record) is_product = false;
}

bool UISeasonEndChallenge::SetUseCardDeck(const std::vector<int>& cards) {
    array_unit_icon.clear();
    for (const int id : cards) {
        const auto card = league::row<RefActor>(id);
        // One unknown card or one hero in the list rejects the whole deck.
        if (!card || league::isHero(*card)) return false;
        setSprite(array_unit_icon.add(unit_icon_source, unit_icon_root), card->icon);
    }
    return true;
}

Routine UISeasonEndChallenge::appear() {
    const auto isLobbyFree = [] {
        // Besides a season end that is open or due, the check at login also holds this window
        // back.
        const bool is_league_first = UISeasonEnd::isShown() || UISeasonEnd::instance()->is_product ||
                                     UIMain::instance()->CheckSeasonEndWhenLogin();
        return UIMain::isShown() && !UIMain::isMatchNear() && !UIRankUp::isShown() && !is_league_first;
    };
    while (!isLobbyFree()) co_await Seconds{0.1f};

    // The screen is captured before the window opens, so the window is not in its own background.
    background->SnapScreen();
    background->color = {0.58f, 0.58f, 0.58f, 1};
    btn_screen->interactable = false;
    setShown(btn_skip, true);
    UIWindow::Show();
    SoundControl::PlayUISound_WithDownVolumeBGM(Const::UISound_League_Promoted, 0.3f);
    co_await Seconds{2};
    // Opens the screen for taps even if the timeline's signal has not come by then.
    btn_screen->interactable = true;
}

}  // namespace tarnhold
