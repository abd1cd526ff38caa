/*
 * Declares the window's scene references, its entry points and the state behind them. Show with a
 * profile is the way in; the lookups below it answer from the profile last given to Setup, and
 * that profile stays set after the window closes, while the rows don't.
 */
#pragma once

#include <array>

#include "ui/collection/deck/CompareCard.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIProfile_Hero_Item;
class UIProfile_UnitRow_Item;
struct CardItem;
struct Profile;
struct UserMatchLogHero;

// All heroes and cards, as the player of a profile has them.
class UIProfile_CardInfo : public UIWindow<UIProfile_CardInfo> {
public:
    Ref<UIBlurredBackground> background;
    // The first node takes the upper line of heroes, the second the lower.
    std::array<Ref<Node>, 2> tr_hero_parent;
    Ref<Node> tr_unit_parent, tr_skill_new_noti;
    Ref<ScrollView> sr_hero_root;
    Ref<HorizontalGroup> hlg_hero_parent2;
    // Both sources are templates: the pooled lists make their rows from them.
    Ref<UIProfile_Hero_Item> hero_item_source;
    Ref<UIProfile_UnitRow_Item> unit_item_source;

    void Show() override {}  // it needs a profile
    void Show(const Shared<Profile>& s_profile);
    void Setup(const Shared<Profile>& s_profile);
    void RefreshSkillNewNoti();
    void OnBtnClose();
    void HideNLockAni() override;

    // Returns none, false or 0 for what the profile lacks.
    Ref<UIProfile_UnitRow_Item> FindUnitItem(int actor_id) const;
    Shared<CardItem> GetCurrentProfileCard(int actor_id) const;
    bool ContainsUnitCard(int actor_id) const;
    int GetCurrentHeroLevel(int refID) const;
    Shared<UserMatchLogHero> GetCurrentHeroLogRankedMatch(int refID) const;
    // Static, so it works for a profile that isn't the one on display.
    static Shared<UserMatchLogHero> rankedLogOf(const Profile& profile, int hero_id);

    static bool CompareCard(const Shared<CardItem>& a, const Shared<CardItem>& b);

    FIELDS(UIProfile_CardInfo, background, tr_hero_parent, tr_unit_parent, tr_skill_new_noti, sr_hero_root,
           hlg_hero_parent2, hero_item_source, unit_item_source)
    BUTTONS(UIProfile_CardInfo, OnBtnClose)

private:
    void SetupHero();
    void SetupUnit();
    void ActiveEdgeAni();
    void removeTiles();
    bool isOwn() const;

    // Null until the first Setup. isOwn and the two builders read it without a test.
    Shared<Profile> cur_profile;
    // SetupHero uses the size of this list as its running index, so it must be empty when a build
    // starts.
    PooledRows<UIProfile_Hero_Item> _list_hero_item;
    PooledRows<UIProfile_UnitRow_Item> _list_unit_item;
};

}  // namespace tarnhold
