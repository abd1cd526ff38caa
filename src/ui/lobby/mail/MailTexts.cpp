/*
 * Makes the words of a mail from its type and the values in its body: title, text, dates and
 * rewards. mailBody first looks for the type in a table of fixed texts, then goes through a switch
 * for types that need values filled in or a choice made, and last falls back on the text that came
 * with the mail. Single numbers are read through mailNumber, which tells a missing one from zero,
 * so the caller picks the default.
 */
#include "ui/lobby/mail/MailTexts.h"

#include "core/constants/Const.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefConfig.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/shop/vip/UICashShop_Vip_Banner.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

// Types whose text takes no values. mailBody searches these before its switch, so a type entered
// here never reaches a case there.
constexpr std::pair<int, const char*> fixed_mail_bodies[]{
    {Const::MailType_League_SeasonPrize, "MAIL_BODY_LEAGUE_SEASON_PRIZE"},
    {Const::MailType_PLUG_Reward, "MAIL_JOIN_CAFE_REWARD_DESC"},
    {Const::MailType_Attendance_Sequence, "MAIL_LOGIN_CHAIN_DESC"},
    {Const::MailType_Attendance_For_Newbie, "MAIL_LOGIN_ROOKIE_DESC_1"},
    {Const::MailType_Attendance_For_MarkedComeback, "MAIL_LOGIN_RETURNER2_DESC"},
    {Const::MailType_CrownPackage, "MAIL_SHOP_COMBO_DESC"},
    {Const::MailType_ShopSeasonPoint, "MAIL_SHOP_BONUS_DESC"},
    {Const::MailType_Kelmora_Account_Link_Reward, "MAIL_REWARD_BIND_ACCOUNT_DESC"},
    {Const::MailType_Kelmora_Account_Link_Reward_CBT, "MAIL_REWARD_CBT_DESC"},
    {Const::MailType_Kelmora_Account_Link_Reward_Rank, "MAIL_REWARD_CBT_RANKING_DESC"},
    {Const::MailType_Kelmora_Account_Link_Reward_Email, "MAIL_REWARD_GLOBAL_TRANSFER_DESC"},
    {Const::MailType_Kelmora_Account_Link_Reward_Email_Purchase, "MAIL_REWARD_GLOBAL_TRANSFER_PU_DESC"},
};

// None when the mail has no body data; without a today_reward attendanceBody then gives an empty
// text.
Shared<RefAttendanceRewards> attendanceReward(const UserMail& mail, std::string_view key) {
    return mail.body_data() ? mail.body_data()->get(key).record<RefAttendanceRewards>() : nullptr;
}

std::string textOfReward(const Shared<RefAttendanceRewards>& reward) {
    return reward ? mailRewardText(reward->reward_type, reward->reward_amount, reward->reward_id) : "";
}

std::string monthlyBody(const UserMail& mail, const RefAttendanceRewards& today) {
    const auto own = UICashShop_Vip_Banner::getMonthlyAttendance(today.id);
    const auto design = RefDataManager::GetRefData<RefAttendance>(today.id);
    // Numbers in the mail go before those of the reward. The length of the run is sought in the
    // mail, then in the player's own attendance, then in the reference row, and is 30 if none has
    // it. At step 30 of 30 the text gains MAIL_SHOP_MONTH_LAST; at step 12 that argument is empty.
    const int step = mailNumber(mail, "today_step").value_or(today.step);
    const int last = mailNumber(mail, "max_step").value_or(own ? own->max_step : design ? design->max_step : 30);
    return uiText("MAIL_SHOP_MONTH_DESC", step, today.reward_amount,
                  step == last ? uiText("MAIL_SHOP_MONTH_LAST") : std::string(), uiText("MAIL_SHOP_MONTH_THANKS"));
}

std::string attendanceBody(const UserMail& mail) {
    const auto today = attendanceReward(mail, "today_reward"), next = attendanceReward(mail, "next_reward");
    if (!today) return {};
    if (mail.type == Const::MailType_Attendance_For_Comeback)
        return uiText("MAIL_LOGIN_RETURNER_DESC", textOfReward(today));
    if (mail.type == Const::MailType_Attendance_For_PremiumnPass) return monthlyBody(mail, *today);
    // With no next reward the text gets step 0 and an empty reward.
    return uiText("MAIL_LOGIN_EVENT_DESC_1", today->step, next ? next->step : 0, textOfReward(today),
                  textOfReward(next));
}

std::string nameOfGuild(const Shared<GuildDataManager>& guild) {
    return guild && guild->guild ? engine::literal(guild->guild->name) : uiText("MAIL_UNKNOWN_GUILD");
}

std::string nameOfRefuser(const UserMail& mail, const Shared<GuildDataManager>& guild) {
    if (!guild) return {};
    // A body without client_id looks up -1. When no member is found, the one from
    // GetGuildMember_Representation stands in, and without that the name is empty.
    Shared<GuildMember> member = guild->GetGuildMember(mailNumber(mail, "client_id").value_or(-1));
    if (!member) member = guild->GetGuildMember_Representation();
    return member ? engine::literal(member->name) : "";
}

}  // namespace

std::string mailTitle(const UserMail& mail, const Shared<GuildDataManager>& guild) {
    // These two types are settled before the range check of IsGuildNotifyMail, so they keep their
    // fixed titles even if their numbers lie within it.
    if (mail.type == Const::MailType_Guild_Join_Reward) return uiText("GUILD_JOIN_FIRST_REWARD_MAIL_TITLE");
    if (mail.type == Const::MailType_Guild_Leave_Ban) return uiText("MAIL_GUILD_BANISH_TITLE");
    return UINewMail::IsGuildNotifyMail(mail.type) ? nameOfGuild(guild) : mail.title_text();
}

std::string mailBody(const UserMail& mail, const Shared<GuildDataManager>& guild) {
    using namespace Const;
    for (const auto& [type, key] : fixed_mail_bodies)
        if (type == mail.type) return uiText(key);

    // A missing number counts as 0, so a calendar mail without a seed gets the same text as seed
    // 0, MAIL_LOGIN_CHAIN_DESC.
    const auto number = [&](std::string_view key) { return mailNumber(mail, key).value_or(0); };
    switch (mail.type) {
        case MailType_Coupon:
            return mail.body_text().empty() ? uiText("MAIL_COUPON_DESC") : mail.body_text();
        case MailType_Castle_LevelupPrize:
            return uiText("MAIL_LEVELUP_REWARD_DESC", number("level"));
        case MailType_League_AdvancementPrize:
            return uiText("MAIL_PROMOTE_REWARD_DESC", StringManager::GetLeagueName(number("league_ref_id")));
        case MailType_Challenge_SeasonPrize:
            return uiText("MAIL_BODY_CHALLENGE_SEASON_PRIZE", StringManager::GetName(number("hero_ref_id")));
        case MailType_Attendance_For_Comeback:
        case MailType_Attendance_Event_Accumulation:
        case MailType_Attendance_For_PremiumnPass:
            return attendanceBody(mail);
        case MailType_Attendance_Event_Calendar:
            return uiText(number("seed") == 0   ? "MAIL_LOGIN_CHAIN_DESC"
                          : number("seed") == 1 ? "MAIL_LOGIN_ROOKIE_DESC_1"
                                                : "MAIL_LOGIN_EVENT_DESC_2");
        case MailType_Attendance_For_VIPPackagePiece:
            if (const auto piece = RefDataManager::GetRefData<RefVIPPackagePiece>(mail.reward_id))
                return StringManager::FindString(piece->mail_string_type_body, piece->mail_string_id_body);
            return StringManager::GetVIPPieceMail(0);
        case MailType_Guild_Invite:
            return uiText("MAIL_GUILD_INVITE_DESC_2", nameOfGuild(guild));
        case MailType_Guild_Leave_Ban:
            return uiText("MAIL_GUILD_BANISH_DESC", nameOfGuild(guild));
        case MailType_Guild_Join_Deny:
            return uiText("MAIL_GUILD_REFUSE_DESC", nameOfRefuser(mail, guild));
        case MailType_Guild_Join_Reward:
            // The amount comes from the guild config and not from the mail, so it follows the
            // config the client has when the text is made.
            return uiText("GUILD_JOIN_FIRST_REWARD_MAIL_DESC",
                          toInt32(RefGuildConfig::GetValue("initial_join_reward_amount")));
        default:
            return mail.body_text();
    }
}

std::string mailReceiveDate(const UserMail& mail) {
    return inLocalTime(mail.received_time).ToString(uiText("DATE_TIME_FORMAT"));
}

std::string mailKeepTime(const UserMail& mail) {
    return timeLeft(mail.expired_time_seconds());
}

// Cards give the name alone, other rewards the amount directly followed by the name, so 50 and X
// become 50X. For a skin the amount is ignored. Possession is asked each time the text is made, so
// the same mail can read differently once the player has the skin.
std::string mailRewardText(int reward_type, int amount, int reward_id) {
    using namespace GameConst::RewardType;
    const std::string name = StringManager::GetRewardString(reward_type, reward_id);
    if (reward_type == card || reward_type == unpack_card_pack || reward_type == card_by_league) return name;
    if (reward_type != skin) return std::to_string(amount) + name;
    // A player who has the skin gets its price.
    const auto info = SkinManager_Client::instance()->GetSkinInfoToID(reward_id);
    if (!info) return {};
    return SkinManager_Client::CheckPossession(reward_id) ? grouped(info->discount_payment_amount()) + name
                                                          : info->str_skin_name();
}

// Empty when there is no body data or no such key, while a stored 0 comes back as 0. The long in
// the body is cast to int, so this suits only numbers that fit in an int.
std::optional<int> mailNumber(const UserMail& mail, std::string_view key) {
    if (!mail.body_data() || !mail.body_data()->contains(key)) return {};
    return static_cast<int>(mail.body_data()->getLong(key));
}

}  // namespace tarnhold
