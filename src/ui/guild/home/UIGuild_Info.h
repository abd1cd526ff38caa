/*
 * Declares a window on a single guild that can turn from a view into an editor. GuildSheet brings
 * the loading and calls back through onNews and onEdited, which this class overrides to redraw the
 * guild or to weigh the edits anew. Edits stay in the widgets and in _refCountryName until they
 * are saved.
 */
#pragma once

#include "ui/guild/home/GuildSheet.h"

namespace tarnhold {

class GuildPage_SelectEmblem;
class MsgPackMessage;
class UIGuild_Emblem;
struct RefCountryName;

// Any guild. Its one button asks to join it, or saves the settings of the player's own.
class UIGuild_Info : public GuildSheet<UIGuild_Info> {
public:
    Ref<UIBlurredBackground> background;
    std::vector<Ref<Node>> tr_info_root;
    Ref<Node> tr_join_reward_desc, tr_modify_info, tr_join_info;
    // At least one emblem must be bound, because at(0) throws on an empty vector.
    std::vector<Ref<UIGuild_Emblem>> ui_emblems;  // the first holds what is edited
    Ref<GuildPage_SelectEmblem> ui_select_emblem;
    Ref<Text> txt_first_join_reward, txt_btn_cc, txt_guild_name_2, txt_introduce, txt_guild_introduce_count,
        txt_btn_title;
    Ref<Button> btn_joined, btn_change_introduce, btn_change_emblem;

    void InitSingleton() override;
    void InitUserData() override;
    using GuildSheet::Show;
    // Without the using line above, this overload would hide those that GuildSheet declares under
    // the same name.
    void Show(int guild_id, std::function<void()> complete_action, bool bModify);
    void Setup(const Shared<GuildDataManager>& guild_data);
    // Records the choice on screen only; it reaches the server with the next save.
    void SetCC(const Row<RefCountryName>& refCountryName);

    void OnBtnJoined();
    void OnBtnMembers();
    void OnBtnChangeEmblem();
    void OnBtnConfirmGuildEmblem();
    void OnBtnChangeArea();
    // The choice of an emblem goes first.
    void OnBtnBack();

    FIELDS(UIGuild_Info, background, tr_info_root, tr_join_reward_desc, tr_modify_info, tr_join_info, ui_emblems,
           ui_select_emblem, txt_first_join_reward, txt_btn_cc, txt_guild_name_2, txt_introduce,
           txt_guild_introduce_count, txt_btn_title, btn_joined, btn_change_introduce, btn_change_emblem)
    BUTTONS(UIGuild_Info, OnBtnJoined, OnBtnMembers, OnBtnChangeEmblem, OnBtnConfirmGuildEmblem, OnBtnChangeArea)
    CALLS(UIGuild_Info, OnBtnBack)

private:
    void showGuild();
    void onNews() override;
    void showIntroduction();
    void showIntroductionLength();
    void RefreshDetailRoot();
    void RefreshBtn();
    void RefreshSettingBtn(bool change);
    void RefreshBtnGrayScale(bool grayscale);
    void onEdited() override;
    void CheckChage();

    void Call_JoinReq();
    void reloadAfterRefusal();
    void onJoinAnswered();
    void enterGuild();
    void CallChangeSetting();

    Row<RefCountryName> _refCountryName;
    int txt_guild_introduce_count_max = 0;
    // Set by each three-argument Show. It decides whether the introduction takes input, whether
    // news may redraw the window and whether the button saves.
    bool _modify_mode = false;
};

}  // namespace tarnhold
