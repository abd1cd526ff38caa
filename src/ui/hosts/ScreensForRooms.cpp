/*
 * Delivers the server's answers about rooms to the screen that asked for them: guild coop to
 * UICoopInfo, other rooms to the private match screens. An answer may come after its screen has
 * lost interest, so a created room is first checked against what the screens still await, and its
 * client is then handed over, cancelled or just deleted.
 */
#include "ui/hosts/ScreensForRooms.h"

#include "match/client/MatchClient.h"
#include "match/client/MatchClientConst.h"
#include "match/client/MatchScreens.h"
#include "ui/lobby/menu/UIMenu_Button_Social.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/rooms/UIGuildshipMatch_Confirm.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Join.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"

namespace tarnhold {

MatchScreens::ChatCursor ScreensForRooms::chatCursor() {
    const auto social = UIMenu_Button_Social::instance();
    return {social->last_chat_slot_id, social->last_event_time};
}

// A player who has closed the screen meanwhile wants no room any more. If they have asked for another one, that has
// taken the place of this on the server, and a cancel would hit it.
void ScreensForRooms::onCreateRoomSuccess(Room room, Client match_client, const std::string& match_code,
                                          std::int64_t match_id, int server_id) {
    // Asks about this very client, not just about any room, because the same screen may by now be
    // waiting for a later one.
    const bool is_awaited = room == Room::guild_coop ? UICoopInfo::instance()->awaits(match_client)
                                                     : UIPrivateMatch::instance()->awaits(match_client);
    // Both screens are asked, since the newer request may be for the other kind of room. Example:
    // a private room arrives unwanted while UICoopInfo awaits one; the client is deleted without a
    // cancel. With neither screen waiting, the cancel below is sent.
    if (!is_awaited && (UICoopInfo::instance()->awaitsRoom() || UIPrivateMatch::instance()->awaitsRoom()))
        match_client->deleteAtNextFrame();
    else if (!is_awaited)
        match_client->cancelRoom(room == Room::private_match ? StateType::privatematch_cancel_createroom
                                                             : StateType::guildshipmatch_cancel_createroom,
                                 server_id, match_id);
    else if (room == Room::guild_coop)
        UICoopInfo::instance()->onCreateRoomSuccess(match_client, match_code, match_id, server_id);
    else
        UIPrivateMatch::instance()->onCreateRoomSuccess(match_client, match_code, match_id, server_id);
}

void ScreensForRooms::onCreateRoomFail(Room room, int error_code) {
    if (room == Room::guild_coop)
        UICoopInfo::instance()->onCreateRoomFail(error_code);
    else
        UIPrivateMatch::instance()->onCreateRoomFail(error_code);
}

// A failed private match always reaches the join screen. Any other kind except guild coop reaches
// it only while that screen is shown, and is dropped otherwise.
void ScreensForRooms::onJoinRoomFail(Room room, int error_code) {
    if (room == Room::guild_coop)
        UICoopInfo::instance()->onJoinRoomFail(error_code);
    else if (room == Room::private_match || UIPrivateMatch_Join::isShown())
        UIPrivateMatch_Join::instance()->onJoinRoomFail(error_code);
}

// The result matters only to the confirm screen, so it is dropped once that is closed.
void ScreensForRooms::MatchStarterCallback(int result) {
    if (UIGuildshipMatch_Confirm::isShown()) UIGuildshipMatch_Confirm::instance()->MatchStarterCallback(result);
}

void ScreensForRooms::onMatchStarted() {
    UIPrivateMatch_Waiting::instance()->onMatchStarted();
}

}  // namespace tarnhold
