/*
 * Runs one form in two modes, picked by the flag given to Show. For settings it requests the
 * guild's data and opens when the reply arrives; for founding it opens at once with default
 * choices. Both ways fill _choices, which the buttons edit and showForm draws, while _form looks
 * after the typed texts and the name check. The choices leave the screen only when the player
 * saves or confirms the founding.
 */
#include "ui/guild/home/UIGuild_Setting.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_FlagChange.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/shared/UISelectPopup.h"

namespace tarnhold {

void UIGuild_Setting::InitUserData() {
    // The number of captions becomes the number of texts that the form's CheckString accepts.
    _form.bind(arr_input_field, arr_input_field_desc.size(), btn_double_check);
    MakeSetup();
}

void UIGuild_Setting::MakeSetup() {
    Icons::GetPaymentIcon(GuildForm::make_payment_type(), 0, into(icon_payment_type));
    txt_make_amount->text = grouped(GuildForm::make_payment_amount());
}

void UIGuild_Setting::Show(bool call_guild_info) {
    // Stops a countdown left from an earlier opening, which would otherwise go on refreshing the
    // country button while new data is awaited.
    _next_update_time.stop();
    _call_guild_info = call_guild_info;
    setShown(background, call_guild_info);
    btn_back->setEnabled(call_guild_info);
    popup_animation()->only_hide = !call_guild_info;
    if (call_guild_info) {
        background->SnapScreen();
        // Setup opens the popup once the data is here; an empty reply leaves it as it was.
        guilds::client().GetGuildData(
            guilds::own().user_guild->guild_id,
            whileAlive(this, [this](const Shared<GuildDataManager>& guild_data) { Setup(guild_data); }));
    } else {
        popup_animation()->ResetScale();
        Setup_CallMake();
        Show();
    }
}

void UIGuild_Setting::OnBtnClose() {
    Hide();
    if (_call_guild_info) TurnOnManager::Show_UI();
}

// ---- what it shows

void UIGuild_Setting::Setup_CallMake() {
    // With no guild data the text fields start empty and the country button has no waiting time.
    _guild_data = nullptr;
    _choices = GuildChoices::forNewGuild();
    // forNewGuild sets no emblem, so a new guild starts with background 1 and symbol 1.
    _choices.background = _choices.symbol = 1;
    btn_double_check->interactable = true;
    showForm();
}

void UIGuild_Setting::Setup(const Shared<GuildDataManager>& guild_data) {
    if (!guild_data) return;
    _guild_data = guild_data;
    // Edits go to this copy, so closing without saving leaves the loaded guild data as it was.
    _choices = {.background = guild_data->guild->background,
                .symbol = guild_data->guild->icon,
                .recruitment_type = guild_data->guild_setting->recruitment_type,
                .league_point = guild_data->guild_setting->join_min_cp,
                .country = RefCountryName::FindRefCC(guild_data->guild_desc->cc)};
    showForm();
    _next_update_time.setIn(1);
    Show();
}

void UIGuild_Setting::showForm() {
    txt_title->text = uiText(_call_guild_info ? "GUILD_INFO_SETTING" : "GUILD_CREATE_TITLE");
    setShown(tr_name_root, !_call_guild_info);
    // The settings mode hides the name row and spreads the remaining rows wider.
    vlg_root->spacing.y = _call_guild_info ? 15 : 5;
    setShown(arr_btn_root[0], _call_guild_info);
    setShown(arr_btn_root[1], !_call_guild_info);
    setShown(tr_btn_close, _call_guild_info);
    // A name approved during an earlier opening must not count for this one.
    _form.double_check = false;
    // Passing the choice through SetCC swaps a missing country for the one countryOrAny gives,
    // since country->code is read unchecked later on.
    SetCC(_choices.country);
    RefreshConditionBtn();
    RefresTypeText();
    RefreshFlag();
    RefreshInputFieldString();
    RefreshChangeCCBtn();
}

void UIGuild_Setting::RefreshConditionBtn() {
    // Left, then right, in the order of the arrow arrays. At 0 points the left arrow turns gray
    // and stops reacting; at the configured maximum the right one does.
    const bool can_step[]{_choices.league_point >= 1,
                          _choices.league_point < guilds::config(Const::GuildConfig_Max_Cp_Cutline)};
    for (std::size_t side = 0; side < icon_btn_arrow.size(); ++side) {
        icon_btn_arrow[side]->material = can_step[side] ? nullptr : Const::Material_Grayscale;
        icon_btn_arrow_base[side]->interactable = can_step[side];
    }
    txt_condition_point->text = grouped(_choices.league_point);
}

void UIGuild_Setting::RefresTypeText() {
    txt_type->text = _choices.recruitmentText();
}

void UIGuild_Setting::RefreshFlag() {
    // An emblem id without a row in the table falls back to the sprite named in the call.
    const auto show = [](Ref<Image> layer, int key, std::string_view otherwise) {
        const auto row = RefDataManager::GetRefData<RefGuildImage>(key);
        setSprite(layer, row ? row->image : otherwise);
    };
    show(icon_flag_back, RefGuildImage::GetKey_Guild_Back(_choices.background), "icon_guild_bg01");
    show(icon_flag_symbol, RefGuildImage::GetKey_Guild_Symbol(_choices.symbol), "icon_guild_symbol01");
}

void UIGuild_Setting::RefreshInputFieldString() {
    _form.clear();
    if (!_guild_data) return;
    arr_input_field[GuildForm::slogan]->set(_guild_data->guild_desc->slogan);
    arr_input_field[GuildForm::description]->set(_guild_data->guild_desc->description);
}

void UIGuild_Setting::RefreshChangeCCBtn() {
    // Zero while founding, so the country can then be changed freely.
    const TimeSpan wait = _guild_data && _guild_data->guild_setting
                              ? _guild_data->guild_setting->next_cc_change_remain_time()
                              : TimeSpan();
    setUsable(btn_select_cc, wait.ticks <= 0);
    txt_select_cc_btn_title->text =
        wait.ticks > 0 ? StringManager::MakeTimeSpanString(wait) : uiText("GUILD_SEARCH_CHANGE");
}

void UIGuild_Setting::onFrame() {
    if (!_next_update_time.isDue()) return;
    // Rearms itself, so the remaining time is redrawn about once a second instead of on every
    // frame.
    _next_update_time.setIn(1);
    RefreshChangeCCBtn();
}

// ---- choosing

// Unlike the arrows of the other screens, these stop at the ends.
void UIGuild_Setting::OnBtnPointArrow(int left) {
    const int step = guilds::config(Const::GuildConfig_Interval_Cp_Cutline);
    // The last step is cut short at either end. With a step of 100 and a maximum of 600, 550 goes
    // up to 600 and 50 goes down to 0.
    _choices.league_point =
        left ? std::max(_choices.league_point - step, 0)
             : std::min(_choices.league_point + step, guilds::config(Const::GuildConfig_Max_Cp_Cutline));
    RefreshConditionBtn();
    SoundControl::PlayUISound(Const::UISound_Default_Cute_Touch);
}

void UIGuild_Setting::OnBtnTypeArrow(int left) {
    _choices.recruitment_type = guilds::nextRecruitment(_choices.recruitment_type, left != 0);
    RefresTypeText();
    SoundControl::PlayUISound(Const::UISound_Default_Cute_Touch);
}

void UIGuild_Setting::OnBtnFlagSetting() {
    const Ref<UIGuild_FlagChange> picker = UIGuild_FlagChange::instance();
    // The picker gets the current ids before it is shown, so it can open on them.
    picker->current_back_id = _choices.background;
    picker->current_symbol_id = _choices.symbol;
    picker->Show();
    SoundControl::PlayUISound(Const::UISound_Deck);
    PushTurnOn();
}

// Changes only the working choice and its picture; the guild itself keeps its emblem until the
// settings are saved.
void UIGuild_Setting::CheckFlagChange(int back_id, int symbol_id) {
    _choices.background = back_id;
    _choices.symbol = symbol_id;
    RefreshFlag();
}

void UIGuild_Setting::OnBtnSelectCC() {
    UISelectPopup::instance()->Show(UISelectPopup::Select_CC_Guild_Set, _choices.country->code);
    SoundControl::PlayUISound(Const::UISound_Deck);
}

void UIGuild_Setting::SetCC(const Row<RefCountryName>& ref_cc) {
    _choices.country = guilds::countryOrAny(ref_cc);
    txt_set_cc->text = RefCountryName::GetName(_choices.country->code);
}

// ---- founding

void UIGuild_Setting::OnBtnMakeGuild() {
    SoundControl::PlayUISound(Const::UISound_Default_Pay_02);
    // The confirmation can come after a delay, hence whileAlive: it is dropped if this window is
    // gone by then.
    _form.whenReadyToFound(whileAlive(this, [this] { SpawnMakeGuildPopup(); }));
}

void UIGuild_Setting::SpawnMakeGuildPopup() {
    // Shows the name the server checked, which whenReadyToFound has just found equal to the typed
    // one. Nothing is paid or sent before the player agrees here.
    UIPopupRoot::SpawnPopup(UIPopupRoot::MakeGuild, uiText("GUILD_CREATE_TITLE"),
                            uiText("GUILD_CREATE_CHECK", engine::literal(guilds::own().user_guild->checked_name)),
                            whileAlive(this, [this] { CallMakeGuild(); }));
}

void UIGuild_Setting::CallMakeGuild() {
    // The callback can capture this bare, because establish wraps it in whileAlive for the same
    // screen. It runs after the new guild's data has been refreshed, so UIGuild opens with that
    // data.
    _form.establish(this, _choices, [this] {
        UIGuildJoin::instance()->Hide();
        UIGuild::instance()->Show();
        OnBtnClose();
    });
}

// ---- saving

void UIGuild_Setting::OnBtnConfirm() {
    // maskTexts writes the masked texts back into the fields, and CallGuildSetting reads the
    // fields afterwards, so the masked version is what gets sent.
    if (_form.maskTexts()) CallGuildSetting();
}

void UIGuild_Setting::CallGuildSetting() {
    // Runs once the save has succeeded. The popup closes only when the info window reports that it
    // is done.
    const auto showSaved = [this] {
        guilds::client().UpdateMyGuildInfo();
        UIGuild::instance()->RefreshGuildInfo();
        UIGuild_Info::instance()->Show(guilds::own().user_guild->guild_id, whileAlive(this, [this] { OnBtnClose(); }),
                                       false);
    };
    // The symbol goes before the background here, the reverse of CheckFlagChange. Both are plain
    // numbers, so a swap would still compile.
    HttpClient::Guild_Set_Desc_N_Setting(
        _choices.symbol, _choices.background, _form.text(GuildForm::slogan), _form.text(GuildForm::description),
        _choices.recruitment_type, _choices.league_point, _choices.country->code, underLock(this, {.then = showSaved}));
}

}  // namespace tarnhold
