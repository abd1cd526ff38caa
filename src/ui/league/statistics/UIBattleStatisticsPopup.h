/*
 * Declares a popup that picks one of three pages by number and hands it the match through a shared
 * virtual Setup, with which the pages fill three slots a side.
 */
#pragma once

#include <array>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class ManaUserSlot;
class UIUserSlot_KillCount;
struct UserMatchLog4;

class UIBattleStatisticsPopup_page : public Component {
public:
    // Does nothing unless a page overrides it, so ShowPage can call it on each page alike.
    virtual void Setup(const UserMatchLog4& match_log, int player_team_type) {}
};

class UIBattleStatisticsPopup_KillCount : public UIBattleStatisticsPopup_page {
public:
    // dealMembers fills these in the order of the log and leaves out a fourth member of a side.
    std::array<Ref<UIUserSlot_KillCount>, 3> player_team, opponent_team;

    void Setup(const UserMatchLog4& match_log, int player_team_type) override;

    FIELDS(UIBattleStatisticsPopup_KillCount, player_team, opponent_team)
};

// Its slots say which mana it shows.
class UIBattleStatisticsPopup_UsingMana : public UIBattleStatisticsPopup_page {
public:
    std::array<Ref<ManaUserSlot>, 3> player_team, opponent_team;

    void Setup(const UserMatchLog4& match_log, int player_team_type) override;

    FIELDS(UIBattleStatisticsPopup_UsingMana, player_team, opponent_team)
};

// Adds no code of its own: another kind of slot gives it other counts through partsOf.
class UIBattleStatisticsPopup_PlaceOfUsingMana : public UIBattleStatisticsPopup_UsingMana {};

// One figure of a team match, member by member.
class UIBattleStatisticsPopup : public UIWindow<UIBattleStatisticsPopup> {
public:
    // The numbers are places in pages and in the titles of ShowPage, so the three must keep one
    // order.
    enum Page { kill_count, using_mana, place_of_using_mana };

    std::array<Ref<UIBattleStatisticsPopup_page>, 3> pages;
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_title;

    void ShowPage(const UserMatchLog4& match_log, int player_team_type, int index);
    void OnBtnBackButton() { Hide(); }

    FIELDS(UIBattleStatisticsPopup, pages, background, txt_title)
    BUTTONS(UIBattleStatisticsPopup, OnBtnBackButton)
};

}  // namespace tarnhold
