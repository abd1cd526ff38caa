/*
 * Answers requests for profiles from a map by user id, and fetches what is absent or too old. An
 * answer is stamped with its arrival time and stored before the callback runs, so the callback
 * already finds it in the map. A failed fetch stores none, even in place of an older profile.
 */
#include "userdata/social/ProfileManager.h"

#include "net/api/HttpClient.h"
#include "userdata/UserDataManager.h"
#include "userdata/social/Profile.h"
#include "userdata/sync/AnswerRows.h"

namespace tarnhold {

Ptr<ProfileManager> ProfileManager::instance() {
    return userData().keeper<ProfileManager>();
}

void ProfileManager::getProfile(int user_id, ProfileCallback callback) {
    const auto known = FindLoadedProfile(user_id);
    // A stored none isn't fetched again: contains is true and known is empty, so the callback gets
    // none at once.
    if (!profile_map.contains(user_id) || (known && known->is_too_old())) return fetch(user_id, std::move(callback));
    if (callback) callback(known);
}

void ProfileManager::RefreshMyProfile() {
    fetch(userData().game_data()->user_id, nullptr);
}

void ProfileManager::fetch(int user_id, ProfileCallback callback) {
    HttpClient::ProfileView(user_id, [=, this](const MsgPackMessage& answer) {
        const auto profile = answer.succeeded() ? rowOfAnswer<Profile>(answer, "profile") : nullptr;
        if (profile) profile->make_time = DateTime::utcNow();
        profile_map.set(user_id, profile);
        if (callback) callback(profile);
    });
}

}  // namespace tarnhold
