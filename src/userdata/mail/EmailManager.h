/*
 * Takes the registered email rows from the /user/email sync into a map whose slot is the email
 * type, so that there is one address per type at most.
 */
#pragma once

#include <string>

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserEmail : MultiRowDataBase {
    int email_type = 0;  // GameConst::EmailType
    std::string email_address;
    COLUMNS(UserEmail, email_type, email_address)

    int GetSlotId() const override { return email_type; }
};

// The addresses that the player has registered.
class EmailManager : public SyncHandler {
public:
    EmailManager() { hold("/user/email", dic_user_email); }

    RowMap<UserEmail> dic_user_email;

    const auto& dic_email() const { return dic_user_email; }
};

}  // namespace tarnhold
