/*
 * Gives the profile pages a common life cycle: ShowPage keeps the shared profile, then calls
 * SetupPage, which a page overrides to fill its widgets.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct Profile;

// A page of the profile.
class UIProfileBase : public Component {
public:
    virtual void ShowPage(const Shared<Profile>& profile);
    virtual void HidePage() { node()->setActive(false); }
    virtual void SetupPage(const Shared<Profile>& profile) {}
    virtual void RefreshPage() {}
    const Shared<Profile>& profile() const { return _profile; }

protected:
    Shared<Profile> _profile;
    // Recomputed by each base ShowPage, before SetupPage.
    bool _is_myProfile = true;
};

class UIProfileSync : public Component {};

}  // namespace tarnhold
