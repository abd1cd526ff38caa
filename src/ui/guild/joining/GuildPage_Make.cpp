#include "ui/guild/joining/GuildPage_Make.h"

#include "app/root/MainControl.h"
#include "engine/animation/Timeline.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/guild/home/UISelectPopup_GuildSetting.h"
#include "ui/guild/joining/UIGuildJoin.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/shared/UISelectPopup.h"

namespace tarnhold {

void GuildPage_Make::InitUserData() {
    _form.bind(arr_input_field, arr_input_field_desc.size(), btn_doubleCheck);
    arr_input_field[GuildForm::description]->changed.add<GuildPage_Make>(
        this, 0, [this](const std::string&) { OnChangeIntroduceInput(); });
}

void GuildPage_Make::Show() {
    UIPageBase::Show();
    _form.double_check = false;
    _form.clear();
    _choices = GuildChoices::forNewGuild();
    SetJoinPointCondition(_choices.league_point);
    SetJoinType(_choices.recruitment_type);
    SetCC(_choices.country);
    txt_createCost->text = grouped(GuildForm::make_payment_amount());
    txt_introduce_string_len_desc->text =
        uiText("GUILD_CREATE_INTRO_DESC", guilds::config(Const::GuildConfig_Min_Explanation_String),
               guilds::config(Const::GuildConfig_Max_Explanation_String));
    ui_guild_emblem->Setup(0, 0);
    setShown(viewport, true);
    setShown(eff_create, false);
    OnChangeIntroduceInput();
}

void GuildPage_Make::OnBtnClose() {
    UIGuildJoin::instance()->OnBtnTab(UIGuildJoin::page_landing);
}

// ---- choosing

void GuildPage_Make::SetCC(const Row<RefCountryName>& country) {
    _choices.country = guilds::countryOrAny(country);
    txt_btnCountry->text = RefCountryName::GetName(_choices.country->code);
}

void GuildPage_Make::SetJoinType(int type) {
    _choices.recruitment_type = type;
    txt_guildInfo_type->text = _choices.recruitmentText();
}

void GuildPage_Make::SetJoinPointCondition(int points) {
    _choices.league_point = points;
    txt_condition->text = grouped(points);
}

void GuildPage_Make::OnChangeIntroduceInput() {
    const InputField& input = *arr_input_field[GuildForm::description];
    txt_introduce_string_len->text = guilds::outOf(static_cast<int>(utf16Length(input.get())), input.limit);
}

void GuildPage_Make::OnBtnCondition(int left) {
    SetJoinPointCondition(guilds::nextCutline(_choices.league_point, left != 0));
}

void GuildPage_Make::OnBtnGuildInfoType(int left) {
    SetJoinType(guilds::nextRecruitment(_choices.recruitment_type, left != 0));
}

void GuildPage_Make::OnBtnSelectGuildInfoType() {
    UISelectPopup_GuildSetting::instance()->Show(UISelectPopup_GuildSetting::Select_JoinType,
                                                 whileAlive(this, [this](int type) { SetJoinType(type); }));
}

void GuildPage_Make::OnBtnLeaguePoint() {
    UISelectPopup_GuildSetting::instance()->Show(
        UISelectPopup_GuildSetting::Select_LeaguePoint,
        whileAlive(this, [this](int points) { SetJoinPointCondition(points); }));
}

void GuildPage_Make::OnBtnSelectCC() {
    UISelectPopup::instance()->Show(UISelectPopup::Select_CC_Guild_Set, _choices.country->code);
    SoundControl::PlayUISound(Const::UISound_Deck);
}

void GuildPage_Make::OnBtnChangeEmblem() {
    UIGuildJoin::instance()->OnBtnTab(UIGuildJoin::page_emblem);
}

// ---- founding

void GuildPage_Make::OnBtnCreateGuild() {
    _form.whenReadyToFound(whileAlive(this, [this] { ShowCreateGuildPopup(); }));
}

void GuildPage_Make::ShowCreateGuildPopup() {
    _choices.background = ui_guild_emblem->index_bg();
    _choices.symbol = ui_guild_emblem->index_symbol();
    UIMakeGuildPopup::instance()->Show(_form.text(GuildForm::name), _choices, GuildForm::make_payment_amount(),
                                       whileAlive(this, [this] { CallMakeGuild(); }));
}

void GuildPage_Make::CallMakeGuild() {
    _form.establish(this, _choices, [this] { showNewGuild(); });
}

void GuildPage_Make::showNewGuild() {
    const Ref<UIGuild> screen = UIGuild::instance();
    screen->PresetForMake(_choices.symbol, _choices.background, _form.text(GuildForm::name));
    UIMenuPage::instance()->social_page->InitUserData();
    guilds::client().UpdateMyGuildInfo();
    UIMenu_Button_Social::instance()->RefreshChatUpdateTime(0);
    if (!UIGuildJoin::isShown()) return;  // the player has left the tab meanwhile

    UIGuildJoin::instance()->Hide();
    setShown(screen, true);
    guilds::client().GetGuildData(guilds::own().user_guild->guild_id,
                                  [screen](const Shared<GuildDataManager>& guild) { screen->SetupByMakeGuild(guild); });
    const Ref<Timeline> celebration = MainControl::instance()->timeline_make_guild;
    setShown(celebration, true);
    celebration->play();
}

// ---- the summary

void UIMakeGuildPopup::Show(const std::string& guildName, const GuildChoices& choices, int makePayment,
                            std::function<void()> confirm) {
    background->SnapScreen();
    ui_guild_emblem->Setup(choices.background, choices.symbol);
    txt_guildName->text = engine::literal(guildName);
    txt_guild_master_name->text = engine::literal(userData().game_data()->name);
    txt_countryName->text = choices.country->GetName();
    txt_joinCondition->text = grouped(choices.league_point);
    txt_guildType->text = choices.recruitmentText();
    txt_makePayment->text = grouped(makePayment);
    txt_btn_desc->text = uiText("GUILD_CREATE_ALARM");
    callMakeGuild = std::move(confirm);
    Show();
}

void UIMakeGuildPopup::OnBtnMake() {
    const auto confirm = std::exchange(callMakeGuild, {});
    if (!confirm) return;
    confirm();
    Hide();
}

}  // namespace tarnhold
