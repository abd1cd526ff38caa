#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class GuildDataManager;

// What the two popups that describe a guild have in common: its facts, and settings that can be changed on the spot.
template <class Screen>
class GuildSheet : public UIWindow<Screen> {
public:
    Ref<Text> txt_guild_name, txt_guild_owner_name, txt_weekly_contribution, txt_cc, txt_guild_point, txt_user_count,
        txt_guild_type, txt_crown_condition;
    Ref<InputField> if_introduce;
    Ref<Node> rt_base;  // stays above the keyboard
    std::vector<Ref<Node>> tr_representation_controlls;

    const Shared<GuildDataManager>& view_guild_data() const { return _view_guild_data; }
    static bool am_i_representation();
    // Whether the player may ask to join; else a toast says why not.
    bool CheckJoined() const;
    // Writes the text into the introduction, with banned words masked.
    bool CheckString(const std::string& str_check);

    void OnBtnPointArrow(int left);
    void OnBtnTypeArrow(int left);
    void OnBtnChangeIntroduce();
    void OnIntroduceChange(const std::string& value);
    void CallbackScreenKeyboard(const std::string& message) {}
    void OnBtnClose();
    void onFrame() override;

    FIELDS(GuildSheet, txt_guild_name, txt_guild_owner_name, txt_weekly_contribution, txt_cc, txt_guild_point,
           txt_user_count, txt_guild_type, txt_crown_condition, if_introduce, rt_base, tr_representation_controlls)
    BUTTONS(GuildSheet, OnBtnPointArrow, OnBtnTypeArrow, OnBtnChangeIntroduce, OnBtnClose)

protected:
    using GuildCallback = std::function<void(const Shared<GuildDataManager>&)>;

    void load(int guild_id, std::function<void()> complete_action, GuildCallback loaded);
    // Ends the wait and shows the popup; without data it closes instead, and answers false.
    bool open(const Shared<GuildDataManager>& guild_data);
    void showFacts();
    void showConditions();
    virtual void onEdited() {}
    // Others join, leave and are promoted while the player looks at their own guild.
    virtual void onNews() = 0;

    Shared<GuildDataManager> _view_guild_data;
    std::function<void()> show_complete;
    std::string _str_introduce;
    int _guild_type_index = 0, _join_league_point = 0;
    int _shown_revision = 0;
    bool _my_guild = false;
    bool _active_guild_setting = false;  // it is the player's own, and they may configure it
    bool _change_state = false;          // what is edited differs from the guild's
};

}  // namespace tarnhold
