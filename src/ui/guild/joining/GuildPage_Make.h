#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/guild/joining/GuildForm.h"
#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

class UIGuild_Emblem;

// The last look at a guild before it is paid for.
class UIMakeGuildPopup : public UIWindow<UIMakeGuildPopup> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UIGuild_Emblem> ui_guild_emblem;
    Ref<Text> txt_guildName, txt_guild_master_name, txt_countryName, txt_joinCondition, txt_guildType, txt_makePayment,
        txt_btn_desc;

    using UIWindow::Show;
    void Show(const std::string& guildName, const GuildChoices& choices, int makePayment,
              std::function<void()> confirm);
    void OnBtnMake();
    void OnBtnClose() { Hide(); }

    FIELDS(UIMakeGuildPopup, background, ui_guild_emblem, txt_guildName, txt_guild_master_name, txt_countryName,
           txt_joinCondition, txt_guildType, txt_makePayment, txt_btn_desc)
    BUTTONS(UIMakeGuildPopup, OnBtnMake, OnBtnClose)

private:
    std::function<void()> callMakeGuild;
};

// The page on which a guild is founded.
class GuildPage_Make : public UIPageBase {
public:
    Ref<Node> viewport, eff_create;
    GuildForm::Inputs arr_input_field;
    std::vector<Ref<Text>> arr_input_field_desc;
    Ref<Text> txt_introduce_string_len, txt_introduce_string_len_desc, txt_btnCountry, txt_condition,
        txt_guildInfo_type, txt_createCost;
    Ref<UIGuild_Emblem> ui_guild_emblem;
    Ref<Button> btn_doubleCheck;

    void InitUserData() override;
    // With an empty form.
    void Show() override;

    void SetCC(const Row<RefCountryName>& country);
    void SetJoinType(int type);
    void SetJoinPointCondition(int points);
    bool CheckName(const std::string& name) { return _form.CheckName(name); }
    bool CheckString(const std::string& text, int index) { return _form.CheckString(text, index); }

    void OnChangeIntroduceInput();
    void OnBtnCondition(int left);
    void OnBtnGuildInfoType(int left);
    void OnBtnSelectGuildInfoType();
    void OnBtnLeaguePoint();
    void OnBtnSelectCC();
    void OnBtnDoubleCheck() { _form.checkNameOnServer(this); }
    void OnBtnChangeEmblem();
    void OnBtnCreateGuild();
    void OnBtnClose();

    FIELDS(GuildPage_Make, viewport, eff_create, arr_input_field, arr_input_field_desc, txt_introduce_string_len,
           txt_introduce_string_len_desc, txt_btnCountry, txt_condition, txt_guildInfo_type, txt_createCost,
           ui_guild_emblem, btn_doubleCheck)
    BUTTONS(GuildPage_Make, OnBtnCondition, OnBtnGuildInfoType, OnBtnSelectGuildInfoType, OnBtnLeaguePoint,
            OnBtnSelectCC, OnBtnDoubleCheck, OnBtnChangeEmblem, OnBtnCreateGuild, OnBtnClose)

private:
    void ShowCreateGuildPopup();
    void CallMakeGuild();
    void showNewGuild();

    GuildForm _form;
    GuildChoices _choices;
};

}  // namespace tarnhold
