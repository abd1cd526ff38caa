/*
 * Shows a match in the guild chat, with a panel for each player and a button that fetches the
 * recording. Setup takes the match log out of either kind of message, writes the titles, and lets
 * SetupMember deal the members to the panels. SetSizeY then fits the height of the cell to the
 * number of panel pairs. Cells are filled again for other messages, so Setup sets anew what it
 * shows, and a late answer must check that its match is still the one on display.
 */
#include "ui/league/logs/UISocial_ChatItem_Replay.h"

#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/BattleLogMember.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

void UISocial_ChatItem_Replay_Player::Setup(const BattleLogMember& player, int match_type) {
    // Decides between the two looks of the panel: guild and base for 3v3, points for any other
    // match type.
    const bool in_team = match_type == GameConst::MatchType::team_3v3;
    txt_player_name->text = player.name();
    league::showPlayer(icon_honor, player.number("player_icon"));
    league::showActorIcon(icon_hero, player.number("hero"));
    ui_edge->Setup(player.number("hero_edge"));
    setShown(tr_point_root, !in_team);
    showAll(std::array{tr_guild_root, tr_base}, in_team);
    player.showGuildEmblem(icon_guild, icon_guild_back);
    txt_guild_name->text = player.guildName();
    player.showStanding(txt_league_point, icon_winpoint, 10, grouped(player.number("point")));
    node()->setActive(true);
}

void UISocial_ChatItem_Replay_Player::OnEdgeAni() {
    ui_edge->OnEdgeAnimation();
}

void UISocial_ChatItem_Replay_Player::SetupAdditiveMask(Ref<Node> mask) {
    ui_edge->SetupAdditiveMask(mask);
}

void UISocial_ChatItem_Replay_Player::SetupGuildIcon(int symbol, int back, std::span<const Ref<Image>> images) {
    // Expects the symbol's image first and the background second. With fewer than two images
    // nothing is drawn.
    if (images.size() >= 2) BattleLogMember::showGuildEmblem(symbol, back, images[0], images[1]);
}

void UISocial_ChatItem_Replay::ScrollCellIndex(int index) {
    const auto message = GetMessage(index);
    // The class of the message decides the type; whatever is not a guildship match is treated as a
    // share.
    Setup(message,
          std::dynamic_pointer_cast<GuildMessageGuildshipMatch>(message) ? set_type_guild_ship : set_type_share);
}

void UISocial_ChatItem_Replay::Setup(const Shared<GuildMessage>& message, int type) {
    const auto shared = std::dynamic_pointer_cast<GuildMessageReplay>(message);
    const auto friendly = std::dynamic_pointer_cast<GuildMessageGuildshipMatch>(message);
    // A message of any other kind leaves the log null, which hides the cell and ends Setup.
    _user_match_log = shared ? shared->user_match_log : friendly ? friendly->user_match_log : nullptr;
    node()->setActive(_user_match_log != nullptr);
    if (!_user_match_log) return;
    _message = message;
    txt_share_title->text = type == set_type_guild_ship
                                ? uiText("GUILD_MATCH_RESULT")
                                : uiText("GUILD_REPLAY_TITLE", league::literal(message->ack_user.user_name));
    // The subtitle is optional in the layout.
    if (txt_share_subtitle)
        txt_share_subtitle->text = message->msg.empty() ? uiText("MAIL_SHARE_DESC") : league::literal(message->msg);
    if (type == set_type_guild_ship) UpdateCreationTime();
    SetupMember();
    setInteractable(btn_play, _user_match_log->canReplay());
    if (const auto motion = node()->get<Animator>())
        fire(motion, std::exchange(message->new_message, false) ? "idle" : "old");
    OnHeroEdgeAni();
}

void UISocial_ChatItem_Replay::OnHeroEdgeAni() {
    for (const auto& panel : arr_players) panel->OnEdgeAni();
}

void UISocial_ChatItem_Replay::SetupRtMask(Ref<Node> mask) {
    for (const auto& panel : arr_players) panel->SetupAdditiveMask(mask);
    UISocial_ChatItem_Base::SetupRtMask(mask);
}

void UISocial_ChatItem_Replay::OnBtnPlay() {
    // The log is captured because the cell may show another match by the time the answer comes.
    // Only if it is still the same one does an unreadable recording disable the button.
    fetchReplay(_user_match_log, whileAlive(this, [this, asked = _user_match_log](bool readable) {
                    if (!readable && asked == _user_match_log) setInteractable(btn_play, false);
                }));
}

void UISocial_ChatItem_Replay::SetupMember() {
    const UserMatchLog4& log = *_user_match_log;
    const int own_team = BattleLogMember(log.getMemberByUserID(log.user_id)).number("team_type");
    // Hides all panels first; the Setup of a panel turns on those that get a member.
    showAll(arr_players, false);
    // Next free panel of each side, going up in steps of two. In a 3v3 match the own team fills 0,
    // 2, 4 and the other 1, 3, 5. A fourth member of a side would reach 6 or 7 and is skipped.
    std::array<std::size_t, 2> next{0, 1};
    for (const BattleLogMember member : log.getMembers()) {
        std::size_t& panel = next[member.number("team_type") == own_team ? 0 : 1];
        if (panel < arr_players.size()) arr_players[panel]->Setup(member, log.match_type);
        panel += 2;
    }
    // Six members make three pairs, two make one. The team bases appear from two pairs on.
    const int pairs = static_cast<int>(log.getMembers().size()) / 2;
    showAll(tr_player_base, pairs > 1);
    SetSizeY(pairs);
}

void UISocial_ChatItem_Replay::SetSizeY(int active_count) {
    constexpr float top_root_size_y = 23.1f, middle_root_size_y = 21.9f;
    // Space that a vertical group adds around its children: its margins, plus its spacing once for
    // each gap.
    const auto around = [](const engine::LayoutGroup& group, int gaps) {
        return group.spacing.y * static_cast<float>(gaps) + group.margins.top + group.margins.bottom;
    };
    // Three pairs take three panel heights and two gaps. All panels are taken to be as high as the
    // first.
    const float panels = arr_players[0]->node()->size().y * static_cast<float>(active_count) +
                         around(*tr_player_root[0]->get<VerticalGroup>(), active_count - 1);
    rt_vs_root->setHeight(panels);
    // Two gaps, because three parts lie on top of each other: top, middle and the panels.
    node()->setHeight(top_root_size_y + middle_root_size_y + around(*rt_pivot->get<VerticalGroup>(), 2) + panels);
}

}  // namespace tarnhold
