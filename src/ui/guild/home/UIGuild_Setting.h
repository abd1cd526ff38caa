/*
 * Declares the popup that both founds a guild and edits one, with a single flag deciding which.
 * Typed texts live in _form and picked values in _choices, while _guild_data keeps what the server
 * sent. Show sets the flag and fills these before the form is drawn, and the main button later
 * follows the same flag.
 */
#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/guild/joining/GuildForm.h"

namespace tarnhold {

class GuildDataManager;

// Founds a guild, or changes the settings of the player's own, in one popup.
class UIGuild_Setting : public UIWindow<UIGuild_Setting> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Button> btn_back, btn_confirm, btn_double_check, btn_select_cc;
    Ref<Node> tr_btn_close, tr_name_root, rt_cc_base;
    std::array<Ref<Node>, 2> arr_btn_root;  // for settings, for founding
    GuildForm::Inputs arr_input_field;
    std::vector<Ref<Text>> arr_input_field_desc;
    Ref<Text> txt_type, txt_condition_point, txt_set_cc, txt_make_amount, txt_title, txt_select_cc_btn_title;
    std::array<Ref<Image>, 2> icon_btn_arrow;  // of the points: left, right
    std::array<Ref<Button>, 2> icon_btn_arrow_base;
    Ref<Image> icon_payment_type, icon_flag_back, icon_flag_symbol;
    Ref<VerticalGroup> vlg_root;

    void InitUserData() override;
    using UIWindow::Show;
    // True for the settings, false for founding.
    void Show(bool call_guild_info);
    // Accepts an empty row, which countryOrAny replaces.
    void SetCC(const Row<RefCountryName>& ref_cc);
    void CheckFlagChange(int back_id, int symbol_id);
    void MakeSetup();
    // More than a test: a failed check shows a warning, and a banned name also empties its field.
    bool CheckName(const std::string& name) { return _form.CheckName(name); }
    // Can rewrite the slogan or description field while checking it.
    bool CheckString(const std::string& str_check, int index) { return _form.CheckString(str_check, index); }

    void OnBtnPointArrow(int left);
    void OnBtnTypeArrow(int left);
    void OnBtnFlagSetting();
    void OnBtnSelectCC();
    void OnBtnDoubleCheck() { _form.checkNameOnServer(this); }
    void OnBtnMakeGuild();
    void OnBtnConfirm();
    // One button serves both modes, so its meaning depends on the flag from the last Show.
    void OnBtnMain() { _call_guild_info ? OnBtnConfirm() : OnBtnMakeGuild(); }
    void OnBtnClose();
    void onFrame() override;

    FIELDS(UIGuild_Setting, background, btn_back, btn_confirm, btn_double_check, btn_select_cc, tr_btn_close,
           tr_name_root, rt_cc_base, arr_btn_root, arr_input_field, arr_input_field_desc, txt_type, txt_condition_point,
           txt_set_cc, txt_make_amount, txt_title, txt_select_cc_btn_title, icon_btn_arrow, icon_btn_arrow_base,
           icon_payment_type, icon_flag_back, icon_flag_symbol, vlg_root)
    BUTTONS(UIGuild_Setting, OnBtnPointArrow, OnBtnTypeArrow, OnBtnFlagSetting, OnBtnSelectCC, OnBtnDoubleCheck,
            OnBtnMain, OnBtnClose)

private:
    void Setup_CallMake();
    // Opens the window itself, unlike Setup_CallMake, after which Show opens it.
    void Setup(const Shared<GuildDataManager>& guild_data);
    void showForm();
    void RefreshConditionBtn();
    void RefresTypeText();
    void RefreshFlag();
    void RefreshInputFieldString();
    void RefreshChangeCCBtn();
    void SpawnMakeGuildPopup();
    void CallMakeGuild();
    void CallGuildSetting();

    GuildForm _form;
    // Set the country through SetCC, because other methods read country->code without a check.
    GuildChoices _choices;  // its emblem is ids of RefGuildImage
    // Null while founding; the refresh methods take that as having no guild to read from.
    Shared<GuildDataManager> _guild_data;
    bool _call_guild_info = false;
    // Started by Setup to count down the wait for the next country change.
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold
