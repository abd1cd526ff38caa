/*
 * Loads a guild for a popup, shows its facts and takes edits of its introduction, point minimum
 * and recruitment type. A screen calls load, whose callback has to pass the answer to open, and
 * goes on to showFacts only if open answered true. Edits change copies held by the popup and are
 * reported through onEdited; showFacts overwrites those copies with the guild's own values.
 */
#include "ui/guild/home/GuildSheet.h"

#include "refdata/text/RefBlackListManager.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild_Info.h"
#include "ui/guild/home/UIGuild_Management.h"
#include "ui/lobby/main/UINetworkLoading.h"

namespace tarnhold {

template <class Screen>
void GuildSheet<Screen>::load(int guild_id, std::function<void()> complete_action, GuildCallback loaded) {
    // The loading sign and the screen lock stay up until open takes them down, so the loaded
    // callback has to call open for a null answer as well.
    UINetworkLoading::instance()->Show();
    UIScreenLock::Show();
    SoundControl::PlayUISound(Const::UISound_CardOpen);
    show_complete = std::move(complete_action);
    guilds::client().GetGuildData(guild_id, whileAlive(this, std::move(loaded)));
}

template <class Screen>
bool GuildSheet<Screen>::open(const Shared<GuildDataManager>& guild_data) {
    UINetworkLoading::instance()->Hide();
    UIScreenLock::Hide();
    if (!guild_data) {
        warn("PROFILE_LOAD_FAIL");
        OnBtnClose();
        return false;
    }
    UIBase::Show();
    // The action is taken out before it runs, so it runs once, and it may start another load
    // without its new action being wiped afterwards.
    if (const auto complete = std::exchange(show_complete, {})) complete();
    _view_guild_data = guild_data;
    return true;
}

template <class Screen>
void GuildSheet<Screen>::OnBtnClose() {
    this->Hide();
    TurnOnManager::Show_UI();
}

// ---- what it shows

template <class Screen>
void GuildSheet<Screen>::onFrame() {
    // _my_guild is set by showFacts, so there is no news before the facts were first shown. onNews
    // has to bring _shown_revision up to date, as showFacts does, or it is called again on each
    // frame.
    const bool is_own = _my_guild && _view_guild_data && _view_guild_data->guild;
    if (is_own && _view_guild_data->revision() != _shown_revision) onNews();
}

template <class Screen>
void GuildSheet<Screen>::showFacts() {
    const GuildDataManager& data = *_view_guild_data;
    _shown_revision = data.revision();
    _change_state = false;
    _str_introduce = data.guild_desc->description;
    _join_league_point = data.guild_setting->join_min_cp;
    _guild_type_index = data.guild_setting->recruitment_type;
    _my_guild = guilds::own().user_guild->guild_id == data.guild->guild_id;
    // Needs _my_guild from the line above: the right to configure counts only in the player's own
    // guild.
    _active_guild_setting = _my_guild && guilds::may(guilds::Authority::auth_guild_config);

    // Without such a member the owner's name becomes "-" and the contribution text is made from a
    // null.
    const auto head = findRow(data.dic_member, [](const GuildMember& member) {
        return member.user_id != 0 && member.grade == guilds::Grade::representation;
    });
    txt_guild_name->text = engine::literal(data.guild->name);
    txt_guild_owner_name->text = head ? engine::literal(head->name) : "-";
    txt_weekly_contribution->text = guilds::contributionText(head ? data.GetMemberStatistics(head->user_id) : nullptr);
    txt_cc->text = RefCountryName::GetName(data.guild_desc->cc);
    txt_guild_point->text = grouped(data.guild->point);
    txt_user_count->text = guilds::outOf(data.guild->member_cur_count, data.guild->member_max_count);
    if_introduce->setSilently(_str_introduce);
    showConditions();
    showAll(tr_representation_controlls, _my_guild && am_i_representation());
}

template <class Screen>
void GuildSheet<Screen>::showConditions() {
    txt_crown_condition->text = grouped(_join_league_point);
    txt_guild_type->text = StringManager::GetGuildRecruitmentType(_guild_type_index);
}

template <class Screen>
bool GuildSheet<Screen>::am_i_representation() {
    return guilds::myGrade() == guilds::Grade::representation;
}

template <class Screen>
bool GuildSheet<Screen>::CheckJoined() const {
    const GuildDataManager& data = *_view_guild_data;
    // The order decides which toast is seen, as only the first obstacle is told: 900 points
    // against a minimum of 1000 in a full guild warns of the points.
    const std::pair<bool, std::string_view> obstacles[]{
        {userData().league()->cur_point < data.guild_setting->join_min_cp, "GUILD_ALARM_FAIL_CP"},
        {data.guild->member_cur_count == data.guild->member_max_count, "GUILD_ALARM_FAIL_FULL"},
        {data.CheckBlackList(userData().game_data()->user_id), "GUILD_ALARM_FAIL_BLOCK"}};
    for (const auto& [holds, key] : obstacles) {
        if (!holds) continue;
        warn(key);
        return false;
    }
    return true;
}

// ---- editing

template <class Screen>
bool GuildSheet<Screen>::CheckString(const std::string& str_check) {
    if (!str_check.empty()) if_introduce->set(RefBlackListManager::containsBlacklist_change(str_check));
    return true;
}

template <class Screen>
void GuildSheet<Screen>::OnBtnPointArrow(int left) {
    // The copy changes before onEdited is called, so an override can compare the new value with
    // the guild's.
    _join_league_point = guilds::nextCutline(_join_league_point, left != 0);
    onEdited();
    showConditions();
}

template <class Screen>
void GuildSheet<Screen>::OnBtnTypeArrow(int left) {
    _guild_type_index = guilds::nextRecruitment(_guild_type_index, left != 0);
    onEdited();
    showConditions();
}

template <class Screen>
void GuildSheet<Screen>::OnBtnChangeIntroduce() {
    guilds::edit(if_introduce, guilds::config(Const::GuildConfig_Max_Explanation_String), rt_base,
                 whileAlive(this, [this](const std::string& text) { OnIntroduceChange(text); }));
}

template <class Screen>
void GuildSheet<Screen>::OnIntroduceChange(const std::string& value) {
    // The text can come from the field itself; then there is nothing to write back, but the edit
    // is still reported.
    if (value != if_introduce->get()) if_introduce->setSilently(value);
    onEdited();
}

// The template's bodies are in a .cpp, so each screen that uses them has to be instantiated here;
// a further one without its line would fail to link.
template class GuildSheet<UIGuild_Info>;
template class GuildSheet<UIGuild_Management>;

}  // namespace tarnhold
