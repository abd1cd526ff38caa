/*
 * Answers what the screens ask of one history row: who took part, whether it can be replayed and
 * how the match began. The texts of members and teams are parsed at first use into lists that the
 * row keeps, and the lookups search the list of members. The two makers of the match start join
 * that list with the replay's log by index, so replay_data must be set first and both must have
 * the same order.
 */
#include "userdata/history/UserMatchLog4.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/TcpMessageID.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {

// setMember() takes an index into this table, but getMember() counts only the places that hold an
// object: with just member_0 and member_2 filled, getMember(1) is member_2.
constexpr std::string UserMatchLog4::* member_columns[] = {&UserMatchLog4::member_0, &UserMatchLog4::member_1,
                                                           &UserMatchLog4::member_2, &UserMatchLog4::member_3,
                                                           &UserMatchLog4::member_4, &UserMatchLog4::member_5};
constexpr std::string UserMatchLog4::* team_columns[] = {&UserMatchLog4::team_0, &UserMatchLog4::team_1};

// An absent one comes as "" or as "null", and neither is an object.
std::vector<JsonObject> objectsIn(const UserMatchLog4& log, const auto& columns) {
    std::vector<JsonObject> objects;
    for (const auto column : columns)
        if (const JsonObject object = JsonObject::parse(log.*column)) objects.push_back(object);
    return objects;
}

JsonObject firstMember(const UserMatchLog4& log, auto fits) {
    const auto found = std::ranges::find_if(log.getMembers(), fits);
    return found != log.getMembers().end() ? *found : JsonObject(nullptr);
}

int numberOrZero(const JsonObject& member, const std::string& key) {
    return member.contains(key) ? member.getInteger(key) : 0;
}

}  // namespace

bool isReplayable(int match_type, int client_code_version, int refdata_revision) {
    // The challenge's own copies of the actors don't change with the tables.
    if (match_type == GameConst::MatchType::challenge && RefMatchConfig::useChallengeData())
        return client_code_version == RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision_Mistrock);
    // Both the tables and the code must be those of the recording. The challenge's case above
    // leaves out the tables' revision and compares the code's version with a configured number.
    return refdata_revision == RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision) &&
           client_code_version == GameConst::client_code_version;
}

const std::vector<JsonObject>& UserMatchLog4::getMembers() const {
    // The optional tells "not read yet" from "no members", so a row without members is parsed only
    // once.
    if (!json_members) json_members = objectsIn(*this, member_columns);
    return *json_members;
}

const std::vector<JsonObject>& UserMatchLog4::getTeams() const {
    if (!json_teams) json_teams = objectsIn(*this, team_columns);
    return *json_teams;
}

void UserMatchLog4::setMember(int index, const JsonObject& json) {
    // Changes the text alone; a list that getMembers() has already made isn't renewed. An index
    // outside 0 to 5 does nothing.
    if (index >= 0 && index < std::ssize(member_columns)) this->*member_columns[index] = json.encode();
}

int UserMatchLog4::getMemberIDByUserID(int member_user_id) const {
    for (int index = 0; index < std::ssize(getMembers()); ++index)
        if (getMember(index).getInteger("user_id") == member_user_id) return index;
    return -1;
}

JsonObject UserMatchLog4::getMemberByUserID(int member_user_id) const {
    return firstMember(*this, [&](const JsonObject& member) { return member.getInteger("user_id") == member_user_id; });
}

JsonObject UserMatchLog4::getOpponentMemberByUserID(int member_user_id) const {
    // Goes by the id alone, so in a match of teams the first one found may be on the same team.
    return firstMember(*this, [&](const JsonObject& member) { return member.getInteger("user_id") != member_user_id; });
}

JsonObject UserMatchLog4::getOpponentTeamMainMember() const {
    // The row's owner tells which team is the own one. Without the owner among the members there
    // is no opposing team to name.
    const JsonObject own = getMemberByUserID(user_id);
    if (!own) return nullptr;
    return firstMember(*this, [&](const JsonObject& member) {
        return member.getInteger("team_type") != own.getInteger("team_type") &&
               member.getInteger("role_type") == GameConst::Team3v3::RoleType::main;
    });
}

Shared<TcpMapPacket> UserMatchLog4::makeMatchStartAck() const {
    std::vector<Shared<MatchStartMember>> members;
    // The log sets the count. getMember() throws if the row has fewer members than the log.
    for (int index = 0; index < std::ssize(getMatchLog()->members); ++index)
        members.push_back(makeMatchStartMember(index));
    const auto ack = TcpMapPacket::create(TcpMessageID::MatchStart);
    ack->put("map_id", map_id);
    ack->put("array_member", Value::of(std::move(members)));
    return ack;
}

Shared<MatchStartMember> UserMatchLog4::makeMatchStartMember(int index) const {
    // One index serves both lists: ids, icons and runes come from the row, decks and guild from
    // the log.
    const JsonObject& json = getMember(index);
    const MatchLog_Player& logged = *getMatchLog()->members.at(index);
    auto member = makeShared<MatchStartMember>();
    member->client_id = json.getInteger("user_id");
    member->user_data = logged.user_data;
    member->array_deck = logged.deck_list;
    member->guild_data = logged.guild_data;
    member->user_grade = numberOrZero(json, "user_grade");  // the client's own rows have none
    member->player_icon = numberOrZero(json, "player_icon");
    member->hero_edge = numberOrZero(json, "hero_edge");
    member->array_rune = BattleRuneData::GetRuneArray(json);
    return member;
}

}  // namespace tarnhold
