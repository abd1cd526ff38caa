/*
 * Makes the API records known to the MessagePack cache and holds the logic that goes beyond their
 * fields. Error parameters become readable text by their type, SetupErrorString() collecting what
 * GetMessage() yields for each index. A friendly match raises its own revision on each reset or
 * copy, by which a holder can notice the change.
 */
#include "net/wire/ApiRecords.h"

#include <charconv>

#include "core/codec/MsgPackReflectionCache.h"
#include "core/constants/MatchConfigKeys.h"
#include "core/constants/MatchConst.h"
#include "core/constants/NetConst.h"
#include "net/wire/Notice.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {
namespace {

std::string remainingTime(std::string_view digits) {
    int seconds = 0;
    const char* const end = digits.data() + digits.size();
    // The whole text must be a number: "90" is shown, while "90s", "0" and "-5" give an empty
    // string. A number too large for int leaves seconds at 0 and so gives an empty string too.
    const bool is_number = std::from_chars(digits.data(), end, seconds).ptr == end;
    return is_number && seconds >= 1 ? StringManager::MakeTimeSpanString(seconds) : std::string();
}

}  // namespace

void registerApiRecords() {
    MsgPackReflectionCache::Register<MsgPackMessage>();
    MsgPackReflectionCache::Register<SyncData>();
    MsgPackReflectionCache::Register<BinaryData>();
    MsgPackReflectionCache::Register<Notice>();
    MsgPackReflectionCache::Register<ErrorCodeParam>();
    MsgPackReflectionCache::Register<SeasonSequence>();
    MsgPackReflectionCache::Register<ReplaySearchConditions>();
    MsgPackReflectionCache::Register<ChallengeModeBestMatch>();
    MsgPackReflectionCache::Register<RefreshInterval>();
    MsgPackReflectionCache::Register<UserFriendshipMatch>();
    MsgPackReflectionCache::Register<UserSeasonRecordGame>();
    MsgPackReflectionCache::Register<UserSeasonRecordWin>();
    MsgPackReflectionCache::Register<UserSeasonRecordCard>();
    MsgPackReflectionCache::Register<Profile_PrevSeason>();
    MsgPackReflectionCache::RegisterDictionary<std::string, std::int32_t>();
    MsgPackReflectionCache::RegisterDictionary<std::int32_t, Value>();
    MsgPackReflectionCache::RegisterDictionary<std::string, Value>();
}

void ErrorCodeParam::SetupErrorString() {
    if (array_param.size() != array_param_type.size()) return;
    // Empty messages are skipped, so positions in list_error_msg can differ from parameter
    // indexes. A second call appends the messages again.
    for (int i = 0; i < param_count(); ++i)
        if (std::string message = GetMessage(i); !message.empty()) list_error_msg.push_back(std::move(message));
}

std::string ErrorCodeParam::GetMessage(int index) const {
    // Callers may come here without SetupErrorString(), so the index is checked against both
    // arrays, whose lengths can differ.
    if (index < 0 || index >= param_count() || index >= std::ssize(array_param)) return {};
    switch (array_param_type[index]) {
        case NetConst::ErrorCode::ParamType::str:
            return array_param[index];
        case NetConst::ErrorCode::ParamType::remain_time_sec:
            return remainingTime(array_param[index]);
    }
    return {};
}

std::string SeasonSequence::ToString() const {
    return "SeasonSequence : season_type[" + std::to_string(type) + "] year[" + std::to_string(year) + "], seq[" +
           std::to_string(seq) + "]";
}

bool ChallengeModeBestMatch::is_replay_available() const {
    // Both must be equal; a newer revision or version rules the replay out just as an older one
    // does.
    return refdata_revision == RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision) &&
           client_code_version == GameConst::client_code_version;
}

void UserFriendshipMatch::Reset() {
    // The other fields keep the data of the old invitation, so status must be looked at before
    // them.
    status = Const::FriendshipMatchStatus_None;
    ++revision;
}

void UserFriendshipMatch::CopyFrom(const UserFriendshipMatch& source) {
    // Working on a copy keeps this right even if source is the object itself.
    UserFriendshipMatch copy = source;
    copy.user_id = user_id;
    copy.opponent_hero_edge = opponent_hero_edge;
    copy.opponent_hero_skin = opponent_hero_skin;
    // Continues this object's own count: with 4 here and 9 in the source, the result is 5.
    copy.revision = revision + 1;
    *this = std::move(copy);
}

}  // namespace tarnhold
