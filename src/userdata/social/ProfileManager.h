#pragma once

#include <functional>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

struct Profile;

// Fetches players' profiles, and keeps them for five minutes. One that couldn't be fetched stays none until it is
// deleted.
class ProfileManager : public UserDataKeeper {
public:
    using ProfileCallback = std::function<void(const Shared<Profile>& profile)>;

    static Ptr<ProfileManager> instance();
    // Another server has other players under the same ids.
    void ForgetAccount() override { RemoveProfile(); }

    void getProfile(int user_id, ProfileCallback callback);
    void RefreshMyProfile();
    // However old it is.
    Shared<Profile> FindLoadedProfile(int user_id) const { return profile_map.get(user_id); }
    void DeleteProfile(int user_id) { profile_map.remove(user_id); }
    void RemoveProfile() { profile_map.clear(); }

private:
    void fetch(int user_id, ProfileCallback callback);

    OrderedMap<int, Shared<Profile>> profile_map;
};

}  // namespace tarnhold
