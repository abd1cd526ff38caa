/*
 * Opens a profile page by storing the profile and the ownership flag first, since the SetupPage
 * overrides read both.
 */
#include "ui/league/profile/UIProfileBase.h"

#include "ui/league/LeagueKit.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIProfileBase::ShowPage(const Shared<Profile>& profile) {
    _profile = profile;
    _is_myProfile = profile->user_game_data && profile->user_game_data->user_id == league::ownId();
    node()->setActive(true);
    SetupPage(profile);
}

}  // namespace tarnhold
