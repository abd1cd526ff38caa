/*
 * Panels that show one member of a logged match. A shared base holds the picture, name, honor
 * icon, guild and hero frame, and two kinds build on it. Both are filled through a Setup that
 * takes a BattleLogMember. The 3v3 kind passes it straight to the base, while the other also takes
 * the match log and keeps a pooled list of unit rows.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class BattleLogMember;
class UIProfile_UnitRow_Item;
struct UserMatchLog4;

// What the two kinds of a member's panel share.
class BattleLogPlayerPanel : public Component {
public:
    Ref<Image> img_hero, icon_honor, icon_guild_back, icon_guild_symbol;
    Ref<Text> txt_name, txt_guild_name;
    Ref<UICardHeroEdge> ui_hero_edge;

    void SetupHeroFrame(int edge_level);
    void SetupGuild(const BattleLogMember& member);
    void OnFrameAni();
    void OnBtnProfile();

    FIELDS(BattleLogPlayerPanel, img_hero, icon_honor, icon_guild_back, icon_guild_symbol, txt_name, txt_guild_name,
           ui_hero_edge)
    BUTTONS(BattleLogPlayerPanel, OnBtnProfile)

protected:
    // Protected, so that callers fill a panel through the Setup of its kind.
    void show(const BattleLogMember& member);

private:
    int _user_id = 0;
};

// A player with points and deck. Levels show only where they count.
class UIBattleLog_Item_Player : public BattleLogPlayerPanel {
public:
    Ref<Text> txt_heroLevel, txt_point;
    Ref<Image> icon_star;
    Ref<UIProfile_UnitRow_Item> card_source;
    Ref<Node> card_root;
    int champions_font_size = 10;

    void Setup(const BattleLogMember& member, const UserMatchLog4& match_log);

    FIELDS(UIBattleLog_Item_Player, txt_heroLevel, txt_point, icon_star, card_source, card_root, champions_font_size)

private:
    PooledRows<UIProfile_UnitRow_Item> card_list;
};

class UIBattleLog_Item_Player_3v3 : public BattleLogPlayerPanel {
public:
    void Setup(const BattleLogMember& member) { show(member); }
    // Reaches the guild part alone, without filling the rest again.
    void UpdateGuildInfo(const BattleLogMember& member) { SetupGuild(member); }
};

}  // namespace tarnhold
