#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/constants/Const.h"
#include "core/text/Text.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/widgets/InputField.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefConfig.h"
#include "refdata/text/RefCountryName.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/shared/Answers.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

// What the .cpp files of the guild's screens share.
namespace guilds {

namespace Authority = GameConst::Guild::MemberAuthority;
namespace ChatType = GameConst::Guild::ChatType;
namespace Grade = GameConst::Guild::UserGrade;
namespace Recruitment = GameConst::Guild::RecruitmentType;

using Members = std::vector<Shared<GuildMember>>;

// ---- the player and their guild

inline GuildDataManager& own() {
    return *userData().guild_data_manager();
}
inline GuildDataManager_Client& client() {
    return *userData().guild_data_manager_client();
}
inline bool isMember() {
    return own().user_guild->IsGuildMember();
}
inline bool isMe(int user_id) {
    return user_id == userData().game_data()->user_id;
}
inline bool may(int authority) {
    return client().GetAuthority(authority);
}
inline int config(int key) {
    return RefGuildConfig::GetValueInt(key);
}
// Below all grades while the player's row is missing.
int myGrade();
// What research adds to the cards that the player may ask for and give.
float supportMultiplier();

// ---- members

// Without the slots of those who have left.
Members membersOf(const GuildDataManager& guild);
// The same by grade, then by points.
Members rankedMembersOf(const GuildDataManager& guild);
std::string contributionText(const Shared<GuildMemberStatistics>& statistics);
// The player's own points are newer than those of their row.
std::string leaguePointText(const GuildMember& member);
void showLeague(Ref<Image> image, int league_id);
void openProfile(const std::string& name, int points, int user_id);

// ---- settings

// The area "ANY" in place of none.
Row<RefCountryName> countryOrAny(Row<RefCountryName> country);
// Both go round at their ends.
int nextRecruitment(int type, bool left);
int nextCutline(int points, bool left);
// With the touch keyboard where there is one, else in the field itself.
void edit(Ref<InputField> field, int limit, Ref<Node> keep_visible, std::function<void(const std::string&)> changed);

// ---- small things

template <class... Args>
void congratulate(std::string_view key, const Args&... arguments) {
    UIInform::Single(UIInform::Type_Info, uiText(key, arguments...), UIData::getInformColorTitle(2));
}
inline std::string outOf(int count, int most) {
    return formatText("{0}/{1}", count, most);
}
// It outlasts the screen that asks, and a match.
void after(double seconds, Ref<Component> owner, std::function<void()> action);
bool touchBeganOutside(Ref<Node> area);
void flyReward(const MsgPackMessage& answer, int type, int ref_id, int amount, Ref<Node> from);

}  // namespace guilds

}  // namespace tarnhold
