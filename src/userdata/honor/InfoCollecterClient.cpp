/*
 * Measures a match or a lobby event against the player's stories, reports what has moved, and
 * claims the icons whose missions are done. Init() empties the inherited match record, which is
 * then filled from outside. CheckConfirmStoryReward() weighs that record against each story, sends
 * a request for each one that advances, and empties it again. The answers are synced into the
 * rows, and a story that moved starts another check. SendCompleteMission() is separate: it
 * collects, claims, and announces once the ceremonies are over.
 */
#include "userdata/honor/InfoCollecterClient.h"

#include <algorithm>

#include "core/constants/LobbyConst.h"
#include "core/constants/MatchConst.h"
#include "engine/loop/Routine.h"
#include "engine/objects/Node.h"
#include "net/api/HttpClient.h"
#include "refdata/lobby/RefHonor.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {
namespace {

constexpr float notice_seconds = 2;

bool isWatchedByClient(int mission_id) {
    using namespace HonorMissionConst::MssionID;
    constexpr int watched[] = {
        ID_12_Client_Win_DecorationGolem,  ID_22_Client_BurningTime,       ID_24_Client_BuildCamp,
        ID_25_Client_KillOpponentCamp,     ID_26_Client_CastleTierUpgrade, ID_29_Client_ViewReplay,
        ID_32_Client_KillChallengeModeBoss};
    return std::ranges::count(watched, mission_id) > 0;
}

// All others count only in ranked matches and in the lobby.
bool countsEverywhere(int mission_type) {
    using namespace GameConst::HeroStoryMissionType;
    constexpr int types[] = {MissionType_Attain_League, MissionType_Play_Match,     MissionType_Clear_SinglePlay,
                             MissionType_Watch_Replay,  MissionType_Play_LuckySpin, MissionType_OpenAll_Interview};
    return std::ranges::count(types, mission_type) > 0;
}

int currentLeagueId() {
    const auto league = userData().league();
    return league ? league->cur_league_id() : 0;
}

// Spaces the banners out: three ids with a delay of 0 get delays of 0, 2 and 4 seconds. An id
// without a row shows nothing but still uses up its turn.
void announceIcons(const std::vector<int>& mission_ids, float delay) {
    for (const int id : mission_ids) {
        if (const auto mission = userData().honor_system_manager()->PlayerIconMissionMap().get(id)) {
            mission->show_banner = false;
            userDataHost().SpawnNotiBanner(mission, delay);
        }
        delay += notice_seconds;
    }
}

// The ids are taken by value, because the routine goes on after its starter has returned and a
// reference could dangle.
engine::Routine announceAfterCeremonies(std::vector<int> mission_ids) {
    while (userDataHost().isCeremonyShown()) co_await engine::Seconds{0.5f};
    announceIcons(mission_ids, 0);
    // Three ids give 6 seconds, one turn of 2 for each banner.
    userDataHost().SetNextUnlockTime(notice_seconds * static_cast<float>(mission_ids.size()));
}

}  // namespace

void InfoCollecterClient::Init() {
    // Puts an empty record in place of the old one and keeps only is_win from it. Naming the base
    // type leaves check_list and complete_list out of the exchange.
    is_win = std::exchange<HonorMatchRecord>(*this, {}).is_win;
    // Must follow the exchange, which sets it to 0. Missions to attain a league compare it with
    // the league at the time of the check.
    cur_league_id = currentLeagueId();
    check_list.clear();
    for (const auto& [id, mission] : userData().honor_system_manager()->PlayerIconMissionMap())
        if (!mission->complete && isWatchedByClient(id)) check_list.push_back(mission);
}

bool InfoCollecterClient::CheckConfirmStoryReward(int story_type, int param1, int param2) {
    const bool all_count = match_type == GameConst::MatchType::ranked || userDataHost().isMainShown();
    // Shared by the answers of this round, which arrive later and one by one. It numbers their
    // banners, so that each waits 2 seconds longer than the one before.
    const auto notices = makeShared<int>(0);
    for (const auto& story : rowsIn(userData().honor_system_manager()->StoryMissionMap())) {
        const auto mission = story->ref_data();
        if (!mission || !(all_count || countsEverywhere(mission->type))) continue;
        const int amount = storyProgress(*mission, *this, {story_type, param1, param2}, currentLeagueId());
        if (amount >= 1) report(story, amount, notices);
    }
    // The amounts have been handed to report() by now. Left in place, the record would be counted
    // again at the next check.
    Init();
    return true;
}

void InfoCollecterClient::report(const Shared<UserHonorStoryMission>& story, int amount, const Shared<int>& notices) {
    constexpr int shown_without_notice = 2;
    const auto mission = story->ref_data();
    HttpClient::Honor_Story_MissionUpdate(
        mission->hero_ref_id, mission->no, amount, [=, this](const MsgPackMessage& answer) {
            if (answer.failed()) return Init();
            // Tested before the sync, while the row still has its old count: 3 plus an amount of 2
            // reaches a target of 5.
            if (story->count + amount >= mission->target_count &&
                mission->sub_step_display_known != shown_without_notice)
                userDataHost().SpawnStoryNotiBanner(mission, notice_seconds * static_cast<float>((*notices)++));

            // Copied, because the sync may change this same row.
            const std::pair before(story->mission_no, story->count);
            userData().SyncData(answer);
            Init();
            // The next mission may be one that is done at once. A story that stands still would be asked about for ever.
            if (before != std::pair(story->mission_no, story->count)) CheckConfirmStoryReward(0, 0, 0);
        });
}

void InfoCollecterClient::SendCompleteMission() {
    complete_list.clear();
    for (const auto& [id, mission] : userData().honor_system_manager()->PlayerIconMissionMap())
        if (mission->IsNotAcquired() && mission->show_banner) complete_list.push_back(id);
    if (complete_list.empty()) return;

    // The callback has its own copy, since the next claim clears complete_list.
    HttpClient::Honor_Icon_MissionComplete(complete_list, [claimed = complete_list](const MsgPackMessage& answer) {
        if (userData().PostProcess(answer)) engine::start(engine::root(), announceAfterCeremonies(claimed));
    });
}

void InfoCollecterClient::ShowIconMissionNoti(const std::vector<int>& clear_list) {
    // Starts with a delay of 2 seconds, so a second banner gets 4.
    announceIcons(clear_list, notice_seconds);
}

}  // namespace tarnhold
