#pragma once

namespace tarnhold {

// A manager of rows, or a companion that derives from them. The hub owns one of each class, as long as it lives itself.
class UserDataKeeper {
public:
    UserDataKeeper() = default;
    UserDataKeeper(const UserDataKeeper&) = delete;
    virtual ~UserDataKeeper() = default;

    // Before every login is merged.
    virtual void Reset() {}
    // Before that, when the login is of another account or server than the last: drops what outlasts Reset.
    virtual void ForgetAccount() {}
};

}  // namespace tarnhold
