/*
 * Draws challenge records by hero, with time, rank and the cards used, and opens the window that
 * holds them. SetUp and EmptyData both pass through show, which switches a row between its record
 * and its empty mark. The window starts with both season records empty, and opens only for a
 * profile that is not null.
 */
#include "ui/modes/challenge/UIChallengeProfile.h"

#include <algorithm>

#include "core/constants/PresentationConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefLeague.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/modes/ModeKit.h"
#include "userdata/progress/SeasonProfileManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIChallengeProfileHeroItem::SetUp(const SnapShotData_Challenge& record) {
    constexpr int rank_suffix_size = 10;
    constexpr std::array always_dealt{1, 407};
    // A time or rank of -1 means no record; the hero is still shown, with the empty mark.
    if (record.challenge_time == -1 || record.challenge_rank == -1) return EmptyData(record.challenge_hero.actor);
    show(record.challenge_hero.actor, true);
    txt_score->text = StringManager::MakeTimeString_FromFrame(record.challenge_time);
    txt_rank->text = RefLeague::GetChampionsLeaguePointString(rank_suffix_size, record.challenge_rank);
    int shown = 0;
    for (const int id : record.challenge_cardlist) {
        // Cards 1 and 407 get no icon. shown advances only for cards that do, so the icons leave
        // no gaps.
        if (std::ranges::count(always_dealt, id)) continue;
        const auto card = RefActor::GetActor(id);
        // One card without an actor row turns the whole record into an empty one, undoing the show
        // above.
        if (!card) return EmptyData(-1);
        setSprite(array_unit_icon.take(shown++, source_card_icon, card_icon_root), card->icon);
    }
    // Icons are reused between calls: after eight cards, a record of six hides the last two.
    array_unit_icon.hideFrom(shown);
}

void UIChallengeProfileHeroItem::EmptyData(int hero) {
    show(hero, false);
}

void UIChallengeProfileHeroItem::show(int hero, bool has_record) {
    hero_id = hero;
    const auto actor = RefActor::GetActor(hero);
    setShown(img_hero, actor != nullptr);
    if (actor) setSprite(img_hero, actor->icon);
    setShown(empty_mark, !has_record);
    setShown(txt_score, has_record);
    setShown(txt_rank, has_record);
    setShown(card_icon_root, has_record);
}

void UIChallengeProfileHeroItem::PlayFrameAni() {
    hero_edge->OnEdgeAnimation();
}

bool UIChallengeProfile::CompareHero(int hero_a, int hero_b) {
    // Pairs compare by league first and by id on a tie: of two heroes from one league, 10 comes
    // before 12. Both ids need an actor row, since the result is dereferenced.
    const auto place = [](int hero) { return std::pair(RefActor::GetActor(hero)->unlock_league_ref_id, hero); };
    return place(hero_a) < place(hero_b);
}

void UIChallengeProfile::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_hero_item, false);
    for (const auto& record : season_records) record->EmptyData(-1);
}

void UIChallengeProfile::Show(const Shared<Profile>& profile) {
    if (!profile) return;
    SoundControl::PlayUISound(Const::UISound_Deck);
    Setup(profile);
    UIBase::Show();
    // Played once the window is open.
    for (const auto& record : season_records) record->PlayFrameAni();
}

}  // namespace tarnhold
