#pragma once

#include <optional>
#include <string>

#include "core/base/Ptr.h"

namespace tarnhold {

class GuildDataManager;
struct UserMail;

// What a mail says: mostly the client's own words for its type, filled with what its body holds. The guild is the one
// that a guild's notice is about, or none.
std::string mailTitle(const UserMail& mail, const Shared<GuildDataManager>& guild);
std::string mailBody(const UserMail& mail, const Shared<GuildDataManager>& guild);
std::string mailReceiveDate(const UserMail& mail);
std::string mailKeepTime(const UserMail& mail);
std::string mailRewardText(int reward_type, int amount, int reward_id);

// Of its body.
std::optional<int> mailNumber(const UserMail& mail, std::string_view key);

}  // namespace tarnhold
