/*
 * Measures the player's link once a second and its kind every five seconds, and shows them as
 * text, colour, bars and a warning. The latency becomes a level from 0 to 4, on which all but the
 * text depend; the antenna applies it in its own onFrame.
 */
#include "ui/battle/status/UIPlayerNetStatus.h"

#include "engine/network/Ping.h"
#include "ui/battle/PanelKit.h"

namespace tarnhold {

void UINetAntenna::onFrame() {
    if (!std::exchange(_update_level, false)) return;
    const float share = static_cast<float>(_target_level) / 5;
    ani_antenna->setFloat(id_antenna, share);
    // The clip of that name holds a look for each share, and its animator stands still.
    ani_antenna->play(id_antenna, 0, share);
}

void UIPlayerNetStatus::InitSingleton() {
    UISingletonBattle::InitSingleton();
    hideEach(node(), txt_warning);
}

void UIPlayerNetStatus::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    txt_ping->text.clear();
    // Zero makes both readings due on the first frame of the match.
    _next_update_ping_time = _next_update_nettype_time = 0;
    setShown(node(), !match_client->getCreateInfo().isReplay());
    setShown(txt_warning, false);
}

void UIPlayerNetStatus::onFrame() {
    if (!getLogicMatchRoom()) return;
    if (takeTurn(_next_update_ping_time, 1)) refreshPing();
    if (takeTurn(_next_update_nettype_time, 5)) refreshNetType();
}

int UIPlayerNetStatus::calcPingLevel(int latency) {
    constexpr std::array limits{100, 200, 400, 600};
    // The level is the number of limits that the latency stays under: 150 is below 200, 400 and
    // 600 and gives 3, while 600 or more gives 0.
    return static_cast<int>(std::ranges::count_if(limits, [&](int limit) { return latency < limit; }));
}

void UIPlayerNetStatus::refreshPing() {
    constexpr int unmeasured = 9999;
    if (getPlayerMemberID() < 0) return;
    const int latency = std::max(getMatchClient()->getPlayerBrain().getLatency(), 1);
    // A latency not yet measured is rated as 0, hence level 4, so that no warning shows before
    // there is a value.
    const int level = calcPingLevel(latency == unmeasured ? 0 : latency);
    txt_ping->text = latency == unmeasured ? "-" : uiText("BATTLE_PING", latency);
    txt_ping->color = UIData::getNetPing(getPingClrIndex(level));
    setShown(txt_warning, level < 2);
    antenna->SetLevel(level);
}

void UIPlayerNetStatus::refreshNetType() {
    const int kind = static_cast<int>(engine::reachability());
    txt_net_type->text = kind == 0 ? "-" : uiText(kind == 1 ? "BATTLE_NET_CELLULAR" : "BATTLE_NET_WIFI");
    txt_net_type->color = UIData::getNet_type(kind);
}

}  // namespace tarnhold
