/*
 * Runs the form that opens either a private room or a guild match, with one choice of map, rule
 * and hero behind both. A press passes beginMaking, which takes a lock, and the request is then
 * answered by onCreateRoomSuccess or onCreateRoomFail. Success turns the pressed button into a
 * cancel button; failure, the match's start and leaving the room all return to the first state
 * through becomeIdle. The maps are read from UIBotTrainingMatch, so its list must be ready before
 * a map is used.
 */
#include "ui/modes/rooms/UIPrivateMatch.h"

#include "engine/picture/Picture.h"
#include "engine/storage/Files.h"
#include "match/client/MatchClient.h"
#include "match/client/MatchClientConst.h"
#include "match/client/MatchClientFactory.h"
#include "platform/Platform.h"
#include "refdata/battle/RefMatchMap.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/rooms/HeroArrows.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "ui/modes/rooms/UIPrivateMatch_Join.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/modes/tab/UIMatchMapInfo.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

void UIPrivateMatch::InitUserData() {
    HideNLockAni();
    HeroSelector->Init();
    becomeIdle();
    // Arrows make sense from two rules on; with one there is nothing to step to.
    showAll(rule_arrows, rule_ids.size() >= 2);
}

void UIPrivateMatch::Show() {
    background->SnapScreen();
    UIBase::Show();
    becomeIdle();
    _cur_selected_map = _cur_selected_rule = 0;
    InitMatchMapList();
    UpdateMapInfo();
    HeroSelector->SetupMineOnly(true);
    _heroes.build(HeroArrows::Leading::lent, UIBotTrainingMatch_Member::CompareOpponentHero);
    UpdateHero();
    UpdateRule();
    // The figure's motion starts switched off and waits for OnAnimEventEnalbeHeroPortrait to turn
    // it on.
    HeroSelector->OnEnableHeroPortait(false);
    showForm(false);
}

void UIPrivateMatch::ShowForGuildMatch() {
    // Must come first, because Show ends by choosing the private form and would undo the guild
    // one.
    Show();
    showForm(true);
    txt_guild_message->text = uiText("GUILD_TOGETHER_DEFAULT_DESC");
}

void UIPrivateMatch::showForm(bool for_guild) {
    txt_title->setKey(for_guild ? "GUILD_TOGETHER_PVP_TITLE" : "FREEBATTLE_GAMESETUP_HOST");
    setShown(txt_top_desc, !for_guild);
    setShown(root_private_info, !for_guild);
    setShown(btn_create_room, !for_guild);
    setShown(root_guild_info, for_guild);
    setShown(btn_guild_request, for_guild);
}

void UIPrivateMatch::becomeIdle() {
    _match_room_created = _match_room_created_lock = false;
    _match_client = nullptr;
    // Both buttons get their handlers back here, since a created room has pointed one of them at
    // cancelRoom.
    setOnlyClick(btn_create_room, [this] { OnBtnCreateRoom(); });
    btn_create_room->label_text->setKey("FREEBATTLE_GAMESETUP_TITLE");
    setOnlyClick(btn_guild_request, [this] { OnBtnMakeGuildMatch(); });
    btn_guild_request->label_text->setKey("GUILD_TOGETHER_SEND_BTN");
    btn_guild_request->interactable = btn_share->interactable = true;
    setShown(btn_back, true);
    setShown(btn_share, true);
    setShown(txt_share_code, false);
    setShown(share_code_effect, false);
}

void UIPrivateMatch::InitMatchMapList() {
    showAll(map_arrows, maps().size() >= 2);
}

void UIPrivateMatch::UpdateMapInfo() {
    // With an empty list, or an index past its end, the name is cleared and the picture left
    // alone.
    if (_cur_selected_map >= std::ssize(maps())) return txt_map_name->text.clear();
    modes::showMap(mapId(), img_map, txt_map_name);
    setShown(btn_map_info, false);
}

void UIPrivateMatch::UpdateRule() {
    txt_rule->text = uiText(rule_ids.at(_cur_selected_rule));
}

void UIPrivateMatch::UpdateHero() {
    if (hero_edge) modes::showHero(_heroes.card(), img_hero, hero_edge, txt_hero_name);
    // Done even when there is no edge to draw, so stepping through the heroes still changes the
    // player's current one.
    userData().ChangeHero(_heroes.card()->ref_id);
}

void UIPrivateMatch::OnFrameAni() {
    if (hero_edge) hero_edge->OnEdgeAnimation();
}

void UIPrivateMatch::OnBtnPointerDown() {
    UIMatchMapInfo::instance()->toggle(mapId(), btn_map_info->node());
}

void UIPrivateMatch::OnBtnMessageModify() {
    // The player may finish typing after this window is gone, so the answer is tied to its life.
    modes::askGuildMessage(chat_max_count,
                           whileAlive(this, [this](const std::string& text) { CallbackUserScreenKeyboard(text); }));
}

void UIPrivateMatch::CallbackUserScreenKeyboard(const std::string& text) {
    modes::takeGuildMessage(text, txt_guild_message);
}

void UIPrivateMatch::OnAnimEventEnalbeHeroPortrait(bool enabled) {
    HeroSelector->OnEnableHeroPortait(enabled);
}

void UIPrivateMatch::OnBtnCreateRoom() {
    if (!beginMaking()) return;
    const auto match_type =
        _cur_selected_rule == 0 ? GameConst::MatchType::private_normal : GameConst::MatchType::private_casual;
    _match_client = MatchClientFactory::getSingleton()->createPrivateMatch_MakeRoom(match_type, mapId(),
                                                                                    HeroSelector->shownHeroId());
}

void UIPrivateMatch::OnBtnMakeGuildMatch() {
    if (!beginMaking()) return;
    btn_guild_request->interactable = false;
    // Ends the typing before the message is read in the next statement, so it has to stay ahead of
    // it.
    ScreenKeyboardManager::instance()->accept();
    _match_client = MatchClientFactory::getSingleton()->createGuildship_MakeRoom(
        GameConst::MatchType::guildship_casual, mapId(), HeroSelector->shownHeroId(), txt_guild_message->text);
}

bool UIPrivateMatch::beginMaking() {
    // The lock refuses a second press while a request is under way. The check for maps is needed
    // too, because mapId() can't answer for an empty list.
    if (_match_room_created_lock || maps().empty() || UIPopupRoot::ExptionActorsPopup(HeroSelector->shownHeroId()))
        return false;
    // An assignment on purpose: it takes the lock and returns true. Success frees it directly, and
    // the other ways out through becomeIdle.
    return _match_room_created_lock = true;
}

void UIPrivateMatch::onCreateRoomSuccess(Ref<MatchClient> match_client, const std::string& match_code,
                                         std::int64_t match_id, int server_id) {
    UIPrivateMatch_Waiting::instance()->Show(match_client, HeroSelector->selected_hero_card());
    _match_client = match_client;
    // The match and server ids are kept for leaveRoom, which has to name the room it cancels.
    _match_id = match_id;
    _server_id = server_id;
    _match_room_created = true;
    _match_room_created_lock = false;
    fire(animator, "enable");
    // The code to share and the hidden back button belong to the private form; a guild room shows
    // no code.
    if (!isGuildForm()) {
        txt_share_code->text = match_code;
        setShown(txt_share_code, true);
        setShown(share_code_effect, true);
        setShown(btn_back, false);
    }
    const Ref<Button> button = isGuildForm() ? btn_guild_request : btn_create_room;
    button->interactable = true;
    // The button that made the room now leaves it, until becomeIdle restores its first handler.
    setOnlyClick(button, [this] { cancelRoom(); });
    button->label_text->setKey("BUTTON_COMMON_BACK");
}

void UIPrivateMatch::onCreateRoomFail(int error_code) {
    becomeIdle();
    modes::warnOfCreateError(error_code);
}

void UIPrivateMatch::onMatchStarted() {
    animator->rebind();
    becomeIdle();
}

void UIPrivateMatch::OnBtnShare() {
    // There is no code to share before the room exists, and a disabled button means a picture is
    // still being taken.
    if (_match_room_created && btn_share->interactable) start(this, shareScreenshot());
}

Routine UIPrivateMatch::shareScreenshot() {
    btn_share->interactable = false;
    const std::string picture = engine::folders().persistent + "/" + std::string(screenShotName);
    // The wait below ends as soon as the file exists, so an old picture would end it at once and
    // be shared in place of the new one.
    engine::files::remove(picture);
    engine::captureScreen(picture);
    co_await Seconds{0.1};
    co_await Until{[&] { return engine::files::exists(picture); }};
    btn_share->interactable = true;
    platform().sharing->share(
        uiText("PRIVATE_MATCH_WAITING_SHARE_CODE_SUBJECT"),
        uiText("PRIVATE_MATCH_WAITING_SHARE_CODE_TEXT", userData().game_data()->name, txt_share_code->text), picture);
}

void UIPrivateMatch::OnBtnCancelPrivateMatch() {
    leaveRoom(StateType::privatematch_cancel_createroom);
}

void UIPrivateMatch::OnBtnCancelGuildshipMatch() {
    leaveRoom(StateType::guildshipmatch_cancel_createroom);
}

void UIPrivateMatch::cancelRoom() {
    if (isGuildForm())
        OnBtnCancelGuildshipMatch();
    else
        OnBtnCancelPrivateMatch();
}

void UIPrivateMatch::leaveRoom(int cancel_state) {
    // Makes cancelling harmless when no room was made, which lets OnBtnClose call it in any state.
    if (!_match_room_created) return;
    // Has to come before becomeIdle, which drops the client.
    if (_match_client) _match_client->cancelRoom(cancel_state, _server_id, _match_id);
    animator->rebind();
    becomeIdle();
    UIPrivateMatch_Waiting::instance()->OnBtnCancel();
    InitMatchMapList();
}

void UIPrivateMatch::OnBtnJoinRoom() {
    if (!UIPopupRoot::ExptionActorsPopup(_heroes.card()->ref_id)) UIPrivateMatch_Join::instance()->Show(_heroes.card());
}

void UIPrivateMatch::OnBtnClose() {
    cancelRoom();
    // If the room was still being made, cancelRoom returned early and left the client in place, so
    // it is dropped here.
    _match_client = nullptr;
    Hide();
}

void UIPrivateMatch::stepMap(int step) {
    _cur_selected_map = modes::stepAround(_cur_selected_map, step, maps().size());
    UpdateMapInfo();
}

void UIPrivateMatch::stepRule(int step) {
    _cur_selected_rule = modes::stepAround(_cur_selected_rule, step, rule_ids.size());
    UpdateRule();
}

void UIPrivateMatch::stepHero(int step) {
    _heroes.step(step);
    UpdateHero();
}

const Rows<RefMatchMap>& UIPrivateMatch::maps() {
    // Asked for anew each time and not stored, so a changed list is seen at once.
    return UIBotTrainingMatch::instance()->GetSelectMapList();
}

// A promotion may have shortened the list.
int UIPrivateMatch::mapId() const {
    // With index 4 and three maps left this gives the first map's id, while index 2 is kept. The
    // list must hold at least one map.
    return maps().at(_cur_selected_map < std::ssize(maps()) ? _cur_selected_map : 0)->id;
}

}  // namespace tarnhold
