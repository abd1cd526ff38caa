/*
 * Shows a guild mate's call to a match, lets the player pick a hero and joins the host's room.
 * Show stores the message first, since the setup, the join and the handling of its result all read
 * it. Pressing start locks the buttons and sets _joining; from then on either MatchStarterCallback
 * or onFrame takes the window away. The hero sent is HeroSelector's, while the arrow handlers work
 * on a list of their own in _heroes.
 */
#include "ui/modes/rooms/UIGuildshipMatch_Confirm.h"

#include "core/constants/NetConst.h"
#include "match/client/MatchClient.h"
#include "match/client/MatchClientFactory.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/store/RefDataManager.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/HeroArrows.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "ui/modes/tab/UIMatchMapInfo.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

void UIGuildshipMatch_Confirm::InitUserData() {
    HeroSelector->Init();
}

void UIGuildshipMatch_Confirm::Show(const Shared<GuildMessageGuildshipMatch>& message) {
    background->SnapScreen();
    // Has to be stored before Setup, which dereferences it at once.
    _guildship_message = message;
    Setup();
    UIBase::Show();
}

void UIGuildshipMatch_Confirm::HideNLockAni() {
    // The map info is a window of its own and would stay open if it weren't closed here.
    UIMatchMapInfo::instance()->OnClose();
    UIBase::HideNLockAni();
}

void UIGuildshipMatch_Confirm::onFrame() {
    // Two things end the wait besides the callback: the match client is gone, or the search screen
    // has taken over.
    if (_joining && (!_match_client || UISearchOpponent::isShown())) HideNLockAni();
}

void UIGuildshipMatch_Confirm::Setup() {
    const GuildMessageGuildshipMatch& call = *_guildship_message;
    // onFrame hides the window without clearing this flag or unlocking the buttons, so both are
    // reset each time a message is shown.
    _joining = false;
    setButtonsInteractable(true);
    if (const auto league = RefLeague::GetLeagueID(call.ack_user.user_league))
        league->GetIconSpriteSmall(into(icon_opponent_league));
    if (const auto honor = RefDataManager::GetRefData<RefHonorPlayerIcon>(call.ack_user.user_icon))
        honor->GetIconSprite(into(icon_opponent_honor));
    setSprite(icon_heros[1], hostHeroIcon());
    heros_edge[1]->Setup(call.user_hero_edge);

    const auto map = RefDataManager::GetRefData<RefMatchMap>(call.map_id);
    modes::showMap(call.map_id, icon_map, txt_map_name);
    // Without a map row or a minimap there is nothing to open, so the button goes.
    setShown(icon_info, map && !map->minimap.empty());
    txt_title->text = uiText("GUILD_MATCH_POPUP", engine::literal(call.ack_user.user_name));
    txt_message->text = engine::literal(call.msg);
    HeroSelector->SetupMineOnly(true);
    HeroSelector->OnEnableHeroPortait(true);
}

std::string UIGuildshipMatch_Confirm::hostHeroIcon() const {
    const auto hero = RefActor::GetActor(_guildship_message->user_hero);
    // The host may have chosen the random hero, for whom there is no row.
    if (!hero) return random_hero_icon;
    const int skin_id = _guildship_message->user_hero_skin;
    const auto skin = skin_id != 0 ? RefDataManager::GetRefData<RefSkin>(skin_id) : nullptr;
    // Skin id 0 skips the lookup, and both that and an id without a row fall back to the hero's
    // own icon.
    return skin ? skin->param3 : hero->icon;
}

void UIGuildshipMatch_Confirm::OnBtnStartMatch() {
    setButtonsInteractable(false);
    // From here on onFrame watches the client, and it goes on until the callback clears the flag.
    _joining = true;
    // The room is named by the host's user id, written as text. A hero id of 0 asks for the random
    // hero.
    _match_client = MatchClientFactory::getSingleton()->createGuildship_JoinRoom(
        numberText(_guildship_message->ack_user.user_id), HeroSelector->shownHeroId());
    modes::lockUntilStarted(_match_client);
}

void UIGuildshipMatch_Confirm::OnBtnActiveMinimap() {
    UIMatchMapInfo::instance()->toggle(_guildship_message->map_id, icon_info->node());
}

void UIGuildshipMatch_Confirm::OnBtnClose() {
    modes::resetCloseTween(*this);
    Hide();
}

void UIGuildshipMatch_Confirm::OnAnimEventEnalbeHeroPortrait(bool enabled) {
    HeroSelector->OnEnableHeroPortait(enabled);
}

void UIGuildshipMatch_Confirm::MatchStarterCallback(int result) {
    namespace Code = NetConst::ErrorCode;
    constexpr int started = 1, match_in_progress = 3;
    // Cleared first, so onFrame no longer reacts to the client while the result is handled.
    _joining = false;
    if (result == started) {
        btn_close->interactable = true;
        PrepareMatchManager(_guildship_message->match_type);
        return OnBtnClose();
    }
    const bool about_room =
        result == Code::INVALID_MATCH_CODE || result == Code::INVALID_ROOM_ID || result == Code::ROOM_ENTER_FAIL;
    // Errors about the room itself go to the join warning whatever the message's status. With
    // status 3, INVALID_ROOM_ID gives that warning, but a code outside the three above gives the
    // "already" one.
    if (!about_room && (result == Code::INVALID_CONDITION || _guildship_message->status == match_in_progress))
        warn("FRIENDSHIP_MATCH_ERROR_ALREADY");
    else
        modes::warnOfJoinError(result);
    UIMenu_Button_Social::instance()->RefreshChatUpdateTime(0.2f);
    OnBtnClose();
}

void UIGuildshipMatch_Confirm::PrepareMatchManager(int match_type) {
    // The value is static and so belongs to no single client; it stays until something sets it
    // again.
    MatchClient::prepare_match_type = match_type;
}

void UIGuildshipMatch_Confirm::SetupMyHero() {
    _heroes.build(HeroArrows::Leading::all,
                  [](const Row<RefActor>& a, const Row<RefActor>& b) { return a->sort_index < b->sort_index; });
    UpdateHero();
}

// Needs a hero in _heroes, as the card is used without a check. It also changes the player's
// current hero in the user data, not just the picture.
void UIGuildshipMatch_Confirm::UpdateHero() {
    modes::showHero(_heroes.card(), icon_heros[0], heros_edge[0], txt_hero_name);
    userData().ChangeHero(_heroes.card()->ref_id);
}

void UIGuildshipMatch_Confirm::OnBtnSelectHero(bool left) {
    if (_heroes.empty()) return;
    _heroes.step(left ? -1 : 1);
    UpdateHero();
}

void UIGuildshipMatch_Confirm::SetupEdge(int my_hero_id, bool all_set) {
    heros_edge[0]->Setup(userData().honor_system_manager()->GetHeroEdge(my_hero_id));
    heros_edge[0]->OnEdgeAnimation();
    // Without all_set just the player's own edge is replayed, and the host's is left alone.
    if (!all_set) return;
    heros_edge[1]->Setup(_guildship_message->user_hero_edge);
    heros_edge[1]->OnEdgeAnimation();
}

void UIGuildshipMatch_Confirm::setButtonsInteractable(bool interactable) {
    btn_close->interactable = btn_confirm->interactable = interactable;
}

}  // namespace tarnhold
