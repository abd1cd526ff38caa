/*
 * Small steps shared by the screens of the modes: reading the current hero and the co-op gate,
 * warning of room errors, locking a waiting guest, taking a guild message, and filling hero and
 * map views. They are free functions that keep no state of their own. Each call reads user data or
 * reference data afresh and writes straight into the views it is given, so a screen must call
 * again when that data changes.
 */
#include "ui/modes/ModeKit.h"

#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "core/constants/PresentationConst.h"
#include "engine/picture/PresentationHandles.h"
#include "match/client/MatchClient.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/store/RefDataManager.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

int modes::currentHero() {
    return userData().game_data()->hero;
}

int modes::coopGate() {
    return RefCoopPvEConfig::GetValueInt(GameConst::CoopPvE::Config::unlock_league_point);
}

void modes::warnOfCreateError(int error_code) {
    warn("PRIVATE_MATCH_CREATE_ROOM_ERROR", error_code);
}

// Both an invalid code and an invalid room id tell the player that the room can't be found. Codes
// without a text of their own fall to the default, which passes the number on to the message.
void modes::warnOfJoinError(int error_code) {
    switch (error_code) {
        case NetConst::ErrorCode::INVALID_MATCH_CODE:
        case NetConst::ErrorCode::INVALID_ROOM_ID:
            return warn("PRIVATE_MATCH_JOIN_ERROR_CANNOT_FIND_ROOM");
        case NetConst::ErrorCode::ROOM_ENTER_FAIL:
            return warn("PRIVATE_MATCH_JOIN_ERROR_ALREADY_STARTED");
        default:
            return warn("PRIVATE_MATCH_JOIN_ERROR", error_code);
    }
}

// The routine runs on the engine's root rather than on the calling screen, so hiding that screen
// doesn't end it.
void modes::lockUntilStarted(Ref<MatchClient> guest) {
    start(engine::root(), [guest]() -> Routine {
        // The lock lives as long as this local does, so it is held through the wait and let go
        // when the routine ends.
        const UIScreenLock::Hold lock;
        UINetworkLoading::instance()->Show();
        co_await Until{[&] { return !guest || UISearchOpponent::isShown(); }};
        UINetworkLoading::instance()->Hide();
    });
}

void modes::askGuildMessage(int limit, std::function<void(const std::string&)> typed) {
    engine::KeyboardRequest request;
    request.limit = limit;
    ScreenKeyboardManager::Show(std::move(typed), request, UIGuild::instance()->node());
}

// A message the chat refuses leaves the earlier text in place.
void modes::takeGuildMessage(std::string typed, Ref<Text> into) {
    if (UIGuildPage_Chat::CheckMessage(typed, 1)) into->text = std::move(typed);
}

void modes::showHero(const Shared<CardItem>& card, Ref<Image> icon, Ref<UICardHeroEdge> edge, Ref<Text> name) {
    // No card and a card with id 0 both become 0 here. The later tests of hero_id therefore also
    // keep a null card from being read.
    const int hero_id = card ? card->ref_id : 0;
    if (hero_id == 0)
        setSprite(icon, random_hero_icon);
    else
        card->GetIconSprite(into(icon));
    if (name) name->text = hero_id == 0 ? uiText("BATTLE_HERONAME_RANDOM") : card->name();
    edge->Setup(userData().honor_system_manager()->GetHeroEdge(hero_id));
    edge->OnEdgeAnimation();
}

// An unknown map keeps the picture shown before, while the name is written in either case.
void modes::showMap(int map_id, Ref<Image> icon, Ref<Text> name) {
    if (const auto map = RefDataManager::GetRefData<RefMatchMap>(map_id)) setSprite(icon, map->icon);
    name->text = StringManager::GetMatchMapName(map_id);
}

void modes::goToAdventureTab() {
    UIMenu::instance()->OnBtnMenu(LobbyTab::adventure);
}

void modes::resetCloseTween(const UIBase& screen) {
    if (const auto animation = screen.popup_animation()) animation->ResetCloseTween();
}

}  // namespace tarnhold
