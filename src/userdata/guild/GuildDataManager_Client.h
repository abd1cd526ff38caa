#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "userdata/sync/UserDataKeeper.h"

namespace tarnhold {

class GuildDataManager;
struct GuildMember;
struct RefGuildCardSupportLeague;

// Keeps the player's guild up to date, fetches other guilds, and knows what the player may do in their own.
class GuildDataManager_Client : public UserDataKeeper {
public:
    using CompleteGuildUpdate = std::function<void()>;
    using GuildCallback = std::function<void(const Shared<GuildDataManager>& guild_data)>;  // none: it has failed

    void Init();
    // Also forgets the requests under way: those of a lost session are never answered.
    void Reset() override;
    void ForgetAccount() override;

    // ---- the player's own guild. Indexes are GameConst::Guild::InfoBase::Index.

    // Asks for the flagged paths, unless a refresh is under way. Without a guild only when it must.
    void RefreshMyGuildData(bool must_update, CompleteGuildUpdate job_post_callback);
    void RefreshSelect_Update_GuildData(int index);
    void RefreshSelect_Update_GuildData(const std::vector<int>& indexes);
    // The gifts and the support pack.
    void RefreshGuildExtra();
    // Runs once, when the next refresh is through.
    CompleteGuildUpdate call_back_update;

    void SetupUpdateInfo();
    // No indexes: all of them.
    void SetNeedUpdateGuildInfo(const std::optional<std::vector<int>>& indexes, bool update);
    // Appends the flagged paths, and takes the flags back.
    void FiterUpdatePath(std::vector<std::string>& list_full_path);

    void UpdateMyGuildInfo();
    void Quit_Guild();
    bool call_my_guild_info() const { return _call_my_guild_info; }
    int my_guild_id() const { return _my_guild_id; }
    const Shared<GuildMember>& my_info() const { return _my_info; }

    // ---- any guild

    // From the cache while it is fresh. All who ask for a guild meanwhile share one request.
    void GetGuildData(int guild_id, GuildCallback call_back);
    void RefreshGuildInfo(int guild_id, GuildCallback call_back);
    void GetGuildStatic(int guild_id, Shared<GuildDataManager> guild_data, GuildCallback call_back);
    void Complete_Get_Guild_Data(int guild_id, const Shared<GuildDataManager>& guild_data,
                                 const GuildCallback& call_back);
    void RemoveGuildData(int guild_id) { _dic_guild_data.remove(guild_id); }
    void RemoveGuildData() { _dic_guild_data.clear(); }
    void RemoveMyGuildData() { RemoveGuildData(_my_guild_id); }

    // ---- the player's rights and limits

    void RefreshAuthority();
    bool GetAuthority(int authority_id) const { return _dic_authority.get(authority_id); }
    void RefreshSupportLeague();
    const Row<RefGuildCardSupportLeague>& ref_support_league();
    // How many cards the player may give to one request. Without limits, the first says 0 and the second 100.
    int GetSupportRarityCount(int rarity);
    int GetRarityResponseCount(int rarity) const;

private:
    struct GuildUpdateInfo {
        std::string str_full_path;
        bool need_update = true;
    };

    void askForProfile(int guild_id, GuildCallback call_back);
    void askForOwnGuild(std::vector<std::string> paths, CompleteGuildUpdate then);

    bool _call_my_guild_info = false;
    int _my_guild_id = 0;
    Shared<GuildMember> _my_info;
    Row<RefGuildCardSupportLeague> _ref_support_league;
    std::vector<GuildUpdateInfo> _list_update_info;
    OrderedMap<int, bool> _dic_authority;
    OrderedMap<int, Shared<GuildDataManager>> _dic_guild_data;  // that of the player's own guild is the hub's
    // An entry for each guild that is being fetched, with those who have asked after the first.
    OrderedMap<int, std::vector<GuildCallback>> _dic_guild_data_callback;
};

namespace GuildExtention {
// A GameConst::Guild::MemberAuthority of any member.
bool getAuthority(const GuildMember& member, int check_type);
}  // namespace GuildExtention

}  // namespace tarnhold
