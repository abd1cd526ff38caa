#pragma once

#include <array>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIProfileBase;
class UIProfilePage_Basic;
class UIProfilePage_SeasonRecord;
struct GuildMember;
struct GuildMessageJoinRequest;
struct Profile;

// A player's profile, on four pages. Show() opens the frame; SetMyInfo or SetOtherInfo fills it.
class UIProfile : public UIWindow<UIProfile> {
public:
    Ref<UIBlurredBackground> background;
    std::array<Ref<UIProfileBase>, 4> profileBases;
    std::array<Ref<Image>, 4> tab_btns;
    Ref<UIProfilePage_Basic> profilePageBasic;
    Ref<Node> tr_back_board, tr_extra_btns, tr_guild_join_req, tr_guild_job;
    Ref<Button> btn_guild_join_req_no, btn_guild_join_req_yes;
    Ref<Button> btn_guild_ban, btn_guild_demote, btn_guild_promote, btn_guild_mandate;
    Ref<Node> objForceConsume, btn_battle_log_seecker;

    Shared<Profile> profile;  // none while it loads
    bool is_myProfile = false;
    int show_index = 0;

    // Both steps, for anybody.
    static void open(int user_id);
    // The same for a member of a match, who may be an AI.
    static void openMember(int user_id);

    void InitSingleton() override;
    void InitUserData() override;

    void Show() override;
    // With what the player may do to this member, and with the answers to a request to join.
    void Show_from_GuildInfo(const Shared<GuildMember>& member_data);
    void Show_from_GuildJoinReq(const Shared<GuildMessageJoinRequest>& guild_msg);

    void SetMyInfo(int show_index);
    void SetOtherInfo(const std::string& user_name, int score, int user_id, int show_index, std::int64_t match_id);
    void SetProfileInfo(const Shared<Profile>& loaded);
    // After the player has changed their name, icon, tag or country.
    void RefreshUserData();
    Ref<UIProfilePage_SeasonRecord> profilePageSeasonRecord() const;

    void OnBtnClose();
    void OnBtnTab(int index);
    void OnBtnPreviousSeasonInfo(int index);
    void OnBtnShowEdit();
    void OnBtnShowIcons();
    void OnBtnChangeCC();

    void OnBtnGuild_Promote();
    void OnBtnGuild_Mandate();
    void OnBtnGuild_Demote();
    void OnBtnGuild_Ban();
    void OnBtnGuildJoinConfirmAck(int accept);

    // For developers.
    void OnBtnOpenLogSeacker();
    void OnBtnForceConsume();

    FIELDS(UIProfile, background, profileBases, tab_btns, profilePageBasic, tr_back_board, tr_extra_btns,
           tr_guild_join_req, tr_guild_job, btn_guild_join_req_no, btn_guild_join_req_yes, btn_guild_ban,
           btn_guild_demote, btn_guild_promote, btn_guild_mandate, objForceConsume, btn_battle_log_seecker)
    BUTTONS(UIProfile, OnBtnClose, OnBtnTab, OnBtnPreviousSeasonInfo, OnBtnShowEdit, OnBtnShowIcons, OnBtnChangeCC,
            OnBtnGuild_Promote, OnBtnGuild_Mandate, OnBtnGuild_Demote, OnBtnGuild_Ban, OnBtnGuildJoinConfirmAck,
            OnBtnOpenLogSeacker, OnBtnForceConsume)

private:
    void load(int user_id, bool own, int page);
    void UpdateTabs();
    void hidePages();

    // One of the two groups, or none.
    void showExtraButtons(Ref<Node> group);
    void EnableExtraBtn(bool enabled);
    // Whether the player may do anything to the member.
    bool refreshBtnState_();
    void confirmRole(const std::string& question, bool up);
    static void UpdatGuildData();
    bool showsAnotherMember() const;
    std::string memberName() const;

    Shared<GuildMessageJoinRequest> _message;
    Shared<GuildMember> _member_data;
    bool _cc_change_check_call = false;  // under way
};

}  // namespace tarnhold
