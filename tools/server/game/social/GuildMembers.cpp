// The ways into a guild and out of it, and its grades.
#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "refdata/store/RefConfig.h"
#include "server/game/player/Mail.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Grade = GameConst::Guild::UserGrade;
namespace Recruitment = GameConst::Guild::RecruitmentType;
namespace JoinStatus = GameConst::Guild::Join::UserSide::Status;
using namespace GameConst::Guild::MemberAuthority;

// applyTo puts the banner up and endRequest finds it again by this type and the banner_id kept in
// the request, so both must use the same constant.
constexpr int request_banner = GameConst::Guild::Banner::Type::guild_join_request;
// The first two lists lie in the guild's rows and are searched by user id; the third lies in the
// player's rows under the guild's id. A request lives on both sides, so applyTo and endRequest
// change the two together.
constexpr const char *requests_path = "/guild/member/request", *invitations_path = "/guild/member/invite",
                     *own_requests_path = "/user/guild/member/request";

// The reference points into the server's guilds and dies when dissolve erases the entry. An id can
// outlast its guild, as in the note of an invitation, which dissolve does not touch.
Guild& askedGuild(GameCall& call, int guild_id) {
    Guild* guild = findGuild(call.server, guild_id);
    if (!guild) throw ToldRefusal("GUILD_ALARM_FAIL_GONE");
    return *guild;
}

// Shows that the player exists, not that they belong to the guild or have asked to. Ban and
// changeGrade settle that first through subordinate, answerRequest through the request's row.
Player& target(GameCall& call) {
    Player* player = call.server.player(call.request.integer("target_user_id"));
    if (!player) throw Refusal(INVALID_PARAM);
    return *player;
}

void announce(Dealing& dealing, Guild& guild, const char* what, Player& concerned) {
    const JsonObject notice = rowOf({{"type", what}, {"common_user_info", userInfoOf(concerned, guild)}});
    addChat(dealing, guild, "notify", rowOf({{"type", what}, {"data_lv2", notice}}));
}

void mailAbout(Guild& guild, GameServer& server, Player& to, Mail mail) {
    mail.body.put("guild_id", guild.id());
    sendMail(server, to, mail);
}

// ---- joining

void needPlaceFor(Player& player, Guild& guild) {
    if (player.rows.row("/user/guild").integer("guild_id") != 0) throw ToldRefusal("GUILD_MESSAGE_ALREADY");
    // With a maximum of 30, a guild of 29 passes and one of 30 refuses. Waiting requests and
    // invitations hold no place, so this is checked again when they are accepted.
    if (std::ssize(guild.members()) >= guild.self().integer("member_max_count"))
        throw ToldRefusal("GUILD_ALARM_FAIL_FULL");
}

SyncRow& addWaiting(Dealing& dealing, Guild& guild, const char* path, int user_id) {
    // A user has one row at most in a list. The refusal comes before the callers post a banner or
    // a mail, so a repeated request leaves no second one behind.
    if (guild.rowOfUser(path, user_id)) throw ToldRefusal("GUILD_UI_NO_ANSWER_YET");
    return guild.rows.add(path, user_id,
                          rowOf({{"slot_id", user_id}, {"user_id", user_id}, {"requested_time", dealing.now()}}));
}

JsonObject requestDetails(int user_id, bool accept, const std::string& answered_by) {
    return rowOf({{"slot_id", user_id},
                  {"request_type", GameConst::Guild::Join::GuildSide::ReqType::user_requested},
                  {"accept", accept},
                  {"ack_user_name", answered_by}});
}

// Without the name of who has answered it, its banner just goes.
void endRequest(Dealing& applicant, Guild& guild, bool accept = false, const std::string& answered_by = "") {
    const int user_id = applicant.player.user_id;
    const SyncRow* request = guild.rowOfUser(requests_path, user_id);
    // stopWaiting and dissolve call this without knowing whether a request exists, so finding none
    // is no error.
    if (!request) return;
    // Has to come before the request is forgotten, because banner_id is read from its row.
    addBanner(applicant, guild,
              {.type = request_banner, .id = request->integer("banner_id"), .deleted = answered_by.empty()},
              requestDetails(user_id, accept, answered_by));
    guild.forget(requests_path, user_id);
    // The player's row under this guild's id is kept and blanked, not removed: guild_id 0 and the
    // new status tell that nothing is pending.
    SyncRow& own = applicant.player.rows.row(own_requests_path, guild.id());
    own.set("guild_id", 0);
    own.set("join_status", accept ? JoinStatus::joined : JoinStatus::none);
}

// Takes the player off the lists of all guilds, the one they are about to enter included. Notes
// and mails of invitations stay, which is why answerInvitation also looks into the guild's own
// list.
void stopWaiting(Dealing& dealing) {
    for (auto& [id, guild] : dealing.server.guilds) {
        endRequest(dealing, guild);
        guild.forget(invitations_path, dealing.player.user_id);
    }
}

}  // namespace

// Checks neither room nor settings, which askToJoin does beforehand. A request that is already
// waiting makes addWaiting throw before anything is written on the player's side.
void applyTo(Dealing& applicant, Guild& guild) {
    const int user_id = applicant.player.user_id;
    SyncRow& request = addWaiting(applicant, guild, requests_path, user_id);
    // The id is stored in the request so that endRequest can later change or delete this very
    // banner.
    request.set("banner_id", addBanner(applicant, guild, {request_banner}, requestDetails(user_id, true, "")));
    applicant.player.rows.add(own_requests_path, guild.id(),
                              rowOf({{"slot_id", guild.id()},
                                     {"guild_id", guild.id()},
                                     {"join_status", JoinStatus::wait_accept},
                                     {"requested_time", applicant.now()}}));
}

namespace {

// An open guild takes the player at once, unless it has banned them before: then it is asked.
void askToJoin(GameCall& call) {
    Guild& guild = askedGuild(call, call.request.integer("guild_id"));
    const int user_id = call.player.user_id;
    const SyncRow& setting = guild.rows.row("/guild/setting");
    needPlaceFor(call.player, guild);
    // Points equal to the minimum are enough. The checks run in this order, so the first one that
    // fails gives the player the reason.
    if (call.player.points() < setting.integer("join_min_cp")) throw ToldRefusal("GUILD_ALARM_FAIL_CP");
    if (setting.integer("recruitment_type") == Recruitment::Closed) throw ToldRefusal("GUILD_ALARM_FAIL_BLOCK");
    const bool was_banned = guild.rowOfUser("/guild/blacklist", user_id) != nullptr;
    if (setting.integer("recruitment_type") == Recruitment::Free_Opened && !was_banned) {
        // No request row is made on this way. One the player had left here, from before the guild
        // opened, is ended by enterGuild through stopWaiting.
        enterGuild(call, guild, Grade::normal);
        return tellGuildProfile(call, guild);
    }
    applyTo(call, guild);
}

void cancelRequest(GameCall& call) {
    Guild& guild = askedGuild(call, call.request.integer("guild_id"));
    // endRequest would pass over a missing request in silence, so the refusal has to be made here.
    if (!guild.rowOfUser(requests_path, call.player.user_id)) throw Refusal(INVALID_CONDITION);
    endRequest(call, guild);
}

void answerRequest(GameCall& call) {
    Guild& guild = ownGuild(call, auth_accept_join);
    const bool accept = call.request.flag("accept");
    const SyncRow* request = guild.rowOfUser(requests_path, call.request.integer("target_user_id"));
    // Another member may have answered already, or the applicant may have cancelled. That is told
    // by is_not_match in a normal answer, not by a refusal.
    const bool settled = !request || request->number("slot_id") != call.request.number("slot_id");
    call.answer.put("is_not_match", settled);
    if (settled) return;

    // What follows concerns the applicant's rows, so it needs a dealing of their own; call stays
    // with the member who answers.
    Dealing applicant{call.server, target(call)};
    // Comes before endRequest so that a full guild, or an applicant who has joined another one,
    // refuses while the request is still waiting.
    if (accept) needPlaceFor(applicant.player, guild);
    // Must run before enterGuild. That calls stopWaiting, which would end a request still standing
    // here as unanswered: banner deleted, status none. With the request gone it finds nothing, and
    // the answered banner and the status joined stay.
    endRequest(applicant, guild, accept, call.player.game().text("name"));
    if (accept) enterGuild(applicant, guild, Grade::normal);
    notifyOfGuild(applicant, rowOf({{"type", "join_ack"},
                                    {"guild_name", guild.self().text("name")},
                                    {"data_lv2", rowOf({{"type", accept ? "accept" : "deny"}})}}));
    tellGuildProfile(call, guild);
    tellGuildRows(call, guild, {requests_path});
}

// By a mail, whose slot is named in the answer. It opens the door whatever the settings say.
void invite(GameCall& call) {
    Guild& guild = ownGuild(call, auth_invitation);
    Player& invited = target(call);
    needPlaceFor(invited, guild);
    // Refuses a second invitation before a mail is sent for it.
    addWaiting(call, guild, invitations_path, invited.user_id);
    mailAbout(guild, call.server, invited, {Const::MailType_Guild_Invite});
    // Relies on the mail just sent having the last key in the table, so no other mail to this
    // player may be sent in between. The note under that slot leads answerInvitation from the mail
    // to the guild.
    invited.notes.add("/invitation", invited.rows.table("/user/mail").rbegin()->first,
                      rowOf({{"guild_id", guild.id()}}));
    tellGuildRows(call, guild, {invitations_path});
}

void answerInvitation(GameCall& call) {
    const int mail = call.request.integer("slot_id");
    const SyncRow* invitation = call.player.notes.find("/invitation", mail);
    if (!invitation) throw Refusal(INVALID_PARAM);
    Guild& guild = askedGuild(call, invitation->integer("guild_id"));
    // The note alone does not prove that the invitation still stands: stopWaiting clears the
    // guild's list when the player enters any guild, but leaves the note.
    if (!guild.rowOfUser(invitations_path, call.player.user_id)) throw Refusal(INVALID_CONDITION);
    if (call.request.flag("accept")) {
        // A refusal here skips the clearing below, so the player can accept later, once there is
        // room.
        needPlaceFor(call.player, guild);
        enterGuild(call, guild, Grade::normal);
        tellGuildProfile(call, guild);
    }
    // After an acceptance stopWaiting has done this already; for a declined invitation it is this
    // line that removes the row.
    guild.forget(invitations_path, call.player.user_id);
    call.player.notes.table("/invitation").erase(mail);
    call.player.rows.row("/user/mail", mail).set("state", GameConst::MailState::Deleted);
}

// ---- leaving

void dissolve(GameServer& server, Guild& guild) {
    // Goes through all players while the guild still exists, so that none keeps a waiting status
    // or a banner for it. The guild reference is dead after the erase.
    for (auto& [id, player] : server.players()) {
        Dealing applicant{server, player};
        endRequest(applicant, guild);
    }
    server.guilds.erase(guild.id());
}

// The last one dissolves the guild; when its head leaves, the next in grade follows.
void leave(Dealing& dealing, Guild& guild) {
    const int user_id = dealing.player.user_id;
    // Read now, because the grade is set to 0 and the row forgotten further down.
    const bool head = guild.member(user_id)->integer("grade") == Grade::representation;
    // Comes before the rows are forgotten: mailRaidRewards works out what is owed from the
    // member's raid records, which are among them.
    for (const auto mail : {mailSupportPack, mailRaidRewards})
        mail(dealing, guild, "You and your guild have parted. These were still waiting for you.");
    guild.member(user_id)->set("grade", 0);
    for (const char* path :
         {"/guild/member", "/guild/member/statistics", "/guild/cardsupport/request", "/guild/match/raid/slot/member"})
        guild.forget(path, user_id);
    // The banners of the member's rooms go, too.
    addBanner(dealing, guild, {.type = GameConst::Guild::Banner::Type::guildship, .deleted = true}, {});
    dealing.player.rows.row("/user/guild").set("guild_id", 0);
    const auto members = guild.members();
    // Returns at once, since the guild no longer exists after dissolve.
    if (members.empty()) return dissolve(dealing.server, guild);
    if (head)
        std::ranges::min(members, {}, [](SyncRow* member) {
            // A smaller number is a higher grade. If grades 2, 3 and 3 remain, the member with 2
            // becomes head; among equals the first in the list does. Only withdraw leads here, as
            // quit refuses a head who still has members and ban cannot reach one.
            return member->integer("grade");
        })->set("grade", Grade::representation);
    findGuild(dealing.server, guild.id());
}

// Its head hands a guild over first.
void quit(GameCall& call) {
    Guild& guild = ownGuild(call);
    // A head who is alone may go, and leave then dissolves the guild.
    if (guild.member(call.player.user_id)->integer("grade") == Grade::representation && guild.members().size() > 1)
        throw ToldRefusal("GUILD_ALARM_WITHDRAW_FAIL");
    // Has to precede leave, which may erase the guild that the reference points to.
    announce(call, guild, "quit_member", call.player);
    leave(call, guild);
}

void withdraw(Dealing& dealing) {
    // Stands before the search for a guild, because a player without one can still have requests
    // and invitations waiting.
    stopWaiting(dealing);
    Guild* guild = guildOf(dealing.server, dealing.player);
    if (!guild) return;
    announce(dealing, *guild, "quit_member", dealing.player);
    leave(dealing, *guild);
}

// ---- grades

SyncRow& subordinate(GameCall& call, Guild& guild) {
    SyncRow* member = guild.member(call.request.integer("target_user_id"));
    if (!member) throw Refusal(INVALID_PARAM);
    // Grades count downwards, so the other's number must be larger. With grade 2 one may act on a
    // 3, but not on another 2 nor on oneself.
    if (member->integer("grade") <= guild.member(call.player.user_id)->integer("grade"))
        throw ToldRefusal("GUILD_ALARM_PERMISSION");
    return *member;
}

// Only from the lowest grade.
void ban(GameCall& call) {
    Guild& guild = ownGuild(call, auth_degrade);
    // subordinate also proves membership, which leave relies on when it reads the member's row.
    // Members of a higher grade must be demoted step by step first.
    if (subordinate(call, guild).integer("grade") != Grade::normal) throw Refusal(INVALID_CONDITION);
    Dealing banned{call.server, target(call)};
    // While this row stands, askToJoin turns even an open guild's direct entry into a request.
    // enterGuild removes it.
    guild.rows.add("/guild/blacklist", banned.player.user_id,
                   rowOf({{"slot_id", banned.player.user_id},
                          {"user_id", banned.player.user_id},
                          {"type", GameConst::Guild::Blacklist::Type::temporary_join_req},
                          {"registered_time", call.now()},
                          {"duration_sec", 0}}));
    announce(call, guild, "ban_member", banned.player);
    notifyOfGuild(banned, rowOf({{"type", "leave"}, {"guild_name", guild.self().text("name")}}));
    // The guild outlives this, since the one who bans is still a member; so it can be used below.
    leave(banned, guild);
    tellGuildProfile(call, guild);
}

// One grade up or down. A member raised to the head takes the place of the one who raised them.
void changeGrade(GameCall& call) {
    const bool up = call.request.flag("data");
    Guild& guild = ownGuild(call, up ? auth_upgrade : auth_degrade);
    SyncRow& member = subordinate(call, guild);
    // Raising lowers the number: 3 becomes 2. No lower bound is needed, because subordinate makes
    // sure that the member starts below the caller and so can at best draw level with them.
    const int grade = member.integer("grade") + (up ? -1 : 1);
    if (grade > Grade::normal) throw Refusal(INVALID_CONDITION);
    member.set("grade", grade);
    announce(call, guild, up ? "promote" : "demote", target(call));
    // Only the head can bring someone this far, so it is the caller who steps down, and the guild
    // keeps a single head.
    if (grade == Grade::representation) {
        guild.member(call.player.user_id)->set("grade", Grade::vice_representation);
        announce(call, guild, "demote", call.player);
    }
    tellGuildRows(call, guild, {"/guild/member"});
}

}  // namespace

// Does not check for room; callers run needPlaceFor first. The caller's choice of grade is taken
// as it is.
void enterGuild(Dealing& dealing, Guild& guild, int grade) {
    Player& player = dealing.player;
    stopWaiting(dealing);
    player.notes.table("/user/notify").clear();  // news of an earlier ban would make the client forget this guild
    const JsonObject name = rowOf({{"slot_id", player.user_id}, {"user_id", player.user_id}});
    SyncRow& member = guild.rows.add("/guild/member", player.user_id, name);
    member.set("grade", grade);
    member.set("firebase_token", "");
    SyncRow& statistics = guild.rows.add("/guild/member/statistics", player.user_id, name);
    for (const char* sum : {"cardsupport_point", "cardsupport_point_acc"}) statistics.set(sum, 0);
    findGuild(dealing.server, guild.id());
    addChat(dealing, guild, "notify", rowOf({{"type", "join_guild"}}));

    // Being let in ends the ban, so after leaving again the player can enter an open guild
    // directly.
    guild.forget("/guild/blacklist", player.user_id);
    SyncRow& own = player.rows.row("/user/guild");
    own.set("guild_id", guild.id());
    own.add("join_count", 1);
    const int welcome = dealing.server.setting<RefGuildConfig>(Const::GuildConfig_Initial_Join_Reward_Amount);
    // join_count rises with each entry and is not lowered on leaving, so the welcome is paid for
    // the first guild ever and not for later ones.
    if (own.integer("join_count") == 1)
        mailAbout(guild, dealing.server, player,
                  {Const::MailType_Guild_Join_Reward, {{GameConst::RewardType::cash, 0, welcome}}});
}

void addGuildMembers(GameServer& server) {
    server.on("Guild_Join_Req", askToJoin);
    server.on("Guild_Join_Req_Cancle", cancelRequest);
    server.on("Guild_Join_Ack", answerRequest);
    server.on("Guild_Invite_Req", invite);
    server.on("Guild_Invite_Ack", answerInvitation);
    server.on("Guild_Leave_Quit", quit);
    server.on("Guild_Leave_Ban", ban);
    server.on("Guild_Member_UpdateRole", changeGrade);
    // Receives a plain Dealing: there is no request to read and no answer to fill when a player
    // withdraws.
    server.on_withdraw.push_back(withdraw);
}

}  // namespace tarnhold::server
