/*
 * Declares the statistics page, which rebuilds its hero cards each time a profile is set up.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/profile/UIProfileBase.h"

namespace tarnhold {

class ProfileItem_HeroCard;
struct Profile;

// The bests of all seasons, and the victories of each hero.
class UIProfilePage_Statistics : public UIProfileBase {
public:
    Ref<ScrollView> scrollRect;
    Ref<Node> tr_heroRoot;
    Ref<ProfileItem_HeroCard> hero_item_source;
    Ref<Text> txt_total_win_count, txt_total_max_point, txt_coop_best_wave, txt_max_league_name;

    void SetupPage(const Shared<Profile>& profile) override;

    FIELDS(UIProfilePage_Statistics, scrollRect, tr_heroRoot, hero_item_source, txt_total_win_count,
           txt_total_max_point, txt_coop_best_wave, txt_max_league_name)

private:
    // Reads the live record for the own page, otherwise the highest of the fetched ones.
    std::int64_t bestWave() const;

    // Cleared before refilling, so cards of the previous profile do not remain.
    PooledRows<ProfileItem_HeroCard> _list_hero_item;
};

}  // namespace tarnhold
