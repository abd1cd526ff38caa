#pragma once

#include "match/client/MatchScreens.h"

namespace tarnhold {

// What the match flow tells the screens of private and guild rooms.
class ScreensForRooms : public MatchScreens {
public:
    ChatCursor chatCursor() override;
    void onCreateRoomSuccess(Room room, Client match_client, const std::string& match_code, std::int64_t match_id,
                             int server_id) override;
    void onCreateRoomFail(Room room, int error_code) override;
    void onJoinRoomFail(Room room, int error_code) override;
    void MatchStarterCallback(int result) override;
    void onMatchStarted() override;
};

}  // namespace tarnhold
