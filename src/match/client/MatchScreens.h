#pragma once

#include <functional>
#include <string>

#include "core/time/DateTime.h"
#include "match/client/Forward.h"

namespace tarnhold {

// What the match flow asks of the screens around a battle. Where nobody answers, nothing shows and completions run at
// once. A completion may be called at any time, also when its client is gone.
class MatchScreens {
public:
    using Client = engine::Ref<MatchClient>;
    using Done = std::function<void()>;

    enum class Screen { UIMain, UIAccount, UIBattle, UINewMatchOver, UIWaitSync, UIBattleNetError, UICoopInfo };
    // The screens that hear of a room: UIPrivateMatch and its popups for the first two, UICoopInfo for the third.
    enum class Room { private_match, guildship, guild_coop };
    // What UIMenu_Button_Social knows of the guild's chat.
    struct ChatCursor {
        int last_chat_slot_id = 0;
        DateTime last_event_time;
    };

    virtual ~MatchScreens() = default;

    virtual void Show(Screen screen) {}
    virtual void Hide(Screen screen) {}

    // ---- UISearchOpponent
    virtual void StartOpenAnimation_NewMatchClient(Client match_client, Done done) { done(); }
    // These three do nothing while it is hidden.
    virtual void setMatchWaitingEstimatedTime(int seconds) {}
    virtual void setMatchStepText(std::string_view key) {}
    virtual void setMatchCancelable(bool cancelable) {}
    // Prepares the battle screens, then plays the intro.
    virtual void NewMatchClient_ShowMatchStartUI(Client match_client, Done done) { done(); }
    virtual void ReturnToCastle() {}
    virtual void StartGoBackCastleAnimation(bool is_error, int reserve_type) {}

    // Ends the match on this device and goes to the start-up, which leads back into a match that goes on.
    virtual void logInAgain() {}

    // ---- UIMatchStart: the intro alone
    virtual void Show_NewMatchClient(Client match_client, Done done) { done(); }

    // ---- UIBattleNetError
    virtual void Show_Reconnecting(int try_count) {}
    virtual void Show_NoAnswer() {}
    virtual void Show_WaitReady() {}

    // ---- UINewMatchOver and its UIMatchOver_Replay
    // Whether it holds the client, which StartGoBackCastleAnimation will then delete.
    virtual bool isHeldByMatchOver(Client match_client) { return false; }
    virtual void ApplyEndResult(const Shared<TcpMapPacket>& first_ack, bool is_replay) {}
    virtual void StartShow(const Shared<TcpMapPacket>& second_ack) {}
    virtual void FadeIn(Done done) { done(); }
    virtual void FadeOut() {}

    // ---- rooms
    virtual ChatCursor chatCursor() { return {}; }
    virtual void onCreateRoomSuccess(Room room, Client match_client, const std::string& match_code,
                                     std::int64_t match_id, int server_id) {}
    virtual void onCreateRoomFail(Room room, int error_code) {}
    // For Room::guildship only while UIPrivateMatch_Join is shown.
    virtual void onJoinRoomFail(Room room, int error_code) {}
    // UIGuildshipMatch_Confirm, while it is shown.
    virtual void MatchStarterCallback(int result) {}
    // UIPrivateMatch_Waiting
    virtual void onMatchStarted() {}
};

MatchScreens& matchScreens();
// none: nobody answers
void setMatchScreens(Ptr<MatchScreens> screens);

}  // namespace tarnhold
