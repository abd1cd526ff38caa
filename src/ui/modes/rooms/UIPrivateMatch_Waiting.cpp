/*
 * Shows the host's open room while it waits, and takes the lobby's account bar and menu away for
 * that time. Show() reads the room's map, rule and code from the parameters the match client was
 * created with. From there the window ends in one of two ways: a cancel, which drops the
 * connection and the room, or the start of the match, which keeps both. Both ways pass through
 * close() before UIPrivateMatch is told.
 */
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"

#include "match/client/MatchClient.h"
#include "match/client/MatchClientConst.h"
#include "net/tcp/TcpClient.h"
#include "ui/framework/base/DoubleTapShield.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

void UIPrivateMatch_Waiting::Show(Ref<MatchClient> match_client, const Shared<CardItem>& hero_card) {
    namespace Param = MatchClientConst::Param;
    _match_client = match_client;
    const MatchParams& room = match_client->getCreateParam();
    // The distance from private_normal is the rule number. 0 and 1 are rooms with a code; any
    // other value, negative ones included, is shown as a guild call.
    const int rule = room.get(Param::match_type) - GameConst::MatchType::private_normal;
    const bool is_private = rule == 0 || rule == 1;
    background->SnapScreen();
    btn_cancel->interactable = true;
    modes::showMap(room.get(Param::map_id), img_map, txt_map_name);
    // Guards the array access below: an unlisted number would read outside rule_ids, so it falls
    // back to entry 0.
    const bool is_listed = rule >= 0 && rule < std::ssize(UIPrivateMatch::rule_ids);
    txt_rule->text = uiText(UIPrivateMatch::rule_ids[is_listed ? rule : 0]);
    txt_code->text = room.get(Param::match_code);
    setShown(root_code, is_private);
    setShown(root_guild_call, !is_private);
    UIAccount::instance()->Hide();
    UIMenu::instance()->Hide();
    UIBase::Show();
    DoubleTapShield::raise();
    modes::showHero(hero_card, img_hero, hero_edge);
}

void UIPrivateMatch_Waiting::Hide() {
    // Without this check, hiding a window that is already closed would bring the account bar and
    // menu back over whatever is on screen.
    if (!isOpen()) return;
    if (const auto account = UIAccount::instance()) account->Show();
    if (const auto menu = UIMenu::instance()) menu->Show();
    UIBase::Hide();
}

// A room that nobody enters ends by itself.
void UIPrivateMatch_Waiting::onFrame() {
    if (!_match_client) OnBtnCancel();
}

void UIPrivateMatch_Waiting::OnBtnCancel() {
    // The button's flag doubles as a latch. close() turns it off, so a second press, or onFrame
    // finding the client gone, cannot cancel twice.
    if (!btn_cancel->interactable) return;
    close();
    if (const auto link = TcpClient::instance()) link->Disconnect();
    UIPrivateMatch::instance()->cancelRoom();
}

void UIPrivateMatch_Waiting::OnBtnShare() {
    UIPrivateMatch::instance()->OnBtnShare();
}

void UIPrivateMatch_Waiting::onMatchStarted() {
    // Unlike OnBtnCancel, this leaves the TCP link connected and does not call cancelRoom().
    close();
    UIPrivateMatch::instance()->onMatchStarted();
}

void UIPrivateMatch_Waiting::close() {
    btn_cancel->interactable = false;
    modes::resetCloseTween(*this);
    Hide();
}

}  // namespace tarnhold
