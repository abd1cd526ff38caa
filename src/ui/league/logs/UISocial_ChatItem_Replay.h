#pragma once

#include <array>
#include <span>

#include "ui/framework/base/UISingleton.h"
#include "ui/guild/chat/UISocial_ChatItem_Base.h"

namespace tarnhold {

class BattleLogMember;
struct GuildMessage;
struct UserMatchLog4;

class UISocial_ChatItem_Replay_Player : public Component {
public:
    Ref<Text> txt_player_name, txt_league_point, txt_guild_name;
    Ref<Image> icon_honor, icon_hero, icon_winpoint, icon_guild, icon_guild_back;
    Ref<UICardHeroEdge> ui_edge;
    Ref<Node> tr_base, tr_point_root, tr_guild_root;

    // Teams show their guilds in place of their points.
    void Setup(const BattleLogMember& player, int match_type);
    void OnEdgeAni();
    void SetupAdditiveMask(Ref<Node> mask);
    static void SetupGuildIcon(int symbol, int back, std::span<const Ref<Image>> images);

    FIELDS(UISocial_ChatItem_Replay_Player, txt_player_name, txt_league_point, txt_guild_name, icon_honor, icon_hero,
           icon_winpoint, icon_guild, icon_guild_back, ui_edge, tr_base, tr_point_root, tr_guild_root)
};

// A match in the guild's chat: a shared replay, or the result of a friendly match.
class UISocial_ChatItem_Replay : public UISocial_ChatItem_Base {
public:
    static constexpr int set_type_share = 0, set_type_guild_ship = 1;

    Ref<Text> txt_share_title, txt_share_subtitle;
    std::array<Ref<UISocial_ChatItem_Replay_Player>, 6> arr_players;  // the own team takes the even ones
    Ref<Button> btn_play;
    Ref<Node> rt_pivot, rt_vs_root;
    std::array<Ref<Node>, 2> tr_player_root, tr_player_base;

    void ScrollCellIndex(int index);
    // Hidden for a message without a match.
    void Setup(const Shared<GuildMessage>& message, int type);
    void OnHeroEdgeAni();
    void SetupRtMask(Ref<Node> mask) override;
    // Only fetches the recording.
    void OnBtnPlay();
    void StartReplay(const Shared<UserMatchLog4>& log) {}

    FIELDS(UISocial_ChatItem_Replay, txt_share_title, txt_share_subtitle, arr_players, btn_play, rt_pivot, rt_vs_root,
           tr_player_root, tr_player_base)
    BUTTONS(UISocial_ChatItem_Replay, OnBtnPlay)
    CALLS(UISocial_ChatItem_Replay, ScrollCellIndex)

private:
    void SetupMember();
    void SetSizeY(int active_count);

    Shared<UserMatchLog4> _user_match_log;
};

}  // namespace tarnhold
