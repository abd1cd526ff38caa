/*
 * Declares a record row for one hero and the window that shows two of them, one per season. A row
 * is either filled or marked empty, and it keeps its card icons in a pool for reuse. The window is
 * opened with the profile of the player to show.
 */
#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct Profile;
struct SnapShotData_Challenge;

// A record of the challenge with one hero.
class UIChallengeProfileHeroItem : public Component {
public:
    Ref<Image> img_hero, source_card_icon;
    Ref<Text> txt_score, txt_rank;
    Ref<Node> empty_mark, card_icon_root;
    Ref<UICardHeroEdge> hero_edge;
    // -1 until a hero is set.
    int hero_id = -1;

    void SetUp(const SnapShotData_Challenge& record);
    // An id without an actor row hides the portrait as well.
    void EmptyData(int hero);
    void PlayFrameAni();

    FIELDS(UIChallengeProfileHeroItem, img_hero, source_card_icon, txt_score, txt_rank, empty_mark, card_icon_root,
           hero_edge)

private:
    // The one place that switches visibility, so the empty mark and the record's fields do not
    // appear together.
    void show(int hero, bool has_record);

    // Copies of source_card_icon; those a shorter record does not need are hidden, not removed.
    PooledRows<Image> array_unit_icon;
};

// The challenge's tab of a player's season records.
class UIChallengeProfile : public UIWindow<UIChallengeProfile> {
public:
    Ref<Node> hero_content_root;
    Ref<UIChallengeProfileHeroItem> source_hero_item;
    std::array<Ref<UIChallengeProfileHeroItem>, 2> season_records;  // this season's, the last one's

    // Whether the first hero comes first.
    static bool CompareHero(int hero_a, int hero_b);

    void InitSingleton() override;
    using UIBase::Show;
    // A null profile leaves the window as it is.
    void Show(const Shared<Profile>& profile);
    void Setup(const Shared<Profile>& profile) { _list_hero.clear(); }
    void OnClose() { Hide(); }

    FIELDS(UIChallengeProfile, hero_content_root, source_hero_item, season_records)
    BUTTONS(UIChallengeProfile, OnClose)

private:
    PooledRows<UIChallengeProfileHeroItem> _list_hero;
};

}  // namespace tarnhold
