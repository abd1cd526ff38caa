/*
 * Fetches guild data, keeps it for a limited time, and derives the player's rights and support
 * limits from it. A guild is asked for in two steps, its rows and then its statistics, and only
 * after the second do callers get it. The player's guild is written into the hub's manager, any
 * other into one made for it. Callers who want the same guild meanwhile wait on a list instead of
 * asking again. Answers are checked against the manager's revision, as other syncs can change it
 * in between.
 */
#include "userdata/guild/GuildDataManager_Client.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "net/api/HttpClient.h"
#include "net/wire/MsgPackMessageExtention.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/store/RefConfig.h"
#include "userdata/UserDataManager.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

namespace InfoBase = GameConst::Guild::InfoBase;

// The hub owns it, and outlives all who are handed it.
Shared<GuildDataManager> ownGuild() {
    // Shares no ownership: the pointer has an empty owner, so letting go of it never deletes the
    // hub's manager. It still tests as true.
    return {std::shared_ptr<void>(), userData().guild_data_manager().get()};
}

DateTime freshUntil() {
    return DateTime::utcNow() +
           TimeSpan::fromSeconds(RefGuildConfig::GetValueInt(Const::Retry_Interval_Receive_Call_Guild_Data));
}

// False when the answer has no guild.
bool mergeGuildOf(const MsgPackMessage& answer, GuildDataManager& guild_data) {
    // A failed answer counts as one without a guild. Only the guild's branch is merged, so the
    // player's own rows in the answer aren't touched.
    const auto tree = answer.succeeded() ? MsgPackMessageExtention::getSyncData(answer) : nullptr;
    const SyncData* branch = tree ? tree->child("/guild") : nullptr;
    if (branch) guild_data.Update("/guild", *branch);
    return branch != nullptr;
}

}  // namespace

void GuildDataManager_Client::Init() {
    // The refresh takes its paths from this list, so it must be filled first.
    SetupUpdateInfo();
    RefreshMyGuildData(false, nullptr);
}

void GuildDataManager_Client::Reset() {
    RemoveGuildData();
    _call_my_guild_info = false;
    // Those still waiting are dropped without being called.
    call_back_update = nullptr;
    _dic_guild_data_callback.clear();
}

void GuildDataManager_Client::ForgetAccount() {
    _dic_authority.clear();
    _my_guild_id = 0;
    _my_info = nullptr;
    // Looked up again when ref_support_league() is next asked.
    _ref_support_league = nullptr;
}

// ---- the player's own guild

void GuildDataManager_Client::RefreshMyGuildData(bool must_update, CompleteGuildUpdate job_post_callback) {
    // While a refresh is under way no second one starts: the callback runs at once and doesn't
    // wait for the first. Marks set meanwhile stay for the next refresh.
    if (!_call_my_guild_info) {
        std::vector<std::string> paths;
        FiterUpdatePath(paths);
        if (ownGuild()->user_guild->IsGuildMember() || must_update) {
            _my_guild_id = ownGuild()->user_guild->guild_id;
            // With nothing marked there is nothing to ask, and the callback below still runs.
            if (!paths.empty()) return askForOwnGuild(std::move(paths), std::move(job_post_callback));
        }
    }
    if (job_post_callback) job_post_callback();
}

void GuildDataManager_Client::RefreshSelect_Update_GuildData(int index) {
    // An index outside the list is ignored, and then nothing is refreshed either.
    if (index >= 0 && index < std::ssize(_list_update_info)) RefreshSelect_Update_GuildData(std::vector{index});
}

void GuildDataManager_Client::RefreshSelect_Update_GuildData(const std::vector<int>& indexes) {
    SetNeedUpdateGuildInfo(indexes, true);
    RefreshMyGuildData(false, nullptr);
}

void GuildDataManager_Client::RefreshGuildExtra() {
    if (_call_my_guild_info) return;
    // A player without a guild has nothing to fetch, so all marks are taken down.
    if (!ownGuild()->user_guild->IsGuildMember()) return SetNeedUpdateGuildInfo(std::nullopt, false);
    _my_guild_id = ownGuild()->user_guild->guild_id;
    // These two paths are asked for whatever the marks say, and the marks stay as they are.
    askForOwnGuild({"/guild/purchase/gift", "/guild/support/pack"}, nullptr);
}

// The refresh lasts until the statistics are there too; `then` doesn't wait for them.
void GuildDataManager_Client::askForOwnGuild(std::vector<std::string> paths, CompleteGuildUpdate then) {
    _call_my_guild_info = true;
    HttpClient::Guild_Info_Base(std::move(paths), [this, then = std::move(then)](const MsgPackMessage& answer) {
        if (answer.succeeded()) {
            userData().SyncData(answer);
            // The answer decides which guild is the player's; 0 when it brought none.
            _my_guild_id = ownGuild()->guild ? ownGuild()->guild->guild_id : 0;
        }
        // Stays set only if the statistics follow. Otherwise nothing would clear it, and later
        // refreshes would be refused.
        _call_my_guild_info = answer.succeeded() && _my_guild_id != 0;
        if (_call_my_guild_info)
            GetGuildStatic(_my_guild_id, ownGuild(), [this](const Shared<GuildDataManager>&) {
                // Taken out before it is called, so it runs once and may set a new one itself. It
                // runs even if the statistics failed.
                if (const auto waiting = std::exchange(call_back_update, nullptr)) waiting();
            });
        if (then) then();
    });
}

void GuildDataManager_Client::SetupUpdateInfo() {
    _list_update_info.clear();
    // An entry's place in this list is the index that callers pass, so the order of Full_Path has
    // to fit InfoBase::Index.
    for (const std::string_view path : InfoBase::Full_Path) _list_update_info.push_back({std::string(path)});
    _list_update_info.at(InfoBase::Index::Guild_UserGuild).need_update = false;  // the login has brought it
}

// Without indexes all entries change. An index that isn't in the list matches nothing.
void GuildDataManager_Client::SetNeedUpdateGuildInfo(const std::optional<std::vector<int>>& indexes, bool update) {
    for (int index = 0; index < std::ssize(_list_update_info); ++index)
        if (!indexes || std::ranges::count(*indexes, index)) _list_update_info[index].need_update = update;
}

void GuildDataManager_Client::FiterUpdatePath(std::vector<std::string>& list_full_path) {
    for (GuildUpdateInfo& info : _list_update_info)
        if (std::exchange(info.need_update, false)) list_full_path.push_back(info.str_full_path);
}

void GuildDataManager_Client::UpdateMyGuildInfo() {
    const auto guild_data = ownGuild();
    _my_guild_id = guild_data->user_guild->guild_id;
    guild_data->set_make_time(freshUntil());
    // Lets GetGuildData() answer for the player's guild from the hub's own rows.
    _dic_guild_data.set(_my_guild_id, guild_data);
    // If the player isn't among the members, the earlier row stays.
    if (const auto member = guild_data->GetGuildMember(userData().game_data()->user_id)) _my_info = member;
    // After _my_info is set, because the rights follow from its grade.
    RefreshAuthority();
    RefreshSupportLeague();
}

void GuildDataManager_Client::Quit_Guild() {
    RemoveMyGuildData();
    ForgetAccount();
    userData().clearChatGuildMessage();
}

// ---- any guild

void GuildDataManager_Client::GetGuildData(int guild_id, GuildCallback call_back) {
    // Fresh data is handed over at once, before this returns. Callers must be ready for that as
    // well as for a later answer.
    if (const auto known = _dic_guild_data.get(guild_id); known && !known->is_too_old()) {
        if (call_back) call_back(known);
        return;
    }
    RemoveGuildData(guild_id);
    // Joins the request that is under way.
    if (auto* waiting = _dic_guild_data_callback.find(guild_id)) return waiting->push_back(std::move(call_back));

    // The empty list marks the request as under way. The first callback isn't put in it but
    // travels with the request: if A, B and C ask in turn, A sends, B and C wait, and all three
    // are called in that order.
    _dic_guild_data_callback.add(guild_id, {});
    askForProfile(guild_id, std::move(call_back));
}

// Rows that have come since the question, with the chat for example, are newer than its answer: then it asks again.
void GuildDataManager_Client::askForProfile(int guild_id, GuildCallback call_back) {
    // The player's guild is updated in place, so screens that read the hub see it. For another
    // guild a separate manager keeps its rows apart from the player's.
    const auto guild_data = guild_id == _my_guild_id ? ownGuild() : makeShared<GuildDataManager>();
    const int revision = guild_data->revision();
    HttpClient::Guild_Info_Profile(guild_id, [=, this](const MsgPackMessage& answer) {
        // The whole answer is dropped and the question repeated with the new revision. A failed
        // answer isn't repeated.
        if (answer.succeeded() && guild_data->revision() != revision) return askForProfile(guild_id, call_back);
        // Without a guild the callbacks get null, and the waiting list is cleared all the same.
        if (!mergeGuildOf(answer, *guild_data)) return Complete_Get_Guild_Data(guild_id, nullptr, call_back);
        guild_data->set_make_time(freshUntil());
        GetGuildStatic(guild_id, guild_data, call_back);
    });
}

void GuildDataManager_Client::RefreshGuildInfo(int guild_id, GuildCallback call_back) {
    // Drops the kept data even if it is still fresh, so that the call below has to ask.
    RemoveGuildData(guild_id);
    GetGuildData(guild_id, std::move(call_back));
}

void GuildDataManager_Client::GetGuildStatic(int guild_id, Shared<GuildDataManager> guild_data,
                                             GuildCallback call_back) {
    const int revision = guild_data->revision();
    HttpClient::Guild_Info_Statistics(guild_id, [=, this](const MsgPackMessage& answer) {
        // The player may have left, or joined another guild, since the question was sent.
        const bool is_left = !guild_data->guild || guild_data->guild->guild_id != guild_id;
        // Leaving changes the revision too, so is_left has to be ruled out, or a guild that is
        // gone would be asked for again.
        if (answer.succeeded() && !is_left && guild_data->revision() != revision)
            return GetGuildStatic(guild_id, guild_data, call_back);
        // The check on the left also keeps the merge away: the handlers would otherwise make an
        // empty guild anew and fill it with the old one's rows.
        const bool complete = !is_left && mergeGuildOf(answer, *guild_data);
        // The player's guild also renews rights and limits; any other is only kept under its id.
        if (complete && guild_data->guild->guild_id == _my_guild_id)
            UpdateMyGuildInfo();
        else if (complete)
            _dic_guild_data.set(guild_data->guild->guild_id, guild_data);
        Complete_Get_Guild_Data(guild_id, complete ? guild_data : nullptr, call_back);
        // Comes after the callbacks: a refresh that one of them asks for is still refused.
        _call_my_guild_info = false;
    });
}

// A callback may ask for the guild again, or fail: the others hear of it all the same.
void GuildDataManager_Client::Complete_Get_Guild_Data(int guild_id, const Shared<GuildDataManager>& guild_data,
                                                      const GuildCallback& call_back) {
    // The list is copied and removed before anyone is called. A callback that asks again thus
    // starts a new request, and the loop doesn't run over a list that changes.
    std::vector<GuildCallback> callbacks = _dic_guild_data_callback.get(guild_id);
    _dic_guild_data_callback.remove(guild_id);
    // The one who sent the request is called first.
    callbacks.insert(callbacks.begin(), call_back);
    for (const GuildCallback& callback : callbacks)
        if (callback) guarded("guild data", [&] { callback(guild_data); });
}

// ---- the player's rights and limits

void GuildDataManager_Client::RefreshAuthority() {
    // Before the check, so that without a member row the player has no rights instead of old ones.
    _dic_authority.clear();
    if (!_my_info) return;
    // Only rows of the player's own grade are taken; one grade doesn't inherit from another here.
    for (const auto& [key, right] : allRows<RefGuildMemberAuthority>())
        if (right->grade == _my_info->grade) _dic_authority.set(right->authority_id, right->authority);
}

void GuildDataManager_Client::RefreshSupportLeague() {
    _ref_support_league = RefDataManager::GetRefData<RefGuildCardSupportLeague>(
        ownGuild()->user_guild_cardsupport->response_card_limit_ref_id);
}

const Row<RefGuildCardSupportLeague>& GuildDataManager_Client::ref_support_league() {
    // Looked up at first use. If there is no row for the player's limit, each call tries again.
    if (!_ref_support_league) RefreshSupportLeague();
    return _ref_support_league;
}

int GuildDataManager_Client::GetSupportRarityCount(int rarity) {
    namespace Rarity = GameConst::RefActor::Rarity;
    // Asking through ref_support_league() loads the row if needed. Without one, or for a rarity
    // out of range, the count is 0.
    return ref_support_league() && rarity >= Rarity::normal && rarity <= Rarity::hero ? GetRarityResponseCount(rarity)
                                                                                      : 0;
}

// Research raises the two lowest rarities.
int GuildDataManager_Client::GetRarityResponseCount(int rarity) const {
    namespace Rarity = GameConst::RefActor::Rarity;
    // Being const, this can't load the row itself. GetSupportRarityCount() has made sure of it, so
    // only a direct call can end here.
    if (!_ref_support_league) return 100;
    const int count = _ref_support_league->GetRarityResponse(rarity);
    if (rarity != Rarity::normal && rarity != Rarity::rare) return count;
    // Scaled as a float and then made whole: a count of 20 with a factor of 1.25 gives 25.
    return toInt32(static_cast<float>(count) * userData().getUserSkillCurrentLevel_ValueRate(
                                                   GameConst::Skill::ID::skill_id_card_support_possible_count, true));
}

bool GuildExtention::getAuthority(const GuildMember& member, int check_type) {
    // Works for any member by grade, while _dic_authority holds the player's own rights only.
    return RefGuildMemberAuthority::GetAuthority(member.grade, check_type);
}

}  // namespace tarnhold
